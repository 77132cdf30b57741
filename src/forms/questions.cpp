// Asks the service: one question when a field needs it, or all questions of a step at once.
#include "adapters/outcomes.h"
#include "answers/intents.h"
#include "answers/names_and_places.h"
#include "answers/options.h"
#include "answers/statements.h"
#include "answers/wording.h"
#include "base/text.h"
#include "base/url.h"
#include "forms/filler_internal.h"
#include "forms/form_maps.h"
#include "forms/passwords.h"
#include "tasks/refusal.h"

namespace quillon::forms {
namespace {

constexpr size_t MostOptions = 200;
constexpr int MostQuestions = 100;  // in one form; a form with more isn't meant to be answered
constexpr Duration WhileBusy = 15s;

// Answers the rest of a form without the service when that stays too busy.
class BusyAnswerer final : public Answerer {
  Result<forms::Answer> Answer(const Context&, const Question&) override { return fail(adapters::ErrServiceBusy); }
};

enum class Failure { Busy, BadGateway, Other };
Failure failureOf(const Error& error) {
  const auto* refusal = error.as<tasks::Error>();
  if (!refusal) return Failure::Other;
  if (refusal->Status == 429 || refusal->Status == 503) return Failure::Busy;
  return refusal->Status == 502 ? Failure::BadGateway : Failure::Other;
}

Question questionFor(const FieldResult& field, std::vector<std::string> options, const Control& control) {
  Question question{field.Label, field.FieldType, std::move(options), control.Required, control.MaxLength};
  if (const std::string beside = answers::SaidBeside(control); !beside.empty()) question.Label += " (" + beside + ")";
  // A list that is too long can't be sent, and one that isn't complete is searched for the answer instead.
  if (question.Options.size() > MostOptions || (question.Options.empty() && question.FieldType == "select")) {
    question.FieldType = "text";
    question.Options.clear();
  }
  return question;
}

// The label, with the currency that another field has chosen for an amount.
std::string wholeLabel(const FillerState& state, const FieldResult& field) {
  const std::string& currency = state.Neighbours.Currency;
  const bool apart = field.Intent == answers::IntentSalary && !currency.empty();
  return apart ? fmt::format("{} ({})", field.Label, currency) : field.Label;
}

// Whether the answer is an option that agrees to something: "Yes, and I pay the fee".
bool agrees(Control control, const std::vector<std::string>& options, std::string_view answer) {
  control.Options.clear();
  for (const std::string& option : options) control.Options.push_back({.Label = option});
  const answers::Statement statement = answers::StatementIn(control);
  if (!statement.Whole && statement.Options.empty()) return false;
  const std::vector<int> picks = answers::ChooseMany(answer, options);
  return std::ranges::any_of(picks, [&](int pick) { return statement.SaidBy(size_t(pick)); });
}

// The question that a control will have to ask the service; nothing if it needn't.
std::optional<Question> questionOf(Filler& filler, FillerState& state, const Control& control) {
  if (control.Kind == "file") return std::nullopt;
  if (state.Records.InStep(control.ID)) return std::nullopt;  // it is answered already
  const FieldResult field = state.describe(filler, control);
  if (!filler.MayAsk(field)) return std::nullopt;
  if (filler.Spec.KeepFilled && state.Answers.Keeps(field.Intent, field.Label, control)) return std::nullopt;
  const answers::Value known = filler.Want(field, control);

  if (control.Kind == "text" || control.Kind == "textarea")
    return known ? std::nullopt : std::optional(questionFor(field, {}, control));
  if (control.Kind != "combobox") {
    if (control.Options.empty() || (known && answers::PickOptions(field.Intent, known.Text, control)))
      return std::nullopt;
    if (known && control.Kind != "checkbox" && !answers::Unmatched(known.Text, control, field)) return std::nullopt;
    return questionFor(field, answers::Labels(control.Options), control);
  }
  if (known) return std::nullopt;  // the list must first show whether the known answer fits
  const auto element = filler.Element(control.ID);
  if (!element) return std::nullopt;
  Control offered = control;
  const auto& options = offered.Options = filler.OpenCombo(*element, control);
  filler.CloseCombo(*element, control);
  if (options.empty() || answers::StatementIn(offered).Whole) return std::nullopt;
  return questionFor(field, answers::Labels(options), control);
}

}  // namespace

bool Filler::MayAsk(const FieldResult& field) const {
  // Only the candidate can say to what he agrees, what he declares and what he would like to receive.
  return state_->Service.Answerer && field.Statement.empty() && field.Intent != answers::IntentIgnore &&
         !answers::OnlyHis(field.Intent) && !state_->Neighbours.Others.contains(field.Label);
}

const answers::Resolver& Filler::Known() const { return state_->Answers.Known(); }

// An option that the link to the form has chosen, such as the branch in "…/apply?branch=Leeds". It tells for which job
// the form is, and nothing about him.
static answers::Value chosenByLink(const Filler& filler, const FieldResult& field, const Control& control) {
  if (!field.Intent.empty() || !field.Statement.empty() || control.Options.size() < 2 || text::isBlank(control.Value) ||
      answers::PolarityOf(answers::Normalize(control.Value)) != answers::Polarity::None)
    return {};
  const auto names = [&](const std::string& address) {
    const auto query = Url::parse(address).value_or(Url()).query();
    return std::ranges::any_of(query.items(),
                               [&](const auto& one) { return text::equalFold(one.second, control.Value); });
  };
  const auto addresses = FormAddresses(filler.Run, filler.Spec.Root);
  return addresses && std::ranges::any_of(*addresses, names) ? answers::Value{control.Value, "site"} : answers::Value();
}

answers::Value Filler::Want(const FieldResult& field, const Control& control) const {
  // An answer of the service is only kept in the record.
  if (const auto place = state_->Records.InStep(control.ID))
    if (const FieldResult& before = Fields.at(*place); before.Source == "llm" && !text::isBlank(before.Value))
      return {.Text = before.Value, .Source = before.Source};
  if (const answers::Value told = ofWhatItGets(*this, *state_, control)) return told;
  if (control.About && isSpare(*control.About, Known().Profile())) return {};
  const bool others = state_->Neighbours.Others.contains(answers::CleanLabel(control.Label));
  const auto ofHistory = Spec.ByLooks && !others ? Known().AskedOfHistory(control) : std::nullopt;
  // "I currently work here", in the fields of a job, is about that job.
  if (ofHistory && control.LoneCheckbox() && ofHistory->Told) return ofHistory->Told;
  // "Start" in such an entry isn't the day on which he could start here.
  const auto isToIt = [&](const profile::Answer& answer) { return answer.Key.starts_with(field.Key); };
  if (ofHistory && control.About && ofHistory->IsDate && std::ranges::none_of(Known().Profile().Answers, isToIt))
    return ofHistory->Told;
  // Answers about his latest job or his home aren't true of other ones.
  if (ofHistory && control.About) {
    const std::string intent = Known().Describe(control).Intent;
    const bool his = ofHistory->Kind == answers::EntryKind::Certificate ? false
                     : ofHistory->Part.empty() ? !isAboutContact({.Intent = std::string(intent)})
                                               : !ofHistory->IsPlace;
    if (!his || !(control.About->Place == 0 || hasAnswerOfItsOwn(Known(), control))) return ofHistory->Told;
  }
  const auto fits = [&](const answers::Value& value) {
    return value && (control.Options.empty() || answers::PickOptions(field.Intent, value.Text, control));
  };
  // A permission is stored with its whole text: "Globex: May we contact this employer?"
  Control asked = control;
  if (field.Statement == field.Label) asked.Label = field.Label;
  answers::Value known = state_->Answers.Want(field.Intent, wholeLabel(*state_, field), asked);
  if (!known && Spec.ByLooks) known = WithoutAccount(control);
  if (!known) known = chosenByLink(*this, field, control);
  // "Anjali Mariam" is only his first name here if no other field takes "Mariam".
  if (state_->Neighbours.MiddleNameApart && field.Intent == answers::IntentFirstName && known.Source == "profile")
    known.Text = answers::SplitName(known.Text).First;
  if (ofHistory && ofHistory->OfEach && known.Loose) known = {};
  // An answer to a question without a company was about his latest job.
  if (!known && ofHistory && ofHistory->OfEach && control.About && control.About->Place == 0 && field.Statement.empty())
    if (const answers::Value plain = state_->Answers.Want("", control.Label, control); plain.Source != "profile")
      known = plain;
  // The one that this part of the form is about tells it best, but for what he has said to the question itself.
  const bool his = known && known.Source != "profile" && fits(known);
  return his || !ofHistory || !fits(ofHistory->Told) || ofHistory->IsPlace ? known : ofHistory->Told;
}

std::string Filler::Ask(FieldResult& field, const std::vector<std::string>& options, const Control& control) {
  Inquiries& service = state_->Service;
  const auto known = service.Answers.find(control.ID);
  if (!MayAsk(field) || (service.Asked >= MostQuestions && known == service.Answers.end())) return {};
  const Question question = questionFor(field, options, control);
  const auto use = [&](const forms::Answer& answer) -> std::string {
    if (Known().Contradicts(field.Intent, wholeLabel(*state_, field), control, answer.Text)) return {};
    field.NeedsReview = field.NeedsReview || answer.NeedsReview || agrees(control, options, answer.Text);
    return agrees(control, options, answer.Text) ? "" : std::string(text::trim(answer.Text));
  };
  if (known != service.Answers.end() && known->second.Answer.Answered && known->second.Question == question)
    return use(known->second.Answer);
  ++service.Asked;
  Run.Progress("answering", question.Label);
  auto answer = service.Answerer->Answer(Run.Life, question);
  if (!answer) {
    const Error& why = answer.error();
    field.Fail(adapters::FieldError(
        why.is(adapters::ErrServiceBusy) ? adapters::FieldKind("busy") : adapters::FieldKind("no_answer"),
        "answerer: " + why.text(), why.text()));
    field.NeedsReview = true;
    return {};
  }
  const auto& kept = service.Answers.insert_or_assign(control.ID, Inquiries::Answered{question, std::move(*answer)});
  return use(kept.first->second.Answer);
}

void prefetch(Filler& filler, FillerState& state, const std::vector<Control>& controls) {
  const Run& run = filler.Run;
  Inquiries& service = state.Service;
  if (!service.Answerer || !service.Answerer->Batches()) return;
  std::vector<std::string> ids;
  std::vector<Question> questions;
  for (const Control& control : controls) {
    if (run.Life.ended()) return;
    if (service.Asked + int(questions.size()) >= MostQuestions) break;
    if (auto question = questionOf(filler, state, control)) {
      ids.push_back(control.ID);
      questions.push_back(std::move(*question));
    }
  }
  if (questions.size() < 2) return;
  service.Asked += int(questions.size());
  run.Progress("answering", i18n::Sprintf("{} questions", "{} perguntas", questions.size()));

  auto answers = service.Answerer->AnswerAll(run.Life, questions);
  if (!answers && !run.Life.ended()) {
    const Failure failure = failureOf(answers.error());
    if (failure == Failure::Busy && !run.Sleep(WhileBusy)) return;
    if (failure != Failure::Other) answers = service.Answerer->AnswerAll(run.Life, questions);
    if (failure == Failure::Busy && !answers && failureOf(answers.error()) == Failure::Busy)
      service.Answerer = std::make_shared<BusyAnswerer>();
  }
  if (!answers || answers->size() != questions.size()) return;  // the questions are then asked one by one
  for (size_t i = 0; i < ids.size(); ++i)
    service.Answers[ids[i]] = {std::move(questions[i]), std::move(answers->at(i))};
}

bool AnswersBusy(const std::vector<FieldResult>& fields) {
  return std::ranges::find(fields, adapters::FieldKind("busy"), &FieldResult::ErrKind) != fields.end();
}

}  // namespace quillon::forms
