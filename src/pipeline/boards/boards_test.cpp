/*
 * Checks the choice of boards with settings and companions made by hand, so neither a store nor a
 * service is needed. Results are compared as board keys, which makes order and repeats visible.
 * The first test covers configured boards and companions, the second the boards for remote jobs.
 */
#include "pipeline/boards/boards_internal.h"
#include "pipeline/test_pipeline.h"

namespace quillon::pipeline {
namespace {

store::Settings with(std::vector<store::BoardSetting> boards) {
  store::Settings settings;
  settings.Boards = std::move(boards);
  return settings;
}

std::vector<std::string> keys(const std::vector<jobs::Board>& boards) {
  std::vector<std::string> keys;
  for (const jobs::Board& board : boards) keys.push_back(boardKey(board));
  return keys;
}

TEST(Boards, EnabledOnesThenTheCompanionsOfEnabledSearches) {
  // gupy:g1 belongs to two searches and greenhouse:g is also configured, so both would appear
  // twice if repeats weren't dropped.
  const Companions companions{{"pages=2&q=a", {{"lever", "l"}, {"gupy", "g1"}, {"greenhouse", "g"}, {"gupy", "g2"}}},
                              {"pages=3&q=a", {{"gupy", "g1"}, {"ashby", "off"}}},
                              {"pages=2&q=b", {{"ashby", "never"}}}};
  const store::Settings settings = with({{.Source = "greenhouse", .Slug = "g", .Enabled = true},
                                         {.Source = "ashby", .Slug = "off"},
                                         {.Source = "google_jobs", .Slug = "q=a", .Enabled = true},
                                         {.Source = "google_jobs", .Slug = "pages=3&q=a", .Enabled = true},
                                         {.Source = "google_jobs", .Slug = "q=b"},
                                         {.Source = "google_jobs", .Slug = "what=b", .Enabled = true}});
  // "q=b" is disabled and "what=b" can't be read, so neither gives a slug.
  EXPECT_EQ(companionSearches(settings), (std::vector<std::string>{"pages=2&q=a", "pages=3&q=a"}));
  // The unreadable search stays in the list of boards, where reading it reports the error.
  // ashby:off is disabled in the settings but comes in as the companion of an enabled search.
  EXPECT_EQ(keys(enabledBoards(companions, settings)),
            (std::vector<std::string>{"greenhouse:g", "google_jobs:q=a", "google_jobs:pages=3&q=a",
                                      "google_jobs:what=b", "gupy:g1", "gupy:g2", "lever:l", "ashby:off"}));
  EXPECT_TRUE(companionBoards({}, settings).empty());
}

TEST(Boards, RemoteJobBoardsForWhoWantsOrSeeksRemoteWork) {
  const auto added = [](const store::Settings& settings, const profile::Profile& profile) {
    // Starts with a board that the companions may contain too, so that a repeat would show.
    return keys(withRemoteCompanions({{"remoteok", "all"}}, {}, nullptr, settings, profile));
  };
  const auto search = [](const char* slug, bool enabled = true) {
    return with({{.Source = "google_jobs", .Slug = slug, .Enabled = enabled}});
  };
  profile::Profile profile = profile::New();
  const std::vector<std::string> unchanged{"remoteok:all"};
  EXPECT_EQ(added({}, profile), unchanged);
  // In turn: a disabled search, one without a role, and one that isn't for remote work.
  EXPECT_EQ(added(search("q=Remote+Data+Engineer", false), profile), unchanged);
  EXPECT_EQ(added(search("q=remoto"), profile), unchanged);
  EXPECT_EQ(added(search("q=Data+Engineer&location=Berlin"), profile), unchanged);

  // Searched for the same roles, without the word "remote", and no board twice.
  const auto found = added(search("q=Remote+Data+Engineer&gl=de"), profile);
  // "emote" catches the word with a large or a small first letter.
  EXPECT_THAT(found,
              testing::Contains(testing::AllOf(testing::StartsWith("himalayas:"), testing::HasSubstr("Data+Engineer"),
                                               testing::Not(testing::HasSubstr("emote")))));
  EXPECT_THAT(found, testing::Contains(testing::HasSubstr("DE")));
  EXPECT_EQ(std::ranges::count(found, "remoteok:all"), 1);

  // The profile's own roles and countries come first.
  profile.Preferences = {.TargetRoles = {"Nurse"}, .Locations = {"Remote", "Portugal"}};
  // "Nurse" replaces the searched data engineer, and Portugal replaces the "de" of the search.
  EXPECT_THAT(added(search("q=Remote+Data+Engineer&gl=de"), profile),
              testing::Contains(testing::AllOf(testing::HasSubstr("Nurse"), testing::HasSubstr("PT"))));
}

}  // namespace
}  // namespace quillon::pipeline
