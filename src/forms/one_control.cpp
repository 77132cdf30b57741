// Fills in a single control of any kind.
#include "answers/intent_names.h"
#include "answers/names_and_places.h"
#include "answers/options.h"
#include "answers/statements.h"
#include "base/text.h"
#include "forms/amounts_internal.h"
#include "forms/combobox_internal.h"
#include "forms/files_internal.h"
#include "forms/phones_internal.h"
#include "forms/step_internal.h"
#include "forms/texts_internal.h"

namespace quillon::forms {
namespace {

// For lists that only their options explain, whatever the label says: the dialling code of a phone number, and the
// currency of a salary.
std::optional<FieldResult> fillByOptions(Filler& filler, const Control& control, const FieldResult& field) {
  const profile::Profile& profile = filler.Known().Profile();
  const std::string home = answers::HomeCountry(profile);
  int pick = dialOption(profile.Basics.Phone, home, control.Options, field.Intent == answers::IntentPhone);
  if (pick < 0) pick = currencyOption(profile.Preferences.SalaryCurrency, control.Options);
  if (pick < 0) return std::nullopt;
  return filler.FillAs(control, field, {pick}, "profile");
}

// Uses the drawn list in place of a hidden select, as a person does.
std::optional<FieldResult> fillDrawnList(Filler& filler, FillerState& state, Control control,
                                         const FieldResult& field) {
  static const std::string script = browser::PageScript(R"js(id => {
    const select = byId(id), list = select && !seen(select) ? standIn(select) : null;
    return list ? idOf(deepAll(list, '[role=combobox]')[0] || list) : '';
  })js");
  control.ID = filler.Run.Tab.Call<std::string>(filler.Run.Life, script, control.ID).value_or("");
  if (control.ID.empty()) return std::nullopt;
  control.Kind = control.Type = "combobox";
  control.Options.clear();
  FieldResult done = fillCombo(filler, state, control, field);
  if (const auto list = filler.Element(control.ID)) filler.CloseCombo(*list, control);
  return done;
}

// What the drawn list shows for a hidden select, and whether that is the select's present option.
struct DrawnList {
  std::string Text;
  bool Follows = true;
  static void fields(auto& self, auto&& field) {
    field("text", self.Text);
    field("follows", self.Follows);
  }
};
DrawnList drawnFor(const Filler& filler, const Control& control) {
  static const std::string script = browser::PageScript(R"js(id => {
    const select = byId(id), list = select && !seen(select) ? standIn(select) : null;
    if (!list || underMouse(list).matches('select, option')) return {text: '', follows: true};
    // its answer may stand in a field
    const read = deepAll(list, 'input:not([type=checkbox], [type=radio])').map(field => /** @type {any} */ (field).value);
    const text = [textOf(list), ...read].join(' ').toLowerCase(), chosen = [...select.selectedOptions].filter(option => !isPrompt(option));
    return {text, follows: chosen.every(option => text.includes(labelOf(option).toLowerCase()))};
  })js");
  return filler.Run.Tab.Call<DrawnList>(filler.Run.Life, script, control.ID).value_or(DrawnList());
}

// Fills in a select. If it doesn't keep the answer, or the list drawn in its place doesn't show it, the page may not
// have noticed it. Then the drawn list is used.
FieldResult fillSelect(Filler& filler, FillerState& state, const Control& control, const FieldResult& field) {
  const std::string before = drawnFor(filler, control).Text;
  FieldResult done = filler.FillChoice(control, field);
  const bool lost = done.ErrKind == adapters::FieldKind("not_kept");
  const bool isTold = done.Source != "skipped" && done.Err.empty() && !text::isBlank(done.Value);
  const auto follows = [&] {
    const DrawnList now = drawnFor(filler, control);
    return now.Follows || now.Text != before;  // "2 selected"
  };
  if (!lost && (!isTold || ComesOfIt(filler.Run, 300ms, follows))) return done;
  auto drawn = fillDrawnList(filler, state, control, field);
  // If the page has changed the drawn list, that counts, whatever the select contains.
  if (drawn && (lost || drawn->Source != "skipped" || drawnFor(filler, control).Text != before))
    return *std::move(drawn);
  return lost ? done : filler.FillChoice(control, field);
}

// For questions that the user hasn't reviewed. A drawn list shows its options only while it is open. They may lead to a
// known answer, and he sees them together with the question.
std::optional<FieldResult> askedLate(Filler& filler, const Control& control, const FieldResult& field) {
  auto late = filler.AskedLate(control, field);
  const bool closed = control.Kind == "combobox" && control.Options.empty() && !filler.Spec.Widgets;
  if (!late || !late->NeedsReview || !closed) return late;
  auto element = filler.Element(control.ID);
  if (!element) return late;
  Combobox list{filler, control, std::move(*element), field.Intent};
  list.open();
  if (list.options.empty()) {
    list.clearAndClose();
    return late;
  }
  Control open = list.offering();
  open.Multiple = control.Multiple;
  auto told = filler.AskedLate(open, field);
  if (told && text::isBlank(told->Value) && !open.Multiple) {  // many lists take several without saying so
    open.Multiple = true;
    told = filler.AskedLate(open, field);
  }
  const bool isWhole = !told || !text::isBlank(told->Value) || !list.showsOnlySome();
  list.clearAndClose();
  if (!isWhole) return late;
  if (told) told->Options = answers::OptionLabels(open.Options);
  return told;
}

}  // namespace

FieldResult fillControl(Filler& filler, FillerState& state, const Control& control, FieldResult field, Kept& kept) {
  if (auto late = askedLate(filler, control, field)) return *std::move(late);
  if (!control.Lacked.empty() && control.Options.empty()) return Filler::Skipped(std::move(field));
  if (filler.Spec.Widgets)
    if (auto done = filler.Spec.Widgets->Fill(filler, control, field)) {
      kept.BySite = true;
      return std::move(*done);
    }
  // A list without options may get them when the page reloads itself.
  if (control.Kind == "select" && control.Options.empty() && state.WaitsForSite)
    if (const answers::Value known = filler.Want(field, control))
      return planned(std::move(field), known.Text, known.Source);
  if (control.Kind == "select" && filler.Spec.ByLooks)
    if (auto done = fillByOptions(filler, control, field)) return std::move(*done);
  if (control.Kind == "file") return fillFile(filler, state, control, std::move(field), kept);
  if (filler.Spec.ByLooks && takesEntries(filler, control, field)) {
    kept.BySite = true;
    return fillEntries(filler, control, std::move(field));
  }
  if (control.Kind == "text" || control.Kind == "textarea") return fillText(filler, state, control, std::move(field));
  if (control.Kind == "combobox") return fillCombo(filler, state, control, std::move(field));
  if (control.Kind == "select" && filler.Spec.ByLooks) return fillSelect(filler, state, control, field);
  return filler.FillChoice(control, field);
}

}  // namespace quillon::forms
