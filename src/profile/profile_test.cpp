/*
 * Fixes the JSON form of the profile and the behaviour that stored data depends on. Levels are
 * read over an existing value to show what survives a bad one, whole profiles are compared as
 * exact text, and a gap's identity is held to a literal.
 */
#include "profile/profile.h"

#include <gtest/gtest.h>

namespace quillon::profile {
namespace {

TEST(Levels, ReadsATextAListOrNull) {
  const struct {
    std::string_view json;
    std::vector<std::string> levels;
  } cases[]{
      {R"("senior")", {"senior"}},
      {R"("  senior ")", {"senior"}},
      {R"("  ")", {}},
      {R"(["senior"," senior ","","staff",null])", {"senior", "staff"}},
      {"null", {}},
      {"[]", {}},
  };
  for (const auto& [text, levels] : cases) {
    Preferences preferences;
    // An earlier value shows that null, an empty list and a blank text really clear the levels; on
    // an empty list, doing nothing would pass too.
    preferences.Seniority = {"before"};
    ASSERT_TRUE(json::readOver(preferences, fmt::format(R"({{"seniority":{}}})", text))) << text;
    EXPECT_EQ(preferences.Seniority, Levels(levels.begin(), levels.end())) << text;
  }
  // Reading reports the failure yet goes on behind the wrong value: the levels stay as they were,
  // and "pcd", which comes later, is still read.
  for (const std::string_view wrong : {"7", R"(["staff",7])", R"({"a":"b"})"}) {
    Preferences preferences;
    preferences.Seniority = {"before"};
    EXPECT_FALSE(json::readOver(preferences, fmt::format(R"({{"seniority":{},"pcd":"no"}})", wrong))) << wrong;
    EXPECT_EQ(preferences.Seniority, Levels{"before"}) << wrong;
    EXPECT_EQ(preferences.PCD, "no") << wrong;
  }
  EXPECT_EQ((Levels{"senior", "staff"}).String(), "senior, staff");
}

TEST(Profile, WritesWhatOthersReadAndHash) {
  Profile profile;
  profile.Experience = {{.Company = "Acme"}};
  const std::string json = json::write(profile);
  // The exact text pins the order of the fields and the difference between lists: an unset one is
  // null, while seniority is []. Empty "id", "companyId" and "pcd" are left out altogether.
  EXPECT_EQ(
      json,
      R"({"version":0,"basics":{"name":"","email":"","phone":"","location":"","headline":"","summary":"","links":null},)"
      R"("experience":[{"company":"Acme","title":"","location":"","start":"","end":"","current":false,"highlights":null,"skills":null}],)"
      R"("education":null,"skills":null,"languages":null,"certifications":null,)"
      R"("preferences":{"targetRoles":null,"seniority":[],"locations":null,"workMode":"","salaryMin":0,"salaryCurrency":"",)"
      R"("workAuthorization":"","needsSponsorship":false,"noticePeriod":"","dealbreakers":"","excludedCompanies":null,"aboutMe":""},)"
      R"("answers":null,"automation":{"dailyApplyCap":0,"approvalMode":"","autoThreshold":0,"outreachEnabled":false,)"
      R"("outreachDailyCap":0,"mode":"","companyLimit":0}})");
  // A list that was given but holds nothing is written as [], not null, and has to survive the
  // round trip below.
  profile.Experience = {{.ID = "7", .CompanyID = "9", .Highlights = List<std::string>::given()}};
  profile.Preferences.PCD = "no";
  const std::string full = json::write(profile);
  for (const std::string_view part : {R"("id":"7","companyId":"9")", R"("pcd":"no")", R"("highlights":[])"})
    EXPECT_NE(full.find(part), full.npos) << part;
  EXPECT_EQ(json::write(*json::read<Profile>(full)), full);
}

TEST(Profile, NamesCurrentEmployers) {
  Profile profile;
  // The second has no company and the third is not current, so both drop out; the two equal names
  // stay.
  profile.Experience = {{.Company = "Acme", .Current = true},
                        {.Company = "", .Current = true},
                        {.Company = "Old"},
                        {.Company = "Acme", .Current = true}};
  EXPECT_EQ(profile.CurrentEmployers(), (std::vector<std::string>{"Acme", "Acme"}));
}

TEST(Gap, KeepsItsIdentityWhenReworded) {
  const std::string id = GapID("summary", "Too short");
  // A change to the normalising, the separator or the length of the identity would fail here.
  EXPECT_EQ(id, "679f21e3358933fd");  // stored with the gaps that users dismissed
  EXPECT_EQ(GapID("summary", "  TOO \t short\n"), id);
  EXPECT_NE(GapID("headline", "Too short"), id);
}

}  // namespace
}  // namespace quillon::profile
