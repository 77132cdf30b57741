// Fills in one step of a form, until nothing is left to do.
#include "adapters/outcomes.h"
#include "answers/intents.h"
#include "answers/statements.h"
#include "answers/times.h"
#include "base/text.h"
#include "forms/breakage.h"
#include "forms/files_internal.h"
#include "forms/form_maps.h"
#include "forms/history_internal.h"
#include "forms/step_internal.h"
#include "forms/texts_internal.h"

namespace quillon::forms {
namespace {

constexpr int MostPasses = 20;  // an answer may bring up the next question
constexpr Duration LaterSettle = 2s, ResumeRead = 10s, AnswerRead = 5s;
// for a page without questions; what it draws by itself comes sooner when it has nothing under way
constexpr Duration AsksNothing = 500ms;

// Waits until the form no longer changes, and returns its controls. Nothing if it never stops changing, or has none.
std::optional<std::vector<Control>> settle(Filler& filler, Duration limit) {
  static const std::string script = browser::PageScript(scripts::formPulse);
  const Run& run = filler.Run;
  const Time end = run.Clock->now() + limit;
  std::optional<std::vector<Control>> controls;
  std::string read;  // the state of the form when they were read
  Stillness still(run), blank(run, limit, AsksNothing);
  while (run.Clock->now() < end) {
    const std::string now = run.Tab.Call<std::string>(run.Life, script, filler.Spec.Root, false).value_or("");
    const bool stands = still.Shows(now);
    if (!controls || controls->empty() || now != read) {
      auto found = filler.Discover();
      controls = found ? std::optional(std::move(*found)) : std::nullopt;
      read = now;
    }
    if (stands && controls && !controls->empty()) return controls;
    if ((stands && blank.Shows(now)) || !(stands ? blank : still).Next()) break;
  }
  return std::nullopt;
}

// ---- what only the service can tell apart -------------------------------------------------------------------------

void reportMapped(const Filler& filler, const std::vector<Control>& controls, const std::vector<PageControl>& buttons,
                  const std::set<std::string_view>& unknown) {
  std::vector<std::string> mapped;
  for (const Control& control : controls) {
    const auto intent = filler.Map.Intents.find(control.ID);
    if (intent == filler.Map.Intents.end() || !unknown.contains(control.ID)) continue;
    const std::string_view label = text::trim(text::isBlank(control.Label) ? control.Placeholder : control.Label);
    mapped.push_back(fmt::format("{} {}", intent->second, text::quoted(text::firstCharacters(label, 60))));
  }
  Run& run = filler.Run;
  if (mapped.empty() || run.AdapterName == "generic") return;
  Report(run, {.Host = PageHost(run),
               .Step = run.Step,
               .What = "field labels",
               .Tried = "the classifier",
               .Fallback = "AI mapping",
               .Outline = FormOutline(controls, buttons) + "mapped: " + text::join(mapped, "; ")});
}

void mapUnclear(Filler& filler, const FillerState& state, const std::vector<Control>& controls) {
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
  filler.Map = MapStep(filler.Run, "", controls, unclear, buttons);
  reportMapped(filler, controls, buttons, unknown);
}

// ---- one step -----------------------------------------------------------------------------------------------------

class Step {
 public:
  Step(Filler& filler, FillerState& state) : filler_(filler), state_(state) {}

  // Fills in blank fields, and those whose answers the page has lost, until nothing is left.
  Result<void> Fill(Duration patience, bool fresh) {
    // forms that were held back before belong to a click that should lead on, and not to an answer
    state_.HeldBack = FormsHeldBack(run_);
    state_.Touched.clear();
    for (int pass = 0;; ++pass) {
      auto still = settle(filler_, pass == 0 ? patience : LaterSettle);
      if (letReload(filler_, state_)) still = settle(filler_, patience);
      auto controls = still ? std::move(*still) : TRY(filler_.Discover());
      if (fresh && pass == 0) mapUnclear(filler_, state_, controls);
      const bool last = pass >= MostPasses;
      if (!comparison_.Look(controls, last)) {
        stayInForm(filler_);
        continue;
      }
      if (!last) {
        if (TRY(fillWaiting(controls))) continue;
        if (!state_.Files.empty()) {
          awaitFiles(filler_, state_);
          continue;
        }
        forgetGone(filler_, state_, controls);
        // if the step is only checked again, its entries aren't saved
        if (fresh && nextEntry(filler_, state_, controls)) {
          comparison_.BeginAnew();
          pass = 0;
          continue;
        }
        if (unfold()) continue;
      }
      state_.Seen = std::move(controls);
      nameOthers(filler_, state_);
      askUnmarked(filler_, state_);
      return {};
    }
  }

 private:
  // Returns whether anything was filled in, because the page may then ask or show something else.
  Result<bool> fillWaiting(std::vector<Control>& controls) {
    const size_t begun = run_.Activity ? run_.Activity->Begun() : 0;
    const auto isFile = [](const Control& control) { return control.Kind == "file"; };
    const auto waits = [&](const Control& control) { return comparison_.Waits(control); };
    std::vector<Control> files, rest;
    std::vector<std::string> late;
    std::ranges::copy_if(controls, std::back_inserter(files),
                         [&](const Control& control) { return isFile(control) && waits(control); });
    bool worked = TRY(handleAll(files, controls));
    if (std::ranges::any_of(files, [&](const Control& file) { return wasGiven(file); }))
      controls = TRY(afterFiles(begun));
    // If the page reloads itself with a file, the file fields come first: its other questions may depend on them.
    const auto isNew = [&](const Control& control) { return isFile(control) && !state_.Records.InStep(control.ID); };
    if (worked && std::ranges::any_of(controls, isNew)) return true;

    for (const Control& control : controls) {
      if (isFile(control) || !waits(control)) continue;
      if (isLate(control))
        late.push_back(control.ID);
      else
        rest.push_back(control);
    }
    prefetch(filler_, state_, rest);
    worked = TRY(handleAll(rest, controls)) || worked;
    // The page may be asking its site which question follows.
    if (worked && run_.Activity) (void)ComesTrue(run_, AnswerRead, [&] { return !run_.Activity->Awaits(begun); });
    if (!worked && !late.empty() && !awaitOptions(late)) blank_.insert(late.begin(), late.end());
    return worked || !late.empty();
  }

  Result<bool> handleAll(const std::vector<Control>& waiting, const std::vector<Control>& controls) {
    std::set<std::string> seen;
    for (const Control& control : controls) seen.insert(control.ID);
    bool worked = false;
    for (const Control& control : waiting) {
      TRY(run_.Life.check());
      worked = handle(control, seen) || worked;
    }
    TRY(run_.Life.check());
    return worked;
  }

  // Whether the page may already have a file for this place: many forms have more places than he has documents.
  bool wasGiven(const Control& file) {
    const FieldResult* const field = filler_.FieldOf(file.ID);
    return !field || field->Source != "skipped" || !field->Err.empty();
  }
  // A site that reads the résumé enters what it has found, even over typed answers. So this waits for that.
  Result<std::vector<Control>> afterFiles(size_t requests) const {
    if (filler_.Spec.AfterFiles) filler_.Spec.AfterFiles(run_);
    if (run_.Activity) (void)ComesTrue(run_, ResumeRead, [&] { return !run_.Activity->Awaits(requests); });
    if (auto controls = settle(filler_, LaterSettle)) return std::move(*controls);
    return filler_.Discover();
  }

  // Whether a list may still get its options. Some get them only after another question was answered.
  bool isLate(const Control& control) const {
    return control.Kind == "select" && control.Options.empty() && !blank_.contains(control.ID);
  }
  // Waits while the page is loading, until one of these lists gets its options or is drawn again.
  bool awaitOptions(const std::vector<std::string>& lists) const {
    static const std::string script = browser::PageScript(
        "ids => ids.map(byId).some(list => !list || [...list.options].some(one => !one.disabled && !isPrompt(one)))");
    return comesOfSearch(run_, [&] { return run_.Tab.Call<bool>(run_.Life, script, lists).value_or(false); });
  }

  bool unfold() const {
    static const std::string script = browser::PageScript(scripts::unfold);
    return filler_.Spec.ByLooks &&
           run_.Tab.Call<bool>(run_.Life, script, filler_.Spec.Root, state_.Records.Elements()).value_or(false);
  }

  // Fills in a control, perhaps again. False when there was nothing to do.
  bool handle(Control control, const std::set<std::string>& seen) {
    auto place = state_.Records.InStep(control.ID);
    if (!place && (place = recordOfRedrawn(filler_, state_, control, seen)) && !needsAgain(control, *place))
      return false;
    Kept kept{.Control = {}, .Asked = {}, .Shown = control.Kind == "file" ? besideFile(filler_, control.ID) : ""};
    FieldResult field = answer(control, place ? filler_.Fields[*place] : FieldResult{.Source = "skipped"}, kept);

    const bool skipped = field.Source == "skipped";
    if (skipped && run_.Life.ended()) {  // the run has ended, so this isn't a failure of the field
      field.ForgetError();
      field.NeedsReview = field.Required;
    }
    // The page must not tick a box for him that he leaves open. On sites with an adapter of their own it may stay for a
    // while, because they only keep a draft.
    const bool box = !filler_.Spec.Widgets && (control.Kind == "checkbox" || control.Kind == "radio");
    if (run_.Permit && skipped && box) filler_.Expect(withPicks(control, {}), field, "");
    kept.Control = control.ID;
    kept.Asked = askedBy(control);
    if (!skipped && !kept.BySite && control.Kind != "file") kept.Shown = shownNow(filler_, state_, control);
    if (!place) {
      place = filler_.Fields.size();
      filler_.Fields.emplace_back();
    }
    if (isToldAhead(filler_, state_, control, field)) state_.ToldAhead.insert(*place);
    filler_.Fields[*place] = std::move(field);
    state_.Records.Assign(control, *place, std::move(kept));
    if (!skipped) (void)Pause(run_, run_.Pace.FieldMin, run_.Pace.FieldMax);
    return true;
  }

  // Whether a control that was drawn again needs the answer of its record once more.
  bool needsAgain(const Control& control, size_t place) {
    Kept kept = state_.Records.At(place);
    kept.Control = control.ID;
    state_.Records.Assign(control, place, std::move(kept));
    return filler_.Fields[place].Source == "skipped" ? comparison_.MayRepeat(control, place)
                                                     : comparison_.IsLost(control, place);
  }

  // `control` becomes the one that was really filled in.
  FieldResult answer(Control& control, const FieldResult& earlier, Kept& kept) {
    FieldResult field = state_.describe(filler_, control);
    if (filler_.Spec.KeepFilled && state_.Answers.Keeps(field.Intent, field.Label, control)) {
      field = Filler::Filled(std::move(field), text::trim(control.Value), "site");
      if (!filler_.AskedLate(control, field)) return field;
    }
    run_.Progress("filling", field.Label);
    const bool had = earlier.Source != "skipped";
    if (!had) state_.Answers.Begin(field);
    field = fill(control, std::move(field), kept);
    if (had) {
      field.NeedsReview = field.NeedsReview || earlier.NeedsReview;
      // The page contains an answer that nobody has reviewed.
      if (field.Source == "skipped" && field.Err.empty())
        field = Filler::Skipped(std::move(field), NotKept(filler_.Read(control)));
      return field;
    }
    takeBack(control, field);
    keepPreset(filler_, control, field);
    state_.Answers.Finish(field);
    return field;
  }

  // Fills in a control, and repeats that with the new one if the page draws it again meanwhile.
  FieldResult fill(Control& control, FieldResult field, Kept& kept) {
    state_.Typed = {};
    field = fillControl(filler_, state_, control, std::move(field), kept);
    if (auto other = field.Source == "skipped" ? turnedOut(control, field) : std::nullopt) {
      FieldResult again = state_.describe(filler_, *other);
      again.FieldType = field.FieldType;  // a submit recognises it by this
      again = fillControl(filler_, state_, *other, std::move(again), kept);
      if (again.Source != "skipped" && other->Type == "time")
        again.Value = filler_.Read(*other);  // in the notation of its list
      if (again.Source != "skipped" || other->Kind != "combobox") {
        if (const auto element = filler_.Element(control.ID); element && other->Kind == "combobox")
          knowAsList(run_, *element);
        field = std::move(again);
        control = *std::move(other);
      }
    }
    const auto touched = [&] {
      state_.Touched.push_back(control.ID);
      (void)letReload(filler_, state_);
    };
    touched();
    const auto isGone = [&] {
      return field.Source == "skipped" && !field.Err.empty() && !filler_.Element(control.ID) && !run_.Life.ended();
    };
    for (int tries = 0; tries < 4 && isGone(); ++tries) {
      auto now = successor(filler_, state_, control);
      if (!now) break;
      control = std::move(*now);
      field = fillControl(filler_, state_, control, state_.describe(filler_, control), kept);
      touched();
    }
    return field;
  }

  // The real kind of a control, if that shows only when it is used: a list that opens days is a calendar, and a text
  // field that doesn't keep the typed text may be a list.
  std::optional<Control> turnedOut(const Control& control, const FieldResult& field) const {
    Control other = control;
    other.Value.clear();
    const auto element = filler_.Element(control.ID);
    if (!element) return std::nullopt;
    if (control.Kind == "combobox" && element->Matches(run_.Life, "[data-ql-days]").value_or(false)) {
      other.Kind = "text", other.Type = "calendar";
      return other;
    }
    // Many lists of full hours also accept other times that are typed.
    const auto isTime = [](const std::string& option) { return answers::ReadTime(option).has_value(); };
    if (control.Kind == "combobox" && (isTime(field.ErrAbout) || isTime(filler_.Want(field, control).Text)) &&
        field.Options.size() > 1 && std::ranges::all_of(field.Options, isTime) &&
        element->Matches(run_.Life, "input:read-write").value_or(false)) {
      other.Kind = "text", other.Type = "time";
      return other;
    }
    const bool loses = field.ErrKind == adapters::FieldKind("not_kept") && text::isBlank(field.ErrAbout);
    if (!filler_.Spec.ByLooks || control.Kind != "text" || control.Type != "text" || !loses) return std::nullopt;
    other.Kind = "combobox";
    return other;
  }

  // Removes what the page has entered in his name: texts, and numbers that aren't required.
  void takeBack(Control& control, const FieldResult& field) const {
    const auto isSpare = [&] {
      return !field.Required && isExtra(control, field) && countsUntold(filler_, control) && !control.IsScale();
    };
    if (field.Source != "skipped" || !control.Options.empty() || control.Kind == "file" ||
        !(answers::ShowsAgreement(control) || isSpare()))
      return;
    const auto element = filler_.Element(control.ID);
    if (!element) return;
    filler_.ClearText(*element);
    if (!answers::ShowsAgreement(control)) control.Value = filler_.Read(control);
  }

  Filler& filler_;
  FillerState& state_;
  Run& run_ = filler_.Run;
  Comparison comparison_{filler_, state_};
  std::set<std::string> blank_;  // lists that were waited for and never got options
};

}  // namespace

Result<void> Filler::FillStep() {
  const std::string page = TRY(Run.Tab.Address(Run.Life));
  if (Run.Guard) Run.Guard->FillsIn(Url::parse(page).value_or(Url()));
  if (Run.WhoseForm)
    for (const std::string& address : TRY(FormAddresses(Run, Spec.Root)))
      if (auto note = TRY(Run.WhoseForm(address))) Fields.push_back(*std::move(note));
  Spec.ByLooks = Spec.ByLooks || isStrangers(Run);
  Map = {};
  keepEntries(*this, *state_);
  leaveStep(*state_);
  state_->Records.BeginStep(Fields.size());
  state_->Others.clear();
  takeOver(*this, *state_);
  return Step(*this, *state_).Fill(SettleFor, true);
}

Result<void> Filler::LookAgain() { return Step(*this, *state_).Fill(LaterSettle, false); }

}  // namespace quillon::forms
