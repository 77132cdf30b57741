/*
 * Looks a text up in two tables, level words with their ranks and the names of the common
 * languages, both built on first use and kept for the whole run. Text and names go through the
 * same folding and padding before they are compared, so case and accents don't matter.
 * Profile::FindLanguage reads each entry's free-form name through LanguageOf, so it finds "Inglês"
 * when asked for "english".
 */
#include "profile/languages.h"

#include "profile/language_names.h"
#include "profile/text_internal.h"

namespace quillon::profile {
namespace {

const std::vector<RankedWords>& languageRanks() {
  // clang-format off
  static const std::vector<RankedWords> ranks{
      {5, "native bilingual nativo nativa bilingue mother_tongue lingua_materna lengua_materna first_language"},
      {4, "fluent fluency fluently c2 fluente fluencia fluido fluida fluidez proficient full_professional"},
      {3, "advanced c1 avancado avancada avanzado avanzada professional_working"},
      {2, "intermediate upper_intermediate b1 b2 conversational conversacao intermediario intermediaria intermedio "
          "intermedia limited_working good_knowledge"},
      {1, "basic beginner elementary a1 a2 basico basica iniciante principiante elemental limited"}};
  // clang-format on
  return ranks;
}

// Holds just the languages marked Common; LanguageOf gives an empty result for the others. As the
// table is static, the views into it that LanguageOf and LanguageNames return stay valid.
const std::vector<std::vector<std::string>>& languages() {
  static const auto names = [] {
    std::vector<std::vector<std::string>> all;
    for (const LanguageName& language : AllLanguages())
      if (language.Common) all.push_back(NamesOf(language));
    return all;
  }();
  return names;
}

}  // namespace

std::set<int> LanguageRanks(std::string_view text) { return ranksIn(padded(foldQuestion(text)), languageRanks()); }

std::string_view LanguageOf(std::string_view text) {
  const std::string folded = padded(foldQuestion(text));
  // The lowest position wins, not the table's order: "Spanish and English" gives "spanish". A name
  // that isn't found yields npos, which is never below `first`.
  std::string_view language;
  size_t first = folded.npos;
  for (const std::vector<std::string>& names : languages())
    for (const std::string_view name : names)
      if (const size_t at = folded.find(padded(name)); at < first) {
        first = at;
        language = names.front();
      }
  return language;
}

const std::vector<std::string_view>& LanguageNames() {
  static const auto names = [] {
    std::vector<std::string_view> all;
    for (const std::vector<std::string>& language : languages())
      all.insert(all.end(), language.begin(), language.end());
    return all;
  }();
  return names;
}

Language* Profile::FindLanguage(std::string_view canonicalName) {
  // LanguageOf is empty for an unknown language too, so without this an empty name would find the
  // first such entry.
  if (canonicalName.empty()) return nullptr;
  for (Language& language : Languages)
    if (LanguageOf(language.Name) == canonicalName) return &language;
  return nullptr;
}

const Language* Profile::FindLanguage(std::string_view canonicalName) const {
  return const_cast<Profile*>(this)->FindLanguage(canonicalName);
}

}  // namespace quillon::profile
