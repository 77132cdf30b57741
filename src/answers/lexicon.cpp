#include <algorithm>
#include <stdexcept>

#include "answers/fact_names_internal.h"
#include "answers/intent_names.h"
#include "answers/lexicon_internal.h"
#include "answers/subjects_internal.h"
#include "answers/word_forms_internal.h"
#include "answers/wording.h"
#include "answers/words/shared_internal.h"
#include "base/text.h"
#include "profile/qualifications.h"

namespace quillon::answers {

Lexicon::Lexicon() {
  std::map<std::string, Uses, std::less<>> uses;
  const auto each = [](std::string_view list, auto&& phrase) {
    for (const std::string_view word : text::fields(list)) phrase(text::replaceAll(word, "_", " "));
  };
  // In Portuguese "seu país" is where he lives.
  const std::string_view hisPeople =
      together({pairsOf("your", words::people),
                pairsOf("seu sua seus suas teu tua teus tuas tu tus su sus", words::pessoas), "seus_pais dos_pais"});
  const std::vector<Subject>& rows = subjects();
  if (rows.size() > Subjects().size()) throw std::logic_error("more subjects than bits");
  for (size_t row = 0; row < rows.size(); ++row) {
    const Subject& subject = rows[row];
    const Vocabulary& words = subject.words;
    const uint32_t also = subject.also;
    const auto account = [&](const std::string& phrase) { uses[phrase].accounted.set(row); };
    const auto turn = [&](const std::string& phrase) { uses[phrase].turns.set(row); };
    each(sharedWords(0), account);
    each(words.around, account);
    for (uint32_t list = 1; list; list <<= 1)
      if ((also & list) && list != shared::plain) each(sharedWords(list), account);
    if (also & shared::plain)
      each(sharedWords(shared::plain), [&](const std::string& phrase) {
        Uses& use = uses[phrase];
        use.plain.set(row, !use.accounted.test(row));
        use.accounted.set(row);
      });
    if (subject.intent == IntentLanguageLevel || subject.intent == FactLanguages)
      for (const std::string_view name : profile::LanguageNames()) account(std::string(name));
    each(words::negations, [&](const std::string& phrase) {
      uses[phrase].denies.set(row);
      uses[phrase].accounted.reset(row);
    });
    each(words::turning, turn);
    if (also & shared::problems) each(words::problems, turn);
    each(words.needs, [&](const std::string& phrase) { uses[phrase].needed.set(row); });
    each(words.alsoNeeds, [&](const std::string& phrase) { uses[phrase].alsoNeeded.set(row); });
    each(words.names, [&](const std::string& phrase) { uses[phrase].named.set(row); });
    const auto other = [&](const std::string& phrase) { uses[phrase].other.set(row); };
    if (also & shared::willing) {
      each(words::necessity, other);
      each(words::habits, other);
    }
    if (also & shared::stated) each(words::wishes, other);
    if (also & shared::permission) each(words::elsewhere, other);
    each(hisPeople, other);
    if (also & (shared::stated | shared::willing | shared::permission)) each(words::otherTimes, other);
    each(words.own, [&](const std::string& phrase) {
      account(phrase);
      uses[phrase].own.set(row);
      uses[phrase].plain.reset(row);
      uses[phrase].turns.reset(row);
      uses[phrase].denies.reset(row);
      uses[phrase].other.reset(row);
    });
    each(words.other, other);
    each(words.turns, turn);
  }
  std::vector<std::string> phrases;
  for (auto& [phrase, use] : uses) {
    phrases.push_back(phrase);
    uses_.push_back(use);
    if (phrase.contains(' ')) continue;
    for (const Tongue tongue : {Tongue::English, Tongue::Portuguese})
      if (const std::string stem = stemOf(phrase, tongue); !stem.empty()) {
        Uses& all = stems_[tongue == Tongue::English][stem];
        all.accounted |= use.accounted;
        all.turns |= use.turns;
        all.other |= use.other;
        all.denies |= use.denies;
        all.plain |= use.plain;
      }
  }
  index_ = PhraseIndex(std::move(phrases));
}

const Lexicon::Uses* Lexicon::otherForms(std::string_view word, Tongue tongue) const {
  const auto& stems = stems_[tongue == Tongue::English];
  const auto found = stems.find(stemOf(word, tongue));
  return found == stems.end() ? nullptr : &found->second;
}

const Lexicon& lexicon() {
  static const Lexicon words;
  return words;
}

int rowOf(std::string_view intent) {
  const auto& rows = subjects();
  const auto row = std::ranges::find(rows, intent, &Subject::intent);
  return row == rows.end() || (row->words.own.empty() && !row->also) ? -1 : int(row - rows.begin());
}

Lexicon::Subjects namedBy(std::string_view text) {
  Lexicon::Subjects named;
  const std::string normal = Normalize(text);
  eachWord(normal, [&](size_t from, size_t to) {
    lexicon().endingAt(normal, from, to, [&](const Lexicon::Uses& uses, size_t) { named |= uses.named; });
  });
  return named;
}

}  // namespace quillon::answers
