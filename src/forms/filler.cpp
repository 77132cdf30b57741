#include "forms/filler.h"

#include "adapters/outcomes.h"
#include "answers/intents.h"
#include "answers/statements.h"
#include "answers/wording.h"
#include "base/text.h"
#include "forms/breakage.h"
#include "forms/filler_internal.h"
#include "forms/form_maps.h"

namespace quillon::forms {
namespace {

constexpr int MostPasses = 20;  // an answer can bring the next question
constexpr int ListWaits = 2;    // some lists are filled only when another question was answered
constexpr Duration LaterSettle = 2s, ResumeRead = 10s, AnswerRead = 5s, Reload = 30s;
constexpr Duration AsksNothing = 500ms;  // what a page draws by itself comes sooner once it has nothing under way

answers::FormAnswers answersFor(const Run& run) {
  return run.Permit ? answers::FormAnswers(run.Applicant, (*run.Permit)->Reviewed)
                    : answers::FormAnswers(run.Applicant);
}

// What stands beside a field while one types tells how far one is.
bool isTicked(const Control& control) {
  return control.Kind == "radio" || control.Kind == "checkbox" || control.Kind == "buttons";
}
std::string askedBy(const Control& control) {
  return answers::Normalize(isTicked(control) ? control.Label + " " + control.Help : control.Label);
}
// Whether a control that has its answer asks for something else now. Pages also put the answer itself there, or count
// its letters, and take away what they had against it.
bool asksOther(const Control& control, std::string_view asked) {
  if (control.Kind == "file") return false;
  const std::string known = fmt::format(" {} {} ", asked, answers::Normalize(control.Value)), now = askedBy(control);
  return std::ranges::any_of(text::fields(now), [&](std::string_view word) {
    return (isTicked(control) || !text::integer(word)) && !text::contains(known, fmt::format(" {} ", word));
  });
}

// ---- one step -----------------------------------------------------------------------------------------------------

struct Step {
  Filler& filler;
  FillerState& state;
  Run& run = filler.Run;
  std::set<std::string> again = {};        // controls whose answer the page doesn't show
  std::set<size_t> setTwice = {};          // records whose answer was given once more
  std::map<std::string, int> waited = {};  // for the options of a list

  // Until the form stands still. Its controls as they are then; nothing when it never did, or has none.
  std::optional<std::vector<Control>> settle(Duration limit) const {
    static const std::string script = browser::PageScript(scripts::formPulse);
    const Time end = run.Clock->now() + limit;
    std::optional<std::vector<Control>> controls;
    std::string read;  // how it was when they were read
    Stillness still(run), blank(run, limit, AsksNothing);
    while (run.Clock->now() < end) {
      const std::string now = run.Tab.Call<std::string>(run.Life, script, filler.Spec.Root).value_or("");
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

  // "Employer" is asked once for each.
  bool sameEntry(const std::string& one, const std::string& other) const {
    const auto of = [&](const std::string& id) {
      const auto found = state.History.Of.find(id);
      return found == state.History.Of.end() ? std::nullopt : std::optional(found->second);
    };
    return of(one) == of(other);
  }

  // The record of a field that the page has drawn anew since.
  std::optional<size_t> redrawn(const Control& control, const std::set<std::string>& seen) const {
    const std::string label = state.describe(filler, control).Label;
    if (label.empty()) return std::nullopt;
    for (size_t place = state.Records.StepStart(); place < filler.Fields.size(); ++place) {
      const std::string& made = state.Records.At(place).Control;
      if (made.empty() || seen.contains(made) || !sameEntry(made, control.ID)) continue;
      const FieldResult& field = filler.Fields[place];
      if (field.Label == label && field.FieldType == answers::FieldTypeOf(control.Kind)) return place;
    }
    return std::nullopt;
  }

  // What the page has chosen beforehand goes to the employer, so it stands in the record. Where an answer is needed the
  // page's own is none.
  void keepPreset(const Control& control, FieldResult& field) const {
    const bool holdsHint = control.Kind == "combobox" || control.Kind == "file";  // "Please choose"
    const bool needed = field.Required || control.Required;  // it may have been gone, and asks again
    if (field.Source != "skipped" || needed || holdsHint || text::isBlank(control.Value) ||
        answers::ShowsAgreement(control))
      return;
    field = presetByPage(filler, Filler::Filled(std::move(field), text::trim(control.Value), "site"));
  }

  // Lists whose options tell what they want, whatever their label says: the country's code of the phone number, and the
  // currency of the salary.
  std::optional<FieldResult> fillByOptions(const Control& control, const FieldResult& field) const {
    const profile::Profile& profile = filler.Known().Profile();
    const std::string home = answers::HomeCountry(profile);
    int pick = dialOption(profile.Basics.Phone, home, control.Options);
    if (pick < 0) pick = currencyOption(profile.Preferences.SalaryCurrency, control.Options);
    if (pick < 0) return std::nullopt;
    return filler.FillAs(control, field, {pick}, "profile");
  }

  // What the page says for him in a text he says himself, or nobody.
  void takeBack(const Control& control, const FieldResult& field) const {
    if (field.Source != "skipped" || !control.Options.empty() || control.Kind == "file" ||
        !answers::ShowsAgreement(control))
      return;
    if (const auto element = filler.Element(control.ID)) filler.ClearText(*element);
  }

  FieldResult fillNow(const Control& control, FieldResult field, Kept& kept) const {
    if (auto late = filler.AskedLate(control, field)) return *std::move(late);
    if (filler.Spec.Widgets)
      if (auto done = filler.Spec.Widgets->Fill(filler, control, field)) {
        kept.BySite = true;
        return std::move(*done);
      }
    // A list without a choice gets them by such a reload.
    if (control.Kind == "select" && control.Options.empty() && state.WaitsForSite)
      if (const answers::Value known = filler.Want(field, control))
        return planned(std::move(field), known.Text, known.Source);
    if (control.Kind == "select" && filler.Spec.ByLooks)
      if (auto done = fillByOptions(control, field)) return std::move(*done);
    if (control.Kind == "file") return fillFile(filler, state, control, std::move(field), kept);
    if (filler.Spec.ByLooks && takesEntries(control)) {
      kept.BySite = true;
      return fillEntries(filler, control, std::move(field));
    }
    if (control.Kind == "text" || control.Kind == "textarea") return fillText(filler, state, control, std::move(field));
    if (control.Kind == "combobox") return fillCombo(filler, state, control, std::move(field));
    FieldResult done = filler.FillChoice(control, field);
    if (control.Kind == "select" && filler.Spec.ByLooks && done.ErrKind == adapters::FieldKind("not_kept"))
      if (auto drawn = fillDrawnList(control, field)) return *std::move(drawn);
    return done;
  }

  // A select that doesn't keep its answer is led by the list that the page draws in its place, as a person does it.
  std::optional<FieldResult> fillDrawnList(Control control, const FieldResult& field) const {
    static const std::string script = browser::PageScript(R"js(id => {
      const select = byId(id), list = select && !seen(select) ? standIn(select) : null;
      return list ? idOf(deepAll(list, '[role=combobox]')[0] || list) : '';
    })js");
    control.ID = run.Tab.Call<std::string>(run.Life, script, control.ID).value_or("");
    if (control.ID.empty()) return std::nullopt;
    control.Kind = control.Type = "combobox";
    control.Options.clear();
    return fillCombo(filler, state, control, field);
  }

  // Some pages draw their form anew for as long as nobody is in it.
  void stayInForm() const {
    static const std::string script = browser::PageScript(scripts::stayInForm);
    (void)run.Tab.Call(run.Life, script, filler.Spec.Root);
  }

  // The one that stands there now, when the page has drawn a control anew while it was being filled in.
  std::optional<Control> successor(const Control& gone) const {
    stayInForm();
    const auto now = filler.Discover();
    if (!now) return std::nullopt;
    const auto same = std::ranges::find_if(*now, [&](const Control& other) {
      return other.ID != gone.ID && other.Label == gone.Label && other.Kind == gone.Kind &&
             !state.Records.InStep(other.ID) && sameEntry(gone.ID, other.ID);
    });
    return same == now->end() ? std::nullopt : std::optional(*same);
  }

  // Old pages send their form as soon as a list was changed, and come back with the questions that follow from it. A
  // submit lets them, with the very form that the page has sent, and for as long as nobody could answer him by it, or
  // the form itself names what was changed: else the site may keep it as an application.
  void letReload(const Control& control) const {
    if (!run.Guard || !filler.Spec.ByLooks) return;
    const int held = FormsHeldBack(run);
    if (held <= std::exchange(state.HeldBack, held)) return;
    state.WaitsForSite = !run.Permit;
    if (!run.Permit) return;
    static const std::string harmless = browser::PageScript(R"js(function () {
      const form = this.form || nearest(this, 'form');
      const written = form ? deepAll(form, 'input, textarea').filter(field => field.files ? field.files.length :
        !/^(hidden|checkbox|radio|submit|button|reset|image)$/.test(field.type) && field.value.trim()) : [];
      const named = form && this.name && deepAll(form, 'input[type=hidden]').some(field => field.value === this.name);
      return !!form && window.__qlHeldForm === form && !written.some(field => field.files || (!named && field.value.includes('@')));
    })js");
    const auto element = filler.Element(control.ID);
    if (!element || !element->Call<bool>(run.Life, harmless).value_or(false)) return;
    const std::string action = element->FormAction(run.Life).value_or("");
    if (action.empty()) return;
    const std::string_view address = std::string_view(action).substr(0, action.find_first_of("?#"));
    const auto steps = run.Guard->AddSteps({"^POST " + patternQuoted(address) + "([?#]|$)"});
    const auto form = run.Guard->AllowForm(run.Life, *element);
    if (!form || !*form) return;
    (void)(*form)->Call(run.Life, "function () { HTMLFormElement.prototype.submit.call(this) }");
    (void)ComesTrue(run, Reload, [&] { return !filler.Element(control.ID); });
  }

  // Fills in a control, or does it again in place of the record that it had. False when there was nothing to do.
  bool handle(Control control, const std::set<std::string>& seen) {
    auto place = state.Records.InStep(control.ID);
    if (!place)
      if ((place = redrawn(control, seen))) {
        Kept kept = state.Records.At(*place);
        kept.Control = control.ID;
        state.Records.Assign(control, *place, std::move(kept));
        if (filler.Fields[*place].Source != "skipped" && !isLost(control, *place)) return false;
        if (filler.Fields[*place].Source == "skipped" && !setTwice.insert(*place).second) return false;
      }
    const FieldResult earlier = place ? filler.Fields[*place] : FieldResult{.Source = "skipped"};
    const bool had = earlier.Source != "skipped";

    Kept kept{.Control = {}, .Shown = control.Kind == "file" ? besideFile(filler, control.ID) : ""};
    FieldResult field = state.describe(filler, control);
    const bool keeps = filler.Spec.KeepFilled && state.Answers.Keeps(field.Intent, field.Label, control);
    if (keeps) field = Filler::Filled(std::move(field), text::trim(control.Value), "site");
    if (!keeps || filler.AskedLate(control, field)) {
      run.Progress("filling", field.Label);
      if (!had) state.Answers.Begin(field);
      state.Typed = {};
      field = fillNow(control, std::move(field), kept);
      letReload(control);
      const auto isGone = [&] {
        return field.Source == "skipped" && !field.Err.empty() && !filler.Element(control.ID) && !run.Life.ended();
      };
      for (int tries = 0; tries < 4 && isGone(); ++tries) {
        auto now = successor(control);
        if (!now) break;
        control = std::move(*now);
        field = fillNow(control, state.describe(filler, control), kept);
      }
      if (had) {
        field.NeedsReview = field.NeedsReview || earlier.NeedsReview;
        // The page holds something that nobody has reviewed.
        if (field.Source == "skipped" && field.Err.empty())
          field = Filler::Skipped(std::move(field), NotKept(filler.Read(control)));
      } else {
        takeBack(control, field);
        keepPreset(control, field);
        state.Answers.Finish(field);
      }
    }

    const bool skipped = field.Source == "skipped";
    // What he leaves open the page mustn't tick for him while it is sent. Sites with widgets of their own keep a draft,
    // in which it may stand for a while.
    const bool box = !filler.Spec.Widgets && (control.Kind == "checkbox" || control.Kind == "radio");
    if (run.Permit && skipped && box) filler.Expect(withPicks(control, {}), field, "");
    kept.Control = control.ID;
    kept.Asked = askedBy(control);
    if (!skipped && !kept.BySite && control.Kind != "file") kept.Shown = shownNow(control);
    if (!place) {
      place = filler.Fields.size();
      filler.Fields.emplace_back();
    }
    filler.Fields[*place] = std::move(field);
    state.Records.Assign(control, *place, std::move(kept));
    if (!skipped) (void)Pause(run, run.Pace.FieldMin, run.Pace.FieldMax);
    return true;
  }

  // ---- whether the page holds what was reviewed ----

  std::string shownNow(const Control& control) const {
    if (control.Kind == "text" || control.Kind == "textarea")
      return state.Typed.first == control.ID ? state.Typed.second : filler.Read(control);
    return control.Kind == "combobox" ? answers::Normalize(filler.Read(control)) : "";
  }

  // What a control shows in place of the answer that stands in its record; nothing while it shows that one, however it
  // writes it.
  std::optional<std::string> shownInstead(const Control& control, size_t place) const {
    const FieldResult& field = filler.Fields[place];
    const Kept& kept = state.Records.At(place);
    const bool text = control.Kind == "text" || control.Kind == "textarea";
    // What he hasn't agreed to the page doesn't agree to for him, however often it chooses it.
    if (field.Source == "skipped" && answers::ShowsAgreement(control)) return control.Value;
    // The page was told nothing of these.
    if (field.Source == "skipped" || field.ErrKind == adapters::FieldKind("typed_when_sent") ||
        field.ErrKind == adapters::FieldKind("asked_late"))
      return std::nullopt;
    if (kept.BySite) return std::nullopt;
    if (text::isBlank(field.Value) && (text || control.Kind == "combobox")) return std::nullopt;
    if (control.Kind == "file") {
      // Many sites take the file away and say so in their own words: only where all is as before has it gone.
      if (!field.Err.empty() || !text::isBlank(control.Value)) return std::nullopt;
      const std::string beside = besideFile(filler, control.ID);
      const bool gone = beside == kept.Shown && !text::contains(beside, field.Value);
      return gone ? std::optional<std::string>("") : std::nullopt;
    }
    if (control.Kind == "combobox") {
      const std::string shown = filler.Read(control);
      return showsChoice(answers::Normalize(shown), field.Value, kept.Shown) ? std::nullopt : std::optional(shown);
    }
    if (text) {
      const std::string& shown = control.Value;
      const bool phone = field.Intent == answers::IntentPhone;
      const bool same = !text::isBlank(shown) && (shown == kept.Shown || sameContent(shown, field.Value) ||
                                                  (!kept.Shown.empty() && sameContent(shown, kept.Shown)) ||
                                                  (phone && answers::SameNumber(field.Intent, field.Value, shown)));
      return same ? std::nullopt : std::optional(shown);
    }
    return showsOptions(control, field.Value) ? std::nullopt : std::optional(control.Value);
  }

  // A page can drop what it had taken, for instance when it draws a part of itself again, or put something else in its
  // place that it has read in the résumé. The first time the field is to be filled again; after that the record says
  // so, and nothing is sent.
  bool isLost(const Control& control, size_t place) {
    const auto shown = shownInstead(control, place);
    if (!shown) return false;
    if (setTwice.insert(place).second) return true;
    filler.Fields[place] = Filler::Skipped(std::move(filler.Fields[place]), NotKept(*shown));
    return false;
  }
  // False when the page has drawn a list anew since it was looked at: then only another look tells what it shows now,
  // unless this is the last one.
  bool compare(std::vector<Control>& controls, bool last) {
    static const std::string there = browser::PageScript("ids => ids.every(id => byId(id) !== null)");
    again.clear();
    std::vector<std::string_view> lists;
    for (const Control& control : controls)
      if (control.Kind == "combobox" && state.Records.InStep(control.ID)) lists.push_back(control.ID);
    if (!last && !lists.empty() && !run.Tab.Call<bool>(run.Life, there, lists).value_or(false)) return false;
    for (Control& control : controls) {
      const auto place = state.Records.InStep(control.ID);
      if (!place) continue;
      FieldResult& field = filler.Fields[*place];
      if (field.Source != "skipped" && asksOther(control, state.Records.At(*place).Asked)) {
        state.Records.Release(control);
        control.Required = true;  // what was said to the other question would be sent
        continue;
      }
      // What nobody answered it may have filled in itself.
      if (field.Err.empty() && !state.Records.At(*place).BySite) keepPreset(control, field);
      if (isLost(control, *place)) again.insert(control.ID);
    }
    return true;
  }

  // A site that reads the résumé fills in what it has found, over whatever was typed meanwhile.
  Result<std::vector<Control>> afterFiles(size_t requests) const {
    if (filler.Spec.AfterFiles) filler.Spec.AfterFiles(run);
    if (run.Activity) (void)ComesTrue(run, ResumeRead, [&] { return !run.Activity->Awaits(requests); });
    if (auto controls = settle(LaterSettle)) return std::move(*controls);
    return filler.Discover();
  }

  // Whether a list gets its choices by an answer that a dry run keeps to itself.
  bool waitsForAnswer(const Control& control) const {
    return !run.Permit && control.Kind == "select" &&
           std::ranges::any_of(
               filler.Fields.begin() + ptrdiff_t(state.Records.StepStart()), filler.Fields.end(),
               [](const FieldResult& field) { return field.ErrKind == adapters::FieldKind("typed_when_sent"); });
  }

  // What the form asks in a way of its own stands in the records too, for as long as it asks.
  void nameOthers() const {
    static const std::string script = lookScript(scripts::otherQuestions, {scripts::questions});
    if (!filler.Spec.ByLooks) return;
    std::vector<std::string_view> known, recorded;
    for (const auto& [id, names] : state.Names) {
      known.push_back(id);
      if (state.Records.InStep(id)) recorded.push_back(id);
    }
    const auto found = run.Tab.Call<std::vector<Control>>(run.Life, script, filler.Spec.Root, known, recorded);
    if (!found) return;
    std::vector<FieldResult> asked;
    for (const Control& control : *found) {
      FieldResult field = state.describe(filler, control);
      if (const answers::Value known = waitsForAnswer(control) ? filler.Want(field, control) : answers::Value()) {
        asked.push_back(planned(std::move(field), known.Text, known.Source));
        continue;
      }
      if (control.Required)
        field.Fail(OnlyYours(i18n::T("only you can answer this on the page", "só você pode responder isto na página")));
      keepPreset(control, field = Filler::Skipped(std::move(field)));
      asked.push_back(std::move(field));
    }
    // By what they ask: the page may have drawn them anew.
    for (const auto& [label, place] : state.Others)
      if (FieldResult& field = filler.Fields[place];
          std::ranges::find(asked, label, &FieldResult::Label) == asked.end()) {
        field.Required = field.NeedsReview = false;
        field.ForgetError();
      }
    for (FieldResult& field : asked) {
      if (const auto known = state.Others.find(field.Label); known != state.Others.end()) {
        filler.Fields[known->second] = std::move(field);
        continue;
      }
      const bool told = std::any_of(filler.Fields.begin() + ptrdiff_t(state.Records.StepStart()), filler.Fields.end(),
                                    [&](const FieldResult& one) { return one.Label == field.Label; });
      if (told) continue;
      state.Others[field.Label] = filler.Fields.size();
      filler.Fields.push_back(std::move(field));
    }
  }

  bool unfold() const {
    static const std::string script = browser::PageScript(scripts::unfold);
    return filler.Spec.ByLooks && run.Tab.Call<bool>(run.Life, script, filler.Spec.Root).value_or(false);
  }
  // Whether the page still has an element and shows it, though something may lie over it.
  bool isDrawn(const std::string& id) const {
    static const std::string script =
        browser::PageScript("id => { const it = byId(id); return !!it && rendered(it); }");
    return run.Tab.Call<bool>(run.Life, script, id).value_or(false);
  }
  // What the page doesn't ask any more is no open question: an end for a job that goes on.
  void forgetGone(const std::vector<Control>& controls) const {
    if (!filler.Spec.ByLooks) return;
    for (size_t place = state.Records.StepStart(); place < filler.Fields.size(); ++place) {
      const std::string& made = state.Records.At(place).Control;
      FieldResult& field = filler.Fields[place];
      if (made.empty() || !text::isBlank(field.Value) || field.ErrKind == adapters::FieldKind("asked_late") ||
          std::ranges::find(controls, made, &Control::ID) != controls.end() || isDrawn(made))
        continue;
      field.Required = field.NeedsReview = false;
      field.ForgetError();
    }
  }

  // Whether a list may still get its options.
  bool isLate(const Control& control) {
    return control.Kind == "select" && control.Options.empty() && waited[control.ID]++ < ListWaits;
  }

  Result<void> fill(Duration patience, bool fresh) {
    TRY(fillAll(patience, fresh));
    nameOthers();
    return {};
  }

  // Fills in what isn't yet, and what the page has lost, until nothing is left.
  Result<void> fillAll(Duration patience, bool fresh) {
    for (int pass = 0;; ++pass) {
      auto still = settle(pass == 0 ? patience : LaterSettle);
      auto controls = still ? std::move(*still) : TRY(filler.Discover());
      if (fresh && pass == 0) mapUnclear(controls);
      const bool stands = compare(controls, pass >= MostPasses);
      if (pass >= MostPasses) {
        state.Seen = std::move(controls);
        return {};
      }
      if (!stands) {
        stayInForm();
        continue;
      }

      const auto waits = [&](const Control& control) {
        return again.contains(control.ID) || !state.Records.InStep(control.ID);
      };
      const auto ids = [&] {
        std::set<std::string> seen;
        for (const Control& control : controls) seen.insert(control.ID);
        return seen;
      };
      bool worked = false;
      const size_t begun = run.Activity ? run.Activity->Begun() : 0;
      std::vector<Control> files;
      for (const Control& control : controls)
        if (control.Kind == "file" && waits(control)) files.push_back(control);
      std::set<std::string> seen = ids();
      for (const Control& control : files) {
        TRY(run.Life.check());
        worked = handle(control, seen) || worked;
      }
      if (worked) {
        controls = TRY(afterFiles(begun));
        seen = ids();
      }

      std::vector<Control> rest;
      for (const Control& control : controls) {
        if (control.Kind == "file" || !waits(control)) continue;
        if (isLate(control))
          worked = true;
        else
          rest.push_back(control);
      }
      prefetch(filler, state, rest);
      for (const Control& control : rest) {
        TRY(run.Life.check());
        worked = handle(control, seen) || worked;
      }
      TRY(run.Life.check());
      if (worked) {
        // What the page asks its site about an answer may bring the next question.
        if (run.Activity) (void)ComesTrue(run, AnswerRead, [&] { return !run.Activity->Awaits(begun); });
        continue;
      }
      if (state.Files.empty()) {
        if (nextEntry(filler, state)) {
          pass = 0;
          continue;
        }
        if (pass < MostPasses && unfold()) continue;
        forgetGone(controls);
        state.Seen = std::move(controls);
        return {};
      }
      awaitFiles(filler, state);
    }
  }
};

}  // namespace

// ---- the filler ---------------------------------------------------------------------------------------------------

FillerState::FillerState(const forms::Run& run)
    : Answers(answersFor(run)), Service{.Answerer = run.Permit ? nullptr : run.Offers.Answerer} {}

void Records::Assign(const Control& control, size_t place, Kept kept) {
  places_[control.ID] = place;
  for (const Option& option : control.Options)
    if (!option.ID.empty()) places_[option.ID] = place;
  kept_[place] = std::move(kept);
}

void Records::Release(const Control& control) {
  places_.erase(control.ID);
  for (const Option& option : control.Options) places_.erase(option.ID);
}

std::optional<size_t> Records::PlaceOf(std::string_view element) const {
  const auto found = places_.find(element);
  return found == places_.end() ? std::nullopt : std::optional(found->second);
}

std::optional<size_t> Records::InStep(std::string_view element) const {
  const auto place = PlaceOf(element);
  return place && *place >= start_ ? place : std::nullopt;
}

const Kept& Records::At(size_t place) const {
  static const Kept none;
  const auto found = kept_.find(place);
  return found == kept_.end() ? none : found->second;
}

FieldResult FillerState::describe(const Filler& filler, const Control& control) const {
  // Nothing of the candidate's own belongs there, whatever the field is called.
  if (Neighbours.Others.contains(answers::CleanLabel(control.Label))) {
    FieldResult field = Answers.Describe({.ID = control.ID,
                                          .Kind = control.Kind,
                                          .Type = control.Kind,
                                          .Label = control.Label,
                                          .Required = control.Required,
                                          .Options = control.Options});
    field.Intent.clear();
    field.Key = answers::OwnKey(field.Label);
    return field;
  }
  const auto mapped = filler.Map.Intents.find(control.ID);
  FieldResult field = Answers.Describe(control, mapped == filler.Map.Intents.end() ? "" : mapped->second);
  // Beside "Sobrenome", "Nome" asks for the first name.
  const std::string label = answers::Normalize(field.Label);
  if (Neighbours.LastNameApart && field.Intent == answers::IntentFullName && (label == "nome" || label == "name"))
    field.Intent = answers::IntentFirstName;
  if (Neighbours.PhoneParts.contains(control.ID)) field.Intent = answers::IntentPhone;
  if (control.ID == Neighbours.ResumePlace) field.Intent = answers::IntentResume;
  // What he corrects about a former job, or one's place, isn't said of the present one or of his home. The company's
  // phone isn't his.
  if (control.About && control.About->Job) {
    const auto asked = Answers.Known().AskedOfHistory(control);
    if (asked && (control.About->Place > 0 || asked->IsPlace || (asked->Part.empty() && isAboutContact(field)))) {
      field.Intent.clear();
      field.Key = answers::OwnKey(field.Label);
    }
  }
  return field;
}

Filler::Filler(forms::Run& run, FormSpec spec)
    : Run(run), Spec(std::move(spec)), state_(std::make_unique<FillerState>(run)) {}
Filler::~Filler() = default;

Result<void> Filler::FillStep() {
  const std::string page = TRY(Run.Tab.Address(Run.Life));
  if (Run.Guard) Run.Guard->FillsIn(Url::parse(page).value_or(Url()));
  if (Run.WhoseForm)
    for (const std::string& address : TRY(FormAddresses(Run, Spec.Root)))
      if (auto note = TRY(Run.WhoseForm(address))) Fields.push_back(*std::move(note));
  Spec.ByLooks = Spec.ByLooks || isStrangers(Run);
  Map = {};
  keepEntries(*this, *state_);
  state_->Records.BeginStep(Fields.size());
  state_->Others.clear();
  return Step{*this, *state_}.fill(SettleFor, true);
}

Result<void> Filler::LookAgain() { return Step{*this, *state_}.fill(LaterSettle, false); }

std::vector<FieldResult> Filler::Unfilled() const {
  std::vector<FieldResult> unfilled;
  std::ranges::copy_if(Fields, std::back_inserter(unfilled),
                       [](const FieldResult& field) { return field.Required && text::isBlank(field.Value); });
  return unfilled;
}

const std::vector<Control>& Filler::Seen() const { return state_->Seen; }

FieldResult* Filler::FieldOf(std::string_view elementId) {
  const auto place = state_->Records.PlaceOf(elementId);
  return place ? &Fields.at(*place) : nullptr;
}

bool Filler::WritesOtherwise() {
  const auto refused = std::ranges::find_if(Fields, [](const FieldResult& field) {
    return field.Intent == answers::IntentPhone && field.ErrKind == adapters::FieldKind("refused");
  });
  if (refused == Fields.end() || std::exchange(state_->DigitsAlone, true)) return false;
  state_->PhoneRefused = refused->Err;
  refused->ForgetError();
  refused->Value.clear();
  refused->Source = "skipped";
  refused->NeedsReview = false;
  return true;
}

bool Filler::ResumeRejected() {
  static const std::string script = browser::PageScript(scripts::resumeRejected);
  const auto rejected = Run.Tab.Call<bool>(Run.Life, script, Spec.Root);
  if (!rejected || !*rejected) return false;
  for (FieldResult& field : Fields)
    if (field.Intent == answers::IntentResume)
      field = Skipped(std::move(field), NoUpload("site rejected resume attachment"));
  return true;
}

FieldResult Filler::Filled(FieldResult field, std::string_view value, std::string_view source) {
  field.Value = value;
  field.Source = source;
  return field;
}

FieldResult Filler::Skipped(FieldResult field, const std::optional<Error>& error) {
  field.Value.clear();
  field.Source = "skipped";
  if (error) field.Fail(*error);
  field.NeedsReview = field.NeedsReview || field.Required || !field.Err.empty();
  return field;
}

}  // namespace quillon::forms
