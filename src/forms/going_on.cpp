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

}  // namespace

void leaveStep(FillerState& state) {
  for (const Control& control : state.Seen)
    if (const auto place = state.Records.InStep(control.ID)) state.Left.insert_or_assign(*place, control);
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
  std::map<size_t, Control> asked = state.Left;
  for (const Control& control : state.Seen)
    if (const auto place = state.Records.InStep(control.ID)) asked.insert_or_assign(*place, control);
  state.Records.BeginStep(Fields.size());  // all records so far belong to earlier steps
  const auto known = [&] {
    std::map<size_t, answers::Value> values;
    for (const auto& [place, control] : asked) values[place] = Want(Fields[place], control);
    return values;
  };
  const auto before = known();
  const profile::Profile earlier = Known().Profile();
  state.Answers = answersFor(Run);
  const auto now = known();

  const auto isShown = [&](const Control& control) {
    return std::ranges::find(*shown, control.ID, &Control::ID) != shown->end();
  };
  bool gone = false;  // the page was given an answer to a question that it no longer asks
  for (size_t place = 0; place < Fields.size(); ++place) {
    FieldResult& field = Fields[place];
    const auto control = asked.find(place);
    if (control == asked.end()) {
      if (place < start && isOpen(field)) return false;
      if (place < start && !isToldAhead(*this, state, Control(), field)) state.ToldAhead.erase(place);
      // notes, and questions that only a person can answer
      const bool made = state.Records.At(place).Control.empty() && field.FieldType != "note";
      if (place >= start && !isOpen(field) && !made)
        state.Stands.push_back({.Field = field, .Kept = state.Records.At(place)});
      gone = gone || (isTold(field) && !isOpen(field));
      continue;
    }
    const answers::Value& value = now.at(place);
    const bool same = value.Text == before.at(place).Text || (value.Loose && text::isBlank(field.Value));
    if (place < start && (!same || (isOpen(field) && (field.HasTrouble() || text::isBlank(field.Value))))) return false;
    if (place >= start && (!same || field.HasTrouble() || field.Source == "skipped")) {  // the question is asked again
      // A question may be in a part of the form that was closed since.
      if (!isShown(control->second) && (!same || isOpen(field))) return false;
      continue;
    }
    if (field.Source != "site") {
      state.Answers.Begin(field);
      (void)Want(field, control->second);
      field.NeedsReview = false;  // he has checked it since
      state.Answers.Finish(field);
    }
    if (place >= start)
      state.Stands.push_back({field, control->second, state.Records.At(place)});
    else if (!isToldAhead(*this, state, control->second, field))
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
