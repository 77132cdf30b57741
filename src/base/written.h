#pragma once
// What people write among other text.
#include <string>
#include <string_view>

namespace quillon::text {

// The characters 0 to 9 of a text.
std::string digitsOf(std::string_view text);

// "March", "março", "Sept.", "dez" as 1 to 12, by a month's whole name in any language of the forms, or by its first
// three letters in English, Portuguese, Spanish or German, with or without its accent. 0 for any other word.
int monthNamed(std::string_view word);
// "March", of 1 to 12.
std::string monthName(int month);

}  // namespace quillon::text
