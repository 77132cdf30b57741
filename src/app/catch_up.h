#pragma once
// The offer to read LinkedIn and the résumé again on a computer that got the profile from the user's account.
#include "app/core.h"

namespace quillon::app {

struct CatchUp {
  bool LinkedIn = false, Resume = false;  // what to read again
  static void fields(auto& self, auto&& field) {
    field("linkedIn", self.LinkedIn);
    field("resume", self.Resume);
  }
  bool operator==(const CatchUp&) const = default;
};

class CatchUpOffer {
 public:
  explicit CatchUpOffer(Core& core) : core_(core) {}
  // What to offer, if anything, to a user who wants his LinkedIn read or doesn't, and who has a résumé in the profile
  // or none.
  Result<std::optional<CatchUp>> Find(store::Store& store, bool onboarded, bool wantsLinkedIn, bool hasResume) const;
  Result<void> DismissCatchUp();

 private:
  Core& core_;
};

}  // namespace quillon::app
