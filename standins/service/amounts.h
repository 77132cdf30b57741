#pragma once
// How much a text names of what people count in their conditions. Candidates and employers write it alike, so both are
// read here.
#include <optional>
#include <string>
#include <string_view>

namespace quillon::standins {

// Travel in percent of the working time, `often` in percent of all weeks, the office in days of a week, contracts in
// months, weights in kilograms, weeks and shifts in hours, `from` and `until` as hours of the day (after midnight more
// than 24). Pay is read by src/judge.
enum class Measure { none, travel, often, office, people, contract, weight, week, shift, from, until, distance };
struct Amount {
  double Least = 0, Most = 0;  // alike unless it names a range
};
std::optional<Amount> AmountIn(std::string_view sentence, Measure measure);

}  // namespace quillon::standins
