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
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/context.h"
#include "jobs/jobs.h"

namespace quillon::net {
class Client;
struct Request;
struct Response;
}  // namespace quillon::net

namespace quillon::ats {

inline const Error ErrBoardNotFound{"ats: board not found"};
inline const Error ErrPostingClosed{"ats: posting is closed"};

// Who got no answer in time, or only that there are too many requests; also who wasn't asked for, because the board or
// its whole host gave others none.
inline const Error ErrNoAnswer{"the site is busy or doesn't answer (it is asked again by the next run)"};

// An answer with a status that means failure; found in an error with as<StatusError>().
struct StatusError {
  std::string URL;
  int Code = 0;
  std::string text() const { return fmt::format("ats: {} returned HTTP {}", URL, Code); }
};

// How much of a board a listing saw. Only boards that are read through their search (Workday, SmartRecruiters) tell.
struct ListCoverage {
  bool Known = false;  // the board stated how many postings it has
  int64_t Total = 0;   // that number
  int64_t Listed = 0;  // postings of the plain listing
  bool Complete = false;
  int64_t Searches = 0;            // searches for the candidate's roles that worked
  std::optional<Error> SearchErr;  // those that didn't
};

struct ListOptions {
  std::string SearchText;            // only postings that match; for boards that are read through their search
  std::vector<std::string> Queries;  // what else to search for when the plain listing was incomplete
  ListCoverage* Coverage = nullptr;  // filled when given
  Time Since;                        // when the board was last read: older postings needn't be paged through
};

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

// ---- what readers of boards offer; Client offers all of it ---------------------------------------------------------

class Fetcher {
 public:
  virtual ~Fetcher() = default;
  // The board's postings, each with its description; those whose details can't be had are left out.
  virtual Result<std::vector<jobs::Job>> Fetch(const Context& context, const jobs::Board& board) = 0;
};
class Lister {
 public:
  virtual ~Lister() = default;
  // The board's postings in its own order. Some sources leave the description to Details(): DetailsPending says so.
  virtual Result<std::vector<jobs::Job>> List(const Context& context, const jobs::Board& board,
                                              const ListOptions& options) = 0;
};
class Detailer {
 public:
  virtual ~Detailer() = default;
  // The posting with what the listing left out. ErrPostingClosed when it is gone.
  virtual Result<jobs::Job> Details(const Context& context, const jobs::Job& job) = 0;
};
class BoardHoster {
 public:
  virtual ~BoardHoster() = default;
  // Boards with the same key are read from the same host.
  virtual std::string BoardHost(const jobs::Board& board) const = 0;
};
class PostingChecker {
 public:
  virtual ~PostingChecker() = default;
  // Tells for each job whether its posting is still open. `report` is called once for each, one at a time, on threads
  // of the check, and never once the context has ended. Returns when all boards are done.
  virtual void CheckPostings(const Context& context, const std::vector<jobs::Job>& jobs, const CheckOptions& options,
                             const std::function<void(const PostingCheck&)>& report) = 0;
};

// ---- the client ----------------------------------------------------------------------------------------------------

class Core;

// Safe from any thread.
class Client final : public Fetcher, public Lister, public Detailer, public BoardHoster, public PostingChecker {
 public:
  struct Options {
    net::Client* HTTP = nullptr;  // the program's shared one
    // In the place of it, for what takes long or happens by chance on a network.
    std::function<Result<net::Response>(const Context&, const net::Request&)> Send;
    std::string UserAgent;                        // empty: quillon/0.1 (+local desktop job search)
    std::map<std::string, std::string> BaseURLs;  // by source, in place of the real addresses
    Duration MaxRetryWait{};                      // how long a busy server may make us wait: 30 seconds
    const Clock* Now = nullptr;                   // the system's
    int64_t MaxJobsPerBoard = 0;                  // of sources that are read page by page: 200
    int64_t DetailConcurrency = 0;                // postings of one board read at once by Fetch: 2
    int64_t PerHost = 0;                          // requests to one host at once: 2
    std::string SerpAPIKey;                       // nobody sets it: searches go through the Quillon service
  };
  Client() : Client(Options()) {}
  explicit Client(Options options);
  ~Client() override;

  Result<std::vector<jobs::Job>> Fetch(const Context& context, const jobs::Board& board) override;
  Result<std::vector<jobs::Job>> List(const Context& context, const jobs::Board& board,
                                      const ListOptions& options) override;
  Result<jobs::Job> Details(const Context& context, const jobs::Job& job) override;
  std::string BoardHost(const jobs::Board& board) const override;
  // A new run begins: who was left alone is asked again. They are after ten minutes in any case.
  void WakeHosts();
  void CheckPostings(const Context& context, const std::vector<jobs::Job>& jobs, const CheckOptions& options,
                     const std::function<void(const PostingCheck&)>& report) override;

 private:
  std::unique_ptr<Core> core_;
};

}  // namespace quillon::ats
