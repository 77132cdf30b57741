/*
 * Reads an amount for one measure out of an English or Portuguese sentence, as a least and a most.
 * For a time of day clockIn() searches the sentence as it was written; for other measures
 * counted() first turns it into plain words and digits, and byUnit() tries the rows of a table on
 * that. A shift is looked for by unit first and by clock times after that. The table's patterns
 * are written for what counted() puts out, so a change to one needs a look at the other.
 */
#include "service/amounts.h"

#include <algorithm>
#include <map>
#include <vector>

#include "base/pattern.h"
#include "base/text.h"
#include "service/speech.h"

namespace quillon::standins {
namespace {

// A group that took no part in the match, or that is no readable integer, counts as 0.
double numberOf(const Match& match, size_t group) {
  return match.has(group) ? double(text::integer(match[group]).value_or(0)) : 0;
}

// "2,300", "2.300,00" and "2 mil" as 2300.
std::string withoutSigns(std::string_view text) {
  // A point or comma before exactly three digits parts thousands and goes; before one or two
  // digits it begins a fraction, which is cut and not rounded. "2.300,00" becomes "2300,00" and
  // then "2300", and "7.5" becomes "7".
  static const Pattern point(R"((\d)[.,](\d{3})\b)"), cents(R"((\d)[.,]\d{1,2}\b)"),
      thousand(R"((?i)(\d) ?(?:k|mil)\b)");
  std::string plain =
      point.replaceAll(text, [](const Match& match) { return fmt::format("{}{}", match[1], match[2]); });
  plain = cents.replaceAll(plain, [](const Match& match) { return std::string(match[1]); });
  return thousand.replaceAll(plain, [](const Match& match) { return fmt::format("{}000", match[1]); });
}

// In small letters, without accents and signs, with digits for words; "Monday, Tuesday and Friday" are "3 days".
std::string counted(std::string_view text) {
  // clang-format off
  constexpr std::string_view names[] = {
      "one um uma once", "two dois duas twice", "three tres third", "four quatro fourth", "five cinco", "six seis",
      "seven sete", "eight oito", "nine nove", "ten dez", "eleven onze", "twelve doze",
      "monday mondays segunda", "tuesday tuesdays terca tercas", "wednesday wednesdays quarta quartas",
      "thursday thursdays quinta quintas", "friday fridays sexta sextas"};
  // clang-format on
  static const auto known = [&] {
    std::map<std::string_view, std::string> all;
    // The place in names is the value, so the order of the rows matters. The first twelve become 1
    // to 12, and the weekdays after them w1 to w5: monday has index 12, and 12 - 11 is 1.
    for (size_t i = 0; i < std::size(names); ++i)
      for (const std::string_view name : text::fields(names[i]))
        all[name] = i < 12 ? std::to_string(i + 1) : fmt::format("w{}", i - 11);
    return all;
  }();
  // through must run before several. Otherwise the two ends of "w1 to w5" would be counted as one
  // day each, and the days between them would be lost.
  static const Pattern through(R"( w(\d) (?:feira )?(?:to|a) w(\d))"), several(R"((?: (?:and |e )?w\d)+)"), day("w");
  // The unit must end its word, so "2x" is parted while "12x36" stays whole for the shift row that
  // looks for "#x36".
  static const Pattern joined(R"((\d)(x|h|km|kg)\b)");  // "2x por semana"
  const Words words(joined.replaceAll(text::replaceAll(withoutSigns(text), "%", " percent "),
                                      [](const Match& match) { return fmt::format("{} {}", match[1], match[2]); }));
  // The blank in front and the one after each word let a pattern that begins with a blank match at
  // the start of any word, the first included.
  std::string plain = " ";
  for (const std::string_view word : text::fields(words.text()))
    plain += fmt::format("{} ", known.contains(word) ? known.at(word) : word);
  // Both ends count: Monday to Friday is w1 to w5, and 1 + 5 - 1 gives 5 days.
  const auto range = [](const Match& match) { return 1 + numberOf(match, 2) - numberOf(match, 1); };
  plain = through.replaceAll(plain, [&](const Match& match) { return fmt::format(" {} days", range(match)); });
  // Counts the letter w, which in such a match stands only in the day marks. A single weekday
  // becomes "1 days", so the table needs no rows for weekdays.
  return several.replaceAll(plain,
                            [](const Match& one) { return fmt::format(" {} days", day.findAll(one[0]).size()); });
}

// A number with its unit, in the words of counted(). "#" is a number or a range of them, "_" a few words, "~" one or
// two, "@" names what is only for a time, "O" the office and "H" the home.
struct Unit {
  // byUnit() tries a row only for this measure.
  Measure Of;
  std::string_view Text;
  // What one of the unit is worth in the measure: "2 weeks a month" is 2 * 25, so 50 percent
  // travel. With 0 the number doesn't matter and From alone is the value.
  double Times = 1;
  double From = 0;     // "2 days from home" are 5 - 2 in the office
  bool Share = false;  // "every 4th" is a quarter
};
// clang-format off
constexpr Unit units[] = {
    {Measure::travel, "# percent"},
    {Measure::travel, "# (?:trips?|viage(?:m|ns)|days?|dias?|times|vez|vezes) (?:a|per|por|ao|each) (?:month|mes)", 5},
    {Measure::travel, "# (?:weeks?|semanas?) _(?:a|per|por|of every|each|every|ao) (?:month|mes)", 25},
    {Measure::travel, "# (?:(?:days?|nights?|times|dias?|noites?|vez|vezes) )?_(?:a|per|por|each|every) (?:week|semana)", 20},
    {Measure::travel, "(?:(?:every|each|toda|todas as|cada) (?:weeks?|semanas?)|weekly|semana(?:l|is))", 20},
    {Measure::travel, "(?:half|metade)", 50},
    {Measure::travel, "# (?:\\w+ )?(?:a|per|por|ao) (?:year|ano|quarter|trimestre)"},
    {Measure::often, "permanent", 100},
    {Measure::often, "(?:first|last|primeir[oa]|ultim[oa]) \\w+ (?:of (?:the|each|every) month|do mes|de cada mes)", 25},
    {Measure::often, "(?:every (?:other|second)|alternat\\w+|alternad[oa]s?)", 50},
    {Measure::often, "# _(?:a|per|por|ao) (?:month|mes)", 25},
    {Measure::often, "# (?:nights?|days?|evenings?|times|noites?|dias?|vezes) (?:a|per|por) (?:week|semana)", 20},
    {Measure::often, "(?:every|in|out of|over|a cada|de cada|em cada) #", 100, 0, true},
    {Measure::often, "# week (?:rotation|rota|cycle)", 100, 0, true},
    {Measure::office, "(?:fully|100 percent|completely|totalmente|every day|each day|todos os dias) ~O", 0, 5},
    {Measure::office, "O (?:every day|each day|todos os dias)", 0, 5},
    {Measure::office, "# (?:days?|dias?) (?:(?:a|per|por) (?:week|semana) )?~H", -1, 5},
    {Measure::office, "O _# (?:days?|dias?)"},
    {Measure::office, "H _# (?:days?|dias?|x|vez|vezes)", -1, 5},
    {Measure::office, "# (?:days?|dias?|x|vez|vezes|idas?) (?:a|per|por|ao) (?:month|mes) _O", 0.25},
    {Measure::office, "# (?:days?|dias?|x|vez|vezes|idas?) _O"},
    {Measure::office, "(?:O|hybrid|hibrid[oa]) _~# (?:days?|dias?|x|vez|vezes|idas?)"},
    {Measure::people, "# (?:employees|staff|colleagues|funcionarios|colaboradores|empregados)"},
    {Measure::people, "(?:we are|we re|somos|under|over|than|de|ate|to) # (?:people|pessoas)"},
    {Measure::people, "(?:we re|we are|somos|is|e) (?:an?|1) _(?:of|with|com|de) # (?:people|pessoas)"},
    {Measure::people, "(?:team|startup|equipe|time) (?:of|de|com) #"},
    {Measure::contract, "# months? _@"},
    {Measure::contract, "@ _~# (?:months?|mes|meses)"},
    {Measure::contract, "# weeks? _@", 0.23},
    {Measure::contract, "@ _# (?:years?|anos?)", 12},
    {Measure::contract, "@ _a year", 0, 12},
    {Measure::contract, "@ _# (?:weeks?|semanas?)", 0.23},
    {Measure::contract, "@ _# (?:days|dias)", 0.033},
    {Measure::weight, "# (?:kg|quilos?|kilos?|kilograms?)"},
    {Measure::weight, "# (?:lbs?|pounds)", 0.45},
    {Measure::week, "# (?:hours?|horas?|h) (?:a |per |por )?(?:week|semana\\w*)"},
    {Measure::week, "(?:jornada|semana|week) _# (?:hours?|horas?|h)"},
    {Measure::week, "(?:ate|maximo|mais de|acima de|up to|than|above|over|under|max) ([2-6]\\d) (?:hours?|horas)"},
    {Measure::shift, "#x36"},
    {Measure::shift, "(?:shifts?|turnos?|plantao|plantoes) _# (?:hours?|horas?|h)"},
    {Measure::shift, "# (?:hours?|horas?|h) (?:shifts?|days?|por dia|a day|turnos?|seguidas|in a row|straight)"},
    {Measure::distance, "# (?:hours?|horas?) (?:drive|away|each way|(?:by|on|in|de|no) (?:the |o )?(?:bus|train|car|traffic|onibus|trem|metro|carro|transito|estrada|viagem))", 60},
    {Measure::distance, "# ?(?:km|kilomet\\w+|quilometros?|miles?|minutes|minutos|min)"}};
// byUnit() replaces these signs one after another, so a meaning must not contain a sign that comes
// later, and the rows must write their own words in small letters: a capital O or H is a sign.
// Only "#" brings capturing groups, the number and the end of a range; the others use plain ones
// so that these stay groups 1 and 2. "_" and "~" take as few words as they can.
constexpr std::pair<std::string_view, std::string_view> shorthand[] = {
    {"#", R"((\d+)(?: (?:to|a|e|and) (\d+))?)"}, {"_", R"((?:\pL+ ){0,6}?)"}, {"~", R"((?:\pL+ ){0,2}?)"},
    {"O", "(?:offices?|on ?site|in person|escritorio|presencia\\w*)"}, {"H", "(?:home|remote|remotely|remot[oa]|casa)"},
    {"@", "(?:contract\\w*|contrato\\w*|project|projeto|duration|duracao|cover|temporar\\w+|assignments?|engagement|"
          "appointment|term|pj|freela\\w*|cobrir)"}};
// clang-format on

std::optional<Amount> byUnit(const std::string& text, Measure measure) {
  // Built once, at the first call. The patterns stand in the order of units, so one index serves
  // both.
  static const auto patterns = [] {
    std::vector<Pattern> all;
    for (const Unit& unit : units) {
      std::string pattern(unit.Text);
      for (const auto& [sign, meaning] : shorthand) pattern = text::replaceAll(pattern, sign, meaning);
      all.emplace_back(fmt::format(R"( {}\b)", pattern));
    }
    return all;
  }();
  std::optional<Amount> found;
  // The first row that matches decides, so a narrow row must stand before a wider one. "2 days a
  // month in the office" meets the row for months and gives 2 * 0.25 = 0.5; the row after it would
  // match as well and give 2.
  for (size_t i = 0; i < std::size(units) && !found; ++i)
    for (const Match& match : units[i].Of == measure ? patterns[i].findAll(text) : std::vector<Match>()) {
      const auto number = [&](size_t group) { return match.groups.size() > group ? numberOf(match, group) : 0; };
      // A row without a number counts as 1, so "weekly" is 1 * 20. This also keeps 0 out of the
      // division for a share. Without a second number, or with a smaller one, the range ends where
      // it begins.
      const double first = std::max(1.0, number(1)), second = std::max(first, number(2));
      const auto value = [&](double one) {
        // A share divides: "1 in 4" is 100 / 4 = 25.
        return units[i].Share ? units[i].Times / one : units[i].From + one * units[i].Times;
      };
      // A larger number can mean a smaller value: "2 to 3 days from home" gives 5 - 2 = 3 and 5 -
      // 3 = 2, so the two are put in order here.
      const auto [least, most] = std::minmax({value(first), value(second)});
      // When one row matches in several places, the one with the highest upper end wins.
      if (!found || most > found->Most) found = Amount{least, most};
    }
  return found;
}

// ---- what is more than a number and its unit ------------------------------------------------------------------------

// "7.30am", "17h48", "13h". Groups: the hour, the minutes, and what tells that it is a time.
constexpr std::string_view time = R"((\d{1,2})(?:[:.h](\d\d))?\s?(h(?:s|oras)?\b|a\.?m\b|p\.?m\b)?)";

// The group after next is the mark behind the time; only its first letter counts. "17h48" is 17 +
// 48 / 60 = 17.8, "1 pm" is 13, "12 pm" stays 12 and "12 am" becomes 0.
double hourOf(const Match& match, size_t group) {
  const std::string half = match.has(group + 2) ? text::lower(match[group + 2]) : "";
  const double hour = numberOf(match, group) + numberOf(match, group + 1) / 60;
  return half.starts_with("p") && hour < 12 ? hour + 12 : half.starts_with("a") && hour >= 12 ? hour - 12 : hour;
}

std::optional<Amount> clockIn(std::string_view written, Measure measure) {
  // A leading word, up to two words in small letters, then the time in groups 1 to 3 and what
  // follows it in group 4. The words passed in must not capture, or these numbers shift.
  static const auto single = [](std::string_view words) {
    return Pattern(fmt::format(R"((?i)\b(?:{})\s(?-i:[a-zà-ú]+\s){{0,2}}?{}($|[,.;]|at least)?)", words, time));
  };
  static const Pattern midnight("(?i)midnight|meia-noite"),
      range(fmt::format(R"((?i)\b{0}\.?\s*(?:to|until|till|às|as|à|até|-|–)\s*{0})", time)),
      from = single(R"(start\pL*|begins?|before|from|antes d\pL+|a partir d\pL+|come[cç]\pL*)"),
      until = single(
          R"(out by|leave by|sair|saio|ends?|finish\pL*|until|till|after|até|acaba\pL*|termina\pL*|depois d\pL+)");
  // As "12 am" midnight reads as 0, and as the end of a range it is then raised to 24: "4 pm to
  // midnight" is 16 to 24.
  const std::string sentence = midnight.replaceAll(written, "12 am");
  const Words words(sentence);
  for (const Match& match : range.findAll(sentence)) {
    // Groups 3 and 6 are the marks of the two times. Two bare numbers could be anything, so they
    // count only when the sentence has words of a timetable.
    const bool marked = match.has(3) || match.has(6);
    if (!marked && !words.names("hours are,hours,monday,horario")) continue;
    const double begins = hourOf(match, 1);
    // An end that isn't after the beginning is moved on, by a whole day when a time is marked and
    // by half a day when none is. "22h to 6h" ends at 30 and lasts 8 hours; a bare "9 to 5" ends
    // at 17.
    double ends = hourOf(match, 4);
    while (ends <= begins) ends += marked ? 24 : 12;
    // A beginning after 24, or a length under 3 or over 16 hours, is not taken for working time,
    // and the next range is tried.
    if (begins > 24 || ends - begins < 3 || ends - begins > 16) continue;
    const double value = measure == Measure::from ? begins : measure == Measure::until ? ends : ends - begins;
    return Amount{value, value};
  }
  const auto match = (measure == Measure::from ? from : until).find(sentence);
  // One time alone gives no length, so a shift has no answer here. Otherwise the time needs
  // minutes, a mark or a fitting end: "from 8," is taken, "from 8 people" is not.
  if (measure == Measure::shift || !match || (!match->has(2) && !match->has(3) && !match->has(4))) return {};
  return Amount{hourOf(*match, 1), hourOf(*match, 1)};
}

}  // namespace

std::optional<Amount> AmountIn(std::string_view sentence, Measure measure) {
  // These get the sentence untouched: counted() would cut the minutes off "7.30" as if they were a
  // fraction.
  if (measure == Measure::from || measure == Measure::until) return clockIn(sentence, measure);
  // "home office" means working at home, but its second word would match the sign for the office,
  // so it is dropped first.
  const std::string text = text::replaceAll(counted(sentence), " home office ", " home ");
  const auto found = byUnit(text, measure);
  // "12 hour shifts" is found by its unit. "7h às 19h" has no row of its own and gives 19 - 7 = 12
  // by the clock.
  return found || measure != Measure::shift ? found : clockIn(sentence, measure);
}

}  // namespace quillon::standins
