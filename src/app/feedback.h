#pragma once
#include "app/service_hooks.h"
#include "tasks/feedback.h"

namespace quillon::app {

// What the user writes to the makers of the program.
class Feedback {
 public:
  Feedback(Core& core, ServiceHooks& service) : core_(core), service_(service) {}
  Result<tasks::FeedbackReceipt> SendFeedback(tasks::FeedbackRequest report);

 private:
  Core& core_;
  ServiceHooks& service_;
};

}  // namespace quillon::app
