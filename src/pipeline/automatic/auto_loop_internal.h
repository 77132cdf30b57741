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
    // the pause between two applications; without it, two to eight minutes at random
    std::function<Duration()> sendPause;
  };
  explicit AutoLoop(Uses uses);
  ~AutoLoop() { StopAuto(); }

  void StartAuto();  // to be called once
  void StopAuto();   // cancels what it is doing, waits for its end, and never starts again

 private:
  // The result for one job. again: the job is tried once more in this batch, because something has changed since its
  // dry run. busy: the batch ends for a minute, because somebody else was applying or the service didn't answer. stop:
  // the batch ends.
  enum class Sent { yes, next, again, busy, stop };

  void loop();
  Sent batch(const Context& context);
  Time nextLook(Sent end);
  bool capReached(const profile::Profile& profile) const;
  bool pauseBetween(const Context& context);  // false when the context has ended

  // auto_send.cpp
  Sent send(const Context& context, const std::string& id);
  // The queued job in its present state. Nothing if the user has changed his mind, his limits or his filters so that it
  // is no longer wanted.
  std::optional<store::JobRecord> stillWanted(std::string_view id, const profile::Profile& profile);
  // What must happen with the job because of its dry run. Nothing if it can be sent.
  std::optional<Sent> readDryRun(const store::JobRecord& job, const store::ApplyRun& run,
                                 const profile::Profile& profile);
  Sent submit(const Context& context, const store::JobRecord& job, const store::ApplyRun& dryRun);
  // Whether the form has asked something that the dry run hadn't shown, so that another dry run is worthwhile. True
  // only once for each job.
  bool changedSince(const store::ApplyRun& dryRun, const store::ApplyRun& run);
  Result<void> lastLook(const Context& attempt, std::string_view id);
  bool postingClosed(const Context& context, const store::JobRecord& job);
  Sent leave(const store::JobRecord& job, std::string_view reason);  // leaves the job to the user
  Sent wall(const store::JobRecord& job, std::string_view reason);   // the same, and pauses automatic mode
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

  // Only used by the loop's thread:
  Time lastSend_;      // when the last automatic submit ended
  int busyForms_ = 0;  // how many dry runs in a row have failed because the service was too busy
  std::set<std::string, std::less<>> changedForms_;  // the jobs for which changedSince was true

  TaskGroup task_;  // must be the last member, because its thread uses all others
};

}  // namespace quillon::pipeline
