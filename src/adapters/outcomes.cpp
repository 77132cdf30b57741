#include "adapters/outcomes.h"

#include <algorithm>
#include <utility>

#include "base/text.h"

namespace quillon::adapters {

bool OptionalBlank(bool required, std::string_view value, std::string_view error) {
  if (required || !text::isBlank(value)) return false;
  return error.empty() || error.starts_with("answerer: ") || error.ends_with(" matches no option") ||
         error.ends_with(" has no place in this form") || error.ends_with(" is not a date");
}

std::string_view AccountOutcome(std::string_view error) {
  struct Marker {
    std::string_view outcome, english, portuguese;
  };
  static constexpr Marker markers[] = {
      {"needs_account", "needs a Workday account (created when applying)",
       "exige uma conta no Workday (criada ao se candidatar)"},
      {"verify_email", "verify your email for ", "confirme seu e-mail para a "},
      {"account_exists", "already has a Workday account for ", "já tem uma conta no Workday para "},
      {"sign_in_failed", "on Workday with the saved password", "no Workday com a senha salva"}};
  for (const Marker& marker : markers)
    if (text::contains(error, marker.english) || text::contains(error, marker.portuguese)) return marker.outcome;
  return {};
}

Outcome OutcomeOf(std::string_view error) {
  if (error.empty()) return Outcome::Fine;
  // The first that fits counts: a wall is a missing form, too.
  static const std::pair<std::string, Outcome> kinds[] = {
      {ErrServiceBusy.text(), Outcome::Busy},        {"the AI was too busy to answer", Outcome::Busy},
      {"a IA estava ocupada demais", Outcome::Busy}, {ErrLoginWall.text(), Outcome::Login},
      {ErrAccountWall.text(), Outcome::Login},       {ErrCaptchaWall.text(), Outcome::Captcha},
      {ErrCaptchaToSolve.text(), Outcome::Captcha},  {"a captcha is showing", Outcome::Captcha},
      {ErrPostingClosed.text(), Outcome::Closed},    {ErrPostingExpired.text(), Outcome::Closed},
      {ErrPageNotLoaded.text(), Outcome::NotThere},  {ErrFormNotFound.text(), Outcome::Form}};
  if (!AccountOutcome(error).empty()) return Outcome::Account;
  const auto found = std::ranges::find_if(kinds, [&](const auto& kind) { return text::contains(error, kind.first); });
  return found == std::end(kinds) ? Outcome::Failed : found->second;
}

}  // namespace quillon::adapters
