/*
 * Builds the lookup tables for phrases, and a pattern from the same kind of list. Phrases merges
 * its groups and hands the distinct phrases to PhraseIndex, which sorts them by last word and
 * keeps those words in a WordIndex. Positions tie the parts together: an index found in one vector
 * leads into the next.
 */
#include "base/phrases.h"

#include <bit>
#include <map>

#include "base/accents.h"
#include "base/text.h"

namespace quillon {

WordIndex::WordIndex(std::vector<std::string> words) : words_(std::move(words)) {
  // At most a quarter full, so that most words that aren't there meet an empty slot at once.
  slots_.resize(std::bit_ceil(words_.size() * 4 + 4));
  // The size is a power of two, so the mask wraps a position around: 3 words get 16 slots and mask
  // 15. The slots left empty are what ends the loop in find().
  mask_ = slots_.size() - 1;
  for (size_t i = 0; i < words_.size(); ++i) {
    const uint64_t tail = wordTail(words_[i]);
    size_t at = placeOf(tail, words_[i].size());
    while (slots_[at & mask_].index >= 0) ++at;
    slots_[at & mask_] = {tail, uint32_t(words_[i].size()), int32_t(i)};
  }
}

PhraseIndex::PhraseIndex(std::vector<std::string> phrases) : phrases_(std::move(phrases)) {
  // The keys are views into phrases_, which must stay unchanged until the words are copied out
  // below.
  std::map<std::string_view, std::vector<uint32_t>> byLastWord;
  for (size_t i = 0; i < phrases_.size(); ++i) {
    const std::string_view phrase = phrases_[i];
    const size_t blank = phrase.rfind(' ');
    byLastWord[blank == phrase.npos ? phrase : phrase.substr(blank + 1)].push_back(uint32_t(i));
  }
  std::vector<std::string> words;
  for (auto& [word, group] : byLastWord) {
    words.emplace_back(word);
    byLastWord_.push_back(std::move(group));
  }
  lastWords_ = WordIndex(std::move(words));
}

std::vector<std::string> phrasesIn(std::string_view list) {
  std::vector<std::string> phrases;
  for (const std::string_view word : text::fields(list)) phrases.push_back(text::replaceAll(word, "_", " "));
  return phrases;
}

std::string patternOf(std::string_view list) {
  // "a" with all its accents; and "æ", where that is written for two.
  const auto letters = [](std::string_view plain) {
    std::string all;
    for (const text::accents::Fold& fold : text::accents::folds)
      if (fold.plain == plain)
        for (const char32_t letter : fold.letters) text::append(all, letter);
    return all;
  };
  const auto one = [&](std::string_view plain) {
    const std::string others = letters(plain);
    return others.empty() ? std::string(plain) : fmt::format("[{}{}]", plain, others);
  };
  std::string pattern;
  for (const std::string_view word : text::fields(list)) {
    pattern += pattern.empty() ? "\\b(?:" : "|";
    for (size_t at = 0; at < word.size(); ++at) {
      const std::string_view c = word.substr(at, 1);
      // Two letters with a joint form match either way: "ae" becomes both letters or "æ", and ++at
      // steps over the second. On the last letter substr() gives only one, which is no pair.
      if (const std::string both = letters(word.substr(at, 2)); c.size() < word.size() - at && !both.empty())
        pattern += fmt::format("(?:{}{}|[{}])", one(c), one(word.substr(++at, 1)), both);
      else
        pattern += c == "*" ? "\\w*" : c == "_" ? "[ .-]" : one(c);
    }
  }
  return pattern + ")\\b";
}

Phrases::Phrases(std::initializer_list<Group> groups) {
  // A phrase in two groups, marked 1 and 4, is kept once with 5.
  std::map<std::string_view, uint32_t> marks;
  for (const Group& group : groups)
    for (const std::string& phrase : group.phrases) marks[phrase] |= group.mark;
  std::vector<std::string> phrases;
  for (const auto& [phrase, mark] : marks) {
    phrases.emplace_back(phrase);
    marks_.push_back(mark);
  }
  index_ = PhraseIndex(std::move(phrases));
}

}  // namespace quillon
