#pragma once
// Forms that spread over several pages: each is filled, left by the control that leads on, and watched until the next
// one stands still. The walk ends where the application can be sent; the final click is never its own.
#include "apply/objections.h"
#include "apply/proof.h"
#include "apply/submit.h"
#include "forms/filler.h"

namespace quillon::apply {

// How the steps follow one another. What is empty or zero goes by general rules.
struct WizardSpec {
  std::vector<std::string> Next;     // selectors of the control that leads on, tried in order
  std::string NextText, ReviewText;  // patterns of its text, in the page's syntax
  int MaxSteps = 0;                  // 12
  Duration StepTimeout{};            // for one change; 10 s
};

// Refuses a control that would send the application, or stands in or around one that does, when a flow is about to
// click it as its next step. The texts are patterns for any letter case.
Result<void> RefuseFinalAsNext(const forms::Run& run, const browser::Element& control,
                               const std::vector<std::string>& finalSelectors,
                               const std::vector<std::string>& finalTexts);

// The record of steps that a dry run couldn't see, after the last one that it saw whole: a submit tells them who the
// candidate is and where he is reached, and shows him anything else first (Filler::AskedLate).
store::FieldResult UnseenSteps(std::string why, int last);
std::string ShownOnceSent();  // why: they wait for this step

// The walk. `submit` is kept up to date with the form's root, and in the end names the control that sends. `first` is
// the control that leads on from the first step, where that is known.
struct Walk {
  bool Final = false;  // the application can be sent from here
  int Step = 1;
  bool Handed = false;          // a submit has handed in a step, because the site shows no other before
  std::optional<Proof> Thanks;  // when such a step turned out to be the last one
};
Result<Walk> WalkSteps(forms::Filler& filler, const std::optional<WizardSpec>& wizard,
                       const std::vector<std::string>& roots, SubmitSpec& submit, std::string first = "");

}  // namespace quillon::apply
