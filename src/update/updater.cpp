#include "update/updater.h"

#include "base/log.h"
#include "base/text.h"
#include "i18n/i18n.h"

namespace quillon::update {
namespace {

const Error noKey = i18n::E("This build has no update key, so it can't verify updates.",
                            "Esta versão não tem chave de atualização, então não consegue verificar atualizações.");
const Error noHTTPS =
    i18n::E("The update address must be an https URL.", "O endereço de atualização precisa ser uma URL https.");
const Error notPublished =
    i18n::E("No update information is published yet.", "Ainda não há informações de atualização publicadas.");
const Error noPackage = i18n::E("This release has no package that can update this installation.",
                                "Esta versão não tem um pacote que atualize esta instalação.");
const Error readOnly = i18n::E(
    "The AppImage's folder is not writable, so it can't be replaced: download the new version from the release "
    "page.",
    "Não é possível gravar na pasta do AppImage, então ele não pode ser substituído: baixe a nova versão na "
    "página de lançamento.");
const Error unpacked = i18n::E(
    "This copy was installed from the tarball: download the new version from the release page and run "
    "install.sh again.",
    "Esta cópia foi instalada pelo tarball: baixe a nova versão na página de lançamento e rode o install.sh de "
    "novo.");

Error development(const std::string& version) {
  return i18n::E("This is a development build (" + version + "): it does not update itself.",
                 "Esta é uma versão de desenvolvimento (" + version + "): ela não se atualiza sozinha.");
}

}  // namespace

update::State Updater::Facts::Shown() const {
  update::State shown = State;
  if (Disabled) shown.DisabledReason = Disabled->text();
  if (Failure) shown.Error = Failure->text();
  if (Note) shown.Note = Note->text();
  return shown;
}

Updater::Updater(Config config)
    : config_(std::move(config)), http_(config_.HTTP ? *config_.HTTP : net::Client::shared()) {
  update::State& state = facts_.State;
  state.CurrentVersion = config_.CurrentVersion;
  state.AutoCheck = true;
  state.Install = config_.Install.Kind;
  state.SelfUpdate = config_.Install.SelfUpdate();
  if (!IsNewer(config_.CurrentVersion, "0.0.0"))
    facts_.Disabled = development(config_.CurrentVersion);
  else if (config_.PublicKey.size() != 32)
    facts_.Disabled = noKey;
  else if (!CheckHTTPS(config_.ManifestURL))
    facts_.Disabled = noHTTPS;
  state.Enabled = !facts_.Disabled;
  state.Status = state.Enabled ? "idle" : "disabled";
}

update::State Updater::change(const std::function<void(Facts&)>& change) {
  update::State shown;
  {
    std::lock_guard lock(mutex_);
    change(facts_);
    shown = facts_.Shown();
  }
  if (config_.OnState) config_.OnState(shown);
  return shown;
}

update::State Updater::State() const {
  std::lock_guard lock(mutex_);
  return facts_.Shown();
}

bool Updater::Ready() const {
  std::lock_guard lock(mutex_);
  return facts_.State.Status == "ready";
}

// ---- the hourly looks ---------------------------------------------------------------------------------------------

void Updater::Start(bool autoCheck) {
  const update::State state = change([&](Facts& facts) { facts.State.AutoCheck = autoCheck; });
  {
    std::lock_guard lock(mutex_);
    if (!state.Enabled || std::exchange(started_, true)) return;
  }
  loops_.run("update checks", [this] { loop(); });
}

void Updater::Stop() {
  life_.cancel();
  loops_.wait();
  downloads_.wait();
}

update::State Updater::SetAutoCheck(bool on) {
  const update::State state = change([&](Facts& facts) {
    facts.State.AutoCheck = on;
    kicked_ = true;
  });
  replan_.notify();
  return state;
}

void Updater::loop() {
  Duration wait = config_.FirstDelay;
  while (!life_.ended()) {
    std::unique_lock lock(mutex_);
    std::optional<Time_> due;
    if (facts_.State.AutoCheck) due = std::chrono::steady_clock::now() + wait;
    const auto kicked = life_.waitUntil(
        lock, replan_, [&] { return kicked_; }, due);
    if (!kicked) return;
    if (*kicked) {
      kicked_ = false;
      wait = config_.FirstDelay;
      if (lastCheck_)
        wait = std::max<Duration>(wait, *lastCheck_ + config_.Interval - std::chrono::steady_clock::now());
      continue;
    }
    lock.unlock();
    (void)Check(life_);
    wait = config_.Interval;
  }
}

update::State Updater::Check(const Context& context) {
  {
    std::lock_guard lock(mutex_);
    if (!facts_.State.Enabled || running_) return facts_.Shown();
    running_ = true;
  }
  bool downloads = false;
  const Finally done([&] {
    if (downloads) return;
    std::lock_guard lock(mutex_);
    running_ = false;
  });
  change([](Facts& facts) {
    facts.State.Status = "checking";
    facts.State.Progress = 0;
    facts.Failure.reset();
  });
  const auto manifest = FetchManifest(context, http_, config_.ManifestURL, config_.PublicKey);
  const std::string checked = (config_.Clock->now() - Duration(config_.Clock->now().nanosecond())).utc().rfc3339();
  std::string installed;
  {
    std::lock_guard lock(mutex_);
    lastCheck_ = std::chrono::steady_clock::now();
    installed = installed_;
  }
  const auto fails = [&](const Error& cause) {
    return change([&](Facts& facts) {
      facts.State.LastChecked = checked;
      facts.State.Status = installed.empty() ? "error" : "ready";
      if (installed.empty()) facts.Failure = cause;
    });
  };
  if (!manifest) {
    log::warning("update check: {}", manifest.error());
    const auto* status = manifest.error().as<HTTPStatusError>();
    return fails(status && status->Code == 404 ? notPublished : manifest.error());
  }
  // A version that this process has installed already isn't fetched again.
  const auto newer = IsNewer(manifest->Version, installed.empty() ? config_.CurrentVersion : installed);
  if (!newer) return fails(newer.error());
  if (!*newer)
    return change([&](Facts& facts) {
      facts.State.LastChecked = checked;
      facts.State.Status = installed.empty() ? "up_to_date" : "ready";
      if (!installed.empty()) return;
      facts.State.LatestVersion = manifest->Version;
      facts.State.Notes.clear();
      facts.State.Action.clear();
    });

  log::info("update available: {} (running {})", manifest->Version, config_.CurrentVersion);
  const Asset* asset =
      config_.Install.SelfUpdate() ? manifest->Find("linux", config_.Arch, config_.Install.Kind) : nullptr;
  const auto note = noteOn(asset);
  downloads = !note && !life_.ended();
  const update::State state = change([&](Facts& facts) {
    facts.State.LastChecked = checked;
    facts.State.LatestVersion = manifest->Version;
    facts.State.Notes = manifest->Notes;
    facts.State.ReleaseURL = manifest->ReleaseURL;
    facts.Note = note;
    facts.State.Status = note ? "available" : "downloading";
    facts.State.Action = note ? "download" : "";
  });
  if (downloads)
    downloads_.run("update download", [this, manifest = *manifest, asset = *asset] {
      const Finally ended([&] {
        std::lock_guard lock(mutex_);
        running_ = false;
      });
      downloadAndInstall(manifest, asset);
    });
  return state;
}

std::optional<Error> Updater::noteOn(const Asset* asset) const {
  if (!config_.Install.SelfUpdate()) return unpacked;
  if (!asset) return noPackage;
  if (!Writable(config_.Install.Path.parent_path())) return readOnly;
  return std::nullopt;
}

// ---- download and installation ------------------------------------------------------------------------------------

void Updater::failed(const Error& cause) {
  log::error("update: {}", cause);
  change([&](Facts& facts) {
    facts.State.Status = "error";
    facts.State.Progress = 0;
    facts.Failure = cause;
  });
}

void Updater::downloadAndInstall(const Manifest& manifest, const Asset& asset) {
  const files::fs::path staged = StagePath(config_.Install.Path);
  const auto loaded = Download(life_, http_, staged, asset, [&](int64_t done, int64_t total) {
    change([&](Facts& facts) { facts.State.Progress = double(done) / double(total); });
  });
  if (life_.ended()) return;  // what arrived is gone on with the next time
  if (!loaded) return failed(errorf("download {}: {}", asset.Name, loaded.error()));

  Gate::Hold hold;
  while (config_.Applying && !(hold = config_.Applying->tryClose())) {
    change([](Facts& facts) {
      facts.State.Status = "waiting";
      facts.State.Progress = 1;
    });
    if (!life_.sleep(config_.BusyPoll)) return;
  }
  if (const auto done = install(asset, staged); !done)
    return failed(errorf("install {}: {}", manifest.Version, done.error()));
  log::info("update {} ready ({})", manifest.Version, config_.Install.Kind);
  change([&](Facts& facts) {
    installed_ = manifest.Version;
    facts.State.Status = "ready";
    facts.State.Action = "restart";
    facts.State.Progress = 1;
    facts.Failure.reset();
  });
}

Result<void> Updater::install(const Asset& asset, const files::fs::path& staged) {
  if (auto same = CheckFile(staged, asset); !same) {
    (void)files::remove(staged);
    return same;
  }
  return ReplaceFile(staged, config_.Install.Path);
}

Result<void> Updater::AfterExit(bool restart) const {
  if (!restart || !Ready()) return {};
  return Relaunch(config_.Install.Path);
}

}  // namespace quillon::update
