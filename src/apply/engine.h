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

// What the engine is asked to do. It makes the run of it (forms::Run), which has a tab and ends with it.
struct Application {
  answers::Applicant Applicant;
  forms::Offers Offers;
  const forms::Permit* Permit = nullptr;  // null: a dry run, which fills the form and can't send it
  bool Watched = false;       // the user asked for it: the tab comes forward when the site asks him for a code
  bool AccountSetup = false;  // see Engine::SetUpAccount
};

struct EngineOptions {
  forms::Pace Pace;
  Duration Timeout = 300s;  // of a run; 0: none. An adapter may ask for more
  bool KeepDryRunOpen = false;
  bool AllowResumeParsing = false;  // sites may read the résumé as soon as it is attached
  std::shared_ptr<forms::FormMaps> FormMaps;
};

// Lives as long as its browser, at most. One run at a time; the rest may be called from any thread.
class Engine {
 public:
  explicit Engine(browser::Browser& browser, EngineOptions options = {});  // closes its tabs at its end

  // Ends soon after the context has ended. Whatever happened, the outcome tells what was filled in.
  forms::Outcome Apply(const Context& context, Application application, const Adapters& adapters);
  // Makes the account that the site wants before it shows its form, or signs in to it. At once when the site wants
  // none.
  Result<void> SetUpAccount(const Context& context, Application application, const Adapters& adapters);

  // A submit that ended because something waits for the user leaves its form as it is, in a hidden tab: the next submit
  // of that job goes on there, as long as all is as it was. Closed for a job that isn't wanted any more.
  void CloseWaiting(std::string_view job) { waiting_.Close(job); }

  // The filled form of the last dry run, left open for the user until the next run begins.
  std::optional<browser::Tab> Kept() const;
  void CloseKept();
  // The pages of sites that the user has to sign in to first, one of each. They stay open during later runs.
  void CloseSignIns();

 private:
  forms::Outcome fill(const Context& context, Application application, const Adapters& adapters);
  // Where an earlier submit of this job has stopped; nothing when it has to be begun anew.
  std::optional<forms::Outcome> goOn(const Begun& now);
  // Has the tab filled in; nothing when that answers nothing.
  std::optional<forms::Outcome> work(const std::shared_ptr<Begun>& begun,
                                     const std::function<std::optional<forms::Outcome>()>& fill);
  void keep(const forms::Run& run, const forms::Outcome& outcome);

  const EngineOptions options_;
  guard::Watch watch_;
  mutable std::mutex mutex_;
  std::shared_ptr<guard::Guard> kept_;
  std::map<std::string_view, std::shared_ptr<guard::Guard>> signIns_;  // by the site's description
  WaitingForms waiting_;
};

}  // namespace quillon::apply
