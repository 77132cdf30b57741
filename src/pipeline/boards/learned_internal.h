#pragma once
// Company boards that the program has discovered through postings.
#include <memory>
#include <mutex>

#include "base/task.h"
#include "pipeline/common_internal.h"

namespace quillon::pipeline {

class Background;
class TitleBook;

// The list that the service gets when it picks boards: at most a thousand, the one seen last comes first.
struct LearnedList {
  std::vector<tasks::PickLearned> Boards;
  std::string Digest;  // of the whole list
};

class LearnedBoards {
 public:
  LearnedBoards(const Common& common, TaskClient& tasks, Background& background, TitleBook& titles)
      : common_(common), tasks_(tasks), background_(background), titles_(titles) {}

  Result<void> learnFrom(const std::vector<jobs::Job>& jobs);
  std::shared_ptr<const LearnedList> learnedForPicks();  // never null
  // Tells the service in the background about boards that it doesn't know yet. Ends with the context.
  void startSyncLearned(const Context& context);

 private:
  void reportLearned(const Context& context) const;

  const Common& common_;
  TaskClient& tasks_;
  Background& background_;
  TitleBook& titles_;
  Turn reporting_;
  std::mutex mutex_;
  std::shared_ptr<const LearnedList> list_;  // null when it must be made again, because new boards were added
  uint64_t learned_ = 0;                     // how often boards were added
};

}  // namespace quillon::pipeline
