/*
 * Pins down how question texts fold into keys and how a profile becomes an answer sheet. The key
 * cases compare with literal keys, because a changed fold would lose answers that are already
 * stored. The sheet cases fill in a profile, call DefaultAnswers() and look rows up by key with
 * row(). The experience cases pass their own `now`; the others have no positions, so the clock
 * does not affect them.
 */
#include <gtest/gtest.h>

#include "profile/answer_keys.h"
#include "profile/answer_sheet.h"

namespace quillon::profile {
namespace {

// An empty base gives ":" and the folded text; substr takes the colon off.
std::string folded(std::string_view text) { return ScopedKey("", text).substr(1); }

TEST(AnswerKeys, FoldTextsForGood) {
  // Accented letters lose their accent, but ø, ß and œ stay, as do digits of other scripts. "++"
  // and "#" become words only directly after a letter that stands alone: "C++" gives "cplusplus",
  // while "a1++" gives "a1" and "Phone#" gives "phone". Other signs just separate words.
  const struct {
    std::string_view text, key;
  } cases[]{
      {"United Kingdom", "united_kingdom"},
      {"What's your notice period?", "what_s_your_notice_period"},
      {"Salário (R$)", "salario_r"},
      {"Sala\u0301rio", "sala_rio"},  // a combining accent is no letter
      {"İstanbul ΣΑΣ", "istanbul_σασ"},
      {"Smørrebrød ß œ", "smørrebrød_ß_œ"},
      {"٣ years", "٣_years"},
      {" -- ", ""},
      // One letter with its signs is a name of its own.
      {"C", "c"},
      {"C++", "cplusplus"},
      {"C#", "csharp"},
      {"c++17, C#/.NET", "cplusplus_17_csharp_net"},
      {"Objective-C++", "objective_cplusplus"},
      {"Phone #", "phone"},
      {"Phone#", "phone"},
      {"3#", "3"},
      {"A+", "a"},
      {"a1++", "a1"},
      {"# C", "c"},
  };
  for (const auto& [text, key] : cases) EXPECT_EQ(folded(text), key) << text;
}

TEST(AnswerKeys, AreTheSameForTheSameQuestion) {
  EXPECT_EQ(QuestionKey("What's your notice period?"), "q_ecf1d01ee74a");  // keys of stored answers
  EXPECT_EQ(QuestionKey("WHAT'S   your notice-period"), QuestionKey("What's your notice period?"));
  // If the signs were dropped, both questions would fold to the same words and share one answer.
  EXPECT_NE(QuestionKey("Years of C++?"), QuestionKey("Years of C#?"));
  EXPECT_NE(QuestionKey("Years of C++?"), QuestionKey("Years of C?"));
  // A "<" or ">" before a number is read as a comparison, so the two directions keep separate
  // keys.
  EXPECT_NE(QuestionKey("Notice period < 1 month?"), QuestionKey("Notice period > 1 month?"));
  EXPECT_EQ(QuestionKey("Notice period <1 month?"), QuestionKey("Notice period less than 1 month?"));
  // The first ">" stands before a word and the second belongs to an arrow, so both fold away like
  // other punctuation.
  EXPECT_EQ(QuestionKey("Profile > Step 1 -> 2"), QuestionKey("Profile step 1, 2"));  // no comparison
  EXPECT_EQ(ScopedKey("language_level", "Inglês (fluente)"), "language_level:ingles_fluente");
  EXPECT_EQ(SplitScopedKey("a:b:c"), (KeyParts{"a", "b:c"}));
  EXPECT_EQ(SplitScopedKey("email"), (KeyParts{"email", ""}));
}

// The result points into the sheet, so with a temporary sheet it may be used only within the same
// expression. For an absent key the text "(missing)" makes the comparison fail and show why.
const Answer& row(const std::vector<Answer>& sheet, std::string_view key) {
  const auto found = std::find_if(sheet.begin(), sheet.end(), [&](const Answer& answer) { return answer.Key == key; });
  // Static, because a reference to it is returned.
  static const Answer missing{.Text = "(missing)"};
  return found == sheet.end() ? missing : *found;
}

TEST(AnswerSheet, AnswersAnEmptyProfile) {
  const auto sheet = DefaultAnswers({});
  ASSERT_EQ(sheet.size(), 27u);
  EXPECT_EQ(sheet.front(), (Answer{.Key = "work_authorization",
                                   .Question = "Are you legally authorized to work in this country?",
                                   .Derived = true}));
  EXPECT_EQ(
      sheet.back(),
      (Answer{
          .Key = "eeo_disability", .Question = "Disability status", .Text = "Prefer not to say", .Optional = true}));
  // As many as there are keys in IsDerivedKey(): each of them has its row in the table.
  EXPECT_EQ(std::count_if(sheet.begin(), sheet.end(), [](const Answer& answer) { return answer.Derived; }), 11);
  for (const Answer& answer : sheet) {
    EXPECT_EQ(answer.Derived, IsDerivedKey(answer.Key));
    // An empty profile must not yield a computed answer, not even "No" for sponsorship.
    EXPECT_TRUE(!answer.Derived || answer.Text.empty()) << answer.Key;
  }
}

TEST(AnswerSheet, TakesTheProfilesOwnValues) {
  Profile profile;
  profile.Basics.Email = " ana@example.com ";
  profile.Preferences.NeedsSponsorship = true;
  EXPECT_EQ(row(DefaultAnswers(profile), "needs_sponsorship").Text, "");  // where is not said yet
  profile.Preferences.WorkAuthorization = "EU citizen";
  profile.Preferences.SalaryMin = 95000;
  // "email" is computed, so its stored answer is ignored. The relocation answer has no question
  // and takes the row's, and its Derived mark is cleared. "over_18" is in the table, so its last
  // answer counts; "q_1" and the empty key are not, so their first ones do.
  profile.Answers = {{.Key = "email", .Question = "E-mail?", .Text = "stored@example.com"},
                     {.Key = "willing_to_relocate", .Text = "Yes, to Porto", .Derived = true},
                     {.Key = "q_1", .Question = "Why us?", .Text = "first"},
                     {.Key = "", .Question = "no key", .Text = "a"},
                     {.Key = "q_1", .Question = "Why us?", .Text = "second"},
                     {.Key = "", .Question = "no key", .Text = "b"},
                     {.Key = "over_18", .Question = "Adult?", .Text = "No"},
                     {.Key = "over_18", .Question = "Of age?", .Text = "Yes", .Optional = true}};
  const auto sheet = DefaultAnswers(profile);
  EXPECT_EQ(row(sheet, "email").Text, "ana@example.com");
  EXPECT_EQ(row(sheet, "email").Question, "Email address");
  EXPECT_EQ(row(sheet, "needs_sponsorship").Text, "Yes");
  // Without a currency no space may trail the number.
  EXPECT_EQ(row(sheet, "desired_salary").Text, "95000");
  EXPECT_EQ(
      row(sheet, "willing_to_relocate"),
      (Answer{.Key = "willing_to_relocate", .Question = "Are you willing to relocate?", .Text = "Yes, to Porto"}));
  EXPECT_EQ(row(sheet, "over_18"), (Answer{.Key = "over_18", .Question = "Of age?", .Text = "Yes", .Optional = true}));
  // The 27 rows, then one answer for "q_1" and one for the empty key.
  ASSERT_EQ(sheet.size(), 29u);
  EXPECT_EQ(sheet[27].Text, "first");
  EXPECT_EQ(sheet[28].Text, "a");
  profile.Preferences.SalaryCurrency = "GBP";
  EXPECT_EQ(row(DefaultAnswers(profile), "desired_salary").Text, "95000 GBP");
}

TEST(AnswerSheet, CountsYearsOfExperienceOnce) {
  const Time now = Time::fromLocal(2026, 3, 15);
  // Months count at both ends and once each. In the third case 17 months and 7 more make 24, so
  // "2", whatever the order of the roles. A gap of one month leaves 137 + 150 = 287 months, which
  // still gives "24"; a gap of two leaves 286 and gives "23". Roles whose start cannot be read
  // count for nothing.
  const struct {
    std::vector<Experience> roles;
    std::string_view years;
  } cases[]{
      {{}, ""},
      {{{.Start = "2019-01", .End = "2019-12"}, {.Start = "2019-06", .End = "2020-05"}}, "1"},  // 17 months
      {{{.Start = "2019-06", .End = "2020-05"},
        {.Start = "2019-01", .End = "2019-12"},
        {.Start = "2020-07", .End = "2021-01"}},
       "2"},
      {{{.Start = "2000-01", .End = "2011-05"}, {.Start = "2011-07", .End = "2023-12"}}, "24"},
      {{{.Start = "2000-01", .End = "2011-05"}, {.Start = "2011-08", .End = "2023-12"}}, "23"},
      {{{.Start = "2026-03", .Current = true}}, "Less than 1"},
      {{{.Start = "2026-04", .Current = true}}, ""},    // not begun
      {{{.Start = "2025-04", .End = "2030-01"}}, "1"},  // counts up to now
      {{{.Start = "2020-13", .End = "2024-01"}, {.Start = "2021-7", .End = "2024"}, {.Start = "spring 2020"}}, ""},
      {{{.Start = "2020-01", .End = "soon"}}, "Less than 1"},  // its first month only
      {{{.Start = " 2016 ", .End = "2025"}}, "9"},             // January to January
      {{{.Start = "2020-05", .End = "2019-01"}}, ""},
  };
  for (const auto& [roles, years] : cases) {
    Profile profile;
    profile.Experience = roles;
    // The roles are printed with a failure, since the cases have no names.
    EXPECT_EQ(row(DefaultAnswers(profile, now), "years_of_experience").Text, years) << json::write(profile.Experience);
  }
}

TEST(AnswerSheet, TellsLinksApart) {
  // An empty key means that the link fits none of the three rows. A domain name in the path does
  // not count, nor does a longer name that merely ends in it. An address that cannot be parsed can
  // still be placed by its label.
  const struct {
    Link link;
    std::string_view key;
  } cases[]{
      {{"", "linkedin.com/in/ana"}, "linkedin_url"},
      {{"", "https://br.LinkedIn.com/in/ana"}, "linkedin_url"},
      {{"LinkedIn", "https://example.com/in"}, "linkedin_url"},
      {{"", "https://WWW.GitHub.com/ana"}, "github_url"},
      {{"", "github.com:443/ana"}, "github_url"},
      {{"My site", "https://ana.github.io"}, "portfolio_url"},
      {{"Personal", "not an address %zz"}, "portfolio_url"},
      {{"Portfólio", "https://ana.example"}, "portfolio_url"},
      {{"Persönliche Seite", "https://ana.example"}, "portfolio_url"},
      {{"", "https://notgithub.com/ana"}, ""},
      {{"", "https://evil.example/linkedin.com"}, ""},
      {{"Blog", "  "}, ""},
  };
  for (const auto& [link, key] : cases) {
    Profile profile;
    profile.Basics.Links = {link};
    const auto sheet = DefaultAnswers(profile);
    // Looks at the three rows each time, so a link that fills its own row and a second one as well
    // is noticed.
    for (const std::string_view other : {"linkedin_url", "github_url", "portfolio_url"})
      EXPECT_EQ(row(sheet, other).Text, other == key ? link.URL : "") << link.Label << " " << link.URL;
  }
}

}  // namespace
}  // namespace quillon::profile
