#include "pipeline/stored_settings.h"

#include <algorithm>

#include "pipeline/boards/boards_internal.h"
#include "store/store.h"

namespace quillon::pipeline {
namespace {

// Old settings didn't distinguish the program's boards from the user's. If he had switched off only a few or none, they
// count as the program's.
void migrateBoards(store::Settings& settings) {
  if (settings.BoardsVersion >= 1) return;
  const auto count = [&](bool enabled) {
    return std::ranges::count_if(
        settings.Boards, [&](const auto& board) { return board.Source != googleJobs && board.Enabled == enabled; });
  };
  const bool untouched = count(false) == 0 || count(false) < count(true);
  for (store::BoardSetting& board : settings.Boards) {
    board.Auto = untouched && board.Enabled && board.Source != googleJobs;
    board.Note.clear();
  }
  settings.BoardsVersion = 1;
}

}  // namespace

store::Settings DefaultSettings() {
  return {.RunEveryHours = 6,
          .MaxScorePerRun = 200,
          .ScoreBudgetMode = "auto",
          .MaxTailorPerRun = 10,
          .MinScoreToTailor = 70,
          .AITriage = true};
}

Result<store::Settings> StoredSettings(store::Store& store) {
  store::Settings settings = DefaultSettings();
  if (!TRY(store.LoadSettings(settings))) settings.BoardsVersion = 1;
  migrateBoards(settings);
  return settings;
}

}  // namespace quillon::pipeline
