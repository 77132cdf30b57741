#pragma once
// When two questions ask the same in other words.
#include <functional>
#include <map>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "base/pattern.h"

namespace quillon::answers {

// The distinct words of a normalised text, sorted.
using Words = std::vector<std::string>;
Words wordsOf(std::string_view normal);
size_t sharedWords(const Words& a, const Words& b);

// The words that carry a question's meaning, without fillers, in one spelling and in the singular.
Words questionWords(std::string_view normal);

// Equal for questions with the same wording: the same words that carry meaning, or without any, the same text. Empty
// for an empty text.
std::string wordingKey(std::string_view normal);
// The same of a label in which "US" is a country and "us" is nobody's.
std::string wordingOf(std::string_view label);

// What words and phrases mean, from a list such as "notice_period=kundigungsfrist,frist".
class Meanings {
 public:
  explicit Meanings(std::string_view list);
  std::string_view of(std::string_view phrase) const;  // empty for any other
  const std::map<std::string, std::string, std::less<>>& all() const { return meanings_; }

 private:
  std::map<std::string, std::string, std::less<>> meanings_;
};

// One way to write something, and how it is read: a text in which \1 stands for what the first group of the pattern
// holds, or a function.
struct Rewording {
  Rewording(std::string_view written, std::string_view means);
  Rewording(std::string_view written, std::string (*means)(const Match&)) : written(written), means(means) {}
  Pattern written;
  std::function<std::string(const Match&)> means;
};
// With all of them, one after the other.
std::string reworded(std::string_view text, std::span<const Rewording> ways);
// The ways of a table from words/*.txt, each "> pattern => text".
std::vector<Rewording> rewordingsOf(std::string_view table);
template <const std::string_view& table>
std::string reworded(std::string_view text) {
  static const std::vector<Rewording> ways = rewordingsOf(table);
  return reworded(text, ways);
}

// Countries by their codes in capitals and dots are spelled out: "the U.S." is "the United States".
std::string withoutCodes(std::string_view text);

}  // namespace quillon::answers
