/*
 * Cuts a time span or a weight out of a question and keeps it as a number, so that questions
 * differing only in that number can share an answer. extentIn yields the shortened question with
 * its Extent, in months or kilograms. reaches then decides from two such extents and a yes or no
 * whether the answer to one also holds for the other.
 */
#include <limits>

#include "answers/numbers_internal.h"
#include "answers/phrases_internal.h"
#include "answers/saved_answers_internal.h"
#include "answers/words/demands_internal.h"

namespace quillon::answers {
namespace {

// "days" only gives rangeOf a unit to read; the caller applies the real one. Of a range the low
// end counts.
double number(std::string_view text) {
  const auto range = rangeOf(fmt::format("{} days", text));
  return range ? range->low : 1;  // "the past year"
}

// First letters suffice for the units the pattern lets through: y and a are years, m months, the
// rest weeks. "6 weeks" gives 6 * 0.25 = 1.5.
double monthsIn(std::string_view unit) {
  const std::string normal = Normalize(unit);
  return normal.starts_with("y") || normal.starts_with("a") ? 12 : normal.starts_with("m") ? 1 : 0.25;
}

}  // namespace

// A time span wins over a weight, and only one of them is cut out. "At least" and "up to" go with
// the weight and leave no trace in the extent.
Extended extentIn(std::string_view question) {
  static const Pattern past(
      R"((?i)\b(?:(?:with)?in|during|over|n?os|n?as|en l[oa]s|durante [oa]s)\s+(?:the\s+)?(?:last|past|previous|[uú]ltim[oa]s)\s+(?:()" +
      anyNumber() + R"()(?:\s*\(\d+\))?\s+)?(years?|months?|weeks?|anos|años|meses|semanas)\b)"),
      weight(
          R"((?i)\b(?:(?:of\s+)?(?:up to|at least|more than|over|a minimum of)|(?:de )?(?:até|hasta|pelo menos|al menos|mais de|más de))?\s*\b(\d+(?:[.,]\d+)?)\s*(?:(kgs?|kilos?|kilograms?|quilos?)|lbs?|pounds?|libras)\b)");
  const auto without = [&](const Match& match, Extent extent) {
    return Extended{fmt::format("{} {}", question.substr(0, match.start), question.substr(match.end)), extent};
  };
  // Group 1 is the number and group 2 the unit, so anyNumber() must not capture. "In the last 2
  // years" gives 2 * 12 = 24, "in the last year" 12.
  if (const auto span = past.find(question))
    return without(*span, {Extent::Past, (span->has(1) ? number((*span)[1]) : 1) * monthsIn((*span)[2])});
  // Pounds are money, too.
  if (const auto load = mentions<words::lifting>(Normalize(question)) ? weight.find(question) : std::nullopt)
    return without(*load, {Extent::Weight, number((*load)[1]) * (load->has(2) ? 1 : 0.4536)});
  return {std::string(question), {}};
}

bool reaches(const Extent& said, Polarity answer, const Extent& asked) {
  if (said.of == asked.of && said.amount == asked.amount) return true;
  if (answer != Polarity::Yes && answer != Polarity::No) return false;
  // A yes to 20 kg covers 15, and a no to 20 covers 25. A weight never compares with a time or
  // with no extent.
  if (said.of == Extent::Weight || asked.of == Extent::Weight)
    return said.of == asked.of && (said.amount > asked.amount) == (answer == Polarity::Yes);
  const auto months = [](const Extent& one) {
    return one.of == Extent::Past ? one.amount : std::numeric_limits<double>::infinity();
  };
  // No time counts as infinite. A no for 60 months covers 12, and a yes for 12 covers 60, but a
  // yes for 60 doesn't cover 12.
  return (months(said) > months(asked)) == (answer == Polarity::No);
}

}  // namespace quillon::answers
