/*
 * Looks up the pipeline or the window anew at each call, since either may be absent at that
 * moment, and ends failures in the log: the callers get nothing back to check.
 */
#include "app/auto_mode.h"

#include "base/log.h"

namespace quillon::app {

void AutoMode::PauseSignedOut() {
  if (pipeline::Service* pipeline = core_.Now().Pipeline)
    if (const auto done = pipeline->PauseAuto(core_.Run(), "signed_out"); !done)
      log::error("pause auto mode after signing out: {}", done.error());
}

void AutoMode::CheckAccount() {
  if (pipeline::Service* pipeline = core_.Now().Pipeline)
    if (const auto done = pipeline->CheckAutoAccount(core_.Run()); !done)
      log::error("check auto mode's account after signing in: {}", done.error());
}

void AutoMode::Notify(const std::string& title, const std::string& body) {
  window::Shell* shell = core_.Now().Shell;
  if (!shell) return;
  // Only a warning, where a failed pause or account check above is an error.
  if (const auto sent = shell->Notify("auto-mode", title, body); !sent)
    log::warning("desktop notification: {}", sent.error());
}

}  // namespace quillon::app
