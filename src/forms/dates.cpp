/*
 * Reads and writes calendar dates that may lack a day or a month. Reading trims the text, tries
 * one anchored pattern after another and hands the parts to a single check that turns away days
 * the calendar doesn't have. Writing pads the same parts with zeros, for a browser input or for a
 * shape such as dd/mm/yyyy. A zero in Month or Day means that this part is unknown, and both
 * writers return an empty string when a part that they need is unknown.
 */
#include "forms/dates.h"

#include <algorithm>

#include "base/pattern.h"
#include "base/text.h"

namespace quillon::forms {
namespace {

int numberOf(std::string_view digits) { return static_cast<int>(text::integer(digits).value_or(0)); }

// By its whole name or its first three letters; 0 for any other word.
int monthOf(std::string_view name) {
  static constexpr std::string_view names[] = {"january", "february", "march",     "april",   "may",      "june",
                                               "july",    "august",   "september", "october", "november", "december"};
  const std::string word = text::lower(name);
  for (int month = 0; month < 12; ++month)
    if (word == names[month] || word == names[month].substr(0, 3)) return month + 1;
  return 0;
}

// A day of 0 stands for "no day given" and skips the calendar check. Any other day is turned into
// a time and back: 31 April comes back as 1 May, differs from what went in, and gives nullopt.
std::optional<Date> dateOf(int year, int month, int day) {
  if (month < 1 || month > 12 || day < 0) return std::nullopt;
  if (day > 0) {
    const auto read = Time::fromCivil(year, month, day).civil();  // a day too many is one of the next month
    if (read.month != month || read.day != day) return std::nullopt;
  }
  return Date{year, month, day};
}

}  // namespace

bool IsDateInput(std::string_view type) { return type == "date" || type == "month" || type == "datetime-local"; }

std::string Date::ForInput(std::string_view type) const {
  if (Month == 0 || (Day == 0 && type != "month")) return {};
  if (type == "month") return fmt::format("{:04}-{:02}", Year, Month);
  return fmt::format("{:04}-{:02}-{:02}{}", Year, Month, Day, type == "datetime-local" ? "T00:00" : "");
}

std::string Date::Written(std::string_view shape) const {
  static const Pattern shapes(R"((?i)^(dd|mm|yyyy|aaaa)([/.-])(dd|mm)[/.-](dd|mm|yyyy|aaaa)$)");
  const auto found = shapes.find(text::trim(shape));
  if (!found || Month == 0 || Day == 0) return {};
  const auto part = [&](std::string_view name) {
    if (name.size() == 4) return fmt::format("{:04}", Year);
    return fmt::format("{:02}", text::equalFold(name, "dd") ? Day : Month);
  };
  const std::string_view sign = (*found)[2];
  return fmt::format("{}{}{}{}{}", part((*found)[1]), sign, part((*found)[3]), sign, part((*found)[4]));
}

std::optional<Date> ReadDate(std::string_view written, const Time& now, bool dayFirst) {
  const std::string text(text::trim(written));
  if (text::equalFold(text, "today")) {
    const auto today = now.local().civil();
    return Date{today.year, today.month, today.day};
  }
  static const Pattern iso(R"(^(\d{4})(?:-(\d{2})(?:-(\d{2}))?)?$)");
  static const Pattern slashes(R"(^(?:(\d{1,2})/)?(\d{1,2})/(\d{4})$)");
  static const Pattern monthFirst(R"(^(\pL+)(?: (\d{1,2}),)? (\d{4})$)");
  static const Pattern named(R"(^(\d{1,2}) (\pL+) (\d{4})$)");
  if (const auto found = iso.find(text)) {
    if (!found->has(2)) return Date{numberOf((*found)[1])};
    // A written day of 00 counts as the first, since 0 would mean that no day was given; a month
    // of 00 still fails in dateOf.
    return dateOf(numberOf((*found)[1]), numberOf((*found)[2]), found->has(3) ? std::max(1, numberOf((*found)[3])) : 0);
  }
  if (const auto found = slashes.find(text)) {
    const int year = numberOf((*found)[3]), second = numberOf((*found)[2]);
    if (!found->has(1)) return dateOf(year, second, 0);
    const int first = numberOf((*found)[1]);
    if (first == 0 || second == 0) return std::nullopt;
    const auto asDayFirst = dateOf(year, second, first), asMonthFirst = dateOf(year, first, second);
    // dayFirst decides only where both orders exist: 03/04/2027 is 3 April with it and 4 March
    // without. 25/12/2027 has no 25th month, so it is 25 December either way.
    return dayFirst ? (asDayFirst ? asDayFirst : asMonthFirst) : (asMonthFirst ? asMonthFirst : asDayFirst);
  }
  if (const auto found = monthFirst.find(text))
    return dateOf(numberOf((*found)[3]), monthOf((*found)[1]), numberOf((*found)[2]));
  if (const auto found = named.find(text))
    return dateOf(numberOf((*found)[3]), monthOf((*found)[2]), numberOf((*found)[1]));
  return std::nullopt;
}

}  // namespace quillon::forms
