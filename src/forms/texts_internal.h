#pragma once
// Text fields, also those that collect several entries.
#include "forms/filler.h"

namespace quillon::forms {

FieldResult fillText(Filler& filler, const FillerState& state, const Control& control, FieldResult field);
// Marks a text field as one that has turned out to be a list.
void knowAsList(const Run& run, const browser::Element& field);
// Whether the control says that entries are added with the key Enter.
bool asksForKey(const Control& control);
// Splits an answer into its entries: "Lathe, glue press".
std::vector<std::string> entriesOf(const FieldResult& field, std::string_view value);
// Whether a text field collects entries: each is added with Enter and then shown beside it.
bool takesEntries(Filler& filler, const Control& control, const FieldResult& field);
FieldResult fillEntries(Filler& filler, const Control& control, FieldResult field);

}  // namespace quillon::forms
