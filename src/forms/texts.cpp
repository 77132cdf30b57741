// Types answers into text fields. The kind of field decides how an answer is written, and when the page counts as
// showing it.
#include "answers/amounts.h"
#include "answers/dates.h"
#include "answers/intents.h"
#include "answers/names_and_places.h"
#include "answers/options.h"
#include "answers/scopes.h"
#include "answers/spans.h"
#include "answers/times.h"
#include "answers/units.h"
#include "answers/wording.h"
#include "base/pattern.h"
#include "base/text.h"
#include "base/written.h"
#include "forms/amounts_internal.h"
#include "forms/dates_internal.h"
#include "forms/documents.h"
#include "forms/filler_internal.h"
#include "forms/phones_internal.h"
#include "forms/places_internal.h"
#include "forms/sliders_internal.h"
#include "forms/texts_internal.h"
#include "forms/typing_internal.h"
#include "judge/countries.h"
#include "judge/currencies.h"
#include "profile/phones.h"

namespace quillon::forms {
namespace {

// Whether a field is for the number of a document. The page may add its own signs between the digits.
bool isNumberOfADocument(std::string_view intent) {
  return intent == answers::IntentCPF || intent == answers::IntentPersonalData;
}
std::string withoutSigns(std::string_view text) {
  std::string kept;
  for (const char32_t rune : text::runes(text))
    if (text::isLetter(rune) || text::isNumber(rune)) text::append(kept, rune);
  return kept;
}
bool sameCharacters(std::string_view shown, std::string_view wanted) {
  const std::string plain = withoutSigns(wanted);
  return sameText(shown, wanted) || (!plain.empty() && withoutSigns(shown) == plain);
}

// For numbers that can't be typed: presses the buttons beside them.
bool pressSteps(const Filler& filler, const browser::Element& element, std::optional<int64_t> wanted) {
  constexpr int most = 100;
  static const std::string step = browser::PageScript(
      "function (more) { const steps = stepsOf(this); return steps && (more ? steps.more : steps.less) }");
  const Run& run = filler.Run;
  const auto shown = [&] {
    return element.Call<int64_t>(run.Life, "function () { return Number(this.value) }").value_or(-1);
  };
  int64_t now = shown();
  for (int presses = 0; wanted && now != *wanted && presses < most; ++presses) {
    const int64_t before = now;
    const auto button = element.CallElement(run.Life, step, now < *wanted).value_or(std::nullopt);
    if (!button || !Click(run.Life, *button) || !ComesTrue(run, ChoiceShows, [&] { return (now = shown()) != before; }))
      return false;
  }
  return wanted == now;
}

// The suggestions for the whole text. Each key may have brought up a list before.
std::vector<Option> suggestions(Filler& filler, const Control& control, const std::string& selector) {
  std::vector<Option> offers;
  (void)comesOfSearch(filler.Run, [&] {
    offers = filler.WaitOptions(control.ID, selector, 0s);
    return !offers.empty();
  });
  return wholeList(filler, control, selector, std::move(offers));
}

// Whether the entry is listed in the box around the field.
bool holdsEntry(const Run& run, const browser::Element& field, std::string_view entry) {
  static const std::string script =
      browser::PageScript("function () { const frame = frameAround(this); return frame && textOf(frame) }");
  const auto held = field.Call<std::optional<std::string>>(run.Life, script).value_or(std::nullopt);
  return held && answers::HasPhrase(answers::Normalize(*held), answers::Normalize(entry));
}

// Answers a single text field.
class TextField {
 public:
  TextField(Filler& filler, const FillerState& state, const Control& control, FieldResult field,
            std::optional<std::string> refused)
      : filler(filler),
        state(state),
        control(control),
        field(std::move(field)),
        refused(std::move(refused)),
        shape(dateShape()),
        date(answers::IsDateInput(control.Type) || isCalendarType(control.Type) || control.Type == "day" ||
             (!shape.empty() && !control.DatesRow)),
        numeric(control.Type == "number" || control.Type == "range" || control.Type == "stepper") {}

  FieldResult fill() {
    if (auto open = answer()) return *std::move(open);
    if (const std::optional<Error> wrong = Mistyped(field.Intent, value.Text)) return skipped(wrong);
    tidy();
    if (keepsToItself(filler, field, value.Text)) return planned(std::move(field), value.Text, value.Source);
    const auto element = filler.Element(control.ID);
    if (!element) return skipped(element.error());
    if (isPay() && numeric) value.Text = onStep(*element);
    if (control.IsScale() && control.Type != "range") return slide(*element);  // the browser's own takes a number
    if (control.Type == "clock") {
      const int time = answers::ReadTime(value.Text).value_or(0);
      const auto told = fillClock(filler, *element, time);
      return told ? filled(answers::TimeWritings(time).front()) : skipped(told.error());
    }
    if (const auto days = daysIn(filler, value.Text))
      if (const std::string held = fillSpan(filler, *element, control, *days); !held.empty()) return filled(held);
    expect();
    if (answers::IsDateInput(control.Type) || isCalendarType(control.Type))
      return fillDate(filler, *element, control, std::move(field), value, day());
    return type(*element);
  }

 private:
  // The notations in which an answer can be typed, the most likely one first, and the test for whether the page shows
  // it.
  struct Writing {
    std::vector<std::string> Texts;
    Filler::Same Equal = {};
  };

  std::string dateShape() const {
    std::string asked = refused ? answers::DateShapeIn("", "", *refused) : "";
    return asked.empty() ? answers::DateShapeIn(control.Placeholder, control.Label, control.Help) : asked;
  }
  FieldResult skipped(const std::optional<Error>& why) { return Filler::Skipped(std::move(field), why); }
  FieldResult filled(std::string_view text) { return Filler::Filled(std::move(field), text, value.Source); }
  bool isPay() const { return field.Intent == answers::IntentSalary || field.Intent == answers::IntentCurrentSalary; }
  bool isClock() const { return control.Type == "clock" || control.Type == "time"; }
  bool isPhone() const { return field.Intent == answers::IntentPhone; }

  // ---- the answer ----

  // The day that he has reviewed. It is recorded in this field's notation.
  std::optional<Date> day() const {
    auto known = answers::ReadWritten(shape, value.Text);
    if (!known) known = filler.DateIn(value.Text);
    // If only the month is known in which he began, its first day counts where a form asks for a day.
    if (known && known->Day == 0 && known->Month > 0 && control.About && known->Written(shape).empty()) known->Day = 1;
    return known;
  }
  // Whether the field is for a date though its type doesn't say so: its text, its neighbours or an error message tell.
  bool isDayAnyway() {
    const bool wanted = refused ? answers::WantsDate(*refused)
                                : field.Intent == answers::IntentNoticePeriod && answers::AsksForDay(control.Label);
    if (const std::string text = wanted ? filler.AsDay(field, value.Text) : value.Text; text != value.Text) {
      value.Text = text;
      isTurned = true;
    }
    return (wanted || control.DatesRow) && day().value_or(Date()).Month > 0;
  }
  // The site's error message may tell which notation it wants. Then the answer is written in that.
  std::optional<FieldResult> otherwise(const Error& why) const {
    FieldResult said = field;
    said.Value = value.Text;
    said.Fail(why);
    const bool tells = isPhone() ? !phoneAsAsked(filler, value.Text, said.Err).empty()
                       : date    ? !answers::DateShapeIn("", "", said.Err).empty()
                                 : hasOtherWriting(said);
    if (refused || said.ErrKind != adapters::FieldKind("refused") || !tells) return std::nullopt;
    return TextField(filler, state, control, field, std::move(said.Err)).fill();
  }
  std::optional<Error> unfit() {
    date = date && !answers::ReadTime(value.Text);  // the same calendars ask for times
    if (date && daysIn(filler, value.Text)) return {};
    if (isClock() && !answers::ReadTime(value.Text)) return NotDate(value.Text);
    // If only the year is known, "MM/YYYY" can't be filled in.
    if (const auto known = day(); date && (!known || (!shape.empty() && known->Written(shape).empty())))
      return NotDate(value.Text);
    if (numeric && std::ranges::none_of(value.Text, [](char c) { return c >= '0' && c <= '9'; }))
      return NotNumber(value.Text);
    return {};
  }
  // Whether a text field asks until when he had a job that he still has: the answer is "Present".
  bool goesOn() const {
    return control.Type == "text" && text::digitsOf(value.Text).empty() &&
           filler.Known().AskedOfHistory(control).value_or(answers::OfHistory()).Ends;
  }
  // The part of an answer for this field. "When are you away? From [ ] to [ ]" has two fields for one range, and a day
  // may have a field for its time.
  std::string ownPart(std::string text) const {
    static const Pattern first(
        R"(^(?:from|start|begin|first|von|beginn|erster|desde|inicio|primeiro?|primer|du|debut|premiere?|dal?|van|fran?|od)\b|\b(?:from|ab|von|desde|de|du|vanaf)$)"),
        last(
            R"(^(?:to|until|till|end|last|bis|ende|letzter|ate|fim|hasta|fin|ultim[oa]|au|al?|jusqu au|derniere?|tot|til|till|do)\b|\b(?:until|till|to|bis|ate|hasta|au|tot)$)");
    const size_t own = control.Label.rfind(": ");  // below a heading
    const std::string asked = answers::Normalize(control.Label.substr(own == std::string::npos ? 0 : own));
    const bool begins = first.matches(asked), ends = last.matches(asked);
    if (const auto days = begins != ends ? daysIn(filler, text) : std::nullopt)
      return (begins ? days->first : days->second).Plain();
    const auto pay = isPay() && begins != ends ? answers::SpanIn(text) : std::nullopt;
    if (pay) return begins ? pay->first : pay->second;
    const auto moment = isClock() ? filler.DateIn(text) : std::nullopt;
    return moment && moment->At ? answers::TimeWritings(*moment->At).front() : text;
  }
  // Finds the answer. Returns the field's record if there is none.
  std::optional<FieldResult> answer() {
    value = filler.Want(field, control);
    value.Text = ownPart(std::move(value.Text));
    // "To (MM/YYYY or Present)"
    const auto offered = [&](std::string_view text) {
      return answers::HasPhrase(answers::Normalize(text), answers::Normalize(value.Text));
    };
    if (value && (offered(control.Label) || offered(control.Placeholder) || offered(control.Help) || goesOn()))
      date = false;
    if (!date) date = isDayAnyway();
    if (!date) shape.clear();
    if (date) value.Text = filler.AsDay(field, std::move(value.Text));
    // "Soon" isn't a date. The service may know which day is meant; otherwise he must change his answer.
    const std::optional<Error> own = value ? unfit() : std::nullopt;
    if (value && !own) return std::nullopt;
    value = {.Text = filler.Ask(field, {}, control), .Source = "llm"};
    if (date) value.Text = filler.AsDay(field, std::move(value.Text));
    const bool busy = field.ErrKind == adapters::FieldKind("busy");
    if (!value) return skipped(busy ? std::nullopt : own);
    if (const std::optional<Error> why = unfit()) return skipped(own ? own : why);
    return std::nullopt;
  }
  // If an answer is split into several fields, keeps the part for this one.
  void takePart() {
    const auto part = state.Neighbours.Parts.find(control.ID);
    const std::string plain = withoutSigns(value.Text);
    if (part != state.Neighbours.Parts.end() && plain.size() == part->second.All)
      value.Text = plain.substr(part->second.From, part->second.Size);
  }
  // Tells the guard what will be entered. A month without a day is sent as it is written; a day may be sent in any
  // notation.
  void expect() const {
    const Date known = (date ? day() : filler.DateIn(value.Text)).value_or(Date());
    const std::string written = date ? known.Written(shape) : "";
    const bool whole = date ? written.empty() || answers::ReadWritten(shape, written).value_or(Date()).Day > 0
                            : known.Day > 0 && !isPhone();
    filler.Expect(control, field, whole ? known.ForInput("date") : date ? written : value.Text, whole);
  }
  // Adapts the answer to the kind of field.
  void tidy() {
    takePart();
    if (!date && !isPhone()) value.Text = answers::WithoutUnitBeside(std::move(value.Text), control.Affix);
    if (isPay()) {
      value.Text = answers::PayBeside(value.Text, field.Label, control.Affix, control.Placeholder);
      value.Text =
          answers::PayInUnits(std::move(value.Text), control.Affix,
                              fmt::format("{} {} {}", field.Label, answers::BriefHelp(control), control.Placeholder));
    }
    if (field.Intent == answers::IntentSalary && numeric)
      if (std::string amount = answers::AmountText(value.Text); !amount.empty()) value.Text = std::move(amount);
    const bool number = isPhone() || isNumberOfADocument(field.Intent);
    if ((numeric || refused) && !number && !date && !text::integer(value.Text))  // "5 years"
      if (std::string plain = plainNumber(value.Text); !plain.empty()) value.Text = std::move(plain);
    const bool whole = control.Type == "url" || (refused && isBareAddress(field, value.Text));
    if (whole && !text::contains(value.Text, ":")) value.Text = "https://" + value.Text;
    if (control.MaxLength > 0 && text::characters(value.Text) > size_t(control.MaxLength)) {
      // Half a name would be another name. But a letter may end after any sentence.
      const std::string_view start = text::firstCharacters(value.Text, size_t(control.MaxLength));
      const size_t end = start.find_last_of(".!?\n");
      if (end != start.npos && text::fields(start).size() > 5) value.Text = start.substr(0, end + 1);
    }
  }

  // The number that the field's steps allow: the browser doesn't send one in between. The next higher one is used, so
  // that he doesn't ask for less.
  std::string onStep(const browser::Element& element) const {
    static const std::string next = R"js(function (text) {
      const amount = Number(text), from = Number(this.min) || 0, checks = this.form && !this.form.noValidate;
      const step = this.step ? Number(this.step) : checks ? 1 : 0;
      if (!/^(number|range)$/.test(this.type) || !(step > 0) || !(amount > 0)) return text;
      const up = from + Math.ceil((amount - from) / step - 1e-9) * step;
      return this.max && up > Number(this.max) ? text : String(Number(up.toFixed(2)));
    })js";
    return element.Call<std::string>(filler.Run.Life, next, value.Text).value_or(value.Text);
  }

  // ---- into the page ----

  FieldResult slide(const browser::Element& element) {
    const auto span = answers::SpanIn(value.Text);
    std::vector<std::string> numbers;
    for (const std::string_view part :
         span ? std::vector<std::string_view>{span->first, span->second} : std::vector<std::string_view>{value.Text})
      numbers.push_back(plainNumber(part));
    const std::string asked = fmt::format("{} {}", control.Label, answers::BriefHelp(control));
    const bool thousands =
        control.Slides() && (countsThousands(filler, element) || answers::PayUnitIn(control.Affix, asked) == 1000);
    for (std::string& number : numbers)
      if (const double amount = text::number(number).value_or(0); thousands && amount >= 1000)
        number = fmt::format("{:g}", amount / 1000);
    const std::string said = text::join(numbers, Span);
    if (control.Slides() && said.empty()) {
      const auto moved = moveSliderTo(filler, element, value.Text);
      return moved ? filled(*moved) : skipped(moved.error());
    }
    if (!span && !thousands) filler.Expect(control, field, said);  // the page may send either number
    if (control.Slides()) {
      const auto moved = moveSlider(filler, element, numbers);
      return moved ? filled(said) : skipped(moved.error());
    }
    if (pressSteps(filler, element, text::integer(said))) return filled(said);
    return skipped(OnlyYours(i18n::T("only you can change this number", "só você pode mudar este número")));
  }

  Writing asPhone(const browser::Element& element) const {
    return {phoneWritings(filler, state, control, pickPhoneCountry(filler, element, value.Text), refused),
            [](std::string_view shown, std::string_view wanted) {
              return answers::SameNumber(answers::IntentPhone, wanted, shown);
            }};
  }
  Writing asPay() const {
    std::vector<std::string> texts = amountWritings(value.Text);
    // Many fields only take the amount of "58000 CAD", and may show a sign before it: "$58,000". That is the same if
    // the sign means his currency there, or the job is in a country with that currency.
    static const Pattern plain(R"(^(?:[A-Z]{3}|[A-Z]{0,2}\p{Sc})?\s*\d[\d.,\s]*(?:[A-Z]{3}|\p{Sc})?$)");
    const std::string_view paid = answers::CurrencyIn(value.Text),
                           there = judge::CountryCurrency(judge::PostingCountry(filler.Run.Applicant.Job));
    if (texts.size() < 2 && !paid.empty() && plain.matches(value.Text)) {
      if (paid == there) texts.push_back(answers::AmountText(value.Text));
      return {std::move(texts), [=](std::string_view shown, std::string_view wanted) {
                const std::string_view named = judge::SignedCurrency(shown, there);
                return sameText(shown, wanted) ||
                       ((named.empty() ? there : named) == paid && showsAmount(shown, answers::AmountText(wanted)));
              }};
    }
    if (texts.size() < 2) return {std::move(texts), sameText};
    const std::string amount = texts[1];
    return {std::move(texts),
            [amount](std::string_view shown, std::string_view) { return showsAmount(shown, amount); }};
  }
  Writing asDate() const {
    return {{value.Text}, [this](std::string_view shown, std::string_view wanted) {
              auto day = answers::ReadWritten(shape, shown);
              if (!day) day = filler.DateIn(shown);  // some pages write the month as a word
              return sameText(shown, wanted) || (day && day == answers::ReadWritten(shape, wanted));
            }};
  }
  // In the usual notation of the country. If the site has refused that, the next one is used.
  Writing asUsual(const browser::Element& element, const Date& known) const {
    std::vector<std::string> texts = writingsOf(filler, element, control.Label, known);
    if (refused && !isTurned) std::ranges::rotate(texts, texts.begin() + 1);
    return {std::move(texts), [](std::string_view shown, std::string_view wanted) {
              return answers::Normalize(shown) == answers::Normalize(wanted);  // the page may add its own signs
            }};
  }
  // In his own words if the field takes any text. In another notation only if there is a clock behind the field.
  Writing asTime(int time) const {
    std::vector<std::string> texts = answers::TimeWritings(time);
    if (control.Type == "text")
      texts.insert(texts.begin() + (text::contains(control.Placeholder, ":") ? 1 : 0), value.Text);
    return {std::move(texts),
            [time](std::string_view shown, std::string_view) { return answers::ReadTime(shown) == time; }};
  }
  Writing writing(const browser::Element& element) const {
    if (isPhone()) return asPhone(element);
    if (isNumberOfADocument(field.Intent)) return {{value.Text, withoutSigns(value.Text)}, sameCharacters};
    if (isPay()) return asPay();
    if (date && !shape.empty()) return asDate();
    if (const auto known = answers::ReadPlain(value.Text); known && !numeric) return asUsual(element, *known);
    if (const auto time = answers::ReadTime(value.Text)) return asTime(*time);
    if (!numeric) return {{value.Text}};
    return {{value.Text}, [](std::string_view shown, std::string_view wanted) {
              return sameText(shown, wanted) || showsAmount(shown, wanted);
            }};
  }

  FieldResult type(const browser::Element& element) {
    if (const std::string held = chosenAtOnce(element); !held.empty()) return filled(held);
    // If a calendar or clock opens under the mouse, it would enter what lies under the pointer. So the pointer is moved
    // onto the field first.
    const bool timed = !date && control.Type == "day" && answers::ReadTime(value.Text);
    if (date || timed) (void)element.Hover(filler.Run.Life.withTimeout(1s));
    const std::string reviewed = writeDay(element);
    const Suggesting* suggesting = isClock() ? nullptr : suggestingFor(element);
    auto [texts, equal] = writing(element);
    if (isBareAddress(field, value.Text)) texts.push_back("https://" + value.Text);
    const Filler::Typing how{.Leave = !suggesting, .Keys = suggesting != nullptr, .Equal = std::move(equal)};
    Result<void> typed = typeOneOf(filler, element, texts, control, how);
    if (!typed)  // "Enter as 555-555-5555"
      if (auto again = otherwise(typed.error())) return *std::move(again);
    // Some calendars and clocks drop what wasn't confirmed with Enter.
    if (!typed && date) typed = filler.TypeAndEnter(element, value.Text, control);
    for (size_t i = 0; !typed && timed && i < texts.size(); ++i)
      typed = filler.TypeAndEnter(element, texts[i], control);
    const auto isEmptied = [&] { return text::isBlank(filler.Read(control)); };
    if (typed && date && asksDay && leaveCalendar(filler, element, control) && ComesOfIt(filler.Run, 300ms, isEmptied))
      typed = fail(NotKept(""));
    // A calendar that can't read a typed day can still be used with the mouse.
    if (const auto known = day(); !typed && known && asksDay) {
      filler.ClearText(element);
      if (const std::string held = leadCalendar(filler, element, control, *known); !held.empty()) return filled(held);
    }
    if (!typed) {
      if (adapters::FieldErrorOf(typed.error()).Kind == adapters::FieldKind("not_kept")) filler.ClearText(element);
      return skipped(typed.error());
    }
    field = filled(reviewed.empty() ? value.Text : reviewed);
    return suggesting ? pick(element, *suggesting) : std::move(field);
  }
  // If a calendar opens over the field, the day is chosen there. Many calendars read only a part of a typed time.
  // Returns what the field holds then; empty when the day must be typed.
  std::string chosenAtOnce(const browser::Element& element) {
    if (const std::string told = filler.AsDay(field, value.Text);
        !date && filler.Spec.ByLooks && control.Type == "text" && filler.DateIn(told).value_or(Date()).Day > 0 &&
        opensCalendar(filler, element, control)) {
      date = asksDay = true;
      value.Text = told;
    }
    const auto known = asksDay && shape.empty() ? day() : std::nullopt;
    if (!known || !(opensOver(filler, element, control) || known->At)) return {};
    return leadCalendar(filler, element, control, *known, showsCalendar(filler, control));
  }
  // Writes a day as the field wants it. If only the page knows that notation, this returns an unambiguous one for the
  // record.
  std::string writeDay(const browser::Element& element) {
    const auto known = day();
    if (!known) return {};
    std::string reviewed;
    if (shape.empty() && asksDay) {
      shape = shapeTaken(filler, element, control, field, *known);
      reviewed = answers::ReadWritten(shape, known->Written(shape)).value_or(*known).Plain();
    }
    if (std::string written = known->Written(shape); !written.empty()) value.Text = std::move(written);
    return reviewed;
  }

  // ---- fields that suggest ----

  // Many fields only keep an answer that was chosen from their suggestions.
  static const Suggesting& byLooks() {
    static const Suggesting any{
        "[aria-autocomplete=list], [aria-autocomplete=both], .ui-autocomplete-input, .tt-input, .pac-target-input", ""};
    return any;
  }
  const Suggesting* suggestingFor(const browser::Element& element) const {
    const auto fits = [&](const Suggesting& one) {
      return element.Matches(filler.Run.Life, one.Input).value_or(false);
    };
    const auto known = std::ranges::find_if(filler.Spec.Autocomplete, fits);
    if (known != filler.Spec.Autocomplete.end()) return &*known;
    // A field for a place may require a suggestion to be chosen, and nothing tells that beforehand.
    return filler.Spec.ByLooks && (isPlace(field.Intent) || fits(byLooks())) ? &byLooks() : nullptr;
  }
  // If the field is blank afterwards and the chosen entry stands beside it, the field is really a list.
  FieldResult picked(const browser::Element& element, const std::string& choice) {
    const Run& run = filler.Run;
    const auto isApart = [&] { return text::isBlank(filler.Read(control)) && holdsEntry(run, element, choice); };
    if (ComesOfIt(run, 300ms, isApart)) knowAsList(run, element);
    return filled(choice);
  }
  // For pages that search by the name of the town alone, and empty the field if nothing was chosen.
  FieldResult pickTown(const browser::Element& element) {
    const std::string town(answers::CityOf(value.Text));
    std::vector<Option> offers;
    if (town != value.Text && filler.TypeInto(element, town, control, {.Leave = false, .Keys = true}))
      offers = suggestions(filler, control, "");
    field.Options = answers::OptionLabels(offers);  // he may know which one is his
    const int pick = choosePlace(filler.Known(), value.Text, answers::Labels(offers));
    if (pick >= 0 && filler.Click(offers[size_t(pick)].Click)) return picked(element, offers[size_t(pick)].Label);
    (void)element.Blur(filler.Run.Life);
    return skipped(answers::NoOption(value.Text));
  }
  FieldResult pick(const browser::Element& element, const Suggesting& suggesting) {
    const Run& run = filler.Run;
    const auto offers = suggestions(filler, control, suggesting.Options);
    const std::vector<std::string> labels = answers::Labels(offers);
    int pick = isPlace(field.Intent) ? choosePlace(filler.Known(), value.Text, labels)
                                     : answers::ChooseOption(value.Text, labels);
    if (&suggesting == &byLooks() && (offers.empty() || pick < 0)) {
      (void)element.Blur(run.Life);
      const auto isEmptied = [&] { return text::isBlank(filler.Read(control)); };
      if (isPlace(field.Intent) && ComesOfIt(run, 300ms, isEmptied)) return pickTown(element);
      const bool suggests = !offers.empty() && element.Matches(run.Life, suggesting.Input).value_or(false);
      field.NeedsReview = field.NeedsReview || suggests;
      return std::move(field);
    }
    if (pick < 0 && !isPlace(field.Intent) && !offers.empty()) pick = 0;
    if (pick >= 0) {
      const auto clicked = filler.Click(offers[pick].Click);
      if (clicked) return picked(element, offers[pick].Label);
      field.Fail(errorf("pick suggestion: {}", clicked.error()));
    }
    // Many pages empty the field if it is left without a choice.
    (void)element.Blur(run.Life);
    (void)AwaitReaction(run, 300ms);
    if (text::isBlank(filler.Read(control))) return skipped(answers::NoOption(value.Text));
    // Other pages ignore a text that wasn't chosen. The user may still want to send it when he has seen that.
    field.NeedsReview = field.NeedsReview || !field.Err.empty() || !state.Answers.SeenAsIs(field);
    return std::move(field);
  }

  Filler& filler;
  const FillerState& state;
  const Control& control;
  FieldResult field;
  answers::Value value = {};
  const std::optional<std::string> refused;  // the site's error message about an earlier notation of the answer
  std::string shape;                         // the notation of dates in this field; empty if it names none
  bool date;
  bool asksDay = control.Type == "day";  // it has a calendar that may read any notation
  // the answer "2 weeks" was turned into the day on which they end, which the user hasn't seen yet
  bool isTurned = false;
  const bool numeric;
};

}  // namespace

bool isBareAddress(const FieldResult& field, std::string_view text) {
  static const Pattern address(R"(^[\w-]+(\.[\w-]+)+(/\S*)?$)");
  constexpr std::string_view links[] = {answers::IntentLinkedIn, answers::IntentGitHub, answers::IntentPortfolio};
  return address.matches(text) &&
         (text::contains(text, "/") || std::ranges::find(links, field.Intent) != std::end(links));
}

void knowAsList(const Run& run, const browser::Element& field) {
  static const std::string script = browser::PageScript("function () { markList(this) }");
  (void)field.Call(run.Life, script);
}

// Adds an entry: by choosing a suggestion, or else with the key Enter.
static bool enterOne(Filler& filler, const Control& control, const FieldResult& field, const std::string& entry) {
  const Run& run = filler.Run;
  const auto element = filler.Element(control.ID);  // some pages draw the field again with each entry
  if (!element) return false;
  if (holdsEntry(run, *element, entry)) return true;
  if (!element->Focus(run.Life) || !filler.Insert(entry, true)) return false;
  const auto offers = suggestions(filler, control, "");
  const std::vector<std::string> labels = answers::Labels(offers);
  const int pick =
      isPlace(field.Intent) ? choosePlace(filler.Known(), entry, labels) : answers::ChooseOption(entry, labels);
  const bool taken =
      pick >= 0 ? bool(filler.Click(offers[size_t(pick)].Click)) : bool(run.Tab.Press(run.Life, browser::Enter));
  return taken && ComesTrue(run, ChoiceShows, [&] { return text::isBlank(filler.Read(control)); });
}

std::vector<std::string> entriesOf(const FieldResult& field, std::string_view value) {
  const std::string lines = isPlace(field.Intent) ? std::string(answers::CityOf(value))
                                                  : text::replaceAll(text::replaceAll(value, ";", "\n"), ",", "\n");
  std::vector<std::string> entries;
  for (const std::string_view line : text::split(lines, "\n"))
    if (const auto entry = text::trim(line); !entry.empty()) entries.emplace_back(entry);
  return entries;
}

// Whether the field collects entries. That may only show when it takes the first one.
static bool takesFirst(Filler& filler, const Control& control, const FieldResult& field) {
  constexpr size_t longest = 3;  // words; anything longer is a sentence
  static const std::string framed =
      browser::PageScript("function () { return !hasEdge(this) && !this.value && frameAround(this) !== null }");
  const Run& run = filler.Run;
  const answers::Value value = control.Type == "text" ? filler.Want(field, control) : answers::Value();
  const std::vector<std::string> entries = entriesOf(field, value.Text);
  const auto isLong = [](const std::string& entry) { return text::fields(entry).size() > longest; };
  if (entries.size() < 2 || std::ranges::any_of(entries, isLong) || keepsToItself(filler, field, value.Text))
    return false;
  const auto element = filler.Element(control.ID);
  if (!element || !element->Call<bool>(run.Life, framed).value_or(false)) return false;
  filler.Expect(control, field, value.Text);
  if (!element->Focus(run.Life) || !filler.Insert(entries[0], true)) return false;
  const auto isTaken = [&] { return text::isBlank(filler.Read(control)) && holdsEntry(run, *element, entries[0]); };
  if (pressEnterIn(run, control.ID) && ComesOfIt(run, 300ms, isTaken)) return true;
  filler.ClearText(*element);
  return false;
}

bool asksForKey(const Control& control) {
  static const Pattern asks(
      R"((?i)(press|hit|pression\w*|tecl\w*|apert\w*|puls\w*|presion\w*|dr[üu]ck\w*|appuy\w*|druk|premi|tryck|trykk?|naci[śs]nij).{0,20}\b(enter|intro|eingabetaste|entr[ée]e|invio|retur)\b)");
  return asks.matches(fmt::format("{}\n{}\n{}", control.Label, control.Placeholder, control.Help));
}

bool takesEntries(Filler& filler, const Control& control, const FieldResult& field) {
  return control.Type == "entries" ||
         (control.Kind == "text" && (asksForKey(control) || takesFirst(filler, control, field)));
}

FieldResult fillEntries(Filler& filler, const Control& control, FieldResult field) {
  const answers::Value value = filler.Want(field, control);
  if (!value) return Filler::Skipped(std::move(field));
  if (keepsToItself(filler, field, value.Text)) return planned(std::move(field), value.Text, value.Source);
  Control list = control;
  list.Kind = "select";
  list.Multiple = true;
  for (std::string& entry : entriesOf(field, value.Text))
    list.Options.push_back({.Label = std::move(entry), .Checked = true});
  filler.Expect(list, field, value.Text);
  for (const Option& entry : list.Options)
    if (!enterOne(filler, control, field, entry.Label))
      return Filler::Skipped(std::move(field), NotKept(filler.Read(control)));
  return Filler::Filled(std::move(field), value.Text, value.Source);
}

FieldResult fillText(Filler& filler, const FillerState& state, const Control& control, FieldResult field) {
  const auto found = state.Refused.find(field.Label);
  std::optional<std::string> refused;
  if (found != state.Refused.end()) refused = found->second;
  return TextField(filler, state, control, std::move(field), std::move(refused)).fill();
}

}  // namespace quillon::forms
