// Adds the candidate's jobs and schools to forms that take them one by one.
#include <ranges>

#include "answers/entry_kinds.h"
#include "base/pattern.h"
#include "base/text.h"
#include "forms/entries_internal.h"
#include "forms/form_maps.h"
#include "forms/form_scripts_internal.h"
#include "forms/history_internal.h"
#include "forms/step_internal.h"

namespace quillon::forms {
namespace {

using answers::Entry;
using answers::EntryKind;

struct EntryButton {
  // Kind: the text that names the kind of entry; Text: the entries that are listed beside the button
  std::string ID, Kind, Text;
  std::string Missed;               // the page's message about missing entries
  std::string Around;               // other text around the button
  bool Wanted = false;              // the form requires at least one entry
  size_t There = 0;                 // how many listed entries can be changed or deleted
  bool Takes = false;               // the button adds the entry that is written beside it
  bool Saves = false;               // the button saves the present entry, before the next one begins
  bool Submits = false;             // it stands in a form that it would send
  std::vector<std::string> Beside;  // the fields in the same row as a "+"
  static void fields(auto& self, auto&& field) {
    field("takes", self.Takes);
    field("saves", self.Saves);
    field("submits", self.Submits);
    field("beside", self.Beside);
    field("id", self.ID);
    field("kind", self.Kind);
    field("missed", self.Missed);
    field("text", self.Text);
    field("around", self.Around);
    field("wanted", self.Wanted);
    field("there", self.There);
  }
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

// Opens an entry that the page has made from his résumé, once, to check it.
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
  return pressToOpen(filler, state, entry.ID);
}

// "Add job" saves the entry beside it on some pages, and begins another one on others. Whether an entry is listed now
// that stood only in the fields before.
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

// Begins the next entry. Returns whether its fields are there, or the click has saved the entry beside the button.
bool beginNext(Filler& filler, FillerState& state, const EntryButton& more, const Entry& next) {
  state.History.Written = next;
  const std::set<Entry> before = toldOn(filler);
  if (!pressToOpen(filler, state, more.ID)) return false;
  if (tookWritten(filler, state, next.Kind, before) && !more.Saves) state.History.Takes.insert(next.Kind);
  return true;
}

// Whether an entry is listed outside of the fields.
bool listsOne(const Filler& filler, const History& history, EntryKind kind) {
  return std::ranges::any_of(toldOn(filler), [&](const Entry& told) {
    return told.Kind == kind && std::ranges::none_of(history.Of, [&](const auto& asked) {
             return asked.second == told && filler.Element(asked.first);
           });
  });
}

// The same for jobs and schools, which pages list by their names.
bool beginNamed(Filler& filler, FillerState& state, const EntryButton& more, EntryKind kind) {
  const profile::Profile& profile = filler.Known().Profile();
  History& history = state.History;
  std::set<Entry> there = history.Saved;
  const std::vector<int> named = namedIn(more.Text, kind, profile);
  bool written = false;  // an entry that only stands in the fields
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
  // If a new entry can't be told from the present one, it would be begun again and again.
  if (history.Tried.insert(tryOf(more.Kind, "begun", next)).second) {
    if (beginNext(filler, state, more, next)) {
      if (more.Saves) history.Saved.merge(there);
      return true;
    }
  }
  history.Enough.insert(kind);
  return false;
}

// How many of his certificates the button is for: "Add another license" isn't for his courses.
size_t certificatesMeant(std::string_view button, const profile::Profile& profile) {
  static const Pattern licence(R"((?i)\b(?:licen[cs]es?|licencias?)\b|licen[çc]as?)"),
      any(R"((?i)certif|course|curso|training)"),
      registered(R"((?i)\b(?:licen[cs]ed?|licencia|registered|registration|registro)\b|licença)");
  if (!licence.matches(button) || any.matches(button)) return profile.Certs.size();
  return size_t(std::ranges::count_if(profile.Certs, [](const std::string& one) { return registered.matches(one); }));
}

// Whether a required answer is missing in one of these entries.
bool lacksAnswers(const Filler& filler, const FillerState& state, EntryKind kind) {
  return std::ranges::any_of(state.History.Of, [&](const auto& asked) {
    const auto place = asked.second.Kind == kind ? state.Records.InStep(asked.first) : std::nullopt;
    return place && filler.Fields[*place].Required && text::isBlank(filler.Fields[*place].Value) &&
           filler.Element(asked.first);
  });
}

// The same for entries that pages may list under other names, so that they can only be counted. As many are added as
// the page asks for, or as he has.
bool beginCounted(Filler& filler, FillerState& state, const EntryButton& more, EntryKind kind) {
  History& history = state.History;
  size_t there = firstFree(kind, history.Saved).Place, asked = 0;
  for (const auto& [id, about] : history.Of)
    if (about.Kind == kind) asked = std::max(asked, about.Place + 1);
  for (; asked <= there && there < more.There; ++there) history.Saved.insert({kind, there});
  there = std::max({there, asked, more.There});
  const profile::Profile& profile = filler.Known().Profile();
  const bool certificate = kind == EntryKind::Certificate;
  // The first entry is there already.
  static const Pattern another(R"((?i)\b(?:another|outr[ao]|otr[ao]|weitere[nrs]?|autre)\b)");
  if (certificate && another.matches(more.Kind)) there = std::max(there, size_t(1));
  const size_t wanted = kind == EntryKind::Referee ? std::max(answers::RefereesWanted(more.Around), size_t(more.Wanted))
                        : certificate              ? certificatesMeant(more.Kind, profile)
                                                   : countOf(kind, profile);
  const Entry next{kind, there};
  const bool written = std::ranges::any_of(history.Of, [&](const auto& asked) {
    return asked.second.Kind == kind && asked.second.Place < wanted && !history.Saved.contains(asked.second);
  });
  if (there >= wanted && !(written && history.Takes.contains(kind))) return false;
  if (more.Submits && lacksAnswers(filler, state, kind)) return false;
  if (!history.Tried.insert(tryOf(more.Kind, "begun", next)).second) return false;
  history.Begun.insert(kind);
  return beginNext(filler, state, more, next);
}

// The kind of entry that a button begins. A plain "+" adds what stands beside it.
std::optional<EntryKind> begins(const History& history, const EntryButton& more) {
  for (const std::string& id : more.Beside)
    if (const auto of = history.Of.find(id); of != history.Of.end()) return of->second.Kind;
  for (const std::string& words : {more.Kind, more.Missed, "Add " + more.Missed})
    if (const auto named = answers::EntriesNamed(words)) return named;
  return std::nullopt;
}

bool beginEntry(Filler& filler, FillerState& state, const EntryButton& more) {
  const auto kind = begins(state.History, more);
  if (!kind || state.History.Enough.contains(*kind)) return false;
  const bool named = std::ranges::find(answers::ofHistory, *kind) != std::end(answers::ofHistory);
  return (named ? beginNamed : beginCounted)(filler, state, more, *kind);
}

}  // namespace

bool nextEntry(Filler& filler, FillerState& state, const std::vector<Control>& controls) {
  static const std::string script = formScript(scripts::entries, {marksOfForms()});
  const Run& run = filler.Run;
  History& history = state.History;
  const profile::Profile& profile = filler.Known().Profile();
  const size_t most = 4 * (profile.Experience.size() + profile.Education.size() + profile.Languages.size() + 1);
  if (!filler.Spec.ByLooks || history.HeldBack || run.Life.ended() || history.Tried.size() > most) return false;
  const auto look = [&] {
    return run.Tab.Call<EntryButtons>(run.Life, script, filler.Spec.Root, history.Form.has_value());
  };
  const bool dialog = history.Form.has_value();
  auto page = look();
  if (history.Form) {  // the dialog has closed, and the form is there again
    filler.Spec.Root = *std::exchange(history.Form, std::nullopt);
    if (page && page->Open.empty()) page = look();
  }
  if (!page) return false;
  const auto tells = [&](const std::string& id) { return history.Of.contains(id); };
  const auto holdsOne = [&](const OpenEntry& entry) {
    const bool told = dialog || !entry.Cancel.empty() || std::ranges::any_of(entry.Fields, tells);
    const bool only = 2 * std::ranges::count_if(entry.Fields, tells) > std::ssize(entry.Fields);  // "Save post"
    return told && (entry.IsOne() || (entry.Kind.empty() ? history.Written.has_value() : only)) &&
           std::ranges::none_of(entry.Fields, [&](const std::string& id) {
             const auto of = history.Of.find(id);
             return of != history.Of.end() && isSpare(of->second, profile);
           });
  };
  if (const auto open = std::ranges::find_if(page->Open, holdsOne); open != page->Open.end()) {
    if (saveEntry(filler, state, *open, controls)) return true;
    // If a dialog can't be closed, a dry run can still read the form behind it.
    if (!history.Stuck || run.Permit || !(page = look())) return false;
  }
  for (const EntryButton& entry : page->Saved)
    if (openEntry(filler, state, entry)) return true;
  // The last button first, because each row may have one.
  for (const EntryButton& more : std::views::reverse(page->More))
    if (beginEntry(filler, state, more)) return true;
  return false;
}

}  // namespace quillon::forms
