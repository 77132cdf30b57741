// Reads the questions of a form.
#include "answers/bare_labels.h"
#include "answers/intents.h"
#include "answers/options.h"
#include "answers/wording.h"
#include "base/pattern.h"
#include "base/phrases.h"
#include "base/text.h"
#include "base/written.h"
#include "forms/amounts_internal.h"
#include "forms/filler_internal.h"
#include "forms/phones_internal.h"
#include "forms/reading_internal.h"
#include "judge/form_texts.h"
#include "profile/phones.h"

namespace quillon::forms {
namespace {

// If a form only marks optional questions, all others are required, also on steps where nothing is marked.
void needUnmarked(FillerState& state, std::vector<Found>& controls) {
  for (const Found& control : controls) {
    state.MarksFree = state.MarksFree || control.Free;
    const bool marked = control.Required && !control.Slides();
    state.MarksNeeded = state.MarksNeeded || marked;
    // Even forms that mark nothing else mark their consent.
    state.MarksAnswers = state.MarksAnswers || (marked && !control.LoneCheckbox());
  }
  if (!state.MarksFree || state.MarksAnswers) return;
  static const Pattern voluntary(judge::WordsOfForms().Optional), survey(R"(\b(equal\w*|diversity|diversidad\w*)\b)");
  // If a question has an option for not answering, it wants an answer.
  const auto declines = [](const answers::Option& option) {
    return answers::PolarityOf(answers::Normalize(option.Label)) == answers::Polarity::Declines;
  };
  std::set<std::string> wanted;
  for (const Found& control : controls)
    if (std::ranges::any_of(control.Options, declines)) wanted.insert(control.Heading);
  for (Found& control : controls) {
    const std::string heading = text::lower(control.Heading);
    const bool free = voluntary.matches(heading) || (survey.matches(heading) && !wanted.contains(control.Heading));
    control.Required =
        control.Required || (!control.Free && control.Kind != "file" && !control.LoneCheckbox() && !free);
  }
}

// The texts of all answered questions and of their chosen options.
std::set<std::string> answeredWords(const std::vector<Found>& controls) {
  std::set<std::string> words;
  for (const Control& control : controls) {
    bool answers = !text::isBlank(control.Value) && control.Kind != "file";  // the text shows how far the answer is
    for (const Option& option : control.Options)
      if (option.Checked) answers = words.insert(option.Label).second || true;
    if (answers) words.insert(control.Label);
  }
  return words;
}

// A question without the error message that many pages add to its label.
std::string withoutRefusal(std::string_view label, std::string_view asked, std::string_view said) {
  const std::string words = answers::Normalize(said);
  for (size_t end = label.find(' ', asked.size()); end < label.size(); end = label.find(' ', end + 1)) {
    const std::string rest = answers::Normalize(label.substr(end));
    if (label.starts_with(asked) && !rest.empty() && text::contains(words, rest))
      return std::string(label.substr(0, end));
  }
  return std::string(label);
}

bool asksMiddleName(const Control& control) {
  static const Phrases words{"middle name", "middle names", "middle initial", "segundo nombre"};
  return control.Kind == "text" && words.in(answers::Normalize(control.Label)) &&
         answers::Classify("text", {control.Label}).empty();  // "First and middle name" asks for the first name
}

// The position and length of the area code in a phone number. The length is 0 when it can't be told.
std::pair<size_t, size_t> areaIn(const std::string& phone) {
  const std::string area = profile::AreaCode(phone);
  const std::string_view digits = text::withoutPrefix(area, "0");
  return {digits.empty() ? 0 : profile::ReadPhone(phone).National.find(digits), digits.size()};
}

// The field behind "Area code" gets the rest of the number.
void tellRestOfPhone(const answers::Resolver& known, const std::vector<Control>& controls, Neighbours& told) {
  const std::string& phone = known.Profile().Basics.Phone;
  const std::string area = profile::AreaCode(phone);
  const std::string_view digits = text::withoutPrefix(area, "0");
  const auto [start, size] = areaIn(phone);
  for (size_t i = 1; i < controls.size() && !area.empty(); ++i)
    if (known.Describe(controls[i]).Intent == answers::IntentPhone &&
        text::withoutPrefix(text::digitsOf(known.Want("", known.Describe(controls[i - 1]).Label, controls[i - 1]).Text),
                            "0") == digits)
      told.PhoneParts[controls[i].ID] = {start + size, std::string::npos};
}

// The question without the part that the field is for: "Postcode (first 4 digits)".
std::string withoutPart(std::string_view label) {
  static const Pattern part(R"((?i)\s*\([^()]*(digit|d[ií]gito|ziffer|stellen|chiffre|cijfer)[^()]*\))");
  return part.replaceAll(label, "");
}

// For several fields below one question: area code and number, three groups of digits, or the halves of a postal code.
// This tells each of them its part of the answer.
void tellParts(const FillerState& state, const std::string& number, std::vector<Control>& controls, Neighbours& told) {
  const auto isPart = [](const Control& control) {
    return control.Kind == "text" && control.MaxLength > 0 && control.MaxLength < 5;
  };
  for (size_t i = 0; i + 1 < controls.size(); ++i) {
    if (!isPart(controls[i])) continue;
    const bool phone = state.Answers.Describe(controls[i]).Intent == answers::IntentPhone;
    const std::string label = withoutPart(controls[i].Label);
    size_t from = 0, next = i;
    std::vector<std::pair<size_t, size_t>> parts;
    for (bool part = true; part && next < controls.size(); ++next) {
      Control& control = controls[next];
      if (control.Kind != "text" || (next > i && !text::isBlank(control.Label) &&
                                     answers::Normalize(withoutPart(control.Label)) != answers::Normalize(label)))
        break;
      part = isPart(control);
      if (!part && !phone) break;
      if (next > i) control.Label = controls[i].Label = label;
      control.Required = controls[i].Required;
      parts.emplace_back(from, part ? size_t(control.MaxLength) : std::string::npos);
      from += part ? size_t(control.MaxLength) : 0;
    }
    if (const auto [start, size] = areaIn(number); phone && size && parts.size() == 2 && parts[0].second >= size)
      parts = {{start, size}, {start + size, std::string::npos}};
    for (size_t k = 0; parts.size() > 1 && k < parts.size(); ++k) {
      const auto [start, size] = parts[k];
      if (phone)
        told.PhoneParts[controls[i + k].ID] = parts[k];
      else
        told.Parts[controls[i + k].ID] = {start, size, from};
    }
    i = std::max(i, next - 1);
  }
}

// Takes the messages with which the site has refused answers out of their questions.
void leaveOutRefusals(Filler& filler, const std::map<std::string, std::string>& refusals,
                      std::vector<Found>& controls) {
  for (Found& control : controls) {
    // If the page was loaded again, its elements are new.
    const FieldResult* const field = filler.FieldOf(control.ID);
    const std::string label = field ? field->Label : answers::CleanLabel(control.Label);
    const bool isNew = !field && std::ranges::find(filler.Fields, label, &FieldResult::Label) == filler.Fields.end();
    const auto refused = std::ranges::find_if(
        refusals, [&](const auto& one) { return one.first == label || (isNew && label.starts_with(one.first + " ")); });
    if (refused == refusals.end()) continue;
    control.Label = withoutRefusal(control.Label, refused->first, refused->second);
    if (!refused->second.empty()) control.Help = text::squash(text::replaceAll(control.Help, refused->second, " "));
  }
}

// What the fields tell about each other before they are understood as questions. `before`: at the last look.
Neighbours neighboursIn(const Filler& filler, const Neighbours& before, const std::vector<Found>& controls) {
  Neighbours told{.Currency = before.Currency, .DialApart = before.DialApart};
  const std::string currency = text::upper(text::trim(filler.Known().Profile().Preferences.SalaryCurrency));
  for (const Found& control : controls) {
    if (control.Others) told.Others.insert(answers::CleanLabel(control.Label));
    const std::string_view asked =
        control.Kind == "text" && !control.Others ? answers::Classify("text", {control.Label}) : "";
    // "When may we call you?" doesn't ask for a name, and "Birth name" not for his present one.
    const auto isAsked = [&](std::string_view name) {
      return asked == name && filler.Known().Describe(control).Intent == asked;
    };
    told.FirstNameApart |= isAsked(answers::IntentFirstName);
    told.LastNameApart |= isAsked(answers::IntentLastName);
    told.MiddleNameApart = told.MiddleNameApart || asksMiddleName(control);
    if (!filler.Spec.ByLooks) continue;
    if (control.Kind == "select" && currencyOption(currency, control.Options) >= 0) told.Currency = currency;
    if (isDialList(control)) told.DialApart = true;
  }
  return told;
}

}  // namespace

Result<std::vector<Control>> Filler::Discover() {
  TRY(CheckDestination(Run));
  if (!Spec.Prepare.empty()) (void)Run.Tab.Call(Run.Life, Spec.Prepare);
  if (Spec.ByLooks) hearOwnElements(Run, Spec.Root);
  auto found =
      Run.Tab.Call<std::vector<Found>>(Run.Life, DiscoverScript(), Spec.Root, Spec.ChoiceButtons, Spec.ByLooks);
  if (!found) return fail("apply: discover fields: {}", found.error());
  state_->Answered = answeredWords(*found);
  if (!state_->Refused.empty()) {
    leaveOutRefusals(*this, state_->Refused, *found);
    state_->Answered.merge(answeredWords(*found));
  }
  if (Spec.ByLooks) {
    leaveHidden(Run, *state_, *found);  // a form behind a dialog is a different one
    needUnmarked(*state_, *found);
  }
  tellOthers(Run.Applicant.Job, *found);
  state_->Neighbours = neighboursIn(*this, state_->Neighbours, *found);
  std::vector<Control> controls;
  for (Found& control : *found) {
    if (control.Kind == "checkbox") control.Multiple = control.Multiple && answers::TakesSeveral(control);
    state_->Names[control.ID] = std::move(control.Names);
    controls.push_back(std::move(control));
  }
  if (Spec.ByLooks) {
    tellRestOfPhone(Known(), controls, state_->Neighbours);
    tellParts(*state_, Known().Profile().Basics.Phone, controls, state_->Neighbours);
    nameSilent(*this, controls);
    answers::ReadTogether(Known(), controls);
    readTerms(*this, *state_, controls);
    onePlaceForResume(*state_, controls);
    tellEntries(*this, *state_, controls);
    state_->Neighbours.ResumePlace = resumePlace(*this, *state_, controls);
    if (Run.Permit && controls.size() == 1 && endsForm(**Run.Permit, controls[0])) controls[0].Type = "sends";
  }
  return Spec.Widgets ? Spec.Widgets->Controls(*this, std::move(controls)) : std::move(controls);
}

std::function<std::string()> Filler::Reworded() const {
  constexpr Duration limit = 3s;  // a page that is too busy to answer tells nothing
  return [tab = Run.Tab, life = Run.Life, spec = std::tuple(Spec.Root, Spec.ChoiceButtons, Spec.ByLooks),
          before = state_->Answered]() -> std::string {
    const auto& [root, choices, byLooks] = spec;
    const auto now = tab.Call<std::vector<Found>>(life.withTimeout(limit), DiscoverScript(), root, choices, byLooks);
    if (now && !before.empty())
      for (const std::string& words : answeredWords(*now))
        if (!before.contains(words)) return words;
    return "";
  };
}

}  // namespace quillon::forms
