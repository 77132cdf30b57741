/*
 * Runs one assisted LinkedIn step at a time and tells the page how it goes. Start checks that
 * nothing else is using LinkedIn, stores the step as active and hands run to a background job.
 * While the job works, run passes each phase to update, and at the end it turns the outcome into a
 * final phase and message. The methods that stop a step only cancel its context; the step stays
 * active until run has reported its end, except in Forget, which drops it at once. State changes
 * happen under mutex_, which is released before Emit reads the state again.
 */
#include "assist/steps.h"

#include "i18n/i18n.h"
#include "linkedin/warnings.h"
#include "store/linkedin_records.h"

namespace quillon::assist {

using linkedin::Outcome;

std::string SuggestionSet(const store::LinkedInSuggestions& suggestions) {
  // The creation time names the set, so marks made for an earlier set don't carry over to a newly
  // generated one.
  return suggestions.CreatedAt.utc().rfc3339();
}

Result<std::vector<std::string>> AppliedKeys(store::Store& store, std::string_view set) {
  std::vector<std::string> keys;
  for (auto& applied : TRY(store.AppliedSuggestions(set))) keys.push_back(std::move(applied.Key));
  return keys;
}

// ---- state --------------------------------------------------------------------------------------------------------

Result<LinkedInAssist> Steps::GetLinkedInAssist() const {
  LinkedInAssist state;
  {
    // Only the copy of the step is made under the lock; the store is read after it is released.
    std::lock_guard lock(mutex_);
    state.Step = step_;
  }
  state.WindowOpen = assistant_.Open();
  if (const auto suggestions = TRY(outside_.Store.LinkedInSuggestions())) {
    state.SuggestionSet = SuggestionSet(*suggestions);
    state.Applied = TRY(AppliedKeys(outside_.Store, state.SuggestionSet));
  }
  const Pacing::Day today = TRY(pacing_.Today());
  state.SentToday = today.Sent;
  state.DailyCap = today.Cap;
  state.SentWeek = TRY(pacing_.Week());
  // With a gap of 90 seconds at 10:00:00 this says 10:01:30. Without a gap it stays empty, which
  // means now.
  if (const Duration gap = TRY(pacing_.Gap()); gap > Duration::zero()) state.NextOpenAt = outside_.now() + gap;
  state.Blocked = TRY(warnings_.InForce());
  state.SaveAllowed = pacing_.SaveAllowed();
  const Pacing::Month month = TRY(pacing_.Notes());
  state.NotesMonth = month.Used;
  state.NoteBudget = month.Budget;
  state.NotesUsedUp = month.UsedUp;
  return state;
}

Result<LinkedInAssist> Steps::Emit() const {
  std::lock_guard lock(emitting_);
  LinkedInAssist state = TRY(GetLinkedInAssist());
  outside_.emit("linkedin:assist", state);
  return state;
}

Result<LinkedInAssist> Steps::AllowLinkedInSaving(bool allow) {
  // The permission is withdrawn before the running step is looked at, so a step that starts in
  // between already meets the new setting.
  TRY(pacing_.AllowSave(allow));
  if (!allow) {  // holds for a step that is about to click as well
    std::lock_guard lock(mutex_);
    // A step that is already saving is left to finish and report what came of it.
    if (step_ && step_->Active && step_->Save && step_->Phase != linkedin::PhaseSaving) running_.cancel();
  }
  return Emit();
}
Result<LinkedInAssist> Steps::SetLinkedInNoteBudget(int64_t notes) {
  TRY(pacing_.SetNoteBudget(notes));
  return Emit();
}

Result<LinkedInAssist> Steps::DismissLinkedInStep() {
  {
    std::lock_guard lock(mutex_);
    if (step_ && !step_->Active) step_.reset();
  }
  return Emit();
}

Result<LinkedInAssist> Steps::ClearLinkedInAssist() {
  const auto cleared = warnings_.Clear();
  // The finished step is dismissed even when the warning couldn't be cleared; that error is
  // reported afterwards.
  auto state = DismissLinkedInStep();
  if (!cleared) return fail(cleared.error());
  return state;
}

bool Steps::Active() const {
  std::lock_guard lock(mutex_);
  return step_ && step_->Active;
}

void Steps::StopLinkedInAssist() {
  std::lock_guard lock(mutex_);
  if (step_ && step_->Active) running_.cancel();
}

void Steps::StopFor(int64_t draft) {
  std::lock_guard lock(mutex_);
  if (step_ && step_->Active && step_->DraftID == draft) running_.cancel();
}

void Steps::Forget() {
  {
    std::lock_guard lock(mutex_);
    if (!step_) return;
    if (step_->Active) running_.cancel();
    step_.reset();
    // Together with the cancel this cuts the old job off: its number no longer matches, so nothing
    // it still reports can land in a later step.
    ++number_;
  }
  (void)Emit();
}

Result<void> Steps::CloseWindow() {
  // Held while the window closes, so Start can't make a step active between the check and the
  // closing.
  std::lock_guard lock(mutex_);
  if (step_ && step_->Active)
    return i18n::Errorf("the assisted LinkedIn window is busy: stop its step first",
                        "a janela assistida do LinkedIn está ocupada: pare o passo primeiro");
  assistant_.CloseWindow();
  return {};
}

// ---- a step -------------------------------------------------------------------------------------------------------

Result<LinkedInAssist> Steps::Start(AssistStep step, linkedin::Task task, const std::function<Result<void>()>& admit,
                                    std::function<std::optional<End>(const Outcome&)> ended) {
  // A bad task is refused before any state changes.
  TRY(linkedin::CheckTask(task));
  {
    // One lock covers the check, the admission and the storing of the step, so two calls can't
    // both find the place free. `admit` runs under it and must not call a method that takes
    // mutex_.
    std::lock_guard lock(mutex_);
    if (step_ && step_->Active)
      return i18n::Errorf("a LinkedIn step is already open: finish it in the LinkedIn window, or stop it",
                          "já há um passo do LinkedIn aberto: termine na janela do LinkedIn ou pare o passo");
    // Held only until the step is stored. After that Visit::begin is kept out by CloseWindow,
    // which refuses while a step is active. Visit takes the turn first and mutex_ second, the
    // reverse of here; this can't deadlock because tryTake doesn't wait.
    const Turn::Hold idle = outside_.Busy.tryTake();
    if (!idle)
      return i18n::Errorf("LinkedIn is being read right now: wait for the import to finish",
                          "o LinkedIn está sendo lido agora: aguarde a importação terminar");
    const auto ending = i18n::E("the app is shutting down", "o app está fechando");
    if (outside_.Run.ended()) return fail(ending);
    if (admit) TRY(admit());

    step.Phase = linkedin::PhaseOpening;
    step.Active = true;
    step.StartedAt = step.UpdatedAt = outside_.now();
    // Kept so that the page gets the previous step back if the background job is refused.
    const std::optional<AssistStep> before = std::exchange(step_, std::move(step));
    running_ = outside_.Run.child();
    if (!outside_.Background("linkedin.assist",
                             [this, number = ++number_, context = running_, task = std::move(task),
                              ended = std::move(ended)](const Context&) { run(number, context, task, ended); })) {
      step_ = before;
      return fail(ending);
    }
  }
  // By now the step is running: an error from here means only that the state couldn't be read.
  return Emit();
}

void Steps::run(uint64_t number, const Context& context, const linkedin::Task& task,
                const std::function<std::optional<End>(const Outcome&)>& ended) {
  // This ending stands if the guarded part breaks off before it sets another. The last update is
  // outside that part, so the step can't stay active for good.
  End end{"error", i18n::T("the step stopped on an internal error; a crash report was saved",
                           "o passo parou por um erro interno; um relatório de erro foi salvo")};
  (void)guarded("linkedin.assist", [&] {
    auto outcome = assistant_.Do(context, task, [&](std::string_view phase, std::string_view detail) {
      const bool fallback = phase == linkedin::PhaseFallback;
      // The clipboard is touched only for a fallback that has text, and before update takes the
      // lock.
      const bool copied = fallback && !task.Text.empty() && outside_.Copy(task.Text);
      update(number, [&](AssistStep& step) {
        step.Phase = phase;
        if (!fallback) return;
        step.URL = detail;
        step.Copied = copied;
      });
    });
    if (!outcome) {
      const auto* warning = outcome.error().as<linkedin::BlockedError>();
      // A stop comes before any error, since the error is likely to be its result. An outcome that
      // was reached despite the stop still counts.
      if (context.ended()) {
        end = {"stopped", ""};
        return;
      }
      if (!warning) {
        end = {"error", outcome.error().text()};
        return;
      }
      // A block that arrives as an error is turned into an outcome, so `ended` and endOf treat it
      // like one that was reported normally.
      outcome =
          Outcome{.Kind = std::string(linkedin::OutcomeBlocked), .Block = warning->Kind, .Weekly = warning->Weekly};
    }
    // When `ended` gives an answer, endOf isn't called, and so doesn't record a warning either.
    const auto own = ended(*outcome);
    end = own ? *own : endOf(*outcome, task);
  });
  update(number, [&](AssistStep& step) {
    step.Phase = end.Phase;
    step.Message = end.Message;
    step.Active = false;
  });
}

Steps::End Steps::endOf(const Outcome& outcome, const linkedin::Task& task) {
  if (outcome.Kind == linkedin::OutcomeSubmitted) return {"applied", ""};
  if (outcome.Kind == linkedin::OutcomeBlocked)
    return {outcome.Kind, warnings_.Record(outcome.Block, outcome.Weekly, task.Name).Message};
  // These kinds serve as the phase under their own names; only a submitted outcome is renamed, to
  // "applied".
  for (const auto kind :
       {linkedin::OutcomeAlready, linkedin::OutcomeDismissed, linkedin::OutcomeTimedOut, linkedin::OutcomeWindowClosed})
    if (outcome.Kind == kind) return {outcome.Kind, ""};
  return {"error", i18n::T("the step ended in an unknown way", "o passo terminou de um jeito inesperado")};
}

void Steps::update(uint64_t number, const std::function<void(AssistStep&)>& change) {
  {
    std::lock_guard lock(mutex_);
    // If step 4 is forgotten, number_ becomes 5 and the next step gets 6. A late report from 4
    // changes nothing and isn't sent to the page.
    if (number != number_ || !step_) return;
    change(*step_);
    step_->UpdatedAt = outside_.now();
  }
  (void)Emit();  // a state that can't be read isn't told; the page asks again
}

}  // namespace quillon::assist
