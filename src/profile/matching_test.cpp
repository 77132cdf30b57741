/*
 * Checks the pairing rules from the outside in: one LinkedIn role against a career, scores of role
 * pairs, whole lists of roles and courses, and finally the word comparison beneath the matching of
 * highlights. Expected lists have one index into the first list for each entry of the second, so
 * {1, 0} means crossed partners.
 */
#include <gtest/gtest.h>

#include "profile/matching_internal.h"
#include "profile/role_matching.h"
#include "profile/text_internal.h"

namespace quillon::profile {
namespace {

// An end of "now" becomes an empty End with Current set. An empty end without it leaves the role
// open but not current.
Experience role(std::string company, std::string title, std::string start, std::string end = "") {
  return {.Company = company, .Title = title, .Start = start, .End = end == "now" ? "" : end, .Current = end == "now"};
}

TEST(MatchLinkedInRole, FindsTheRoleOrAsks) {
  const std::vector<Experience> career{role("Acme", "Engineer", "2019-01", "2020-12"),
                                       role("Acme", "Senior Engineer", "2021-01", "now"),
                                       role("Freelance", "Consultant", "2018")};
  // Both roles are at one employer and share 2021 and 2022, so a LinkedIn role in that time has
  // two candidates and its title has to decide.
  const std::vector<Experience> overlapping{role("Acme", "Engineer", "2019-01", "2022"),
                                            role("Acme", "Tech Léad", "2021-01", "now")};
  const struct {
    const std::vector<Experience>& roles;
    Experience linkedIn;
    RoleMatch match;
  } cases[]{
      {career, role("ACME", "senior engineer", "2021-03"), {1, false}},
      {career, role("ACME", "anything", "2019-05", "2019-08"), {0, false}},
      {career, role("Acme", "Engineer", "2010", "2011"), {-1, false}},
      {career, role("Freelance", "Consultant", "2018"), {-1, false}},
      {overlapping, role("Acme", "Manager", "2021-05", "2021-08"), {-1, true}},
      {overlapping, role("Acme", " ENGINEER ", "2021-05", "2022-12"), {0, false}},  // "2022" ends in December
      {overlapping, role("Acme", "Engineer", "2021-05", "2023-01"), {-1, true}},    // goes on after it
      {overlapping, role("Acme", "Tech Lead", "2021-05", "2021-08"), {-1, true}},   // accents count here
      {overlapping, role("Acme", "Engineer", ""), {0, false}},                      // no dates fit any
  };
  for (const auto& [roles, linkedIn, match] : cases)
    EXPECT_EQ(MatchLinkedInRole(roles, linkedIn), match) << json::write(linkedIn);
}

// The 5 is 2 + 1 for the company + 1 for the title + 1 for the start. "Cook" with the same start
// loses the title's point and gets 4; with another start it gets 0. At another employer the equal
// title and start give 1 + 1.
TEST(MatchRoles, ScoresPairs) {
  const struct {
    Experience a, b;
    double score;
  } cases[]{
      {{.ID = "1", .Company = "A"}, {.ID = "1", .Company = "B"}, 10},
      {{.ID = "1", .Company = "A", .Title = "T"}, {.ID = "2", .Company = "A", .Title = "T"}, 0},
      {{.CompanyID = "1", .Company = "A", .Title = "T"}, {.CompanyID = "2", .Company = "A", .Title = "T"}, 0},
      {role("Acme", "Sr. SWE", "2020"), role("ACME Inc.", "Senior Software Engineer", "2020-05"), 5},
      {role("Acme", "Engineer", "2020-05"), role("Acme", "Cook", "2020-06"), 0},
      {role("Acme", "Engineer", "2020-05"), role("Acme", "Cook", "2020-05"), 4},
      {role("Acme", "Data Engineer", "2020-05"), role("Other", "Data Engineer", "2020-05"), 2},
      {role("Acme", "Data Engineer", "2020-05"), role("Other", "Data Engineer", "2021-05"), 0},
      {role("Acme", "Engineer", "2020", "2021"), role("Acme", "Engineer", "2022"), 0},
  };
  for (const auto& [a, b, score] : cases) {
    EXPECT_DOUBLE_EQ(roleScore(a, b), score) << json::write(a) << json::write(b);
    // The score must not depend on which side a role stands.
    EXPECT_DOUBLE_EQ(roleScore(b, a), score) << json::write(a) << json::write(b);
  }
}

TEST(MatchRoles, PairsEachRoleOnce) {
  using Partners = std::vector<int>;
  const Experience engineer = role("Acme", "Engineer", "2019", "2021"), cook = role("Acme", "Cook", "2020", "2022");
  // All six pairs score the same, so the order of the lists decides and the third entry finds
  // nobody left.
  EXPECT_EQ(MatchRoles({engineer, engineer}, {engineer, engineer, engineer}), (Partners{0, 1, -1}));
  // The only one left at the employer is it, whatever the title says now …
  EXPECT_EQ(MatchRoles({engineer}, {role("Acme", "Gardener", "2020-03")}), Partners{0});
  // … unless two could be it.
  EXPECT_EQ(MatchRoles({engineer}, {role("Acme", "Gardener", "2020-03"), role("Acme", "Baker", "2021")}),
            (Partners{-1, -1}));
  // "2021" lasts until December, so engineer and cook both cover March 2021: two candidates, no
  // pair.
  EXPECT_EQ(MatchRoles({engineer, cook}, {role("Acme", "Gardener", "2021-03")}), Partners{-1});
  EXPECT_EQ(MatchRoles({}, {engineer}), Partners{-1});
}

TEST(MatchEducation, PairsCoursesAndLeftovers) {
  using Partners = std::vector<int>;
  const Education physics{.School = "University of Porto", .Degree = "BSc Physics", .Start = "2015"};
  // "isep" is paired by its key. "Univ" and "University" differ even when cut to five characters,
  // so the other pair comes about only as the last one left, with overlapping dates.
  EXPECT_EQ(
      matchEducation({physics, {.School = "ISEP"}}, {{.School = "isep"}, {.School = "Univ Porto", .Start = "2015"}}),
      (Partners{1, 0}));
  EXPECT_EQ(matchEducation({physics}, {{.School = "UP", .Degree = "Licenciatura", .Start = "2016-02"}}), Partners{0});
  // Without a start the last pair left is not enough.
  EXPECT_EQ(matchEducation({physics}, {{.School = "UP", .Degree = "Licenciatura"}}), Partners{-1});
  const Education law{.School = "USP", .Degree = "Bachelor", .Field = "Law"},
      maths{.School = "USP", .Degree = "Bachelor", .Field = "Maths"};
  // Both degrees have the same key and score at least 10; the equal field makes it 11 for the
  // second one.
  EXPECT_EQ(matchEducation({law, maths}, {maths}), Partners{1});
  // One is left on each side, but the first course ended before the second began.
  EXPECT_EQ(matchEducation({{.School = "A", .Start = "2010", .End = "2012"}}, {{.School = "B", .Start = "2013"}}),
            Partners{-1});
}

TEST(Highlights, AreTheSameInOtherWords) {
  const auto same = [](std::string_view a, std::string_view b) { return sameHighlight(wordsOf(a), wordsOf(b)); };
  EXPECT_TRUE(
      same("Led the migration of billing services to the cloud", "Led migration of the billing services into cloud"));
  // The numbers must agree as well, and "three" written out isn't the number 3.
  EXPECT_FALSE(same("Cut costs by 20% across 3 teams", "cut costs by 20 % across three teams"));
  EXPECT_TRUE(same("Served 1,500 users every single day", "every single day served 1500 users"));
  EXPECT_FALSE(same("Wrote tests", "Wrote tests"));  // too few words to tell
  // Numbers are kept once each and in the order of text, not of value, so "10" comes before "2".
  // "2.5" loses its point.
  EXPECT_EQ(wordsOf("Managed 2.5x growth; 10, 2 and 10 manager").nums, "10,2,25");
  // Words are cut to five characters without accents; "e2e" and "K8s", which hold digits, are not
  // among them.
  EXPECT_EQ(wordsOf("Gestão e Gestor, e2e K8s").words, (WordSet{"gesta", "gesto"}));

  const auto similar = [](std::string_view a, std::string_view b) { return similarHighlight(wordsOf(a), wordsOf(b)); };
  // Unlike for the same highlight, the numbers may differ here.
  EXPECT_TRUE(similar("alpha bravo charlie delta 5", "alpha bravo charlie extra 6"));
  EXPECT_TRUE(similar("alpha bravo charlie delta echo", "alpha bravo charlie xray yankee"));  // 3 of 5 is enough
  // Two shared words of four are too few.
  EXPECT_FALSE(similar("alpha bravo charlie delta", "alpha bravo yankee xray"));

  using Partners = std::vector<int>;
  // The second "same" gets index 2, as 0 is taken by then. The third finds none left, and an empty
  // text is never paired.
  EXPECT_EQ(matchTexts({"Same", "other", "same "}, {"same", "SAME", "same", ""}), (Partners{0, 2, -1, -1}));
  EXPECT_EQ(
      matchTexts({"led the billing migration", "wrote tests"}, {"Led billing migration in 2020", "wrote more tests"}),
      (Partners{0, -1}));
}

}  // namespace
}  // namespace quillon::profile
