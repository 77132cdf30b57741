/*
 * Reads boards in rounds and reports each result as it comes in. Ordinary boards go to the ats
 * client and Google Jobs searches to the JobSearcher. A search that isn't ready travels as a
 * PendingSearch error from search() through read() to Discover(), which holds it back and repeats
 * it in the next round. When patience or the context ends, the searches still held back are
 * reported as failed.
 */
#include "pipeline/boards/discoverer.h"

#include "pipeline/boards/boards_internal.h"
#include "pipeline/common_internal.h"

namespace quillon::pipeline {
namespace {

// The service is still collecting the results of a search, and says when to ask again.
struct PendingSearch {
  Duration RetryAfter;
  std::string text() const { return ErrSearchPending.text(); }
};

}  // namespace

ATSDiscoverer::ATSDiscoverer(std::shared_ptr<ats::Client> boards, std::shared_ptr<JobSearcher> search, Limits limits)
    : boards_(boards ? std::move(boards) : std::make_shared<ats::Client>()),
      search_(std::move(search)),
      limits_(limits),
      clock_(limits.Clock ? *limits.Clock : Clock::system()) {}

Result<std::vector<jobs::Job>> ATSDiscoverer::search(const Context& context, const jobs::Board& board) {
  // The slug is parsed first, so an unreadable search gets its own error even when there is no
  // searcher.
  const sites::GoogleJobsSearch wanted = TRY(sites::ParseGoogleJobsSearch(board.Slug));
  if (!search_) return fail("google_jobs: searches need the backend account");
  tasks::SearchJobsResponse found = TRY(search_->SearchJobs(context, wanted));
  // Jobs in an unfinished answer are dropped, because the search is repeated as a whole. The wait
  // is kept between 0 and 3600 seconds: -5 becomes 0 and 9000 becomes 3600.
  if (found.Pending)
    return fail(
        Error::of(PendingSearch{std::clamp<int64_t>(found.RetryAfterSeconds, 0, 3600) * 1s}, {ErrSearchPending}));
  const Time now = clock_.now().utc();
  for (jobs::Job& job : found.Jobs) {
    job.FetchedAt = now;
    jobs::Shorten(job);
  }
  return std::move(found.Jobs);
}

ats::BoardRead ATSDiscoverer::read(const Context& context, const jobs::Board& board, const DiscoverOptions& options) {
  if (board.Source == googleJobs) {
    auto found = search(context, board);
    if (!found) return {.Err = errorf("{}/{}: {}", board.Source, board.Slug, found.error())};
    return {.Jobs = *std::move(found)};
  }
  ats::ListCoverage coverage;
  // A board that isn't in Since is listed with an empty time.
  const auto last = options.Since.find(boardKey(board));
  auto listed = boards_->List(context, board,
                              {.Queries = options.Queries,
                               .Coverage = &coverage,
                               .Since = last == options.Since.end() ? Time() : last->second});
  if (!listed) return {.Err = listed.error()};
  ats::BoardRead read{.Jobs = *std::move(listed)};
  // Here the result carries both jobs and an error, so callers must not take an error to mean that
  // there are no jobs.
  if (coverage.SearchErr) read.Err = errorf("{}: {} (its newest postings are in)", ErrReadInPart, *coverage.SearchErr);
  return read;
}

void ATSDiscoverer::Discover(const Context& context, const std::vector<jobs::Board>& boards,
                             const DiscoverOptions& options, const std::function<void(ats::BoardResult)>& report) {
  const Duration patience = limits_.PendingWait == Duration::zero() ? Duration(120s) : limits_.PendingWait;
  const ats::DiscoverLimits limits{.Boards = limits_.Concurrency,
                                   .PerHost = limits_.PerHost,
                                   .BoardTimeout = limits_.BoardTimeout,
                                   .Host = [this](const jobs::Board& board) { return boards_->BoardHost(board); }};
  std::vector<jobs::Board> pending;  // searches that must be repeated
  Duration pause{};                  // the time after which the service wants to be asked again
  // Receives each result of a round. It changes `pending` and `pause` without a lock, so its calls
  // must not overlap.
  const auto settle = [&](ats::BoardResult result) {
    const auto* waits = result.Err ? result.Err->as<PendingSearch>() : nullptr;
    // With negative patience, a pending search is reported at once like any other failure.
    if (waits && patience >= Duration::zero()) {
      // One pause serves all pending searches, so the longest wish counts.
      pause = std::max(pause, waits->RetryAfter);
      pending.push_back(std::move(result.Board));
      return;
    }
    if (result.Err) result.Err = errorf("{}: {}", boardKey(result.Board), *result.Err);
    report(std::move(result));
  };

  boards_->WakeHosts();
  std::vector<jobs::Board> next = boards;
  for (Duration waited{}; !next.empty();) {
    ats::DiscoverStream(
        context, [&](const Context& own, const jobs::Board& board) { return read(own, board, options); }, next, settle,
        limits);
    // Waits at least 15 seconds, even if the service names less. With 120 seconds of patience that
    // allows 8 pauses, thus 9 attempts; a ninth pause would bring `waited` to 135.
    pause = std::max<Duration>(pause, 15s);
    waited += pause;
    // The sleep must be the last condition, so that nobody waits when nothing is pending or time
    // is up. It also resets `pause` for the next round.
    if (pending.empty() || waited > patience || !clock_.sleep(context, std::exchange(pause, {}))) break;
    next = std::exchange(pending, {});
  }
  // Only searches that were given up are left here. settle() has reported nothing for them, so
  // without this loop they would vanish from the results.
  for (jobs::Board& board : pending) {
    Error error = errorf("{}: {}", boardKey(board), ErrSearchPending);
    report({.Board = std::move(board), .Err = std::move(error)});
  }
}

Result<jobs::Job> ATSDiscoverer::Details(const Context& context, const jobs::Job& job) {
  return boards_->Details(context, job);
}

void ATSDiscoverer::CheckPostings(const Context& context, const std::vector<jobs::Job>& jobs,
                                  const ats::CheckOptions& options,
                                  const std::function<void(const ats::PostingCheck&)>& report) {
  boards_->CheckPostings(context, jobs, options, report);
}

}  // namespace quillon::pipeline
