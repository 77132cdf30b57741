#pragma once
// Words and phrases looked up in normalised text: plain words apart by single blanks. One walk over a text finds all
// phrases of a table at once, however many there are.
#include <algorithm>
#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>
#include <vector>

namespace quillon {

// The last eight bytes of a word as a number. Who reads a word letter by letter has it for one shift a letter.
constexpr uint64_t wordTail(uint64_t tail, char next) { return tail << 8 | static_cast<unsigned char>(next); }
constexpr uint64_t wordTail(std::string_view word) {
  uint64_t tail = 0;
  for (const char c : word.substr(word.size() - std::min<size_t>(word.size(), 8))) tail = wordTail(tail, c);
  return tail;
}

// How many small ASCII letters and digits the text begins with. Normalising leaves them as they are.
constexpr size_t plainWord(std::string_view text) {
  size_t size = 0;
  while (size < text.size() && ((text[size] >= 'a' && text[size] <= 'z') || (text[size] >= '0' && text[size] <= '9')))
    ++size;
  return size;
}

// The position of a word in a fixed list.
class WordIndex {
 public:
  WordIndex() : WordIndex(std::vector<std::string>()) {}
  explicit WordIndex(std::vector<std::string> words);                           // distinct ones
  int find(std::string_view word) const { return find(word, wordTail(word)); }  // -1 when it isn't there
  int find(std::string_view word, uint64_t tail) const {
    for (size_t at = placeOf(tail, word.size());; ++at) {
      const Slot& slot = slots_[at & mask_];
      if (slot.index < 0) return -1;
      // Up to eight bytes the tail is the word.
      if (slot.tail == tail && slot.size == word.size() && (word.size() <= 8 || words_[size_t(slot.index)] == word))
        return slot.index;
    }
  }
  const std::vector<std::string>& words() const { return words_; }

 private:
  static size_t placeOf(uint64_t tail, size_t size) {
    const uint64_t hash = (tail ^ size) * 0x9e3779b97f4a7c15u;
    return hash ^ hash >> 32;
  }
  struct Slot {
    uint64_t tail = 0;
    uint32_t size = 0;
    int32_t index = -1;
  };
  std::vector<std::string> words_;
  std::vector<Slot> slots_;
  size_t mask_;
};

// Phrases of one or more words, known by their position in a fixed list.
class PhraseIndex {
 public:
  PhraseIndex() = default;
  explicit PhraseIndex(std::vector<std::string> phrases);

  // Calls found(i) for every phrase i that ends with the word from..to of the text.
  template <class Found>
  void endingAt(std::string_view text, size_t from, size_t to, Found&& found) const {
    endingAt(text, from, to, wordTail(text.substr(from, to - from)), found);
  }
  template <class Found>
  void endingAt(std::string_view text, size_t from, size_t to, uint64_t tail, Found&& found) const {
    const int word = lastWords_.find(text.substr(from, to - from), tail);
    if (word < 0) return;
    for (const uint32_t i : byLastWord_[size_t(word)]) {
      const std::string& phrase = phrases_[i];
      const size_t size = phrase.size();
      if (size == to - from ||
          (size <= to && text.compare(to - size, size, phrase) == 0 && (size == to || text[to - size - 1] == ' ')))
        found(i);
    }
  }
  const std::vector<std::string>& phrases() const { return phrases_; }

 private:
  std::vector<std::string> phrases_;
  WordIndex lastWords_;
  std::vector<std::vector<uint32_t>> byLastWord_;
};

// Calls word(from, to) for every word of a normalised text, with or without blanks around it.
template <class Word>
void eachWord(std::string_view normal, Word&& word) {
  size_t from = 0;
  for (size_t at = 0; at <= normal.size(); ++at) {
    if (at != normal.size() && normal[at] != ' ') continue;
    if (at > from) word(from, at);
    from = at + 1;
  }
}

// The phrases of a list as words/*.txt hold it: apart by white space, "in_the_future" for one of several words.
std::vector<std::string> phrasesIn(std::string_view list);

// Phrases in groups, each with a mark of its own (a bit).
class Phrases {
 public:
  struct Group {
    uint32_t mark;
    std::vector<std::string> phrases;
  };
  Phrases(std::initializer_list<Group> groups);
  Phrases(std::initializer_list<std::string_view> phrases)  // one group, marked 1
      : Phrases{Group{1, {phrases.begin(), phrases.end()}}} {}

  // The marks of all phrases that occur in a normalised text as whole words.
  uint32_t in(std::string_view normal) const {
    uint32_t marks = 0;
    eachWord(normal, [&](size_t from, size_t to) { marks |= endingAt(normal, from, to); });
    return marks;
  }
  // The marks of the phrases that end with this word of the text.
  uint32_t endingAt(std::string_view normal, size_t from, size_t to) const {
    uint32_t marks = 0;
    index_.endingAt(normal, from, to, [&](uint32_t i) { marks |= marks_[i]; });
    return marks;
  }
  // The marks of this very word or phrase.
  uint32_t of(std::string_view text) const {
    uint32_t marks = 0;
    const size_t blank = text.rfind(' '), last = blank == text.npos ? 0 : blank + 1;
    index_.endingAt(text, last, text.size(), [&](uint32_t i) {
      if (index_.phrases()[i].size() == text.size()) marks |= marks_[i];
    });
    return marks;
  }

 private:
  PhraseIndex index_;
  std::vector<uint32_t> marks_;
};
// The same list as a pattern, which finds its phrases with accents too, also in a page's own scripts. "cobr*" is every
// word that begins so.
std::string patternOf(std::string_view list);

inline Phrases phrasesOf(std::string_view list) { return {Phrases::Group{1, phrasesIn(list)}}; }

// Whether a normalised text holds a phrase of a list from words/*.txt: mentions<words::atOnce>(normal).
template <const std::string_view& list>
bool mentions(std::string_view normal) {
  static const Phrases phrases = phrasesOf(list);
  return phrases.in(normal) != 0;
}
// Whether it is one of them.
template <const std::string_view& list>
bool isOneOf(std::string_view normal) {
  static const Phrases phrases = phrasesOf(list);
  return phrases.of(normal) != 0;
}

}  // namespace quillon
