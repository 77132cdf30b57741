#include "service/amounts.h"

#include <algorithm>
#include <map>
#include <vector>

#include "base/pattern.h"
#include "base/text.h"
#include "service/speech.h"

namespace quillon::standins {
namespace {

double numberOf(const Match& match, size_t group) {
  return match.has(group) ? double(text::integer(match[group]).value_or(0)) : 0;
}

// The numbers that a pattern finds as its first group, up to its second one where it names a range.
std::optional<Amount> rangeOf(const Pattern& pattern, const std::string& text, double times = 1) {
  std::optional<Amount> found;
  for (const Match& match : pattern.findAll(text)) {
    const double first = numberOf(match, 1) * times, second = match.groups.size() > 2 ? numberOf(match, 2) * times : 0;
    const Amount one{first, std::max(first, second)};
    found = found ? Amount{std::min(found->Least, one.Least), std::max(found->Most, one.Most)} : one;
  }
  return found;
}

std::optional<Amount> travelIn(const std::string& text) {
  static const Pattern percent(R"( (\d{1,3}) (?:percent )?(?:(?:to|a|e|ou|or) (\d{1,3}) )?percent\b)"),
      weeks(
          R"( (\d) (?:full )?(?:weeks|semanas|week|semana) (?:\pL+ ){0,4}?(?:a|per|por|each|every|ao) (?:month|mes)\b)"),
      days(
          R"( (\d) (?:days|nights|dias|noites|day|night|dia|noite) (?:\pL+ ){0,3}?(?:a|per|por|each|every|na) (?:week|semana)\b)");
  static const Pattern trips(
      R"( (\d) (?:\pL+ )?(?:trips?|viage(?:m|ns)|days?|dias?) (?:a|per|por|ao|each) (?:month|mes)\b)");
  if (const auto share = rangeOf(percent, text)) return share;
  if (const auto share = rangeOf(trips, text, 5)) return share;
  if (const auto share = rangeOf(weeks, text, 25)) return share;
  return rangeOf(days, text, 20);
}

std::optional<Amount> oftenIn(const std::string& text) {
  static const Pattern inSoMany(R"( (\d) (?:\pL+ ){0,5}?(?:in|em|every|out of|a cada|de cada|em cada) (\d{1,2})\b)"),
      inTheMonth(R"( (\d) (?:\pL+ ){0,3}?(?:a|per|por|ao) (?:month|mes)\b)"),
      inTheWeek(R"( (\d) (?:\pL+ ){1,3}?(?:a|per|por) (?:week|semana)\b)"),
      dayOfMonth(
          R"( (?:first|last|primeir[oa]|ultim[oa]) \pL+ (?:of the|of each|of every|do|de cada) (?:month|mes)\b)"),
      cycle(R"( (\d{1,2}) week (?:rotation|rota|cycle|pattern)\b| over (\d{1,2}) weeks\b)"),
      second(R"( (?:every (?:other|second)|alternate|alternating|alternad[oa]s?|\pL+ sim \pL+ nao)\b)"),
      third(R"( every (third|fourth|fifth|sixth) )"), always(R"( permanent (?:\pL+ )?nights?\b| permanently )");
  const auto share = [](double part, double whole) {
    const double value = whole > 0 ? std::min(1.0, part / whole) : 0;
    return Amount{value, value};
  };
  if (always.matches(text)) return share(1, 1);
  if (second.matches(text)) return share(1, 2);
  if (dayOfMonth.matches(text)) return share(1, 4);
  if (const auto match = third.find(text)) {
    constexpr std::string_view names[] = {"third", "fourth", "fifth", "sixth"};
    return share(1, double(std::ranges::find(names, (*match)[1]) - names + 3));
  }
  if (const auto match = inSoMany.find(text); match && numberOf(*match, 1) <= numberOf(*match, 2))
    return share(numberOf(*match, 1), numberOf(*match, 2));
  if (const auto match = cycle.find(text)) return share(1, std::max(numberOf(*match, 1), numberOf(*match, 2)));
  if (const auto match = inTheMonth.find(text)) return share(numberOf(*match, 1), 4);
  if (const auto match = inTheWeek.find(text)) return share(numberOf(*match, 1), 5);
  return {};
}

// "Monday, Wednesday and Thursday on site, Tuesday and Friday from home" names three days: a day belongs to the place
// of its own part of the sentence, or to that of the next part.
int daysNamed(std::string_view sentence) {
  static const Pattern day(
      R"( (?:(mon)days?|(tue)sdays?|(wed)nesdays?|(thu)rsdays?|(fri)days?|(segunda)s?|(terca)s?|(quarta)s?|(quinta)s?|(sexta)s?)\b)"),
      through(R"( (?:feira )?(?:to|through|until|a|ate) )"), end(R"(,|\s(?:and|e)\s+(?:work|trabalh)\pL*)");
  int known = 0, waiting = 0;
  for (const std::string_view part : end.split(sentence)) {
    const Words words(part);
    int here = 0, last = -1;
    size_t after = 0;
    for (const Match& match : day.findAll(words.text())) {
      int which = 0;
      while (!match.has(size_t(which) + 1)) ++which;
      which %= 5;
      const std::string between = words.text().substr(after, match.start - after) + " ";
      const bool range = last >= 0 && which > last && through.matches(between) && between.size() < 16;
      here += range ? which - last : 1;
      last = which;
      after = match.end;
    }
    waiting += here;
    const bool office = words.names("office,offices,on site,onsite,in person,escritorio,presencia*"),
               home = words.names("home,remote,remotely,casa,remoto,home office");
    if (office && !words.names("home office")) known += waiting;
    if (office || home) waiting = 0;
  }
  return known;
}

std::optional<Amount> officeIn(std::string_view sentence, const std::string& text) {
  static const std::string office = R"((?:offices?|on ?site|site|in person|person|escritorio|presencia\pL*))",
                           times = R"((?:days?|dias?|x|vez|vezes|idas?)\b)",
                           home = R"((?:home|remote|remotely|remoto|casa)\b)",
                           number = R"((\d) ?(?:(?:to|a|ou|or) (\d) ?)?)";
  static const Pattern all(R"( (?:fully|100 percent|completely|totalmente|integralmente) (?:in )?(?:the )?)" + office),
      ofMonth(R"( (\d) (?:\pL+ ){0,3}?(?:a|per|por|ao) (?:month|mes)\b)"), named(" " + office + R"(\b)"),
      before(" " + number + "(?:(?:fixed |set )?office days?|" + times + R"( (?:\pL+ ){0,6}?)" + office + R"()\b)"),
      behind(" (?:" + office + R"(|hybrid|hibrid[oa]) (?:\pL+ ){0,3}?)" + number + times),
      atHome(" " + number + times + R"( (?:\pL+ ){0,4}?)" + home + "| " + home + R"( (?:\pL+ ){0,3}?)" + number +
             times);
  if (all.matches(text)) return Amount{5, 5};
  if (named.matches(text))
    if (const auto days = rangeOf(ofMonth, text, 0.25)) return days;
  if (const auto match = atHome.find(text)) {
    const double rest = 5 - std::max(numberOf(*match, 1), numberOf(*match, 3));
    return Amount{rest, rest};
  }
  if (const auto days = rangeOf(before, text)) return days;
  if (const auto days = rangeOf(behind, text)) return days;
  const double days = daysNamed(sentence);
  return days > 0 ? std::optional(Amount{days, days}) : std::nullopt;
}

std::optional<Amount> monthsIn(const std::string& text) {
  static const Pattern months(R"( (\d{1,2}) (?:(?:to|a|ou|or|e) (\d{1,2}) )?(?:months?|mes|meses)\b)"),
      weeks(R"( (\d{1,2}) (?:(?:to|a|ou|or|e) (\d{1,2}) )?(?:weeks?|semanas?)\b)"),
      years(R"( (\d) (?:(?:to|a|ou|or|e) (\d) )?(?:years?|anos?)\b)");
  if (const auto found = rangeOf(months, text)) return found;
  if (const auto found = rangeOf(years, text, 12)) return found;
  return rangeOf(weeks, text, 0.23);
}

std::optional<Amount> hoursIn(std::string_view sentence, const std::string& text) {
  // "6am to 6pm", "das 7h às 19h"
  static const Pattern clock(
      R"((?i)\b(\d{1,2})(?:[:.h]\d\d|h)?\s?(a\.?m|p\.?m)?\.?\s*(?:to|until|till|às|as|até|-|–)\s*(\d{1,2})(?:[:.]\d\d|(h)\d*)?\s?(a\.?m|p\.?m)?\b)"),
      counted(R"( (\d{1,2}) ?(?:hours?|hrs?|h|horas?)\b)"), days(R"( (\d{1,2})x(?:12|24|36|48|60) )");
  if (const auto shift = rangeOf(days, text)) return shift;
  const bool worked = Words(text).names("work*,shift*,hours,horario,turno*,escala,jornada,trabalh*");
  for (const Match& match : worked ? clock.findAll(sentence) : std::vector<Match>()) {
    if (!match.has(2) && !match.has(5) && !match.has(4)) continue;
    const auto hour = [&](size_t number, size_t half) {
      const double named = numberOf(match, number);
      return match.has(half) ? (named == 12 ? 0 : named) + (text::lower(match[half]).starts_with("p") ? 12 : 0) : named;
    };
    const double from = hour(1, match.has(2) ? 2 : 5), to = hour(3, 5);
    const double length = to > from ? to - from : to - from + 24;
    if (length >= 4 && length <= 16) return Amount{length, length};
  }
  const auto found = Words(text).names("shift*,turno*,escala,plantao,plantoes,a day,per day,por dia,days of,hour days")
                         ? rangeOf(counted, text)
                         : std::nullopt;
  return found && found->Least >= 4 && found->Most <= 24 ? found : std::nullopt;
}

std::optional<Amount> dayIn(const std::string& text) {
  static const Pattern date(
      R"( (?:(\d{1,2})(?:st|nd|rd|th)? (?:of |de )?)?(jan|feb|fev|mar|apr|abr|may|mai|jun|jul|aug|ago|sep|set|oct|out|nov|dec|dez)(?:uary|ruary|ch|il|e|y|ust|tember|ober|ember|eiro|ereiro|co|o|ho|osto|embro|ubro)?(?: (\d{1,2})(?:st|nd|rd|th)?)? )");
  static const std::map<std::string_view, int> months = {{"jan", 1},  {"feb", 2},  {"fev", 2},  {"mar", 3}, {"apr", 4},
                                                         {"abr", 4},  {"may", 5},  {"mai", 5},  {"jun", 6}, {"jul", 7},
                                                         {"aug", 8},  {"ago", 8},  {"sep", 9},  {"set", 9}, {"oct", 10},
                                                         {"out", 10}, {"nov", 11}, {"dec", 12}, {"dez", 12}};
  const auto match = date.find(text);
  if (!match) return {};
  const double month = months.at((*match)[2]) * 100, day = std::max(numberOf(*match, 1), numberOf(*match, 3));
  return day > 0 ? Amount{month + day, month + day} : Amount{month + 1, month + 31};
}

}  // namespace

std::string WithDigits(std::string_view text) {
  static const Pattern thousands(R"((\d)[.,](\d{3})\b)"), cents(R"((\d)[.,]\d{1,2}\b)"),
      thousand(R"((?i)(\d) ?(?:k|mil|thousand)\b)"), million(R"((?i)(\d) ?(?:million|milh(?:ão|ões))\b)"),
      word(
          R"((?i)\b(one|once|um|uma|two|twice|dois|duas|three|tr[eê]s|four|quatro|five|cinco|six|seis|seven|sete|eight|oito|nine|nove|ten|dez|eleven|onze|twelve|doze|fifteen|quinze|eighteen|dezoito|twenty|vinte|thirty|trinta|forty|quarenta|fifty|cinquenta)\b)");
  static const std::map<std::string_view, int> numbers = {
      {"one", 1},     {"once", 1},      {"um", 1},        {"uma", 1},     {"two", 2},       {"twice", 2},
      {"dois", 2},    {"duas", 2},      {"three", 3},     {"tres", 3},    {"três", 3},      {"four", 4},
      {"quatro", 4},  {"five", 5},      {"cinco", 5},     {"six", 6},     {"seis", 6},      {"seven", 7},
      {"sete", 7},    {"eight", 8},     {"oito", 8},      {"nine", 9},    {"nove", 9},      {"ten", 10},
      {"dez", 10},    {"eleven", 11},   {"onze", 11},     {"twelve", 12}, {"doze", 12},     {"fifteen", 15},
      {"quinze", 15}, {"eighteen", 18}, {"dezoito", 18},  {"twenty", 20}, {"vinte", 20},    {"thirty", 30},
      {"trinta", 30}, {"forty", 40},    {"quarenta", 40}, {"fifty", 50},  {"cinquenta", 50}};
  std::string plain =
      word.replaceAll(text, [&](const Match& match) { return std::to_string(numbers.at(text::lower(match[1]))); });
  const auto with = [](std::string_view behind) {
    return [behind](const Match& match) { return fmt::format("{}{}", match[1], behind); };
  };
  for (int i = 0; i < 2; ++i)  // "1.200.000"
    plain = thousands.replaceAll(plain, [](const Match& match) { return fmt::format("{}{}", match[1], match[2]); });
  return million.replaceAll(thousand.replaceAll(cents.replaceAll(plain, with("")), with("000")), with("000000"));
}

std::string Counted(std::string_view text) {
  return Words(text::replaceAll(WithDigits(text), "%", " percent ")).text();
}

std::optional<Amount> AmountIn(std::string_view sentence, Measure measure) {
  static const Pattern people(
      R"( (\d+) (?:(?:to|a|ou|or) (\d+) )?(?:\pL+ )?(?:employees|people|staff|colleagues|workers|funcionarios|colaboradores|pessoas|empregados|profissionais)\b)"),
      together(
          R"( (?:team|firm|company|equipe|time|empresa|we are|we re|somos) (?:of |de |com |with )?(\d{2,}|[2-9]) )");
  const std::string text = Counted(sentence);
  switch (measure) {
    case Measure::none: return {};
    case Measure::travel: return travelIn(text);
    case Measure::often: return oftenIn(text);
    case Measure::office: return officeIn(sentence, text::replaceAll(text, " home office ", " home "));
    case Measure::months: return monthsIn(text);
    case Measure::hours: return hoursIn(sentence, text);
    case Measure::day: return dayIn(text);
    case Measure::people: break;
  }
  const auto found = rangeOf(people, text);
  return found ? found : rangeOf(together, text);
}

}  // namespace quillon::standins
