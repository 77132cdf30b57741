/*
 * Compares names, headlines and places as plain words: lower case, without accents, other signs
 * turned into single blanks. Ranking scores each person by whole words found in the headline and
 * the location, and sorts by the sum. For two names, one function says whether they can belong to
 * one person and another whether they plainly belong to two; the second builds on the first with a
 * looser reading. Between them lies doubt, where both say no. Nothing here keeps state between
 * calls.
 */
#include "linkedin/people.h"

#include <algorithm>

#include "base/text.h"
#include "base/url.h"
#include "i18n/i18n.h"

namespace quillon::linkedin {
namespace {

// Plain words apart by single blanks: "Ácme, Inc." is "acme inc".
std::string plain(std::string_view text) {
  std::string out;
  for (const char32_t rune : text::runes(text::lower(text::decomposed(text)))) {
    // "é" arrives as "e" and a mark. Dropping the mark, instead of letting it end the word, keeps
    // "café" one word.
    if (text::isMark(rune)) continue;
    if (text::isLetter(rune) || text::isNumber(rune))
      text::append(out, rune);
    else if (!out.empty() && out.back() != ' ')
      out += ' ';
  }
  return std::string(text::trim(out));
}

// Both plain.
bool holds(std::string_view text, std::string_view words) {
  // The blanks around both make it match whole words only: "people" isn't found in "peoplesoft
  // developer". Empty words are never held, so an empty city or region scores nothing.
  return !words.empty() && text::contains(fmt::format(" {} ", text), fmt::format(" {} ", words));
}

// Who says one of these in the headline looks for people by profession. Plain words, the telling ones first.
constexpr std::string_view recruiting[] = {
    "recruiter",       "recruiters",       "recruitment",  "recruiting", "sourcer", "sourcing", "headhunter",
    "recrutador",      "recrutadora",      "recrutamento", "talent",     "talents", "talento",  "talentos",
    "human resources", "recursos humanos", "hr",           "rh",         "people"};
constexpr std::string_view technical[] = {"technical", "tech",    "it",         "engineering",
                                          "tecnico",   "tecnica", "tecnologia", "ti"};
// They stand between the words of a search.
constexpr std::string_view joining[] = {"or", "and", "not", "ou", "e"};

constexpr std::string_view honorifics[] = {"dr", "dra", "prof", "profa", "eng", "mr", "mrs", "ms", "sr", "sra"};

// The words of a name without what people add to it: "Dr. Rita Campos, MBA (she/her)".
std::vector<std::string> wordsOfName(std::string_view name) {
  std::vector<std::string> words;
  // Cut before plain turns the signs into blanks, or "MBA" and "she her" would count as names.
  const std::string bare = plain(text::cut(text::cut(name, "(").before, ",").before);
  for (const auto word : text::fields(bare))
    if (std::ranges::find(honorifics, word) == std::end(honorifics)) words.emplace_back(word);
  return words;
}

// The same with the given name in front, spelled as where nobody has the letter: "Strauß, Jörg" is "jorg strauss".
std::vector<std::string> givenNameFirst(std::string_view name) {
  const auto comma = text::cut(text::cut(name, "(").before, ",");
  // One word before the comma is taken for a surname, more for a whole name with a title behind
  // it: "Kessler, Anna" is turned round, "Anna Kessler-Braun, CKA" isn't.
  const bool surnameFirst = comma.found && wordsOfName(comma.before).size() == 1;
  std::string even = text::lower(surnameFirst ? fmt::format("{} {}", comma.after, comma.before) : std::string(name));
  // These letters don't decompose into a letter and a mark, so plain would leave them as they are.
  for (const auto& [letter, plainly] :
       {std::pair("ß", "ss"), {"ø", "o"}, {"ł", "l"}, {"đ", "d"}, {"ı", "i"}, {"æ", "a"}, {"œ", "o"}})
    even = text::replaceAll(even, letter, plainly);
  std::vector<std::string> words;
  for (std::string& word : wordsOfName(even)) {
    // "Jörg" has become "jorg" by now; this brings "Joerg" there too.
    for (const auto& [two, one] : {std::pair("ae", "a"), {"oe", "o"}, {"ue", "u"}})
      word = text::replaceAll(word, two, one);
    static constexpr std::string_view particles[] = {"de", "da", "do", "das", "dos", "e", "van", "von", "der", "del"};
    if (std::ranges::find(particles, word) == std::end(particles)) words.push_back(std::move(word));
  }
  return words;
}

// Whether the first of these names is a given name of the other person: "Alex" for "Alexandra" only beside a surname
// that both have.
bool sharesGivenName(const std::vector<std::string>& one, const std::vector<std::string>& other) {
  const std::string& first = one.front();
  const auto surname = [&](const std::string& word) {
    return word != first && text::characters(word) > 1 && std::ranges::find(other, word) != other.end();
  };
  // The last word of the other name is left out as the surname, unless it is the only one. So
  // "Thomas Reis" finds no given name of his in "Rita Thomas".
  for (size_t i = 0; i + 1 < std::max<size_t>(other.size(), 2); ++i) {
    const std::string& given = other[i];
    if (given == first && text::characters(first) > 1) return true;
    const size_t shorter = std::min(text::characters(given), text::characters(first));
    // An initial, or at least three letters, may stand for a longer name; two letters are too few.
    if ((shorter == 1 || shorter > 2) && (given.starts_with(first) || first.starts_with(given)) &&
        std::any_of(one.begin() + 1, one.end(), surname))
      return true;
  }
  return false;
}

// A recruiting word outweighs city and region together, 10 against 8. Keywords count one each,
// without a limit on their sum.
struct Weight {
  static constexpr int64_t title = 10, city = 5, country = 3, region = 3, technical = 2, keyword = 1;
};

}  // namespace

std::vector<Ranked> Rank(const std::vector<Person>& people, std::string_view city, std::string_view country,
                         std::string_view region, std::string_view keywords) {
  const std::string ownCity = plain(city), ownCountry = plain(country), wanted = plain(region);
  std::vector<std::string> searched;
  // "fintech OR recruiter" leaves "fintech" and "recruiter". A repeated word is kept once, or it
  // would score twice.
  for (const auto word : text::fields(keywords))
    if (const std::string key = plain(word); !key.empty() && std::ranges::find(joining, key) == std::end(joining) &&
                                             std::ranges::find(searched, key) == searched.end())
      searched.push_back(key);

  std::vector<Ranked> ranked;
  for (const Person& person : people) {
    Ranked one;
    static_cast<Person&>(one) = person;
    const std::string headline = plain(person.Headline), place = plain(person.Location);
    const auto add = [&](int64_t score, std::string reason) {
      one.Score += score;
      one.Reasons.push_back(std::move(reason));
    };
    // The order of the list decides, not that of the headline: "Talent Sourcer" gives "sourcer".
    const auto word = std::ranges::find_if(recruiting, [&](std::string_view each) { return holds(headline, each); });
    if (word != std::end(recruiting)) {
      one.Title = *word;
      one.Technical = std::ranges::any_of(technical, [&](std::string_view each) { return holds(headline, each); });
      add(Weight::title, i18n::Sprintf("“{}” in the title", "“{}” no título", one.Title));
      if (one.Technical) add(Weight::technical, i18n::T("technical roles", "vagas técnicas"));
    } else {
      one.Low = one.Uncertain = true;
    }
    if (holds(place, ownCity))
      add(Weight::city, i18n::T("in your city", "na sua cidade"));
    else if (holds(place, ownCountry))
      add(Weight::country, i18n::T("in your country", "no seu país"));
    if (holds(place, wanted) || holds(headline, wanted))
      add(Weight::region, i18n::Sprintf("in {}", "em {}", text::trim(region)));
    for (const std::string& key : searched)
      if (key != one.Title && holds(headline, key))
        add(Weight::keyword, i18n::Sprintf("mentions {}", "menciona {}", key));
    ranked.push_back(std::move(one));
  }
  std::ranges::stable_sort(ranked, std::greater(), &Ranked::Score);
  return ranked;
}

Place SplitLocation(std::string_view location) {
  std::vector<std::string_view> parts;
  for (const auto part : text::split(location, ","))
    if (const auto name = text::trim(part); !name.empty()) parts.push_back(name);
  if (parts.empty()) return {};
  return {std::string(parts.front()), parts.size() > 1 ? std::string(parts.back()) : ""};
}

std::vector<CompanyHit> NamedLike(const std::vector<CompanyHit>& hits, std::string_view name) {
  const std::string wanted = plain(name);
  std::vector<CompanyHit> alike;
  // A hit whose name has no letters or digits is plain "" too, so without the first test a blank
  // name would match it.
  for (const CompanyHit& hit : hits)
    if (!wanted.empty() && plain(hit.Name) == wanted) alike.push_back(hit);
  return alike;
}

bool SamePerson(std::string_view one, std::string_view other) {
  auto few = wordsOfName(one), many = wordsOfName(other);
  // Each word of the shorter name must find its own partner in the longer one. Where there are no
  // words none is missing, so an empty name fits anybody.
  if (few.size() > many.size()) std::swap(few, many);
  return std::ranges::all_of(few, [&](const std::string& word) {
    const auto same = std::ranges::find_if(many, [&](const std::string& each) {
      const bool initial = text::characters(each) == 1 || text::characters(word) == 1;
      return each == word || (initial && (each.starts_with(word) || word.starts_with(each)));
    });
    if (same == many.end()) return false;
    // A partner is used once: "Ana Ana" needs two of them, and "Ana Lima" has one.
    many.erase(same);
    return true;
  });
}

bool AnotherPerson(std::string_view one, std::string_view other) {
  const auto mine = givenNameFirst(one), theirs = givenNameFirst(other);
  if (mine.empty() || theirs.empty()) return false;
  // Asked both ways, as sharesGivenName takes only the first word of its first argument: "João
  // Pedro Álves" and "Pedro Alves Lima" meet only when Pedro's name is that argument.
  return !SamePerson(text::join(mine, " "), text::join(theirs, " ")) && !sharesGivenName(mine, theirs) &&
         !sharesGivenName(theirs, mine);
}

std::string SlugFromURL(std::string_view address) {
  const auto url = Url::parse(text::trim(address));
  if (!url) return {};
  const auto after = text::cut(url->Path, "/in/");
  return std::string(text::cut(after.after, "/").before);
}

}  // namespace quillon::linkedin
