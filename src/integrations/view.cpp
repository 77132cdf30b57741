// What the interface sees of the integrations.
#include "integrations/ledger_internal.h"

namespace quillon::integrations {

// Turns the ledger's records into what the interface shows. Refresh rebuilds the stored View, with
// one info() for each known id and recipes() for the state of the downloads. Shown hands out a
// copy of it and adds the trust error and the expiry at that moment. A new failure, say, reaches
// the interface only through another Refresh. recipes() answers "" unless some active digest is
// among the Missing, and BaselineError counts only while nothing is being fetched.
std::string_view Ledger::recipes() const {
  const bool waiting =
      std::ranges::any_of(Missing, [&](const auto& entry) { return entry.second.Digest == Active(entry.first); });
  if (!waiting) return "";
  if (Fetching || !BaselineError) return "downloading";
  return BaselineError->is(ErrSignInToDownload) ? "sign_in" : "unavailable";
}

// Later lines win over earlier ones.
IntegrationInfo Ledger::info(const std::string& id) const {
  const std::string_view active = Active(id);
  const auto bundled = Bundled.find(id), missing = Missing.find(id);
  IntegrationInfo info{.ID = id};
  // The name of a missing package goes before that of a bundled one; a release's name comes next,
  // and the id itself last.
  if (missing != Missing.end())
    info.Name = missing->second.Name;
  else if (bundled != Bundled.end())
    info.Name = bundled->second.Name;
  info.Beta = IsBeta(id, active);
  if (bundled != Bundled.end() && bundled->second.Digest == active) info.InstalledVersion = bundled->second.Version;

  for (const Release* release : Catalog->of(id)) {
    if (info.Name.empty()) info.Name = release->Name;
    if (release->Digest != active) continue;
    info.InstalledVersion = release->Version;
    info.InstalledHosts = release->Hosts;
    info.Status = release->Revoked ? "revoked" : "current";
  }
  if (info.Name.empty()) info.Name = id;

  const std::string_view selected = Selected(id);
  // Without a selection, or when the catalog doesn't hold the selected digest, the Available
  // fields stay unset and the status found so far stands.
  if (const Release* release = selected.empty() ? nullptr : Catalog->find(id, selected)) {
    info.AvailableVersion = release->Version;
    info.AvailableDigest = release->Digest;
    info.AvailablePolicy = release->Policy;
    info.Notes = release->Notes;
    info.Channel = release->Channel;
    info.Hosts = release->Hosts;
    info.AutomaticSubmission = release->AutoReady;
    info.RequiresApproval = !PolicyApproved(id, release->Policy);
    // The first reason that applies wins. Approval comes last, so it matters only when the
    // selected digest is already active: then the same package carries a policy that isn't
    // approved.
    if (release->Revoked) {
      info.Status = "revoked";
    } else if (!release->Compatible) {
      info.Status = "app_update_required";
    } else if (release->Digest != active) {
      info.Status = IsPending(*release) ? "waiting" : "available";
    } else if (info.RequiresApproval) {
      info.Status = "error";
      info.ErrorCode = "policy_changed";
      info.Error = "The permission policy changed without a new package version. Check for an updated release.";
    }
  }

  if (const auto failure = Failures.find(id); failure != Failures.end()) {
    info.Status = "error";
    info.ErrorCode = "update_failed";
    info.Error = failure->second;
  }
  if (info.Beta && !Saved.Beta) {
    info.Status = "error";
    info.ErrorCode = "beta_blocked";
    info.Error =
        "Beta updates are disabled. The installed beta cannot run until a stable integration update is reviewed and "
        "approved, or beta updates are enabled again.";
  }
  // Comes last, so it hides a failure or a blocked beta. A version found in the catalog is kept.
  if (missing != Missing.end() && missing->second.Digest == active) {
    info.Status = "not_downloaded";
    info.ErrorCode = BaselineError && BaselineError->is(ErrSignInToDownload) ? "sign_in" : "not_downloaded";
    info.Error = ErrNotDownloaded.text();
    if (info.InstalledVersion.empty()) info.InstalledVersion = missing->second.Version;
  }
  return info;
}

void Ledger::Refresh() {
  ++Revision;
  View.AutoUpdate = Saved.AutoUpdate;
  View.BetaEnabled = Saved.Beta;
  View.LastChecked = Saved.LastChecked;
  View.Recipes = recipes();
  // A set, so that an id which is both bundled and in the catalog gets one entry, and the entries
  // are ordered by id.
  std::set<std::string> ids;
  for (const auto* packages : {&Bundled, &Missing})
    for (const auto& [id, package] : *packages) ids.insert(id);
  for (const Release& release : Catalog->Releases) ids.insert(release.ID);
  View.Integrations.clear();
  for (const std::string& id : ids) View.Integrations.push_back(info(id));
}

IntegrationState Ledger::Shown() const {
  // The marks below go on this copy, so View keeps the real statuses for a time when the metadata
  // is valid again.
  IntegrationState shown = View;
  if (TrustError) {
    shown.Error = TrustError->text();
    shown.ErrorCode = "trust";
  }
  // Time passes without any change: judged at every look.
  shown.Expired = Expired();
  if (!shown.Expired) return shown;
  shown.ClockBehind = ClockBehind();
  for (IntegrationInfo& info : shown.Integrations) {
    const std::string_view active = Active(info.ID);
    const auto ofThisBuild = [&](const auto& packages) {
      const auto package = packages.find(info.ID);
      return package != packages.end() && package->second.Digest == active;
    };
    // An entry keeps its status only if its active digest is the bundled or the missing one. An id
    // that stands only in the catalog is marked too.
    if (ofThisBuild(Bundled) || ofThisBuild(Missing)) continue;
    info.Status = "error";
    info.ErrorCode = "expired";
    info.Error = "Integration security metadata expired. Check for updates before applying.";
  }
  return shown;
}

}  // namespace quillon::integrations
