#include "apply/leave_step.h"

#include "apply/hand_in.h"
#include "apply/objections.h"
#include "apply/submit.h"
#include "apply/unseen_steps.h"
#include "base/text.h"
#include "i18n/i18n.h"

namespace quillon::apply {

// A click on a button that leads on.
struct StepExit::Press {
  // What the click does besides, as far as is known.
  enum class Does {
    Nothing,      // the site's description or the service says so, or it has turned out
    PerhapsTell,  // by its text the button only leads on, but the site may have to get the step for that
    PerhapsSend,  // it may be the button that sends the application
    Tell,         // the site has got the step by it
  };
  StepControls Button;
  std::string Label;  // its text, or its kind if it has none
  Does Also = Does::Nothing;
  bool More = false;  // the page says that more steps follow

  bool MayBeFinal() const { return Also == Does::PerhapsTell || Also == Does::PerhapsSend; }
};

StepExit::Press StepExit::pressOf(StepControls button) const {
  std::string label = text::isBlank(button.NextText) ? button.Kind : button.NextText;
  Press::Does also = Press::Does::Nothing;
  if (filler_.Spec.ByLooks && button.By != FoundBy::Service)
    also = button.Kind == "review" || wayOn_.OnlyLeadsOn(label) ? Press::Does::PerhapsTell : Press::Does::PerhapsSend;
  return {std::move(button), std::move(label), also, run_.Permit && NamesSteps(run_)};
}

Result<Left> StepExit::By(StepControls button) {
  constexpr int mostClicks = 100;  // a page may go on asking for ever
  StepErrors corrected;            // the error messages because of which answers were entered in another notation
  for (; clicks_ < mostClicks; button = wayOn_.Find()) {
    ++clicks_;
    Press press = pressOf(std::move(button));
    const auto change = TRY(leave(press));
    if (!change) return Left::Nowhere;
    const bool objects = change->kind == Change::Kind::invalid;
    if (objects || change->kind == Change::Kind::unchanged) {
      // The page may ask whether to send the application now, or wait for something that only a submit does.
      const bool asks = filler_.Spec.ByLooks && press.Also != Press::Does::Tell;
      if (const std::string yes = asks ? SendQuestionOn(run_, filler_.Fields, false) : ""; !yes.empty()) {
        submit_.EndsAt(yes, FoundBy::Looks);
        return Left::FinalButton;
      }
      if (TRY(NoteUnseen(filler_, press.Button.Next))) return Left::Nowhere;
    }
    if (!objects) return follow(press, *change, corrected);
    if (change->asks == forms::Filler::Asks::Others) {  // it had already gone on, and objects to its new questions
      wayOn_.LedOn(press.Label);
      return Left::NextStep;
    }
    if (change->asks == forms::Filler::Asks::More && TRY(answerMore())) {
      if (!filler_.Unfilled().empty()) return Left::Nowhere;
      continue;
    }
    if (!TRY(correct(change->errors))) return Left::Nowhere;
    corrected = change->errors;
  }
  return Left::Nowhere;
}

// Clicks the button, and lets the site have the step if it must. Nothing when the user has to look at the step first.
Result<std::optional<Change>> StepExit::leave(Press& press) {
  run_.Progress("filling", i18n::Sprintf("step {}: {}", "etapa {}: {}", run_.Step + 1, press.Label));
  if (run_.Permit && run_.Guard && StepsToCome(run_)) run_.Guard->LeadsOn();
  const Trail before = trail_;
  trail_.Leave(filler_.OfStep());
  last_.HeldBack = HeldBackSoFar(run_);
  if (filler_.Spec.ByLooks) SeeBeforeQuestion(run_);
  Change change = TRY(click(press));
  if (filler_.ResumeRejected()) return std::nullopt;
  if (change.kind == Change::Kind::unchanged) change = TRY(clickInstead(press, std::move(change)));
  if (change.kind != Change::Kind::blocked || press.Also != Press::Does::PerhapsTell) return change;

  if (!run_.Permit) {  // a dry run can't see what follows
    TRY(NoteReceiver(filler_, press.Button.Next));
    filler_.Fields.push_back(UnseenSteps(ShownOnce::Sent, run_.Step));
    return change;
  }
  if (!IsReviewed(filler_)) {
    trail_ = before;  // the step is left once the user has looked at it
    return std::nullopt;
  }
  handedIn(press.More);
  return send(press.Button.Next, change.blocked);
}

Result<Change> StepExit::click(Press& press) {
  const bool tells = run_.Permit && run_.Guard && press.Also == Press::Does::PerhapsTell && IsReviewed(filler_);
  if (!tells) return advance(press.Button.Next);
  // The site gets the step at once, because a page whose request was refused may wait for ever.
  const size_t sends = run_.Guard->Sends();
  const auto isIdle = [&](const Change& change) {
    return change.kind == Change::Kind::unchanged && run_.Guard->Sends() == sends &&
           HeldBackSince(run_, last_.HeldBack).empty();
  };
  Change change = TRY(send(press.Button.Next));
  // When a message above the button closes, the button moves and the click misses it.
  if (isIdle(change)) change = TRY(send(press.Button.Next));
  if (run_.Guard->Sends() > sends) {
    press.Also = Press::Does::Tell;
    handedIn(press.More);
  } else if (isIdle(change)) {
    press.Also = Press::Does::Nothing;  // it could have sent something, and hasn't
  }
  return change;
}

// Clicks another button, if the service knows one.
Result<Change> StepExit::clickInstead(Press& press, Change change) {
  std::string other = wayOn_.Instead(press.Button.Next);
  if (other.empty()) return change;
  Report(run_, filler_.Spec.Root, "step change", "clicking " + press.Label, Worded(FoundBy::Service), run_.Step);
  press.Button.Next = std::move(other);
  if (press.Also != Press::Does::Tell) press.Also = Press::Does::Nothing;
  return advance(press.Button.Next);
}

Result<Change> StepExit::advance(const std::string& control) {
  last_.Said = TextOf(run_, filler_.Spec.Root, submit_.Errors);
  return ClickAndSee(filler_, control, last_.Said, submit_.Errors, limit_);
}

// Clicks a button and lets the site have the step, which the user has reviewed.
Result<Change> StepExit::send(const std::string& control, const std::vector<std::string>& sends) {
  return HandIn(filler_, control, sends, [&] { return advance(control); });
}

void StepExit::handedIn(bool more) {
  trail_.HandIn();
  last_.HandedIn = true;
  last_.More = more;
}

void StepExit::WasSent() {
  trail_.Leave(filler_.OfStep());
  handedIn(last_.More);
}

// Where a click has led to which the page doesn't object.
Result<Left> StepExit::follow(const Press& press, const Change& change, const StepErrors& corrected) {
  const auto endsHere = [&] {
    submit_.EndsAt(press.Button.Next, FoundBy::Looks, press.Button.NextText);
    return Left::FinalButton;
  };
  const auto report = [&](std::string tried) {
    Report(run_, filler_.Spec.Root, "step change", std::move(tried), "none", run_.Step);
  };
  if (change.kind == Change::Kind::moved) {
    wayOn_.LedOn(press.Label);
    return Left::NextStep;
  }
  if (change.kind == Change::Kind::sentBack) {
    MarkInvalid(filler_, change.errors, run_.Step);
    return fail("{}: {}", adapters::ErrRefused, text::join(change.errors.General, " "));
  }
  if (change.kind == Change::Kind::blocked) {
    if (press.MayBeFinal()) return endsHere();
    const std::string sends = text::join(change.blocked, ", ");
    report("the step change sends " + sends);
    return fail("{} (step {}: {})", adapters::ErrStepBlocked, run_.Step, sends);
  }
  // A step that looks the same may be another one, see Trail.
  if (change.kind == Change::Kind::again && !corrected.Any()) return Left::NextStep;
  if (asksForMissing(press, corrected)) return Left::Nowhere;
  if (press.MayBeFinal() && press.Button.Kind == "next") return endsHere();
  report("clicking " + press.Label);
  return fail(LeadsNowhere(filler_, press.Label));
}

// ---- what the page objects to -------------------------------------------------------------------------------------

// Marks the answers for which a page waits that has stayed. Returns whether there are any.
bool StepExit::asksForMissing(const Press& press, const StepErrors& corrected) {
  if (corrected.Any()) {  // it repeats the same error
    MarkInvalid(filler_, corrected, run_.Step);
    return true;
  }
  if (AskForSaid(filler_, TextOf(run_, filler_.Spec.Root, submit_.Errors).SaidSince(last_.Said))) return true;
  // A button that has led on before must be waiting for an answer.
  const auto element = filler_.Element(press.Button.Next);
  if (!element || !(wayOn_.HasLedOn(press.Label) || StaysOff(run_, *element))) return false;
  AskForMissing(filler_);
  return !filler_.Unfilled().empty();
}

// Answers the questions that were added to the step. False if there are none.
Result<bool> StepExit::answerMore() {
  const size_t known = filler_.Fields.size();
  TRY(filler_.LookAgain());
  return filler_.Fields.size() > known;
}

// Marks the answers that the page refuses, and enters them in another notation, each only once. False when there is
// none.
Result<bool> StepExit::correct(const StepErrors& said) {
  MarkInvalid(filler_, said, run_.Step);
  if (!said.Any()) AskForMissing(filler_);
  if (!filler_.WritesOtherwise()) return false;
  TRY(filler_.LookAgain());
  return true;
}

Result<bool> StepExit::CorrectIfBack() {
  if (!trail_.IsBack(filler_.OfStep(), [this] { return complains(); })) return true;
  const StepErrors said = ErrorsOf(run_, filler_.Spec.Root, submit_.Errors);
  return hasWhatWasMissing(said) ? true : correct(said);
}

// Whether the page shows an error message that wasn't there when the last step was left.
bool StepExit::complains() const {
  const StepErrors said = ErrorsOf(run_, filler_.Spec.Root, submit_.Errors);
  const std::string before = text::join(last_.Said.Lines, "\n");
  const auto isNew = [&](const std::string& text) { return !text::contains(before, text); };
  return std::ranges::any_of(said.Fields, isNew, &StepErrors::Field::Message) ||
         std::ranges::any_of(said.General, isNew);
}

// Whether the site has only missed answers that are there now: all those that its messages are about, or else a
// required question that is new.
bool StepExit::hasWhatWasMissing(const StepErrors& said) const {
  const auto isAnswered = [](const store::FieldResult& field) {
    return !text::isBlank(field.Value) && !field.HasTrouble();
  };
  if (said.Fields.empty())
    return std::ranges::any_of(filler_.OfStep(), [&](const store::FieldResult& field) {
      return field.Required && isAnswered(field) && !trail_.HasAsked(field);
    });
  return std::ranges::all_of(said.Fields, [&](const StepErrors::Field& one) {
    const store::FieldResult* const field = filler_.FieldOf(one.ID);
    return field && isAnswered(*field) && !trail_.HasTold(*field);
  });
}

Error LeadsNowhere(const forms::Filler& filler, std::string_view clicked) {
  const auto isAsked = [](const store::FieldResult& field) {
    return field.FieldType != "note" && !text::isBlank(field.Label);
  };
  const auto last = std::find_if(filler.Fields.rbegin(), filler.Fields.rend(), isAsked);
  const std::string where =
      last == filler.Fields.rend() ? i18n::T("its beginning", "o começo") : text::quoted(last->Label);
  const auto why = clicked.empty() ? i18n::Errorf("apply: no button leads on after {}",
                                                  "apply: nenhum botão leva adiante depois de {}", where)
                                   : i18n::Errorf("apply: the form doesn't go on after {}, though {} was clicked",
                                                  "apply: o formulário não avança depois de {}, mesmo clicando em {}",
                                                  where, text::quoted(clicked));
  return adapters::EndsAs(adapters::Kind("needs_you"), why.error(), {adapters::ErrUserStep});
}

}  // namespace quillon::apply
