#pragma once
// The buttons by which a page takes his jobs and schools one by one: pressed, and what was written saved.
#include "answers/entry_kinds.h"
#include "forms/history_internal.h"

namespace quillon::forms {

// A box with buttons that save and give up what stands in it.
struct OpenEntry {
  std::string Save, Cancel;
  std::vector<std::string> Fields, All;  // All: also those that an answer has put away
  std::string Kind, Own;                 // what the button says that it saves; Own: without what stands over it
  bool Apart = false;                    // the form asks for something outside, too
  bool Dialog = false;                   // it stands in one of its own
  static void fields(auto& self, auto&& field) {
    field("save", self.Save);
    field("cancel", self.Cancel);
    field("fields", self.Fields);
    field("all", self.All);
    field("kind", self.Kind);
    field("own", self.Own);
    field("apart", self.Apart);
    field("dialog", self.Dialog);
  }
  bool IsOne() const { return Kind.empty() ? Apart : answers::EntriesNamed(Kind) || answers::EntriesNamed(Own); }
};

enum class Pressed { Nothing, Changed, CameAnew };  // the last: the whole page, with the same form

// Clicks a button that saves or begins an entry. Some sites are told of each, which only a submit does.
Pressed press(Filler& filler, FillerState& state, const std::string& id);

// Begins an entry, or opens one. The dialog that asks for it is filled in then.
bool pressToOpen(Filler& filler, FillerState& state, const std::string& button);

// The entry that is being written, by these controls. One that the page refuses, or that he looks at first, is given
// up. False when the page doesn't let it go: then he is asked at once what it wants of the others, too.
bool saveEntry(Filler& filler, FillerState& state, const OpenEntry& entry, const std::vector<Control>& controls);

// What is remembered of a button that was pressed for an entry.
std::string tryOf(std::string_view button, std::string_view done, const std::optional<answers::Entry>& about);

}  // namespace quillon::forms
