/*
 * Asks the service which boards suit the candidate, and combines its answer with the learned
 * boards. refreshPicks() is the part that asks: it sends a request only if the last answer is too
 * old or belongs to another request, then saves the new one. pickOf() never asks; it works with
 * the last answer and tells whether that still fits. Both build their request in the same way, so
 * that its fingerprint can be compared.
 */
#include "base/digest.h"
#include "pipeline/boards/learned_internal.h"
#include "pipeline/boards/picks_internal.h"
#include "pipeline/boards/titles_internal.h"
#include "pipeline/stored_settings.h"
#include "store/store.h"
#include "tasks/refusal.h"

namespace quillon::pipeline {

struct BoardPicks::Request {
  tasks::PicksRequest asked;  // without the learned boards, which are many and seldom change
  std::shared_ptr<const LearnedList> learned;
  std::string fingerprint;  // a digest, which is equal for equal requests
};

BoardPicks::Request BoardPicks::requestFor(const profile::Profile& profile, const store::Settings& settings) const {
  Request request{.asked = tasks::PicksRequestFor(profile), .learned = learned_.learnedForPicks()};
  request.asked.Searches = companionSearches(settings);
  request.asked.Normalize();
  // The learned boards enter through the digest of their list, so a new board changes the
  // fingerprint without the whole list being written out here.
  request.fingerprint = sha256Hex(json::write(request.asked) + request.learned->Digest);
  return request;
}

std::shared_ptr<const store::PicksCache> BoardPicks::lastPicks() {
  std::lock_guard lock(mutex_);
  // The store is read at most once, even if it holds nothing or fails. Later changes come only
  // from refreshPicks(), which calls this method before it replaces the cache.
  if (!std::exchange(loaded_, true))
    if (auto stored = common_.store.Picks(); stored && *stored)
      cache_ = std::make_shared<const store::PicksCache>(**std::move(stored));
  return cache_;
}

void BoardPicks::refreshPicks(const Context& context) {
  // One caller asks at a time. The next one then finds the new picks in the check below and
  // needn't ask again.
  const auto turn = asking_.take(context);
  if (!turn) return;
  const profile::Profile profile = common_.profile(context).value_or(profile::New());
  const auto settings = StoredSettings(common_.store);
  if (!settings) return;
  Request request = requestFor(profile, *settings);
  const Time now = common_.now();
  const auto last = lastPicks();
  // Picks last just under 24 hours. Those with a time in the future, as after the clock was set
  // back, are fetched again.
  if (last && last->Fingerprint == request.fingerprint && last->FetchedAt <= now && now - last->FetchedAt < 24h) return;
  {
    std::lock_guard lock(mutex_);
    // Only the request that failed has to wait; a changed profile or search is sent at once.
    if (failed_ == request.fingerprint && now < retryAt_) return;
  }

  // Added only now, after the fingerprint was made, so a request that isn't sent needs no copy of
  // the list.
  request.asked.Learned = request.learned->Boards;
  auto answer = tasks_.BoardPicks(context.withTimeout(10s), request.asked);
  if (!answer) {
    // A cancelled run or a missing sign-in says nothing about the request, so no waiting time is
    // set.
    if (context.ended() || signedOut(answer.error())) return;
    std::lock_guard lock(mutex_);
    failed_ = request.fingerprint;
    retryAt_ = now + (tasks::Unsupported(answer.error()) ? 15min : 5min);
    return;
  }
  const auto fresh =
      std::make_shared<const store::PicksCache>(store::PicksCache{request.fingerprint, *std::move(answer), now});
  if (!common_.store.SavePicks(*fresh)) return;  // the service is asked again next time
  titles_.noteClassifierVersion(fresh->Response.ClassifierVersion);
  std::lock_guard lock(mutex_);
  cache_ = fresh;
  failed_.clear();
}

PickSet BoardPicks::pickOf(const profile::Profile& profile, const store::Settings& settings) {
  const Request request = requestFor(profile, settings);
  // `answer` refers into this object. Holding it here keeps it alive even if refreshPicks()
  // replaces the cache meanwhile.
  const auto last = lastPicks();
  const tasks::PicksResponse none;
  const tasks::PicksResponse& answer = last ? last->Response : none;

  PickSet picks;
  picks.Queries = answer.Queries;
  picks.Families = answer.Families;
  picks.Companions = answer.Companions;
  for (const tasks::PickedBoard& board : answer.Boards)
    picks.add(board.Board(), board.Industry, board.Found).Picked = true;
  // The candidate's learned boards are offered even without an answer, but they aren't marked as
  // picked here.
  for (const tasks::PickLearned& board : request.learned->Boards) picks.add(board.Board(), "", "yours");
  for (const tasks::PickedBoard& board : answer.Learned)
    picks.add(board.Board(), board.Industry, board.Found).Picked = true;

  // Count includes the learned picks: 30 boards and 4 learned ones give 34. The countries are
  // those of the current request, even if the answer is older.
  picks.Summary = {.Count = int64_t(answer.Boards.size() + answer.Learned.size()),
                   .Learned = int64_t(answer.Learned.size()),
                   .Families = answer.Families,
                   .Countries = request.asked.Countries};
  // Age plays no part here: old picks for an unchanged request don't count as stale.
  if (!last)
    picks.Summary.Status = "none";
  else if (last->Fingerprint != request.fingerprint)
    picks.Summary.Status = "stale";
  // Fractions of a second are cut off.
  if (last) picks.Summary.UpdatedAt = Time::fromUnix(last->FetchedAt.unixSeconds()).rfc3339();
  return picks;
}

}  // namespace quillon::pipeline
