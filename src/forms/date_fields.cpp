// Enters dates into calendars, lists, and fields for day, month and year.
#include <array>

#include "answers/dates.h"
#include "answers/options.h"
#include "answers/scopes.h"
#include "answers/spans.h"
#include "answers/times.h"
#include "base/pattern.h"
#include "base/text.h"
#include "base/written.h"
#include "forms/combobox_internal.h"
#include "forms/dates_internal.h"
#include "forms/filler_internal.h"
#include "forms/typing_internal.h"

namespace quillon::forms {

// The order in which a page writes a day with the name of its month: "28 May 1990". Empty for any other notation.
static std::string shapeWithName(std::string_view shown) {
  // The first notation that fits wins, so the order decides where several would do: "May 28, 1990"
  // fits both "MMM DD, YYYY" and "MMM D, YYYY", and the first of them is returned. Each day is
  // tried with no time before the four notations of a time.
  for (const std::string_view day :
       {"DD MMM YYYY", "D MMM YYYY", "DD-MMM-YYYY", "MMM DD, YYYY", "MMM D, YYYY", "MMMM D, YYYY", "D MMMM YYYY"})
    for (const std::string_view clock : {"", " HH:mm", ", HH:mm", " h:mm A", ", h:mm A"}) {
      std::string shape = fmt::format("{}{}", day, clock);
      // Being readable isn't enough. The date must also come out letter for letter as the page
      // wrote it, so "5 May 1990" fails "DD MMM YYYY", which writes "05 May 1990", and is found
      // with "D MMM YYYY".
      if (const auto read = answers::ReadWritten(shape, shown); read && read->Written(shape) == shown) return shape;
    }
  return {};
}

// These notations without repeats and without empty ones.
static std::vector<std::string> distinct(std::vector<std::string> shapes) {
  // The first of equal notations keeps its place, because the callers list them by preference and
  // try them in that order.
  std::vector<std::string> all;
  for (std::string& shape : shapes)
    if (!shape.empty() && std::ranges::find(all, shape) == all.end()) all.push_back(std::move(shape));
  return all;
}

// How a day or a month is written in the employer's country, and in the candidate's.
static std::array<std::string, 2> usualShapes(const Filler& filler, const browser::Element& element, bool month) {
  const answers::Resolver& known = filler.Known();
  const auto in = [&](const std::string& country) {
    // If the script fails, the notation is empty. Both callers pass the result through `distinct`,
    // which drops it.
    return element.Call<std::string>(filler.Run.Life, scripts::dateShape, country, month).value_or("");
  };
  // The callers unpack this by position: the employer's country first, then the candidate's.
  return {in(answers::JobCountry(known.Job(), known.Profile())), in(answers::HomeCountry(known.Profile()))};
}

// Returns the date as texts to type, the most likely notation first. A date whose day is 0 is a
// month and gets only notations without a day.
std::vector<std::string> writingsOf(const Filler& filler, const browser::Element& element, std::string_view question,
                                    const Date& date) {
  // Day and month can be confused only if the day could be a month and differs from it: 5 March
  // may be read as 3 May, but 25 March can't be misread, and 4 April is the same both ways.
  const bool month = date.Day == 0, eitherWay = !month && date.Day <= 12 && date.Day != date.Month;
  const answers::Resolver& known = filler.Known();
  auto [there, home] = usualShapes(filler, element, month);
  std::vector<std::string> texts =
      distinct({std::move(there), month ? "YYYY-MM" : "YYYY-MM-DD", std::move(home), month ? "MM/YYYY" : "DD/MM/YYYY"});
  // For such a date the notation with the year first goes to the front, where day and month can't
  // be swapped. The partition is stable, so the others keep their order of preference.
  if (eitherWay && answers::AsksInEnglishAbroad(question, answers::JobCountry(known.Job(), known.Profile())))
    std::ranges::stable_partition(texts, [](const std::string& shape) { return shape == "YYYY-MM-DD"; });
  for (std::string& text : texts) text = date.Written(text);
  return texts;
}

// Finds out which notation a field takes by entering a trial day in the wanted month and year.
// Returns the notation, or an empty string if none was taken. The field is left with whatever the
// last trial put there, so the caller still has to enter the real date.
std::string shapeTaken(Filler& filler, const browser::Element& element, const Control& control,
                       const FieldResult& field, Date date) {
  auto [there, home] = usualShapes(filler, element, false);
  std::vector<std::string> shapes =
      distinct({std::move(there), std::move(home), "DD/MM/YYYY", "MM/DD/YYYY", "YYYY-MM-DD", "DD.MM.YYYY", "YYYY/MM/DD",
                "DD-MM-YYYY", "MM/YYYY", "YYYY-MM", "MM.YYYY"});
  // "Select month"
  static const Pattern month(R"((?i)\b(?:month|m[eê]s|monat|mois)\b)");
  // The notations without a day are the last three in the list. This puts them first, and the
  // others remain as a fallback.
  if (month.matches(control.Placeholder)) std::ranges::rotate(shapes, shapes.end() - 3);
  if (date.At) {  // a field that takes no time ignores it
    std::vector<std::string> timed;
    // Only the preferred notation gets a time, in both clocks: "DD/MM/YYYY" gives "DD/MM/YYYY
    // HH:mm" and "DD/MM/YYYY hh:mm A". This must come after the rotation above, which may change
    // what is preferred.
    for (const std::string_view clock : {"HH:mm", "hh:mm A"}) timed.push_back(fmt::format("{} {}", shapes[0], clock));
    timed.emplace_back("YYYY-MM-DD HH:mm");
    shapes.insert(shapes.begin(), timed.begin(), timed.end());
  }
  // Must be taken before the day is changed below, because the real answer is announced again at
  // the end.
  const std::string wanted = date.ForInput("date");
  // Every month has a 28th, and 28 can't be a month. So a field that wants the month first can't
  // silently take "28/03/2027" for another day, as it could with "05/03/2027".
  date.Day = 28;
  filler.Expect(control, field, date.ForInput("date"), true);  // some pages save the date as soon as it is entered
  std::string own;  // what the page has entered itself: the key may choose the day that its calendar has highlighted
  // The notation is passed by reference because a trial may replace it with the one that the page
  // itself writes. What is returned can therefore be one that wasn't in the list.
  const auto taken = std::ranges::find_if(shapes, [&](std::string& shape) {
    const std::string written = date.Written(shape);
    // Once the page has shown a date of its own, only notations in which that date can be read are
    // still worth a trial.
    if (!own.empty() && !answers::ReadWritten(shape, own)) return false;
    if (filler.TypeAndEnter(element, written, control)) return objectionTo(filler, element).empty();
    const std::string shown = filler.Read(control);
    // A page may take digits and then show a month by name. Its own notation then replaces the one
    // that was tried.
    if (std::string named = shapeWithName(shown); !named.empty()) shape = std::move(named);
    if (!answers::ReadWritten(shape, shown)) return false;
    own = shown;
    const auto isDay = [&](std::string_view said, std::string_view) {  // "3/28/2027" for "03/28/2027"
      return answers::ReadWritten(shape, said) == date;
    };
    // The page holds some date now, but perhaps not the trial day. So the day is typed once more
    // in the page's notation, compared as a date and not as text, and it counts only if the page
    // raises no objection.
    return filler.TypeInto(element, date.Written(shape), control, {.Leave = true, .Equal = isDay}) &&
           objectionTo(filler, element).empty();
  });
  // Replaces the trial day as the expected value, also if no notation was taken. Otherwise the
  // 28th would remain the announced answer.
  filler.Expect(control, field, wanted, true);
  return taken == shapes.end() ? std::string() : *taken;
}

// For these types `fillDate` enters the date by clicks or part by part. Any other type gets its
// value set in one go.
bool isCalendarType(std::string_view type) { return type == "calendar" || type == "parts"; }

namespace {

// One field of a divided date or time, as the page script reports it: `of` tells which part it
// holds, `kind` how it is operated, `text` what belongs in it, and `right` whether it holds that
// already.
struct DatePart {
  std::string id, of, kind, text;
  bool right = false;
  static void fields(auto& self, auto&& field) {
    field("id", self.id);
    field("of", self.of);
    field("kind", self.kind);
    field("text", self.text);
    field("right", self.right);
  }
};

// Distributes an answer over the fields that belong together.
Result<void> fillParts(Filler& filler, std::string_view answer,
                       const std::function<Result<std::vector<DatePart>>()>& parts) {
  static const std::string choose = browser::PageScript(scripts::selectOptions);
  const Context& life = filler.Run.Life;
  for (const DatePart& part : TRY(parts())) {
    // A field that is already right isn't touched.
    if (part.right) continue;
    // An empty text means that this field has nothing that fits the answer. Fields before it may
    // have been filled by then.
    if (part.text.empty()) return fail(answers::NoOption(answer));
    const auto field = TRY(filler.Element(part.id));
    if (part.kind == "select") {
      // Whether the option was found isn't checked here. `isRight` below looks at all the fields
      // together.
      TRY(field.Call<bool>(life, choose, std::vector<std::string>{part.text}));
    } else if (part.kind == "list") {
      const int64_t number = text::integer(part.text).value_or(0);
      TRY(chooseInList(filler, part.id, [&](std::string_view option) {
        // A list may show the month as a number or by name: for the text "3", both "3" and "March"
        // are chosen.
        return text::integer(option) == number || text::monthNamed(text::trim(option)) == number;
      }));
    } else if (part.kind == "text") {
      TRY(filler.TypeInto(field, part.text, {.ID = part.id, .Kind = part.kind}));
    } else {
      TRY(forms::Click(life, field));
      // A button has done its work with the click. Other drawn fields need the click for the focus
      // and then the keys.
      if (part.kind != "button") TRY(pressKeys(filler.Run, part.text));
    }
  }
  const auto isRight = [&] {
    const auto now = parts();
    // An empty list must be excluded, because `all_of` is true for it, and fields that have
    // vanished would count as filled.
    return now && !now->empty() && std::ranges::all_of(*now, &DatePart::right);
  };
  if (ComesTrue(filler.Run, ChoiceShows, isRight)) return {};
  // Some fields take the 0 of "08" for the complete day.
  for (const DatePart& part : TRY(parts())) {
    // The second attempt types the number without its leading zero, "8" for "08", and only into
    // drawn fields that are still wrong.
    const auto number = text::integer(part.text);
    if (part.right || part.kind != "drawn" || !number) continue;
    TRY(forms::Click(life, TRY(filler.Element(part.id))));
    TRY(pressKeys(filler.Run, std::to_string(*number)));
  }
  return ComesTrue(filler.Run, ChoiceShows, isRight) ? Result<void>() : fail(NotKept(""));
}

// Enters a date that has one field for each part, and returns what the fields contain then. Some have no day, and some
// have a time too.
Result<std::string> fillDateParts(Filler& filler, const browser::Element& element, const Date& date) {
  static const std::string script = formScript(scripts::dateParts, {scripts::dateFields, scripts::clockFields});
  // A missing time is passed as 0, which is also midnight. That is why a form with a field for the
  // time is refused below if the date has none.
  const auto parts = [&] {
    return element.Call<std::vector<DatePart>>(filler.Run.Life, script, date.Year, date.Month, date.Day,
                                               date.At.value_or(0));
  };
  const auto all = TRY(parts());
  const auto asks = [&](std::string_view part) { return std::ranges::find(all, part, &DatePart::of) != all.end(); };
  // Checked before anything is entered, so that a date without a needed day or time leaves the
  // fields untouched.
  if ((asks("d") && date.Day == 0) || (asks("t") && !date.At)) return fail(NotDate(date.Plain()));
  std::string told = asks("t") ? date.Plain() : date.ForInput(asks("d") ? "date" : "month");
  TRY(fillParts(filler, told, parts));
  return told;
}

// The next step in an open calendar.
struct Move {
  // `id` is the element to use. `choose` is what to select or type there, and if it is empty, the
  // element is clicked. `state` describes the calendar, so that one can tell whether the last step
  // has had an effect.
  std::string id, choose, state;
  // last: this step chooses the date; more: a button must confirm it; month: only a month is asked for
  bool last = false, more = false, month = false;
  static void fields(auto& self, auto&& field) {
    field("id", self.id);
    field("choose", self.choose);
    field("state", self.state);
    field("last", self.last);
    field("more", self.more);
    field("month", self.month);
  }
};

}  // namespace

Result<void> fillClock(Filler& filler, const browser::Element& element, int time) {
  // The script gets the time as a number and works out the parts itself. The written time only
  // serves to name the answer if a part has no fitting entry.
  static const std::string script = formScript(scripts::clockParts, {scripts::clockFields});
  return fillParts(filler, answers::TimeWritings(time).front(),
                   [&] { return element.Call<std::vector<DatePart>>(filler.Run.Life, script, time); });
}

// Whether a field shows this day, in any notation.
static bool showsDay(std::string_view shown, const Date& date) {
  static const Pattern number(R"(\d+)");
  std::vector<int64_t> numbers;
  for (const Match& match : number.findAll(shown)) numbers.push_back(text::integer(match[0]).value_or(0));
  const auto has = [&](int part) { return std::ranges::find(numbers, part) != numbers.end(); };
  // The numbers may stand in any order, and the year may have two digits. If the month isn't there
  // as a number, any letter is taken as its name, whatever the language: "28 mai 90" shows 28 May
  // 1990.
  return has(date.Day) && (has(date.Year) || has(date.Year % 100)) &&
         (has(date.Month) || std::ranges::any_of(text::runes(shown), text::isLetter));
}

// The time that a text contains, besides a date.
static std::optional<int> timeShown(std::string_view shown) {
  // Finds "14:30", "14h30" and "2:30 pm". Only the first such time in the text counts.
  static const Pattern clock(R"((?i)\b\d{1,2}[:h]\d\d(?: ?[ap]\.? ?m)?)");
  const auto found = clock.find(shown);
  return found ? answers::ReadTime((*found)[0]) : std::nullopt;
}

// Whether a text shows this month, in any notation: "mar. 2018", "03/2018".
static bool showsMonth(std::string_view shown, const Date& date) {
  // Splits "mar. 2018" into "mar" and "2018", and "03/2018" into "03" and "2018". The year must
  // have all its digits here, since without a day there is less to tell the numbers apart.
  static const Pattern parts(R"(\d+|\p{L}+)");
  bool year = false, month = false;
  for (const Match& match : parts.findAll(shown)) {
    const int64_t number = text::integer(match[0]).value_or(0);
    year = year || number == date.Year;
    month = month || number == date.Month || text::monthNamed(match[0]) == date.Month;
  }
  return year && month;
}

static const std::string& nextMove() {
  // `showsCalendar`, `standsOpen` and `Leading` all use this one script, so a calendar that counts
  // as open is also one that can be led.
  static const std::string script = lookScript(
      scripts::leadCalendar, {scripts::dateFields, scripts::dateWheels, scripts::clockFields, scripts::calendarClock});
  return script;
}

bool showsCalendar(const Filler& filler, const Control& control) {
  return std::ranges::any_of(std::array{2000, 2100}, [&](int year) {  // many calendars only lead into one direction
    return filler.Run.Tab.Call<std::optional<Move>>(filler.Run.Life, nextMove(), control.ID, year, 1, 1, -1)
        .value_or(std::nullopt)
        .has_value();
  });
}

// The same for calendars that lead nowhere.
static bool standsOpen(const Run& run, const Control& control) {
  // The zeros are no real date. Only whether the script answers at all matters here.
  return run.Tab.Call<std::optional<Move>>(run.Life, nextMove(), control.ID, 0, 0, 0, -1)
      .value_or(std::nullopt)
      .has_value();
}

bool leaveCalendar(const Filler& filler, const browser::Element& element, const Control& control) {
  static const std::string close = browser::PageScript(scripts::closeList);
  const Run& run = filler.Run;
  const auto shows = [&] { return standsOpen(run, control); };
  // If no calendar is open, nothing is closed and the result is false, just as when one refuses to
  // close.
  if (!ComesOfIt(run, ChoiceShows, shows)) return false;
  (void)element.Call(run.Life, close, "");
  return ComesTrue(run, ChoiceShows, [&] { return !shows(); });
}

namespace {

// Walks through the calendar of a field.
class Leading {
 public:
  Leading(Filler& filler, const Control& control) : filler_(filler), control_(control) {}

  // Goes to a day or a month until `isDone` is true or no step leads on. When a range is entered, the first day stays
  // chosen.
  void to(const Date& date, bool takes, const std::function<bool()>& isDone) {
    // With `takes`, a step that chooses the date only ends the walk once `isDone` confirms it.
    // Without it, the first such step ends the walk unchecked, as the first day of a range needs.
    static const std::string choose = browser::PageScript(scripts::selectOptions);
    // enough for fifty years in steps of a month; some calendars take a day only with the second click
    constexpr int most = 600, mostEnds = 5;
    const Run& run = filler_.Run;
    // Forgets the state of an earlier walk. Otherwise the first step to the second day of a range
    // could be taken for no progress.
    move_ = {};
    for (int moves = 0, ends = 0;
         moves < most && ends < mostEnds && ComesTrue(run, ChoiceShows, [&] { return findNext(date); }); ++moves) {
      const auto part = filler_.Element(move_.id);
      // The page may have redrawn the element since the script named it. The attempt still counts
      // towards the limit, and then the next step is looked for again.
      if (!part) continue;
      if (move_.choose.empty())
        (void)forms::Click(run.Life, *part);
      else if (!part->Call<bool>(run.Life, choose, std::vector<std::string>{move_.choose}).value_or(false))
        (void)filler_.TypeInto(*part, move_.choose, {.ID = move_.id, .Kind = "text"}, {.Keys = true});
      ends += move_.last;
      // If a day needs two clicks, the first leaves `isDone` false, the loop goes on, and the
      // second ends it. If a button must confirm the day, the walk doesn't stop here but goes on
      // to that button.
      if (move_.last && (!takes || (!move_.more && ComesOfIt(run, 300ms, isDone)))) return;
    }
  }
  bool asksForMonth() const { return move_.month; }

 private:
  bool findNext(const Date& date) {
    const std::string before = move_.state;
    auto found = filler_.Run.Tab.Call<std::optional<Move>>(filler_.Run.Life, nextMove(), control_.ID, date.Year,
                                                           date.Month, date.Day, date.At.value_or(-1));
    // An unchanged state means that the page hasn't reacted yet, so the caller goes on waiting
    // instead of clicking twice. After a step that chose the date the same state is allowed,
    // because the day may need another click.
    if (!found || !*found || ((*found)->state == before && !move_.last)) return false;
    move_ = std::move(**found);
    return true;
  }
  // Both are references, so they must outlive the walk.
  Filler& filler_;
  const Control& control_;
  Move move_;
};

}  // namespace

// Whether the calendar is always visible and is itself the question.
static bool alwaysStands(const Filler& filler, const browser::Element& element) {
  return element.Matches(filler.Run.Life, "[data-ql-asks-day]").value_or(false);
}

// Returns the date as the field holds it after the walk, or an empty string if it doesn't show the
// wanted one. `isOpen` prevents the first click, which would close a calendar that is already
// open.
std::string leadCalendar(Filler& filler, const browser::Element& element, const Control& control, const Date& date,
                         bool isOpen) {
  const bool stands = alwaysStands(filler, element);
  if (!isOpen && !stands && !forms::Click(filler.Run.Life, element)) return "";
  Leading leading(filler, control);
  const auto held = [&]() -> std::string {
    const std::string shown = filler.Read(control);
    // A calendar that is itself the question must read exactly as the wanted day. The looser
    // comparisons below are for fields that write dates in their own way.
    if (stands) return shown == date.ForInput("date") ? shown : "";
    const auto time = timeShown(shown);
    if (date.At && time && time != date.At) return "";  // the time has its own field
    // For March 2018 without a day, "03/2018" fails `showsDay`, because there is no 0 in it. It is
    // accepted as a month, but only if the calendar has said that it asks for one.
    return showsDay(shown, date)                               ? time ? date.Plain() : date.ForInput("date")
                                         : leading.asksForMonth() && showsMonth(shown, date) ? date.ForInput("month")
                                                               : "";
  };
  const auto isHeld = [&] { return !held().empty(); };
  leading.to(date, true, isHeld);
  // Some calendars were open already, and the click has closed them. Others close as soon as they have a time, and
  // still need the day.
  if (!stands && !isHeld() && !showsCalendar(filler, control) && forms::Click(filler.Run.Life, element))
    leading.to(date, true, isHeld);
  return held();
}

// Enters a range: first the one end, then the other, in the same open calendar. Returns both days,
// or an empty string unless both can be seen afterwards.
std::string leadCalendar(Filler& filler, const browser::Element& element, const Control& control,
                         const std::pair<Date, Date>& days) {
  if (!alwaysStands(filler, element) && !forms::Click(filler.Run.Life, element)) return "";
  Leading leading(filler, control);
  // Both ends may have a field inside of the same frame.
  static const std::string both = browser::PageScript(R"js(function () {
    let box = up(this);
    for (let level = 0; box && level < 3 && deepAll(box, 'input').filter(seen).length < 2; ++level) box = up(box);
    const fields = box ? deepAll(box, 'input').filter(seen) : [];
    return fields.length === 2 ? fields.map(field => field.value).join(' – ') : '';
  })js");
  // The range may stand in the one field or be split over two neighbours, so either text may prove
  // it.
  const auto isHeld = [&] {
    const std::string shown = filler.Read(control),
                      whole = element.Call<std::string>(filler.Run.Life, both).value_or("");
    return std::ranges::any_of(std::array{shown, whole}, [&](const std::string& text) {
      return showsDay(text, days.first) && showsDay(text, days.second);
    });
  };
  // The field can't show both days yet, so this walk ends as soon as the first one is chosen.
  // Going on would click it again, which might end the range there.
  leading.to(days.first, false, isHeld);
  leading.to(days.second, true, isHeld);
  return isHeld() ? days.first.ForInput("date") + std::string(Span) + days.second.ForInput("date") : "";
}

bool showsNoCalendar(const Filler& filler, const Control& control) {
  return ComesOfIt(filler.Run, 500ms, [&] { return !showsCalendar(filler, control); });
}

bool opensCalendar(const Filler& filler, const browser::Element& element, const Control& control) {
  // The order matters: only if no calendar was there before the click can one that appears
  // afterwards be due to it.
  return showsNoCalendar(filler, control) && forms::Click(filler.Run.Life, element) &&
         ComesOfIt(filler.Run, 300ms, [&] { return showsCalendar(filler, control); });
}

bool opensOver(const Filler& filler, const browser::Element& element, const Control& control) {
  static const std::string covered = browser::PageScript(scripts::isCovered);
  const auto isCovered = [&] {  // or the calendar covers the field, so that nobody can type
    const Context& life = filler.Run.Life;
    return element.Call<bool>(life, covered).value_or(false) ||
           element.Matches(life, "input:read-only").value_or(false);
  };
  // The calendar is looked for only if the click has made typing impossible. `standsOpen` is used
  // so that calendars that lead nowhere count too.
  return forms::Click(filler.Run.Life, element) && ComesOfIt(filler.Run, 100ms, isCovered) &&
         ComesTrue(filler.Run, ChoiceShows, [&] { return standsOpen(filler.Run, control); });
}

std::optional<std::pair<Date, Date>> daysIn(const Filler& filler, std::string_view text) {
  const std::string home = answers::HomeCountry(filler.Known().Profile());
  // The same rule as in `Filler::DateIn`, so that a day is read alike alone and in a range. If the
  // home country isn't known, it is treated like "us".
  return answers::DaysIn(text, filler.Run.Clock->now(), !home.empty() && home != "us");
}

std::string fillSpan(Filler& filler, const browser::Element& element, const Control& control,
                     const std::pair<Date, Date>& days) {
  // The calendar comes first. Typing is left for text fields whose placeholder, label or help
  // names a notation, since otherwise the order of day and month would be a guess.
  if (std::string held = leadCalendar(filler, element, control, days); !held.empty()) return held;
  const std::string shape = answers::DateShapeIn(control.Placeholder, control.Label, control.Help);
  if (shape.empty() || control.Kind != "text") return "";
  std::vector<std::string> writings;
  // With "DD/MM/YYYY" the first text is "28/03/2027 - 02/04/2027". The others differ only in what
  // stands between the days.
  for (const std::string_view between : {" - ", " – ", " to ", " ~ "})
    writings.push_back(fmt::format("{}{}{}", days.first.Written(shape), between, days.second.Written(shape)));
  // The attempt with the calendar may have left one day behind, which would get mixed up with the
  // typed text.
  filler.ClearText(element);
  return typeOneOf(filler, element, writings, control, {}) ? filler.Read(control) : "";
}

FieldResult fillDate(Filler& filler, const browser::Element& element, const Control& control, FieldResult field,
                     const answers::Value& value, const std::optional<Date>& date) {
  if (isCalendarType(control.Type)) {
    // A time without a day can't be led to in a calendar, so this is left to the candidate with a
    // message of its own.
    if (!date && answers::ReadTime(value.Text))
      return Filler::Skipped(std::move(field), OnlyYours(i18n::T("only you can pick a time here",
                                                                 "só você pode escolher um horário aqui")));
    const bool month = date && date->Month > 0;  // it may not ask for a day
    if (!date || (date->Day == 0 && !month)) return Filler::Skipped(std::move(field), NotDate(value.Text));
    if (control.Type == "parts") {
      const auto held = fillDateParts(filler, element, *date);
      return held ? Filler::Filled(std::move(field), *held, value.Source)
                  : Filler::Skipped(std::move(field), held.error());
    }
    const std::string held = leadCalendar(filler, element, control, *date);
    if (held.empty()) {
      (void)element.Call(filler.Run.Life, scripts::setValue, "");  // removes any other day
      // An answer with only a month has failed because a day is missing, so the answer is named as
      // the reason and not the calendar.
      if (date->Day == 0) return Filler::Skipped(std::move(field), NotDate(value.Text));
      return Filler::Skipped(std::move(field), OnlyYours(i18n::T("only you can pick a day in this calendar",
                                                                 "só você pode escolher um dia neste calendário")));
    }
    return Filler::Filled(std::move(field), held, value.Source);
  }
  // A missing date gives an empty text, which is refused below. Setting it would empty the field
  // and then look like a success, as the field would show just what was wanted.
  const std::string wanted = date ? date->ForInput(control.Type) : "";
  if (wanted.empty()) return Filler::Skipped(std::move(field), NotDate(value.Text));
  if (auto set = element.Call(filler.Run.Life, scripts::setValue, wanted); !set)
    return Filler::Skipped(std::move(field), set.error());
  // That the script ran doesn't prove that the value stayed, because the page may change or drop
  // it. So the field is read again.
  if (const std::string shown = filler.Read(control); shown != wanted)
    return Filler::Skipped(std::move(field), NotKept(shown));
  return Filler::Filled(std::move(field), wanted, value.Source);
}

}  // namespace quillon::forms
