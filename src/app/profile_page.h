#pragma once
// The profile as the page shows it and the user edits it.
#include "app/catch_up.h"
#include "app/onboarding.h"
#include "app/profiles.h"

namespace quillon::app {

// Everything the page wants to know of the candidate and of his first run. The page's contract (frontend/contract.json)
// has it under this name.
struct OnboardingState {
  profile::Profile Profile;                             // merged
  bool HasLinkedIn = false, HasResume = false;          // read into the profile
  bool SkippedLinkedIn = false, SkippedResume = false;  // and not read later
  std::string Step;                                     // Onboarding::Progress
  std::string FurthestStep;
  bool Completed = false;
  std::vector<std::string> DismissedGaps;
  std::optional<app::CatchUp> CatchUp;
  static void fields(auto& self, auto&& field) {
    field("profile", self.Profile);
    field("hasLinkedIn", self.HasLinkedIn);
    field("hasResume", self.HasResume);
    field("skippedLinkedIn", self.SkippedLinkedIn);
    field("skippedResume", self.SkippedResume);
    field("step", self.Step);
    field("furthestStep", self.FurthestStep);
    field("completed", self.Completed);
    field("dismissedGaps", self.DismissedGaps);
    field("catchUp", self.CatchUp);
  }
};

class ProfilePage {
 public:
  ProfilePage(Core& core, Profiles& profiles, Onboarding& onboarding, CatchUpOffer& catchUp)
      : core_(core), profiles_(profiles), onboarding_(onboarding), catchUp_(catchUp) {}

  Result<OnboardingState> State() const;  // for calls that have been let in already
  Result<OnboardingState> GetState();

  Result<OnboardingState> SaveProfile(profile::Profile edited);  // the merged profile, as the user wants it
  Result<OnboardingState> PrefillExclusions();

 private:
  Core& core_;
  Profiles& profiles_;
  Onboarding& onboarding_;
  CatchUpOffer& catchUp_;
  // What the page was last told, and edits. Another computer may have changed the profile since.
  mutable std::mutex telling_;
  mutable std::optional<profile::Profile> told_;
};

}  // namespace quillon::app
