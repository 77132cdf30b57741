/*
 * Decides from the stored state and what is present whether to offer a catch-up; a dismissal is
 * stored and ends the offers.
 */
#include "app/catch_up.h"

#include "assist/linked_in.h"

namespace quillon::app {
namespace {
constexpr std::string_view stateKey =
    "catchup.state";  // "pending" after the profile came from the account, or "dismissed"
}

Result<std::optional<CatchUp>> CatchUpOffer::Find(store::Store& store, bool onboarded, bool wantsLinkedIn,
                                                  bool hasResume) const {
  if (!onboarded) return std::nullopt;
  const std::string state = TRY(store.Get(stateKey));
  if (state == "dismissed") return std::nullopt;
  const assist::LinkedIn* linkedIn = core_.Now().LinkedIn;
  const CatchUp offer{.LinkedIn = wantsLinkedIn && linkedIn && !linkedIn->SignIns.Here(), .Resume = !hasResume};
  // LinkedIn is reason enough in any state but "dismissed"; a missing résumé alone counts only
  // while "pending". So with no LinkedIn to offer, no résumé and another state, nothing is
  // offered.
  if (!offer.LinkedIn && (state != "pending" || hasResume)) return std::nullopt;
  return offer;
}

Result<void> CatchUpOffer::DismissCatchUp() {
  return core_.Enter([](store::Store& store) { return store.Set(stateKey, "dismissed"); });
}

}  // namespace quillon::app
