#include "judge/wishes.h"

#include <algorithm>
#include <optional>

#include "base/pattern.h"
#include "base/text.h"
#include "judge/currencies.h"
#include "judge/described_pay.h"
#include "judge/pay.h"

namespace quillon::judge {
namespace {

constexpr double leastYear = 4000, mostYear = 250000;  // of a year's pay, in dollars
constexpr double leastMonth = 500, mostMonth = 10000;  // that somebody writes down as the least he wants
constexpr int fullTime = 2080;                         // hours of a year

// The hours that a posting pays for in a year. Some count the days of rest: "R$ 11,50 por hora, com 220 horas mensais".
int paidHours(std::string_view description) {
  static const Pattern ofMonth(
      R"((?i)\b(\d{2,3}) ?(?:h|horas|hours) (?:mensais|por m[eê]s|ao m[eê]s|a month|per month)\b)");
  const auto stated = ofMonth.find(description);
  return std::max(fullTime, stated ? 12 * int(text::integer((*stated)[1]).value_or(0)) : 0);
}

std::optional<LeastPay> leastPay(int64_t amount, std::string_view currency, std::string_view interval, int hours) {
  const Currency* const money = PricedCurrency(currency);
  if (amount <= 0 || !money) return {};
  if (interval.empty()) interval = TimeOfWish(amount, currency) == PayTime::Month ? "month" : "year";
  return LeastPay{double(amount) * TimesInAYear(interval), money, interval == "hour" ? fullTime : hours};
}

// The most that this can mean for a year, in its own currency, where so many hours of it are paid.
double mostInAYear(const jobs::Compensation& pay, const Currency& money, int hours) {
  const double amount = double(std::max(pay.Min, pay.Max));
  if (const double stated = amount * (pay.Interval == "hour" ? hours : TimesInAYear(pay.Interval));
      stated * money.Worth >= leastYear)
    return stated;
  // It doesn't say for what time, or says it wrongly: a year, a month or an hour.
  double most = amount;
  for (const int times : {12, hours})
    if (amount * times * money.Worth <= mostYear) most = std::max(most, amount * times);
  return most;
}

// "Ohio: $95,000; California: $180,000": an amount that would do may be his pay, wherever it stands.
bool namesEnough(std::string_view description, const LeastPay& least) {
  const double enough = least.Money->Is(Currency::Monthly) ? least.InAYear / 12 : least.InAYear;
  return std::ranges::any_of(NamedAmounts(description), [&](int64_t amount) {
    return double(amount) >= enough && double(amount) <= least.InAYear * 3;
  });
}

}  // namespace

bool PaidMonthly(std::string_view currency) {
  const Currency* const money = PricedCurrency(currency);
  return money && money->Is(Currency::Monthly);
}

PayTime TimeOfWish(int64_t amount, std::string_view currency) {
  const Currency* const money = PricedCurrency(currency);
  const double worth = money ? double(amount) * money->Worth : 0;
  const double least = money && money->Is(Currency::WellPaid) ? mostMonth : leastYear;
  if (!money || !money->Is(Currency::Monthly))
    return worth > leastMonth && worth < least ? PayTime::Month : PayTime::Year;
  return worth < least ? PayTime::Month : worth > mostMonth ? PayTime::Year : PayTime::Unsure;
}

bool LeastPay::IsAbove(const jobs::Compensation& pay) const {
  const Currency* const money = PricedCurrency(pay.Currency);
  if (!money || pay.Max <= 0) return false;
  const double most = mostInAYear(pay, *money, Hours);
  // Currencies are compared by what they are roughly worth, so a third is allowed for.
  return money == Money ? most < InAYear : most * money->Worth * 1.3 < InAYear * Money->Worth;
}

PayWishes::PayWishes(const profile::Preferences& wanted)
    : minimum_(wanted.SalaryMin), currency_(wanted.SalaryCurrency) {
  for (Wish& wish : WishesIn(wanted.Dealbreakers)) std::ranges::move(wish.Pay, std::back_inserter(limits_));
  const auto speaksOf = [&](JobKind kind) { return std::ranges::find(limits_, kind, &PayLimit::For) != limits_.end(); };
  byContract_ = speaksOf(JobKind::Employed) && speaksOf(JobKind::Contractor);
}

PayWishes::Demands PayWishes::For(const jobs::Job& job, const std::vector<jobs::Compensation>& pays) const {
  // An amount without a currency is in his own, or in that of the posting.
  const std::string_view usual = currency_.empty() && !pays.empty() ? pays.front().Currency : currency_;
  const int hours = paidHours(job.DescriptionText);
  std::vector<LeastPay> his, possible;  // what he says of such jobs, and of those that this one may be
  bool general = byContract_, open = false;
  for (const PayLimit& limit : limits_) {
    const auto is = IsOf(job, limit.For);
    const auto least = leastPay(limit.Least, limit.Currency.empty() ? usual : limit.Currency, limit.Interval, hours);
    // A posting that doesn't name its kind of contract usually employs people.
    if (!least || is == false || (!is && !byContract_ && limit.For == JobKind::Contractor)) continue;
    open |= limit.Open;
    general |= limit.For == JobKind::Any || limit.For == JobKind::Employed;
    (is && limit.For != JobKind::Any ? his : possible).push_back(*least);
  }
  Demands demands;
  if (!his.empty()) {
    demands = {his, his};
  } else if (!possible.empty()) {  // where the kind is left open, the least that he wants for any is sure
    const auto [least, most] =
        std::ranges::minmax_element(possible, {}, [](const LeastPay& one) { return one.InAYear * one.Money->Worth; });
    if (general) demands.Sure = {*least};
    demands.Perhaps = {*most};
  }
  if (open) demands.Sure.clear();
  if (const auto least = leastPay(minimum_, currency_, "", hours)) demands.Sure.push_back(*least);
  return demands;
}

bool PayWishes::PaysTooLittle(const jobs::Job& job) const {
  if (minimum_ <= 0 && limits_.empty()) return false;
  const auto pays = NamedPay(job);
  if (pays.empty()) return false;
  return std::ranges::any_of(For(job, pays).Sure, [&](const LeastPay& least) {
    return std::ranges::all_of(pays, [&](const auto& pay) { return least.IsAbove(pay); }) &&
           (job.Pay || !namesEnough(job.DescriptionText, least));
  });
}

}  // namespace quillon::judge
