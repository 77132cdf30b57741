#pragma once
// Puts jobs into the review queue for the user, and has their documents prepared.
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
  // Called when he is about to send the documents himself: they are made again in the background if they contain
  // something that his profile no longer says.
  void renewDocuments(std::string_view id);
  bool preparingForReview(std::string_view id) const;

 private:
  class Preparation;
  // The job; or the reason why it can't be queued.
  Result<store::JobRecord> queueable(std::string_view id, bool force) const;
  Result<void> queueForReview(const Context& context, std::string_view id, bool force);
  void prepareDocuments(const Context& context, const profile::Profile& profile, const store::JobRecord& job) const;

  const Common& common_;
  Background& background_;
  Scoring& scoring_;
  Tailoring& tailoring_;
  Waker& waker_;
  Wishes& wishes_;
  mutable std::mutex mutex_;  // held while a decision is made and the status is changed
  std::set<std::string, std::less<>> pending_;
};

}  // namespace quillon::pipeline
