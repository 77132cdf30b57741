// The buttons by which a page takes his jobs and schools one by one.
#include <ranges>

#include "answers/entry_kinds.h"
#include "answers/intent_names.h"
#include "answers/referee_entries.h"
#include "base/text.h"
#include "forms/form_maps.h"
#include "forms/history_internal.h"
#include "forms/step_internal.h"
#include "judge/form_texts.h"

namespace quillon::forms {
namespace {

using answers::Entry;
using answers::EntryKind;

struct EntryButton {
  std::string ID, Kind, Text;       // Kind: the words that name it; Text: what stands there already
  bool Wanted = false;              // the form asks for one at least
  size_t There = 0;                 // how many can be changed or taken away beside it
  bool Takes = false;               // what is written beside it
  bool Saves = false;               // the one being written, before the next begins
  std::vector<std::string> Beside;  // fields of the row with a plain "+"
  static void fields(auto& self, auto&& field) {
    field("takes", self.Takes);
    field("saves", self.Saves);
    field("beside", self.Beside);
    field("id", self.ID);
    field("kind", self.Kind);
    field("text", self.Text);
    field("wanted", self.Wanted);
    field("there", self.There);
  }
};
// A box with buttons that save and give up what stands in it.
struct OpenEntry {
  std::string Save, Cancel;
  std::vector<std::string> Fields, All;  // All: also those that an answer has put away
  std::string Kind;                      // what the button says that it saves
  bool Apart = false;                    // the form asks for something outside, too
  static void fields(auto& self, auto&& field) {
    field("save", self.Save);
    field("cancel", self.Cancel);
    field("fields", self.Fields);
    field("all", self.All);
    field("kind", self.Kind);
    field("apart", self.Apart);
  }
  bool IsOne() const { return Kind.empty() ? Apart : answers::EntriesNamed(Kind).has_value(); }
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

// By what a form is known that comes back with its page: its name or its place there, and the button that brought it.
struct FormSigns {
  std::string Form, Button;
  static void fields(auto& self, auto&& field) {
    field("form", self.Form);
    field("button", self.Button);
  }
};
FormSigns signsOf(const Filler& filler, const browser::Element& button) {
  static const std::string script = browser::PageScript(R"js(function (root) {
    const placeOf = part => {
      if (!part || part === document.body) return part ? 'body' : '';
      const name = ['id', 'name', 'action'].filter(name => part.getAttribute(name))
        .map(name => `${part.localName}[${name}="${CSS.escape(part.getAttribute(name))}"]`)
        .find(name => deepAll(document, name).length === 1);
      const alike = [...(part.parentElement?.children || [])].filter(other => other.localName === part.localName);
      const outer = name ? '' : placeOf(part.parentElement);
      return name || (outer && `${outer} > ${part.localName}:nth-of-type(${alike.indexOf(part) + 1})`);
    };
    const [, mark, value] = /^\[([\w-]+)="(.*)"\]$/.exec(root) || [];
    if (mark && !first(root)) document.body.setAttribute(mark, value); // an answer has brought the page anew before
    return {form: placeOf(first(root)), button: wordsOn(this)};
  })js");
  return button.Call<FormSigns>(filler.Run.Life, script, filler.Spec.Root).value_or(FormSigns());
}
// Whether the page has come anew with the same form, which is marked as it was.
bool cameAnew(const Filler& filler, const FormSigns& signs) {
  static const std::string script = browser::PageScript(R"js((root, signs) => {
    const form = signs.form && !first(root) ? first(signs.form) : null;
    const [, mark, value] = /^\[([\w-]+)="(.*)"\]$/.exec(root) || [];
    const again = form && mark && deepAll(form, 'button, [role=button], a, input').some(button => wordsOn(button) === signs.button);
    if (again) form.setAttribute(mark, value);
    return !!again;
  })js");
  return filler.Run.Tab.Call<bool>(filler.Run.Life, script, filler.Spec.Root, signs).value_or(false);
}

enum class Pressed { Nothing, Changed, CameAnew };  // the last: the whole page, with the same form

// Clicks a button that saves or begins an entry. Some sites are told of each, which only a submit does.
Pressed press(Filler& filler, FillerState& state, const std::string& id) {
  constexpr Duration answer = 10s, closes = 3s;
  const Run& run = filler.Run;
  static const std::string pulse = browser::PageScript(scripts::formPulse);
  const auto look = [&] { return run.Tab.Call<std::string>(run.Life, pulse, filler.Spec.Root, true).value_or(""); };
  const auto element = filler.Element(id);
  if (!element) return Pressed::Nothing;
  const auto heldBack = [&] { return size_t(FormsHeldBack(run)) + (run.Guard ? run.Guard->Blocked().size() : 0); };
  const size_t held = heldBack(), begun = run.Activity ? run.Activity->Begun() : 0;
  const std::string before = look();
  const FormSigns signs = signsOf(filler, *element);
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
  if (!Click(run.Life, *element) || !AwaitReaction(run, 300ms)) return Pressed::Nothing;
  if (run.Activity) (void)ComesTrue(run, answer, [&] { return !run.Activity->Awaits(begun); });
  if (form) run.Guard->RevokeForm(run.Life, *form);
  (void)ComesTrue(run, ChoiceShows, [&] { return look() != before; });
  (void)run.Tab.WaitLoad(run.Life.withTimeout(answer));
  if (cameAnew(filler, signs)) return Pressed::CameAnew;
  // A dialog empties its fields once it has closed, and the next entry may be written into the same ones.
  const Time end = run.Clock->now() + closes;
  for (Stillness still(run); !still.Shows(look()) && run.Clock->now() < end && still.Next();) continue;
  if (look() != before) return Pressed::Changed;
  state.History.HeldBack = !run.Permit && heldBack() > held;
  return Pressed::Nothing;
}

// Begins an entry, or opens one. The dialog that asks for it is filled in then.
bool open(Filler& filler, FillerState& state, const std::string& button) {
  const std::vector<std::string> before = besideForm(filler).Fields;
  const Pressed pressed = press(filler, state, button);
  if (pressed != Pressed::Changed) return pressed == Pressed::CameAnew;
  if (Beside now = besideForm(filler, before); !now.Root.empty())
    state.History.Form = std::exchange(filler.Spec.Root, std::move(now.Root));
  return true;
}

// Whether the page still asks for what stands in an entry: then it wants what was left blank, too.
bool isRefused(const Filler& filler, const OpenEntry& entry) {
  static const std::string script = browser::PageScript(R"js(ids => ids.some(id => {
    const field = byId(id);
    return field !== null && field.matches('textarea, [type=text]') && usable(field) && field.value !== '';
  }))js");
  const Run& run = filler.Run;
  return !ComesTrue(run, ChoiceShows,
                    [&] { return !run.Tab.Call<bool>(run.Life, script, entry.Fields).value_or(false); });
}

// What stands in a box with an entry that is being written.
struct WrittenEntry {
  std::optional<Entry> About;
  bool Blank = false;  // something required
  bool Unseen = false;
};
WrittenEntry writtenIn(const Filler& filler, const FillerState& state, const OpenEntry& entry) {
  WrittenEntry written;
  for (const std::string& id : entry.Fields) {
    if (const auto of = state.History.Of.find(id); of != state.History.Of.end()) written.About = of->second;
    const auto place = state.Records.InStep(id);
    if (!place) continue;
    const FieldResult& field = filler.Fields[*place];
    written.Unseen = written.Unseen || field.ErrKind == adapters::FieldKind("asked_late");
    written.Blank = written.Blank || (field.Required && text::isBlank(field.Value));
  }
  return written;
}

// What is remembered of a button that was pressed for an entry.
std::string tryOf(std::string_view button, std::string_view done, const std::optional<Entry>& about) {
  return fmt::format("{} {} {}", button, done, about ? fmt::format("{} {}", int(about->Kind), about->Place) : "");
}

// The next one may be asked for in the same fields.
void release(FillerState& state, const OpenEntry& entry) {
  for (const std::string& id : entry.All) state.Records.Release({.ID = id});
}

// Gives up an entry of which only he knows something. He is asked for that among all other questions, and a later run
// writes it again.
bool leaveOpen(Filler& filler, FillerState& state, const OpenEntry& entry, const Entry& about) {
  std::vector<size_t> asked;
  for (const std::string& id : entry.Fields)
    if (const auto place = state.Records.InStep(id)) asked.push_back(*place);
  if (press(filler, state, entry.Cancel) == Pressed::Nothing) return false;
  // A list may not have a language of his, and no form needs all of his certificates.
  const bool his = about.Kind != EntryKind::Certificate &&
                   (about.Kind != EntryKind::Language || std::ranges::none_of(asked, [&](size_t place) {
                      return filler.Fields[place].Intent != answers::IntentLanguageLevel &&
                             text::isBlank(filler.Fields[place].Value);
                    }));
  for (const size_t place : asked)
    if (his)
      state.Records.Part(place);
    else
      noLongerAsked(filler.Fields[place]);
  state.History.Saved.insert(about);
  state.History.Written.reset();
  release(state, entry);
  return true;
}

// All that the page says, line by line.
std::string linesOn(const Filler& filler) {
  static const std::string script = browser::PageScript("() => linesOn(document)");
  return filler.Run.Tab.Call<std::string>(filler.Run.Life, script).value_or("");
}
std::string newLine(std::string_view before, std::string_view now) {
  for (const std::string_view line : text::split(now, "\n"))
    if (!text::isBlank(line) && !text::contains(before, line)) return std::string(text::trim(line));
  return {};
}

// Writes into the records what the page says against an entry that it refuses: beside a field, or anywhere.
void markRefused(Filler& filler, const FillerState& state, const OpenEntry& entry, std::string_view before) {
  FieldResult* first = nullptr;
  bool named = false;
  for (const std::string& id : entry.Fields) {
    const auto place = state.Records.InStep(id);
    const auto element = filler.Element(id);
    if (!place || !element) continue;
    FieldResult& field = filler.Fields[*place];
    if (!first) first = &field;
    const std::string said = objectionTo(filler, *element);
    named = named || !said.empty() || (field.Required && text::isBlank(field.Value));
    if (said.empty()) continue;
    field.Required = field.NeedsReview = true;
    field.Fail(Refused(said));
  }
  if (named || !first) return;
  const std::string said = newLine(before, linesOn(filler));
  first->NeedsReview = true;
  first->Fail(said.empty() ? NotKept("") : Refused(said));
}

// The entry that is being written. One that the page refuses, or that he looks at first, is given up. False when the
// page doesn't let it go.
bool saveEntry(Filler& filler, FillerState& state, const OpenEntry& entry) {
  History& history = state.History;
  const auto [about, blank, unseen] = writtenIn(filler, state, entry);
  if (!history.Tried.insert(tryOf(entry.Kind, "saved", about)).second) return false;
  // Without the latest job his application would tell of none, and many a page marks more than it wants.
  const bool whole =
      about && (about->Place > 0 || about->Kind == EntryKind::Referee || about->Kind == EntryKind::Certificate);
  const auto isKept = [&] {
    if (unseen || (blank && whole) || press(filler, state, entry.Save) == Pressed::Nothing) return false;
    const bool listed = !about || toldOn(filler).contains(*about);
    return !((blank || !listed) && isRefused(filler, entry));
  };
  const std::string before = linesOn(filler);
  if (!isKept()) {
    if (!unseen && !blank && !history.HeldBack) {
      markRefused(filler, state, entry, before);
      if (about) history.Enough.insert(about->Kind);  // the next one would end the same
    }
    return about && leaveOpen(filler, state, entry, *about);
  }
  if (about) history.Saved.insert(*about);
  history.Written.reset();
  release(state, entry);
  return true;
}

// What the page made of his résumé by itself is looked at once.
bool openEntry(Filler& filler, FillerState& state, const EntryButton& entry) {
  const profile::Profile& profile = filler.Known().Profile();
  History& history = state.History;
  const auto kind = answers::HistoryNamed(entry.Kind);
  if (!kind) return false;
  const std::vector<int> named = namedIn(entry.Text, *kind, profile);
  const auto best = std::ranges::max_element(named);
  Entry about = firstFree(*kind, history.Saved);
  if (best != named.end() && *best > 0) about.Place = size_t(best - named.begin());
  if (history.Saved.contains(about) || about.Place >= countOf(*kind, profile)) return false;
  if (!history.Tried.insert(entry.ID).second) return false;
  history.Written = about;
  return open(filler, state, entry.ID);
}

// "Add job" takes the one that is written beside it on some pages, and begins another one on others. Whether the page
// tells one now that it only held in its fields.
bool tookWritten(const Filler& filler, FillerState& state, EntryKind kind, const std::set<Entry>& before) {
  History& history = state.History;
  bool took = false;
  for (const Entry& about : toldOn(filler)) {
    if (about.Kind != kind || before.contains(about)) continue;
    for (const auto& [id, of] : history.Of)
      if (of == about) state.Records.Release({.ID = id});
    took = history.Saved.insert(about).second || took;
  }
  return took;
}

// Whether the page tells one of them without fields for it.
bool listsOne(const Filler& filler, const History& history, EntryKind kind) {
  return std::ranges::any_of(toldOn(filler), [&](const Entry& told) {
    return told.Kind == kind && std::ranges::none_of(history.Of, [&](const auto& asked) {
             return asked.second == told && filler.Element(asked.first);
           });
  });
}

// The next of his jobs or schools, which pages tell by their names.
bool beginNamed(Filler& filler, FillerState& state, const EntryButton& more, EntryKind kind) {
  const profile::Profile& profile = filler.Known().Profile();
  History& history = state.History;
  std::set<Entry> there = history.Saved;
  const std::vector<int> named = namedIn(more.Text, kind, profile);
  bool written = false;  // one that only stands in its fields
  for (size_t i = 0; i < named.size(); ++i) {
    if (named[i] == 0) continue;
    written = written || !(history.Saved.contains({kind, i}) || history.Kept.contains({kind, i}));
    there.insert({kind, i});
  }
  if (leavesOutLatest(text::firstCharacters(more.Text, 80)))
    for (const auto& [id, about] : history.Of) there.insert(about);
  const Entry next = firstFree(kind, there);
  const bool last = next.Place >= countOf(kind, profile);
  const bool takes = history.Takes.contains(kind) || (more.Takes && listsOne(filler, history, kind));
  if (last && !(takes && written)) return false;
  if (more.Saves && !filler.Unfilled().empty()) return false;
  // One that was begun and can't be told from what stands there now would be begun for ever.
  if (history.Tried.insert(tryOf(more.Kind, "begun", next)).second) {
    history.Written = next;
    const std::set<Entry> before = toldOn(filler);
    if (open(filler, state, more.ID)) {
      if (more.Saves) history.Saved.merge(there);
      if (tookWritten(filler, state, kind, before)) history.Takes.insert(kind);
      return true;
    }
  }
  history.Enough.insert(kind);
  return false;
}

// The next of those that a page may call otherwise than he does, by their number: as many as it asks for, or as he has.
bool beginCounted(Filler& filler, FillerState& state, const EntryButton& more, EntryKind kind) {
  History& history = state.History;
  size_t there = firstFree(kind, history.Saved).Place, asked = 0;
  for (const auto& [id, about] : history.Of)
    if (about.Kind == kind) asked = std::max(asked, about.Place + 1);
  for (; asked <= there && there < more.There; ++there) history.Saved.insert({kind, there});
  there = std::max({there, asked, more.There});
  const size_t wanted = kind == EntryKind::Referee ? std::max(answers::RefereesWanted(more.Text), size_t(more.Wanted))
                                                   : countOf(kind, filler.Known().Profile());
  const Entry next{kind, there};
  if (there >= wanted || !history.Tried.insert(tryOf(more.Kind, "begun", next)).second) return false;
  history.Written = next;
  history.Begun.insert(kind);
  return open(filler, state, more.ID);
}

// What a button begins. One that only says "+" adds what stands beside it.
std::optional<EntryKind> begins(const History& history, const EntryButton& more) {
  for (const std::string& id : more.Beside)
    if (const auto of = history.Of.find(id); of != history.Of.end()) return of->second.Kind;
  return answers::EntriesNamed(more.Kind);
}

bool beginEntry(Filler& filler, FillerState& state, const EntryButton& more) {
  const auto kind = begins(state.History, more);
  if (!kind || state.History.Enough.contains(*kind)) return false;
  const bool named = std::ranges::find(answers::ofHistory, *kind) != std::end(answers::ofHistory);
  return (named ? beginNamed : beginCounted)(filler, state, more, *kind);
}

}  // namespace

bool nextEntry(Filler& filler, FillerState& state) {
  static const std::string script = browser::PageScript(scripts::entries);
  const Run& run = filler.Run;
  History& history = state.History;
  const profile::Profile& profile = filler.Known().Profile();
  const size_t most = 4 * (profile.Experience.size() + profile.Education.size() + profile.Languages.size() + 1);
  if (!filler.Spec.ByLooks || history.HeldBack || run.Life.ended() || history.Tried.size() > most) return false;
  const auto look = [&] {
    return run.Tab.Call<EntryButtons>(run.Life, script, filler.Spec.Root, history.Form.has_value(),
                                      judge::WordsOfForms());
  };
  const bool dialog = history.Form.has_value();
  auto page = look();
  if (history.Form) {  // the dialog stands beside the form again
    filler.Spec.Root = *std::exchange(history.Form, std::nullopt);
    if (page && page->Open.empty()) page = look();
  }
  if (!page) return false;
  const auto tells = [&](const std::string& id) { return history.Of.contains(id); };
  const auto holdsOne = [&](const OpenEntry& entry) {
    const bool told = dialog || !entry.Cancel.empty() || std::ranges::any_of(entry.Fields, tells);
    return told && (entry.IsOne() || (entry.Kind.empty() && history.Written)) &&
           std::ranges::none_of(entry.Fields, [&](const std::string& id) {
             const auto of = history.Of.find(id);
             return of != history.Of.end() && isSpare(of->second, profile);
           });
  };
  if (const auto open = std::ranges::find_if(page->Open, holdsOne); open != page->Open.end())
    return saveEntry(filler, state, *open);
  for (const EntryButton& entry : page->Saved)
    if (openEntry(filler, state, entry)) return true;
  // Below the last row, each of which may have its own.
  for (const EntryButton& more : std::views::reverse(page->More))
    if (beginEntry(filler, state, more)) return true;
  return false;
}

}  // namespace quillon::forms
