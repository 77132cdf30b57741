#pragma once
// The user puts a job into the review queue; its documents are prepared meanwhile.
#include <mutex>
#include <set>

#include "pipeline/parts_internal.h"
#include "store/document_records.h"

namespace quillon::pipeline {

inline constexpr std::string_view MayHaveBeenSent =
    "may have been sent already — check your email/ATS, then use Force requeue to allow submitting it again";

class ReviewQueue {
 public:
  explicit ReviewQueue(Parts& parts) : parts_(parts) {}

  Result<void> QueueForReview(const Context& context, std::string_view id) {
    return queueForReview(context, id, false);
  }
  Result<void> ForceRequeueForReview(const Context& context, std::string_view id) {
    return queueForReview(context, id, true);
  }
  // `choice` is "tailor" or "default".
  Result<store::Tailored> PrepareResume(const Context& context, std::string_view id, std::string_view choice);
  bool preparingForReview(std::string_view id) const;

 private:
  class Preparation;
  // The job, or why it can't be queued.
  Result<store::JobRecord> queueable(std::string_view id, bool force) const;
  Result<void> queueForReview(const Context& context, std::string_view id, bool force);
  void prepareDocuments(const Context& context, const profile::Profile& profile, const store::JobRecord& job) const;

  Parts& parts_;
  mutable std::mutex mutex_;  // over the decision and the status moves
  std::set<std::string, std::less<>> pending_;
};

}  // namespace quillon::pipeline
