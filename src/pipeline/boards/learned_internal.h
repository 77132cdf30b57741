#pragma once
// Company boards that the program found behind the postings it saw.
#include <memory>
#include <mutex>

#include "base/task.h"
#include "pipeline/parts_internal.h"

namespace quillon::pipeline {

// As the service is told of them when it picks boards: at most a thousand, seen last first.
struct LearnedList {
  std::vector<tasks::PickLearned> Boards;
  std::string Digest;  // of all of it
};

class LearnedBoards {
 public:
  explicit LearnedBoards(Parts& parts) : parts_(parts) {}

  Result<void> learnFrom(const std::vector<jobs::Job>& jobs);
  std::shared_ptr<const LearnedList> learnedForPicks();  // never null
  // Tells the service of boards it wasn't told of, in the background; ends with the context too.
  void startSyncLearned(const Context& context);

 private:
  void reportLearned(const Context& context) const;

  Parts& parts_;
  Turn reporting_;
  std::mutex mutex_;
  std::shared_ptr<const LearnedList> list_;  // null after boards were learned
  uint64_t learned_ = 0;                     // how often that happened
};

}  // namespace quillon::pipeline
