/*
 * Reads dates out of free text, finds the form in which a field wants one, and writes a date in
 * that form or as a browser's field takes it. Form and date meet in letters such as "DD/MM/YYYY":
 * DateShapeIn takes them from a field's texts, Date::Written fills them in, and ReadWritten reads
 * the result back by the same split into parts. ReadDate needs no form; it tries one pattern after
 * another, and calls itself on what remains once a weekday or a time is taken off.
 */
#include "answers/dates.h"

#include <algorithm>
#include <chrono>

#include "answers/phrases_internal.h"
#include "answers/times.h"
#include "answers/weekdays_internal.h"
#include "answers/words/labels_internal.h"
#include "base/written.h"
#include "judge/form_texts.h"

namespace quillon::answers {
namespace {

// Empty or unreadable digits give 0, so a group that a pattern left out reads as a part that
// wasn't said.
int numberOf(std::string_view digits) { return static_cast<int>(text::integer(digits).value_or(0)); }

std::optional<Date> dateOf(int year, int month, int day) {
  // A day of 0 passes, as a month alone is a date here too.
  if (month < 1 || month > 12 || day < 0) return std::nullopt;
  if (day > 0) {
    const auto read = Time::fromCivil(year, month, day).civil();  // a day too many is one of the next month
    // 30 February comes back as a day in March, so the month no longer agrees.
    if (read.month != month || read.day != day) return std::nullopt;
  }
  return Date{year, month, day};
}

// Weeks begin on Monday, and belong to the year of their Thursday: "2027-W10".
std::string weekOf(const Date& date) {
  using namespace std::chrono;
  const sys_days day = year(date.Year) / date.Month / date.Day;
  // 1 January 2027 is a Friday, 5, so 4 - 5 leads one day back to Thursday, 31 December 2026. That
  // is 364 days after 1 January 2026, and 364 / 7 + 1 = week 53 of 2026.
  const sys_days thursday = day + days(4 - int(weekday(day).iso_encoding()));
  const year own = year_month_day(thursday).year();
  return fmt::format("{:04}-W{:02}", int(own), (thursday - sys_days(own / January / 1)).count() / 7 + 1);
}
// Its Monday.
Date dayOfWeek(int ownYear, int week) {
  using namespace std::chrono;
  const sys_days fourth = year(ownYear) / January / 4;  // always in the first week
  // For week 10 of 2027: 4 January is itself a Monday, and 7 * 9 = 63 days later it is 8 March.
  const year_month_day monday = fourth - days(int(weekday(fourth).iso_encoding()) - 1) + days(7 * (week - 1));
  return {int(monday.year()), int(unsigned(monday.month())), int(unsigned(monday.day()))};
}

// What stands before a time of the day at the end of a text, and that time: "12 January 2027, at 17:30".
std::optional<std::pair<std::string_view, int>> clockBehind(std::string_view text) {
  // Cuts at each blank or T from the left until all that follows reads as a time, so "5:30 pm"
  // stays whole.
  for (size_t at = text.find_first_of(" T"); at != text.npos; at = text.find_first_of(" T", at + 1)) {
    const std::string_view before = text::trim(text.substr(0, at));
    if (const auto time = ReadTime(text.substr(at + 1)); time && !before.empty())
      return std::pair(before.substr(0, before.find_last_not_of(",;- ") + 1), *time);
  }
  return std::nullopt;
}
// "DD/MM/YYYY HH:mm": the form of the day, what stands behind it, and the form of the time.
std::optional<Match> clockIn(std::string_view shape) {
  // The signs between day and time are a group of their own, so that Written can put them back as
  // they stood.
  static const Pattern clock(R"((?i)^(.*?)([ ,T]+)(hh?:mm(?: ?(?:aa?|tt|p|am/pm|[ap]m))?)$)");
  return clock.find(shape);
}
std::string clockWritten(std::string_view shape, int time) {
  const auto texts = TimeWritings(time);
  // Any letter besides h and m asks for the twelve-hour clock: for 17:30, "hh:mm aa" takes "05:30
  // PM" and "h:mm aa" takes "5:30 PM". Without one it is "17:30".
  return texts[shape.find_first_not_of("hHmM: ") == shape.npos ? 0 : text::lower(shape).starts_with("hh") ? 2 : 1];
}

}  // namespace

bool IsDateInput(std::string_view type) {
  return type == "date" || type == "month" || type == "week" || type == "datetime-local";
}

std::string Date::ForInput(std::string_view type) const {
  // Only a month field is content without a day; for the others no day is made up.
  if (Month == 0 || (Day == 0 && type != "month")) return {};
  if (type == "month") return fmt::format("{:04}-{:02}", Year, Month);
  if (type == "week") return weekOf(*this);
  if (type == "datetime-local" && !At) return {};  // nobody has said midnight
  return fmt::format("{:04}-{:02}-{:02}{}", Year, Month, Day,
                     type == "datetime-local" ? "T" + TimeWritings(*At).front() : "");
}

std::string Date::Plain() const {
  // A year alone gives an empty text, since even the month form needs a month. ReadPlain therefore
  // refuses "2021".
  const std::string day = ForInput(Day ? "date" : "month");
  return At ? fmt::format("{} {}", day, TimeWritings(*At).front()) : day;
}

namespace {

// Day, month and year in the languages of most forms, or the month and year alone.
constexpr std::string_view shapes =
    R"((?i)\b(?:(dd|mm|jj|tt|yyyy|aaaa|jjjj)([/.-])(dd|mm|jj|tt)[/.-](dd|mm|jj|tt|yyyy|aaaa|jjjj)|)"
    R"((mm)([/.-])(yyyy|aaaa|jjjj|yy|aa)|(yyyy|aaaa|jjjj)([/.-])(mm)|(?:dd?[ /-])?(?:mmmm?|mon)[ /-](?:dd?, )?yyyy)\b)";

// "MMM YYYY", "DD-MON-YYYY": the month by its name.
bool namesMonth(std::string_view shape) {
  static const Pattern name(R"((?i)mmm|\bmon\b)");
  return name.matches(shape);
}
std::string withNamedMonth(std::string_view shape, const Date& date) {
  static const Pattern part(R"((?i)yyyy|mmmm?|mon|dd?)");
  return part.replaceAll(shape, [&](const Match& match) {
    const char kind = text::lower(match[0])[0];
    if (kind == 'y') return fmt::format("{:04}", date.Year);
    // The count of letters sets the width: the 4th is "4" for D and "04" for DD.
    if (kind == 'd') return fmt::format("{:0{}}", date.Day, match[0].size());
    return text::monthName(date.Month).substr(0, match[0].size() == 3 ? 3 : std::string::npos);
  });
}

// The parts of a shape in their order, and the sign between them.
struct Shape {
  // Views into the text given to shapeOf, which must outlive them.
  std::vector<std::string_view> Parts;
  std::string_view Sign;
};
std::optional<Shape> shapeOf(std::string_view text) {
  static const Pattern pattern(shapes);
  const auto found = pattern.find(text);
  // Forms with a named month match the last alternative, which has no groups to split. They are
  // handled by withNamedMonth.
  if (!found || namesMonth((*found)[0])) return std::nullopt;
  // Only the first sign is kept, and Written puts it between all parts.
  if (found->has(1)) return Shape{{(*found)[1], (*found)[3], (*found)[4]}, (*found)[2]};
  if (found->has(5)) return Shape{{(*found)[5], (*found)[7]}, (*found)[6]};
  return Shape{{(*found)[8], (*found)[10]}, (*found)[9]};
}

// 'y', 'm' or 'd'.
char partOf(std::string_view name) {
  const char first = text::lower(name)[0];
  // Length decides before the letter: "jjjj" is a year and "jj" a day, while "yy" and "aa" are
  // known by their first letter.
  return name.size() == 4 || first == 'y' || first == 'a' ? 'y' : first == 'm' ? 'm' : 'd';
}

// "mm/yyyy" of "month/year", and "yyyy-mm" of "ÅÅÅÅ-MM", "RRRR-MM" and the like.
std::string withoutWords(std::string_view text) {
  static const Pattern name(fmt::format("(?i){}", words::partsOfDates)),
      shape(fmt::format(
          R"((?i)(?:^|\P{{L}})(?:{0}|dd|mm|aaaa)[/.-](?:(?:{0}|dd|mm)[/.-])?(?:{0}|dd|mm|aaaa)(?:$|\P{{L}}))",
          words::partsOfDates));
  // Only names joined by a sign are replaced: "month/year" becomes "mm/yyyy", but "month and year"
  // stays. The inner pass sees just the matched piece, so the same words elsewhere in the text are
  // kept.
  return shape.replaceAll(text, [](const Match& found) {
    return name.replaceAll(found[0], [](const Match& one) { return one.has(1) ? "mm" : one.has(2) ? "yyyy" : "dd"; });
  });
}

// "MM/YYYY" of "For example, 03/2019", and of the same alone in the field.
std::string shapeOfExample(std::string_view text, bool alone) {
  static const Pattern day(R"(\b(\d{2})([/.-])(?:(\d{2})[/.-])?((?:19|20)\d\d)\b)");
  const auto found = day.find(text);
  if (!found || (!alone && !matches<words::forExample>(text))) return {};
  if (!found->has(3)) return fmt::format("MM{}YYYY", (*found)[2]);
  // A number above 12 can't be a month: 31/03 shows the day first, 03/31 the month. 03/04 leaves
  // it open and 13/14 fits neither, so both give no form.
  const bool dayFirst = numberOf((*found)[1]) > 12, monthFirst = numberOf((*found)[3]) > 12;
  if (dayFirst == monthFirst) return {};
  return fmt::format("{1}{0}{2}{0}YYYY", (*found)[2], dayFirst ? "DD" : "MM", dayFirst ? "MM" : "DD");
}

}  // namespace

std::string DateShapeIn(std::string_view placeholder, std::string_view label, std::string_view help) {
  // "DD slash MM slash YYYY", for those who hear it, and "DD / MM / YYYY".
  static const Pattern pattern(shapes), spoken(R"((?i)\b(dd|mm|tt|jj|yyyy|aaaa|jjjj) ?(slash|dot|dash|[/.]) )");
  // Letters win over example dates: all three texts are searched for a form before any example is
  // looked at.
  for (const std::string_view text : {placeholder, label, help}) {
    // A spoken sign is replaced together with the blanks around it, so that "DD slash MM slash
    // YYYY" becomes "DD/MM/YYYY" and the pattern can match it.
    const std::string written = spoken.replaceAll(withoutWords(text), [](const Match& match) {
      const std::string sign = text::lower(match[2]);
      return fmt::format("{}{}", match[1], sign == "slash" ? "/" : sign == "dot" ? "." : sign == "dash" ? "-" : sign);
    });
    static const Pattern clock(R"((?i)^[ ,T]+hh?:mm(?: (?:aa?|tt|am/pm)\b)?)");
    if (const auto found = pattern.find(written)) {
      // A time counts only directly behind the date. It stays in the form with the blanks before
      // it, where clockIn finds it again.
      const auto behind = clock.find(std::string_view(written).substr(found->end));
      return fmt::format("{}{}", (*found)[0], behind ? (*behind)[0] : "");
    }
  }
  // A date in the placeholder counts as an example by itself; one in the help needs words that say
  // so. The label isn't searched for any.
  for (const std::string_view text : {placeholder, help})
    if (std::string shape = shapeOfExample(text, text == placeholder); !shape.empty()) return shape;
  return {};
}

bool WantsDate(std::string_view objection) {
  // The objection goes in as help, so a mere date in it isn't taken for a form.
  return matches<words::objectsToADate>(objection) || !DateShapeIn("", "", objection).empty();
}

bool AsksForDay(std::string_view question) { return matches<words::asksForADay>(judge::Normalize(question)); }

bool NamesDay(std::string_view shape) {
  if (const auto clock = clockIn(shape)) return NamesDay((*clock)[1]);
  // With the time cut off above, the letter d can only be the day's: "D MMMM YYYY" has it, "MMM
  // YYYY" doesn't.
  if (namesMonth(shape)) return text::contains(text::lower(shape), "d");
  const auto form = shapeOf(shape);
  return form && form->Parts.size() > 2;
}

std::string Date::Written(std::string_view shape) const {
  // March 2021 can fill "MM/YYYY" but not "DD/MM/YYYY", where the day would have to be invented.
  if (Month == 0 || (Day == 0 && NamesDay(shape))) return {};
  if (const auto clock = clockIn(shape)) {
    const std::string day = Written((*clock)[1]);
    return day.empty() ? day : day + std::string((*clock)[2]) + clockWritten((*clock)[3], At.value_or(0));
  }
  if (namesMonth(shape)) return withNamedMonth(shape, *this);
  const auto form = shapeOf(shape);
  if (!form) return {};
  std::vector<std::string> parts;
  for (const std::string_view name : form->Parts) {
    const char kind = partOf(name);
    const int number = kind == 'y' ? Year : kind == 'd' ? Day : Month;
    // Under "yy" 2021 becomes 2021 % 100 = 21. Days and months are below 100, so the remainder
    // leaves them as they are.
    parts.push_back(name.size() == 4 ? fmt::format("{:04}", number) : fmt::format("{:02}", number % 100));
  }
  return text::join(parts, form->Sign);
}

std::optional<Date> ReadWritten(std::string_view shape, std::string_view written) {
  if (const auto clock = clockIn(shape)) {
    // A form with a time needs one in the text too, or nothing is read.
    const auto told = clockBehind(written);
    auto date = told ? ReadWritten((*clock)[1], told->first) : std::nullopt;
    if (date) date->At = told->second;
    return date;
  }
  if (namesMonth(shape)) return ReadDate(written, Time());
  static const Pattern numbers(R"(^\s*\d{1,4}([/.-]\d{1,4}){1,2}\s*$)"), number(R"(\d+)");
  const auto form = shapeOf(shape);
  const std::vector<Match> found = numbers.matches(written) ? number.findAll(written) : std::vector<Match>();
  if (!form || found.size() != form->Parts.size()) return std::nullopt;
  Date date;
  for (size_t i = 0; i < found.size(); ++i) {
    const std::string_view name = form->Parts[i], digits = found[i][0];
    // A name of four letters wants more than two digits and the others at most two, so
    // "2027-02-01" fails against "MM/DD/YYYY" at its first part.
    if ((digits.size() > 2) != (name.size() == 4)) return std::nullopt;
    const char kind = partOf(name);
    (kind == 'y' ? date.Year : kind == 'm' ? date.Month : date.Day) = numberOf(digits);
  }
  // 69 becomes 2069 and 70 becomes 1970. This limit is fixed, while the one in ReadDate moves with
  // the current year.
  if (date.Year < 100) date.Year += date.Year < 70 ? 2000 : 1900;
  return dateOf(date.Year, date.Month, date.Day);
}

std::optional<Date> ReadPlain(std::string_view text) {
  const auto date = ReadDate(text, Time());
  // Accepted only if writing it again gives the same text: "2021-3-5" is a date, but Plain writes
  // "2021-03-05".
  return date && date->Plain() == text ? date : std::nullopt;
}

std::optional<Date> ReadDate(std::string_view written, const Time& now, bool dayFirst) {
  const std::string text(text::trim(written));
  if (text::equalFold(text, "today")) {
    const auto today = now.local().civil();
    return Date{today.year, today.month, today.day};
  }
  static const Pattern iso(R"(^(\d{4})(?:[-/.](\d{1,2})(?:[-/.](\d{1,2}))?)?$)");
  static const Pattern slashes(R"(^(?:(\d{1,2})[/.-])?(\d{1,2})[/.-](\d{4})$)");
  static const Pattern shortYear(R"(^(\d{1,2}[/.]\d{1,2}[/.])(\d{2})$)");
  static const Pattern monthFirst(R"(^(\pL+\.?)(?: (\d{1,2})(?:st|nd|rd|th)?,?| (?:de|del))?[ /-](\d{4})$)");
  static const Pattern named(R"(^(\d{1,2})(?:º|er|st|nd|rd|th|\.)?(?: de| of)?[ /-](\pL+\.?)(?: del?)?[ /-](\d{4})$)");
  static const Pattern week(R"(^(\d{4})-W(\d{2})$)");
  if (const auto found = week.find(text)) return dayOfWeek(numberOf((*found)[1]), numberOf((*found)[2]));
  if (const auto found = iso.find(text)) {
    if (!found->has(2)) return Date{numberOf((*found)[1])};
    // A day written as 00 counts as the first, since 0 would turn the date into a month alone.
    return dateOf(numberOf((*found)[1]), numberOf((*found)[2]), found->has(3) ? std::max(1, numberOf((*found)[3])) : 0);
  }
  if (const auto found = shortYear.find(text)) {  // few dates of an application lie ten years ahead
    // Seen from 2026, 36 stays 2036 and 37 becomes 1937. The text then goes round again with four
    // digits, so the order of day and month is settled in one place below.
    const int year = 2000 + numberOf((*found)[2]);
    return ReadDate(fmt::format("{}{}", (*found)[1], year > now.local().civil().year + 10 ? year - 100 : year), now,
                    dayFirst);
  }
  if (const auto found = slashes.find(text)) {
    dayFirst = dayFirst || text::contains(text, ".");  // only who writes the day first writes points
    const int year = numberOf((*found)[3]), second = numberOf((*found)[2]);
    if (!found->has(1)) return dateOf(year, second, 0);
    const int first = numberOf((*found)[1]);
    // dateOf takes a day of 0 as not said, so "3/0/2021" would otherwise pass for March 2021.
    if (first == 0 || second == 0) return std::nullopt;
    // Both orders are tried, and the preferred one wins if such a day exists: 3/14/2021 is 14
    // March even with the day first, as there is no month 14.
    const auto asDayFirst = dateOf(year, second, first), asMonthFirst = dateOf(year, first, second);
    return dayFirst ? (asDayFirst ? asDayFirst : asMonthFirst) : (asMonthFirst ? asMonthFirst : asDayFirst);
  }
  if (const auto found = monthFirst.find(text))
    return dateOf(numberOf((*found)[3]), text::monthNamed((*found)[1]), numberOf((*found)[2]));
  if (const auto found = named.find(text))
    return dateOf(numberOf((*found)[3]), text::monthNamed((*found)[2]), numberOf((*found)[1]));
  static const Pattern behindWord(R"(^(\pL+(?:-feira)?)[,.]* (.*\d.*)$)");
  // Only a weekday is dropped, and what follows must name a full day; otherwise the text goes on
  // to the next step.
  if (const auto found = behindWord.find(text); found && isWeekday(judge::Normalize((*found)[1])))
    if (const auto day = ReadDate((*found)[2], now, dayFirst); day && day->Day > 0) return day;
  // Tried last, so that only what no date pattern took is split. The day must be complete and
  // without a time of its own: "January 2027, 17:30" gives nothing.
  if (const auto told = clockBehind(text))
    if (auto day = ReadDate(told->first, now, dayFirst); day && day->Day > 0 && !day->At) {
      day->At = told->second;
      return day;
    }
  return std::nullopt;
}

}  // namespace quillon::answers
