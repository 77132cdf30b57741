#pragma once
// The boards that the Quillon service picks for the candidate. It is asked once for each version of his profile.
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
  bool Picked = false;  // false for boards that the program has found itself and the service hasn't picked
};
// All picks, in the form that the settings and the runs need.
struct PickSet {
  std::vector<PickEntry> Entries;  // without repeats
  std::vector<std::string> Queries, Families;
  pipeline::Companions Companions;
  store::BoardPicks Summary;  // for the settings

  const PickEntry* find(const std::string& key) const {  // `key` is "source:slug"; null if the board isn't there
    const auto place = places_.find(key);
    return place == places_.end() ? nullptr : &Entries[place->second];
  }
  // The board's entry; a new one is added if there is none.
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

  // Asks the service if its last answer is a day old or was given for another profile. If that fails, the last answer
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
  std::string failed_;  // the fingerprint of a request that has failed, which isn't repeated before `retryAt_`
  Time retryAt_;
};

}  // namespace quillon::pipeline
