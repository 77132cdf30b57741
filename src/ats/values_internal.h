#pragma once
// Small readings of what boards write.
#include <cstdint>
#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/time.h"

namespace quillon::ats {

// The first that is more than white space, trimmed; or empty.
std::string firstFilled(std::initializer_list<std::string_view> candidates);
std::string trimmed(std::string_view text);

// The id of a posting, which a source may send as a JSON text or as a number. Empty for anything else, and for a text
// with other signs than letters, digits, "-" and "_".
std::string solidesJobID(std::string_view json);

// Numbers of any size as whole amounts: what doesn't fit becomes the nearest that does, no number becomes 0.
int64_t truncated(double value);
int64_t rounded(double value);  // halves away from zero

// Seconds since 1970; zero when the number is none, or no date of a job.
Time unixTime(int64_t seconds);
Time unixTimeMillis(int64_t milliseconds);
// "Tue, 03 Nov 2026 10:00:00 GMT" and the two older forms of HTTP dates.
std::optional<Time> httpDate(std::string_view text);
// The same with an offset ("+0100") or a zone's name (as UTC when it isn't "GMT" or "UTC" either).
std::optional<Time> mailDate(std::string_view text);
// A board's date in UTC, or the zero time: RFC 3339 (also without the offset's colon), "2024-05-01 10:00:00 UTC", or a
// date alone.
Time parseTime(std::string_view text);

Time startOfUTCDay(const Time& time);
// Postings dated before this were there when the board was last read: the day before that day. Zero without a last
// time.
Time listCutoff(const Time& since);

}  // namespace quillon::ats
