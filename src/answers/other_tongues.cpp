#include <algorithm>
#include <array>
#include <functional>
#include <ranges>
#include <span>
#include <unordered_map>

#include "answers/other_tongues_internal.h"
#include "answers/phrases_internal.h"
#include "answers/tongues_internal.h"
#include "answers/wording_internal.h"
#include "answers/words/other_tongues_internal.h"
#include "answers/words/shared_internal.h"
#include "judge/countries.h"
#include "judge/currencies.h"
#include "judge/places.h"

namespace quillon::answers {
namespace {

// How words of a language change, and what stands between two that are written as one.
struct Forms {
  std::string_view endings = {}, between = {};
  bool inflected = false;  // the words of its dictionary have endings themselves: "praca", "pracy", "pracę"
};

// One language: its words and phrases with their English ones.
class Dictionary {
 public:
  // The joints are words between others that tell nothing of the language.
  Dictionary(std::string_view entries, std::string_view joints, const Forms& forms = {})
      : endings_(text::fields(forms.endings)), between_(text::fields(forms.between)), inflected_(forms.inflected) {
    for (const bool joint : {false, true}) {
      const Meanings meanings(joint ? joints : entries);
      for (const auto& [phrase, english] : meanings.all()) {
        longest_ = std::max(longest_, size_t(std::ranges::count(phrase, ' ')) + 1);
        english_.emplace(phrase, Entry{english, joint});
      }
    }
    if (!between_.empty()) between_.insert(between_.begin(), "");
    for (const auto& [phrase, entry] : english_)
      if (!entry.joint) phrases_.push_back(phrase);
    std::ranges::sort(phrases_);
    if (!inflected_) return;
    for (const auto& [word, entry] : english_)
      if (const std::string_view stem = stemOf(word); !entry.joint && !stem.empty() && !text::contains(word, " ")) {
        // Words that share their stem and mean different things aren't known by it.
        const auto [known, fresh] = stems_.try_emplace(std::string(stem), entry.english);
        if (!fresh && known->second != entry.english) known->second.clear();
      }
  }

  size_t longest() const { return longest_; }
  // The words that stand for some that were cut short and begin so, as `fits` tells; empty where they may mean
  // different things.
  std::string wholeFor(std::string_view start, const std::function<bool(std::string_view phrase)>& fits) const {
    std::vector<std::string_view> whole;
    for (auto at = std::ranges::lower_bound(phrases_, start); at != phrases_.end() && at->starts_with(start); ++at)
      if (fits(*at)) whole.push_back(*at);
    std::ranges::sort(whole, {}, [](std::string_view phrase) { return std::pair(phrase.size(), phrase); });
    const auto meaning = [&](std::string_view phrase) { return text::trimRightOf(*find(phrase), "s"); };  // or several
    const bool sure =
        std::ranges::all_of(whole, [&](std::string_view phrase) { return meaning(phrase) == meaning(whole[0]); });
    return whole.empty() || !sure ? "" : std::string(whole[0]);
  }
  const std::string* find(std::string_view phrase) const {
    auto found = english_.find(phrase);
    // "Êtes-vous autorisée à travailler?"
    if (found == english_.end() && phrase.size() > 6 && text::contains(phrase, "ee"))
      found = english_.find(text::replaceAll(phrase, "ee", "e"));
    return found == english_.end() ? nullptr : &found->second.english;
  }
  bool isJoint(std::string_view word) const {
    const auto found = english_.find(word);
    return found != english_.end() && found->second.joint;
  }
  // What a single word means, whatever its ending, and of which others it is made. Empty for an unknown one.
  std::string meaning(std::string_view word) const {
    if (const std::string* const known = find(word)) return *known;
    std::string found = ofParts(word);
    // "Duitsland" is Germany, and no German country.
    const std::string country = found.empty() ? "" : judge::CountryNamed(word);
    return country.empty() ? found : judge::CountryDisplayName(country);
  }

 private:
  std::string ofParts(std::string_view word) const {
    for (const std::string_view ending : endings_)
      if (word.size() >= shortest + ending.size() && word.ends_with(ending))
        if (const std::string_view stem = word.substr(0, word.size() - ending.size()); !isJoint(stem))
          if (const std::string* const known = find(stem)) return *known;
    // "Telefonnr", "Postinro"
    for (const auto& [brief, whole] : {std::pair("nr", "nummer"), std::pair("nro", "numero")})
      if (word.size() > shortest + 1 && word.ends_with(brief))
        return meaning(fmt::format("{}{}", word.substr(0, word.size() - std::string_view(brief).size()), whole));
    if (const auto known = stems_.find(stemOf(word)); known != stems_.end() && !known->second.empty())
      return known->second;
    if (between_.empty()) return "";
    // "Österreichischer", but an "Arbeiter" isn't "Arbeit".
    if (word.ends_with("ischer") || word.ends_with("licher") || word.ends_with("iger"))
      if (const std::string* const known = find(word.substr(0, word.size() - 2))) return *known;
    for (size_t size = word.size(); size-- > shortest;) {
      const std::string* const first = size + 3 > word.size() ? nullptr : find(word.substr(0, size));
      if (!first) continue;
      for (const std::string_view joint : between_) {
        const std::string_view rest = word.substr(size);
        if (!rest.starts_with(joint) || rest.size() < joint.size() + 3) continue;
        if (const std::string others = meaning(rest.substr(joint.size())); !others.empty())
          return fmt::format("{} {}", *first, others);
      }
    }
    return "";
  }

  struct Entry {
    std::string english;
    bool joint;
  };
  static constexpr size_t shortest = 4;

  // A word without its ending; empty for one that is too short to be known by the rest.
  std::string_view stemOf(std::string_view word) const {
    if (!inflected_) return "";
    std::string_view stem = word;
    for (const std::string_view ending : endings_)
      if (word.ends_with(ending) && word.size() - ending.size() < stem.size())
        stem = word.substr(0, word.size() - ending.size());
    return stem.size() < shortest ? std::string_view() : stem;
  }

  std::unordered_map<std::string, Entry, text::Hash, std::equal_to<>> english_;
  std::unordered_map<std::string, std::string, text::Hash, std::equal_to<>> stems_;
  std::vector<std::string_view> phrases_;  // all but the joints, in order
  size_t longest_ = 1;
  std::vector<std::string_view> endings_, between_;
  bool inflected_;
};

constexpr size_t german = 0, polish = 4, nordic = 5, czech = 6;  // in the order of Tongue; the last ones are only read
const std::array<Dictionary, 8>& dictionaries() {
  static const std::array<Dictionary, 8> all{
      Dictionary(words::german, words::germanJoints, {words::germanEndings, words::germanCompounds}),
      Dictionary(words::french, words::frenchJoints),
      Dictionary(words::italian, words::italianJoints),
      Dictionary(words::dutch, words::dutchJoints, {words::dutchEndings, words::dutchCompounds}),
      Dictionary(words::polish, words::polishJoints, {words::polishEndings, {}, true}),
      Dictionary(words::nordic, words::nordicJoints, {words::nordicEndings, words::nordicCompounds, true}),
      Dictionary(words::czech, words::czechJoints, {words::czechEndings, {}, true}),
      Dictionary(words::finnish, words::finnishJoints, {words::finnishEndings, {}, true})};
  return all;
}

struct Word {
  size_t from, to;  // in the text
  std::string normal;
};
std::vector<Word> wordsIn(std::string_view text) {
  std::vector<Word> words;
  for (size_t at = 0, from = 0; at <= text.size();) {
    const text::Decoded next = at < text.size() ? text::decode(text.substr(at)) : text::Decoded{U' ', 1};
    if (!text::isLetter(next.rune) && !text::isDigit(next.rune)) {
      if (at > from)
        if (std::string normal = Normalize(text.substr(from, at - from)); !normal.empty())
          words.push_back({from, at, std::move(normal)});
      from = at + size_t(next.size);
    }
    at += size_t(next.size);
  }
  return words;
}

// A word as it stands in a label, maybe cut short: "Postc.", "Geb.datum".
struct Piece {
  std::string_view word;
  bool cut, joined;  // joined: the next one belongs to the same word
};
bool standsFor(std::span<const Piece> pieces, std::string_view phrase) {
  const Piece& first = pieces[0];
  if (!phrase.starts_with(first.word)) return false;
  std::string_view rest = phrase.substr(first.word.size());
  if (pieces.size() == 1) return first.cut ? !rest.empty() && !text::contains(rest, " ") : rest.empty();
  if (!first.cut) return rest.starts_with(' ') && standsFor(pieces.subspan(1), rest.substr(1));
  for (; !rest.empty(); rest.remove_prefix(1))
    if (rest[0] == ' ' ? standsFor(pieces.subspan(1), rest.substr(1))
                       : first.joined && standsFor(pieces.subspan(1), rest))
      return true;
    else if (rest[0] == ' ')
      return false;
  return false;
}

// "Vorn.", "Data ur.", "Synt.aika": what labels cut short, in whole words, where the dictionary knows only one thing
// that begins so.
std::string withoutCuts(std::string_view text, const Dictionary& dictionary) {
  constexpr size_t mostWords = 6, mostTogether = 3, telling = 3;  // letters
  static const Pattern cuts(R"(\p{L}\.)");
  if (!cuts.matches(text)) return std::string(text);
  const std::vector<Word> words = wordsIn(text);
  if (words.size() > mostWords) return std::string(text);  // there a full stop ends a sentence
  std::vector<Piece> pieces;
  for (size_t i = 0; i < words.size(); ++i) {
    const bool cut = words[i].to < text.size() && text[words[i].to] == '.';
    pieces.push_back({words[i].normal, cut, cut && i + 1 < words.size() && words[i + 1].from == words[i].to + 1});
  }
  std::string whole;
  size_t done = 0;
  for (size_t at = 0; at < words.size();) {
    size_t taken = 1;
    for (size_t count = std::min(mostTogether, words.size() - at); count > 0; --count) {
      const auto together = std::span<const Piece>(pieces).subspan(at, count);
      const auto isUnknown = [&](const Piece& piece) { return piece.cut && dictionary.meaning(piece.word).empty(); };
      const auto tells = [&](const Piece& piece) { return piece.word.size() >= telling; };
      if (std::ranges::none_of(together, isUnknown) || std::ranges::none_of(together, tells)) continue;
      const std::string found =
          dictionary.wholeFor(together[0].word, [&](std::string_view phrase) { return standsFor(together, phrase); });
      if (found.empty()) continue;
      whole += fmt::format("{}{}", text.substr(done, words[at].from - done), found);
      done = words[at + count - 1].to + together.back().cut;
      taken = count;
      break;
    }
    at += taken;
  }
  return whole.append(text.substr(done));
}

// Words that mean something together, by their first and the number of them.
struct Meaning {
  size_t word, count;
  std::string english;
};
std::vector<Meaning> meaningsOf(std::string_view text, const std::vector<Word>& words, const Dictionary& dictionary) {
  std::vector<Meaning> found;
  for (size_t at = 0; at < words.size();) {
    std::vector<std::string> phrases{words[at].normal};
    for (size_t next = at + 1; next < words.size() && phrases.size() < dictionary.longest(); ++next) {
      const std::string_view between = text.substr(words[next - 1].to, words[next].from - words[next - 1].to);
      if (between.find_first_not_of(" -,./(°+&") != between.npos)
        break;  // "PLZ / Ort", "Titel (vorangestellt)", "N° de"
      phrases.push_back(fmt::format("{} {}", phrases.back(), words[next].normal));
    }
    size_t count = phrases.size();
    const std::string* known = nullptr;
    // "Ultima azienda / attuale datore di lavoro": what stands on both sides is one thing only where it is two.
    const auto apart = [&] {
      const std::string_view said = text.substr(words[at].from, words[at + count - 1].to - words[at].from);
      return text::contains(said, " / ") && !text::contains(*known, " and ");
    };
    while (count > 1 && (!(known = dictionary.find(phrases[count - 1])) || apart())) --count, known = nullptr;
    // "Ken je Nedap Ons?" Behind a capital that is no small word.
    const auto isCapital = [&](size_t word) {
      const char32_t first = text::decode(text.substr(words[word].from)).rune;
      return text::isLetter(first) && !text::isLower(first);
    };
    static const Pattern initials(R"(^\p{Lu}{2,}$)"), letter(R"(^\p{Lu}$)"), small(R"(\p{Ll})");
    const std::string_view own = text.substr(words[at].from, words[at].to - words[at].from);
    const bool isClass = at > 0 && letter.matches(own) && !text.substr(words[at].to).starts_with(' ');  // "Ja, A"
    const bool isName = (at > 1 && isCapital(at) && isCapital(at - 1) && !dictionary.find(words[at - 1].normal)) ||
                        isClass ||
                        (initials.matches(own) && (words.size() == 1 || small.matches(text)));  // "Permis C, CE"
    if (count == 1 && isName && dictionary.isJoint(words[at].normal)) {
      ++at;
      continue;
    }
    // "Il lavoro è in presenza": without its accent it would join two things.
    const bool is = count == 1 && text::lower(text.substr(words[at].from, words[at].to - words[at].from)) == "è";
    if (std::string english = is ? "is" : known ? *known : dictionary.meaning(words[at].normal); !english.empty())
      found.push_back({at, count, std::move(english)});
    at += count;
  }
  return found;
}

// Whether a text may be in a language for its letters. Only Polish has an "ó", and only Czech an "á".
bool isWrittenLike(size_t language, std::string_view text) {
  // Letters that none of them has: "Já trabalhou" isn't "Ja".
  static const Pattern others(R"((?i)[ãõñ¿¡])"), acute(R"((?i)[áíú])"), accented(R"((?i)ó)"),
      notGerman(R"((?i)[éèêëàâçîïôûœ])");
  return !others.matches(text) && (language == czech || !acute.matches(text)) &&
         (language == polish || !accented.matches(text)) && (language != german || !notGerman.matches(text));
}

// Whether a word tells in which language a text is: no number and no currency does, nor "x 1.000 euro".
bool tellsTongue(const Word& word, std::string_view text, const Dictionary& dictionary) {
  return word.normal != "x" && !dictionary.isJoint(word.normal) &&
         word.normal.find_first_not_of("0123456789") != word.normal.npos &&
         !judge::FindCurrency(text.substr(word.from, word.to - word.from));  // "Lohnvorstellung (CHF)"
}

// "AIS, ONAV, WSET" are names in any language, and so is "Verona" beside small words of this one: "Vivi nella zona di
// Verona?" German writes all nouns so.
size_t namesAmong(const std::vector<Word>& words, std::string_view text, size_t language) {
  static const Pattern initials(R"(^\p{Lu}{3,}$)"), name(R"(^\p{Lu}\p{Ll}+$)"), small(R"(\p{Ll})");
  if (!small.matches(text)) return 0;
  const Dictionary& dictionary = dictionaries()[language];
  const bool isSentence = language != german && std::ranges::count_if(words, [&](const Word& word) {
                                                  return dictionary.isJoint(word.normal) &&
                                                         text::isLower(text::decode(text.substr(word.from)).rune);
                                                }) > 1;
  return size_t(std::ranges::count_if(words, [&](const Word& word) {
    const std::string_view written = text.substr(word.from, word.to - word.from);
    return (initials.matches(written) || (isSentence && word.from > 0 && name.matches(written))) &&
           !dictionary.find(word.normal) && tellsTongue(word, text, dictionary);
  }));
}

// How many words of a text a language knows; 0 unless that is most of what it says.
size_t wordsKnown(std::string_view plain, size_t language) {
  constexpr size_t shortWord = 7, longWord = 10;
  const Dictionary& dictionary = dictionaries()[language];
  const std::string text = withoutCuts(plain, dictionary);
  const std::vector<Word> words = wordsIn(text);
  // "Grader" and "Roller" are machines. Nobody asks for degrees and roles with one word in the plural. And "Título"
  // isn't "titul".
  if (words.size() == 1 && !dictionary.find(words[0].normal) &&
      (language >= czech || (language == nordic && words[0].normal.size() <= shortWord)))
    return 0;
  const auto tells = [&](const Word& word) { return tellsTongue(word, text, dictionary); };
  size_t known = 0;
  const std::vector<Meaning> meanings = meaningsOf(text, words, dictionary);
  for (const Meaning& one : meanings) known += one.count == 1 ? tells(words[one.word]) : one.count;
  // "Avez-vous un CAP maçon ?" No other language asks like that, whatever the thing is called.
  const bool asks = !meanings.empty() && meanings[0].word == 0 && (meanings[0].count > 1 || text.ends_with('?')) &&
                    isOneOf<words::opensQuestion>(Normalize(meanings[0].english));
  std::string telling;
  size_t count = 0;
  for (const Word& word : words)
    if (tells(word)) telling += word.normal + " ", ++count;
  // "Berufserfahrung mit Java": half of it will do where a word is too long to be known by chance.
  const bool certain =
      std::ranges::any_of(meanings, [&](const Meaning& one) { return words[one.word].normal.size() > longWord; });
  const bool mostly = known * 2 + certain > count - namesAmong(words, text, language);
  return (asks || mostly) && known > wordsOfTongues(telling) ? known : 0;
}

// The language of a text, by its place among the dictionaries: most of what it says is known there, and more than in
// the languages that are read as they stand. Or -1.
int findLanguage(std::string_view written) {
  const std::string plain = inWholeWords(written);
  int found = -1;
  size_t most = 0;
  for (size_t i = 0; i < dictionaries().size(); ++i)
    if (const size_t known = isWrittenLike(i, written) ? wordsKnown(plain, i) : 0; known > most) {
      most = known;
      found = int(i);
    }
  return found;
}

// After the plain reading: no word of another language counts in a question that is understood without it.
// The few texts of a form are asked for again and again.
int languageOf(std::string_view text) {
  constexpr size_t enough = 4000;
  thread_local std::unordered_map<std::string, int, text::Hash, std::equal_to<>> known;
  if (const auto found = known.find(text); found != known.end()) return found->second;
  if (known.size() > enough) known.clear();
  known[std::string(text)] = -1;  // while it is read as it stands
  const int found = findLanguage(text);
  return known[std::string(text)] = found >= 0 && isUnderstoodAsItStands(text) ? -1 : found;
}

std::string translated(std::string_view text, const std::vector<Word>& words, const Dictionary& dictionary) {
  std::string english;
  size_t at = 0;
  for (const Meaning& one : meaningsOf(text, words, dictionary)) {
    const size_t from = words[one.word].from, to = words[one.word + one.count - 1].to;
    english += text.substr(at, from - at);
    const std::string_view before = text::trimRight(text.substr(0, from));
    const bool opens = before.empty() || std::string_view(".?!:").find(before.back()) != std::string_view::npos;
    const size_t start = english.size();
    english += one.english;
    if (opens && english[start] >= 'a' && english[start] <= 'z') english[start] = char(english[start] - 'a' + 'A');
    at = to;
  }
  return reworded<words::englishOrder>(english.append(text.substr(at)));
}

// "¿Tenés …? ¿Podés …?" is the Spanish of Argentina for "¿Tienes …? ¿Puedes …?", and "Tens …? Podes …?" is said in
// Portugal where Brazil says "Tem …? Pode …?"
std::string inUsualForms(std::string_view text) {
  static const Meanings usual(words::usualForms);
  static const Rewording raised[]{{R"((?i)\b(\d)\.([ºª]|er\b))", R"(\1\2)"}};  // "1.er apellido", "2.º apellido"
  static const auto said = std::views::keys(usual.all());
  static const Pattern word(fmt::format(R"((?i)\b(?:{})\b)", fmt::join(said, "|")));
  const std::string plain = reworded(text, raised);
  const bool asks = text::contains(text, "¿");
  return word.replaceAll(asks ? reworded<words::friendlySpanish>(plain) : plain, [](const Match& match) {
    const std::string_view means = usual.of(text::lower(match[0]));
    return std::string(means.empty() ? match[0] : means);  // "ſ" is an "s" only to the pattern
  });
}

std::string translatedFrom(int language, std::string_view text) {
  if (language < 0) return inUsualForms(text);
  // "Nach Hamburg" is where one goes, and not when.
  static const Pattern towards(R"((?i:\bnach)\s+(\p{Lu}[\p{L}-]+))");
  // Without its points "Wären Sie bereit?" would ask for what was.
  static const Rewording wouldBe[]{{R"(\b[Ww]ären\b)", "Sind"}, {R"(\b[Ww]äre?st [Dd]u\b)", "Sind Sie"}};
  const Dictionary& dictionary = dictionaries()[size_t(language)];
  const std::string there = towards.replaceAll(inWholeWords(reworded(text, wouldBe)), [&](const Match& match) {
    return language == int(german) && judge::NamesPlace(match[1]) ? fmt::format("zu {}", match[1])
                                                                  : std::string(match[0]);
  });
  const std::string plain = withoutCuts(there, dictionary);
  return translated(plain, wordsIn(plain), dictionary);
}

}  // namespace

std::string inEnglish(std::string_view text) {
  // "Vorname / first name / imię": the same in each of them.
  if (text::contains(text, " / ")) {
    std::string first;
    const auto parts = text::split(text, " / ");
    const bool same = parts.size() > 1 && std::ranges::all_of(parts, [&](std::string_view part) {
                        std::string english = translatedFrom(languageOf(part), part);
                        if (first.empty()) first = english;
                        return !english.empty() && text::equalFold(first, english);
                      });
    if (same) return first;
  }
  return translatedFrom(languageOf(text), text);
}
std::string inEnglish(std::string_view text, Tongue tongue) {
  return translatedFrom(std::min(int(tongue) - int(Tongue::German), int(nordic)), text);
}

std::string inEnglishBeside(std::string_view text, std::string_view label) {
  const int own = languageOf(text), other = languageOf(label);
  const std::string normal = Normalize(text);
  const bool readable = own >= 0 || other < 0 || 2 * wordsOfTongues(normal) >= text::fields(normal).size();
  return translatedFrom(readable ? own : other, text);
}

std::string inSameWords(std::string_view text) {
  static const Dictionary meanings(words::sameMeaning, "");
  const std::string english = inEnglish(text);
  return translated(english, wordsIn(english), meanings);
}

std::string inPresentTense(std::string_view text) {
  static const Dictionary present(words::pastJobs, "");
  return translated(text, wordsIn(text), present);
}

namespace {

// The language of options: that of what most of them say together.
int languageOf(const std::vector<std::string>& options) {
  constexpr size_t enough = 30;
  std::string all;
  for (const std::string& option : std::span(options).first(std::min(options.size(), enough))) all += option + "; ";
  return languageOf(all);
}

// Whether the language has all words of a text: "Yes, as a citizen" is no French for its "a".
bool isMadeOf(std::string_view text, int language) {
  const std::string plain = inWholeWords(text);
  const std::vector<Word> words = wordsIn(plain);
  size_t known = 0;
  for (const Meaning& one : meaningsOf(plain, words, dictionaries()[size_t(language)])) known += one.count;
  const auto tells = [](const Word& word) { return word.normal.find_first_not_of("0123456789") != word.normal.npos; };
  return known >= size_t(std::ranges::count_if(words, tells));
}

std::vector<std::string> optionsFrom(int language, const std::vector<std::string>& options) {
  if (language < 0) return options;
  std::vector<std::string> english;
  for (const std::string& option : options) english.push_back(translatedFrom(language, option));
  // A "Kandidat" is a bachelor in Sweden, and a master in Denmark, where forms offer a bachelor beside him.
  if (const auto kandidat = std::ranges::find(english, "Kandidat");
      language == int(nordic) && kandidat != english.end())
    *kandidat =
        std::ranges::any_of(english, [](std::string_view one) { return text::contains(text::lower(one), "bachelor"); })
            ? "Masters degree"
            : "Bachelors degree";
  // Two that English can't tell apart stay what they are.
  std::vector<std::string> distinct = english;
  for (size_t i = 0; i < options.size(); ++i)
    for (size_t other = 0; other < options.size(); ++other)
      if (options[i] != options[other] && text::equalFold(english[i], english[other])) distinct[i] = options[i];
  return distinct;
}

}  // namespace

Choice inEnglish(std::string_view value, const std::vector<std::string>& options, std::string_view question) {
  int language = languageOf(question);
  if (language < 0) language = languageOf(options);
  Choice choice{.value = std::string(value), .options = optionsFrom(language, options)};
  const auto same = std::ranges::find_if(options, [&](const auto& one) { return text::equalFold(one, value); });
  if (same != options.end())
    choice.value = choice.options[size_t(same - options.begin())];
  else if (const int own = languageOf(value); own >= 0 || (language >= 0 && isMadeOf(value, language)))
    choice.value = translatedFrom(own >= 0 ? own : language, value);
  return choice;
}

Control inEnglish(Control control) {
  const std::vector<std::string> options = inEnglish("", Labels(control.Options), control.Label).options;
  for (size_t i = 0; i < options.size(); ++i) control.Options[i].Label = options[i];
  for (std::string* const part : {&control.Label, &control.Help, &control.Heading, &control.Placeholder})
    *part = inEnglish(*part);
  return control;
}

std::string inWordsOfForm(std::string_view label, const std::vector<std::string>& labels) {
  const int own = languageOf(label);
  if (own < 0) return std::string(label);
  std::array<size_t, std::tuple_size_v<std::remove_cvref_t<decltype(dictionaries())>>> said{};
  for (const std::string& one : labels)
    if (const int language = languageOf(one); language >= 0) ++said[size_t(language)];
  const int most = int(std::ranges::max_element(said) - said.begin());
  if (most == own || said[size_t(most)] < 2 * said[size_t(own)] || !isMadeOf(label, most)) return std::string(label);
  std::string english = translatedFrom(most, label);
  return english == translatedFrom(own, label) ? std::string(label) : english;
}

bool inSameTongue(std::string_view one, std::string_view other) {
  if (languageOf(one) < 0 || languageOf(other) < 0) return false;
  // "Land" is German and Dutch.
  return std::ranges::any_of(dictionaries(), [&](const Dictionary& dictionary) {
    const auto knows = [&](std::string_view text) {
      const std::vector<Word> words = wordsIn(text);
      size_t known = 0;
      for (const Meaning& one : meaningsOf(text, words, dictionary)) known += one.count;
      return known * 2 >= words.size();
    };
    return knows(one) && knows(other);
  });
}

bool isInOtherTongue(std::string_view text) { return languageOf(text) >= 0; }

// Swedish, Norwegian and Danish are read as one language and written as three. Nothing for "Navn".
static std::optional<Tongue> nordicTongueOf(std::string_view text) {
  static const std::pair<Tongue, Pattern> signs[]{{Tongue::Swedish, Pattern(words::onlySwedish)},
                                                  {Tongue::Norwegian, Pattern(words::onlyNorwegian)},
                                                  {Tongue::Danish, Pattern(words::onlyDanish)}};
  std::optional<Tongue> found;
  for (const auto& [tongue, sign] : signs)
    if (sign.matches(text)) {
      if (found) return std::nullopt;
      found = tongue;
    }
  return found;
}

std::optional<Tongue> tongueSpokenIn(std::string_view country) {
  static constexpr std::pair<std::string_view, Tongue> spoken[]{
      {"de", Tongue::German},  {"at", Tongue::German},    {"fr", Tongue::French},
      {"it", Tongue::Italian}, {"nl", Tongue::Dutch},     {"pl", Tongue::Polish},
      {"se", Tongue::Swedish}, {"no", Tongue::Norwegian}, {"dk", Tongue::Danish}};
  const auto there = std::ranges::find(spoken, country, &std::pair<std::string_view, Tongue>::first);
  return there == std::end(spoken) ? std::nullopt : std::optional(there->second);
}

std::optional<Tongue> otherTongueOf(std::string_view text, std::string_view country) {
  int language = languageOf(text);
  if (language < 0) return std::nullopt;
  const std::optional<Tongue> own = tongueSpokenIn(country);
  const int local = own ? std::min(int(*own) - int(Tongue::German), int(nordic)) : -1;
  if (local >= 0 && local != language && isMadeOf(text, local)) language = local;
  if (language > int(nordic)) return std::nullopt;
  if (language < int(nordic)) return Tongue(int(Tongue::German) + language);
  const auto written = nordicTongueOf(text);
  return written ? written : local == int(nordic) ? own : std::nullopt;
}

}  // namespace quillon::answers
