#pragma once
// Points in time from year 1 to 9999 with nanoseconds and the offset they were written with.
#include <chrono>
#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "base/error.h"

namespace quillon {

using Duration = std::chrono::nanoseconds;
using namespace std::chrono_literals;

class Time {
 public:
  struct Civil {  // the calendar reading of a time at its own offset
    int year, month, day, hour, minute, second, nanosecond;
    int weekday;  // 0 is Sunday
  };

  constexpr Time() = default;                                      // the zero time, "none": 0001-01-01T00:00:00Z
  static Time now();                                               // with the offset of the computer's time zone
  static Time fromUnix(int64_t seconds, int64_t nanoseconds = 0);  // in UTC
  static Time fromUnixMillis(int64_t milliseconds);                // in UTC
  // A calendar reading at an offset; out-of-range fields carry over (month 13 is next January).
  static Time fromCivil(int year, int month, int day, int hour = 0, int minute = 0, int second = 0, int nanosecond = 0,
                        int offsetSeconds = 0);
  // The same in the computer's time zone. Where the clock change skips the reading, the first instant after it; where
  // it brings the reading twice, the first of the two.
  static Time fromLocal(int year, int month, int day, int hour = 0, int minute = 0, int second = 0);
  // RFC 3339 text, any offset, up to nine digits of fraction (more are cut). Nothing else.
  static std::optional<Time> parse(std::string_view text);

  bool isZero() const { return seconds_ == 0 && nanoseconds_ == 0; }
  int64_t unixSeconds() const;
  int64_t unixMillis() const;
  int nanosecond() const { return nanoseconds_; }
  int offset() const { return offset_; }
  Civil civil() const;

  Time utc() const;
  Time local() const;       // the same instant, read in the computer's time zone
  Time startOfDay() const;  // of the user's local day that holds this instant

  // RFC 3339, fraction only as far as it is not zero: 2026-03-01T09:30:00.25Z
  std::string rfc3339() const;
  // UTC, always nine digits of fraction, so that the texts order as the times do: what the database compares.
  std::string fixed() const;
  // The local date: 2026-03-01
  std::string day() const;

  Time operator+(Duration duration) const;
  Time operator-(Duration duration) const;
  Duration operator-(const Time& earlier) const;  // ends at the longest duration instead of overflowing
  // Same instant, whatever the offsets.
  bool operator==(const Time& other) const { return seconds_ == other.seconds_ && nanoseconds_ == other.nanoseconds_; }
  std::strong_ordering operator<=>(const Time& other) const {
    if (auto order = seconds_ <=> other.seconds_; order != 0) return order;
    return nanoseconds_ <=> other.nanoseconds_;
  }

 private:
  int64_t seconds_ = 0;  // since 0001-01-01T00:00:00Z
  int32_t nanoseconds_ = 0;
  int32_t offset_ = 0;  // seconds east of UTC
};

// How a duration reads in messages: 10m0s, 1h0m0s, 1.5s, 150ms, 0s.
std::string durationText(Duration duration);

}  // namespace quillon
