// The steps of an application, from the first one, wherever an earlier visit has ended, to the review.
#include "answers/wording.h"
#include "apply/run_form.h"
#include "base/text.h"
#include "flows/scripts_internal.h"
#include "flows/workday/workday_internal.h"
#include "i18n/i18n.h"

namespace quillon::flows::workday {

namespace {

constexpr Duration firstStep = 20s, stepBack = 15s, usualStepLimit = 45s, footerLimit = 5s;
constexpr Duration sure = 2s;  // a step that goes on may still show an old complaint
constexpr std::string_view nextButton = R"([data-automation-id="pageFooterNextButton"])";

struct WdStep {
  std::string id, mark;  // Workday's name for it; ours, which every new page gets anew
  std::string title, next, nextText, back, errors;
  bool loading = false;
  static void fields(auto& self, auto&& field) {
    field("id", self.id);
    field("mark", self.mark);
    field("title", self.title);
    field("next", self.next);
    field("nextText", self.nextText);
    field("back", self.back);
    field("errors", self.errors);
    field("loading", self.loading);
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
    auto first = waitStep({}, firstStep);
    TRY(run.Life.check());
    if (!first) return fail(MissingForm(run));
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
      auto following = advance(step);
      if (!following) {
        TRY(run.Life.check());
        if (outcome.Unfilled.size() == blank) return fail(following.error());
        if (run.Submits()) return fail(adapters::ErrRequiredFieldsUnfilled);
        return {};  // the user sees what is missing
      }
      step = std::move(*following);
    }
  }

 private:
  WdStep look() const {
    static const std::string script = wdScript(scripts::workdayStep);
    return LookAt<WdStep>(run, script, steps, next, errors, recipe.NextText).value_or(WdStep());
  }

  // Another step than this one.
  std::optional<WdStep> waitStep(const WdStep& before, Duration limit) const {
    WdStep step;
    const bool shows = forms::ComesTrue(
        run, limit,
        [&] {
          step = look();
          return !step.id.empty() && !step.loading && (step.id != before.id || step.mark != before.mark);
        },
        200ms);
    if (!shows) return std::nullopt;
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
      auto earlier = waitStep(step, stepBack);
      TRY(run.Life.check());
      if (!earlier) return stuck(step, look().errors);
      step = std::move(*earlier);
    }
    return step;
  }

  Result<void> fillStep(const WdStep& step) const {
    if (step.id == "applyFlowMyExpPage") experience(work);
    work.Filler.Spec.Root = step.mark;
    TRY(work.Filler.FillStep());
    ++run.Step;
    return {};
  }

  bool submits(std::string_view text) const {
    return fits(words::Submit, text) || fits(work.Plan.Submit.ButtonText, text);
  }

  Result<WdStep> advance(const WdStep& current) const {
    const WdStep before = look();
    const auto control = work.Filler.Element(before.next);
    if (before.next.empty() || !control) return stuck(current, "no Save and Continue button");
    if (submits(before.nextText)) return stuck(current, "the next button submits");
    TRY(apply::RefuseFinalAsNext(run, *control, {}, {std::string(words::Submit), work.Plan.Submit.ButtonText}));
    TRY(forms::Click(run.Life, *control));
    const Time clicked = run.Clock->now();
    const Duration limit = recipe.StepTimeoutMs > 0 ? std::chrono::milliseconds(recipe.StepTimeoutMs) : usualStepLimit;
    for (;;) {
      if (auto following = waitStep(current, 300ms)) return std::move(*following);
      TRY(run.Life.check());
      const std::string says = look().errors;
      const Duration passed = run.Clock->now() - clicked;
      if (!says.empty() && passed > (says == before.errors ? limit : sure)) return stuck(current, says);
      if (passed > limit) return stuck(current, "Workday didn't answer");
    }
  }

  Result<void> review(WdStep step) const {
    const auto spec =
        ExtendSubmitSpec({.Buttons = {std::string(nextButton)},
                          .ButtonText = std::string(words::Submit),
                          .SuccessURL = {"Job_Application_ID="},
                          .SuccessText = std::string(words::Received),
                          .Errors = R"([data-automation-id="errorMessage"], [data-automation-id="inputAlert"])",
                          .Timeout = 45s},
                         work.Plan);
    // No root is given: that the form has gone would prove nothing here, because Workday takes the save of a draft just
    // like the application.
    apply::ReportFilled(run, outcome);
    if (!run.Permit) {
      apply::DisableSending(run, spec.Buttons, spec.ButtonText);
      return {};
    }
    if (!submits(step.nextText)) return stuck(step, "no Submit button on the review");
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
