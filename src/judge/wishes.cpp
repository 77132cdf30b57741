#include "judge/wishes.h"

#include <algorithm>

#include "base/pattern.h"
#include "base/phrases.h"
#include "base/text.h"
#include "judge/currencies.h"
#include "judge/normalise.h"
#include "judge/posting_text_internal.h"
#include "judge/roles_internal.h"
#include "judge/values.h"
#include "judge/words/levels_internal.h"

namespace quillon::judge {
namespace {

// ---- levels -------------------------------------------------------------------------------------------------------

// As marks, in this order.
constexpr std::string_view levelNames[] = {"intern", "junior", "mid",      "senior",
                                           "staff",  "lead",   "director", "executive"};
enum Level : uint32_t {
  intern = 1 << 0,
  junior = 1 << 1,
  mid = 1 << 2,
  senior = 1 << 3,
  staff = 1 << 4,
  lead = 1 << 5,
  director = 1 << 6,
  executive = 1 << 7,
};

// The words that name a level, each with what must not stand behind it: there they name the work, or for whom it is.
const Phrases& levelWords() {
  static const Phrases words{{intern, phrasesIn(words::intern)},     {intern | junior, {"trainee"}},
                             {junior, phrasesIn(words::junior)},     {mid, phrasesIn(words::mid)},
                             {senior, phrasesIn(words::senior)},     {staff, phrasesIn(words::staff)},
                             {lead, phrasesIn(words::lead)},         {lead | director, {"head of"}},
                             {director, phrasesIn(words::director)}, {executive, phrasesIn(words::executive)}};
  return words;
}
const Phrases& otherMeanings() {
  static const Phrases next{{junior, phrasesIn(words::noJunior)},
                            {mid, phrasesIn(words::noMid)},
                            {senior, phrasesIn(words::noSenior)},
                            {lead, phrasesIn(words::noLead)}};
  return next;
}

enum TitleWord : uint32_t {
  craft = 1,        // here "staff" and "principal" are levels: a staff nurse is a nurse
  analyst = 2,      // and so is "especialista" behind it
  manages = 4,      // whoever manages interns is none
  assists = 8,      // nor does an assistant to the director direct
  directsArt = 16,  // a profession
};
const Phrases& titleWords() {
  static const Phrases words{{craft, phrasesIn(words::crafts)},
                             {analyst, {"analyst"}},
                             {manages, phrasesIn(words::manages)},
                             {assists, phrasesIn(words::assists)},
                             {directsArt, phrasesIn(words::directsArt)}};
  return words;
}

uint32_t marksOf(std::string_view text) {
  uint32_t marks = 0;
  for (const std::string& word : canonicalRole(text)) {
    marks |= titleWords().of(word);
    if (roleVocabulary().of(word) & techWord) marks |= craft;
  }
  return marks;
}

uint32_t levelsOf(std::string_view title) {
  title = text::firstCharacters(title, 200);  // each of its words is held against all others
  // Alternatives stand apart: "Senior/Staff" is open to both, "Senior Staff" isn't.
  const auto separates = [](char32_t c) {
    return std::u32string_view(U"/|,()[]&–—:;").find(c) != std::u32string_view::npos;
  };
  std::string normal;
  for (const std::string_view piece : text::splitWhere(title, separates)) normal += NormText(piece) + " / ";
  normal = text::replaceAll(normal, "pl / sql", "plsql");
  const uint32_t all = marksOf(title);
  uint32_t levels = 0;
  eachWord(normal, [&](size_t from, size_t to) {
    uint32_t found = levelWords().endingAt(normal, from, to);
    if (!found) return;
    const std::string_view before = text::trim(std::string_view(normal).substr(0, from)),
                           after = text::trim(std::string_view(normal).substr(to));
    found &= ~otherMeanings().of(text::cut(after, " ").before);
    if (found == (mid | senior)) found = mid;  // "semi senior"
    if (found & staff && (!(marksOf(after) & craft) || before.ends_with(" of"))) found &= ~uint32_t(staff);
    if (found & intern && (marksOf(after) & manages || (before.ends_with(" de") && marksOf(before) & manages)))
      found = 0;
    if (all & (assists | directsArt)) found &= ~uint32_t(director | executive);
    levels |= found;
  });
  const std::string plain = NormText(title);
  static const Phrases chief{{1, {"chief"}}, {2, {"officer"}}};
  if (chief.in(plain) == 3 && !(all & assists)) levels |= executive;
  if (all & (craft | analyst) && plain.ends_with(" especialista")) levels |= staff;
  if (levels) return levels;
  // "Engineer II", "Enfermeiro 2"
  static const Phrases steps{{junior, {"i", "1"}}, {mid, {"ii", "2"}}, {senior, {"iii", "3"}}};
  const RoleWords words = canonicalRole(headPart(title));
  if (words.size() < 2) return 0;
  const uint32_t role = roleHeadWord | genericRole | occupationWord | techWord;  // "UTI 2" and "Tier 2" are no level
  return roleVocabulary().of(words[words.size() - 2]) & role ? steps.of(words.back()) : 0;
}

// "Seniority level: Entry level"
uint32_t labelledLevels(std::string_view description) {
  static const Pattern label(
      R"((?im)^[\s•*-]*(?:seniority(?:\s+level)?|experience\s+level|career\s+level|senioridade|)"
      R"(n[ií]vel\s+(?:de\s+(?:experi[eê]ncia|senioridade)|hier[aá]rquico|d[oa]\s+(?:vaga|cargo)))[ \t]*[:\n]\s*([^\n.;]{2,40}))");
  const auto match = label.find(description);
  return match ? levelsOf((*match)[1]) : 0;
}

std::vector<std::string_view> named(uint32_t levels) {
  std::vector<std::string_view> names;
  for (size_t i = 0; i < std::size(levelNames); ++i)
    if (levels & 1u << i) names.push_back(levelNames[i]);
  return names;
}

// ---- pay ----------------------------------------------------------------------------------------------------------

// Null when nobody knows what it is worth: that tells a year's pay from a month's, and amounts apart that are far from
// each other.
const Currency* moneyOf(std::string_view currency) {
  const Currency* const found = FindCurrency(text::upper(text::trim(currency)));
  return found && found->Worth > 0 ? found : nullptr;
}

constexpr double leastYear = 4000, mostYear = 250000;  // of a year's pay, in dollars
constexpr double leastMonth = 500, mostMonth = 10000;  // that somebody writes down as the least he wants

// The most that this can mean for a year, in its own currency.
double mostInAYear(const jobs::Compensation& pay, const Currency& money) {
  constexpr std::pair<std::string_view, int> intervals[] = {
      {"year", 1}, {"month", 12}, {"week", 52}, {"day", 260}, {"hour", 2080}};
  const double amount = double(std::max(pay.Min, pay.Max));
  for (const auto& [interval, times] : intervals)
    if (pay.Interval == interval && amount * times * money.Worth >= leastYear) return amount * times;
  // It doesn't say for what time, or says it wrongly: a year, a month or an hour.
  double most = amount;
  for (const int times : {12, 2080})
    if (amount * times * money.Worth <= mostYear) most = std::max(most, amount * times);
  return most;
}

// The pay in a sentence that begins with it: "$75,000/yr - $95,000/yr, plus equity". `before` leads to the first
// amount.
std::optional<jobs::Compensation> payIn(std::string_view before, std::string_view text) {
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
  const uint32_t interval = intervals.in(plain);
  pay.Interval = interval == 1    ? "hour"
                 : interval == 2  ? "day"
                 : interval == 4  ? "week"
                 : interval == 8  ? "month"
                 : interval == 16 ? "year"
                                  : "";
  return pay;
}

// The pay ranges that a description names. One without an end has no Max.
std::vector<jobs::Compensation> describedPay(std::string_view description) {
  static const Pattern label(
      R"((?i)(?:salary|salaries|compensation|base\s+pay|\bpay(?:\s+(?:range|rate|scale|band|is)|\s*:)|remunera[cç][aã]o|)"
      R"(sal[aá]rio|salarial|sueldo)([^\d\n]{0,60}?)\d)");
  static const Phrases other{"bonus",     "commission", "commissions", "comissao", "comissoes", "stipend",
                             "allowance", "budget",     "vale",        "auxilio",  "revenue",   "ote"};
  std::vector<jobs::Compensation> all;
  for (const std::string_view sentence : sentencesOf(description)) {
    const auto match = label.find(sentence);
    if (!match || other.in(NormText(sentence))) continue;
    if (auto pay = payIn((*match)[1], sentence.substr(match->end - 1))) all.push_back(std::move(*pay));
  }
  return all;
}

}  // namespace

std::vector<std::string_view> TitleLevels(std::string_view title) { return named(levelsOf(title)); }

std::vector<std::string_view> OtherLevels(const jobs::Job& job, const profile::Preferences& wanted) {
  uint32_t chosen = 0;
  for (const std::string& level : wanted.Seniority) {
    const std::string name = text::lower(text::trim(level));
    const auto known = std::find(std::begin(levelNames), std::end(levelNames), name);
    const uint32_t mark = known == std::end(levelNames) ? levelsOf(fmt::format("{} level", level))  // "entry"
                                                        : 1u << (known - std::begin(levelNames));
    if (!mark) return {};
    chosen |= mark;
  }
  if (!chosen) return {};
  uint32_t stated = levelsOf(job.Title);
  if (!stated) stated = labelledLevels(job.DescriptionText);
  if (!stated) stated = levelsOf(job.EmploymentType) & intern;
  return stated & chosen ? std::vector<std::string_view>() : named(stated);
}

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
  const Currency* const own = moneyOf(wanted.SalaryCurrency);
  if (wanted.SalaryMin <= 0 || !own) return false;
  // Where it may be either, the lower one: no job is set aside on a guess.
  double minimum = double(wanted.SalaryMin);
  if (TimeOfWish(wanted.SalaryMin, wanted.SalaryCurrency) == PayTime::Month) minimum *= 12;
  const auto tooLittle = [&](const jobs::Compensation& pay) {
    const Currency* const money = moneyOf(pay.Currency);
    if (!money || pay.Max <= 0) return false;
    const double most = mostInAYear(pay, *money);
    // Exchange rates move, but not by a third overnight.
    return money == own ? most < minimum : most * money->Worth * 1.3 < minimum * own->Worth;
  };
  if (job.Pay) return tooLittle(*job.Pay);
  const auto pays = describedPay(job.DescriptionText);
  if (pays.empty() || !std::ranges::all_of(pays, tooLittle)) return false;
  // "Ohio: $95,000; California: $180,000": an amount that would do may be his pay, wherever it stands.
  static const Pattern amount(R"((?i)[$€£]\s?\d[\d.,]*(?:\s?k\b)?)");
  const double enough = own->Is(Currency::Monthly) ? minimum / 12 : minimum;
  return std::ranges::none_of(amount.findAll(job.DescriptionText), [&](const Match& match) {
    const auto value = ParseMoneyRange(match[0]);
    return value && double(value->Max) >= enough && double(value->Max) <= minimum * 3;
  });
}

}  // namespace quillon::judge
