/*
 * Turns the loose ids, numbers and dates of job boards into sound values, with an empty text, a
 * zero time or no value for what can't be read. The mail and HTTP date readers split a text into
 * words and meet in timeOf, which checks the ranges and applies the offset. parseTime instead
 * rewrites its notations until Time::parse accepts them.
 */
#include <cmath>
#include <ctime>

#include "ats/values_internal.h"
#include "base/json.h"
#include "base/pattern.h"
#include "base/text.h"

namespace quillon::ats {
namespace {

constexpr int64_t latestSecond = 253402300799;  // the end of year 9999

// Converting a double outside the range of int64_t is undefined, so both ends are caught first.
// The bounds lie a little inside the real limits, near 9.22e18, and whatever reaches them becomes
// the limit itself.
int64_t saturated(double value) {
  if (std::isnan(value)) return 0;
  if (value >= 9.2e18) return INT64_MAX;
  if (value <= -9.2e18) return INT64_MIN;
  return int64_t(value);
}

// "Nov" is found at 30, and 30 / 3 + 1 gives 11. A match that isn't at a multiple of three, such
// as "anF", spans two names and gives 0, which timeOf refuses.
int monthOf(std::string_view name) {
  static constexpr std::string_view names = "JanFebMarAprMayJunJulAugSepOctNovDec";
  const size_t place = name.size() == 3 ? names.find(name) : names.npos;
  return place == names.npos || place % 3 != 0 ? 0 : int(place / 3) + 1;
}

// A plain number of a few digits, or -1.
int small(std::string_view text) {
  if (text.empty() || text.size() > 4 || text.find_first_not_of("0123456789") != text.npos) return -1;
  return int(text::integer(text).value_or(-1));
}

// The offset in seconds: "+0100"; a zone's name counts as UTC.
std::optional<int> offsetOf(std::string_view zone) {
  if (zone.starts_with('+') || zone.starts_with('-')) {
    const int value = zone.size() == 5 ? small(zone.substr(1)) : -1;
    if (value < 0) return {};
    // "+0130" is read as 130, so 1 * 3600 + 30 * 60 = 5400 seconds; "-0300" gives -10800.
    const int seconds = value / 100 * 3600 + value % 100 * 60;
    return zone[0] == '-' ? -seconds : seconds;
  }
  const bool name = zone.size() >= 3 && zone.size() <= 5 &&
                    std::all_of(zone.begin(), zone.end(), [](char c) { return c >= 'A' && c <= 'Z'; });
  return name ? std::optional(0) : std::nullopt;
}

std::optional<Time> timeOf(int year, int month, std::string_view dayText, std::string_view clock,
                           std::string_view zone) {
  const auto parts = text::split(clock, ":");
  const auto offset = offsetOf(zone);
  if (parts.size() != 3 || !offset) return {};
  const int day = small(dayText), hour = small(parts[0]), minute = small(parts[1]), second = small(parts[2]);
  // The -1 that small gives for unreadable parts fails these checks too. Second 60 is let through
  // for leap seconds.
  if (year < 1 || month < 1 || day < 1 || day > 31 || hour < 0 || hour > 23 || minute < 0 || minute > 59 ||
      second < 0 || second > 60)
    return {};
  return Time::fromCivil(year, month, day, hour, minute, second, 0, *offset).utc();
}

// The offset of a time zone's abbreviation, if it is the computer's own zone.
std::optional<int> localOffset(std::string_view abbreviation, const Time& around) {
  const int year = around.civil().year;
  // The first of January and of July are tried besides the date itself, so that both the standard
  // and the summer abbreviation of the zone are known all year.
  for (const Time& when : {around, Time::fromCivil(year, 1, 1), Time::fromCivil(year, 7, 1)}) {
    const std::time_t seconds = when.unixSeconds();
    std::tm local{};
    if (localtime_r(&seconds, &local) && local.tm_zone && abbreviation == local.tm_zone) return int(local.tm_gmtoff);
  }
  return {};
}

}  // namespace

std::string firstFilled(std::initializer_list<std::string_view> candidates) {
  for (const auto candidate : candidates)
    if (const auto tidy = text::trim(candidate); !tidy.empty()) return std::string(tidy);
  return {};
}
std::string trimmed(std::string_view text) { return std::string(text::trim(text)); }

// " 42 " in quotes and a plain 42 both give "42"; zero and negative numbers give an empty id. The
// pattern holds for both forms and allows 1 to 64 signs.
std::string solidesJobID(std::string_view json) {
  json = text::trim(json);
  std::string id;
  if (json.starts_with('"')) {
    id = json::read<std::string>(json).value_or("");
  } else if (const auto number = json::read<int64_t>(json); number && *number > 0) {
    id = std::to_string(*number);
  }
  id = trimmed(id);
  static const Pattern sound("^[A-Za-z0-9_-]{1,64}$");
  return sound.matches(id) ? id : std::string();
}

int64_t truncated(double value) { return saturated(value); }
int64_t rounded(double value) { return saturated(std::round(value)); }

Time unixTime(int64_t seconds) { return seconds > 0 && seconds <= latestSecond ? Time::fromUnix(seconds) : Time(); }
Time unixTimeMillis(int64_t milliseconds) {
  return milliseconds > 0 && milliseconds / 1000 <= latestSecond ? Time::fromUnixMillis(milliseconds) : Time();
}

std::optional<Time> mailDate(std::string_view text) {
  const auto words = text::fields(text);  // Tue, 03 Nov 2026 10:00:00 +0100
  // The comma after a three-letter weekday and the four-digit year tell this form from others. The
  // weekday isn't compared with the date.
  if (words.size() != 6 || words[0].size() != 4 || words[0][3] != ',' || words[3].size() != 4) return {};
  return timeOf(small(words[3]), monthOf(words[2]), words[1], words[4], words[5]);
}

std::optional<Time> httpDate(std::string_view text) {
  const auto words = text::fields(text);
  if (words.size() == 6) return words[5] == "GMT" ? mailDate(text) : std::nullopt;
  if (words.size() == 5)  // Tue Nov  3 10:00:00 2026
    return timeOf(small(words[4]), monthOf(words[1]), words[2], words[3], "GMT");
  if (words.size() != 4 || words[3] != "GMT") return {};  // Tuesday, 03-Nov-26 10:00:00 GMT
  const auto date = text::split(words[1], "-");
  if (date.size() != 3 || date[2].size() != 2) return {};
  const int year = small(date[2]);
  // Two-digit years from 69 on belong to the 1900s: 94 is 1994 and 26 is 2026. An unreadable year
  // becomes 0, which timeOf refuses.
  return timeOf(year < 0 ? 0 : year + (year >= 69 ? 1900 : 2000), monthOf(date[1]), date[0], words[2], "GMT");
}

Time parseTime(std::string_view text) {
  text = text::trim(text);
  if (const auto time = Time::parse(text)) return time->utc();
  // All other notations are rewritten as the first one.
  if (text.size() == 10) {
    const auto day = Time::parse(fmt::format("{}T00:00:00Z", text));
    return day ? *day : Time();
  }
  if (text.size() > 5 && (text[text.size() - 5] == '+' || text[text.size() - 5] == '-')) {
    const size_t minutes = text.size() - 2;
    // Puts the missing colon into the offset: "2024-05-01T10:00:00+0100" ends in "+01:00" before
    // it is parsed.
    const auto time = Time::parse(fmt::format("{}:{}", text.substr(0, minutes), text.substr(minutes)));
    return time ? time->utc() : Time();
  }
  if (text.size() < 20 || text[10] != ' ') return {};
  const auto [clock, zone, found] = text::cut(text.substr(11), " ");
  if (!found || zone.size() < 3 || zone.size() > 5 ||
      !std::all_of(zone.begin(), zone.end(), [](char c) { return c >= 'A' && c <= 'Z'; }))
    return {};
  const auto time = Time::parse(fmt::format("{}T{}Z", text.substr(0, 10), clock));
  if (!time) return {};
  // A zone's name is resolved only if it is the computer's own; any other counts as UTC. With an
  // own zone CET, "10:00:00 CET" has the offset 3600 and becomes 09:00 UTC.
  const int offset = zone == "UTC" ? 0 : localOffset(zone, *time).value_or(0);
  return *time - std::chrono::seconds(offset);
}

Time startOfUTCDay(const Time& time) {
  const auto civil = time.utc().civil();
  return Time::fromCivil(civil.year, civil.month, civil.day);
}

// A last reading on 2026-11-03 at 15:00 UTC gives 2026-11-02 00:00.
Time listCutoff(const Time& since) { return since.isZero() ? Time() : startOfUTCDay(since) - 24h; }

}  // namespace quillon::ats
