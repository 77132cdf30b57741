#pragma once
// Forms that take the candidate's jobs and schools one by one. This presses the buttons that begin an entry and save
// it.
#include "answers/entry_kinds.h"
#include "forms/history_internal.h"

namespace quillon::forms {

// The box of an entry that is being written, with the buttons that save it and cancel it.
struct OpenEntry {
  std::string Save, Cancel;
  std::vector<std::string> Fields, All;  // All: including those that an answer has hidden
  // Kind: what is saved, as the button and the headings above it say. Own: the button's text alone
  std::string Kind, Own;
  bool Apart = false;   // the form has questions outside of the box too
  bool Dialog = false;  // the box is a dialog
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

// the last one: the whole page was loaded again and shows the same form
enum class Pressed { Nothing, Changed, CameAnew };

// Clicks a button that begins or saves an entry. If the site must be told of each entry, only a submit does so.
Pressed press(Filler& filler, FillerState& state, const std::string& id);

// Clicks a button that begins or opens an entry. If a dialog opens for it, that becomes the form to fill in.
bool pressToOpen(Filler& filler, FillerState& state, const std::string& button);

// Saves the entry that these controls belong to. It is cancelled if the page refuses it or the user must see it first.
// False when the page doesn't let it be cancelled; then the user is also asked for what the other entries will need.
bool saveEntry(Filler& filler, FillerState& state, const OpenEntry& entry, const std::vector<Control>& controls);

// The key under which a pressed button is remembered, so that it isn't pressed again for the same entry.
std::string tryOf(std::string_view button, std::string_view done, const std::optional<answers::Entry>& about);

}  // namespace quillon::forms
