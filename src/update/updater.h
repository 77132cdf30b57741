#pragma once
// Keeps the installed program current: looks for a newer release once an hour and when asked, downloads and installs it
// where the installation allows it, and says so where it doesn't.
//
// A release is installed while no application is being sent; the running program keeps the old version, and the new one
// runs after the next start.
#include "base/task.h"
#include "update/download.h"
#include "update/installation.h"

namespace quillon::update {

struct State {
  std::string CurrentVersion;
  bool Enabled = false;
  std::string DisabledReason;
  bool AutoCheck = false;
  // "idle", "disabled", "checking", "up_to_date", "available" (to be downloaded by the user), "downloading", "waiting"
  // (for applications that are being sent), "ready" (runs after a restart) or "error"
  std::string Status;
  std::string LatestVersion, Notes, ReleaseURL;
  std::string Install;  // the installation's kind
  bool SelfUpdate = false;
  std::string Action;   // what to offer: "download", "restart" or nothing
  double Progress = 0;  // of the download, from 0 to 1
  std::string Error;
  std::string Note;  // why this installation doesn't update itself
  std::string LastChecked;
  static void fields(auto& self, auto&& field) {
    field("currentVersion", self.CurrentVersion);
    field("enabled", self.Enabled);
    field("disabledReason", self.DisabledReason);
    field("autoCheck", self.AutoCheck);
    field("status", self.Status);
    field("latestVersion", self.LatestVersion);
    field("notes", self.Notes);
    field("releaseUrl", self.ReleaseURL);
    field("install", self.Install);
    field("selfUpdate", self.SelfUpdate);
    field("action", self.Action);
    field("progress", self.Progress);
    field("error", self.Error);
    field("note", self.Note);
    field("lastChecked", self.LastChecked);
  }
};

class Updater {
 public:
  struct Config {
    std::string CurrentVersion;
    std::string PublicKey;  // 32 bytes, or empty
    std::string ManifestURL;
    std::string Arch = "amd64";
    update::Install Install;
    Gate* Applying = nullptr;  // closed while a release is being installed
    net::Client* HTTP = nullptr;
    Duration Interval = 1h, FirstDelay = 20s, BusyPoll = 15s;
    std::function<void(const update::State&)> OnState;  // after every change, without a lock
    const quillon::Clock* Clock = &quillon::Clock::system();
  };
  explicit Updater(Config config);
  ~Updater() { Stop(); }

  void Start(bool autoCheck);  // the hourly looks; once
  void Stop();                 // ends them and a download, and waits for both
  update::State Check(const Context& context);
  update::State State() const;  // in the language of the moment
  update::State SetAutoCheck(bool on);
  // Whether a restart leads into a newer version. What was installed is looked at once more, whole.
  bool Ready();
  void Wait() { downloads_.wait(); }
  // After the window has closed: starts the new version when the user asked for it.
  Result<void> AfterExit(bool restart) const;

 private:
  using Time_ = std::chrono::steady_clock::time_point;
  // What runs after a restart. The next version may be on its way already.
  struct Installed {
    std::string Version, Notes, ReleaseURL;
    std::optional<update::Asset> Asset;  // unless another copy of the program has installed it
  };
  // Three texts of the state are kept as errors, because these speak the language in which they are shown.
  struct Facts {
    update::State State;
    std::optional<Error> Disabled, Failure, Note;
    std::optional<update::Updater::Installed> Installed;
    update::State Shown() const;
  };
  // A file that wasn't the manifest's is asked for again later each time.
  struct Refused {
    std::string SHA256;
    int Times = 0;
    Time_ Until;
    std::optional<Error> Why;
  };
  update::State change(const std::function<void(Facts&)>& change);
  void loop();
  update::State look(const Context& context, bool asked);
  update::State lookFailed(const std::string& checked, const Error& cause);
  // A newer version is there. `downloads` tells whether its download has begun, which then ends the look.
  update::State offer(const Manifest& manifest, const std::string& checked, bool asked, bool& downloads);
  void downloadAndInstall(const Manifest& manifest, const Asset& asset);
  std::optional<Installed> alreadyThere(const Manifest& manifest, const Asset& asset) const;
  Result<Installed> install(const Manifest& manifest, const Asset& asset, const Descriptor& staged,
                            const files::fs::path& path);
  void ready(const Installed& installed);
  void failed(const Error& cause);
  void refuse(const Asset& asset, const Error& why);
  std::optional<Error> noteOn(const Asset* asset) const;
  void tidy();

  const Config config_;
  const Place place_;
  net::Client& http_;
  const Context life_;
  mutable std::mutex mutex_;
  Signal replan_;
  Facts facts_;
  bool running_ = false;  // a look or a download is under way
  bool started_ = false, kicked_ = false;
  std::optional<Time_> lastCheck_;
  Refused refused_;
  files::fs::path stagedAt_;  // where this process has put downloads
  TaskGroup loops_, downloads_;
};

}  // namespace quillon::update
