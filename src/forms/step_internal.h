#pragma once
// The parts of filling in one step of a form.
#include "forms/filler_internal.h"

namespace quillon::forms {

// ---- one control --------------------------------------------------------------------------------------------------

FieldResult fillControl(Filler& filler, FillerState& state, const Control& control, FieldResult field, Kept& kept);

// Whether a page shows a number that nobody has told it: "0 years", or where a slider stands. That is no answer of his.
bool countsUntold(const Filler& filler, const Control& control);
// What the page has chosen beforehand goes to the employer, so it stands in the record. Where an answer is needed the
// page's own is none, and so is what it has chosen of a question to him.
void keepPreset(const Filler& filler, const Control& control, FieldResult& field);

// Old pages send their form as soon as a list was changed, and come back with the questions that follow from it. A
// submit lets them, with the very form that the page has sent, and for as long as nobody could answer him by it, or the
// form itself names what was changed: else the site may keep it as an application. Whether it has come back.
bool letReload(const Filler& filler, FillerState& state);

// ---- whether the page holds what was reviewed ---------------------------------------------------------------------

// What is remembered of a control that was just filled in.
std::string askedBy(const Control& control);
std::string shownNow(const Filler& filler, const FillerState& state, const Control& control);

// A page can drop what it had taken, for instance when it draws a part of itself again, or put something else in its
// place that it has read in the résumé. The first time the field is to be filled again, and also when the page was
// loaded anew since; after that the record says so, and nothing is sent.
class Comparison {
 public:
  Comparison(Filler& filler, FillerState& state) : filler_(filler), state_(state) {}
  // Compares these controls with their records. False when the page has drawn a list anew since it was looked at: then
  // only another look tells what it shows now, unless this is the last one.
  bool Look(std::vector<Control>& controls, bool last);
  // Whether a control has no answer of this step yet, or had lost it at the last look.
  bool Waits(const Control& control) const { return lost_.contains(control.ID) || !state_.Records.InStep(control.ID); }
  bool IsLost(const Control& control, size_t place, const std::optional<std::string>& read = {});
  // Whether the answer of this record may be given once more: once for each element that the page draws for it. A file
  // may be what the page draws itself anew for, and is lost each time that it is loaded anew.
  bool MayRepeat(const Control& control, size_t place) {
    std::set<std::string>& again = repeated_[place];
    return again.size() < (control.Kind == "file" ? 1 + state_.Reloads : MostRepeats) &&
           again.insert(control.ID).second;
  }

  // The page may have loaded anew, and lost answers that it had kept.
  void BeginAnew() { repeated_.clear(); }

 private:
  static constexpr size_t MostRepeats = 5;

  Filler& filler_;
  FillerState& state_;
  std::set<std::string> lost_;                        // controls whose answer the page doesn't show
  std::map<size_t, std::set<std::string>> repeated_;  // by record: the elements that got its answer once more
};

// ---- what the page draws anew, or takes away ----------------------------------------------------------------------

// By what a form is known that the page may load anew, and then marked again as the one that is being filled in.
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
// `button`: the id of the one that may have it do so, if any.
FormSigns signsOf(const Filler& filler, const std::string& button, const std::optional<FormSigns>& before = {});

// Some pages draw their form anew for as long as nobody is in it.
void stayInForm(const Filler& filler);
// The record of a control that the page has drawn anew since, if none of the controls seen now has it.
std::optional<size_t> recordOfRedrawn(const Filler& filler, const FillerState& state, const Control& control,
                                      const std::set<std::string>& seen);
// The one that stands there now, when the page has drawn a control anew while it was being filled in.
std::optional<Control> successor(Filler& filler, const FillerState& state, const Control& gone);
// What the page doesn't ask any more is no open question: an end for a job that goes on.
void forgetGone(Filler& filler, const FillerState& state, const std::vector<Control>& controls);
void noLongerAsked(FieldResult& field);

// What the form asks in a way of its own stands in the records too, for as long as it asks.
void nameOthers(Filler& filler, FillerState& state);
// What hardly any form insists on, though it says so of nothing.
bool isExtra(const Control& control, const FieldResult& field);
// Asks for what stayed blank and is wanted. Some forms mark that only when another question was answered.
void askUnmarked(Filler& filler, const FillerState& state);

}  // namespace quillon::forms
