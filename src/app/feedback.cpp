/*
 * Completes a report with the program's version and system, validates it and sends it with the
 * account's context.
 */
#include "app/feedback.h"

#include "app/build.h"

namespace quillon::app {

Result<tasks::FeedbackReceipt> Feedback::SendFeedback(tasks::FeedbackRequest report) {
  // Replaces whatever the page sent here.
  report.Version = Version();
  report.OS = "linux";
  TRY(report.Validate());
  const auto client = TRY(service_.Client());
  return core_.Account(
      [&](const Context& context, auth::AccountState&) { return client->SendFeedback(context, report); });
}

}  // namespace quillon::app
