#pragma once
// One application from its address to the filled form, and with a permit to the sent one.
//
//   apply::Engine engine(*browser, {.KeepDryRunOpen = true});
//   const forms::Outcome outcome = engine.Apply(context, {.Applicant = …, .Offers = …}, adapters);
#include <map>
#include <mutex>

#include "apply/adapter.h"
#include "apply/waiting_forms.h"

namespace quillon::apply {

// What the engine is asked to do. The engine makes a forms::Run of it, which adds a tab and ends with it.
struct Application {
  answers::Applicant Applicant;
  forms::Offers Offers;
  const forms::Permit* Permit = nullptr;  // null means a dry run: it fills in the form and can't send it
  // the user has started it himself: the tab comes to the front when the site asks him for a code
  bool Watched = false;
  bool AccountSetup = false;  // see Engine::SetUpAccount
};

struct EngineOptions {
  forms::Pace Pace;
  Duration Timeout = 300s;  // for a whole run; 0 means no limit. An adapter may ask for more time
  bool KeepDryRunOpen = false;
  bool AllowResumeParsing = false;  // sites may get the résumé as soon as it is attached, to read it
  std::shared_ptr<forms::FormMaps> FormMaps;
};

// Must not outlive its browser. It does one run at a time; its other methods may be called from any thread.
class Engine {
 public:
  explicit Engine(browser::Browser& browser, EngineOptions options = {});  // closes its tabs when it is destroyed

  // Ends soon after the context is cancelled. The outcome always tells what was filled in, also after an error.
  forms::Outcome Apply(const Context& context, Application application, const Adapters& adapters);
  // Creates the account that the site requires before it shows its form, or signs in to it. Returns at once when the
  // site requires none.
  Result<void> SetUpAccount(const Context& context, Application application, const Adapters& adapters);

  // A submit that stopped because the user must answer something leaves its form open in a hidden tab, and the next
  // submit of the same job goes on there if nothing has changed. This closes that tab for a job that he no longer
  // wants.
  void CloseWaiting(std::string_view job) { waiting_.Close(job); }

  // The form that the last dry run has filled in. It stays open for the user until the next run begins.
  std::optional<browser::Tab> Kept() const;
  void CloseKept();
  // Closes the sign-in pages that were left open for the user, one for each site. Later runs don't close them.
  void CloseSignIns();

 private:
  // The outcome also tells what an application was that has failed.
  Result<void> fill(const Context& context, Application application, const Adapters& adapters, forms::Outcome& outcome);
  // Opens the guarded tab, and in it the page where the application begins.
  Result<void> openTab(Begun& begun, const guard::Rules& rules, const std::string& entry);
  // Goes on with the form that an earlier submit of this job has left open. Nothing when the form must be begun anew.
  std::optional<forms::Outcome> goOn(const Begun& now);
  // Has the adapter fill in the tab. Nothing when the adapter gives no outcome.
  std::optional<forms::Outcome> work(const std::shared_ptr<Begun>& begun,
                                     const std::function<std::optional<forms::Outcome>()>& fill);
  void keep(const forms::Run& run, const forms::Outcome& outcome);

  const EngineOptions options_;
  guard::Watch watch_;
  mutable std::mutex mutex_;
  std::shared_ptr<guard::Guard> kept_;
  std::map<std::string_view, std::shared_ptr<guard::Guard>> signIns_;  // by the id of the site
  WaitingForms waiting_;
};

}  // namespace quillon::apply
