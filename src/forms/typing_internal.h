#pragma once
// Types texts into fields, and tells whether the page shows what was typed or chosen.
#include "forms/filler.h"

namespace quillon::forms {

// Splits a text into what is typed at once: single characters, or words if the text is long.
std::vector<std::string> typingChunks(std::string_view text);
// Types a text with single key presses, for fields that take only one character at a time.
Result<void> pressKeys(const Run& run, std::string_view text);
// Presses Enter in a field, in a way that neither sends the form nor chooses the highlighted option of a list.
bool pressEnterIn(const Run& run, const std::string& id);
// Types the first of these notations that the page accepts. On a site without a description, a field that is emptied or
// marked as wrong when it is left has refused the text.
Result<void> typeOneOf(Filler& filler, const browser::Element& element, const std::vector<std::string>& writings,
                       const Control& control, const Filler::Typing& how);
// The page's error message for an answer that was just entered, or empty.
std::string objectionTo(const Filler& filler, const browser::Element& element);
bool sameText(std::string_view shown, std::string_view wanted);
// Whether two texts are the same in a different notation: "01/02/2027" and "2027-02-01".
bool sameContent(std::string_view shown, std::string_view wanted);
// Whether a drawn list shows this option. `shown` is its text now, `left` the text that it had when the option was
// chosen (both normalised).
bool showsChoice(const std::string& shown, std::string_view choice, const std::string& left);
// Whether exactly these options are chosen. `labels` are those of a record, one after the other.
bool showsOptions(const Control& control, std::string_view labels);

}  // namespace quillon::forms
