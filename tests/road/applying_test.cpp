// From the review queue to the employer and back: forms are filled in, reviewed and sent, on imitations of the sites
// that tell what left the browser.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <csignal>
#include <future>

#include "auth/store_for_tests.h"
#include "base/manual_clock.h"
#include "base/process.h"
#include "base/text.h"
#include "program.h"
#include "world.h"

namespace quillon::road {
namespace {

using standins::Obstacle;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::SizeIs;

constexpr std::string_view unknownSite = "https://careers.acme.example/jobs/1",
                           greenhouse = "https://job-boards.greenhouse.io/acme/jobs/1",
                           lever = "https://jobs.lever.co/acme/0a1b2c3d-0000-4000-8000-00000000000f";

// A posting that the user found himself, in the review queue with its documents.
std::string queued(Program& program, std::string_view address) {
  pipeline::ManualJobInput input;
  input.Title = "Backend Engineer";
  // The length of the address keeps the companies apart: the unknown site gives "Acme 35",
  // Greenhouse "Acme 44". Two addresses of equal length would share a company.
  input.Company = fmt::format("Acme {}", address.size());
  input.Location = "Lisbon, Portugal";
  input.URL = address;
  input.Description = "We look for an engineer who writes services in C++, keeps them running and likes it.";
  const auto added = program.Call("AddManualJob", input);
  // The comma records the failure and then returns an empty id.
  if (!added) return ADD_FAILURE() << added.error().text(), "";
  const std::string id((*added)["job"]["id"].string());
  const auto inQueue = program.Call("QueueJob", id);
  EXPECT_TRUE(inQueue) << inQueue.error().text();
  // Queueing starts work that goes on after the call has returned. The job may not be listed at
  // once, and it is ready only when it has documents and no activity on them is left.
  EXPECT_TRUE(becomes([&] {
    const auto queue = *program.Call<std::vector<store::JobView>>("ListQueue");
    const auto job = std::ranges::find(queue, id, &store::JobView::ID);
    return job != queue.end() && job->HasTailored && job->TailorActivity.empty();
  })) << "its documents were never ready";
  return id;
}

std::string told(const store::ApplyRun& run) {
  std::string text = fmt::format("error \"{}\", adapter {}, {}", run.Error, run.String(), run.Confirmation);
  for (const auto& field : run.Fields)
    text += fmt::format("\n  {} [{}{}{}] = \"{}\" ({}) {}", field.Label, field.FieldType, field.Required ? " *" : "",
                        field.NeedsReview ? " ?" : "", field.Value, field.Source, field.Err);
  return text;
}

// A failed call is recorded and gives an empty list. Callers take the first run with at(0), which
// then throws and ends the test instead of reading past the end.
std::vector<store::ApplyRun> apply(Program& program, const std::vector<std::string>& ids, std::string_view mode) {
  auto runs = program.Call<std::vector<store::ApplyRun>>("ApplyJobs", ids, mode);
  if (!runs) ADD_FAILURE() << runs.error().text();
  return runs.value_or(std::vector<store::ApplyRun>());
}

// The user answers what a dry run left open, as the page lets him.
void review(Program& program, const store::ApplyRun& run) {
  // Pieces of labels in lower case, as the label is lowered before the search. The piece "salar"
  // finds both "Salary" and "Salário". The first match wins, because the later ones see a value
  // that is no longer empty.
  static constexpr std::pair<std::string_view, std::string_view> known[] = {
      {"sponsorship", "No"},     {"phone", "+351 912 345 678"}, {"start", "2027-02-01"}, {"salar", "60000"},
      {"cpf", "111.444.777-35"}, {"nascimento", "1990-02-01"},  {"cep", "01310-100"}};
  std::vector<answers::LearnedAnswer> given;
  for (const auto& field : run.Fields) {
    // Leaves alone what needs no review and is either filled or not required. An empty required
    // field is answered even when it is not marked for review.
    if (!field.NeedsReview && (!field.Required || !field.Value.empty())) continue;
    // He has better words than the service.
    const bool others = field.Source == "llm" && field.Options.empty() && !field.Value.empty();
    // A free text by the service is dropped here and replaced further down; other values are kept
    // and thereby confirmed. For an empty field the order is: a known answer, English or São Paulo
    // if offered, the first option. What is still empty after that is not saved and stays open.
    std::string value = others ? "" : field.Value;
    for (const auto& [words, answer] : known)
      if (value.empty() && text::contains(text::lower(field.Label), words)) value = answer;
    for (const std::string_view option : {"English", "São Paulo"})
      if (value.empty() && std::ranges::find(field.Options, option) != field.Options.end()) value = option;
    if (value.empty() && !field.Options.empty()) value = field.Options[0];
    if (value.empty() && others) value = "I like well-made tools.";
    if (value.empty()) continue;
    given.push_back({.Label = field.Label,
                     .FieldType = field.FieldType,
                     .Intent = field.Intent,
                     .Value = value,
                     .Remember = true,
                     .Country = field.Country,
                     .Currency = field.Currency,
                     .Company = field.Company,
                     .JobID = run.JobID});
    given.back().Statement = field.Statement;
  }
  if (!given.empty()) {
    const auto saved = program.Call("SaveFieldAnswers", given);
    EXPECT_TRUE(saved) << saved.error().text();
  }
}

// A job that is ready to be sent, at an employer whose site nobody has described.
std::string reviewed(Program& program) {
  // The first run finds the open questions, the second one shows that the saved answers close
  // them. Callers can submit straight away after that.
  const std::string id = queued(program, unknownSite);
  review(program, apply(program, {id}, store::ApplyDryRun).at(0));
  const auto run = apply(program, {id}, store::ApplyDryRun).at(0);
  EXPECT_TRUE(run.Error.empty() && run.Unfilled.empty()) << told(run);
  return id;
}

std::string statusOf(const World& world, const std::string& id) {
  // Opens the store anew on each call, so it tells what has been saved, and not what a running
  // program holds in memory.
  return (*store::Store::Open(world.Data()))->Job(id)->Status;
}

// The browser in which the forms are, or 0.
pid_t browserOf(const World& world) {
  std::error_code none;
  // Chrome's lock is a symbolic link whose target is the host name, a dash and the process number.
  // The cut is at the last dash because host names may contain some: "my-host-4242" gives 4242.
  const auto holder = files::fs::read_symlink(world.Data() / "apply-profile/SingletonLock", none).string();
  return pid_t(text::integer(text::cutLast(holder, "-").after).value_or(0));
}

// ---- the whole way ------------------------------------------------------------------------------------------------

TEST(Applying, FillsAFormAndSendsItOnceReviewed) {
  World world;
  Program program;
  struct Site {
    std::string_view address, adapter;
    std::vector<std::string> effects;
  };
  // Greenhouse takes the résumé as soon as it is attached, so even a dry run has a side effect
  // there, and the run must own up to it. The unknown site gets nothing before the form is sent.
  const Site sites[] = {{unknownSite, "", {}}, {greenhouse, "firstparty.greenhouse", {"upload"}}};
  for (const Site& site : sites) {
    SCOPED_TRACE(site.address);
    // The imitations remember across the loop, and each site must see exactly one application of
    // its own.
    world.Employers().Forget();
    const std::string id = queued(program, site.address);
    const auto open = apply(program, {id}, store::ApplyDryRun).at(0);
    // Tried between the first dry run and the answers: it has to end with an error and without a
    // click.
    const auto early = apply(program, {id}, store::ApplySubmit).at(0);
    EXPECT_TRUE(!early.Error.empty() && !early.Clicked) << "not reviewed: " << told(early);
    review(program, open);
    const auto dry = apply(program, {id}, store::ApplyDryRun).at(0);
    EXPECT_TRUE(dry.Error.empty() && dry.Unfilled.empty() && !dry.Clicked) << told(dry);
    EXPECT_EQ(dry.AdapterID, site.adapter);
    EXPECT_EQ(dry.SideEffects, site.effects);
    // The hexadecimal escape ends before the P, which is no hexadecimal digit, so this is the byte
    // 0x89 followed by "PNG", the start of every PNG file.
    EXPECT_TRUE(files::read(dry.ScreenshotPath)->starts_with("\x89PNG"));

    // Nothing but the résumé has left the browser.
    EXPECT_THAT(world.Employers().Applications(), IsEmpty());
    for (const auto& send : world.Employers().Sends())
      EXPECT_TRUE(!site.effects.empty() && send.Host.ends_with(".amazonaws.com")) << send.Host << send.Target;

    const auto sent = apply(program, {id}, store::ApplySubmit).at(0);
    EXPECT_TRUE(sent.Error.empty() && sent.Clicked && sent.Submitted) << told(sent);
    EXPECT_THAT(sent.Confirmation, testing::AnyOf(HasSubstr("Thank you for applying"), HasSubstr("Acme has it")));
    EXPECT_EQ(statusOf(world, id), store::StatusApplied);
    // The same job once more: the refusal has to come before anything is sent, which the single
    // application received below confirms.
    EXPECT_THAT(apply(program, {id}, store::ApplySubmit).at(0).Error, HasSubstr("already applied"));

    const auto received = world.Employers().Applications();
    ASSERT_THAT(received, SizeIs(1));
    EXPECT_EQ(received[0].value("email"), "nora@example.com");
    ASSERT_THAT(received[0].Files, testing::Not(IsEmpty()));
    EXPECT_TRUE(received[0].Files[0].Content.starts_with("%PDF"));
  }
  EXPECT_THAT(*program.Call<std::vector<store::Application>>("ListApplications"), SizeIs(2));

  // The browser outlives the single batches and is reused, so its number is taken while the
  // program runs. Only Quit may end it.
  const pid_t browser = browserOf(world);
  EXPECT_TRUE(processExists(browser));
  EXPECT_TRUE(program.Quit());
  EXPECT_FALSE(processExists(browser));
}

// ---- what he corrects ---------------------------------------------------------------------------------------------

struct Site {
  std::string_view name, address, signIn = "";  // the page where he signs in himself, and its method
  std::string_view method = "";
};
// GoogleTest finds this by its name and the type of the argument, and prints the site's name
// instead of its bytes.
void PrintTo(const Site& site, std::ostream* out) { *out << site.name; }
struct Corrections : testing::TestWithParam<Site> {};

// A dry run that leaves nothing open, once he has answered what it asks and has let it make an account.
store::ApplyRun filled(Program& program, const std::string& id) {
  // Answers can uncover further questions, so it takes up to four rounds. If a site asks for an
  // account, the submit is what permits making one, and its run is then judged like a dry run. The
  // last run must have left nothing open and clicked nothing.
  store::ApplyRun run;
  for (int tries = 0; tries < 4; ++tries) {
    run = apply(program, {id}, store::ApplyDryRun).at(0);
    if (run.ErrorKind == "needs_account") run = apply(program, {id}, store::ApplySubmit).at(0);
    if (run.Error.empty() && run.Unfilled.empty()) break;
    review(program, run);
  }
  EXPECT_TRUE(run.Error.empty() && run.Unfilled.empty() && !run.Clicked) << told(run);
  return run;
}

// Whatever he corrects between the review and the sending: the employer gets the newest, or nothing is sent and the
// reason is said.
TEST_P(Corrections, ReachTheEmployer) {
  const Site& site = GetParam();
  World world;
  Program program(true, Program::Hurried(), std::make_shared<auth::MemoryKeychain>());
  if (!site.signIn.empty()) {
    // The redirect plays the user who signs in: the page sends the browser on to the same address
    // with his email in it. It has to be prescribed before the sign-in is called, and the test
    // goes on only when that second request has arrived.
    const std::string signedIn = fmt::format("{}?email=nora@example.com", site.signIn);
    world.Proxy().prescribe(std::string(text::withoutPrefix(site.signIn, "https://")),
                            standins::Reply::redirect(signedIn));
    ASSERT_TRUE(program.Call(site.method));
    ASSERT_TRUE(becomes([&] {
      return std::ranges::any_of(world.Employers().Requests(),
                                 [](const auto& request) { return text::contains(request.Target, "?email="); });
    }));
  }
  // Some of the sites want a candidate in Brazil.
  profile::Profile before = program.Call<app::OnboardingState>("GetState")->Profile;
  before.Basics.Phone = "+55 11 98765-4321";
  before.Basics.Location = "São Paulo, Brazil";
  before.Education = {{.School = "USP", .Degree = "Bachelor's degree", .Field = "Computer Science"}};
  ASSERT_TRUE(program.Call("SaveProfile", before));
  // Its "40%" serves as a mark: once the achievement is deleted, no document may contain it any
  // more.
  const auto story = program.Call<profile::Achievement>(
      "SaveAchievement", profile::Achievement{.Title = "Faster C++ services",
                                              .Action = "I rewrote the backend services in C++",
                                              .Result = "They took 40% less time",
                                              .Tech = {"C++"}});
  ASSERT_TRUE(story) << story.error().text();

  const std::string id = queued(program, site.address);
  filled(program, id);
  // The job was ready to be sent a moment before. After a correction the attempt has to end as
  // "outdated", and the employer must have received nothing.
  const auto refused = [&](std::string_view what) {
    const auto run = apply(program, {id}, store::ApplySubmit).at(0);
    EXPECT_EQ(run.ErrorKind, "outdated") << what << ": " << told(run);
    EXPECT_THAT(world.Employers().Applications(), IsEmpty());
  };
  before = program.Call<app::OnboardingState>("GetState")->Profile;
  profile::Profile now = before;
  const std::pair<std::string_view, std::function<void(profile::Profile&)>> corrections[] = {
      {"name", [](auto& profile) { profile.Basics.Name = "Nora Hill"; }},
      {"phone", [](auto& profile) { profile.Basics.Phone = "+55 21 99876-5432"; }},
      {"email", [](auto& profile) { profile.Basics.Email = "nora@hill.example"; }},
      {"company", [](auto& profile) { profile.Experience.at(0).Company = "Initrode"; }}};
  // Each round saves the old profile with a single change, so that every fact is shown to matter
  // by itself: in the second round the phone is new but the name is still Vale. Meanwhile now
  // collects all four changes for later.
  for (const auto& [what, correct] : corrections) {
    profile::Profile one = before;
    correct(one);
    correct(now);
    ASSERT_TRUE(program.Call("SaveProfile", one));
    refused(what);
  }
  // Puts the old profile back, so that the deleted achievement is the only difference that can
  // cause the next refusal.
  ASSERT_TRUE(program.Call("SaveProfile", before));
  ASSERT_TRUE(program.Call("DeleteAchievement", story->ID));
  refused("achievement");
  ASSERT_TRUE(program.Call("SaveProfile", now));
  const auto again = filled(program, id);

  // What is new, and an answer of his own, need no other dry run.
  now = program.Call<app::OnboardingState>("GetState")->Profile;
  // An added skill makes nothing in the reviewed form untrue, unlike the corrections above. The
  // submit below follows without another dry run and must succeed.
  now.Skills.push_back("Beekeeping");
  ASSERT_TRUE(program.Call("SaveProfile", now));
  // Looks for a free text that is the user's to word: from his saved answers, from the service, or
  // still to be reviewed. Without such a field the later check for "Your tools are" would have
  // nothing to find, so its absence is a failure.
  const auto own = std::ranges::find_if(again.Fields, [](const auto& field) {
    return field.FieldType == "textarea" &&
           (field.Source == "answer_bank" || field.Source == "llm" || field.NeedsReview);
  });
  if (own != again.Fields.end())
    ASSERT_TRUE(program.Call("SaveFieldAnswers",
                             std::vector{answers::LearnedAnswer{.Label = own->Label,
                                                                .FieldType = own->FieldType,
                                                                .Intent = own->Intent,
                                                                .Value = "Your tools are the ones that I use.",
                                                                .Company = own->Company,
                                                                .JobID = id}}));
  else
    ADD_FAILURE() << told(again);
  const auto sent = apply(program, {id}, store::ApplySubmit).at(0);
  ASSERT_TRUE(sent.Submitted) << told(sent);

  const auto received = world.Employers().Applications();
  ASSERT_THAT(received, SizeIs(1));
  const auto documents = program.Call<store::JobDetail>("GetJob", id)->Tailored;
  ASSERT_TRUE(documents);
  if (site.signIn.empty()) {  // where he signs in himself, the site has his curriculum and takes no file
    std::vector<std::string> contents;
    for (const auto& file : received[0].Files) contents.push_back(file.Content);
    // The file must equal the current PDF byte for byte. An older version of the documents would
    // differ here even if the form itself were up to date.
    EXPECT_THAT(contents, testing::Contains(*files::read(documents->PDFPath)));
  }
  const std::string says = json::write(documents->Resume) + documents->CoverLetter,
                    holds = json::write(received[0].Fields), person = received[0].Person;
  for (const std::string_view newest : {"Hill", "99876-5432", "nora@hill.example"})
    EXPECT_THAT(says, HasSubstr(newest));
  // Words from before the corrections, one for each changed fact and one for the deleted
  // achievement. They may stand neither in the documents nor in the fields that the employer
  // received.
  for (const std::string_view old : {"Vale", "98765-4321", "nora@example.com", "Initech", "40%"}) {
    EXPECT_THAT(says, testing::Not(HasSubstr(old)));
    EXPECT_THAT(holds, testing::Not(HasSubstr(old)));
  }
  EXPECT_THAT(holds, testing::AllOf(HasSubstr("Hill"), HasSubstr("Your tools are")));
  // The email is looked for in both, since a site with an account may know it from there and not
  // ask for it in the form.
  EXPECT_THAT(holds + person, HasSubstr("nora@hill.example"));
}
// The last function makes the names of the tests, which may hold only letters and digits and must
// differ from each other.
INSTANTIATE_TEST_SUITE_P(
    , Corrections,
    testing::Values(Site{"Unknown", unknownSite}, Site{"Greenhouse", greenhouse}, Site{"Lever", lever},
                    Site{"Ashby", "https://jobs.ashbyhq.com/acme/0a1b2c3d-0000-4000-8000-00000000000f"},
                    Site{"SmartRecruiters", "https://jobs.smartrecruiters.com/Acme/743999912345678-engineer"},
                    Site{"Workday", "https://acme.wd5.myworkdayjobs.com/en-US/Careers/job/Lisbon/Engineer_R-1"},
                    Site{"Gupy", "https://acme.gupy.io/jobs/1", "https://login.gupy.io/candidates/signin",
                         "SignInGupy"},
                    Site{"Solides", "https://acme.vagas.solides.com.br/vaga/12341",
                         "https://auth.vagas.solides.com.br/sign-in", "SignInSolides"}),
    [](const auto& info) { return std::string(info.param.name); });

// ---- what the user does meanwhile ---------------------------------------------------------------------------------

// Works while the form is being filled in, and answers what came of the attempt.
store::ApplyRun interrupted(World& world, Program& program, const std::string& id, std::string_view mode,
                            const std::function<void()>& work) {
  // The hold is set before the attempt starts, or the message could pass unnoticed. When it is
  // reached the form is being filled in; it is released before the work begins, so that the
  // program is not held up by the test while it reacts. The final get waits until the attempt is
  // over.
  auto filling = world.Hold(fmt::format("{}/apply:progress", PageHost), "\"filling\"");
  auto running = std::async(std::launch::async, [&] { return apply(program, {id}, mode).at(0); });
  EXPECT_TRUE(filling.Reached());
  filling.GoOn();
  work();
  return running.get();
}

TEST(Applying, StopsWithinASecondWhenTheUserCancels) {
  World world;
  std::string id;
  {
    Program program;
    id = reviewed(program);
  }
  // The job was prepared by another program in its own block, which has closed before this one
  // opens the same data.
  Program program(true, {.Headless = true});  // types like a person: it is in the middle for long
  for (const auto mode : {store::ApplyDryRun, store::ApplySubmit}) {
    SCOPED_TRACE(mode);
    Duration took = 60s;
    // The starting value of 60 seconds lets the loop begin. A busy machine may be slow once, so up
    // to five attempts are made and the first below a second ends them. The time runs from just
    // before the cancel until the attempt has returned.
    for (int tries = 0; tries < 5 && took >= 1s; ++tries) {
      std::chrono::steady_clock::time_point cancelled;
      const auto run = interrupted(world, program, id, mode, [&] {
        cancelled = std::chrono::steady_clock::now();
        EXPECT_TRUE(program.Call("CancelApply"));
      });
      took = std::chrono::steady_clock::now() - cancelled;
      // The same cancel is named differently: an attempt to send was "stopped", a dry run
      // "cancelled". In both cases the job stays in the queue, which is also what lets the next
      // mode use it.
      EXPECT_EQ(run.ErrorKind, mode == store::ApplySubmit ? "stopped" : "cancelled");
      EXPECT_FALSE(run.Clicked);
    }
    EXPECT_LT(took, 1s);
    EXPECT_EQ(statusOf(world, id), store::StatusQueued);
  }
  EXPECT_THAT(world.Employers().Sends(), IsEmpty());
}

TEST(Applying, GoesOnAfterTheUserClosedTheBrowser) {
  World world;
  Program program;
  const std::string id = reviewed(program);
  const pid_t browser = browserOf(world);
  // A number of 0 would send the signal below to the test's own process group.
  ASSERT_GT(browser, 0);
  const auto run = interrupted(world, program, id, store::ApplyDryRun, [&] { EXPECT_EQ(::kill(browser, SIGTERM), 0); });
  EXPECT_EQ(run.Error, "the browser was closed");
  EXPECT_EQ(statusOf(world, id), store::StatusQueued);

  // No new dry run is needed after the browser was closed, and the program has to start another
  // one, hence the different process number.
  const auto sent = apply(program, {id}, store::ApplySubmit).at(0);
  EXPECT_TRUE(sent.Submitted) << told(sent);
  EXPECT_NE(browserOf(world), browser);
  EXPECT_THAT(world.Employers().Applications(), SizeIs(1));
}

// ---- a sudden end -------------------------------------------------------------------------------------------------

TEST(Applying, NeverSendsAgainAfterAKillBehindTheClick) {
  World world;
  std::string id;
  {
    Program program;
    id = reviewed(program);
  }
  // Holds back the request that carries the form, recognised by the email in it. When it is
  // reached the click has happened, but the employer has not got the application yet.
  auto sending = world.Hold("careers.acme.example/jobs/1", "nora@example.com");
  // A process of its own, because it has to be killed without any chance to save or tidy up. Its
  // arguments are JSON, hence the quotes within "submit".
  auto process = *Process::start(
      {.Program = ROAD_PROGRAM, .Arguments = {"ApplyJobs", json::write(std::vector{id}), "\"submit\""}});
  ASSERT_TRUE(sending.Reached());
  // Read while the program still lives; afterwards this number is needed to see that its browser
  // ends too.
  const pid_t browser = browserOf(world);
  process.kill();
  // A process ended by a signal reports 128 plus the signal's number, here 128 + 9 = 137.
  EXPECT_EQ(*process.wait(Context().withTimeout(60s)), 128 + SIGKILL);
  // Only now does the form go on to the employer. He receives an application whose sender is dead
  // and has noted no success.
  sending.GoOn();
  EXPECT_TRUE(becomes([&] { return !processExists(browser); })) << "a browser was left behind";
  EXPECT_TRUE(becomes([&] { return world.Employers().Applications().size() == 1; }));

  Program program;
  // The next start finds an attempt without an outcome. It must neither list it as an application
  // nor send it again, since it cannot know that the form arrived; so the job has failed, and a
  // submit is refused with the reason.
  EXPECT_EQ(statusOf(world, id), store::StatusFailed);
  EXPECT_THAT(apply(program, {id}, store::ApplySubmit).at(0).Error, HasSubstr("may have been sent already"));
  EXPECT_THAT(*program.Call<std::vector<store::Application>>("ListApplications"), IsEmpty());
  EXPECT_THAT(world.Employers().Applications(), SizeIs(1));
}

}  // namespace
}  // namespace quillon::road
