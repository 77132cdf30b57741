// Finds the answer for a list that the page draws itself: a known answer among its options, or what the user or the
// service chooses.
#include "answers/intents.h"
#include "answers/names_and_places.h"
#include "answers/options.h"
#include "answers/resolver.h"
#include "answers/scopes.h"
#include "answers/wording.h"
#include "forms/combobox_internal.h"
#include "forms/phones_internal.h"
#include "forms/places_internal.h"
#include "forms/texts_internal.h"
#include "judge/countries.h"
#include "profile/phones.h"

namespace quillon::forms {

int Combobox::knownNow(const FieldResult& field, answers::Value& known) const {
  if (options.empty()) return -1;
  Control offered = offering();
  answers::Value value;
  std::optional<std::vector<int>> picks;
  const auto wants = [&](bool several) {
    offered.Multiple = several;
    value = filler.Want(field, offered);
    picks = value ? answers::PickOptions(intent, value.Text, offered) : std::nullopt;
  };
  // If the question asks for several answers, all are chosen, even if the list doesn't say that it takes several.
  const bool asks = control.Multiple || asksForSeveral();
  wants(asks);
  if (!control.Multiple && asks && (!picks || picks->size() < 2)) wants(false);
  // The same if no single option is the answer: "Language skills" are all his languages.
  if (!asks && !picks) {
    wants(true);
    if (picks && picks->size() < 2) picks.reset();
  }
  // the value that was asked for last is the one that counts
  known = picks ? std::move(value) : filler.Want(field, control);
  return picks && !picks->empty() ? picks->front() : -1;
}

int Combobox::fitting(std::string_view value) const {
  if (value.empty()) return -1;
  const std::vector<std::string> labels = answers::Labels(options);
  if (isPlace(intent)) return choosePlace(filler.Known(), value, labels);
  const int pick = answers::Choose(intent, value, labels, control.Label);
  return pick < 0 && intent == answers::IntentPersonalData ? homeAmong(filler.Known(), value, labels) : pick;
}

// Some lists never say that they take several options, and only show it when a second one is chosen. That is tried if
// the question asks for several, or if no single option is the answer.
std::vector<int> Combobox::several(std::string_view value) const {
  Control offered = offering();
  offered.Multiple = true;
  std::vector<int> picks = answers::PickOptions(intent, value, offered).value_or(std::vector<int>());
  if (picks.size() < 2) picks = answers::ChooseMany(value, answers::Labels(options));
  const bool tries = picks.size() > 1 && !isPlace(intent) && (fitting(value) < 0 || asksForSeveral());
  return control.Multiple || tries ? picks : std::vector<int>();
}

Control Combobox::offering() const {
  Control offered = control;
  offered.Options = options;
  return offered;
}

std::vector<std::string> Combobox::unlisted(const FieldResult& field, const answers::Value& known) const {
  constexpr size_t longest = 4;  // words; anything longer is a sentence
  const bool own = known && known.Source != "profile" && known.Source != "default" && !isPlace(intent);
  if (!own || !(control.Multiple || asksForSeveral() || asksForKey(control))) return {};
  std::vector<std::string> entries = entriesOf(field, known.Text);
  if (std::ranges::any_of(entries, [](const std::string& one) { return text::fields(one).size() > longest; }))
    return {};
  const std::vector<std::string> labels = answers::Labels(options);
  std::erase_if(entries, [&](const std::string& one) { return !answers::ChooseMany(one, labels).empty(); });
  return entries;
}

void Combobox::expect(const FieldResult& field, const std::vector<int>& picks,
                      const std::vector<std::string>& added) const {
  Control picked = withPicks(offering(), picks);
  for (const std::string& entry : added) picked.Options.push_back({.Label = entry, .Checked = true});
  const std::string& first = picks.empty() ? added.empty() ? "" : added.front() : options[picks.front()].Label;
  filler.Expect(picked, field, first);
}

namespace {

constexpr int MostLevels = 4;

// Chooses several options one after the other, because the list may close each time. `added`: answers that the list
// doesn't contain and may accept as new entries.
FieldResult pickSeveral(Combobox& box, FieldResult field, const std::vector<int>& picks, const std::string& source,
                        const std::vector<std::string>& added = {}) {
  box.expect(field, picks, added);
  std::vector<std::string> labels, missing;
  for (const int pick : picks) {
    labels.push_back(box.options[pick].Label);
    if (!box.has(box.options[pick])) missing.push_back(labels.back());
  }
  for (const std::string& label : missing) {
    if (box.filler.WaitOptions(box.control.ID, "", 0s).empty()) (void)box.filler.OpenCombo(box.element, box.control);
    box.reach(label);
    if (auto chosen = box.choose(box.lastOf(label)); !chosen) return Filler::Skipped(std::move(field), chosen.error());
  }
  const bool ticked = !labels.empty() && box.ticks(labels);
  std::vector<std::string> taken = labels;
  for (const std::string& entry : added)
    if (box.add(entry)) taken.push_back(entry);
  box.clearAndClose();
  if (taken.empty()) return Filler::Skipped(std::move(field), answers::NoOption(added.front()));
  if (ticked) return Filler::Filled(std::move(field), text::join(taken, ", "), source);
  const std::string shown = answers::Normalize(box.filler.Read(box.control));
  for (const std::string& label : labels)
    if (!answers::HasPhrase(shown, answers::Normalize(label))) {
      if (box.control.Multiple) return Filler::Skipped(std::move(field), NotChosen(label));
      field.Required = field.NeedsReview = true;  // the list takes only one option, so he must say which
      return Filler::Skipped(std::move(field));
    }
  return Filler::Filled(std::move(field), text::join(taken, ", "), source);
}

// The position of the visible option that is the answer, or that leads to it; or -1.
int pickShown(const Combobox& box, std::string_view known) {
  const int pick = box.fitting(known);
  const auto way = text::cut(known, Below);
  return pick < 0 && way.found ? box.fitting(way.before) : pick;
}

// The same, but also searches for options that aren't visible yet.
int pickKnown(Combobox& box, std::string_view known) {
  const int shown = pickShown(box, known);
  if (shown >= 0 || known.empty() || !box.above.empty()) return shown;
  if (const int pick = box.search(known); pick >= 0) return pick;
  // The list may contain his country in the language of the form, or in that of the interface.
  const answers::Resolver& resolver = box.filler.Known();
  const profile::Profile& profile = resolver.Profile();
  if (box.intent != answers::IntentCountry || judge::CountryOf(known) != answers::HomeCountry(profile)) return -1;
  Control typed = box.control;
  typed.Kind = "text";
  const std::string here = resolver.Want(box.intent, typed.Label, typed).Text;
  const int pick = here.empty() || here == known ? -1 : box.search(here);
  return pick >= 0 ? pick : box.search(answers::CountryPartOf(profile.Basics.Location));
}

// The rest of an answer such as "Job board / LinkedIn" after `label` was chosen. An option may contain such a stroke
// itself: "Job board / online search".
std::string_view restAfter(std::string_view way, std::string_view label) {
  if (text::equalFold(way, label)) return "";
  if (const std::string above = fmt::format("{}{}", label, Below); text::equalFold(way.substr(0, above.size()), above))
    return way.substr(above.size());
  return text::cut(way, Below).after;
}

// Chooses an option, and then one of those that it opens: "Job board" opens the names of the boards. Returns everything
// that was chosen, from the first list to the last, if he has named all of it.
Result<std::string> chooseDown(Combobox& box, FieldResult& field, std::string label, std::string_view known) {
  std::string_view rest = restAfter(known, label);
  bool isWay = !rest.empty();
  std::vector<std::string> taken{label};
  auto chosen = box.choose(label);
  for (int level = 1; level <= MostLevels && !chosen && chosen.error().is(ErrBranch); ++level) {
    box.options = box.opened();
    int pick = box.options.size() == 1 ? 0 : box.fitting(rest.empty() ? known : rest);
    if (pick < 0 && !rest.empty()) pick = box.fitting(text::cut(rest, Below).before);
    // for his home town, the first list contained the state, and this one contains the towns
    if (pick < 0 && rest.empty()) {
      answers::Value further;
      pick = box.knownNow(field, further);
      isWay = isWay || pick >= 0;
    }
    if (pick < 0) {
      Control ways = box.offering();
      for (Option& option : ways.Options)
        option.Label = fmt::format("{}{}{}", text::join(taken, Below), Below, option.Label);
      const std::string said = box.filler.Want(field, ways).Text;  // he may have answered exactly this list before
      const auto picked = std::ranges::find(ways.Options, said, &Option::Label);
      if (picked == ways.Options.end()) {
        box.clearAndClose();
        field.NeedsReview = true;
        field.Options = answers::OptionLabels(ways.Options);
        return fail(answers::NoOption(known));
      }
      pick = int(picked - ways.Options.begin());
      isWay = true;
    }
    taken.push_back(box.options[size_t(pick)].Label);
    rest = restAfter(rest, taken.back());
    box.expect(field, {pick});
    chosen = box.choose(taken.back());
  }
  TRY(chosen);
  if (!isWay) return taken.back();
  if (!rest.empty()) return fail(answers::NoOption(known));  // the chosen option is only a part of his answer
  return text::join(taken, Below);
}

// Chooses an option that was found behind one of the first list.
Result<std::string> chooseBehind(Combobox& box, FieldResult& field, const std::string& label) {
  box.openAnew();
  box.reach(label);
  const std::string last = box.lastOf(label);
  TRY(chooseDown(box, field, last, last));
  return label;
}

// The options that the service chooses from the open list. Several only if the list takes several.
std::vector<int> askedOf(Combobox& box, FieldResult& field, const Control& control) {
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

// Enters one answer into a list.
class ListAnswer {
 public:
  ListAnswer(Filler& filler, FillerState& state, const Control& control, FieldResult given, browser::Element element)
      : filler(filler),
        state(state),
        control(control),
        field(std::move(given)),
        box{filler, control, std::move(element), field.Intent},
        known(filler.Want(field, control)),
        source(known.Source) {}

  FieldResult fill() {
    if (keepsToItself(filler, field, known.Text)) return planned(std::move(field), known.Text, known.Source);
    if (box.opensDays()) return Filler::Skipped(std::move(field));
    if (known && box.options.empty() && !box.searchField() && optionsCome(filler)) return plan(known.Text);
    const int seen = readOptions();
    source = known.Source;
    if (auto several = chooseSeveral()) return *std::move(several);
    int pick = dialCode();
    if (pick < 0) pick = seen >= 0 ? seen : pickKnown(box, known.Text);
    if (box.taken) {
      filler.Expect(control, field, known.Text);
      return filled(known.Text);
    }
    if (pick >= 0) return choose(pick);
    if (const std::string code = codeShown(); !code.empty()) {
      box.clearAndClose();
      return Filler::Filled(std::move(field), "+" + code, "profile");
    }
    const bool wanted = isWanted(filler, state, box.offering(), field);
    const std::vector<int> picks = ask(wanted);
    if (picks.size() > 1) return pickSeveral(box, std::move(field), picks, source);
    return picks.empty() ? leaveOpen(wanted) : choose(picks[0]);
  }

 private:
  FieldResult filled(std::string_view text) { return Filler::Filled(std::move(field), text, source); }
  FieldResult plan(std::string_view text) {
    box.clearAndClose();
    return planned(std::move(field), text, source);
  }

  // Looks for a known answer now that the options are visible. Returns its position, or -1.
  int readOptions() {
    int seen = box.knownNow(field, known);
    if (seen < 0 && (known || field.Required) && pickShown(box, known.Text) < 0 && box.lookBehind())
      seen = box.knownNow(field, known);
    if (box.options.size() <= answers::MostOptionsShown && !box.endless)
      field.Options = answers::OptionLabels(box.options);
    if (seen < 0 && box.agrees(box.fitting(known.Text))) known = {};
    if (field.Statement.empty() && box.statement().Whole) {
      const FieldResult told = filler.Known().Describe(box.offering());
      field.Intent = told.Intent, field.Key = told.Key, field.Company = told.Company, field.Statement = told.Statement;
    }
    return seen;
  }

  // Chooses all answers that he has named, if the list takes several.
  std::optional<FieldResult> chooseSeveral() {
    if (!known || !(box.above.empty() || box.control.Multiple)) return std::nullopt;
    const auto several = box.several(known.Text);
    const auto added = box.above.empty() ? box.unlisted(field, known) : std::vector<std::string>();
    if (several.empty() && (added.empty() || (!box.options.empty() && added.size() < 2))) return std::nullopt;
    return pickSeveral(box, std::move(field), several, source, added);
  }

  // Recognises a list of dialling codes by its options, and returns the position of his.
  int dialCode() {
    const profile::Profile& profile = filler.Known().Profile();
    const std::string home = answers::HomeCountry(profile);
    const int pick = filler.Spec.ByLooks ? dialOption(profile.Basics.Phone, home, box.options, isOfPhone()) : -1;
    if (pick < 0) return -1;
    source = "profile";
    state.Neighbours.DialApart = true;  // the number is then typed without its code
    return pick;
  }
  // The code that the list shows already: some show his country from the start, others follow the typed number.
  std::string codeShown() const {
    if (!isOfPhone() || !box.options.empty()) return "";
    const std::string code = profile::ReadPhone(filler.Known().Profile().Basics.Phone).Code;
    return box.showsCode(code) ? code : "";
  }
  bool isOfPhone() const { return field.Intent == answers::IntentPhone; }

  // Asks the service. If the list doesn't show all of its options, the service's answer is searched for.
  std::vector<int> ask(bool wanted) {
    const bool asks = filler.MayAsk(field);
    const std::vector<Option> found = box.searched ? box.options : std::vector<Option>();
    const bool searches = (asks || known || wanted) && box.showsOnlySome();
    if (searches) offer(found);
    if (!asks) return {};
    source = "llm";
    if (searches) {
      const std::string answer = filler.Ask(field, {}, control);
      const int pick = answer.empty() ? -1 : box.search(answer);
      if (pick >= 0) return {pick};
      if (!answer.empty()) field.Fail(answers::NoOption(answer));
      return {};
    }
    if (box.searched) {
      box.clear();
      box.options = filler.WaitOptions(control.ID, "", AfterClearing);
    }
    return askedOf(box, field, control);
  }
  // Several options may mean what he said, so only these are shown to him.
  void offer(std::vector<Option> found) {
    const std::string said = answers::Normalize(known.Text);
    std::erase_if(found, [&](const Option& one) { return !answers::HasPhrase(answers::Normalize(one.Label), said); });
    field.Options = answers::OptionLabels(found);
  }

  FieldResult leaveOpen(bool wanted) {
    box.clearAndClose();
    field.Required = field.Required || (wanted && box.control.Multiple);
    field.NeedsReview = field.NeedsReview || answers::Unmatched(known.Text, control, field);
    // He may know under which name the answer is in the list. Without options he only learns that such sites have their
    // own list of towns.
    const bool tells = isPlace(field.Intent) || (field.NeedsReview && !box.options.empty());
    if (known && tells && field.Err.empty()) field.Fail(answers::NoOption(known.Text));
    return Filler::Skipped(std::move(field));
  }

  FieldResult choose(int pick) {
    std::string label = box.options[pick].Label;
    if (keepsToItself(filler, field, label)) return plan(label);
    box.expect(field, {pick});
    // An option that is chosen already isn't chosen again, because pages often redraw everything that depends on it.
    // Text in the search field may not be a choice.
    const bool shows = box.has(box.options[pick]) || (control.Value == label && !box.searchField());
    if (!shows) {
      auto chosen = box.above.empty() ? chooseDown(box, field, label, known.Text) : chooseBehind(box, field, label);
      if (!chosen) return Filler::Skipped(std::move(field), chosen.error());
      label = std::move(*chosen);
    }
    if (shows || box.control.Multiple) filler.CloseCombo(box.element, control);
    return filled(label);
  }

  Filler& filler;
  FillerState& state;
  const Control& control;
  FieldResult field;
  Combobox box;
  answers::Value known;
  std::string source;  // where the chosen answer comes from
};

}  // namespace

FieldResult fillCombo(Filler& filler, FillerState& state, const Control& control, FieldResult field) {
  auto element = filler.Element(control.ID);
  if (!element) return Filler::Skipped(std::move(field), element.error());
  return ListAnswer(filler, state, control, std::move(field), std::move(*element)).fill();
}

}  // namespace quillon::forms
