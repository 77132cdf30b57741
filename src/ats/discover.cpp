#include "ats/discover.h"

#include "base/task.h"
#include "base/text.h"
#include "judge/normalise.h"

namespace quillon::ats {
namespace {

// The boards that still wait, and how many run, by host.
class Queue {
 public:
  Queue(const std::vector<jobs::Board>& boards, const std::function<std::string(const jobs::Board&)>& hostOf,
        int64_t perHost)
      : perHost_(perHost) {
    std::map<std::string, size_t> known;
    for (const auto& board : boards) {
      const size_t host = known.try_emplace(hostOf(board), hosts_.size()).first->second;
      if (host == hosts_.size()) hosts_.emplace_back();
      ++hosts_[host].waiting;
      waiting_.push_back({board, host});
    }
  }
  struct Entry {
    jobs::Board board;
    size_t host;
    int asked = 0;
    std::optional<BoardResult> before = {};  // it got no answer, and asks again when all others have asked
  };
  // The next board of the host with the most waiting ones, among hosts with room; nothing when there is none.
  std::optional<Entry> take() {
    auto best = waiting_.end();
    for (auto it = waiting_.begin(); it != waiting_.end(); ++it)
      if (hosts_[it->host].running < perHost_ &&
          (best == waiting_.end() || hosts_[it->host].waiting > hosts_[best->host].waiting))
        best = it;
    if (best == waiting_.end()) return {};
    Entry entry = std::move(*best);
    waiting_.erase(best);
    --hosts_[entry.host].waiting;
    ++hosts_[entry.host].running;
    return entry;
  }
  // What came of a board that was taken, as far as that is known now: one without an answer goes to the end of its
  // host's line. When several there get none again, those behind them needn't ask.
  std::vector<BoardResult> done(Entry entry, BoardResult result) {
    Host& host = hosts_[entry.host];
    --host.running;
    ++entry.asked;
    const bool silent = result.Jobs.empty() && result.Err && result.Err->is(ErrNoAnswer);
    const bool refused = silent && result.Err->as<StatusError>();  // the host lives, and wants to be asked more slowly
    std::vector<BoardResult> known;
    if (silent && entry.asked <= (refused ? 3 : 1)) {
      entry.before = std::move(result);
      ++host.waiting;
      waiting_.push_back(std::move(entry));
    } else {
      if (entry.before && !refused) host.silentAgain = silent ? host.silentAgain + 1 : 0;
      known.push_back(std::move(result));
    }
    if (host.silentAgain < mostSilentAgain) return known;
    std::erase_if(waiting_, [&](Entry& other) {
      if (&hosts_[other.host] != &host || !other.before) return false;
      --host.waiting;
      known.push_back(*std::move(other.before));
      return true;
    });
    return known;
  }
  bool empty() const { return waiting_.empty(); }
  std::vector<Entry> takeAll() { return std::exchange(waiting_, {}); }

 private:
  static constexpr int mostSilentAgain = 4;
  struct Host {
    int64_t waiting = 0, running = 0;
    int silentAgain = 0;  // boards in a row
  };
  const int64_t perHost_;
  std::vector<Host> hosts_;
  std::vector<Entry> waiting_;
};

BoardResult readOne(const Context& context, const ReadBoard& read, const jobs::Board& board, Duration limit) {
  const auto start = std::chrono::steady_clock::now();
  BoardResult result{.Board = board};
  const Context own = limit > Duration::zero() ? context.withTimeout(limit) : context;
  const auto done = guarded("board " + board.Source, [&] {
    BoardRead answer = read(own, board);
    result.Jobs = std::move(answer.Jobs);
    result.Err = std::move(answer.Err);
  });
  if (!done)
    result.Err = done.error();
  else if (result.Err && limit > Duration::zero() && !context.ended() && own.ended())
    result.Err = errorf("{} (gave up after {})", *result.Err, durationText(limit));
  result.Took = std::chrono::steady_clock::now() - start;
  return result;
}

// The board of a job: from its id when the job doesn't name it.
std::string boardOf(const jobs::Job& job) {
  return job.BoardSlug.empty() ? std::string(text::cutLast(job.ID, ":").before) : job.Source + ":" + job.BoardSlug;
}

}  // namespace

void DiscoverStream(const Context& context, const ReadBoard& read, const std::vector<jobs::Board>& boards,
                    const std::function<void(BoardResult)>& report, const DiscoverLimits& limits) {
  const int64_t most = limits.Boards > 0 ? limits.Boards : 16;
  const Duration timeout = limits.BoardTimeout == Duration::zero() ? Duration(60s) : limits.BoardTimeout;
  Queue queue(
      boards, limits.Host ? limits.Host : [](const jobs::Board& board) { return board.Source; },
      limits.PerHost > 0 ? limits.PerHost : 2);

  std::mutex mutex;
  Signal changed;
  std::deque<std::pair<BoardResult, Queue::Entry>> finished;
  TaskGroup tasks;
  int64_t running = 0;
  while (running > 0 || !queue.empty()) {
    while (!context.ended() && running < most) {
      auto next = queue.take();
      if (!next) break;
      ++running;
      tasks.run("board", [&, entry = std::move(*next)]() mutable {
        BoardResult result = readOne(context, read, entry.board, timeout);
        {
          std::lock_guard lock(mutex);
          finished.emplace_back(std::move(result), std::move(entry));
        }
        changed.notify();
      });
    }
    if (const auto going = context.check(); !going)
      for (auto& entry : queue.takeAll())
        report(entry.before ? *std::move(entry.before)
                            : BoardResult{.Board = std::move(entry.board), .Err = going.error()});
    if (running == 0) continue;
    std::unique_lock lock(mutex);
    (void)Context().wait(lock, changed, [&] { return !finished.empty(); });  // what was started always reports
    auto [result, entry] = std::move(finished.front());
    finished.pop_front();
    lock.unlock();
    --running;
    for (auto& known : queue.done(std::move(entry), std::move(result))) report(std::move(known));
  }
}

std::vector<jobs::Job> Dedupe(std::vector<jobs::Job> jobs) {
  std::stable_sort(jobs.begin(), jobs.end(), [](const auto& a, const auto& b) { return a.ID < b.ID; });
  std::vector<jobs::Job> kept;
  // The first kept job of each key, and its board: whatever else is kept under that key stands on the same one.
  std::unordered_map<std::string, std::pair<size_t, std::string>> byKey;
  std::optional<std::string> last;
  for (auto& job : jobs) {
    if (last == job.ID) continue;
    last = job.ID;
    const std::string board = boardOf(job);
    const auto [first, fresh] = byKey.try_emplace(judge::DedupeKey(job), kept.size(), board);
    if (const auto& [at, firstBoard] = first->second; !fresh && firstBoard != board) {
      if (!kept[at].Pay) kept[at].Pay = job.Pay;
      continue;
    }
    kept.push_back(std::move(job));
  }
  return kept;
}

}  // namespace quillon::ats
