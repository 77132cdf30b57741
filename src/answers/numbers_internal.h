#pragma once
// The numbers that a text names or allows.
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace quillon::answers {

inline bool hasDigit(std::string_view text) { return text.find_first_of("0123456789") != text.npos; }
std::vector<std::string_view> numbersIn(std::string_view text);
// "R$ 5.000 - 7 mil" as "5000 - 7000": every number in digits alone, and no sign of a currency before it.
std::string withPlainNumbers(std::string_view text);

struct Range {
  double low, high;  // both included
  bool operator==(const Range&) const = default;
};
// The numbers that a text allows: "3-5 years", "5+", "less than 2", or one number alone.
std::optional<Range> rangeOf(std::string_view text);

// The number that a word says, or 0: "five", "cinco".
int numberNamed(std::string_view word);
// For patterns: "\d+|one|two|…", normalised or not.
const std::string& anyNumber();

// Whether a text names a number that the other one doesn't: "Yes, 4 days" to "Can you work 3 days a week?"
bool addsNumber(std::string_view text, std::string_view other);

// A number as the form wants it written: "DNI (sin puntos)", "somente números". And the question without that.
std::string withSignsAsked(std::string text, std::string_view question);
std::string withoutSignsAsked(std::string_view question);
// "Área (sin 0)", "number without the leading zero", "Celular (sin 0 ni 15)"
bool asksWithout(std::string_view number, std::string_view question);

// The time that a normalised text counts in: 1 days, 2 weeks, 4 months, 8 years; 0 for none.
uint32_t unitOf(std::string_view normal);

}  // namespace quillon::answers
