// Reads the boards of a run and stores what is new on them.
#include <deque>
#include <set>

#include "base/text.h"
#include "i18n/i18n.h"
#include "jobs/sources.h"
#include "judge/normalise.h"
#include "pipeline/boards/boards_internal.h"
#include "pipeline/boards/learned_internal.h"
#include "pipeline/boards/titles_internal.h"
#include "pipeline/helpers_internal.h"
#include "pipeline/judging/rules_internal.h"
#include "pipeline/runs/rechecks_internal.h"
#include "pipeline/runs/run_internal.h"
#include "sites/slugs.h"
#include "store/store.h"
#include "tasks/refusal.h"

namespace quillon::pipeline {
namespace {

// A source that isn't in the list gets the default rest.
Duration restOf(std::string_view source) {
  const auto* known = jobs::FindSource(source);
  return known ? known->Rest : jobs::Source().Rest;
}

// Boards that were read but not stored yet. If there are too many, reading waits, because a board's postings can take
// tens of megabytes.
class Waiting {
 public:
  // Waits while the queue is full. After close() it doesn't wait any more but still adds the
  // result, so the queue can then grow beyond its limit.
  void put(ats::BoardResult result) {
    std::unique_lock lock(mutex_);
    (void)Context().wait(lock, changed_, [&] { return results_.size() < most || closed_; });
    results_.push_back(std::move(result));
    changed_.notify();
  }
  // Wakes both sides: a put() that waits for room and a take() that waits for a result.
  void close() {
    std::lock_guard lock(mutex_);
    closed_ = true;
    changed_.notify();
  }
  // Nothing when the last board was taken.
  std::optional<ats::BoardResult> take() {
    std::unique_lock lock(mutex_);
    (void)Context().wait(lock, changed_, [&] { return !results_.empty() || closed_; });
    // Looks at the results and not at closed_, so boards that were added before the end are still
    // handed out after it.
    if (results_.empty()) return std::nullopt;
    ats::BoardResult result = std::move(results_.front());
    results_.pop_front();
    // There is room again for a put() that may be waiting.
    changed_.notify();
    return result;
  }

 private:
  // With 16 boards waiting, the put() of the 17th blocks until one is taken.
  static constexpr size_t most = 16;
  std::mutex mutex_;
  Signal changed_;
  std::deque<ats::BoardResult> results_;
  bool closed_ = false;
};

}  // namespace

// A helper reads the boards, while the calling thread stores them one after another through
// addBoardJobs(). Returns the first error from storing; a board that can't be read is counted or
// reported there and doesn't end the run.
Result<void> Run::discover(const std::vector<jobs::Board>& boards) {
  std::vector<jobs::Board> due;
  DiscoverOptions options{.Queries = queries_};
  std::vector<std::string> keys;
  for (const jobs::Board& board : boards) keys.push_back(boardKey(board));
  if (auto fetches = common_.store.BoardFetches(keys))
    options.Since = std::move(*fetches);
  else
    problem("board fetch times: {} (every board is read)", fetches.error());
  const Time now = common_.now();
  for (const jobs::Board& board : boards) {
    const auto last = options.Since.find(boardKey(board));
    // If a source rests for six hours, a board read five hours ago is skipped, and one read
    // exactly six hours ago is due. A time in the future, as after the clock was set back, doesn't
    // count as rest.
    const bool rests = last != options.Since.end() && last->second <= now && now - last->second < restOf(board.Source);
    if (!rests) due.push_back(board);
  }
  record_.Boards = int64_t(due.size());
  record_.BoardsSkipped = int64_t(boards.size() - due.size());
  std::string message = fmt::format("Checking {} boards", due.size());
  if (record_.BoardsSkipped) message += fmt::format(" ({} checked recently are skipped)", record_.BoardsSkipped);
  report("discover", 0, record_.Boards, std::move(message));

  if (due.empty()) {
    reportDiscovered();
    return {};
  }

  Waiting waiting;
  Helpers reader(context_);
  reader.run("boards", [&] {
    // Closes the queue even if reading throws. Otherwise the loop below would wait forever for
    // another board.
    Finally end([&] { waiting.close(); });
    uses_.discoverer.Discover(reader.context(), due, options,
                              [&](ats::BoardResult result) { waiting.put(std::move(result)); });
  });
  // Declared after waiting and reader, so it runs before either is destroyed.
  Finally stop([&] {  // after an exception nobody takes what the reading threads add, so they must stop
    reader.context().cancel();
    waiting.close();
  });
  Result<void> stored;
  while (auto result = waiting.take()) {
    // Goes on taking instead of leaving the loop, because a put() may be waiting for room and the
    // join below would then wait for it.
    if (!stored || context_.ended()) continue;  // these boards are read again by the next run
    stored = addBoardJobs(*std::move(result));
    // No further boards need to be read once one can't be stored.
    if (!stored) reader.context().cancel();
  }
  reader.join();
  return stored;
}

void Run::reportDiscovered() const {
  report("prefilter", record_.NewJobs, record_.NewJobs,
         fmt::format("{} of {} new jobs filtered out", record_.Filtered, record_.NewJobs));
}

// Postings are stored even if the result carries an error, because part of a board may have been
// read. The error decides what is counted and whether the board may rest afterwards.
Result<void> Run::addBoardJobs(ats::BoardResult read) {
  bool pending = false;
  if (read.Err && read.Err->is(ats::ErrNoAnswer)) {
    ++resting_[read.Board.Source].boards;
  } else if (read.Err && !read.Err->is(ErrSearchPending)) {
    // A board that was read in part is reported as a problem but doesn't count among the troubles.
    problem("{}", *read.Err);
    if (!read.Err->is(ErrReadInPart))
      ++record_.Troubles[std::string(tasks::Unsupported(*read.Err) ? store::TroubleNoWebSearch
                                                                   : store::TroubleBoardUnread)];
  } else if (read.Err && !context_.ended()) {
    pending = true;
    // A follow-up run doesn't note the board again; its results are left to the next run.
    if (!followUp_) uses_.rechecks.notePending(read.Board);
  }

  std::vector<std::string> titles;
  for (jobs::Job& job : read.Jobs) {
    // Must come before storing, because duplicates are looked up by the id and key of the job in
    // this form.
    job = sites::CanonicalJob(knownBoards_, std::move(job));
    titles.push_back(job.Title);
  }
  titles.insert(titles.end(), targetRoles_.begin(), targetRoles_.end());
  uses_.titles.ensureClasses(context_, titles);

  // Taken here because the next line moves the jobs away.
  const int64_t found = int64_t(read.Jobs.size());
  const Stored stored = TRY(storeNewJobs(std::move(read.Jobs)));
  // Comes after storing, which returns early on failure. If the board were recorded first, it
  // would rest although its jobs are missing. A board with an error isn't recorded either, so it
  // stays due.
  if (!read.Err && !context_.ended())
    if (auto noted = common_.store.SetBoardFetched(boardKey(read.Board), common_.now()); !noted)
      problem("record board {}: {}", boardKey(read.Board), noted.error());

  ++record_.BoardsDone;
  record_.Fetched += found;
  record_.NewJobs += stored.fresh;
  record_.Filtered += stored.aside;
  // The last board gets the summary of the whole stage instead of a line of its own.
  if (record_.BoardsDone >= record_.Boards) {
    reportDiscovered();
  } else {
    const std::string& name = read.Board.Company.empty() ? read.Board.Slug : read.Board.Company;
    std::string message = fmt::format("{}: {} jobs, {} new", name, found, stored.fresh);
    if (pending)
      message = name + (followUp_ ? ": results are still on their way, they come in on the next run"
                                  : ": results are on their way, they come in a few minutes after this run");
    report("discover", record_.BoardsDone, record_.Boards, std::move(message));
  }
  if (stored.fresh) common_.changed();
  return {};
}

// Drops jobs that are already stored from another board, then duplicates within this batch, and
// stores the rest. If a portion fails, the earlier ones stay stored.
Result<Run::Stored> Run::storeNewJobs(std::vector<jobs::Job> jobs) {
  Stored all;
  if (jobs.empty()) return all;
  auto distinct = dropCrossRunDuplicates(std::move(jobs));
  if (!distinct) return i18n::Errorf("dedupe jobs: {}", "comparar vagas: {}", distinct.error());
  jobs = ats::Dedupe(std::move(*distinct));

  // In portions, so that somebody who changes a job waits for one of them at most, and not for a whole board.
  constexpr size_t portion = 100;
  // 250 jobs make the portions 0 to 99, 100 to 199 and 200 to 249; std::min ends the last one at
  // the end of the list.
  for (size_t from = 0; from < jobs.size(); from += portion) {
    const auto begin = std::make_move_iterator(jobs.begin());
    const Stored stored =
        TRY(storePortion({begin + ptrdiff_t(from), begin + ptrdiff_t(std::min(from + portion, jobs.size()))}));
    all.fresh += stored.fresh;
    all.aside += stored.aside;
  }
  return all;
}

Result<Run::Stored> Run::storePortion(std::vector<jobs::Job> jobs) {
  // Checked anew for each portion, before anything of it is written.
  TRY(common_.checkPerson(person_));
  const Time now = common_.now();
  const auto ids = common_.store.UpsertJobs(jobs, now);
  if (!ids) return i18n::Errorf("save jobs: {}", "salvar vagas: {}", ids.error());
  // Holds views into ids, which must therefore live as long as this set.
  const std::set<std::string_view> fresh(ids->begin(), ids->end());
  std::erase_if(jobs, [&](const jobs::Job& job) { return !fresh.contains(job.ID); });
  Stored stored{.fresh = int64_t(jobs.size())};
  if (jobs.empty()) return stored;

  store::Judged judged;
  for (const jobs::Job& job : jobs) {
    // A job that is set aside gets its relevance too, so both are saved together.
    if (std::string reason = rules_.ListReason(job, now); !reason.empty())
      judged.Aside.push_back({job.ID, std::move(reason)});
    judged.Relevance[job.ID] = rate(job, relevance_, now);
  }
  // The jobs are stored by now, so an error is reported and doesn't end the run. The count comes
  // from what the store returns, not from the number of reasons found here.
  if (const auto aside = common_.store.SaveJudged(judged))
    stored.aside = int64_t(aside->size());
  else
    problem("judge new jobs: {}", aside.error());
  if (const auto learned = uses_.learned.learnFrom(jobs); !learned)
    problem("record the boards of new jobs: {}", learned.error());
  return stored;
}

// Jobs whose id is stored already are kept, so that UpsertJobs() still receives them. The others
// are dropped if another board has a stored job with the same key.
Result<std::vector<jobs::Job>> Run::dropCrossRunDuplicates(std::vector<jobs::Job> jobs) const {
  std::vector<std::string> ids;
  for (const jobs::Job& job : jobs) ids.push_back(job.ID);
  const auto known = TRY(common_.store.KnownJobIDs(ids));
  std::vector<std::string> keys(jobs.size());  // for jobs that aren't stored yet
  for (size_t i = 0; i < jobs.size(); ++i)
    if (!known.contains(jobs[i].ID)) keys[i] = judge::DedupeKey(jobs[i]);
  // The empty keys of stored jobs are removed from this copy only, because keys must keep the same
  // index as jobs.
  std::vector<std::string> wanted = keys;
  std::erase(wanted, "");
  if (wanted.empty()) return jobs;

  const auto same = TRY(common_.store.JobIDsByDedupeKey(wanted));
  std::vector<jobs::Job> kept;
  for (size_t i = 0; i < jobs.size(); ++i) {
    const auto twins = same.find(keys[i]);
    // If a board lists an opening again, that is a new posting.
    const bool posted = twins != same.end() && std::ranges::any_of(twins->second, [&](const std::string& id) {
                          // If a new job's key belongs to a stored job of another board, the new
                          // one is dropped. If all twins are from its own board, it is kept.
                          return onOtherBoard(id, jobs[i]);
                        });
    if (!posted) kept.push_back(std::move(jobs[i]));
  }
  return kept;
}

}  // namespace quillon::pipeline
