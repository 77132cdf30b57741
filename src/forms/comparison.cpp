// Compares what the page shows with what was reviewed.
#include "answers/dates.h"
#include "answers/intents.h"
#include "answers/options.h"
#include "answers/statements.h"
#include "answers/wording.h"
#include "base/pattern.h"
#include "base/text.h"
#include "base/written.h"
#include "forms/files_internal.h"
#include "forms/step_internal.h"
#include "forms/typing_internal.h"

namespace quillon::forms {
namespace {

bool isText(const Control& control) { return control.Kind == "text" || control.Kind == "textarea"; }
// Whether a control is answered by clicks. The text beside a text field may change while one types.
bool isTicked(const Control& control) {
  return control.Kind == "radio" || control.Kind == "checkbox" || control.Kind == "buttons";
}

// Whether the question of an answered control has changed. Pages also add the answer itself to the label, or count its
// letters, or remove an error message.
bool asksOther(const Control& control, std::string_view asked) {
  if (control.Kind == "file") return false;
  const std::string known = fmt::format(" {} {} ", asked, answers::Normalize(control.Value)), now = askedBy(control);
  return std::ranges::any_of(text::fields(now), [&](std::string_view word) {
    return (isTicked(control) || !text::integer(word)) && !text::contains(known, fmt::format(" {} ", word));
  });
}

// Whether the page still has the file. Many sites remove it from its field and report that in their own words, so it
// only counts as lost if everything else looks as before.
bool showsFile(const Filler& filler, const Control& control, const FieldResult& field, const Kept& kept) {
  if (!field.Err.empty() || !text::isBlank(control.Value)) return true;
  const std::string beside = besideFile(filler, control.ID);
  if (beside != kept.Shown) return true;
  return std::ranges::any_of(linesOn(filler.Run), [&](const auto& line) { return text::contains(line, field.Value); });
}

// "3/5/2027" and "03/05/2027" are the same day. Many calendars change the notation when they close.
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

// Whether the page has selected all other options because one of them means that: "Any day, any time".
bool showsAll(const Control& control, const FieldResult& field) {
  return control.Kind == "checkbox" && control.Options.size() > 2 && !text::isBlank(field.Value) &&
         std::ranges::all_of(control.Options, &Option::Checked) && !answers::ShowsAgreement(control);
}

// What a control shows instead of its recorded answer. Nothing if it shows that answer, in any notation. `shown` is the
// text of a list, if it was read already.
std::optional<std::string> shownInstead(const Filler& filler, const Control& control, const FieldResult& field,
                                        const Kept& kept, const std::optional<std::string>& read) {
  const auto unless = [](bool same, std::string shown) {
    return same ? std::nullopt : std::optional(std::move(shown));
  };
  // An agreement that he hasn't given is removed again, however often the page ticks it.
  if (field.Source == "skipped" && answers::ShowsAgreement(control)) return control.Value;
  const bool wasTold = field.Source != "skipped" && field.ErrKind != adapters::FieldKind("typed_when_sent") &&
                       field.ErrKind != adapters::FieldKind("asked_late");
  if (!wasTold || kept.BySite || control.HandsIn()) return std::nullopt;
  if (control.Kind == "file") return unless(showsFile(filler, control, field, kept), "");
  if (!isText(control) && control.Kind != "combobox")
    return unless(showsOptions(control, field.Value) || showsAll(control, field), control.Value);
  if (text::isBlank(field.Value)) return std::nullopt;
  // Some sliders show their number only while they are moved.
  const bool silent = control.Slides() && text::isBlank(control.Value);
  if (isText(control)) return unless(silent || showsText(control.Value, field, kept), control.Value);
  const std::string shown = read ? *read : filler.Read(control), words = answers::Normalize(shown);
  // the list showed only a picture then, too
  const bool flag = words.empty() && kept.Shown.empty() && !text::isBlank(shown);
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
  // The posting's number, which also stands in the address, is no answer of his.
  const std::string digits = text::digitsOf(control.Value);
  return digits.size() < 4 || !text::contains(filler.Run.Applicant.Job.URL, digits);
}

// What a closed list shows: one of its options, or "Please choose". Its question may be a part of the text.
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
  const bool needed = field.Required || control.Required;  // the question may have disappeared and come back
  if (field.Source != "skipped" || needed || control.Kind == "file" || answers::ShowsAgreement(control)) return;
  const bool drawn = control.Kind == "combobox";
  const std::string shown = drawn ? choiceShown(filler, control, field) : control.Value;
  if (text::isBlank(shown)) return;
  // A select always sends an option, even if nobody has chosen one. The same holds for a number that couldn't be
  // removed.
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
      control.Required = true;  // otherwise the answer to the old question would be sent
      continue;
    }
    // The page may have answered the question itself.
    if (field.Err.empty() && !records.At(*place).BySite) keepPreset(filler_, control, field);
    if (IsLost(control, *place, read(control))) lost_.insert(control.ID);
  }
  return true;
}

}  // namespace quillon::forms
