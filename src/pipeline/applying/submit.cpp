// One submit: an application is sent exactly as it was reviewed, once.
#include <mutex>

#include "base/files.h"
#include "base/text.h"
#include "pipeline/applying/attempts_internal.h"
#include "pipeline/applying/page_texts_internal.h"
#include "pipeline/queue/jobs_internal.h"
#include "pipeline/queue/review_internal.h"
#include "pipeline/queue/tailoring_internal.h"
#include "store/store.h"

namespace quillon::pipeline {
namespace {

constexpr std::string_view needsDryRun =
    "submit needs a successful dry run of this job (of its current tailoring, in the last 7 days) — run a dry run and "
    "review it first";

Result<void> pinMismatch(std::string_view verb, const adapters::Identity& reviewed, const adapters::Identity& actual) {
  if (reviewed == actual) return {};
  if (reviewed.IsZero())
    return fail("{}: the review recorded no adapter, {} {}", ErrReviewedAdapter, verb, actual.String());
  return fail("{}: reviewed {}, {} {}", ErrReviewedAdapter, reviewed.String(), verb, actual.String());
}

}  // namespace

// Its members that the browser's threads touch are guarded by the mutex.
class Attempts::Submit {
 public:
  Submit(Attempts& attempts, const Context& context, const SubmitOptions& options, const store::JobRecord& job)
      : attempts_(attempts),
        parts_(attempts.parts_),
        context_(context),
        options_(options),
        job_(job),
        id_(job.Job.ID) {}

  Submitted run(const profile::Profile& profile) {
    if (const auto ready = prepare(); !ready) return {attempts_.refused(id_, store::ApplySubmit, ready.error().text())};
    SubmitFiles files;
    attempts_.fill(files, job_, tailored_, profile, !options_.Auto);
    files.DryRunAnswers = reviewed_.Fields;
    files.ReviewedAdapter = reviewed_;
    files.BeforeSubmit = [this](const adapters::Identity& adapter) { return beforeClick(adapter); };
    files.ConfirmCheck = confirmation(profile);
    return finish(attempts_.attempt(job_, store::ApplySubmit,
                                    [&] { return parts_.options.Applier->Submit(context_, job_.Job, files); }));
  }

 private:
  // Finds what was reviewed, and takes the job over. An error: nothing has happened.
  Result<void> prepare() {
    const std::string& status = job_.Status;
    if (status == store::StatusApplied || status == store::StatusApplying)
      return fail("already {}; not submitting again", status);
    if (job_.SubmitClickedAt) return fail("{}", MayHaveBeenSent);
    if (status == store::StatusFiltered &&
        (job_.FilteredReason == ExpiredReason || job_.FilteredReason == ClosedReason))
      return fail("set aside: its posting expired or closed — queue it again to send it");
    auto tailored = parts_.store.Tailored(id_);
    if (!tailored || !*tailored || !files::exists((*tailored)->PDFPath)) return fail(ErrNoDocuments);
    tailored_ = **std::move(tailored);
    auto dryRun = parts_.store.LatestDryRun(id_);
    if (!parts_.desk->reviewValid(parts_.now(), job_) || !dryRun || !*dryRun ||
        (options_.Auto && (*dryRun)->ID != options_.DryRunID))
      return fail("{}", needsDryRun);
    reviewed_ = **std::move(dryRun);

    attempts_.opening(job_);
    if (!TRY(parts_.store.SetJobStatusIf(id_, {status}, store::StatusApplying, "")))
      return fail("its status changed meanwhile; not submitting");
    parts_.changed();
    return {};
  }

  ConfirmCheck confirmation(const profile::Profile& profile) {
    return [this, check = confirmCheck(parts_, profile)](const Context& context, std::string_view page,
                                                         std::string_view before, bool addressChanged) {
      auto answer = check(context, page, before, addressChanged);
      std::lock_guard lock(mutex_);
      if (options_.Auto && answer && answer->Verdict == "error") confirmError_ = true;
      return answer;
    };
  }

  // Called just before the final click. Whatever isn't as it was reviewed stops it.
  Result<void> beforeClick(const adapters::Identity& adapter) {
    TRY(context_.check());
    if (auto same = pinMismatch("about to submit with", reviewed_, adapter); !same) {
      std::lock_guard lock(mutex_);
      pinError_ = same.error();
      return same;
    }
    if (options_.BeforeClick) TRY(options_.BeforeClick());

    // This computer may have slept, and another program taken over.
    TRY(attempts_.turn_.stillOurs());
    const store::JobRecord now = TRY(parts_.store.Job(id_));
    if (now.Status != store::StatusApplying || now.SubmitClickedAt)
      return fail("its status changed meanwhile; not submitting");
    if (now.TailoredAt != job_.TailoredAt) return fail("its documents changed since the review: {}", needsDryRun);

    const Time at = parts_.now();
    if (const auto stored = parts_.store.MarkSubmitClickedAs(id_, at, pin(adapter)); !stored)
      return fail("record the submit click: {}", stored.error());
    {
      std::lock_guard lock(mutex_);
      clickStored_ = true;
    }
    parts_.changed();
    return {};
  }
  store::SubmitPin pin(const adapters::Identity& clicking) const { return {reviewed_.ID, clicking, reviewed_, {}}; }

  Submitted finish(Attempted attempted) {
    store::ApplyRun& run = attempted.Run;
    run.ReviewedAdapter = reviewed_;
    std::unique_lock lock(mutex_);  // the browser's threads are done, and what they wrote is seen
    run.Clicked |= clickStored_ || run.Submitted;
    Submitted submitted{.ConfirmError = confirmError_};
    std::optional<Error> pinError = pinError_;
    lock.unlock();

    if (run.Clicked && !clickStored_) storeClick(run);
    if (!run.Clicked) {
      if (!pinError && attempted.Err && IsAdapterPinUnusable(*attempted.Err)) pinError = attempted.Err;
      if (!pinError && !run.IsZero())
        if (const auto same = pinMismatch("ran", reviewed_, run); !same) pinError = same.error();
      if (pinError) {
        submitted.ReviewInvalidated = true;
        submitted.Run = invalidateReview(std::move(run), *pinError);
        return submitted;
      }
    }

    Ending ending{.Applied = run.Submitted && !attempted.Err, .Auto = options_.Auto};
    if (context_.ended() && !ending.Applied) {
      run.Error = "cancelled";
      if (!run.Clicked) {
        attempts_.restore(job_);
        ending.Ran = false;
      }
    }
    const bool closed = ending.Ran && isClosed(attempted);
    submitted.Run = attempts_.finishRun(job_, std::move(run), ending);
    attempts_.late_.retry();
    if (closed) attempts_.setAsideClosed(id_);
    return submitted;
  }

  // For an applier that clicked without having asked.
  void storeClick(store::ApplyRun& run) {
    const auto stored =
        attempts_.late_.write([this_ = &parts_, id = id_, at = parts_.now(), pin = pin(run)]() -> Result<void> {
          const store::JobRecord job = TRY(this_->store.Job(id));
          const bool open = job.Status == store::StatusApplying || job.Status == store::StatusFailed;
          return open ? this_->store.MarkSubmitClickedAs(id, at, pin) : Result<void>();
        });
    if (!stored) appendError(run, fmt::format("record the submit click: {}", stored.error()));
  }

  store::ApplyRun invalidateReview(store::ApplyRun run, const Error& why) {
    attempts_.restore(job_);
    const std::string reason = fmt::format("the site's form adapter changed since this was reviewed: {}", why);
    run.Error = fmt::format("{} ({})", needsDryRun, reason);
    if (const auto marked = parts_.store.InvalidateDryRuns(id_, reviewed_.ID, reason, parts_.now()); !marked)
      appendError(run, marked.error().text());
    return attempts_.finishRun(job_, std::move(run), {.Ran = false, .Auto = options_.Auto});
  }

  Attempts& attempts_;
  Parts& parts_;
  const Context& context_;
  const SubmitOptions& options_;
  const store::JobRecord& job_;  // as it was before
  const std::string& id_;
  store::Tailored tailored_;
  store::ApplyRun reviewed_;  // the dry run

  std::mutex mutex_;
  bool clickStored_ = false, confirmError_ = false;
  std::optional<Error> pinError_;
};

Submitted Attempts::applyOne(const Context& context, std::string_view id, const SubmitOptions& options,
                             const profile::Profile& profile) {
  const auto job = startable(id);
  if (!job) return {refused(id, store::ApplySubmit, job.error().text())};
  return Submit(*this, context, options, *job).run(profile);
}

}  // namespace quillon::pipeline
