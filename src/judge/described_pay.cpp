/*
 * Reads pay out of a posting's free text. NamedPay takes the listing's own pay if there is one,
 * and otherwise goes through the description sentence by sentence. withPlainPay first rewrites a
 * sentence into the forms that the patterns expect; then a label such as "salary" sends it to
 * payIn, and a sentence without a label goes to unlabelledPay, which asks for a time and a
 * plausible yearly sum before it relies on payIn too. NamedAmounts shares only the rewriting and
 * collects amounts without asking what they are for.
 */
#include "judge/described_pay.h"

#include <algorithm>

#include "base/pattern.h"
#include "base/phrases.h"
#include "base/text.h"
#include "judge/countries.h"
#include "judge/currencies.h"
#include "judge/normalise.h"
#include "judge/pay.h"
#include "judge/posting_text_internal.h"

namespace quillon::judge {
namespace {

// The pay in a sentence that begins with it: "$75,000/yr - $95,000/yr, plus equity". `before` leads to the first
// amount.
std::optional<jobs::Compensation> payIn(std::string_view before, std::string_view text, std::string_view dollars) {
  static const std::string codes = [] {
    std::vector<std::string_view> known;
    for (const Currency& currency : Currencies())
      if (currency.Worth > 0) known.push_back(currency.Code);
    return fmt::format("(?:{})", text::join(known, "|"));
  }();
  // In `amount`, group 1 is a sign or code before the number, 2 the digits and 3 "k" or "mil".
  // `until` matches what may stand between the two ends of a range, such as "/yr - ".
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
    // The first amount sets Min outright, because a Min that is still zero would win every
    // comparison. "75,000/yr - $95,000/yr" gives 75,000 and then 95,000 as Max; a single amount is
    // both.
    pay.Min = count == 0 ? value->Max : std::min(pay.Min, value->Max);
    pay.Max = std::max(pay.Max, value->Max);
    end = match.end;
    ++count;
  }
  // A currency has to stand right before the first amount or right after the last one. So "salary
  // review after 12 months" yields nothing.
  if (count == 0 || (!sign.matches(before) && !code.matches(text.substr(end)))) return {};
  static const Phrases openEnd{"from", "starting", "starts", "minimum", "least", "above",
                               "over", "partir",   "minimo", "acima",   "desde"};
  const std::string around = fmt::format("{}{}", before, text::firstCharacters(text, 80)), plain = NormText(around);
  // One amount with an open end keeps its Min and gets a Max of 0: "from $50,000" or "$50,000+".
  if (count == 1 && (openEnd.in(NormText(before)) || text.substr(end).starts_with("+"))) pay.Max = 0;
  static const Phrases reais{"reais"}, euros{"euros"};
  pay.Currency = reais.in(plain) ? "BRL" : euros.in(plain) ? "EUR" : ParseMoneyRange(around).value_or(pay).Currency;
  // A bare "$" was read as USD, so it becomes the caller's dollars, unless "US" is in the text, as
  // in "US$" or "USD".
  if (pay.Currency == "USD" && !text::contains(around, "US")) pay.Currency = dollars;
  pay.Interval = PayTimeIn(around);
  return pay;
}

// What is paid beside somebody's work, or by others: "R$ 900 por mês de vale-refeição".
const Phrases& otherMoney() {
  static const Phrases words{"bonus",   "commission", "commissions", "comissao",    "comissoes",
                             "stipend", "allowance",  "budget",      "vale",        "auxilio",
                             "revenue", "ote",        "per project", "por projeto", "pelo projeto"};
  return words;
}

// An amount for a time that is enough to live on is pay, even where no word says so: "£19.20 per hour".
std::optional<jobs::Compensation> unlabelledPay(std::string_view sentence, std::string_view dollars) {
  static const Pattern timed(R"((?i)((?:R\$|US\$|\$|€|£|\b(?:BRL|USD|EUR|GBP)\b)\s?)\d[\d.,]*(?:\s?(?:k|mil)\b)?)"
                             R"((?:\s?(?:-|–|—|to|and|a|e|até)\s?(?:R\$|US\$|\$|€|£)?\s?\d[\d.,]*(?:\s?(?:k|mil)\b)?)?)"
                             R"(\s?(?:(?:/|per|an?|por|ao)\s?)?)" +
                             patternOf(PayTimeWords()));
  // Only the first amount with a time is looked at; a later one in the same sentence isn't tried
  // if this one is rejected.
  const auto match = timed.find(sentence);
  if (!match) return {};
  // What stands between other commas may be about other money.
  const size_t before = sentence.substr(0, match->start).rfind(", "), after = sentence.find(", ", match->end);
  // Commas within "1,200" don't split, since a blank must follow. Without a later comma the length
  // is far too large, and substr stops at the end of the sentence.
  const std::string_view clause =
      sentence.substr(before == sentence.npos ? 0 : before, after - (before == sentence.npos ? 0 : before));
  static const Phrases others{"customers", "clients", "clientes", "save",   "saves",       "fee",         "fees",
                              "diem",      "meal",    "meals",    "lunch",  "refeicao",    "alimentacao", "overtime",
                              "extra",     "rent",    "costs",    "extras", "mensalidade", "courses",     "cursos"};
  const std::string normal = NormText(clause);
  if (otherMoney().in(normal) || others.in(normal)) return {};
  // Group 1 is the sign, which payIn needs in `before` to accept the amount; the text then begins
  // at the first digit.
  auto pay = payIn((*match)[1], sentence.substr(match->start + (*match)[1].size(), match->end - match->start), dollars);
  const Currency* const money = pay ? PricedCurrency(pay->Currency) : nullptr;
  constexpr double leastWage = 2400;  // dollars a year: nobody works full time for less
  // With twelve months a year and a Worth of 1, 150 a month makes 1,800 and is dropped, while 250
  // makes 3,000 and stays. A currency without a known worth is dropped as well.
  if (!money || double(std::max(pay->Min, pay->Max)) * TimesInAYear(pay->Interval) * money->Worth < leastWage)
    return {};
  return pay;
}

// "Day rate of £150" and "Valor hora: R$ 45" as "£150 Day" and "R$ 45 hora", "OTE £55,000, basic £36,000" as
// "basic salary £36,000".
std::string withPlainPay(std::string_view written) {
  static const std::string money =
      R"(((?:R\$|US\$|\$|€|£)\s?\d[\d.,]*(?:\s?(?:-|–|to|a)\s?(?:R\$|US\$|\$|€|£)?\s?\d[\d.,]*)?))";
  static const std::string time = fmt::format("({})", patternOf(PayTimeWords()));
  // The time moves behind the amount, because unlabelledPay looks for it there. Groups 1 and 2
  // belong to the "rate" form, 3 and 4 to the "valor" form.
  static const Pattern rate("(?i)" + time + R"( rate(?:\s+(?:of|is)\b|\s*:)?\s*)" + money +
                            R"(|\bvalor(?:\s+(?:da|por))?\s+)" + time + R"((?:\s+de\b|\s*:)?\s*)" + money);
  static const Pattern targets("(?i)\\bOTE(?: of|:)? " + money + "k?,? ?|" + money + "k? OTE\\b,? ?"),
      basic("(?i)\\bbasic(?: of|:)? " + money);
  // Target earnings go first, or their "OTE" would make NamedPay discard the whole sentence as
  // other money. "basic" gains the word "salary" so that the label pattern finds it.
  const std::string sentence = basic.replaceAll(
      targets.replaceAll(written, ""), [](const Match& match) { return fmt::format("basic salary {}", match[1]); });
  return rate.replaceAll(sentence, [](const Match& match) {
    return match.has(3) ? fmt::format("{} {}", match[4], match[3]) : fmt::format("{} {}", match[2], match[1]);
  });
}

}  // namespace

std::vector<jobs::Compensation> NamedPay(const jobs::Job& job) {
  if (job.Pay) return {*job.Pay};
  // "$" is the money of where the job is.
  const Currency* const home = PricedCurrency(CountryCurrency(CountryOf(job.Location)));
  const std::string_view dollars = home && home->Is(Currency::Dollars) ? home->Code : "USD";
  // Case counts after "and" or "e": three small letters begin other matter, as in "and bonus", but
  // "and $60,000" or "and USD 60,000" still belongs to the range.
  static const Pattern beside(
      R"((?i)\s(?:with|plus|mais|com|\+)\s|\s(?:and|e)\s(?-i:[a-z]{3}))");  // "$110,000 with a bonus"
  static const Pattern label(
      R"((?i)(?:salary|salaries|compensation|base\s+pay|\bpay(?:\s+(?:range|rate|scale|band|is)|\s*:)|remunera[cç][aã]o|)"
      R"(sal[aá]rio|salarial|sueldo|\brate\s+is|\bwe\s+pay|\bpagamos)([^\d\n]{0,60}?)\d)");
  std::vector<jobs::Compensation> all;
  for (const std::string_view written : sentencesOf(job.DescriptionText)) {
    const std::string sentence = withPlainPay(written);
    const auto match = label.find(sentence);
    // The label's match includes the first digit, so the amount begins at match->end - 1. In
    // "Salary: $110,000 with a bonus" the match ends at 10 and `more` starts at 16, which leaves
    // the 7 characters "110,000"; "bonus" lies behind the cut and does no harm. A labelled
    // sentence that fails isn't tried as unlabelled.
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

std::vector<int64_t> NamedAmounts(std::string_view description) {
  // Each amount needs its own sign: "$75,000 - 95,000" gives only 75,000, and "USD 900" gives
  // nothing.
  static const Pattern amount(R"((?i)[$€£]\s?\d[\d.,]*(?:\s?k\b)?)");
  const std::string plain = withPlainPay(description);
  std::vector<int64_t> all;
  for (const Match& match : amount.findAll(plain))
    if (const auto value = ParseMoneyRange(match[0])) all.push_back(value->Max);
  return all;
}

}  // namespace quillon::judge
