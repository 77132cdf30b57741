#include <algorithm>
#include <optional>

#include "answers/amounts.h"
#include "answers/facts_internal.h"
#include "answers/manner_internal.h"
#include "answers/numbers_internal.h"
#include "answers/options_internal.h"
#include "answers/other_tongues_internal.h"
#include "answers/reading_internal.h"
#include "answers/subjects_internal.h"
#include "answers/wording.h"
#include "answers/words/wanted_work_internal.h"
#include "base/phrases.h"
#include "base/text.h"

// Which work he looks for: how much of it, for how long, and at which times.
namespace quillon::answers {
namespace {

// Kinds of work by how much of it and for how long; two of one row exclude each other.
constexpr uint32_t amounts = 3, spans = 28;
uint32_t kindsOfWork(std::string_view text) {
  static const Phrases kinds{
      {1, {"full time", "fulltime", "tempo integral", "integral", "tiempo completo", "jornada completa", "completa"}},
      {2, {"part time", "parttime", "meio periodo", "tempo parcial", "parcial", "medio tiempo", "media jornada"}},
      {4, {"regular", "permanent", "efetivo", "indefinido", "unlimited", "clt"}},
      {8, {"temporary", "temp", "fixed term", "temporario", "temporal", "contract"}},
      {16, {"seasonal", "sazonal", "temporada"}}};
  return kinds.in(Normalize(inEnglish(text)));
}

// "80 %", "80-100 %", "0,8 fte", "32 Stunden": which part of a full week of forty hours. `inHours`: the question says
// so.
std::optional<Range> partOfWeek(std::string_view text, bool inHours) {
  static const Phrases hours{"h", "hour", "hours"}, percents{"percent", "percentage"};
  const std::string normal = Normalize(inEnglish(text));
  auto part = rangeOf(text);
  if (!part || part->low <= 0) return std::nullopt;
  const bool percent = text::contains(text, "%") || percents.in(normal) || (!inHours && part->low > 48);
  const double whole = percent ? 100 : part->low <= 1 ? 1 : inHours || hours.in(normal) ? 40 : 0;
  if (whole == 0) return std::nullopt;
  part->low /= whole, part->high /= whole;
  return part;
}

// What he has said to such questions: one may have asked for the amount, another for the span.
struct WantedWork {
  uint32_t kinds = 0;
  std::optional<double> part;  // of a full week
};
bool asksForHours(std::string_view question) {
  static const Phrases hours{"hours"};
  return hours.in(Normalize(inEnglish(question))) != 0;
}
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

// Those options that say nothing but what he wants.
std::string optionsWithin(const Control& control, auto&& wanted) {
  std::vector<std::string> held;
  for (const Option& option : control.Options)
    if (wanted(option.Label)) held.push_back(option.Label);
  return control.Multiple || held.size() == 1 ? text::join(held, ", ") : "";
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
    return optionsWithin(asked.control, [&](std::string_view option) {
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
  static const Phrases times{
      {anyTime,
       {"any", "all shifts", "any shift", "open availability", "cualquier", "cualquiera", "qualquer", "todos",
        "me da igual", "tanto faz", "indistinto", "indiferente", "flexible"}},
      {2,
       {"day", "days", "morning", "mornings", "manha", "matutino", "manana", "mananas", "diurno", "first shift",
        "1st shift"}},
      {4, {"afternoon", "afternoons", "tarde", "tardes", "vespertino"}},
      {8, {"evening", "evenings", "second shift", "2nd shift"}},
      {16,
       {"night", "nights", "overnight", "noite", "noites", "noturno", "noche", "noches", "nocturno", "third shift",
        "3rd shift"}},
      {32,
       {"weekend", "weekends", "fim de semana", "fins de semana", "finais de semana", "fin de semana",
        "fines de semana"}},
      {64, {"holidays", "feriados", "festivos"}},
      {128, {"rotating", "rotation", "rotativo", "rotativos", "rotativa"}},
      {256, {"on call", "standby", "plantao", "plantoes", "guardia", "guardias"}}};
  return times.in(Normalize(inEnglish(text)));
}

// "Day; Evening; Night; Weekends" for who works "on days and weekends".
std::string shiftsWanted(const Asked& asked) {
  static const Phrases shifts = phrasesOf(words::shiftsWanted.needs);
  const auto& answers = asked.profile().Answers;
  const auto said = std::ranges::find_if(answers, [](const profile::Answer& one) {
    return shifts.in(Normalize(inEnglish(one.Question))) && timesNamed(one.Text) &&
           PolarityOf(Normalize(one.Text)) == Polarity::None;
  });
  const std::string told = said == answers.end() ? "" : said->Text;
  constexpr uint32_t nights = 16;
  // "Are you willing to work shifts?" "Yes, nights too": then he works all of them.
  const bool all = std::ranges::any_of(answers, [](const profile::Answer& one) {
    return shifts.in(Normalize(inEnglish(one.Question))) && AnswerPolarity(one.Text) == Polarity::Yes &&
           (timesNamed(one.Text) & nights) && !negates(one.Text, tongueOf(one.Text, ""));
  });
  const uint32_t wanted = told.empty() && all ? anyTime : timesNamed(told);
  // "Nights only; Days and evenings; All", of who won't work at night
  if (!wanted && asked.candidate().saved.hours.works("nights", Tongue::English) == false && !asked.control.Multiple)
    return optionsWithin(asked.control, [&](std::string_view option) {
      const uint32_t times = timesNamed(option);
      return times && !(times & (nights | anyTime));
    });
  if (!wanted) return "";
  if (asked.control.Options.empty()) return typesText(asked.control) ? told : "";
  const auto isAny = [](const Option& option) { return (timesNamed(option.Label) & anyTime) != 0; };
  const bool offered = std::ranges::any_of(asked.control.Options, isAny);
  return optionsWithin(asked.control, [&](std::string_view option) {
    const uint32_t times = timesNamed(option);
    return (wanted & anyTime) ? times && (!offered || (times & anyTime)) : times && (times & wanted) == times;
  });
}

}  // namespace

std::vector<Subject> wantedWorkSubjects() {
  return {
      {.intent = FactJobKind,
       .traits = trait::reworded,
       .also = shared::job | shared::willing,
       .words = words::jobKind,
       .value = hoursWanted,
       .tell = jobKind},
      {.intent = FactShifts,
       .traits = trait::reworded,
       .also = shared::job | shared::willing,
       .words = words::shiftsWanted,
       .tell = shiftsWanted},
  };
}

}  // namespace quillon::answers
