// Workday draws its lists, searches and dates itself. The filler learns here which they are and how they are filled.
#include <map>
#include <span>

#include "answers/intents.h"
#include "answers/names_and_places.h"
#include "answers/options.h"
#include "answers/scopes.h"
#include "answers/statements.h"
#include "answers/wording.h"
#include "apply/page.h"
#include "base/text.h"
#include "flows/old_address.h"
#include "flows/scripts_internal.h"
#include "flows/workday/workday_internal.h"
#include "profile/phones.h"

namespace quillon::flows::workday {

using answers::Control;
using answers::Labels;
using answers::Option;
using answers::Value;
using forms::Filler;

namespace {

// Finds the controls that Workday draws itself and fills them. WdWidgets::Controls lets a page
// script drop, add and reorder what the filler has found, and Fill then sends each control by its
// type and name to a helper: WdList for lists behind a button, promptPick for searches, typeDate
// for dates. After a click the helpers look at the page again until the choice shows, and fail if
// it doesn't in time. Between calls WdWidgets remembers a country just chosen, because the page
// redraws its fields after that, and the lists that couldn't be blanked.
constexpr size_t mostSkills = 10;
constexpr Duration listOpens = 1500ms, searchAnswers = 4s, pickHolds = 3s, redrawing = 2s, entriesShow = 1s;
constexpr int mostLevels = 4;  // of lists behind entries
constexpr int mostPages = 60;  // of a long list
// A pick is written like an entry, and is none.
constexpr std::string_view entries =
    R"([data-automation-id="promptOption"]:not([data-automation-id="selectedItem"] *))";
constexpr std::string_view phoneCodeField = R"([data-automation-id="formField-countryPhoneCode"])";

void escape(const Filler& filler) { (void)filler.Run.Tab.Press(filler.Run.Life, browser::Escape); }

// What was picked in a field, known by the element id of its search.
std::vector<std::string> picks(const Filler& filler, std::string_view id) {
  static const std::string script = wdScript(scripts::workdayPicks);
  using Texts = std::vector<std::string>;
  // A look that fails reads like a field without picks, so callers can't tell the two apart.
  return LookAt<Texts>(filler.Run, script, id).value_or(Texts());
}

// What a button says; nothing when it has gone.
std::optional<std::string> shownOn(const Filler& filler, std::string_view id) {
  static const std::string script = browser::PageScript("id => byId(id) && textOf(byId(id))");
  // A failed look and a missing button both end as nullopt.
  return LookAt<std::optional<std::string>>(filler.Run, script, id).value_or(std::nullopt);
}

}  // namespace

// ---- lists --------------------------------------------------------------------------------------------------------

Result<WdList> WdList::Open(Filler& filler, std::string_view id) {
  const auto button = TRY(filler.Element(id));
  WdList list{.ID = std::string(id)};
  list.Options = filler.OpenCombo(button, {.ID = list.ID, .Kind = "combobox"});
  return list;
}

// The option is a position in Options as Open read them, so a caller has to turn away -1 before it
// comes here. A click alone proves little: the button must come to show the label within
// pickHolds.
Result<std::string> WdList::Pick(Filler& filler, int option) const {
  const auto& [id, click, label, value, checked] = Options.at(option);
  if (auto clicked = filler.Click(click); !clicked) return fail("pick option: {}", clicked.error());
  const bool kept = forms::ComesTrue(filler.Run, pickHolds, [&] {
    const auto shown = shownOn(filler, ID);
    // Containing the label is enough, so a button that puts other words around it counts as well.
    return !shown || text::contains(*shown, label);  // some fields are drawn anew
  });
  if (!kept) return fail(forms::NotChosen(label));
  return label;
}

void WdList::Close(const Filler& filler) { escape(filler); }

// True only when the list has an entry that stands for no choice and the click on it went through.
// Without such an entry the list is closed again and the old choice stays; Clear then notes it as
// stale.
bool WdList::Unchoose(Filler& filler, std::string_view id) {
  static const Pattern unchosen(fmt::format("(?i){}", words::Unchosen));
  const auto list = Open(filler, id);
  if (!list) return false;
  const auto none =
      std::ranges::find_if(list->Options, [](const Option& option) { return unchosen.matches(option.Label); });
  if (none != list->Options.end()) return filler.Click(none->Click).has_value();
  Close(filler);
  return false;
}

// ---- searches -----------------------------------------------------------------------------------------------------

WdWanted WdWanted::Of(std::string_view intent, std::string_view text) {
  // For a place only the city is typed into the search, while Choose still judges the entries by
  // the whole text.
  const bool place = intent == answers::IntentLocation || intent == answers::IntentCity;
  return {.Text = std::string(text),
          .Search = place ? answers::CityOf(text) : std::string(text),
          .Choose = [intent = std::string(intent), text = std::string(text)](const auto& labels) {
            return answers::Choose(intent, text, labels);
          }};
}

namespace {

// The entries of a search. A long list holds only those around the ones in view, and that nothing was found is an entry
// too.
struct Entries {
  Filler& filler;
  // Only a view, so the id must outlive this object. Both users build it as a local beside an id
  // that their caller holds.
  const std::string_view id;

  std::vector<Option> shown(Duration limit = 0s) const { return filler.WaitOptions(id, entries, limit); }
  std::vector<std::string> inView() const { return Labels(shown()); }
  // True says that the list could be scrolled, not that other entries came: the wait ends after
  // entriesShow at the latest and its result is dropped. That is why all and click count their
  // pages.
  bool scroll(bool top) const {
    const auto before = shown();
    if (before.empty() || !filler.ScrollOptions(before.back(), top)) return false;
    (void)forms::ComesOfIt(filler.Run, entriesShow, [&] {
      const auto now = inView();
      return !now.empty() && now != Labels(before);
    });
    return true;
  }
  // Gathers the labels page by page; one that is seen on two pages is kept once, at its first
  // place. The loop ends when the list can't be scrolled, the run has ended or mostPages is
  // reached. If it has moved, the list goes back to the top, because click looks for a label
  // downwards only.
  std::vector<std::string> all() const {
    static const Pattern nothing(fmt::format("(?i){}", words::NoItems));
    std::vector<std::string> labels = inView();
    const auto add = [&](const std::string& label) {
      if (std::ranges::find(labels, label) == labels.end()) labels.push_back(label);
    };
    int page = 0;
    while (page < mostPages && !filler.Run.Life.ended() && scroll(false)) ++page, std::ranges::for_each(inView(), add);
    if (page > 0) (void)scroll(true);
    // Without this, a search that found nothing would offer its "no items" entry as a choice.
    std::erase_if(labels, [](const std::string& label) { return nothing.matches(label); });
    return labels;
  }
  // The entry behind a label may be out of view by now, so it is sought afresh on each page. It
  // looks at up to 61 views, the first and one after each of 60 scrolls, which is as far as all
  // can have read.
  Result<void> click(const std::string& label) const {
    for (int page = 0; page <= mostPages; ++page) {
      const auto now = shown();
      if (const auto found = std::ranges::find(now, label, &Option::Label); found != now.end())
        return filler.Click(found->Click);
      if (!scroll(false)) break;
    }
    return fail("option not found");
  }
  // The list that comes next. Nothing is looked for before Enter.
  Result<std::vector<std::string>> search(const browser::Element& input, std::string_view text) const {
    // Taken before Enter, to tell the answer from the old list. When the search brings the same
    // entries again, the wait runs its full searchAnswers and the list is read as it stands.
    const auto before = inView();
    TRY(input.Focus(filler.Run.Life));
    filler.ClearText(input);
    // An empty text leaves the field cleared and just presses Enter. promptPick uses that to get
    // the whole list back after a search for words the list doesn't know.
    if (!text.empty()) TRY(filler.Insert(text));
    TRY(filler.Run.Tab.Press(filler.Run.Life, browser::Enter));
    (void)forms::ComesTrue(filler.Run, searchAnswers, [&] {
      const auto now = inView();
      return !now.empty() && now != before;
    });
    return all();
  }
};

}  // namespace

Result<std::string> promptPick(Filler& filler, std::string_view id, const WdWanted& wanted) {
  const forms::Run& run = filler.Run;
  std::vector<std::string> before = picks(filler, id);
  // What is picked already is taken as the answer before anything is clicked, so filling a field
  // twice doesn't pick twice.
  if (const int there = wanted.Choose(before); there >= 0) return before[there];

  const auto input = TRY(filler.Element(id));
  TRY(forms::Click(run.Life, input));
  const Entries shown{filler, id};
  const auto first = shown.shown(listOpens);
  // To search is quicker than to look through a long list, which is done when the search doesn't know the words.
  const bool isLong = !first.empty() && filler.MayScroll(first.back());
  // A long list leaves labels empty, so nothing can be chosen yet and the search comes next. A
  // short one is read in full first and searched only if nothing in it fits.
  std::vector<std::string> labels = isLong ? std::vector<std::string>() : shown.all();
  int pick = wanted.Choose(labels);
  // The pick is a position in labels, so the two must change together. That is why labels is
  // assigned inside the call.
  if (pick < 0) pick = wanted.Choose(labels = TRY(shown.search(input, wanted.Search)));
  if (pick < 0 && isLong) pick = wanted.Choose(labels = TRY(shown.search(input, "")));
  // An entry may be the answer or only lead to a further list. Each round clicks one entry and
  // then either returns or chooses again from the list behind it. When nothing there fits, pick is
  // negative, the loop ends and the wanted text is reported as not found.
  for (int level = 0; pick >= 0 && level < mostLevels; ++level) {
    const std::string label = labels[pick];
    // Read anew for each level, so that only a pick which came from this click counts.
    before = picks(filler, id);
    const auto old = shown.inView();
    if (auto clicked = shown.click(label); !clicked) return fail("pick {}: {}", text::quoted(label), clicked.error());
    // Catches a field that holds one pick and replaces it. If "Canada" gives way to "Brazil", the
    // number of picks stays 1, but "Brazil" is there now and wasn't before.
    const auto holds = [&](const std::vector<std::string>& now) {
      return answers::ChooseOption(label, now) >= 0 && answers::ChooseOption(label, before) < 0;
    };
    bool picked = false;
    const bool answered = forms::ComesTrue(run, pickHolds, [&] {
      const auto now = picks(filler, id);
      // The picks are looked at before the list, because the entries may change after a real pick
      // too and would then pass for a further list.
      if ((picked = now.size() > before.size() || holds(now))) return true;
      const auto next = shown.inView();
      return !next.empty() && next != old && std::ranges::find(next, label) == next.end();  // a list behind the entry
    });
    if (picked) return label;
    // A run that has ended must be reported as that, not as a choice that didn't hold.
    TRY(run.Life.check());
    if (!answered) return fail(forms::NotChosen(label));
    pick = wanted.Choose(labels = shown.all());
  }
  return fail(answers::NoOption(wanted.Text));
}

// The picks are read once and taken out one at a time, each awaited until it has gone. The first
// one that can't be removed ends it with false, and those removed before it stay out.
bool dropPicks(Filler& filler, std::string_view id, const std::function<bool(const std::string&)>& keep) {
  static const std::string script = wdScript(scripts::workdayUnpick);
  for (const std::string& text : picks(filler, id)) {
    if (keep(text)) continue;
    // The button is looked up by the pick's text right before the click, since each removal may
    // redraw the others.
    const auto button = LookAt<std::string>(filler.Run, script, id, text);
    if (!button || button->empty() || !filler.Click(*button)) return false;
    const auto gone = [&] {
      const auto left = picks(filler, id);
      return std::ranges::find(left, text) == left.end();
    };
    if (!forms::ComesTrue(filler.Run, pickHolds, gone)) return false;
  }
  return true;
}

// ---- dates --------------------------------------------------------------------------------------------------------

namespace {

struct DatePart {
  std::string id, part, value;
  static void fields(auto& self, auto&& field) {
    field("id", self.id);
    field("part", self.part);
    field("value", self.value);
  }
  int wantedOf(const forms::Date& date) const {
    if (part == "Year") return date.Year;
    return std::max(1, part == "Month" ? date.Month : date.Day);  // what wasn't said begins with the first
  }
  bool shows(int wanted) const { return text::integer(text::trim(value)) == wanted; }
};

std::vector<DatePart> dateParts(const Filler& filler, std::string_view id) {
  static const std::string script = wdScript(scripts::workdayDateParts);
  using Parts = std::vector<DatePart>;
  auto parts = LookAt<Parts>(filler.Run, script, id).value_or(Parts());
  // wantedOf takes whatever is neither "Year" nor "Month" for the day, so a section without a name
  // must not reach it.
  std::erase_if(parts, [](const DatePart& part) { return part.part.empty(); });
  return parts;
}

}  // namespace

// Types the date section by section in the order of the page, and returns it in that order. With
// month, day and year, the 7th of March 2024 becomes "03/07/2024".
Result<std::string> typeDate(Filler& filler, std::string_view id, const forms::Date& date) {
  const forms::Run& run = filler.Run;
  const auto parts = dateParts(filler, id);
  if (parts.empty()) return fail("date sections not found");
  std::vector<std::string> typed;
  for (const DatePart& part : parts) {
    const int wanted = part.wantedOf(date);
    // Noted before the check below, so that the returned text also has the sections that were
    // right already.
    typed.push_back(fmt::format("{:02}", wanted));
    if (part.shows(wanted)) continue;
    const auto input = TRY(filler.Element(part.id));
    TRY(forms::Click(run.Life, input));
    // The digits have to replace what the section shows, not to follow it.
    TRY(input.SelectText(run.Life));
    for (const char digit : typed.back()) {  // real keys: inserted text never arrives
      TRY(run.Tab.Press(run.Life, browser::Digit(digit - '0')));
      TRY(forms::Pause(run, run.Pace.KeyMin, run.Pace.KeyMax));
    }
  }
  // The sections are read again, because parts still holds the values from before the typing. One
  // that doesn't show its number now makes the whole date fail.
  for (const DatePart& part : dateParts(filler, id))
    if (!part.shows(part.wantedOf(date))) return fail(forms::NotKept(part.value));
  return text::join(typed, "/");
}

// Stops at the first section that can't be found or clicked; those before it are blank by then. A
// date without sections has nothing to clear and gives true.
bool clearDate(Filler& filler, std::string_view id) {
  for (const DatePart& part : dateParts(filler, id)) {
    const auto input = filler.Element(part.id);
    if (!input || !forms::Click(filler.Run.Life, *input)) return false;
    filler.ClearText(*input);
  }
  return true;
}

// ---- phone numbers ------------------------------------------------------------------------------------------------

namespace {

// "55" of "Brazil (+55)"; empty without one.
std::string codeIn(std::string_view label) {
  static const Pattern code(R"(\+(\d+))");
  const auto found = code.find(label);
  return found ? std::string((*found)[1]) : "";
}

// The candidate may live elsewhere than his number: an international one names the code itself. Where several countries
// have it, his own comes first.
WdWanted phoneCode(const Filler& filler, const std::string& country) {
  WdWanted wanted = WdWanted::Of(answers::IntentCountry, country);
  // Without a code in the number the search goes by the country alone.
  const std::string known = profile::ReadPhone(filler.Known().ValueOf(answers::IntentPhone, "").Text).Code;
  if (known.empty()) return wanted;
  wanted.Search = "+" + known;
  // The country's own Choose is copied into the new function before it is replaced, so own is the
  // old one and the function doesn't call itself.
  wanted.Choose = [own = wanted.Choose, known](const std::vector<std::string>& labels) {
    const auto fits = [&](const std::string& label) { return codeIn(label) == known; };
    // With code "1" and Canada as the country, "Canada (+1)" wins even if "United States of
    // America (+1)" stands before it. With code "55" and Portugal, "Portugal (+351)" is refused
    // and the first label with +55 is taken. A label that names no code is trusted to be right.
    if (const int home = own(labels); home >= 0 && (fits(labels[home]) || codeIn(labels[home]).empty())) return home;
    const auto found = std::ranges::find_if(labels, fits);
    return found == labels.end() ? -1 : int(found - labels.begin());
  };
  return wanted;
}

}  // namespace

// Keeps the order and drops blanks and repeats: "SQL; Go, SQL" gives "SQL" and "Go". Repeats are
// found by exact text, so "sql" would stay beside "SQL".
std::vector<std::string> splitList(std::string_view text) {
  std::vector<std::string> list;
  for (const auto piece : text::splitWhere(text, [](char32_t c) { return c == ';' || c == ',' || c == '\n'; }))
    if (std::string entry(text::trim(piece)); !entry.empty() && std::ranges::find(list, entry) == list.end())
      list.push_back(std::move(entry));
  return list;
}

// ---- what the filler is told --------------------------------------------------------------------------------------

namespace {

// What the page script answers about the controls: drop and order hold element ids, add holds
// controls to put in, and over holds terms, of which just ID and Help are read.
struct Rewritten {
  std::vector<std::string> drop, order;
  std::vector<Control> add, over;
  static void fields(auto& self, auto&& field) {
    field("drop", self.drop);
    field("order", self.order);
    field("add", self.add);
    field("over", self.over);
  }
};

// What a field is for, in Workday's own words: "phoneNumber--phoneType".
std::string_view metaOf(const Control& control) {
  // The result is a view into control.Name, so it mustn't outlive the control. A name without "--"
  // is returned whole.
  const auto cut = text::cutLast(control.Name, "--");
  return cut.found ? cut.after : std::string_view(control.Name);
}

class WdWidgets final : public AddressWidgets {
 public:
  std::vector<Control> Controls(Filler& filler, std::vector<Control> found) override {
    static const std::string script = wdScript(scripts::workdayControls);
    std::vector<std::string> ids;
    // The ids of the options go along, because the script may name a control by one of them, as
    // the checks on drop and over below expect.
    for (const Control& control : found) {
      ids.push_back(control.ID);
      for (const Option& option : control.Options)
        if (!option.ID.empty()) ids.push_back(option.ID);
    }
    // The controls of this look belong to the page as it is now, so Fill needn't doubt them until
    // the next redrawing.
    redrawn = false;
    const auto seen =
        LookAt<Rewritten>(filler.Run, script, filler.Spec.Root, ids, repeatedNames, words::Unchosen, words::ResumeBox);
    if (!seen) return found;
    const auto dropped = [&](const std::string& id) { return std::ranges::find(seen->drop, id) != seen->drop.end(); };
    // A control also goes when the script adds one with the same id; otherwise the field would be
    // there twice.
    std::erase_if(found, [&](const Control& control) {
      return dropped(control.ID) ||
             std::ranges::any_of(control.Options, [&](const Option& option) { return dropped(option.ID); }) ||
             std::ranges::any_of(seen->add, [&](const Control& widget) { return widget.ID == control.ID; });
    });
    // He must have read what he agrees to.
    for (const Control& terms : seen->over)
      for (Control& control : found) {
        const bool isOver = control.ID == terms.ID || (control.LoneCheckbox() && control.Options[0].ID == terms.ID);
        // The terms go in front of the help just once: a control whose help contains them already
        // is left alone.
        if (isOver && !text::contains(control.Help, terms.Help) && answers::StatementIn(control).Whole)
          control.Help = text::squash(fmt::format("{} {}", terms.Help, control.Help));
      }
    found.insert(found.end(), seen->add.begin(), seen->add.end());
    // The keys are views into seen->order, which has to stay unchanged while the map is in use. An
    // id that comes twice keeps its first place: "a", "b", "a" gives a 0 and b 1.
    std::map<std::string_view, size_t> places;
    for (const std::string& id : seen->order) places.try_emplace(id, places.size());
    const auto place = [&](const Control& control) {
      const auto at = places.find(control.ID);
      return at == places.end() ? places.size() : at->second;
    };
    // Controls that the script didn't place all get the number behind the last one. The stable
    // sort then leaves them at the end in the order they had.
    std::ranges::stable_sort(found, {}, place);
    for (Control& control : found)
      if (control.Kind == "checkbox" && metaOf(control) == "disabilityStatus") control.Multiple = false;
    return AddressWidgets::Controls(filler, std::move(found));
  }

  // The order of the steps counts. A redrawing is waited for before anything else, lists with a
  // stale choice come before the usual ways, and nullopt says that nothing here has taken the
  // control.
  std::optional<FieldResult> Fill(Filler& filler, const Control& control, const FieldResult& field) override {
    const std::string_view meta = metaOf(control);
    awaitRedrawing(filler);
    // Only a redrawing can have removed the control since the last look, so the page isn't asked
    // otherwise.
    if (redrawn && !shownOn(filler, control.ID)) return gone(field);
    (void)AddressWidgets::Fill(filler, control, field);
    // Looked up after the base class has had its turn, because Clear, which overrides one of its
    // methods, is what puts lists in here.
    if (const auto old = stale.find(control.ID); old != stale.end())
      return fillStale(filler, control, field, old->second);
    // Only noted here, before the choice is made, together with the fields the page has now. The
    // next call of Fill compares the page with this.
    if (control.Type == "wd-select" && meta == "country") country = Country{control, fieldsOf(filler.Run)};
    if (control.Type == "wd-date") return fillDate(filler, control, field);
    if (control.Type == "wd-prompt") return fillPrompt(filler, control, field);
    // An answer that was reviewed isn't replaced by the default and falls through to the end.
    if (control.Type == "wd-select" && (meta == "phoneType" || meta == "phoneDeviceType") &&
        !isReviewed(filler.Want(field, control)))
      return choose(filler, control, field, words::MobilePhone);
    if (control.Type == "wd-select" && meta == "disabilityForm" && !isReviewed(filler.Want(field, control))) {
      // Not his, but the one to read the form in.
      static const std::string script = browser::PageScript(R"js(() => {
        const language = document.documentElement.lang;
        return /^(en|$)/i.test(language) ? '' : new Intl.DisplayNames(language, {type: 'language'}).of(language.slice(0, 2));
      })js");
      // For a page in "pt-BR" the script gives "português", the language's name for itself. For an
      // English page it gives an empty text, which choose passes over, so that "English" is left.
      const std::string ofThePage = LookAt<std::string>(filler.Run, script).value_or("");
      const words::Text languages[] = {ofThePage, "English"};
      return choose(filler, control, field, languages);
    }
    // The number goes in without its code only while the page shows a field for the code.
    // Otherwise the control isn't taken here.
    if (control.Kind == "text" && meta == "phoneNumber" && apply::Shows(filler.Run, phoneCodeField))
      if (const Value phone = filler.Want(field, control)) return fillPhone(filler, control, field, phone);
    return std::nullopt;
  }

 private:
  void Clear(Filler& filler, const Control& control) override {
    // A list is blank again only if it has an entry for that. If not, what it shows is kept in
    // stale, and fillStale must find another answer for it.
    if (control.Type != "wd-select")
      AddressWidgets::Clear(filler, control);
    else if (!WdList::Unchoose(filler, control.ID))
      stale[control.ID] = control.Value;
  }
  // A list that can't be blank again: what it shows was right for another address.
  static FieldResult fillStale(Filler& filler, const Control& control, FieldResult field, const std::string& shown) {
    Value value = filler.Want(field, control);
    const auto list = WdList::Open(filler, control.ID);
    if (!list) return Filler::Skipped(std::move(field), list.error());
    const auto labels = Labels(list->Options);
    field.Options = answers::OptionLabels(list->Options);
    // The known value is tried first, and only if nothing in the list fits it is the question
    // asked, with the labels at hand.
    int pick = value ? answers::Choose(field.Intent, value.Text, labels) : -1;
    if (pick < 0) {
      value = {.Text = filler.Ask(field, labels, control), .Source = "llm"};
      pick = answers::ChooseOption(value.Text, labels);
    }
    // Picking needs the list open, so it is closed only when there is nothing to pick. The error
    // then names the old choice that still stands.
    if (pick < 0) WdList::Close(filler);
    const auto picked = pick < 0 ? fail(forms::NotCleared(shown)) : list->Pick(filler, pick);
    if (!picked) return Filler::Skipped(std::move(field), picked.error());
    return Filler::Filled(std::move(field), *picked, value.Source);
  }

  struct Country {
    // A copy from before the choice, so its Value is what the button said then.
    Control control;
    std::string fields;  // of the page when it was chosen
  };
  // Another country has other fields for names and addresses. The page draws them a moment after the choice, and what
  // is filled in meanwhile gets lost.
  void awaitRedrawing(const Filler& filler) {
    // Taken out at once, so one choice is waited for at most once.
    const auto chosen = std::exchange(country, std::nullopt);
    // A button that still says the same means that the country didn't change, and no new fields
    // are to be expected.
    if (!chosen || shownOn(filler, chosen->control.ID) == chosen->control.Value) return;
    (void)forms::ComesTrue(filler.Run, redrawing, [&] { return fieldsOf(filler.Run) != chosen->fields; });
    awaitStill(filler.Run);
    redrawn = true;
  }
  // What is still asked is found again at the next look; the rest was for another country.
  static FieldResult gone(FieldResult field) {
    field.Source = "skipped";
    field.Required = false;
    return field;
  }

  // An answer that the user saw in the dry run. Nothing else that is known has this source.
  static bool isReviewed(const Value& value) { return value.Source == "llm"; }

  static FieldResult fillPhone(Filler& filler, const Control& control, FieldResult field, const Value& phone) {
    const std::string number = profile::ReadPhone(phone.Text).National;  // its code has a field of its own
    const auto input = filler.Element(control.ID);
    if (!input) return Filler::Skipped(std::move(field), input.error());
    const auto same = [](std::string_view shown, std::string_view wanted) {  // some pages write it their own way
      return answers::SameNumber(answers::IntentPhone, wanted, shown);
    };
    if (auto typed = filler.TypeInto(*input, number, control, {.Equal = same}); !typed)
      return Filler::Skipped(std::move(field), typed.error());
    return Filler::Filled(std::move(field), number, phone.Source);
  }

  // The first of these texts that the list has.
  static FieldResult choose(Filler& filler, const Control& control, FieldResult field,
                            std::span<const words::Text> wanted) {
    // The order of the wanted texts decides, not that of the list. If the list has none of them,
    // it is closed and the field is left for review.
    const auto list = WdList::Open(filler, control.ID);
    if (!list) return Filler::Skipped(std::move(field), list.error());
    field.Options = answers::OptionLabels(list->Options);
    for (const words::Text text : wanted) {
      const int pick = text.empty() ? -1 : answers::ChooseOption(text, Labels(list->Options));
      if (pick < 0) continue;
      const auto picked = list->Pick(filler, pick);
      if (!picked) return Filler::Skipped(std::move(field), picked.error());
      return Filler::Filled(std::move(field), *picked, "default");
    }
    WdList::Close(filler);
    field.NeedsReview = true;
    return Filler::Skipped(std::move(field));
  }

  static FieldResult fillDate(Filler& filler, const Control& control, FieldResult field) {
    Value value = filler.Want(field, control);
    // A signature is dated today whatever else is known, unless the user has reviewed another
    // date.
    if (metaOf(control) == "dateSignedOn" && !isReviewed(value)) value = {.Text = "today", .Source = "profile"};
    auto date = filler.DateIn(filler.AsDay(field, value.Text));
    if (!date) {
      // Asked only when the known value doesn't read as a date. An answer that is no date either
      // is noted as an error, while no answer just leaves the field skipped.
      value = {.Text = filler.Ask(field, {}, control), .Source = "llm"};
      date = filler.DateIn(filler.AsDay(field, value.Text));
      if (value && !date) field.Fail(forms::NotDate(value.Text));
    }
    if (!date) return Filler::Skipped(std::move(field));
    const auto typed = typeDate(filler, control.ID, *date);
    if (!typed) return Filler::Skipped(std::move(field), typed.error());
    return Filler::Filled(std::move(field), *typed, value.Source);
  }

  static FieldResult fillPrompt(Filler& filler, const Control& control, FieldResult field) {
    const std::string_view meta = metaOf(control);
    Value value = filler.Want(field, control);
    const bool skills = meta == "skills", code = meta == "countryPhoneCode" && !isReviewed(value);
    if (skills && !isReviewed(value)) {
      const auto& all = filler.Known().Profile().Skills;
      // Of 14 skills the first 10 are taken. They are joined with "; " because splitList takes the
      // text apart again below.
      value = {.Text = text::join(std::span(all.begin(), std::min(all.size(), mostSkills)), "; "), .Source = "profile"};
    }
    if (code) value = filler.Known().ValueOf(answers::IntentCountry, "");  // which code it is, phoneCode tells
    // The options are gathered only when the question has to be asked, since that opens the list
    // and may scroll through all of it.
    if (!value && filler.MayAsk(field)) {
      const auto labels = optionsOf(filler, control);
      field.Options = labels;
      value = {.Text = filler.Ask(field, labels, control), .Source = "llm"};
    }
    if (!value) return Filler::Skipped(std::move(field));

    const bool several = skills || control.Multiple;
    const auto& own = filler.Known().Profile().Skills;
    if (skills)  // of an older draft
      (void)dropPicks(filler, control.ID, [&](const std::string& pick) {
        // The list given to ChooseOption has one entry, so 0 is the only position that can mean a
        // match.
        return std::ranges::any_of(own, [&](const auto& skill) { return answers::ChooseOption(skill, {pick}) == 0; });
      });
    std::vector<std::string> picked, wanted = several ? splitList(value.Text) : std::vector{value.Text};
    // What a search has found is looked through first for the next one: that for "SQL" brings "PostgreSQL" as well.
    std::ranges::stable_sort(wanted, {}, &std::string::size);
    // A text that can't be picked doesn't stop the others: its error goes to the field, and what
    // was picked still counts. The shortest come first, as "SQL" with 3 characters before
    // "PostgreSQL" with 10.
    for (const auto& text : wanted) {
      // For a phone code the text is the candidate's country, and phoneCode turns it into a search
      // for the code of his number.
      auto pick = promptPick(filler, control.ID, code ? phoneCode(filler, text) : WdWanted::Of(field.Intent, text));
      if (pick)
        picked.push_back(std::move(*pick));
      else
        field.Fail(pick.error());
    }
    escape(filler);
    if (picked.empty()) return Filler::Skipped(std::move(field));
    // Where several are wanted, one that is missing doesn't call for a review by itself.
    field.NeedsReview = field.NeedsReview || (!field.Err.empty() && !several);
    return Filler::Filled(std::move(field), text::join(picked, ", "), value.Source);
  }

  // Opens the list just to read it and closes it again, so promptPick starts afresh. If it can't
  // be opened there are no labels, and the question is asked without them.
  static std::vector<std::string> optionsOf(Filler& filler, const Control& control) {
    const auto input = filler.Element(control.ID);
    if (!input || !forms::Click(filler.Run.Life, *input)) return {};
    const Entries shown{filler, control.ID};
    (void)shown.shown(listOpens);
    auto labels = shown.all();
    escape(filler);
    return labels;
  }

  // By control id, with the text shown. Entries aren't taken out, so a later Fill of the same list
  // goes to fillStale again.
  std::map<std::string, std::string> stale;  // lists with an old choice that can't be taken out
  // Set by one call of Fill and used up by the next.
  std::optional<Country> country;            // chosen just now
  bool redrawn = false;                      // since the last look at the form
};

}  // namespace

// Each call makes a new object, so stale lists and a chosen country aren't shared between two
// callers.
std::shared_ptr<forms::Widgets> wdWidgets() { return std::make_shared<WdWidgets>(); }

}  // namespace quillon::flows::workday
