// Decides which answers a submit may give, compared with what the user has reviewed.
#include "answers/entry_kinds.h"
#include "answers/for_service.h"
#include "answers/intents.h"
#include "answers/options.h"
#include "answers/statements.h"
#include "answers/wording.h"
#include "base/text.h"
#include "forms/filler_internal.h"

namespace quillon::forms {
namespace {

constexpr std::string_view contact[] = {answers::IntentFirstName, answers::IntentLastName,  answers::IntentFullName,
                                        answers::IntentEmail,     answers::IntentPhone,     answers::IntentCity,
                                        answers::IntentLocation,  answers::IntentCountry,   answers::IntentLinkedIn,
                                        answers::IntentGitHub,    answers::IntentPortfolio, answers::IntentResume};

// Whether it is the same question as in the review: the same words may ask for something else. Of long lists only the
// options that were visible then can be compared.
bool isSameQuestion(const FieldResult& seen, const FieldResult& field) {
  const auto isKnown = [&](const std::string& option) {
    return std::ranges::find(seen.Options, option) != seen.Options.end();
  };
  const bool offersIt = std::ranges::find(field.Options, seen.Value) != field.Options.end();
  return seen.Label == field.Label && (seen.FieldType.empty() || seen.FieldType == field.FieldType) &&
         (field.Intent.empty() || seen.Intent == field.Intent || isAboutContact(field)) &&
         (seen.Options.empty() || offersIt || std::ranges::all_of(field.Options, isKnown));
}

// Whether the review couldn't show this step.
bool isUnseen(const Permit::Contents& permit, int step) {
  return std::ranges::any_of(permit.Reviewed, [&](const FieldResult& seen) {
    return seen.ErrKind == adapters::FieldKind("unseen_steps") && step > text::integer(seen.ErrAbout).value_or(1);
  });
}

bool wasShown(const Permit::Contents& permit, const FieldResult& field, int step) {
  const bool isContact = isAboutContact(field);
  if (isContact && isUnseen(permit, step)) return true;
  // Whether there is only one right answer to it, so that other words for the question don't matter. Questions about
  // himself may appear in parts.
  const bool single =
      isContact || (answers::IsDelicate(field.Intent, "") && field.Intent != answers::IntentPersonalData);
  return std::ranges::any_of(permit.Reviewed, [&](const FieldResult& seen) {
    return isSameQuestion(seen, field) || (single && seen.Intent == field.Intent);
  });
}

// Whether the review only showed a blank answer. A new answer then must not be sent unseen.
bool wasShownBlank(const Permit::Contents& permit, const FieldResult& field) {
  bool blank = false;
  for (const FieldResult& seen : permit.Reviewed)
    if (isSameQuestion(seen, field)) {
      if (!text::isBlank(seen.Value)) return false;
      blank = true;
    }
  return blank;
}

// Whether an answer contains no more than his résumé or a letter would: nothing that identifies him, no pay, nobody
// else's name, and nothing that he must declare himself.
bool isPlainFact(const FieldResult& field, const Control& control, const answers::Value& known) {
  constexpr std::string_view told[] = {"profile", "answer_bank"};
  const answers::Statement statement = answers::StatementIn(control);
  const bool promises = statement.Whole || !statement.Options.empty();
  return known && !promises && !known.Loose && std::ranges::find(told, known.Source) != std::end(told) &&
         field.Intent != answers::IntentSalary && !answers::IsDelicate(field.Intent, field.Label) &&
         field.Intent != answers::IntentRecruitmentDataConsent;
}

// The answer in the words of the options: "Tuesday to Saturday" is five of them.
std::string asOffered(const FieldResult& field, const Control& control, const std::string& answer) {
  const auto picks = control.Options.empty() ? std::nullopt : answers::PickOptions(field.Intent, answer, control);
  std::vector<std::string_view> labels;
  for (const int pick : picks.value_or(std::vector<int>())) labels.push_back(control.Options[size_t(pick)].Label);
  return labels.empty() ? answer : text::join(labels, ", ");
}

FieldResult late(FieldResult field) {
  field.NeedsReview = true;
  field.Fail(AskedOnlyNow());
  return field;
}

}  // namespace

bool Permit::Contents::Notes(std::string_view words) const {
  return std::ranges::any_of(Reviewed,
                             [&](const FieldResult& seen) { return seen.FieldType == "note" && seen.Value == words; });
}

bool isAboutContact(const FieldResult& field) { return std::ranges::find(contact, field.Intent) != std::end(contact); }

std::optional<FieldResult> Filler::AskedLate(const Control& control, const FieldResult& field) const {
  if (!Run.Permit) return std::nullopt;
  const bool shown = wasShown(**Run.Permit, field, Run.Step);
  if (shown && !wasShownBlank(**Run.Permit, field)) return std::nullopt;
  if (ofWhatItGets(*this, *state_, control)) return std::nullopt;
  answers::Value known = text::isBlank(field.Value) ? Want(field, control) : answers::Value{field.Value, field.Source};
  if (shown && known.Source != "default") return std::nullopt;  // he has given the answer since
  if (!control.Options.empty() && !answers::PickOptions(field.Intent, known.Text, control)) known = {};
  const std::string label = answers::CleanLabel(control.Label);
  const auto of = state_->History.Of.find(control.ID);
  const bool referee = (of != state_->History.Of.end() && of->second.Kind == answers::EntryKind::Referee) ||
                       answers::NamesReferees(label);
  const bool his = !referee && !state_->Neighbours.Others.contains(label),
             unseen = Spec.ByLooks && isUnseen(**Run.Permit, Run.Step);
  if (his && unseen && isPlainFact(field, control, known)) return std::nullopt;
  FieldResult asked = field;
  // Most forms require his consent and his declaration, and many don't mark them.
  asked.Required = isWanted(*this, *state_, control, asked) || asked.Intent == answers::IntentRecruitmentDataConsent ||
                   vouches(control);
  // No application is complete without his jobs, schools and referees, whether the site requires them or not. Answers
  // that he has given himself would have been in the review, too.
  const bool told = his && unseen && known.Source == "answer_bank" && !known.Loose;
  if (!asked.Required && !((control.About || referee || told) && known)) return Skipped(field);
  return late(known ? Filled(std::move(asked), asOffered(field, control, known.Text), known.Source)
                    : Skipped(std::move(asked)));
}

bool endsForm(const Permit::Contents& permit, const Control& control) {
  const auto asked = [](const FieldResult& seen) { return seen.FieldType != "note"; };
  const auto last = std::find_if(permit.Reviewed.rbegin(), permit.Reviewed.rend(), asked);
  return last != permit.Reviewed.rend() && (control.Kind == "radio" || control.Kind == "buttons") &&
         !control.Multiple && last->Label == answers::CleanLabel(control.Label) && permit.Notes(last->Value) &&
         std::ranges::find(control.Options, last->Value, &Option::Label) != control.Options.end();
}

bool isToldAhead(const Filler& filler, const FillerState& state, const Control& control, const FieldResult& field) {
  const Run& run = filler.Run;
  return run.Permit && filler.Spec.ByLooks && !text::isBlank(field.Value) && !field.HasTrouble() &&
         !wasShown(**run.Permit, field, run.Step) && !ofWhatItGets(filler, state, control);
}

std::vector<size_t> Filler::ToldAhead() const { return {state_->ToldAhead.begin(), state_->ToldAhead.end()}; }

FieldResult presetByPage(const Filler& filler, FieldResult field) {
  const Run& run = filler.Run;
  // On a site with an adapter of its own, the answer comes from his own draft.
  if (!run.Permit || filler.Spec.Widgets) return field;
  const Permit::Contents& permit = **run.Permit;
  const bool same = std::ranges::any_of(permit.Reviewed, [&](const FieldResult& seen) {
    return isSameQuestion(seen, field) && seen.Value == field.Value;
  });
  return same || (isAboutContact(field) && wasShown(permit, field, run.Step)) ? field : late(std::move(field));
}

}  // namespace quillon::forms
