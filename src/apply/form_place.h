#pragma once
// Knows where on its page a form stands. Its steps may be elements of their own, and take one another's place.
#include <set>

#include "apply/submit_spec.h"
#include "forms/filler.h"

namespace quillon::apply {

// Writes the form's root into the filler and into `submit`.
class FormPlace {
 public:
  // `roots` are the selectors of the site's description; without them the form is recognised by its looks.
  FormPlace(forms::Filler& filler, const std::vector<std::string>& roots, SubmitSpec& submit)
      : filler_(filler), run_(filler.Run), roots_(roots), submit_(submit) {}

  // Looks for the form anew. False when it shows nowhere.
  bool Find();
  // Goes on to another form that asks the remaining questions. Many pages show it beside the field for the résumé after
  // they have read that. False when there is none, and where the site has a description.
  bool GoToRest();
  // Remembers the other forms on the page, such as one for a newsletter, unless the site has a description.
  void NoteOthers() const;

 private:
  std::string root() const;
  void standsAt(std::string root) { submit_.Root = filler_.Spec.Root = std::move(root); }

  forms::Filler& filler_;
  forms::Run& run_;
  const std::vector<std::string>& roots_;
  SubmitSpec& submit_;
  std::set<std::string> left_;  // forms whose remaining questions stood in another one
};

}  // namespace quillon::apply
