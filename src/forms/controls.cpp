#include "answers/amounts.h"
#include "answers/intents.h"
#include "answers/names_and_places.h"
#include "answers/options.h"
#include "answers/scopes.h"
#include "answers/statements.h"
#include "answers/wording.h"
#include "base/pattern.h"
#include "base/text.h"
#include "forms/dates.h"
#include "forms/documents.h"
#include "forms/filler_internal.h"
#include "profile/phones.h"

namespace quillon::forms {
namespace {

std::string joined(const Control& control, const std::vector<int>& picks) {
  std::vector<std::string_view> labels;
  for (const int pick : picks) labels.push_back(control.Options[pick].Label);
  return text::join(labels, ", ");
}

// Numbers of documents: the page may write them with its own signs between the digits.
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

// How a phone number can be typed, the clearest way first. Masked and short fields leave no room for the country's
// code, and need none where the candidate lives.
std::vector<std::string> phoneWritings(const Filler& filler, const FillerState& state, const std::string& number) {
  const profile::Phone phone = profile::ReadPhone(number);
  if (state.Neighbours.DialApart && !phone.Code.empty()) return {phone.National};
  std::vector<std::string> writings{number, (phone.Code.empty() ? "" : "+") + phone.Digits};
  // Sites that object to signs in a number are more than those that want them.
  if (filler.Spec.ByLooks) std::swap(writings[0], writings[1]);
  const std::string home = answers::HomeCountry(filler.Known().Profile());
  if (!phone.Code.empty() && !home.empty() && home == answers::JobCountry(filler.Run.Applicant.Job))
    writings.push_back(phone.National);
  return writings;
}

// A slider that the page has drawn follows the arrow keys.
bool moveSlider(const Filler& filler, const browser::Element& element, std::optional<int64_t> wanted) {
  constexpr int most = 300;
  const Context& life = filler.Run.Life;
  const auto shown = [&] {
    return element.Call<double>(life, "function () { return Number(this.getAttribute('aria-valuenow')) }").value_or(0);
  };
  if (!wanted || !element.Focus(life)) return false;
  const auto goal = double(*wanted);
  double now = shown();
  const bool up = now < goal;
  for (int presses = 0; presses < most && (up ? now < goal : now > goal); ++presses) {
    const double before = now;
    const browser::Key key =
        up ? browser::Key{"ArrowRight", "ArrowRight", 39, ""} : browser::Key{"ArrowLeft", "ArrowLeft", 37, ""};
    if (!filler.Run.Tab.Press(life, key)) return false;
    if (!ComesTrue(filler.Run, 300ms, [&] { return (now = shown()) != before; })) return false;
  }
  return now == goal;
}

// What a field suggests for the whole text: each key may have brought a list of its own.
std::vector<Option> suggestions(Filler& filler, const Control& control, const std::string& selector) {
  constexpr Duration still = 400ms;
  std::vector<Option> offers;
  (void)comesOfSearch(filler.Run, [&] {
    offers = filler.WaitOptions(control.ID, selector, 0s);
    return !offers.empty();
  });
  const Time end = filler.Run.Clock->now() + SearchMost;
  for (Stillness stands(filler.Run, still); !offers.empty() && filler.Run.Clock->now() < end;) {
    std::string ids;
    for (const Option& offer : offers) ids += offer.ID + " ";
    if (stands.Shows(ids) || !filler.Run.Sleep(Look)) break;
    offers = filler.WaitOptions(control.ID, selector, 0s);
  }
  return offers;
}

}  // namespace

bool isPlace(std::string_view intent) { return intent == answers::IntentLocation || intent == answers::IntentCity; }

namespace {

const Pattern& postal() {
  static const Pattern pattern(R"([ ,]+(\d{5}(-\d{3,4})?)\b)");
  return pattern;
}
std::string codeIn(std::string_view text) {
  const auto found = postal().find(text);
  return found ? std::string((*found)[1]) : std::string();
}

}  // namespace

int choosePlace(const Filler& filler, std::string_view place, std::vector<std::string> options) {
  const auto plain = [](std::string_view text) { return postal().replaceAll(text, ""); };
  const std::string home = filler.Known().Profile().Basics.Location;
  const std::vector<std::string> given = options;
  for (std::string& option : options) option = plain(option);
  const int pick = answers::ChoosePlace(plain(place), plain(home), options);
  if (pick < 0) return pick;
  // The same town may stand there once for each part of it: only the one where he lives is right.
  std::vector<int> parts;
  for (size_t i = 0; i < options.size(); ++i)
    if (options[i] == options[size_t(pick)] && given[i] != given[size_t(pick)]) parts.push_back(int(i));
  if (parts.empty()) return pick;
  parts.push_back(pick);
  const std::string own = codeIn(codeIn(place).empty() ? std::string_view(home) : place);
  const auto his = std::ranges::find_if(parts, [&](int part) { return codeIn(given[size_t(part)]) == own; });
  return own.empty() || his == parts.end() ? -1 : *his;
}

std::optional<Date> Filler::DateIn(std::string_view text) const {
  const std::string home = answers::HomeCountry(Known().Profile());
  return ReadDate(text, Run.Clock->now(), !home.empty() && home != "us");
}

std::string Filler::AsDay(const FieldResult& field, std::string text) const {
  if (field.Intent != answers::IntentNoticePeriod || DateIn(text)) return text;
  std::string day = answers::DayAfterNotice(text, Run.Clock->now());
  return day.empty() ? text : day;
}

// ---- text ---------------------------------------------------------------------------------------------------------

FieldResult fillText(Filler& filler, const FillerState& state, const Control& control, FieldResult field) {
  Run& run = filler.Run;
  answers::Value value = filler.Want(field, control);
  std::string shape = DateShapeIn(control.Placeholder, control.Label, control.Help);
  const bool date =
      IsDateInput(control.Type) || isCalendarType(control.Type) || control.Type == "day" || !shape.empty();
  // A reviewed date stands there as this field writes it.
  const auto day = [&] {
    const auto written = ReadWritten(shape, value.Text);
    return written ? written : filler.DateIn(value.Text);
  };
  if (date) value.Text = filler.AsDay(field, std::move(value.Text));
  const bool numeric = control.Type == "number" || control.Type == "range";
  const auto unfit = [&]() -> std::optional<Error> {
    if (date && !day()) return NotDate(value.Text);
    if (numeric && std::ranges::none_of(value.Text, [](char c) { return c >= '0' && c <= '9'; }))
      return NotNumber(value.Text);
    return {};
  };
  // "Soon" is no date: the service may know which one it means. Where it doesn't, his own answer is what has to change.
  if (const std::optional<Error> own = value ? unfit() : std::nullopt; !value || own) {
    value = {.Text = filler.Ask(field, {}, control), .Source = "llm"};
    if (date) value.Text = filler.AsDay(field, std::move(value.Text));
    const bool busy = field.ErrKind == adapters::FieldKind("busy");
    if (!value) return Filler::Skipped(std::move(field), busy ? std::nullopt : own);
    if (const std::optional<Error> why = unfit()) return Filler::Skipped(std::move(field), own ? own : why);
  }

  if (field.Intent == answers::IntentSalary && (numeric || answers::NumericOnly(field.Label)))
    if (std::string amount = answers::AmountText(value.Text); !amount.empty()) value.Text = std::move(amount);
  const bool phone = field.Intent == answers::IntentPhone, document = isNumberOfADocument(field.Intent);
  if (const std::optional<Error> wrong = Mistyped(field.Intent, value.Text))
    return Filler::Skipped(std::move(field), wrong);
  if (numeric && !phone && !document && !text::integer(value.Text))  // "5 years"
    if (std::string number = plainNumber(value.Text); !number.empty()) value.Text = std::move(number);
  if (control.Type == "url" && !text::contains(value.Text, ":")) value.Text = "https://" + value.Text;
  const bool pay = field.Intent == answers::IntentSalary || field.Intent == answers::IntentCurrentSalary;
  if (!phone && !document && !pay && text::fields(value.Text).size() > 1)
    value.Text = answers::Truncate(value.Text, control.MaxLength);

  if (keepsToItself(filler, field, value.Text)) return planned(std::move(field), value.Text, value.Source);
  const auto element = filler.Element(control.ID);
  if (!element) return Filler::Skipped(std::move(field), element.error());
  if (control.Type == "slider") {
    const std::string number = plainNumber(value.Text);
    filler.Expect(control, field, number);
    if (!moveSlider(filler, *element, text::integer(number)))
      return Filler::Skipped(std::move(field),
                             OnlyYours(i18n::T("only you can move this slider", "só você pode mover este controle")));
    return Filler::Filled(std::move(field), number, value.Source);
  }
  filler.Expect(control, field, date ? day().value_or(Date()).ForInput("date") : value.Text, date);

  if (IsDateInput(control.Type) || isCalendarType(control.Type))
    return fillDate(filler, *element, control, std::move(field), value, day());
  std::string
      reviewed;  // a date whose form only the page knows stands in the record so that it can be read one way only
  if (const auto known = day()) {
    if (shape.empty() && control.Type == "day") {
      shape = shapeTaken(filler, *element, control, field, *known);
      reviewed = known->ForInput("date");
    }
    if (std::string written = known->Written(shape); !written.empty()) value.Text = std::move(written);
  }

  const Suggesting* suggesting = nullptr;
  for (const Suggesting& pair : filler.Spec.Autocomplete)
    if (element->Matches(run.Life, pair.Input).value_or(false)) {
      suggesting = &pair;
      break;
    }
  // Many fields keep only what was picked from their suggestions.
  static const Suggesting byLooks{
      "[aria-autocomplete=list], [aria-autocomplete=both], .ui-autocomplete-input, .tt-input, .pac-target-input", ""};
  if (!suggesting && filler.Spec.ByLooks && element->Matches(run.Life, byLooks.Input).value_or(false))
    suggesting = &byLooks;
  std::vector<std::string> writings{value.Text};
  Filler::Typing how{.Leave = !suggesting, .Keys = suggesting != nullptr};
  if (phone) {
    writings = phoneWritings(filler, state, pickPhoneCountry(filler, *element, value.Text));
    how.Equal = [](std::string_view shown, std::string_view wanted) {
      return answers::SameNumber(answers::IntentPhone, wanted, shown);
    };
  } else if (document) {
    writings.push_back(withoutSigns(value.Text));
    how.Equal = sameCharacters;
  } else if (pay) {
    writings = amountWritings(value.Text);
    how.Equal = [](std::string_view shown, std::string_view wanted) { return sameText(shown, wanted); };
    if (writings.size() > 1)
      how.Equal = [amount = writings[1]](std::string_view shown, std::string_view) {
        return showsAmount(shown, amount);
      };
  } else if (date && !shape.empty()) {
    how.Equal = [&shape](std::string_view shown, std::string_view wanted) {
      return sameText(shown, wanted) ||
             (ReadWritten(shape, shown) && ReadWritten(shape, shown) == ReadWritten(shape, wanted));
    };
  } else if (numeric) {
    how.Equal = [](std::string_view shown, std::string_view wanted) {
      return sameText(shown, wanted) || showsAmount(shown, wanted);
    };
  }
  static const Pattern bareAddress(R"(^[\w-]+(\.[\w-]+)+/\S+$)");
  if (bareAddress.matches(value.Text)) writings.push_back("https://" + value.Text);
  Result<void> typed = typeOneOf(filler, *element, writings, control, how);
  if (!typed && date)
    typed = filler.TypeAndEnter(*element, value.Text, control);  // some calendars drop what isn't confirmed
  if (!typed) return Filler::Skipped(std::move(field), typed.error());
  field = Filler::Filled(std::move(field), reviewed.empty() ? value.Text : reviewed, value.Source);
  if (!suggesting) return field;

  const auto offers = suggestions(filler, control, suggesting->Options);
  const std::vector<std::string> labels = answers::Labels(offers);
  int pick =
      isPlace(field.Intent) ? choosePlace(filler, value.Text, labels) : answers::ChooseOption(value.Text, labels);
  if (suggesting == &byLooks && (offers.empty() || pick < 0)) {
    (void)element->Blur(run.Life);
    field.NeedsReview = field.NeedsReview || !offers.empty();
    return field;
  }
  if (pick < 0 && !isPlace(field.Intent) && !offers.empty()) pick = 0;
  if (pick >= 0) {
    const auto clicked = filler.Click(offers[pick].Click);
    if (clicked) return Filler::Filled(std::move(field), offers[pick].Label, value.Source);
    field.Fail(errorf("pick suggestion: {}", clicked.error()));
  }
  // Many pages empty the field when one leaves it without a pick.
  (void)element->Blur(run.Life);
  (void)AwaitReaction(run, 300ms);
  if (text::isBlank(filler.Read(control))) return Filler::Skipped(std::move(field), answers::NoOption(value.Text));
  // Others take only what was picked. Whoever has seen that it wasn't may still want it sent.
  field.NeedsReview = field.NeedsReview || !field.Err.empty() || !state.Answers.SeenAsIs(field);
  return field;
}

// ---- choices ------------------------------------------------------------------------------------------------------

namespace {

// Selects the options and answers what the page shows then.
Result<std::string> select(Filler& filler, const Control& control, const std::vector<int>& picks) {
  static const std::string script = browser::PageScript(scripts::selectOptions);
  std::vector<std::string> labels;
  for (const int pick : picks) labels.push_back(control.Options[pick].Label);
  if (!control.Multiple && labels.size() > 1) labels.resize(1);
  const auto element = TRY(filler.Element(control.ID));
  if (!TRY(element.Call<bool>(filler.Run.Life, script, labels))) return fail("option not found");
  if (control.Multiple) return filler.Read(control);
  if (labels.empty()) return "";
  std::string shown;
  const bool kept = ComesTrue(filler.Run, ChoiceShows, [&] {
    shown = filler.Read(control);
    // When the page has drawn the field anew, the next look at the form tells what became of it.
    return shown == labels.front() || (shown.empty() && !filler.Element(control.ID));
  });
  if (!kept) return fail(NotKept(shown));
  return labels.front();
}

// A box may open its terms instead. The rest of the form waits behind them, and whether they are accepted isn't said.
void leaveTerms(const Filler& filler, const Option& option) {
  static const std::string hidden = browser::PageScript("function () { return !shown(this) }");
  static const std::string inDialog = browser::PageScript(scripts::inDialog);
  const auto box = filler.Element(option.Click);
  if (box && box->Call<bool>(filler.Run.Life, hidden).value_or(false) &&
      !box->Call<bool>(filler.Run.Life, inDialog).value_or(true))
    (void)filler.Run.Tab.Press(filler.Run.Life, browser::Escape);
}

// Clicks whatever isn't as it should be.
Result<void> toggle(Filler& filler, const Control& control, const std::vector<int>& picks) {
  for (size_t i = 0; i < control.Options.size(); ++i) {
    const Option& option = control.Options[i];
    const bool wanted = std::ranges::find(picks, static_cast<int>(i)) != picks.end();
    if (!wanted && control.Kind != "checkbox") continue;
    if (filler.Checked(option.ID) == wanted) continue;
    TRY(filler.Click(option.Click));
    const bool toggled = ComesTrue(filler.Run, ChoiceShows,
                                   [&] { return filler.Checked(option.ID) == wanted || !filler.Element(option.ID); });
    if (!toggled) {
      leaveTerms(filler, option);
      return fail(NotChosen(option.Label));
    }
  }
  return {};
}

}  // namespace

// What remains chosen once nobody agrees to anything that the candidate hasn't; nothing where the page leaves no way
// back.
static std::optional<std::vector<int>> withoutAgreement(const Control& control) {
  const answers::Statement statement = answers::StatementIn(control);
  std::vector<int> kept;
  for (size_t i = 0; i < control.Options.size(); ++i)
    if (control.Options[i].Checked && !statement.SaidBy(i)) kept.push_back(int(i));
  if (control.Kind == "checkbox" || control.Kind == "select") return kept;
  for (size_t i = 0; i < control.Options.size(); ++i)
    if (answers::PolarityOf(answers::Normalize(control.Options[i].Label)) == answers::Polarity::No)
      return std::vector{int(i)};
  return std::nullopt;
}

FieldResult Filler::FillChoice(const Control& control, FieldResult field) {
  const answers::Value known = Want(field, control);
  std::string source = known.Source;
  std::optional<std::vector<int>> picks;
  const std::vector<std::string> labels = answers::Labels(control.Options);
  if (known && isPlace(field.Intent) &&
      std::ranges::any_of(labels, [](const auto& one) { return !codeIn(one).empty(); })) {
    if (const int place = choosePlace(*this, known.Text, labels); place >= 0) picks = std::vector<int>{place};
  } else if (known) {
    picks = answers::PickOptions(field.Intent, known.Text, control);
  }
  // What he said may be said by leaving the choice blank.
  const bool blank = known && !picks && control.Kind != "checkbox" && !answers::Unmatched(known.Text, control, field);
  if (!picks && !blank && !control.Options.empty())
    if (const std::string answer = Ask(field, labels, control); !answer.empty()) {
      picks = answers::PickOptions(field.Intent, answer, control);
      source = "llm";
      if (!picks) field.Fail(answers::NoOption(answer));
    }
  if (!picks && answers::ShowsAgreement(control)) {
    const auto instead = withoutAgreement(control);
    if (instead && !field.Required) return FillAs(control, std::move(field), *instead, "default");
    if (instead) (void)FillAs(control, field, *instead, "default");
    field.Required = true;  // what the page has chosen would be sent
  }
  if (!picks) {
    // Few forms go without this consent, and many don't mark it. Who hasn't said yet whether he gives it is asked.
    if (!known && field.Intent == answers::IntentRecruitmentDataConsent) field.Required = true;
    field.NeedsReview = field.NeedsReview || answers::Unmatched(known.Text, control, field);
    return Skipped(std::move(field));
  }

  return FillAs(control, std::move(field), *picks, source);
}

FieldResult Filler::FillAs(const Control& control, FieldResult field, const std::vector<int>& picks,
                           std::string_view source) {
  std::string value = joined(control, picks);
  if (keepsToItself(*this, field, value)) return planned(std::move(field), value, source);
  Expect(withPicks(control, picks), field, value);
  if (control.Kind != "select") {
    if (auto done = toggle(*this, control, picks); !done) return Skipped(std::move(field), done.error());
  } else if (!picks.empty() || !text::isBlank(control.Value)) {
    auto shown = select(*this, control, picks);
    if (!shown) return Skipped(std::move(field), shown.error());
    value = std::move(*shown);
  }
  return Filled(std::move(field), value, source);
}

}  // namespace quillon::forms
