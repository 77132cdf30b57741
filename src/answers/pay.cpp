#include "answers/amounts.h"
#include "answers/intents.h"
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
  static constexpr std::pair<uint32_t, std::string_view> units[]{
      {hour, "hour"}, {day, "day"}, {week, "week"}, {month, "month"}, {year, ""}};
  const uint32_t found = phrases.in(Normalize(question));
  for (const auto& [mark, unit] : units)
    if (found & mark) return {unit, true};
  return {paidMonthly(currency) && tongueOf(question, "br") != Tongue::English ? "month" : "", false};
}

bool paidMonthly(std::string_view currency) {
  static const Phrases currencies{"brl", "mxn", "clp", "cop", "ars", "pen", "uyu"};
  return currencies.of(text::lower(currency)) != 0;
}

std::string yearlyPay(int64_t amount, std::string_view currency, Tongue tongue) {
  std::string digits = std::to_string(amount);
  if (tongue == Tongue::English) return fmt::format("{} {} per year", digits, currency);
  if (tongue == Tongue::Spanish) return fmt::format("{} {} al año", digits, currency);
  for (size_t at = digits.size(); at > 3;) digits.insert(at -= 3, ".");
  const std::string_view sign = currency == "BRL"   ? "R$"
                                : currency == "USD" ? "US$"
                                : currency == "EUR" ? "€"
                                                    : currency;
  return fmt::format("{} {} por ano", sign, digits);
}

std::string withCurrency(std::string_view amount, std::string_view currency) {
  amount = text::trim(amount);
  if (amount.empty() || !CurrencyIn(amount).empty()) return std::string(amount);
  return fmt::format("{} {}", amount, currency);
}

std::string payKey(std::string_view currency, std::string_view unit) {
  return profile::ScopedKey(ValueSpecOf(IntentSalary).Key, text::trim(fmt::format("{} {}", currency, unit)));
}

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
  const std::string currency = known.currencyFor(question);
  const std::string_view key = ValueSpecOf(IntentSalary).Key;
  const std::string own = text::upper(text::trim(known.profile().Preferences.SalaryCurrency));
  const PayPeriod period = payPeriod(question, currency);
  const auto inCurrency = [&](const Value& value) {
    return WishedPay{answer(withCurrency(value.Text, currency), fromBank), true};
  };
  if (!period.unit.empty()) {
    if (const Value value = answer(known.candidate.under(payKey(currency, period.unit)))) return inCurrency(value);
    if (period.stated) return {};
    if (const Value value = known.underScope(key, currency)) return inCurrency(value);  // saved for such a question
    // The wish for a year is no answer to another period, but says what it is where it can.
    Value value = answer(known.candidate.byDefault(key), fromProfile);
    if (value) value.Text = yearlyPay(known.profile().Preferences.SalaryMin, own, tongueOf(question, known.country));
    return {std::move(value), false};
  }
  if (!currency.empty()) {
    if (const Value value = answer(known.candidate.under(payKey(currency, "year")))) return inCurrency(value);
    // Where one is paid by the month, an answer that names no period is none for a year.
    if (const Value value = known.underScope(key, currency); value && !(period.stated && paidMonthly(currency)))
      return inCurrency(value);
  }
  const bool forYear = period.stated || !paidMonthly(currency);  // a bare number would be taken for a month's
  return {answer(known.candidate.byDefault(key), fromProfile), forYear && (currency.empty() || currency == own)};
}

}  // namespace quillon::answers
