#pragma once
// Help with the profile: what it lacks, which roles suit it, where to look for them, and what forms will ask.
#include "app/profiles.h"
#include "app/service_hooks.h"

namespace quillon::app {

class ProfileAdvice {
 public:
  ProfileAdvice(Core& core, Profiles& profiles, ServiceHooks& service)
      : core_(core), profiles_(profiles), service_(service) {}

  Result<std::vector<profile::Gap>> ReviewProfile();  // the weaknesses that the Quillon service finds
  Result<void> DismissGap(std::string id);
  Result<std::vector<profile::Answer>> DefaultAnswers();

  // Both give up after 15 seconds, and answer nothing to a user who isn't signed in.
  std::vector<std::string> SuggestRoles(profile::Profile profile);
  Result<List<tasks::PickedBoard>> SearchBoards(std::string company);

 private:
  Core& core_;
  Profiles& profiles_;
  ServiceHooks& service_;
};

}  // namespace quillon::app
