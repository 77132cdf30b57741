/*
 * Passes requests on to the signed-in user's service client and starts the profile's searches in
 * the background.
 */
#include "app/service_hooks.h"

#include "app/pipeline_service.h"
#include "base/log.h"

namespace quillon::app {

Result<std::shared_ptr<api::Client>> ServiceHooks::Client() const {
  // Looked up at each call, so a sign-in or sign-out counts from the next request on.
  const auth::AccountState* account = core_.Now().Account;
  return SignedIn(account ? account->Client() : nullptr);
}

Result<tasks::ClassifyTitlesResponse> ServiceHooks::ClassifyTitles(const Context& context,
                                                                   const std::vector<std::string>& titles) {
  return TRY(Client())->ClassifyTitles(context, titles);
}
Result<tasks::BoardSearchResponse> ServiceHooks::SearchBoards(const Context& context, std::string_view search) {
  return TRY(Client())->SearchBoards(context, search);
}

void ServiceHooks::SyncProfilePicks() {
  pipeline::Service* pipeline = core_.Now().Pipeline;
  if (!pipeline) return;
  // The task holds a plain pointer, so the pipeline must outlive it. Nobody waits for the result;
  // a failure is only logged.
  core_.Background("profile picks", [pipeline](const Context& context) {
    if (const auto done = pipeline->SyncProfilePicks(context); !done)
      log::error("make searches from the profile: {}", done.error());
  });
}

}  // namespace quillon::app
