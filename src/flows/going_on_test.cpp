// Forms of several steps that ask the candidate something on each: he answers, and the next submit goes on there.
#include "answers/learn.h"
#include "flows/test_road.h"

namespace quillon::flows {
namespace {

struct GoingOn : RoadTest {
  void SetUp() override {
    RoadTest::SetUp();
    clock = &hasty;
    job.ID = "steps";
  }
  void TearDown() override { world->Engine->CloseWaiting(job.ID); }

  // Four steps that their site keeps one after the other, each with a question that nobody else can answer.
  static void show(std::string_view sends = "Submit application", std::string_view first = "Next") {
    const std::vector<std::string> asks = {"Which shoe size do you wear?", "What is your bicycle called?",
                                           "Who taught you to cook?", "Which instrument would you learn?"};
    for (size_t step = 0; step < asks.size(); ++step) {
      const bool last = step + 1 == asks.size();
      const std::string more = step > 0 ? "" : R"(<label>Full name* <input name=name required></label>
        <label>Email* <input type=email name=email required></label>
        <label>Resume* <input type=file name=cv required></label>)";
      world->Proxy->prescribe(
          fmt::format("{}{}", site, step == 0 ? "" : fmt::format("/{}", step + 1)),
          standins::Reply::html(fmt::format(
              R"(<h1>Apply: step {} of 4</h1><form method=post enctype=multipart/form-data action=/jobs/steps/{}>{}
        <label>{}* <input name=q{} required></label>{}<button>{}</button></form>)",
              step + 1, last ? "sent" : std::to_string(step + 2), more, asks[step], step + 1,
              last ? "<label><input type=checkbox name=news>Send me other jobs</label>" : "",
              last        ? sends
              : step == 0 ? first
                          : "Next")),
          9);
    }
    world->Proxy->prescribe(fmt::format("{}/sent", site), standins::Reply::html("<h1>Thank you for applying!</h1>"), 9);
  }

  // What he is asked after a run, and answers.
  std::vector<std::string> answer(const forms::Outcome& run) {
    std::vector<std::string> asked;
    std::vector<answers::LearnedAnswer> said;
    for (const auto& field : run.Fields) {
      const bool known = std::ranges::any_of(
          dry.Fields, [&](const auto& seen) { return seen.Label == field.Label && seen.Value == field.Value; });
      if (!known) dry.Fields.push_back(field);
      if (!field.NeedsReview || field.IsQuietBlank() || !text::isBlank(field.Value)) continue;
      asked.push_back(field.Label);
      said.push_back({.Label = field.Label,
                      .FieldType = field.FieldType,
                      .Intent = field.Intent,
                      .Value = fmt::format("My answer {}", ++answered),
                      .Company = job.Company,
                      .JobID = job.ID,
                      .Options = field.Options,
                      .Job = job});
    }
    profile = answers::Learn(std::move(profile), said).Profile;
    return asked;
  }
  forms::Outcome submit() {
    const auto permit = reviewed(dry);
    return apply(fmt::format("https://{}", site), &permit);
  }
  static std::vector<std::string> posts() {
    std::vector<std::string> all;
    for (const auto& request : world->Proxy->requests())
      if (request.Method == "POST" && request.Host == "careers.acme.example") all.push_back(request.Path);
    return all;
  }

  static constexpr std::string_view site = "careers.acme.example/jobs/steps";
  forms::Outcome dry;
  int answered = 0;
};

struct FirstButton : GoingOn, testing::WithParamInterface<const char*> {};

TEST_P(FirstButton, EachStepIsFilledInAndHandedInOnceWhateverItsButtonSays) {
  show("Submit application", GetParam());
  dry = apply(fmt::format("https://{}", site));
  ASSERT_FALSE(dry.Err) << told(dry);
  const std::vector<std::string> asks = {"What is your bicycle called?", "Who taught you to cook?",
                                         "Which instrument would you learn?"};
  forms::Outcome sent = submit();
  for (const std::string& question : asks) {
    ASSERT_TRUE(sent.Err && sent.Err->is(adapters::ErrRequiredFieldsUnfilled)) << told(sent);
    EXPECT_THAT(answer(sent), ElementsAre(question)) << told(sent);
    sent = submit();
  }
  ASSERT_TRUE(sent.Submitted) << told(sent);
  EXPECT_THAT(posts(), ElementsAre("/jobs/steps/2", "/jobs/steps/3", "/jobs/steps/4", "/jobs/steps/sent"));
  std::vector<std::string> told;
  for (const auto& field : sent.Fields) told.push_back(field.Label);
  for (const std::string& question : asks) EXPECT_EQ(std::ranges::count(told, question), 1) << question;
  EXPECT_THAT(told, testing::IsSupersetOf({"Full name", "Email", "Resume", "Which shoe size do you wear?"}));
}

INSTANTIATE_TEST_SUITE_P(Says, FirstButton, testing::Values("Next", "Submit application"));

// A button whose words nobody knows may send, too. He sees them first, and what the page had wanted to send when it was
// tried goes with the final click only.
TEST_F(GoingOn, AButtonThatHeHasYetToSeeSendsNothingBefore) {
  show("Take me on board");
  dry = apply(fmt::format("https://{}", site));
  forms::Outcome sent = submit();
  for (int again = 0; again < 5 && sent.Err && !sent.Clicked; ++again) {
    (void)answer(sent);
    sent = submit();
  }
  EXPECT_TRUE(sent.Submitted) << told(sent);
  EXPECT_THAT(posts(), ElementsAre("/jobs/steps/2", "/jobs/steps/3", "/jobs/steps/4", "/jobs/steps/sent"));
}

TEST_F(GoingOn, WhateverHasChangedSinceMakesItBeginAnew) {
  const auto waiting = [] {
    const Context limit = Context().withTimeout(60s);
    const auto targets = world->Browser->Targets(limit).value();
    for (const auto& target : targets)
      if (target.Address.ends_with("/jobs/steps/2")) return world->Browser->Attach(limit, target.ID).value();
    ADD_FAILURE() << "no form waits";
    return browser::Tab();
  };
  const std::string expired = fmt::format("{}/3", site);
  const std::pair<std::string, std::function<void()>> changes[] = {
      {"nothing", [] {}},
      {"what the first step has told", [&] { profile.Basics.Name = "Ana Maria Lima"; }},
      {"his resume", [] { (void)files::writeAtomic(world->Home.path() / "resume.pdf", "%PDF-1.7 another"); }},
      {"the page, by his own hand",
       [&] { EXPECT_TRUE(waiting().Call(Context(), "() => { document.querySelector('input').value = 'Rocket' }")); }},
      {"the tab is closed", [&] { EXPECT_TRUE(waiting().Close(Context())); }},
      {"the site's memory",
       [&] { world->Proxy->prescribe(expired, standins::Reply::html("<h1>Your session has expired.</h1>")); }},
  };
  show();
  const forms::Outcome first = apply(fmt::format("https://{}", site));
  const profile::Profile he = profile;
  for (const auto& [what, change] : changes) {
    SCOPED_TRACE(what);
    world->Proxy->forget();
    if (what == "the site's memory") change();
    show();
    dry = first;
    profile = he;
    const forms::Outcome stopped = submit();
    ASSERT_THAT(answer(stopped), ElementsAre("What is your bicycle called?")) << told(stopped);
    if (what != "the site's memory") change();
    const forms::Outcome next = submit();
    EXPECT_FALSE(next.Clicked) << told(next);
    EXPECT_THAT(answer(next), ElementsAre("Who taught you to cook?")) << told(next);
    EXPECT_EQ(std::ranges::count(posts(), "/jobs/steps/2"), what == "nothing" ? 1 : 2);
    world->Engine->CloseWaiting(job.ID);
  }
}

}  // namespace
}  // namespace quillon::flows
