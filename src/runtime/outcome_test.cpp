#include <gtest/gtest.h>

#include "adapters/outcomes.h"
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

TEST(AttemptedOfTest, NamesWhatWasLeftOnTheSite) {
  forms::Outcome outcome;
  EXPECT_TRUE(AttemptedOf(Context(), outcome, {}).Run.SideEffects->empty()) << "known to be untouched";
  outcome.SideEffects = {std::string(store::EffectUpload)};
  EXPECT_EQ(AttemptedOf(Context(), outcome, {.MadeAccount = true}).Run.SideEffects,
            (std::vector<std::string>{"upload", "account"}));
}

}  // namespace
}  // namespace quillon::runtime
