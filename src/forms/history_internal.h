#pragma once
// For forms that take jobs and schools one by one: which entries the page already has, and which one comes next.
#include "forms/filler_internal.h"

namespace quillon::forms {

// How surely a text names each of his entries, in the order of his profile. A page that has read his résumé may have
// mixed up company and title.
std::vector<int> namedIn(std::string_view text, answers::EntryKind kind, const profile::Profile& profile);
// The entries that the page lists outside of its fields. An entry must be listed with all its names, or so that it can
// be changed there.
std::set<answers::Entry> toldOn(const Filler& filler);
size_t countOf(answers::EntryKind kind, const profile::Profile& profile);
// The first entry that isn't taken. When all are, it is the number after his last one.
answers::Entry firstFree(answers::EntryKind kind, const std::set<answers::Entry>& taken);

// When a step is left, its entries count as saved.
void keepEntries(Filler& filler, FillerState& state);
// Saves the entry that was written, or begins the next one. False when there is nothing to do.
bool nextEntry(Filler& filler, FillerState& state, const std::vector<Control>& controls);

// Gives the fields of entries a clear heading where the page's own doesn't tell the kind: "Work history & education",
// "Your story so far".
void nameEntries(const Filler& filler, std::vector<Control>& controls);
// Whether a heading asks only for jobs before the present one: "Previous employment".
bool leavesOutLatest(std::string_view heading);

}  // namespace quillon::forms
