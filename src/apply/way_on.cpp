#include "apply/way_on.h"

#include "apply/leave_step.h"
#include "apply/page_internal.h"
#include "forms/passwords.h"

namespace quillon::apply {

namespace {

struct FinalTest {
  std::string text;
  bool final = false;
  static void fields(auto& self, auto&& field) {
    field("text", self.text);
    field("final", self.final);
  }
};

}  // namespace

bool NamesSteps(const forms::Run& run, bool surely) {
  static const std::string script = browser::PageScript(scripts::showsSteps);
  return LookAt<bool>(run, script, surely).value_or(false);
}

Result<void> RefuseFinalAsNext(const forms::Run& run, const browser::Element& control,
                               const std::vector<std::string>& finalSelectors,
                               const std::vector<std::string>& finalTexts) {
  static const std::string script = browser::PageScript(scripts::isFinal);
  const auto seen = control.Call<FinalTest>(run.Life.withTimeout(PageLimit), script, finalSelectors);
  if (!seen) return fail("apply: cannot classify native step control: {}", seen.error());
  if (seen->final) return fail("apply: final submission control cannot be used as a step action");
  for (const auto& text : finalTexts)
    if (!text.empty() && TRY(Pattern::parse("(?i)" + text)).matches(seen->text))
      return fail("apply: final submission text cannot be used as a step action");
  return {};
}

StepControls WayOn::Find() const {
  static const std::string script = browser::PageScript(browser::Looking(scripts::findControls));
  std::vector<std::string> next;
  std::string_view nextText = NextText, reviewText = ReviewText;
  if (wizard_) {
    next = wizard_->Next;
    if (!wizard_->NextText.empty()) nextText = wizard_->NextText;
    if (!wizard_->ReviewText.empty()) reviewText = wizard_->ReviewText;
  }
  return LookAt<StepControls>(run_, script, filler_.Spec.Root, next, nextText, reviewText, submit_.Buttons,
                              AnyOf({submit_.ButtonText, SubmitText}), forms::GuestText)
      .value_or(StepControls());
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
  return !file || sure.matches(label) || NamesSteps(run_, false);
}

bool WayOn::mayRecover() const {
  return !run_.Life.ended() && forms::CheckDestination(run_) && OffLimits(run_) && !ShowsCaptchaChallenge(run_) &&
         isBareNotFound(WallOf(run_)) && !ErrorsOf(run_, filler_.Spec.Root, submit_.Errors).Any();
}

// Whether a button with an ordinary text belongs to this form, and neither sends it nor signs in.
bool WayOn::leadsOn(const forms::PageControl& control) const {
  if (control.Disabled || !control.InForm || control.Tag != "button" || control.Type != "button") return false;
  const auto element = filler_.Element(control.ID);
  return element && RefuseFinalAsNext(run_, *element, submit_.Buttons,
                                      {submit_.ButtonText, std::string(SubmitText), std::string(AvoidText)});
}

std::string WayOn::Instead(const std::string& failed) const {
  if (!run_.Offers.MapForm || !mayRecover()) return "";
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
      if (!chosen.empty()) return "";
      chosen = id;
    }
  if (chosen.empty() || SignatureOf(run_) != before || !mayRecover()) return "";
  for (const auto& control : forms::PageControls(run_, filler_.Spec.Root))
    if (control.ID == chosen && leadsOn(control)) return chosen;
  return "";
}

}  // namespace quillon::apply
