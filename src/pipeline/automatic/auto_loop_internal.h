#pragma once
// Sends applications while automatic mode is on: one at a time, a few minutes apart, within the user's limits.
//
//   woken ─ may anything be sent? ─ the best job ─ the account ─ the pause ─ a clean dry run ─ all once more ─ submit
//                    └───────────────────── the next job ─────────────────────┴────────────────────────────────┘
//
// It looks whenever something has changed that it may have waited for (waker_internal.h), when the time has come that
// it waits for, and at least once an hour. The batch that follows ends when nothing may be sent any more, or nothing is
// left.
#include <atomic>
#include <functional>
#include <optional>
#include <set>
#include <string>

#include "base/task.h"
#include "pipeline/applying/attempts_internal.h"

namespace quillon::pipeline {

class AutoJobs;
class AutoMode;
class ExpiryChecks;
class Scoring;
class Waker;

class AutoLoop {
 public:
  struct Uses {
    const Common& common;
    Attempts& attempts;
    AutoJobs& autoJobs;
    AutoMode& autoMode;
    Discoverer& discoverer;
    ExpiryChecks& expiry;
    const FillableForms& forms;
    Scoring& scoring;
    Waker& waker;
    std::function<Duration()> sendPause;  // between two applications; none: two to eight minutes, at random
  };
  explicit AutoLoop(Uses uses);
  ~AutoLoop() { StopAuto(); }

  void StartAuto();  // once
  void StopAuto();   // for good: cancels what it does, and waits for its end

 private:
  // What came of one job. After `again` it gets another try in this batch, because what a submit rests on has changed
  // since the dry run. The others end the batch, after `busy` for a minute only: somebody else was applying, or the
  // service didn't answer.
  enum class Sent { yes, next, again, busy, stop };

  void loop();
  Sent batch(const Context& context);
  Time nextLook(Sent end);
  bool capReached(const profile::Profile& profile) const;
  bool pauseBetween(const Context& context);  // false when the context ended

  // auto_send.cpp
  Sent send(const Context& context, const std::string& id);
  // The queued job as it is now; nothing when the user has changed his mind, his limits or his filters since.
  std::optional<store::JobRecord> stillWanted(std::string_view id, const profile::Profile& profile);
  // What the dry run says of the job; nothing when it can be sent.
  std::optional<Sent> readDryRun(const store::JobRecord& job, const store::ApplyRun& run,
                                 const profile::Profile& profile);
  Sent submit(const Context& context, const store::JobRecord& job, const store::ApplyRun& dryRun);
  // The form asks something that the dry run hadn't shown: another one shows it. Once for each job.
  bool changedSince(const store::ApplyRun& dryRun, const store::ApplyRun& run);
  Result<void> lastLook(const Context& attempt, std::string_view id);
  bool postingClosed(const Context& context, const store::JobRecord& job);
  Sent leave(const store::JobRecord& job, std::string_view reason);  // to the user
  Sent wall(const store::JobRecord& job, std::string_view reason);   // the same, and automatic mode pauses
  Sent failed();

  const Common& common_;
  Attempts& attempts_;
  AutoJobs& autoJobs_;
  AutoMode& autoMode_;
  Discoverer& discoverer_;
  ExpiryChecks& expiry_;
  const FillableForms& forms_;
  Scoring& scoring_;
  Waker& waker_;
  const std::function<Duration()> sendPause_;
  const Context life_;
  std::atomic<bool> started_ = false;

  // Of the loop's thread:
  Time lastSend_;                                    // when the last automatic submit ended
  int busyForms_ = 0;                                // dry runs in a row that the service had no time for
  std::set<std::string, std::less<>> changedForms_;  // the jobs that got another dry run for it

  TaskGroup task_;  // last: it uses everything above
};

}  // namespace quillon::pipeline
