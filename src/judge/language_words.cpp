/*
 * Maps each name of a language to that language's place in profile::AllLanguages, in a table that
 * is built on first use and then shared.
 */
#include "judge/language_words_internal.h"
#include "profile/language_names.h"

namespace quillon::judge {

const std::map<std::string, int, std::less<>>& languageWords() {
  static const auto words = [] {
    std::map<std::string, int, std::less<>> all;
    int place = 0;
    for (const profile::LanguageName& language : profile::AllLanguages()) {
      // A name that two languages share stays with the first one, because emplace doesn't
      // overwrite.
      for (std::string& name : profile::NamesOf(language)) all.emplace(std::move(name), place);
      ++place;
    }
    return all;
  }();
  return words;
}

}  // namespace quillon::judge
