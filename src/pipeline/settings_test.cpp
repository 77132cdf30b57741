/*
 * Checks what becomes of settings on their way through a save and the next read, using a test
 * pipeline whose profile, picks and clock each test can change. Most checks compare boards as
 * short strings, which show at once who manages a board and whether it is on. Some tests look into
 * the store directly, to tell what was written from what is added on reading. The second fixture
 * builds on the first and gives the profile roles and places, so that automatic searches appear.
 */
#include "i18n/i18n.h"
#include "pipeline/boards/boards_internal.h"
#include "pipeline/boards/picks_internal.h"
#include "pipeline/runs/scheduler.h"
#include "pipeline/settings_internal.h"
#include "pipeline/stored_settings.h"
#include "pipeline/test_pipeline.h"

namespace quillon::pipeline {
namespace {

// "source:slug", with "+" when it is enabled and "*" when the program manages it.
std::vector<std::string> boardsOf(const store::Settings& settings) {
  std::vector<std::string> lines;
  // The order of the boards is kept, so comparing the lines also checks that user's boards stand
  // before added picks.
  for (const store::BoardSetting& board : settings.Boards)
    lines.push_back(
        fmt::format("{}{}:{}{}", board.Enabled ? "+" : "-", board.Source, board.Slug, board.Auto ? "*" : ""));
  return lines;
}

struct SettingsTest : testing::Test {
  SettingsTest() {
    pipeline.profile = profile::New();  // without roles there are no automatic searches
    // Reads the member at the time of the call, so a test can change the picks after the pipeline
    // is open.
    pipeline.client->OnPicks = [this](const Context&, const tasks::PicksRequest&) -> Result<tasks::PicksResponse> {
      return picks;
    };
    pipeline.open();
  }
  store::Settings get() { return *pipeline->GetSettings(Context()); }
  void save(const store::Settings& settings) { ASSERT_OK(pipeline->SaveSettings(Context(), settings)); }
  // The slug must be in the list, because the result of the search is dereferenced unchecked. The
  // source isn't compared, so a slug should stand only once in a test's settings.
  store::BoardSetting& board(store::Settings& settings, std::string_view slug) {
    return *std::ranges::find(settings.Boards, slug, &store::BoardSetting::Slug);
  }
  // Goes past the pipeline and StoredSettings, so it shows what was written, without defaults,
  // migration or added picks.
  store::Settings stored() {
    store::Settings settings;
    EXPECT_OK(pipeline.store->LoadSettings(settings));
    return settings;
  }

  TestPipeline pipeline;
  tasks::PicksResponse picks;
};

TEST_F(SettingsTest, NothingStoredGivesDefaults) {
  const store::Settings settings = get();
  EXPECT_EQ(settings.BoardsVersion, 1);
  EXPECT_EQ(std::tuple(settings.AutoRun, settings.RunEveryHours, settings.MaxScorePerRun, settings.ScoreBudgetMode),
            std::tuple(false, 6, 200, "auto"));
  EXPECT_EQ(std::tuple(settings.MaxTailorPerRun, settings.MinScoreToTailor, settings.AITriage,
                       settings.TriageExcludeAgencies),
            std::tuple(10, 70, true, false));
  EXPECT_TRUE(settings.Boards.empty());
}

TEST_F(SettingsTest, ValuesComeWithinTheirLimits) {
  struct Case {
    int64_t hours, score, tailor, least;
    std::string mode;
    std::tuple<int64_t, int64_t, int64_t, int64_t, std::string> wanted;
  };
  // The first row raises 0 hours to 1 and lowers a least score of 120 to 100; its empty mode
  // becomes "auto" because 200 is the default limit. The last row shows that a valid mode is kept
  // even when the limit isn't the default.
  const Case cases[] = {
      {0, 200, -1, 120, "", {1, 200, 0, 100, "auto"}},
      {500, 300, 101, -1, "", {168, 300, 100, 0, "manual"}},
      {12, 9000, 10, 70, "whatever", {12, 5000, 10, 70, "manual"}},
      {12, -5, 10, 70, "auto", {12, 0, 10, 70, "auto"}},
  };
  for (const Case& each : cases) {
    save({.RunEveryHours = each.hours,
          .MaxScorePerRun = each.score,
          .ScoreBudgetMode = each.mode,
          .MaxTailorPerRun = each.tailor,
          .MinScoreToTailor = each.least});
    const store::Settings read = get();
    EXPECT_EQ(std::tuple(read.RunEveryHours, read.MaxScorePerRun, read.MaxTailorPerRun, read.MinScoreToTailor,
                         read.ScoreBudgetMode),
              each.wanted);
  }
}

TEST_F(SettingsTest, BoardsAreTidiedAndStandOnce) {
  store::Settings settings = TestPipeline::defaults();
  // Two of the five remain. The second repeats the first once that is trimmed and in lower case,
  // "monster" isn't a known source, and the fourth slug is blank. Notes are cleared except on
  // Google Jobs searches.
  settings.Boards = {
      {.Source = " Greenhouse ", .Slug = " acme ", .Company = " Acme ", .Enabled = true, .Note = "gone"},
      {.Source = "greenhouse", .Slug = "acme", .Company = "Another"},
      {.Source = "monster", .Slug = "acme"},
      {.Source = "lever", .Slug = "  "},
      {.Source = "google_jobs", .Slug = "pages=3&q=Backend++Engineer", .Company = "Mine", .Note = "kept"}};
  save(settings);
  const store::Settings read = get();
  EXPECT_EQ(boardsOf(read), (std::vector<std::string>{"+greenhouse:acme", "-google_jobs:pages=3&q=Backend+Engineer"}));
  EXPECT_EQ(std::tuple(read.Boards[0].Company, read.Boards[0].Note, read.Boards[1].Note),
            std::tuple("Acme", "", "kept"));
}

TEST_F(SettingsTest, PickedBoardsFollowThePicksUntilTheUserDecides) {
  picks.Boards = {{"lever", "acme", "Acme", "energy", "catalogue"}, {"ashby", "globex", "Globex"}};
  store::Settings settings = get();
  EXPECT_EQ(boardsOf(settings), (std::vector<std::string>{"+lever:acme*", "+ashby:globex*"}));
  EXPECT_EQ(settings.Boards[0].Industry, "energy");

  // Saved as they came, they stay the program's, and are not stored.
  save(settings);
  // The boards still have Auto set, so the second pass in saveStored, which has no picks, removes
  // them.
  EXPECT_TRUE(stored().Boards.empty());
  EXPECT_FALSE(stored().Picks);
  EXPECT_EQ(boardsOf(get()), boardsOf(settings));

  // Switched off, a board is the user's: it stays off, and still shows that it is picked.
  board(settings, "acme").Enabled = false;
  save(settings);
  // Only the board that was switched off has lost Auto. The other one comes back from the picks on
  // the next read.
  EXPECT_EQ(boardsOf(stored()), (std::vector<std::string>{"-lever:acme"}));
  settings = get();
  EXPECT_EQ(boardsOf(settings), (std::vector<std::string>{"-lever:acme", "+ashby:globex*"}));
  EXPECT_TRUE(board(settings, "acme").Picked);

  // The picks change while the page shows the old ones: saving the page's list decides nothing about them.
  picks.Boards = {{"lever", "acme", "Acme"}, {"gupy", "initech", "Initech"}};
  // After 25 hours the next read is expected to bring the new picks.
  pipeline.clock.advance(25h);
  EXPECT_EQ(boardsOf(get()), (std::vector<std::string>{"-lever:acme", "+gupy:initech*"}));
  settings.MinScoreToTailor = 60;
  // The page's list still holds globex as the program's board. It is no longer picked, so the save
  // drops it instead of making it the user's.
  save(settings);
  EXPECT_EQ(boardsOf(get()), (std::vector<std::string>{"-lever:acme", "+gupy:initech*"}));
  EXPECT_EQ(get().MinScoreToTailor, 60);

  // Given back, it is the program's again.
  settings = get();
  // Both flags are needed. With Auto alone, Enabled would still be false while the board is
  // picked, and the save would take that for a new choice of the user.
  board(settings, "acme").Auto = board(settings, "acme").Enabled = true;
  save(settings);
  EXPECT_EQ(boardsOf(get()), (std::vector<std::string>{"+lever:acme*", "+gupy:initech*"}));
}

TEST_F(SettingsTest, AnEarlyBoardListIsTakenOver) {
  struct Case {
    int enabled, disabled;
    bool automatic;
  };
  // The program takes over enabled boards if fewer are off than on: 1 against 3 passes, 2 against
  // 2 and 1 against 0 don't. The enabled search added below isn't counted and never becomes
  // automatic.
  for (const Case& each : {Case{3, 1, true}, Case{2, 2, false}, Case{0, 1, false}}) {
    store::Settings old = TestPipeline::defaults();
    old.BoardsVersion = 0;
    for (int i = 0; i < each.enabled + each.disabled; ++i)
      old.Boards.push_back(
          {.Source = "lever", .Slug = fmt::format("b{}", i), .Enabled = i < each.enabled, .Note = "old"});
    old.Boards.push_back({.Source = "google_jobs", .Slug = "q=x", .Enabled = true, .Note = "old"});
    // Written straight to the store, because a save through the pipeline would set BoardsVersion
    // to 1 and the migration would be skipped.
    ASSERT_OK(pipeline.store->SaveSettings(old));
    const store::Settings read = *StoredSettings(*pipeline.store);
    for (const store::BoardSetting& board : read.Boards) {
      EXPECT_EQ(board.Auto, each.automatic && board.Enabled && board.Source == "lever");
      EXPECT_EQ(board.Note, "");
    }
  }
}

TEST_F(SettingsTest, ASearchThatCantBeReadRefusesTheSave) {
  save(TestPipeline::defaults());
  store::Settings settings = TestPipeline::defaults();
  settings.MaxTailorPerRun = 3;
  // The source is in mixed case to show that the check compares it in lower case. The search has a
  // place but no query, which makes it unreadable.
  settings.Boards = {{.Source = "Google_Jobs", .Slug = "location=Berlin", .Company = "My \"search\""}};
  const auto refused = pipeline->SaveSettings(Context(), settings);
  EXPECT_EQ(refused.error().text(), R"(Google Jobs search "My \"search\"": q (the search query) is required)");
  i18n::Set("pt-BR");
  EXPECT_THAT(pipeline->SaveSettings(Context(), settings).error().text(), testing::StartsWith("busca do Google Jobs "));
  // The language is set for the whole process, so it is put back for the tests that follow.
  i18n::Set("en");
  // Still the 10 of the first save and not 3: a refused save stores none of its values.
  EXPECT_EQ(stored().MaxTailorPerRun, 10);
}

TEST_F(SettingsTest, SettingsThatCantBeReadAreNeverOverwritten) {
  // A number stands where the list of boards belongs, so loading fails. Both calls must return
  // that error before anything is written.
  ASSERT_OK(pipeline.store->Set("pipeline.settings", "{\"boards\": 5}"));
  EXPECT_FALSE(pipeline->GetSettings(Context()));
  EXPECT_FALSE(pipeline->SaveSettings(Context(), TestPipeline::defaults()));
  EXPECT_EQ(*pipeline.store->Get("pipeline.settings"), "{\"boards\": 5}");
}

// ---- automatic searches -------------------------------------------------------------------------------------------

struct SearchesTest : SettingsTest {
  // Each call reads the settings anew, which syncs the searches first, so a change to the wishes
  // shows up in the next call.
  std::vector<std::string> searches() {
    std::vector<std::string> slugs;
    for (const store::BoardSetting& board : get().Boards)
      if (board.Source == googleJobs)
        slugs.push_back(board.Slug + (board.Auto ? "*" : "") + (board.Enabled ? "" : " off"));
    return slugs;
  }
  // Refers into the pipeline's own profile, so assigning to it changes what the service sees. The
  // base class is constructed first, so the profile exists by then.
  profile::Preferences& wishes = pipeline.profile.Preferences;
};

TEST_F(SearchesTest, FollowTheProfile) {
  struct Case {
    const char* name;
    List<std::string> roles, locations;
    std::string mode, home;
    std::vector<std::string> wanted;
  };
  const Case cases[] = {
      {"no role", {}, {"Berlin, Germany"}, "any", "", {}},
      {"one role, written twice",
       {"Data  Engineer", "data engineer"},
       {"Berlin, Germany"},
       "onsite",
       "",
       {"gl=de&location=Berlin%2C+Germany&pages=2&q=Data+Engineer*"}},
      {"the own place",
       {"Nurse"},
       {},
       "onsite",
       "Porto, Portugal",
       {"gl=pt&location=Porto%2C+Portugal&pages=2&q=Nurse*"}},
      {"remote only: no place of his own",
       {"Nurse"},
       {},
       "remote",
       "Porto, Portugal",
       {"gl=pt&pages=2&q=Nurse+remote*"}},
      {"neither remote work nor two countries are a place",
       {"Nurse"},
       {"Remote", "Spain or Portugal", "Lisbon"},
       "onsite",
       "",
       {"gl=pt&location=Lisbon&pages=2&q=Nurse*", "pages=2&q=Nurse+remote*"}},
  };
  for (const Case& each : cases) {
    SCOPED_TRACE(each.name);
    // All four fields are set in every round, since the cases share one pipeline and would
    // otherwise inherit values from the case before.
    wishes.TargetRoles = each.roles;
    wishes.Locations = each.locations;
    wishes.WorkMode = each.mode;
    pipeline.profile.Basics.Location = each.home;
    EXPECT_EQ(searches(), each.wanted);
  }
  // Six at the most: every role in the first place, then the next one; places come before remote work.
  wishes = {.TargetRoles = {"A", "B", "C", "D"}, .Locations = {"Lisbon", "Berlin", "Madrid"}, .WorkMode = "remote"};
  // Four roles in three places would make twelve searches even without remote ones. The limit of
  // six leaves four for Lisbon and two for Berlin, and none for Madrid or remote work.
  std::vector<std::string> wanted;
  for (const char* role : {"A", "B", "C", "D"})
    wanted.push_back(fmt::format("gl=pt&location=Lisbon&pages=2&q={}*", role));
  for (const char* role : {"A", "B"}) wanted.push_back(fmt::format("gl=de&location=Berlin&pages=2&q={}*", role));
  EXPECT_EQ(searches(), wanted);
}

TEST_F(SearchesTest, WhatTheUserTouchedIsHis) {
  wishes = {.TargetRoles = {"Nurse", "Midwife"}, .Locations = {"Lisbon"}, .WorkMode = "onsite"};
  ASSERT_EQ(searches().size(), 2);
  store::Settings settings = get();
  // The first search is the one for Nurse, as searches follow the order of the roles. Its state
  // now differs from the stored one, so the save makes it the user's.
  settings.Boards[0].Enabled = false;
  save(settings);
  const std::string mine = "gl=pt&location=Lisbon&pages=2&q=Nurse off",
                    other = "gl=pt&location=Lisbon&pages=2&q=Midwife*";
  EXPECT_EQ(searches(), (std::vector<std::string>{mine, other}));

  // One that was removed stays away while the profile is the same, whatever its letter case.
  settings = get();
  settings.Boards.pop_back();
  // SaveSettings puts the stored key back. If this one were kept, it would differ from the
  // profile's key, and the removed search for Midwife would be made again.
  settings.AutoSearchKey = "the page can't set it";
  save(settings);
  wishes.TargetRoles = {"nurse", "MIDWIFE"};
  EXPECT_EQ(searches(), (std::vector<std::string>{mine}));

  // A new role: the others are made anew, but none beside the user's own.
  wishes.TargetRoles = {"nurse", "Midwife", "Carer"};
  // The new role changes the key, so Midwife returns although it was removed before. Nurse isn't
  // added a second time, because the user's switched-off search already looks for the same.
  EXPECT_EQ(searches(), (std::vector<std::string>{mine, other, "gl=pt&location=Lisbon&pages=2&q=Carer*"}));
}

}  // namespace
}  // namespace quillon::pipeline
