// Lists that the page draws itself: they show their options only when they are opened, or only when one searches.
#include "answers/intents.h"
#include "answers/names_and_places.h"
#include "answers/options.h"
#include "answers/scopes.h"
#include "answers/statements.h"
#include "answers/wording.h"
#include "base/pattern.h"
#include "base/text.h"
#include "forms/filler_internal.h"
#include "judge/countries.h"

namespace quillon::forms {

namespace {

constexpr Duration AfterClearing = 1500ms;
constexpr int MostLevels = 4;
const Error ErrBranch{"the choice opened further ones"};

struct Combobox {
  Filler& filler;
  Control control;
  const browser::Element element;
  const std::string intent;
  std::vector<Option> options = {};
  std::string held = {};  // what it showed before it was opened
  bool taken = false;     // the key that searches has chosen what was typed

  // Whether this choice would agree to something: the list shows only now what it offers.
  bool agrees(int pick) const { return pick >= 0 && statement().SaidBy(size_t(pick)); }
  answers::Statement statement() const {
    Control offered = control;
    offered.Options = options;
    return answers::StatementIn(offered);
  }

  void open() {
    held = shown().Around;
    options = filler.OpenCombo(element, control);
    control.Multiple = control.Multiple || takesSeveral();
    gather();
  }
  // Many lists only tell once they are open whether one may choose several: by their role, or a box before each choice.
  bool takesSeveral() const {
    static const std::string script = browser::PageScript(R"js(id => {
      const choice = byId(id);
      const several = '[aria-multiselectable=true], [role=checkbox], [role=menuitemcheckbox]';
      return !!choice && ([...drawnAround(choice)].some(box => box.matches(several)) || deepAll(choice, '[type=checkbox], [role=checkbox]').length > 0);
    })js");
    return !options.empty() && filler.Run.Tab.Call<bool>(filler.Run.Life, script, options.front().ID).value_or(false);
  }

  // What is known now that the options show: "I live outside the U.S.", or what he said to these very options. The
  // option's position, or -1 when it is none of them.
  int knownNow(const FieldResult& field, answers::Value& known) const {
    if (options.empty()) return -1;
    Control offered = control;
    offered.Options = options;
    answers::Value value = filler.Want(field, offered);
    const auto picks = value ? answers::PickOptions(intent, value.Text, offered) : std::nullopt;
    // The last value that was asked for is the one that counts.
    known = picks ? std::move(value) : filler.Want(field, control);
    return picks && !picks->empty() ? picks->front() : -1;
  }

  int fitting(std::string_view value) const {
    if (value.empty()) return -1;
    const std::vector<std::string> labels = answers::Labels(options);
    if (isPlace(intent)) return choosePlace(filler, value, labels);
    const int pick = answers::Choose(intent, value, labels, control.Label);
    return pick < 0 && intent == answers::IntentPersonalData ? atHome(value, labels) : pick;
  }
  // "14 High Street" in a list of addresses: the only one in his town.
  int atHome(std::string_view street, const std::vector<std::string>& labels) const {
    const std::string town = answers::Normalize(answers::CityOf(filler.Known().Profile().Basics.Location));
    int found = -1;
    for (size_t i = 0; i < labels.size(); ++i) {
      const std::string address = answers::Normalize(labels[i]);
      if (town.empty() || !answers::HasPhrase(address, town) ||
          !answers::HasPhrase(address, answers::Normalize(street)))
        continue;
      if (found >= 0) return -1;
      found = int(i);
    }
    return found;
  }

  // All that he has named, of a list that takes several. Some never say so, but show it when the next one is chosen:
  // that is tried where no single option is the answer.
  std::vector<int> several(std::string_view value) const {
    std::vector<int> picks = answers::ChooseMany(value, answers::Labels(options));
    const bool tries = picks.size() > 1 && !isPlace(intent) && fitting(value) < 0;
    return control.Multiple || tries ? picks : std::vector<int>();
  }

  // Lists that draw only what is in view show the rest while one scrolls.
  void gather() {
    if (options.empty() || options.size() > 300) return;
    Option last = options.back();
    bool moved = false;
    for (int page = 0; page < MostPages && filler.ScrollOptions(last, false); ++page) {
      moved = true;
      (void)filler.Run.Sleep(60ms);
      for (Option& option : filler.WaitOptions(control.ID, "", 0s)) {
        last = option;
        if (std::ranges::find(options, option.Label, &Option::Label) == options.end())
          options.push_back(std::move(option));
      }
    }
    if (moved) (void)filler.ScrollOptions(last, true);
  }
  // The option as the page shows it now; scrolled to when it has to be.
  std::optional<Option> inView(const std::string& label) const {
    for (int page = 0; page < MostPages; ++page) {
      const auto now = filler.WaitOptions(control.ID, "", page ? 0s : 300ms);
      if (const auto found = std::ranges::find(now, label, &Option::Label); found != now.end()) return *found;
      if (now.empty() || !filler.ScrollOptions(now.back(), false)) break;
      (void)filler.Run.Sleep(60ms);
    }
    return std::nullopt;
  }

  // A list behind a button takes no text: it would go into whatever field has the focus.
  std::optional<browser::Element> searchField() const {
    static const std::string script = browser::PageScript(scripts::searchField);
    auto field = filler.Run.Tab.CallElement(filler.Run.Life, script, control.ID);
    return field ? std::move(*field) : std::nullopt;
  }
  // Types what is wanted, and waits for an option that fits. What shows at first may still be the list from before, or
  // only a part of the new one.
  int search(std::string_view value) {
    if (!searchField()) return -1;
    clear();  // of what the page has put there, such as the town of a postal code
    const std::vector<std::string> before = answers::Labels(options);
    if (!filler.Insert(isPlace(intent) ? answers::CityOf(value) : std::string(value), true)) return -1;
    int pick = -1;
    const auto offered = [&] {
      options = filler.WaitOptions(control.ID, "", 0s);
      pick = fitting(value);
      return pick >= 0;
    };
    // Some only search when they are told to: they say so, or offer the same as before.
    static const Pattern enter(
        R"((?i)\b(press|hit|pressione|tecle|pulse|presione|dr[üu]cken|appuyez)\b.*\b(enter|return|intro|eingabe\w*|entr[ée]e)\b)");
    if (comesOfSearch(filler.Run, offered)) return pick;
    const bool waits = !before.empty() && answers::Labels(options) == before;
    if ((waits || enter.matches(control.Help + " " + control.Placeholder)) && pressEnter())
      (void)comesOfSearch(filler.Run, [&] { return offered() || (taken = holds(value)); });
    return pick;
  }

  // Whether it shows this beside a field that is blank again.
  bool holds(std::string_view value) const {
    const Shown now = shown();
    return options.empty() && now.Own.empty() && answers::HasPhrase(now.Around, answers::Normalize(value));
  }
  // The key hands in no form, and chooses nothing that the list has marked by itself.
  bool pressEnter() const {
    static const std::string script = browser::PageScript(R"js(id => {
      const field = byId(id), form = field && nearest(field, 'form');
      const hold = event => { event.preventDefault(); event.stopImmediatePropagation(); };
      form?.addEventListener('submit', hold, true);
      setTimeout(() => form?.removeEventListener('submit', hold, true), 500);
      return !!field && !field.getAttribute('aria-activedescendant');
    })js");
    return filler.Run.Tab.Call<bool>(filler.Run.Life, script, control.ID).value_or(false) &&
           bool(filler.Run.Tab.Press(filler.Run.Life, browser::Enter));
  }

  void clear() const {  // in an empty field the key would take a chosen entry away
    const auto field = searchField();
    if (field && !field->Call<std::string>(filler.Run.Life, "function () { return this.value ?? this.textContent }")
                      .value_or("")
                      .empty())
      filler.ClearText(*field);
  }
  void clearAndClose() const {
    clear();
    filler.CloseCombo(element, control);
  }

  void expect(const FieldResult& field, const std::vector<int>& picks) const {
    Control offering = control;
    offering.Options = options;
    filler.Expect(withPicks(std::move(offering), picks), field, picks.empty() ? "" : options[picks.front()].Label);
  }
  // A button or a field shows the choice itself, and around it stands the question.
  struct Shown {
    std::string Around, Own;
    static void fields(auto& self, auto&& field) {
      field("around", self.Around);
      field("own", self.Own);
    }
  };
  Shown shown() const {
    static const std::string script = browser::PageScript(
        "(id, kind) => ({around: shownIn(byId(id), kind), own: shownIn(byId(id), 'text') || textOf(byId(id))})");
    const Shown now = filler.Run.Tab.Call<Shown>(filler.Run.Life, script, control.ID, control.Kind).value_or(Shown());
    return {answers::Normalize(now.Around), answers::Normalize(now.Own)};
  }
  bool isTaken(const Option& option) const {
    static const std::string script = browser::PageScript(
        "id => ['aria-selected', 'aria-checked'].some(name => byId(id)?.getAttribute(name) === 'true')");
    return filler.Run.Tab.Call<bool>(filler.Run.Life, script, option.ID).value_or(false);
  }
  // Many lists give up a choice that is chosen once more.
  bool has(const Option& option) const {
    return answers::HasPhrase(held, answers::Normalize(option.Label)) && isTaken(option);
  }
  // Whether the list shows nothing any more of what it offered.
  bool opensOthers(const std::vector<Option>& now) const {
    return !control.Multiple && options.size() > 1 && !now.empty() && std::ranges::none_of(now, [&](const Option& one) {
      return std::ranges::find(options, one.Label, &Option::Label) != options.end();
    });
  }
  Result<void> choose(const std::string& label, bool again = true) const {
    const std::string wanted = answers::Normalize(label);
    const Shown before = shown();
    Result<void> clicked;
    (void)ComesTrue(filler.Run, ChoiceShows, [&] {  // a late answer to the search may draw the list anew
      auto option = inView(label);
      // The list of the field before may have closed late, and this one with it. Some open only for who comes to them.
      if (!option) {
        if (filler.WaitOptions(control.ID, "", 0s).empty()) (void)element.Blur(filler.Run.Life);
        if (!filler.OpenCombo(element, control).empty()) option = inView(label);
      }
      clicked = option ? filler.Click(option->Click) : fail("option not found");
      return clicked || !clicked.error().is(ErrDisappeared);
    });
    if (!clicked) {
      clearAndClose();
      return fail("pick option: {}", clicked.error());
    }
    if (!control.Multiple) (void)filler.ConfirmCombo(control);
    const bool kept = ComesTrue(filler.Run, ChoiceShows, [&] {
      const Shown after = shown();
      if (!wanted.empty() && answers::HasPhrase(after.Around, wanted)) return true;
      const auto shortened = [&](const std::string& now, const std::string& then) {
        return !now.empty() && now != then && text::contains(wanted, now);
      };
      return shortened(after.Around, before.Around) || shortened(after.Own, before.Own);
    });
    const std::vector<Option> now = filler.WaitOptions(control.ID, "", 0s);
    if (opensOthers(now)) return fail(ErrBranch);        // what it shows is the way back
    if (kept || !filler.Element(control.ID)) return {};  // drawn anew: the next look at the form tells
    // What was typed to find it may be all that the field keeps of it: "55803" of "55803, Duluth, Minnesota".
    if (const std::string held = shown().Own; now.empty() && !held.empty() && text::contains(wanted, held)) return {};
    const auto option = std::ranges::find(now, label, &Option::Label);
    if (!now.empty() && option == now.end()) return fail(ErrBranch);
    if (!now.empty() && isTaken(*option))
      return {};  // a slow page shows it later, and another click would take it back
    // A late answer to the search may have put another list in its place just then. And what the page has chosen itself
    // meanwhile, such as the state that belongs to a postal code, the click has given up.
    return again ? choose(label, false) : fail(NotChosen(label));
  }

  static constexpr int MostPages = 40;
};

// Several of a list, one after the other: it may close each time.
FieldResult pickSeveral(Combobox& box, FieldResult field, const std::vector<int>& picks, const std::string& source) {
  box.expect(field, picks);
  std::vector<std::string> labels, missing;
  for (const int pick : picks) {
    labels.push_back(box.options[pick].Label);
    if (!box.has(box.options[pick])) missing.push_back(labels.back());
  }
  for (const std::string& label : missing) {
    if (box.filler.WaitOptions(box.control.ID, "", 0s).empty()) (void)box.filler.OpenCombo(box.element, box.control);
    if (auto chosen = box.choose(label); !chosen) return Filler::Skipped(std::move(field), chosen.error());
  }
  box.clearAndClose();
  const std::string shown = answers::Normalize(box.filler.Read(box.control));
  for (const std::string& label : labels)
    if (!answers::HasPhrase(shown, answers::Normalize(label))) {
      if (box.control.Multiple) return Filler::Skipped(std::move(field), NotChosen(label));
      field.NeedsReview = true;  // it takes one alone, and he has to say which
      return Filler::Skipped(std::move(field));
    }
  return Filler::Filled(std::move(field), text::join(labels, ", "), source);
}

// The option that is the answer, also one that shows only when it is searched for; or -1.
int pickKnown(Combobox& box, std::string_view known) {
  if (const int pick = box.fitting(known); pick >= 0 || known.empty()) return pick;
  if (const int pick = box.search(known); pick >= 0) return pick;
  // A list in his own language has his country by the name that he uses.
  const profile::Profile& profile = box.filler.Known().Profile();
  const bool home = box.intent == answers::IntentCountry && judge::CountryOf(known) == answers::HomeCountry(profile);
  return home ? box.search(answers::CountryPartOf(profile.Basics.Location)) : -1;
}

// Chooses an option, and then one of those that it opens: "Job board" opens the boards. What was chosen last.
Result<std::string> chooseDown(Combobox& box, FieldResult& field, std::string label, std::string_view known) {
  auto chosen = box.choose(label);
  for (int level = 0; level < MostLevels && !chosen && chosen.error().is(ErrBranch); ++level) {
    box.options = box.filler.WaitOptions(box.control.ID, "", ChoiceShows);
    const int pick = box.options.size() == 1 ? 0 : box.fitting(known);
    if (pick < 0) {
      box.clearAndClose();
      field.NeedsReview = true;
      field.Options = answers::OptionLabels(box.options);
      return fail(answers::NoOption(known));
    }
    label = box.options[size_t(pick)].Label;
    box.expect(field, {pick});
    chosen = box.choose(label);
  }
  TRY(chosen);
  return label;
}

bool scrollList(const Run& run, const Option& last, bool top, bool asks) {
  static const std::string script = browser::PageScript(scripts::scrollList);
  return run.Tab.Call<bool>(run.Life, script, last.Click, top, asks).value_or(false);
}

}  // namespace

bool Filler::ScrollOptions(const Option& last, bool top) const { return scrollList(Run, last, top, false); }
bool Filler::MayScroll(const Option& last) const { return scrollList(Run, last, false, true); }

// What whoever is asked picks of an open list. Several only where it takes them.
static std::vector<int> askedOf(Combobox& box, FieldResult& field, const Control& control) {
  const std::vector<std::string> labels = answers::Labels(box.options);
  const std::string answer = labels.empty() ? "" : box.filler.Ask(field, labels, control);
  if (answer.empty()) return {};
  if (box.control.Multiple)
    if (auto picks = answers::ChooseMany(answer, labels); picks.size() > 1) return picks;
  const int pick = answers::ChooseOption(answer, labels);
  if (pick >= 0) return {pick};
  field.Fail(answers::NoOption(answer));
  return {};
}

Result<void> chooseInList(Filler& filler, const std::string& id, const std::function<bool(std::string_view)>& fits) {
  const Control control{.ID = id, .Kind = "combobox"};
  Combobox box{filler, control, TRY(filler.Element(id)), ""};
  box.open();
  const auto option = std::ranges::find_if(box.options, fits, &Option::Label);
  if (option != box.options.end()) return box.choose(option->Label);
  box.clearAndClose();
  return fail("option not found");
}

FieldResult fillCombo(Filler& filler, FillerState& state, const Control& control, FieldResult field) {
  auto element = filler.Element(control.ID);
  if (!element) return Filler::Skipped(std::move(field), element.error());
  Combobox box{filler, control, std::move(*element), field.Intent};
  answers::Value known = filler.Want(field, control);
  if (keepsToItself(filler, field, known.Text)) return planned(std::move(field), known.Text, known.Source);
  box.open();
  field.Options = answers::OptionLabels(box.options);
  const int seen = box.knownNow(field, known);
  if (seen < 0 && box.agrees(box.fitting(known.Text))) known = {};
  if (field.Statement.empty() && box.statement().Whole) {
    Control offered = control;
    offered.Options = box.options;
    const FieldResult told = filler.Known().Describe(offered);
    field.Intent = told.Intent, field.Key = told.Key, field.Company = told.Company, field.Statement = told.Statement;
  }
  std::string source = known.Source;
  if (known)
    if (const auto several = box.several(known.Text); !several.empty())
      return pickSeveral(box, std::move(field), several, source);

  // A list of dialling codes tells by its options what it wants.
  const profile::Profile& profile = filler.Known().Profile();
  int pick = filler.Spec.ByLooks ? dialOption(profile.Basics.Phone, answers::HomeCountry(profile), box.options) : -1;
  if (pick >= 0) {
    source = "profile";
    state.Neighbours.DialApart = true;  // the number goes without it
  } else {
    pick = seen >= 0 ? seen : pickKnown(box, known.Text);
  }
  if (box.taken) {
    filler.Expect(control, field, known.Text);
    return Filler::Filled(std::move(field), known.Text, known.Source);
  }
  if (pick < 0 && filler.MayAsk(field)) {
    if (known) {  // it was searched for
      box.clear();
      box.options = filler.WaitOptions(control.ID, "", AfterClearing);
    }
    source = "llm";
    const std::vector<int> picks = askedOf(box, field, control);
    if (picks.size() > 1) return pickSeveral(box, std::move(field), picks, source);
    if (!picks.empty()) pick = picks[0];
  }
  if (pick < 0) {
    box.clearAndClose();
    field.NeedsReview = field.NeedsReview || answers::Unmatched(known.Text, control, field);
    // Sites look towns up in lists of their own. He may know by which name his stands there.
    if (isPlace(field.Intent) && known && field.Err.empty()) field.Fail(answers::NoOption(known.Text));
    return Filler::Skipped(std::move(field));
  }
  std::string label = box.options[pick].Label;
  if (keepsToItself(filler, field, label)) {
    box.clearAndClose();
    return planned(std::move(field), label, source);
  }
  box.expect(field, {pick});
  // What it shows already isn't chosen again: pages draw anew what depends on a choice. Text in a field may be none.
  const bool shows = box.has(box.options[pick]) || (control.Value == label && !box.searchField());
  if (!shows) {
    auto chosen = chooseDown(box, field, label, known.Text);
    if (!chosen) return Filler::Skipped(std::move(field), chosen.error());
    label = std::move(*chosen);
  }
  if (shows || box.control.Multiple) filler.CloseCombo(box.element, control);
  return Filler::Filled(std::move(field), label, source);
}

}  // namespace quillon::forms
