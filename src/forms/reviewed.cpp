// What a submit may say.
#include "answers/for_service.h"
#include "answers/intents.h"
#include "base/text.h"
#include "forms/filler_internal.h"
#include "i18n/i18n.h"

namespace quillon::forms {
namespace {

constexpr std::string_view contact[] = {answers::IntentFirstName, answers::IntentLastName,  answers::IntentFullName,
                                        answers::IntentEmail,     answers::IntentPhone,     answers::IntentCity,
                                        answers::IntentLocation,  answers::IntentCountry,   answers::IntentLinkedIn,
                                        answers::IntentGitHub,    answers::IntentPortfolio, answers::IntentResume};

bool wasShown(const Permit::Contents& permit, const FieldResult& field, int step) {
  const bool isContact = std::ranges::find(contact, field.Intent) != std::end(contact);
  // Whatever the words, there is one answer: what he is asked about himself may show in parts.
  const bool single =
      isContact || (answers::IsDelicate(field.Intent, "") && field.Intent != answers::IntentPersonalData);
  return std::ranges::any_of(permit.Reviewed, [&](const FieldResult& seen) {
    if (seen.ErrKind == adapters::FieldKind("unseen_steps"))
      return isContact && step > text::integer(seen.ErrAbout).value_or(1);
    return seen.Label == field.Label || (single && seen.Intent == field.Intent);
  });
}

}  // namespace

std::optional<FieldResult> Filler::AskedLate(const Control& control, const FieldResult& field) const {
  if (!Run.Permit || wasShown(**Run.Permit, field, Run.Step)) return std::nullopt;
  if (!field.Required) return Skipped(field);
  const answers::Value known =
      text::isBlank(field.Value) ? Want(field, control) : answers::Value{field.Value, field.Source};
  FieldResult late = known ? Filled(field, known.Text, known.Source) : Skipped(field);
  late.NeedsReview = true;
  late.Fail(adapters::FieldError(adapters::FieldKind("asked_late"),
                                 i18n::T("the form asks for this only now: look at it, then send it again",
                                         "o formulário só pede isto agora: confira e envie de novo")));
  return late;
}

}  // namespace quillon::forms
