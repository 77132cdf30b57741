#pragma once
// What all readers of boards share: requests under one set of rules, addresses, limits and the clock.
#include "ats/hosts_internal.h"
#include "ats/reading.h"
#include "ats/rss_internal.h"
#include "base/task.h"
#include "jobs/jobs.h"
#include "net/http.h"

namespace quillon::ats {

using Jobs = std::vector<jobs::Job>;

// What List hands to a reader: the caller's wishes, and those of the program's own posting checks.
struct Listing : ListOptions {
  int64_t Limit = 0;  // of one search; 0: the client's limit
  // Whether the board was read to its end. A reader that can't tell, or stopped for another reason, leaves it.
  std::optional<bool>* Ended = nullptr;
  std::function<void(std::string_view)> Unlisted;  // called with the id of a posting that exists but isn't listed
};

class Core {
 public:
  explicit Core(ClientOptions options);
  // The same for the requests of one board: its trouble is counted as its own.
  Core of(std::string_view source, std::string_view slug) const;
  void wakeHosts() const { hosts_->wake(); }

  struct Ask {
    std::string_view Method = "GET";
    std::string Address;
    std::vector<net::Header> Headers;
    std::string_view Accept = "application/json";
    std::optional<std::string> Body;          // JSON
    std::function<bool(int status)> Accepts;  // a status that is an answer all the same; never asked about 404
  };
  using BodyReader = std::function<Result<void>(int status, std::string_view body)>;
  // The one place that sends. 404 is ErrBoardNotFound, any other failure status a StatusError. A busy server is asked
  // once more after the time that it names; who got no answer in time asks again behind all others (discover.h). The
  // host's turn is held until the body has been read, so that only as many bodies are in memory as the limits allow.
  Result<void> doStatus(const Context& context, const Ask& ask, const BodyReader& read) const;

  // JSON straight into a record; a JSON list of big records into Each (records_internal.h).
  template <class T>
  Result<void> doJSON(const Context& context, const Ask& ask, T& target) const {
    return doStatus(context, ask, [&](int, std::string_view body) { return decodeJSON(ask.Address, body, target); });
  }
  template <class T>
  Result<void> getJSON(const Context& context, std::string address, T& target) const {
    return doJSON(context, {.Address = std::move(address)}, target);
  }
  // An RSS feed, item by item. Answers the title of its channel.
  Result<std::string> getXML(const Context& context, std::string address,
                             const std::function<void(const Element&)>& item) const;
  template <class T>
  static Result<void> decodeJSON(std::string_view address, std::string_view body, T& target) {
    json::Reader reader(body);  // what follows the first value isn't looked at
    reader.read(target);
    return decoded(address, reader);
  }

  // The source's base address for one board: {host} and {slug} filled in, no "/" at its end.
  std::string hostBase(std::string_view source, std::string_view host = {}, std::string_view slug = {}) const;
  Time now() const { return clock_->now().utc(); }
  int64_t mostJobs() const { return options_->MaxJobsPerBoard > 0 ? options_->MaxJobsPerBoard : 200; }
  int64_t perHost() const { return options_->PerHost > 0 ? options_->PerHost : 2; }
  const std::string& serpKey() const { return options_->SerpAPIKey; }

 private:
  static Result<void> decoded(std::string_view address, const json::Reader& reader);

  std::shared_ptr<const ClientOptions> options_;
  net::Client* http_;
  const Clock* clock_;
  std::shared_ptr<Hosts> hosts_;
  std::string board_;  // whose requests these are
};

// How long to wait before asking a busy server again, from its Retry-After header.
Duration retryAfter(std::string_view header, const Time& now, Duration most);

// A pattern of the services' table with its placeholders filled in, each value escaped as one path segment.
std::string filled(std::string_view pattern,
                   std::initializer_list<std::pair<std::string_view, std::string_view>> values);

}  // namespace quillon::ats
