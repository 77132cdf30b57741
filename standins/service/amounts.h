#pragma once
// How much a sentence names of what people count in their conditions. Candidates and employers write it alike, so both
// are read here.
#include <optional>
#include <string>
#include <string_view>

namespace quillon::standins {

enum class Measure {
  none,
  travel,  // percent of the working time
  often,   // how many weeks of all: "one in six", "every other weekend"
  office,  // days of a week
  people,  // who work at a company
  months,  // that a contract lasts
  hours,   // of one shift
  day      // of the year, as 100 * month + day
};
struct Amount {
  double Least = 0, Most = 0;  // alike unless it names a range
};
std::optional<Amount> AmountIn(std::string_view sentence, Measure measure);

// A text in which "2,300", "2.300", "2 mil" and "2.300,00" are all 2300, and "six" is 6.
std::string WithDigits(std::string_view text);
// The same in small letters, without accents and signs.
std::string Counted(std::string_view text);

}  // namespace quillon::standins
