#include "adapters/outcomes.h"

#include <gtest/gtest.h>

namespace quillon::adapters {
namespace {

TEST(OptionalBlank, IsWhatNobodyHasToLookAt) {
  struct {
    bool required;
    std::string_view value, error;
    bool harmless;
  } const cases[] = {{false, " ", "", true},
                     {false, "", "answerer: the AI is busy", true},
                     {false, "", "\"5\" matches no option", true},
                     {false, "", "\"soon\" is not a date", true},
                     {false, "", "\"https://ana.example\" has no place in this form", true},
                     {false, "", "upload failed", false},
                     {false, "x", "", false},
                     {true, "", "", false}};
  for (const auto& field : cases)
    EXPECT_EQ(OptionalBlank(field.required, field.value, field.error), field.harmless) << field.value << field.error;
}

TEST(OutcomeOf, ReadsTheTextOfAnyFailure) {
  const std::pair<std::string, Outcome> cases[] = {
      {"", Outcome::Fine},
      {"answerer: " + ErrServiceBusy.text(), Outcome::Busy},
      {"Acme exige uma conta no Workday (criada ao se candidatar)", Outcome::Account},
      {ErrGupySignIn.text(), Outcome::Login},
      {ErrAccountWall.text(), Outcome::Login},
      {ErrCaptchaWall.text(), Outcome::Captcha},
      {ErrCaptchaToSolve.text(), Outcome::Captcha},
      {ErrNoConfirmation.text() + " (a captcha is showing)", Outcome::Captcha},
      {"lever: " + ErrPostingClosed.text(), Outcome::Closed},
      {ErrPageNotLoaded.text(), Outcome::NotThere},
      {ErrUserStep.text(), Outcome::Form},
      {ErrFormNotFound.text(), Outcome::Form},
      {"apply: submit button not found", Outcome::Failed}};
  for (const auto& [error, outcome] : cases) EXPECT_EQ(OutcomeOf(error), outcome) << error;
}

}  // namespace
}  // namespace quillon::adapters
