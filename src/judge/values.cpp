/*
 * Turns the loose notations of job boards into values: times in UTC, pay with its currency and
 * interval, posting ids and Brazilian places. The functions keep no state but tables that are
 * built once, and they report unusable input by an empty or zero result, not by an error.
 * ParseMoneyRange leaves the interval open; NormInterval and the two functions that fall back on
 * the amount supply it. BrazilPlace joins the results of the city and state functions into one
 * location.
 */
#include "judge/values.h"

#include <ctime>
#include <set>

#include "base/json.h"
#include "base/phrases.h"
#include "base/text.h"
#include "judge/currencies.h"
#include "judge/normalise.h"

namespace quillon::judge {
namespace {

// Setting bit 0x20 folds capitals to lower case. Bytes of accented letters fail the test whether
// char is signed or not.
bool isAsciiLetter(char c) { return (c | 0x20) >= 'a' && (c | 0x20) <= 'z'; }
bool isAsciiDigit(char c) { return c >= '0' && c <= '9'; }

// The offset of a time zone's abbreviation, if it is the computer's own zone.
std::optional<int> localOffset(std::string_view abbreviation, const Time& around) {
  const int year = around.civil().year;
  // A zone has one abbreviation in winter and another in summer, so January and July are tried
  // besides the given time. This finds "EST" even for a date in July.
  for (const Time& when : {around, Time::fromCivil(year, 1, 1), Time::fromCivil(year, 7, 1)}) {
    const std::time_t seconds = when.unixSeconds();
    std::tm local{};
    if (localtime_r(&seconds, &local) && local.tm_zone && abbreviation == local.tm_zone) return int(local.tm_gmtoff);
  }
  return {};
}

// The number in a form that can be read. The last "." or "," is the decimal point if one or two digits follow it.
std::string plainAmount(std::string_view number) {
  const size_t last = number.find_last_of(".,");
  // "1.234,50" has two digits after its last mark and becomes "1234.50"; "95,000" has three and
  // becomes "95000". The test for npos must come first, as the subtraction would wrap around.
  const bool decimals = last != number.npos && number.size() - last - 1 <= 2 && number.size() - last > 1;
  std::string out;
  for (size_t i = 0; i < number.size(); ++i) {
    if (isAsciiDigit(number[i]))
      out += number[i];
    else if (decimals && i == last)
      out += '.';
  }
  return out;
}

// The first currency code in the text that is a whole word; or else the currency of its sign.
std::string_view currencyOf(std::string_view text) {
  const auto inWord = [&](size_t i) {
    return i < text.size() && (isAsciiLetter(text[i]) || isAsciiDigit(text[i]) || text[i] == '_');
  };
  for (size_t at = 0; at + 3 <= text.size(); ++at) {
    // The three bytes must have no letter, digit or "_" on either side, so "USD" isn't found
    // inside a longer word. The end of the text counts as a boundary.
    if ((at > 0 && inWord(at - 1)) || !inWord(at) || inWord(at + 3)) continue;
    // A currency without a known worth is passed over, and the search goes on.
    if (const Currency* const known = FindCurrency(text.substr(at, 3)); known && known->Worth > 0) return known->Code;
  }
  return SignedCurrency(text, "USD");
}

}  // namespace

Time ParseTime(std::string_view text) {
  text = text::trim(text);
  if (const auto time = Time::parse(text)) return time->utc();
  // All other notations are rewritten as the first one.
  if (text.size() == 10) {
    // A date alone means midnight in UTC.
    const auto day = Time::parse(fmt::format("{}T00:00:00Z", text));
    return day ? *day : Time();
  }
  // An offset without its colon gets one: "2024-05-01T10:00:00-0300" is read with "-03:00" and
  // gives 13:00 UTC.
  if (text.size() > 5 && (text[text.size() - 5] == '+' || text[text.size() - 5] == '-')) {
    const size_t minutes = text.size() - 2;
    const auto time = Time::parse(fmt::format("{}:{}", text.substr(0, minutes), text.substr(minutes)));
    return time ? time->utc() : Time();
  }
  // The length is tested first, so that reading position 10 and cutting at 11 stay within the
  // text. A time without a zone has 19 characters and is refused.
  if (text.size() < 20 || text[10] != ' ') return {};
  const auto [clock, zone, found] = text::cut(text.substr(11), " ");
  if (!found || zone.size() < 3 || zone.size() > 5 ||
      !std::all_of(zone.begin(), zone.end(), [](char c) { return c >= 'A' && c <= 'Z'; }))
    return {};
  // The clock is first read as if it were UTC, then corrected by the zone's offset.
  const auto time = Time::parse(fmt::format("{}T{}Z", text.substr(0, 10), clock));
  if (!time) return {};
  // An abbreviation that isn't the computer's own counts as UTC, so the result can depend on the
  // machine's time zone.
  const int offset = zone == "UTC" ? 0 : localOffset(zone, *time).value_or(0);
  // The offset counts seconds east of UTC, so it is subtracted: 10:00 EST, with -18000, becomes
  // 15:00 UTC.
  return *time - std::chrono::seconds(offset);
}

std::optional<jobs::Compensation> ParseMoneyRange(std::string_view text) {
  std::optional<jobs::Compensation> pay;
  for (size_t at = 0; at < text.size();) {
    if (!isAsciiDigit(text[at])) {
      ++at;
      continue;
    }
    const size_t from = at;
    while (at < text.size() && (isAsciiDigit(text[at]) || text[at] == '.' || text[at] == ',')) ++at;
    // The run may have taken in the end of a sentence: "5,000." is cut to "5,000" before the
    // decimal point is looked for.
    const std::string_view number = text::trimRightOf(text.substr(from, at - from), ".,");
    size_t behind = at;
    while (behind < text.size() && (text[behind] == ' ' || (text[behind] >= '\t' && text[behind] <= '\r'))) ++behind;
    const bool thousands = behind < text.size() && (text[behind] | 0x20) == 'k';
    // The position moves on before the number is read, so an unreadable one can't hold up the
    // loop.
    at = thousands ? behind + 1 : behind;

    const auto value = text::number(plainAmount(number));
    if (!value) continue;
    const double amount = *value * (thousands ? 1000 : 1);
    constexpr auto most = std::numeric_limits<int64_t>::max();
    // Converting a double beyond the range of int64_t is undefined, so such an amount becomes the
    // largest value.
    const int64_t whole = amount >= double(most) ? most : int64_t(amount);
    if (!pay) {
      // Only a first amount of 0 gives up; a later 0 would become Max.
      if (whole == 0) return {};
      pay.emplace().Min = whole;
    }
    // Min is set once and Max by every amount: "$80k - $120k" gives 80000 and 120000, and a single
    // amount is both.
    pay->Max = whole;
  }
  if (pay) pay->Currency = currencyOf(text);
  return pay;
}

std::string NormInterval(std::string_view text) {
  const std::string small = text::lower(text);
  const auto has = [&](std::string_view word) { return text::contains(small, word); };
  // These are too short to be sought with contains, which would find the "h" in "month".
  static const Phrases hourly{"hora", "horas", "hr", "hrs", "h"};
  // The order decides when a text names several times: the hour comes before the month, and the
  // month before the year.
  if (has("hour") || hourly.in(NormText(text))) return "hour";
  if (has("month") || has("mensal")) return "month";
  if (has("year") || has("annual") || has("anual")) return "year";
  return {};
}

std::string MonthlyUnlessHourly(std::string_view text, int64_t amount) {
  if (std::string interval = NormInterval(text); !interval.empty()) return interval;
  // An amount of 0 falls to "hour" here but to "year" in IntervalFromText. Between 300 and 999 the
  // two differ as well: 500 is a month's pay here and an hour's there.
  return amount < 300 ? "hour" : "month";
}

std::string IntervalFromText(std::string_view text, int64_t amount) {
  if (std::string interval = NormInterval(text); !interval.empty()) return interval;
  return amount >= 1 && amount <= 999 ? "hour" : "year";
}

std::string SolidesJobID(std::string_view json) {
  json = text::trim(json);
  std::string id;
  if (json.starts_with('"')) {
    // A text that can't be read leaves the id empty, as does a number that isn't positive. The
    // empty id passes the check below and is returned as it is.
    id = json::read<std::string>(json).value_or("");
  } else if (const auto number = json::read<int64_t>(json); number && *number > 0) {
    id = std::to_string(*number);
  }
  const std::string_view trimmed = text::trim(id);
  const auto allowed = [](char c) { return isAsciiLetter(c) || isAsciiDigit(c) || c == '-' || c == '_'; };
  // The limit of 64 applies after trimming. An id that breaks a rule is dropped whole, not
  // shortened.
  if (trimmed.size() > 64 || !std::all_of(trimmed.begin(), trimmed.end(), allowed)) return {};
  return std::string(trimmed);
}

std::string SolidesCityName(std::string_view name) {
  std::string city = text::squash(name);
  const std::string small = text::lower(city);
  // Only a name entirely in capitals is rewritten. One in mixed or lower case, or without letters
  // that have a case, keeps its spelling and just has its spaces squashed.
  if (small == city || text::upper(city) != city) return city;
  std::string out;
  for (const std::string_view word : text::fields(small)) {
    static constexpr std::string_view connectors[] = {"e", "da", "de", "do", "das", "dos"};
    // A connector stays small except as the first word, so "SÃO JOSÉ DOS CAMPOS" becomes "São José
    // dos Campos".
    const bool connects =
        !out.empty() && std::find(std::begin(connectors), std::end(connectors), word) != std::end(connectors);
    if (!out.empty()) out += ' ';
    out += connects ? std::string(word) : TitleWords(word);
  }
  return out;
}

namespace {

// Serves both directions. The codes must stay in capitals, because BrazilStateName compares them
// with a text in upper case; the accented names are what users of the result see.
constexpr std::pair<std::string_view, std::string_view> brazilStates[] = {{"AC", "Acre"},
                                                                          {"AL", "Alagoas"},
                                                                          {"AP", "Amapá"},
                                                                          {"AM", "Amazonas"},
                                                                          {"BA", "Bahia"},
                                                                          {"CE", "Ceará"},
                                                                          {"DF", "Distrito Federal"},
                                                                          {"ES", "Espírito Santo"},
                                                                          {"GO", "Goiás"},
                                                                          {"MA", "Maranhão"},
                                                                          {"MT", "Mato Grosso"},
                                                                          {"MS", "Mato Grosso do Sul"},
                                                                          {"MG", "Minas Gerais"},
                                                                          {"PA", "Pará"},
                                                                          {"PB", "Paraíba"},
                                                                          {"PR", "Paraná"},
                                                                          {"PE", "Pernambuco"},
                                                                          {"PI", "Piauí"},
                                                                          {"RJ", "Rio de Janeiro"},
                                                                          {"RN", "Rio Grande do Norte"},
                                                                          {"RS", "Rio Grande do Sul"},
                                                                          {"RO", "Rondônia"},
                                                                          {"RR", "Roraima"},
                                                                          {"SC", "Santa Catarina"},
                                                                          {"SP", "São Paulo"},
                                                                          {"SE", "Sergipe"},
                                                                          {"TO", "Tocantins"}};

}  // namespace

std::string_view BrazilStateName(std::string_view code) {
  code = text::trim(code);
  if (code.size() != 2) return {};
  const std::string upper = text::upper(code);
  for (const auto& [state, name] : brazilStates)
    if (state == upper) return name;
  // The result of a match points into the table, so it outlives the argument.
  return {};
}

std::string_view BrazilStateCode(std::string_view name) {
  // Built at the first call. The keys and the name that is looked up must go through the same
  // NormText, or accents and case would matter. A code such as "SP" is no key and gives an empty
  // result.
  static const std::map<std::string, std::string_view> codes = [] {
    std::map<std::string, std::string_view> all;
    for (const auto& [code, state] : brazilStates) all.emplace(NormText(state), code);
    return all;
  }();
  const auto found = codes.find(NormText(name));
  return found == codes.end() ? std::string_view() : found->second;
}

bool IsBrazilState(std::string_view name) { return !BrazilStateCode(name).empty(); }

std::string BrazilPlace(std::string_view city, std::string_view state) {
  const std::string_view name = BrazilStateName(state);
  // A state that isn't a known code is passed on as written, so both "PR" and "Paraná" lead to
  // "Paraná".
  return JoinPlace({SolidesCityName(city), name.empty() ? state : name, "Brazil"});
}

}  // namespace quillon::judge
