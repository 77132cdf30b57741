/*
 * Looks up the words of a text in one table to find the languages it names, then gives a
 * language's name in the tongue of a form. The table is built on first use and shared by later
 * calls. A text without a known word is put into English and searched again. The name for a form
 * rests on that search and needs exactly one language found.
 */
#include <algorithm>

#include "answers/named_languages_internal.h"
#include "answers/other_tongues_internal.h"
#include "answers/phrases_internal.h"

namespace quillon::answers {

const std::map<std::string, const LanguageName*, std::less<>>& languageWords() {
  static const auto words = [] {
    std::map<std::string, const LanguageName*, std::less<>> words;
    for (const LanguageName& one : profile::AllLanguages()) {
      // The table keeps addresses, so the entries must outlive it. Where two languages share a
      // word, the later one wins.
      for (const std::string& name : profile::NamesOf(one)) words[name] = &one;
      for (const std::string_view name : text::fields(one.Beside)) words[std::string(name)] = &one;
    }
    return words;
  }();
  return words;
}

// With nothing found it calls itself on the English text, but only if that differs from its input;
// without that test it would never end.
std::vector<const LanguageName*> languagesIn(std::string_view text) {
  std::vector<const LanguageName*> found;
  const std::string normal = Normalize(text);
  eachWord(normal, [&](size_t from, size_t to) {
    const auto word = languageWords().find(std::string_view(normal).substr(from, to - from));
    // A language named twice counts once, at its first mention.
    if (word != languageWords().end() && std::ranges::find(found, word->second) == found.end())
      found.push_back(word->second);
  });
  // "Portugais"
  if (const std::string english = found.empty() ? inEnglish(text) : std::string(text); english != text)
    return languagesIn(english);
  return found;
}

std::string languageIn(std::string_view language, Tongue tongue) {
  const auto own = languagesIn(language);
  // "English and French" names two, so it comes back as written.
  if (own.size() != 1) return std::string(language);
  return std::string(tongue == Tongue::English      ? own[0]->English
                     : tongue == Tongue::Portuguese ? own[0]->Portuguese
                                                    : own[0]->Spanish);
}

}  // namespace quillon::answers
