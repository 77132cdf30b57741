// Goes on with a form that an earlier submit has left open because something waited for the candidate.
#include "base/text.h"
#include "forms/filler_internal.h"

namespace quillon::forms {
namespace {

// Whether a page still shows the same questions and answers.
bool isAsLeft(const std::vector<Control>& before, const std::vector<Control>& now) {
  const auto chosen = [](const Control& control) {
    std::vector<std::string_view> labels;
    for (const Option& option : control.Options)
      if (option.Checked) labels.push_back(option.Label);
    return labels;
  };
  return now.empty() == before.empty() && std::ranges::all_of(before, [&](const Control& old) {
           return std::ranges::any_of(now, [&](const Control& one) {
             return (one.ID == old.ID || (one.Label == old.Label && one.Kind == old.Kind)) && one.Value == old.Value &&
                    chosen(one) == chosen(old);
           });
         });
}

// Whether his profile contains everything that the form was told, and he has withdrawn no answer.
bool saysMore(const profile::Profile& now, const profile::Profile& before) {
  return now.Experience == before.Experience && now.Education == before.Education && now.Certs == before.Certs &&
         std::ranges::all_of(before.Answers, [&](const profile::Answer& answer) {
           return std::ranges::find(now.Answers, answer) != now.Answers.end();
         });
}

bool isTold(const FieldResult& field) {
  return !text::isBlank(field.Value) && field.FieldType != "note" && field.Source != "site";
}
bool isOpen(const FieldResult& field) { return (field.HasTrouble() || field.NeedsReview) && !field.IsQuietBlank(); }

// What becomes of a record when a submit goes on with its form. A step that was left can't be changed any more.
enum class Next { Keep, AskAgain, BeginAnew };

// `left`: its step was left. `same`: he gives the same answer now. `shown`: the page still asks the question.
Next nextFor(const FieldResult& field, bool left, bool same, bool shown) {
  const bool open = isOpen(field);
  if (left) return !same || (open && (field.HasTrouble() || text::isBlank(field.Value))) ? Next::BeginAnew : Next::Keep;
  if (same && !field.HasTrouble() && field.Source != "skipped") return Next::Keep;
  // A question may be in a part of the form that was closed since.
  return shown || (same && !open) ? Next::AskAgain : Next::BeginAnew;
}
// The same for records without a control. `made`: for a question that only a person can answer, which is named again.
Next nextWithoutControl(const FieldResult& field, bool left, bool made) {
  if (isOpen(field)) return left ? Next::BeginAnew : Next::AskAgain;
  return made && !left ? Next::AskAgain : Next::Keep;
}

// All questions so far, by the places of their records.
std::map<size_t, Control> askedSoFar(const FillerState& state) {
  std::map<size_t, Control> asked = state.Left;
  for (const Control& control : state.Seen)
    if (const auto place = state.Records.InStep(control.ID)) asked.insert_or_assign(*place, control);
  return asked;
}

// Reads his answers anew, and returns the places of the questions to which he gives another one now.
std::set<size_t> answerAnew(const Filler& filler, FillerState& state, const std::map<size_t, Control>& asked) {
  std::map<size_t, answers::Value> before;
  for (const auto& [place, control] : asked) before[place] = filler.Want(filler.Fields[place], control);
  state.Answers = answersFor(filler.Run);
  std::set<size_t> changed;
  for (const auto& [place, control] : asked) {
    const answers::Value now = filler.Want(filler.Fields[place], control);
    const bool same = now.Text == before[place].Text || (now.Loose && text::isBlank(filler.Fields[place].Value));
    if (!same) changed.insert(place);
  }
  return changed;
}

}  // namespace

void leaveStep(FillerState& state) {
  state.Left = askedSoFar(state);
  state.Seen.clear();
}

void takeOver(Filler& filler, FillerState& state) {
  for (Earlier& one : std::exchange(state.Stands, {})) {
    const size_t place = filler.Fields.size();
    if (one.Control && isToldAhead(filler, state, *one.Control, one.Field)) state.ToldAhead.insert(place);
    filler.Fields.push_back(std::move(one.Field));
    if (one.Control)
      state.Records.Assign(*one.Control, place, std::move(one.Kept));
    else
      state.Records.Keep(place, std::move(one.Kept));
  }
}

bool Filler::GoOn() {
  FillerState& state = *state_;
  const auto shown = Discover();
  if (state.History.Stuck || !shown || !isAsLeft(state.Seen, *shown)) return false;

  const size_t start = state.Records.StepStart();
  const std::map<size_t, Control> asked = askedSoFar(state);
  state.Records.BeginStep(Fields.size());  // all records so far belong to earlier steps
  const profile::Profile earlier = Known().Profile();
  const std::set<size_t> changed = answerAnew(*this, state, asked);

  bool gone = false;  // the page was given an answer to a question that it no longer asks
  for (size_t place = 0; place < Fields.size(); ++place) {
    FieldResult& field = Fields[place];
    const bool left = place < start;
    std::optional<Control> control;
    Next next = Next::Keep;
    if (const auto found = asked.find(place); found != asked.end()) {
      control = found->second;
      const bool isShown = std::ranges::find(*shown, control->ID, &Control::ID) != shown->end();
      next = nextFor(field, left, !changed.contains(place), isShown);
    } else {
      next = nextWithoutControl(field, left, state.Records.At(place).Control.empty() && field.FieldType != "note");
      gone = gone || (isTold(field) && !isOpen(field));
    }
    if (next == Next::BeginAnew) return false;
    if (next == Next::AskAgain) continue;
    if (control && field.Source != "site") {
      state.Answers.Begin(field);
      (void)Want(field, *control);
      field.NeedsReview = false;  // he has checked it since
      state.Answers.Finish(field);
    }
    if (!left)
      state.Stands.push_back({field, control, state.Records.At(place)});
    else if (!isToldAhead(*this, state, control.value_or(Control()), field))
      state.ToldAhead.erase(place);
  }
  if (gone && !saysMore(Known().Profile(), earlier)) return false;
  Fields.resize(start);
  state.Records.BeginStep(start);
  std::erase_if(state.ToldAhead, [&](size_t place) { return place >= start; });
  state.Seen.clear();
  writeAgain(state.History);
  return true;
}

}  // namespace quillon::forms
