/*
 * Builds the settings a caller sees from the stored ones and the current picks, and cuts a saved
 * copy down to what has to be stored. A read first syncs searches and picks, then passes the
 * stored settings and the picks through normalizeWith. A save refuses searches that can't be
 * parsed, marks what the user changed, and normalizes twice so that the program's picked boards
 * fall out again. The mutex covers a save from loading to writing.
 */
#include <algorithm>
#include <unordered_set>

#include "base/text.h"
#include "i18n/i18n.h"
#include "jobs/sources.h"
#include "pipeline/boards/picks_internal.h"
#include "pipeline/settings_internal.h"
#include "pipeline/stored_settings.h"
#include "sites/searches.h"
#include "store/store.h"

namespace quillon::pipeline {
namespace {

// Brings source and slug into the form in which they are compared.
void tidy(store::BoardSetting& board) {
  board.Source = text::lower(text::trim(board.Source));
  board.Slug = std::string(text::trim(board.Slug));
  if (board.Source != googleJobs) return;
  // A search that can't be parsed keeps its trimmed slug here; refusing it is left to
  // SaveSettings.
  if (const auto search = sites::ParseGoogleJobsSearch(board.Slug)) board.Slug = search->Slug();
}

std::string keyOf(const store::BoardSetting& board) { return board.Source + ":" + board.Slug; }

// Boards and searches of the program that the user has changed belong to him from then on.
void markUserChanges(store::Settings& settings, const store::Settings& stored, const PickSet& picks) {
  std::map<std::string, bool> searches;  // the searches that the program has made, and whether they are enabled
  for (const store::BoardSetting& board : stored.Boards)
    if (board.Auto && board.Source == googleJobs) searches[searchKey(board.Slug)] = board.Enabled;

  for (store::BoardSetting& board : settings.Boards) {
    if (!board.Auto) continue;
    tidy(board);
    if (board.Source == googleJobs) {
      const auto before = searches.find(searchKey(board.Slug));
      // The same search in the same state as stored stays the program's. One that is new, or was
      // switched on or off, becomes the user's below.
      if (before != searches.end() && before->second == board.Enabled) continue;
      board.Auto = false;
      board.Note.clear();
    } else if (const PickEntry* pick = picks.find(keyOf(board))) {
      // The picks may have changed since the page got its list. Then the user hasn't caused the difference.
      if (board.Enabled != pick->Picked && board.Enabled != board.Picked) board.Auto = false;
    }
  }
}

}  // namespace

store::Settings normalizeWith(store::Settings settings, const PickSet& picks) {
  settings.BoardsVersion = 1;
  settings.RunEveryHours = std::clamp<int64_t>(settings.RunEveryHours, 1, 168);
  // An unknown mode is derived from the score limit: the default of 200 gives "auto", 300 gives
  // "manual".
  if (settings.ScoreBudgetMode != "auto" && settings.ScoreBudgetMode != "manual")
    settings.ScoreBudgetMode = settings.MaxScorePerRun == DefaultSettings().MaxScorePerRun ? "auto" : "manual";
  settings.MaxScorePerRun = std::clamp<int64_t>(settings.MaxScorePerRun, 0, 5000);
  settings.MaxTailorPerRun = std::clamp<int64_t>(settings.MaxTailorPerRun, 0, 100);
  settings.MinScoreToTailor = std::clamp<int64_t>(settings.MinScoreToTailor, 0, 100);

  std::vector<store::BoardSetting> boards;
  std::unordered_set<std::string> taken;
  // The first entry of a key wins. Boards from the settings are added before the picks, so a
  // user's board holds its place and its choices against a pick with the same key.
  const auto add = [&](store::BoardSetting board) {
    tidy(board);
    std::string key = keyOf(board);
    if (board.Slug.empty() || !jobs::FindSource(board.Source) || taken.contains(key)) return;
    board.Company = std::string(text::trim(board.Company));
    board.Picked = false;
    board.Industry.clear();
    board.Found.clear();
    if (board.Source != googleJobs) {
      const PickEntry* pick = picks.find(key);
      // A program's board that is no longer picked disappears here, while the user's own stays.
      // With empty picks this drops all boards with Auto set except the Google Jobs searches, and
      // saveStored relies on that.
      if (!pick && board.Auto) return;
      board.Note.clear();
      if (pick) {
        if (board.Company.empty()) board.Company = pick->Board.Company;
        board.Picked = pick->Picked;
        board.Industry = pick->Industry;
        board.Found = pick->Found;
        // Overrides what the caller sent, so a user's choice survives only if markUserChanges has
        // cleared Auto before.
        if (board.Auto) board.Enabled = pick->Picked;
      }
    }
    taken.insert(std::move(key));
    boards.push_back(std::move(board));
  };
  for (store::BoardSetting& board : settings.Boards) add(std::move(board));
  for (const PickEntry& pick : picks.Entries)
    add({.Source = pick.Board.Source, .Slug = pick.Board.Slug, .Company = pick.Board.Company, .Auto = true});
  settings.Boards = std::move(boards);
  return settings;
}

Result<void> SettingsBook::saveStored(store::Settings settings, const PickSet& picks) const {
  // In this pass a user's board without a company takes over the pick's, and the next pass keeps
  // it.
  settings = normalizeWith(std::move(settings), picks);
  settings = normalizeWith(std::move(settings), {});  // removes the boards that are added with the picks
  settings.Picks.reset();
  return common_.store.SaveSettings(settings);
}

Result<void> SettingsBook::SyncProfilePicks(const Context& context) {
  const Result<void> searches = syncAutoSearches(context);
  picks_.refreshPicks(context);
  // A failure of the searches is reported only now, so that it doesn't keep the picks from being
  // refreshed.
  return searches;
}

Result<bool> SettingsBook::ReplaceSettings(const std::function<Result<bool>()>& work) {
  // The mutex isn't recursive: work must not call SaveSettings or ReplaceSettings of the same
  // object.
  std::lock_guard lock(changing_);
  return work();
}

Result<store::Settings> SettingsBook::GetSettings(const Context& context) {
  (void)SyncProfilePicks(context);  // if this fails, the older searches and picks are used
  const profile::Profile profile = common_.profile(context).value_or(profile::New());
  const store::Settings stored = TRY(StoredSettings(common_.store));
  PickSet picks = picks_.pickOf(profile, stored);
  store::Settings settings = normalizeWith(stored, picks);
  settings.Picks = std::move(picks.Summary);
  return settings;
}

Result<void> SettingsBook::SaveSettings(const Context& context, store::Settings settings) {
  // Runs before the stored settings are loaded, so one bad search refuses the whole save and
  // nothing is written.
  for (const store::BoardSetting& board : settings.Boards) {
    if (text::lower(text::trim(board.Source)) != googleJobs) continue;
    if (const auto search = sites::ParseGoogleJobsSearch(board.Slug); !search) {
      const std::string why = search.error().text();
      return i18n::Errorf("Google Jobs search {}: {}", "busca do Google Jobs {}: {}", text::quoted(board.Company),
                          text::withoutPrefix(text::withoutPrefix(why, "ats: "), "google_jobs search: "));
    }
  }
  const profile::Profile profile = common_.profile(context).value_or(profile::New());
  std::lock_guard lock(changing_);
  const store::Settings stored = TRY(StoredSettings(common_.store));
  const PickSet picks = picks_.pickOf(profile, stored);
  // Must come before saveStored, which resets Enabled of boards that still have Auto and clears
  // Picked, the value compared here.
  markUserChanges(settings, stored, picks);
  settings.AutoSearchKey = stored.AutoSearchKey;
  return saveStored(std::move(settings), picks);
}

}  // namespace quillon::pipeline
