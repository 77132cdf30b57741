#include <gtest/gtest.h>

#include "adapters/outcomes.h"
#include "answers/inbox.h"
#include "runtime/outcome_internal.h"

namespace quillon::runtime {
namespace {

// Only a fault of the description itself is worth a look for a newer one.
TEST(AttemptedOfTest, TellsTheAdaptersFaultFromAllOthers) {
  const store::FieldResult blank{.Label = "Name", .Required = true};
  const store::FieldResult busy{.Label = "Why?", .Err = "answerer: no time", .ErrKind = "busy"};
  const std::string missing = "greenhouse: form root: #app failed; fallback: none";
  struct Case {
    const char* name;
    std::optional<Error> error;
    std::vector<store::FieldResult> fields, unfilled;
    std::string_view fault;
  };
  const Case cases[] = {
      {"all is well, whatever was missing", {}, {}, {}, ""},
      {"no form, and nothing else in its place",
       adapters::ErrFormNotFound,
       {},
       {},
       "apply: application form not found"},
      {"a site that has changed",
       adapters::ErrSiteChanged,
       {},
       {},
       "apply: application form not found: this site looks different today"},
      {"a wall", adapters::ErrLoginWall, {}, {}, ""},
      {"a closed posting", adapters::ErrPostingClosed, {}, {}, ""},
      {"another failure", Error("apply: submit button not found"), {}, {}, missing},
      {"a blank field", {}, {blank}, {blank}, missing},
      {"a busy service", {}, {busy}, {busy}, ""},
      {"a browser that the user closed", browser::ErrTabClosed, {}, {}, ""},
  };
  const Context run;
  for (const Case& given : cases) {
    forms::Outcome outcome;
    outcome.Err = given.error;
    outcome.Fields = given.fields;
    outcome.Unfilled = given.unfilled;
    EXPECT_EQ(AttemptedOf(run, outcome, {.Missing = missing}).Run.AdapterFault, given.fault) << given.name;
  }
  forms::Outcome outcome;
  outcome.Fields = outcome.Unfilled = {busy};
  EXPECT_NE(AttemptedOf(run, outcome, {}).Err->text().find("run the dry run again"), std::string::npos);
  outcome.Err = errorf("apply: discover fields: {}", browser::ErrTabClosed);
  const Error closed = *AttemptedOf(run, outcome, {}).Err;
  EXPECT_EQ(closed.text(), "the tab was closed");
  EXPECT_EQ(adapters::KindOf(closed), "browser_closed");
  outcome.Err = Error("apply: submit button not found");
  run.cancel();
  EXPECT_EQ(AttemptedOf(run, outcome, {.Missing = missing}).Run.AdapterFault, "");
}

// The form is asked anew only when his answer is another one.
TEST(NoteLeftOutTest, OpensWhatTheFormDidNotTake) {
  answers::Applicant applicant;
  applicant.Profile.Basics.Location = "Leeds, United Kingdom";
  store::ApplyRun run;
  run.Fields = {{.Label = "Which country do you live in?",
                 .FieldType = "select",
                 .Required = true,
                 .Options = {"Ireland", "United Kingdom"}},
                {.Label = "What is your favourite tree?", .FieldType = "select", .Required = true, .Options = {"Oak"}}};
  run.Fields.push_back(run.Fields[0]);
  run.Fields[2].Required = false;
  run.Unfilled = {run.Fields[0], run.Fields[1]};
  const auto answered = [&](const store::FieldResult& field) {
    return answers::AnswersNow({field}, applicant.Profile, applicant.Job)[0].Answered;
  };
  ASSERT_TRUE(answered(run.Fields[0]));
  NoteLeftOut(run, applicant);
  EXPECT_FALSE(answered(run.Fields[0]));
  EXPECT_FALSE(answered(run.Unfilled[0]));
  EXPECT_EQ(run.Fields[1].Err, "") << "nobody knew an answer";
  EXPECT_TRUE(answered(run.Fields[2])) << "it may stay blank";
  applicant.Profile.Basics.Location = "Cork, Ireland";
  EXPECT_TRUE(answered(run.Fields[0]));
}

TEST(AttemptedOfTest, NamesWhatWasLeftOnTheSite) {
  forms::Outcome outcome;
  EXPECT_TRUE(AttemptedOf(Context(), outcome, {}).Run.SideEffects->empty()) << "known to be untouched";
  outcome.SideEffects = {std::string(store::EffectUpload)};
  EXPECT_EQ(AttemptedOf(Context(), outcome, {.MadeAccount = true}).Run.SideEffects,
            (std::vector<std::string>{"upload", "account"}));
}

}  // namespace
}  // namespace quillon::runtime
