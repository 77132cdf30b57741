#pragma once
// The integrations as the interface shows them.
#include <string>
#include <vector>

#include "base/json.h"

namespace quillon::integrations {

struct IntegrationInfo {
  std::string ID, Name;
  std::string InstalledVersion, AvailableVersion;  // may be empty
  std::string AvailableDigest, AvailablePolicy;    // what an approval is for
  std::string Channel = "stable";
  std::string Status = "bundled";  // or current, available, waiting, downloading, error, app_update_required, revoked,
                                   // not_downloaded
  std::string Notes, Error;
  bool RequiresApproval = false;            // it wants to touch something else than the installed one
  std::vector<std::string> Hosts;           // that the available version asks for
  std::vector<std::string> InstalledHosts;  // and those of the installed one, as far as the catalog lists it
  bool AutomaticSubmission = false;
  std::string ErrorCode;  // policy_changed, update_failed, beta_blocked, expired, not_downloaded, sign_in
  bool Beta = false;      // the installed version is one
  static void fields(auto& self, auto&& field) {
    field("id", self.ID);
    field("name", self.Name);
    field("installedVersion", self.InstalledVersion);
    field("availableVersion", self.AvailableVersion);
    field("availableDigest", self.AvailableDigest);
    field("availablePolicy", self.AvailablePolicy);
    field("channel", self.Channel);
    field("status", self.Status);
    field("notes", self.Notes);
    field("error", self.Error);
    field("requiresApproval", self.RequiresApproval);
    field("hosts", self.Hosts);
    field("installedHosts", self.InstalledHosts);
    field("automaticSubmission", self.AutomaticSubmission);
    field("errorCode", self.ErrorCode);
    field("beta", self.Beta);
  }
};

struct IntegrationState {
  bool Enabled = false;  // this build takes updates
  std::string DisabledReason;
  bool AutoUpdate = false, BetaEnabled = false;
  bool Checking = false;
  std::string LastChecked;  // RFC 3339, or empty
  std::string Error;
  std::string ErrorCode;     // check_failed, trust
  bool Expired = false;      // nobody has confirmed the catalog for too long
  bool ClockBehind = false;  // and that is because of this computer's clock
  std::string Recipes;       // what becomes of missing descriptions: "", downloading, sign_in, unavailable
  std::vector<IntegrationInfo> Integrations;
  static void fields(auto& self, auto&& field) {
    field("enabled", self.Enabled);
    field("disabledReason", self.DisabledReason);
    field("autoUpdate", self.AutoUpdate);
    field("betaEnabled", self.BetaEnabled);
    field("checking", self.Checking);
    field("lastChecked", self.LastChecked);
    field("error", self.Error);
    field("errorCode", self.ErrorCode);
    field("expired", self.Expired);
    field("clockBehind", self.ClockBehind);
    field("recipes", self.Recipes);
    field("integrations", self.Integrations);
  }
};

}  // namespace quillon::integrations
