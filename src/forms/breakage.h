#pragma once
// A site no longer looks as its description says: what is reported of it. Never anything that the candidate entered.
#include "forms/form_maps.h"

namespace quillon::forms {

// Hands the report to whoever offered to take it, with the page's structure, with the run's adapter when it names none,
// and without the candidate's name, addresses and files. Each pair of What and Fallback is reported once in a run.
void Report(Run& run, Breakage breakage);

// The form in one line for each field and button: kinds, labels, numbers of options. No values.
std::string FormOutline(const std::vector<answers::Control>& fields, const std::vector<PageControl>& controls);
// The same, read from the run's page. The root is a selector and may be empty: then the whole page.
std::string OutlineOf(const Run& run, std::string_view root);

}  // namespace quillon::forms
