/*
 * Sets up one assistant that the LinkedIn features share, and ends its work when another person
 * takes over.
 */
#include "assist/linked_in.h"

#include "browser/launch.h"

namespace quillon::assist {
namespace {

std::unique_ptr<linkedin::Assistant> makeAssistant(const Outside& outside,
                                                   std::function<void(const linkedin::Diagnostic&)> diagnose) {
  if (outside.NewAssistant) return outside.NewAssistant(std::move(diagnose));
  return linkedin::NewAssistant({.Profile = outside.Browser(), .Diagnose = std::move(diagnose)});
}

}  // namespace

// The callback uses SignIns, which is constructed after assistant_, so it mustn't run while the
// assistant is being made.
LinkedIn::LinkedIn(Outside outside)
    : outside_(std::move(outside)),
      assistant_(makeAssistant(outside_, [this](const linkedin::Diagnostic& one) { SignIns.SaveDiagnostic(one); })) {
  SignIns.ApplyShowWindow();
}

Result<void> LinkedIn::ForgetPerson() {
  // Counted up first, so that a read still under way fails its CheckPerson instead of storing for
  // the next person.
  ++*outside_.Person;
  SignIns.CancelLinkedIn();
  Steps.Forget();
  assistant_->CloseWindow();
  return browser::RemoveProfile(outside_.Browser());
}

}  // namespace quillon::assist
