// Whether the page holds what was reviewed.
#include "answers/dates.h"
#include "answers/intents.h"
#include "answers/options.h"
#include "answers/statements.h"
#include "answers/wording.h"
#include "base/pattern.h"
#include "base/text.h"
#include "base/written.h"
#include "forms/step_internal.h"

namespace quillon::forms {
namespace {

bool isText(const Control& control) { return control.Kind == "text" || control.Kind == "textarea"; }
// What stands beside a field while one types tells how far one is.
bool isTicked(const Control& control) {
  return control.Kind == "radio" || control.Kind == "checkbox" || control.Kind == "buttons";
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

// Many sites take the file away and say so in their own words: only where all is as before has it gone.
bool showsFile(const Filler& filler, const Control& control, const FieldResult& field, const Kept& kept) {
  if (!field.Err.empty() || !text::isBlank(control.Value)) return true;
  const std::string beside = besideFile(filler, control.ID);
  if (beside != kept.Shown) return true;
  return std::ranges::any_of(linesOn(filler.Run), [&](const auto& line) { return text::contains(line, field.Value); });
}

// "3/5/2027" for "03/05/2027": many calendars write a day anew once they close.
bool showsSameDay(std::string_view shown, const FieldResult& field, const Kept& kept) {
  static const Pattern zero(R"(\b0+)");
  return answers::ReadPlain(field.Value) && zero.replaceAll(shown, "") == zero.replaceAll(kept.Shown, "");
}

bool showsText(std::string_view shown, const FieldResult& field, const Kept& kept) {
  if (text::isBlank(shown)) return false;
  return shown == kept.Shown || sameContent(shown, field.Value) ||
         (!kept.Shown.empty() && sameContent(shown, kept.Shown)) ||
         (field.Intent == answers::IntentPhone && answers::SameNumber(field.Intent, field.Value, shown)) ||
         showsSameDay(shown, field, kept);
}

// Whether the page has ticked all the rest for a choice that says so: "Any day, any time".
bool showsAll(const Control& control, const FieldResult& field) {
  return control.Kind == "checkbox" && control.Options.size() > 2 && !text::isBlank(field.Value) &&
         std::ranges::all_of(control.Options, &Option::Checked) && !answers::ShowsAgreement(control);
}

// What a control shows in place of the answer that stands in its record; nothing while it shows that one, however it
// writes it. What a list shows may have been read already.
std::optional<std::string> shownInstead(const Filler& filler, const Control& control, const FieldResult& field,
                                        const Kept& kept, const std::optional<std::string>& read) {
  const auto unless = [](bool same, std::string shown) {
    return same ? std::nullopt : std::optional(std::move(shown));
  };
  // What he hasn't agreed to the page doesn't agree to for him, however often it chooses it.
  if (field.Source == "skipped" && answers::ShowsAgreement(control)) return control.Value;
  const bool wasTold = field.Source != "skipped" && field.ErrKind != adapters::FieldKind("typed_when_sent") &&
                       field.ErrKind != adapters::FieldKind("asked_late");
  if (!wasTold || kept.BySite || control.HandsIn()) return std::nullopt;
  if (control.Kind == "file") return unless(showsFile(filler, control, field, kept), "");
  if (!isText(control) && control.Kind != "combobox")
    return unless(showsOptions(control, field.Value) || showsAll(control, field), control.Value);
  if (text::isBlank(field.Value)) return std::nullopt;
  // Of some sliders one sees the number only while they move.
  const bool silent = control.Slides() && text::isBlank(control.Value);
  if (isText(control)) return unless(silent || showsText(control.Value, field, kept), control.Value);
  const std::string shown = read ? *read : filler.Read(control), words = answers::Normalize(shown);
  const bool flag = words.empty() && kept.Shown.empty() && !text::isBlank(shown);  // it showed no words then either
  return unless(flag || showsChoice(words, field.Value, kept.Shown), shown);
}

}  // namespace

std::string askedBy(const Control& control) {
  return answers::Normalize(isTicked(control) ? control.Label + " " + control.Help : control.Label);
}

std::string shownNow(const Filler& filler, const FillerState& state, const Control& control) {
  if (isText(control)) return state.Typed.first == control.ID ? state.Typed.second : filler.Read(control);
  return control.Kind == "combobox" ? answers::Normalize(filler.Read(control)) : "";
}

bool countsUntold(const Filler& filler, const Control& control) {
  static const Pattern number(R"(^[^\pL\d]*(?:\pL{1,3}[^\pL\d]{0,2})?\d[\d.,\s'’]*[^\pL\d]*(?:\pL+[^\pL\d]*){0,2}$)"),
      nothing(R"(^\D*0(?:[.,]0+)?\D*$)");
  if (!filler.Spec.ByLooks || control.Kind != "text" || !number.matches(control.Value)) return false;
  if (control.IsScale()) return true;
  if (control.Type != "number") return control.Type == "text" && nothing.matches(control.Value);
  // The posting's own number stands in its address as well.
  const std::string digits = text::digitsOf(control.Value);
  return digits.size() < 4 || !text::contains(filler.Run.Applicant.Job.URL, digits);
}

// What a list that the page draws shows while it is closed may be one of its choices, or "Please choose". Its question
// may be read with it.
static std::string choiceShown(const Filler& filler, const Control& control, const FieldResult& field) {
  if (control.Kind != "combobox" || field.Options.empty()) return "";
  const std::string shown = answers::Normalize(filler.Read(control)), asked = answers::Normalize(control.Label);
  const auto isShown = [&](const std::string& option) {
    const std::string words = answers::Normalize(option);
    return !words.empty() && (shown == words || shown == asked + " " + words);
  };
  const auto found = std::ranges::find_if(field.Options, isShown);
  return found == field.Options.end() ? "" : *found;
}

void keepPreset(const Filler& filler, const Control& control, FieldResult& field) {
  const bool needed = field.Required || control.Required;  // it may have been gone, and asks again
  if (field.Source != "skipped" || needed || control.Kind == "file" || answers::ShowsAgreement(control)) return;
  const bool drawn = control.Kind == "combobox";
  const std::string shown = drawn ? choiceShown(filler, control, field) : control.Value;
  if (text::isBlank(shown)) return;
  // A choice is sent with the form also when nobody has made it, and so is a number that couldn't be taken out.
  const bool declines = answers::PolarityOf(answers::Normalize(shown)) == answers::Polarity::Declines;
  const bool chosen =
      filler.Spec.ByLooks && (drawn || !control.Options.empty()) && !declines && !isExtra(control, field);
  if (chosen || countsUntold(filler, control)) {
    field.Required = field.NeedsReview = true;
    return;
  }
  field = presetByPage(filler, Filler::Filled(std::move(field), text::trim(shown), "site"));
}

bool Comparison::IsLost(const Control& control, size_t place, const std::optional<std::string>& read) {
  if (state_.Rewritten.erase(place)) return true;
  FieldResult& field = filler_.Fields[place];
  const bool file = control.Kind == "file";
  const bool gone = file && text::isBlank(control.Value) && cameBackWithout(filler_, state_, field.Value);
  const auto shown =
      gone ? std::optional<std::string>("") : shownInstead(filler_, control, field, state_.Records.At(place), read);
  if (!shown) return false;
  if (MayRepeat(control, place)) return true;
  field = Filler::Skipped(std::move(field), file ? fileNotKept(filler_, control.ID) : NotKept(*shown));
  return false;
}

bool Comparison::Look(std::vector<Control>& controls, bool last) {
  static const std::string script =
      browser::PageScript("ids => ids.map(id => byId(id) && shownIn(byId(id), 'combobox'))");
  const Run& run = filler_.Run;
  Records& records = state_.Records;
  lost_.clear();
  std::vector<std::string_view> lists;
  for (const Control& control : controls)
    if (control.Kind == "combobox" && records.InStep(control.ID)) lists.push_back(control.ID);
  using Texts = std::vector<std::optional<std::string>>;
  Texts shown = lists.empty() ? Texts() : run.Tab.Call<Texts>(run.Life, script, lists).value_or(Texts());
  shown.resize(lists.size());
  if (!last && !std::ranges::all_of(shown, [](const auto& text) { return text.has_value(); })) return false;
  const auto read = [&](const Control& control) {
    const auto place = std::ranges::find(lists, control.ID);
    return place == lists.end() ? std::nullopt : shown[size_t(place - lists.begin())];
  };
  for (Control& control : controls) {
    const auto place = records.InStep(control.ID);
    if (!place) continue;
    FieldResult& field = filler_.Fields[*place];
    if (field.Source != "skipped" && asksOther(control, records.At(*place).Asked)) {
      records.Release(control);
      control.Required = true;  // what was said to the other question would be sent
      continue;
    }
    // What nobody answered it may have filled in itself.
    if (field.Err.empty() && !records.At(*place).BySite) keepPreset(filler_, control, field);
    if (IsLost(control, *place, read(control))) lost_.insert(control.ID);
  }
  return true;
}

}  // namespace quillon::forms
