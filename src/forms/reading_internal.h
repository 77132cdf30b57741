#pragma once
// What is added to the controls of a form once they were read from its page, see Filler::Discover.
#include "forms/run.h"

namespace quillon::forms {

// Asks the browser for what pages hide from scripts, such as closed shadow roots, and makes it available to them.
void hearOwnElements(const Run& run, const std::string& root);
// Asks the browser for the names of controls without visible text, as screen readers read them out.
void nameSilent(const Filler& filler, std::vector<Control>& controls);
// Adds to what stands beside a consent what it links to.
void readTerms(const Filler& filler, FillerState& state, std::vector<Control>& controls);
// If the page has several fields for the résumé, keeps only one of them.
void onePlaceForResume(const FillerState& state, std::vector<Control>& controls);
// The control that must be for the résumé although its words don't say so. Empty when there is none or it isn't
// certain.
std::string resumePlace(const Filler& filler, const FillerState& state, const std::vector<Control>& controls);
// Finds out to which of his jobs and schools each control belongs.
void tellEntries(const Filler& filler, FillerState& state, std::vector<Control>& controls);

}  // namespace quillon::forms
