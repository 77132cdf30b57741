#pragma once
// Applying to jobs. An attempt is a dry run, which fills in the employer's form for the user to review, or a submit,
// which fills in what was reviewed and sends it:
//
//   ApplyJobs ─┬─ applyOne(DryRunOptions) ─ documents ─ Applier::DryRun ─ a newer adapter? once more ─┬─ finishRun
//   automatic ─┘  applyOne(SubmitOptions) ─ reviewed? ─ "applying" ─ Applier::Submit ─────────────────┘
//   mode                                                     └ just before the click: is all as it was reviewed?
//                                                              then the click is written to the disk
//
// Attempts run one at a time, inside a batch (apply_turn_internal.h), under its context:
//
//   const auto batch = TRY(attempts.begin(context));
//   const store::ApplyRun dry = attempts.applyOne(batch->context(), id, DryRunOptions{.Auto = true}, profile);
//
// An attempt never fails to answer: whatever came of it is its run. One that was refused before it began has the ID 0
// and isn't stored.
//
// No application is sent twice. A click is stored before it happens, and as long as it is stored no other one happens:
// only the site's confirmation, the user, and the guard that saw nothing leave the tab take it away. A site that
// refuses an application may keep it all the same: he reads what it said before that job goes again.
//
// The user's last word counts for the very next click. What he discards, corrects or switches off while a form is being
// filled in ends the submit before its click: the job is then as if the attempt had never been.
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "adapters/outcomes.h"
#include "pipeline/applying/apply_turn_internal.h"
#include "pipeline/applying/late_writes_internal.h"
#include "pipeline/common_internal.h"
#include "pipeline/records.h"
#include "store/document_records.h"

namespace quillon::pipeline {

class AutoMode;
class Brain;
class FillableForms;
class FormAnswers;
class ReviewQueue;
class Tailoring;

struct DryRunOptions {
  bool Auto = false;   // for automatic mode: answers that only the candidate can give are marked for his review
  std::string Chosen;  // the job's status when it was chosen; empty if it is chosen only now
};
struct SubmitOptions {
  bool Auto = false;
  std::string Chosen;    // see DryRunOptions
  int64_t DryRunID = 0;  // for automatic mode: the id of the dry run on which the submit must be based
  // called just before the click is written down; an error prevents the click. May be empty
  std::function<Result<void>()> BeforeClick;
};
// An error of BeforeClick with this cause means that the user no longer wants the application, or wants it changed.
inline const Error ErrTakenBack{"pipeline: not wanted any more"};
struct Submitted {
  store::ApplyRun Run;
  bool ConfirmError = false;       // for automatic mode: the service takes the page after the click for an error
  bool ReviewInvalidated = false;  // the site's adapter has changed since the review, so a new dry run is needed
  bool TakenBack = false;          // the user has changed his mind or his profile before the click
  bool Captcha = false;  // the site has shown a captcha, even if the run only says that the click wasn't confirmed
};

// The reason of a job whose application was perhaps sent. The run's error begins with it too.
inline constexpr std::string_view PerhapsSent = "May have been sent — check your email/ATS before retrying";

inline const Error ErrStopped = adapters::EndsAs(adapters::Kind("cancelled"), "cancelled");
inline const Error ErrNoDocuments = adapters::EndsAs(adapters::Kind("tailor_missing"),
                                                     "tailored resume missing — re-run tailoring and a dry run first");

// Whether the attempt ended before the click because the posting has closed.
bool isClosed(const Attempted& attempted);
// Adds a further error to the run, which still counts as ended by the first one.
void appendError(store::ApplyRun& run, std::string_view text);

class Attempts {
 public:
  struct Uses {
    const Common& common;
    Applier* applier;  // null when no form can be filled in
    AutoMode& autoMode;
    Background& background;
    const Brain& brain;
    const FillableForms& forms;
    FormAnswers& formAnswers;
    const ReviewQueue& review;
    Tailoring& tailoring;
    TaskClient& tasks;
  };
  explicit Attempts(const Uses& uses);

  // ---- what the user asks for
  Result<std::vector<store::ApplyRun>> ApplyJobs(const Context& context, const std::vector<std::string>& ids,
                                                 std::string_view mode);
  void CancelApply() { turn_.cancel(); }
  // Stops the submit that is filling in this job's form, and sets the job aside. False when there is none or it has
  // already clicked.
  Result<bool> discard(std::string_view id, std::string_view reason);
  void forget(std::string_view id) const;  // closes the form that an earlier submit has left open

  // ---- and automatic mode
  // Begins a batch. Jobs that an earlier batch has left as "applying" are repaired first. Fails with ErrApplyBusy,
  // which may stand in the error's chain.
  Result<std::unique_ptr<ApplyTurn::Batch>> begin(const Context& context);
  store::ApplyRun applyOne(const Context& context, std::string_view id, const DryRunOptions& options,
                           const profile::Profile& profile);
  Submitted applyOne(const Context& context, std::string_view id, const SubmitOptions& options,
                     const profile::Profile& profile);
  // If the dry run `before` has ended because the site requires an account, creates one and repeats the dry run.
  // Otherwise returns `before`.
  store::ApplyRun accountFirst(const Context& context, const DryRunOptions& options, const profile::Profile& profile,
                               const store::JobRecord& job, const store::ApplyRun& before);
  // The job's newest dry run, if it is complete and recent enough that a submit needs no new one.
  std::optional<store::ApplyRun> recentCleanDryRun(const profile::Profile& profile, const store::JobRecord& job) const;

  // ---- and the parts beside it
  // Corrects applications whose date lies in the future because the clock was wrong. They count as sent today, so that
  // they don't use up the daily limit for ever.
  Result<void> settleSends();
  // Called at start: repairs jobs that were left as "applying" when the program ended.
  Result<void> repairAfterStart();

 private:
  class Submit;
  Result<void> repair();  // only while nobody else is applying
  // How an attempt has ended, in addition to what its run says.
  struct Ending {
    bool Ran = true;       // false when it ended before it could change anything; then the job keeps its status
    bool Applied = false;  // the application was confirmed
    bool Auto = false;
    bool Quiet = false;    // another attempt follows at once, so no final report is sent to the page
    std::string DoneNote;  // a text for the final report
  };

  void report(std::string_view id, std::string_view stage, std::string_view message,
              std::string_view errorKind = "") const;
  store::ApplyRun refused(std::string_view id, std::string_view mode, const Error& why) const;
  // The run of an attempt that ended before anything was filled in.
  store::ApplyRun failedRun(std::string_view id, std::string_view mode, const Time& start, const Error& error) const;
  // The job; or the reason why no attempt can begin.
  Result<store::JobRecord> startable(std::string_view id, std::string_view chosen) const;
  void opening(const store::JobRecord& job) const;
  // Fills in the parts of an order that dry runs and submits have in common.
  void fill(ApplyOrder& order, const store::JobRecord& job, const store::Tailored& tailored,
            const profile::Profile& profile, bool watched) const;
  // Calls the applier, and completes its run with the job and the times.
  Attempted attempt(const store::JobRecord& job, std::string_view mode, const std::function<Attempted()>& work) const;

  Attempted dryRun(const Context& context, const store::JobRecord& job, const DryRunOrder& order) const;
  Attempted retryAfterUpdate(const Context& context, const DryRunOptions& options, const store::JobRecord& job,
                             DryRunOrder order, Attempted first, std::string& doneNote);
  std::optional<store::ApplyRun> submitNeedsAccount(const Context& context, std::string_view id,
                                                    const profile::Profile& profile);

  // recording.cpp
  store::ApplyRun finishRun(const store::JobRecord& job, store::ApplyRun run, const Ending& ending);
  void keepRun(const store::JobRecord& job, store::ApplyRun& run, const Ending& ending);
  void tellEnd(std::string_view id, const store::ApplyRun& run, const std::string& done);
  Result<void> saveScreenshot(store::ApplyRun& run) const;
  void setAsideClosed(std::string_view id) const;
  // Gives a job that was "applying" the status that it had before.
  void restore(const store::JobRecord& job);

  const Common& common_;
  Applier* const applier_;
  AutoMode& autoMode_;
  const Brain& brain_;
  const FillableForms& forms_;
  FormAnswers& formAnswers_;
  const ReviewQueue& review_;
  Tailoring& tailoring_;
  TaskClient& tasks_;
  ApplyTurn turn_;
  LateWrites late_;
  std::mutex sendingMutex_;    // must be locked before the submit's own mutex
  Submit* sending_ = nullptr;  // the running submit, or null
};

}  // namespace quillon::pipeline
