// A submit: sends an application exactly as it was reviewed, and only once.
#include <mutex>

#include "adapters/outcomes.h"
#include "answers/inbox.h"
#include "answers/intents.h"
#include "base/files.h"
#include "base/pattern.h"
#include "base/text.h"
#include "i18n/i18n.h"
#include "pipeline/applying/attempts_internal.h"
#include "pipeline/applying/dry_runs_internal.h"
#include "pipeline/applying/fillable_forms_internal.h"
#include "pipeline/applying/form_answers_internal.h"
#include "pipeline/applying/page_texts_internal.h"
#include "pipeline/queue/review_internal.h"
#include "pipeline/queue/tailoring_internal.h"
#include "store/store.h"

namespace quillon::pipeline {
namespace {

const Error errNeedsDryRun = adapters::EndsAs(
    adapters::Kind("no_dry_run"),
    "submit needs a successful dry run of this job (of its current tailoring, in the last 7 days) — run a dry run and "
    "review it first");

const Error errOutdated = adapters::EndsAs(
    adapters::Kind("outdated"),
    "your profile changed since its documents and answers were written — run a dry run, which writes them anew, and "
    "review it first");

Result<void> pinMismatch(std::string_view verb, const adapters::Identity& reviewed, const adapters::Identity& actual) {
  if (reviewed == actual) return {};
  if (reviewed.IsZero())
    return fail("{}: the review recorded no adapter, {} {}", ErrReviewedAdapter, verb, actual.String());
  return fail("{}: reviewed {}, {} {}", ErrReviewedAdapter, reviewed.String(), verb, actual.String());
}

// Whether a form would be filled in in the same way for both profiles.
bool sameApplicant(profile::Profile a, profile::Profile b) {
  a.Automation = b.Automation = {};
  return a == b;
}

}  // namespace

// The mutex protects the members that other threads use.
class Attempts::Submit {
 public:
  Submit(Attempts& attempts, const Context& batch, const SubmitOptions& options, const store::JobRecord& job,
         const profile::Profile& profile)
      : attempts_(attempts),
        common_(attempts.common_),
        batch_(batch),
        context_(batch.child()),
        options_(options),
        job_(job),
        profile_(profile),
        id_(job.Job.ID) {
    std::lock_guard lock(attempts_.sendingMutex_);
    attempts_.sending_ = this;
  }
  ~Submit() {
    std::lock_guard lock(attempts_.sendingMutex_);
    attempts_.sending_ = nullptr;
  }

  // If `again` is true and the profile changes meanwhile, the submit isn't a failure yet: see outdated().
  Submitted run(bool again) {
    if (const auto ready = prepare(); !ready) return {attempts_.refused(id_, store::ApplySubmit, ready.error())};
    SubmitOrder order;
    attempts_.fill(order, job_, tailored_, profile_, !options_.Auto);
    order.DryRunAnswers = reviewedAnswers();
    order.ReviewedAdapter = reviewed_;
    order.BeforeSubmit = [this](const adapters::Identity& adapter) { return beforeClick(adapter); };
    order.SentNothing = [this] { return takeClickBack(); };
    order.ConfirmCheck = confirmation();
    return finish(
        attempts_.attempt(job_, store::ApplySubmit, [&] { return attempts_.applier_->Submit(context_, order); }),
        again);
  }
  // after run(): the form was filled in for an older profile, so it must be filled in again
  bool outdated() const { return outdated_; }

  Result<bool> discard(std::string_view id, std::string_view reason) {
    std::lock_guard lock(mutex_);
    if (id != id_ || clickStored_) return false;
    if (!TRY(common_.store.SetJobStatusIf(id, {store::StatusApplying}, store::StatusSkipped, reason))) return false;
    takenBack_ = true;
    context_.cancel();
    return true;
  }

 private:
  // Finds the reviewed dry run, and marks the job as "applying". After an error nothing has happened.
  Result<void> prepare() {
    const std::string& status = job_.Status;
    if (status == store::StatusApplied || status == store::StatusApplying)
      return fail("already {}; not submitting again", status);
    if (job_.SubmitClickedAt)
      return fail(adapters::EndsAs(adapters::Kind("sent_before"), std::string(MayHaveBeenSent)));
    if (status == store::StatusFiltered &&
        (job_.FilteredReason == ExpiredReason || job_.FilteredReason == ClosedReason))
      return fail("set aside: its posting expired or closed — queue it again to send it");
    auto tailored = common_.store.Tailored(id_);
    if (!tailored || !*tailored || !files::exists((*tailored)->PDFPath)) return fail(ErrNoDocuments);
    tailored_ = **std::move(tailored);
    auto dryRun = common_.store.LatestDryRun(id_);
    if (dryRun && *dryRun) reviewed_ = **dryRun;
    if (outdates(profile_)) return fail(errOutdated);
    if (!attempts_.forms_.reviewValid(common_.now(), job_) || !dryRun || !*dryRun) return fail(errNeedsDryRun);
    if (options_.Auto) {
      // Nobody has checked this dry run. So what the service has answered in it must be true of the present profile.
      const auto clean = attempts_.recentCleanDryRun(profile_, job_);
      if (!clean || clean->ID != options_.DryRunID) return fail(errNeedsDryRun);
    }

    attempts_.opening(job_);
    if (!TRY(common_.store.SetJobStatusIf(id_, {status}, store::StatusApplying, "")))
      return fail("its status changed meanwhile; not submitting");
    common_.changed();
    return {};
  }

  // Whether the documents, or the service's answers in the dry run, contain something that he no longer says.
  bool outdates(const profile::Profile& profile) const {
    const ToldNow now(attempts_.brain_, profile);
    return now.outdates(tailored_) || (answeredByService(reviewed_) && attempts_.formAnswers_.outdated(id_, now));
  }

  // Whether his own answer can be entered into a field that the service had answered. "In spring" can't be entered as a
  // date, and may fit none of the options. That is why the service was asked.
  static bool fitsField(const store::FieldResult& field, const answers::FieldAnswer& own) {
    static const Pattern date(R"(^\s*(?:\d{4}-\d\d(?:-\d\d)?|\d{1,4}[/.-]\d{1,2}[/.-]\d{1,4})\s*$)");
    if (field.FieldType == "checkbox" && field.Options.size() > 1) return !text::isBlank(own.Value);
    return field.Intent == answers::IntentNoticePeriod || !date.matches(field.Value) || date.matches(own.Value);
  }

  // The reviewed answers. If he has answered a question himself since, that replaces the service's answer.
  std::vector<store::FieldResult> reviewedAnswers() const {
    const auto now = answers::AnswersNow(reviewed_.Fields, profile_, job_.Job);
    std::vector<store::FieldResult> fields;
    for (size_t i = 0; i < reviewed_.Fields.size(); ++i) {
      const store::FieldResult& field = reviewed_.Fields[i];
      const bool settled = field.Source == "llm" && field.Err.empty();
      fields.push_back(field);
      if (settled && now[i].Answered && fitsField(field, now[i])) fields.back().Source = "answer_bank";
    }
    if (options_.Auto) return fields;
    auto stopped = common_.store.StoppedSubmitFields({id_});
    if (stopped) AddShown(fields, std::move((*stopped)[id_]));
    return fields;
  }

  ConfirmCheck confirmation() {
    return [this, check = confirmCheck(common_, attempts_.tasks_, profile_)](
               const Context& context, std::string_view page, std::string_view before, bool addressChanged) {
      auto answer = check(context, page, before, addressChanged);
      std::lock_guard lock(mutex_);
      if (options_.Auto && answer && answer->Verdict == "error") confirmError_ = true;
      return answer;
    };
  }

  // Called just before the final click. Fails if anything differs from what was reviewed.
  Result<void> beforeClick(const adapters::Identity& adapter) {
    TRY(context_.check());
    if (auto same = pinMismatch("about to submit with", reviewed_, adapter); !same) {
      std::lock_guard lock(mutex_);
      pinError_ = same.error();
      return same;
    }
    if (const profile::Profile profile = TRY(common_.profile(context_));
        !sameApplicant(profile, profile_) || outdates(profile)) {
      std::lock_guard lock(mutex_);
      takenBack_ = outdated_ = true;
      return fail(ErrTakenBack);
    }
    if (options_.BeforeClick)
      if (auto wanted = options_.BeforeClick(); !wanted) {
        std::lock_guard lock(mutex_);
        takenBack_ |= wanted.error().is(ErrTakenBack);
        return wanted;
      }

    // The computer may have been asleep, so that another program has taken over.
    TRY(attempts_.turn_.stillOurs());
    const store::JobRecord now = TRY(common_.store.Job(id_));
    if (now.Status != store::StatusApplying || now.SubmitClickedAt)
      return fail("its status changed meanwhile; not submitting");
    if (now.TailoredAt != job_.TailoredAt) return fail("its documents changed since the review: {}", errNeedsDryRun);

    {
      std::lock_guard lock(mutex_);  // from here on the job can't be discarded any more
      if (takenBack_) return fail(ErrTakenBack);
      if (const auto stored = common_.store.MarkSubmitClickedAs(id_, common_.now(), pin(adapter)); !stored)
        return fail("record the submit click: {}", stored.error());
      clickStored_ = true;
    }
    common_.changed();
    return {};
  }
  Result<void> takeClickBack() {
    std::lock_guard lock(mutex_);
    TRY(common_.store.ClearSubmitClicked(id_));
    clickStored_ = false;
    return {};
  }
  store::SubmitPin pin(const adapters::Identity& clicking) const { return {reviewed_.ID, clicking, reviewed_, {}}; }

  Submitted finish(Attempted attempted, bool again) {
    store::ApplyRun& run = attempted.Run;
    run.ReviewedAdapter = reviewed_;
    std::unique_lock lock(mutex_);  // the browser's threads have ended, and their changes are visible here
    // The click has sent nothing: the guard has seen that, or the site waits for a code.
    if (clickStored_ && !run.Clicked && attempted.Err && adapters::SurelyNotSent(*attempted.Err))
      clickStored_ = !common_.store.ClearSubmitClicked(id_);
    // Some sites keep an application although they complain about it. So the click stays stored until he has read what
    // the site said.
    const bool refused = clickStored_ && !run.Clicked && attempted.Err && attempted.Err->is(adapters::ErrRefused);
    const bool answered = refused || (attempted.Err && attempted.Err->is(adapters::ErrLeftToFinish));
    run.Clicked |= (clickStored_ && !refused) || run.Submitted;
    Submitted submitted{.ConfirmError = confirmError_, .TakenBack = takenBack_ && !run.Clicked};
    submitted.Captcha = attempted.Err &&
                        (attempted.Err->is(adapters::ErrCaptchaWall) || attempted.Err->is(adapters::ErrCaptchaToSolve));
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
    if ((batch_.ended() || submitted.TakenBack) && !ending.Applied && !answered) {
      run.Fail(run.Clicked ? ErrStopped : adapters::ErrNotSent);
      if (!run.Clicked) {
        attempts_.restore(job_);
        ending.Ran = false;
      }
    }
    if (outdated_ && !batch_.ended()) {
      ending.Quiet = again;
      if (!again)
        run.Fail(Error(i18n::T("your profile kept changing while the form was being filled in: nothing was sent",
                               "seu perfil continuou mudando enquanto o formulário era preenchido: nada foi enviado")));
    }
    const bool closed = ending.Ran && isClosed(attempted);
    submitted.Run = attempts_.finishRun(job_, std::move(run), ending);
    attempts_.late_.retry();
    if (closed) attempts_.setAsideClosed(id_);
    return submitted;
  }

  // For an applier that has clicked without asking first.
  void storeClick(store::ApplyRun& run) {
    const auto stored =
        attempts_.late_.write([store = &common_.store, id = id_, at = common_.now(), pin = pin(run)]() -> Result<void> {
          const store::JobRecord job = TRY(store->Job(id));
          const bool open = job.Status == store::StatusApplying || job.Status == store::StatusFailed;
          return open ? store->MarkSubmitClickedAs(id, at, pin) : Result<void>();
        });
    if (!stored) appendError(run, fmt::format("record the submit click: {}", stored.error()));
  }

  store::ApplyRun invalidateReview(store::ApplyRun run, const Error& why) {
    attempts_.restore(job_);
    const std::string reason = fmt::format("the site's form adapter changed since this was reviewed: {}", why);
    run.Fail(errorf("{} ({})", errNeedsDryRun, reason));
    if (const auto marked = common_.store.InvalidateDryRuns(id_, reviewed_.ID, reason, common_.now()); !marked)
      appendError(run, marked.error().text());
    return attempts_.finishRun(job_, std::move(run), {.Ran = false, .Auto = options_.Auto});
  }

  Attempts& attempts_;
  const Common& common_;
  const Context batch_, context_;  // context_ only belongs to this job, so that it can be taken out of a batch
  const SubmitOptions& options_;
  const store::JobRecord& job_;  // in its state before the submit
  const profile::Profile& profile_;
  const std::string& id_;
  store::Tailored tailored_;
  store::ApplyRun reviewed_;  // the reviewed dry run

  std::mutex mutex_;
  bool clickStored_ = false, confirmError_ = false, takenBack_ = false, outdated_ = false;
  std::optional<Error> pinError_;
};

Submitted Attempts::applyOne(const Context& context, std::string_view id, const SubmitOptions& options,
                             const profile::Profile& given) {
  profile::Profile profile = given;
  for (int more = 2;; --more) {
    const auto job = startable(id, options.Chosen);
    if (!job) return {refused(id, store::ApplySubmit, job.error())};
    Submit submit(*this, context, options, *job, profile);
    Submitted submitted = submit.run(more > 0);
    if (!submit.outdated() || !more || context.ended()) return submitted;
    auto now = common_.profile(context);  // corrections that he has made meanwhile are used for the form
    if (!now) return submitted;
    profile = *std::move(now);
  }
}

Result<bool> Attempts::discard(std::string_view id, std::string_view reason) {
  std::lock_guard lock(sendingMutex_);
  return sending_ ? sending_->discard(id, reason) : Result<bool>(false);
}

void Attempts::forget(std::string_view id) const {
  if (applier_) applier_->Discard(id);
}

}  // namespace quillon::pipeline
