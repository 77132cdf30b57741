#include "answers/amounts.h"

#include <cmath>

#include "answers/numbers_internal.h"
#include "answers/phrases_internal.h"
#include "answers/words/labels_internal.h"
#include "answers/words/pay_internal.h"
#include "base/written.h"
#include "judge/currencies.h"

namespace quillon::answers {

std::string AmountText(std::string_view text) {
  static const Pattern amount(R"(\d[\d.,\s]*)");
  const auto match = amount.find(text);
  if (!match) return "";
  const std::string_view found = text::trimRightOf(text::trim((*match)[0]), ".,");
  static const Pattern thousands(R"(^\d{1,3}([.,\s]\d{3})+$|^\d{1,2}(,\d{2})+,\d{3}$)");  // "16,50,000" in India
  const bool grouped = thousands.matches(found);
  std::string plain;
  for (const char c : found)
    if ((c >= '0' && c <= '9') || (!grouped && (c == '.' || c == ','))) plain += c;
  // "80k", "5 mil", "80-100k"
  static const Pattern thousand(R"((?i)^\s*(?:(?:-|–|to|a|até)\s*\d[\d.,\s]*)?(?:k|mil)\b)");
  if (!thousand.matches(text.substr(match->end))) return plain;
  const auto number = text::number(text::replaceAll(plain, ",", "."));
  return number && *number < 1e9 ? std::to_string(std::llround(*number * 1000)) : plain;
}

std::string_view CurrencyIn(std::string_view text) {
  const std::string upper = text::upper(text);
  for (const std::string_view word :
       text::splitWhere(upper, [](char32_t c) { return !text::isLetter(c) && !text::isDigit(c) && c != U'_'; }))
    if (const judge::Currency* const named = judge::FindCurrency(word);
        named && !named->Is(judge::Currency::MayBeAWord))
      return named->Code;
  static const Pattern beside(R"(\b([A-Z]{3})\s?\d|\d\s?([A-Z]{3})\b)");
  for (const Match& match : beside.findAll(text))
    if (const judge::Currency* const named = judge::FindCurrency(match.has(1) ? match[1] : match[2]))
      return named->Code;
  static const auto names = [] {
    std::vector<std::pair<std::string_view, Phrases>> all;
    for (const Row& row : rowsOf(words::namesOfCurrencies)) all.emplace_back(row[0], phrasesOf(row[1]));
    return all;
  }();
  const std::string normal = Normalize(text);
  std::string_view found;
  for (const auto& [code, phrases] : names)
    if (phrases.in(normal)) {
      if (!found.empty()) return "";
      found = code;
    }
  if (!found.empty()) return found;
  return judge::SignedCurrency(text);
}

std::string_view LocalMoneyIn(std::string_view text, std::string_view local) {
  static const Pattern sign(R"((?:^|[^\p{L}])\$)"), pesos(R"((?i)\bpesos\b)"),
      crowns(R"((?i)(?:^|[\d\s])(?:kr|kron(?:er|or))(?:[^\p{L}]|$))");
  if (crowns.matches(text) && isOneOf<words::paidInCrowns>(text::lower(local))) return local;
  const judge::Currency* const own = judge::FindCurrency(local);
  if (pesos.matches(text)) return own && own->Is(judge::Currency::Pesos) ? own->Code : std::string_view();
  if (!sign.matches(text)) return {};
  return own && own->Is(judge::Currency::Dollars) ? own->Code : "USD";
}

std::optional<Salary> ParseSalary(std::string_view text) {
  const auto number = text::number(text::replaceAll(AmountText(text), ",", "."));
  if (!number || !(*number > 0) || !(*number < 9e15)) return std::nullopt;
  return Salary{int64_t(*number), CurrencyIn(text)};
}

bool NumericOnly(std::string_view label) { return mentions<words::numberOnly>(Normalize(label)); }

// Whether the currency may not stand there, or the question names the same one already.
static bool goesWithoutCurrency(std::string_view pay, std::string_view question) {
  const std::string_view named = CurrencyIn(question);
  if (NumericOnly(question)) return true;
  if (named.empty() || named != CurrencyIn(pay)) return false;
  // "60000 EUR a month" says more than "in EUR", and no more than "monthly in EUR".
  const std::string asked = " " + Normalize(question), said = Normalize(pay);
  return std::ranges::all_of(text::fields(said), [&](std::string_view word) {
    return isOneOf<words::aroundCurrencies>(word) || hasDigit(word) || !CurrencyIn(word).empty() ||
           CurrencyIn(text::upper(word)) == named || text::contains(asked, fmt::format(" {}", word));
  });
}

std::string PayBeside(std::string_view pay, std::string_view words, std::string_view affix, std::string_view example) {
  std::string question = fmt::format("{} {}", words, affix);
  const judge::Currency* const paid = judge::FindCurrency(CurrencyIn(pay));
  static const Pattern around(R"([\s()\[\],:;/]+)");
  const auto names = [&](std::string_view sign) { return !sign.empty() && judge::MayMean(sign, *paid); };
  if (paid && std::ranges::any_of(around.split(question), names)) question += fmt::format(" {}", paid->Code);
  static const Pattern time(R"((?i)^(.*\d.*?)\s*(?:/|\b(?:an?|per|por|al|ao)\b)\s*(\p{L}+)\s*$)");
  const auto timed = time.find(pay);
  static const Phrases month{"month", "mes"};
  const bool usual = !timed || (paid && (month.of(Normalize((*timed)[2])) != 0) == paid->Is(judge::Currency::Monthly));
  if (std::string amount = AmountText(pay);
      !amount.empty() &&
      (goesWithoutCurrency(pay, question) || (usual && matches<words::introducesAnExample>(example))))
    return amount;
  return std::string(timed && HasPhrase(Normalize(question), Normalize((*timed)[2])) ? (*timed)[1] : pay);
}

// "T€", "TEUR", "tkr", "R$ mil", "€'000", "mil reais", "x 1.000 euro", "in thousands", "(k)": that pay is counted in
// thousands, and of which money. But "1.000 €" alone is an amount, and a "401(k)" none.
static const Pattern& thousands() {
  static const Pattern all(
      fmt::format(R"((?i)\b(?:{1}|t)\.?\s?(?:(?:of|de|di)\s|d['’])?{0}|{0}\s?(?:{1}|t\b|['’,.]?0{{3}}\b)|)"
                  R"((?:\b(?:in|en|em|i|w|v|per|x)\s?|×\s?){0}?\s?1[ .,]?0{{3}}(?:['’]?s)?\b(?:\s?{0})?|)"
                  R"((?:\b(?:in|en|em|i|w|v)\s+|(?:^|\s)\(\s*|^\W*){1})",
                  words::moneyInThousands, words::thousandsCounted));
  return all;
}

double PayUnitIn(std::string_view affix, std::string_view question) {
  const std::string all = Normalize(fmt::format("{} {}", affix, question));
  if (mentions<words::crores>(all)) return mentions<words::lakhs>(all) ? 1 : 1e7;  // "in lakhs or crores"
  if (mentions<words::lakhs>(all)) return 1e5;
  // "[650] 0,000 yen", "[30] .000 €": the last digits stand there already.
  static const Pattern zeros(R"(^\D*(0{1,3}(?:[.,]?0{3})+|0{3})(?:\D|$))"),
      named(R"((?i)\bunits?(?: of|:)[^\d\pL]*(1(?:[.,]?0){3,6})\b)"), sign("[.,]");
  if (const auto found = named.find(question)) return text::number(sign.replaceAll((*found)[1], "")).value_or(1);
  if (const auto found = zeros.find(affix)) return std::pow(10, text::digitsOf((*found)[1]).size());
  return thousands().matches(affix) || thousands().matches(question) ? 1000 : 1;
}

std::string WithoutPayUnit(std::string_view question) {
  return thousands().replaceAll(question, [](const Match& unit) {
    std::string money = " ";
    for (size_t group = 1; group < unit.groups.size(); ++group)
      if (unit.has(group)) money += unit[group];
    return money;
  });
}

std::string PayInUnits(std::string pay, std::string_view affix, std::string_view question) {
  const double one = PayUnitIn(affix, question);
  const auto amount = text::number(AmountText(pay));
  if (one == 1 || !amount || *amount < one) return pay;  // he has told it so
  return fmt::format("{}", std::round(*amount / one * 1000) / 1000);
}

}  // namespace quillon::answers
