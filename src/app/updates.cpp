/*
 * Keeps the program's one updater and answers what the page asks about updates. Until Start has
 * made it, requests fail as not running, except that GetUpdateState reports a disabled state.
 * Applying to jobs and restarting exclude each other through core_.Applying, which BeginApply
 * enters and RestartToUpdate closes. A restart only sets restarting_ and quits the window;
 * AfterExit later passes that flag to the updater.
 */
#include "app/updates.h"

#include "api/address.h"
#include "app/build.h"
#include "base/environment.h"
#include "base/log.h"
#include "base/text.h"

namespace quillon::app {
namespace {

const Error notRunning = i18n::E("the updater is not running", "o atualizador não está rodando");
const Error notReady = i18n::E("no update is ready to install", "nenhuma atualização está pronta para instalar");
const Error sending = i18n::E("applications are being sent: restart when the batch has finished (or cancel it first)",
                              "candidaturas estão sendo enviadas: reinicie quando o lote terminar (ou cancele antes)");
const Error installing = i18n::E("an update is being installed: try again in a moment",
                                 "uma atualização está sendo instalada: tente de novo em instantes");

std::string environment(std::string_view name) { return environmentValue(name).value_or(""); }

std::string manifestAddress() {
  // The environment comes first, then the address of the build, then one made from the service's
  // address, whose trailing slash is cut to avoid a double one.
  if (const std::string own = environment("QUILLON_UPDATE_URL"); !text::isBlank(own))
    return std::string(text::trim(own));
  if (!UpdateAddress().empty()) return std::string(UpdateAddress());
  return std::string(text::trimRightOf(api::DefaultBaseURL(), "/")) + "/downloads/latest.json";
}

}  // namespace

std::string Updates::Key() {
  const std::string text = UpdateKey(manifestAddress());
  const auto key = update::ParsePublicKey(text);
  // A missing key is silent and a malformed one is logged, but both give an empty result.
  if (!key && !text.empty()) log::warning("update key: {}", key.error());
  return key.value_or("");
}

void Updates::Start() {
  {
    std::lock_guard lock(mutex_);
    // A second Start changes nothing, so pointers given out by updater() stay valid as long as
    // this object.
    if (updater_) return;
    std::error_code ignored;
    const auto executable = files::fs::canonical("/proc/self/exe", ignored);
    updater_ = std::make_unique<update::Updater>(
        update::Updater::Config{.CurrentVersion = std::string(Version()),
                                .PublicKey = Key(),
                                .ManifestURL = manifestAddress(),
                                .Install = update::Detect(executable, environment),
                                .Applying = &core_.Applying,
                                .OnState = [this](const update::State& state) { core_.Emit("update:state", state); }});
  }
  // A preference that was never set counts as on.
  updater_->Start(core_.Preferences.Load().AutoUpdateCheck.value_or(true));
}

Result<update::Updater*> Updates::updater() const {
  std::lock_guard lock(mutex_);
  if (!updater_) return fail(notRunning);
  return updater_.get();
}

void Updates::Stop() {
  if (const auto running = updater()) (*running)->Stop();
}

void Updates::AfterExit() {
  const auto running = updater();
  if (!running) return;
  if (const auto done = (*running)->AfterExit(restarting_); !done) log::error("update: {}", done.error());
}

Result<Gate::Hold> Updates::BeginApply(const Context& context) {
  Gate::Hold inside = TRY(core_.Applying.enter(context));
  // Checked after entering, since a restart may have been decided during the wait.
  if (restarting_) return fail(ErrRestarting);
  return inside;
}

Result<update::State> Updates::GetUpdateState() {
  if (const auto running = updater()) return (*running)->State();
  update::State state;
  state.CurrentVersion = Version();
  state.Status = "disabled";
  state.DisabledReason = notRunning.text();
  return state;
}

Result<update::State> Updates::CheckForUpdates() {
  const auto running = TRY(updater());
  const auto pass = core_.Gate.Enter();
  if (!pass) return fail(ErrShuttingDown);
  return running->Check(core_.Run());
}

Result<update::State> Updates::SetAutoUpdateCheck(bool on) {
  const auto running = TRY(updater());
  // Stored first: if that fails, the running updater keeps its setting.
  TRY(core_.Preferences.Update([&](Prefs& prefs) { prefs.AutoUpdateCheck = on; }));
  return running->SetAutoCheck(on);
}

Result<void> Updates::RestartToUpdate() {
  const auto running = TRY(updater());
  if (!running->Ready()) return fail(notReady);
  // The hold lasts until the return, so restarting_ is set while nobody can enter, and whoever
  // enters later sees it.
  const Gate::Hold hold = core_.Applying.tryClose();
  // Somebody inside means applications are being sent; otherwise an installation has closed the
  // gate.
  if (!hold) return fail(core_.Applying.inside() > 0 ? sending : installing);
  window::Shell* shell = core_.Now().Shell;
  if (!shell) return fail(ErrStarting);
  restarting_ = true;
  shell->Quit();
  return {};
}

Result<void> Updates::OpenReleasePage() {
  std::string page = TRY(updater())->State().ReleaseURL;
  // Without a release page, the manifest's folder is opened: "/downloads/latest.json" becomes
  // "/downloads/".
  if (page.empty()) page = text::withoutSuffix(manifestAddress(), "latest.json");
  TRY(update::CheckHTTPS(page));
  return core_.OpenURL(page);
}

}  // namespace quillon::app
