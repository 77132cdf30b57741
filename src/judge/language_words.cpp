#include "base/text.h"
#include "judge/language_words_internal.h"

namespace quillon::judge {

std::span<const std::pair<std::string_view, int>> languageWords() {
  static const std::vector<std::string> ownNames = [] {
    std::vector<std::string> names;
    for (const LanguageName& language : languages) names.push_back(text::lower(language.name));
    return names;
  }();
  static const std::vector<std::pair<std::string_view, int>> words = [] {
    std::vector<std::pair<std::string_view, int>> all;
    for (size_t i = 0; i < std::size(languages); ++i) {
      all.emplace_back(ownNames[i], int(i));
      for (const std::string_view word : text::fields(languages[i].words)) all.emplace_back(word, int(i));
    }
    return all;
  }();
  return words;
}

}  // namespace quillon::judge
