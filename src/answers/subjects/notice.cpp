#include <algorithm>
#include <cmath>

#include "answers/facts_internal.h"
#include "answers/hours_internal.h"
#include "answers/intents.h"
#include "answers/learn_internal.h"
#include "answers/named_jobs_internal.h"
#include "answers/numbers_internal.h"
#include "answers/options_internal.h"
#include "answers/other_tongues_internal.h"
#include "answers/phrases_internal.h"
#include "answers/reading_internal.h"
#include "answers/stances_internal.h"
#include "answers/subjects_internal.h"
#include "answers/words/history_internal.h"
#include "answers/words/notice_internal.h"
#include "answers/words/shared_internal.h"
#include "base/written.h"

// When he could begin.
namespace quillon::answers {
namespace {

struct Days {
  double low, high;
  uint32_t unit;  // in which they were given
};
// "2 weeks" and "15 days", "30 days" and "1 month" are the same to everybody.
bool alike(double a, double b) { return a == b || std::abs(a - b) <= std::max(a, b) / 10; }

std::optional<Days> daysIn(std::string_view text);
// One time in two units: "4 weeks / 1 month", "up to 1 month (30 days)".
std::optional<Days> sameTwice(std::string_view text) {
  static const Pattern apart(R"((?i)^([^/(=]+?)\s*(?:[/(=]| or | ou | o )\s*([^/(=]+)$)");
  const auto parts = apart.find(text);
  const auto one = parts ? daysIn((*parts)[1]) : std::nullopt, other = parts ? daysIn((*parts)[2]) : std::nullopt;
  if (!one || !other) return std::nullopt;
  const bool low = alike(one->low, other->low), high = alike(one->high, other->high);
  if (low && high) return Days{std::min(one->low, other->low), std::max(one->high, other->high), 0};
  return (low || high) && other->low == other->high ? one : std::nullopt;
}

// How long a text says that it takes: "2 weeks", "up to 30 days", "immediately".
std::optional<Days> daysIn(std::string_view text) {
  // "Within a month" is within one.
  if (const std::string counted = replaced<words::oneWeekOrMonth>(
          text, [](const Match& match) { return fmt::format("{}1 {}", match[1], match[2]); });
      counted != text)
    return daysIn(counted);
  static const Pattern either(R"(\b(\d+) (?:or|o|ou|oder|of) (\d+)\b)");
  if (either.matches(text))
    return daysIn(
        either.replaceAll(text, [](const Match& match) { return fmt::format("{} to {}", match[1], match[2]); }));
  static const Pattern couple(R"((?i)\b(?:a )?couple of\b)"), fortnight(R"((?i)\b(?:a )?fortnight\b)"),
      whole(R"((?i)\b(?:calendar|full) (days?|weeks?|months?)\b)");
  if (const std::string counted = whole.replaceAll(fortnight.replaceAll(couple.replaceAll(text, "2"), "2 weeks"),
                                                   [](const Match& match) { return std::string(match[1]); });
      counted != text)
    return daysIn(counted);
  const std::string normal = Normalize(text);
  static const Phrases soon{
      {1, phrasesIn(words::untilTomorrow)}, {6, phrasesIn(words::thisWeek)}, {7, phrasesIn(words::nextWeek)}};
  if (const uint32_t days = soon.in(normal)) return Days{0, double(days), 1};
  const uint32_t unit = unitOf(normal);
  if (mentions<words::atOnce>(normal) && !unit) return Days{0, 0, 0};
  // "2 weeks to 1 month"
  static const Pattern mixed(R"((?i)^\W*(?:between |entre |de )?(\d+ \p{L}+) (?:to|and|a|e|y|-) (\d+ \p{L}+)\W*$)");
  if (const auto ends = unit & (unit - 1) ? mixed.find(text) : std::nullopt) {
    const auto from = daysIn((*ends)[1]), to = daysIn((*ends)[2]);
    return from && to ? std::optional(Days{from->low, to->high, 0}) : std::nullopt;
  }
  if (unit & (unit - 1)) return sameTwice(text);
  auto range = rangeOf(text);
  if (!range || !unit) return std::nullopt;
  if (range->low == range->high && mentions<words::atMost>(normal)) range->low = 0;
  range->low = std::max(range->low, 0.0);  // "2 weeks or less"
  const double days = unit == 1 ? 1 : unit == 2 ? 7 : unit == 4 ? 30 : 365;
  return Days{range->low * days, range->high * days, unit};
}

// The time that a question names: "Start in 14 days? We mean two weeks after the offer."
std::optional<Days> limitIn(std::string_view said) {
  // "If we made you an offer today, could you start in two weeks?"
  static const Pattern today("(?i)" + patternOf(words::beginningAtOnce));
  const std::string later = today.replaceAll(said, " "),
                    question = unitOf(Normalize(later)) ? later : std::string(said);
  if (const auto whole = daysIn(question)) return whole;
  for (const std::string_view sentence : text::splitWhere(question, [](char32_t c) { return c == U'?' || c == U'.'; }))
    if (const auto days = daysIn(sentence)) return days;
  return std::nullopt;
}

int chooseNotice(std::string_view value, const OptionTexts& options, std::string_view question) {
  const auto wanted = daysIn(value);
  if (!wanted || wanted->low != wanted->high) return chooseExactly(IntentNoticePeriod, value, options, question);
  if (chooseSide(true, options) >= 0) {
    // "Could you start within 30 days?"
    const std::string normal = Normalize(question);
    if (mentions<words::givesNotice>(normal) && !mentions<words::starting>(normal) && !unitOf(normal) &&
        wanted->low > 0)
      return chooseSide(true, options);
    // "Before two months are over"
    const auto within = mentions<words::withoutNotice>(normal) ? Days{0, 0, 0} : limitIn(question);
    if (!within || within->unit == 8) return -1;  // "We pay €70,000 a year. Would you join us?"
    // "Is your notice period longer than 2 weeks?"
    if (mentions<words::longerThan>(normal) && !mentions<words::isOver>(normal)) {
      const double least = std::isfinite(within->low) && within->low > 0 ? within->low : within->high;
      const bool exactly = least == within->high;  // "at least 30 days"
      if (!mentions<words::takesTime>(normal) || !std::isfinite(least)) return -1;
      return chooseSide(
          wanted->low > least || (exactly && mentions<words::atLeast>(normal) && alike(wanted->low, least)), options);
    }
    // "Is your notice period two weeks?"
    if (mentions<words::notice>(normal) && !mentions<words::starting>(normal) && !mentions<words::enoughTime>(normal))
      return -1;
    return chooseSide((wanted->low <= within->high) != bool(mentions<words::tooEarly>(normal)), options);
  }
  int found = -1;
  double off = 0, width = 0;
  for (size_t i = 0; i < options.size(); ++i) {
    const auto days = daysIn(options[i]);
    if (!days) continue;
    const double distance = std::abs(days->low - wanted->low);
    if (days->low == days->high ? (days->unit == wanted->unit ? distance > 0.1 : !alike(days->low, wanted->low))
                                : wanted->low < days->low || wanted->low > days->high)
      continue;
    const double span = days->high - days->low, miss = days->low == days->high ? distance : 0;
    if (found >= 0 && (span > width || (span == width && miss >= off))) continue;
    found = int(i);
    width = span;
    off = miss;
  }
  return found;
}

// "4" in weeks is "4 weeks". A range, a day or a yes is no notice period.
std::optional<std::string_view> learnNotice(Given& given) {
  std::string notice = given.value;
  static const std::pair<uint32_t, std::string_view> units[]{{1, "days"}, {2, "weeks"}, {4, "months"}};
  if (text::integer(notice))
    for (const auto& [unit, name] : units)
      if (unitOf(Normalize(given.label)) == unit) notice = fmt::format("{} {}", notice, name);
  if (!noticeDays(notice)) return std::nullopt;
  given.profile.Preferences.NoticePeriod = notice;
  return LearnedProfile;
}

// The last day on which a question would have him begin: "by 1 March", "no dia 15 de janeiro", "in February". Empty
// where it names none that lies ahead.
std::string dayNamed(std::string_view question, const Time& now, Tongue tongue) {
  static const Pattern dayFirst(
      R"((?i)\b(\d{1,2})(?:st|nd|rd|th|er|º|\.)?(?: de| of)? (\p{L}{3,})\b\.?(?:,? (?:de |del |of )?(20\d\d)\b)?)"),
      monthFirst(R"((?i)\b(\p{L}{3,})\.? (\d{1,2})(?:st|nd|rd|th)?\b(?:,? (20\d\d)\b)?)"),
      month(R"((?i)\b(?:in|em|en|im|by) (\p{L}{3,})\b(?: (?:de |del )?(20\d\d)\b)?)"),
      numbers(R"(\b(\d{1,2})[./](\d{1,2})[./](20\d\d)\b)");
  const std::string today = now.utc().rfc3339().substr(0, 10);
  const auto ahead = [&](int month, int64_t day, std::string_view year) {
    const int64_t own = *text::integer(today.substr(0, 4));
    std::string date = fmt::format("{:04}-{:02}-{:02}", text::integer(year).value_or(own), month, day);
    if (year.empty() && date < today) date = fmt::format("{:04}{}", own + 1, date.substr(4));
    return month > 0 && month <= 12 && day <= 31 && date >= today ? date : "";
  };
  if (const auto found = numbers.find(question)) {
    const int64_t first = *text::integer((*found)[1]), second = *text::integer((*found)[2]);
    const bool dayIsFirst = first > 12 || (second <= 12 && tongue != Tongue::English);
    if (!dayIsFirst && second <= 12 && first != second) return "";  // either may be the month
    return ahead(int(dayIsFirst ? second : first), dayIsFirst ? first : second, (*found)[3]);
  }
  for (const Match& found : dayFirst.findAll(question))
    if (const int named = text::monthNamed(found[2])) return ahead(named, *text::integer(found[1]), found[3]);
  for (const Match& found : monthFirst.findAll(question))
    if (const int named = text::monthNamed(found[1])) return ahead(named, *text::integer(found[2]), found[3]);
  for (const Match& found : month.findAll(question))
    if (const int named = text::monthNamed(found[1])) return ahead(named, 28, found[2]);
  return "";
}

// "Would you be able to join us by 1 March?"
Value startsBy(const Asked& asked, const Value& notice) {
  const OptionTexts options = Labels(asked.control.Options);
  if (choosePolarity(Polarity::Yes, options) < 0 || choosePolarity(Polarity::No, options) < 0) return {};
  const Time& now = asked.candidate().now;
  std::string day = dayNamed(asked.question, now, asked.tongue);
  // "We start on 1 March. Does that suit you?" But "if you hand it in next week" moves all of it.
  static const Pattern moved(R"((?i)\b(?:if|se|si|wenn|falls)\b)"), points(R"((?i)\b(?:it|that|then|this)\b)");
  if (day.empty() && (asked.said().points || points.matches(asked.question)) && !moved.matches(asked.question))
    day = dayNamed(asked.beside, now, asked.tongue);
  const std::string first = DayAfterNotice(notice.Text, now);
  return day.empty() || first.empty() ? Value() : answer(first <= day ? "Yes" : "No", notice.Source);
}

// "Current position: start", "Start date (present job)"
bool asksForStartOfJob(std::string_view label) {
  static const Phrases start = phrasesOf(together({words::entryStart.needs, words::entryStart.around}));
  const auto named = jobNamedIn(label);
  return named && marksOfAll(start, named->rest) != 0;
}

// A start that lies behind him is that of his present job. Alone, "Start date" may be that of any job.
Value noticePeriod(const Asked& asked) {
  // Nobody writes a month alone for a day to come. And "(cargo atual)" says of which job it is.
  if (isOneOf<words::startDateAlone>(Normalize(asked.all)) ||
      (mentions<words::startDate>(Normalize(asked.all)) && matches<words::monthOfAnotherJob>(asked.all)) ||
      matches<words::monthOfAnotherJob>(asked.control.Placeholder) || asksForStartOfJob(asked.all) ||
      read(FactJobStart, asked.said(), asked.known.job.Company, asked.tongue).whole)
    return {};
  const SavedAnswers& saved = asked.candidate().saved;
  const bool notice = asksForNotice(asked.question);
  if (!notice && asked.control.Options.empty() && !saved.startDay.empty() && !saved.under("notice_period"))
    return answer(&saved.startDay);
  Value value = asked.known.general(IntentNoticePeriod);
  // The day that he once named for his start is no notice period, and none of several.
  const bool offersPeriods = std::ranges::any_of(
      asked.control.Options, [](const Option& one) { return noticeDays(one.Label).value_or(0) > 0; });
  if (value && !noticeDays(value.Text) && (notice || offersPeriods))
    value = answer(asked.profile().Preferences.NoticePeriod, fromProfile);
  if (Value then = startsBy(asked, value)) return then;
  return value;
}

}  // namespace

bool asksForNotice(std::string_view question) {
  const std::string normal = Normalize(question);
  return mentions<words::notice>(normal) && !mentions<words::starting>(normal);
}

// The days that an answer means, when it means one number of them.
static std::optional<Days> noticeIn(std::string_view answer) {
  static const Pattern polish(R"((?i)(\d) dni\b)");  // alone it is a Spanish identity card
  const auto days =
      daysIn(inEnglish(polish.replaceAll(answer, [](const Match& day) { return fmt::format("{} days", day[1]); })));
  return days && days->low == days->high ? days : std::nullopt;
}

std::optional<int> noticeDays(std::string_view answer) {
  const auto notice = noticeIn(answer);
  return notice ? std::optional(int(notice->low)) : std::nullopt;
}

std::string afterNotice(std::string_view answer, const Time& now) {
  const auto span = noticeIn(answer);
  if (!span) return "";
  const int months = span->unit == 4 ? int(span->low / 30) : 0, days = int(span->low) - months * 30;
  const Time::Civil today = now.utc().civil();
  // A month from the 31st of January is over with February.
  const Time free = std::min(Time::fromCivil(today.year, today.month + months, today.day),
                             Time::fromCivil(today.year, today.month + months + 1, 1));
  return (free + Duration(24h) * days).rfc3339().substr(0, 10);
}

bool offersStart(const Control& control) {
  return control.Options.empty() || std::ranges::any_of(control.Options, [](const Option& option) {
           const std::string english = inEnglish(option.Label);
           return daysIn(english) || PolarityOf(Normalize(english)) != Polarity::None ||
                  (text::digitsOf(english).size() > 3 && !hoursNamed(english));
         });
}

std::vector<Subject> noticeSubjects() {
  return {
      {.intent = IntentNoticePeriod,
       .key = "notice_period",
       .words = words::noticePeriod,
       .value = noticePeriod,
       .choose = chooseNotice,
       .learn = learnNotice},
  };
}

}  // namespace quillon::answers
