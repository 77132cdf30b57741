#include "forms/filler.h"

#include "adapters/outcomes.h"
#include "answers/intents.h"
#include "answers/wording.h"
#include "base/text.h"
#include "forms/breakage.h"
#include "forms/filler_internal.h"

namespace quillon::forms {
namespace {

constexpr int Passes = 3;
constexpr Duration LaterSettle = 2s, ResumeRead = 10s;

answers::FormAnswers answersFor(const Run& run) {
  if (run.Permit) {
    std::vector<FieldResult> reviewed = (*run.Permit)->Reviewed;
    for (FieldResult& field : reviewed)
      if (adapters::IsTypedWhenSent(field.Err)) field.Err.clear();  // nothing was wrong with it
    return answers::FormAnswers(run.Applicant, reviewed);
  }
  return answers::FormAnswers(run.Applicant);
}

// ---- one step -----------------------------------------------------------------------------------------------------

struct Step {
  Filler& filler;
  FillerState& state;
  Run& run = filler.Run;

  // Until the form stands still. Its controls as they are then; nothing when it never did, or has none.
  std::optional<std::vector<Control>> settle(Duration limit) const {
    const Time end = run.Clock->now() + limit;
    for (Stillness still(run); run.Clock->now() < end;) {
      auto controls = filler.Discover();
      if (controls && still.Shows(outline(*controls)) && !controls->empty()) return std::move(*controls);
      if (!run.Sleep(Look)) break;
    }
    return std::nullopt;
  }
  static std::string outline(const std::vector<Control>& controls) {
    std::string text;
    for (const Control& control : controls)
      text += fmt::format("{} {} {}\n", control.ID, control.Options.size(), control.Value);
    return text;
  }

  // What only the service can tell apart.
  void mapUnclear(const std::vector<Control>& controls) const {
    std::vector<std::string> unclear;
    std::set<std::string_view> unknown;
    for (const Control& control : controls) {
      const std::string intent = state.Answers.Describe(control).Intent;
      if (intent.empty()) unknown.insert(control.ID);
      if (Unclear(intent, control)) unclear.push_back(control.ID);
    }
    std::vector<PageControl> buttons;
    if (filler.NeedControls) buttons = filler.NeedControls();
    if (unclear.empty() && buttons.empty()) return;
    filler.Map = MapStep(run, "", controls, unclear, buttons);

    std::vector<std::string> mapped;
    for (const Control& control : controls) {
      const auto intent = filler.Map.Intents.find(control.ID);
      if (intent == filler.Map.Intents.end() || !unknown.contains(control.ID)) continue;
      const std::string_view label = text::trim(text::isBlank(control.Label) ? control.Placeholder : control.Label);
      mapped.push_back(fmt::format("{} {}", intent->second, text::quoted(text::firstCharacters(label, 60))));
    }
    if (mapped.empty() || run.AdapterName == "generic") return;
    Report(run, {.Host = PageHost(run),
                 .Step = run.Step,
                 .What = "field labels",
                 .Tried = "the classifier",
                 .Fallback = "AI mapping",
                 .Outline = FormOutline(controls, buttons) + "mapped: " + text::join(mapped, "; ")});
  }

  // The record of a field that the page has drawn anew since.
  std::optional<size_t> redrawn(const Control& control, const std::set<std::string>& seen) const {
    std::string label = answers::CleanLabel(control.Label);
    if (label.empty()) label = answers::CleanLabel(control.Placeholder);
    if (label.empty()) return std::nullopt;
    for (size_t place = state.StepStart; place < filler.Fields.size(); ++place) {
      const auto made = state.MadeFor.find(place);
      if (made == state.MadeFor.end() || seen.contains(made->second)) continue;
      const FieldResult& field = filler.Fields[place];
      if (field.Label == label && field.FieldType == answers::FieldTypeOf(control.Kind)) return place;
    }
    return std::nullopt;
  }

  // What the page has chosen beforehand goes to the employer, so it stands in the record. Where an answer is needed the
  // page's own is none.
  static void keepPreset(const Control& control, FieldResult& field) {
    static constexpr std::string_view choices[] = {"select", "radio", "checkbox", "buttons"};
    if (field.Source != "skipped" || control.Required || text::isBlank(control.Value)) return;
    if (std::ranges::find(choices, control.Kind) == std::end(choices)) return;
    field = Filler::Filled(std::move(field), text::trim(control.Value), "site");
  }

  void tag(const Control& control, size_t place) const {
    state.MadeFor[place] = control.ID;
    state.FieldOf[control.ID] = place;
    for (const Option& option : control.Options)
      if (!option.ID.empty()) state.FieldOf[option.ID] = place;
  }

  // Lists whose options tell what they want, whatever their label says: the country's code of the phone number, and the
  // currency of the salary.
  std::optional<FieldResult> fillByOptions(const Control& control, const FieldResult& field) const {
    const profile::Profile& profile = filler.Known().Profile();
    const std::string home = answers::HomeCountry(profile);
    int pick = dialOption(profile.Basics.Phone, home, control.Options);
    const bool dial = pick >= 0;
    if (!dial) pick = currencyOption(profile.Preferences.SalaryCurrency, control.Options);
    if (pick < 0) return std::nullopt;
    FieldResult done = filler.FillAs(control, field, {pick}, "profile");
    state.DialApart = state.DialApart || (dial && done.Source == "profile");
    return done;
  }

  FieldResult fillNow(const Control& control, FieldResult field) const {
    if (filler.Spec.Widgets)
      if (auto done = filler.Spec.Widgets->Fill(filler, control, field)) {
        state.Now.BySite = true;
        return std::move(*done);
      }
    if (control.Kind == "select" && filler.Spec.ByLooks)
      if (auto done = fillByOptions(control, field)) return std::move(*done);
    if (control.Kind == "file") return fillFile(filler, state, control, std::move(field));
    if (control.Kind == "text" || control.Kind == "textarea") return fillText(filler, state, control, std::move(field));
    if (control.Kind == "combobox") return fillCombo(filler, control, std::move(field));
    return filler.FillChoice(control, std::move(field));
  }

  FieldResult fill(const Control& control, std::optional<size_t> earlier) const {
    state.Now = {};
    FieldResult field = state.describe(filler, control);
    if (filler.Spec.KeepFilled && state.Answers.Keeps(field.Intent, field.Label, control))
      return Filler::Filled(std::move(field), text::trim(control.Value), "site");
    run.Progress("filling", field.Label);

    const auto before = earlier ? state.Tries.find(*earlier) : state.Tries.end();
    state.Again = before != state.Tries.end() && before->second.Value;
    if (state.Again) {
      state.Now = before->second;
      field = fillNow(control, std::move(field));
      field.NeedsReview = field.NeedsReview || state.Now.Unsure;
    } else {
      state.Answers.Begin(field);
      field = fillNow(control, std::move(field));
      keepPreset(control, field);
      state.Answers.Finish(field);
      if (field.Err.empty()) state.Now.Unsure = field.NeedsReview;
    }
    return field;
  }

  // Fills a control, or fills it again in place of the record that it had.
  void handle(const Control& control, const std::set<std::string>& seen) const {
    state.Done.insert(control.ID);
    std::optional<size_t> earlier;
    if (const auto known = state.FieldOf.find(control.ID);
        known != state.FieldOf.end() && known->second >= state.StepStart)
      earlier = known->second;  // its value was lost
    if (!earlier) {
      earlier = redrawn(control, seen);
      if (earlier && !text::isBlank(control.Value) && !text::isBlank(filler.Fields[*earlier].Value))
        return tag(control, *earlier);
    }
    FieldResult field = fill(control, earlier);
    // Drawn anew while it was being filled in: the one that stands there now is the same question.
    for (int tries = 0; tries < 2 && text::contains(field.Err, Disappeared); ++tries) {
      const auto now = filler.Discover();
      if (!now) break;
      const auto same = std::ranges::find_if(*now, [&](const Control& other) {
        return other.ID != control.ID && other.Label == control.Label && other.Kind == control.Kind &&
               !state.Done.contains(other.ID);
      });
      if (same == now->end()) break;
      state.Done.insert(same->ID);
      field = fill(*same, earlier);
      state.FieldOf.erase(control.ID);
      const size_t place = earlier.value_or(filler.Fields.size());
      state.FieldOf[same->ID] = place;
    }
    const bool skipped = field.Source == "skipped";
    const size_t place = earlier.value_or(filler.Fields.size());
    if (earlier)
      filler.Fields[place] = std::move(field);
    else
      filler.Fields.push_back(std::move(field));
    state.Tries[place] = std::exchange(state.Now, {});
    state.Again = false;
    tag(control, place);
    if (!skipped) (void)Pause(run, run.Pace.FieldMin, run.Pace.FieldMax);
  }

  // What a control shows in place of the answer that was given to it; nothing while it shows that one, however it
  // writes it.
  std::optional<std::string> overwritten(const Control& control, const FieldResult& field, const Tried& tried) const {
    if (control.Kind == "text" || control.Kind == "textarea") {
      const std::string& taken = field.Source == "site" ? field.Value : tried.Shown;
      if (taken.empty() || sameContent(control.Value, taken)) return std::nullopt;
      if (field.Intent == answers::IntentPhone && answers::SameNumber(field.Intent, taken, control.Value))
        return std::nullopt;
      return control.Value;
    }
    if (control.Multiple || std::ranges::find(control.Options, field.Value, &Option::Label) == control.Options.end())
      return std::nullopt;
    const auto chosen = std::ranges::find(control.Options, true, &Option::Checked);
    if (chosen == control.Options.end() || chosen->Label == field.Value) return std::nullopt;
    return chosen->Label;
  }

  // A page can drop what it had taken, for instance when it draws a part of itself again, or put something else in its
  // place that it has read in the résumé. The first time the field is filled again; the second time, or when nobody
  // looks any more, that is what the record says.
  void checkFilled(const std::vector<Control>& controls, bool last = false) const {
    for (const Control& control : controls) {
      if (!state.Done.contains(control.ID)) continue;
      if (control.Kind == "file" || control.Kind == "combobox") continue;  // they show their value elsewhere
      const auto place = state.FieldOf.find(control.ID);
      if (place == state.FieldOf.end() || state.Tries[place->second].BySite) continue;
      FieldResult& field = filler.Fields[place->second];
      if (text::isBlank(field.Value) || field.Source == "skipped" || adapters::IsTypedWhenSent(field.Err)) continue;
      const auto shown = text::isBlank(control.Value) ? std::optional<std::string>("")
                                                      : overwritten(control, field, state.Tries[place->second]);
      if (!shown) continue;
      if (state.Lost.insert(control.ID).second && !last)
        state.Done.erase(control.ID);
      else
        field = Filler::Skipped(field, notStuck(*shown));
    }
  }

  // A site that reads the résumé fills in what it has found, over whatever was typed meanwhile.
  Result<std::vector<Control>> afterFiles(size_t requests) const {
    if (filler.Spec.AfterFiles) filler.Spec.AfterFiles(run);
    if (run.Activity) (void)ComesTrue(run, ResumeRead, [&] { return !run.Activity->Awaits(requests); });
    if (auto controls = settle(LaterSettle)) return std::move(*controls);
    return filler.Discover();
  }

  Result<void> fillAll() const {
    for (int pass = 0; pass < Passes; ++pass) {
      auto fresh = settle(pass == 0 ? filler.SettleFor : LaterSettle);
      auto controls = fresh ? std::move(*fresh) : TRY(filler.Discover());
      if (pass == 0) mapUnclear(controls);
      checkFilled(controls);

      std::vector<Control> files;
      for (const Control& control : controls)
        if (control.Kind == "file" && !state.Done.contains(control.ID)) files.push_back(control);
      std::set<std::string> seen;
      for (const Control& control : controls) seen.insert(control.ID);
      const size_t requests = run.Activity && !files.empty() ? run.Activity->Begun() : 0;
      for (const Control& control : files) {
        TRY(run.Life.check());
        handle(control, seen);
      }
      if (!files.empty()) {
        controls = TRY(afterFiles(requests));
        seen.clear();
        for (const Control& control : controls) seen.insert(control.ID);
      }

      std::vector<Control> rest;
      bool late = false;
      for (const Control& control : controls) {
        if (control.Kind == "file" || state.Done.contains(control.ID)) continue;
        // Some lists are filled only when another question was answered.
        if (control.Kind == "select" && control.Options.empty() && pass + 1 < Passes)
          late = true;
        else
          rest.push_back(control);
      }
      if (files.empty() && rest.empty() && !late) return {};
      prefetch(filler, state, rest);
      for (const Control& control : rest) {
        TRY(run.Life.check());
        handle(control, seen);
      }
      TRY(run.Life.check());
    }
    if (const auto controls = settle(LaterSettle)) checkFilled(*controls, true);
    return {};
  }
};

}  // namespace

// ---- the filler ---------------------------------------------------------------------------------------------------

FillerState::FillerState(const forms::Run& run)
    : Answers(answersFor(run)), Answerer(run.Permit ? nullptr : run.Offers.Answerer) {}

FieldResult FillerState::describe(const Filler& filler, const Control& control) const {
  if (Others.contains(answers::CleanLabel(
          control.Label))) {  // nothing of the candidate's own belongs there, whatever the field is called
    FieldResult field = Answers.Describe({.ID = control.ID,
                                          .Kind = control.Kind,
                                          .Type = control.Kind,
                                          .Label = control.Label,
                                          .Required = control.Required,
                                          .Options = control.Options});
    field.Intent.clear();
    field.Key = answers::KeyOf("", field.Label);
    return field;
  }
  const auto mapped = filler.Map.Intents.find(control.ID);
  FieldResult field = Answers.Describe(control, mapped == filler.Map.Intents.end() ? "" : mapped->second);
  // Beside "Sobrenome", "Nome" asks for the first name.
  const std::string label = answers::Normalize(field.Label);
  if (LastNameApart && field.Intent == answers::IntentFullName && (label == "nome" || label == "name"))
    field.Intent = answers::IntentFirstName;
  return field;
}

Filler::Filler(forms::Run& run, FormSpec spec)
    : Run(run), Spec(std::move(spec)), state_(std::make_unique<FillerState>(run)) {}
Filler::~Filler() = default;

Result<void> Filler::FillStep() {
  if (Run.WhoseForm)
    if (auto note = TRY(Run.WhoseForm(TRY(Run.Tab.Address(Run.Life))))) Fields.push_back(*std::move(note));
  Map = {};
  state_->Done.clear();
  state_->Lost.clear();
  state_->StepStart = Fields.size();
  return Step{*this, *state_}.fillAll();
}

std::vector<FieldResult> Filler::Unfilled() const {
  std::vector<FieldResult> unfilled;
  std::ranges::copy_if(Fields, std::back_inserter(unfilled),
                       [](const FieldResult& field) { return field.Required && text::isBlank(field.Value); });
  return unfilled;
}

FieldResult* Filler::FieldOf(std::string_view elementId) {
  const auto found = state_->FieldOf.find(elementId);
  return found == state_->FieldOf.end() ? nullptr : &Fields.at(found->second);
}

bool Filler::ResumeRejected() {
  static const std::string script = browser::PageScript(scripts::resumeRejected);
  const auto rejected = Run.Tab.Call<bool>(Run.Life, script, Spec.Root);
  if (!rejected || !*rejected) return false;
  for (FieldResult& field : Fields)
    if (field.Intent == answers::IntentResume) field = Skipped(std::move(field), "site rejected resume attachment");
  return true;
}

FieldResult Filler::Filled(FieldResult field, std::string_view value, std::string_view source) {
  field.Value = value;
  field.Source = source;
  return field;
}

FieldResult Filler::Skipped(FieldResult field, std::string_view error) {
  field.Value.clear();
  field.Source = "skipped";
  if (!error.empty()) field.Err = error;
  field.NeedsReview = field.NeedsReview || field.Required || !field.Err.empty();
  return field;
}

Outcome FillForm(Run& run, FormSpec spec) {
  Filler filler(run, std::move(spec));
  Outcome outcome;
  if (auto filled = filler.FillStep(); !filled) outcome.Err = filled.error();
  outcome.Unfilled = filler.Unfilled();
  outcome.Fields = std::move(filler.Fields);
  return outcome;
}

}  // namespace quillon::forms
