/*
 * Cuts a posting into sentences and keeps those with words that may concern a rule. A vocabulary,
 * built once, maps each known word to topic bits or to the number of a language. The constructor
 * runs over title and description in a single pass, in which words collect topics and marks close
 * the sentence. The two free functions serve plain text in two steps: remove the dotted
 * abbreviations first, then split, because the splitting itself knows no abbreviations.
 */
#include "base/phrases.h"
#include "base/text.h"
#include "jobs/plain_text.h"
#include "judge/language_words_internal.h"
#include "judge/posting_text_internal.h"
#include "judge/words/work_modes_internal.h"

namespace quillon::judge {
namespace {

// "U.S.A." has to stand before "U.S.": withoutDottedAbbreviations takes the first entry that fits,
// and the shorter one would leave "A." with its full stop behind.
constexpr std::string_view dottedAbbreviations[] = {"U.S.A.", "U.S.", "U.K.", "e.g.", "i.e."};

bool endsSentenceMark(char c) { return c == '.' || c == ';' || c == '!' || c == '?'; }
bool isAsciiSpace(char c) { return c == ' ' || c == '\t' || c == '\n' || c == '\f' || c == '\r'; }

// Whether the full stop at this position belongs to an abbreviation.
bool abbreviates(std::string_view text, size_t stop) {
  // With the first stop of "U.S." this ends in "U." and matches nothing. That does no harm, since
  // a stop with a letter right behind it ends no sentence anyway.
  const std::string_view before = text.substr(0, stop + 1);
  for (const std::string_view abbreviation : dottedAbbreviations)
    if (before.ends_with(abbreviation)) return true;
  return false;
}

// A language name may have no topic of its own; -1 marks a word that names no language.
struct Word {
  uint32_t topics = 0;
  int language = -1;
};
// The words are first gathered in a map, so one that stands in several lists gets all their bits:
// "residents" has both `lives` and `people`.
struct Vocabulary {
  WordIndex index;
  std::vector<Word> words;  // beside index.words()
  Vocabulary() {
    std::map<std::string, Word> all;
    const auto add = [&](uint32_t topic, std::initializer_list<std::string_view> list) {
      for (const std::string_view word : list) all[std::string(word)].topics |= topic;
    };
    for (const std::string_view word : text::fields(words::ofModes)) all[std::string(word)].topics |= namesMode;
    add(disability, {"pcd", "pcds", "deficiencia", "deficiencias", "discapacidad", "discapacidades", "disability",
                     "disabilities", "disabled"});
    add(only, {"only"});
    add(obliges, {"must", "required", "need", "needs", "have"});
    add(lives, {"reside", "residing", "live", "living", "located", "based", "resident", "residents", "authorized",
                "authorised", "eligible", "permitted", "right", "authorization", "authorisation", "permission"});
    add(open, {"open"});
    add(people, {"candidates", "applicants", "residents", "people", "individuals", "those", "talent"});
    add(onlyLatin, {"somente", "apenas", "exclusivamente", "so", "solo", "unicamente"});
    add(peopleLatin,
        {"candidatos", "candidatas", "pessoas", "profissionais", "residentes", "personas", "profesionales"});
    add(obligesLatin,
        {"necessario", "obrigatorio", "imprescindivel", "precisa", "precisam", "deve", "devem", "requisito",
         "necesario", "imprescindible", "indispensable", "debes", "deberas", "debe", "deben"});
    add(livesLatin, {"residir", "morar", "viver", "vivir", "residente", "estar"});
    for (const auto& [word, language] : languageWords()) all[std::string(word)].language = language;
    std::vector<std::string> texts;
    // Both lists are filled in the same step, because the position that the index finds is used to
    // look up `words`.
    for (const auto& [text, word] : all) {
      texts.push_back(text);
      words.push_back(word);
    }
    index = WordIndex(std::move(texts));
  }
};

}  // namespace

PostingText::PostingText(std::string_view title, std::string_view description, uint64_t spoken) {
  static const Vocabulary vocabulary;
  // The text must be complete before the first sentence is stored and unchanged afterwards, as the
  // sentences are views into it.
  text_.reserve(title.size() + 1 + description.size());
  text_.append(title).append("\n").append(description);
  const std::string_view all = text_;

  size_t start = 0;  // of the sentence
  uint32_t topics = 0;
  // Drops a sentence without topics. Otherwise it cuts marks left at the end: "Remote only!!" is
  // closed at the second mark, and the first is removed here. The stop of an abbreviation stays.
  const auto finish = [&](size_t end) {
    if (topics == 0) return;
    while (end > start && endsSentenceMark(all[end - 1]) && !abbreviates(all, end - 1)) --end;
    sentences_.push_back({all.substr(start, end - start), topics, start < title.size()});
    topics_ |= topics;
    topics = 0;
  };
  const auto plain = std::make_unique_for_overwrite<char[]>(jobs::normalSize(all.size()));
  jobs::normalise(
      all, plain.get(),
      [&](const char* from, const char* to, uint64_t tail) {
        const int found = vocabulary.index.find({from, size_t(to - from)}, tail);
        if (found >= 0) {
          const Word& word = vocabulary.words[size_t(found)];
          topics |= word.topics;
          // The language's number is its bit in `spoken`. With number 3, bit 3 being set
          // suppresses the topic; the default has all bits set and so notices no language.
          if (word.language >= 0 && !(spoken >> word.language & 1)) topics |= foreignLanguage;
        }
        return true;
      },
      [&](const char* mark) {
        const size_t at = size_t(mark - all.data());
        const size_t size = *mark == '\n' || endsSentenceMark(*mark) ? 1 : 3;  // a bullet has three bytes
        if (endsSentenceMark(*mark)) {
          // "Node.js" and "3.5" aren't split, as no white space follows the stop.
          if (at + 1 < all.size() && !isAsciiSpace(all[at + 1])) return;
          if (*mark == '.' && abbreviates(all, at)) return;
        }
        finish(at);
        start = at + size;
      });
  // The last sentence often has no mark behind it, so it's closed here.
  finish(all.size());
}

std::string withoutDottedAbbreviations(std::string_view text) {
  std::string out;
  out.reserve(text.size());
  size_t from = 0;
  // A stop at `from` is skipped, since the letter before it would lie before the text or in a part
  // already copied.
  for (size_t stop = 0; (stop = text.find('.', stop)) != text.npos; ++stop) {
    // Every abbreviation has its first full stop behind its first letter.
    if (stop == from) continue;
    for (const std::string_view abbreviation : dottedAbbreviations) {
      if (text.substr(stop - 1, abbreviation.size()) != abbreviation) continue;
      out.append(text, from, stop - 1 - from);
      for (const char c : abbreviation)
        if (c != '.') out += c;
      from = stop - 1 + abbreviation.size();
      // In "in U.S.A. now" the match starts at 3, `from` becomes 9 and `stop` 8, which the loop
      // raises to 9.
      stop = from - 1;
      break;
    }
  }
  return out.append(text, from);
}

std::vector<std::string_view> sentencesOf(std::string_view text) {
  std::vector<std::string_view> out;
  size_t start = 0;
  const auto finish = [&](size_t end, size_t next) {
    if (end > start) out.push_back(text.substr(start, end - start));
    start = next;
  };
  // \xe2 is the first byte of a bullet in UTF-8, but also of dashes and other characters. Those
  // are passed over one byte at a time.
  for (size_t at = 0; (at = text.find_first_of(".;!?\n\xe2", at)) != text.npos;) {
    if (text[at] == '\n') {
      finish(at, at + 1);
      ++at;
    } else if (!endsSentenceMark(text[at])) {
      const bool bullet = text.substr(at).starts_with("•");
      if (bullet) finish(at, at + 3);
      at += bullet ? 3 : 1;
    } else {
      // Takes a run of marks as one: "Really?! Yes" gives "Really" and " Yes", with the blank
      // kept.
      size_t end = at;
      while (end < text.size() && endsSentenceMark(text[end])) ++end;
      if (end == text.size() || isAsciiSpace(text[end])) finish(at, end);
      at = end;
    }
  }
  finish(text.size(), text.size());
  return out;
}

}  // namespace quillon::judge
