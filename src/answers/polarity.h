#pragma once
// Whether a text says yes or no.
#include <string_view>

namespace quillon::answers {

enum class Polarity { None, Yes, No, Declines };
// How a normalised text reads. "prefer not to say" declines; "none of the above" is a no.
Polarity PolarityOf(std::string_view normal);
// The same of his own answer, as he wrote it. What a "no" adds to it denies nothing: "Full licence, no points".
Polarity AnswerPolarity(std::string_view answer);

}  // namespace quillon::answers
