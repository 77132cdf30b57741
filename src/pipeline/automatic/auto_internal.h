#pragma once
// The user's side of automatic mode: his consent, pauses, and its present status. What is sent, and when, is decided in
// auto_loop_internal.h.
#include <functional>
#include <mutex>
#include <optional>

#include "pipeline/common_internal.h"
#include "pipeline/records.h"

namespace quillon::pipeline {

class AutoJobs;
class FillableForms;
class Waker;

class AutoMode {
 public:
  // `computer` is the name of the computer on which the program runs.
  AutoMode(const Common& common, AutoJobs& autoJobs, const FillableForms& forms, Waker& waker, std::string computer)
      : common_(common), autoJobs_(autoJobs), forms_(forms), waker_(waker), computer_(std::move(computer)) {}

  Result<AutoStatus> GetAutoStatus(const Context& context);
  // The user agrees to the text of this version, for the account that is signed in.
  Result<AutoStatus> AcceptAutoAuthorization(const Context& context, std::string_view version);
  // Called after a sign-in: pauses if it isn't the account that has agreed.
  Result<AutoStatus> CheckAutoAccount(const Context& context);
  // The reason "signed_out" also withdraws the consent. Every other reason means that the user wants the pause.
  Result<AutoStatus> PauseAuto(const Context& context, std::string_view reason);
  Result<AutoStatus> ResumeAuto(const Context& context);  // fails with ErrAutoConsent when he hasn't agreed yet

  // Called at start. If automatic mode was switched on by a version that didn't remember the computer, it now belongs
  // to this one.
  Result<void> keepHere();
  // Called at start, before the jobs are repaired. Pauses if the program ended between an automatic click and its
  // result.
  Result<void> recoveredClicks(const std::vector<store::JobRecord>& jobs);

  // ---- what the loop asks and tells
  // Fails with the reason why nothing may be sent with this profile now.
  Result<void> maySend(const profile::Profile& profile);
  // Asks the service whether the account that has agreed is signed in, and pauses if it isn't. Also false when the
  // service doesn't answer.
  bool confirmAccount(const Context& context);
  // Pauses, and ends the running batch unless it is about to click. A pause that exists already keeps its reason.
  Result<void> pause(std::string_view reason, std::string_view detail = {});

  // Begins a batch. Its context ends when automatic mode is paused. endBatch ends it.
  Context beginBatch(const Context& life);
  void endBatch(const Time& nextLook);
  void nextSendAt(const Time& due);
  // tells the page what is being filled in; `step` is "dry_run" or "submit"
  void fills(std::string_view step, const jobs::Job& job);
  // The last check before a click: fails if automatic mode was paused. A pause that comes between this and endClick()
  // lets the application be finished.
  Result<void> beginClick(const Context& attempt);
  void endClick();

  Result<int64_t> addFailure();       // returns the number of failures in a row
  Result<int64_t> addConfirmError();  // returns the number since the last confirmed application
  void confirmed();

  void tell() { (void)changed(Context()); }  // tells the page the present status
  // Shows a notification on the desktop, at most once a day for each kind.
  enum class News { pause, sent };
  void notifyOnce(News news, std::string_view title, std::string_view body);

 private:
  struct Consent;
  struct State;
  bool holds(const Consent& consent) const;
  bool isElsewhere(const Consent& consent) const;
  std::string account() const;
  bool unused() const;  // the user sends his applications himself
  Result<State> change(const std::function<void(State&)>& update);
  Result<State> changeLocked(const std::function<void(State&)>& update);
  Result<AutoStatus> changed(const Context& context);
  void choosing();  // call with the lock held

  const Common& common_;
  AutoJobs& autoJobs_;
  const FillableForms& forms_;
  Waker& waker_;
  const std::string computer_;
  // protects the members below; held from reading the stored state until the new one is stored
  mutable std::mutex mutex_;
  std::optional<Context> batch_;  // of the running batch
  Time next_, look_;
  std::string step_, company_;  // see AutoStatus
  struct Pause {
    std::string reason, detail;
  };
  std::optional<Pause> unstored_;  // a pause that couldn't be stored because the disk was full; it holds all the same
  bool clicking_ = false;
};

}  // namespace quillon::pipeline
