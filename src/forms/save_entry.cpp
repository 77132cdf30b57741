// Saves an entry that was written into a page. Or cancels it and asks the candidate for what is missing.
#include "answers/intent_names.h"
#include "base/text.h"
#include "forms/entries_internal.h"
#include "forms/history_internal.h"
#include "forms/step_internal.h"
#include "forms/typing_internal.h"

namespace quillon::forms {
namespace {

using answers::Entry;
using answers::EntryKind;

// Whether the page keeps asking for the fields of an entry. Then it also wants the answers that were left blank.
bool stays(const Filler& filler, const OpenEntry& entry) {
  static const std::string script = browser::PageScript(R"js(ids => ids.some(id => {
    const field = byId(id);
    return field !== null && /^text/.test(field.type) && usable(field) && field.value !== '';
  }))js");
  const Run& run = filler.Run;
  return !ComesTrue(run, ChoiceShows,
                    [&] { return !run.Tab.Call<bool>(run.Life, script, entry.Fields).value_or(false); });
}

// The state of an entry that is being written.
struct WrittenEntry {
  std::optional<Entry> About;
  bool Blank = false;  // a required answer is missing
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

// Forgets the fields of an entry, because the next one may use the same ones.
void release(FillerState& state, const OpenEntry& entry) {
  for (const std::string& id : entry.All) state.Records.Release({.ID = id});
}

// Closes the fields of an entry as a person would: with their button, or with the Escape key.
bool close(Filler& filler, FillerState& state, const OpenEntry& entry) {
  if (press(filler, state, entry.Cancel) != Pressed::Nothing) return true;
  return entry.Dialog && filler.Run.Tab.Press(filler.Run.Life, browser::Escape) && !stays(filler, entry);
}

// Cancels an entry for which only he knows an answer. He is asked together with all other questions, and a later run
// writes it again.
bool leaveOpen(Filler& filler, FillerState& state, const OpenEntry& entry, const Entry& about) {
  std::vector<size_t> asked;
  for (const std::string& id : entry.Fields)
    if (const auto place = state.Records.InStep(id)) asked.push_back(*place);
  if (!close(filler, state, entry)) return false;
  // A list may not contain his language, and no form needs all of his certificates.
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
  if (his) state.History.GivenUp.insert(about);
  state.History.Written.reset();
  release(state, entry);
  return true;
}

// Asks him also for what the page will want to know of his other jobs or schools, now that it has this one.
void askAhead(Filler& filler, const FillerState& state, const OpenEntry& entry, const Entry& about,
              const std::vector<Control>& controls) {
  if (std::ranges::find(answers::ofHistory, about.Kind) == std::end(answers::ofHistory)) return;
  const auto start = ptrdiff_t(state.Records.StepStart());
  const size_t count = countOf(about.Kind, filler.Known().Profile());
  for (Entry next{about.Kind, about.Place + 1}; next.Place < count; ++next.Place) {
    if (state.History.Saved.contains(next) || state.History.Kept.contains(next)) continue;
    for (Control control : controls) {
      const auto place = state.Records.InStep(control.ID);
      if (!place || std::ranges::find(entry.Fields, control.ID) == entry.Fields.end()) continue;
      if (!filler.Fields[*place].Required || !text::isBlank(filler.Fields[*place].Value)) continue;
      control.ID.clear();
      control.About = next;
      FieldResult field = state.describe(filler, control);
      const bool asked = std::any_of(filler.Fields.begin() + start, filler.Fields.end(),
                                     [&](const FieldResult& other) { return other.Label == field.Label; });
      if (!asked && !filler.Want(field, control)) filler.Fields.push_back(Filler::Skipped(std::move(field)));
    }
  }
}

// Writes the error messages of an entry that the page refuses into the records, wherever they stand.
void markRefused(Filler& filler, const FillerState& state, const OpenEntry& entry,
                 const std::vector<std::string>& before) {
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
  const std::vector<std::string> said = newLines(filler.Run, before);
  first->NeedsReview = true;
  first->Fail(said.empty() ? NotKept("") : Refused(said.front()));
}

}  // namespace

bool saveEntry(Filler& filler, FillerState& state, const OpenEntry& entry, const std::vector<Control>& controls) {
  History& history = state.History;
  const auto [about, blank, unseen] = writtenIn(filler, state, entry);
  if (!history.Tried.insert(tryOf(entry.Kind, "saved", about)).second) return false;
  // An application without his latest job would name none, and many pages mark more as required than they really need.
  const bool whole =
      about && (about->Place > 0 || about->Kind == EntryKind::Referee || about->Kind == EntryKind::Certificate);
  const auto isKept = [&] {
    if (unseen || (blank && whole) || press(filler, state, entry.Save) == Pressed::Nothing) return false;
    const bool listed = !about || toldOn(filler).contains(*about);
    return !((blank || !listed) && stays(filler, entry));
  };
  const std::vector<std::string> before = linesOn(filler.Run);
  if (!isKept()) {
    if (!unseen && !blank && !history.HeldBack) {
      markRefused(filler, state, entry, before);
      if (about) history.Enough.insert(about->Kind);  // the next entry would fail in the same way
    }
    if (about && leaveOpen(filler, state, entry, *about)) return true;
    history.Stuck = entry.Dialog;
    if (about && entry.Dialog) history.Enough.insert(about->Kind);
    if (about && blank) askAhead(filler, state, entry, *about, controls);
    // When he has answered what is missing, the entry is saved.
    if (unseen || blank) history.Tried.erase(tryOf(entry.Kind, "saved", about));
    return false;
  }
  if (about) history.Saved.insert(*about);
  history.Written.reset();
  release(state, entry);
  return true;
}

void writeAgain(History& history) {
  for (const Entry& about : std::exchange(history.GivenUp, {})) {
    history.Saved.erase(about);
    history.Enough.erase(about.Kind);
    std::erase_if(history.Of, [&](const auto& asked) { return asked.second == about; });
    for (const std::string_view done : {"begun", "saved"})
      std::erase_if(history.Tried, [&](const std::string& tried) { return tried.ends_with(tryOf("", done, about)); });
  }
}

std::string tryOf(std::string_view button, std::string_view done, const std::optional<Entry>& about) {
  return fmt::format("{} {} {}", button, done, about ? fmt::format("{} {}", int(about->Kind), about->Place) : "");
}

}  // namespace quillon::forms
