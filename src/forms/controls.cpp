#include "adapters/outcomes.h"
#include "answers/amounts.h"
#include "answers/dates.h"
#include "answers/intents.h"
#include "answers/options.h"
#include "answers/scopes.h"
#include "answers/statements.h"
#include "answers/wording.h"
#include "base/pattern.h"
#include "base/text.h"
#include "forms/documents.h"
#include "forms/filler_internal.h"
#include "forms/places_internal.h"
#include "profile/phones.h"

namespace quillon::forms {
namespace {

std::string joined(const Control& control, const std::vector<int>& picks) {
  std::vector<std::string_view> labels;
  for (const int pick : picks) labels.push_back(control.Options[pick].Label);
  return text::join(labels, ", ");
}

}  // namespace

std::optional<Date> Filler::DateIn(std::string_view text) const {
  const std::string home = answers::HomeCountry(Known().Profile());
  return answers::ReadDate(text, Run.Clock->now(), !home.empty() && home != "us");
}

std::string Filler::AsDay(const FieldResult& field, std::string text) const {
  if (field.Intent != answers::IntentNoticePeriod || DateIn(text)) return text;
  std::string day = answers::DayAfterNotice(text, Run.Clock->now());
  return day.empty() ? text : day;
}

// ---- choices ------------------------------------------------------------------------------------------------------

namespace {

// Selects the options, and returns what the page shows then.
Result<std::string> select(Filler& filler, const Control& control, const std::vector<int>& picks) {
  static const std::string script = browser::PageScript(scripts::selectOptions);
  std::vector<std::string> labels;
  for (const int pick : picks) labels.push_back(control.Options[pick].Label);
  if (!control.Multiple && labels.size() > 1) labels.resize(1);
  const auto element = TRY(filler.Element(control.ID));
  if (!TRY(element.Call<bool>(filler.Run.Life, script, labels))) return fail("option not found");
  std::string shown = filler.Read(control);
  if (control.Multiple && (labels.empty() || !shown.empty() || !filler.Element(control.ID))) return shown;
  if (control.Multiple) return fail(NotChosen(text::join(labels, ", ")));
  if (labels.empty()) return "";
  const bool kept = ComesTrue(filler.Run, ChoiceShows, [&] {
    shown = filler.Read(control);
    // If the page has drawn the field again, it is checked when the form is read next.
    return shown == labels.front() || (shown.empty() && !filler.Element(control.ID));
  });
  if (!kept) return fail(NotKept(shown));
  return labels.front();
}

// A click on a tick box may open its terms instead. This closes them without accepting, because the rest of the form
// can't be used meanwhile.
void leaveTerms(const Filler& filler, const Option& option) {
  static const std::string hidden = browser::PageScript("function () { return !shown(this) }");
  static const std::string inDialog = browser::PageScript(scripts::inDialog);
  const auto box = filler.Element(option.Click);
  if (box && box->Call<bool>(filler.Run.Life, hidden).value_or(false) &&
      !box->Call<bool>(filler.Run.Life, inDialog).value_or(true))
    (void)filler.Run.Tab.Press(filler.Run.Life, browser::Escape);
}

// Some boxes are only ticked if one accepts the terms that they open, with the button at the end of these. A link that
// does this shows no tick.
void acceptTerms(const Filler& filler, const Control& control) {
  static const std::string script = formScript(scripts::acceptTerms, {scripts::openTerms});
  const Run& run = filler.Run;
  const auto open = [&] { return run.Tab.CallElement(run.Life, script).value_or(std::nullopt); };
  const bool accepted = ComesTrue(run, ChoiceShows, [&] {
    const auto button = open();
    return button && Click(run.Life, *button);
  });
  if (!accepted || control.Type != "terms" || !ComesTrue(run, ChoiceShows, [&] { return !open(); })) return;
  if (const auto link = filler.Element(control.ID))
    (void)link->Call(run.Life, "function () { this.setAttribute('data-ql-checked', 'true') }");
}

bool clickSide(const Filler& filler, const Option& option, bool yes) {
  static const std::string script = browser::PageScript(scripts::switchSide);
  const auto box = filler.Element(option.ID);
  const auto side = box ? box->CallElement(filler.Run.Life, script, yes).value_or(std::nullopt) : std::nullopt;
  return side && Click(filler.Run.Life, *side);
}

// For two lists between which options are moved: moves each option that is in the wrong one.
Result<void> movePicks(const Filler& filler, const Control& control, const std::vector<int>& picks) {
  static const std::string held = lookScript(
      "(id, label) => { const whole = byId(id), picker = whole && pickerIn(whole); return !!picker && "
      "movable(picker.to).some(item => entryText(item) === label) }",
      {scripts::pickers});
  static const std::string mark = formScript(scripts::pickItem, {scripts::pickers});
  static const std::string mover = formScript(
      "(id, wanted) => { const whole = byId(id), picker = whole && pickerIn(whole); return picker && (wanted ? "
      "picker.take : picker.leave) }",
      {scripts::pickers});
  const Run& run = filler.Run;
  for (size_t i = 0; i < control.Options.size(); ++i) {
    const std::string& label = control.Options[i].Label;
    const bool wanted = std::ranges::find(picks, static_cast<int>(i)) != picks.end();
    const auto isDone = [&] {
      return run.Tab.Call<bool>(run.Life, held, control.ID, label).value_or(!wanted) == wanted;
    };
    if (isDone()) continue;
    if (const auto item = TRY(run.Tab.CallElement(run.Life, mark, control.ID, label, wanted)))
      TRY(Click(run.Life, *item));
    if (!isDone())  // some lists do it at once
      if (const auto button = TRY(run.Tab.CallElement(run.Life, mover, control.ID, wanted)))
        TRY(Click(run.Life, *button));
    if (!ComesTrue(run, ChoiceShows, isDone)) return fail(NotChosen(label));
  }
  return {};
}

// Clicks each option that isn't in the right state. `consents`: the candidate agrees to the use of his data, whatever
// the terms are called. Terms that only appear with a click were read before, see readTerms.
Result<void> toggle(Filler& filler, const Control& control, const std::vector<int>& picks, bool consents) {
  if (control.Type == "picker") return movePicks(filler, control, picks);
  const answers::Statement statement = answers::StatementIn(control);
  for (size_t i = 0; i < control.Options.size(); ++i) {
    const Option& option = control.Options[i];
    const bool wanted = std::ranges::find(picks, static_cast<int>(i)) != picks.end();
    if (!wanted && control.Kind != "checkbox") continue;
    // "Any day" also ticks the other days. But an option that agrees to something is only ticked if he agrees.
    if (!wanted && !option.Checked && !statement.SaidBy(i)) continue;
    if (filler.Checked(option.ID) == wanted) continue;
    // If the option disappears, the page has accepted it and has gone on.
    static const std::string sees = browser::PageScript("id => seen(byId(id))");
    const auto isSeen = [&] { return filler.Run.Tab.Call<bool>(filler.Run.Life, sees, option.Click).value_or(false); };
    const bool seen = wanted && control.Kind == "buttons" && isSeen();
    TRY(filler.Click(option.Click));
    const auto isDone = [&] {
      return filler.Checked(option.ID) == wanted || !filler.Element(option.ID) || (seen && !isSeen());
    };
    bool toggled = ComesTrue(filler.Run, ChoiceShows, isDone);
    if (!toggled && control.LoneCheckbox() && clickSide(filler, option, wanted))
      toggled = ComesTrue(filler.Run, ChoiceShows, isDone);
    if (!toggled && wanted && (consents || control.Type == "terms")) {
      acceptTerms(filler, control);
      toggled = ComesTrue(filler.Run, ChoiceShows, isDone);
    }
    // While the mouse is over them, stars show what a click would choose. Only after it has left they show the chosen
    // answer.
    if (toggled && control.Type == "rating") {
      (void)filler.Run.Tab.Session().Send(filler.Run.Life, "Input.dispatchMouseEvent",
                                          browser::Object("type", "mouseMoved", "x", 0, "y", 0));
      toggled = !ComesOfIt(filler.Run, 200ms, [&] { return !isDone(); });
    }
    if (!toggled) {
      leaveTerms(filler, option);
      return fail(NotChosen(option.Label));
    }
  }
  return {};
}

}  // namespace

// The options that remain chosen if everything is removed to which the candidate hasn't agreed. Nothing if the page
// offers no way to do that.
static std::optional<std::vector<int>> withoutAgreement(const Control& control) {
  const std::vector<size_t> free = answers::ChosenFreely(control);
  const std::vector<int> kept(free.begin(), free.end());
  if (control.Kind == "checkbox" || control.Kind == "select") return kept;
  for (size_t i = 0; i < control.Options.size(); ++i)
    if (answers::PolarityOf(answers::Normalize(control.Options[i].Label)) == answers::Polarity::No)
      return std::vector{int(i)};
  return std::nullopt;
}

// Whether a tick box is one that most forms require: that everything is true, that he has read the conditions, or that
// he may be checked. It may stand below the declaration itself. Consent to advertising or to being kept for other jobs
// isn't such a box.
bool vouches(const Control& control) {
  static const Pattern word(
      R"(\b(?:true|truthful|accurate|correct|verdadeir[ao]s?|corret[ao]s?|verdader[ao]s?|correct[ao]s|veraz|)"
      R"(wahrheits\w*|richtig|richtigkeit|exactes?|l?exactitude|veracite|sincer\w*|veridi\w*|veritier\w*|corrett\w*|)"
      R"(naar waarheid|juist|juistheid|prawdziw\w*|zgodne z prawda|riktiga?|riktige?|korrekta?|korrekte|sanna?|pravdiv\w*|)"
      R"((?:i|ive) (?:have )?(?:read|reviewed|understood|understand|acknowledge)|li e|(?:estou|declaro) ciente|he leido|jai lu|gelesen|)"
      R"(declaration|declaracao|declaracion|dichiarazione|erklarung|verklaring|oswiadczeni\w*|forsakran|erklaring|)"
      R"((?:background|reference|criminal record|consumer) (?:checks?|reports?|investigations?|screenings?))\b)");
  const std::string says =
      control.LoneCheckbox() ? answers::Normalize(control.Label + " " + control.Options[0].Label) : "";
  return word.matches(says) && !answers::AsksForMore(control) && answers::StatementIn(control).Whole;
}

// Whether he must decide between agreeing and refusing, about more than a newsletter. Only a tick box contains both by
// itself.
static bool hasHimDecide(const Control& control) {
  Control box{.Kind = "checkbox", .Label = control.Label};
  for (const answers::Option& option : control.Options) box.Label += " " + option.Label;
  const answers::Statement statement = answers::StatementIn(control);
  return control.Kind != "checkbox" && (control.Options.size() == 2 || control.Options.size() == 3) &&
         (statement.Whole || !statement.Options.empty()) && !answers::AsksForMore(box);
}

// The option by which the employer gets the application and nothing else happens, for a question such as "Send it now"
// or "Keep it for later". -1 if there is none.
static int sendingChoice(const Run& run, const Control& control, const std::vector<std::string>& labels) {
  static const std::string script = browser::PageScript(R"js(all => {
    const sends = words => {
      const [, first = '', without] = BESIDE.exec(words) || [];
      return SENDS_IT.test(words) || (!!without && SENDS_IT.test(first));
    };
    return all.some(words => KEEPS_DRAFT.test(words)) && all.filter(sends).length === 1 ? all.findIndex(sends) : -1;
  })js");
  if (control.Multiple || control.HandsIn() || labels.size() < 2 || labels.size() > 4) return -1;
  return run.Tab.Call<int>(run.Life, script, labels).value_or(-1);
}

// The record of a question for which no option was found. Most forms require a consent or a declaration, and many don't
// mark it. So he is asked if he hasn't decided yet, except in a part of the form for a job that he hasn't had.
static FieldResult leaveOpen(const Filler& filler, const Control& control, FieldResult field,
                             const answers::Value& known, std::string_view source) {
  if (control.Kind == "select" && control.Options.empty() && optionsCome(filler)) {
    if (known) return planned(std::move(field), known.Text, source);
    field.Required = false;
  }
  const bool spare = control.About && isSpare(*control.About, filler.Known().Profile());
  if (!known && !spare &&
      (field.Intent == answers::IntentRecruitmentDataConsent || vouches(control) || hasHimDecide(control)))
    field.Required = true;
  // If he has a driving licence, he has at least one of these: "B, BE, C1".
  const auto says = [](const Option& option) {
    const answers::Polarity polarity = answers::PolarityOf(answers::Normalize(option.Label));
    return polarity == answers::Polarity::Yes || polarity == answers::Polarity::Declines;
  };
  if (source != "default" && control.Options.size() > 1 && std::ranges::none_of(control.Options, says) &&
      answers::PolarityOf(answers::Normalize(known.Text)) == answers::Polarity::Yes)
    field.Required = true;
  field.NeedsReview = field.NeedsReview || answers::Unmatched(known.Text, control, field);
  return Filler::Skipped(std::move(field));
}

FieldResult Filler::FillChoice(const Control& control, FieldResult field) {
  const answers::Value known = Want(field, control);
  std::string source = known.Source;
  std::optional<std::vector<int>> picks;
  const std::vector<std::string> labels = answers::Labels(control.Options);
  if (const int sends = Spec.ByLooks && !known ? sendingChoice(Run, control, labels) : -1; sends >= 0)
    return FillAs(control, std::move(field), {sends}, "default");
  if (known && isPlace(field.Intent) && std::ranges::any_of(labels, hasPostcode)) {
    if (const int place = choosePlace(Known(), known.Text, labels); place >= 0) picks = std::vector<int>{place};
  } else if (known) {
    picks = answers::PickOptions(field.Intent, known.Text, control);
    if (!picks && field.Intent == answers::IntentPersonalData)
      if (const int home = homeAmong(Known(), known.Text, labels); home >= 0) picks = std::vector<int>{home};
  }
  // Leaving the question blank may be the right way to give his answer.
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
    field.Required = true;  // otherwise the page's own choice would be sent
  }
  if (!picks) return leaveOpen(*this, control, std::move(field), known, source);
  return FillAs(control, std::move(field), *picks, source);
}

FieldResult Filler::FillAs(const Control& control, FieldResult field, const std::vector<int>& picks,
                           std::string_view source) {
  std::string value = joined(control, picks);
  // A switch that is off means no.
  if (control.Type == "switch" && picks.empty() && !answers::StatementIn(control).Whole) field.Required = false;
  // An answer whose click hands in the step is only clicked when the step is left.
  const bool sends = control.Type == "sends";
  if (keepsToItself(*this, field, value) || (sends && !Run.Permit)) return planned(std::move(field), value, source);
  Expect(withPicks(control, picks), field, value);
  if (control.HandsIn()) return Filled(std::move(field), value, source);
  if (control.Kind != "select") {
    if (auto done = toggle(*this, control, picks, field.Intent == answers::IntentRecruitmentDataConsent); !done)
      return Skipped(std::move(field), done.error());
  } else if (!picks.empty() || !text::isBlank(control.Value)) {
    auto shown = select(*this, control, picks);
    if (!shown) return Skipped(std::move(field), shown.error());
    value = std::move(*shown);
  }
  return Filled(std::move(field), value, source);
}

}  // namespace quillon::forms
