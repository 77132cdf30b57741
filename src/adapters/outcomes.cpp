#include "adapters/outcomes.h"

#include "base/text.h"

namespace quillon::adapters {

bool OptionalBlank(bool required, std::string_view value, std::string_view error) {
  if (required || !text::trim(value).empty()) return false;
  return error.empty() || error.starts_with("answerer: ") || error.ends_with(" matches no option") ||
         error.ends_with(" is not a date");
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

}  // namespace quillon::adapters
