#pragma once
// One application form, from wherever it hides on the page to filled, and then sent or safely blocked.
//
//   return apply::RunForm(run, {.Roots = {"#application-form"}, .Submit = {.Buttons = {"#submit"}, …}});
#include "apply/steps.h"

namespace quillon::apply {

// Something to click, once at most, when the form doesn't show yet.
struct Opener {
  std::string CSS, Text;  // a selector, and a pattern for its text in the page's syntax, which may be empty
};

struct FormPlan {
  std::vector<std::string> Roots;  // selectors; the first that shows is the form. None: it is looked for by its looks
  std::vector<Opener> Openers;
  forms::FormSpec Form;              // its root is found here
  std::optional<WizardSpec> Wizard;  // none: a form of one page
  SubmitSpec Submit;
};

// The whole way. A dry run leaves the filled form with every control disabled that could send it.
forms::Outcome RunForm(forms::Run& run, FormPlan plan);

// Fills in a form. Where a submit ends because something waits for the candidate, the next one goes on with it: then
// `fill`, which holds the filler, is called once more and begins at the step where it has stopped.
forms::Outcome FillIn(forms::Run& run, forms::Filler& filler, std::function<forms::Outcome()> fill);

// Tells the user how much was filled in, before it is sent or left to him.
void ReportFilled(const forms::Run& run, const forms::Outcome& outcome);

// The first root that shows; openers are clicked on the way. ErrFormNotFound itself when the time is over, or once the
// page has had nothing under way for `rest` of its own time (zero: that alone ends nothing).
Result<std::string> ReachForm(forms::Run& run, const std::vector<std::string>& roots,
                              const std::vector<Opener>& openers, Duration limit, Duration rest = {});

}  // namespace quillon::apply
