#pragma once
// The interviews that an application leads to.
#include "app/core.h"
#include "store/application_records.h"

namespace quillon::app {

class Interviews {
 public:
  explicit Interviews(Core& core) : core_(core) {}
  Result<std::vector<store::Interview>> ListInterviews();
  Result<std::vector<store::Interview>>
  UpcomingInterviews();  // the next ten, and those that began less than two hours ago
  // Stores a new interview (ID 0) or changes one. The first one moves its application on to "interview".
  Result<store::Interview> SaveInterview(store::Interview interview);
  Result<void> DeleteInterview(int64_t id);

 private:
  Core& core_;
};

}  // namespace quillon::app
