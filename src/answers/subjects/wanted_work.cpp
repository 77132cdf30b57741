#include <algorithm>
#include <optional>

#include "answers/facts_internal.h"
#include "answers/manner_internal.h"
#include "answers/numbers_internal.h"
#include "answers/options_internal.h"
#include "answers/other_tongues_internal.h"
#include "answers/phrases_internal.h"
#include "answers/ranks_internal.h"
#include "answers/reading_internal.h"
#include "answers/subjects_internal.h"
#include "answers/words/wanted_work_internal.h"

// Which work he looks for: how much of it, for how long, and at which times.
namespace quillon::answers {
namespace {

// Kinds of work by how much of it and for how long; two of one row exclude each other.
constexpr uint32_t amounts = 3, spans = 28;
uint32_t kindsOfWork(std::string_view text) {
  static const Phrases kinds{{1, phrasesIn(words::fullTime)},
                             {2, phrasesIn(words::partTime)},
                             {4, phrasesIn(words::forGood)},
                             {8, phrasesIn(words::forSomeTime)},
                             {16, phrasesIn(words::forASeason)}};
  return kinds.in(Normalize(inEnglish(text)));
}

// "80 %", "80-100 %", "0,8 fte", "32 Stunden": which part of a full week of forty hours. `inHours`: the question says
// so.
std::optional<Range> partOfWeek(std::string_view text, bool inHours) {
  const std::string normal = Normalize(inEnglish(text));
  auto part = rangeOf(text);
  if (!part || part->low <= 0) return std::nullopt;
  const bool percent = text::contains(text, "%") || mentions<words::inPercent>(normal) || (!inHours && part->low > 48);
  const double whole = percent ? 100 : part->low <= 1 ? 1 : inHours || mentions<words::inHours>(normal) ? 40 : 0;
  if (whole == 0) return std::nullopt;
  part->low /= whole, part->high /= whole;
  return part;
}

// What he has said to such questions: one may have asked for the amount, another for the span.
struct WantedWork {
  uint32_t kinds = 0;
  std::optional<double> part;  // of a full week
};
bool asksForHours(std::string_view question) { return HasPhrase(Normalize(inEnglish(question)), "hours") != 0; }
WantedWork wantedWork(const Asked& asked) {
  WantedWork wanted;
  for (const profile::Answer& said : asked.profile().Answers) {
    const uint32_t kinds = kindsOfWork(said.Text);
    const auto part = kinds ? std::nullopt : partOfWeek(said.Text, asksForHours(said.Question));
    if (!(kinds || part) ||
        soleSubject(said.Question, "", tongueOf(said.Question, asked.candidate().homeCountry)).intent != FactJobKind)
      continue;
    wanted.kinds |= kinds;
    if (part && part->low == part->high) wanted.part = part->low;
  }
  // In some countries a full week has 36 hours.
  if (wanted.part && !(wanted.kinds & amounts)) wanted.kinds |= *wanted.part >= 0.9 ? 1 : 2;
  return wanted;
}

// "100 %; 80 %; 50 %", "24-32 uur; 32-40 uur": the only one that holds what he wants, the narrower before the wider.
std::string partWanted(const Asked& asked, double wanted) {
  const bool hours = asksForHours(asked.question);
  const auto holds = [&](const std::string& option, bool exactly) {
    const auto part = partOfWeek(option, hours);
    constexpr double near = 0.001;
    return part && part->low <= wanted + near && part->high >= wanted - near &&
           (!exactly || part->high - part->low < near);
  };
  for (const bool exactly : {true, false})
    if (std::string only = onlyOption(
            asked.control, [&](const std::string&, const std::string& option) { return holds(option, exactly); });
        !only.empty())
      return only;
  return "";
}

// "Full-time; Part-time", "Regular; Temporary; Seasonal", or a yes to "Are you looking for full-time work?"
std::string jobKind(const Asked& asked) {
  const auto [wanted, told] = wantedWork(asked);
  const auto part = told || (wanted & amounts) != 1 ? told : std::optional(1.0);  // "Vollzeit" is 100 %
  const uint32_t named = kindsOfWork(asked.question);
  if (part && typesText(asked.control) && !asksForHours(asked.question) && !named)  // "Pensum"
    return asked.control.Type == "number" ? fmt::format("{:.0f}", *part * 100) : fmt::format("{:.0f} %", *part * 100);
  if (!wanted || asked.control.Options.empty()) return "";
  if (std::string own = part ? partWanted(asked, *part) : ""; !own.empty()) return own;
  if (!isYesOrNo(Labels(asked.control.Options)))
    return offered(asked.control, [&](std::string_view option) {
      const uint32_t kinds = kindsOfWork(option);
      return kinds && (kinds & wanted) == kinds;
    });
  const bool decided = (!(named & amounts) || (wanted & amounts)) && (!(named & spans) || (wanted & spans));
  return named && decided ? yesOrNo(asked, FactJobKind, (named & wanted) == named) : "";
}

// Who wants to work "80 %" wants 32 hours, where a full week has forty: so many that he looks at it once.
Value hoursWanted(const Asked& asked) {
  const auto part = typesText(asked.control) && asksForHours(asked.question) ? wantedWork(asked).part : std::nullopt;
  return part ? answer(fmt::format("{:.0f}", *part * 40), fromDefaults) : Value();
}

// The times that a text names; those of `anyTime` stand for all.
constexpr uint32_t anyTime = 1;
uint32_t timesNamed(std::string_view text) {
  static const Phrases times{{anyTime, phrasesIn(words::atAnyTime)}, {2, phrasesIn(words::byDayOrMorning)},
                             {4, phrasesIn(words::afternoons)},      {8, phrasesIn(words::lateShifts)},
                             {16, phrasesIn(words::nightShifts)},    {32, phrasesIn(words::weekendShifts)},
                             {64, phrasesIn(words::holidayShifts)},  {128, phrasesIn(words::rotatingShifts)},
                             {256, phrasesIn(words::standbyShifts)}};
  return times.in(Normalize(inEnglish(text)));
}

// "Day; Evening; Night; Weekends" for who works "on days and weekends".
std::string shiftsWanted(const Asked& asked) {
  static const Phrases shifts = phrasesOf(words::shiftsWanted.needs);
  const auto& answers = asked.profile().Answers;
  // "Earlies and lates, no nights" names two.
  const auto timesIn = [](const profile::Answer& one) { return timesNamed(claimed(one.Text)); };
  const auto said = std::ranges::find_if(answers, [&](const profile::Answer& one) {
    return shifts.in(Normalize(inEnglish(one.Question))) && timesIn(one) &&
           PolarityOf(Normalize(claimed(one.Text))) == Polarity::None;
  });
  const std::string told = said == answers.end() ? "" : said->Text;
  constexpr uint32_t nights = 16;
  // "Are you willing to work shifts?" "Yes, nights too": then he works all of them.
  const bool all = std::ranges::any_of(answers, [](const profile::Answer& one) {
    return shifts.in(Normalize(inEnglish(one.Question))) && AnswerPolarity(one.Text) == Polarity::Yes &&
           (timesNamed(one.Text) & nights) && !negates(one.Text, tongueOf(one.Text, ""));
  });
  const uint32_t wanted = said != answers.end() ? timesIn(*said) : all ? anyTime : 0;
  // "Nights only; Days and evenings; All", of who won't work at night
  if (!wanted && asked.candidate().saved.hours.works("nights", Tongue::English) == false)
    return onlyOption(asked.control, [&](const std::string&, const std::string& option) {
      const uint32_t times = timesNamed(option);
      return times && !(times & (nights | anyTime));
    });
  if (!wanted) return "";
  // "Can you work mornings?" Of the times that he hasn't named nobody knows.
  if (const uint32_t times = timesNamed(asked.question); isYesOrNo(Labels(asked.control.Options)))
    return times && ((wanted & anyTime) || (times & wanted) == times) ? yesOrNo(asked, FactShifts, true) : "";
  if (asked.control.Options.empty()) return typesText(asked.control) ? told : "";
  const auto isAny = [](const Option& option) { return (timesNamed(option.Label) & anyTime) != 0; };
  const bool anyTimes = std::ranges::any_of(asked.control.Options, isAny);
  return offered(asked.control, [&](std::string_view option) {
    const uint32_t times = timesNamed(option);
    return (wanted & anyTime) ? times && (!anyTimes || (times & anyTime)) : times && (times & wanted) == times;
  });
}

}  // namespace

std::vector<Subject> wantedWorkSubjects() {
  return {
      {.intent = FactJobKind,
       .traits = trait::reworded,
       .words = words::jobKind,
       .value = hoursWanted,
       .tell = jobKind},
      {.intent = FactShifts, .traits = trait::reworded, .words = words::shiftsWanted, .tell = shiftsWanted},
  };
}

}  // namespace quillon::answers
