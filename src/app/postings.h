#pragma once
// Opens a job's posting in the user's own browser.
#include "app/core.h"

namespace quillon::app {

// The address with those characters of its path, query and fragment escaped that a desktop's way to the browser may
// trip over.
std::string BrowserSafe(std::string_view address);

class Postings {
 public:
  explicit Postings(Core& core) : core_(core) {}
  Result<void> OpenJobPosting(std::string job);

 private:
  Core& core_;
};

}  // namespace quillon::app
