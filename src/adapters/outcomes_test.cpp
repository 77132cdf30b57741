/*
 * Checks both ways to a kind: from the error itself, where words that look like another kind must
 * not count, and from the bare text of an old attempt, where words are all there is.
 */
#include "adapters/outcomes.h"

#include <gtest/gtest.h>

namespace quillon::adapters {
namespace {

TEST(KindOf, IsWhatTheErrorSaysAndNotItsWords) {
  // Holds marks of two kinds, "closed" and "verify_email"; KindOf() must return neither.
  const std::string words = "the posting is closed or gone; verify your email for Acme";
  // Where one kind wraps another, the outer one counts: ErrNoConfirmation around ErrCaptchaWall
  // stays "unconfirmed".
  const std::pair<Error, std::string_view> cases[] = {
      {ErrGupySignIn, "gupy_signin"},
      {errorf("gupy: {}", ErrLoginWall), "login_wall"},
      {errorf("{}: {}", ErrRequirements, words), "requirements"},
      {errorf("{}: {}", ErrRequiredFieldsUnfilled, words), "unfilled"},
      {errorf("{}: {}", ErrNoConfirmation, errorf("{}: {}", ErrCaptchaWall, words)), "unconfirmed"},
      {errorf("the form says: {}", words), "failed"}};
  for (const auto& [error, kind] : cases) EXPECT_EQ(KindOf(error), kind) << error.text();
}

// ErrRequirements can't join the second list: it has the words of ErrUserStep, so its text reads
// as "needs_you".
TEST(KindOf, IsReadFromTheTextOfOldAttempts) {
  // "cancelled" counts only as the whole text, hence "failed" for the longer sentence.
  const std::pair<std::string, std::string_view> cases[] = {
      {"", ""},
      {"cancelled", "cancelled"},
      {"the run was cancelled", "failed"},
      {"daily apply cap reached (10)", "cap"},
      {"May have been sent — check your email/ATS before retrying (" + ErrCaptchaWall.text() + ")", "unconfirmed"},
      {"may have been sent already — check your email/ATS", "sent_before"},
      {"the AI was too busy to answer some required questions", "busy"},
      {"Acme exige uma conta no Workday (criada ao se candidatar)", "needs_account"},
      {"apply: open https://a.example: net::ERR_TIMED_OUT", "no_page"},
      {"apply: submit button not found", "failed"}};
  for (const auto& [error, kind] : cases) EXPECT_EQ(KindOfOldText(error), kind) << error;
  // What is said today was said then.
  for (const Error& error :
       {ErrServiceBusy, ErrGupySignIn, ErrSolidesSignIn, ErrLoginWall, ErrAccountWall, ErrCaptchaWall,
        ErrCaptchaToSolve, ErrUserStep, ErrPostingClosed, ErrPostingExpired, ErrPageNotLoaded, ErrFormNotFound,
        ErrSiteChanged, ErrRequiredFieldsUnfilled, ErrFieldsNeedReview, ErrNoConfirmation})
    EXPECT_EQ(KindOfOldText("lever: " + error.text()), KindOf(error)) << error.text();
}

}  // namespace
}  // namespace quillon::adapters
