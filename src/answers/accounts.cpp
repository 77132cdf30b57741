/*
 * Works out which stretches of a normalised question are accounted for by a subject, as spans of
 * byte offsets. accountsOf walks over the words and collects known, turning and other spans from
 * the lexicon, and addPlaces and addPhrase can add to the known ones. explain and inPhrase then
 * look up single parts in them, while timesTurned and turnsAnotherThing judge the turning spans.
 * saysNoMore does a similar accounting for a text that is held against another one.
 */
#include <algorithm>

#include "answers/accounts_internal.h"
#include "answers/adjuncts_internal.h"
#include "answers/lexicon_internal.h"
#include "answers/manner_internal.h"
#include "answers/numbers_internal.h"
#include "answers/phrases_internal.h"
#include "answers/subjects_internal.h"
#include "answers/words/labels_internal.h"
#include "answers/words/options_internal.h"
#include "answers/words/sentences_internal.h"
#include "answers/words/shared_internal.h"
#include "base/written.h"
#include "judge/places.h"

namespace quillon::answers {

bool Accounts::explain(const Span& part) const {
  return std::ranges::any_of(known, [&](const Span& span) { return span.holds(part); });
}
bool Accounts::inPhrase(const Span& part) const {
  return std::ranges::any_of(known, [&](const Span& phrase) { return phrase != part && phrase.holds(part); });
}

// Takes off at most one unit and then wants digits or a number word above one: "80k" and "10pm"
// count, "one" doesn't, as it is often no number at all. Longer names of months count too, so
// "april" is a number here.
bool isNumber(std::string_view word) {
  if (word.size() == 2 && word[1] == 'x') word.remove_suffix(1);  // "3x por semana"
  // "March" is a verb, too, and so are short names of months.
  if (word.size() > 3 && !word.starts_with("mar") && text::monthNamed(word)) return true;
  for (const std::string_view unit : {"k", "h", "am", "pm"})  // "$80k", "das 8h", "10pm"
    if (word.size() > unit.size() && word.ends_with(unit)) {
      word.remove_suffix(unit.size());
      break;
    }
  return word.find_first_not_of("0123456789") == word.npos || numberNamed(word) > 1 || word == "once" ||
         word == "twice";
}

bool hasNumber(std::string_view normal) {
  bool found = false;
  eachWord(normal, [&](size_t from, size_t to) { found |= isNumber(normal.substr(from, to - from)); });
  return found;
}

namespace {

// "Effectively", "realmente": how something is done, and not what. Those that say how often or when do change it.
bool isManner(std::string_view word) {
  // The lengths keep short words out that merely end this way: "only" and "early" are no manner.
  return ((word.size() > 5 && word.ends_with("ly")) || (word.size() > 7 && word.ends_with("mente"))) &&
         !isOneOf<words::whenOrHowOften>(word);
}

}  // namespace

Accounts accountsOf(size_t row, std::string_view normal, Tongue tongue, bool together) {
  const Subject& subject = subjects()[row];
  // Words marked plain account for something only in a question that is put to him. A "your" is
  // enough for that, unless the subject is closed.
  const bool toHim = addressed(normal, tongue) || (!(subject.also & shared::closed) && HasPhrase(normal, "your"));
  const auto accounted = [&](const Lexicon::Uses& uses) {
    return uses.accounted.test(row) && (toHim || !uses.plain.test(row));
  };
  // A subject that lists no needed words has that need met from the start.
  Accounts found{.needed = subject.words.needs.empty(), .alsoNeeded = subject.words.alsoNeeds.empty()};
  eachWord(normal, [&](size_t from, size_t to) {
    bool listed = false;
    // Phrases are found at their last word, so start may lie before from and the span then covers
    // earlier words as well. Only an entry for the word by itself sets listed; a phrase that ends
    // in it leaves the search for other forms open.
    lexicon().endingAt(normal, from, to, [&](const Lexicon::Uses& uses, size_t start) {
      listed |= start == from &&
                (uses.accounted.test(row) || uses.turns.test(row) || uses.other.test(row) || uses.denies.test(row));
      // A wanted phrase meets the need only when it is the whole text.
      found.needed |= uses.needed.test(row) || (start == 0 && to == normal.size() && uses.wanted.test(row));
      found.alsoNeeded |= uses.alsoNeeded.test(row);
      const Span span{start, to};
      if (uses.other.test(row)) found.others.push_back(span);
      // "no Brasil"
      const bool preposition = tongue == Tongue::Portuguese && normal.substr(start, to - start) == "no";
      if (uses.turns.test(row) && !preposition)
        found.turns.push_back(span);
      else if (preposition || accounted(uses))
        found.known.push_back(span);
    });
    const std::string_view word = normal.substr(from, to - from);
    const Lexicon::Uses* const forms = listed ? nullptr : lexicon().otherForms(word, tongue);
    // Other forms never add to others: a form that belongs to something else or denies is left
    // unexplained.
    if (forms && !forms->other.test(row) && !forms->denies.test(row)) {
      if (forms->turns.test(row))
        found.turns.push_back({from, to});
      else if (accounted(*forms))
        found.known.push_back({from, to});
    }
    if (((subject.also & shared::numbers) && isNumber(word)) || isManner(word) ||
        (together && isOneOf<words::demands>(word)))
      found.known.push_back({from, to});
  });
  return found;
}

// Needs both texts: offsets refer to the normalised one, but rows of names are recognised by their
// capitals, which only the question as written has.
void addPlaces(std::vector<Span>& known, std::string_view normal, std::string_view question,
               const std::vector<std::string>& here) {
  for (const auto& [from, to] : judge::PlaceNames(normal)) {
    known.push_back({from, to});
    // The end of the word behind the place. At the end of the text find gives npos, which min
    // brings back to the text's size.
    const size_t next = std::min(normal.find(' ', to + 1), normal.size());
    if (to < normal.size() && isStateCode(normal.substr(to + 1, next - to - 1))) known.push_back({to + 1, next});
  }
  for (const std::string& town : here) addPhrase(known, normal, town);
  // "Ouro Preto, Mariana ou Itabirito": what stands in a row with a town is one, too.
  static const std::string name = R"(\p{Lu}[\p{L}'’-]+(?: (?:d[aeo]s? |del |de la )?\p{Lu}[\p{L}'’-]+)*)";
  static const Pattern row(fmt::format(R"({0}(?:, {0})*,? (?:or|ou|o|oder|and|e|y) {0})", name)), one(name);
  for (const Match& list : row.findAll(question)) {
    std::vector<std::string> towns;
    for (const Match& town : one.findAll(list[0])) towns.push_back(Normalize(town[0]));
    const auto isKnown = [&](const std::string& town) {
      return std::ranges::find(here, town) != here.end() || !judge::PlaceNames(town).empty();
    };
    // One known town vouches for the whole row. Without one, capitalised words in a row prove
    // nothing and stay unexplained.
    if (std::ranges::any_of(towns, isKnown))
      for (const std::string& town : towns) addPhrase(known, normal, town);
  }
}

bool turnsAnotherThing(std::string_view normal, const std::vector<Span>& turns) {
  // "If you don't …, do you …?" denies the condition, not what is asked.
  for (const Span& turn : turns) {
    // Without a space rfind gives npos, and npos + 1 is 0, so a single word is taken whole.
    const std::string_view before = text::trimRight(normal.substr(0, turn.from)),
                           last = before.substr(before.rfind(' ') + 1);
    if (isOneOf<words::makesConditions>(last) || (last == "se" && normal.substr(turn.from).starts_with("nao ")))
      return true;
  }
  // "Are you open to travelling, and is that a problem?" Nobody knows which half a yes answers.
  return !turns.empty() && mentions<words::secondQuestions>(normal);
}

// Takes a copy because it sorts. The spans 0-5, 3-8 and 9-12 count as two: the second starts
// before the first ends, the third behind both.
size_t timesTurned(std::vector<Span> turns) {
  size_t count = 0, end = 0;
  std::ranges::sort(turns, {}, &Span::from);
  for (const Span& turn : turns) {
    count += turn.from >= end;
    end = std::max(end, turn.to);
  }
  return count;
}

// Only whole words match: "york" isn't found in "yorkshire". An empty phrase adds nothing,
// although find would match it everywhere.
void addPhrase(std::vector<Span>& spans, std::string_view normal, std::string_view phrase) {
  for (size_t at = normal.find(phrase); !phrase.empty() && at != normal.npos; at = normal.find(phrase, at + 1)) {
    const size_t end = at + phrase.size();
    if ((at == 0 || normal[at - 1] == ' ') && (end == normal.size() || normal[end] == ' ')) spans.push_back({at, end});
  }
}

// Works in two passes, since a phrase is found at its last word and may cover words already
// passed; judging them in the first pass would be too early. A text without words says no more.
bool saysNoMore(std::string_view intent, std::string_view normal, std::string_view other) {
  const auto bit = size_t(std::max(rowOf(intent), 0));
  std::vector<Span> known;
  eachWord(normal, [&](size_t from, size_t to) {
    const std::string_view word = normal.substr(from, to - from);
    // An article has a word behind it: the last letter of "Yes, A" is a class.
    if (from > 0 && to == normal.size() && to - from == 1) return;
    if (isOneOf<words::onlyAffirming>(word) || HasPhrase(other, word)) known.push_back({from, to});
    lexicon().endingAt(normal, from, to, [&](const Lexicon::Uses& uses, size_t start) {
      if (uses.accounted.test(bit) || uses.turns.test(bit) || uses.denies.test(bit)) known.push_back({start, to});
    });
  });
  bool all = true;
  eachWord(normal, [&](size_t from, size_t to) {
    all = all && std::ranges::any_of(known, [&](const Span& span) { return span.holds({from, to}); });
  });
  return all;
}

}  // namespace quillon::answers
