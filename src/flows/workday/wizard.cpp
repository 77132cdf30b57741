// The steps of an application, from the first one, wherever an earlier visit has ended, to the review.
#include "answers/wording.h"
#include "apply/binding_buttons.h"
#include "apply/run_form.h"
#include "base/text.h"
#include "flows/scripts_internal.h"
#include "flows/workday/workday_internal.h"
#include "i18n/i18n.h"

namespace quillon::flows::workday {

namespace {

constexpr Duration firstStep = 20s, stepBack = 15s, usualStepLimit = 45s, footerLimit = 5s;
constexpr Duration contentsLimit = 20s;
constexpr Duration sure = 2s;  // a step that goes on may still show an old complaint
constexpr std::string_view nextButton = R"([data-automation-id="pageFooterNextButton"])";

struct WdStep {
  std::string id, mark;  // Workday's name for it; ours, which every new page gets anew
  std::string loaded;    // when the tab loaded the document
  std::string title, next, nextText, back, errors;
  std::string instead;  // the fields and buttons of a page without any step
  bool loading = false, signIn = false;
  bool asks = false;  // its frame may stand there long before what it asks
  static void fields(auto& self, auto&& field) {
    field("id", self.id);
    field("mark", self.mark);
    field("loaded", self.loaded);
    field("title", self.title);
    field("next", self.next);
    field("nextText", self.nextText);
    field("back", self.back);
    field("errors", self.errors);
    field("loading", self.loading);
    field("signIn", self.signIn);
    field("asks", self.asks);
    field("instead", self.instead);
  }
  bool isReview() const { return id == "applyFlowReviewPage"; }
};

bool fits(std::string_view pattern, std::string_view text) {
  if (pattern.empty()) return false;
  const auto compiled = Pattern::parse("(?i)" + std::string(pattern));
  return compiled && compiled->matches(text);
}

class Wizard {
 public:
  Wizard(WdRun& work, forms::Outcome& outcome)
      : work(work),
        run(work.Run),
        outcome(outcome),
        recipe(work.Plan.Form.Wizard.value_or(adapters::RecipeWizard())),
        steps(work.StepSelector()),
        next(selectors(nextButton, recipe.Next)),
        errors(selectors(errorSelector, {work.Plan.Submit.Errors})) {}

  Result<void> walk() {
    auto first = TRY(waitStep({}, firstStep));
    if (!first) return fail(nothingKnown(work));
    WdStep step = TRY(rewind(std::move(*first)));
    for (int64_t left = recipe.MaxSteps;; --left) {
      if (left < 1) return stuck(step, "too many steps");
      if (step.isReview() || fits(words::Submit, step.nextText)) return review(step);
      if (step.id == "applyFlowUnknownPage") return stuck(step, "Workday shows a page it doesn't know");
      run.Progress("filling", stepName(step.title, step.id));
      const size_t blank = work.Filler.Unfilled().size();
      const auto filled = fillStep(step);
      outcome.Fields = work.Filler.Fields;
      outcome.Unfilled = work.Filler.Unfilled();
      TRY(filled);
      TRY(apply::CheckStep(outcome));
      auto following = advance(step);
      if (!following) {
        TRY(run.Life.check());
        if (outcome.Unfilled.size() == blank || following.error().is(errInterrupted)) return fail(following.error());
        if (run.Submits()) return fail(adapters::ErrRequiredFieldsUnfilled);
        return {};  // the user sees what is missing
      }
      step = std::move(*following);
    }
  }

 private:
  WdStep look() const {
    static const std::string script = wdScript(scripts::workdayStep);
    return LookAt<WdStep>(run, script, steps, next, errors, recipe.NextText, accountForm).value_or(WdStep());
  }

  static bool isReloaded(const WdStep& now, const WdStep& before) {
    return !now.loading && !now.id.empty() && now.id == before.id && now.loaded != before.loaded;
  }

  // Another step than this one; none when the limit has passed.
  Result<std::optional<WdStep>> waitStep(const WdStep& before, Duration limit) const {
    Rest rest{forms::Stillness(run, limit, atRest)};
    return waitStep(before, limit, rest);
  }
  // Since when a page without any step has nothing under way, and whether that was so at the last look.
  struct Rest {
    forms::Stillness Still;
    bool Before = false;
  };
  Result<std::optional<WdStep>> waitStep(const WdStep& before, Duration limit, Rest& rest) const {
    WdStep step;
    bool strange = false;
    const bool shows = forms::ComesTrue(run, limit, [&] {
      step = look();
      if (step.signIn || isReloaded(step, before)) return true;
      strange = rest.Before && step.id.empty() && !step.loading;
      rest.Before = step.id.empty() && rest.Still.Shows(step.instead);
      return strange || (!step.id.empty() && !step.loading && (step.id != before.id || step.mark != before.mark));
    });
    TRY(run.Life.check());
    if (strange) return fail(nothingKnown(work));
    if (!shows) return std::nullopt;
    if (step.signIn || isReloaded(step, before)) return fail(errInterrupted);
    // Its buttons may be drawn after it.
    (void)forms::ComesTrue(run, footerLimit, [&] {
      if (step.next.empty()) step = look();
      return !step.next.empty();
    });
    return step;
  }

  // Workday goes on where the last visit ended. What was answered then may have changed since.
  Result<WdStep> rewind(WdStep step) const {
    for (int64_t left = recipe.MaxSteps; left > 0 && !step.back.empty(); --left) {
      (void)work.Filler.Click(step.back);
      auto earlier = TRY(waitStep(step, stepBack));
      if (!earlier) return stuck(step, look().errors);
      step = std::move(*earlier);
    }
    return step;
  }

  Result<void> fillStep(const WdStep& step) const {
    awaitContents(step);
    TRY(leaveFormerAccount(step));
    if (step.id == "applyFlowAutoFillPage") {  // the profile knows better than whoever reads a résumé
      if (needsResume(work)) (void)uploadResume(work);
      ++run.Step;
      return {};
    }
    Experience experience(work);
    const bool asksForIt = step.id == "applyFlowMyExpPage";
    if (asksForIt) experience.Fill();
    work.Filler.Spec.Root = step.mark;
    TRY(work.Filler.FillStep());
    noteKept();
    if (asksForIt) experience.Finish();
    ++run.Step;
    return {};
  }
  // Who is signed in reads his account's address in a step, and can't change it there. An account that the program made
  // for an earlier one would lead the employer to that: the next visit signs in, or up, with the one of today. Any
  // other account is the candidate's own choice.
  Result<void> leaveFormerAccount(const WdStep& step) const {
    static const std::string script = browser::PageScript("root => textOf(first(root))");
    static const Pattern address(R"([^\s@]+@[^\s@]+\.[A-Za-z]{2,})");
    if (!run.Offers.Secrets) return {};
    const std::string text = LookAt<std::string>(run, script, step.mark).value_or("");
    const auto found = address.find(text);
    if (!found) return {};
    const std::string account((*found)[0]);
    if (text::equalFold(account, text::trim(run.Applicant.Profile.Basics.Email))) return {};
    const auto password = run.Offers.Secrets->Get(accountKey(work.Site.Tenant, account));
    if (!password || !*password) return {};
    const std::string start = work.Site.Start.text();
    for (const browser::Cookie& cookie : TRY(run.Tab.Cookies(run.Life, {start})))
      TRY(run.Tab.Session().Send(run.Life, "Network.deleteCookies",
                                 browser::Object("name", cookie.Name, "domain", cookie.Domain, "path", cookie.Path)));
    TRY(run.Tab.Navigate(run.Life, start));
    return fail(errInterrupted);
  }
  // What an earlier visit answered and nobody knows better goes along: the user shall see it.
  void noteKept() const {
    for (const auto& control : work.Filler.Seen()) {
      if (control.Kind != "text" && control.Kind != "textarea" && control.Kind != "combobox") continue;
      FieldResult* field = work.Filler.FieldOf(control.ID);
      if (!field || field->Required || !field->Err.empty() || !text::isBlank(field->Value)) continue;
      if (const auto shown = text::trim(control.Value); !shown.empty())
        *field = forms::Filler::Filled(std::move(*field), shown, "site");
    }
  }
  void awaitContents(const WdStep& step) const {
    if (step.asks) return;
    static const std::string script =
        browser::PageScript("root => deepAll(first(root) || document, 'input, textarea, button').some(shown)");
    (void)forms::ComesTrue(run, contentsLimit, [&] { return LookAt<bool>(run, script, step.mark).value_or(false); });
  }

  bool submits(std::string_view text) const {
    return fits(words::Submit, text) || fits(work.Plan.Submit.ButtonText, text);
  }

  Result<WdStep> advance(const WdStep& current) const {
    const WdStep before = look();
    if (isReloaded(before, current)) return fail(errInterrupted);
    const auto control = work.Filler.Element(before.next);
    if (before.next.empty()) return fail(nothingKnown(work));
    if (!control) return stuck(current, "no Save and Continue button");
    if (submits(before.nextText)) return stuck(current, "the next button submits");
    TRY(apply::RefuseFinalAsNext(run, *control, {}, {std::string(words::Submit), work.Plan.Submit.ButtonText}));
    TRY(forms::Click(run.Life, *control));
    const Time clicked = run.Clock->now();
    // Nothing takes a page as long as to be read for the first time: it does so while the site draws the next step.
    if (work.Filler.Seen().empty()) (void)work.Filler.Discover();
    const Duration limit = recipe.StepTimeoutMs > 0 ? std::chrono::milliseconds(recipe.StepTimeoutMs) : usualStepLimit;
    Rest rest{forms::Stillness(run, limit, atRest)};
    for (;;) {
      if (auto following = TRY(waitStep(current, 300ms, rest))) return std::move(*following);
      const std::string says = look().errors;
      const Duration passed = run.Clock->now() - clicked;
      if (!says.empty() && passed > (says == before.errors ? limit : sure)) return stuck(current, says);
      if (passed > limit) return stuck(current, "Workday didn't answer");
    }
  }

  Result<void> review(WdStep step) const {
    nameUnplaced(work);
    (void)apply::AcceptsTerms(work.Filler, step.next, answers::Stands::Beside);  // else his answer is missing
    outcome.Fields = work.Filler.Fields;
    outcome.Unfilled = work.Filler.Unfilled();
    const auto spec =
        ExtendSubmitSpec({.Buttons = {std::string(nextButton)},
                          .ButtonText = std::string(words::Submit),
                          .Success = {R"([data-automation-id="candidateHomeTaskModal"])"},
                          .SuccessURL = {"/jobTasks/completed/application", "Job_Application_ID="},
                          .SuccessText = std::string(words::Received),
                          .Errors = R"([data-automation-id="errorMessage"], [data-automation-id="inputAlert"], )"
                                    R"([data-automation-id="errorHeading"])",
                          .Timeout = 45s},
                         work.Plan);
    // No root is given: that the form has gone would prove nothing here, because Workday takes the save of a draft just
    // like the application.
    apply::ReportFilled(run, outcome);
    if (!run.Permit) {
      apply::DisableSending(run, spec.Buttons, spec.ButtonText);
      return {};
    }
    // Whatever its language, the button that sends has the same name in the page as those that lead on.
    if (step.next.empty() || (fits(recipe.NextText, step.nextText) && !submits(step.nextText)))
      return stuck(step, "no Submit button on the review");
    run.Progress("submitting", "");
    return apply::SubmitForm(run, *run.Permit, outcome, spec);
  }

  static std::unexpected<Error> stuck(const WdStep& step, std::string_view reason) {
    return i18n::Errorf("Workday's {} step didn't go on: {}", "a etapa {} do Workday não avançou: {}",
                        text::quoted(stepName(step.title, step.id)), reason);
  }

  WdRun& work;
  forms::Run& run;
  forms::Outcome& outcome;
  const adapters::RecipeWizard recipe;
  const std::string steps, next, errors;
};

}  // namespace

Result<void> wizard(WdRun& work, forms::Outcome& outcome) { return Wizard(work, outcome).walk(); }

std::string stepName(std::string_view title, std::string_view id) {
  if (!title.empty()) return std::string(title);
  return std::string(text::trim(answers::Humanize(text::withoutSuffix(text::withoutPrefix(id, "applyFlow"), "Page"))));
}

}  // namespace quillon::flows::workday
