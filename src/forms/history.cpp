// His jobs and schools, each once, in whatever way a form takes them: in blocks side by side, or one by one, each saved
// before the next.
#include <span>

#include "answers/wording.h"
#include "base/pattern.h"
#include "base/text.h"
#include "forms/filler_internal.h"
#include "forms/form_maps.h"

namespace quillon::forms {
namespace {

using answers::HistoryEntry;

struct EntryButton {
  std::string ID, Kind, Text;  // Kind: the words that name it; Text: what stands there already
  bool Wanted = false;         // the form asks for one at least
  static void fields(auto& self, auto&& field) {
    field("id", self.ID);
    field("kind", self.Kind);
    field("text", self.Text);
    field("wanted", self.Wanted);
  }
};
// A box with buttons that save and give up what stands in it.
struct OpenEntry {
  std::string Save, Cancel;
  std::vector<std::string> Fields;
  std::string Kind;    // what the button says that it saves
  bool Apart = false;  // the form asks for something outside, too
  static void fields(auto& self, auto&& field) {
    field("save", self.Save);
    field("cancel", self.Cancel);
    field("fields", self.Fields);
    field("kind", self.Kind);
    field("apart", self.Apart);
  }
  bool IsOne() const { return Kind.empty() ? Apart : answers::NamesHistory(Kind).has_value(); }
};
struct EntryButtons {
  std::vector<OpenEntry> Open;
  std::vector<EntryButton> Saved, More;
  static void fields(auto& self, auto&& field) {
    field("open", self.Open);
    field("saved", self.Saved);
    field("more", self.More);
  }
};

// How surely a text names each of his jobs or schools, the latest first. A page that has read his résumé may have put
// the company where the title belongs.
std::vector<int> namedIn(std::string_view text, bool jobs, const profile::Profile& profile) {
  const std::string normal = answers::Normalize(text);
  const auto names = [&](std::string_view part) {
    const std::string wanted = answers::Normalize(part);
    return !wanted.empty() && answers::HasPhrase(normal, wanted);
  };
  std::vector<int> found;
  if (jobs) {
    const auto all = answers::JobsLatestFirst(profile);
    for (const profile::Experience* const job : all) {
      const bool once = std::ranges::count(all, job->Company, &profile::Experience::Company) == 1;
      found.push_back(!names(job->Company) ? 0 : names(job->Title) ? 2 : once ? 1 : 0);
    }
  } else {
    const auto& all = profile.Education;
    for (const profile::Education& school : all) {
      const bool once = std::ranges::count(all, school.School, &profile::Education::School) == 1;
      found.push_back(!names(school.School) ? 0 : names(school.Degree) || names(school.Field) ? 2 : once ? 1 : 0);
    }
  }
  return found;
}

// All that the page has.
std::set<HistoryEntry> historyThere(const History& history) {
  std::set<HistoryEntry> all = history.Saved;
  all.insert(history.Kept.begin(), history.Kept.end());
  return all;
}

// Questions about one of them, side by side.
struct Block {
  HistoryEntry About;
  std::string First;  // when it is asked again, the next one begins
  std::string Text;   // what the page shows in its fields
  std::vector<Control*> Asked, Others;
};

std::vector<Block> blocksOf(const Filler& filler, std::vector<Control>& controls) {
  std::vector<Block> blocks;
  bool open = false;
  std::set<std::string_view> named;  // of the last block
  std::vector<Control*> between;
  for (Control& control : controls) {
    const auto asked = filler.Known().AskedOfHistory(control);
    if (!asked) {
      open = false;
      continue;
    }
    if (asked->Part.empty()) {
      if (open && blocks.back().About.Job == asked->Job) between.push_back(&control);
      continue;
    }
    static const Pattern numbers(R"(\d+)");
    const std::string question =
        fmt::format("{} {}", asked->Part, text::trim(numbers.replaceAll(answers::Normalize(control.Label), "")));
    // The rows of a table may each have a name: "Employer: Current job".
    const bool again = open && (blocks.back().First == question ||
                                (named.contains(asked->Part) && blocks.back().Asked[0]->Heading == control.Heading));
    if (!open || blocks.back().About.Job != asked->Job || again) {
      named.clear();
      blocks.push_back({.About = {.Job = asked->Job}, .First = question});
      between.clear();
    }
    open = true;
    if (asked->Identifies) named.insert(asked->Part);
    Block& block = blocks.back();
    block.Others.insert(block.Others.end(), between.begin(), between.end());
    between.clear();
    block.Asked.push_back(&control);
    block.Text += control.Value + "\n";
  }
  return blocks;
}

// Gives the questions between the first and the last that ask for one of his jobs, or schools, this heading, if they
// want its name and its end: then they ask for nothing else.
void nameEntries(const Filler& filler, std::span<Control> controls, bool jobs) {
  const std::string heading = jobs ? "Employment" : "Education";
  std::set<std::string_view> names;
  bool ends = false;
  size_t first = controls.size(), last = 0;
  for (size_t i = 0; i < controls.size(); ++i) {
    Control control = controls[i];
    control.Heading = heading;
    const auto asked = filler.Known().AskedOfHistory(control).value_or(answers::OfHistory());
    if (asked.Part.empty()) continue;
    if (asked.Identifies) names.insert(asked.Part);
    ends = ends || asked.Ends;
    first = std::min(first, i);
    last = i;
  }
  if (ends && names.size() == (jobs ? 2 : 1))
    for (Control& control : controls.subspan(first, last - first + 1)) control.Heading = heading;
}

// Many headings over them say nothing of the kind: "Work history & education", "Your story so far".
void nameEntries(const Filler& filler, std::vector<Control>& controls) {
  const auto isNamed = [](const Control& control) { return answers::NamesHistory(control.Heading).has_value(); };
  for (const bool jobs : {true, false})
    for (auto from = controls.begin(); from != controls.end();) {
      const auto to = std::find_if(from, controls.end(), [&](const auto& one) { return one.Heading != from->Heading; });
      if (!isNamed(*from)) nameEntries(filler, {from, to}, jobs);
      from = to;
    }
}

// The first of them that isn't taken; one more than he has when all are.
size_t firstFree(bool job, const std::set<HistoryEntry>& taken) {
  size_t place = 0;
  while (taken.contains({job, place})) ++place;
  return place;
}

size_t countOf(bool jobs, const profile::Profile& profile) {
  return jobs ? profile.Experience.size() : profile.Education.size();
}

// What can be filled in beside the form, and where that stands which wasn't there before.
struct Beside {
  std::vector<std::string> Fields;
  std::string Root;
  static void fields(auto& self, auto&& field) {
    field("fields", self.Fields);
    field("root", self.Root);
  }
};
Beside besideForm(const Filler& filler, const std::optional<std::vector<std::string>>& known = {}) {
  static const std::string script = browser::PageScript(scripts::entryDialog);
  return filler.Run.Tab.Call<Beside>(filler.Run.Life, script, filler.Spec.Root, known).value_or(Beside());
}

// Clicks a button that saves or begins an entry. Some sites are told of each, which only a submit does.
bool press(Filler& filler, FillerState& state, const std::string& id) {
  constexpr Duration answer = 10s;
  const Run& run = filler.Run;
  static const std::string pulse = browser::PageScript(scripts::formPulse);
  const auto look = [&] { return run.Tab.Call<std::string>(run.Life, pulse, filler.Spec.Root, true).value_or(""); };
  const auto element = filler.Element(id);
  if (!element) return false;
  const auto heldBack = [&] { return size_t(FormsHeldBack(run)) + (run.Guard ? run.Guard->Blocked().size() : 0); };
  const size_t held = heldBack(), begun = run.Activity ? run.Activity->Begun() : 0;
  const std::string before = look();
  guard::Guard::Steps steps;
  std::optional<browser::Element> form;
  if (run.Guard && run.Permit) {
    steps = run.Guard->AddSteps({R"(^\w+ https?://)" + patternQuoted(PageHost(run)) + "[:/]"});
    form = run.Guard->AllowForm(run.Life, *element).value_or(std::nullopt);
  } else if (run.Guard) {
    (void)run.Guard->LetStep(run.Life, *element);
  }
  // A link without an address would load the page anew where no script takes it.
  static const std::string stays = browser::PageScript(R"js(function () {
    if (this.matches('a[href=""], a[href="#"]')) this.addEventListener('click', event => event.preventDefault(), {once: true});
  })js");
  (void)element->Call(run.Life, stays);
  if (!Click(run.Life, *element) || !AwaitReaction(run, 300ms)) return false;
  if (run.Activity) (void)ComesTrue(run, answer, [&] { return !run.Activity->Awaits(begun); });
  if (form) run.Guard->RevokeForm(run.Life, *form);
  if (look() != before) return true;
  state.History.HeldBack = !run.Permit && heldBack() > held;
  return false;
}

// Begins an entry, or opens one. The dialog that asks for it is filled in then.
bool open(Filler& filler, FillerState& state, const std::string& button) {
  const std::vector<std::string> before = besideForm(filler).Fields;
  if (!press(filler, state, button)) return false;
  if (Beside now = besideForm(filler, before); !now.Root.empty())
    state.History.Form = std::exchange(filler.Spec.Root, std::move(now.Root));
  return true;
}

// What is asked there is asked of this one, and of nothing else.
void tellBlock(const Filler& filler, History& history, const Block& block) {
  const auto asked = [&](const Control* control) {
    return filler.Known().AskedOfHistory(*control).value_or(answers::OfHistory());
  };
  // The place of a job stands beside its company or title; alone it asks where he lives.
  const bool whole = std::ranges::any_of(block.Asked, [&](const Control* one) { return asked(one).Identifies; }) ||
                     std::ranges::count_if(block.Asked, [&](const Control* one) { return !asked(one).IsPlace; }) > 1;
  std::vector<Control*> all = block.Asked;
  all.insert(all.end(), block.Others.begin(), block.Others.end());
  for (Control* const control : all) {
    history.Of[control->ID] = block.About;
    if (whole) control->About = block.About;
    if (whole && isSpare(block.About, filler.Known().Profile())) control->Required = false;
  }
  const auto saysThatItGoesOn = [&](const Control* control) { return asked(control).Told.Text == "Yes"; };
  const auto goesOn = whole ? std::ranges::find_if(all, saysThatItGoesOn) : all.end();
  if (goesOn == all.end()) return;
  // Without "I currently work here" the form asks when he left.
  (*goesOn)->Required = true;
  for (Control* const control : all)
    if (control != *goesOn && asked(control).Ends) control->Required = false;
}

}  // namespace

bool isSpare(const HistoryEntry& about, const profile::Profile& profile) {
  return about.Place > 0 && about.Place >= countOf(about.Job, profile);
}

void tellEntries(const Filler& filler, FillerState& state, std::vector<Control>& controls) {
  History& history = state.History;
  const profile::Profile& profile = filler.Known().Profile();
  // A dialog may not say again what the button said that opened it.
  if (history.Form && history.Written)
    for (Control& control : controls)
      if (!answers::NamesHistory(control.Heading)) control.Heading = history.Written->Job ? "Employment" : "Education";
  nameEntries(filler, controls);
  std::vector<Block> blocks = blocksOf(filler, controls);
  std::set<HistoryEntry> taken;
  std::vector<Block*> blank;
  for (Block& block : blocks) {
    const std::vector<int> named = namedIn(block.Text, block.About.Job, profile);
    std::optional<size_t> best;
    for (size_t i = 0; i < named.size(); ++i)
      if (named[i] > (best ? named[*best] : 0) && !taken.contains({block.About.Job, i})) best = i;
    if (best)
      taken.insert(block.About = {block.About.Job, *best});
    else
      blank.push_back(&block);
  }
  for (Block* const block : blank) {
    const bool job = block->About.Job;
    const bool begun = history.Written && history.Written->Job == job && !taken.contains(*history.Written);
    std::set<HistoryEntry> told = taken;
    if (!begun) told.merge(historyThere(history));
    taken.insert(block->About = begun ? *history.Written : HistoryEntry{job, firstFree(job, told)});
  }
  for (const Block& block : blocks) tellBlock(filler, history, block);
}

answers::Value anotherEntry(const Filler& filler, const FillerState& state, const Control& control) {
  static const Pattern offers(
      R"((?i)\b(?:add|enter|adicionar|incluir|cadastrar|a[ñn]adir|agregar|hinzuf[üu]gen) (?:another|more|(?:mais )?outr[ao]s?|mais|otr[ao]s?|m[áa]s|weitere[nrs]?) ([^?]+)\?)");
  const auto asked = control.Options.size() == 2 ? offers.find(control.Label) : std::nullopt;
  const auto job = asked ? answers::NamesHistory((*asked)[1]) : std::nullopt;
  if (!job) return {};
  const bool more = firstFree(*job, historyThere(state.History)) < countOf(*job, filler.Known().Profile());
  return {.Text = more ? "Yes" : "No", .Source = "profile"};
}

void keepEntries(const Filler& filler, FillerState& state) {
  std::set<HistoryEntry> there;
  for (const auto& [id, about] : state.History.Of)
    if (!state.History.Saved.contains(about) && !there.contains(about)) {
      if (filler.Element(id))
        there.insert(about);
      else
        state.History.Saved.insert(about);
    }
  static const std::string script = browser::PageScript(scripts::keptEntries);
  const auto kept = filler.Run.Tab.Call<std::vector<std::string>>(filler.Run.Life, script, filler.Spec.Root);
  state.History.Kept.clear();
  for (const std::string& entry : kept.value_or(std::vector<std::string>()))
    for (const bool jobs : {true, false}) {
      const std::vector<int> named = namedIn(entry, jobs, filler.Known().Profile());
      const auto best = std::ranges::max_element(named);
      if (best != named.end() && *best > 0) state.History.Kept.insert({jobs, size_t(best - named.begin())});
    }
}

// Whether the page still asks for what stands in an entry: then it wants what was left blank, too.
static bool isRefused(const Filler& filler, const OpenEntry& entry) {
  static const std::string script = browser::PageScript(R"js(ids => ids.some(id => {
    const field = byId(id);
    return field !== null && field.matches('textarea, [type=text]') && usable(field) && field.value !== '';
  }))js");
  const Run& run = filler.Run;
  return !ComesTrue(run, ChoiceShows,
                    [&] { return !run.Tab.Call<bool>(run.Life, script, entry.Fields).value_or(false); });
}

// The entry that is being written. False when the page doesn't let it go, or he looks at it first.
static bool saveEntry(Filler& filler, FillerState& state, const OpenEntry& entry) {
  History& history = state.History;
  HistoryEntry about{.Place = std::string::npos};
  bool blank = false;
  for (const std::string& id : entry.Fields) {
    if (const auto of = history.Of.find(id); of != history.Of.end()) about = of->second;
    const auto place = state.Records.InStep(id);
    if (!place) continue;
    const FieldResult& field = filler.Fields[*place];
    if (field.ErrKind == adapters::FieldKind("asked_late")) return false;
    blank = blank || (field.Required && text::isBlank(field.Value));
  }
  if (!history.Tried.insert(fmt::format("{} {} {}", entry.Save, about.Job, about.Place)).second) return false;
  // What the form can do without isn't worth a question to him.
  if (blank && about.Place != std::string::npos && (about.Place > 0 || !history.Needed)) {
    history.Enough.insert(about.Job);
    return press(filler, state, entry.Cancel);
  }
  if (!press(filler, state, entry.Save) || (blank && isRefused(filler, entry))) return false;
  if (about.Place != std::string::npos) history.Saved.insert(about);
  history.Written.reset();
  for (const std::string& id : entry.Fields) state.Records.Release({.ID = id});  // the next one may be asked there
  return true;
}

// What the page made of his résumé by itself is looked at once.
static bool openEntry(Filler& filler, FillerState& state, const EntryButton& entry, bool job) {
  const profile::Profile& profile = filler.Known().Profile();
  History& history = state.History;
  const std::vector<int> named = namedIn(entry.Text, job, profile);
  const auto best = std::ranges::max_element(named);
  HistoryEntry about{job, firstFree(job, history.Saved)};
  if (best != named.end() && *best > 0) about.Place = size_t(best - named.begin());
  if (history.Saved.contains(about) || about.Place >= countOf(job, profile)) return false;
  if (!history.Tried.insert(entry.ID).second) return false;
  history.Written = about;
  return open(filler, state, entry.ID);
}

static bool beginEntry(Filler& filler, FillerState& state, const EntryButton& more, bool job) {
  const profile::Profile& profile = filler.Known().Profile();
  History& history = state.History;
  std::set<HistoryEntry> there = history.Saved;
  const std::vector<int> named = namedIn(more.Text, job, profile);
  for (size_t i = 0; i < named.size(); ++i)
    if (named[i] > 0) there.insert({job, i});
  const HistoryEntry next{job, firstFree(job, there)};
  if (next.Place >= countOf(job, profile)) return false;
  // One that was begun and can't be told from what stands there now would be begun for ever.
  if (history.Tried.insert(fmt::format("{} {}", more.ID, next.Place)).second) {
    history.Written = next;
    history.Needed = more.Wanted;
    if (open(filler, state, more.ID)) return true;
  }
  history.Enough.insert(job);
  return false;
}

bool nextEntry(Filler& filler, FillerState& state) {
  static const std::string script = browser::PageScript(scripts::entries);
  const Run& run = filler.Run;
  History& history = state.History;
  const profile::Profile& profile = filler.Known().Profile();
  const size_t most = 4 * (profile.Experience.size() + profile.Education.size() + 1);
  if (!filler.Spec.ByLooks || history.HeldBack || run.Life.ended() || history.Tried.size() > most) return false;
  const auto look = [&] {
    return run.Tab.Call<EntryButtons>(run.Life, script, filler.Spec.Root, history.Form.has_value(),
                                      judge::WordsOfForms());
  };
  auto page = look();
  if (history.Form) {  // the dialog stands beside the form again
    filler.Spec.Root = *std::exchange(history.Form, std::nullopt);
    if (page && page->Open.empty()) page = look();
  }
  if (!page) return false;
  const auto holdsOne = [&](const OpenEntry& entry) {
    return entry.IsOne() && std::ranges::none_of(entry.Fields, [&](const std::string& id) {
             const auto of = history.Of.find(id);
             return of != history.Of.end() && isSpare(of->second, profile);
           });
  };
  if (const auto open = std::ranges::find_if(page->Open, holdsOne); open != page->Open.end())
    return saveEntry(filler, state, *open);
  for (const EntryButton& entry : page->Saved)
    if (const auto job = answers::NamesHistory(entry.Kind); job && openEntry(filler, state, entry, *job)) return true;
  for (const EntryButton& more : page->More)
    if (const auto job = answers::NamesHistory(more.Kind);
        job && !history.Enough.contains(*job) && beginEntry(filler, state, more, *job))
      return true;
  return false;
}

}  // namespace quillon::forms
