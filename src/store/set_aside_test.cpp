/*
 * Checks how a job's status and stored reason become a kind and a line to show, by running one
 * table of cases in English and in Portuguese. A row holds a single reason, and the loop passes it
 * as the skip reason or the filtered reason, depending on the status. The interface language is
 * shared state, so it is set before each comparison and put back at the end.
 */
#include "store/set_aside.h"

#include <gtest/gtest.h>

#include "base/task.h"
#include "i18n/i18n.h"
#include "store/set_aside_internal.h"

namespace quillon::store {
namespace {

// The kind has one column because it must not change with the language. Reasons without a
// translation lose their "Filtered: " prefix, gain a capital and read the same in both. Prefixes
// are case-sensitive: "Dealbreaker: x" isn't recognised, so it is shown whole behind "Skipped".
TEST(SetAside, NamesTheKindAndTheReason) {
  const struct {
    std::string_view status, reason, kind, english, portuguese;
  } cases[] = {
      {"skipped", "", "skipped", "Skipped", "Pulada"},
      {"skipped", "skipped by user", "skipped", "Skipped", "Pulada"},
      {"skipped", "dealbreaker: no visa sponsorship", "skipped", "Dealbreaker · no visa sponsorship",
       "Critério eliminatório · no visa sponsorship"},
      {"skipped", "dealbreaker", "skipped", "Dealbreaker", "Critério eliminatório"},
      {"skipped", "Dealbreaker: x", "skipped", "Skipped · Dealbreaker: x", "Pulada · Dealbreaker: x"},
      {"filtered", " Filtered: the posting expired ", "closed", "Expired", "Expirada"},
      {"filtered", "Filtered: the posting is closed", "closed", "Posting closed", "Vaga encerrada"},
      {"filtered", "Filtered by AI: requires on-site work", "ai", "AI: requires on-site work",
       "IA: requires on-site work"},
      {"filtered", "Filtered: title suggests higher seniority than you want", "seniority",
       "Title suggests higher seniority than you want", "Title suggests higher seniority than you want"},
      {"filtered", "Filtered: Acme is on your excluded companies", "company", "Acme is on your excluded companies",
       "Acme is on your excluded companies"},
      {"filtered", "Filtered: couldn't be scored: the AI failed on it twice", "other",
       "Couldn't be scored: the AI failed on it twice", "Couldn't be scored: the AI failed on it twice"},
      {"filtered", "location Lisbon is outside preferred locations", "location", "Outside your locations · Lisbon",
       "Fora das suas localizações · Lisbon"},
      {"filtered", "title X doesn't match target roles", "role", "Not one of your roles", "Não é um dos seus cargos"},
      {"filtered", "work mode onsite conflicts with preference remote", "work_mode", "On-site (you want remote)",
       "Presencial (você quer remoto)"},
      {"filtered", "only open to people with disabilities (PCD)", "pcd", "Only for people with disabilities (PCD)",
       "Only for people with disabilities (PCD)"},
      {"queued", "location Lisbon is outside preferred locations", "", "", ""},
  };
  // The loop ends in Portuguese; without this, later tests in the same process would inherit it.
  Finally english([] { i18n::Set("en"); });
  for (const auto& c : cases) {
    // The "queued" row lands in the filtered reason too, which shows that a reason alone sets
    // nothing aside.
    const std::string_view filtered = c.status == "skipped" ? "" : c.reason,
                           skip = c.status == "skipped" ? c.reason : "";
    i18n::Set("en");
    EXPECT_EQ(SetAside(c.status, filtered, skip), (Aside{std::string(c.kind), std::string(c.english)})) << c.reason;
    i18n::Set("pt-BR");
    EXPECT_EQ(SetAside(c.status, filtered, skip), (Aside{std::string(c.kind), std::string(c.portuguese)})) << c.reason;
    // Still under Portuguese, so a kind that depended on the language would fail here.
    EXPECT_EQ(asideKind(c.status, filtered, skip), c.kind) << c.reason;
  }
}

}  // namespace
}  // namespace quillon::store
