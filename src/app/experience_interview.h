#pragma once
// The interview in which the Quillon service asks the candidate about his work and drafts entries for the bank.
#include "app/profiles.h"
#include "app/service_hooks.h"

namespace quillon::app {

class ExperienceInterview {
 public:
  ExperienceInterview(Core& core, Profiles& profiles, ServiceHooks& service)
      : core_(core), profiles_(profiles), service_(service) {}

  // The next question, or a draft from the answers so far. One at a time: a second one is refused at once.
  Result<tasks::InterviewExperienceResponse> InterviewStep(List<tasks::InterviewTurn> turns, bool finish);

 private:
  Core& core_;
  Profiles& profiles_;
  ServiceHooks& service_;
  Turn thinking_;
};

}  // namespace quillon::app
