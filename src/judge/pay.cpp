/*
 * Reads pay from free text in two separate steps: one finds the amounts and their currency, the
 * other the time they are for. PaidFor takes amounts that are already parsed, asks PayTimeIn about
 * the text, and then converts them to a year's pay, keeps them, or falls back on the usual
 * interval. The table of intervals ties the names, words and yearly factors together. Patterns and
 * phrase lists are built once, on first use, and shared by later calls.
 */
#include "judge/pay.h"

#include <algorithm>
#include <bit>

#include "base/pattern.h"
#include "base/phrases.h"
#include "base/text.h"
#include "judge/currencies.h"
#include "judge/normalise.h"
#include "judge/words/pay_internal.h"

namespace quillon::judge {
namespace {

struct Interval {
  std::string_view name, words;
  int inAYear;
};
// In the order of the marks in PayTimeIn.
constexpr Interval intervals[] = {{"hour", words::byHour, 2080},
                                  {"day", words::byDay, 260},
                                  {"week", words::byWeek, 52},
                                  {"month", words::byMonth, 12},
                                  {"year", words::byYear, 1}};

bool isFigure(char c) { return c >= '0' && c <= '9'; }

// The number in a form that can be read. The last "." or "," is the decimal point if one or two digits follow it.
std::string plainAmount(std::string_view number) {
  // "5.000,00" has two digits behind its last mark and becomes "5000.00"; "1,234" has three, so
  // its comma only groups digits and goes.
  const size_t last = number.find_last_of(".,");
  const bool decimals = last != number.npos && number.size() - last - 1 <= 2 && number.size() - last > 1;
  std::string out;
  for (size_t i = 0; i < number.size(); ++i) {
    if (isFigure(number[i]))
      out += number[i];
    else if (decimals && i == last)
      out += '.';
  }
  return out;
}

// The first currency code in the text, or else the currency of its sign.
std::string_view currencyOf(std::string_view text) {
  // The word boundaries keep "AUDIT" from being read as AUD. Capitals that are no known currency
  // are passed over.
  static const Pattern codes(R"(\b[A-Z]{3}\b)");
  for (const Match& code : codes.findAll(text))
    if (const Currency* const known = PricedCurrency(code[0])) return known->Code;
  return SignedCurrency(text, "USD");
}

}  // namespace

std::optional<jobs::Compensation> ParseMoneyRange(std::string_view text) {
  std::optional<jobs::Compensation> pay;
  for (size_t at = 0; at < text.size();) {
    if (!isFigure(text[at])) {
      ++at;
      continue;
    }
    const size_t from = at;
    while (at < text.size() && (isFigure(text[at]) || text[at] == '.' || text[at] == ',')) ++at;
    // A full stop or comma that ends a sentence isn't part of the number, and would otherwise
    // count as its last mark.
    const std::string_view number = text::trimRightOf(text.substr(from, at - from), ".,");
    size_t behind = at;
    while (behind < text.size() && (text[behind] == ' ' || (text[behind] >= '\t' && text[behind] <= '\r'))) ++behind;
    const bool thousands = behind < text.size() && (text[behind] | 0x20) == 'k';
    at = thousands ? behind + 1 : behind;

    const auto value = text::number(plainAmount(number));
    // A number too large to be read is skipped, and the next one may still become the lowest
    // amount.
    if (!value) continue;
    const double amount = *value * (thousands ? 1000 : 1);
    constexpr auto most = std::numeric_limits<int64_t>::max();
    // double(most) rounds up to 2^63, which int64_t can't hold, so the limit itself must be caught
    // by ">=" before the cast. Fractions are cut off only here, after the thousands: "45.5k" gives
    // 45500.
    const int64_t whole = amount >= double(most) ? most : int64_t(amount);
    if (!pay) {
      if (whole == 0) return {};
      pay.emplace().Min = whole;
    }
    // Each later amount replaces this one, and a single amount is both Min and Max.
    pay->Max = whole;
  }
  if (pay) pay->Currency = currencyOf(text);
  return pay;
}

const std::string& PayTimeWords() {
  static const std::string words = [] {
    std::string all;
    for (const Interval& interval : intervals) all += fmt::format("{} ", interval.words);
    return all;
  }();
  return words;
}

std::string_view PayTimeIn(std::string_view text) {
  // Each interval has one bit, and the bit's position is its index in `intervals`.
  static const Phrases times{{1, phrasesIn(words::byHour)},
                             {2, phrasesIn(words::byDay)},
                             {4, phrasesIn(words::byWeek)},
                             {8, phrasesIn(words::byMonth)},
                             {16, phrasesIn(words::byYear)}};
  // How long one works is no time that pay is for: "40 hours a week", "6-month contract". In capitals, "HR", "MO" and
  // "PA" only are one behind an amount: otherwise they mean human resources, Missouri and Pennsylvania.
  static const Pattern worked(
      R"((?i)(^\s*|[^\d\s.,$€£]\s*|[.,]\s+)\b(?:[2-9]|\d{2,3})(?:[.,]\d)?[\s-]?(?:hours?|hrs?|h|horas?|days?|dias?|weeks?|semanas?|months?|m[eê]s(?:es)?)\b)"
      R"((?:(?:\s?(?:a|per|por|/)\s?|[\s-])(?:day|week|month|dia|semana|m[eê]s)\b)?)"),
      others(R"((^|[^\d\s/kK])\s*\b(?:HR|MO|PA)\b)");
  // Puts back what the pattern had to match in front of the removed words, with a blank so that
  // the words around them don't merge.
  const auto before = [](const Match& match) { return fmt::format("{} ", match[1]); };
  // NormText comes last, because `others` depends on capitals that it would turn into lower case.
  const uint32_t named = times.in(NormText(others.replaceAll(worked.replaceAll(text, before), before)));
  // "paid hourly or monthly" sets bits 1 and 8, together 9, which is no single bit, so the answer
  // is empty, as it is for 0.
  return std::has_single_bit(named) ? intervals[std::countr_zero(named)].name : std::string_view();
}

int TimesInAYear(std::string_view payTime) {
  const auto known = std::ranges::find(intervals, payTime, &Interval::name);
  return known == std::end(intervals) ? 0 : known->inAYear;
}

jobs::Compensation PaidFor(std::string_view text, jobs::Compensation pay, std::string_view usual) {
  const std::string_view time = PayTimeIn(text);
  if (time == "day" || time == "week") {
    const int64_t times = TimesInAYear(time), most = std::numeric_limits<int64_t>::max() / times;
    // Clamping before the multiplication keeps the product within int64_t. A weekly 1200 becomes
    // 1200 * 52 = 62400.
    for (int64_t* const amount : {&pay.Min, &pay.Max}) *amount = std::clamp(*amount, -most, most) * times;
    pay.Interval = "year";
  } else if (!time.empty()) {
    pay.Interval = time;
  } else {
    // Min decides unless it is 0, as when only an upper amount is known. If both are 0, the amount
    // isn't small and the usual interval stays.
    const int64_t amount = pay.Min != 0 ? pay.Min : pay.Max;
    const bool small = amount >= 1 && amount < (usual == "month" ? 300 : 1000);
    pay.Interval = small && !usual.empty() ? "hour" : usual;
  }
  return pay;
}

}  // namespace quillon::judge
