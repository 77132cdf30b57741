#pragma once
// The parts of filling in one step of a form: comparing it with its records, and forms that are reloaded by their page.
#include "forms/filler_internal.h"

namespace quillon::forms {

// ---- one control --------------------------------------------------------------------------------------------------

FieldResult fillControl(Filler& filler, FillerState& state, const Control& control, FieldResult field, Kept& kept);

// Whether a control shows a number that nobody has entered, such as "0 years" or a slider's start. That is no answer of
// the candidate.
bool countsUntold(const Filler& filler, const Control& control);
// Writes an answer that the page itself has chosen into the record, because it is sent like any other. Where an answer
// is required, the page's own doesn't count, and neither does one to a question about him.
void keepPreset(const Filler& filler, const Control& control, FieldResult& field);

// Some old pages send their form as soon as a list has changed, and come back with the questions that follow from it. A
// dry run never allows that. A submit allows it as long as the site can't take the form for an application: the form
// isn't complete yet, or it names the list that has changed. Returns whether the page has come back.
bool letReload(const Filler& filler, FillerState& state);

// ---- whether the page holds what was reviewed ---------------------------------------------------------------------

// The question of a control, in the form in which it is remembered with the answer.
std::string askedBy(const Control& control);
std::string shownNow(const Filler& filler, const FillerState& state, const Control& control);

// Compares the page with the records. A page may lose an answer, for instance when it draws a part of itself again, or
// replace it by something from the résumé. The answer is then entered once more, and again if the page was reloaded.
// After that its record reports the loss, and nothing is sent.
class Comparison {
 public:
  Comparison(Filler& filler, FillerState& state) : filler_(filler), state_(state) {}
  // Compares these controls. False when the page has redrawn a list since it was read, so that it must be read again;
  // `last` means that it isn't read again.
  bool Look(std::vector<Control>& controls, bool last);
  // Whether a control has no answer yet, or has lost it.
  bool Waits(const Control& control) const { return lost_.contains(control.ID) || !state_.Records.InStep(control.ID); }
  bool IsLost(const Control& control, size_t place, const std::optional<std::string>& read = {});
  // Whether the answer of this record may be entered again. That is allowed once for each element that the page draws
  // for it. A file isn't attached again, unless the page was reloaded, because attaching it may be what makes the page
  // redraw the field.
  bool MayRepeat(const Control& control, size_t place) {
    std::set<std::string>& again = repeated_[place];
    return again.size() < (control.Kind == "file" ? 1 + state_.Reloads : MostRepeats) &&
           again.insert(control.ID).second;
  }

  // The page was reloaded: every answer may be entered again.
  void BeginAnew() { repeated_.clear(); }

 private:
  static constexpr size_t MostRepeats = 5;

  Filler& filler_;
  FillerState& state_;
  std::set<std::string> lost_;                        // controls that don't show their answer
  std::map<size_t, std::set<std::string>> repeated_;  // by record: the elements that got its answer again
};

// ---- what the page draws anew, or takes away ----------------------------------------------------------------------

// Signs by which a form is recognised after its page was reloaded.
struct FormSigns {
  std::string Form, Button;
  std::vector<std::string> Asked;
  bool Again = false;
  static void fields(auto& self, auto&& field) {
    field("form", self.Form);
    field("button", self.Button);
    field("asked", self.Asked);
    field("again", self.Again);
  }
};
// `button`: the id of a button whose click may reload the page, or empty.
FormSigns signsOf(const Filler& filler, const std::string& button, const std::optional<FormSigns>& before = {});

// Sets the focus into the form, because some pages redraw theirs as long as nobody is in it.
void stayInForm(const Filler& filler);
// The record of a control that the page has replaced by a new one, if no other control on the page has that record.
std::optional<size_t> recordOfRedrawn(const Filler& filler, const FillerState& state, const Control& control,
                                      const std::set<std::string>& seen);
// The control that has replaced this one while it was being filled in.
std::optional<Control> successor(Filler& filler, const FillerState& state, const Control& gone);
// Removes questions that the page no longer asks from the open ones: for example the end of a job that is still going
// on.
void forgetGone(Filler& filler, const FillerState& state, const std::vector<Control>& controls);
void noLongerAsked(FieldResult& field);

// Adds records for questions in a form that the program can't fill in, such as a ranking, as long as the page asks
// them.
void nameOthers(Filler& filler, FillerState& state);
// Whether a question is one that hardly any form requires, though the form doesn't mark it as optional.
bool isExtra(const Control& control, const FieldResult& field);
// Marks blank questions that seem to be required. Some forms mark them only after another question was answered.
void askUnmarked(Filler& filler, const FillerState& state);

}  // namespace quillon::forms
