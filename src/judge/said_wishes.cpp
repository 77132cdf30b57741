#include "judge/said_wishes.h"

#include <algorithm>
#include <optional>
#include <set>

#include "base/pattern.h"
#include "base/phrases.h"
#include "base/text.h"
#include "judge/currencies.h"
#include "judge/normalise.h"
#include "judge/posting_text_internal.h"
#include "judge/values.h"
#include "judge/words/wishes_internal.h"

namespace quillon::judge {
namespace {

enum Word : uint32_t {
  contractor = 1,
  employed = 2,
  atLeast = 4,
  below = 8,  // "nada abaixo de"
  denial = 16,
  pay = 32,
  filler = 64,
};
const Phrases& payWords() {
  // clang-format off
  static const Phrases words{
      {contractor, {"pj", "contractor", "contracting", "contract", "contracts", "freelance", "freelancer", "freela",
                    "incorporated", "1099"}},
      {employed, {"clt", "permanent", "perm", "employee", "employed", "carteira assinada", "w2"}},
      {atLeast, {"minimum", "min", "minimo", "no minimo", "at least", "pelo menos", "above", "over", "from",
                 "more than", "acima", "a partir", "mais", "desde", "pra cima", "para cima", "and up", "upwards"}},
      {below, {"below", "under", "less than", "less", "abaixo", "menos", "menor que", "inferior a"}},
      {denial, {"no", "not", "never", "nothing", "nao", "nada", "nem", "nunca", "don t", "won t"}},
      {pay, {"pay", "paid", "pays", "paying", "salary", "salario", "rate", "fixo", "remuneracao"}},
      {filler, {"only", "so", "somente", "apenas", "como", "as", "a", "an", "i", "eu", "de", "do", "da", "por", "per",
                "if", "is", "it", "it s", "se", "for", "e", "and", "o", "os", "the", "base", "basic", "fixed",
                "bruto", "gross", "valor", "jobs", "job", "work", "roles", "role", "vaga", "vagas", "contrato",
                "contratacao", "regime", "trabalho", "aceito", "accept", "take", "want", "quero", "pagando", "pague",
                "que", "fora", "beneficios", "plus", "benefits", "than", "or", "ou", "but", "mas", "nem", "olho",
                "penso", "full", "part", "time", "its", "temping", "before", "differentials", "money", "on", "day",
                "days"}}};
  // clang-format on
  return words;
}

// All words between two amounts; nothing when one isn't understood.
std::optional<uint32_t> understood(std::string_view text) {
  const std::string normal = NormText(text);
  uint32_t marks = 0;
  const auto words = text::fields(normal);
  for (size_t i = 0; i < words.size();) {
    size_t taken = 0;
    for (size_t many = std::min<size_t>(2, words.size() - i); many > 0 && taken == 0; --many)
      if (const uint32_t found = payWords().of(
              text::join(std::vector(words.begin() + ptrdiff_t(i), words.begin() + ptrdiff_t(i + many)), " "))) {
        marks |= found;
        taken = many;
      }
    if (taken == 0) return {};
    i += taken;
  }
  return marks;
}

std::string intervalOf(std::string_view word) {
  static const Phrases words{{1, {"hour", "hr", "h", "hora"}},
                             {2, {"day", "dia"}},
                             {4, {"month", "mo", "mes", "mensais"}},
                             {8, {"year", "yr", "annum", "ano", "anuais"}},
                             {16, {"week", "semana"}}};
  const uint32_t mark = words.of(NormText(word));
  return mark == 1 ? "hour" : mark == 2 ? "day" : mark == 4 ? "month" : mark == 8 ? "year" : mark == 16 ? "week" : "";
}

std::vector<PayLimit> payLimitsIn(std::string_view sentence) {
  static const Pattern amount(
      R"((?i)(R\$|US\$|\$|€|£|\b(?:BRL|USD|EUR|GBP)\b)?\s?(\d[\d.,]*\d|\d)\s?(k|mil|thousand)?\b\+?(?:\s(reais|euros?|dollars?|pounds?|BRL|USD|EUR|GBP)\b)?)"
      R"((?:\s?(/|per|an?|por|ao)?\s?(hour|hr|h|hora|day|dia|week|semana|month|mo|m[eê]s|mensais|year|yr|annum|ano|anuais)\b)?)"),
      next(R"((?i),|\s(?:or|ou|and|e|but|mas)\s)");
  const std::vector<Match> amounts = amount.findAll(sentence);
  std::vector<uint32_t> marks;
  uint32_t all = 0;
  for (size_t i = 0, from = 0; i < amounts.size(); ++i) {
    // "7 mil CLT ou 10 mil PJ": what stands behind an amount is said of it.
    size_t to = sentence.size();
    if (i + 1 < amounts.size()) {
      const std::string_view between = sentence.substr(amounts[i].end, amounts[i + 1].start - amounts[i].end);
      const auto match = next.find(between);
      to = amounts[i].end + (match ? match->start : 0);
    }
    const auto said = understood(fmt::format("{} {}", sentence.substr(from, amounts[i].start - from),
                                             sentence.substr(amounts[i].end, to - amounts[i].end)));
    if (!said) return {};
    marks.push_back(*said);
    all |= *said;
    from = to;
  }
  std::vector<PayLimit> limits;
  for (size_t i = 0; i < amounts.size(); ++i) {
    const Match& match = amounts[i];
    const auto value = ParseMoneyRange(fmt::format("{}{}", match[2], match.has(3) ? "k" : ""));
    if (!value) return {};
    const uint32_t bound = (marks[i] & (atLeast | below) ? marks[i] : all) & (atLeast | below | denial);
    const bool isMoney = match.has(1) || match.has(3) || match.has(4) || match.has(5) ||
                         (marks[i] & pay && value->Max >= 100);  // "a 6 month contract" is none
    // "Less than 7 mil" is what he refuses, whether he says so or not.
    if (!isMoney || !(bound & below ? !(bound & atLeast) : bound == atLeast)) return {};
    const uint32_t kind = marks[i] & (contractor | employed);
    limits.push_back({.Least = value->Max,
                      .Currency = std::string(SignedCurrency(match[0])),
                      .Interval = match.has(6) ? intervalOf(match[6]) : "",
                      .For = kind == contractor ? Contract::Contractor
                             : kind == employed ? Contract::Employed
                                                : Contract::Unsaid});
  }
  return limits;
}

}  // namespace

Contract ContractOf(const jobs::Job& job) {
  // Banks have customers that are "PJ", too.
  static const Pattern contracts(
      R"((?i)\b(?:contrata\w*|contrato|regime|modelo|modalidade|v[ií]nculo|prestador\w*|atua\w*)[^.\n]{0,40}\bPJ\b|\(PJ\)|^\s*PJ\b|\n\s*PJ\b|\bPJ\b[^.\n]{0,30}R\$|)"
      R"(R\$[^\n]{0,40}\bPJ\b|\b(?:independent|incorporated|1099) contract(?:ors?)?\b|\bcontract (?:role|position|job|basis)\b|\bIR35\b|\bcontractor (?:role|position)\b)"),
      employs(
          R"((?i)\bCLT\b|carteira assinada|\bpermanent (?:\pL+ )?(?:team|contract|position|role|job|post|employ\w+)\b|\b(?:position|role|job|post) is permanent\b|\bpermanent, (?:full|part)\b|\b(?:full|part)[- ]time,? permanent\b)"),
      contractType(R"((?i)\bPJ\b|contractor|freelance|^contract$)"), contractTitle(R"((?i)\(contract\)|\bcontract$)"),
      employedType(R"((?i)\bCLT\b|permanent)");
  const std::string text = fmt::format("{}\n{}", job.Title, job.DescriptionText);
  const bool one = contractType.matches(job.EmploymentType) || contractTitle.matches(job.Title) ||
                   contracts.matches(text),
             other = employedType.matches(job.EmploymentType) || employs.matches(text);
  return one == other ? Contract::Unsaid : one ? Contract::Contractor : Contract::Employed;
}

std::vector<Wish> WishesIn(std::string_view text) {
  static const Pattern end(R"((?i),\s+(?:(?:or|and|but|ou|e|mas|nem)\s+)?|\s(?:or|and|but|ou|e|mas|nem)\s)");
  const std::string plain = withoutDottedAbbreviations(text);
  std::vector<Wish> wishes;
  for (const std::string_view sentence : sentencesOf(plain)) {
    if (text::isBlank(sentence)) continue;
    Wish whole{std::string(text::trim(sentence)), payLimitsIn(sentence)};
    if (whole.Pay.empty()) {  // "Under £15 an hour, or more than 25 hours a week"
      std::vector<std::string_view> others;
      for (const std::string_view clause : end.split(sentence))
        if (auto limits = payLimitsIn(clause); limits.empty())
          others.push_back(text::trim(clause));
        else
          wishes.push_back({std::string(clause), std::move(limits)});
      if (others.size() < end.split(sentence).size()) whole.Text = text::join(others, ", ");
    }
    if (!whole.Text.empty()) wishes.push_back(std::move(whole));
  }
  return wishes;
}

std::string_view ConcernAboutWish(const jobs::Job& job, const std::vector<std::string>& concerns,
                                  std::string_view wishes) {
  static const Phrases everyday = phrasesOf(words::everyday);
  static const Pattern end(R"((?i)[.,;:!?\n]|\s(?:and|or|but|because|e|ou|mas|nem|porque)\s)");
  const auto wordsOf = [](std::string_view text) {  // "shift" and "shifts" are one
    std::vector<std::string> words;
    const std::string normal = NormText(text);
    for (const std::string_view word : text::fields(normal))
      if (word.size() > 3 && !everyday.of(word)) words.emplace_back(text::withoutSuffix(word, "s"));
    return words;
  };
  std::set<std::string> subjects;
  if (!concerns.empty())
    for (const std::string_view wish : end.split(wishes)) {
      const auto words = wordsOf(wish);
      subjects.insert(words.begin(), words.begin() + ptrdiff_t(std::min<size_t>(words.size(), 2)));
    }
  if (subjects.empty()) return {};
  std::set<std::string> posting;
  const auto found = std::ranges::find_if(concerns, [&](const std::string& concern) {
    std::vector<std::string> both = wordsOf(concern);
    std::erase_if(both, [&](const std::string& word) { return !subjects.contains(word); });
    if (both.empty()) return false;
    if (posting.empty())
      for (std::string& word : wordsOf(job.Title + "\n" + job.DescriptionText)) posting.insert(std::move(word));
    return std::ranges::all_of(both, [&](const std::string& word) { return posting.contains(word); });
  });
  return found == concerns.end() ? std::string_view() : *found;
}

}  // namespace quillon::judge
