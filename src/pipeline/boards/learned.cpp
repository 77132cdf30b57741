/*
 * Remembers company boards found through postings and passes them on in two ways. learnFrom()
 * stores sightings together with the classes of their titles and discards the prepared list;
 * learnedForPicks() builds that list again when it is next needed. The mutex guards only the list
 * and its counter, not the work in the store. Boards that the service doesn't know yet are
 * reported separately in the background.
 */
#include "base/digest.h"
#include "pipeline/background_internal.h"
#include "pipeline/boards/learned_internal.h"
#include "pipeline/boards/titles_internal.h"
#include "store/board_records.h"
#include "store/store.h"

namespace quillon::pipeline {

Result<void> LearnedBoards::learnFrom(const std::vector<jobs::Job>& jobs) {
  std::vector<store::LearnedSighting> sightings;
  for (const jobs::Job& job : jobs)
    if (auto board = tasks::LearnBoard(job)) sightings.push_back({*std::move(board), job.Title, job.Location});
  if (sightings.empty()) return {};

  // A board's subject depends on all titles that were seen on it, so the classes of these are loaded too.
  std::set<std::string> boards;
  std::vector<std::string> titles;
  for (const store::LearnedSighting& sighting : sightings) {
    boards.insert(boardKey(sighting.Board));
    titles.push_back(sighting.Title);
  }
  // If the known titles can't be read, learning goes on with the new ones alone.
  if (auto known = common_.store.LearnedTitles({boards.begin(), boards.end()}))
    std::ranges::move(*known, std::back_inserter(titles));
  // Must come before recording, which is given `titles_` to classify with.
  titles_.loadClasses(titles);

  // The result is checked only after the list was dropped, so even a failed recording leads to a
  // fresh list.
  const auto recorded = common_.store.RecordLearnedBoards(sightings, common_.now(), &titles_);
  {
    std::lock_guard lock(mutex_);
    list_.reset();
    ++learned_;
  }
  TRY(recorded);
  return {};
}

std::shared_ptr<const LearnedList> LearnedBoards::learnedForPicks() {
  uint64_t before;
  {
    std::lock_guard lock(mutex_);
    if (list_) return list_;
    before = learned_;
  }
  auto stored = common_.store.LearnedBoards();
  // This empty list isn't kept, so the next call reads the store again.
  if (!stored) return std::make_shared<const LearnedList>();
  tasks::PicksRequest request;
  for (store::LearnedBoard& board : *stored)
    request.Learned.push_back({std::move(board.Source), std::move(board.Slug), std::move(board.Company),
                               std::move(board.Families), std::move(board.Countries), board.Jobs});
  // Must come before the digest, which describes the list in its normalized form.
  request.Normalize();
  std::string digest = sha256(json::write(request.Learned));
  const auto list = std::make_shared<const LearnedList>(LearnedList{std::move(request.Learned), std::move(digest)});
  std::lock_guard lock(mutex_);
  // If `learned_` went from 3 to 4 while the store was read, the list may lack the new boards. The
  // caller still gets it, but it isn't kept.
  if (learned_ == before) list_ = list;
  return list;
}

// ---- telling the service ------------------------------------------------------------------------------------------

void LearnedBoards::startSyncLearned(const Context& context) {
  const auto turn = std::make_shared<Turn::Hold>(reporting_.tryTake());
  // Another report is still running, so this one is left out instead of waiting.
  if (!*turn) return;
  // `turn` is released when the work has ended, or was never begun
  (void)background_.run([this, turn, context](const Context& life) {
    // The work ends with the program's background context, with the caller's context or after 15
    // seconds, whichever comes first.
    const Context own = life.withTimeout(15s);
    const auto linked = context.onCancel([own] { own.cancel(); });
    reportLearned(own);
  });
}

void LearnedBoards::reportLearned(const Context& context) const {
  const auto boards = common_.store.UnreportedLearnedBoards(50);  // the remaining ones are sent by the next runs
  if (!boards || boards->empty()) return;
  std::vector<tasks::BoardReport> reports;
  std::vector<std::string> keys;
  for (const store::LearnedBoard& board : *boards) {
    reports.push_back({board.Source, board.Slug, board.Company, board.Families, board.Countries});
    keys.push_back(board.Key());
  }
  // Marked only after the service has accepted them. After a failure they stay unreported, and a
  // later run sends them again.
  if (tasks_.ReportBoards(context, reports)) (void)common_.store.MarkLearnedReported(keys, common_.now());
}

}  // namespace quillon::pipeline
