/*
 * Judges a form by the source, value, trouble and review mark of its recorded fields, and keeps no
 * state of its own. cleanDryRun and toConfirm read NeedsReview, which flagModelAttestations sets,
 * so its marks count only if it has gone over the fields before them.
 */
#include "adapters/outcomes.h"
#include "answers/for_service.h"
#include "answers/inbox.h"
#include "answers/intents.h"
#include "answers/scopes.h"
#include "answers/statements.h"
#include "base/text.h"
#include "pipeline/applying/dry_runs_internal.h"

namespace quillon::pipeline {
namespace {

bool isChoice(const store::FieldResult& field) {
  static constexpr std::string_view choices[] = {"radio", "select", "buttons", "checkbox", "combobox"};
  return std::ranges::find(choices, field.FieldType) != std::end(choices);
}

// Whether the service has chosen an option for a question that wasn't understood.
bool unknownModelChoice(const store::FieldResult& field) {
  // A missing intent in the record isn't enough: the label is described afresh, and the choice
  // counts only if that finds none either.
  return field.Required && field.Source == "llm" && field.Intent.empty() && isChoice(field) &&
         answers::Describe(field.FieldType, field.Label).Intent.empty();
}

}  // namespace

bool cleanDryRun(const store::ApplyRun& run) {
  return run.Error.empty() && run.Unfilled.empty() &&
         std::ranges::all_of(run.Fields, [](const store::FieldResult& field) {
           // A required blank fails even without a review mark, and the quiet-blank exception
           // below can't excuse it.
           if (field.Required && text::isBlank(field.Value)) return false;
           return (!field.NeedsReview && !field.HasTrouble()) || field.IsQuietBlank();
         });
}

std::vector<std::string> toConfirm(const store::ApplyRun& run, const jobs::Job& job, const profile::Profile& profile) {
  std::vector<store::FieldResult> open;
  for (const store::FieldResult& field : run.Fields)
    if (field.Required && field.FieldType != "file" && (field.NeedsReview || field.HasTrouble())) open.push_back(field);
  std::vector<std::string> labels;
  if (open.empty()) return labels;
  // The results are matched to the open fields by index, so now[i] belongs to open[i].
  const auto now = answers::AnswersNow(open, profile, job);
  for (size_t i = 0; i < open.size(); ++i)
    if (!now[i].Answered) labels.push_back(open[i].Label);
  return labels;
}

bool serviceWasBusy(const store::ApplyRun& run) {
  // One busy field is enough, even if the run itself ended with another error or none.
  const auto left = [](const store::FieldResult& field) { return field.ErrKind == adapters::FieldKind("busy"); };
  return run.ErrorKind == adapters::Kind("busy") || std::ranges::any_of(run.Fields, left) ||
         std::ranges::any_of(run.Unfilled, left);
}

bool answeredByService(const store::ApplyRun& run) {
  return std::ranges::any_of(
      run.Fields, [](const store::FieldResult& field) { return field.Source == "llm" && !text::isBlank(field.Value); });
}

void flagModelAttestations(std::vector<store::FieldResult>& fields, const profile::Profile& profile) {
  for (store::FieldResult& field : fields) {
    // Blank values claim nothing, and the other two sources are exempt from review here.
    if (text::isBlank(field.Value) || field.Source == "answer_bank" || field.Source == "profile") continue;
    // A choice or a whole number can be checked against the profile. "5" in a text field is such a
    // claim, "about five" isn't.
    const bool claims =
        field.Source == "llm" && (isChoice(field) || (field.FieldType == "text" && text::integer(field.Value)));
    if (answers::StatementIn(answers::ControlOf(field)).Whole || unknownModelChoice(field) ||
        (claims && !answers::BorneOut(field, profile)))
      field.NeedsReview = true;
  }
}

}  // namespace quillon::pipeline
