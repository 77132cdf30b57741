/*
 * Ties a kind to an error and reads it back. EndsAs() puts an Ending into the error, KindOf()
 * takes it out again without looking at the words, and FindKind() leads from the name to its row.
 * KindOfOldText() stands apart from these: it has only a stored text to go by, and tries exact
 * words first, then an opening, then a list of marks.
 */
#include "adapters/outcomes.h"

#include <algorithm>
#include <utility>

#include "base/text.h"

namespace quillon::adapters {
namespace {

// What an error says of the attempt that it ends.
struct Ending {
  // Only a view: the characters must outlive the error, as those that Kind() returns do, which lie
  // in the table.
  std::string_view Kind;
  std::string Text;
  // Kept as an error and not as its text, so that its words are asked for only when text() is
  // called.
  std::optional<Error> Said;
  std::string text() const { return Said ? Said->text() : Text; }
};

}  // namespace

const ErrorKindInfo& FindKind(std::string_view name) {
  const auto found = std::ranges::find(ErrorKinds, name, &ErrorKindInfo::Name);
  // The row for "failed" surely exists, since Kind() wouldn't compile without it; so the second
  // search needs no test.
  return found == std::end(ErrorKinds) ? *std::ranges::find(ErrorKinds, Kind("failed"), &ErrorKindInfo::Name) : *found;
}

Error EndsAs(std::string_view kind, std::string text, std::vector<Error> causes) {
  return Error::of(Ending{kind, std::move(text), std::nullopt}, std::move(causes));
}

// The other error lends its words alone. It becomes a cause only if the caller lists it too, as
// ErrRequirements does.
Error EndsAs(std::string_view kind, const Error& said, std::vector<Error> causes) {
  return Error::of(Ending{kind, {}, said}, std::move(causes));
}

std::string_view KindOf(const Error& error) {
  const auto* ending = error.as<Ending>();
  // Plain errors such as ErrNoAdapter carry no Ending and count as "failed".
  return ending ? ending->Kind : Kind("failed");
}

std::string_view KindOfOldText(std::string_view error) {
  if (error.empty()) return {};
  if (error == "cancelled") return Kind("cancelled");
  // Comes before the marks because such a text can quote another error in brackets: with the words
  // of a captcha wall in it, it is still "unconfirmed".
  if (error.starts_with("May have been sent") && !text::contains(error, "may have been sent already"))
    return Kind("unconfirmed");
  // The first that fits counts: a wall is a missing form, too.
  static constexpr std::pair<std::string_view, std::string_view> marks[] = {
      {"daily apply cap", Kind("cap")},
      {"fields need review", Kind("needs_review")},
      {"needs a successful dry run", Kind("no_dry_run")},
      {"may have been sent already", Kind("sent_before")},
      {"tailored resume missing", Kind("tailor_missing")},
      {"can't fill this site's form", Kind("no_autofill")},
      {"no confirmation detected", Kind("unconfirmed")},
      {"needs a Workday account (created when applying)", Kind("needs_account")},
      {"exige uma conta no Workday (criada ao se candidatar)", Kind("needs_account")},
      {"verify your email for ", Kind("verify_email")},
      {"confirme seu e-mail para a ", Kind("verify_email")},
      {"already has a Workday account for ", Kind("account_exists")},
      {"já tem uma conta no Workday para ", Kind("account_exists")},
      {"on Workday with the saved password", Kind("sign_in_failed")},
      {"no Workday com a senha salva", Kind("sign_in_failed")},
      {"the AI is busy right now", Kind("busy")},
      {"the AI was too busy to answer", Kind("busy")},
      {"a IA estava ocupada demais", Kind("busy")},
      {"sign in to Gupy", Kind("gupy_signin")},
      {"sign in to Sólides", Kind("solides_signin")},
      {"the site asks to sign in first", Kind("login_wall")},
      {"the site asks to create an account first", Kind("login_wall")},
      {"a captcha shows instead of the form", Kind("captcha")},
      {"the form has a captcha to solve", Kind("captcha_in_form")},
      {"a step only you can do", Kind("needs_you")},
      {"the posting is closed or gone", Kind("closed")},
      {"the job ad has expired", Kind("closed")},
      {"the page didn't load, try again", Kind("no_page")},
      {": net::ERR_", Kind("no_page")},
      {"this site looks different today", Kind("site_changed")},
      {"application form not found", Kind("no_form")},
      {"required fields are unfilled", Kind("unfilled")}};
  // The text of ErrGupySignIn also holds the marks of "login_wall" and "no_form", so a narrower
  // mark must stand above the general ones.
  const auto found = std::ranges::find_if(marks, [&](const auto& mark) { return text::contains(error, mark.first); });
  return found == std::end(marks) ? Kind("failed") : found->second;
}

}  // namespace quillon::adapters
