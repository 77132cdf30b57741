/*
 * Finds, clicks and reads the controls of a page, and opens and closes their lists of options.
 * Most of the looking is done by scripts that run in the page; where such a script fails while
 * reading, the caller gets an empty list or text, whereas finding and clicking an element report
 * their errors. Waiting rests on tests that are repeated while the page changes. A list is opened
 * by a click first and by the arrow key or its arrow button after that, and its options are read
 * again until they stand still.
 */
#include <array>

#include "adapters/outcomes.h"
#include "base/digest.h"
#include "base/text.h"
#include "base/written.h"
#include "forms/dates_internal.h"
#include "forms/filler_internal.h"
#include "forms/reading_internal.h"

namespace quillon::forms {

constexpr Duration SearchMost = 20s;

// Without MayTouch the tab isn't even asked for its address. With it, an address that can't be
// read ends in that error, so the caller doesn't go on.
Result<void> CheckDestination(const Run& run) {
  if (!run.MayTouch) return {};
  if (run.MayTouch(TRY(run.Tab.Address(run.Life)))) return {};
  return fail(adapters::ErrRecipeNotAuthorized);
}

// A click by script is the second choice, and mayLetGo has no part in it. Once the context has
// ended the first error is returned, so no second click follows.
Result<void> Click(const Context& context, const browser::Element& element, const std::function<bool()>& mayLetGo) {
  auto clicked = element.Click(context, mayLetGo);
  if (clicked || context.ended()) return clicked;
  return element.ClickByScript(context);
}

// Waits for least plus a random part of the span. With most at or below least the span is 0 and
// the pause is exactly least. A pause of zero or less doesn't sleep, but still reports a run that
// has ended.
Result<void> Pause(const Run& run, Duration least, Duration most) {
  const auto span = most > least ? static_cast<uint64_t>((most - least).count()) : 0;
  const Duration pause = least + Duration(span ? randomBelow(span) : 0);
  if (pause <= 0s) return run.Life.check();
  return run.Sleep(pause);
}

// The test comes before the clock, so it gets at least one look even with a limit of 0s. A false
// from AwaitChange ends the wait at once, however few looks there were.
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

// A line also counts as old when it is a part of an old one: after "3 results found", the line "3
// results" is dropped.
std::vector<std::string> newLines(const Run& run, const std::vector<std::string>& before) {
  std::vector<std::string> lines = linesOn(run);
  std::erase_if(lines, [&](const std::string& line) {
    return std::ranges::any_of(before, [&](const std::string& old) { return text::contains(old, line); });
  });
  return lines;
}

// The page gets 4s first, then rounds of 1s while it is still loading. Without an Activity nobody
// can tell whether it loads, so the first wait is all there is.
bool comesOfSearch(const Run& run, const std::function<bool()>& test) {
  using Steady = std::chrono::steady_clock;  // real time, because the page doesn't follow the run's clock
  const auto end = Steady::now() + SearchMost;
  bool came = ComesOfIt(run, 4s, test, 300ms);
  const auto isLoading = [&] { return run.Activity && run.Activity->Ahead(run.Life, 500ms); };
  while (!came && isLoading() && Steady::now() < end && !run.Life.ended()) came = ComesTrue(run, 1s, test);
  return came || test();
}

Result<browser::Element> Filler::Element(std::string_view id) const {
  static const std::string script = browser::PageScript("id => byId(id)");
  // The address is asked for before the element and checked before the result is used, so an
  // element of a page that may not be touched isn't handed out. A forbidden address also wins over
  // a failed search.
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

// Returns as soon as one option shows, so the list may still be growing; wholeList waits for the
// rest. A failed call counts as a look without options.
std::vector<Option> Filler::WaitOptions(std::string_view id, std::string_view selector, Duration limit) {
  static const std::string script = browser::PageScript(browser::Looking(scripts::listOptions));
  std::vector<Option> options;
  (void)ComesOfIt(Run, limit, [&] {
    if (auto found = Run.Tab.Call<std::vector<Option>>(Run.Life, script, id, selector)) options = std::move(*found);
    return !options.empty();
  });
  return options;
}

// True means that a button was clicked and that the options went away. If they stay, CloseCombo
// goes on with its other ways.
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
  // Escape could close the dialog around the field too, so it isn't pressed there, nor when the
  // page can't say whether there is a dialog.
  if (!element.Call<bool>(Run.Life, inDialog).value_or(true)) (void)Run.Tab.Press(Run.Life, browser::Escape);
}

static constexpr Duration ListStands = 400ms;

std::vector<Option> wholeList(Filler& filler, const Control& control, const std::string& selector,
                              std::vector<Option> options) {
  // If the page had nothing under way, the next look shows all options.
  if (!options.empty() && filler.Run.Activity && !filler.Run.Activity->Ahead(filler.Run.Life, ListStands))
    return filler.WaitOptions(control.ID, selector, 0s);
  // The ids in their order stand for the list when two looks are compared. A list that empties
  // meanwhile ends the loop and is returned empty.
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

// The second try passes false for again, so a list that the page closes by itself is opened once
// more, but not a third time.
std::vector<Option> openList(Filler& filler, const browser::Element& element, const Control& control,
                             bool again = true) {
  const Run& run = filler.Run;
  // A person would click the visible part of it.
  static const std::string visible = browser::PageScript(
      "function () { const drawn = seen(this) ? this : standIn(this); return drawn && underMouse(drawn) }");
  // The mark data-ql-opened stays when aria-expanded goes back to false. That is how the check for
  // a second try knows a list that was open for a moment.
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
  // The focus has gone to the search field, so the list wants a text first, and the key and the
  // arrow aren't tried. If the focus can't be told, the element counts as having it.
  if (field && !element.Call<bool>(run.Life, scripts::hasFocus).value_or(true)) return {};
  // If the list stays closed, the key may choose the next option.
  std::array ways{openByKey, openByArrow};
  if (element.Matches(run.Life, "[aria-expanded=false]").value_or(false)) std::swap(ways[0], ways[1]);
  // Where a calendar has come instead of options, neither of the two ways is tried on it.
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
  // The script needs the first option, so an empty list is left out.
  if (Spec.ByLooks && !options.empty()) (void)Run.Tab.Call(Run.Life, apart, control.ID, options.front().ID);
  return options;
}

}  // namespace quillon::forms
