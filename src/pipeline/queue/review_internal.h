#pragma once
// The user puts a job into the review queue; its documents are prepared meanwhile.
#include <mutex>
#include <set>

#include "pipeline/common_internal.h"
#include "store/document_records.h"

namespace quillon::pipeline {

class Background;
class Scoring;
class Tailoring;
class Waker;
class Wishes;

inline constexpr std::string_view MayHaveBeenSent =
    "may have been sent already — check your email/ATS, then use Force requeue to allow submitting it again";

class ReviewQueue {
 public:
  ReviewQueue(const Common& common, Background& background, Scoring& scoring, Tailoring& tailoring, Waker& waker,
              Wishes& wishes)
      : common_(common),
        background_(background),
        scoring_(scoring),
        tailoring_(tailoring),
        waker_(waker),
        wishes_(wishes) {}

  Result<void> QueueForReview(const Context& context, std::string_view id) {
    return queueForReview(context, id, false);
  }
  Result<void> ForceRequeueForReview(const Context& context, std::string_view id) {
    return queueForReview(context, id, true);
  }
  Result<store::Tailored> TailorJob(const Context& context, std::string_view id);
  // `choice` is "tailor" or "default".
  Result<store::Tailored> PrepareResume(const Context& context, std::string_view id, std::string_view choice);
  // He is about to send them himself: documents that tell something that he doesn't any more are made anew meanwhile.
  void renewDocuments(std::string_view id);
  bool preparingForReview(std::string_view id) const;

 private:
  class Preparation;
  // The job, or why it can't be queued.
  Result<store::JobRecord> queueable(std::string_view id, bool force) const;
  Result<void> queueForReview(const Context& context, std::string_view id, bool force);
  void prepareDocuments(const Context& context, const profile::Profile& profile, const store::JobRecord& job) const;

  const Common& common_;
  Background& background_;
  Scoring& scoring_;
  Tailoring& tailoring_;
  Waker& waker_;
  Wishes& wishes_;
  mutable std::mutex mutex_;  // over the decision and the status moves
  std::set<std::string, std::less<>> pending_;
};

}  // namespace quillon::pipeline
