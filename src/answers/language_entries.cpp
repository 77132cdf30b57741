#include "answers/language_entries.h"

#include "answers/phrases_internal.h"
#include "answers/wording.h"
#include "answers/words/languages_internal.h"

namespace quillon::answers {

bool NamesLanguages(std::string_view words) {
  static const Phrases names = phrasesOf(words::entryLanguage);
  return names.in(Normalize(words)) != 0;
}

OfLanguage AskedOfLanguage(const Control& control) {
  static const WordIndex levels = wordList(words::entryLevel), idle = wordList(words::aroundEntryLanguage);
  bool level = false, others = false;
  const std::string label = Normalize(CleanLabel(control.Label));
  eachWord(label, [&](size_t from, size_t to) {
    const std::string_view word = std::string_view(label).substr(from, to - from);
    if (levels.find(word) >= 0)
      level = true;
    else if (!NamesLanguages(word) && idle.find(word) < 0)
      others = true;
  });
  if (others || control.Multiple || control.LoneCheckbox()) return OfLanguage::Nothing;
  return level ? OfLanguage::Level : NamesLanguages(label) ? OfLanguage::Name : OfLanguage::Nothing;
}

}  // namespace quillon::answers
