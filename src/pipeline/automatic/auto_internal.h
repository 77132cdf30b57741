#pragma once
// Automatic mode as the user sees it: his consent, pauses, and how things stand. What it sends, and when, is decided in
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
  // `computer` names the one that it runs on.
  AutoMode(const Common& common, AutoJobs& autoJobs, const FillableForms& forms, Waker& waker, std::string computer)
      : common_(common), autoJobs_(autoJobs), forms_(forms), waker_(waker), computer_(std::move(computer)) {}

  Result<AutoStatus> GetAutoStatus(const Context& context);
  // For the wording of this version, in the name of the account that is signed in.
  Result<AutoStatus> AcceptAutoAuthorization(const Context& context, std::string_view version);
  // After a sign-in: another account than the one that agreed pauses.
  Result<AutoStatus> CheckAutoAccount(const Context& context);
  // "signed_out" takes the consent back too; every other reason is the user's own wish.
  Result<AutoStatus> PauseAuto(const Context& context, std::string_view reason);
  Result<AutoStatus> ResumeAuto(const Context& context);  // ErrAutoConsent

  // Who switched it on before it belonged to a computer keeps it on this one. At start.
  Result<void> keepHere();
  // Pauses when the program ended between an automatic click and its outcome. At start, before the jobs are repaired.
  Result<void> recoveredClicks(const std::vector<store::JobRecord>& jobs);

  // ---- what the loop asks and tells
  // An error that says why nothing may be sent for this profile now.
  Result<void> maySend(const profile::Profile& profile);
  // Asks the service whether the account that agreed is signed in; another one, or none, pauses. False also when the
  // service doesn't answer.
  bool confirmAccount(const Context& context);
  // The first pause keeps its reason. Ends the batch that runs, unless it is just clicking.
  Result<void> pause(std::string_view reason, std::string_view detail = {});

  // A batch runs from one to the other, under this context.
  Context beginBatch(const Context& life);
  void endBatch(const Time& nextLook);
  void nextSendAt(const Time& due);
  void fills(std::string_view step, const jobs::Job& job);  // "dry_run" or "submit"
  // The last look before a click: an error when automatic mode was paused. From here to endClick() a pause lets the
  // application finish.
  Result<void> beginClick(const Context& attempt);
  void endClick();

  Result<int64_t> addFailure();       // answers how many there are in a row
  Result<int64_t> addConfirmError();  // and how many since the last application that was confirmed
  void confirmed();

  void tell() { (void)changed(Context()); }  // the page, how things stand
  // On the desktop, at most once a day. What was sent doesn't keep the user from hearing of a pause.
  enum class News { pause, sent };
  void notifyOnce(News news, std::string_view title, std::string_view body);

 private:
  struct Consent;
  struct State;
  bool holds(const Consent& consent) const;
  bool isElsewhere(const Consent& consent) const;
  std::string account() const;
  bool unused() const;  // the user sends applications himself
  Result<State> change(const std::function<void(State&)>& update);
  Result<State> changeLocked(const std::function<void(State&)>& update);
  Result<AutoStatus> changed(const Context& context);
  void choosing();  // under the lock

  const Common& common_;
  AutoJobs& autoJobs_;
  const FillableForms& forms_;
  Waker& waker_;
  const std::string computer_;
  mutable std::mutex mutex_;      // of all below, and from reading the stored state to storing it
  std::optional<Context> batch_;  // that runs
  Time next_, look_;
  std::string step_, company_;  // as AutoStatus tells them
  struct Pause {
    std::string reason, detail;
  };
  std::optional<Pause> unstored_;  // a pause that the disk had no room for holds all the same
  bool clicking_ = false;
};

}  // namespace quillon::pipeline
