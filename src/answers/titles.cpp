#include <algorithm>

#include "answers/companies_internal.h"
#include "answers/options_internal.h"
#include "answers/other_tongues_internal.h"
#include "answers/phrases_internal.h"
#include "answers/titles_internal.h"
#include "answers/tongues_internal.h"
#include "answers/trades_internal.h"
#include "answers/wording_internal.h"
#include "answers/words/titles_internal.h"

namespace quillon::answers {
namespace {

// "engineer" for "engenheira", and nothing for a word that stands in few titles.
std::string_view titleWord(std::string_view word) {
  static const Meanings same(words::wordsOfTitles);
  return same.of(word);
}

// How high a position is, who does something, and what doesn't say in which trade: an analyst of what?
constexpr uint32_t rank = 1, doer = 2, ofAnything = 4;
const Phrases& positions() {
  static const Phrases words{{rank, phrasesIn(words::ranksOfTitles)},
                             {doer | ofAnything, phrasesIn(words::doersOfAnything)},
                             {ofAnything, {"system"}},
                             {doer, phrasesIn(words::doersOfATrade)}};
  return words;
}

const WordIndex& between() {
  static const WordIndex words = wordList("de da do das dos del e y of the and");
  return words;
}

}  // namespace

std::set<std::string> titleWords(std::string_view title) {
  std::set<std::string> words;
  static const Pattern aside(R"(\([^()]*\)|/(?:as?|os?)\b)");  // "(PJ)", "(m/f)", "Enfermero/a"
  const std::string normal = Normalize(inEnglish(aside.replaceAll(title, " ")));
  for (const std::string_view word : text::fields(normal)) {
    if (between().find(word) >= 0) continue;
    const std::string_view known = titleWord(word);
    words.emplace(known.empty() ? word : known);
  }
  return words;
}

std::set<std::string> withoutRanks(std::set<std::string> title) {
  std::erase_if(title, [](const std::string& word) { return (positions().of(word) & rank) != 0; });
  return title;
}

bool shareTrade(std::string_view one, std::string_view other) {
  const std::set<std::string> a = titleWords(one), b = titleWords(other);
  const auto tells = [](const std::string& word) {
    return word.size() > 4 && !(positions().of(word) & (rank | ofAnything));
  };
  return std::ranges::any_of(a, [&](const std::string& word) {
    return tells(word) && std::ranges::any_of(b, [&](const std::string& like) {
             return tells(like) && like.substr(0, 6) == word.substr(0, 6);  // "vendedora"
           });
  });
}

std::set<std::string> titleAround(std::string_view question, std::string_view part, Tongue tongue) {
  const std::string normal = Normalize(question);
  const std::vector<std::string_view> words = text::fields(normal), named = text::fields(part);
  const auto found = std::ranges::search(words, named);
  if (named.empty() || found.empty()) return {};
  // What kind of analyst he is stands before the word in English, and behind it elsewhere.
  auto first = found.begin(), last = found.end();
  if (tongue == Tongue::English) {
    while (first != words.begin() && !isOneOf<words::besideTitles>(*(first - 1))) --first;
    while (last != words.end() && !titleWord(*last).empty()) ++last;
  } else {
    while (first != words.begin() && !titleWord(*(first - 1)).empty()) --first;
    while (last != words.end() && !isOneOf<words::besideTitles>(*last)) ++last;
  }
  return titleWords(text::join(std::vector<std::string_view>(first, last), " "));
}

bool holdsTitle(std::string_view title, const std::set<std::string>& wanted) {
  // "Backend developer" and "backend engineer" are one.
  const auto alike = [](std::set<std::string> words) {
    if (words.size() > 1 && words.erase("developer") > 0) words.insert("engineer");
    return words;
  };
  const std::set<std::string> own = titleWords(title);
  if (!own.empty() && own == wanted) return true;
  // A nursing assistant is no nurse.
  for (const char* const below : {"assistant", "intern"})
    if (own.contains(below) && !wanted.contains(below)) return false;
  return std::ranges::any_of(wanted, [](const std::string& word) { return (positions().of(word) & doer) != 0; }) &&
         std::ranges::includes(alike(own), alike(wanted));
}

bool isInManyTitles(std::string_view word) { return !titleWord(word).empty(); }

// Somebody, and not what is done: "pharmacist", "soldador".
bool namesPerson(std::string_view word) {
  return matches<words::endsLikeAPerson>(word) || (positions().of(titleWord(word)) & doer) != 0;
}

// What "welder" and "welding", "cocinero" and "cocina" have in common.
static std::string_view rootOf(std::string_view word) {
  static const Pattern ending(words::endingsOfWork);
  const auto found = ending.find(word);
  return found ? word.substr(0, word.size() - (*found)[0].size()) : word;
}

// "Planungsingenieurin" is a "Planungsingenieur", "Beraterin" a "Berater".
static std::string_view ofAnyGender(std::string_view word) {
  static const Pattern woman(R"((?:eur|er|[dt]or|ist|ent|ant|ekt|log)in$)");
  return word.size() > 6 && woman.matches(word) ? word.substr(0, word.size() - 2) : word;
}

bool isKin(std::string_view own, std::string_view named) {
  own = ofAnyGender(own), named = ofAnyGender(named);
  if (own == named) return true;
  if (namesPerson(named) && !namesPerson(own)) return false;  // who works in a pharmacy is no pharmacist
  if (const std::string_view root = rootOf(own); root.size() > 3 && root == rootOf(named)) return true;
  const auto same = size_t(std::ranges::mismatch(own, named).in1 - own.begin());
  const size_t shorter = std::min(own.size(), named.size()), longer = std::max(own.size(), named.size());
  if (own.size() > named.size() + 3 && named.size() > 3 && own.ends_with(named)) return true;  // "healthcare"
  const bool begunAlike =
      same == shorter ? same > 3 && same + 4 >= longer  // "underwater" isn't "under" something
                      : same > 3 && 4 * same >= 3 * shorter && same + 6 >= longer;  // "region" isn't "registered"
  if (!begunAlike) return false;
  const Trades his = tradesIn(own), other = tradesIn(named);  // a "hospital" isn't in "hospitality"
  return !his || !other || (his & other);
}

// Whether his words tell of everything that is named.
static bool tellAll(const std::vector<std::string_view>& words, const std::vector<std::string_view>& named) {
  return std::ranges::all_of(named, [&](std::string_view word) {
    return between().find(word) >= 0 ||
           std::ranges::any_of(words, [&](std::string_view one) { return isKin(one, word); });
  });
}

bool tellsOf(std::string_view title, std::string_view work) {
  const std::string own = Normalize(inEnglish(title)), asked = Normalize(work);
  if (asked.size() > 2 && asked == initialsOf(title)) return true;  // "CNA" of a Certified Nursing Assistant
  const auto words = text::fields(own), named = text::fields(asked);
  if (named.size() > 1 && HasPhrase(own, asked)) return true;  // "line cook"
  // "Registered Nurse, Medical ICU"
  if (named.size() == 1 && asked.size() > 1 && asked.size() < 6 && HasPhrase(title, text::upper(asked))) return true;
  // "Engineering" alone says nothing of which.
  const auto tells = [](std::string_view word) {
    return word.size() > 4 && !(positions().of(titleWord(word)) & ofAnything);
  };
  return std::ranges::any_of(named, tells) && tellAll(words, named);
}

bool tellsOf(const profile::Experience& role, std::string_view work) {
  const std::string asked = Normalize(work);
  const auto named = text::fields(asked);
  // Whoever works at "Creche O Ninho" works in a crèche.
  if (named.size() == 1 && asked.size() > 4) return HasPhrase(Normalize(role.Company), asked);
  const auto tells = [&](std::string_view told) {
    const std::string own = Normalize(fmt::format("{} {}", role.Title, told));
    return tellAll(text::fields(own), named);
  };
  // To answer calls in a medical centre is no work in a call centre.
  return named.size() > 1 && (tells(fmt::format("{} {}", role.Company, text::join(role.Skills, " "))) ||
                              std::ranges::any_of(role.Highlights, tells));
}

}  // namespace quillon::answers
