/*
 * Checks which changes to a profile outdate a document made from it. nora builds a fixed
 * candidate, and madeFrom takes the marks of a document that shows only a part of that profile.
 * The test then alters a new candidate in one way at a time and compares today's marks with those
 * of the document.
 */
#include "resume/facts.h"

#include <gtest/gtest.h>

#include <functional>

#include "resume/from_profile.h"

namespace quillon::resume {
namespace {

struct Candidate {
  profile::Profile Profile;
  std::vector<profile::Achievement> Achievements;
};

Candidate nora() {
  Candidate nora;
  nora.Profile.Basics = {.Name = "Nora Vale", .Email = "nora@example.com", .Headline = "Engineer", .Summary = "Builds"};
  nora.Profile.Experience = {
      {.Company = "Initech", .Title = "Engineer", .Start = "2020-01", .Highlights = {"Cut costs by 20%"}},
      {.Company = "Hooli", .Title = "Intern", .Start = "2018-01", .Highlights = {"Wrote tests"}}};
  nora.Profile.Education = {{.School = "University of Porto", .Degree = "BSc"}};
  nora.Profile.Skills = {"C++", "SQL", "Fortran"};
  nora.Profile.Languages = {{"English", "Fluent"}, {"Portuguese", "Native"}};
  nora.Achievements = {{.ID = "a", .Title = "Faster builds", .Result = "Twice as fast"},
                       {.ID = "b", .Title = "Salary expectation", .Result = "11.000"}};
  return nora;
}

// The second position and two of the skills don't stand in it; the second achievement wasn't sent along.
Facts madeFrom(const Candidate& nora) {
  Resume resume = FromProfile(nora.Profile);
  resume.Headline = "Backend Engineer for Acme";
  // One position stays listed and one is recognised, so the one taken out isn't counted.
  resume.Experience.pop_back();
  // Of the profile's three skills only "C++" is found in the document; "SQL" and "Fortran" leave
  // no mark.
  resume.Skills = {"Modern C++"};
  // Neither name matches the profile's English ones, so two are listed and none recognised, and
  // both languages count.
  resume.Languages = {{"Inglês", "Fluente"}, {"Português", "Nativo"}};
  // The signature brings the name in among the facts, while the email appears in none of the
  // texts.
  return FactsIn(resume, "Dear Acme,\nYours, Nora Vale", nora.Profile, {nora.Achievements[0]});
}

TEST(Facts, OnlyWhatStandsInADocumentOutdatesItWhenItChanges) {
  // The first ten changes only add marks, remove some that the document doesn't hold, or touch
  // none at all. The last ten each take away a mark that it holds; editing a field does so too,
  // because the old mark vanishes when the new one appears.
  const struct {
    const char* What;
    std::function<void(Candidate&)> Change;
    bool Holds;
  } cases[] = {
      {"nothing", [](Candidate&) {}, true},
      {"a new skill", [](Candidate& now) { now.Profile.Skills.push_back("Rust"); }, true},
      {"a new position", [](Candidate& now) { now.Profile.Experience.push_back({.Company = "Umbrella"}); }, true},
      {"a new achievement", [](Candidate& now) { now.Achievements.push_back({.Title = "More"}); }, true},
      {"another order", [](Candidate& now) { std::ranges::reverse(now.Profile.Experience); }, true},
      {"what he searches for", [](Candidate& now) { now.Profile.Preferences.SalaryMin = 1; }, true},
      {"a position that it leaves out", [](Candidate& now) { now.Profile.Experience[1].Title = "Clerk"; }, true},
      {"a skill that it leaves out", [](Candidate& now) { now.Profile.Skills.pop_back(); }, true},
      {"an achievement that it leaves out", [](Candidate& now) { now.Achievements.pop_back(); }, true},
      {"the email, which only its head tells", [](Candidate& now) { now.Profile.Basics.Email = "n@example.com"; },
       true},

      {"the name that signs the letter", [](Candidate& now) { now.Profile.Basics.Name = "Nora Hill"; }, false},
      {"the headline", [](Candidate& now) { now.Profile.Basics.Headline = "Architect"; }, false},
      {"a start", [](Candidate& now) { now.Profile.Experience[0].Start = "2021-01"; }, false},
      {"a position gone", [](Candidate& now) { now.Profile.Experience.erase(now.Profile.Experience.begin()); }, false},
      {"a company's description", [](Candidate& now) { now.Profile.Experience[0].Highlights = {"Cut costs"}; }, false},
      {"a skill gone", [](Candidate& now) { now.Profile.Skills.erase(now.Profile.Skills.begin()); }, false},
      {"a degree", [](Candidate& now) { now.Profile.Education[0].Degree = "MSc"; }, false},
      {"a language, which it names in another one", [](Candidate& now) { now.Profile.Languages[0].Level = "Basic"; },
       false},
      {"an achievement", [](Candidate& now) { now.Achievements[0].Result = "Three times"; }, false},
      {"an achievement gone", [](Candidate& now) { now.Achievements.erase(now.Achievements.begin()); }, false},
  };
  const Facts document = madeFrom(nora());
  for (const auto& one : cases) {
    SCOPED_TRACE(one.What);
    // Each case starts from a new candidate, so that the changes don't add up.
    Candidate now = nora();
    one.Change(now);
    EXPECT_EQ(StillTold(document, FactsOf(now.Profile, now.Achievements)), one.Holds);
  }
  // Today's facts are gathered without achievements here, so StillTold would fail on the one that
  // the document remembers.
  EXPECT_TRUE(StillToldWithoutAchievements(document, FactsOf(nora().Profile, {})));
}

}  // namespace
}  // namespace quillon::resume
