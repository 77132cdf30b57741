/*
 * Runs one application from the choice of the adapter to the finished outcome. Apply measures the
 * time and turns failures into an outcome, while fill prepares the run and either takes up a
 * waiting one (goOn) or opens a new tab (openTab). Both ways lead through work, which watches the
 * tab while the form is being filled in and then completes the outcome. A Begun carries the run,
 * its adapter and its tab from step to step, and may be kept in waiting_ for a later run with a
 * permit. The tabs left open for the user are held in kept_ and signIns_, under the mutex.
 */
#include "apply/engine.h"

#include "adapters/application_sites.h"
#include "adapters/outcomes.h"
#include "apply/choose.h"
#include "apply/owner.h"
#include "apply/page.h"
#include "apply/submit.h"
#include "base/task.h"
#include "browser/health.h"
#include "forms/form_maps.h"
#include "profile/phones.h"

namespace quillon::apply {
namespace {

// AnswerLimit: some sites never answer a request, and the browser would wait for ever
constexpr Duration ScreenshotLimit = 10s, AnswerLimit = 90s;

// The life of a run: an adapter that needs more than the usual time gets it, and without a limit there is none.
Context lifeOf(const Context& context, Duration timeout, const Adapter& adapter) {
  // The larger value wins: a limit of 5 minutes and an adapter minimum of 8 give 8.
  return timeout > 0s ? context.withTimeout(std::max(timeout, adapter.MinTimeout())) : context.child();
}

// What the adapter works on, but for the tab.
forms::Run newRun(Application application, const EngineOptions& options, const Adapter& adapter,
                  const std::optional<Reach>& reach) {
  forms::Run run;
  run.Permit = application.Permit;
  run.Applicant = std::move(application.Applicant);
  run.Offers = std::move(application.Offers);
  run.Pace = options.Pace;
  run.Maps = options.FormMaps;
  run.AdapterName = adapter.Source().empty() ? "generic" : adapter.Source();
  run.Adapter = adapter.Info();
  run.Watched = application.Watched;
  run.AccountSetup = application.AccountSetup;
  // A page address that can't be parsed reaches the adapter's rule as null, so that rule decides
  // about it as well.
  if (reach && reach->Fill)
    run.MayTouch = [fits = reach->Fill](std::string_view page) {
      const auto url = Url::parse(page);
      return fits(url ? &*url : nullptr);
    };
  return run;
}

// Reads the permit and the applicant from the run, so newRun must have filled it in before.
guard::Rules rulesOf(const Adapter& adapter, const std::optional<Reach>& reach, const forms::Run& run,
                     bool resumeParsing) {
  const profile::Basics& basics = run.Applicant.Profile.Basics;
  guard::Rules rules{.Right = run.Permit,
                     .Own = adapter.Hosts(),
                     .Uploads = adapter.FillEndpoints(),
                     .Steps = adapter.StepEndpoints(),
                     .Saves = adapter.SaveEndpoints(),
                     .Names = {run.Applicant.Job.Title, run.Applicant.Job.Company}};
  if (resumeParsing)
    for (auto& pattern : adapter.UploadEndpoints()) rules.Uploads.push_back(std::move(pattern));
  if (reach) rules.Destination = reach->Navigate;
  // On described sites the candidate's data go where they belong. On any other site they must not be sent in addresses.
  if (adapter.Source().empty()) rules.Withheld = {basics.Email, profile::ReadPhone(basics.Phone).National, basics.Name};
  return rules;
}

// Called before the run, so that an early failure names its adapter too, and again in work,
// because the filling yields an outcome of its own. A variant found while filling counts only if
// the adapter's info names none.
void setAdapter(forms::Outcome& outcome, const AdapterInfo& info) {
  outcome.Adapter = info;
  if (info.AdapterVariant.empty()) outcome.Adapter.AdapterVariant = outcome.AdapterVariant;
  outcome.AdapterOrigin = info.Origin;
  outcome.AdapterAutoSubmit = info.AutoSubmit;
}

}  // namespace

// Form maps are created here if none were given, so that this engine's runs share one object.
Engine::Engine(browser::Browser& browser, EngineOptions options)
    : options_([&] {
        if (!options.FormMaps) options.FormMaps = std::make_shared<forms::FormMaps>();
        return std::move(options);
      }()),
      watch_(browser) {}

forms::Outcome Engine::Apply(const Context& context, Application application, const Adapters& adapters) {
  const auto start = std::chrono::steady_clock::now();
  forms::Outcome outcome;
  // What fill has already written to the outcome, such as the adapter and the address, stays there
  // beside the error.
  if (const auto done = fill(context, std::move(application), adapters, outcome); !done) outcome.Err = done.error();
  outcome.Duration = std::chrono::steady_clock::now() - start;
  return outcome;
}

Result<void> Engine::fill(const Context& context, Application application, const Adapters& adapters,
                          forms::Outcome& outcome) {
  const Choice choice = TRY(PickAdapter(adapters, application.Applicant.Job));
  const auto begun = std::make_shared<Begun>();
  // A snapshot, if there is one, takes the adapter's place for the whole run. Begun owns it,
  // because the run may go on after this call has returned.
  const auto snapshot = choice.Adapter->Snapshot();
  begun->Adapter = snapshot ? snapshot : choice.Adapter;
  const Adapter& adapter = *begun->Adapter;
  setAdapter(outcome, begun->Info = adapter.Info());
  // Compared before any tab opens, so a submission with another adapter than the reviewed one ends
  // without touching the site.
  if (application.Permit) {
    begun->Reviewed = (*application.Permit)->ReviewedAdapter;
    if (const auto difference = ReviewedMismatch(begun->Reviewed, begun->Info); !difference.empty())
      return fail("{}: {}", adapters::ErrReviewedAdapterMismatch, difference);
  }
  outcome.URL = begun->Address = choice.Address.text();

  // Must come before newRun, which moves the application away. From there on its data are read
  // from the run.
  const auto reach = adapter.Reach(choice.Address, !application.Watched);
  forms::Run& run = begun->Run = newRun(std::move(application), options_, adapter, reach);
  run.WhoseForm = OwnerCheck(choice.Address, run);
  CloseKept();
  run.Progress("opening", begun->Address);
  // Only a run with a permit takes up a waiting one. If goOn returns nothing, the code below
  // starts afresh.
  if (run.Permit) {
    begun->Documents = DocumentsOf(run.Applicant);
    run.Life = lifeOf(context, options_.Timeout, adapter);
    if (auto done = goOn(*begun)) {
      outcome = *std::move(done);
      return {};
    }
  }
  waiting_.Close(run.Applicant.Job.ID);
  waiting_.CloseAt(begun->Address);
  // Set anew, so that a fresh start after a failed goOn has the full time and not just the rest of
  // it.
  run.Life = lifeOf(context, options_.Timeout, adapter);
  TRY(openTab(*begun, rulesOf(adapter, reach, run, options_.AllowResumeParsing), adapter.Entry(choice.Address).text()));
  // work returns nothing only if the function passed to it does, so this relies on Fill yielding
  // an outcome.
  outcome = *work(begun, [&] { return adapter.Fill(run); });
  return {};
}

Result<void> Engine::openTab(Begun& begun, const guard::Rules& rules, const std::string& entry) {
  forms::Run& run = begun.Run;
  // The tab opens behind the others: the user goes on working, and his next clicks and keys must not land in a form.
  run.Guard = TRY(watch_.Open(run.Life, rules, browser::Opened::Behind));
  run.Tab = run.Guard->Tab();
  run.Activity = std::make_shared<browser::Activity>(run.Life, run.Tab);
  if (const auto opened = run.Tab.Navigate(run.Life.withTimeout(AnswerLimit), entry); !opened) {
    const Error why = errorf("apply: open {}: {}", begun.Address, opened.error());
    // A deadline while the run's life goes on means that the 90 seconds of AnswerLimit ran out,
    // which counts as no page. If the life itself has ended, the plain error stays.
    const bool none = why.is(browser::ErrNoPage) || (why.is(ErrDeadline) && !run.Life.ended());
    return fail(none ? adapters::EndsAs(adapters::Kind("no_page"), why.text(), {why}) : why);
  }
  WaitLoad(run);
  return {};
}

// The tab, the guard and the adapter come from the waiting run, while the time limit, the permit
// and the applicant's data come from the new one. An empty result tells fill to start over.
std::optional<forms::Outcome> Engine::goOn(const Begun& now) {
  const auto begun = waiting_.Take(now.Run.Applicant.Job.ID);
  if (!begun || !begun->IsSame(now) || !begun->Run.Guard->Open()) return std::nullopt;
  forms::Run& run = begun->Run;
  run.Life = now.Run.Life;
  run.Permit = now.Run.Permit;
  run.Applicant = now.Run.Applicant;
  run.Offers = now.Run.Offers;
  run.Watched = now.Run.Watched;
  run.Activity = std::make_shared<browser::Activity>(run.Life, run.Tab);
  const size_t sends = run.Guard->Sends();
  return work(begun, [&]() -> std::optional<forms::Outcome> {
    auto outcome = run.GoOn();
    if (!outcome || !outcome->Err || outcome->Clicked || run.Life.ended()) return outcome;
    // The site has forgotten the application meanwhile, or the page no longer works.
    const Error& why = *outcome->Err;
    // A missing form allows a new start only if the count of sends hasn't changed. If it was 3 and
    // is now 4, the outcome stands, since starting over could send things twice.
    const bool stuck = why.is(adapters::ErrFormNotFound) && !why.is(adapters::ErrCaptchaToSolve);
    return why.is(adapters::ErrSessionOver) || (stuck && run.Guard->Sends() == sends) ? std::nullopt : outcome;
  });
}

std::optional<forms::Outcome> Engine::work(const std::shared_ptr<Begun>& begun,
                                           const std::function<std::optional<forms::Outcome>()>& fill) {
  forms::Run& run = begun->Run;
  std::optional<forms::Outcome> done;
  std::optional<Error> trouble;  // a trouble of the page itself
  {
    // If the user closes the tab, the run ends at once.
    const Context filling = run.Life.child();
    browser::Events closing(run.Tab.Session(), {});
    TaskGroup watching;
    // Next also fails when the filling is over. Only a tab that closes before that ends the run.
    watching.run("apply tab", [closing, filling, life = run.Life]() mutable {
      if (!closing.Next(filling) && !filling.ended()) life.cancel();
    });
    watching.run("page health", [&trouble, filling, life = run.Life, tab = run.Tab, guard = run.Guard] {
      const Error why = browser::AwaitTrouble(filling, tab, [&] { return guard && guard->Sends() > 0; });
      if (filling.ended() || !(why.is(browser::ErrStuck) || why.is(browser::ErrGreedy))) return;
      trouble = why;
      life.cancel();
    });
    // Destroyed before the task group, so both watchers are told to stop before the group goes, on
    // every way out of this block.
    const Finally filled([&] { filling.cancel(); });
    done = fill();
    // With the tab gone, the adapter's error is merely a consequence, so the reason for the
    // closing replaces it. After a click it has to be ErrNoConfirmation, because the application
    // may have arrived.
    if (done && done->Err && !run.Tab.Session().Open()) {
      const Error why = closing.Next(Context()).error();
      done->Err = done->Clicked ? errorf("{}: {}", adapters::ErrNoConfirmation, why) : why;
    }
  }
  if (!done) return done;
  forms::Outcome& outcome = *done;
  if (outcome.Err && trouble)
    outcome.Err = outcome.Clicked
                      ? errorf("{}: {}", adapters::ErrNoConfirmation, *trouble)
                      : adapters::EndsAs(adapters::Kind("no_page"), "apply: " + trouble->text(), {*trouble});
  if (outcome.URL.empty()) outcome.URL = begun->Address;
  // Comes before Keep further down; afterwards it could close the very run that was just kept.
  waiting_.CloseAt(outcome.URL);
  // A run that is taken up again may not name its variant, so the last known one is remembered and
  // reported.
  if (!outcome.AdapterVariant.empty()) begun->Variant = outcome.AdapterVariant;
  outcome.AdapterVariant = begun->Variant;
  setAdapter(outcome, begun->Info);
  if (outcome.Screenshot.empty())
    outcome.Screenshot = run.Tab.Screenshot(run.Life.withTimeout(ScreenshotLimit)).value_or("");
  SettleClick(run, outcome);
  outcome.Blocked = run.Guard->Blocked();
  // Side effects are taken from what the guard let through, so a failed run reports them as well.
  if (run.Guard->Passed(guard::SentRequest::Reason::Upload)) outcome.SideEffects.emplace_back(store::EffectUpload);
  if (run.Guard->Passed(guard::SentRequest::Reason::Step)) outcome.SideEffects.emplace_back(store::EffectDraftSave);
  if (options_.KeepDryRunOpen && !run.Life.ended()) {
    keep(run, outcome);
    waiting_.Keep(begun, outcome);
  }
  return done;
}

// Keeps the tab open for the user. All other tabs are closed when their run releases the guard.
void Engine::keep(const forms::Run& run, const forms::Outcome& outcome) {
  const bool filled = !run.Submits() && !run.AccountSetup && !outcome.Err;
  const auto* site = adapters::FindApplicationSite(run.Adapter.AdapterID);
  const bool signIn = outcome.Err && outcome.Err->is(adapters::ErrLoginWall) && site && !site->SignIn.empty();
  if (!filled && !signIn) return;
  std::lock_guard lock(mutex_);
  // One tab is held for a finished dry run and one per site for signing in. The site is read only
  // in the sign-in case, which requires that it was found.
  auto& place = filled ? kept_ : signIns_[site->ID];
  if (signIn && place && place->Open()) return;  // the user has this page open already
  run.Guard->Keep();
  place = run.Guard;
}

Result<void> Engine::SetUpAccount(const Context& context, Application application, const Adapters& adapters) {
  const auto choice = TRY(PickAdapter(adapters, application.Applicant.Job));
  if (!choice.Adapter->MakesAccounts()) return {};
  // Without a permit or an answerer, this goes the usual way through Apply. AccountSetup also
  // stops keep from holding the tab as a finished dry run.
  application.Permit = nullptr;
  application.Offers.Answerer = nullptr;
  application.AccountSetup = true;
  const auto outcome = Apply(context, std::move(application), adapters);
  if (outcome.Err) return fail(*outcome.Err);
  return {};
}

std::optional<browser::Tab> Engine::Kept() const {
  std::lock_guard lock(mutex_);
  // The user may have closed the tab meanwhile, so a guard that is still held doesn't prove that
  // there is a tab.
  if (!kept_ || !kept_->Open()) return std::nullopt;
  return kept_->Tab();
}

void Engine::CloseKept() {
  std::lock_guard lock(mutex_);
  kept_.reset();
}

void Engine::CloseSignIns() {
  std::lock_guard lock(mutex_);
  signIns_.clear();
}

}  // namespace quillon::apply
