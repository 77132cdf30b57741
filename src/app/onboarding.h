#pragma once
// The first run: how far the user has come in it.
#include "app/service_hooks.h"

namespace quillon::app {

class Onboarding {
 public:
  Onboarding(Core& core, ServiceHooks& service) : core_(core), service_(service) {}

  struct Progress {
    std::string Step;  // "linkedin", "resume", "about", "review", "answers", "automation" or "done"
    std::string FurthestStep;
    bool Completed = false;
    bool SkippedLinkedIn = false, SkippedResume = false;  // he may have had them read later
  };
  Result<Progress> Read(store::Store& store) const;

  Result<void> SetStep(std::string step);
  Result<void> SkipSource(std::string source);  // "linkedin" or "resume"
  Result<void> CompleteOnboarding();
  Result<void> ReopenOnboarding();

 private:
  Core& core_;
  ServiceHooks& service_;
  std::mutex stepping_;  // so that the furthest step never moves back
};

}  // namespace quillon::app
