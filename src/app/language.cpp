/*
 * Chooses the language from the saved preference, the environment or the page. An empty Language
 * in the preferences means that the user hasn't chosen, and only then do the other two count.
 */
#include "app/language.h"

#include "i18n/i18n.h"

namespace quillon::app {

void InitLanguage(const Preferences& preferences) {
  if (const std::string chosen = preferences.Load().Language; !chosen.empty())
    i18n::Set(chosen);
  else if (const auto environment = i18n::FromEnv(); !environment.empty())
    i18n::Set(environment);
}

std::string Language::GetLanguage() {
  const std::string chosen = preferences_.Load().Language;
  // Empty is passed on as it is, so that the page can tell that nothing was chosen.
  return std::string(chosen.empty() ? "" : i18n::Normalize(chosen));
}

Result<void> Language::SetLanguage(std::string language) {
  // Normalized first, so that the running program and the preferences get the same value.
  language = i18n::Normalize(language);
  i18n::Set(language);  // holds for this run also when it can't be saved
  return preferences_.Update([&](Prefs& prefs) { prefs.Language = language; });
}

void Language::UseLanguage(std::string language) {
  if (preferences_.Load().Language.empty()) i18n::Set(language);
}

}  // namespace quillon::app
