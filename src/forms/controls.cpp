#include <filesystem>

#include "answers/amounts.h"
#include "answers/intents.h"
#include "answers/options.h"
#include "answers/parts.h"
#include "answers/scopes.h"
#include "answers/wording.h"
#include "base/pattern.h"
#include "base/text.h"
#include "forms/dates.h"
#include "forms/documents.h"
#include "forms/filler_internal.h"
#include "profile/phones.h"

namespace quillon::forms {
namespace {

constexpr Duration Upload = 5s, UploadMost = 60s;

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

// Which form of a date a calendar reads that names none: a day that can't be a month tells. Empty when it takes no such
// text.
std::string shapeTaken(Filler& filler, const browser::Element& element, const Control& control,
                       const FieldResult& field, Date date) {
  const std::string home = answers::HomeCountry(filler.Known().Profile());
  std::vector<std::string> shapes{"DD/MM/YYYY", "MM/DD/YYYY", "YYYY-MM-DD", "DD.MM.YYYY", "DD-MM-YYYY"};
  if (home == "us") std::swap(shapes[0], shapes[1]);
  const std::string wanted = date.ForInput("date");
  date.Day = 28;
  filler.Expect(control, field, date.ForInput("date"), true);  // some pages save it at once, and the right one after it
  const auto taken = std::ranges::find_if(shapes, [&](const std::string& shape) {
    return filler.TypeAndEnter(element, date.Written(shape), control).has_value();
  });
  filler.Expect(control, field, wanted, true);
  return taken == shapes.end() ? std::string() : *taken;
}

// Dates that can't be typed as one text.
bool isCalendarType(std::string_view type) { return type == "calendar" || type == "parts"; }

struct DatePart {
  std::string kind, id, shown;
  static void fields(auto& self, auto&& field) {
    field("kind", self.kind);
    field("id", self.id);
    field("shown", self.shown);
  }
};

// A date whose day, month and year are typed into fields of their own, one after the other.
Result<void> fillParts(Filler& filler, const browser::Element& element, const Date& date) {
  static const std::string script = browser::PageScript(scripts::dateParts);
  const auto parts = [&] { return element.Call<std::vector<DatePart>>(filler.Run.Life, script); };
  const auto textOf = [&](const DatePart& part) {
    return part.kind == "y" ? fmt::format("{:04}", date.Year)
                            : fmt::format("{:02}", part.kind == "m" ? date.Month : date.Day);
  };
  for (const DatePart& part : TRY(parts())) {
    TRY(filler.Click(part.id));
    TRY(filler.Insert(textOf(part)));
  }
  for (const DatePart& part : TRY(parts()))
    if (text::integer(part.shown) != text::integer(textOf(part))) return fail(Error(notStuck(part.shown)));
  return {};
}

std::string notDate(std::string_view text) { return fmt::format("{} is not a date", text::quoted(text)); }
std::string notNumber(std::string_view text) { return fmt::format("{} is not a number", text::quoted(text)); }

// The browser's own date fields take a date in one form only, and no typing.
FieldResult fillDate(Filler& filler, const browser::Element& element, const Control& control, FieldResult field,
                     const answers::Value& value, const std::optional<Date>& date) {
  if (isCalendarType(control.Type)) {
    if (!date || date->Day == 0) return Filler::Skipped(std::move(field), notDate(value.Text));
    if (control.Type == "parts") {
      if (const auto typed = fillParts(filler, element, *date); !typed)
        return Filler::Skipped(std::move(field), typed.error().text());
      return Filler::Filled(std::move(field), date->ForInput("date"), value.Source);
    }
    const bool set =
        element.Call<bool>(filler.Run.Life, scripts::setCalendar, date->Year, date->Month, date->Day).value_or(false);
    if (!set || text::isBlank(filler.Read(control)))
      return Filler::Skipped(std::move(field), i18n::T("only you can pick a day in this calendar",
                                                       "só você pode escolher um dia neste calendário"));
    return Filler::Filled(std::move(field), date->ForInput("date"), value.Source);
  }
  const std::string wanted = date ? date->ForInput(control.Type) : "";
  if (wanted.empty()) return Filler::Skipped(std::move(field), notDate(value.Text));
  if (auto set = element.Call(filler.Run.Life, scripts::setValue, wanted); !set)
    return Filler::Skipped(std::move(field), set.error().text());
  if (const std::string shown = filler.Read(control); shown != wanted)
    return Filler::Skipped(std::move(field), notStuck(shown));
  return Filler::Filled(std::move(field), wanted, value.Source);
}

// What a field suggests for the whole text: each key may have brought a list of its own.
std::vector<Option> suggestions(Filler& filler, const Control& control, const std::string& selector) {
  constexpr Duration still = 400ms;
  auto offers = filler.WaitOptions(control.ID, selector, SuggestionsShow);
  const Time end = filler.Run.Clock->now() + SearchMost;
  while (offers.empty() && filler.Run.Activity && filler.Run.Activity->Ahead(filler.Run.Life, 500ms) &&
         filler.Run.Clock->now() < end)
    offers = filler.WaitOptions(control.ID, selector, 1s);
  for (Stillness stands(filler.Run, still); !offers.empty() && filler.Run.Clock->now() < end;) {
    std::string ids;
    for (const Option& offer : offers) ids += offer.ID + " ";
    if (stands.Shows(ids) || !filler.Run.Sleep(Look)) break;
    offers = filler.WaitOptions(control.ID, selector, 0s);
  }
  return offers;
}

}  // namespace

bool isOffer(std::string_view label) {
  static const Pattern offers(
      R"((?i)newsletter|marketing|promo|offers?\b|news\b|updates|other (jobs|positions|opportunit|employers|companies)|)"
      R"(future (job |career )?(jobs|positions|openings|roles|opportunit)|(vagas|oportunidades|ofertas) futuras|)"
      R"(futuras (vagas|oportunidades|ofertas)|)"
      R"(talent (pool|community|network)|sms|whatsapp|text (me|messages?)|parceir|ofertas|novidades|promo[cç]|novedades|)"
      R"(outras vagas|socios|partner|angebote|neuigkeiten|offres|actualit)");
  return offers.matches(label);
}

std::string notStuck(std::string_view shown) {
  return fmt::format("value did not stick (page shows {})", text::quoted(shown));
}

bool isPlace(std::string_view intent) { return intent == answers::IntentLocation || intent == answers::IntentCity; }

int choosePlace(const Filler& filler, std::string_view place, std::vector<std::string> options) {
  static const Pattern postal(R"([ ,]+\d{5}(-\d{3,4})?\b)");
  const auto plain = [](std::string_view text) { return postal.replaceAll(text, ""); };
  for (std::string& option : options) option = plain(option);
  return answers::ChoosePlace(plain(place), plain(filler.Known().Profile().Basics.Location), options);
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
  std::string shape = DateShapeIn(control.Placeholder, control.Label);
  const bool date =
      IsDateInput(control.Type) || isCalendarType(control.Type) || control.Type == "day" || !shape.empty();
  // A reviewed date stands there as this field writes it.
  const auto day = [&] {
    const auto written = ReadWritten(shape, value.Text);
    return written ? written : filler.DateIn(value.Text);
  };
  if (date) value.Text = filler.AsDay(field, std::move(value.Text));
  const bool numeric = control.Type == "number" || control.Type == "range";
  const auto unfit = [&]() -> std::string {
    if (date && !day()) return notDate(value.Text);
    if (numeric && std::ranges::none_of(value.Text, [](char c) { return c >= '0' && c <= '9'; }))
      return notNumber(value.Text);
    return {};
  };
  // "Soon" is no date: the service may know which one it means. Where it doesn't, his own answer is what has to change.
  if (const std::string own = value ? unfit() : ""; !value || !own.empty()) {
    value = {.Text = filler.Ask(field, {}, control), .Source = "llm"};
    if (date) value.Text = filler.AsDay(field, std::move(value.Text));
    if (!value) return Filler::Skipped(std::move(field), adapters::AnswerBusy(field.Err) ? "" : own);
    if (const std::string why = unfit(); !why.empty())
      return Filler::Skipped(std::move(field), own.empty() ? why : own);
  }

  if (control.Type == "slider")
    return Filler::Skipped(std::move(field),
                           i18n::T("only you can move this slider", "só você pode mover este controle"));
  if (field.Intent == answers::IntentSalary && (numeric || answers::NumericOnly(field.Label)))
    if (std::string amount = answers::AmountText(value.Text); !amount.empty()) value.Text = std::move(amount);
  const bool phone = field.Intent == answers::IntentPhone, document = isNumberOfADocument(field.Intent);
  if (const std::string wrong = Mistyped(field.Intent, value.Text); !wrong.empty())
    return Filler::Skipped(std::move(field), wrong);
  if (numeric && !phone && !document && !text::integer(value.Text))  // "5 years"
    if (std::string number = plainNumber(value.Text); !number.empty()) value.Text = std::move(number);
  if (control.Type == "url" && !text::contains(value.Text, ":")) value.Text = "https://" + value.Text;
  // Half a number or an address would be another one; anything else may end earlier.
  const auto fits = [&](std::string_view text) {
    return control.MaxLength <= 0 || text::characters(text) <= size_t(control.MaxLength);
  };
  if (!phone && !document && text::fields(value.Text).size() > 1)
    value.Text = answers::Truncate(value.Text, control.MaxLength);

  if (keepsToItself(filler, field, value.Text)) return planned(filler, std::move(field), value.Text, value.Source);
  const auto element = filler.Element(control.ID);
  if (!element) return Filler::Skipped(std::move(field), element.error().text());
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
  } else if (field.Intent == answers::IntentSalary || field.Intent == answers::IntentCurrentSalary) {
    writings = amountWritings(value.Text);
    how.Equal = [](std::string_view shown, std::string_view wanted) { return sameText(shown, wanted); };
    if (writings.size() > 1)
      how.Equal = [amount = writings[1]](std::string_view shown, std::string_view) {
        return showsAmount(shown, amount);
      };
  } else if (numeric) {
    how.Equal = [](std::string_view shown, std::string_view wanted) {
      return sameText(shown, wanted) || showsAmount(shown, wanted);
    };
  }
  Result<void> typed = fail("{} is too long for this field", text::quoted(value.Text));
  for (const std::string& writing : writings)
    if (!typed && fits(writing) && !run.Life.ended()) typed = filler.TypeInto(*element, writing, control, how);
  if (!typed && date)
    typed = filler.TypeAndEnter(*element, value.Text, control);  // some calendars drop what isn't confirmed
  if (!typed) return Filler::Skipped(std::move(field), typed.error().text());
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
    field.Err = "pick suggestion: " + clicked.error().text();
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
  // What he said may be said by leaving the choice blank.
  const bool blank = known && !picks && control.Kind != "checkbox" && !answers::Unmatched(known.Text, control, field);
  if (!picks && !blank && !control.Options.empty())
    if (const std::string answer = Ask(field, answers::Labels(control.Options), control); !answer.empty()) {
      picks = answers::PickOptions(field.Intent, answer, control);
      source = "llm";
      if (!picks) field.Err = answers::NoOption(answer);
    }
  // A box that somebody else has ticked for the candidate, to send him offers.
  if (!picks && control.LoneCheckbox() && control.Options[0].Checked && !control.Required &&
      isOffer(control.Options[0].Label)) {
    picks = std::vector<int>();
    source = "default";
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
  if (keepsToItself(*this, field, value)) return planned(*this, std::move(field), value, source);
  Expect(withPicks(control, picks), field, value);
  if (control.Kind != "select") {
    if (auto done = toggle(*this, control, picks); !done) return Skipped(std::move(field), done.error().text());
  } else if (!picks.empty()) {
    auto shown = select(*this, control, picks);
    if (!shown) return Skipped(std::move(field), shown.error().text());
    value = std::move(*shown);
  }
  return Filled(std::move(field), value, source);
}

// ---- files --------------------------------------------------------------------------------------------------------

namespace {

// Until the site has what it uploads by itself: many forms send only its number, and are refused without one.
Result<void> awaitUpload(const Run& run, size_t since, bool expected) {
  constexpr Duration limit = 60s, quiet = 1s;  // a second request often follows the first answer
  const Time end = run.Clock->now() + limit;
  for (Time last = run.Clock->now();
       run.Clock->now() - last < (expected && !run.Guard->UploadOutcome(since).Seen ? 10s : quiet);) {
    const guard::SendOutcome sent = run.Guard->UploadOutcome(since);
    if (sent.Refused)
      return i18n::Errorf("the site didn't take the file (HTTP {})", "o site não aceitou o arquivo (HTTP {})",
                          sent.Refused->Status);
    if (sent.Waiting) last = run.Clock->now();
    if (run.Clock->now() >= end)
      return i18n::Errorf("the site didn't finish taking the file", "o site não terminou de receber o arquivo");
    TRY(run.Sleep(100ms));
  }
  return {};
}

// Whether the page tried to send something to its own site since then, and wasn't let.
bool triedToSend(const Run& run, size_t since) {
  const std::string host = PageHost(run);
  const auto isOwn = [&](const std::string& send) {
    const auto address = Url::parse(text::cut(send, " ").after);
    return address && guard::KeepsFilesOf(address->hostName(), host);
  };
  const auto blocked = run.Guard->Blocked();
  return std::any_of(blocked.begin() + ptrdiff_t(std::min(since, blocked.size())), blocked.end(), isOwn);
}

// The same, given time: a dry run held the file back.
bool heldBack(const Run& run, size_t since) {
  constexpr Duration limit = 2s, reading = 500ms;  // the page reads the file first, and nobody sees that
  for (Stillness still(run, limit, reading);;) {
    const bool last = still.Shows("");
    if (triedToSend(run, since)) return true;
    if (last || !run.Sleep(Look)) return false;
  }
}
std::string waitsForSubmit() {
  return i18n::T("the site takes this file at once: it was held back until you submit",
                 "o site recebe este arquivo na hora: ele ficou retido até você enviar");
}
bool wasHeldBack(const Run& run, const FieldResult& field) {
  return std::ranges::any_of((*run.Permit)->Reviewed, [&](const FieldResult& reviewed) {
    return reviewed.FieldType == field.FieldType && reviewed.Label == field.Label && !reviewed.Err.empty();
  });
}

// A page whose script comes later than its form hears nothing of a file that was chosen before: the input holds it, and
// nothing else says so. Then it is chosen again, until the page takes notice or has nothing under way that could.
void untilNoticed(const Run& run, const std::function<bool()>& noticed, const std::function<void()>& again) {
  constexpr Duration hearing = 1s, soon = 5s, most = 15s;
  const Time end = run.Clock->now() + most;
  for (bool ahead = true; ahead && !ComesTrue(run, hearing, noticed) && run.Clock->now() < end && !run.Life.ended();) {
    ahead = run.Activity && run.Activity->Ahead(run.Life, soon);
    again();
  }
}

}  // namespace

// Where the page says which file it has, looked up while the field still stands there.
static std::optional<browser::Element> uploadBoxOf(const Filler& filler, const browser::Element& field) {
  static const std::string script = browser::PageScript(scripts::uploadBox);
  return field.CallElement(filler.Run.Life, script).value_or(std::nullopt);
}
static std::string textIn(const Filler& filler, const std::optional<browser::Element>& box) {
  static const std::string script = browser::PageScript("function () { return textOf(this) }");
  return box ? box->Call<std::string>(filler.Run.Life, script).value_or("") : "";
}
std::string besideFile(const Filler& filler, std::string_view id) {
  const auto field = filler.Element(id);
  return field ? textIn(filler, uploadBoxOf(filler, *field)) : "";
}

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
  const auto says = [&, box = uploadBoxOf(filler, *element)] { return textIn(filler, box); };
  const auto shown = [&] { return text::contains(says(), name); };
  const FieldResult* earlier = filler.FieldOf(control.ID);
  filler.Expect(control, field, name);
  const bool watched = run.Guard && filler.Spec.ByLooks;
  const size_t sends = run.Guard ? run.Guard->Sends() : 0, blocked = run.Guard ? run.Guard->Blocked().size() : 0;
  auto uploads = watched ? run.Guard->AllowUploads() : nullptr;
  if (!earlier || earlier->Value != name || !shown()) {
    std::optional<browser::Element> input = *element;
    const auto choose = [&]() -> Result<void> {
      if (control.Type != "zone") return element->SetFiles(run.Life, {file});
      input = TRY(element->ChooseFiles(run.Life, {file}));  // it stands elsewhere, or is made only now
      return {};
    };
    const auto holds = [&] {
      return input->Call<bool>(run.Life, "function () { return this.files?.length > 0 }").value_or(false);
    };
    const std::string before = says();
    const auto noticed = [&] {
      const bool there = input->Call<bool>(run.Life, "function () { return this.isConnected }").value_or(false);
      return !there || !holds() || says() != before ||
             (run.Guard && (run.Guard->Sends() > sends || triedToSend(run, blocked)));
    };
    if (auto set = choose(); !set) return Filler::Skipped(std::move(field), set.error().text());
    bool attached = false;
    for (const Time end = run.Clock->now() + UploadMost; !attached;) {
      attached = ComesTrue(run, Upload, [&] { return holds() || shown(); });
      const bool busy = run.Activity && run.Activity->Ahead(run.Life, 1s);  // it names the file once it has it
      if (!attached && (!busy || run.Clock->now() >= end))
        return Filler::Skipped(std::move(field), "file did not attach");
    }
    static const std::string showsFile = browser::PageScript("function () { return seen(this) }");
    if (!input->Call<bool>(run.Life, showsFile).value_or(true))
      untilNoticed(run, noticed, [&] {
        (void)input->Call(run.Life, "function () { this.value = '' }");  // the same file again is no change
        (void)choose();
      });
    if (watched && run.Permit)
      if (const auto done = awaitUpload(run, sends, wasHeldBack(run, field)); !done)
        return Filler::Skipped(std::move(field), done.error().text());
    if (watched && !run.Permit && heldBack(run, blocked)) field.Err = waitsForSubmit();
    if (watched && field.Err.empty())
      state.Files.push_back({.Control = control.ID, .Sends = sends, .Blocked = blocked, .Allowed = std::move(uploads)});
  }
  return Filler::Filled(std::move(field), name, "profile");
}

void awaitFiles(Filler& filler, FillerState& state) {
  // How long pages look at a file before they take it out of its field, and before they send it: their own time,
  // whatever the run's clock says.
  constexpr Duration taking = 600ms, sending = 3s, most = 60s;
  static const Pattern busy(R"((?i)\b(uploading|enviando|carregando|subiendo|cargando)\b)");
  const Run& run = filler.Run;
  for (const Taken& file : std::exchange(state.Files, {})) {
    FieldResult* field = filler.FieldOf(file.Control);
    if (!field || field->Source == "skipped") continue;
    const auto begun = [&] {
      return run.Permit ? run.Guard->UploadOutcome(file.Sends).Seen : triedToSend(run, file.Blocked);
    };
    const auto maySend = [&] {
      const auto passed = std::chrono::steady_clock::now() - file.Since;
      if (passed < taking) return true;
      if (passed < most && busy.matches(besideFile(filler, file.Control))) return true;  // it says so itself
      if (passed >= sending) return false;
      const auto input = filler.Element(file.Control);
      return !input || !input->Call<bool>(run.Life, "function () { return this.files?.length > 0 }").value_or(false);
    };
    while (!begun() && maySend())
      if (!run.Sleep(Look)) return;
    if (!begun()) continue;
    if (!run.Permit)
      field->Err = waitsForSubmit();
    else if (const auto done = awaitUpload(run, file.Sends, false); !done)
      *field = Filler::Skipped(std::move(*field), done.error().text());
  }
}

}  // namespace quillon::forms
