#pragma once
// Reads the job boards of all sources into postings.
//
//   ats::Client client;  // one for the whole program: its limits hold across callers
//   auto jobs = client.List(context, {"greenhouse", "acme", "Acme"}, {});
//   for (auto& job : *jobs)
//     if (job.DetailsPending) job = *client.Details(context, job);  // the listing had no description
//
// At most two requests run against one host at any time, whoever asks. Nothing a board answers can do more than fail
// the reading of that board.
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "ats/reading.h"
#include "base/context.h"
#include "jobs/jobs.h"

namespace quillon::ats {

// One verdict on a saved posting.
struct PostingCheck {
  std::string ID;     // the job's
  std::string State;  // "open", "expired" or "unknown"
  std::string Why;    // in English
};
inline constexpr std::string_view Open = "open", Expired = "expired", Unknown = "unknown";

struct BoardListing;

// What boards listed a short time ago, for checks of single postings that follow each other. Safe from any thread.
class ListingCache {
 public:
  explicit ListingCache(Duration timeToLive) : timeToLive_(timeToLive) {}
  std::shared_ptr<const BoardListing> Get(const std::string& board, Time now);  // null when there is none, or it is old
  void Put(const std::string& board, std::shared_ptr<const BoardListing> listing);

 private:
  const Duration timeToLive_;
  std::mutex mutex_;
  std::map<std::string, std::shared_ptr<const BoardListing>> listings_;
};

struct CheckOptions {
  int64_t Concurrency = 0;  // boards at once; below 1 is 4
  Duration BoardTimeout{};  // 0 is 60 seconds, negative is none
  ListingCache* Listings = nullptr;
};

// ---- the client ----------------------------------------------------------------------------------------------------

class Core;

// Safe from any thread.
class Client {
 public:
  using Options = ClientOptions;
  Client() : Client(Options()) {}
  explicit Client(Options options);
  ~Client();

  // The board's postings in its own order. Some sources leave the description to Details(): DetailsPending says so.
  Result<std::vector<jobs::Job>> List(const Context& context, const jobs::Board& board, const ListOptions& options);
  // The posting with what the listing left out. ErrPostingClosed when it is gone.
  Result<jobs::Job> Details(const Context& context, const jobs::Job& job);
  // Boards with the same key are read from the same host.
  std::string BoardHost(const jobs::Board& board) const;
  // A new run begins: who was left alone is asked again. They are after ten minutes in any case.
  void WakeHosts();
  // Tells for each job whether its posting is still open. `report` is called once for each, one at a time, on threads
  // of the check, and never once the context has ended. Returns when all boards are done.
  void CheckPostings(const Context& context, const std::vector<jobs::Job>& jobs, const CheckOptions& options,
                     const std::function<void(const PostingCheck&)>& report);

 private:
  std::unique_ptr<Core> core_;
};

}  // namespace quillon::ats
