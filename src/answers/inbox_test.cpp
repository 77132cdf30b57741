#include "answers/inbox.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <set>

#include "answers/learn.h"
#include "answers/options.h"
#include "answers/test_candidate.h"
#include "base/text.h"

namespace quillon::answers {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

store::FieldResult open(std::string type, std::string label, std::vector<std::string> options = {}) {
  return {
      .Label = std::move(label), .FieldType = std::move(type), .Required = true, .Options = List(std::move(options))};
}
InboxRun run(std::string id, std::vector<store::FieldResult> fields, std::string location = "Berlin, Germany") {
  return {{.ID = std::move(id), .Company = "Acme", .Location = std::move(location)}, std::move(fields)};
}
// "Label (jobs)" of each question.
std::vector<std::string> summary(const std::vector<InboxQuestion>& questions) {
  std::vector<std::string> lines;
  for (const InboxQuestion& question : questions)
    lines.push_back(fmt::format("{} ({})", question.Label, text::join(question.JobIDs, " ")));
  return lines;
}

TEST(Inbox, AsksOnlyWhatIsOpen) {
  store::FieldResult optional = open("text", "Hobby"), blank = open("text", "Shoe size"),
                     review = open("text", "Height");
  optional.Required = false;
  blank.Value = "  ";
  review.Value = "180 cm";
  review.Required = false;
  review.NeedsReview = true;
  EXPECT_THAT(summary(Inbox({run("1", {optional, blank, review, open("file", "Diploma"), open("text", "* *"),
                                       open("textarea", "Cover letter"), open("text", "Email")})},
                            candidate())),
              ElementsAre("Shoe size (1)", "Height (1)"));
  EXPECT_THAT(Inbox({}, candidate()), IsEmpty());
}

TEST(Inbox, AsksTheSameQuestionOnce) {
  store::FieldResult popular = open("text", "Favourite colour?");
  popular.Required = false;
  popular.NeedsReview = true;
  const auto questions = Inbox(
      {
          run("1", {popular, open("textarea", "Why do you like bicycles?"), open("text", "Salary (numbers only)")}),
          run("2",
              {popular, open("select", "Salary (numbers only)", {"50-60", "60-70"}), open("text", "Years of C++")}),
          run("3", {open("textarea", "Why do you like a bicycle?"), open("text", "Years of C#")}),
          run("4", {popular, open("text", "Salary (numbers only)")}, "Austin, United States"),
      },
      candidate());
  EXPECT_THAT(summary(questions),
              ElementsAre("Why do you like bicycles? (1 3)", "Salary (numbers only) (1 2)", "Years of C++ (2)",
                          "Years of C# (3)", "Salary (numbers only) (4)", "Favourite colour? (1 2 4)"));
  EXPECT_TRUE(questions[0].Draft);
  EXPECT_EQ(questions[0].Forms.size(), 2u);
  EXPECT_EQ(questions[1].FieldType, "select");  // once somebody offers options, they are shown
  EXPECT_THAT(questions[1].Options, ElementsAre("50-60", "60-70"));
  EXPECT_EQ(questions[1].Key, "desired_salary:eur");
  EXPECT_EQ(questions[4].Key, "desired_salary:usd");
  EXPECT_FALSE(questions[2].Draft);
}

// One answer is saved for all forms of a question: the opposite is none of them, though its job waits for the answer
// too.
TEST(Inbox, WhatAnAnswerDecidesTooIsNotAskedBesideIt) {
  const auto questions = Inbox({run("1", {open("radio", "Do you require visa sponsorship?", {"Yes", "No"})}),
                                run("2", {open("radio", "Do you need a sponsor?", {"Yes", "No"})}),
                                run("3", {open("radio", "I do not require visa sponsorship", {"Yes", "No"}),
                                          open("radio", "Can you work without sponsorship?", {"Yes", "No"})}),
                                run("4", {open("radio", "I do not require visa sponsorship", {"Yes", "No"})}, "Paris")},
                               candidate());
  EXPECT_THAT(summary(questions),
              ElementsAre("Do you require visa sponsorship? (1 2 3)", "I do not require visa sponsorship (4)"));
  EXPECT_THAT(questions[0].Forms, ElementsAre(InboxForm{"Do you require visa sponsorship?", "radio"},
                                              InboxForm{"Do you need a sponsor?", "radio"}));
}

// A yes to the one is a no to the other, however the other one turns it round.
TEST(Inbox, TheOppositeIsAnotherQuestion) {
  for (const auto& [asked, opposite] : {std::pair("Can you work on site?", "Would it bother you to work on site?"),
                                        {"Are you willing to relocate?", "Do you refuse to relocate?"},
                                        {"Are you open to remote work?", "Would remote work be a problem for you?"}}) {
    const auto questions =
        Inbox({run("1", {open("radio", asked, {"Yes", "No"})}), run("2", {open("radio", opposite, {"Yes", "No"})})},
              candidate());
    EXPECT_THAT(summary(questions), ElementsAre(fmt::format("{} (1)", asked), fmt::format("{} (2)", opposite)));
  }
}

TEST(Inbox, AnotherPlaceOrAmountIsAnotherQuestion) {
  std::vector<InboxRun> runs;
  for (const char* const label :
       {"Can you work on-site in Mumbai?", "Can you work on-site in Bogotá?", "Can you travel 25% of the time?",
        "Can you travel 75% of the time?", "Are you a citizen of Chile?", "Are you a citizen of Peru?"})
    runs.push_back(run(std::to_string(runs.size()), {open("radio", label, {"Yes", "No"})}));
  EXPECT_EQ(Inbox(runs, candidate()).size(), runs.size());
}

// A yes to the one is none to the other.
TEST(Inbox, WhatOnlySoundsAlikeIsAnotherQuestion) {
  for (const auto& [one, other] :
       {std::pair("Are you a citizen or permanent resident?", "Are you a US citizen or permanent resident?"),
        {"Você possui CNH?", "Você possui CNH categoria D?"}})
    EXPECT_EQ(Inbox({run("1", {open("radio", one, {"Sim", "Não"})}, "Toronto, Canada"),
                     run("2", {open("radio", other, {"Sim", "Não"})}, "Toronto, Canada")},
                    profile::New())
                  .size(),
              2u)
        << one;
}

TEST(Inbox, AYesToAPartIsNoValue) {
  const auto questions = Inbox({run("1", {open("select", "Highest level of education", {"High school", "Bachelor"}),
                                          open("radio", "Do you have a bachelor's degree?", {"Yes", "No"})})},
                               candidate());
  EXPECT_EQ(questions.size(), 2u);
}

TEST(Inbox, TheSameWordsWithOtherOptionsAreAnotherQuestion) {
  const char* const label = "Which one do you like?";
  const auto questions =
      Inbox({run("1", {open("radio", label, {"Cats", "Dogs"})}), run("2", {open("radio", label, {"Tea", "Coffee"})}),
             run("3", {open("radio", label, {"Dogs", "Cats", "Birds"})}), run("4", {open("text", label)})},
            candidate());
  EXPECT_THAT(summary(questions),
              ElementsAre("Which one do you like? (1 3)", "Which one do you like? (2)", "Which one do you like? (4)"));
  EXPECT_NE(questions[0].ID, questions[1].ID);
  EXPECT_EQ(questions[1].ID, questions[0].ID + "-2");
}

// An answer on a card is said to every employer on it: what each asks about himself or his job has a card of its own.
TEST(Inbox, WhatIsAskedAboutAnEmployerIsNotJoined) {
  std::vector<InboxRun> runs;
  for (const char* const company : {"Acme", "Umbrella"})
    for (const char* const number : {"1", "2"}) {
      runs.push_back(run(fmt::format("{} {}", company, number),
                         {open("radio", "Are you a customer of ours?", {"Yes", "No"}),
                          open("radio", "Does the posted pay suit you?", {"Yes", "No"}), open("text", "Shoe size")}));
      runs.back().Job.Company = company;
    }
  EXPECT_THAT(summary(Inbox(runs, candidate())),
              testing::UnorderedElementsAre(
                  "Shoe size (Acme 1 Acme 2 Umbrella 1 Umbrella 2)", "Are you a customer of ours? (Acme 1 Acme 2)",
                  "Are you a customer of ours? (Umbrella 1 Umbrella 2)", "Does the posted pay suit you? (Acme 1)",
                  "Does the posted pay suit you? (Acme 2)", "Does the posted pay suit you? (Umbrella 1)",
                  "Does the posted pay suit you? (Umbrella 2)"));
}

// What he answered for one form mustn't take away what he answered for another.
TEST(Inbox, WhatWasAnsweredDoesNotComeBack) {
  const char *const heard = "How did you hear about us?", *const like = "Which one do you like?";
  const std::vector<InboxRun> runs{
      run("1", {open("select", heard, {"LinkedIn", "A friend"}), open("radio", like, {"Cats", "Dogs"})}),
      run("2", {open("select", heard, {"Job board", "Newspaper"}), open("radio", like, {"Tea", "Coffee"})}),
      run("3", {open("select", heard, {"Radio", "Television"})}),
      run("4", {open("select", heard, {"Newspaper", "Job board"})}),
  };
  profile::Profile profile = candidate();
  std::set<std::string> answered;  // by what was offered
  for (auto questions = Inbox(runs, profile); !questions.empty(); questions = Inbox(runs, profile)) {
    const InboxQuestion& question = questions[0];
    ASSERT_TRUE(answered.insert(text::join(question.Options, ", ")).second) << "again: " << question.Options[0];
    const bool single = question.JobIDs.size() == 1;
    profile = Learn(std::move(profile), {{.Label = question.Label,
                                          .FieldType = question.FieldType,
                                          .Intent = question.Intent,
                                          .Value = question.Options[0],
                                          .JobID = single ? question.JobIDs[0] : "",
                                          .Options = List(question.Options)}})
                  .Profile;
  }
  EXPECT_EQ(answered.size(), 5u);
}

TEST(Inbox, TellsWhatTheProfileAnswersNow) {
  const profile::Profile profile = candidate({{"q_1", "Tools", "Figma, Sketch"},
                                              {"recruitment_data_consent", "Consent", "Yes"},
                                              {"drivers_license", "Licence", "No"}});
  const char* const consent = "I agree to the processing of my personal data";
  store::FieldResult optional = open("checkbox", "Driver's license", {"I have a driver's license"});
  optional.Required = false;
  std::vector<store::FieldResult> fields{
      open("text", "Email"),
      open("checkbox", "Tools", {"Sketch", "Figma", "Paint"}),
      open("checkbox", consent, {consent}),
      open("radio", "Driver's license", {"Yes", "No"}),
      open("checkbox", "Driver's license", {"I have a driver's license"}),
      optional,
      open("radio", "Driver's license", {"Class A", "Class B"}),
      open("file", "Resume"),
      open("note", "Email"),  // what the review tells beside the answers
      open("text", "Shoe size"),
      open("select", "Location (City)"),
      open("select", "Location (City)"),
  };
  fields.back().Fail(NoOption("São Paulo"));  // the site doesn't know this town: only another answer helps
  fields.push_back(open("text", "Tools"));
  fields.back().Fail(adapters::FieldError("no_number", "no number", "Figma, Sketch"));
  EXPECT_THAT(
      AnswersNow(fields, profile, {}),
      ElementsAre(FieldAnswer{true, "nora@example.com"}, FieldAnswer{true, "Figma, Sketch"}, FieldAnswer{true, "Yes"},
                  FieldAnswer{true, "No"}, FieldAnswer{}, FieldAnswer{true, ""}, FieldAnswer{}, FieldAnswer{},
                  FieldAnswer{}, FieldAnswer{}, FieldAnswer{true, "São Paulo"}, FieldAnswer{}, FieldAnswer{}));
}

}  // namespace
}  // namespace quillon::answers
