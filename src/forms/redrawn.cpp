// Handles controls that the page draws again or removes while its form is being filled in.
#include "base/text.h"
#include "forms/files_internal.h"
#include "forms/step_internal.h"

namespace quillon::forms {
namespace {

// Whether both controls belong to the same entry: "Employer" is asked once for each job.
bool sameEntry(const FillerState& state, const std::string& one, const std::string& other) {
  const auto of = [&](const std::string& id) {
    const auto found = state.History.Of.find(id);
    return found == state.History.Of.end() ? std::nullopt : std::optional(found->second);
  };
  return of(one) == of(other);
}

// Whether the page still asks this question, even if something covers it. Disabled fields aren't asked, except for
// lists that wait for their options.
bool isAsked(const Filler& filler, const std::string& id) {
  static const std::string script = browser::PageScript(R"js(id => {
    const it = byId(id);
    const fields = !it || it.matches(FIELDS) ? [it] : deepAll(it, FIELDS);
    const waits = (/** @type {any} */ field) => field.localName === 'select' && field.options.length < 2;
    const isOff = (/** @type {any} */ field) => field?.matches(':disabled, [aria-disabled=true]') && !waits(field);
    return !!it && (rendered(it) || isFoldedAway(it)) && (!fields.length || !fields.every(isOff));
  })js");
  return filler.Run.Tab.Call<bool>(filler.Run.Life, script, id).value_or(false);
}

}  // namespace

void stayInForm(const Filler& filler) {
  static const std::string script = browser::PageScript(scripts::stayInForm);
  (void)filler.Run.Tab.Call(filler.Run.Life, script, filler.Spec.Root);
}

FormSigns signsOf(const Filler& filler, const std::string& button, const std::optional<FormSigns>& before) {
  static const std::string script = browser::PageScript(scripts::formAnew);
  return filler.Run.Tab.Call<FormSigns>(filler.Run.Life, script, filler.Spec.Root, button, before)
      .value_or(FormSigns());
}

std::optional<size_t> recordOfRedrawn(const Filler& filler, const FillerState& state, const Control& control,
                                      const std::set<std::string>& seen) {
  // A control at the place where a file was given belongs to that file, whatever its text is now. One at another place
  // is a new question.
  const std::vector<GivenPlace> given = givenPlaces(filler, state, control);
  if (const auto own = std::ranges::find(given, true, &GivenPlace::Holds); own != given.end()) return own->Record;
  const FieldResult now = state.describe(filler, control);
  if (now.Label.empty()) return std::nullopt;
  for (size_t place = state.Records.StepStart(); place < filler.Fields.size(); ++place) {
    const std::string& made = state.Records.At(place).Control;
    if (made.empty() || seen.contains(made) || !sameEntry(state, made, control.ID) ||
        std::ranges::find(given, place, &GivenPlace::Record) != given.end())
      continue;
    const FieldResult& field = filler.Fields[place];
    if (field.Label == now.Label && field.FieldType == now.FieldType) return place;
  }
  return std::nullopt;
}

std::optional<Control> successor(Filler& filler, const FillerState& state, const Control& gone) {
  stayInForm(filler);
  const auto now = filler.Discover();
  if (!now) return std::nullopt;
  const auto same = std::ranges::find_if(*now, [&](const Control& other) {
    return other.ID != gone.ID && other.Label == gone.Label && other.Kind == gone.Kind &&
           !state.Records.InStep(other.ID) && sameEntry(state, gone.ID, other.ID);
  });
  return same == now->end() ? std::nullopt : std::optional(*same);
}

void noLongerAsked(FieldResult& field) {
  field.Required = field.NeedsReview = false;
  field.ForgetError();
}

void forgetGone(Filler& filler, const FillerState& state, const std::vector<Control>& controls) {
  if (!filler.Spec.ByLooks) return;
  for (size_t place = state.Records.StepStart(); place < filler.Fields.size(); ++place) {
    const std::string& made = state.Records.At(place).Control;
    FieldResult& field = filler.Fields[place];
    // many pages remove the whole field with it
    const bool refused = field.ErrKind == adapters::FieldKind("no_upload");
    if (made.empty() || !text::isBlank(field.Value) || refused || field.ErrKind == adapters::FieldKind("asked_late") ||
        std::ranges::find(controls, made, &Control::ID) != controls.end() || isAsked(filler, made))
      continue;
    noLongerAsked(field);
  }
}

}  // namespace quillon::forms
