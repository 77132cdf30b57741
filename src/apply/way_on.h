#pragma once
// Finds the buttons at the end of a form's step: the one that leads on, and the one that sends the form.
#include "apply/submit_spec.h"
#include "forms/filler.h"

namespace quillon::apply {

// How a site description says that steps follow one another. General rules hold for whatever is empty or zero.
struct WizardSpec {
  std::vector<std::string> Next;     // selectors of the control that leads on, tried in order
  std::string NextText, ReviewText;  // patterns of its text, in the page's syntax
  int MaxSteps = 0;                  // 12
  Duration StepTimeout{};            // how long a change of step may take; usually 10 s
};

// Element ids; empty where there is no such button.
struct StepControls {
  std::string Next, Kind, NextText, Submit, SubmitText;
  std::string Skip;  // goes on without answering
  static void fields(auto& self, auto&& field) {
    field("next", self.Next);
    field("kind", self.Kind);
    field("nextText", self.NextText);
    field("submit", self.Submit);
    field("submitText", self.SubmitText);
    field("skip", self.Skip);
  }
};

class WayOn {
 public:
  WayOn(forms::Filler& filler, const std::optional<WizardSpec>& wizard, const SubmitSpec& submit)
      : filler_(filler), run_(filler.Run), wizard_(wizard), submit_(submit) {}

  StepControls Find() const;
  // The buttons among which the service is asked to choose, when no rule has found one that leads on or sends.
  std::vector<forms::PageControl> Missing() const;
  // For a click that has changed nothing: another button that the service takes for the way on. Empty when it isn't
  // sure.
  std::string Instead(const std::string& failed) const;
  // Whether the text of a button says that it only leads on. Else it may send the application.
  bool OnlyLeadsOn(std::string_view label) const;

 private:
  bool mayRecover() const;
  bool leadsOn(const forms::PageControl& control) const;

  forms::Filler& filler_;
  forms::Run& run_;
  const std::optional<WizardSpec>& wizard_;
  const SubmitSpec& submit_;
};

// Whether the page says that its form has further steps. With `surely`, a mere list of the steps isn't enough: the last
// one may be reached.
bool NamesSteps(const forms::Run& run, bool surely = true);

// Fails when a control that is about to be clicked as the next step would send the application, or contains or stands
// within a button that does. The texts are patterns, for upper and lower case.
Result<void> RefuseFinalAsNext(const forms::Run& run, const browser::Element& control,
                               const std::vector<std::string>& finalSelectors,
                               const std::vector<std::string>& finalTexts);

}  // namespace quillon::apply
