/*
 * Checks the choice of achievements through the free Select, which builds a new Bank for each
 * call. The first test decides whether a lone entry is chosen at all, the second fixes the order
 * among several and the cut at `most`.
 */
#include "resume/select.h"

#include <gtest/gtest.h>

namespace quillon::resume {
namespace {

using profile::Achievement;

TEST(Select, FindsWhatTheJobAsksFor) {
  // Entries sit around the least score of 2. "invoices" alone shares one beginning, 1 point, and
  // is left out; with "customers" and "customer", both "custo", it reaches 2 and is chosen.
  const struct {
    const char* what;
    Achievement entry;
    const char* job;
    bool chosen;
  } cases[] = {
      {"its domain alone", {.Domain = "Fintech"}, "A fintech startup", true},
      {"a single shared word", {.Result = "Faster invoices"}, "You will send invoices", false},
      {"two shared words", {.Result = "Faster invoices for customers"}, "You will send invoices to our customer", true},
      {"short words only whole", {.Title = "data lakes, data pipes"}, "database and lake pipelines", false},
      {"words with the same beginning", {.Title = "engineer of payment systems"}, "engineering, payments", true},
      {"numbers say nothing", {.Result = "50% in 2024, 30000 users"}, "In 2024 we grew 50% to 30000", false},
      {"common words say nothing",
       {.Title = "helped the team across the company"},
       "help our team across the company",
       false},
      {"common words inside a phrase", {.RoleTypes = {"Team Lead"}}, "We look for a team lead.", true},
      {"a phrase in another order", {.RoleTypes = {"Team Lead"}}, "Lead the team", false},
      {"signs that belong to a word", {.Skills = {"A+"}}, "grade a+ required", true},
      {"a full stop inside a word", {.Tech = {"Node.js"}}, "nodejs", false},
      {"a full stop behind a word", {.Tech = {"SQL"}}, "We write SQL.", true},
      {"accented words", {.Skills = {"Gestão de produto"}}, "Experiência em GESTÃO DE PRODUTO", true},
  };
  // Each bank holds one entry, so a result that is not empty means that this entry was chosen.
  for (const auto& test : cases) EXPECT_EQ(!Select({test.entry}, test.job, 3).empty(), test.chosen) << test.what;
  EXPECT_TRUE(Select({{.Domain = "Fintech"}}, "fintech", 0).empty());
  EXPECT_TRUE(Select({}, "fintech", 3).empty());
}

// "tech" has 3 + 3 + 2 = 8, "many words" 9 shared words capped at 6, "tech and skill" 3 + 2 = 5.
// The others have 2 for "health" and are told apart by metrics, date and edit; "old" precedes
// "same as old" only because the sort is stable.
TEST(Select, OrdersByFitThenProofThenDate) {
  const std::vector<Achievement> bank{
      {.ID = "old", .Domain = "health", .End = "2021-05"},
      {.ID = "running", .Domain = "health", .Start = "2023-02"},
      {.ID = "measured", .Metrics = {{.Value = "3", .Unit = "x"}}, .Domain = "health", .End = "2019-01"},
      {.ID = "same as old", .Domain = "health", .End = "2021-05"},
      {.ID = "edited", .Domain = "health", .End = "2021-05", .UpdatedAt = Time::fromUnix(5)},
      {.ID = "tech and skill", .Skills = {"go", "Go "}, .Tech = {"Go"}, .Domain = "none"},
      {.ID = "many words", .Title = "alpha bravo charlie delta echo foxtrot golf hotel india"},  // counts 6
      {.ID = "tech", .Tech = {"Go", "Rust"}, .Domain = "health"},                                // 8
  };
  std::vector<std::string> order;
  for (const auto& entry :
       Select(bank, "health: go and rust. alpha bravo charlie delta echo foxtrot golf hotel india", 9))
    order.push_back(entry.ID);
  EXPECT_EQ(order, (std::vector<std::string>{"tech", "many words", "tech and skill", "measured", "running", "edited",
                                             "old", "same as old"}));
  // Six entries match "health", so the 2 comes from the limit.
  EXPECT_EQ(Select(bank, "health", 2).size(), 2u);
}

}  // namespace
}  // namespace quillon::resume
