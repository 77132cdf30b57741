#pragma once
// How the texts of forms are compared: questions, options and answers.
#include <cstdint>
#include <string>
#include <string_view>

#include "judge/form_texts.h"

namespace quillon::answers {

using judge::Normalize;

// Whether a normalised text holds the phrase as whole words. "=x": the text is x. "a+b": it holds both, anywhere.
bool HasPhrase(std::string_view normal, std::string_view phrase);

// A label as people see it, without the marks of required fields.
std::string CleanLabel(std::string_view label);

// An element's name as words: "job[firstName]" is "job first Name ".
std::string Humanize(std::string_view name);

// At most so many characters, cut at a blank near the end where there is one. 0 or less: no limit.
std::string Truncate(std::string_view text, int64_t most);

// Whether two texts, typed and read back, are the same number. What it is decides what counts: of phone numbers one may
// lack the country's code, salaries are Brazilian amounts, anything else has the same digits. Two texts without digits
// are never the same.
bool SameNumber(std::string_view intent, std::string_view a, std::string_view b);

}  // namespace quillon::answers
