#include "app/onboarding.h"

#include <algorithm>

#include "app/profile_advice.h"
#include "base/text.h"
#include "sync/combine.h"

namespace quillon::app {
namespace {

constexpr std::string_view stepKey = "onboarding.step";
constexpr std::string_view furthestKey = "onboarding.furthestStep";
constexpr std::string_view completedKey = "onboarding.completed";
constexpr std::string_view skippedKey = "onboarding.skipped.";  // and the source
constexpr std::string_view yes = "true", no = "false";

constexpr std::string_view steps[] = {"linkedin", "resume", "about", "review", "answers", "automation", "done"};
constexpr std::string_view lastStep = "automation", done = "done";

int placeOf(std::string_view step) {  // -1 for what is no step
  const auto* found = std::ranges::find(steps, step);
  return found == std::end(steps) ? -1 : int(found - steps);
}

// Older versions had an account step in the place of the last one.
std::string stored(std::string step) { return step == "account" ? std::string(lastStep) : step; }

}  // namespace

Result<OnboardingState> Onboarding::State() const {
  store::Store& store = *TRY(core_.Store());
  Profiles::Merged merged = TRY(profiles_.Read());
  const std::string step = stored(TRY(store.Get(stepKey))), furthest = stored(TRY(store.Get(furthestKey)));
  const auto skipped = [&](std::string_view source) -> Result<bool> {
    return TRY(store.Get(fmt::format("{}{}", skippedKey, source))) == yes &&
           !merged.Layers.contains(std::string(source));
  };

  OnboardingState state;
  state.Completed = TRY(store.Get(completedKey)) == yes;
  state.Step = placeOf(step) < 0 ? steps[0] : std::string_view(step);
  if (state.Completed)
    state.Step = done;
  else if (state.Step == done)
    state.Step = lastStep;
  state.FurthestStep = placeOf(furthest) > placeOf(state.Step) ? furthest : state.Step;
  state.HasLinkedIn = merged.Layers.contains(std::string(profile::SourceLinkedIn));
  state.HasResume = merged.Layers.contains(std::string(profile::SourceResume));
  state.SkippedLinkedIn = TRY(skipped(profile::SourceLinkedIn));
  state.SkippedResume = TRY(skipped(profile::SourceResume));
  state.DismissedGaps = TRY(store.List(DismissedGapsKey));
  state.CatchUp =
      TRY(catchUp_.Find(store, state.Completed, state.HasLinkedIn || !state.SkippedLinkedIn, state.HasResume));
  state.Profile = std::move(merged.Profile);
  std::lock_guard telling(telling_);
  told_ = state.Profile;
  return state;
}

Result<OnboardingState> Onboarding::GetState() {
  return core_.Enter([&](store::Store&) { return State(); });
}

Result<void> Onboarding::SetStep(std::string step) {
  return core_.Enter([&](store::Store& store) -> Result<void> {
    const int place = placeOf(step);
    if (place < 0) return fail("unknown onboarding step {}", text::quoted(step));
    std::lock_guard stepping(stepping_);
    TRY(store.Set(stepKey, step));
    if (placeOf(TRY(store.Get(furthestKey))) >= place) return {};
    return store.Set(furthestKey, step);
  });
}

Result<void> Onboarding::SkipSource(std::string source) {
  return core_.Enter([&](store::Store& store) -> Result<void> {
    if (source != profile::SourceLinkedIn && source != profile::SourceResume)
      return fail("unknown source {}", text::quoted(source));
    return store.Set(fmt::format("{}{}", skippedKey, source), yes);
  });
}

Result<void> Onboarding::CompleteOnboarding() {
  return core_.Enter([&](store::Store& store) -> Result<void> {
    std::lock_guard stepping(stepping_);
    TRY(store.Set(completedKey, yes));
    TRY(store.Set(furthestKey, done));
    const auto last = store.Set(stepKey, done);
    core_.KickSync();
    service_.SyncProfilePicks();
    return last;
  });
}

Result<void> Onboarding::ReopenOnboarding() {
  return core_.Enter([](store::Store& store) { return store.Set(completedKey, no); });
}

Result<OnboardingState> Onboarding::SaveProfile(profile::Profile edited) {
  return core_.Enter([&](store::Store&) -> Result<OnboardingState> {
    const auto told = [&] {
      std::lock_guard telling(telling_);
      return told_;
    }();
    TRY(profiles_.Change([&](profile::Profile& merged) -> Result<bool> {
      merged = told && *told != merged ? sync::Combine(*told, edited, merged) : std::move(edited);
      return true;
    }));
    core_.RefilterJobs();
    return State();
  });
}

Result<OnboardingState> Onboarding::PrefillExclusions() {
  return core_.Enter([&](store::Store&) -> Result<OnboardingState> {
    if (TRY(profiles_.PrefillExclusions())) core_.RefilterJobs();
    return State();
  });
}

}  // namespace quillon::app
