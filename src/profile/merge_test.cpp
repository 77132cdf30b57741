/*
 * Checks how the layers become one profile: defaults, precedence, duplicates, removed items, the
 * matching of roles, and the order and dates of the result. The last two tests cover the record of
 * seen items that Merge() uses and the count of what an import added. Most cases put a typed layer
 * over an imported one and compare the outcome.
 */
#include "profile/merge.h"

#include <gtest/gtest.h>

#include "profile/test_sources.h"

namespace quillon::profile {
namespace {

// Company and title are the same throughout, so roles made here differ by their dates alone.
Experience acme(std::string start, std::string end = "", bool current = false) {
  return {.Company = "Acme", .Title = "Engineer", .Start = start, .End = end, .Current = current};
}

TEST(Merge, StartsFromTheDefaults) {
  EXPECT_EQ(Merge({}, {}), New());
  Profile typed;
  // Blank counts as empty, so the imported summary fills it, trimmed.
  typed.Basics.Summary = "  ";
  Profile imported;
  imported.Basics.Summary = " Builds things. ";
  imported.Preferences.WorkMode = "remote";
  imported.Answers = {{.Key = "over_18", .Text = "No"}};
  Profile merged = Merge({{user, typed}, {resume, imported}}, {});
  EXPECT_EQ(merged.Basics.Summary, "Builds things.");
  EXPECT_EQ(merged.Preferences, Preferences());  // the user's own, even when empty
  EXPECT_TRUE(merged.Answers.empty());
  EXPECT_EQ(merged.Automation, New().Automation);
  EXPECT_EQ(merged.Version, 1);
  // Any setting that differs from the default makes the user's whole automation block count.
  typed.Automation.OutreachEnabled = true;
  EXPECT_EQ(Merge({{user, typed}}, {}).Automation, typed.Automation);
  // An unknown source adds nothing, not even the defaults' replacement.
  EXPECT_EQ(Merge({{"interview", imported}}, {}), New());
}

TEST(Merge, AddsOnlyWhatIsMissing) {
  Profile typed, imported, network;
  // Of the skills, " excel " is trimmed and kept; the other spellings of it and of SQL are
  // repeats, and a blank or a lone symbol says nothing. "Go" is all that the third layer adds.
  typed.Skills = {" excel ", "excel", ""};
  imported.Skills = {"Excel ", " SQL ", "sql", " ", "✎"};
  network.Skills = {"SQL", "Go"};
  typed.Basics.Links = {{"a", "https://a.example"}};
  // Links are compared without case and outer spaces but appended as they are, so the new one
  // keeps its spaces.
  imported.Basics.Links = {{"b", " HTTPS://A.example "}, {"", ""}, {"c", " https://c.example "}};
  // Both have the same school and degree, which is all that the key of an imported course looks
  // at; the first stays, untrimmed.
  imported.Education = {{.School = " ISEP ", .Degree = "BSc"}, {.School = "isep", .Degree = "bsc", .Field = "x"}};
  imported.Languages = {{" English ", "Fluent"}, {"english", "Basic"}, {" ", "Basic"}};
  // Another name of a language already there is no news.
  network.Languages = {{"Inglês", ""}};
  const Profile merged = Merge({{user, typed}, {resume, imported}, {linkedIn, network}}, {});
  EXPECT_EQ(merged.Skills, (List<std::string>{"excel", "SQL", "Go"}));  // the user's list is cleaned like any other
  EXPECT_EQ(merged.Basics.Links, (List<Link>{{"a", "https://a.example"}, {"c", " https://c.example "}}));
  EXPECT_EQ(merged.Education, (List<Education>{{.School = " ISEP ", .Degree = "BSc"}}));
  EXPECT_EQ(merged.Languages, (List<Language>{{" English ", "Fluent"}}));
}

TEST(Merge, KeepsEveryDegreeThatTheUserTyped) {
  Profile typed, imported;
  const Education physics{.School = "USP", .Degree = "Bachelor", .Field = "Physics"};
  Education maths = physics;
  maths.Field = "Mathematics";
  // The field keeps the two degrees apart; the third entry is an exact repeat and goes.
  typed.Education = {physics, maths, physics};
  // Imported courses are compared by school and degree alone, so this one adds nothing beside the
  // typed ones.
  imported.Education = {{.School = "USP", .Degree = "bachelor"}};
  EXPECT_EQ(Merge({{user, typed}, {resume, imported}}, {}).Education, (List<Education>{physics, maths}));
}

TEST(Merge, LeavesAwayWhatTheUserRemoved) {
  Profile imported;
  imported.Basics.Phone = "123";
  imported.Skills = {"Figma"};
  imported.Experience = {acme("2020-01")};
  imported.Experience[0].Highlights = {"Shipped it"};
  // The user's layer is handed over too but leaves no record, since only imports are recorded.
  const Seen seen = RecordSeen({}, {{linkedIn, imported}, {user, imported}});
  EXPECT_FALSE(seen.contains(user));
  // The record came from LinkedIn, yet it also keeps the résumé's items away: it is the item that
  // counts, not its source.
  const Profile merged = Merge({{user, {}}, {resume, imported}}, seen);  // seen on one source, held by another
  EXPECT_EQ(merged.Basics.Phone, "");
  EXPECT_TRUE(merged.Skills.empty());
  EXPECT_TRUE(merged.Experience.empty());
  EXPECT_EQ(Merge({{resume, imported}}, seen).Skills, imported.Skills);  // nobody can have removed anything

  // A role that is still there gets its ids, but neither its dates nor its highlights back.
  Profile typed;
  typed.Experience = {acme("")};
  imported.Experience[0].ID = "7";
  imported.Experience[0].Location = "Porto";
  imported.Experience[0].Highlights.push_back("New one");
  // The role was recorded, so its place and start are held back and "Shipped it" stays away. "New
  // one" is in no record and comes in.
  const Experience role = Merge({{user, typed}, {resume, imported}}, seen).Experience.at(0);
  EXPECT_EQ(role, (Experience{.ID = "7", .Company = "Acme", .Title = "Engineer", .Highlights = {"New one"}}));
}

// With equal names the dates decide: overlapping periods make one role, separate ones two. A start
// that can't be read, such as "once", rules nothing out. Equal ids join roles with different
// company names, and different ids part roles with the same one.
TEST(Merge, KnowsARoleByItsIdOrItsNamesAndDates) {
  const struct {
    Experience typed, imported;
    size_t roles;
  } cases[]{
      {acme("2019-01", "2021-06"), acme("2021-03", "", true), 1},
      {acme("2019-01", "2021-06"), acme("2022-01", "2023-05"), 2},
      {acme("2020", "2021"), acme("2021-11", "2022-03"), 1},  // 2021 lasts until December
      {acme("2020", "2021-10"), acme("2021-11", "2022-03"), 2},
      {acme("2019-01", "2021-06"), acme("once"), 1},
      {{.CompanyID = "1", .Company = "Acme"}, {.CompanyID = "2", .Company = "Acme"}, 2},
      {{.ID = "1", .Company = "Acme"}, {.ID = "1", .Company = "Bcme"}, 1},
      {{.ID = "1", .Company = "Acme"}, {.ID = "2", .Company = "Acme"}, 2},
  };
  for (const auto& [own, other, roles] : cases) {
    Profile typed, imported;
    typed.Experience = {own};
    imported.Experience = {other};
    const Profile merged = Merge({{user, typed}, {resume, imported}}, {});
    EXPECT_EQ(merged.Experience.size(), roles) << json::write(other);
  }

  Profile typed, imported;
  typed.Experience = {acme("2019-01", "2021-06")};
  // The first imported highlight is the typed one in other words and the second differs only in
  // case and spaces, so just "Another" is added.
  typed.Experience[0].Highlights = {"Led the migration of billing services to the cloud", "Own words"};
  imported.Experience = {acme("2021-03", "", true)};
  imported.Experience[0].Highlights = {"Led migration of the billing services into cloud", "own  WORDS", "Another"};
  const Experience role = Merge({{user, typed}, {resume, imported}}, {}).Experience.at(0);
  EXPECT_EQ(role.Start, "2019-01");
  // The typed end stands, although the import calls the role current.
  EXPECT_EQ(role.End, "2021-06");
  EXPECT_FALSE(role.Current);
  EXPECT_EQ(role.Highlights, (List<std::string>{typed.Experience[0].Highlights[0], "Own words", "Another"}));
}

TEST(Merge, JoinsRepeatsWithinALayerAndOrdersTheRoles) {
  Profile imported;
  // The first and the last role start in the same month and are joined despite their different
  // ends. "2021-03" and "2021" are not exact repeats and stay two. The current role leads, though
  // it began earliest; the others follow from the latest start down, the undated one last.
  imported.Experience = {acme("2020-01", "2020-12"), acme(""), acme("2021-03"), acme("2021"), acme("2018-01", "", true),
                         acme("2020-01", "2023")};
  imported.Experience[0].Skills = {"Go", "go "};
  imported.Experience[5].Skills = {"GO", "SQL"};
  const auto roles = Merge({{resume, imported}}, {}).Experience;
  std::vector<std::string> starts;
  for (const Experience& role : roles) starts.push_back(role.Start);
  EXPECT_EQ(starts, (std::vector<std::string>{"2018-01", "2021-03", "2021", "2020-01", ""}));
  // The first of the repeats keeps its end. The other one only adds skills: "GO" is known by then,
  // "SQL" is new.
  EXPECT_EQ(roles[3].End, "2020-12");
  EXPECT_EQ(roles[3].Skills, (List<std::string>{"Go", "SQL"}));
}

TEST(Merge, WritesMonthsInOneWay) {
  Profile typed, imported;
  // "03/2019" and "2021-4" are rewritten with the year first and two digits for the month. There
  // is no month 13, so that text stays as typed, and so does "spring 2016".
  typed.Experience = {acme("03/2019", "2021-4"), acme("13/2015", "spring 2016")};
  typed.Education = {{.School = "ISEP", .Start = "2012", .End = "6.2015"}};
  // Matches the first role although the months are written differently, so no third role appears.
  imported.Experience = {acme("2019-03", "2021-04")};
  const Profile merged = Merge({{user, typed}, {resume, imported}}, {});
  EXPECT_EQ(merged.Experience, (List<Experience>{acme("2019-03", "2021-04"), acme("13/2015", "spring 2016")}));
  EXPECT_EQ(merged.Education, (List<Education>{{.School = "ISEP", .Start = "2012", .End = "2015-06"}}));
}

TEST(Seen, RecordsEveryItemOnce) {
  Profile imported;
  imported.Basics.Name = " Ana  LIMA";
  // An empty role is recorded as well, as "role:||". The other two give one key, since it holds
  // only the year of the start.
  imported.Experience = {{}, acme("2020-01-31"), acme("2020")};
  imported.Experience[1].Highlights = {"Shipped  it", " "};
  imported.Experience[2].Skills = {"Go"};
  imported.Education = {{.School = "ISEP"}};
  imported.Certs = {"AWS"};
  // "zebra" shows that earlier records are kept and sorted in with the new ones. The empty
  // LinkedIn layer gets no entry of its own.
  const Seen seen = RecordSeen({{resume, {"zebra"}}}, {{resume, imported}, {user, imported}, {linkedIn, {}}});
  EXPECT_EQ(
      json::write(seen),
      R"({"resume":["cert:aws","education:isep|","highlight:shipped it","name:ana lima","role:acme|engineer|2020","role:||",)"
      R"("roleskill:go","zebra"]})");
  // Recording the same import again changes nothing.
  EXPECT_EQ(json::write(RecordSeen(seen, {{resume, imported}})), json::write(seen));
  EXPECT_EQ(json::write(*json::read<Seen>(json::write(seen))), json::write(seen));
  EXPECT_TRUE(seen.ImportedHighlight(" SHIPPED it"));
  // "Go" was recorded as a skill of a role, and each kind of item is looked up by itself.
  EXPECT_FALSE(seen.ImportedHighlight("Go"));
  EXPECT_TRUE(seen.ImportedRoleSkill("GO"));
}

TEST(Added, CountsWhatAnImportBrought) {
  Profile before;
  before.Experience = {acme("2020")};
  before.Experience[0].Highlights = {"One", "Two"};
  before.Basics.Links = {{"", "https://a.example"}};
  EXPECT_EQ(Added(before, before), ImportDiff());
  Profile after = before;
  // A reworded highlight counts as added. With "a" and "b" of the new role that makes 3, as " A"
  // repeats "a".
  after.Experience[0].Highlights = {"One", "Two, reworded"};
  after.Experience.push_back({.Company = "New", .Highlights = {"a", " A", "b"}});
  after.Skills = {"Go", "go"};
  // Two equal entries, even empty ones, count once.
  after.Education = {{}, {}};
  // Case makes no difference to a link, but the slash at the end makes it another one.
  after.Basics.Links = {{"", "HTTPS://A.example"}, {"", "https://a.example/"}};
  EXPECT_EQ(Added(before, after), (ImportDiff{.Roles = 1, .Highlights = 3, .Skills = 1, .Education = 1, .Links = 1}));
}

}  // namespace
}  // namespace quillon::profile
