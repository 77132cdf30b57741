#include "pipeline/automatic/auto_loop_internal.h"
#include "pipeline/background_internal.h"
#include "pipeline/judging/scoring_internal.h"
#include "pipeline/queue/review_internal.h"
#include "pipeline/queue/tailoring_internal.h"
#include "pipeline/queue/wishes_internal.h"
#include "store/store.h"

namespace quillon::pipeline {

// Holds a job as being prepared. Made under the lock, it tells the page nothing of its begin, but all of its end.
class ReviewQueue::Preparation {
 public:
  Preparation(ReviewQueue& queue, std::string_view id, bool active)
      : queue_(queue), id_(id), mark_(queue.parts_.tailoring->markQuietly(id, active)) {
    queue_.pending_.insert(id_);
  }
  ~Preparation() {
    {
      std::lock_guard lock(queue_.mutex_);
      queue_.pending_.erase(id_);
    }
    mark_.release();
    queue_.parts_.autoLoop->KickAuto();
  }
  Preparation(const Preparation&) = delete;
  Preparation& operator=(const Preparation&) = delete;

 private:
  ReviewQueue& queue_;
  const std::string id_;
  Tailoring::Mark mark_;
};

bool ReviewQueue::preparingForReview(std::string_view id) const {
  std::lock_guard lock(mutex_);
  return pending_.contains(id);
}

Result<store::JobRecord> ReviewQueue::queueable(std::string_view id, bool force) const {
  store::JobRecord job = TRY(parts_.store.Job(id));
  if (job.Status == store::StatusApplied || job.Status == store::StatusApplying)
    return fail("pipeline: job {} is already {}", id, job.Status);
  if (job.SubmitClickedAt && !force) return fail("pipeline: job {} {}", id, MayHaveBeenSent);
  return job;
}

Result<void> ReviewQueue::queueForReview(const Context& context, std::string_view id, bool force) {
  const auto profile = parts_.profile(context);  // before the lock: it may take a moment
  store::JobRecord job;
  std::shared_ptr<Preparation> preparation;
  {
    std::lock_guard lock(mutex_);
    job = TRY(queueable(id, force));
    const bool preparing = pending_.contains(id);
    if (!preparing) {
      if (!profile) return fail(profile.error());
      TRY(context.check());
    }
    TRY(parts_.moveStatus(job, store::StatusQueued, ""));
    if (!preparing) {
      if (job.SubmitClickedAt) TRY(parts_.store.ClearSubmitClicked(id));
      preparation = std::make_shared<Preparation>(*this, id, false);
    }
  }
  if (profile) parts_.wishes->wantAllTheSame(job, *profile);
  parts_.changed();
  if (!preparation) return {};
  // Refused only when the program quits: the job stays queued, and the next attempt prepares its documents.
  (void)parts_.background->run([this, profile = *profile, job = std::move(job),
                                preparation = std::move(preparation)](const Context& life) mutable {
    const auto held = std::move(preparation);
    prepareDocuments(life, profile, job);
  });
  return {};
}

void ReviewQueue::prepareDocuments(const Context& context, const profile::Profile& profile,
                                   const store::JobRecord& job) const {
  const auto tailored = parts_.tailoring->ensureTailored(context.withTimeout(10min), profile, job);
  if (tailored)
    (void)parts_.scoring->fetchReasonsLater(job);
  else if (!givenUp(context, tailored.error()))
    (void)parts_.store.SetJobStatusIf(job.Job.ID, {store::StatusQueued}, store::StatusTailorFailed,
                                      tailored.error().text());
}

Result<store::Tailored> ReviewQueue::PrepareResume(const Context& context, std::string_view id,
                                                   std::string_view choice) {
  if (choice != "tailor" && choice != "default") return fail("pipeline: invalid resume choice");
  store::JobRecord job;
  std::optional<Preparation> preparation;
  {
    std::lock_guard lock(mutex_);
    job = TRY(parts_.store.Job(id));
    if (job.Status == store::StatusApplying || job.Status == store::StatusApplied || job.SubmitClickedAt)
      return fail("pipeline: cannot replace a resume for an application already sent or being sent");
    if (pending_.contains(id) || !parts_.tailoring->tailorActivity(id).empty())
      return fail("pipeline: resume preparation is already in progress");
    preparation.emplace(*this, id, true);
  }
  parts_.changed();
  const profile::Profile profile = TRY(parts_.profile(context));
  return choice == "tailor" ? parts_.tailoring->tailor(context, profile, job)
                            : parts_.tailoring->useDefaultResume(context, profile, job);
}

}  // namespace quillon::pipeline
