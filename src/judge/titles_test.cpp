/*
 * Checks how titles become canonical words, how these are matched with target roles, and which
 * titles and tags are drawn from a profile or a board. A small classifier defined here takes the
 * place of the service, so the results depend on fixed rules. Where nullptr is passed instead, the
 * test shows what the words achieve alone, or that nothing is returned.
 */
#include "judge/titles.h"

#include <gtest/gtest.h>

#include "base/text.h"
#include "judge/evidence.h"
#include "judge/roles_internal.h"

namespace quillon::judge {
namespace {

// Families by a word of the title, as the service's classifier would give them.
const ClassifierFunc classifier([](std::string_view title) -> std::optional<TitleClass> {
  // The first matching word decides, so the order matters: "Sales Manager" is in sales and "Data
  // Engineer" in data. A title with none of the words, such as "Mentor", is unknown.
  const std::string small = text::lower(title);
  const auto has = [&](std::string_view word) { return text::contains(small, word); };
  if (has("sales")) return TitleClass{{"sales"}, false};
  if (has("nurse")) return TitleClass{{"healthcare_clinical"}, false};
  if (has("data")) return TitleClass{{"data"}, true};
  if (has("developer") || has("dev") || has("engineer")) return TitleClass{{"engineering"}, true};
  if (has("support")) return TitleClass{{"customer_support"}, false};
  if (has("designer") || has("manager") || has("pianist")) return TitleClass{{"design"}, false};
  return std::nullopt;
});

// The same letters are read by their neighbours: "RN" becomes "react native" before "Developer"
// but "registered nurse" before "ICU".
TEST(Roles, CanonicalWords) {
  for (const auto& [title, words] :
       std::vector<std::pair<std::string, std::string>>{{"Sr. Front End Dev", "sr frontend engineer"},
                                                        {"RN Developer", "react native engineer"},
                                                        {"RN – ICU", "registered nurse icu"},
                                                        {"Site Reliability Engineer", "sre engineer"},
                                                        {"SDET / Tech Lead", "software engineer test technical lead"},
                                                        {"", ""}})
    EXPECT_EQ(text::join(canonicalRole(title), " "), words) << title;
  // Unlike canonicalRole, which keeps "sr" and the order of the title, roleTokens gives sorted
  // words and leaves out "of" and "senior".
  EXPECT_EQ(text::join(roleTokens("Tech Lead"), " "), "lead technical");
  EXPECT_EQ(text::join(roleTokens("Head of Product"), " "), "head product");
  EXPECT_EQ(text::join(roleTokens("Senior"), " "), "");
  EXPECT_EQ(headPart("Engineer - Payments (Remote)"), "Engineer");
}

TEST(Roles, Targets) {
  const auto matches = [](std::vector<std::string> roles, std::string_view title) {
    return TargetRoles(roles, nullptr).matches(canonicalRole(title));
  };
  // No role, or one that consists of a rank alone, sets no limit, so every title matches.
  EXPECT_TRUE(matches({}, "Anything"));
  EXPECT_TRUE(matches({"Senior"}, "Anything"));
  EXPECT_TRUE(matches({"Software Engineer"}, "Senior Engineer"));
  EXPECT_TRUE(matches({"Software Engineer"}, "Backend Engineer"));
  EXPECT_FALSE(matches({"Software Engineer"}, "Sales Engineer"));
  EXPECT_FALSE(matches({"Software Engineer"}, "Field Service Engineer II"));
  EXPECT_TRUE(matches({"Sales Engineer"}, "Sales Engineer"));
  // Gender must not matter, whether the posting writes "(a)", "/a" or just the other form.
  // "Copeira" shows that a shared ending isn't enough.
  EXPECT_TRUE(matches({"Enfermeira"}, "Enfermeiro(a) Assistencial"));
  EXPECT_TRUE(matches({"Advogado"}, "Advogada Trabalhista"));
  EXPECT_TRUE(matches({"Psicóloga"}, "Psicólogo(a) Clínico(a)"));
  EXPECT_TRUE(matches({"Farmacêutica"}, "Farmacêutico/a"));
  EXPECT_TRUE(matches({"Cozinheiro"}, "Cozinheira"));
  EXPECT_FALSE(matches({"Cozinheiro"}, "Copeira"));
  EXPECT_TRUE(TargetRoles({"QA Engineer"}, nullptr).ownJob("Quality Engineer"));
  // "QA" behind the dash doesn't make it the candidate's own job.
  EXPECT_FALSE(TargetRoles({"QA Engineer"}, nullptr).ownJob("Backend Engineer - QA"));

  const TargetRoles engineer({"Software Engineer"}, &classifier);
  const auto other = [&](std::string_view title) {
    return engineer.otherFamily(title, canonicalRole(title), &classifier);
  };
  EXPECT_TRUE(other("Sales Specialist"));
  EXPECT_TRUE(other("Support Specialist"));
  // The classifier says customer_support here as it does for "Support Specialist", so it is the
  // title's own words that keep this one.
  EXPECT_FALSE(other("Cloud Support Specialist"));
  EXPECT_FALSE(other("UX Designer"));
  // A title that the classifier doesn't know is not held to be of another family.
  EXPECT_FALSE(other("Unheard of"));
}

TEST(Roles, FromProfile) {
  profile::Profile profile;
  profile.Basics.Headline = "Backend Engineer at Acme | Mentor, BACKEND ENGINEER";
  profile.Experience = {{"", "", "", "Data Engineer na Acme"}, {"", "", "", "Mentor"}, {"", "", "", "Sales Manager"}};
  // "Mentor" is unknown to the classifier, the capitals repeat the first title, and "Sales
  // Manager" is the third position, where two are read.
  EXPECT_EQ(text::join(ProfileRoles(&classifier, profile), "|"), "Backend Engineer|Data Engineer");
  EXPECT_TRUE(ProfileRoles(nullptr, profile).empty());

  profile.Basics.Headline = "Product Manager & UX Designer - C++ Developer, Design & / Ist • pianist";
  profile.Experience = {{"", "", "", "- Engenheira de Dados (data) -"},
                        {"", "", "", "Dev C++"},
                        {"", "", "", "Developer"},
                        {"", "", "", "Nurse"},
                        {"", "", "", "Sales Manager"}};
  // "Design" and "Engenheira de Dados" have no family, "Ist" is too short for its ending, and "Dev
  // C++" has the same words as "C++ Developer". "Sales Manager" is the fifth position, where four
  // are read.
  EXPECT_EQ(text::join(SuggestRoles(9, &classifier, profile), "|"),
            "Product Manager|UX Designer|C++ Developer|Pianist|Developer|Nurse");
  EXPECT_EQ(SuggestRoles(2, &classifier, profile).size(), 2u);
  EXPECT_TRUE(SuggestRoles(9, nullptr, profile).empty());
}

TEST(Evidence, Tags) {
  std::vector<std::string> titles(5, "Developer");
  titles.push_back("Sales");
  const BoardTags few = EvidenceTags(titles, {"São Paulo", "Lisbon; Recife", "Berlin", "Madrid"}, &classifier);
  // One title in six is enough for a family to be named.
  EXPECT_EQ(text::join(few.Families, " "), "engineering sales");
  EXPECT_EQ(text::join(few.Countries, " "), "br de es");
  // This fills the list up with 24 more developers. Sales is then one title in 31 and is dropped.
  titles.resize(30, "Developer");
  titles.push_back("nobody knows");
  EXPECT_EQ(text::join(EvidenceTags(titles, {}, &classifier).Families, " "), "engineering");
  EXPECT_TRUE(EvidenceTags(titles, {}, nullptr).Families.empty());
}

}  // namespace
}  // namespace quillon::judge
