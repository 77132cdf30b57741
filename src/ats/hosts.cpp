#include "ats/hosts_internal.h"
#include "ats/reading.h"

namespace quillon::ats {
namespace {

constexpr int mostInRow = 4;       // boards without an answer: then it is the host
constexpr int mostOfOneBoard = 2;  // times without an answer: its other postings needn't be asked for
constexpr Duration longestRest = 10min;

}  // namespace

Hosts::Host& Hosts::hostOf(const std::string& name) {
  std::lock_guard lock(mutex_);
  auto& host = hosts_[name];
  if (!host) host = std::make_unique<Host>(atOnce_);
  return *host;
}

Result<Turn::Hold> Hosts::take(const Context& context, const std::string& name, const std::string& board) {
  Host& host = hostOf(name);
  TRY(mayAsk(host, name, board));
  auto turn = TRY(host.turn.take(context));
  TRY(mayAsk(host, name, board));  // those before may have found something out
  return turn;
}

Result<void> Hosts::mayAsk(Host& host, const std::string& name, const std::string& board) {
  std::lock_guard lock(mutex_);
  if (const Time now = clock_.now(); now - host.since >= longestRest || host.since > now) {
    host.silent.clear();
    host.inRow = 0;
  }
  const auto known = host.silent.find(board);
  if (host.inRow < mostInRow && (known == host.silent.end() || known->second < mostOfOneBoard)) return {};
  return fail("{}: {}", name, ErrNoAnswer);
}

void Hosts::answered(const std::string& name, const std::string& board) {
  Host& host = hostOf(name);
  std::lock_guard lock(mutex_);
  host.silent.erase(board);
  host.inRow = 0;
  host.refuses.reset();
}

void Hosts::silent(const std::string& name, const std::string& board) {
  Host& host = hostOf(name);
  std::lock_guard lock(mutex_);
  miss(host, board);
}

void Hosts::miss(Host& host, const std::string& board) {
  // Once more from a board that is known for it says nothing new of its host.
  if (++host.silent[board] == 1) ++host.inRow;
  host.since = clock_.now();
}

Duration Hosts::refused(const std::string& name, const std::string& board, Duration named) {
  Host& host = hostOf(name);
  std::lock_guard lock(mutex_);
  const Time now = clock_.now();
  if (!host.refuses || *host.refuses > now) host.refuses = now;
  const Duration sofar = now - *host.refuses;
  // It may have a limit for the minute. Only who refuses longer than that is like a host that is silent.
  if (sofar >= 2 * longestWait_) miss(host, board);
  return std::min(std::max(named, sofar), longestWait_);
}

void Hosts::wake() {
  std::lock_guard lock(mutex_);
  for (auto& [name, host] : hosts_) {
    host->silent.clear();
    host->inRow = 0;
    host->refuses.reset();
  }
}

}  // namespace quillon::ats
