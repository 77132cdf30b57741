/*
 * Puts together the state that the page shows and saves the profile that comes back from it. State
 * gathers the layers, the progress and the open hints, and notes in told_ which profile the page
 * was given. SaveProfile needs that note to tell the user's edits from changes made elsewhere
 * meanwhile.
 */
#include "app/profile_page.h"

#include "answers/learn.h"
#include "sync/combine.h"
#include "sync/state_keys.h"

namespace quillon::app {

Result<OnboardingState> ProfilePage::State() const {
  store::Store& store = *TRY(core_.Store());
  Profiles::Merged merged = TRY(profiles_.Read());
  Onboarding::Progress progress = TRY(onboarding_.Read(store));

  OnboardingState state;
  state.Step = std::move(progress.Step);
  state.FurthestStep = std::move(progress.FurthestStep);
  state.Completed = progress.Completed;
  state.HasLinkedIn = merged.Layers.contains(std::string(profile::SourceLinkedIn));
  state.HasResume = merged.Layers.contains(std::string(profile::SourceResume));
  // A skip counts only while the source is missing: whoever skips LinkedIn and connects it later
  // no longer counts as having skipped it.
  state.SkippedLinkedIn = progress.SkippedLinkedIn && !state.HasLinkedIn;
  state.SkippedResume = progress.SkippedResume && !state.HasResume;
  state.DismissedGaps = TRY(store.List(sync::DismissedGapsKey));
  state.CatchUp =
      TRY(catchUp_.Find(store, state.Completed, state.HasLinkedIn || !state.SkippedLinkedIn, state.HasResume));
  state.Profile = std::move(merged.Profile);
  std::lock_guard telling(telling_);
  told_ = state.Profile;
  return state;
}

// The page's first question, and the one that its "Try again" repeats.
Result<OnboardingState> ProfilePage::GetState() {
  if (core_.OpenAgain) core_.OpenAgain();
  return core_.Enter([&](store::Store&) { return State(); });
}

Result<OnboardingState> ProfilePage::SaveProfile(profile::Profile edited) {
  return core_.Enter([&](store::Store&) -> Result<OnboardingState> {
    // Copied out so that the lock is free again when State takes it at the end.
    const auto told = [&] {
      std::lock_guard telling(telling_);
      return told_;
    }();
    TRY(profiles_.Change([&](profile::Profile& merged) -> Result<bool> {
      const profile::Profile before = merged;
      // If an import added Kafka after the page was told, the edited profile lacks it, and storing
      // that as it is would remove the skill. Combining the three keeps it. When nothing has
      // changed since, the edited profile is taken whole.
      merged = told && *told != merged ? sync::Combine(*told, edited, merged) : std::move(edited);
      answers::FollowNewWish(merged, before);
      return true;
    }));
    return State();
  });
}

Result<OnboardingState> ProfilePage::PrefillExclusions() {
  return core_.Enter([&](store::Store&) -> Result<OnboardingState> {
    TRY(profiles_.PrefillExclusions());
    return State();
  });
}

}  // namespace quillon::app
