#pragma once
// Which of his entries stand somewhere, and which comes next.
#include "forms/filler_internal.h"

namespace quillon::forms {

// How surely a text names each of his entries, the latest first. A page that has read his résumé may have put the
// company where the title belongs.
std::vector<int> namedIn(std::string_view text, answers::EntryKind kind, const profile::Profile& profile);
// Those that a page tells outside of its fields: each by all its names, or in an entry that can be changed there.
std::set<answers::Entry> toldOn(const Filler& filler);
size_t countOf(answers::EntryKind kind, const profile::Profile& profile);
// The first of them that isn't taken; one more than he has when all are.
answers::Entry firstFree(answers::EntryKind kind, const std::set<answers::Entry>& taken);

// Many headings over them say nothing of the kind: "Work history & education", "Your story so far". These get one that
// does.
void nameEntries(const Filler& filler, std::vector<Control>& controls);
// "Previous employment" asks for those before the latest, which stands elsewhere in the form if that wants it.
bool leavesOutLatest(std::string_view heading);

}  // namespace quillon::forms
