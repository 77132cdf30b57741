#include <filesystem>

#include "answers/amounts.h"
#include "answers/intents.h"
#include "answers/options.h"
#include "answers/scopes.h"
#include "answers/wording.h"
#include "base/pattern.h"
#include "base/text.h"
#include "forms/dates.h"
#include "forms/filler_internal.h"

namespace quillon::forms {
namespace {

constexpr Duration Upload = 5s;

std::string joined(const Control& control, const std::vector<int>& picks) {
  std::vector<std::string_view> labels;
  for (const int pick : picks) labels.push_back(control.Options[pick].Label);
  return text::join(labels, ", ");
}

const Pattern& allNumbers() {
  static const Pattern pattern(R"(\d+(?:\.\d+)?)");
  return pattern;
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
std::vector<std::string> phoneWritings(const Filler& filler, const std::string& number) {
  const answers::PhoneNumber phone = answers::ReadPhone(number);
  std::vector<std::string> writings{number, (phone.International ? "+" : "") + phone.Digits};
  const std::string home = answers::HomeCountry(filler.Known().Profile());
  if (phone.National != phone.Digits && !home.empty() && home == answers::JobCountry(filler.Run.Applicant.Job))
    writings.push_back(phone.National);
  return writings;
}

// The browser's own date fields take a date in one form only, and no typing.
FieldResult fillDate(Filler& filler, const browser::Element& element, const Control& control, FieldResult field,
                     const answers::Value& value) {
  const auto date = filler.DateIn(value.Text);
  const std::string wanted = date ? date->ForInput(control.Type) : "";
  if (wanted.empty()) return Filler::Skipped(std::move(field), text::quoted(value.Text) + " is not a date");
  if (auto set = element.Call(filler.Run.Life, scripts::setValue, wanted); !set)
    return Filler::Skipped(std::move(field), set.error().text());
  if (const std::string shown = filler.Read(control); shown != wanted)
    return Filler::Skipped(std::move(field), notStuck(shown));
  return Filler::Filled(std::move(field), wanted, value.Source);
}

}  // namespace

std::string notStuck(std::string_view shown) {
  return fmt::format("value did not stick (page shows {})", text::quoted(shown));
}

bool isPlace(std::string_view intent) { return intent == answers::IntentLocation || intent == answers::IntentCity; }

std::string noOption(std::string_view answer) {
  return fmt::format("answer {} matches no option", text::quoted(answer));
}

std::optional<Date> Filler::DateIn(std::string_view text) const {
  const std::string home = answers::HomeCountry(Known().Profile());
  return ReadDate(text, Run.Clock->now(), !home.empty() && home != "us");
}

// ---- text ---------------------------------------------------------------------------------------------------------

FieldResult fillText(Filler& filler, const Control& control, FieldResult field) {
  Run& run = filler.Run;
  answers::Value value = filler.Want(field, control);
  // "30 days" is no date: the service may know which one it means.
  const bool date = IsDateInput(control.Type) || !Date{2000, 1, 1}.Written(control.Placeholder).empty();
  if (!value || (date && !filler.DateIn(value.Text) && filler.MayAsk(field)))
    value = {.Text = filler.Ask(field, {}, control), .Source = "llm"};
  if (!value) return Filler::Skipped(std::move(field));
  if (date && field.Intent == answers::IntentNoticePeriod && !filler.DateIn(value.Text))
    if (std::string day = answers::DayAfterNotice(value.Text, run.Clock->now()); !day.empty())
      value.Text = std::move(day);

  if (field.Intent == answers::IntentSalary && (control.Type == "number" || answers::NumericOnly(field.Label)))
    if (std::string amount = answers::AmountText(value.Text); !amount.empty()) value.Text = std::move(amount);
  if (control.Type == "number" && !text::number(value.Text))  // "5 years" in a field that takes nothing but digits
    if (const auto numbers = allNumbers().findAll(value.Text); numbers.size() == 1) value.Text = numbers[0][0];
  if (control.Type == "url" && !text::contains(value.Text, ":")) value.Text = "https://" + value.Text;
  // Half a number or an address would be another one; anything else may end earlier.
  const bool phone = field.Intent == answers::IntentPhone, document = isNumberOfADocument(field.Intent);
  const auto fits = [&](std::string_view text) {
    return control.MaxLength <= 0 || text::characters(text) <= size_t(control.MaxLength);
  };
  if (!phone && !document && text::fields(value.Text).size() > 1)
    value.Text = answers::Truncate(value.Text, control.MaxLength);

  const auto element = filler.Element(control.ID);
  if (!element) return Filler::Skipped(std::move(field), element.error().text());

  if (IsDateInput(control.Type)) return fillDate(filler, *element, control, std::move(field), value);
  if (const auto date = filler.DateIn(value.Text))
    if (std::string written = date->Written(control.Placeholder); !written.empty()) value.Text = std::move(written);

  const Suggesting* suggesting = nullptr;
  for (const Suggesting& pair : filler.Spec.Autocomplete)
    if (element->Matches(run.Life, pair.Input).value_or(false)) {
      suggesting = &pair;
      break;
    }
  std::vector<std::string> writings{value.Text};
  Filler::Typing how{.Leave = !suggesting};
  if (phone) {
    writings = phoneWritings(filler, pickPhoneCountry(filler, *element, value.Text));
    how.Equal = [](std::string_view shown, std::string_view wanted) {
      return answers::SameNumber(answers::IntentPhone, wanted, shown);
    };
  } else if (document) {
    writings.push_back(withoutSigns(value.Text));
    how.Equal = sameCharacters;
  }
  Result<void> typed = fail("{} is too long for this field", text::quoted(value.Text));
  for (const std::string& writing : writings)
    if (!typed && fits(writing) && !run.Life.ended()) typed = filler.TypeInto(*element, writing, control, how);
  if (!typed) return Filler::Skipped(std::move(field), typed.error().text());
  field = Filler::Filled(std::move(field), value.Text, value.Source);
  if (!suggesting) return field;

  const auto offers = filler.WaitOptions(control.ID, suggesting->Options, SuggestionsShow);
  const std::vector<std::string> labels = answers::Labels(offers);
  int pick = isPlace(field.Intent) ? answers::ChoosePlace(value.Text, filler.Known().Profile().Basics.Location, labels)
                                   : answers::ChooseOption(value.Text, labels);
  if (pick < 0 && !isPlace(field.Intent) && !offers.empty()) pick = 0;
  if (pick >= 0) {
    const auto clicked = filler.Click(offers[pick].Click);
    if (clicked) return Filler::Filled(std::move(field), offers[pick].Label, value.Source);
    field.Err = "pick suggestion: " + clicked.error().text();
  }
  field.NeedsReview = true;  // many sites take only what was picked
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
  std::string shown;
  const bool kept = ComesTrue(filler.Run, ChoiceShows, [&] {
    shown = filler.Read(control);
    // When the page has drawn the field anew, the next look at the form tells what became of it.
    return shown == labels.front() || (shown.empty() && !filler.Element(control.ID));
  });
  if (!kept) return fail(Error(notStuck(shown)));
  return labels.front();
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
    if (!toggled) return fail("{} did not toggle", text::quoted(option.Label));
  }
  return {};
}

}  // namespace

FieldResult Filler::FillChoice(const Control& control, FieldResult field) {
  const answers::Value known = Want(field, control);
  std::string source = known.Source;
  std::optional<std::vector<int>> picks;
  if (known) picks = answers::PickOptions(field.Intent, known.Text, control);
  if (!picks && !control.Options.empty())
    if (const std::string answer = Ask(field, answers::Labels(control.Options), control); !answer.empty()) {
      picks = answers::PickOptions(field.Intent, answer, control);
      source = "llm";
      if (!picks) field.Err = noOption(answer);
    }
  if (!picks) {
    field.NeedsReview = field.NeedsReview || answers::Unmatched(known.Text, control, field);
    return Skipped(std::move(field));
  }

  std::string value = joined(control, *picks);
  if (control.Kind != "select") {
    if (auto done = toggle(*this, control, *picks); !done) return Skipped(std::move(field), done.error().text());
  } else if (!picks->empty()) {
    auto shown = select(*this, control, *picks);
    if (!shown) return Skipped(std::move(field), shown.error().text());
    value = std::move(*shown);
  }
  return Filled(std::move(field), value, source);
}

// ---- files --------------------------------------------------------------------------------------------------------

FieldResult fillFile(Filler& filler, FillerState& state, const Control& control, FieldResult field) {
  const Run& run = filler.Run;
  const bool resume = field.Intent == answers::IntentResume;
  if (!resume && field.Intent != answers::IntentCoverLetterFile) return Filler::Skipped(std::move(field));
  const std::string& file = resume ? run.Applicant.ResumePath : run.Applicant.CoverLetterPath;
  run.Progress("uploading", field.Label);
  if (file.empty()) return Filler::Skipped(std::move(field));

  const std::string name = std::filesystem::path(file).filename().string();
  const auto element = filler.Element(control.ID);
  if (!element) return Filler::Skipped(std::move(field), element.error().text());
  // The site may take the input away, or empty it, once it has the file: then the name shows beside it.
  const auto box = element->CallElement(run.Life, scripts::uploadBox);
  const auto shown = [&] {
    if (!box || !*box) return false;
    static const std::string script = browser::PageScript("function (name) { return textOf(this).includes(name) }");
    return (*box)->Call<bool>(run.Life, script, name).value_or(false);
  };
  if (!state.Again || !shown()) {
    if (auto set = element->SetFiles(run.Life, {file}); !set)
      return Filler::Skipped(std::move(field), set.error().text());
    if (!ComesTrue(run, Upload, [&] { return !filler.Read(control).empty() || shown(); }))
      return Filler::Skipped(std::move(field), "file did not attach");
  }
  state.Now.Value = {.Text = name, .Source = "profile"};
  return Filler::Filled(std::move(field), name, "profile");
}

}  // namespace quillon::forms
