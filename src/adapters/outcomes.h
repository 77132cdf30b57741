#pragma once
// How filling in a form can end. The interface recognises these failures by their texts, which are stored with the
// attempt; whoever else has only the text asks OutcomeOf.
#include <string>
#include <string_view>

#include "base/error.h"
#include "i18n/i18n.h"

namespace quillon::adapters {

namespace detail {
inline Error kindOf(const Error& base, std::string_view text) {
  return Error(base.text() + ": " + std::string(text), {base});
}
}  // namespace detail

// Nobody can fill in this job's form.
inline const Error ErrNoAdapter{"apply: no adapter for this job"};
inline const Error ErrIndeed =
    detail::kindOf(ErrNoAdapter, "Indeed's pages are never automated, open it in your browser");
inline const Error ErrJobBoard =
    detail::kindOf(ErrNoAdapter, "job boards and social sites are never automated, open it in your browser");
inline const Error ErrSolidesElsewhere = detail::kindOf(
    ErrNoAdapter,
    "the app doesn't fill this Sólides application (RH Gestor, or reached from another site), open it in your browser");
inline const Error ErrRecrutei =
    detail::kindOf(ErrNoAdapter, "Recrutei applications need a Recrutei account, open it in your browser");

// The page shows something else than the form.
inline const Error ErrFormNotFound{"apply: application form not found"};
inline const Error ErrLoginWall = detail::kindOf(ErrFormNotFound, "the site asks to sign in first");
inline const Error ErrAccountWall = detail::kindOf(ErrFormNotFound, "the site asks to create an account first");
inline const Error ErrCaptchaWall = detail::kindOf(ErrFormNotFound, "a captcha shows instead of the form");
inline const Error ErrPostingClosed = detail::kindOf(ErrFormNotFound, "the posting is closed or gone");
inline const Error ErrPageNotLoaded = detail::kindOf(ErrFormNotFound, "the page didn't load, try again");
inline const Error ErrPostingExpired = detail::kindOf(ErrFormNotFound, "the job ad has expired");
inline const Error ErrAssessmentStep =
    detail::kindOf(ErrFormNotFound, "the application continues on a partner's assessment site");
inline const Error ErrUserStep = detail::kindOf(ErrFormNotFound, "a step only you can do");
inline const Error ErrCaptchaToSolve = detail::kindOf(ErrUserStep, "the form has a captcha to solve");
inline const Error ErrGupySignIn = detail::kindOf(ErrLoginWall, "sign in to Gupy once in the app's browser");
inline const Error ErrSolidesSignIn = detail::kindOf(ErrLoginWall, "sign in to Sólides once in the app's browser");

// The site's description doesn't cover the page that the tab has come to.
inline const Error ErrRecipeNotAuthorized{"apply: recipe not authorized"};
// The site's description hasn't been downloaded yet.
inline const Error ErrBundledRecipeUnavailable{"apply: bundled recipe unavailable"};
// The site wants to keep more between two steps of its form than it may.
inline const Error ErrStepBlocked{"apply: the next step needs to send data the guard blocks"};
// The adapter that would submit is not the one whose dry run the user reviewed.
inline const Error ErrReviewedAdapterMismatch{"apply: the reviewed adapter is not the selected one"};

// The Quillon service had no time for the form's questions.
inline const Error ErrServiceBusy{"the AI is busy right now: run the dry run again in a few minutes"};

// Before the click and after it.
inline const Error ErrRequiredFieldsUnfilled{"apply: required fields are unfilled, not submitting"};
inline const Error ErrFieldsNeedReview{"apply: fields need review, not submitting"};
inline const Error ErrNoConfirmation{"apply: submitted but no confirmation detected"};
// The guard kept the application here: the employer has nothing of it, even if the final button was clicked.
inline const Error ErrOtherAnswer =
    i18n::E("apply: nothing was sent: the page had another answer than you reviewed",
            "apply: nada foi enviado: a página tinha outra resposta que não a revisada");

// Whether a field may stay blank without harm: it isn't required, and nothing went wrong that the user should know of.
bool OptionalBlank(bool required, std::string_view value, std::string_view error);

// What stands between the candidate and his account on a site, read from the text of an attempt's error in either
// language: "needs_account", "verify_email", "account_exists", "sign_in_failed"; else empty.
std::string_view AccountOutcome(std::string_view error);

// What an attempt to apply ended with, read from the text of its error.
enum class Outcome {
  Fine,      // there is no error
  Busy,      // the Quillon service had no time
  Account,   // AccountOutcome tells more
  Login,     // the site wants to be signed in to first, or an account
  Captcha,   // it shows one, in the form's place or in the form
  Closed,    // the posting is gone
  NotThere,  // the page didn't load: it may another time
  Form,      // the form can't be found or completed
  Failed,    // anything else
};
Outcome OutcomeOf(std::string_view error);

}  // namespace quillon::adapters
