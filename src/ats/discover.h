#pragma once
// Many boards at once: as many as the limits allow, each with its own time limit, none waiting for a slow one.
#include <functional>
#include <string>
#include <vector>

#include "ats/client.h"

namespace quillon::ats {

// What reading a board gave. Both may be set: a listing can succeed while a search on the same board failed.
struct BoardRead {
  std::vector<jobs::Job> Jobs;
  std::optional<Error> Err;
};
struct BoardResult {
  jobs::Board Board;
  std::vector<jobs::Job> Jobs;
  std::optional<Error> Err;
  Duration Took{};  // zero for a board that was never started
};
using ReadBoard = std::function<BoardRead(const Context&, const jobs::Board&)>;

struct DiscoverLimits {
  int64_t Boards = 0;                                   // at once; below 1 is 16
  int64_t PerHost = 0;                                  // at once on one host; below 1 is 2
  Duration BoardTimeout{};                              // 0 is 60 seconds, negative is none
  std::function<std::string(const jobs::Board&)> Host;  // none: the board's source
};

// Calls `report` once for every board, on the calling thread, as each is done; the host with the most boards waiting
// goes first. Who gets no answer there is read again behind all others. Boards that were not started when the context
// ends are reported with its error. `read` runs on threads of its own.
void DiscoverStream(const Context& context, const ReadBoard& read, const std::vector<jobs::Board>& boards,
                    const std::function<void(BoardResult)>& report, const DiscoverLimits& limits = {});

// The jobs by ascending id, without repeated ids and without copies of a job on another board. The copy that stays
// takes the pay of the one that goes when it has none.
std::vector<jobs::Job> Dedupe(std::vector<jobs::Job> jobs);

}  // namespace quillon::ats
