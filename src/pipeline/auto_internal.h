#pragma once
// Automatic mode as the user sees it: his consent, pauses, and how things stand. Sending comes with what fills forms
// in.
#include <functional>
#include <mutex>

#include "pipeline/parts_internal.h"
#include "pipeline/records.h"

namespace quillon::pipeline {

class AutoMode {
 public:
  explicit AutoMode(Parts& parts) : parts_(parts) {}

  Result<AutoStatus> GetAutoStatus(const Context& context);
  // For the wording of this version, in the name of the account that is signed in.
  Result<AutoStatus> AcceptAutoAuthorization(const Context& context, std::string_view version);
  // After a sign-in: another account than the one that agreed pauses.
  Result<AutoStatus> CheckAutoAccount(const Context& context);
  // "signed_out" takes the consent back too; every other reason is the user's own wish.
  Result<AutoStatus> PauseAuto(const Context& context, std::string_view reason);
  Result<AutoStatus> ResumeAuto(const Context& context);  // ErrAutoConsent

  void KickAuto() {}  // there may be something to send; nobody sends yet
  // Pauses when the program ended between an automatic click and its outcome. At start, before the jobs are repaired.
  Result<void> recoveredClicks(const std::vector<store::JobRecord>& jobs);

 private:
  struct Consent;
  struct State;
  bool holds(const Consent& consent) const;
  std::string account() const;
  Result<void> updateState(const std::function<void(State&)>& change);
  Result<void> pause(std::string_view reason, std::string_view detail = {});  // the first pause keeps its reason
  Result<AutoStatus> changed(const Context& context);                         // tells the page
  void notifyOnce(std::string_view title, std::string_view body);             // on the desktop, at most once a day

  Parts& parts_;
  std::mutex mutex_;  // from reading the stored state to storing it
};

// The profile's automation settings within their limits.
profile::Automation autoSettings(const profile::Profile& profile);

}  // namespace quillon::pipeline
