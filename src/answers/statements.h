#pragma once
// What a form makes him say beside telling about himself: that he agrees, declares, promises or pays. Only he says it,
// to the one who asks, and having read all of it.
#include <algorithm>
#include <string>
#include <vector>

#include "answers/form.h"
#include "store/application_records.h"

namespace quillon::answers {

struct Statement {
  bool Whole = false;           // whoever answers the control at all says it
  std::vector<size_t> Options;  // else those of its choices that do: "Yes, and I agree to a fee"
  // Everything that he must have read: his answer is kept for this very text.
  std::string Text;

  bool SaidBy(size_t option) const { return Whole || std::ranges::find(Options, option) != Options.end(); }
};
// Whatever the control says in any of its parts decides: label, text beside it, choices.
Statement StatementIn(const Control& control);

// Whether the page shows such a choice as made: by whom, it doesn't tell.
bool ShowsAgreement(const Control& control);
// Of the options that the page has chosen those by which he neither agrees nor pays.
std::vector<size_t> ChosenFreely(const Control& control);

// Whether a box is for more than this application, such as news or other jobs: no form needs that.
bool AsksForMore(const Control& control);

// Whether boxes to tick tell of him: "I have a car", "Which shifts can you work?". Left blank they say that it isn't
// so. A list may truly stay blank where not everybody has one of its choices.
bool TellsOfHim(const Control& control);

// The control that a stored field was, as far as the record tells.
Control ControlOf(const store::FieldResult& field);

}  // namespace quillon::answers
