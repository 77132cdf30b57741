#pragma once
// One application form, from wherever it hides on the page to filled, and then sent or safely blocked.
//
//   return apply::RunForm(run, {.Roots = {"#application-form"}, .Submit = {.Buttons = {"#submit"}, …}});
#include "apply/objections.h"
#include "apply/steps.h"
#include "apply/submit.h"

namespace quillon::apply {

// A button that is clicked, at most once, when the form doesn't show yet.
struct Opener {
  std::string CSS, Text;  // a selector, and a pattern for the button's text in JavaScript's syntax, which may be empty
};

struct FormPlan {
  // selectors; the first one that is visible is the form. Empty: the form is recognised by its looks
  std::vector<std::string> Roots;
  std::vector<Opener> Openers;
  forms::FormSpec Form;              // its root is filled in by RunForm
  std::optional<WizardSpec> Wizard;  // nothing for a form of one page
  SubmitSpec Submit;
};

// Reaches the form, fills it in and sends it. A dry run leaves it filled in, with every button disabled that could send
// it.
forms::Outcome RunForm(forms::Run& run, FormPlan plan);

// Runs `fill`, which fills in a form with this filler. If a submit stops because something waits for the candidate, the
// next submit calls `fill` again, and it goes on at the step where it stopped.
forms::Outcome FillIn(forms::Run& run, forms::Filler& filler, std::function<forms::Outcome()> fill);

// Shows the user how much was filled in, before the form is sent or left to him.
void ReportFilled(const forms::Run& run, const forms::Outcome& outcome);

// Waits for the first of these forms that is visible, and clicks openers on the way. Fails with ErrFormNotFound itself
// when the time is over, or when the page has loaded nothing for `rest`, measured by the page's own time (zero: no such
// limit).
Result<std::string> ReachForm(forms::Run& run, const std::vector<std::string>& roots,
                              const std::vector<Opener>& openers, Duration limit, Duration rest = {});

}  // namespace quillon::apply
