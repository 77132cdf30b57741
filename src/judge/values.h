#pragma once
// Dates, pay and places of Brazil as job boards write them.
#include <optional>
#include <string>
#include <string_view>

#include "jobs/jobs.h"

namespace quillon::judge {

// A board's date in UTC, or the zero time: RFC 3339 (also without the offset's colon), "2024-05-01 10:00:00 UTC", or a
// date alone.
Time ParseTime(std::string_view text);

// Minimum, maximum and currency in a pay text; the interval is left to the caller. Nothing when there is no amount or
// the first one is 0. The maximum is the last amount, which may be smaller than the first.
std::optional<jobs::Compensation> ParseMoneyRange(std::string_view text);

// "hour", "month", "year", or empty when the text names none.
std::string NormInterval(std::string_view text);
// The same, guessed from the amount when the text names none.
std::string IntervalFromText(std::string_view text, int64_t amount);
// The same where pay is usually that of a month, as in Brazil: a small amount is that of an hour.
std::string MonthlyUnlessHourly(std::string_view text, int64_t amount);

// A posting's id that a source sends as a JSON text or a whole number. Empty when it is neither, or holds anything but
// letters, digits, "-" and "_".
std::string SolidesJobID(std::string_view json);

// A Brazilian city that is written in capitals, in display case: "São José dos Campos".
std::string SolidesCityName(std::string_view name);
// The full name of a Brazilian state by its two letters (any case), or empty.
std::string_view BrazilStateName(std::string_view code);
std::string_view BrazilStateCode(std::string_view name);  // the other way round, without regard to case and accents
bool IsBrazilState(std::string_view name);                // by its full name, in any case and without accents, too
// "Curitiba, Paraná, Brazil". The state may be a code or a name.
std::string BrazilPlace(std::string_view city, std::string_view state);

}  // namespace quillon::judge
