/*
 * Merges the word lists of the subjects into one table, where a phrase has a set of bits for each
 * thing it can do, with one bit per subject row. RowWords lays the lists of a row over one
 * another, so the order of its steps decides what a word ends up doing there. The constructor runs
 * it for the rows in turn and splits the result into an index of phrases, their uses, and maps of
 * stems for forms that aren't listed. Callers get at this through lexicon(), which builds it at
 * the first call.
 */
#include <algorithm>
#include <stdexcept>

#include "answers/fact_names_internal.h"
#include "answers/intent_names.h"
#include "answers/lexicon_internal.h"
#include "answers/phrases_internal.h"
#include "answers/subjects_internal.h"
#include "answers/words/shared_internal.h"
#include "profile/languages.h"

namespace quillon::answers {

namespace {

constexpr size_t shortest = 4;  // "casa" and "caso" have only three letters in common

// The empty result means that the ending doesn't fit or that fewer than four letters would be
// left.
std::string_view without(std::string_view word, std::string_view ending) {
  return word.size() >= ending.size() + shortest && word.ends_with(ending) ? word.substr(0, word.size() - ending.size())
                                                                           : std::string_view();
}

std::string english(std::string_view word) {
  // Past forms stay whole and so keep a stem of their own. The "s" of "status" is part of the
  // word, not a plural.
  if (word.ends_with("ed") || word.ends_with("ss") || word.ends_with("us") || word.ends_with("is"))
    return std::string(word);
  // "companies" gives "company". Under seven letters too little is left, and the next rule
  // decides.
  if (const std::string_view many = without(word, "ies"); !many.empty()) return std::string(many) + "y";
  std::string stem(word);
  if (word.ends_with('s') && word.size() > shortest) stem.pop_back();
  return stem;
}

std::string romance(std::string_view word) {
  static const std::vector<std::string_view> endings = text::fields(words::verbEndings);
  // "posicoes" becomes "posicao", so that the plural meets its singular.
  if (word.ends_with("oes")) return fmt::format("{}ao", word.substr(0, word.size() - 3));
  // The first ending that fits wins, so an ending that is also the tail of a longer one has to
  // stand after it in the list.
  for (const std::string_view ending : endings)
    if (const std::string_view stem = without(word, ending); !stem.empty()) return std::string(stem);
  return std::string(word);
}

// What all forms of a normalised word have in common, "relocate" and "relocating", "aceita" and "aceitaria"; those of
// the past aside: they say something else. Empty for words that are too short to tell.
std::string stemOf(std::string_view word, Tongue tongue) {
  if (word.size() < shortest) return "";
  return tongue == Tongue::English ? english(word) : romance(word);
}

using Phrased = std::map<std::string, Lexicon::Uses, std::less<>>;

// What the words of one subject do, by its row. The later of two rules for a word counts.
class RowWords {
 public:
  RowWords(Phrased& uses, const Subject& subject, size_t row) : uses_(uses), subject_(subject), row_(row) {}

  void Read() {
    account();
    if (subject_.intent == IntentLanguageLevel || subject_.intent == FactLanguages)
      for (const std::string_view name : profile::LanguageNames()) of(name).accounted.set(row_);
    // Has to follow account(), which may have marked the same words as accounted.
    each(words::negations, [&](Lexicon::Uses& use) {
      use.denies.set(row_);
      use.accounted.reset(row_);
    });
    mark(words::turning, &Lexicon::Uses::turns);
    if (has(shared::problems)) mark(words::problems, &Lexicon::Uses::turns);
    const Vocabulary& words = subject_.words;
    // The "=" is cut off before the lookup, so "=vacancy" and "vacancy" share one entry and differ
    // in the bit.
    for (const std::string_view word : text::fields(words.needs))
      word.starts_with('=') ? of(word.substr(1)).wanted.set(row_) : of(word).needed.set(row_);
    mark(words.alsoNeeds, &Lexicon::Uses::alsoNeeded);
    mark(words.names, &Lexicon::Uses::named);
    keepApart();
    // A subject's own word overrides what the general lists said of it above. The two lists below
    // come later, so they can still make it turn the question or belong to another one.
    each(words.own, [&](Lexicon::Uses& use) {
      for (const auto kind : {&Lexicon::Uses::accounted, &Lexicon::Uses::own}) (use.*kind).set(row_);
      for (const auto kind :
           {&Lexicon::Uses::plain, &Lexicon::Uses::turns, &Lexicon::Uses::denies, &Lexicon::Uses::other})
        (use.*kind).reset(row_);
    });
    mark(words.other, &Lexicon::Uses::other);
    mark(words.turns, &Lexicon::Uses::turns);
  }

 private:
  // One list in common is enough when several are passed together.
  bool has(uint32_t lists) const { return (subject_.also & lists) != 0; }
  // Makes an empty entry at the first mention. The underscore keeps a phrase together within a
  // list: "seus_pais" is looked up as "seus pais".
  Lexicon::Uses& of(std::string_view word) { return uses_[text::replaceAll(word, "_", " ")]; }
  void each(std::string_view list, const std::function<void(Lexicon::Uses&)>& change) {
    for (const std::string_view word : text::fields(list)) change(of(word));
  }
  void mark(std::string_view list, Lexicon::Subjects Lexicon::Uses::*kind) {
    each(list, [&](Lexicon::Uses& use) { (use.*kind).set(row_); });
  }

  // What may stand in its questions.
  void account() {
    mark(sharedWords(0), &Lexicon::Uses::accounted);
    mark(subject_.words.around, &Lexicon::Uses::accounted);
    // Ends when the bit is shifted out of the 32 and leaves zero.
    for (uint32_t list = 1; list; list <<= 1)
      if (has(list) && list != shared::plain) mark(sharedWords(list), &Lexicon::Uses::accounted);
    if (!has(shared::plain)) return;
    // Comes last because a word that another list already accounts for must not become plain.
    each(sharedWords(shared::plain), [&](Lexicon::Uses& use) {
      use.plain.set(row_, !use.accounted.test(row_));
      use.accounted.set(row_);
    });
  }
  // What makes another question of one.
  void keepApart() {
    // In Portuguese "seu país" is where he lives.
    static const std::string_view hisPeople =
        together({pairsOf("your", words::people),
                  pairsOf("seu sua seus suas teu tua teus tuas tu tus su sus", words::pessoas), "seus_pais dos_pais"});
    mark(hisPeople, &Lexicon::Uses::other);
    if (has(shared::willing)) {
      mark(words::necessity, &Lexicon::Uses::other);
      mark(words::habits, &Lexicon::Uses::other);
    }
    if (has(shared::stated)) mark(words::askedWishes, &Lexicon::Uses::other);
    if (has(shared::permission)) mark(words::elsewhere, &Lexicon::Uses::other);
    if (has(shared::stated | shared::willing | shared::permission)) mark(words::otherTimes, &Lexicon::Uses::other);
  }

  Phrased& uses_;
  const Subject& subject_;
  const size_t row_;
};

}  // namespace

Lexicon::Lexicon() {
  Phrased uses;
  const std::vector<Subject>& rows = subjects();
  // A row's number is its bit, so this has to be checked before the first set().
  if (rows.size() > Subjects().size()) throw std::logic_error("more subjects than bits");
  for (size_t row = 0; row < rows.size(); ++row) RowWords(uses, rows[row], row).Read();
  std::vector<std::string> phrases;
  // Phrase and uses are pushed together, since endingAt() finds the uses by the phrase's position
  // in the index.
  for (auto& [phrase, use] : uses) {
    phrases.push_back(phrase);
    uses_.push_back(use);
    if (phrase.contains(' ')) continue;
    for (const Tongue tongue : {Tongue::English, Tongue::Portuguese})
      if (const std::string stem = stemOf(phrase, tongue); !stem.empty()) {
        // Words with one stem pool their bits. What a subject needs, is named by or owns isn't
        // passed on, so another form of a word can't stand in for those.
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
  // A word too short for a stem finds nothing, as empty stems were not stored.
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
  // A row without own words and shared lists counts as unknown, though it exists.
  return row == rows.end() || (row->words.own.empty() && !row->also) ? -1 : int(row - rows.begin());
}

Lexicon::Subjects namedBy(std::string_view text) {
  Lexicon::Subjects named;
  const std::string normal = Normalize(text);
  eachWord(normal, [&](size_t from, size_t to) {
    // Looks for listed phrases as they are written; stems aren't tried here.
    lexicon().endingAt(normal, from, to, [&](const Lexicon::Uses& uses, size_t) { named |= uses.named; });
  });
  return named;
}

}  // namespace quillon::answers
