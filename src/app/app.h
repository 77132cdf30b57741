#pragma once
// The program behind the window: it comes to life in Startup and ends in Shutdown. Between the two the page calls its
// features (features.h) through the methods listed in bindings.cpp.
#include <atomic>
#include <memory>
#include <mutex>

#include "app/features.h"
#include "app/pipeline_documents.h"
#include "runtime/applier.h"

namespace quillon::app {

class App {
 public:
  struct Options {
    app::Preferences& Preferences;                       // must outlive the App
    std::shared_ptr<crash::Reporter> Crashes;            // may be absent
    std::shared_ptr<auth::Keychain> Keychain = nullptr;  // null: the desktop's
    runtime::BrowserOptions ApplyBrowser = {};           // in which applications are filled in
    std::function<Duration()> SendPause = nullptr;       // between automatic applications; null: some minutes
  };
  explicit App(Options options);
  ~App();  // after Startup, only once it has Ended()

  const window::Bindings& Methods() const { return methods_; }
  // The window with this program behind it: it calls the operations below. Only its drawing is left to choose.
  window::Options Window();

  // On a thread of its own, once. A database or pipeline that can't be had leaves its error behind, which every call
  // that needs it answers.
  void Startup(window::Shell& shell);
  // The window is closing: whatever waits or runs shall end. Any thread, at once, also while Startup runs.
  void Closing();
  void Shutdown();  // ends everything, for at most 50 seconds
  // False when something still runs after that: then the process must end without destroying the App.
  bool Ended() const { return ended_; }
  // Last of all: starts a new version of the program, when the user asked for it.
  void AfterExit() { features_.Updates.AfterExit(); }

 private:
  void comeToLife();
  void startPlatforms();
  void openData();
  void openAgain();
  Result<void> openDatabase();
  Result<void> startPipeline();

  const Options options_;
  // Of calls to the keyring, which may wait for its password. It outlives the run: a sign-in that is being renewed
  // while the program ends must still be stored.
  const Context keyring_;
  Core core_;
  Features features_{core_};
  std::unique_ptr<auth::AccountState> account_;
  std::unique_ptr<integrations::Platforms> platforms_;
  std::unique_ptr<store::Store> store_;
  std::unique_ptr<sync::ProfileSync> sync_;
  std::unique_ptr<assist::LinkedIn> linkedIn_;
  crash::AppReports crashes_;
  window::Bindings methods_;
  std::shared_ptr<DocumentRenderer> documents_;
  std::shared_ptr<runtime::BrowserApplier> applier_;
  std::unique_ptr<pipeline::Service> pipeline_;
  std::shared_ptr<pipeline::Scheduler> scheduler_;
  std::mutex opening_;        // over the next one, while the data are opened again
  bool failureTold_ = false;  // the page has asked since the start failed
  std::atomic<bool> ended_ = false;
};

}  // namespace quillon::app
