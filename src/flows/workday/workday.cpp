#include "flows/workday/workday.h"

#include "apply/run_form.h"
#include "base/text.h"
#include "flows/scripts_internal.h"
#include "flows/workday/workday_internal.h"
#include "forms/breakage.h"
#include "i18n/i18n.h"

namespace quillon::flows::workday {

namespace {

constexpr Duration formLimit = 30s;
constexpr std::string_view alreadyApplied = R"([data-automation-id="alreadyAppliedPage"])";
constexpr int mostVisits = 3;

// Which employer this is, and with it whose password belongs here, only the address tells: a page can say anything.
WdSite siteOf(const forms::Run& run, std::string_view address) {
  WdSite site = siteAt(Url::parse(address).value_or(Url()));
  const auto named = LookAt<std::string>(run, "() => String(window.workday?.siteId || '').trim()");
  if (named && !named->empty()) site.Site = *named;
  return site;
}

// A confined run stays on the host where it began.
Result<void> stayHere(forms::Run& run, const adapters::Recipe& recipe) {
  const Url start = Url::parse(TRY(run.Tab.Address(run.Life))).value_or(Url());
  if (!recipe.Authorizes(start)) return fail(adapters::ErrRecipeNotAuthorized);
  const auto here = [scheme = start.Scheme, host = start.Host](const Url* address) {
    return address && address->Scheme == scheme && address->Host == host && !address->HasUser;
  };
  run.MayTouch = [here](std::string_view page) {
    const auto address = Url::parse(page);
    return here(address ? &*address : nullptr);
  };
  if (run.Guard) run.Guard->SetDestination(here);
  return {};
}

Error appliedBefore() {
  return i18n::Errorf("{}: Workday says you already applied to this job",
                      "{}: o Workday diz que você já se candidatou a esta vaga", adapters::ErrFormNotFound)
      .error();
}

// From the posting to the first step. True: the account's form stands before it.
Result<bool> reach(const WdRun& work) {
  const auto look = [&] {
    // The account first: an older description of the site takes the frame around it for a step.
    return apply::ReachForm(work.Run, {std::string(accountForm), work.StepSelector(), std::string(alreadyApplied)},
                            {{R"([data-automation-id="applyManually"])", ""},
                             {"a, button, [role=button]", std::string(words::ApplyManually)},
                             {R"([data-automation-id="adventureButton"])", ""}},
                            formLimit, atRest);
  };
  const auto isFree = [&] { return apply::WallOf(work.Run).causes().empty(); };
  // What the form saves as soon as it opens may leave by now. Neither the posting nor the choice how to apply has to be
  // drawn for that, but no wall is walked around.
  const Url here = Url::parse(TRY(work.Run.Tab.Address(work.Run.Life))).value_or(Url());
  const auto form = isFree() ? formOf(here) : std::nullopt;
  if (form) TRY(Go(work.Run, *form));
  auto shown = look();
  // Where nothing shows at the form's usual address, the posting leads to it in its own way, or says that it is closed.
  if (!shown && form && shown.error().is(adapters::ErrFormNotFound) && isFree()) {
    TRY(Go(work.Run, here));
    shown = look();
  }
  if (!shown) {
    if (!shown.error().is(adapters::ErrFormNotFound)) return fail(shown.error());
    return fail(nothingKnown(work));
  }
  if (*shown == alreadyApplied) return fail(appliedBefore());
  apply::PassBanners(work.Run, *shown, true);
  return *shown == accountForm;
}

Result<void> fill(forms::Run& run, const RecipePlan& plan, forms::Outcome& outcome) {
  const WdSite site = siteOf(run, TRY(run.Tab.Address(run.Life)));
  guard::Guard::Steps saves;  // allowed until this returns: a tab that stays open afterwards saves nothing more
  if (run.Guard) {
    const std::string origin = fmt::format("{}://{}", site.Start.Scheme, site.Start.Host);
    saves = run.Guard->AddSteps(TRY(wdSteps(origin, site.Tenant, site.Site)));
  }
  const int firstStep = run.Step;
  for (int visit = 1;; ++visit) {
    run.Step = firstStep;
    WdRun work(run, plan, site);
    const bool signsIn = TRY(reach(work));
    if (signsIn) TRY(account(work));
    if (run.AccountSetup) return {};
    // Signing in may lead elsewhere than to the steps, and back to the form when it didn't hold.
    auto done = signsIn && TRY(reach(work)) ? fail(errInterrupted) : wizard(work, outcome);
    if (done || !done.error().is(errInterrupted)) return done;
    if (visit == mostVisits)
      return i18n::Errorf("Workday signed you out at {} again and again: try later",
                          "o Workday encerrou sua sessão na {} várias vezes: tente mais tarde", work.Company);
  }
}

}  // namespace

WdRun::WdRun(forms::Run& run, RecipePlan plan, WdSite site)
    : Run(run),
      Plan(std::move(plan)),
      Filler(run, RecipeFormSpec(Plan)),
      Site(std::move(site)),
      Company(text::trim(run.Applicant.Job.Company)) {
  Filler.Spec.Widgets = wdWidgets();
  if (Company.empty()) Company = Site.Tenant;
}

std::string WdRun::StepSelector() const {
  return selectors(
      R"([data-automation-id^="applyFlow"][data-automation-id$="Page"]:not([data-automation-id="applyFlowPage"]))"
      R"(:not([data-automation-id="applyFlowLoadingPage"]))",
      Plan.Form.Roots);
}

std::string selectors(std::string_view own, const std::vector<std::string>& more) {
  std::string all(own);
  for (const auto& selector : more)
    if (!selector.empty() && selector != own) all += ", " + selector;
  return all;
}

std::string fieldsOf(const forms::Run& run) {
  static const std::string script =
      browser::PageScript("() => deepAll(document, 'input, textarea, button').map(idOf).join(' ')");
  return LookAt<std::string>(run, script).value_or("");
}

void awaitStill(const forms::Run& run) {
  const Time end = run.Clock->now() + 6s;
  for (forms::Stillness still(run); !still.Shows(fieldsOf(run)) && run.Clock->now() < end;)
    if (!still.Next()) return;
}

Error nothingKnown(const WdRun& work) {
  static const Pattern applied(fmt::format("(?i){}", words::AlreadyApplied));
  static const std::string text = browser::PageScript("() => textOf(document.body)");
  forms::Run& run = work.Run;
  if (applied.matches(LookAt<std::string>(run, text).value_or(""))) return appliedBefore();
  return MissingForm(run, "applyFlowPage, progressBar, pageFooter, signInContent");
}

std::string wdScript(std::string_view function) {
  return browser::PageScript(
      fmt::format("function (...given) {{\n{}\nreturn inOneLook(() => ({}\n).apply(this, given));\n}}",
                  scripts::workdayLibrary, function));
}

}  // namespace quillon::flows::workday

namespace quillon::flows {

forms::Outcome FillWorkday(forms::Run& run, const adapters::Recipe& recipe, bool confined) {
  forms::Outcome outcome;
  const auto done = [&]() -> Result<void> {
    const RecipePlan plan = TRY(ChoosePlan(run, recipe, confined, outcome));
    if (confined) TRY(workday::stayHere(run, recipe));
    auto filled = workday::fill(run, plan, outcome);
    apply::PassBanners(run, "", false);
    return filled;
  }();
  if (!done) outcome.Err = done.error();
  if (auto address = run.Tab.Address(run.Life.withTimeout(PageLimit))) outcome.URL = std::move(*address);
  return outcome;
}

}  // namespace quillon::flows
