#pragma once
// What a step of a form offers at its end: the control that leads on, and the one that sends the form.
#include "apply/submit_spec.h"
#include "forms/filler.h"

namespace quillon::apply {

// How the steps follow one another. What is empty or zero goes by general rules.
struct WizardSpec {
  std::vector<std::string> Next;     // selectors of the control that leads on, tried in order
  std::string NextText, ReviewText;  // patterns of its text, in the page's syntax
  int MaxSteps = 0;                  // 12
  Duration StepTimeout{};            // for one change; 10 s
};

// By element id; empty where there is none.
struct StepControls {
  std::string Next, Kind, NextText, Submit, SubmitText;
  std::string Skip;  // leaves the question out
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
  // The buttons that the service shall look at, where nothing here leads on or sends.
  std::vector<forms::PageControl> Missing() const;
  // After a click that changed nothing: the one other control that the service takes for the way on; empty when there
  // is any doubt.
  std::string Instead(const std::string& failed) const;
  // Whether a control only leads on, and doesn't send the application under another name.
  bool OnlyLeadsOn(std::string_view label) const;

 private:
  bool mayRecover() const;
  bool leadsOn(const forms::PageControl& control) const;

  forms::Filler& filler_;
  forms::Run& run_;
  const std::optional<WizardSpec>& wizard_;
  const SubmitSpec& submit_;
};

// Whether the page says itself that its form has steps to come. `surely`: a list of them alone doesn't count, for it
// may be at its end.
bool NamesSteps(const forms::Run& run, bool surely = true);

// Refuses a control that would send the application, or stands in or around one that does, when a flow is about to
// click it as its next step. The texts are patterns for any letter case.
Result<void> RefuseFinalAsNext(const forms::Run& run, const browser::Element& control,
                               const std::vector<std::string>& finalSelectors,
                               const std::vector<std::string>& finalTexts);

}  // namespace quillon::apply
