/*
 * Keeps the user's place in the first run as a few keys in the store and works out from them what
 * the page shows. The writing methods go through the core's Enter, while Read is handed the store
 * and changes nothing. Step is where the user is and may go back; the furthest step only moves
 * forward, which is why SetStep and CompleteOnboarding share a lock.
 */
#include "app/onboarding.h"

#include <algorithm>

#include "base/text.h"
#include "profile/profile.h"
#include "sync/state_keys.h"

namespace quillon::app {
namespace {

// The order counts: a step's index is its place, and places are compared to tell which is further.
constexpr std::string_view steps[] = {"linkedin", "resume", "about", "review", "answers", "automation", "done"};
constexpr std::string_view lastStep = "automation", done = "done";

int placeOf(std::string_view step) {  // -1 for what is no step
  const auto* found = std::ranges::find(steps, step);
  return found == std::end(steps) ? -1 : int(found - steps);
}

// Older versions had an account step in the place of the last one.
std::string stored(std::string step) { return step == "account" ? std::string(lastStep) : step; }

}  // namespace

Result<Onboarding::Progress> Onboarding::Read(store::Store& store) const {
  const std::string step = stored(TRY(store.Get(sync::StepKey))),
                    furthest = stored(TRY(store.Get(sync::FurthestStepKey)));
  const auto skipped = [&](std::string_view source) -> Result<bool> {
    return TRY(store.Get(fmt::format("{}{}", sync::SkippedKey, source))) == sync::KeptYes;
  };
  Progress progress;
  progress.SkippedLinkedIn = TRY(skipped(profile::SourceLinkedIn));
  progress.SkippedResume = TRY(skipped(profile::SourceResume));
  progress.Completed = TRY(store.Get(sync::CompletedKey)) == sync::KeptYes;
  // Nothing stored, or a word that is no step, starts at "linkedin".
  progress.Step = placeOf(step) < 0 ? steps[0] : std::string_view(step);
  // Completed decides over the stored step. After reopening, the step is still "done", so the user
  // is put at "automation", the last one he can work on.
  if (progress.Completed)
    progress.Step = done;
  else if (progress.Step == done)
    progress.Step = lastStep;
  // With "about" (2) and a stored "review" (3), it is "review". An unknown word has place -1 and
  // never wins.
  progress.FurthestStep = placeOf(furthest) > placeOf(progress.Step) ? furthest : progress.Step;
  return progress;
}

Result<void> Onboarding::SetStep(std::string step) {
  return core_.Enter([&](store::Store& store) -> Result<void> {
    const int place = placeOf(step);
    if (place < 0) return fail("unknown onboarding step {}", text::quoted(step));
    // Reading the furthest step and writing it must not be split by another call, or a lower step
    // could overwrite a higher one.
    std::lock_guard stepping(stepping_);
    TRY(store.Set(sync::StepKey, step));
    if (placeOf(TRY(store.Get(sync::FurthestStepKey))) >= place) return {};
    return store.Set(sync::FurthestStepKey, step);
  });
}

Result<void> Onboarding::SkipSource(std::string source) {
  return core_.Enter([&](store::Store& store) -> Result<void> {
    if (source != profile::SourceLinkedIn && source != profile::SourceResume)
      return fail("unknown source {}", text::quoted(source));
    return store.Set(fmt::format("{}{}", sync::SkippedKey, source), sync::KeptYes);
  });
}

Result<void> Onboarding::CompleteOnboarding() {
  return core_.Enter([&](store::Store& store) -> Result<void> {
    std::lock_guard stepping(stepping_);
    // Written first: if a later write fails, Read already says "done".
    TRY(store.Set(sync::CompletedKey, sync::KeptYes));
    TRY(store.Set(sync::FurthestStepKey, done));
    // Its result is returned only at the end, so the sync and the picks are started even if this
    // write fails.
    const auto last = store.Set(sync::StepKey, done);
    core_.KickSync();
    service_.SyncProfilePicks();
    return last;
  });
}

Result<void> Onboarding::ReopenOnboarding() {
  // Leaves both steps as they are, so the user can still go to all he had reached.
  return core_.Enter([](store::Store& store) { return store.Set(sync::CompletedKey, sync::KeptNo); });
}

}  // namespace quillon::app
