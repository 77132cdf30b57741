#include "app/service_hooks.h"

#include "base/log.h"
#include "tasks/refusal.h"

namespace quillon::app {

Result<std::shared_ptr<api::Client>> ServiceHooks::Client() const {
  const auth::AccountState* account = core_.Now().Account;
  if (!account || !account->Client()->HasCredentials()) return fail(tasks::ErrNotSignedIn);
  return account->Client();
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
  core_.Background("profile picks", [pipeline](const Context& context) {
    if (const auto done = pipeline->SyncProfilePicks(context); !done)
      log::error("make searches from the profile: {}", done.error());
  });
}

}  // namespace quillon::app
