#pragma once
// Times and limits, as the signed documents' messages show them.
#include "base/time.h"

namespace quillon::adapters {

inline constexpr Duration DefaultClockSkew = 10min, MaxClockSkew = 1h;

inline std::string WholeSeconds(const Time& time) { return (time - Duration(time.nanosecond())).rfc3339(); }

// The limit, the usual one for zero, or a failure when it is no sensible one.
inline Result<Duration> LimitOr(Duration limit, Duration usual, Duration most, const Error& kind,
                                std::string_view what) {
  if (limit < 0s || limit > most) return fail("{}: {} must be 0 to {}", kind, what, durationText(most));
  return limit == 0s ? usual : limit;
}

}  // namespace quillon::adapters
