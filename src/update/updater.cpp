/*
 * Each look fetches the manifest, compares its version with the running or already installed one,
 * and ends there or hands the release to a background download, which verifies the file and puts
 * it in the program's place. What is known sits in facts_ under mutex_; change() edits it and
 * passes a finished snapshot to OnState. running_ is set from the start of a look to the end of
 * the download it began, so no second one overlaps it. lastCheck_ and refused_ carry over from
 * look to look and decide when the next one or the next download is due.
 */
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
const Error unpacked = i18n::E("This copy can't replace itself: download the new version from the release page.",
                               "Esta cópia não consegue se substituir: baixe a nova versão na página de lançamento.");

Error development(const std::string& version) {
  return i18n::E("This is a development build (" + version + "): it does not update itself.",
                 "Esta é uma versão de desenvolvimento (" + version + "): ela não se atualiza sozinha.");
}

}  // namespace

// Needs mutex_ held by the caller. An installed version only covers the stored state and doesn't
// change it: with 2.0 installed and 3.0 half downloaded, this shows 2.0 as "ready" with progress
// 1, and once Installed is reset the stored status shows again.
update::State Updater::Facts::Shown() const {
  update::State shown = State;
  if (Disabled) shown.DisabledReason = Disabled->text();
  if (Failure) shown.Error = Failure->text();
  if (Note) shown.Note = Note->text();
  if (!Installed) return shown;
  // What is ready stays ready, whatever becomes of the next version.
  shown.Status = "ready";
  shown.Action = "restart";
  shown.LatestVersion = Installed->Version;
  shown.Notes = Installed->Notes;
  shown.ReleaseURL = Installed->ReleaseURL;
  shown.Progress = 1;
  shown.Error = shown.Note = "";
  return shown;
}

Updater::Updater(Config config)
    : config_(std::move(config)),
      place_(config_.Install.Path),
      http_(config_.HTTP ? *config_.HTTP : net::Client::shared()) {
  update::State& state = facts_.State;
  state.CurrentVersion = config_.CurrentVersion;
  state.AutoCheck = true;
  state.Install = config_.Install.Kind;
  state.SelfUpdate = config_.Install.SelfUpdate();
  // IsNewer returns a Result, so this asks whether the version can be compared at all, not whether
  // it is above 0.0.0. The first reason that applies is the one shown.
  if (!IsNewer(config_.CurrentVersion, "0.0.0"))
    facts_.Disabled = development(config_.CurrentVersion);
  else if (config_.PublicKey.size() != 32)
    facts_.Disabled = noKey;
  else if (!CheckHTTPS(config_.ManifestURL))
    facts_.Disabled = noHTTPS;
  state.Enabled = !facts_.Disabled;
  state.Status = state.Enabled ? "idle" : "disabled";
}

// Callers must not hold mutex_, which is locked here and isn't recursive. OnState runs after the
// unlock, so the callback may itself call State().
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

bool Updater::Ready() {
  std::optional<Installed> installed;
  {
    std::lock_guard lock(mutex_);
    installed = facts_.Installed;
  }
  if (!installed) return false;
  const auto place = place_.Now();
  // An Installed without an Asset was put there by another copy; there is no hash to compare, so
  // finding the place is enough.
  const auto whole = !place             ? fail(place.error())
                     : installed->Asset ? CheckFile(*place, *installed->Asset)
                                        : Result<void>();
  // Another copy may have put a newer version there.
  if (whole || (place && IsNewer(ReadVersion(*place), installed->Version).value_or(false))) return true;
  // Installed goes first: while it is set, Shown() reports "ready" and blanks the error, so the
  // failure reported next would stay hidden.
  change([](Facts& facts) { facts.Installed.reset(); });
  failed(whole.error());
  return false;
}

// ---- the hourly looks ---------------------------------------------------------------------------------------------

void Updater::Start(bool autoCheck) {
  // The setting is taken over on each call, even though the loop is started only by the first one
  // on an enabled updater.
  const update::State state = change([&](Facts& facts) { facts.State.AutoCheck = autoCheck; });
  {
    std::lock_guard lock(mutex_);
    if (!state.Enabled || std::exchange(started_, true)) return;
  }
  loops_.run("update checks", [this] { loop(); });
}

void Updater::Stop() {
  life_.cancel();
  // The loop is waited for before the downloads, because its last look may still have begun one.
  loops_.wait();
  downloads_.wait();
}

update::State Updater::SetAutoCheck(bool on) {
  const update::State state = change([&](Facts& facts) {
    facts.State.AutoCheck = on;
    // The flag is set under the mutex and outlasts the notification: a loop that is busy with a
    // look finds it at its next wait.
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
    // With automatic checks off there is no due time, and the wait ends only by a kick or by
    // Stop().
    if (facts_.State.AutoCheck) due = std::chrono::steady_clock::now() + wait;
    const auto kicked = life_.waitUntil(
        lock, replan_, [&] { return kicked_; }, due);
    if (!kicked) return;
    if (*kicked) {
      kicked_ = false;
      wait = config_.FirstDelay;
      // Switching the setting doesn't bring a look forward past the interval. With an Interval of
      // 1h and a FirstDelay of 20s, a check 10 minutes ago leaves 50 minutes to wait; one 2 hours
      // ago gives a negative rest, so 20s applies.
      if (lastCheck_)
        wait = std::max<Duration>(wait, *lastCheck_ + config_.Interval - std::chrono::steady_clock::now());
      continue;
    }
    // look() locks mutex_ itself and may take long, so the lock can't be kept across it.
    lock.unlock();
    (void)look(life_, false);
    wait = config_.Interval;
  }
}

update::State Updater::Check(const Context& context) { return look(context, true); }

update::State Updater::look(const Context& context, bool asked) {
  std::string current = config_.CurrentVersion;
  {
    std::lock_guard lock(mutex_);
    if (!facts_.State.Enabled || running_) return facts_.Shown();
    running_ = true;
    // Compared with what is installed, not with what runs: if 1.0 runs and 1.1 waits for a
    // restart, a manifest with 1.1 brings no second download, but 1.2 does.
    if (facts_.Installed) current = facts_.Installed->Version;
  }
  bool downloads = false;
  // Frees running_ on each way out, unless offer() has set `downloads`; then the download's own
  // task frees it.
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
  {
    std::lock_guard lock(mutex_);
    // Set after a failed fetch too, so failures also count towards the interval in loop().
    lastCheck_ = std::chrono::steady_clock::now();
  }
  if (!manifest) {
    log::warning("update check: {}", manifest.error());
    const auto* status = manifest.error().as<HTTPStatusError>();
    return lookFailed(checked, status && status->Code == 404 ? notPublished : manifest.error());
  }
  const auto newer = IsNewer(manifest->Version, current);
  if (!newer) return lookFailed(checked, newer.error());
  if (*newer) return offer(*manifest, checked, asked, downloads);
  tidy();
  return change([&](Facts& facts) {
    facts.State.LastChecked = checked;
    facts.State.Status = "up_to_date";
    facts.State.LatestVersion = manifest->Version;
    facts.State.Notes.clear();
    facts.State.Action.clear();
  });
}

update::State Updater::lookFailed(const std::string& checked, const Error& cause) {
  return change([&](Facts& facts) {
    facts.State.LastChecked = checked;
    facts.State.Status = "error";
    facts.Failure = cause;
  });
}

update::State Updater::offer(const Manifest& manifest, const std::string& checked, bool asked, bool& downloads) {
  log::info("update available: {} (running {})", manifest.Version, config_.CurrentVersion);
  // Null when the installation can't update itself or the release has nothing for it; noteOn() has
  // a text for both cases.
  const Asset* asset =
      config_.Install.SelfUpdate() ? manifest.Find("linux", config_.Arch, config_.Install.Kind) : nullptr;
  const auto note = noteOn(asset);
  // Without a note the asset isn't null, because noteOn() objects to a missing one. A check the
  // user asked for skips the waiting time of a refused file.
  if (!note && !asked) {
    const Refused refused = [&] {
      std::lock_guard lock(mutex_);
      return refused_;
    }();
    if (asset->SHA256 == refused.SHA256 && std::chrono::steady_clock::now() < refused.Until)
      return lookFailed(checked, *refused.Why);
  }
  downloads = !note && !life_.ended();
  // "downloading" is announced before the task starts, so that it can't overwrite the progress or
  // the outcome the task reports.
  const update::State state = change([&](Facts& facts) {
    facts.State.LastChecked = checked;
    facts.State.LatestVersion = manifest.Version;
    facts.State.Notes = manifest.Notes;
    facts.State.ReleaseURL = manifest.ReleaseURL;
    facts.Note = note;
    facts.State.Status = note ? "available" : "downloading";
    facts.State.Action = note ? "download" : "";
  });
  // The task gets copies of the manifest and the asset, since the manifest belongs to look(),
  // which returns while the download runs.
  if (downloads)
    downloads_.run("update download", [this, manifest, asset = *asset] {
      const Finally ended([&] {
        std::lock_guard lock(mutex_);
        running_ = false;
      });
      downloadAndInstall(manifest, asset);
    });
  return state;
}

// An empty result means the release can be downloaded and installed here. The folder is what has
// to be writable, not the program file.
std::optional<Error> Updater::noteOn(const Asset* asset) const {
  if (!config_.Install.SelfUpdate()) return unpacked;
  if (!asset) return noPackage;
  const auto place = place_.Now();
  if (!place) return place.error();
  if (!Writable(place->parent_path())) return readOnly;
  return std::nullopt;
}

// Nothing is to be installed: what earlier downloads left goes.
void Updater::tidy() {
  const auto place = place_.Now();
  if (config_.Install.SelfUpdate() && place) RemoveDownloads(StagePath(*place));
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

void Updater::refuse(const Asset& asset, const Error& why) {
  constexpr Duration longest = 24h * 7;
  std::lock_guard lock(mutex_);
  // Counts refusals in a row of the same hash; another hash starts again at 1. It has to come
  // before the hash is overwritten, and the limit of 10 bounds the shift below.
  refused_.Times = refused_.SHA256 == asset.SHA256 ? std::min(refused_.Times + 1, 10) : 1;
  refused_.SHA256 = asset.SHA256;
  // A little less than whole intervals, because the looks come in these.
  refused_.Until = std::chrono::steady_clock::now() +
                   std::min<Duration>(longest, config_.Interval * (int64_t(1) << refused_.Times)) -
                   config_.Interval / 2;
  refused_.Why = why;
}

void Updater::ready(const Installed& installed) {
  log::info("update {} ready ({})", installed.Version, config_.Install.Kind);
  change([&](Facts& facts) {
    facts.Installed = installed;
    // This status lies beneath the "ready" that Shown() makes of Installed.
    facts.State.Status = "up_to_date";
    facts.Failure.reset();
  });
}

// Another copy of the program was quicker.
std::optional<Updater::Installed> Updater::alreadyThere(const Manifest& manifest, const Asset& asset) const {
  const auto place = place_.Now();
  if (!place) return std::nullopt;
  if (CheckFile(*place, asset)) return Installed{manifest.Version, manifest.Notes, manifest.ReleaseURL, asset};
  const std::string version = ReadVersion(*place);
  // Only the version is known of a newer file, so Asset stays empty and Ready() doesn't compare a
  // hash.
  if (IsNewer(version, manifest.Version).value_or(false)) return Installed{.Version = version};
  return std::nullopt;
}

void Updater::downloadAndInstall(const Manifest& manifest, const Asset& asset) {
  Descriptor staged;  // held: no other copy changes the file, nor installs it
  files::fs::path path;
  // Repeats only while another copy holds the staged file. The place is asked for anew each time,
  // as the program may be moved during the wait.
  while (!staged) {
    const auto place = place_.Now();
    if (!place) return failed(place.error());
    path = StagePath(*place);
    // stagedAt_ needs no lock, because running_ admits one download at a time.
    if (const auto before = std::exchange(stagedAt_, path); !before.empty() && before != path)
      RemoveDownloads(before);  // the program was moved
    std::optional<Installed> there;
    auto loaded = Download(
        life_, http_, path, asset,
        [&](int64_t done, int64_t total) {
          change([&](Facts& facts) { facts.State.Progress = double(done) / double(total); });
        },
        [&] { return !(there = alreadyThere(manifest, asset)); });
    // Tested before `loaded`: when another copy has finished the job, the outcome of this download
    // no longer matters.
    if (there) return ready(*there);
    if (life_.ended()) return;  // what arrived is gone on with the next time
    if (loaded) {
      staged = *std::move(loaded);
    } else if (loaded.error().is(files::ErrHeld)) {
      if (!life_.sleep(config_.BusyPoll)) return;
    } else {
      const Error why = errorf("download {}: {}", asset.Name, loaded.error());
      // Only a file that differs from the manifest's is put off; after other failures the next
      // look tries again.
      if (why.is(ErrOtherFile)) refuse(asset, why);
      return failed(why);
    }
  }

  // Kept until the function returns, so the gate stays closed throughout install().
  Gate::Hold hold;
  while (config_.Applying && !(hold = config_.Applying->tryClose())) {
    change([](Facts& facts) {
      facts.State.Status = "waiting";
      facts.State.Progress = 1;
    });
    if (!life_.sleep(config_.BusyPoll)) return;
  }
  const auto installed = install(manifest, asset, staged, path);
  if (!installed) return failed(errorf("install {}: {}", manifest.Version, installed.error()));
  ready(*installed);
}

Result<Updater::Installed> Updater::install(const Manifest& manifest, const Asset& asset, const Descriptor& staged,
                                            const files::fs::path& path) {
  files::fs::path place = TRY(place_.Now());
  // With this hold taken, alreadyThere() below sees what a quicker copy installed while this one
  // waited.
  const Descriptor before = TRY(files::hold(life_, place, O_RDONLY));  // copies install one after the other
  // The rename below goes by path, so the path must still lead to the file that was downloaded and
  // is held.
  if (!files::isAt(path, staged)) return fail("{} was replaced since it was downloaded", asset.Name);
  if (auto there = alreadyThere(manifest, asset)) {
    (void)files::remove(path);
    return *std::move(there);
  }
  // Checked again through the descriptor, since the wait for the gate may have been long.
  if (auto same = CheckFile(staged, asset); !same) {
    (void)files::remove(path);
    return fail(same.error());
  }
  WriteVersion(staged, manifest.Version);
  const files::fs::path beside = StagePath(place);
  // `path` was derived from the place before the download; the staged file follows the program to
  // its present folder.
  if (beside != path) TRY(files::rename(path, beside));  // the program was moved meanwhile
  TRY(ReplaceFile(beside, place));
  (void)place_.Now();  // the new file is the one to follow from now on
  return Installed{manifest.Version, manifest.Notes, manifest.ReleaseURL, asset};
}

// Does nothing, successfully, when no restart is wanted or nothing is installed.
Result<void> Updater::AfterExit(bool restart) const {
  {
    std::lock_guard lock(mutex_);
    if (!restart || !facts_.Installed) return {};
  }
  return Relaunch(TRY(place_.Now()));
}

}  // namespace quillon::update
