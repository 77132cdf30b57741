#pragma once
// How the texts of forms are compared: questions, options and answers.
#include <cstdint>
#include <string>
#include <string_view>

namespace quillon::answers {

// The form in which texts are compared: lower case without accents and punctuation, words apart by single blanks, the
// marks "required" and "optional" left out. "C++" and "C#" stay apart from "C" ("cplusplus", "csharp"). Answer keys are
// folded differently (profile/answer_keys.h): "What's" is "whats" here and "what s" there.
std::string Normalize(std::string_view text);

// Whether a normalised text holds the phrase as whole words. "=x": the text is x. "a+b": it holds both, anywhere.
bool HasPhrase(std::string_view normal, std::string_view phrase);

// A label as people see it, without the marks of required fields.
std::string CleanLabel(std::string_view label);

// An element's name as words: "job[firstName]" is "job first Name ".
std::string Humanize(std::string_view name);

// At most so many characters, cut at a blank near the end where there is one. 0 or less: no limit.
std::string Truncate(std::string_view text, int64_t most);

// The characters 0 to 9 of a text.
std::string DigitsOf(std::string_view text);

// Whether two texts, typed and read back, are the same number. What it is decides what counts: of phone numbers one may
// lack the country's code, salaries are Brazilian amounts, anything else has the same digits. Two texts without digits
// are never the same.
bool SameNumber(std::string_view intent, std::string_view a, std::string_view b);

}  // namespace quillon::answers
