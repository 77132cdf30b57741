/*
 * Checks how achievements are turned into text, ids and keys, and how they are cleaned and merged.
 * The cases start from made(), which leaves the id, the dates and the lists unset, and add what
 * they need. MergeAchievements takes the known entries, then the incoming ones, then the marks of
 * deleted entries. Which side wins depends on the source of both entries, so the merge cases
 * mostly vary source and argument order.
 */
#include "profile/achievement.h"

#include <gtest/gtest.h>

namespace quillon::profile {
namespace {

const Time early = Time::fromUnix(1'000'000), late = Time::fromUnix(2'000'000);

Achievement made(std::string_view title, std::string_view source) {
  Achievement entry;
  entry.Title = title;
  entry.Experience.Company = "Acme";
  entry.Source = source;
  return entry;
}

TEST(Metric, ReadsAsAFigure) {
  // A percent sign, an x or a × is joined to the value, $ and € go before it, and other units
  // follow after a space. " 5M " with " $ " gives "$5M", while "R$" stays a unit: "5 R$".
  const struct {
    Metric metric;
    std::string_view text;
  } cases[]{{{"22", "%"}, "22%"},     {{"3", "X"}, "3X"},        {{"3", "×"}, "3×"}, {{" 5M ", " $ "}, "$5M"},
            {{"200k", "€"}, "€200k"}, {{"180", "ms"}, "180 ms"}, {{"7", ""}, "7"},   {{"5", "R$"}, "5 R$"}};
  for (const auto& [metric, text] : cases) EXPECT_EQ(metric.String(), text);
}

TEST(Achievement, ReadsAsText) {
  Achievement entry = made(" Faster search ", "user");
  // The empty metric in the middle must leave no blank line in the text.
  entry.Metrics = {{"180", "ms", " latency "}, {"", "", ""}, {"3", "x", ""}};
  EXPECT_EQ(entry.Text(), "Faster search\nlatency: 180 ms\n3x");
  entry.Skills = {"SQL", "SQL"};
  entry.Tech = {" Go"};
  entry.RoleTypes = {"backend"};
  entry.Domain = " retail ";
  // Tags are joined in the order skills, tech, role types, domain. Repeats and the space in " Go"
  // survive, since cleaning is a separate step; the domain is trimmed.
  EXPECT_EQ(entry.Tags(), (std::vector<std::string>{"SQL", "SQL", " Go", "backend", "retail"}));
}

TEST(Achievement, HasAnIdOfItsTitle) {
  const auto slug = [](std::string_view title) {
    const std::string id = AchievementID(made(title, "user"));
    // Takes off the dash and the six characters that end an id, as in "cut-costs-bfb23d".
    return id.substr(0, id.size() - 7);
  };
  EXPECT_EQ(slug("Cut p95 latency by 57%"), "cut-p95-latency-by-57");
  // A run of characters other than ASCII letters and digits gives one dash, and none at the ends.
  // A title with nothing left falls back to "achievement".
  EXPECT_EQ(slug("Résumé rewrite"), "r-sum-rewrite");
  EXPECT_EQ(slug("¡¿!? ñ"), "achievement");
  EXPECT_EQ(slug(std::string(60, 'a')), std::string(40, 'a'));
  // Forty is no strict limit: up to "may" the slug has 39 characters, and the next dash and "a"
  // still go in together, which makes 41.
  EXPECT_EQ(slug("improved the search of all shops in may a bcd"), "improved-the-search-of-all-shops-in-may-a");
  EXPECT_EQ(AchievementKey(made(" Cut  COSTS", "user")), AchievementKey(made("cut costs", "resume")));
  EXPECT_EQ(AchievementID(made("Cut costs", "user")), "cut-costs-bfb23d");  // stored
}

TEST(Achievement, IsCleanedWithoutTurningAbsentListsIntoEmptyOnes) {
  Achievement entry = made("  Title ", "");
  entry.Skills = {" SQL ", "sql", " "};
  entry.Tech = {" "};
  // The first two metrics are the same because value and unit agree; the label is not compared,
  // and the first one stays.
  entry.Metrics = {{" 22 ", "%", "a"}, {"22", "%", "b"}, {" ", "ms", ""}};
  NormalizeAchievement(entry);
  EXPECT_EQ(entry.Title, "Title");
  EXPECT_EQ(entry.Source, "user");
  EXPECT_EQ(entry.Skills, (List<std::string>{"SQL"}));
  EXPECT_EQ(entry.Metrics, (List<Metric>{{"22", "%", "a"}}));
  const std::string json = json::write(entry);
  // Tech had an entry, so it ends as an empty list, while RoleTypes was never set and stays null.
  EXPECT_NE(json.find(R"("tech":[],)"), json.npos);
  EXPECT_NE(json.find(R"("roleTypes":null,)"), json.npos);

  const std::string id = entry.ID;
  entry.Title = "Another";
  NormalizeAchievement(entry);
  // An id, once given, outlives a change of title.
  EXPECT_EQ(entry.ID, id);
  EXPECT_EQ(json::write(MergeAchievements({entry}, {}, {})), "[" + json::write(entry) + "]");
}

TEST(MergeAchievements, KeepsWhatTheUserWroteAndDeleted) {
  Achievement typed = made("Cut costs", "user");
  typed.Result = "mine";
  NormalizeAchievement(typed);
  Achievement imported = made("CUT  costs", "resume");
  imported.Result = "theirs";
  // The same key in both lists: the user's entry stays as it is and takes nothing from the import.
  EXPECT_EQ(MergeAchievements({typed}, {imported}, {}), List<Achievement>{typed});

  // The user's edit takes the imported entry's place, id and birthday.
  imported.ID = "old-id";
  imported.CreatedAt = early;
  typed.CreatedAt = late;
  const auto edited = MergeAchievements({imported}, {typed}, {});
  ASSERT_EQ(edited.size(), 1u);
  EXPECT_EQ(edited[0].ID, "old-id");
  EXPECT_EQ(edited[0].CreatedAt, early);
  EXPECT_EQ(edited[0].Result, "mine");

  const Achievement fresh = made("Cut costs", "resume");
  // A mark may name the key or the id. Either holds back an imported entry, but not one that the
  // user typed.
  for (const std::string& mark : {"key:" + AchievementKey(fresh), "id:" + AchievementID(fresh)}) {
    EXPECT_TRUE(MergeAchievements({}, {fresh}, {mark}).empty()) << mark;
    EXPECT_EQ(MergeAchievements({}, {typed}, {mark}).size(), 1u) << mark;
  }
  EXPECT_EQ(MergeAchievements({}, {fresh, fresh}, {}).size(), 1u);
}

TEST(MergeAchievements, CombinesTwoImportedVersions) {
  Achievement found = made("Cut costs", "resume"), incoming = made("Cut costs", "resume");
  found.ID = "found";
  found.Situation = "before";
  found.Result = "old";
  found.Skills = {"SQL", " Go "};
  found.Metrics = {{"22", "%", "old"}, {"3", "x", ""}};
  found.UpdatedAt = late;
  incoming.Result = "new";
  incoming.Skills = {"go"};
  incoming.Metrics = {{"22", "%", "new"}};
  incoming.CreatedAt = incoming.UpdatedAt = early;
  auto merged = MergeAchievements({found}, {incoming}, {});
  ASSERT_EQ(merged.size(), 1u);
  EXPECT_EQ(merged[0].ID, "found");
  EXPECT_EQ(merged[0].Situation, "before");
  EXPECT_EQ(merged[0].Result, "new");
  // The incoming list leads, then come the older entries it lacks; " Go " counts as "go" and is
  // not repeated.
  EXPECT_EQ(merged[0].Skills, (List<std::string>{"go", "SQL"}));
  EXPECT_EQ(merged[0].Metrics, (List<Metric>{{"22", "%", "new"}, {"3", "x", ""}}));
  // The found entry has no creation time, so the incoming one fills the gap; of the two update
  // times the later is kept.
  EXPECT_EQ(merged[0].CreatedAt, early);
  EXPECT_EQ(merged[0].UpdatedAt, late);

  found.Source = SourceInterview;  // ranks higher
  merged = MergeAchievements({found}, {incoming}, {});
  EXPECT_EQ(merged[0].Result, "old");
  EXPECT_EQ(merged[0].Source, "interview");
  // Now the found list leads, and its " Go " keeps its spaces: merging compares skills loosely but
  // does not clean them.
  EXPECT_EQ(merged[0].Skills, (List<std::string>{"SQL", " Go "}));
}

}  // namespace
}  // namespace quillon::profile
