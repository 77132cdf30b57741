#pragma once
// What all features behind the page's methods share: the ways into a call, and what a call works with.
//
//   Result<std::vector<store::Interview>> Interviews::ListInterviews() {
//     return core_.Enter([](store::Store& store) { return store.AllInterviews(); });
//   }
//
// The page may call at any time: before the database is open, and while the program ends. Each way in refuses a call
// that comes too early or too late, and keeps the program alive until the work has returned. An exception in it costs
// that call alone, and leaves a crash report.
#include <mutex>
#include <optional>
#include <string>

#include "app/call_gate.h"
#include "app/preferences.h"
#include "auth/account.h"
#include "base/task.h"
#include "crash/app_reports.h"
#include "i18n/i18n.h"
#include "integrations/platforms.h"
#include "pipeline/service.h"
#include "store/store.h"
#include "sync/profile_sync.h"
#include "window/window.h"

namespace quillon::assist {
class LinkedIn;
}
namespace quillon::runtime {
class BrowserApplier;
}

namespace quillon::app {

inline const Error ErrStarting = i18n::E("app is still starting", "o app ainda está iniciando");
inline const Error ErrShuttingDown = i18n::E("the app is shutting down", "o app está fechando");

class Core {
 public:
  explicit Core(app::Preferences& preferences) : Preferences(preferences) {}

  // ---- ways into a call; the work answers a Result -----------------------------------------------------------------

  template <class Work>  // needs the database: Result<T> work(store::Store&)
  auto Enter(const Work& work) -> std::invoke_result_t<const Work&, store::Store&> {
    const Inside inside = TRY(enter(Needs::database));
    return work(*inside.Store);
  }
  template <class Work>  // needs the pipeline: Result<T> work(const Context&, pipeline::Service&)
  auto Call(const Work& work) -> std::invoke_result_t<const Work&, const Context&, pipeline::Service&> {
    const Inside inside = TRY(enter(Needs::pipeline));
    std::optional<std::invoke_result_t<const Work&, const Context&, pipeline::Service&>> answer;
    if (!guarded("binding", [&] { answer.emplace(work(run_, *inside.Pipeline)); }))
      return fail(crash::PanicAnswer("binding"));
    return *std::move(answer);
  }
  // Needs the account side and the service's client: Result<T> work(const Context&, auth::AccountState&).
  template <class Work>
  auto Account(const Work& work) -> std::invoke_result_t<const Work&, const Context&, auth::AccountState&> {
    const Inside inside = TRY(enter(Needs::account));
    return work(run_, *inside.Account);
  }
  // Work of the program's own on a thread of its own, which its end waits for too. False when it is ending already:
  // then the work never runs.
  bool Background(std::string name, std::function<void(const Context&)> work);

  // ---- what there is at this moment, without any check --------------------------------------------------------------
  // What is null hasn't come to life yet, or failed to. What is there stays there until the App goes; at the end the
  // database is closed and answers errors.

  struct Present {
    window::Shell* Shell = nullptr;
    auth::AccountState* Account = nullptr;
    integrations::Platforms* Platforms = nullptr;  // comes with the account
    store::Store* Store = nullptr;
    sync::ProfileSync* Sync = nullptr;  // this and the next come with the database
    assist::LinkedIn* LinkedIn = nullptr;
    pipeline::Service* Pipeline = nullptr;
    runtime::BrowserApplier* Applier = nullptr;  // comes with the pipeline
    std::optional<Error> StartError;             // why there is no database
    std::optional<Error> PipelineError;          // why there is no pipeline
  };
  Present Now() const;
  void Change(const std::function<void(Present&)>& change);  // for App
  Result<store::Store*> Store() const;                       // or why there is none

  // Opens the data once more, after their error was told: the user may have freed the disk or put back a copy.
  std::function<void()> OpenAgain;  // set by App

  app::Preferences& Preferences;
  const Context& Run() const { return run_; }  // ends when the program does
  CallGate Gate;
  // Applications are inside while they are sent; whatever changes the program or its adapters closes it.
  quillon::Gate Applying;
  // Held by the long browser and import tasks, one at a time. Only ever tried: a second one is refused at once.
  Turn Busy;

  // ---- services --------------------------------------------------------------------------------------------------

  // Sends an event to the page; dropped while there is no window.
  template <class Payload>
  void Emit(std::string event, const Payload& payload) {
    Send(std::move(event), json::writeForPage(payload));
  }
  void Send(std::string event, std::string payload);  // the payload is JSON
  Result<void> OpenURL(std::string address);          // in the user's browser
  // The profile changed, whoever changed it: it goes to the user's account, and the stored jobs are judged anew. Waits
  // for neither.
  void ProfileChanged();
  void RefilterJobs();  // the second alone
  // After any other change of what travels to the user's account.
  void KickSync();

 private:
  enum class Needs { account, database, pipeline };
  struct Inside {
    CallGate::Pass Pass;
    auth::AccountState* Account;
    store::Store* Store;
    pipeline::Service* Pipeline;
  };
  Result<Inside> enter(Needs needs);

  const Context run_;
  mutable std::mutex mutex_;  // guards present_
  Present present_;
  TaskGroup background_;
};

}  // namespace quillon::app
