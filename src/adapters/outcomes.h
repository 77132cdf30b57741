#pragma once
// How an attempt to apply can end with an error.
//
// Each way has a kind: a short name that is stored with the attempt and that automatic mode and the page decide by. The
// error itself carries it, so that nothing a site writes can be mistaken for it:
//
//   inline const Error ErrPageBusy = EndsAs(Kind("page_busy"), "apply: the page is busy");
//   return fail("{}: {}", ErrPageBusy, itsWords);       // KindOf(that) == "page_busy"
//
// To add one, write a row into ErrorKinds and make the error as above; Kind() compiles with no other name. The
// contract's test tells the page (docs/changing.md), which has a sentence for each.
#include <string>
#include <string_view>

#include "base/error.h"
#include "i18n/i18n.h"

namespace quillon::adapters {

// What automatic mode has before it when a dry run or a click ends so.
enum class Obstacle {
  Fault,    // it may go better another time; too many of them, and it pauses
  Account,  // the candidate's account on the employer's site
  Login,    // the site wants to be signed in to first, or an account
  Captcha,  // in the form's place or in the form
  Closed,   // the posting is gone
  Form,     // the form can't be found or completed
};

struct ErrorKindInfo {
  std::string_view Name;
  Obstacle Means;
  std::string_view Words;  // for the program's log
};
inline constexpr ErrorKindInfo ErrorKinds[] = {
    // Before it began, or by the user.
    {"cancelled", Obstacle::Fault, "stopped"},
    {"stopped", Obstacle::Fault, "stopped before it was sent"},
    {"outdated", Obstacle::Fault, "documents that are older than the profile"},
    {"cap", Obstacle::Fault, "enough for today"},
    {"no_dry_run", Obstacle::Fault, "no dry run that counts"},
    {"sent_before", Obstacle::Fault, "perhaps sent before"},
    {"tailor_missing", Obstacle::Fault, "no documents"},
    {"no_autofill", Obstacle::Fault, "a site that the program doesn't fill in"},
    // Something else stands in the form's place.
    {"gupy_signin", Obstacle::Login, "a sign-in to Gupy is missing"},
    {"solides_signin", Obstacle::Login, "a sign-in to Sólides is missing"},
    {"login_wall", Obstacle::Login, "a sign-in is missing"},
    {"captcha", Obstacle::Captcha, "a captcha in the form's place"},
    {"closed", Obstacle::Closed, "a closed posting"},
    {"no_page", Obstacle::Fault, "no page"},
    {"browser_closed", Obstacle::Fault, "its browser was closed"},
    {"no_form", Obstacle::Form, "no form that could be used"},
    {"site_changed", Obstacle::Form, "a site that looks different today"},
    {"needs_account", Obstacle::Account, "an account is missing"},
    {"verify_email", Obstacle::Account, "the account's email isn't verified"},
    {"account_exists", Obstacle::Account, "an account with an unknown password"},
    {"sign_in_failed", Obstacle::Account, "the saved password doesn't fit"},
    {"keyring", Obstacle::Fault, "the desktop's keyring is closed or missing"},
    // The form itself.
    {"needs_you", Obstacle::Form, "a step for the user"},
    {"requirements", Obstacle::Form, "requirements that only the user can confirm"},
    {"captcha_in_form", Obstacle::Captcha, "a captcha in the form"},
    {"other_employer", Obstacle::Form, "another company's form"},
    {"busy", Obstacle::Fault, "the service was busy"},
    {"unfilled", Obstacle::Fault, "required fields are open"},
    {"needs_review", Obstacle::Fault, "fields need review"},
    {"not_sent", Obstacle::Fault, "the page sent nothing"},
    {"other_answer", Obstacle::Fault, "the page had another answer than the review"},
    {"refused", Obstacle::Fault, "refused by the site"},
    {"session_over", Obstacle::Fault, "a session that the site has ended"},
    {"code", Obstacle::Account, "a code that the site has sent by email"},
    {"unconfirmed", Obstacle::Fault, "no confirmation"},
    {"left_to_finish", Obstacle::Form, "sent, but a step for the user is left"},
    {"failed", Obstacle::Fault, "a failure"},  // any other error
};

consteval std::string_view Kind(std::string_view name) {
  for (const ErrorKindInfo& kind : ErrorKinds)
    if (kind.Name == name) return kind.Name;
  throw "no such kind of error";
}
const ErrorKindInfo& FindKind(std::string_view name);  // "failed" for names that it doesn't know

// An error that ends an attempt as this kind, also as the cause of another one. Among its own causes may be a more
// general kind.
Error EndsAs(std::string_view kind, std::string text, std::vector<Error> causes = {});
// In the words of another one, also where that speaks both languages.
Error EndsAs(std::string_view kind, const Error& said, std::vector<Error> causes = {});
std::string_view KindOf(const Error& error);

// Attempts of earlier versions were stored without their kind: for them alone it is read from the text, in either
// language, where the site's own words may stand too. Empty when there is no error.
std::string_view KindOfOldText(std::string_view error);

namespace detail {
inline Error kindOf(const Error& base, std::string_view text) {
  return Error(base.text() + ": " + std::string(text), {base});
}
inline Error kindOf(const Error& base, std::string_view kind, std::string_view text) {
  return EndsAs(kind, base.text() + ": " + std::string(text), {base});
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
inline const Error ErrFormNotFound = EndsAs(Kind("no_form"), "apply: application form not found");
inline const Error ErrLoginWall = detail::kindOf(ErrFormNotFound, Kind("login_wall"), "the site asks to sign in first");
inline const Error ErrAccountWall =
    detail::kindOf(ErrFormNotFound, Kind("login_wall"), "the site asks to create an account first");
inline const Error ErrCaptchaWall =
    detail::kindOf(ErrFormNotFound, Kind("captcha"), "a captcha shows instead of the form");
inline const Error ErrPostingClosed = detail::kindOf(ErrFormNotFound, Kind("closed"), "the posting is closed or gone");
inline const Error ErrPageNotLoaded =
    detail::kindOf(ErrFormNotFound, Kind("no_page"), "the page didn't load, try again");
// Nothing of what the program goes by on this site is there: a newer description may know it again.
inline const Error ErrSiteChanged =
    detail::kindOf(ErrFormNotFound, Kind("site_changed"), "this site looks different today");
inline const Error ErrPostingExpired = detail::kindOf(ErrFormNotFound, Kind("closed"), "the job ad has expired");
inline const Error ErrAssessmentStep =
    detail::kindOf(ErrFormNotFound, "the application continues on a partner's assessment site");
inline const Error ErrUserStep = detail::kindOf(ErrFormNotFound, Kind("needs_you"), "a step only you can do");
inline const Error ErrRequirements = EndsAs(Kind("requirements"), ErrUserStep, {ErrUserStep});
inline const Error ErrCaptchaToSolve =
    detail::kindOf(ErrUserStep, Kind("captcha_in_form"), "the form has a captcha to solve");
inline const Error ErrGupySignIn =
    detail::kindOf(ErrLoginWall, Kind("gupy_signin"), "sign in to Gupy once in the app's browser");
inline const Error ErrSolidesSignIn =
    detail::kindOf(ErrLoginWall, Kind("solides_signin"), "sign in to Sólides once in the app's browser");

// The form isn't that of the posting's employer.
inline const Error ErrOthersForm = EndsAs(Kind("other_employer"), "apply: this form is another company's");

// The site's description doesn't cover the page that the tab has come to.
inline const Error ErrRecipeNotAuthorized{"apply: recipe not authorized"};
// The site's description hasn't been downloaded yet.
inline const Error ErrBundledRecipeUnavailable{"apply: bundled recipe unavailable"};
// The site wants to keep more between two steps of its form than it may.
inline const Error ErrStepBlocked{"apply: the next step needs to send data the guard blocks"};
// The adapter that would submit is not the one whose dry run the user reviewed.
inline const Error ErrReviewedAdapterMismatch{"apply: the reviewed adapter is not the selected one"};

// The Quillon service had no time for the form's questions.
inline const Error ErrServiceBusy =
    EndsAs(Kind("busy"), "the AI is busy right now: run the dry run again in a few minutes");

// A submit that somebody or something stopped while its form was being filled in: the user, the window's end, a crash.
inline const Error ErrNotSent = EndsAs(Kind("stopped"), "stopped before it was sent");

// Before the click and after it.
inline const Error ErrRequiredFieldsUnfilled =
    EndsAs(Kind("unfilled"), "apply: required fields are unfilled, not submitting");
inline const Error ErrFieldsNeedReview = EndsAs(Kind("needs_review"), "apply: fields need review, not submitting");
inline const Error ErrNoConfirmation = EndsAs(Kind("unconfirmed"), "apply: submitted but no confirmation detected");
// The final button was clicked, and nothing left the tab: the employer has nothing of it.
inline const Error ErrNothingSent = EndsAs(Kind("not_sent"), "apply: nothing was sent");
// The guard kept the application here, because it said something else than was reviewed.
inline const Error ErrOtherAnswer =
    EndsAs(Kind("other_answer"),
           i18n::E("apply: nothing was sent: the page had another answer than you reviewed",
                   "apply: nada foi enviado: a página tinha outra resposta que não a revisada"),
           {ErrNothingSent});

// The site itself has answered the application, and says that it hasn't taken it.
inline const Error ErrRefused =
    EndsAs(Kind("refused"), i18n::E("the site refused the application", "o site recusou a candidatura"));
// It has ended the session between two steps, and has forgotten what it got.
inline const Error ErrSessionOver =
    EndsAs(Kind("session_over"), i18n::E("not sent: the site ended the session before the last step",
                                         "não enviada: o site encerrou a sessão antes da última etapa"));
// It takes it only with a code, which it has sent to the candidate, and he isn't there.
inline const Error ErrCodeWanted = EndsAs(Kind("code"),
                                          i18n::E("not sent: the site asks for a code that it has emailed to you",
                                                  "não enviada: o site pede um código que enviou ao seu e-mail"),
                                          {ErrRefused});

// The site has taken the application, and says what the candidate must do before it counts.
inline const Error ErrLeftToFinish =
    EndsAs(Kind("left_to_finish"), i18n::E("sent, but it counts only once you have done what the site asks for",
                                           "enviada, mas só vale depois que você fizer o que o site pede"));

// Whether the employer surely hasn't got the application, though its final button was clicked. Some sites refuse one
// and keep it all the same, but not while they wait for a step of his.
inline bool SurelyNotSent(const Error& error) {
  return error.is(ErrNothingSent) || error.is(ErrCodeWanted) || (error.is(ErrRefused) && error.is(ErrUserStep));
}

}  // namespace quillon::adapters
