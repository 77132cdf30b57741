#pragma once
// Whether LinkedIn can be read here: who must sign in again, why, and the windows in which he does.
#include "assist/steps.h"

namespace quillon::assist {

// What the page shows of reading in the background; also the payload of "linkedin:background".
struct LinkedInBackground {
  bool NeedsSignIn = false;
  std::string Reason;  // "captcha", "checkpoint" or "signed_out"
  std::optional<Time> Since;
  bool SigningIn = false;   // the window for it is open
  bool ShowWindow = false;  // while reading
  int64_t Diagnostics = 0;  // that can be copied
  bool SignInHere = false;  // his profile was read on another computer
  static void fields(auto& self, auto&& field) {
    field("needsSignIn", self.NeedsSignIn);
    field("reason", self.Reason);
    field("since", self.Since);
    field("signingIn", self.SigningIn);
    field("showWindow", self.ShowWindow);
    field("diagnostics", self.Diagnostics);
    field("signInHere", self.SignInHere);
  }
};

// LinkedIn isn't read in the background while the user has to sign in again.
inline const Error ErrSignInFirst =
    i18n::E("Sign in to LinkedIn again first: Quillon stopped reading it in the background",
            "Entre no LinkedIn de novo primeiro: o Quillon parou de lê-lo em segundo plano");

class SignIns {
 public:
  SignIns(const Outside& outside, linkedin::Assistant& assistant, Warnings& warnings, Steps& steps)
      : outside_(outside), assistant_(assistant), warnings_(warnings), steps_(steps) {}

  Result<LinkedInBackground> GetLinkedInBackground() const;
  Result<LinkedInBackground> SetLinkedInShowWindow(bool show);
  Result<LinkedInBackground> LinkedInSignInAgain();  // waits for the user
  Result<int64_t> CopyLinkedInDiagnostics();         // answers how many there were
  void CancelLinkedIn();                             // a sign-in, or a profile that is being read

  // Lets the user sign in, reads his profile and hands it to `keep`. False when he cancelled it.
  Result<bool> ReadProfile(const std::function<Result<void>(const profile::Profile&)>& keep);

  // The reason why he must sign in again, or nothing.
  struct Need {
    std::string Reason;
    Time At;
    static void fields(auto& self, auto&& field) {
      field("reason", self.Reason);
      field("at", self.At);
    }
  };
  Result<std::optional<Need>> Needed() const;
  bool Here() const;  // he has signed in on this computer

  void NoteRead() const;  // a profile or a page was read
  Result<void> Worked();  // LinkedIn answered as to a signed-in user
  // It may be somebody else's account: until Worked, nothing is read there by itself.
  Result<void> Doubt();
  // It is: the program's browser forgets it, and the user signs in anew the next time.
  Result<void> SignOut();
  // What a read's error means to the user: a sign-in that LinkedIn asks for and a warning are kept, any other error
  // comes back as it is.
  Error Explained(const Error& error);
  void ApplyShowWindow() const;
  void SaveDiagnostic(const linkedin::Diagnostic& diagnostic) const;
  void Emit() const;

 private:
  files::fs::path diagnostics() const { return outside_.Store.Dir() / "diagnostics"; }
  bool showWindow() const;
  bool usedLinkedIn() const;
  // The context of a window in which the user signs in, known to CancelLinkedIn while it goes on.
  struct Visit;

  const Outside& outside_;
  linkedin::Assistant& assistant_;
  Warnings& warnings_;
  Steps& steps_;
  mutable std::mutex emitting_;  // taken before mutex_
  mutable std::mutex mutex_;
  std::optional<Context> cancel_;
  bool signingIn_ = false;
};

}  // namespace quillon::assist
