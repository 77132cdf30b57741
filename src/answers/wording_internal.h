#pragma once
// When two questions ask the same in other words.
#include <string>
#include <string_view>
#include <vector>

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

// Countries by their codes in capitals and dots are spelled out: "the U.S." is "the United States".
std::string withoutCodes(std::string_view text);

}  // namespace quillon::answers
