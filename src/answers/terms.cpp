/*
 * Judges whether a sentence would cost somebody money or bind him, and picks such sentences out of
 * a longer text. `TermsIn` cuts the text into lines and sentences and puts each to `CostsOrBinds`,
 * which weighs the marks found by `wordsOf` against the size of the sum found by `sumIn`. Where
 * the sentence stands decides how much proof it takes. Nothing is kept between calls but the
 * phrase lists and patterns, built on first use.
 */
#include "answers/terms.h"

#include "answers/amounts.h"
#include "answers/phrases_internal.h"
#include "answers/reading_internal.h"
#include "answers/words/terms_internal.h"
#include "base/written.h"

namespace quillon::answers {
namespace {

// One bit for each list of phrases: a sentence can carry several, and one test can ask for any of
// a group. So each value must stay a power of two of its own.
enum Word : uint32_t {
  fee = 1,
  feeOfApplying = 1 << 1,
  plan = 1 << 2,
  contract = 1 << 3,
  enters = 1 << 4,
  goesOn = 1 << 5,
  applying = 1 << 6,
  keptBack = 1 << 7,
  gain = 1 << 8,
  wages = 1 << 9,
  denies = 1 << 10,
  later = 1 << 11,
  handling = 1 << 12,
  handedIn = 1 << 13,
};
uint32_t wordsOf(std::string_view sentence) {
  static const Phrases words{{fee, phrasesIn(words::fee)},           {feeOfApplying, phrasesIn(words::feeOfApplying)},
                             {plan, phrasesIn(words::plan)},         {contract, phrasesIn(words::contract)},
                             {enters, phrasesIn(words::enters)},     {goesOn, phrasesIn(words::goesOn)},
                             {applying, phrasesIn(words::applying)}, {keptBack, phrasesIn(words::keptBack)},
                             {gain, phrasesIn(words::gain)},         {wages, phrasesIn(words::wages)},
                             {denies, phrasesIn(words::denies)},     {later, phrasesIn(words::paidLater)},
                             {handling, phrasesIn(words::handling)}, {handedIn, phrasesIn(words::handedIn)}};
  return words.in(Normalize(sentence));
}

// Amounts of money in a text. Nobody takes thousands for an application, and a salary is often named without a word. A
// share is one of something: "10 % of your first pay".
enum class Sum { None, Small, Large };
// Large wins: a small amount is noted and the search goes on, so "$35 now, $2,000 later" is Large.
Sum sumIn(std::string_view text) {
  static const Pattern money(
      R"((?:\p{Sc}|\b(?:[A-Z]{3}|(?i:eur|usd|gbp|brl|kr|rs))\b\.?)\s?(\d[\d.,'’ ]*)|(\d[\d.,'’]*)\s?(?:\p{Sc}|)"
      R"((?:[A-Z]{3}|(?i:eur|usd|gbp|brl|kr|zł|kč|euros?|dollars?|d[óo]lares|reais|pesos|pounds|francs|franken))\b))");
  static const Pattern cents(R"([.,]\d{1,2}\D*$)");
  // "€14.50/h", "€14 – €16", "$80k"
  static const Pattern wage(
      R"((?i)\d\s?(?:k|mil|tsd)\b|\d\s?(?:\p{Sc}|[a-z]{3})?\s?/\s?(?:h|hr|hour|std|stunde|hora|uur|ora|d|day|tag)\b|)"
      R"(\d\s?(?:\p{Sc}|[a-z]{3})?\s?[–—-]\s?(?:\p{Sc}|[a-z]{3})?\s?\d)"),
      share(R"(\d\s?%)"), sign(R"(\p{Sc}|(?i:dollars?|d[óo]lares|euros?|reais|pesos|pounds|francs)\b)");
  constexpr int64_t large = 1000;
  Sum sum = share.matches(text) ? Sum::Large : Sum::None;
  for (const Match& amount : money.findAll(text)) {
    // The pattern takes any three capitals for a currency, so the match must also hold a known
    // sign, word or code.
    if (!sign.matches(amount[0]) && CurrencyIn(amount[0]).empty()) continue;  // "for 7 days"
    // Looked for in the whole text, but only once an amount of money is found: "3-5 years" alone
    // is no wage.
    if (wage.matches(text)) return Sum::Large;
    const std::string_view written = amount.has(1) ? amount[1] : amount[2];
    // "9,90" loses its cents and gives 9; "50,000" has three digits after the comma and stays
    // 50000. What can't be read as an integer counts as large.
    const int64_t whole = text::integer(text::digitsOf(cents.replaceAll(written, ""))).value_or(large);
    if (whole >= large) return Sum::Large;
    // Asks the digits with their cents: "0.50" is Small though its whole part is 0, while "0.00"
    // leaves None.
    if (sum == Sum::None && text::digitsOf(written).find_first_not_of('0') != std::string::npos) sum = Sum::Small;
  }
  return sum;
}

}  // namespace

bool CostsOrBinds(std::string_view sentence, Stands where) {
  const uint32_t words = wordsOf(sentence);
  const auto says = [&](uint32_t marks) { return (words & marks) != 0; };
  const bool beside = where != Stands::Apart;
  // "By applying you appoint us as your sole agent"
  if (says(contract) && (says(goesOn) || (beside && says(enters)))) return true;
  // "No fees for candidates", but "Free for 7 days, then EUR 29.90"
  if (says(denies) && !says(later)) return false;
  if (says(feeOfApplying)) return true;
  if (says(gain) && !says(keptBack)) return false;

  const bool takes = says(fee | plan | keptBack);
  const Sum sum = sumIn(sentence);
  if (sum == Sum::None) return (says(fee) && says(goesOn)) || (beside && (says(plan) || (says(fee) && says(enters))));
  // A bare small sum is enough only for Beside. In Said it may be just one of the choices, so
  // there a word for a cost must go with it.
  if (beside) return takes || (where == Stands::Beside && sum == Sum::Small && !says(wages));
  if (sum == Sum::Small && says(handling) && says(handedIn)) return true;
  return takes && says(applying | goesOn | keptBack);
}

std::string TermsIn(std::string_view text, Stands where) {
  std::vector<std::string> terms;
  std::string_view before;
  for (const std::string_view line : text::split(text, "\n")) {
    const std::string_view words = text::trim(line);
    if (words.empty()) continue;
    // What an amount is for stands in the line over it.
    static const Pattern bare(R"(^\P{L}*(?:\p{L}{1,3}\P{L}*)?$)");
    // A bare line has at most one run of letters, of three at most, such as "EUR 15".
    const std::string whole = bare.matches(words) ? fmt::format("{} {}", before, words) : std::string(words);
    before = words;
    for (const std::string_view sentence : sentencesOf(whole))
      if (CostsOrBinds(sentence, where) && std::ranges::find(terms, sentence) == terms.end())
        terms.emplace_back(sentence);
  }
  return text::join(terms, "\n");
}

}  // namespace quillon::answers
