#pragma once
// How boards are read: what callers wish, what they are told, and the limits.
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "base/context.h"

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

// For the whole program.
struct ClientOptions {
  net::Client* HTTP = nullptr;  // the program's shared one
  // In the place of it, for what takes long or happens by chance on a network.
  std::function<Result<net::Response>(const Context&, const net::Request&)> Send;
  std::string UserAgent;                        // empty: quillon/0.1 (+local desktop job search)
  std::map<std::string, std::string> BaseURLs;  // by source, in place of the real addresses
  Duration MaxRetryWait{};                      // how long a busy server may make us wait: 30 seconds
  const Clock* Now = nullptr;                   // the system's
  int64_t MaxJobsPerBoard = 0;                  // of sources that are read page by page: 200
  int64_t PerHost = 0;                          // requests to one host at once: 2
  std::string SerpAPIKey;                       // nobody sets it: searches go through the Quillon service
};

}  // namespace quillon::ats
