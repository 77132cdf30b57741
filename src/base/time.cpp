/*
 * Turns the system clock, Unix counts, calendar readings and RFC 3339 text into seconds from year
 * 1 plus nanoseconds, and back. Calendar readings and parsed text go through fromCivil, Unix
 * counts through fromUnix. The stored offset doesn't change the instant: civil() adds it when it
 * reads the time, and rfc3339(), fixed() and day() are written from that reading. Nanoseconds
 * count upwards from the second even before 1970, so divisions round down with floorDiv.
 */
#include "base/time.h"

#include <ctime>
#include <limits>

namespace quillon {
namespace {

constexpr int64_t unixEpoch = 62135596800;  // seconds from year 1 to 1970

// Days from 0001-01-01 to a date of the Gregorian calendar, and back.
int64_t daysFromCivil(int64_t year, int month, int day) {
  // The year starts in March here, so that the leap day comes last and January and February belong
  // to the year before. Days before a month then follow (153 * m + 2) / 5: 0, 31 and 61 for March,
  // April and May. The 306 taken off at the end are the days from March of year 0 to 0001-01-01,
  // which becomes day 0.
  year -= month <= 2;
  const int64_t era = (year >= 0 ? year : year - 399) / 400;
  const int64_t yearOfEra = year - era * 400;
  const int64_t dayOfYear = (153 * (month + (month > 2 ? -3 : 9)) + 2) / 5 + day - 1;
  const int64_t dayOfEra = yearOfEra * 365 + yearOfEra / 4 - yearOfEra / 100 + dayOfYear;
  return era * 146097 + dayOfEra - 306;
}

void civilFromDays(int64_t days, int& year, int& month, int& day) {
  days += 306;
  const int64_t era = (days >= 0 ? days : days - 146096) / 146097;
  const int64_t dayOfEra = days - era * 146097;
  // Takes out the leap days before dividing by 365. Day 1460 is February 29 at the end of the
  // fourth year: (1460 - 1) / 365 is 3, while 1460 / 365 would already start the next year.
  const int64_t yearOfEra = (dayOfEra - dayOfEra / 1460 + dayOfEra / 36524 - dayOfEra / 146096) / 365;
  const int64_t dayOfYear = dayOfEra - (365 * yearOfEra + yearOfEra / 4 - yearOfEra / 100);
  const int64_t shifted = (5 * dayOfYear + 2) / 153;
  day = int(dayOfYear - (153 * shifted + 2) / 5 + 1);
  month = int(shifted < 10 ? shifted + 3 : shifted - 9);
  year = int(yearOfEra + era * 400 + (month <= 2));
}

// Rounds down where "/" rounds towards zero: -1 by 1000 gives -1, not 0, which leaves a remainder
// of 999.
int64_t floorDiv(int64_t a, int64_t b) { return a / b - (a % b != 0 && (a < 0) != (b < 0)); }

int localOffset(int64_t unixSeconds) {
  const time_t seconds = unixSeconds;
  tm parts{};
  localtime_r(&seconds, &parts);
  return int(parts.tm_gmtoff);
}

// Fills from the right, so missing places become zeros and digits beyond the width are cut. The
// value must not be negative and the width not above 12, the size of the buffer.
void digits(std::string& out, int value, int width) {
  char text[12];
  for (int i = width; i-- > 0; value /= 10) text[i] = char('0' + value % 10);
  out.append(text, size_t(width));
}

// Reads exactly `width` digits, or answers -1.
int readDigits(std::string_view text, size_t& at, size_t width) {
  if (text.size() < at + width) return -1;
  int value = 0;
  for (size_t end = at + width; at < end; ++at) {
    if (text[at] < '0' || text[at] > '9') return -1;
    value = value * 10 + (text[at] - '0');
  }
  return value;
}

bool readMark(std::string_view text, size_t& at, char mark) {
  if (at >= text.size() || text[at] != mark) return false;
  ++at;
  return true;
}

}  // namespace

Time Time::now() {
  timespec moment{};
  clock_gettime(CLOCK_REALTIME, &moment);
  Time time = fromUnix(moment.tv_sec, moment.tv_nsec);
  time.offset_ = localOffset(moment.tv_sec);
  return time;
}

// Whole seconds in the nanoseconds are carried over, negative ones too: 0 and -1 become second -1
// and 999999999.
Time Time::fromUnix(int64_t seconds, int64_t nanoseconds) {
  Time time;
  time.seconds_ = seconds + unixEpoch + floorDiv(nanoseconds, 1000000000);
  time.nanoseconds_ = int32_t(nanoseconds - floorDiv(nanoseconds, 1000000000) * 1000000000);
  return time;
}

Time Time::fromUnixMillis(int64_t milliseconds) {
  const int64_t seconds = floorDiv(milliseconds, 1000);
  return fromUnix(seconds, (milliseconds - seconds * 1000) * 1000000);
}

Time Time::fromCivil(int year, int month, int day, int hour, int minute, int second, int nanosecond,
                     int offsetSeconds) {
  // Counts months from year 0, so a month out of range falls into the right year: month 13 of 2026
  // gives 24324, which is year 2027 with 0 left, January. Days are then added to the first of that
  // month, so day 0 is the last day of the month before.
  const int64_t months = int64_t(year) * 12 + month - 1;
  const int64_t realYear = floorDiv(months, 12);
  Time time;
  time.seconds_ = (daysFromCivil(realYear, int(months - realYear * 12) + 1, 1) + day - 1) * 86400 +
                  int64_t(hour) * 3600 + int64_t(minute) * 60 + second - offsetSeconds;
  time.nanoseconds_ = nanosecond;
  time.offset_ = offsetSeconds;
  return time;
}

Time Time::fromLocal(int year, int month, int day, int hour, int minute, int second) {
  tm parts{};
  parts.tm_year = year - 1900;
  parts.tm_mon = month - 1;
  parts.tm_mday = day;
  parts.tm_hour = hour;
  parts.tm_min = minute;
  parts.tm_sec = second;
  parts.tm_isdst = -1;
  Time time = fromUnix(mktime(&parts));
  time.offset_ = localOffset(time.unixSeconds());
  // Of a reading that comes twice, mktime answers either one, depending on what it was asked before.
  const int before = localOffset(time.unixSeconds() - 3 * 3600);
  // A larger offset before means that the clock went back within these three hours. With +2 h
  // changing to +1 h at 3:00, a reading of 2:30 at +1 h is moved back by 3600 seconds and found at
  // +2 h, so that one is taken. A reading of 3:30 lands on 2:30 at +1 h and stays.
  if (before > time.offset_) {
    const int64_t first = time.unixSeconds() - (before - time.offset_);
    if (localOffset(first) == before) time = fromUnix(first).local();
  }
  return time;
}

std::optional<Time> Time::parse(std::string_view text) {
  size_t at = 0;
  const int year = readDigits(text, at, 4);
  if (year < 0 || !readMark(text, at, '-')) return {};
  const int month = readDigits(text, at, 2);
  if (month < 1 || month > 12 || !readMark(text, at, '-')) return {};
  const int day = readDigits(text, at, 2);
  static constexpr int lengths[] = {31, 28, 31, 30, 31, 30, 31, 31, 30, 31, 30, 31};
  const bool leap = year % 4 == 0 && (year % 100 != 0 || year % 400 == 0);
  if (day < 1 || day > lengths[month - 1] + (month == 2 && leap)) return {};
  if (!readMark(text, at, 'T') && !readMark(text, at, 't')) return {};
  const int hour = readDigits(text, at, 2);
  if (hour < 0 || hour > 23 || !readMark(text, at, ':')) return {};
  const int minute = readDigits(text, at, 2);
  if (minute < 0 || minute > 59 || !readMark(text, at, ':')) return {};
  const int second = readDigits(text, at, 2);
  if (second < 0 || second > 59) return {};
  int nanosecond = 0;
  if (readMark(text, at, '.') || readMark(text, at, ',')) {
    // The first digit counts 100000000, so .25 gives 250000000. After nine digits the scale is 0
    // and further ones add nothing.
    int scale = 100000000;
    const size_t from = at;
    for (; at < text.size() && text[at] >= '0' && text[at] <= '9'; ++at, scale /= 10)
      nanosecond += (text[at] - '0') * scale;
    if (at == from) return {};
  }
  int offset = 0;
  if (!readMark(text, at, 'Z') && !readMark(text, at, 'z')) {
    const bool west = readMark(text, at, '-');
    if (!west && !readMark(text, at, '+')) return {};
    const int hours = readDigits(text, at, 2);
    if (hours < 0 || hours > 23 || !readMark(text, at, ':')) return {};
    const int minutes = readDigits(text, at, 2);
    if (minutes < 0 || minutes > 59) return {};
    offset = (hours * 3600 + minutes * 60) * (west ? -1 : 1);
  }
  if (at != text.size()) return {};
  // Beyond these ends it couldn't be written so that it can be read again.
  const Time time = fromCivil(year, month, day, hour, minute, second, nanosecond, offset);
  // Compares the instant, not the year as written: 0001-01-01T00:00:00+01:00 is an hour before the
  // count starts and is refused.
  if (time.seconds_ < 0 || time >= fromCivil(10000, 1, 1)) return {};
  return time;
}

int64_t Time::unixSeconds() const { return seconds_ - unixEpoch; }
int64_t Time::unixMillis() const { return unixSeconds() * 1000 + nanoseconds_ / 1000000; }

Time::Civil Time::civil() const {
  Civil civil{};
  const int64_t seconds = seconds_ + offset_, days = floorDiv(seconds, 86400);
  civilFromDays(days, civil.year, civil.month, civil.day);
  const int rest = int(seconds - days * 86400);
  civil.hour = rest / 3600;
  civil.minute = rest / 60 % 60;
  civil.second = rest % 60;
  civil.nanosecond = nanoseconds_;
  civil.weekday = int(((days + 1) % 7 + 7) % 7);  // 0001-01-01 was a Monday
  return civil;
}

Time Time::utc() const {
  Time time = *this;
  time.offset_ = 0;
  return time;
}

Time Time::local() const {
  Time time = *this;
  time.offset_ = localOffset(unixSeconds());
  return time;
}

// Goes through the calendar instead of taking off the seconds since midnight, as a day with a
// clock change is longer or shorter than 86400.
Time Time::startOfDay() const {
  const Civil civil = local().civil();
  return fromLocal(civil.year, civil.month, civil.day);
}

std::string Time::rfc3339() const {
  const Civil c = civil();
  std::string out;
  digits(out, c.year, 4);
  out += '-';
  digits(out, c.month, 2);
  out += '-';
  digits(out, c.day, 2);
  out += 'T';
  digits(out, c.hour, 2);
  out += ':';
  digits(out, c.minute, 2);
  out += ':';
  digits(out, c.second, 2);
  if (nanoseconds_ != 0) {
    out += '.';
    digits(out, nanoseconds_, 9);
    while (out.back() == '0') out.pop_back();
  }
  // The sign is written apart from the hours, which would lose it below one hour: -1800 gives -30
  // minutes and "-00:30".
  const int minutes = offset_ / 60;
  if (minutes == 0) return out += 'Z';
  out += minutes < 0 ? '-' : '+';
  digits(out, std::abs(minutes) / 60, 2);
  out += ':';
  digits(out, std::abs(minutes) % 60, 2);
  return out;
}

std::string Time::fixed() const {
  Time whole = utc();
  whole.nanoseconds_ = 0;
  std::string out = whole.rfc3339();
  out.back() = '.';
  digits(out, nanoseconds_, 9);
  return out += 'Z';
}

std::string Time::day() const { return local().rfc3339().substr(0, 10); }

Time Time::operator+(Duration duration) const {
  Time time = *this;
  // Splits the duration first, so that the sum of nanoseconds stays small. floorDiv borrows a
  // second when it is negative: 0.25 s and -1.5 s give -250000000, so two seconds less and
  // 750000000.
  const int64_t sum = nanoseconds_ + duration.count() % 1000000000;
  time.seconds_ += duration.count() / 1000000000 + floorDiv(sum, 1000000000);
  time.nanoseconds_ = int32_t(sum - floorDiv(sum, 1000000000) * 1000000000);
  return time;
}
Time Time::operator-(Duration duration) const {
  // The shortest duration has no positive counterpart, so it is added as the longest plus one.
  return duration == Duration::min() ? *this + Duration::max() + Duration(1) : *this + -duration;
}

Duration Time::operator-(const Time& earlier) const {
  const int64_t seconds = seconds_ - earlier.seconds_;
  // Keeps a second in reserve, so that the nanoseconds can't carry the result past the range.
  constexpr int64_t most = std::numeric_limits<int64_t>::max() / 1000000000 - 1;
  if (seconds > most) return Duration::max();
  if (seconds < -most) return Duration::min();
  return Duration(seconds * 1000000000 + nanoseconds_ - earlier.nanoseconds_);
}

std::string durationText(Duration duration) {
  if (duration == Duration::zero()) return "0s";
  const bool negative = duration.count() < 0;
  // Negated as unsigned, so the shortest duration works too.
  uint64_t left = negative ? -uint64_t(duration.count()) : uint64_t(duration.count());
  // A number of units with its fraction, trailing zeros dropped.
  auto decimal = [](uint64_t value, uint64_t unit) {
    std::string out = fmt::format("{}", value / unit);
    if (uint64_t fraction = value % unit) {
      std::string digits;
      for (uint64_t scale = unit / 10; fraction != 0; scale /= 10) {
        digits += char('0' + fraction / scale);
        fraction %= scale;
      }
      out += "." + digits;
    }
    return out;
  };
  std::string out = negative ? "-" : "";
  if (left < 1000) return out + fmt::format("{}ns", left);
  if (left < 1000000) return out + decimal(left, 1000) + "µs";
  if (left < 1000000000) return out + decimal(left, 1000000) + "ms";
  const uint64_t minutes = left / 60000000000;
  left %= 60000000000;
  if (minutes >= 60) out += fmt::format("{}h", minutes / 60);
  if (minutes > 0) out += fmt::format("{}m", minutes % 60);
  return out + decimal(left, 1000000000) + "s";
}

}  // namespace quillon
