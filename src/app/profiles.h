#pragma once
// The candidate's profile: one layer for each source, merged whenever it is needed.
#include <functional>
#include <mutex>

#include "app/core.h"
#include "profile/merge.h"

namespace quillon::app {

// What the layers make together. Until the user has saved anything, pay is in the currency of where he lives, or of the
// language that the program speaks.
profile::Profile MergedProfile(const profile::Layers& layers, const profile::Seen& seen);

class Profiles {
 public:
  explicit Profiles(Core& core) : core_(core) {}

  struct Merged {
    profile::Layers Layers;
    profile::Profile Profile;
  };
  Result<Merged> Read() const;             // all layers, and what they make together
  Result<profile::Seen> LoadSeen() const;  // what imports have brought into the profile so far

  // Changes the profile in one step: `change` works on the merged one and answers whether to keep it. Kept, it becomes
  // the user's own layer as a whole, and what imports had brought until then counts as known to him: what he removed
  // stays away. Answers what `change` did. `change` must not call anything that takes Editing.
  Result<bool> Change(const std::function<Result<bool>(profile::Profile& merged)>& change);
  // Fills the companies that the user doesn't want to apply to with his current employers, unless he had such a list
  // before. Answers whether that changed the profile. These entries follow when he corrects an employer's name.
  Result<bool> PrefillExclusions();

  // Held from the first read to the last write by everybody who changes a layer: of two changes made from the same
  // reading, the later one would take the earlier back. Taken before the database.
  std::mutex Editing;

 private:
  Core& core_;
};

}  // namespace quillon::app
