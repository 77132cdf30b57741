#pragma once
// A posting's title and description, read once for all rules. Most sentences say nothing that concerns any rule. So a
// quick pass over the words finds the few that might, and only these are examined closely.
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace quillon::judge {

// What the words of a sentence may be about.
enum Topic : uint32_t {
  namesMode = 1 << 0,        // remote, hybrid, office work
  foreignLanguage = 1 << 1,  // a language that the candidate doesn't speak
  disability = 1 << 2,
  // a requirement to live somewhere needs both words of one of the following pairs, or "only"
  only = 1 << 3,
  obliges = 1 << 4,
  lives = 1 << 5,  // "must … reside"
  open = 1 << 6,
  people = 1 << 7,  // "open to candidates"
  onlyLatin = 1 << 8,
  peopleLatin = 1 << 9,  // "somente candidatos"
  obligesLatin = 1 << 10,
  livesLatin = 1 << 11,  // "necessário residir"
};

struct Sentence {
  std::string_view text;  // without the marks that end it
  uint32_t topics;
  bool inTitle;
};

class PostingText {
 public:
  // `spoken`: languages whose names needn't be noticed, as bits (language_words_internal.h).
  PostingText(std::string_view title, std::string_view description, uint64_t spoken = ~uint64_t(0));
  PostingText(const PostingText&) = delete;

  const std::string& text() const { return text_; }                      // the title, a line feed, the description
  const std::vector<Sentence>& sentences() const { return sentences_; }  // those with a topic, in order
  uint32_t topics() const { return topics_; }                            // of all sentences together

 private:
  std::string text_;
  std::vector<Sentence> sentences_;
  uint32_t topics_ = 0;
};

// The abbreviations "U.S.A.", "U.S.", "U.K.", "e.g." and "i.e." without their full stops, which end no sentence.
std::string withoutDottedAbbreviations(std::string_view text);
// The sentences of such a text: they end at . ; ! ? before white space, at line feeds and bullets. None is empty.
std::vector<std::string_view> sentencesOf(std::string_view text);

}  // namespace quillon::judge
