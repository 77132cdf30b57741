#include "judge/languages.h"

#include <map>

#include "base/phrases.h"
#include "base/text.h"
#include "jobs/plain_text.h"
#include "judge/countries.h"
#include "judge/language_words_internal.h"
#include "judge/languages_internal.h"
#include "judge/normalise.h"
#include "judge/places_internal.h"
#include "judge/words/languages_internal.h"
#include "profile/language_names.h"

namespace quillon::judge {
namespace {

constexpr std::string_view countryLanguages[][2] = {
    {"English",
     "united states, united kingdom, ireland, canada, australia, new zealand, india, south africa, singapore"},
    {"Portuguese", "brazil, portugal, angola, mozambique, macau"},
    {"Spanish",
     "spain, mexico, argentina, colombia, chile, peru, uruguay, paraguay, bolivia, ecuador, venezuela, costa rica, "
     "panama, guatemala, honduras, el salvador, nicaragua, dominican republic, cuba, puerto rico"},
    {"German", "germany, austria, switzerland, luxembourg, belgium"},
    {"French", "switzerland, luxembourg, belgium, france, canada, senegal, ivory coast, cameroon, rwanda, mauritius"},
    {"Italian", "switzerland, italy"},
    {"Dutch", "belgium, netherlands"},
    {"Polish", "poland"},
    {"Czech", "czechia"},
    {"Slovak", "slovakia"},
    {"Hungarian", "hungary"},
    {"Romanian", "romania, moldova"},
    {"Bulgarian", "bulgaria"},
    {"Greek", "greece, cyprus"},
    {"Turkish", "cyprus, turkey"},
    {"Croatian", "croatia, bosnia and herzegovina"},
    {"Serbian", "serbia, montenegro, bosnia and herzegovina"},
    {"Slovenian", "slovenia"},
    {"Albanian", "albania, north macedonia"},
    {"Macedonian", "north macedonia"},
    {"Estonian", "estonia"},
    {"Latvian", "latvia"},
    {"Lithuanian", "lithuania"},
    {"Swedish", "sweden, finland"},
    {"Norwegian", "norway"},
    {"Danish", "denmark"},
    {"Finnish", "finland"},
    {"Icelandic", "iceland"},
    {"Ukrainian", "ukraine"},
    {"Russian", "russia"},
    {"Hebrew", "israel"},
    {"Arabic",
     "israel, united arab emirates, saudi arabia, qatar, bahrain, kuwait, oman, jordan, lebanon, egypt, morocco, "
     "tunisia, algeria, iraq"},
    {"Japanese", "japan"},
    {"Chinese", "china, taiwan, hong kong, macau, singapore"},
    {"Cantonese", "hong kong, macau"},
    {"Malay", "singapore, malaysia"},
    {"Korean", "south korea"},
    {"Vietnamese", "vietnam"},
    {"Thai", "thailand"},
    {"Indonesian", "indonesia"},
    {"Tagalog", "philippines"},
    {"Hindi", "india"},
    {"Urdu", "pakistan"},
    {"Bengali", "bangladesh"}};

// In a set of languages, each one has a bit.
uint64_t bitOf(int language) { return uint64_t(1) << language; }
uint64_t bitOf(std::string_view name) { return bitOf(languageWords().at(text::lower(name))); }

// What a word says about whether a language is required.
enum WordKind : uint32_t {
  andWord = 1 << 0,        // connects languages that are all required
  orWord = 1 << 1,         // links alternatives
  fillerAfter = 1 << 2,    // may stand between a language and the next important word
  requiredAfter = 1 << 3,  // stands behind a required language
  audience = 1 << 4,       // stands beside a language that means people or markets, and not a skill
  fillerBefore = 1 << 5,   // may stand between a language and the important word before
  levelBefore = 1 << 6,    // stands before a required language
  strongBefore = 1 << 7,   // likewise, if a word for a skill follows the language
  skillWord = 1 << 8,
  speaks = 1 << 9,
  mustBefore = 1 << 10,  // stands before "speak"
};
const Phrases& clauseWords() {
  static const Phrases words{{andWord, phrasesIn(words::links)},
                             {andWord, {",", "("}},
                             {orWord, phrasesIn(words::alternatives)},
                             {fillerAfter, phrasesIn(words::afterLanguage)},
                             {fillerAfter, {"("}},
                             {requiredAfter, phrasesIn(words::requiredAfter)},
                             {audience, phrasesIn(words::audience)},
                             {fillerBefore, phrasesIn(words::beforeLanguage)},
                             {levelBefore, phrasesIn(words::levelBefore)},
                             {strongBefore, phrasesIn(words::strongBefore)},
                             {skillWord, phrasesIn(words::skillsAfter)},
                             {speaks, {"speak", "speaks"}},
                             {mustBefore, {"must", "to", "you", "should"}}};
  return words;
}

const Phrases& niceToHaveWords() {
  static const Phrases words = phrasesOf(words::niceToHave);
  return words;
}

// The words of a clause. "," and "(" count as words.
class Clause {
 public:
  explicit Clause(std::string_view text) {
    const auto room = std::make_unique_for_overwrite<char[]>(jobs::normalSize(text.size()) + 4 * text.size());
    char* out = room.get();
    const auto put = [&](std::string_view word) {
      out += word.copy(out, word.size());
      *out++ = ' ';
    };
    for (size_t from = 0; from <= text.size();) {
      const size_t at = std::min(text.find_first_of(",(/&", from), text.size());
      out = jobs::normalise(
          text.substr(from, at - from), out, [](char*, char*, uint64_t) { return true; }, [](const char*) {});
      if (at < text.size()) put(text[at] == ',' ? "," : text[at] == '(' ? "(" : text[at] == '/' ? "or" : "and");
      from = at + 1;
    }
    normal_.assign(room.get(), out);
    // the language, and not the verb "polish"
    const bool meansPolish = text::contains(text, "Polish") || text::contains(text, "POLISH");
    eachWord(normal_, [&](size_t from, size_t to) {
      const std::string_view word = std::string_view(normal_).substr(from, to - from);
      const int language = word == "polish" && !meansPolish ? -1 : languageOf(word);
      words_.push_back({uint32_t(from), clauseWords().of(word), language});
    });
    // For each position, from the end: where the next words for "optional" begin, and where the next "," or "(" is.
    size_t nice = size(), stop = size();
    for (size_t i = size(); i-- > 0;) {
      if (const char c = normal_[words_[i].from]; c == ',' || c == '(') stop = i;
      words_[i].stop = uint32_t(stop);
    }
    for (size_t i = 0; i < size(); ++i) {
      const size_t end = normal_.find(' ', words_[i].from);
      if (!niceToHaveWords().endingAt(normal_, words_[i].from, end)) continue;
      // It doesn't matter whether the phrase has one or two words, because it never goes beyond a "," or "(".
      words_[i].nice = uint32_t(i);
    }
    for (size_t i = size(); i-- > 0;) {
      if (words_[i].nice != none) nice = i;
      words_[i].nice = uint32_t(nice);
    }
  }

  // The languages that the clause requires and the candidate doesn't speak, or empty.
  std::string missing(uint64_t spoken) const {
    for (size_t at = 0; at < size();) {
      if (words_[at].language < 0) {
        ++at;
        continue;
      }
      std::vector<size_t> run{at};
      bool alternatives = false, orBefore = false;
      for (size_t i = at + 1; i < size(); ++i) {
        if (words_[i].language >= 0) {
          run.push_back(i);
          alternatives |= orBefore;
          orBefore = false;
        } else if (words_[i].kind & orWord) {
          orBefore = true;
        } else if (!(words_[i].kind & andWord)) {
          break;
        }
      }
      at = run.back() + 1;
      if (words_[0].nice < words_[run[0]].stop || !isRequired(run.front(), run.back())) continue;
      uint64_t seen = 0;
      bool oneSpoken = false;
      std::vector<std::string_view> names;
      for (const size_t i : run) {
        if (i != run[0] && words_[i].nice < words_[i].stop) continue;
        const uint64_t bit = bitOf(words_[i].language);
        if (spoken & bit)
          oneSpoken = true;
        else if (!(seen & bit))
          names.push_back(profile::AllLanguages()[size_t(words_[i].language)].English);
        seen |= bit;
      }
      if (names.empty() || (alternatives && oneSpoken)) continue;
      return text::join(names, alternatives ? " or " : " and ");
    }
    return {};
  }

 private:
  static constexpr uint32_t none = ~uint32_t(0);
  struct Word {
    uint32_t from;
    uint32_t kind;
    int language;
    uint32_t nice = none;  // the next word, from here on, that makes the text before it optional
    uint32_t stop = none;  // the next "," or "(", from here on
  };
  size_t size() const { return words_.size(); }

  static int languageOf(std::string_view word) {
    static const std::pair<WordIndex, std::vector<int>> index = [] {
      std::vector<std::string> texts;
      std::vector<int> found;
      for (const auto& [text, language] : languageWords()) {
        texts.emplace_back(text);
        found.push_back(language);
      }
      return std::pair(WordIndex(std::move(texts)), found);
    }();
    const int i = index.first.find(word);
    return i < 0 ? -1 : index.second[size_t(i)];
  }

  // Whether the text around the languages from `first` to `last` says that they are required.
  bool isRequired(size_t first, size_t last) const {
    size_t next = last + 1;
    while (next < size() && words_[next].kind & fillerAfter) ++next;
    bool skill = false;
    for (size_t i = last + 1; i <= next + 1 && i < size(); ++i) {
      if (words_[i].kind & audience) return false;
      if (i <= next && words_[i].kind & skillWord) skill = true;
    }
    if (next < size() && words_[next].kind & requiredAfter) return true;
    size_t before = first;  // one behind the word that is being looked at
    while (before > 0 && words_[before - 1].kind & fillerBefore) --before;
    if (before == 0) return false;
    const uint32_t kind = words_[before - 1].kind;
    if (kind & levelBefore) return true;
    if (kind & strongBefore) return skill;
    return kind & speaks && before > 1 && words_[before - 2].kind & mustBefore;
  }

  std::string normal_;  // the words, each followed by a blank
  std::vector<Word> words_;
};

// Calls clause(text) for each clause of a line until it answers true. A clause ends at ; ! ? ) and at a full stop
// before white space.
template <class Function>
bool eachClause(std::string_view line, Function&& clause) {
  constexpr std::string_view ends = ".;!?)";
  size_t start = 0;
  for (size_t at = 0; (at = line.find_first_of(ends, at)) != line.npos;) {
    const size_t behind = std::min(line.find_first_not_of(ends, at), line.size());
    const bool stops = behind == line.size() || line[behind] == ' ' || (line[behind] >= '\t' && line[behind] <= '\r');
    const bool cuts = stops || line.substr(at, behind - at).find_first_not_of('.') != line.npos;
    if (cuts) {
      if (at > start && clause(line.substr(start, at - start))) return true;
      start = behind;
    }
    at = behind;
  }
  return start < line.size() && clause(line.substr(start));
}

// Short remarks that make the text before them optional: "(nice to have", ") is a plus". They contain no language.
constexpr size_t longestRemark = 80;
bool isRemark(std::string_view text) {
  if (text.size() > longestRemark) return false;
  const std::string normal = NormText(text);
  if (!niceToHaveWords().in(normal) || std::ranges::count(normal, ' ') > 3) return false;
  bool language = false;
  eachWord(normal, [&](size_t from, size_t to) {
    const std::string_view word = std::string_view(normal).substr(from, to - from);
    language |= word.starts_with("language") || word.starts_with("idioma") || languageWords().contains(word);
  });
  return !language;
}

// Removes the brackets of such remarks, so that "Spanish (a plus)" and "Spanish (C1) is a plus" become one statement.
// All other brackets separate their text from the rest.
std::string withoutBracketsOfRemarks(std::string line) {
  for (size_t open = 0, close = 0; (open = line.find('(', open)) != line.npos; ++open) {
    if (close <= open) close = line.find(')', open);
    if (close == line.npos) break;
    const std::string_view behind = std::string_view(line).substr(close + 1, longestRemark);
    const bool after = isRemark(behind.substr(0, behind.find_first_of(",;.!?()")));
    if (!after && !isRemark(std::string_view(line).substr(open + 1, close - open - 1))) continue;
    line[open] = ' ';
    if (after) line[close] = ' ';
  }
  return line;
}

// Whether a short heading makes the lines below it optional: "Nice to have:".
bool makesOptional(std::string_view heading) {
  const std::string text = withoutDottedAbbreviations(heading);
  return text.size() <= 80 && niceToHaveWords().in(NormText(text));
}

bool isBulleted(std::string_view line) {
  for (const std::string_view mark : {"•", "-", "*", "·", "–"})
    if (line.starts_with(mark)) return true;
  return false;
}

}  // namespace

std::optional<uint64_t> spokenLanguages(const profile::Profile& profile) {
  uint64_t spoken = 0;
  for (const profile::Language& language : profile.Languages) {
    const std::string name = NormText(language.Name);
    for (const std::string_view word : text::fields(name))
      if (const auto known = languageWords().find(word); known != languageWords().end()) spoken |= bitOf(known->second);
  }
  if (spoken == 0) return {};
  spoken |= bitOf("English");
  const PlaceSet home = places().closure(places().direct(profile.Basics.Location));
  for (const auto& [language, countries] : countryLanguages)
    for (const std::string_view country : text::split(countries, ", "))
      if (const int place = places().find(country);
          place >= 0 && home.test(size_t(place)) && places().level(place) == countryLevel)
        spoken |= bitOf(language);
  return spoken;
}

List<std::string> SpokenLanguages(const profile::Profile& profile) {
  List<std::string> names;
  if (const auto spoken = spokenLanguages(profile)) {
    for (const profile::LanguageName& language : profile::AllLanguages())
      if (*spoken & bitOf(language.English)) names.emplace_back(language.English);
  }
  return names;
}

bool IsSpokenIn(std::string_view language, std::string_view country) {
  const std::string_view name = CountryName(country);
  for (const auto& [spoken, countries] : countryLanguages)
    if (spoken == language) return std::ranges::count(text::split(countries, ", "), name) > 0;
  return false;
}

std::string missingLanguages(const PostingText& posting, uint64_t spoken) {
  if (!(posting.topics() & foreignLanguage)) return {};
  const std::string_view text = posting.text();
  std::string found;
  std::string_view heading;  // the last line that isn't a list item; it may make the items below it optional
  std::string_view section;  // the same for lines without bullets; an empty line ends it
  bool begins = true;        // the next line begins a section
  size_t next = 0;           // the line to read next
  for (const Sentence& sentence : posting.sentences()) {
    const size_t place = size_t(sentence.text.data() - text.data());
    if (!(sentence.topics & foreignLanguage) || place < next) continue;
    std::string_view line;
    while (next <= place) {
      const size_t end = std::min(text.find('\n', next), text.size());
      line = text::trim(text.substr(next, end - next));
      next = end + 1;
      if (line.empty()) section = {};
      if (!line.empty() && !isBulleted(line)) {
        heading = line;
        if (begins || line.ends_with(':')) section = line;
      }
      begins = line.empty();
    }
    if (isBulleted(line) ? makesOptional(heading) : section.data() != line.data() && isRemark(section)) continue;
    if (eachClause(withoutBracketsOfRemarks(withoutDottedAbbreviations(line)), [&](std::string_view clause) {
          found = Clause(clause).missing(spoken);
          return !found.empty();
        }))
      return found;
  }
  return {};
}

}  // namespace quillon::judge
