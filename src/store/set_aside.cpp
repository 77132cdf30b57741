/*
 * Turns the status of a job and its stored reason into a kind and a short text for people. The
 * text is made in English first, and SetAside then translates it by comparing its words with the
 * tables here. A changed English label therefore needs the same change in these tables, or it
 * stays English. asideKind takes the same path through filteredAside but has no text made.
 */
#include "base/text.h"
#include "i18n/i18n.h"
#include "judge/reasons.h"
#include "store/job_statuses.h"
#include "store/set_aside_internal.h"

namespace quillon::store {
namespace {

// "dealbreaker: salary" loses the word, then the colon, then the space, and becomes "Dealbreaker ·
// salary". With nothing after the word, the label stands alone.
std::string skipText(std::string_view reason) {
  reason = text::trim(reason);
  if (reason.empty() || reason == "skipped by user") return "Skipped";
  if (!reason.starts_with("dealbreaker")) return fmt::format("Skipped · {}", reason);
  std::string_view detail = text::trim(text::withoutPrefix(text::withoutPrefix(reason, "dealbreaker"), ":"));
  return detail.empty() ? "Dealbreaker" : fmt::format("Dealbreaker · {}", detail);
}

// The kind of a rule of the pipeline that the prefilter doesn't know; empty when its words don't tell.
std::string_view ruleKind(std::string_view rule) {
  // Compared in lower case; the first match wins.
  const std::string words = text::lower(rule);
  if (text::contains(words, "excluded companies")) return judge::KindCompany;
  if (text::contains(words, "you want remote work") || text::contains(words, "you want to work on-site"))
    return judge::KindWorkMode;
  if (text::contains(words, "seniority")) return "seniority";
  return {};
}

// The kind, and the text when somebody wants it.
std::string_view filteredAside(std::string_view reason, std::string* label) {
  reason = text::trim(reason);
  // Whole reasons are compared before beginnings, so a more general beginning can't claim them.
  if (reason == ClosedReason || reason == ExpiredReason) {
    if (label) *label = reason == ClosedReason ? "Posting closed" : "Expired";
    return "closed";
  }
  if (reason.starts_with(FilteredByAI)) {
    if (label) *label = fmt::format("AI: {}", text::trim(reason.substr(FilteredByAI.size())));
    return "ai";
  }
  if (reason.starts_with(FilteredByRule)) {
    const std::string_view rule = text::trim(reason.substr(FilteredByRule.size()));
    if (const std::string_view kind = ruleKind(rule); !kind.empty()) {
      if (label) *label = judge::Capitalize(rule);
      return kind;
    }
    // A rule that ruleKind doesn't know goes on without its beginning, like a reason that was
    // stored bare.
    reason = rule;
  }
  // The kind alone is enough here, so no explanation is made.
  if (!label) return judge::KindOfReason(reason);
  judge::Explanation explained = judge::ExplainReason(reason);
  *label = std::move(explained.Label);
  return explained.Kind;
}

struct Pair {
  std::string_view english, portuguese;
};
constexpr Pair wholeTexts[] = {
    {"Skipped", "Pulada"},
    {"Dealbreaker", "Critério eliminatório"},
    {"Posting closed", "Vaga encerrada"},
    {"Expired", "Expirada"},
    {"A talent pool, not an opening", "Banco de talentos, não uma vaga aberta"},
    {"Outside your locations · named in the title", "Fora das suas localizações · citada no título"},
    {"Not one of your roles", "Não é um dos seus cargos"},
    {"Posted over six months ago", "Publicada há mais de seis meses"},
    {"Not your work mode", "Fora do seu modelo de trabalho"},
    {"Outside your locations", "Fora das suas localizações"},
    {"On your excluded companies", "Nas suas empresas excluídas"},
};
// Each ends with its separator or space, as what follows is appended unchanged.
constexpr Pair beginnings[] = {
    {"Skipped · ", "Pulada · "},
    {"Dealbreaker · ", "Critério eliminatório · "},
    {"AI: ", "IA: "},
    {"Outside your locations · ", "Fora das suas localizações · "},
    {"On your excluded companies · ", "Nas suas empresas excluídas · "},
    {"Only for candidates in ", "Só para candidatos em "},
    {"Needs ", "Exige "},
};
constexpr Pair workModes[] = {{"Remote", "Remoto"}, {"Hybrid", "Híbrido"}, {"On-site", "Presencial"}};

std::string_view workMode(std::string_view english) {
  for (const Pair& mode : workModes)
    if (text::equalFold(mode.english, english)) return mode.portuguese;
  return {};
}

// Names of places, companies and languages, and what the AI wrote, stay as they are.
std::string inPortuguese(std::string text) {
  // Whole texts come first: "Outside your locations · named in the title" would otherwise match
  // the beginning "Outside your locations · " and keep its second half in English.
  for (const Pair& whole : wholeTexts)
    if (text == whole.english) return std::string(whole.portuguese);
  for (const Pair& beginning : beginnings)
    if (text.starts_with(beginning.english))
      return fmt::format("{}{}", beginning.portuguese, text.substr(beginning.english.size()));
  // "Remote (you want on-site)" becomes "Remoto (você quer presencial)". If either mode is
  // unknown, the text stays as it is.
  if (const text::Cut cut = text::cut(text, " (you want "); cut.found && cut.after.ends_with(')')) {
    const std::string_view mode = workMode(cut.before), wanted = workMode(cut.after.substr(0, cut.after.size() - 1));
    if (!mode.empty() && !wanted.empty()) return fmt::format("{} (você quer {})", mode, text::lower(wanted));
  }
  return text;
}

}  // namespace

std::string_view asideKind(std::string_view status, std::string_view filteredReason, std::string_view) {
  // A skipped job has one kind whatever its reason; statuses other than skipped and filtered give
  // an empty one.
  if (status == StatusSkipped) return "skipped";
  return status == StatusFiltered ? filteredAside(filteredReason, nullptr) : std::string_view();
}

Aside setAsideEnglish(std::string_view status, std::string_view filteredReason, std::string_view skipReason) {
  if (status == StatusSkipped) return {"skipped", skipText(skipReason)};
  Aside aside;
  // Fills in the text through the pointer and returns the kind. For other statuses both stay
  // empty.
  if (status == StatusFiltered) aside.Kind = filteredAside(filteredReason, &aside.Text);
  return aside;
}

Aside SetAside(std::string_view status, std::string_view filteredReason, std::string_view skipReason) {
  Aside aside = setAsideEnglish(status, filteredReason, skipReason);
  if (i18n::IsPT()) aside.Text = inPortuguese(std::move(aside.Text));
  return aside;
}

}  // namespace quillon::store
