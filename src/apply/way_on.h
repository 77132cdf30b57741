#pragma once
// Finds the way out of a form's step: the button or the answer that leads on, and the one that sends the form.
#include <set>

#include "apply/submit_spec.h"
#include "forms/filler.h"

namespace quillon::apply {

// How a site description says that steps follow one another. General rules hold for whatever is empty or zero.
struct WizardSpec {
  std::vector<std::string> Next;     // selectors of the control that leads on, tried in order
  std::string NextText, ReviewText;  // patterns of its text, in the page's syntax
  int MaxSteps = 0;                  // 60, because some forms ask one question on each page
  Duration StepTimeout{};            // how long a change of step may take; usually 10 s
};

// Element ids; empty where there is no such button.
struct StepControls {
  std::string Next, NextText;      // leads on
  std::string Kind;                // of that button: "next" or "review"
  std::string Submit, SubmitText;  // sends the form
  std::string Skip;                // goes on without answering
  FoundBy By = FoundBy::Looks;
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
  // `first` is the button that leads on from the first step, where it is known.
  WayOn(forms::Filler& filler, const std::optional<WizardSpec>& wizard, const SubmitSpec& submit,
        std::string first = "")
      : filler_(filler), run_(filler.Run), wizard_(wizard), submit_(submit), first_(std::move(first)) {}

  // The way out of the step that was filled in. It may be one of the answers.
  StepControls OfStep() const;
  // The buttons that the page shows now.
  StepControls Find() const;
  // Those that the service has named when the step was filled in.
  StepControls ByService() const;
  // The answer of a step that has only one question with several options.
  StepControls OnlyAnswer() const;

  // Whether this button, which seems to lead on, is the one that sends the form according to the user's review.
  bool SendsAsReviewed(const StepControls& controls) const;
  // Whether the text of a button says that it only leads on. Else it may send the application.
  bool OnlyLeadsOn(std::string_view label) const;
  bool HasLedOn(const std::string& label) const { return ledOn_.contains(label); }
  void LedOn(const std::string& label) { ledOn_.insert(label); }

  // The buttons among which the service is asked to choose, when no rule has found one that leads on or sends.
  std::vector<forms::PageControl> Missing() const;
  // For a click that has changed nothing: another button that the service takes for the way on. Empty when it isn't
  // sure.
  std::string Instead(const std::string& failed) const;

 private:
  bool sendsALine(const std::string& words) const;
  bool mayRecover() const;
  bool leadsOn(const forms::PageControl& control) const;

  forms::Filler& filler_;
  forms::Run& run_;
  const std::optional<WizardSpec>& wizard_;
  const SubmitSpec& submit_;
  const std::string first_;
  std::set<std::string> ledOn_;  // the texts of buttons that have led on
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
