#pragma once
// Reads dates, pay and Brazilian places as job boards write them.
#include <optional>
#include <string>
#include <string_view>

#include "jobs/jobs.h"

namespace quillon::judge {

// A board's date in UTC, or the zero time: RFC 3339 (also without the offset's colon), "2024-05-01 10:00:00 UTC", or a
// date alone.
Time ParseTime(std::string_view text);

// The lowest and highest amount and the currency in a text about pay; the caller finds out the interval. Nothing when
// there is no amount or the first one is 0. The last amount counts as the highest, even if it is smaller than the
// first.
std::optional<jobs::Compensation> ParseMoneyRange(std::string_view text);

// "hour", "month", "year", or empty when the text names none.
std::string NormInterval(std::string_view text);
// The same, but guesses the interval from the amount if the text names none.
std::string IntervalFromText(std::string_view text, int64_t amount);
// The same for countries where pay is usually named by the month, such as Brazil: only a small amount is taken for an
// hour's pay.
std::string MonthlyUnlessHourly(std::string_view text, int64_t amount);

// The id of a posting, which a source may send as a JSON text or as a number. Empty for anything else, and for a text
// with other signs than letters, digits, "-" and "_".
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
