/*
 * Gives a build without a sandbox the same calls as one that has it: the view comes back with its
 * defaults, and whatever would act fails with one shared error and changes nothing.
 */
#pragma once
// Builds for trying the program out with prepared data answer these calls. This one is none.
#include <string>
#include <vector>

#include "app/profile_imports.h"

namespace quillon::app {

struct SandboxView {
  bool Enabled = false;
  std::string Backend;
  bool Production = false;
  std::string Email, Name, Password, Scenario;
  std::vector<std::string> Scenarios;
  bool CleanupPending = false;
  std::string LastError, ResumePath;
  bool Deleted = false, ResumeSignup = false;
  // The keys under which the view is written as JSON; a reader depends on these names, not on
  // those of the members.
  static void fields(auto& self, auto&& field) {
    field("enabled", self.Enabled);
    field("backend", self.Backend);
    field("production", self.Production);
    field("email", self.Email);
    field("name", self.Name);
    field("password", self.Password);
    field("scenario", self.Scenario);
    field("scenarios", self.Scenarios);
    field("cleanupPending", self.CleanupPending);
    field("lastError", self.LastError);
    field("resumePath", self.ResumePath);
    field("deleted", self.Deleted);
    field("resumeSignup", self.ResumeSignup);
  }
};

// Inline, so that all files including this header share one object.
inline const Error ErrNoSandbox{"not a sandbox build"};

class Sandbox {
 public:
  // Succeeds where the others fail, so a caller can ask first and read from `enabled` that there
  // is no sandbox.
  SandboxView GetSandbox() { return {}; }
  Result<SandboxView> SetSandboxScenario(std::string) { return fail(ErrNoSandbox); }
  Result<ImportResult> ImportSandboxLinkedIn(std::string) { return fail(ErrNoSandbox); }
  Result<void> FinishSandbox(bool) { return fail(ErrNoSandbox); }
};

}  // namespace quillon::app
