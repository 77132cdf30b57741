/*
 * Looks for the control that leaves a step and guards against taking the sending button for it.
 * OfStep begins with the known first button or with what a script finds on the page, then lets the
 * user's own answers, a skip button or a chat's send button take its place. Missing and ByService
 * serve the case that the rules find nothing, and Instead asks the service for a replacement after
 * a click without effect. The filler supplies the questions, answers and roles for all of this,
 * and ledOn_ remembers the texts of buttons that have worked.
 */
#include "apply/way_on.h"

#include "apply/page_internal.h"
#include "apply/step_change.h"
#include "apply/submit.h"
#include "base/text.h"
#include "forms/passwords.h"

namespace quillon::apply {

bool NamesSteps(const forms::Run& run, bool surely) {
  static const std::string script = browser::PageScript(scripts::showsSteps);
  return LookAt<bool>(run, script, surely).value_or(false);
}

// The script yields nothing for a control that sends, otherwise the text on which the patterns are
// tried. A script that fails also refuses the control, so doubt never leads to a click.
Result<void> RefuseFinalAsNext(const forms::Run& run, const browser::Element& control,
                               const std::vector<std::string>& finalSelectors,
                               const std::vector<std::string>& finalTexts) {
  static const std::string script = browser::PageScript(scripts::isFinal);
  const auto seen = control.Call<std::optional<std::string>>(run.Life.withTimeout(PageLimit), script, finalSelectors);
  if (!seen) return fail("apply: cannot classify native step control: {}", seen.error());
  if (!*seen) return fail("apply: final submission control cannot be used as a step action");
  // An empty pattern would match every text and refuse every button, so it is passed over.
  for (const std::string& text : finalTexts)
    if (!text.empty() && TRY(Pattern::parse("(?i)" + text)).matches(**seen))
      return fail("apply: final submission text cannot be used as a step action");
  return {};
}

// His answer to a question whose options are clicked.
static StepControls answerTo(forms::Filler& filler, const answers::Control& control) {
  // A question without a field, or a value that equals no option's label, gives empty controls.
  // Callers therefore test Next.
  if (const auto* const field = filler.FieldOf(control.ID))
    for (const answers::Option& option : control.Options)
      if (option.Label == field->Value) return {.Next = option.Click, .NextText = option.Label, .Kind = "next"};
  return {};
}

// In forms whose answers are buttons, and in chats, his answer itself hands in the step.
static StepControls answerThatSends(forms::Filler& filler) {
  for (const answers::Control& control : filler.Seen())
    if (auto answer = control.HandsIn() ? answerTo(filler, control) : StepControls(); !answer.Next.empty())
      return answer;
  return {};
}

// Whether he leaves all questions of the step blank, and none is required.
static bool saysNothing(forms::Filler& filler) {
  // Notes ask nothing, so they don't count as questions left open.
  const auto isLeft = [](const store::FieldResult& field) {
    return field.FieldType == "note" || (field.IsQuietBlank() && !field.Required);
  };
  // A step without questions must not count as left blank, and all_of alone would say so.
  return !filler.Seen().empty() && std::ranges::all_of(filler.OfStep(), isLeft);
}

StepControls WayOn::OfStep() const {
  // The order matters, because each later rule may replace the result of the earlier ones. An
  // answer that hands in the step has neither Skip nor an empty Next, so the two rules after it
  // leave it alone.
  auto controls = run_.Step == 1 && !first_.empty() ? StepControls{.Next = first_, .Kind = "next"} : Find();
  if (auto answer = answerThatSends(filler_); !answer.Next.empty()) controls = std::move(answer);
  if (filler_.Spec.ByLooks && !controls.Skip.empty() && saysNothing(filler_))
    controls = {.Next = controls.Skip, .NextText = "skip", .Kind = "next"};
  // In a form with steps, the button that sends one line of a chat becomes the way on, though the
  // search took it for the final one.
  if (wizard_ && controls.Next.empty() && sendsALine(controls.SubmitText))
    controls = {.Next = controls.Submit, .NextText = controls.SubmitText, .Kind = "next"};
  return controls;
}

StepControls WayOn::Find() const {
  static const std::string script = browser::PageScript(browser::Looking(scripts::findControls));
  std::vector<std::string> next;
  // The general patterns stand in for whatever the site description leaves empty.
  std::string_view nextText = NextText, reviewText = ReviewText;
  if (wizard_) {
    next = wizard_->Next;
    if (!wizard_->NextText.empty()) nextText = wizard_->NextText;
    if (!wizard_->ReviewText.empty()) reviewText = wizard_->ReviewText;
  }
  // A page that can't be read gives empty controls, just like one without such buttons.
  return LookAt<StepControls>(run_, script, filler_.Spec.Root, next, nextText, reviewText, submit_.Buttons,
                              AnyOf({submit_.ButtonText, SubmitText}), forms::GuestText)
      .value_or(StepControls());
}

StepControls WayOn::ByService() const {
  StepControls controls{.By = FoundBy::Service};
  for (const auto& [id, role] : filler_.Map.Roles) {
    if (role == "submit" && controls.Submit.empty()) controls.Submit = id;
    // The roles next and review share one place, and the first of them in Roles gets it; Kind
    // keeps which it was.
    if ((role != "next" && role != "review") || !controls.Next.empty()) continue;
    controls.Next = id;
    controls.Kind = role;
  }
  return controls;
}

StepControls WayOn::OnlyAnswer() const {
  const auto& asked = filler_.Seen();
  // Questions whose answer hands in the step are left out here, since OfStep deals with them.
  const bool one = filler_.Spec.ByLooks && asked.size() == 1 && !asked.front().Multiple && !asked.front().HandsIn() &&
                   (asked.front().Kind == "radio" || asked.front().Kind == "buttons");
  return one ? answerTo(filler_, asked.front()) : StepControls();
}

// Whether "Send" only sends one line of a chat. That is the case for the first question, because no application
// consists of one answer, and for buttons that have led on before.
bool WayOn::sendsALine(const std::string& words) const {
  static const Pattern plain(fmt::format(R"((?i)^\W*({})?\W*$)", SendWords));  // a button may also have only a sign
  const auto& asked = filler_.Seen();
  const bool line = asked.size() == 1 && (asked.front().Kind == "text" || asked.front().Kind == "textarea");
  const auto isAsked = [](const store::FieldResult& field) { return field.FieldType != "note"; };
  // Fields holds the questions of all steps so far. At the second question the count is 2, and
  // then only a text that has led on before passes.
  return filler_.Spec.ByLooks && line && plain.matches(words) &&
         (std::ranges::count_if(filler_.Fields, isAsked) == 1 || HasLedOn(words));
}

bool WayOn::SendsAsReviewed(const StepControls& controls) const {
  // A chat's send button is ruled out first, as it may have the same text as the reviewed one. The
  // prefix is needed because this method hides the free function of the same name.
  return filler_.Spec.ByLooks && !sendsALine(controls.NextText) &&
         apply::SendsAsReviewed(run_, controls.NextText, filler_.Fields);
}

std::vector<forms::PageControl> WayOn::Missing() const {
  const auto controls = Find();
  if (!controls.Next.empty() || !controls.Submit.empty()) return {};
  return forms::PageControls(run_, filler_.Spec.Root);
}

bool WayOn::OnlyLeadsOn(std::string_view label) const {
  static const Pattern sure(
      "(?i)next|save|step|salvar|guardar|^\\W*(proceed|continue|prosseguir|continuar|weiter)\\b|" +
      std::string(NextText));
  // No application consists of an e-mail address alone. So as long as no file was asked for, any button leads on.
  const bool file = std::ranges::find(filler_.Fields, "file", &store::FieldResult::FieldType) != filler_.Fields.end();
  // Here a mere list of steps on the page is enough, unlike in the default of NamesSteps.
  return !file || sure.matches(label) || NamesSteps(run_, false);
}

bool WayOn::mayRecover() const {
  return !run_.Life.ended() && forms::CheckDestination(run_) && OffLimits(run_) && !ShowsCaptchaChallenge(run_) &&
         isBareNotFound(WallOf(run_)) && !ErrorsOf(run_, filler_.Spec.Root, submit_.Errors).Any();
}

// Whether a button with an ordinary text belongs to this form, and neither sends it nor signs in.
bool WayOn::leadsOn(const forms::PageControl& control) const {
  // In HTML the type "button" does nothing to the form by itself, while "submit" would send it.
  if (control.Disabled || !control.InForm || control.Tag != "button" || control.Type != "button") return false;
  const auto element = filler_.Element(control.ID);
  // Any failure counts as no, also when the control's text couldn't be read.
  return element && RefuseFinalAsNext(run_, *element, submit_.Buttons,
                                      {submit_.ButtonText, std::string(SubmitText), std::string(AvoidText)});
}

std::string WayOn::Instead(const std::string& failed) const {
  if (!run_.Offers.MapForm || !mayRecover()) return "";
  // Without a signature a change of the page couldn't be noticed later.
  const std::string before = SignatureOf(run_);
  if (before.empty()) return "";
  std::vector<forms::PageControl> candidates;
  for (auto& control : forms::PageControls(run_, filler_.Spec.Root))
    if (control.ID != failed && leadsOn(control)) candidates.push_back(std::move(control));
  if (candidates.empty()) return "";
  const auto fields = filler_.Discover();
  if (!fields) return "";

  std::string chosen;
  for (const auto& [id, role] : forms::MapStep(run_, "", *fields, {}, candidates).Roles)
    if (role == "next" || role == "review") {
      // Two buttons named as the way on mean that the service isn't sure, so none is taken.
      if (!chosen.empty()) return "";
      chosen = id;
    }
  // The page may have moved on while the service was answering. The choice holds only for the page
  // it was made for.
  if (chosen.empty() || SignatureOf(run_) != before || !mayRecover()) return "";
  // The controls are read anew, because the chosen one may have gone or been disabled meanwhile.
  for (const auto& control : forms::PageControls(run_, filler_.Spec.Root))
    if (control.ID == chosen && leadsOn(control)) return chosen;
  return "";
}

}  // namespace quillon::apply
