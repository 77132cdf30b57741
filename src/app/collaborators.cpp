/*
 * Connects the profile sync and the pipeline to the rest of the program, so that neither has to
 * know the features. SyncOptions answers the sync's questions with callbacks that look up the
 * Core's parts when they run; PipelineOptions takes the store and the account once, and gives the
 * pipeline an AppProgram that forwards its requests. Both keep references to the features, which
 * have to outlive what is built from these options.
 */
#include "app/collaborators.h"

#include "app/pipeline_service.h"
#include "assist/linked_in.h"
#include "base/log.h"
#include "pipeline/stored_settings.h"
#include "runtime/applier.h"

namespace quillon::app {
namespace {

class AppProgram final : public pipeline::Program {
 public:
  // The account is read once, here, and used later without a check: it has to be there before the
  // pipeline's options are made, and stay.
  AppProgram(Features& features, crash::AppReports& crashes)
      : features_(features), crashes_(crashes), account_(features.Core.Now().Account) {}

  Result<profile::Profile> Profile(const Context&) override { return TRY(features_.Profiles.Read()).Profile; }
  void Emit(std::string event, std::string payload) override {
    features_.Core.Send(std::move(event), std::move(payload));
  }
  void Notify(std::string_view title, std::string_view body) override {
    features_.AutoMode.Notify(std::string(title), std::string(body));
  }
  void ReportRunError(std::string_view text) override { crashes_.ReportRunError(text); }
  std::string Account() override { return account_->AccountUser(); }
  Result<pipeline::ConfirmedAccount> ConfirmAccount(const Context& context) override {
    const auto confirmed = TRY(account_->ConfirmAccount(context));
    return pipeline::ConfirmedAccount{confirmed.SignedIn, confirmed.UserID};
  }
  Result<Gate::Hold> BeginApply(const Context& context) override { return features_.Updates.BeginApply(context); }

 private:
  Features& features_;
  crash::AppReports& crashes_;
  auth::AccountState* const account_;
};

// On employers' sites and on LinkedIn: the next user would apply and write as the one before.
void forgetSignIns(const Core::Present& present) {
  // Each part is cleared on its own: a failure is logged and doesn't keep the next from being
  // cleared.
  if (present.Applier)
    if (const auto gone = present.Applier->ForgetSignIns(); !gone) log::error("sign-ins on sites: {}", gone.error());
  if (present.LinkedIn)
    if (const auto gone = present.LinkedIn->ForgetPerson(); !gone) log::error("sign-in on LinkedIn: {}", gone.error());
}

}  // namespace

sync::ProfileSync::Options SyncOptions(Features& features, store::Store& store) {
  Core& core = features.Core;
  return {.Store = store,
          .Who = [&core] { return core.Now().Account->CurrentIdentity(); },
          .LoadPreference =
              [&core] {
                // A preference that was never saved counts as on.
                const Prefs prefs = core.Preferences.Load();
                return sync::ProfileSync::Preference{prefs.ProfileSync.value_or(true), prefs.ProfileSyncDeleted};
              },
          .SavePreference = [&core](const sync::ProfileSync::Preference& preference) -> Result<void> {
            return core.Preferences.Update([&](Prefs& prefs) {
              prefs.ProfileSync = preference.On;
              prefs.ProfileSyncDeleted = preference.DeletedElsewhere;
            });
          },
          .Alone = [&](const std::function<Result<bool>()>& work) -> Result<bool> {
            // Held for the whole of the work, so no edit that takes the same lock can come
            // between. With a pipeline, the work runs inside its ReplaceSettings; without one it
            // runs directly.
            std::lock_guard editing(features.Profiles.Editing);
            pipeline::Service* pipeline = core.Now().Pipeline;
            return pipeline ? pipeline->ReplaceSettings(work) : work();
          },
          .Announce = [&core](const sync::SyncResult& result) { core.Emit("profile:sync", result); },
          .OnReplaced =
              [&](bool anotherPerson) {
                if (anotherPerson) {  // what goes on is still done for the one before
                  features.ProfileImports.CancelResumeImport("");
                  // The results are ignored, because a failed cancellation must not keep the
                  // sign-ins below from being forgotten.
                  if (pipeline::Service* pipeline = core.Now().Pipeline) {
                    (void)pipeline->CancelPipeline(core.Run());
                    (void)pipeline->CancelApply(core.Run());
                  }
                  forgetSignIns(core.Now());
                  core.Send("jobs:changed", "{}");
                }
                // Also for the same person: a replaced profile may change which jobs fit.
                core.RefilterJobs();
              },
          .Defaults = {{std::string(store::SettingsKey), json::write(pipeline::DefaultSettings())}}};
}

pipeline::Options PipelineOptions(Features& features, crash::AppReports& crashes,
                                  std::shared_ptr<DocumentRenderer> documents,
                                  std::shared_ptr<runtime::BrowserApplier> applier) {
  const Core::Present present = features.Core.Now();
  // One object for both the discoverer and the pipeline, made from the account's client.
  const auto tasks = std::make_shared<ServiceTasks>(present.Account->Client());
  return {.Store = present.Store,
          .Discoverer = std::make_shared<pipeline::ATSDiscoverer>(nullptr, tasks),
          .Tasks = tasks,
          .Renderer = std::move(documents),
          .Program = std::make_shared<AppProgram>(features, crashes),
          .Applier = std::move(applier),
          .FilesDir = Documents::Folder(*present.Store)};
}

}  // namespace quillon::app
