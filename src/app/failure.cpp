/*
 * Turns an error of any call into the Failure that the page gets. FailureOf looks first for the
 * two typed errors that carry a subject, then for known sentinels, then for a refusal by the
 * service, and the first match gives the kind. An error that matches nothing keeps its text and an
 * empty kind.
 */
#include "app/failure.h"

#include "api/address.h"
#include "app/core.h"
#include "app/updates.h"
#include "auth/loopback.h"
#include "base/full_disk.h"
#include "base/text.h"
#include "i18n/i18n.h"
#include "net/http.h"
#include "pipeline/refusals.h"
#include "store/errors.h"
#include "tasks/refusal.h"

namespace quillon::app {
namespace {

std::string_view kindOf(const tasks::Error& refusal) {
  // Tested before the status, because a wrong password can come with 401, which would otherwise
  // read as "invalid_key".
  if (text::contains(refusal.Message, "wrong email or password")) return "wrong_password";  // it has no code for that
  switch (refusal.Status) {
    case 401: return "invalid_key";
    case 403: return "suspended";
    case 429: return "too_many";
    case 500: return "service_fault";
    default: return "refused";
  }
}

std::string_view kindOf(const Error& error) {
  const std::pair<const Error&, std::string_view> kinds[] = {
      {tasks::ErrNotSignedIn, "signed_out"},
      {tasks::ErrSignedOut, "signed_out"},
      {auth::ErrSignInCancelled, "sign_in_stopped"},
      {pipeline::ErrApplyBusy, "applying"},
      {pipeline::ErrRunning, "searching"},
      {pipeline::ErrUnknownMode, "unknown_mode"},
      {store::ErrNotFound, "not_found"},
      {store::ErrDiskFull, "disk_full"},
      {files::ErrNoSpace, "disk_full"},
      {ErrRestarting, "restarting"},
      {ErrShuttingDown, "shutting_down"},
  };
  // The first match wins, so the order of the table decides for an error that is two of these.
  for (const auto& [sentinel, kind] : kinds)
    if (error.is(sentinel)) return kind;
  return "";
}

}  // namespace

Failure FailureOf(const Error& error) {
  // What a cancellation breaks has a text that only we understand.
  Failure failure{.Message = error.is(ErrCancelled) ? i18n::T("it was stopped", "foi interrompido") : error.text()};
  // The typed errors come before the table: AppliesElsewhere can carry ErrApplyBusy too, and the
  // table would then answer "applying" without the process.
  if (const auto* silence = error.as<api::NoAnswer>()) {
    failure.Kind = error.is(net::ErrAnotherUser) ? "another_user" : "unreachable";
    failure.About = silence->Address;
  } else if (const auto* other = error.as<pipeline::AppliesElsewhere>()) {
    failure.Kind = "applying_elsewhere";
    failure.About = std::to_string(other->Process);
  } else if (failure.Kind = kindOf(error); failure.Kind.empty()) {
    if (const auto* refusal = error.as<tasks::Error>()) {
      failure.Kind = kindOf(*refusal);
      // For "invalid_grant: sign in again" About becomes "sign in again", while Message keeps the
      // whole text.
      failure.About = text::withoutPrefix(refusal->Message, "invalid_grant: ");
    }
  }
  return failure;
}

}  // namespace quillon::app
