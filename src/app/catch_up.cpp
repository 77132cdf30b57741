#include "app/catch_up.h"

namespace quillon::app {
namespace {
constexpr std::string_view stateKey =
    "catchup.state";  // "pending" after the profile came from the account, or "dismissed"
}

Result<std::optional<CatchUp>> CatchUpOffer::Find(store::Store& store, bool onboarded, bool hasResume) const {
  if (!onboarded || hasResume || TRY(store.Get(stateKey)) != "pending") return std::nullopt;
  return CatchUp{.Resume = true};
}

Result<void> CatchUpOffer::DismissCatchUp() {
  return core_.Enter([](store::Store& store) { return store.Set(stateKey, "dismissed"); });
}

}  // namespace quillon::app
