// From the review queue to the employer and back: forms are filled in, reviewed and sent, on imitations of the sites
// that tell what left the browser.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <csignal>
#include <future>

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
                           nextPosting = "https://careers.acme.example/jobs/22",
                           greenhouse = "https://job-boards.greenhouse.io/acme/jobs/1",
                           lever = "https://jobs.lever.co/acme/0a1b2c3d-0000-4000-8000-00000000000f";

// A posting that the user found himself, in the review queue with its documents.
std::string queued(Program& program, std::string_view address) {
  pipeline::ManualJobInput input;
  input.Title = "Backend Engineer";
  input.Company = fmt::format("Acme {}", address.size());
  input.Location = "Lisbon, Portugal";
  input.URL = address;
  input.Description = "We look for an engineer who writes services in C++, keeps them running and likes it.";
  const auto added = program.Call("AddManualJob", input);
  if (!added) return ADD_FAILURE() << added.error().text(), "";
  const std::string id((*added)["job"]["id"].string());
  EXPECT_TRUE(program.Call("QueueJob", id));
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

std::vector<store::ApplyRun> apply(Program& program, const std::vector<std::string>& ids, std::string_view mode) {
  auto runs = program.Call<std::vector<store::ApplyRun>>("ApplyJobs", ids, mode);
  if (!runs) ADD_FAILURE() << runs.error().text();
  return runs.value_or(std::vector<store::ApplyRun>());
}

// The user answers what a dry run left open, as the page lets him.
void review(Program& program, const store::ApplyRun& run) {
  std::vector<answers::LearnedAnswer> given;
  for (const auto& field : run.Fields) {
    if (!field.NeedsReview && (!field.Required || !field.Value.empty())) continue;
    std::string value = field.Value;
    if (value.empty() && text::contains(field.Label, "sponsorship")) value = "No";
    if (value.empty() && std::ranges::find(field.Options, "English") != field.Options.end()) value = "English";
    if (value.empty() && !field.Options.empty()) value = field.Options[0];
    if (value.empty() && text::contains(field.Label, "Phone")) value = "+351 912 345 678";
    if (value.empty() && text::contains(field.Label, "start")) value = "2027-02-01";
    if (value.empty() && text::contains(field.Label, "salary")) value = "60000";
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
  }
  if (!given.empty()) {
    const auto saved = program.Call("SaveFieldAnswers", given);
    EXPECT_TRUE(saved) << saved.error().text();
  }
}

// A job that is ready to be sent, at an employer whose site nobody has described.
std::string reviewed(Program& program) {
  std::vector<answers::LearnedAnswer> given;
  for (const auto& [label, type, value] :
       {std::tuple{"Are you legally authorized to work in the country of this job?", "radio", "Yes"},
        {"Why do you want to work here?", "textarea", "I like well-made tools."},
        {"I have read the privacy notice and agree to it.", "checkbox",
         "I have read the privacy notice and agree to it."}})
    given.push_back({.Label = label, .FieldType = type, .Value = value, .Remember = true, .Country = "pt"});
  EXPECT_TRUE(program.Call("SaveFieldAnswers", given));
  const std::string id = queued(program, unknownSite);
  const auto run = apply(program, {id}, store::ApplyDryRun).at(0);
  EXPECT_TRUE(run.Error.empty() && run.Unfilled.empty()) << told(run);
  return id;
}

std::string statusOf(const World& world, const std::string& id) {
  return (*store::Store::Open(world.Data()))->Job(id)->Status;
}

// The browser in which the forms are, or 0.
pid_t browserOf(const World& world) {
  std::error_code none;
  const auto holder = files::fs::read_symlink(world.Data() / "apply-profile/SingletonLock", none).string();
  return pid_t(text::integer(text::cutLast(holder, "-").after).value_or(0));
}
bool runs(pid_t process) { return files::exists(files::fs::path("/proc") / std::to_string(process) / "exe"); }

// ---- the whole way ------------------------------------------------------------------------------------------------

TEST(Applying, FillsAFormAndSendsItOnceReviewed) {
  World world;
  Program program;
  struct Site {
    std::string_view address, adapter;
    std::vector<std::string> effects;
  };
  const Site sites[] = {{unknownSite, "", {}}, {greenhouse, "firstparty.greenhouse", {"upload"}}};
  for (const Site& site : sites) {
    SCOPED_TRACE(site.address);
    world.Employers().Forget();
    const std::string id = queued(program, site.address);
    const auto open = apply(program, {id}, store::ApplyDryRun).at(0);
    const auto early = apply(program, {id}, store::ApplySubmit).at(0);
    EXPECT_TRUE(!early.Error.empty() && !early.Clicked) << "not reviewed: " << told(early);
    review(program, open);
    const auto dry = apply(program, {id}, store::ApplyDryRun).at(0);
    EXPECT_TRUE(dry.Error.empty() && dry.Unfilled.empty() && !dry.Clicked) << told(dry);
    EXPECT_EQ(dry.AdapterID, site.adapter);
    EXPECT_EQ(dry.SideEffects, site.effects);
    EXPECT_TRUE(files::read(dry.ScreenshotPath)->starts_with("\x89PNG"));

    // Nothing but the résumé has left the browser.
    EXPECT_THAT(world.Employers().Applications(), IsEmpty());
    for (const auto& send : world.Employers().Sends())
      EXPECT_TRUE(!site.effects.empty() && send.Host.ends_with(".amazonaws.com")) << send.Host << send.Target;

    const auto sent = apply(program, {id}, store::ApplySubmit).at(0);
    EXPECT_TRUE(sent.Error.empty() && sent.Clicked && sent.Submitted) << told(sent);
    EXPECT_THAT(sent.Confirmation, testing::AnyOf(HasSubstr("Thank you for applying"), HasSubstr("Acme has it")));
    EXPECT_EQ(statusOf(world, id), store::StatusApplied);
    EXPECT_THAT(apply(program, {id}, store::ApplySubmit).at(0).Error, HasSubstr("already applied"));

    const auto received = world.Employers().Applications();
    ASSERT_THAT(received, SizeIs(1));
    EXPECT_EQ(received[0].value("email"), "nora@example.com");
    ASSERT_THAT(received[0].Files, testing::Not(IsEmpty()));
    EXPECT_TRUE(received[0].Files[0].Content.starts_with("%PDF"));
  }
  EXPECT_THAT(*program.Call<std::vector<store::Application>>("ListApplications"), SizeIs(2));

  const pid_t browser = browserOf(world);
  EXPECT_TRUE(runs(browser));
  EXPECT_TRUE(program.Quit());
  EXPECT_FALSE(runs(browser));
}

// He corrects one thing after the other between the review and the sending. The employer gets the newest, or nothing is
// sent and the reason is said.
TEST(Applying, EmployersGetWhatTheProfileSaysNow) {
  World world;
  Program program;
  struct Case {
    std::string_view site;
    std::function<void(profile::Profile&)> correct;
    std::string before, now;  // in the documents
  };
  const Case cases[] = {
      {unknownSite, [](auto& profile) { profile.Basics.Email = "nora@vale.example"; }, "nora@example", "nora@vale"},
      {greenhouse, [](auto& profile) { profile.Basics.Name = "Nora Hill"; }, "Nora Vale", "Nora Hill"},
      {lever, [](auto& profile) { profile.Experience.at(0).Company = "Initrode"; }, "Initech", "Initrode"},
      {nextPosting, [](auto& profile) { profile.Skills.push_back("Beekeeping"); }, "", "SQL"}};  // outdates nothing
  for (const Case& c : cases) {
    SCOPED_TRACE(c.site);
    world.Employers().Forget();
    const std::string id = queued(program, c.site);
    review(program, apply(program, {id}, store::ApplyDryRun).at(0));
    const auto reviewed = apply(program, {id}, store::ApplyDryRun).at(0);
    ASSERT_EQ(reviewed.Error, "") << told(reviewed);

    profile::Profile profile = program.Call<app::OnboardingState>("GetState")->Profile;
    c.correct(profile);
    ASSERT_TRUE(program.Call("SaveProfile", profile));
    if (!c.before.empty()) {
      const auto refused = apply(program, {id}, store::ApplySubmit).at(0);
      EXPECT_EQ(refused.ErrorKind, "outdated") << told(refused);
      EXPECT_THAT(world.Employers().Applications(), IsEmpty());
      const auto again = apply(program, {id}, store::ApplyDryRun).at(0);
      ASSERT_EQ(again.Error, "") << told(again);
    }
    const auto sent = apply(program, {id}, store::ApplySubmit).at(0);
    EXPECT_TRUE(sent.Submitted) << told(sent);

    const auto received = world.Employers().Applications();
    ASSERT_THAT(received, SizeIs(1));
    const auto documents = program.Call<store::JobDetail>("GetJob", id)->Tailored;
    ASSERT_TRUE(documents && !received[0].Files.empty());
    EXPECT_EQ(received[0].Files[0].Content, *files::read(documents->PDFPath));
    const std::string says = json::write(documents->Resume) + documents->CoverLetter;
    EXPECT_THAT(says, HasSubstr(c.now));
    if (!c.before.empty()) { EXPECT_THAT(says, testing::Not(HasSubstr(c.before))); }
  }
}

// ---- what the user does meanwhile ---------------------------------------------------------------------------------

// Works while the form is being filled in, and answers what came of the attempt.
store::ApplyRun interrupted(World& world, Program& program, const std::string& id, std::string_view mode,
                            const std::function<void()>& work) {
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
  Program program(true, {.Headless = true});  // types like a person: it is in the middle for long
  for (const auto mode : {store::ApplyDryRun, store::ApplySubmit}) {
    SCOPED_TRACE(mode);
    Duration took = 60s;
    for (int tries = 0; tries < 5 && took >= 1s; ++tries) {
      std::chrono::steady_clock::time_point cancelled;
      const auto run = interrupted(world, program, id, mode, [&] {
        cancelled = std::chrono::steady_clock::now();
        EXPECT_TRUE(program.Call("CancelApply"));
      });
      took = std::chrono::steady_clock::now() - cancelled;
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
  ASSERT_GT(browser, 0);
  const auto run = interrupted(world, program, id, store::ApplyDryRun, [&] { EXPECT_EQ(::kill(browser, SIGTERM), 0); });
  EXPECT_EQ(run.Error, "the browser was closed");
  EXPECT_EQ(statusOf(world, id), store::StatusQueued);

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
  auto sending = world.Hold("careers.acme.example/jobs/1", "nora@example.com");
  auto process = *Process::start(
      {.Program = ROAD_PROGRAM, .Arguments = {"ApplyJobs", json::write(std::vector{id}), "\"submit\""}});
  ASSERT_TRUE(sending.Reached());
  const pid_t browser = browserOf(world);
  process.kill();
  EXPECT_EQ(*process.wait(Context().withTimeout(60s)), 128 + SIGKILL);
  sending.GoOn();
  EXPECT_TRUE(becomes([&] { return !runs(browser); })) << "a browser was left behind";
  EXPECT_TRUE(becomes([&] { return world.Employers().Applications().size() == 1; }));

  Program program;
  EXPECT_EQ(statusOf(world, id), store::StatusFailed);
  EXPECT_THAT(apply(program, {id}, store::ApplySubmit).at(0).Error, HasSubstr("may have been sent already"));
  EXPECT_THAT(*program.Call<std::vector<store::Application>>("ListApplications"), IsEmpty());
  EXPECT_THAT(world.Employers().Applications(), SizeIs(1));
}

}  // namespace
}  // namespace quillon::road
