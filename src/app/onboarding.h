#pragma once
// The first run: how far the user has come in it, and the profile that it puts together.
#include "app/catch_up.h"
#include "app/profiles.h"
#include "app/service_hooks.h"

namespace quillon::app {

// Everything the page wants to know of the candidate and of his first run.
struct OnboardingState {
  profile::Profile Profile;                             // merged
  bool HasLinkedIn = false, HasResume = false;          // read into the profile
  bool SkippedLinkedIn = false, SkippedResume = false;  // and not read later
  std::string Step;  // "linkedin", "resume", "about", "review", "answers", "automation" or "done"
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

class Onboarding {
 public:
  Onboarding(Core& core, Profiles& profiles, ServiceHooks& service, CatchUpOffer& catchUp)
      : core_(core), profiles_(profiles), service_(service), catchUp_(catchUp) {}

  Result<OnboardingState> State() const;  // for calls that have been let in already
  Result<OnboardingState> GetState();

  Result<void> SetStep(std::string step);
  Result<void> SkipSource(std::string source);  // "linkedin" or "resume"
  Result<void> CompleteOnboarding();
  Result<void> ReopenOnboarding();

  Result<OnboardingState> SaveProfile(profile::Profile edited);  // the merged profile, as the user wants it
  Result<OnboardingState> PrefillExclusions();

 private:
  Core& core_;
  Profiles& profiles_;
  ServiceHooks& service_;
  CatchUpOffer& catchUp_;
  std::mutex stepping_;  // so that the furthest step never moves back
  // What the page was last told, and edits. Another computer may have changed the profile since.
  mutable std::mutex telling_;
  mutable std::optional<profile::Profile> told_;
};

}  // namespace quillon::app
