#pragma once
// Reports that a site no longer looks as its description says. A report never contains anything that the candidate has
// entered.
#include "forms/form_maps.h"

namespace quillon::forms {

// Sends a report to the run's offers, if they take any. It adds the page's structure, and the run's adapter when the
// report names none. The candidate's name, addresses and files are removed. The same What with the same Fallback is
// reported only once in a run.
void Report(Run& run, Breakage breakage);

// The form with one line for each field and button: its kind, its label and the number of its options. It contains no
// values.
std::string FormOutline(const std::vector<answers::Control>& fields, const std::vector<PageControl>& controls);
// The same for the form in the run's page. `root` is its selector; when it is empty, the whole page is described.
std::string OutlineOf(const Run& run, std::string_view root);

}  // namespace quillon::forms
