#pragma once
// Fills the profile from what the candidate has already written.
#include "app/profile_page.h"
#include "app/resume_reviews.h"

namespace quillon::app {

// A LinkedIn account that plainly isn't that of the person whose profile this is.
struct OtherMember {
  std::string Name;     // on LinkedIn; the address of his page where it shows none
  std::string Profile;  // the name in the profile here
  static void fields(auto& self, auto&& field) {
    field("name", self.Name);
    field("profile", self.Profile);
  }
};

struct ImportResult {
  OnboardingState State;  // afterwards
  std::string Outcome;    // "imported", "cancelled", or "other": nothing was taken over before the user has said so
  profile::ImportDiff Added;
  std::vector<profile::Change> Changes;  // everything that was added, one by one
  std::vector<std::string> LeftOut;      // lines of the résumé that have no place in a profile
  std::optional<OtherMember> Other;
  static void fields(auto& self, auto&& field) {
    field("state", self.State);
    field("outcome", self.Outcome);
    field("added", self.Added);
    field("changes", self.Changes);
    field("leftOut", self.LeftOut);
    field("other", self.Other);
  }
};

struct ResumeApplyResult {
  OnboardingState State;  // afterwards
  std::string Outcome;    // "applied", or "changed" when the profile had changed: then there is a new review
  int64_t Applied = 0;
  std::optional<ResumeReview> Review;
  static void fields(auto& self, auto&& field) {
    field("state", self.State);
    field("outcome", self.Outcome);
    field("applied", self.Applied);
    field("review", self.Review);
  }
};

class ProfileImports {
 public:
  ProfileImports(Core& core, Profiles& profiles, ServiceHooks& service, ProfilePage& page);

  // Lets the user choose a résumé and reads it. The event "resume:status" tells how far it is: "reading_file",
  // "extracting", and at the end "done" or "error".
  Result<ImportResult> ImportResume();

  // Lets the user sign in to LinkedIn in a window of his own and reads his profile there. The event "linkedin:status"
  // tells how far it is.
  Result<ImportResult> ConnectLinkedIn();
  // What becomes of a profile in another name: "use" takes it over, "leave" forgets it and signs out of that account.
  Result<ImportResult> ResolveLinkedInMember(std::string choice);
  // Takes the last LinkedIn import back, as long as nothing else has changed the profile since.
  Result<OnboardingState> UndoLinkedInImport();

  // A later résumé changes nothing until the user has seen what it would change.
  Result<ResumeReview> PreviewResumeImport();
  Result<ResumeApplyResult> ApplyResumeImport(std::string token, std::vector<profile::Decision> decisions);
  void CancelResumeImport(std::string token) { reviews_.Cancel(token); }  // an empty one means any
  Result<OnboardingState> UndoResumeImport();

 private:
  Result<files::fs::path> chooseResume();  // empty when he chose none
  Result<Turn::Hold> alone();              // one import at a time
  void tellStatus(std::string_view status);
  Result<ImportResult> importResume(store::Store& store, const files::fs::path& file);
  // Keeps a profile as the layer of its source, in the place of the one before.
  Result<ImportResult> saveImport(store::Store& store, std::string_view source, const profile::Profile& profile);
  Result<ImportResult> takeLinkedIn(store::Store& store, const profile::Profile& profile);

  Core& core_;
  Profiles& profiles_;
  ServiceHooks& service_;
  ProfilePage& page_;
  ResumeReviews reviews_;

  struct Doubtful {
    profile::Profile profile;
    OtherMember member;
  };
  std::mutex doubting_;
  std::optional<Doubtful> doubtful_;  // read from LinkedIn, and the user hasn't said whose it is
};

}  // namespace quillon::app
