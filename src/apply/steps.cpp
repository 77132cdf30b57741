#include "apply/steps.h"

#include "apply/binding_buttons.h"
#include "apply/form_place.h"
#include "apply/hand_in.h"
#include "apply/leave_step.h"
#include "apply/objections.h"
#include "apply/submit.h"
#include "apply/unseen_steps.h"
#include "base/text.h"

namespace quillon::apply {

namespace {

constexpr int usualSteps = 60;
constexpr Duration usualStepLimit = 10s, laterSettle = 3s;

class Walker {
 public:
  Walker(forms::Filler& filler, const std::optional<WizardSpec>& wizard, const std::vector<std::string>& roots,
         SubmitSpec& submit, std::string first)
      : filler(filler),
        run(filler.Run),
        wizard(wizard),
        submit(submit),
        place(filler, roots, submit),
        wayOn(filler, wizard, submit, std::move(first)),
        exit(filler, wayOn, submit, wizard && wizard->StepTimeout > 0s ? wizard->StepTimeout : usualStepLimit) {
    run.Step = 1;
  }

  Result<Walk> Go(bool wasSent) {
    if (wasSent) {
      exit.WasSent();
      ++run.Step;
    }
    filler.NeedControls = [this] { return wayOn.Missing(); };
    const auto end = walk();
    filler.NeedControls = nullptr;
    PassBanners(run, "", false);
    return Walk{.End = TRY(end), .HandedIn = handedIn(), .More = exit.Last().More, .Thanks = thanks};
  }

 private:
  using End = Walk::Ends;
  using Ended = std::optional<End>;  // nothing when another step follows

  Result<End> walk() {
    for (;; ++run.Step)
      if (const Ended end = TRY(step())) return *end;
  }

  // Fills in the present step and finds out how it ends: by an answer, by a button that leads on, or by the one that
  // sends.
  Result<Ended> step() {
    if (run.Step > 1) filler.SettleFor = laterSettle;
    PassBanners(run, filler.Spec.Root, true);
    place.NoteOthers();
    const size_t held = HeldBackSoFar(run);
    TRY(filler.FillStep());
    if (filler.ResumeRejected()) return stop();
    const bool isLast = run.Step >= (wizard && wizard->MaxSteps > 0 ? wizard->MaxSteps : usualSteps);
    const bool goesOn = !isLast && goesOnByItself();
    answersLead = answersLead || goesOn || hasGoneOn();
    if (goesOn) return std::nullopt;
    // The form may have replaced a dialog that only asked for the résumé.
    if (filler.Spec.ByLooks && !Shows(run, filler.Spec.Root)) (void)place.Find();

    StepControls controls = wayOn.OfStep();
    if (controls.Next.empty()) {
      // Where answers lead on by themselves, the last one sends the form. The page has tried to do so.
      const bool sends = answersLead && !controls.Submit.empty() && triedToSend(held);
      if (const auto answer = sends ? wayOn.OnlyAnswer() : StepControls(); !answer.Next.empty())
        return finish({.Submit = answer.Next}, answer.NextText);
      if (WaitsForResume(filler) && TRY(NoteUnseen(filler, ""))) return stop();
      if (controls.Submit.empty() && place.GoToRest()) return std::nullopt;
    }
    // Some sites that are described as having one page have forms with several. So a button that leads on counts if
    // there is none that sends.
    const bool onePage = !wizard && (controls.Next.empty() || SubmitButton(run, submit));
    if (onePage || isLast) {
      if (const Ended end = TRY(finish(controls))) return end;
      return wizard ? stop() : End::ReadyToSend;  // whoever sends a form of one page looks for its button again
    }
    if (!controls.Next.empty()) return goOnBy(controls);
    const StepControls named = wayOn.ByService();
    if (named.Next.empty()) return withoutWayOn(controls);
    Report(run, filler.Spec.Root, "next-step button", "Wizard.Next, next and review texts", Worded(FoundBy::Service),
           run.Step);
    return goOnBy(named);
  }

  // For a step without a button that leads on: the form may end here, an answer may lead on, or the page may wait for
  // something.
  Result<Ended> withoutWayOn(const StepControls& controls) {
    if (const Ended end = TRY(finish(controls))) return end;
    if (filler.Spec.ByLooks && Shows(run, "input[type=password]")) return fail(adapters::ErrAccountWall);
    if (TRY(NoteUnseen(filler, ""))) return stop();
    // An answer may lead on by itself, or make a button appear.
    const auto goesOn = [&] {
      if ((handedIn() && lookForThanks()) || asksOthers()) return true;
      const StepControls buttons = wayOn.Find();
      return !buttons.Next.empty() || !buttons.Submit.empty();
    };
    const bool comes = filler.Spec.ByLooks && forms::ComesOfIt(run, usualStepLimit, goesOn);
    if (thanks) return End::Thanked;
    if (comes) return std::nullopt;
    if (triedToSend(exit.Last().HeldBack)) {
      filler.Fields.push_back(UnseenSteps(ShownOnce::Sent, run.Step - 1));
    } else if (!filler.Spec.ByLooks || !AskForMissing(filler)) {
      Report(run, filler.Spec.Root, "next-step button", "Wizard.Next, next, review and submit texts", "none", run.Step);
    }
    return stop();
  }

  Result<Ended> goOnBy(const StepControls& controls) {
    if (std::ranges::any_of(filler.OfStep(), isMissing)) return stop();
    if (KeepsAnswers(filler.OfStep(), true) && TRY(NoteUnseen(filler, controls.Next))) return stop();
    if (wayOn.SendsAsReviewed(controls)) return finish({.Submit = controls.Next}, controls.NextText);
    if (!TRY(exit.CorrectIfBack()) || !HasAgreed(filler, controls.Next, exit.Last().Said.Lines)) return stop();
    const Left left = TRY(exit.By(controls));
    if (left == Left::FinalButton) return End::ReadyToSend;
    if (left == Left::Nowhere) return stop();
    if (lookForThanks()) return End::Thanked;
    // Forms that look like a chat take a moment before the next question.
    (void)forms::ComesOfIt(run, laterSettle, [&] { return place.Find(); });
    return std::nullopt;
  }

  // ---- how the walk ends --------------------------------------------------------------------------------------------

  // Ends it at the button that sends, if there is one. `said` is that button's text, if it seemed to lead on.
  Result<Ended> finish(const StepControls& controls, const std::string& said = "") {
    if (controls.Submit.empty()) {
      const std::string named = wayOn.ByService().Submit;
      if (named.empty()) return std::nullopt;
      submit.EndsAt(named, FoundBy::Service);
      return End::ReadyToSend;
    }
    // if he hasn't agreed yet, his missing answer is in the records now
    (void)HasAgreed(filler, controls.Submit, exit.Last().Said.Lines);
    if (run.Permit && filler.Spec.ByLooks && IsReviewed(filler))
      partsSaved = TRY(SaveParts(filler, submit, controls.Submit)) || partsSaved;
    submit.EndsAt(controls.Submit, FoundBy::Looks, said);
    return End::ReadyToSend;
  }
  // Ends it at a step that neither leads on nor sends.
  End stop() const {
    if (!IsReviewed(filler)) return End::WaitsForUser;
    // If the form has gone after a step was handed in, that may have been the last one.
    const bool gone = run.Permit && handedIn() && FindForm(run).value_or(FoundForm()).Fields == 0 &&
                      run.Guard->HasApplication() != false;
    return gone ? End::Gone : End::Stuck;
  }

  // ---- what the page does by itself ---------------------------------------------------------------------------------

  bool handedIn() const { return partsSaved || exit.Last().HandedIn; }
  // Looks whether the site has taken a step for the whole application, and thanks for it.
  bool lookForThanks() {
    if (run.Permit && filler.Spec.ByLooks) thanks = ThanksForSteps(run, submit);
    return thanks.has_value();
  }
  // Whether a dry run has kept the page from telling its site of a step since then.
  bool triedToSend(size_t since) const { return !run.Permit && !StepsHeldBackSince(run, since).empty(); }
  bool asksOthers() { return filler.AsksNow() == forms::Filler::Asks::Others; }
  // Whether the page has gone on after the only question was answered with a click. Many pages do so after a moment; a
  // further click would then already hand in the next step.
  bool goesOnByItself() {
    constexpr Duration soon = 1500ms;
    const auto& asked = filler.Seen();
    const bool choice = asked.size() == 1 && asked.front().Kind != "text" && asked.front().Kind != "textarea" &&
                        !asked.front().HandsIn();
    const auto* field = choice ? filler.FieldOf(asked.front().ID) : nullptr;
    return field && !text::isBlank(field->Value) && filler.Spec.ByLooks &&
           forms::ComesOfIt(run, soon, [&] { return asksOthers(); });
  }
  // Whether there is only one question now, which has replaced others as soon as they were answered.
  bool hasGoneOn() const {
    const auto isAsked = [](const store::FieldResult& field) { return field.FieldType != "note"; };
    return filler.Seen().size() == 1 && std::ranges::count_if(filler.OfStep(), isAsked) > 1;
  }
  // Whether a required question has no answer on the page. Answers that he hasn't reviewed aren't entered.
  static bool isMissing(const store::FieldResult& field) {
    const bool planned = field.ErrKind == adapters::FieldKind("asked_late") && field.Source != "site";
    return planned || (field.Required && text::isBlank(field.Value));
  }

  forms::Filler& filler;
  forms::Run& run;
  const std::optional<WizardSpec>& wizard;
  SubmitSpec& submit;
  FormPlace place;
  WayOn wayOn;
  StepExit exit;
  std::optional<Proof> thanks;
  bool answersLead = false;  // the form goes on without a button when a question is answered
  bool partsSaved = false;
};

}  // namespace

Walking WalkSteps(forms::Filler& filler, const std::optional<WizardSpec>& wizard, const std::vector<std::string>& roots,
                  SubmitSpec& submit, std::string first) {
  return [walker = std::make_shared<Walker>(filler, wizard, roots, submit, std::move(first))](bool wasSent) {
    return walker->Go(wasSent);
  };
}

}  // namespace quillon::apply
