#pragma once
// Workday: every employer has a site of his own there, with accounts that hold for him alone, and an application of
// several steps that are saved one by one. The flow makes or uses the account, walks the steps from the first one,
// and ends at the review: a dry run leaves it there, a submit sends it.
#include "adapters/outcomes.h"
#include "adapters/recipe.h"
#include "forms/run.h"

namespace quillon::flows {

forms::Outcome FillWorkday(forms::Run& run, const adapters::Recipe& recipe, bool confined);

// What stands between the candidate and his account. What is shown names the company and the next step.
inline const Error ErrWorkdayNeedsAccount =
    adapters::EndsAs(adapters::Kind("needs_account"), "apply: workday needs an account");
inline const Error ErrWorkdayVerifyEmail =
    adapters::EndsAs(adapters::Kind("verify_email"), "apply: workday wants the email verified");
inline const Error ErrWorkdayAccountExists =
    adapters::EndsAs(adapters::Kind("account_exists"), "apply: workday account exists");
inline const Error ErrWorkdaySignInFailed =
    adapters::EndsAs(adapters::Kind("sign_in_failed"), "apply: workday sign-in failed");

}  // namespace quillon::flows
