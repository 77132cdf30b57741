/*
 * Finds the pay to name when a question asks what he wishes to earn, and tells whether a pay
 * already said goes against that wish. payPeriod reads the unit of time from the question,
 * leastPay looks through saved answers and the profile and converts between units, and writtenPay
 * words the amount; wishedPay joins them. contradictsWish goes the other way, bringing what was
 * said to a year and comparing it with leastPay. In units an empty text means a year, while saved
 * keys spell out "year".
 */
#include <algorithm>

#include "answers/amounts.h"
#include "answers/intents.h"
#include "answers/options_internal.h"
#include "answers/subjects_internal.h"
#include "answers/wording.h"
#include "base/phrases.h"
#include "base/text.h"
#include "profile/answer_keys.h"

namespace quillon::answers {

PayPeriod payPeriod(std::string_view question, std::string_view currency) {
  constexpr uint32_t year = 1, month = 2, week = 4, day = 8, hour = 16;
  static const Phrases phrases{
      {year,
       {"annual", "annually", "yearly", "per year", "a year", "per annum", "year", "anual", "anuais", "por ano",
        "ao ano", "ano", "anuales", "al ano", "lpa"}},
      {month,
       {"monthly", "per month", "a month", "month", "mensal", "mensais", "por mes", "ao mes", "mes", "mensual",
        "mensuales", "al mes", "clt"}},
      {week, {"weekly", "per week", "a week", "semanal", "por semana"}},
      {day, {"daily", "per day", "a day", "day rate", "diaria", "por dia", "dia"}},
      {hour, {"hourly", "per hour", "an hour", "hour", "por hora", "hora"}},
  };
  // The order decides where several units are named: the shortest wins, so "annual salary, per
  // month" is monthly. A named year gives an empty unit with true, which differs from no unit
  // named at all.
  static constexpr std::pair<uint32_t, std::string_view> units[]{
      {hour, "hour"}, {day, "day"}, {week, "week"}, {month, "month"}, {year, ""}};
  const uint32_t found = phrases.in(Normalize(question));
  for (const auto& [mark, unit] : units)
    if (found & mark) return {unit, true};
  // The month is a guess here, marked by false: a question in Portuguese about BRL gets it, the
  // same one in English doesn't.
  return {paidMonthly(currency) && tongueOf(question, "br") != Tongue::English ? "month" : "", false};
}

bool paidMonthly(std::string_view currency) {
  static const Phrases currencies{"brl", "mxn", "clp", "cop", "ars", "pen", "uyu"};
  return currencies.of(text::lower(currency)) != 0;
}

// ---- what he wants --------------------------------------------------------------------------------------------------

namespace {

// How many of them are worked in a year; nobody counts days and weeks alike, so they are for comparisons only.
int64_t inYear(std::string_view unit) {
  static constexpr std::pair<std::string_view, int64_t> units[]{{"", 1},      {"year", 1},  {"month", 12},
                                                                {"week", 52}, {"day", 260}, {"hour", 2080}};
  const auto found = std::ranges::find(units, unit, [](const auto& pair) { return pair.first; });
  // Zero marks an unknown unit, and convert gives up on it.
  return found == std::end(units) ? 0 : found->second;
}

// No full-time work is paid less than this in a month.
int64_t leastInMonth(std::string_view currency) {
  static constexpr std::pair<std::string_view, int64_t> least[]{{"BRL", 1'500},     {"MXN", 7'000},   {"CLP", 450'000},
                                                                {"COP", 1'300'000}, {"ARS", 250'000}, {"PEN", 1'000},
                                                                {"UYU", 20'000}};
  // Codes are matched as they stand, in upper case. A currency not listed gives 0, so canBeForYear
  // then turns down no positive amount.
  const auto found = std::ranges::find(least, currency, [](const auto& pair) { return pair.first; });
  return found == std::end(least) ? 0 : found->second;
}

std::string currencyOf(const Candidate& candidate) {
  return text::upper(text::trim(candidate.profile.Preferences.SalaryCurrency));
}

// That of the question or the job, else his own.
std::string currencyFor(const Known& known, std::string_view question) {
  std::string currency = known.currencyFor(question);
  return currency.empty() ? currencyOf(known.candidate) : currency;
}

}  // namespace

// For BRL the bound is 12 * 1'500 = 18'000, so 5'000 is taken for a month's pay, not a year's.
bool canBeForYear(int64_t amount, std::string_view currency) { return amount >= 12 * leastInMonth(currency); }

// The first source that yields an amount wins, from the closest to the question to the most
// converted. Nothing is changed from one currency into another, so none may be found.
std::optional<LeastPay> leastPay(const Candidate& candidate, std::string_view currency, std::string_view unit) {
  const std::string_view key = ValueSpecOf(IntentSalary).Key;
  const auto convert = [&](int64_t amount, std::string_view from, bool ofProfile) -> std::optional<LeastPay> {
    const int64_t have = inYear(from), want = inYear(unit);
    // The upper limit also keeps the product below from overflowing: 10^12 times 2080 still fits
    // in 64 bits.
    if (amount <= 0 || amount > 1'000'000'000'000 || !have || !want) return std::nullopt;
    const bool counted = unit != "day" && unit != "week";
    // An amount already in the wanted unit passes unchecked. Others aren't turned into days or
    // weeks, nor converted when the year's sum is too low to be one, as that would divide a
    // monthly pay again.
    if (have != want && (!counted || !canBeForYear(amount * have, currency))) return std::nullopt;
    // Rounds up so that the result never falls below the wish: 100'000 a year is 48.08 an hour and
    // becomes 49.
    return LeastPay{(amount * have + want - 1) / want, ofProfile};
  };
  const auto saved = [&](const std::string& under, std::string_view from) -> std::optional<LeastPay> {
    const std::string* const answer = candidate.under(under);
    const auto pay = answer ? ParseSalary(*answer) : std::nullopt;
    return pay ? convert(pay->Amount, from, false) : std::nullopt;
  };
  const std::string_view named = unit.empty() ? "year" : unit;
  if (auto same = saved(payKey(currency, named), named)) return same;
  if (auto told = saved(payKey(currency, "year"), "year")) return told;
  // The profile's minimum is for a year and holds only in his own currency.
  if (text::equalFold(currency, currencyOf(candidate)))
    if (auto own = convert(candidate.profile.Preferences.SalaryMin, "year", true)) return own;
  // An answer that names no time is for a year, but where one is paid by the month.
  if (!paidMonthly(currency))
    if (auto year = saved(profile::ScopedKey(key, currency), "year")) return year;
  // The last resort is an answer saved for another unit: 50 an hour is 104'000 a year, or 8'667 a
  // month.
  for (const std::string_view other : {"year", "month", "hour"})
    if (auto found = saved(payKey(currency, other), other)) return found;
  return std::nullopt;
}

// No unit leaves the time unsaid. Any unit but month and hour is worded as a year, so days and
// weeks must not come here; wishedPay passes a unit only where the question states none, which
// leaves month or year.
std::string writtenPay(int64_t amount, std::string_view currency, Tongue tongue, std::optional<std::string_view> unit) {
  std::string digits = std::to_string(amount);
  const bool month = unit == "month", hour = unit == "hour";
  if (tongue == Tongue::English)
    return fmt::format("{} {}{}", digits, currency,
                       !unit   ? ""
                       : month ? " per month"
                       : hour  ? " per hour"
                               : " per year");
  if (tongue == Tongue::Spanish)
    return fmt::format("{} {}{}", digits, currency, !unit ? "" : month ? " al mes" : hour ? " por hora" : " al año");
  // Dots go in from the right, and "at" moves left past each group: 1234567 becomes 1234.567, then
  // 1.234.567.
  for (size_t at = digits.size(); at > 3;) digits.insert(at -= 3, ".");
  const std::string_view sign = currency == "BRL"   ? "R$"
                                : currency == "USD" ? "US$"
                                : currency == "EUR" ? "€"
                                                    : currency;
  return fmt::format("{} {}{}", sign, digits, !unit ? "" : month ? " por mês" : hour ? " por hora" : " por ano");
}

std::string withCurrency(std::string_view amount, std::string_view currency) {
  amount = text::trim(amount);
  // An amount that names its currency keeps it, even if the question is about another.
  if (amount.empty() || !CurrencyIn(amount).empty()) return std::string(amount);
  return fmt::format("{} {}", amount, currency);
}

std::string payKey(std::string_view currency, std::string_view unit) {
  // The trim lets an empty currency or unit drop out of the key without a stray space.
  return profile::ScopedKey(ValueSpecOf(IntentSalary).Key, text::trim(fmt::format("{} {}", currency, unit)));
}

// The flag returned with the value is true if the amount suits the currency and period asked, and
// false if it merely tells his wish as he holds it. Saved answers come before computed ones.
WishedPay wishedPay(const Known& known, std::string_view question) {
  // "Salary" alone may be the one he has.
  static const Phrases wish{"expectation",  "expectations", "expected",   "expect",       "desired",     "requirement",
                            "requirements", "target",       "would like", "looking for",  "minimum",     "range",
                            "to earn",      "ideal",        "accept",     "ganhar",       "receber",     "ganar",
                            "cobrar",       "esperas",      "aspiras",    "buscas",       "aceitaria",   "expecting",
                            "consider",     "targeting",    "you need",   "gustaria",     "pretensao",   "pretensoes",
                            "pretendido",   "pretendida",   "desejado",   "desejada",     "expectativa", "expectativas",
                            "esperada",     "faixa",        "pretension", "pretensiones", "deseado",     "deseada",
                            "esperado",     "aspiracion"};
  if (!wish.in(Normalize(question))) return {};
  const std::string currency = currencyFor(known, question), own = currencyOf(known.candidate);
  const std::string_view key = ValueSpecOf(IntentSalary).Key;
  const PayPeriod period = payPeriod(question, currency);
  const Tongue tongue = tongueOf(question, known.country);
  const auto inCurrency = [&](const Value& value) {
    return WishedPay{answer(withCurrency(value.Text, currency), fromBank), true};
  };
  const auto least = [&] {
    const auto pay = leastPay(known.candidate, currency, period.unit);
    if (!pay) return Value();
    // A period that the question states isn't repeated in the answer; a guessed one is written out
    // so that the number can't be misread.
    return answer(writtenPay(pay->amount, currency, tongue, period.stated ? std::nullopt : std::optional(period.unit)),
                  pay->ofProfile ? fromProfile : fromBank);
  };
  // This branch is for hours, days, weeks and months; a year, or no period at all, goes on below.
  if (!period.unit.empty()) {
    if (const Value value = answer(known.candidate.under(payKey(currency, period.unit)))) return inCurrency(value);
    if (!period.stated)
      if (const Value value = known.underScope(key, currency)) return inCurrency(value);  // saved for such a question
    if (Value value = least()) return {std::move(value), true};
    // A yearly amount would be read as one for the stated period, so none is given.
    if (period.stated) return {};
    // The wish in another currency is no answer to this, but says what it is where it can.
    const int64_t year = known.profile().Preferences.SalaryMin;
    return {year > 0 ? answer(writtenPay(year, own, tongue, ""), fromProfile) : Value(), false};
  }
  if (!currency.empty()) {
    if (const Value value = answer(known.candidate.under(payKey(currency, "year")))) return inCurrency(value);
    // Where one is paid by the month, an answer that names no period is none for a year.
    if (const Value value = known.underScope(key, currency); value && !(period.stated && paidMonthly(currency)))
      return inCurrency(value);
  }
  const bool forYear = period.stated || !paidMonthly(currency);  // a bare number would be taken for a month's
  const int64_t year = known.profile().Preferences.SalaryMin;
  // Saved answers in the asked currency are tried here because the profile's minimum is missing or
  // in another one.
  if (year <= 0 || currency != own)
    if (Value value = least(); value && forYear) return {std::move(value), true};
  if (year <= 0) return {};
  const bool saysTime = !period.stated && tongue == Tongue::Portuguese;
  // The amount stays in his own currency: a wish in EUR asked about in USD is returned in EUR with
  // false.
  return {
      answer(writtenPay(year, own, tongue, saysTime ? std::optional<std::string_view>("") : std::nullopt), fromProfile),
      forYear && currency == own};
}

bool contradictsWish(const Known& known, std::string_view question, std::string_view said, bool bare) {
  auto amount = rangeOf(said);
  // A bare entry is one number, so ParseSalary's reading replaces the range.
  if (const auto first = ParseSalary(said); bare && first) amount = {double(first->Amount), double(first->Amount)};
  if (!amount) return false;
  const std::string currency = currencyFor(known, question), own = currencyOf(known.candidate);
  const std::string_view named = CurrencyIn(said);
  // What is typed as a number alone loses the words around it.
  if (bare && !named.empty() && named != currency) return true;
  const PayPeriod asked = payPeriod(question, currency), given = payPeriod(said, "");
  // A period in the words said counts only if those words are kept; a bare number is read in the
  // period of the question.
  const std::string_view unit = given.stated && !bare ? given.unit : asked.unit;
  const std::string_view in = named.empty() ? std::string_view(currency) : named;
  const auto units = double(inYear(unit));
  const auto year = leastPay(known.candidate, in, "");
  // With no yearly wish in this currency there is one thing left to catch: his own minimum
  // repeated as if it were in the other currency, such as 60000 from EUR given for USD.
  if (!year || units == 0)  // his amount in another currency is none in this one
    return named.empty() && currency != own && amount->low == double(known.profile().Preferences.SalaryMin);
  const double high = amount->high * units, low = amount->low * units;  // in a year
  // The first test keeps the cast within range. Even the top of what was said must be enough for a
  // year's full-time pay.
  if (high < 1e12 && !canBeForYear(int64_t(high), in)) return true;
  // leastPay returns a saved yearly answer as it is, so one too low for a year is taken as
  // monthly: 6'000 BRL counts as 72'000.
  const double least = double(year->amount) * (canBeForYear(year->amount, in) ? 1 : 12);
  // For a wish of 100'000, a top below 98'000 or a bottom above 300'000 contradicts it. The margin
  // lets rounding pass, as 8'333 a month makes 99'996.
  return high < 0.98 * least || low > 3 * least;
}

}  // namespace quillon::answers
