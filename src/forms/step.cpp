// One step of a form, from the first look at it until nothing is left to fill in.
#include "adapters/outcomes.h"
#include "answers/intents.h"
#include "answers/statements.h"
#include "answers/times.h"
#include "base/text.h"
#include "forms/breakage.h"
#include "forms/form_maps.h"
#include "forms/step_internal.h"

namespace quillon::forms {
namespace {

constexpr int MostPasses = 20;  // an answer can bring the next question
constexpr Duration LaterSettle = 2s, ResumeRead = 10s, AnswerRead = 5s;
constexpr Duration AsksNothing = 500ms;  // what a page draws by itself comes sooner once it has nothing under way

// Until the form stands still. Its controls as they are then; nothing when it never did, or has none.
std::optional<std::vector<Control>> settle(Filler& filler, Duration limit) {
  static const std::string script = browser::PageScript(scripts::formPulse);
  const Run& run = filler.Run;
  const Time end = run.Clock->now() + limit;
  std::optional<std::vector<Control>> controls;
  std::string read;  // how it was when they were read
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

  // Fills in what isn't yet, and what the page has lost, until nothing is left.
  Result<void> Fill(Duration patience, bool fresh) {
    state_.HeldBack = FormsHeldBack(run_);  // by a click that was to lead on, and no answer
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
        if (fresh && nextEntry(filler_, state_, controls)) {  // what is only looked at again isn't saved either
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
  // Whether anything was done, after which the page may ask or show something else.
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
    // A page that comes anew with a file is asked for its places first: what else it asks may be about them.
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
    // What the page asks its site about an answer may bring the next question.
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

  // Whether the page may have got a file there: many forms have places for more than he has.
  bool wasGiven(const Control& file) {
    const FieldResult* const field = filler_.FieldOf(file.ID);
    return !field || field->Source != "skipped" || !field->Err.empty();
  }
  // A site that reads the résumé fills in what it has found, over whatever was typed meanwhile.
  Result<std::vector<Control>> afterFiles(size_t requests) const {
    if (filler_.Spec.AfterFiles) filler_.Spec.AfterFiles(run_);
    if (run_.Activity) (void)ComesTrue(run_, ResumeRead, [&] { return !run_.Activity->Awaits(requests); });
    if (auto controls = settle(filler_, LaterSettle)) return std::move(*controls);
    return filler_.Discover();
  }

  // Whether a list may still get its options. Some get them only when another question was answered.
  bool isLate(const Control& control) const {
    return control.Kind == "select" && control.Options.empty() && !blank_.contains(control.ID);
  }
  // Whether one of them gets its options, or is drawn anew, for as long as the page still fetches something.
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

  // Fills in a control, or does it again in place of the record that it had. False when there was nothing to do.
  bool handle(Control control, const std::set<std::string>& seen) {
    auto place = state_.Records.InStep(control.ID);
    if (!place && (place = recordOfRedrawn(filler_, state_, control, seen)) && !needsAgain(control, *place))
      return false;
    Kept kept{.Control = {}, .Asked = {}, .Shown = control.Kind == "file" ? besideFile(filler_, control.ID) : ""};
    FieldResult field = answer(control, place ? filler_.Fields[*place] : FieldResult{.Source = "skipped"}, kept);

    const bool skipped = field.Source == "skipped";
    if (skipped && run_.Life.ended()) {  // it was cut short, and nothing failed
      field.ForgetError();
      field.NeedsReview = field.Required;
    }
    // What he leaves open the page mustn't tick for him while it is sent. Sites with widgets of their own keep a draft,
    // in which it may stand for a while.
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

  // Whether a control that the page has drawn anew wants the answer of its record once more.
  bool needsAgain(const Control& control, size_t place) {
    Kept kept = state_.Records.At(place);
    kept.Control = control.ID;
    state_.Records.Assign(control, place, std::move(kept));
    return filler_.Fields[place].Source == "skipped" ? comparison_.MayRepeat(control, place)
                                                     : comparison_.IsLost(control, place);
  }

  // The control becomes the one that was really filled in.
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
      // The page holds something that nobody has reviewed.
      if (field.Source == "skipped" && field.Err.empty())
        field = Filler::Skipped(std::move(field), NotKept(filler_.Read(control)));
      return field;
    }
    takeBack(control, field);
    keepPreset(filler_, control, field);
    state_.Answers.Finish(field);
    return field;
  }

  // Follows the control for as long as the page draws it anew.
  FieldResult fill(Control& control, FieldResult field, Kept& kept) {
    state_.Typed = {};
    field = fillControl(filler_, state_, control, std::move(field), kept);
    if (auto other = field.Source == "skipped" ? turnedOut(control, field) : std::nullopt) {
      FieldResult again = state_.describe(filler_, *other);
      again.FieldType = field.FieldType;  // by which a submit knows it again
      again = fillControl(filler_, state_, *other, std::move(again), kept);
      if (again.Source != "skipped" && other->Type == "time")
        again.Value = filler_.Read(*other);  // as its list writes it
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

  // What a control has turned out to be once it was tried: a list that opens days is a calendar, and a text that keeps
  // nothing of what one types may be a list.
  std::optional<Control> turnedOut(const Control& control, const FieldResult& field) const {
    Control other = control;
    other.Value.clear();
    const auto element = filler_.Element(control.ID);
    if (!element) return std::nullopt;
    if (control.Kind == "combobox" && element->Matches(run_.Life, "[data-ql-days]").value_or(false)) {
      other.Kind = "text", other.Type = "calendar";
      return other;
    }
    // Many a list of full hours takes any other time that is written there.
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

  // What the page says for him in a text he says himself, or nobody. So is a number that it needn't have.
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
  std::set<std::string> blank_;  // lists whose options were waited for, and never came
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
