#include "pipeline/automatic/waker_internal.h"
#include "pipeline/background_internal.h"
#include "pipeline/judging/scoring_internal.h"
#include "pipeline/queue/review_internal.h"
#include "pipeline/queue/tailoring_internal.h"
#include "pipeline/queue/wishes_internal.h"
#include "store/store.h"

namespace quillon::pipeline {
namespace {

// Whether queueing changes the job's status to "tailored". Jobs in other statuses have their documents already.
bool becomesTailored(std::string_view status) {
  static constexpr std::string_view statuses[] = {store::StatusNew,     store::StatusScored,
                                                  store::StatusSkipped, store::StatusFiltered,
                                                  store::StatusFailed,  store::StatusTailorFailed};
  return std::ranges::find(statuses, status) != std::end(statuses);
}

}  // namespace

// Marks a job as being prepared. It is created with the lock held, so it doesn't tell the page when it begins, but it
// does when it ends.
class ReviewQueue::Preparation {
 public:
  Preparation(ReviewQueue& queue, std::string_view id, bool active)
      : queue_(queue), id_(id), mark_(queue.tailoring_.markQuietly(id, active)) {
    queue_.pending_.insert(id_);
  }
  ~Preparation() {
    {
      std::lock_guard lock(queue_.mutex_);
      queue_.pending_.erase(id_);
    }
    mark_.release();
    queue_.waker_.kick();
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
  store::JobRecord job = TRY(common_.store.Job(id));
  if (job.Status == store::StatusApplied || job.Status == store::StatusApplying)
    return fail("pipeline: job {} is already {}", id, job.Status);
  if (job.SubmitClickedAt && !force) return fail("pipeline: job {} {}", id, MayHaveBeenSent);
  return job;
}

Result<void> ReviewQueue::queueForReview(const Context& context, std::string_view id, bool force) {
  const auto profile = common_.profile(context);  // before the lock, because it may take a moment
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
    auto moved = common_.moveStatus(job, store::StatusQueued, "");
    if (!moved && job.Status == store::StatusNew) {  // the rules have just moved the job; the user's choice counts more
      job = TRY(queueable(id, force));
      moved = common_.moveStatus(job, store::StatusQueued, "");
    }
    TRY(moved);
    if (!preparing) {
      if (job.SubmitClickedAt) TRY(common_.store.ClearSubmitClicked(id));
      preparation = std::make_shared<Preparation>(*this, id, false);
    }
  }
  if (profile) wishes_.wantAllTheSame(job, *profile);
  common_.changed();
  if (!preparation) return {};
  // This only fails when the program is quitting. Then the job stays queued, and the next attempt makes its documents.
  (void)background_.run([this, profile = *profile, job = std::move(job),
                         preparation = std::move(preparation)](const Context& life) mutable {
    const auto held = std::move(preparation);
    prepareDocuments(life, profile, job);
  });
  return {};
}

void ReviewQueue::prepareDocuments(const Context& context, const profile::Profile& profile,
                                   const store::JobRecord& job) const {
  const auto tailored = tailoring_.ensureTailored(context.withTimeout(10min), profile, job);
  if (tailored)
    (void)scoring_.fetchReasonsLater(job);
  else if (!givenUp(context, tailored.error()))
    (void)common_.store.SetJobStatusIf(job.Job.ID, {store::StatusQueued}, store::StatusTailorFailed,
                                       tailored.error().text());
}

void ReviewQueue::renewDocuments(std::string_view id) {
  (void)background_.run([this, id = std::string(id)](const Context& life) {
    const auto profile = common_.profile(life);
    const auto job = common_.store.Job(id);
    const auto tailored = common_.store.Tailored(id);
    if (!profile || !job || !tailored || !*tailored || !tailoring_.outdated(*profile, **tailored)) return;
    if (job->Status == store::StatusApplying || job->Status == store::StatusApplied || job->SubmitClickedAt) return;
    const Tailoring::Mark mark = tailoring_.trackTailoring(id, true);
    // if this fails, the documents stay and are marked as outdated
    (void)tailoring_.ensureTailored(life.withTimeout(10min), *profile, *job);
  });
}

Result<store::Tailored> ReviewQueue::PrepareResume(const Context& context, std::string_view id,
                                                   std::string_view choice) {
  if (choice != "tailor" && choice != "default") return fail("pipeline: invalid resume choice");
  store::JobRecord job;
  std::optional<Preparation> preparation;
  {
    std::lock_guard lock(mutex_);
    job = TRY(common_.store.Job(id));
    if (job.Status == store::StatusApplying || job.Status == store::StatusApplied || job.SubmitClickedAt)
      return fail("pipeline: cannot replace a resume for an application already sent or being sent");
    if (pending_.contains(id) || !tailoring_.tailorActivity(id).empty())
      return fail("pipeline: resume preparation is already in progress");
    preparation.emplace(*this, id, true);
  }
  common_.changed();
  const profile::Profile profile = TRY(common_.profile(context));
  return choice == "tailor" ? tailoring_.tailor(context, profile, job)
                            : tailoring_.useDefaultResume(context, profile, job);
}

Result<store::Tailored> ReviewQueue::TailorJob(const Context& context, std::string_view id) {
  if (preparingForReview(id)) return fail("pipeline: resume preparation is already in progress");
  const store::JobRecord job = TRY(common_.store.Job(id));
  if (job.Status == store::StatusApplying)
    return fail("pipeline: job {} is being applied to; not tailoring it now", id);
  const profile::Profile profile = TRY(common_.profile(context));

  const auto tailored = tailoring_.tailor(context, profile, job);
  if (!tailored) {
    const Error& error = tailored.error();
    // An error only counts against the job if somebody was still waiting for its documents.
    const bool failed = error.as<RenderError>() && !givenUp(context, error) && !background_.stopping();
    if (failed && becomesTailored(job.Status)) {
      (void)common_.store.SetJobStatusIf(id, {job.Status}, store::StatusTailorFailed, error.text());
      common_.changed();
    }
    return tailored;
  }
  Result<void> moved;
  if (becomesTailored(job.Status)) moved = common_.moveStatus(job, store::StatusTailored, "");
  // A run that has scored the job meanwhile leaves out jobs with documents, so the job must be moved on here.
  if (!moved) TRY(common_.store.SetJobStatusIf(id, {store::StatusScored}, store::StatusTailored, ""));
  common_.changed();
  // Another caller that has waited for the same documents, such as a run, may have moved the job on already.
  if (!moved && becomesTailored(TRY(common_.store.Job(id)).Status)) return fail(moved.error());
  return tailored;
}

}  // namespace quillon::pipeline
