#pragma once
// Company boards that the program found behind the postings it saw.
#include <memory>
#include <mutex>

#include "base/task.h"
#include "pipeline/common_internal.h"

namespace quillon::pipeline {

class Background;
class TitleBook;

// As the service is told of them when it picks boards: at most a thousand, seen last first.
struct LearnedList {
  std::vector<tasks::PickLearned> Boards;
  std::string Digest;  // of all of it
};

class LearnedBoards {
 public:
  LearnedBoards(const Common& common, TaskClient& tasks, Background& background, TitleBook& titles)
      : common_(common), tasks_(tasks), background_(background), titles_(titles) {}

  Result<void> learnFrom(const std::vector<jobs::Job>& jobs);
  std::shared_ptr<const LearnedList> learnedForPicks();  // never null
  // Tells the service of boards it wasn't told of, in the background; ends with the context too.
  void startSyncLearned(const Context& context);

 private:
  void reportLearned(const Context& context) const;

  const Common& common_;
  TaskClient& tasks_;
  Background& background_;
  TitleBook& titles_;
  Turn reporting_;
  std::mutex mutex_;
  std::shared_ptr<const LearnedList> list_;  // null after boards were learned
  uint64_t learned_ = 0;                     // how often that happened
};

}  // namespace quillon::pipeline
