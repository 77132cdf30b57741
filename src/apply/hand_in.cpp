/*
 * Lets the site have single steps of a form by opening the guard only around a click. HandIn
 * builds the permitted targets from the control's receiver and the requests held back before, then
 * runs the caller's click; SaveParts uses it for each part's button. HandIn doesn't ask IsReviewed
 * itself, so that is up to the callers.
 */
#include "apply/hand_in.h"

#include "apply/objections.h"
#include "apply/page_internal.h"
#include "apply/submit.h"

namespace quillon::apply {

bool IsReviewed(const forms::Filler& filler) {
  return bool(CheckAnswers({.Fields = filler.Fields, .Unfilled = filler.Unfilled()}));
}

Result<Change> HandIn(forms::Filler& filler, const std::string& control, const std::vector<std::string>& sends,
                      const std::function<Result<Change>()>& click) {
  const forms::Run& run = filler.Run;
  const Context limit = run.Life.withTimeout(PageLimit);
  const auto element = TRY(filler.Element(control));
  std::vector<std::string> targets = sends;
  std::string action = TRY(ReceiverOf(run, element, filler.Fields));
  if (action.empty()) action = TRY(run.Tab.Address(limit));
  targets.push_back("POST " + std::string(WithoutQuery(action)));
  // A target may be followed only by a query, a fragment or its end: one for /apply matches
  // /apply?id=7, but not /apply/2.
  for (std::string& target : targets) target = "^" + patternQuoted(target) + R"(([?#]|$))";
  // The [:/] ends the host, so a longer name that begins with it doesn't match.
  if (sends.empty()) targets.push_back(R"(^\w+ https?://)" + patternQuoted(forms::PageHost(run)) + "[:/]");
  const auto steps = run.Guard->AddSteps(targets, guard::Guard::Tells::Step);
  const auto form = TRY(run.Guard->AllowForm(limit, element));
  auto done = click();
  // A failed click is only returned below, so the permission is withdrawn then too. The click may
  // have used up `limit`, hence a new one.
  if (form) run.Guard->RevokeForm(run.Life.withTimeout(PageLimit), *form);
  return done;
}

Result<bool> SaveParts(forms::Filler& filler, const SubmitSpec& submit, const std::string& final) {
  constexpr Duration answer = 10s;
  static const std::string script = browser::PageScript(scripts::partSavers);
  const forms::Run& run = filler.Run;
  const auto savers = LookAt<std::vector<std::string>>(run, script, final).value_or(std::vector<std::string>());
  if (savers.empty()) return false;
  const StepText before = TextOf(run, filler.Spec.Root, submit.Errors);
  for (const std::string& saver : savers)
    TRY(HandIn(filler, saver, {}, [&]() -> Result<Change> {
      // Read before the click, so that the wait covers requests which the click itself starts.
      const size_t begun = run.Activity ? run.Activity->Begun() : 0;
      TRY(filler.Click(saver));
      TRY(forms::AwaitReaction(run, 400ms));
      if (run.Activity) (void)forms::ComesTrue(run, answer, [&] { return !run.Activity->Awaits(begun); });
      return Change();
    }));
  StepErrors said = TextOf(run, filler.Spec.Root, submit.Errors).Since(before);
  said.General.clear();  // these include messages such as "Saved"
  if (said.Any()) MarkInvalid(filler, said, run.Step);
  return true;
}

Result<void> NoteReceiver(forms::Filler& filler, const std::string& control) {
  if (const auto element = filler.Element(control)) TRY(ReceiverOf(filler.Run, *element, filler.Fields));
  return {};
}

std::optional<Proof> ThanksForSteps(const forms::Run& run, const SubmitSpec& submit) {
  const auto form = FindForm(run);
  const auto view = ViewPage(run, submit);
  // A failed look at the page leaves `form` empty and doesn't count as the end; nor does a page
  // with even one field left.
  const bool over = form && form->Fields == 0 && form->Begins.empty();
  return view && over ? ConfirmedBy(*view, {.Generic = true}, PageBefore()) : std::nullopt;
}

}  // namespace quillon::apply
