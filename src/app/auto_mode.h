#pragma once
// What automatic mode needs from the rest of the program: news of the account, and notifications on the desktop.
#include "app/core.h"

namespace quillon::app {

class AutoMode {
 public:
  explicit AutoMode(Core& core) : core_(core) {}
  // All of these log their failures, and do nothing while there is no pipeline or no window.
  void PauseSignedOut();  // before a sign-out
  void CheckAccount();    // after a sign-in
  void Notify(const std::string& title, const std::string& body);

 private:
  Core& core_;
};

}  // namespace quillon::app
