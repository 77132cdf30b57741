#include "answers/names_and_places.h"
#include "answers/options.h"
#include "answers/wording.h"
#include "base/pattern.h"
#include "base/text.h"
#include "forms/combobox_internal.h"
#include "forms/dates_internal.h"
#include "forms/phones_internal.h"
#include "forms/places_internal.h"
#include "forms/typing_internal.h"

namespace quillon::forms {

static constexpr int MostPages = 40;

void Combobox::open() {
  held = shown().Around;
  const std::vector<Option> before = filler.WaitOptions(control.ID, "", 0s);
  options = filler.OpenCombo(element, control);
  if (unfold()) options = filler.WaitOptions(control.ID, "", 0s);
  control.Multiple = takesSeveral();
  gather();
  for (const Option& one : before)
    if (!offers(options, one.Label)) others.push_back(one);
  // "Yes" and "No" allow only one choice, whatever the list says.
  if (!options.empty()) control.Multiple = control.Multiple && answers::TakesSeveral(offering());
  first = answers::Labels(options);
}

bool Combobox::opensDays() {
  const bool unsure = filler.Spec.ByLooks && showsNoCalendar(filler, control);
  open();
  if (!unsure || !options.empty() || !showsCalendar(filler, control)) return false;
  (void)element.Call(filler.Run.Life, "function () { this.setAttribute('data-ql-days', '') }");
  if (!leaveCalendar(filler, element, control)) (void)forms::Click(filler.Run.Life, element);
  return true;
}

// Many lists tell only when they are open that several options can be chosen: they say so, or have a tick box before
// each option.
bool Combobox::takesSeveral() const {
  static const std::string script = browser::PageScript(R"js((id, seemed) => {
    const choice = byId(id), boxes = choice ? [...drawnAround(choice)] : [];
    const said = boxes.find(box => box.hasAttribute('aria-multiselectable'))?.getAttribute('aria-multiselectable');
    // Only some of them may be ticked. If a ticked option has opened further ones, it is just the way to these.
    const ticked = boxes.some(box => box.matches('[role=checkbox], [role=menuitemcheckbox]') && textOf(box) === textOf(choice) && arrowIn(box) !== 'right');
    return said || String(ticked || (choice !== null && deepAll(choice, '[type=checkbox], [role=checkbox]').length > 0) || seemed);
  })js");
  if (options.empty()) return control.Multiple;
  return filler.Run.Tab.Call<std::string>(filler.Run.Life, script, options.front().ID, control.Multiple) == "true";
}

bool Combobox::asksForSeveral() const {
  static const std::string script = browser::PageScript(
      "text => OFFERS_SEVERAL.test(text) || ASKS_FOR_SEVERAL.test(text) || TAKES_SEVERAL.test(text)");
  return filler.Run.Tab.Call<bool>(filler.Run.Life, script, control.Label).value_or(false);
}

// The options that the list shows after it was scrolled on.
std::vector<Option> Combobox::drawnNext() const {
  constexpr Duration late = 60ms;
  const Run& run = filler.Run;
  if (!run.Activity || run.Activity->Ahead(run.Life, late)) (void)run.Sleep(late);
  return filler.WaitOptions(control.ID, "", 0s);
}

// Reads all options of a list that draws only the visible ones, by scrolling through it.
void Combobox::gather() {
  if (options.empty() || options.size() > 300) return;
  Option last = options.back();
  int page = 0;
  for (; page < MostPages && filler.ScrollOptions(last, false); ++page) {
    for (Option& option : drawnNext()) {
      last = option;
      if (!offers(options, option.Label)) options.push_back(std::move(option));
    }
  }
  endless = page == MostPages;  // the list is too long to be read as a whole
  if (page > 0) (void)filler.ScrollOptions(last, true);
}

// The option as the page shows it now. The list is scrolled if necessary.
std::optional<Option> Combobox::inView(const std::string& label) const {
  for (int page = 0; page < MostPages; ++page) {
    const auto now = page ? drawnNext() : filler.WaitOptions(control.ID, "", 300ms);
    const auto isOffered = [&](const Option& one) {
      return one.Label == label && std::ranges::find(options, one.ID, &Option::ID) != options.end();
    };
    // if several lists contain it, the option in the list that is open now
    auto found = std::ranges::find_if(now, isOffered);
    if (found == now.end()) found = std::ranges::find(now, label, &Option::Label);
    if (found != now.end()) return *found;
    if (now.empty() || !filler.ScrollOptions(now.back(), false)) break;
  }
  return std::nullopt;
}

std::optional<Option> Combobox::inViewAgain(const std::string& label) const {
  if (auto option = inView(label)) return option;
  if (unfold()) return inView(label);  // a tree may have been closed meanwhile
  const Run& run = filler.Run;
  const auto comes = [&] {
    return comesOfSearch(run, [&] {
      const auto now = filler.WaitOptions(control.ID, "", 0s);
      return offers(now, label);
    });
  };
  // The search may just be getting another answer, or the page has closed the list, which often empties the search
  // field.
  if (!sought.empty()) {
    if (!typed().empty() && comes()) return inView(label);
    comeToSearch();
    if (!searchField()) (void)filler.OpenCombo(element, control);
    clear();
    if (searchField() && filler.Insert(sought, true) && comes()) return inView(label);
  }
  // Another list may have closed late, and this one with it. Some lists open only when their field gets the focus.
  if (filler.WaitOptions(control.ID, "", 0s).empty()) (void)element.Blur(run.Life);
  if (filler.OpenCombo(element, control).empty()) return std::nullopt;
  (void)unfold();
  return inView(label);
}

std::optional<browser::Element> Combobox::searchField() const {
  static const std::string script = browser::PageScript(scripts::searchField);
  auto field = filler.Run.Tab.CallElement(filler.Run.Life, script, control.ID);
  return field ? std::move(*field) : std::nullopt;
}

// Puts the focus into the search field. Many lists show it above their options, while the focus is elsewhere.
void Combobox::comeToSearch() const {
  static const std::string script = browser::PageScript(R"js(id => {
    const choice = byId(id), writes = part => part.matches('input:not([type=checkbox], [type=radio], [type=button])') && !part.readOnly && seen(part);
    for (let box = choice; box && !box.matches('form, main, body'); box = drawnIn(box)) {
      const found = deepAll(box, FIELDS).filter(writes);
      if (found.length) return found.length === 1 && !found[0].hasAttribute('data-ql-of') ? found[0] : null;
    }
    return null;
  })js");
  if (searchField()) return;
  const Run& run = filler.Run;
  const auto now = filler.WaitOptions(control.ID, "", 0s);
  if (now.empty()) return;
  if (const auto field = run.Tab.CallElement(run.Life, script, now.front().ID).value_or(std::nullopt))
    (void)field->Focus(run.Life);
}

int Combobox::search(std::string_view value) {
  comeToSearch();
  if (!searchField()) return -1;
  const std::string whole = isPlace(intent) ? answers::CityOf(value) : std::string(value);
  const int pick = searchFor(whole, value);
  // Many searches find "55803, Duluth, Minnesota" only by its beginning.
  const std::string_view beginning = text::trim(text::cut(whole, ",").before);
  return pick >= 0 || taken || beginning == whole ? pick : searchFor(beginning, value);
}

// Types a text into the search. The options that show at first may be those from before, or only some of the new ones.
int Combobox::searchFor(std::string_view text, std::string_view value) {
  clear();  // removes what the page has entered, such as the town that belongs to a postal code
  searched = true;
  sought = text;
  held = shown().Around;
  const std::vector<std::string> before = answers::Labels(options);
  if (!filler.Insert(text, true)) return -1;
  int pick = -1;
  const auto offered = [&] {
    options = filler.WaitOptions(control.ID, "", 0s);
    compare(text);
    pick = fitting(value);
    return pick >= 0;
  };
  // Some lists only search when Enter is pressed: they say so, or still show the same options.
  static const Pattern enter(
      R"((?i)\b(press|hit|pressione|tecle|pulse|presione|dr[üu]cken|appuyez)\b.*\b(enter|return|intro|eingabe\w*|entr[ée]e)\b)");
  if (comesOfSearch(filler.Run, offered)) return pick;
  const bool waits = !before.empty() && answers::Labels(options) == before;
  if ((waits || enter.matches(control.Help + " " + control.Placeholder)) && pressEnterIn(filler.Run, control.ID))
    (void)comesOfSearch(filler.Run, [&] { return offered() || (taken = holds(value)); });
  return pick;
}

// Whether an option adds a new entry: "Create “glue press”", "+ Add glue press", or the entry alone.
static bool offersToAdd(std::string_view label, std::string_view entry) {
  static const Pattern adds(
      R"(^(?:press|hit|enter|return|to|or|click|add|create|new|use|tag|option|item|entry|as|a|an|the|this|your|own|)"
      R"(hinzufugen|hinzu|neu\w*|anlegen|erstellen|verwenden|enter|drucken|um|zu|adicionar|criar|nov[oa]|usar|para|)"
      R"(anadir|agregar|crear|nuev[oa]|ajouter|creer|nouve\w*|utiliser|toevoegen|maak|aggiungi|crea|nuov[oa]|dodaj|utworz|)"
      R"(lagg|till|skapa|tilfoj|opret|legg|opprett|ny|nytt)$)");
  const std::string all = answers::Normalize(label), own = answers::Normalize(entry);
  if (own.empty() || !answers::HasPhrase(all, own)) return false;
  const std::string rest = text::replaceAll(" " + all + " ", " " + own + " ", " ");
  return std::ranges::all_of(text::fields(rest), [&](std::string_view word) { return adds.matches(word); });
}

bool Combobox::add(const std::string& entry) {
  if (!searchField()) (void)filler.OpenCombo(element, control);
  if (!searchField()) return false;
  clear();
  searched = true;
  sought = entry;
  if (!filler.Insert(entry, true)) return false;
  const Option* found = nullptr;
  (void)comesOfSearch(filler.Run, [&] {
    options = filler.WaitOptions(control.ID, "", 0s);
    const int pick = answers::ChooseOption(entry, answers::Labels(options));
    const auto offer = std::ranges::find_if(options, [&](const Option& one) { return offersToAdd(one.Label, entry); });
    found = offer != options.end() ? &*offer : pick >= 0 ? &options[size_t(pick)] : nullptr;
    return found != nullptr;
  });
  const auto isTaken = [&] {  // text that is still in the search field isn't an entry yet
    return typed() != entry && answers::HasPhrase(shown().Around, answers::Normalize(entry));
  };
  if (found && filler.Click(found->Click) && ComesTrue(filler.Run, ChoiceShows, isTaken)) return true;
  return typed() == entry && pressEnterIn(filler.Run, control.ID) && ComesTrue(filler.Run, ChoiceShows, isTaken);
}

// Notices whether a search has found more than the list had shown. "No results" is new too, but doesn't begin with the
// typed text.
void Combobox::compare(std::string_view typed) {
  const std::string begins = answers::Normalize(typed);
  endless =
      endless || (!first.empty() && std::ranges::any_of(options, [&](const Option& one) {
        return answers::Normalize(one.Label).starts_with(begins) && std::ranges::find(first, one.Label) == first.end();
      }));
}

// The text to search for next after all that begin like this: "4322" after "4321". Empty when there is none.
static std::u32string following(std::u32string begins) {
  const auto goesOn = [](char32_t sign) {
    return (sign >= '0' && sign < '9') || (sign >= 'a' && sign < 'z') || (sign >= 'A' && sign < 'Z');
  };
  while (!begins.empty() && !goesOn(begins.back())) begins.pop_back();
  if (!begins.empty()) ++begins.back();
  return begins;
}

bool Combobox::showsOnlySome() {
  constexpr size_t few = 5;  // a list this short is surely complete
  constexpr int most = 3;    // searches
  if (endless || first.size() <= few || !above.empty() || !searchField()) return endless;
  if (!searched && !typed().empty()) return endless;  // a search would replace the option that the page has chosen
  const std::u32string last = text::runes(first.back()), before = text::runes(first[first.size() - 2]);
  std::u32string begins = last.substr(0, size_t(std::ranges::mismatch(last, before).in1 - last.begin()) + 1);
  searched = true;
  for (int searches = 0; searches < most && !(begins = following(begins)).empty(); ++searches, begins.pop_back()) {
    const std::string next = text::fromRunes(begins);
    clear();
    if (!filler.Insert(next, true)) break;
    const auto bringsMore = [&] {
      options = filler.WaitOptions(control.ID, "", 0s);
      compare(next);
      return endless;
    };
    if (comesOfSearch(filler.Run, bringsMore)) break;
  }
  return endless;
}

// Whether the list shows this value beside a search field that is empty again.
bool Combobox::holds(std::string_view value) const {
  const Shown now = shown();
  return options.empty() && now.Own.empty() && answers::HasPhrase(now.Around, answers::Normalize(value));
}

std::string Combobox::typed() const {
  const auto field = searchField();
  return field ? field->Call<std::string>(filler.Run.Life, "function () { return this.value ?? this.textContent }")
                     .value_or("")
               : "";
}

void Combobox::clear() const {
  if (const auto field = searchField(); field && !typed().empty()) filler.ClearText(*field);
}

void Combobox::clearAndClose() const {
  if (searched) clear();  // without a search, the text is the page's own choice
  filler.CloseCombo(element, control);
}

Combobox::Shown Combobox::shown() const {
  static const std::string script = browser::PageScript(
      "(id, kind) => ({around: shownIn(byId(id), kind), own: shownIn(byId(id), 'text') || textOf(byId(id))})");
  const Shown now = filler.Run.Tab.Call<Shown>(filler.Run.Life, script, control.ID, control.Kind).value_or(Shown());
  return {answers::Normalize(now.Around), answers::Normalize(now.Own)};
}

bool Combobox::isTaken(const Option& option) const {
  static const std::string script = browser::PageScript(R"js(id => {
    const option = byId(id), rows = option ? [option] : [];
    // The element that tells the state may be around the text.
    for (let row = option && up(option); row && textOf(row) === textOf(option) && !row.matches('[role=listbox], ul, ol'); row = up(row)) rows.push(row);
    const boxes = deepAll(rows.at(-1) || document, '[type=checkbox]');
    const says = /(^|[\s_-])(selected|checked|chosen)(?![\w-])/i;  // "active" only means that the mouse is there
    const drawn = [...rows, ...(option?.children || [])].some(part => says.test(part.getAttribute('class') || ''));
    return drawn || rows.some(row => ['aria-selected', 'aria-checked', 'data-selected'].some(name => row.getAttribute(name) === 'true')) || (boxes.length === 1 && boxes.some(isOn));
  })js");
  return filler.Run.Tab.Call<bool>(filler.Run.Life, script, option.ID).value_or(false);
}

bool Combobox::showsCode(std::string_view code) const {
  static const std::string script = browser::PageScript(R"js(function () {
    const letters = text => text.replace(/[\u{1F1E6}-\u{1F1FF}]/gu, sign => String.fromCharCode(sign.codePointAt(0) - 0x1F1E6 + 65));
    // Before a phone number, the code may stand beside the list or in the number's own field.
    let box = this;
    const numbers = () => deepAll(box, '[type=tel], [autocomplete^=tel], [inputmode=tel]').filter(field => field !== this);
    for (let level = 0; box && level < 6 && !numbers().length; ++level) box = up(box);
    const [number, other] = box ? numbers() : [];
    const isApart = part => part.matches('label, [role=listbox], [role=option]') || /absolute|fixed/.test(styleOf(part).position) || cameUp(this, part);
    const beside = number && !other && deepAll(box, FIELDS).filter(usable).length < 3 ? [rawText(box, isApart), /^\+\d{1,3}(?=\D|$)/.exec(number.value)?.[0]] : [];
    const told = [textOf(this), this.getAttribute('aria-label'), this.title, ...beside].map(text => clean(letters(text || '')));
    return told.flatMap(text => [text, text.split(': ')[1] || '']);
  })js");
  using Texts = std::vector<std::string>;
  return !code.empty() && std::ranges::any_of(element.Call<Texts>(filler.Run.Life, script).value_or(Texts()),
                                              [&](const std::string& told) { return showsDialCode(told, code); });
}

bool Combobox::has(const Option& option) const {
  if (showsCode(dialCodeIn(option.Label, false))) return true;
  return answers::HasPhrase(held, answers::Normalize(option.Label)) && isTaken(option);
}

bool Combobox::ticks(const std::vector<std::string>& labels) const {
  return !filler.WaitOptions(control.ID, "", 0s).empty() && std::ranges::all_of(labels, [&](const std::string& label) {
    const auto option = inView(label);
    return option ? isTaken(*option) : control.Multiple && !searched;
  });
}

bool Combobox::hides(const std::string& label, const std::vector<Option>& now) const {
  return control.Multiple && !now.empty() && !offers(now, label) &&
         std::ranges::all_of(now, [&](const Option& one) { return offers(options, one.Label); });
}

Result<void> Combobox::choose(const std::string& label, bool again) const {
  const std::string wanted = answers::Normalize(label);
  const Shown before = shown();
  Result<void> clicked;
  (void)ComesTrue(filler.Run, ChoiceShows, [&] {  // a late answer to the search may draw the list again
    const auto option = inViewAgain(label);
    clicked = option ? filler.Click(option->Click) : fail("option not found");
    return clicked || !clicked.error().is(ErrDisappeared);
  });
  if (!clicked) {
    clearAndClose();
    return fail("pick option: {}", clicked.error());
  }
  if (!control.Multiple) (void)filler.ConfirmCombo(control);
  constexpr std::string_view toldAloud =
      "function () { return /: (.+)$/.exec(this.getAttribute('aria-label') || '')?.[1] || '' }";
  const bool kept = ComesTrue(filler.Run, ChoiceShows, [&] {
    const Shown after = shown();
    if (!wanted.empty() && answers::HasPhrase(after.Around, wanted)) return true;
    if (showsCode(dialCodeIn(label, false))) return true;
    // If a list only shows a flag, screen readers are told its country: "Country: Brazil".
    const std::string told = answers::Normalize(element.Call<std::string>(filler.Run.Life, toldAloud).value_or(""));
    if (!told.empty() && answers::HasPhrase(wanted, told)) return true;
    const auto shortened = [&](const std::string& now, const std::string& then) {
      return !now.empty() && now != then && text::contains(wanted, now);
    };
    return shortened(after.Around, before.Around) || shortened(after.Own, before.Own);
  });
  std::vector<Option> now = filler.WaitOptions(control.ID, "", 0s);
  std::erase_if(now, [&](const Option& one) { return offers(others, one.Label); });
  if (opensOthers(now)) return fail(ErrBranch);  // the list now shows the way back to the first options
  // the control was drawn again; it is checked when the form is read next
  if (kept || !filler.Element(control.ID)) return {};
  // The field may only keep the text that was searched for: "55803" of "55803, Duluth, Minnesota".
  if (const std::string held = shown().Own; now.empty() && !held.empty() && text::contains(wanted, held)) return {};
  if (hides(label, now) && shown().Around != before.Around) return {};
  const auto option = std::ranges::find(now, label, &Option::Label);
  if (!now.empty() && (option == now.end() || opensBeside(now))) return fail(ErrBranch);
  // a slow page shows the choice later, and another click would undo it
  if (!now.empty() && isTaken(*option)) return {};
  // A late answer to the search may have replaced the list at that moment. And if the page had chosen the option
  // itself, such as the state of a postal code, the click has removed it.
  if (again) return choose(label, false);
  return chooseByKeys(label) ? Result<void>() : fail(NotChosen(label));
}

// For lists that only react to the keyboard: goes to an option with the arrow keys and presses Enter.
bool Combobox::chooseByKeys(const std::string& label) const {
  static const std::string script = browser::PageScript(R"js((id, options) => {
    const marked = named(byId(id), byId(id)?.getAttribute('aria-activedescendant') || '') || options.map(byId).find(one => one && isMarked(one));
    return marked ? wordsIn(marked) : '';
  })js");
  constexpr browser::Key arrows[] = {browser::ArrowDown, {"ArrowUp", "ArrowUp", 38, ""}};
  const Run& run = filler.Run;
  const auto now = filler.WaitOptions(control.ID, "", 0s);
  std::vector<std::string> ids;
  for (const Option& option : now) ids.push_back(option.ID);
  const auto marked = [&] { return run.Tab.Call<std::string>(run.Life, script, control.ID, ids).value_or(""); };
  if (ids.empty() || !element.Focus(run.Life)) return false;
  for (const browser::Key& arrow : arrows)
    for (std::string at = marked(), before = "-"; at != before;) {
      if (at == label)
        return run.Tab.Press(run.Life, browser::Enter) && ComesTrue(run, ChoiceShows, [&] {
                 return answers::HasPhrase(shown().Around, answers::Normalize(label));
               });
      before = at;
      if (!run.Tab.Press(run.Life, arrow)) return false;
      (void)ComesTrue(run, KeyShows, [&] { return (at = marked()) != before; });
    }
  return false;
}

Result<void> chooseInList(Filler& filler, const std::string& id, const std::function<bool(std::string_view)>& fits) {
  const Control control{.ID = id, .Kind = "combobox"};
  Combobox box{filler, control, TRY(filler.Element(id)), ""};
  box.open();
  const auto option = std::ranges::find_if(box.options, fits, &Option::Label);
  if (option != box.options.end()) return box.choose(option->Label);
  box.clearAndClose();
  return fail("option not found");
}

static bool scrollList(const Run& run, const Option& last, bool top, bool asks) {
  static const std::string script = browser::PageScript(scripts::scrollList);
  return run.Tab.Call<bool>(run.Life, script, last.Click, top, asks).value_or(false);
}

bool Filler::ScrollOptions(const Option& last, bool top) const { return scrollList(Run, last, top, false); }
bool Filler::MayScroll(const Option& last) const { return scrollList(Run, last, false, true); }

}  // namespace quillon::forms
