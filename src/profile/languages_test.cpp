/*
 * Checks the reading of levels and language names from free text, and the lookup of a profile's
 * languages built on it.
 */
#include "profile/languages.h"

#include <gtest/gtest.h>

namespace quillon::profile {
namespace {

using Ranks = std::set<int>;

// A text may name several levels, as "C1/C2" does, while "nativity" shows that the mere beginning
// of a level word doesn't count.
TEST(Languages, ReadsLanguageLevels) {
  const struct {
    std::string_view text;
    Ranks ranks;
  } cases[]{
      {"Native or bilingual", {5}},
      {"B2 (upper intermediate)", {2}},
      {"C1/C2", {3, 4}},
      {"Limited working", {2}},
      {"Full professional", {4}},
      {"Professional working", {3}},
      {"Elementary", {1}},
      {"Avançado", {3}},
      {"Good knowledge", {2}},
      {"nativity", {}},
  };
  for (const auto& [text, ranks] : cases) EXPECT_EQ(LanguageRanks(text), ranks) << text;
}

TEST(Languages, FindsTheLanguageNamedFirst) {
  const struct {
    std::string_view text, language;
  } cases[]{{"Português (nativo)", "portuguese"},
            {"Mandarim", "chinese"},
            {"Klingon", ""},
            {"Spanish and English", "spanish"},
            {"Inglês fluente, espanhol básico", "english"},
            {"", ""}};
  for (const auto& [text, language] : cases) EXPECT_EQ(LanguageOf(text), language) << text;
  // Counts all names of all common languages, so a new name in that table changes this number.
  EXPECT_EQ(LanguageNames().size(), 31u);

  Profile profile;
  // Two entries are English; the first one wins, hence "Fluente". "Klingon" has an empty canonical
  // name, which the lookup of "" below must not find.
  profile.Languages = {{"Klingon", "Native"}, {"Inglês", "Fluente"}, {"English", "Basic"}};
  ASSERT_TRUE(profile.FindLanguage("english"));
  EXPECT_EQ(profile.FindLanguage("english")->Level, "Fluente");
  EXPECT_EQ(profile.FindLanguage(""), nullptr);
  EXPECT_EQ(profile.FindLanguage("german"), nullptr);
}

}  // namespace
}  // namespace quillon::profile
