#pragma once
// What a form still holds from an older draft of where the candidate lives. Who has moved since doesn't live in the new
// town's old street: street, postal code and state are taken out before the form is filled in, and asked anew.
#include <set>

#include "forms/filler.h"

namespace quillon::flows {

// For forms whose sites keep drafts. Sites with controls of their own build on it.
class AddressWidgets : public forms::Widgets {
 public:
  std::vector<answers::Control> Controls(forms::Filler& filler, std::vector<answers::Control> found) override;
  std::optional<store::FieldResult> Fill(forms::Filler& filler, const answers::Control& control,
                                         const store::FieldResult& field) override;

 protected:
  virtual void Clear(forms::Filler& filler, const answers::Control& control);

 private:
  std::set<std::string> filled_;  // by this run
};

// Whether a control asks for the state or province.
bool AsksForState(const answers::Control& control);
// Picks the option with these words in a select, or the blank one. False when there is none.
bool PickOption(forms::Filler& filler, const answers::Control& control, std::string_view label);

}  // namespace quillon::flows
