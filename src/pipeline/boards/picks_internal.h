#pragma once
// The boards that the Quillon service picks for the candidate, asked once for each state of his profile.
#include <memory>
#include <mutex>
#include <optional>
#include <unordered_map>

#include "base/task.h"
#include "pipeline/boards/boards_internal.h"
#include "pipeline/common_internal.h"
#include "store/board_records.h"

namespace quillon::pipeline {

class LearnedBoards;
class TitleBook;

struct PickEntry {
  jobs::Board Board;
  std::string Industry, Found;
  bool Picked = false;  // false: the program found the board, but the service doesn't count it among the suitable ones
};
// What the picks contribute to one reading of the settings and to one run.
struct PickSet {
  std::vector<PickEntry> Entries;  // each board once
  std::vector<std::string> Queries, Families;
  pipeline::Companions Companions;
  store::BoardPicks Summary;  // for the settings

  const PickEntry* find(const std::string& key) const {  // by "source:slug", or null
    const auto place = places_.find(key);
    return place == places_.end() ? nullptr : &Entries[place->second];
  }
  // The board's entry, which is a new one unless the board is here already.
  PickEntry& add(const jobs::Board& board, std::string_view industry, std::string_view found) {
    const auto [place, fresh] = places_.try_emplace(boardKey(board), Entries.size());
    if (fresh) Entries.push_back({board, std::string(industry), std::string(found)});
    return Entries[place->second];
  }

 private:
  std::unordered_map<std::string, size_t> places_;
};

class BoardPicks {
 public:
  BoardPicks(const Common& common, TaskClient& tasks, LearnedBoards& learned, TitleBook& titles)
      : common_(common), tasks_(tasks), learned_(learned), titles_(titles) {}

  // Asks the service when its last answer is a day old or was for another profile. Whatever fails, the last answer
  // stays.
  void refreshPicks(const Context& context);
  PickSet pickOf(const profile::Profile& profile, const store::Settings& settings);  // from the last answer

 private:
  struct Request;
  Request requestFor(const profile::Profile& profile, const store::Settings& settings) const;
  std::shared_ptr<const store::PicksCache> lastPicks();  // null when there are none

  const Common& common_;
  TaskClient& tasks_;
  LearnedBoards& learned_;
  TitleBook& titles_;
  Turn asking_;
  std::mutex mutex_;
  bool loaded_ = false;
  std::shared_ptr<const store::PicksCache> cache_;
  std::string failed_;  // the fingerprint of a request that failed, not to be sent again before
  Time retryAt_;
};

}  // namespace quillon::pipeline
