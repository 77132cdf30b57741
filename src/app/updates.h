#pragma once
#include "app/core.h"
#include "update/updater.h"

namespace quillon::app {

inline const Error ErrRestarting =
    i18n::E("the app is restarting to install an update", "o app está reiniciando para instalar uma atualização");

// The program renews itself. The updater is made when the window is up, and outlives it: a restart into the new version
// comes last of all.
class Updates {
 public:
  explicit Updates(Core& core) : core_(core) {}
  static std::string Key();  // signs new versions: 32 bytes, or nothing in a build that trusts nobody
  void Start();
  void Stop();  // no look and no download goes on
  // After the window has closed and everything has ended: starts the new version when the user asked for it.
  void AfterExit();

  // For whoever applies to jobs: waits while something is installed, and begins nothing before a restart.
  Result<Gate::Hold> BeginApply(const Context& context);

  Result<update::State> GetUpdateState();
  Result<update::State> CheckForUpdates();
  Result<update::State> SetAutoUpdateCheck(bool on);
  Result<void> RestartToUpdate();
  Result<void> OpenReleasePage();

 private:
  Result<update::Updater*> updater() const;

  Core& core_;
  mutable std::mutex mutex_;
  std::unique_ptr<update::Updater> updater_;
  std::atomic<bool> restarting_ = false;
};

}  // namespace quillon::app
