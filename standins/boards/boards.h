#pragma once
// Imitations of all job sources: they answer for the real host names, in the real shapes, with the postings of an
// invented market. What the real ones do wrong they do too: a page past the end that is the first one again, totals
// that later pages forget, texts whose accents were broken. Worse mishaps come on request.
//
//   standins::Boards boards;
//   auto proxy = standins::Server::start({.Certificates = authority},
//                                        [&](const auto& request) { return boards.Answer(request); });
//   environment.leadTo(**proxy, *authority);
#include <mutex>
#include <shared_mutex>
#include <string>
#include <string_view>
#include <vector>

#include "boards/market.h"
#include "server/server.h"

namespace quillon::standins {

enum class Mishap {
  Busy,         // 429, come back in a second
  Gone,         // 404
  Failing,      // 500
  Hanging,      // no answer at all
  Cut,          // the connection drops in the middle of the body
  BrokenText,   // a byte that is no UTF-8 in every text
  Maintenance,  // a page for people where data belongs
};

// An open posting as people see it at its address.
struct ShownPosting {
  std::string Source, Company, Slug, ID, UUID, Title, Place, Text;  // Text is HTML
  bool Portuguese = false;
};

class Boards {
 public:
  struct Options {
    MarketOptions Market;
    Duration Latency{};  // before every answer
  };
  Boards() : Boards(Options()) {}
  explicit Boards(const Options& options) : latency_(options.Latency), market_(options.Market) {}

  Reply Answer(const Request& request);  // 404 for hosts that are none of a job source; from any thread
  static bool Knows(std::string_view host);
  // The open posting that an address names, also the address of its form; by its id, its number or its UUID.
  std::optional<ShownPosting> Find(const Request& request);

  // The next answers to matching requests go wrong. A host, or a host and a path; "*" at its end stands for anything.
  void Spoil(std::string match, Mishap mishap, int times = 1);
  // The posting of this job id is taken off its board.
  bool Close(std::string_view jobID);
  // Only while nobody asks.
  const Market& TheMarket() const { return market_; }

 private:
  struct Spoiled {
    std::string match;
    Mishap mishap;
    int times;
  };
  const Duration latency_;
  std::shared_mutex marketMutex_;
  Market market_;
  std::mutex mutex_;
  std::vector<Spoiled> spoiled_;
};

// "busy", "gone", "failing", "hanging", "cut", "broken-text", "maintenance"
std::optional<Mishap> mishapOf(std::string_view name);

}  // namespace quillon::standins
