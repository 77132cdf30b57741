#pragma once
// Forms that spread over several pages: each is filled, left by the control that leads on, and watched until the next
// one stands still. The walk ends where the application can be sent; the final click is never its own.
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

// What a step says against the answers that were given.
struct StepErrors {
  struct Field {
    std::string ID, Label, Message;
    static void fields(auto& self, auto&& field) {
      field("id", self.ID);
      field("label", self.Label);
      field("message", self.Message);
    }
  };
  std::vector<Field> Fields;
  std::vector<std::string> General;
  static void fields(auto& self, auto&& field) {
    field("fields", self.Fields);
    field("general", self.General);
  }
  bool Any() const { return !Fields.empty() || !General.empty(); }
  // Without what `before` said already.
  StepErrors Since(const StepErrors& before) const;
};
// The root and the messages' own selector may be empty: then the page's whole text is looked through, by common marks.
StepErrors ErrorsOf(const forms::Run& run, const std::string& root, const std::string& messages = "");
// Writes them into the filler's records, so that the user sees what the site objects to.
void MarkInvalid(forms::Filler& filler, const StepErrors& errors, int step);

// Refuses a control that would send the application, or stands in or around one that does, when a flow is about to
// click it as its next step. The texts are patterns for any letter case.
Result<void> RefuseFinalAsNext(const forms::Run& run, const browser::Element& control,
                               const std::vector<std::string>& finalSelectors,
                               const std::vector<std::string>& finalTexts);

// The walk. `submit` is kept up to date with the form's root, and in the end names the control that sends.
struct Walk {
  bool Final = false;  // the application can be sent from here
  int Step = 1;
  bool Handed = false;  // a submit has handed in a step, because the site shows no other before
  std::string Thanks;   // what such a step said that turned out to be the last one
};
Result<Walk> WalkSteps(forms::Filler& filler, const std::optional<WizardSpec>& wizard,
                       const std::vector<std::string>& roots, SubmitSpec& submit);

}  // namespace quillon::apply
