#include <array>

#include "adapters/outcomes.h"
#include "answers/bare_labels.h"
#include "answers/intents.h"
#include "answers/options.h"
#include "answers/wording.h"
#include "base/digest.h"
#include "base/pattern.h"
#include "base/phrases.h"
#include "base/text.h"
#include "base/written.h"
#include "forms/filler_internal.h"
#include "forms/whom_internal.h"
#include "judge/form_texts.h"
#include "profile/phones.h"

namespace quillon::forms {

Result<void> CheckDestination(const Run& run) {
  if (!run.MayTouch) return {};
  if (run.MayTouch(TRY(run.Tab.Address(run.Life)))) return {};
  return fail(adapters::ErrRecipeNotAuthorized);
}

Result<void> Click(const Context& context, const browser::Element& element, const std::function<bool()>& mayLetGo) {
  auto clicked = element.Click(context, mayLetGo);
  if (clicked || context.ended()) return clicked;
  return element.ClickByScript(context);
}

Result<void> Pause(const Run& run, Duration least, Duration most) {
  const auto span = most > least ? static_cast<uint64_t>((most - least).count()) : 0;
  const Duration pause = least + Duration(span ? randomBelow(span) : 0);
  if (pause <= 0s) return run.Life.check();
  return run.Sleep(pause);
}

bool ComesTrue(const Run& run, Duration limit, const std::function<bool()>& test) {
  constexpr int enough = 10;  // Each look lets the page do what is due, and a busy computer needs more of them
  const Time end = run.Clock->now() + limit;
  for (int looks = 1;; ++looks) {
    if (test()) return true;
    if ((run.Clock->now() >= end && looks >= enough) || !run.AwaitChange()) return false;
  }
}

std::vector<std::string> linesOn(const Run& run) {
  static const std::string script =
      browser::PageScript("() => linesOn(document).split('\\n').map(clean).filter(Boolean).slice(0, 1000)");
  return run.Tab.Call<std::vector<std::string>>(run.Life, script).value_or(std::vector<std::string>());
}

std::vector<std::string> newLines(const Run& run, const std::vector<std::string>& before) {
  std::vector<std::string> lines = linesOn(run);
  std::erase_if(lines, [&](const std::string& line) {
    return std::ranges::any_of(before, [&](const std::string& old) { return text::contains(old, line); });
  });
  return lines;
}

bool isFetching(const Run& run) { return run.Activity && run.Activity->Ahead(run.Life, 500ms); }

bool comesOfSearch(const Run& run, const std::function<bool()>& test) {
  using Steady = std::chrono::steady_clock;  // real time, because the page doesn't follow the run's clock
  const auto end = Steady::now() + SearchMost;
  bool came = ComesOfIt(run, 4s, test, 300ms);
  while (!came && isFetching(run) && Steady::now() < end && !run.Life.ended()) came = ComesTrue(run, 1s, test);
  return came || test();
}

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
    for (Found& control : *found) {
      // If the page was loaded again, its elements are new.
      const FieldResult* const field = FieldOf(control.ID);
      const std::string label = field ? field->Label : answers::CleanLabel(control.Label);
      const bool isNew = !field && std::ranges::find(Fields, label, &FieldResult::Label) == Fields.end();
      const auto refused = std::ranges::find_if(state_->Refused, [&](const auto& one) {
        return one.first == label || (isNew && label.starts_with(one.first + " "));
      });
      if (refused == state_->Refused.end()) continue;
      control.Label = withoutRefusal(control.Label, refused->first, refused->second);
      if (!refused->second.empty()) control.Help = text::squash(text::replaceAll(control.Help, refused->second, " "));
    }
    state_->Answered.merge(answeredWords(*found));
  }
  std::vector<Control> controls;
  Neighbours told{.Currency = state_->Neighbours.Currency, .DialApart = state_->Neighbours.DialApart};
  const profile::Profile& profile = Known().Profile();
  const std::string currency = text::upper(text::trim(profile.Preferences.SalaryCurrency));
  if (Spec.ByLooks) {
    leaveHidden(Run, *state_, *found);  // a form behind a dialog is a different one
    needUnmarked(*state_, *found);
  }
  tellOthers(Run.Applicant.Job, *found);
  for (Found& control : *found) {
    if (control.Others) told.Others.insert(answers::CleanLabel(control.Label));
    const std::string_view asked =
        control.Kind == "text" && !control.Others ? answers::Classify("text", {control.Label}) : "";
    // "When may we call you?" doesn't ask for a name, and "Birth name" not for his present one.
    const auto isAsked = [&](std::string_view name) {
      return asked == name && Known().Describe(control).Intent == asked;
    };
    told.FirstNameApart |= isAsked(answers::IntentFirstName);
    told.LastNameApart |= isAsked(answers::IntentLastName);
    told.MiddleNameApart = told.MiddleNameApart || asksMiddleName(control);
    if (Spec.ByLooks && control.Kind == "select" && currencyOption(currency, control.Options) >= 0)
      told.Currency = currency;
    if (Spec.ByLooks && isDialList(control)) told.DialApart = true;
    if (control.Kind == "checkbox") control.Multiple = control.Multiple && answers::TakesSeveral(control);
    state_->Names[control.ID] = std::move(control.Names);
    controls.push_back(std::move(control));
  }
  state_->Neighbours = std::move(told);
  if (Spec.ByLooks) {
    tellRestOfPhone(Known(), controls, state_->Neighbours);
    tellParts(*state_, Known().Profile().Basics.Phone, controls, state_->Neighbours);
    nameSilent(*this, controls);
    answers::ReadTogether(Known(), controls);
    readTerms(*this, *state_, controls);
    onePlaceForResume(*state_, controls);
    tellEntries(*this, *state_, controls);
    state_->Neighbours.ResumePlace = resumePlace(*this, *state_, controls);
  }
  if (Run.Permit && Spec.ByLooks && controls.size() == 1 && endsForm(**Run.Permit, controls[0]))
    controls[0].Type = "sends";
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

Result<browser::Element> Filler::Element(std::string_view id) const {
  static const std::string script = browser::PageScript("id => byId(id)");
  const auto address = Run.MayTouch ? Run.Tab.AskAddress() : nullptr;
  auto found = Run.Tab.CallElement(Run.Life, script, id);
  if (address && !Run.MayTouch(TRY(address(Run.Life)))) return fail(adapters::ErrRecipeNotAuthorized);
  TRY(found);
  if (!*found) return fail(ErrDisappeared);
  return std::move(**found);
}

Result<void> Filler::Click(std::string_view id) { return forms::Click(Run.Life, TRY(Element(id))); }

bool Filler::Checked(std::string_view id) {
  static const std::string script = browser::PageScript(scripts::isChecked);
  if (Spec.ByLooks) hearOwnElements(Run, Spec.Root);
  return Run.Tab.Call<bool>(Run.Life, script, id).value_or(false);
}

std::string Filler::Read(const Control& control) const {
  static const std::string script = browser::PageScript("(id, kind) => shownIn(byId(id), kind)");
  return Run.Tab.Call<std::string>(Run.Life, script, control.ID, control.Kind).value_or("");
}

std::vector<Option> Filler::WaitOptions(std::string_view id, std::string_view selector, Duration limit) {
  static const std::string script = browser::PageScript(browser::Looking(scripts::listOptions));
  std::vector<Option> options;
  (void)ComesOfIt(Run, limit, [&] {
    if (auto found = Run.Tab.Call<std::vector<Option>>(Run.Life, script, id, selector)) options = std::move(*found);
    return !options.empty();
  });
  return options;
}

bool Filler::ConfirmCombo(const Control& control) {
  static const std::string script = browser::PageScript(scripts::confirmList);
  const auto options = WaitOptions(control.ID, "", 0s);
  if (options.empty()) return false;
  const auto button = Run.Tab.CallElement(Run.Life, script, options.front().ID, control.ID).value_or(std::nullopt);
  return button && forms::Click(Run.Life, *button) &&
         ComesTrue(Run, ChoiceShows, [&] { return WaitOptions(control.ID, "", 0s).empty(); });
}

void Filler::CloseCombo(const browser::Element& element, const Control& control) {
  static const std::string close = browser::PageScript(scripts::closeList);
  static const std::string inDialog = browser::PageScript(scripts::inDialog);
  static const std::string covered = browser::PageScript(scripts::isCovered);
  const auto isClosed = [&] {
    return WaitOptions(control.ID, "", 0s).empty() && !element.Call<bool>(Run.Life, covered).value_or(false) &&
           !element.Matches(Run.Life, "[aria-expanded=true]").value_or(false);  // the list may be open and empty
  };
  if (isClosed() || ConfirmCombo(control)) return;
  const auto options = WaitOptions(control.ID, "", 0s);
  (void)element.Call(Run.Life, close, options.empty() ? "" : options.front().ID);
  if (ComesOfIt(Run, 300ms, isClosed)) return;
  if (!element.Call<bool>(Run.Life, inDialog).value_or(true)) (void)Run.Tab.Press(Run.Life, browser::Escape);
}

static constexpr Duration ListStands = 400ms;

std::vector<Option> wholeList(Filler& filler, const Control& control, const std::string& selector,
                              std::vector<Option> options) {
  // If the page had nothing under way, the next look shows all options.
  if (!options.empty() && filler.Run.Activity && !filler.Run.Activity->Ahead(filler.Run.Life, ListStands))
    return filler.WaitOptions(control.ID, selector, 0s);
  const Time end = filler.Run.Clock->now() + SearchMost;
  for (Stillness stands(filler.Run, ListStands); !options.empty() && filler.Run.Clock->now() < end;) {
    std::string ids;
    for (const Option& option : options) ids += option.ID + " ";
    if (stands.Shows(ids) || !stands.Next()) break;
    options = filler.WaitOptions(control.ID, selector, 0s);
  }
  return options;
}

namespace {

std::vector<Option> openByKey(Filler& filler, const browser::Element& element, const Control& control) {
  const Run& run = filler.Run;
  // The key goes to the element with the focus, and would change another list's answer.
  (void)element.Focus(run.Life);
  if (!element.Call<bool>(run.Life, scripts::hasFocus).value_or(false)) return {};
  const std::string before = filler.Read(control);
  (void)run.Tab.Press(run.Life, browser::ArrowDown);
  auto options = filler.WaitOptions(control.ID, "", 400ms);
  // The key may have chosen the next option without opening the list.
  if (options.empty() && filler.Read(control) != before) filler.ClearText(element);
  return options;
}

std::vector<Option> openByArrow(Filler& filler, const browser::Element& element, const Control& control) {
  static const std::string script = browser::PageScript(scripts::listArrow);
  const Run& run = filler.Run;
  const auto arrow = filler.Spec.ByLooks ? element.CallElement(run.Life, script).value_or(std::nullopt) : std::nullopt;
  return arrow && Click(run.Life, *arrow) ? filler.WaitOptions(control.ID, "", 700ms) : std::vector<Option>();
}

std::vector<Option> openList(Filler& filler, const browser::Element& element, const Control& control,
                             bool again = true) {
  const Run& run = filler.Run;
  // A person would click the visible part of it.
  static const std::string visible = browser::PageScript(
      "function () { const drawn = seen(this) ? this : standIn(this); return drawn && underMouse(drawn) }");
  static const std::string watch = browser::PageScript(R"js(function () {
    new MutationObserver(() => this.ariaExpanded === 'true' && this.setAttribute('data-ql-opened', ''))
      .observe(this, {attributeFilter: ['aria-expanded']});
    // Options that are visible while the list is closed belong to another one, which the page may never close.
    inOneLook(() => rememberClosed(this));
    if (this.ariaExpanded === 'false') for (const one of deepAll(document, '[role=option]').filter(seen)) one.setAttribute('data-ql-before', idOf(this));
  })js");
  const auto drawn = element.CallElement(run.Life, visible).value_or(std::nullopt);
  if (again) (void)element.Call(run.Life, watch);
  if (!forms::Click(run.Life, drawn ? *drawn : element)) (void)element.Focus(run.Life);
  if (run.Activity && !run.Activity->Ahead(run.Life, ListStands))
    if (auto whole = filler.WaitOptions(control.ID, "", 0s); !whole.empty()) return whole;
  auto options = wholeList(filler, control, "", filler.WaitOptions(control.ID, "", 700ms));
  if (!options.empty()) return options;
  // The page may close all lists a moment later, because the field before was left.
  if (again && element.Matches(run.Life, "[data-ql-opened][aria-expanded=false]").value_or(false))
    return openList(filler, element, control, false);
  // A list that must be searched first has put the focus into its search field.
  static const std::string search = browser::PageScript(scripts::searchField);
  const auto searched = [&] { return run.Tab.CallElement(run.Life, search, control.ID).value_or(std::nullopt); };
  const auto field = searched();
  if (field && !element.Call<bool>(run.Life, scripts::hasFocus).value_or(true)) return {};
  // If the list stays closed, the key may choose the next option.
  std::array ways{openByKey, openByArrow};
  if (element.Matches(run.Life, "[aria-expanded=false]").value_or(false)) std::swap(ways[0], ways[1]);
  const bool calendar = filler.Spec.ByLooks && showsCalendar(filler, control);
  for (const auto& way : ways)
    if (options.empty() && !calendar) options = way(filler, element, control);
  // The arrow key may have taken the focus out of the search field.
  if (options.empty() && field && !searched()) (void)field->Focus(run.Life);
  return wholeList(filler, control, "", std::move(options));
}

}  // namespace

std::vector<Option> Filler::OpenCombo(const browser::Element& element, const Control& control) {
  static const std::string apart = browser::PageScript(scripts::listApart);
  auto options = openList(*this, element, control);
  if (Spec.ByLooks && !options.empty()) (void)Run.Tab.Call(Run.Life, apart, control.ID, options.front().ID);
  return options;
}

}  // namespace quillon::forms
