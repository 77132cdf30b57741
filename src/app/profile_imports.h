#pragma once
// Fills the profile from what the candidate has already written.
#include "app/onboarding.h"

namespace quillon::app {

struct ImportResult {
  OnboardingState State;  // afterwards
  std::string Outcome;    // "imported" or "cancelled"
  profile::ImportDiff Added;
  static void fields(auto& self, auto&& field) {
    field("state", self.State);
    field("outcome", self.Outcome);
    field("added", self.Added);
  }
};

class ProfileImports {
 public:
  ProfileImports(Core& core, Profiles& profiles, ServiceHooks& service, Onboarding& onboarding)
      : core_(core), profiles_(profiles), service_(service), onboarding_(onboarding) {}

  // Lets the user choose a résumé and reads it. The event "resume:status" tells how far it is: "reading_file",
  // "extracting", and at the end "done" or "error".
  Result<ImportResult> ImportResume();

 private:
  Result<ImportResult> importResume(store::Store& store, const files::fs::path& file);
  // Keeps a profile as the layer of its source, in the place of the one before.
  Result<ImportResult> saveImport(store::Store& store, std::string_view source, const profile::Profile& profile);

  Core& core_;
  Profiles& profiles_;
  ServiceHooks& service_;
  Onboarding& onboarding_;
};

}  // namespace quillon::app
