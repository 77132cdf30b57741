#include "flows/gupy/gupy.h"

#include "adapters/application_sites.h"
#include "apply/proof.h"
#include "apply/run_form.h"
#include "apply/unseen_steps.h"
#include "base/text.h"
#include "flows/gupy/gupy_internal.h"
#include "flows/old_address.h"
#include "forms/breakage.h"
#include "forms/filler.h"
#include "i18n/i18n.h"

namespace quillon::flows {

namespace {

constexpr int usualSteps = 12;
constexpr Duration usualStepLimit = 20s, backLimit = 10s, sendLimit = 30s, laterSettle = 3s;

std::string_view reasonOf(std::string_view kind) {
  if (kind == "test") return "a Gupy test (logic, personality, knowledge or a timed quiz) is yours to take";
  if (kind == "video") return "a video answer is yours to record";
  return "Gupy's pre-interview on WhatsApp is yours to do";
}

// A résumé is only read into the curriculum, over what stands there, and no employer sees it. A question that needs a
// file is another thing.
struct Widgets final : AddressWidgets {
  std::vector<answers::Control> Controls(forms::Filler& filler, std::vector<answers::Control> found) override {
    std::erase_if(found, [](const answers::Control& control) { return control.Kind == "file" && !control.Required; });
    return AddressWidgets::Controls(filler, std::move(found));
  }
};

class Application {
 public:
  Application(forms::Run& run, const RecipePlan& plan)
      : run(run), variant(plan.Name), filler(run, RecipeFormSpec(plan)), roots{std::string(gupyRoot)} {
    filler.Spec.KeepFilled = true;
    filler.Spec.Widgets = std::make_shared<Widgets>();
    AddNew(roots, plan.Form.Roots);
    submit = ExtendSubmitSpec({.ButtonText = std::string(gupyFinal),
                               .SuccessText = fmt::format("(?i){}", gupyDone),
                               .Errors = std::string(gupyErrors),
                               .Timeout = sendLimit},
                              plan);
    words = {.Final = submit.ButtonText, .Advance = std::string(gupyAdvance), .FinalSelectors = submit.Buttons};
    if (const auto wizard = RecipeWizardSpec(plan)) {
      words.Advance = apply::AnyOf({gupyAdvance, wizard->NextText});
      words.AdvanceSelectors = wizard->Next;
      if (wizard->MaxSteps > 0) most = wizard->MaxSteps;
      if (wizard->StepTimeout > 0s) stepLimit = wizard->StepTimeout;
    }
  }

  static forms::Outcome Fill(const std::shared_ptr<Application>& form) {
    return apply::FillIn(form->run, form->filler, [form] {
      form->outcome = {.AdapterVariant = form->variant};
      if (auto done = form->walk(); !done) form->outcome.Err = done.error();
      if (auto address = form->run.Tab.Address(form->run.Life)) form->outcome.URL = std::move(*address);
      return form->outcome;
    });
  }

 private:
  // From the first step, or the one where it has stopped, to the end of the application or of what may be done now.
  Result<void> walk() {
    if (begin.URL.empty()) TRY(rewind());
    for (int left = most;; --left) {
      const GupyView view = awaitGupy(run, stepLimit);
      TRY(run.Life.check());
      if (view.SignIn) return fail(adapters::ErrGupySignIn);
      if (isComplete(view)) return complete();
      if (left < 1) return fail("apply: more than {} Gupy steps", most);
      if (view.ContactReminder) {
        TRY(dismissReminder(run));
        continue;
      }
      if (!view.NeedsYou.empty()) return candidatesOwn(view.NeedsYou);
      if (!view.App) return fail(MissingForm(run));
      if (const auto intro = questionsIntro(run)) {
        if (advance(run, *intro) != Went::On) return fail("apply: Gupy did not open the company questions");
        continue;
      }
      TRY(fill());
      if (!TRY(leave(view))) return {};
    }
  }

  // An application that was begun earlier opens where one left it. What stands in the steps before may be out of date,
  // and the user is to see all of it: back to the first one, as he would go.
  Result<void> rewind() {
    GupyView view = awaitGupy(run, stepLimit);
    begin = {.URL = view.URL, .Step = stepOf(view)};
    for (int step = begin.Step; step > 1; step = stepOf(view)) {
      if (view.SignIn || !view.Done.empty()) return {};
      if (view.ContactReminder) TRY(dismissReminder(run));
      const auto back = findButton(run, {.Advance = std::string(gupyBack)});
      const bool clicked = back && forms::Click(run.Life, back->Element);
      const auto moved = [&] {
        view = lookAtGupy(run);
        return view.App && !view.Busy && stepOf(view) < step;
      };
      if (clicked && forms::ComesTrue(run, backLimit, moved) && stepOf(view) > 0 && view.NeedsYou.empty()) continue;
      TRY(run.Life.check());
      // No way back, or only past a test that he may have taken already.
      if (clicked) TRY(resume());
      if (!run.Permit)
        filler.Fields.push_back(forms::Filler::Skipped(
            {.Label = i18n::T("Earlier steps on Gupy", "Etapas anteriores na Gupy"), .FieldType = "text"},
            adapters::FieldError(adapters::FieldKind("earlier_steps"),
                                 i18n::T("Gupy has them from an earlier visit and doesn't show them again: "
                                         "look there whether they are still right",
                                         "a Gupy as tem de uma visita anterior e não as mostra de novo: "
                                         "confira lá se ainda estão certas"))));
      return {};
    }
    return {};
  }
  Result<void> resume() { return Go(run, TRY(Url::parse(begin.URL))); }

  // ---- one step ----

  Result<void> fill() {
    run.Progress("filling", "");
    const auto root = std::ranges::find_if(roots, [&](const auto& each) { return apply::Shows(run, each); });
    filler.Spec.Root = root == roots.end() ? "body" : *root;
    const auto filled = filler.FillStep();
    filler.SettleFor = laterSettle;
    outcome.Fields = filler.Fields;
    outcome.Unfilled = filler.Unfilled();
    return filled;
  }

  // Goes on to the next step; false when the run ends here as it should.
  Result<bool> leave(const GupyView& view) {
    // Whoever answers a step twice may send it to the company twice.
    GupyView asked = lookAtGupy(run);
    if (std::ranges::any_of(left, [&](const GupyView& earlier) { return sameStep(earlier, asked); }))
      return stuck("apply: Gupy shows a step again that was answered", view);
    if (auto seen = apply::CheckStep(outcome); !seen)
      return fail(Error(unfinished(seen.error().text()), {seen.error()}));
    const GupyButton button = TRY(wayOn(view));
    if (button.Final) {
      TRY(finish(button.Element));
      return false;
    }
    if (!outcome.Unfilled.empty()) {
      if (run.Permit) return fail(adapters::ErrRequiredFieldsUnfilled);
      return false;
    }
    Went went = TRY(click(button));
    if (went == Went::Blocked && stepOf(view) < begin.Step) {  // the company has these answers already
      TRY(resume());
      return true;
    }
    if (went == Went::Blocked) {
      if (!run.Permit) {
        filler.Fields.push_back(apply::UnseenSteps(apply::ShownOnce::Sent, run.Step));
        outcome.Fields = filler.Fields;
        run.Progress("reviewing", i18n::T("the next Gupy step sends answers to the company: a dry run stops here",
                                          "a próxima etapa da Gupy envia respostas à empresa: o teste para aqui"));
        apply::DisableSending(run, submit.Buttons, apply::AnyOf({words.Final, words.Advance}));
        return false;
      }
      // Some companies' applications end with their questions: what goes to them may be all of it.
      TRY(openSends());
      const GupyButton again = TRY(wayOn(view));
      if (again.Final && !again.Mapped) {  // a moment ago this step had no such button
        TRY(finish(again.Element));
        return false;
      }
      went = TRY(click(again));
    }
    if (went == Went::On) {
      left.push_back(std::move(asked));
      ++run.Step;
      return true;
    }
    if (const std::string errors = lookAtGupy(run).Errors; !errors.empty())
      return fail("apply: Gupy did not accept the step: {}", errors);
    return stuck("apply: Gupy did not go on from this step", view);
  }

  Result<Went> click(const GupyButton& button) {
    TRY(apply::RefuseFinalAsNext(run, button.Element, submit.Buttons, {submit.ButtonText}));
    if (outcome.Clicked) {
      TRY(apply::CheckAnswers(outcome));
      before = TRY(apply::SeeBefore(run, submit));
    }
    return advance(run, button.Element);
  }

  Result<GupyButton> wayOn(const GupyView& view) {
    if (auto button = findButton(run, words)) return std::move(*button);
    if (auto button = findButton(run, {.Final = apply::AnyOf({gupyEnd, gupySend})})) return std::move(*button);
    if (auto button = mappedButton()) return std::move(*button);
    if (outcome.Clicked) return stuck("apply: no way on from this Gupy step", view);
    return fail(MissingForm(run, "Gupy's button words"));
  }
  // The one that the service takes for it.
  std::optional<GupyButton> mappedButton() {
    const auto controls = forms::PageControls(run, gupyRoot);
    if (controls.empty()) return std::nullopt;
    std::string next, final;
    for (const auto& [id, role] : forms::MapStep(run, "", {}, {}, controls).Roles) {
      if (role == "submit") final = id;
      if (role == "next" || role == "review") next = id;
    }
    auto element = apply::ElementOf(run, final.empty() ? next : final);
    if (!element) return std::nullopt;
    forms::Report(run, {.Host = forms::PageHost(run),
                        .Step = run.Step,
                        .What = "next-step button",
                        .Tried = "Gupy's button words",
                        .Fallback = apply::Worded(apply::FoundBy::Service),
                        .Outline = forms::FormOutline({}, controls)});
    return GupyButton{.Element = std::move(*element), .Final = !final.empty(), .Mapped = true};
  }

  // ---- the end ----

  // Answers that have gone to the company are no application yet.
  std::string unfinished(std::string why) const {
    if (!outcome.Clicked) return why;
    return fmt::format("{} ({})", why,
                       i18n::T("your answers are saved, the application isn't sent yet: finish it on Gupy",
                               "suas respostas foram salvas, mas a candidatura ainda não foi enviada: "
                               "conclua na Gupy"));
  }
  std::unexpected<Error> stuck(std::string_view why, const GupyView& view) const {
    return fail(Error(unfinished(fmt::format("{} ({})", why, WithoutQuery(view.URL)))));
  }
  std::unexpected<Error> candidatesOwn(std::string_view kind) const {
    return UserStep(unfinished(std::string(reasonOf(kind))));
  }

  // The words alone are no proof: a step can promise what happens once the application is complete.
  bool isComplete(const GupyView& view) const {
    if (view.Done.empty()) return false;
    return !findButton(run, {.Final = apply::AnyOf({words.Final, gupyEnd})});
  }
  Result<void> complete() {
    if (!outcome.Clicked || !before)
      return fail("{}: Gupy shows this application as already sent", adapters::ErrFormNotFound);
    return apply::AwaitConfirmation(run, *run.Permit, outcome, submit, *before);
  }

  Result<void> openSends() {
    if (outcome.Clicked) return {};
    const std::string api(adapters::FindApplicationSite("firstparty.gupy")->SendsTo);
    return apply::OpenSends(run, *run.Permit, outcome, {api});
  }

  Result<void> finish(const browser::Element& button) {
    if (apply::ShowsCaptchaChallenge(run)) return fail(adapters::ErrCaptchaToSolve);
    apply::ReportFilled(run, outcome);
    if (!run.Permit) {
      apply::DisableSending(run, submit.Buttons, apply::AnyOf({submit.ButtonText, gupyEnd, gupySend}));
      return {};
    }
    run.Progress("submitting", "");
    TRY(apply::CheckAnswers(outcome));
    before = TRY(apply::SeeBefore(run, submit));
    if (outcome.Clicked)
      (void)run.Guard->LiftForClick(run.Life.withTimeout(PageLimit), *run.Permit);  // this may be another document
    TRY(openSends());
    if (auto clicked = forms::Click(run.Life, button); !clicked)
      return fail("apply: click submit: {}", clicked.error());
    // A warning about eliminatory questions asks once more.
    bool confirmed = false;
    return apply::AwaitConfirmation(run, *run.Permit, outcome, submit, *before, [&] {
      if (confirmed) return;
      const auto asked = findButton(run, {.Final = apply::AnyOf({words.Final, gupyEnd, gupySend, gupyConfirm}),
                                          .FinalSelectors = words.FinalSelectors});
      if (asked && asked->InDialog) confirmed = forms::Click(run.Life, asked->Element).has_value();
    });
  }

  forms::Run& run;
  forms::Outcome outcome;
  const std::string variant;
  forms::Filler filler;
  std::vector<std::string> roots;
  apply::SubmitSpec submit;
  GupyWords words;
  int most = usualSteps;
  Duration stepLimit = usualStepLimit;
  struct {
    std::string URL;
    int Step = 0;
  } begin;                                  // where an earlier visit ended
  std::vector<GupyView> left;               // the steps that were answered
  std::optional<apply::PageBefore> before;  // the last click that could send something
};

}  // namespace

forms::Outcome FillGupy(forms::Run& run, const adapters::Recipe& recipe, bool confined) {
  forms::Outcome outcome;
  const auto form = [&]() -> Result<std::shared_ptr<Application>> {
    TRY(openGupy(run, recipe, confined));
    return std::make_shared<Application>(run, TRY(ChoosePlan(run, recipe, confined, outcome)));
  }();
  if (form) return Application::Fill(*form);
  outcome.Err = form.error();
  return outcome;
}

}  // namespace quillon::flows
