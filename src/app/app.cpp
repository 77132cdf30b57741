/*
 * Builds the program in steps and takes it down again. Startup makes the account, then the
 * platforms, the database and the pipeline, since each step uses what the earlier ones made.
 * Finished parts are published as plain pointers in core_'s Present, where callbacks look them up
 * and must expect null. A database or pipeline that fails leaves an error there instead of ending
 * the start, and openAgain can try the data once more. Shutdown cancels first, waits next, then
 * closes the browsers, and closes the database only when nothing runs any more.
 */
#include "app/app.h"

#include <future>

#include "app/ats_family.h"
#include "app/bindings.h"
#include "app/build.h"
#include "app/collaborators.h"
#include "app/failure.h"
#include "app/linked_in.h"
#include "app/page.h"
#include "base/digest.h"
#include "base/environment.h"
#include "base/log.h"
#include "pipeline/runs/scheduler.h"

namespace quillon::app {
namespace {

// Each limit is used for two waits in a row, so Shutdown takes at most 20 + 20 + 5 + 5 = 50
// seconds. Raising one breaks the limit promised in app.h.
constexpr Duration patience = 20s;  // for calls, and then for background work
constexpr Duration lastChance = 5s;
constexpr Duration lastUpload = 3s;  // of the profile, for a change made just before the end

// What crash reports need of the rest of the program. They are made at any time, also while there is no database.
crash::AppReports::Options crashHooks(Core& core) {
  // The hooks keep a reference to core, which must outlive the reports. App declares core_ before
  // crashes_ for that.
  return {
      .Consent = [&core] { return core.Preferences.Load().CrashUpload; },
      .SaveConsent = [&core](std::string_view choice) -> Result<void> {
        return core.Preferences.Update([&](Prefs& prefs) { prefs.CrashUpload = choice; });
      },
      .ServiceAddress = [&core]() -> std::string {
        // There is no account until comeToLife has published it; the address is empty until then.
        const auth::AccountState* account = core.Now().Account;
        return account ? account->Client()->Credentials().BaseURL : "";
      },
      .Profiles =
          [&core] {
            // Stays empty when there is no store or its sources can't be read; neither is reported
            // as an error.
            std::vector<profile::Profile> profiles;
            if (store::Store* store = core.Now().Store)
              if (auto layers = store->Sources())
                for (auto& [source, profile] : *layers) profiles.push_back(std::move(profile));
            return profiles;
          },
      .Emit = [&core](const crash::CrashState& state) { core.Emit("crash:state", state); },
  };
}

}  // namespace

// The initialisers read options_ because the parameter has already been moved from. That works
// only while options_ is declared before core_ and crashes_.
App::App(Options options)
    : options_(std::move(options)), core_(options_.Preferences), crashes_(options_.Crashes, crashHooks(core_)) {
  core_.OpenAgain = [this] { openAgain(); };
  BindMethods(methods_, features_, crashes_);
}

App::~App() {
  // Runs before the members are destroyed, so that whoever still looks into Present finds null and
  // no dangling pointer.
  core_.Change([](Core::Present& present) { present = {}; });
}

window::Options App::Window() {
  window::Options options;
  // One window for each data folder: a trial beside the real program is a program of its own.
  if (const auto data = files::DataDir()) {
    // Resolves links and dots, so that two spellings of one folder give the same instance. If that
    // fails, the path is used as it stands.
    std::error_code unknown;
    const auto folder = files::fs::weakly_canonical(*data, unknown);
    options.Instance = options.Id + ".data" + sha256Hex((unknown ? *data : folder).string()).substr(0, 16);
  }
  // Unset and empty both mean no trial; any other text, even "0", means one.
  if (!environmentValue("QUILLON_TRIAL").value_or("").empty()) {
    options.Title = i18n::T("Quillon (trial)", "Quillon (teste)");
    // A function, so the language is looked up when the notice is asked for, while the title above
    // is settled now.
    options.Notice = [] {
      return i18n::T("Trial: nothing here is real, and nothing you send reaches anybody.",
                     "Teste: nada aqui é real, e o que você envia não chega a ninguém.");
    };
  }
  options.Language = i18n::Current();
  // The page keeps its own small choices there, and what wasn't saved yet: with the data that it is about. Without a
  // folder it forgets them.
  if (const auto data = files::DataDir()) options.StorageFolder = (*data / "page").string();
  if (const auto folder = files::CacheDir()) options.CacheFolder = folder->string();
  options.Files = PageFile;
  options.Reaches = PageFile("reaches.txt").value_or("");
  // Lent by address, and the callbacks below hold this: the App must live as long as the window
  // uses these options.
  options.Methods = &methods_;
  options.Startup = [this](window::Shell& shell) { Startup(shell); };
  options.Shutdown = [this] { Shutdown(); };
  options.Closing = [this] { Closing(); };
  options.FaultAnswer = [] { return crash::PanicAnswer("binding"); };
  options.Rejection = [](const Error& error) { return json::write(FailureOf(error)); };
  return options;
}

// ---- start --------------------------------------------------------------------------------------------------------

void App::Startup(window::Shell& shell) {
  core_.Change([&](Core::Present& present) { present.Shell = &shell; });
  // Runs on leaving Startup by either way out, so updates and waiting crash reports get their turn
  // even after a failed start.
  const Finally reports([&] {
    features_.Updates.Start();
    crashes_.UploadPending();
  });
  // What an exception left undone must not look as if it were still to come.
  if (guarded("startup", [&] { comeToLife(); })) return;
  // Reached only after an exception. With the store already published, only the pipeline counts as
  // failed; otherwise the whole start does, as when the keyring throws.
  core_.Change([](Core::Present& present) {
    (present.Store ? present.PipelineError : present.StartError) = crash::PanicAnswer("startup");
  });
}

void App::comeToLife() {
  // Here and not in the constructor: a locked keyring asks for its password, and the user should see for whom.
  account_ = std::make_unique<auth::AccountState>(
      auth::AccountState::Options{.Keychain = options_.Keychain,
                                  .Life = keyring_,
                                  .DevBuild = DevelopmentBuild(),
                                  .OpenBrowser = [this](const std::string& address) { return core_.OpenURL(address); },
                                  .OnSignedIn =
                                      [this] {
                                        // This callback exists before the platforms do, so it
                                        // looks them up each time and may find none.
                                        if (auto* platforms = core_.Now().Platforms) platforms->SignedIn();
                                        features_.AutoMode.CheckAccount();
                                      },
                                  .OnSigningOut = [this] { features_.AutoMode.PauseSignedOut(); }});
  // Needs account_, whose client and service address it reads.
  startPlatforms();
  core_.Change([&](Core::Present& present) {
    present.Account = account_.get();
    present.Platforms = platforms_.get();
  });
  (void)core_.Background("platform integrations", [this](const Context& run) { platforms_->Run(run); });
  if (const std::string warning = api::InsecureURLWarning(account_->Client()->Credentials().BaseURL); !warning.empty())
    log::warning("{}", warning);
  // Comes last because the pipeline is built on platforms_.
  openData();
}

void App::openData() {
  if (const auto opened = openDatabase(); !opened) {
    const Error& cause = opened.error();
    // These three keep their own text, such as "Your data in ... are damaged". Any other cause
    // gets "open local database: " in front.
    const bool plain = cause.is(store::ErrDamagedData) || cause.is(store::ErrNewerData) || cause.is(store::ErrDiskFull);
    const Error failure = plain ? cause : errorf("open local database: {}", cause);
    core_.Change([&](Core::Present& present) { present.StartError = failure; });
    log::error("{}", failure);
    return;
  }
  // A failed pipeline doesn't stop the profile sync below, which was made together with the store.
  if (const auto started = startPipeline(); !started) {
    const Error failure = errorf("start job pipeline: {}", started.error());
    core_.Change([&](Core::Present& present) { present.PipelineError = failure; });
    log::error("{}", failure);
  }
  (void)core_.Background("profile sync", [this](const Context& run) { sync_->Run(run); });
}

void App::openAgain() {
  // One attempt at a time: a second caller waits here, then finds store_ set and leaves.
  std::lock_guard lock(opening_);
  // What failed for another reason than the data stays as it is.
  if (!core_.Now().StartError || !account_ || store_ || core_.Run().ended()) return;
  // The first call only sets the flag and returns, so the page gets to see the original failure.
  // Later calls try again.
  if (!std::exchange(failureTold_, true)) return;
  // The pass makes Shutdown wait for this attempt. Once the gate is closed there is none to be
  // had, and nothing is opened.
  if (const auto pass = core_.Gate.Enter()) (void)guarded("startup", [&] { openData(); });
}

void App::startPlatforms() {
  const auto data = files::DataDir();
  // The keys depend on the service address in use.
  const SigningKeys keys = TrustedKeys(account_->Client()->Credentials().BaseURL);
  platforms_ = std::make_unique<integrations::Platforms>(
      integrations::Platforms::Options{.Dir = data ? *data / "integrations" : files::fs::path(),
                                       .Client = account_->Client(),
                                       .Recipes = std::make_shared<adapters::BundledRecipes>(),
                                       .ReleaseKeys = keys.Adapters,
                                       .TimestampKeys = keys.AdapterTimestamps,
                                       .UpdateKeys = {Updates::Key()},
                                       .Version = std::string(Version()),
                                       .InstallID = core_.Preferences.InstallID(),
                                       .Applying = &core_.Applying,
                                       .Changed = [this] {
                                         // The pipeline starts later than the platforms, or not at
                                         // all, so it is looked up at each change.
                                         if (auto* pipeline = core_.Now().Pipeline) pipeline->SitesChanged();
                                       }});
}

Result<void> App::openDatabase() {
  // When this fails, store_ stays null, which openAgain requires for another attempt. The sync and
  // the assistant below borrow the store and are declared after it, so they are destroyed first.
  store_ = TRY(store::Store::Open(TRY(files::DataDir())));
  sync_ = std::make_unique<sync::ProfileSync>(SyncOptions(features_, *store_));
  linkedIn_ = std::make_unique<assist::LinkedIn>(LinkedInOutside(features_, *store_));
  // Publishes the three together and clears the old error in the same step, so a successful second
  // attempt leaves no failure behind.
  core_.Change([&](Core::Present& present) {
    present.Store = store_.get();
    present.Sync = sync_.get();
    present.LinkedIn = linkedIn_.get();
    present.StartError.reset();
  });
  return {};
}

// Needs platforms_ and store_, which it dereferences unchecked.
Result<void> App::startPipeline() {
  documents_ = std::make_shared<DocumentRenderer>(core_.Run());
  applier_ = std::make_shared<runtime::BrowserApplier>(runtime::BrowserApplier::Options{
      .Platforms = *platforms_,
      .Data = store_->Dir(),
      .Keychain = options_.Keychain,
      .OnBreakage =
          [this](const forms::Breakage& breakage) {
            core_.Emit("apply:breakage", BreakageEvent{std::string(AtsFamily(breakage.Host)), breakage.Adapter,
                                                       breakage.Step, breakage.What, breakage.Fallback});
          },
      .Browser = options_.ApplyBrowser});
  pipeline::Options options = PipelineOptions(features_, crashes_, documents_, applier_);
  options.SendPause = options_.SendPause;
  // On failure the renderer and the applier remain unpublished; Shutdown still closes them,
  // because it goes by the members.
  pipeline_ = TRY(pipeline::Service::New(std::move(options)));
  scheduler_ = pipeline_->NewScheduler();
  // Set before Start, so that the first run already has somewhere to report its errors.
  scheduler_->OnError = [](const Error& error) { log::error("scheduled pipeline run: {}", error); };
  core_.Change([&](Core::Present& present) {
    present.Pipeline = pipeline_.get();
    present.Applier = applier_.get();
  });
  // Work begins only after publishing, so that what it calls back into finds the pipeline.
  pipeline_->StartAuto();
  scheduler_->Start();
  pipeline_->RefilterUnfinished();
  return {};
}

// ---- end ----------------------------------------------------------------------------------------------------------

void App::Closing() { core_.Run().cancel(); }

void App::Shutdown() {
  features_.Updates.Stop();
  // Cancels before any waiting; otherwise calls that hang would use up the whole limit.
  Closing();
  // The scheduler and the background work wait for what they began: on a thread of their own, so that the limits below
  // hold. It isn't joined when it takes too long, because then the process ends without leaving main.
  std::promise<void> stopping;
  // Must be taken before the promise is moved into the thread.
  const auto stopped = stopping.get_future();
  std::thread([this, stopping = std::move(stopping)]() mutable {
    (void)guarded("shutdown", [&] {
      // Gets a context of its own, because the run's is already cancelled.
      if (sync_) sync_->Finish(Context().withTimeout(lastUpload));
      // Before the keyring is cancelled, so that a renewed sign-in can still be stored.
      if (const auto* account = core_.Now().Account) account->Settle();
      keyring_.cancel();
      if (pipeline_) pipeline_->StopAuto();
      if (scheduler_) scheduler_->Stop();
      if (pipeline_) pipeline_->StopBackground();
    });
    // Outside the guarded part: an exception in there must not leave the wait below to run out.
    stopping.set_value();
  }).detach();
  if (pipeline_) {
    (void)pipeline_->CancelPipeline(Context());
    (void)pipeline_->CancelApply(Context());
  }

  // The background work is waited for only if the calls ended in time. Either wait may take the
  // full limit.
  const auto drained = [&](Duration limit) {
    return core_.Gate.CloseAndWait(limit) && stopped.wait_for(limit) == std::future_status::ready;
  };
  bool ended = drained(patience);
  if (!ended)
    log::error("shutdown: calls still running after {}; closing the browsers under them", durationText(patience));
  // Done in both cases. After a timeout, losing their browsers is what may bring the remaining
  // calls to an end within lastChance.
  if (documents_) documents_->Close();
  if (applier_) applier_->Close();
  if (linkedIn_) linkedIn_->Close();
  if (!ended) ended = drained(lastChance);
  if (!ended) {
    // Whatever still runs may be using the store. ended_ stays false, which tells the owner not to
    // destroy the App.
    log::error("shutdown: calls still running; leaving the database open until the process exits");
    return;
  }
  if (store_)
    if (const auto closed = store_->Close(); !closed) log::error("close the database: {}", closed.error());
  // Also set when there was no database, or when closing it failed: it says that nothing runs any
  // more, not that all went well.
  ended_ = true;
}

}  // namespace quillon::app
