#include "judge/said_wishes.h"

#include <algorithm>
#include <bit>
#include <optional>
#include <set>

#include "base/pattern.h"
#include "base/phrases.h"
#include "base/text.h"
#include "judge/currencies.h"
#include "judge/described_mode.h"
#include "judge/normalise.h"
#include "judge/pay.h"
#include "judge/posting_text_internal.h"
#include "judge/words/wishes_internal.h"
#include "judge/work_mode.h"

namespace quillon::judge {
namespace {

// Each kind has the mark 1 << kind.
enum Word : uint32_t {
  kinds = 0x1ff & ~1u,
  atLeast = 1 << 9,
  below = 1 << 10,  // "nada abaixo de"
  denial = 1 << 11,
  paid = 1 << 12,
  filler = 1 << 13,
};
constexpr uint32_t markOf(JobKind kind) { return 1u << int(kind); }
const Phrases& payWords() {
  // clang-format off
  static const Phrases words{
      {markOf(JobKind::Contractor),
       {"pj", "contractor", "contracting", "contract", "contracts", "freelance", "freelancer", "freela", "incorporated",
        "1099", "cis", "umbrella", "self employed", "autonomo", "mei", "recibos verdes"}},
      {markOf(JobKind::Employed),
       {"clt", "permanent", "perm", "employee", "employed", "carteira assinada", "carteira", "registrado", "registrada",
        "w2", "paye", "payroll", "on the books"}},
      {markOf(JobKind::Nights), {"night", "nights", "noite", "noturno", "noturna", "madrugada"}},
      {markOf(JobKind::Days), {"on day", "on days", "day shift", "day shifts", "daytime", "dia", "diurno", "diurna"}},
      {markOf(JobKind::Housed),
       {"accommodation", "housing", "housed", "room", "lodging", "live in", "alojamento", "moradia"}},
      {markOf(JobKind::Remote), {"remote", "home office", "remoto", "remota", "from home"}},
      {markOf(JobKind::Onsite), {"on site", "onsite", "office", "hybrid", "presencial", "hibrido", "hibrida"}},
      {markOf(JobKind::Casual), {"part time", "temping", "temporary", "temporario", "temporaria", "meio periodo"}},
      {atLeast, {"minimum", "min", "minimo", "no minimo", "at least", "pelo menos", "above", "over", "from",
                 "more than", "or more", "acima", "a partir", "mais", "desde", "pra cima", "para cima", "and up",
                 "upwards"}},
      {below, {"below", "under", "less than", "less", "abaixo", "menos", "menos que", "menos do que", "menor que",
               "inferior a"}},
      {denial, {"no", "not", "never", "nothing", "nao", "nada", "nem", "nunca", "don t", "won t"}},
      {filler, phrasesIn(PayTimeWords())},
      {paid, {"pay", "pagar", "paga", "paid", "pays", "paying", "salary", "salario", "rate", "fixo", "remuneracao"}},
      {filler, {"only", "so", "somente", "apenas", "como", "as", "a", "an", "i", "eu", "de", "do", "da", "por", "per",
                "if", "is", "it", "it s", "se", "for", "e", "and", "o", "os", "the", "base", "basic", "fixed", "bruto",
                "gross", "valor", "jobs", "job", "work", "roles", "role", "vaga", "vagas", "contrato", "contratacao",
                "regime", "trabalho", "aceito", "accept", "take", "want", "quero", "pagando", "pague", "que", "fora",
                "beneficios", "plus", "benefits", "than", "or", "ou", "but", "mas", "nem", "olho", "penso",
                "full time", "its", "before", "differentials", "money", "on", "day", "days", "even", "ask", "liquido",
                "net", "rola", "compensa", "unless", "with", "then", "i d", "i ll", "thrown in", "included",
                "includes", "comes", "there s", "com", "a nao ser", "tiver", "tenha", "eu topo", "incluso", "inclusa",
                "ai", "aceitaria", "topo", "faco", "in", "em", "no", "na", "pra", "para", "sendo", "seja", "mil", "mim", "me",
                "saio", "sair", "onde", "estou", "leave", "where", "i m"}}};
  // clang-format on
  return words;
}

// What the words of a text mean together. `whole`: nothing when one isn't understood.
std::optional<uint32_t> marksIn(std::string_view text, bool whole) {
  const std::string normal = NormText(text);
  uint32_t marks = 0;
  const auto words = text::fields(normal);
  for (size_t i = 0; i < words.size();) {
    size_t taken = 0;
    for (size_t many = std::min<size_t>(3, words.size() - i); many > 0 && taken == 0; --many)
      if (const uint32_t found = payWords().of(
              text::join(std::vector(words.begin() + ptrdiff_t(i), words.begin() + ptrdiff_t(i + many)), " "))) {
        marks |= found;
        taken = many;
      }
    if (taken == 0 && whole) return {};
    i += std::max<size_t>(taken, 1);
  }
  return marks;
}

JobKind kindOf(uint32_t marks) {
  return std::has_single_bit(marks & kinds) ? JobKind(std::countr_zero(marks & kinds)) : JobKind::Any;
}
JobKind kindIn(std::string_view text) { return kindOf(payWords().in(NormText(text))); }

// An amount in one of his sentences, with what the words that belong to it say.
struct Amount {
  int64_t value;
  std::string_view currency;  // empty also for "$", which many countries use
  std::string_view time;      // for which it is, as in jobs::Compensation; or empty
  uint32_t marks;
  bool named;      // with a currency
  bool thousands;  // "9 mil"
  bool bare;       // nothing but a number
  bool isMoney;    // "a 6 month contract" is none
};

std::string_view currencyWith(const Match& amount) {
  static const Phrases names{{1, {"reais"}}, {2, {"euro", "euros"}}, {4, {"pound", "pounds"}}};
  const uint32_t named = amount.has(4) ? names.of(NormText(amount[4])) : 0;
  return named == 1 ? "BRL" : named == 2 ? "EUR" : named == 4 ? "GBP" : SignedCurrency(amount[0]);
}

// The amounts of a sentence. `whole`: none when it holds a word that isn't understood.
std::vector<Amount> amountsIn(std::string_view sentence, bool whole) {
  static const Pattern amount(
      R"((?i)(R\$|US\$|\$|€|£|\b(?:BRL|USD|EUR|GBP)\b)?\s?(\d[\d.,]*\d|\d)(?:\s?(k|mil|thousand)\b)?\+?(?:\s(reais|euros?|dollars?|pounds?|BRL|USD|EUR|GBP)\b)?)"
      R"((?:\s?(?:/|per|an?|por|ao)?\s?()" +
      patternOf(PayTimeWords()) + "))?"),
      year(R"(^20[2-4]\d$)"), next(R"((?i),|\s(?:or|ou|and|e|but|mas)(?:\s|$))");
  const std::vector<Match> found = amount.findAll(sentence);
  std::vector<Amount> amounts;
  for (size_t i = 0, from = 0; i < found.size(); ++i) {
    const Match& match = found[i];
    // The words behind an amount belong to it: "7 mil CLT ou 10 mil PJ".
    size_t to = sentence.size();
    if (i + 1 < found.size()) {
      const auto end = next.find(sentence.substr(match.end, found[i + 1].start - match.end));
      to = match.end + (end ? end->start : 0);
    }
    const auto marks = marksIn(
        fmt::format("{} {}", sentence.substr(from, match.start - from), sentence.substr(match.end, to - match.end)),
        whole);
    const auto pay = ParseMoneyRange(fmt::format("{}{}", match[2], match.has(3) ? "k" : ""));
    if (!marks || !pay) return {};
    std::string_view time = PayTimeIn(match[0]);
    if (time.empty() && (time = PayTimeIn(sentence.substr(from, to - from))) == "day") time = {};  // "de dia"
    const bool named = match.has(1) || match.has(4), thousands = match.has(3);
    amounts.push_back({.value = pay->Max,
                       .currency = currencyWith(match),
                       .time = time,
                       .marks = *marks,
                       .named = named,
                       .thousands = thousands,
                       .bare = !match.has(1) && !thousands && !match.has(5),
                       .isMoney = named || thousands || !time.empty() || (*marks & paid && pay->Max >= 100) ||
                                  (whole && pay->Max >= 1000 && !year.matches(match[2]))});
    from = to;
  }
  return amounts;
}

// The limit that an amount is, or nothing. `all`: what the words of the whole sentence mean; `before`: the limit that
// stands before it, or null.
std::optional<PayLimit> limitOf(Amount amount, uint32_t all, const PayLimit* before, bool whole) {
  if (before && amount.bare && amount.value < 1000 && before->Least >= 1000) {  // "7 mil CLT ou 10 PJ"
    amount.value *= 1000;
    amount.isMoney = true;
  }
  const bool isAlike = before && amount.value < before->Least * 3 && before->Least < amount.value * 3;
  if (amount.time.empty() && isAlike) amount.time = before->Interval;
  if (amount.currency.empty() && isAlike) amount.currency = before->Currency;
  const bool isPlain = amount.named || amount.time == "hour" || (amount.thousands && !amount.time.empty());
  if (!(amount.isMoney || isAlike) || !(whole || isPlain)) return {};
  const uint32_t bound = (amount.marks & (atLeast | below) ? amount.marks : all) & (atLeast | below | denial);
  // "Less than 7 mil" is what he refuses, whether he says so or not.
  if (bound & below ? bound & atLeast : bound != atLeast) return {};
  return PayLimit{.Least = amount.value,
                  .Currency = std::string(amount.currency),
                  .Interval = std::string(amount.time),
                  .For = kindOf(amount.marks),
                  .Open = !whole};
}

// The least pay that a sentence names. `whole`: every word must be understood; otherwise the limits are open.
std::vector<PayLimit> payLimitsIn(std::string_view written, bool whole = true) {
  static const Pattern otherwise(
      R"((?i),?\s(?:otherwise|or else|(?:anything )?less than that|senão|se não|caso contrário|(?:menos|abaixo) (?:do que|que|d)\s?isso)\b.*$)");
  const std::vector<Amount> amounts = amountsIn(otherwise.replaceAll(written, " minimum"), whole);
  uint32_t all = 0;
  for (const Amount& amount : amounts) all |= amount.marks;
  std::vector<PayLimit> limits;
  for (const Amount& amount : amounts) {
    auto limit = limitOf(amount, all, limits.empty() ? nullptr : &limits.back(), whole);
    if (!limit) return {};
    limits.push_back(std::move(*limit));
  }
  return limits;
}

}  // namespace

std::optional<bool> IsOf(const jobs::Job& job, JobKind kind) {
  if (kind == JobKind::Any) return true;
  // Banks also call their business customers "PJ".
  static const Pattern customers(
      R"((?i)\b(?:clientes?|contas?|empresas?|carteiras?|segmentos?|p[uú]blico|cr[eé]dito) (?:PF ?(?:e|ou|/) ?)?PJ\b)"),
      contracts(
          R"((?i)\b(?:contrata\w*|contrato|regime|modelo|modalidade|v[ií]nculo|prestador\w*|atua\w*)[^.\n]{0,40}\bPJ\b|\(PJ\)|^\s*PJ\b|\n\s*PJ\b|\bPJ\b[^.\n]{0,30}R\$|\bnecess[aá]rio (?:ter|ser) MEI\b|\bsem v[ií]nculo\b|\bpor di[aá]ria\b|)"
          R"(R\$[^\n]{0,40}\bPJ\b|\b(?:incorporated|1099) contract(?:ors?)?\b|\bindependent contract(?:or)?\b|\bcontract (?:role|position|job|basis)\b|\bIR35\b|\bcontractor (?:role|position)\b|)"
          R"(\bCIS\b|\bself-employed\b|\b(?:month|week) contract\b)"),
      employs(
          R"((?i)\bCLT\b|carteira assinada|registro (?:em|na) carteira|\bpermanent (?:\pL+ )?(?:team|contract|position|role|job|post|employ\w+)\b|\b(?:position|role|job|post) is permanent\b|\bpermanent, (?:full|part)\b|\b(?:full|part)[- ]time,? permanent\b|)"
          R"(\bPAYE\b|\bemployed by us\b|\bour (?:own )?payroll\b)"),
      contractType(R"((?i)\bPJ\b|contractor|freelance|^contract$)"),
      contractTitle(R"((?i)\(contract\)|\bcontract$|freelanc|\bfreela\b)"), employedType(R"((?i)\bCLT\b|permanent)"),
      nights(R"((?i)\bnights?\b|\bnoturn[oa]s?\b|\b[àa] noite\b|madrugada)"),
      days(
          R"((?i)\b(?:para o|turno do|de) dia\b|\bdays? (?:shifts?|schedule|and night|or night)|\bday(?:time)? hours|\bon days\b|\bdiurn[oa]s?\b|hor[áa]rio comercial)"),
      casual(R"((?i)\bpart[- ]time\b|\btemp(?:orary)?\b|meio per[íi]odo)"),
      houses(
          R"((?i)\b(?:accommodation|housing|lodging|live[- ]in|alojamento|moradia)\b|\b(?:a|your) (?:own )?(?:room|cottage|flat|apartment)\b)"),
      helps(
          R"((?i)\b(?:help|assist\w*|ajud\w+|aux[ií]lio|discount\w*)\b[^.\n]{0,30}\b(?:accommodation|housing|alojamento|moradia)\b)");
  const std::string text = customers.replaceAll(fmt::format("{}\n{}", job.Title, job.DescriptionText), "");
  const auto either = [](bool one, bool other) { return one == other ? std::optional<bool>() : one; };
  switch (kind) {
    case JobKind::Any: break;
    case JobKind::Employed:
    case JobKind::Contractor: {
      const bool one = contractType.matches(job.EmploymentType) || contractTitle.matches(job.Title) ||
                       contracts.matches(text),
                 other = employedType.matches(job.EmploymentType) || employs.matches(text);
      return kind == JobKind::Contractor ? either(one, other) : either(other, one);
    }
    case JobKind::Nights:
    case JobKind::Days: {  // a posting that names no hours means the day
      const bool atNight = nights.matches(text), byDay = !atNight || days.matches(text);
      return kind == JobKind::Nights ? either(atNight, byDay) : either(byDay, atNight);
    }
    case JobKind::Casual: return casual.matches(text + "\n" + job.EmploymentType);
    case JobKind::Housed: return helps.matches(text) ? std::optional<bool>() : houses.matches(text);
    case JobKind::Remote:
    case JobKind::Onsite: {
      const std::string_view mode = InferWorkMode(WithDescribedWorkMode(job).WorkMode, {job.Location, job.Title});
      return mode == UnknownMode ? std::optional<bool>() : (mode == Remote) == (kind == JobKind::Remote);
    }
  }
  return {};
}

std::vector<Wish> WishesIn(std::string_view text) {
  static const Pattern end(R"((?i),\s+(?:(?:or|and|but|ou|e|mas|nem)\s+)?|\s(?:or|and|but|ou|e|mas|nem)\s)"),
      terms(R"((?i)\b(?:if|se|as long as|desde que)\b)"),
      exception(R"((?i)\b(?:unless|except|a não ser|a menos que|exceto|salvo|only if|(?:só|so|somente) se)\b)"),
      upwards(
          R"((?i)\s(?:(?:or|and) (?:more|above|later|longer|up)|(?:ou|e) (?:mais|acima))\b(\s(?:than|de|do|a)\b)?)");
  static const Pattern title(R"(\b(St|Sta|Sto|Sra?|Dra?|Mrs?|Av)\.\s)");  // "St. Paul" is no end of a sentence
  const std::string plain = title.replaceAll(withoutDottedAbbreviations(text),
                                             [](const Match& match) { return fmt::format("{} ", match[1]); });
  static const Pattern onlyKind(
      R"((?i)^\s*((?:só|so|somente|apenas|only)\s+(?:CLT|PJ|permanent|contract)(?: (?:jobs|roles|work))?|(?:CLT|PJ|permanent|contract)(?: (?:jobs|roles|work))? only)\s*(?:,|;|\b(?:e|and|and only)\b)\s*)");
  std::vector<Wish> wishes;
  for (const std::string_view written : sentencesOf(plain)) {
    if (text::isBlank(written)) continue;
    std::string sentence = upwards.replaceAll(
        written, [](const Match& match) { return std::string(match.has(1) ? match[0] : " at least"); });
    // "Só CLT, a partir de R$ 2.800" refuses all that is PJ, and isn't about the pay of CLT jobs.
    if (const auto kind = onlyKind.find(sentence)) {
      wishes.push_back({std::string((*kind)[1]), {}, exception.matches(sentence)});
      sentence.erase(0, kind->end);
    }
    Wish whole{std::string(text::trim(sentence)), payLimitsIn(sentence), exception.matches(sentence)};
    for (PayLimit& limit : whole.Pay) limit.Open = whole.Excepted;
    // the sentence names a second condition: "Under £15 an hour, or more than 25 hours a week"
    if (whole.Pay.empty()) {
      std::vector<std::string_view> others;
      for (const std::string_view clause : end.split(sentence))
        if (auto limits = payLimitsIn(clause); limits.empty() && (limits = payLimitsIn(clause, false)).empty()) {
          others.push_back(text::trim(clause));
        } else if (const auto except = exception.find(clause); !except || except->start > 0) {
          // An amount behind "unless" is no limit for other jobs: "No nights, unless it pays 7 mil". In "a contract
          // only if it's for a year and pays £450 a day" it is one for contracts.
          for (PayLimit& limit : limits) {
            if (limit.For == JobKind::Any && terms.matches(sentence)) limit.For = kindIn(sentence);
            limit.Open |= whole.Excepted;
          }
          wishes.push_back({std::string(clause), std::move(limits)});
        }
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
  const auto wordsOf = [](std::string_view text) {  // "shift" and "shifts" are the same word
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
