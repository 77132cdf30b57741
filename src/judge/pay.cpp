// What a posting pays, held against what the candidate wants.
#include <algorithm>
#include <optional>

#include "base/pattern.h"
#include "base/phrases.h"
#include "base/text.h"
#include "judge/countries.h"
#include "judge/currencies.h"
#include "judge/normalise.h"
#include "judge/posting_text_internal.h"
#include "judge/said_wishes.h"
#include "judge/values.h"
#include "judge/wishes.h"
#include "judge/words/wishes_internal.h"

namespace quillon::judge {
namespace {

// Null when nobody knows what it is worth: that tells a year's pay from a month's, and amounts apart that are far from
// each other.
const Currency* moneyOf(std::string_view currency) {
  const Currency* const found = FindCurrency(text::upper(text::trim(currency)));
  return found && found->Worth > 0 ? found : nullptr;
}

constexpr double leastYear = 4000, mostYear = 250000;  // of a year's pay, in dollars
constexpr double leastMonth = 500, mostMonth = 10000;  // that somebody writes down as the least he wants

constexpr double leastWage = 2400;  // of a year, wherever somebody works for it all day

// What an amount for some time comes to in a year; 0 when the time isn't known.
double inAYear(double amount, std::string_view interval) {
  constexpr std::pair<std::string_view, int> intervals[] = {
      {"year", 1}, {"month", 12}, {"week", 52}, {"day", 260}, {"hour", 2080}};
  const auto known = std::ranges::find(intervals, interval, [](const auto& one) { return one.first; });
  return known == std::end(intervals) ? 0 : amount * known->second;
}

// The most that this can mean for a year, in its own currency, where so many hours of it are paid.
double mostInAYear(const jobs::Compensation& pay, const Currency& money, int hours) {
  const double amount = double(std::max(pay.Min, pay.Max));
  if (const double stated = pay.Interval == "hour" ? amount * hours : inAYear(amount, pay.Interval);
      stated * money.Worth >= leastYear)
    return stated;
  // It doesn't say for what time, or says it wrongly: a year, a month or an hour.
  double most = amount;
  for (const int times : {12, hours})
    if (amount * times * money.Worth <= mostYear) most = std::max(most, amount * times);
  return most;
}

// The pay in a sentence that begins with it: "$75,000/yr - $95,000/yr, plus equity". `before` leads to the first
// amount.
std::optional<jobs::Compensation> payIn(std::string_view before, std::string_view text, std::string_view dollars) {
  static const std::string codes = [] {
    std::vector<std::string_view> known;
    for (const Currency& currency : Currencies())
      if (currency.Worth > 0) known.push_back(currency.Code);
    return fmt::format("(?:{})", text::join(known, "|"));
  }();
  static const Pattern amount(R"((?i)(\$|€|£|\b)" + codes + R"(\s)?\s?(\d[\d.,]*)(?:\s?(k|mil)\b)?)"),
      sign(R"((?:\$|€|£|\b)" + codes + R"()\s*$)"), code("(?i)^\\s?(?:" + codes + R"(|reais|euros)\b)"),
      until(R"((?i)^\s*(?:(?:/|per|an?|por|ao)\s?\pL+\.?)?\s*(?:-|–|—|to|and|a|até|e)\s*$)");
  jobs::Compensation pay;
  size_t end = 0, count = 0;
  for (const Match& match : amount.findAll(text)) {
    // Other numbers of the sentence are none of its pay: "for 40 hours".
    if (count > 0 && !match.has(1) && !until.matches(text.substr(end, match.start - end))) continue;
    const auto value = ParseMoneyRange(fmt::format("{}{}", match[2], match.has(3) ? "k" : ""));
    if (!value) continue;
    pay.Min = count == 0 ? value->Max : std::min(pay.Min, value->Max);
    pay.Max = std::max(pay.Max, value->Max);
    end = match.end;
    ++count;
  }
  if (count == 0 || (!sign.matches(before) && !code.matches(text.substr(end)))) return {};
  // clang-format off
  static const Phrases openEnd{"from", "starting", "starts", "minimum", "least", "above", "over", "partir", "minimo",
                               "acima", "desde"},
      intervals{{1, {"hour", "hr", "hourly", "hora"}}, {2, {"day", "daily", "dia"}}, {4, {"week", "weekly", "semana"}},
                {8, {"month", "monthly", "mo", "mes", "mensal", "mensais"}},
                {16, {"year", "yearly", "yr", "annum", "annual", "annually", "pa", "ano", "anual"}}};
  // clang-format on
  const std::string around = fmt::format("{}{}", before, text::firstCharacters(text, 80)), plain = NormText(around);
  if (count == 1 && (openEnd.in(NormText(before)) || text.substr(end).starts_with("+"))) pay.Max = 0;
  static const Phrases reais{"reais"}, euros{"euros"};
  pay.Currency = reais.in(plain) ? "BRL" : euros.in(plain) ? "EUR" : ParseMoneyRange(around).value_or(pay).Currency;
  if (pay.Currency == "USD" && !text::contains(around, "US")) pay.Currency = dollars;
  const uint32_t interval = intervals.in(plain);
  pay.Interval = interval == 1    ? "hour"
                 : interval == 2  ? "day"
                 : interval == 4  ? "week"
                 : interval == 8  ? "month"
                 : interval == 16 ? "year"
                                  : "";
  return pay;
}

// What is paid beside somebody's work, or by others: "R$ 900 por mês de vale-refeição".
const Phrases& otherMoney() {
  static const Phrases words{"bonus",   "commission", "commissions", "comissao",    "comissoes",
                             "stipend", "allowance",  "budget",      "vale",        "auxilio",
                             "revenue", "ote",        "per project", "por projeto", "pelo projeto"};
  return words;
}

// "£19.20 per hour", "R$ 45 por hora": nobody needs to say that this is pay, where one could live on it.
std::optional<jobs::Compensation> unlabelledPay(std::string_view sentence, std::string_view dollars) {
  static const Pattern timed(
      R"((?i)((?:R\$|US\$|\$|€|£|\b(?:BRL|USD|EUR|GBP)\b)\s?)\d[\d.,]*(?:\s?(?:k|mil)\b)?)"
      R"((?:\s?(?:-|–|—|to|and|a|e|até)\s?(?:R\$|US\$|\$|€|£)?\s?\d[\d.,]*(?:\s?(?:k|mil)\b)?)?)"
      R"(\s?(?:(?:/|per|an?|por|ao)\s?(?:hour|hr|h|hora|day|dia|week|semana|month|m[eê]s|year|yr|annum|ano)|pa|p\.a\.?|mensais|hourly|annually)\b)");
  const auto match = timed.find(sentence);
  if (!match) return {};
  // Beside it, behind a comma, other money may be spoken of.
  const size_t before = sentence.substr(0, match->start).rfind(", "), after = sentence.find(", ", match->end);
  const std::string_view clause =
      sentence.substr(before == sentence.npos ? 0 : before, after - (before == sentence.npos ? 0 : before));
  static const Phrases others{"customers", "clients", "clientes", "save",   "saves",       "fee",         "fees",
                              "diem",      "meal",    "meals",    "lunch",  "refeicao",    "alimentacao", "overtime",
                              "extra",     "rent",    "costs",    "extras", "mensalidade", "courses",     "cursos"};
  const std::string normal = NormText(clause);
  if (otherMoney().in(normal) || others.in(normal)) return {};
  auto pay = payIn((*match)[1], sentence.substr(match->start + (*match)[1].size(), match->end - match->start), dollars);
  const Currency* const money = pay ? moneyOf(pay->Currency) : nullptr;
  if (!money || inAYear(double(std::max(pay->Min, pay->Max)), pay->Interval) * money->Worth < leastWage) return {};
  return pay;
}

// "Day rate of £150" and "Valor hora: R$ 45" as "£150 per day" and "R$ 45 por hora", "OTE £55,000, basic £36,000" as
// "basic salary £36,000".
std::string withPlainPay(std::string_view written) {
  static const std::string money =
      R"(((?:R\$|US\$|\$|€|£)\s?\d[\d.,]*(?:\s?(?:-|–|to|a)\s?(?:R\$|US\$|\$|€|£)?\s?\d[\d.,]*)?))";
  static const Pattern rate(R"((?i)\b(?:(hour|day|week|month)(?:ly)?|daily) rate(?:\s+(?:of|is)\b|\s*:)?\s*)" + money +
                            R"(|\bvalor(?:\s+(?:da|por))?\s+(hora|dia)(?:\s+de\b|\s*:)?\s*)" + money);
  static const Pattern targets("(?i)\\bOTE(?: of|:)? " + money + "k?,? ?|" + money + "k? OTE\\b,? ?"),
      basic("(?i)\\bbasic(?: of|:)? " + money);
  const std::string sentence = basic.replaceAll(
      targets.replaceAll(written, ""), [](const Match& match) { return fmt::format("basic salary {}", match[1]); });
  return rate.replaceAll(sentence, [](const Match& match) {
    return match.has(3) ? fmt::format("{} por {}", match[4], match[3])
                        : fmt::format("{} per {}", match[2], match.has(1) ? match[1] : "day");
  });
}

// The pay ranges that a description names. One without an end has no Max.
std::vector<jobs::Compensation> describedPay(const jobs::Job& job) {
  // "$" is the money of where the job is.
  const Currency* const home = moneyOf(CountryCurrency(CountryOf(job.Location)));
  const std::string_view dollars = home && home->Is(Currency::Dollars) ? home->Code : "USD";
  static const Pattern beside(
      R"((?i)\s(?:with|plus|mais|com|\+)\s|\s(?:and|e)\s(?-i:[a-z]{3}))");  // "$110,000 with a bonus"
  static const Pattern label(
      R"((?i)(?:salary|salaries|compensation|base\s+pay|\bpay(?:\s+(?:range|rate|scale|band|is)|\s*:)|remunera[cç][aã]o|)"
      R"(sal[aá]rio|salarial|sueldo|\brate\s+is|\bwe\s+pay|\bpagamos)([^\d\n]{0,60}?)\d)");
  std::vector<jobs::Compensation> all;
  for (const std::string_view written : sentencesOf(job.DescriptionText)) {
    const std::string sentence = withPlainPay(written);
    const auto match = label.find(sentence);
    std::optional<jobs::Compensation> pay;
    if (!match)
      pay = unlabelledPay(sentence, dollars);
    else if (const auto more = beside.find(sentence, match->end);
             !otherMoney().in(NormText(sentence.substr(0, more ? more->start : sentence.npos))))
      pay = payIn((*match)[1], sentence.substr(match->end - 1, more ? more->start + 1 - match->end : sentence.npos),
                  dollars);
    if (pay) all.push_back(std::move(*pay));
  }
  return all;
}

// ---- what he wants ------------------------------------------------------------------------------------------------

struct Minimum {
  double inAYear;
  const Currency* money;
  int hours;  // of a year, for what is paid by the hour
};

std::vector<PayLimit> payLimitsOf(const profile::Preferences& wanted) {
  std::vector<PayLimit> limits;
  for (Wish& wish : WishesIn(wanted.Dealbreakers)) std::ranges::move(wish.Pay, std::back_inserter(limits));
  return limits;
}

// What he wants for this job. Where its kind is left open, the least of what he wants for any is sure.
struct Minima {
  std::vector<Minimum> Sure, Perhaps;
};
Minima minimaFor(const jobs::Job& job, const profile::Preferences& wanted, const std::vector<PayLimit>& limits,
                 const std::vector<jobs::Compensation>& pays) {
  // An amount without a currency is in his own, or in that of the posting.
  const std::string usual =
      wanted.SalaryCurrency.empty() && !pays.empty() ? pays.front().Currency : wanted.SalaryCurrency;
  // "R$ 11,50 por hora, com 220 horas mensais": days of rest are among them.
  static const Pattern ofMonth(
      R"((?i)\b(\d{2,3}) ?(?:h|horas|hours) (?:mensais|por m[eê]s|ao m[eê]s|a month|per month)\b)");
  const auto stated = ofMonth.find(job.DescriptionText);
  const int hours = std::max(2080, stated ? 12 * int(text::integer((*stated)[1]).value_or(0)) : 0);
  const auto minimum = [&](int64_t least, std::string_view currency, std::string_view interval) {
    const Currency* const money = moneyOf(currency);
    if (least <= 0 || !money) return std::optional<Minimum>();
    if (interval.empty()) interval = TimeOfWish(least, currency) == PayTime::Month ? "month" : "year";
    return std::optional(Minimum{inAYear(double(least), interval), money, interval == "hour" ? 2080 : hours});
  };
  const auto speaksOf = [&](JobKind kind) { return std::ranges::find(limits, kind, &PayLimit::For) != limits.end(); };
  const bool both = speaksOf(JobKind::Employed) && speaksOf(JobKind::Contractor);
  std::vector<Minimum> his, possible;  // what he says of such jobs, and of those that this one may be
  bool general = both, open = false;
  for (const PayLimit& limit : limits) {
    const auto is = IsOf(job, limit.For);
    const auto least = minimum(limit.Least, limit.Currency.empty() ? usual : limit.Currency, limit.Interval);
    // Most postings leave the contract unsaid, and employ people.
    if (!least || is == false || (!is && !both && limit.For == JobKind::Contractor)) continue;
    open |= limit.Open;
    general |= limit.For == JobKind::Any || limit.For == JobKind::Employed;
    (is && limit.For != JobKind::Any ? his : possible).push_back(*least);
  }
  Minima minima;
  if (!his.empty()) {
    minima = {his, his};
  } else if (!possible.empty()) {
    const auto [least, most] =
        std::ranges::minmax_element(possible, {}, [](const Minimum& one) { return one.inAYear * one.money->Worth; });
    if (general) minima.Sure = {*least};
    minima.Perhaps = {*most};
  }
  if (open) minima.Sure.clear();
  if (const auto least = minimum(wanted.SalaryMin, wanted.SalaryCurrency, "")) minima.Sure.push_back(*least);
  return minima;
}

bool isBelow(const jobs::Compensation& pay, const Minimum& minimum) {
  const Currency* const money = moneyOf(pay.Currency);
  if (!money || pay.Max <= 0) return false;
  const double most = mostInAYear(pay, *money, minimum.hours);
  // Exchange rates move, but not by a third overnight.
  return money == minimum.money ? most < minimum.inAYear
                                : most * money->Worth * 1.3 < minimum.inAYear * minimum.money->Worth;
}

// "Ohio: $95,000; California: $180,000": an amount that would do may be his pay, wherever it stands.
bool namesEnough(std::string_view description, const Minimum& minimum) {
  static const Pattern amount(R"((?i)[$€£]\s?\d[\d.,]*(?:\s?k\b)?)");
  const double enough = minimum.money->Is(Currency::Monthly) ? minimum.inAYear / 12 : minimum.inAYear;
  return std::ranges::any_of(amount.findAll(description), [&](const Match& match) {
    const auto value = ParseMoneyRange(match[0]);
    return value && double(value->Max) >= enough && double(value->Max) <= minimum.inAYear * 3;
  });
}

}  // namespace

bool PaidMonthly(std::string_view currency) {
  const Currency* const money = moneyOf(currency);
  return money && money->Is(Currency::Monthly);
}

PayTime TimeOfWish(int64_t amount, std::string_view currency) {
  const Currency* const money = moneyOf(currency);
  const double worth = money ? double(amount) * money->Worth : 0;
  const double least = money && money->Is(Currency::WellPaid) ? mostMonth : leastYear;
  if (!money || !money->Is(Currency::Monthly))
    return worth > leastMonth && worth < least ? PayTime::Month : PayTime::Year;
  return worth < least ? PayTime::Month : worth > mostMonth ? PayTime::Year : PayTime::Unsure;
}

bool PaysTooLittle(const jobs::Job& job, const profile::Preferences& wanted) {
  const std::vector<PayLimit> limits = payLimitsOf(wanted);
  if (wanted.SalaryMin <= 0 && limits.empty()) return false;
  const auto pays = job.Pay ? std::vector{*job.Pay} : describedPay(job);
  if (pays.empty()) return false;
  const std::vector<Minimum> minima = minimaFor(job, wanted, limits, pays).Sure;
  return std::ranges::any_of(minima, [&](const Minimum& minimum) {
    return std::ranges::all_of(pays, [&](const auto& pay) { return isBelow(pay, minimum); }) &&
           (job.Pay || !namesEnough(withPlainPay(job.DescriptionText), minimum));
  });
}

bool NamesNoPay(const jobs::Job& job) {
  static const Phrases unnamed = phrasesOf(words::payUnnamed);
  return !job.Pay && unnamed.in(NormText(job.DescriptionText)) && describedPay(job).empty();
}

bool LeavesPayOpen(const jobs::Job& job, const profile::Preferences& wanted) {
  const std::vector<PayLimit> limits = payLimitsOf(wanted);
  if (limits.empty()) return false;
  const auto pays = job.Pay ? std::vector{*job.Pay} : describedPay(job);
  const std::vector<Minimum> minima = minimaFor(job, wanted, limits, pays).Perhaps;
  if (minima.empty()) return false;
  return NamesNoPay(job) || std::ranges::any_of(pays, [&](jobs::Compensation pay) {
           pay.Max = pay.Min;
           return std::ranges::any_of(minima, [&](const Minimum& minimum) { return isBelow(pay, minimum); });
         });
}

}  // namespace quillon::judge
