#pragma once
// The integrations as one part of the program: it builds the manager, keeps it going in the background, and does what
// their screen asks for. It knows no window.
#include <functional>
#include <memory>
#include <mutex>
#include <optional>
#include <string>
#include <vector>

#include "adapters/registry.h"
#include "integrations/manager.h"

namespace quillon::integrations {

// What the integrations' screen shows.
struct PlatformIntegrations : IntegrationState {
  std::string Notice;  // why updates pause: reset_needed, trust, clock, offline, check_failed, or empty
  bool CanReset = false;
  std::string Freshness;  // why nobody confirms the newest catalog: unreachable, clock, pending, stale, rejected, other
  static void fields(auto& self, auto&& field) {
    IntegrationState::fields(self, field);
    field("notice", self.Notice);
    field("canReset", self.CanReset);
    field("freshness", self.Freshness);
  }
};

// The site descriptions that one application may use, each bound to what it may touch.
struct InstalledSites {
  std::vector<adapters::BoundRecipe> Recipes;  // by id
  std::map<std::string, Error> Errors;         // by id: why a site has none
};

class Platforms {
 public:
  struct Options {
    files::fs::path Dir;  // the folder "integrations" of the data folder; empty when there is no data folder
    std::shared_ptr<api::Client> Client;                // of the Quillon service, which delivers everything
    std::shared_ptr<adapters::BundledRecipes> Recipes;  // into which this build's descriptions are installed
    std::string ReleaseKeys, TimestampKeys;             // as keys.h reads them; without the first there are no updates
    std::vector<std::string> UpdateKeys;  // that sign the program itself: none of them may sign anything here
    std::string Version;                  // of the program
    std::string InstallID;
    Gate* Applying = nullptr;
    net::Client* HTTP = nullptr;  // null: the shared one
    const quillon::Clock* Clock = &quillon::Clock::system();
    std::function<void()> Changed = {};  // other sites may be installed now; told by Run
  };
  explicit Platforms(Options options);
  ~Platforms();

  // Downloads what is missing, looks for updates at once and every six hours, and installs what had to wait. What
  // failed is tried again within minutes, and then less and less often. Returns when the context ends.
  void Run(const Context& context);
  void SignedIn();  // what needed an account can be downloaded now

  // ---- for applications
  // The installed ones. A version that the user reviewed takes the place of the installed one.
  Result<InstalledSites> Installed(std::string_view reviewedID = {}, std::string_view reviewedDigest = {});
  // The same, and what is still missing, or the word that nothing was taken back, is asked for first: for at most 30
  // seconds.
  Result<InstalledSites> ForApplication(const Context& context, std::string_view reviewedID = {},
                                        std::string_view reviewedDigest = {});
  // The same with a version that Current()->CheckOne() got ready, to be tried in a dry run.
  Result<InstalledSites> ForPreview(std::string_view id, std::string_view digest);
  bool IsActive(const adapters::Identity& identity);                             // installed, and may be used
  const adapters::BundledRecipes& Recipes() const { return *options_.Recipes; }  // of this build

  // Another one after a reset.
  std::shared_ptr<Manager> Current();

  // ---- the screen; each answers what there is to see afterwards
  Result<PlatformIntegrations> GetPlatformIntegrations(const Context& context);
  Result<PlatformIntegrations> CheckPlatformIntegrationUpdates(const Context& context);
  // Exactly the version that the user was shown.
  Result<PlatformIntegrations> UpdatePlatformIntegration(const Context& context, const std::string& id,
                                                         const std::string& digest, const std::string& policy);
  Result<PlatformIntegrations> RetryPlatformIntegration(const Context& context, const std::string& id);
  Result<PlatformIntegrations> UpdateAllPlatformIntegrations(const Context& context);
  Result<PlatformIntegrations> SetPlatformIntegrationAutoUpdate(const Context& context, bool on);
  Result<PlatformIntegrations> SetPlatformIntegrationBeta(const Context& context, bool on);
  Result<PlatformIntegrations> ResetPlatformIntegrationCache(const Context& context);

 private:
  Result<Config> config() const;
  void build(const std::function<Result<std::unique_ptr<Manager>>(Config)>& make);  // needs mutex_
  InstalledSites bind(Resolution resolution) const;
  PlatformIntegrations view();
  // Runs an action on the current manager, which no reset replaces meanwhile.
  Result<PlatformIntegrations> act(const Context& context, const std::function<Result<void>(Manager&)>& action);

  const Options options_;
  Gate using_;  // operations are inside; a reset closes it
  std::mutex mutex_;
  std::shared_ptr<Manager> manager_;
  std::optional<Error> broken_;  // why the manager in use takes no updates
  std::mutex waking_;
  Signal woken_;
  bool signedIn_ = false;
};

}  // namespace quillon::integrations
