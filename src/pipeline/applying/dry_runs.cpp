#include "adapters/outcomes.h"
#include "answers/intents.h"
#include "answers/scopes.h"
#include "base/text.h"
#include "pipeline/applying/dry_runs_internal.h"

namespace quillon::pipeline {
namespace {

bool isBlank(std::string_view text) { return text::trim(text).empty(); }

// The service chose among options, and nobody knows what the question was about.
bool unknownModelChoice(const store::FieldResult& field) {
  static constexpr std::string_view choices[] = {"radio", "select", "buttons", "checkbox", "combobox"};
  return field.Required && field.Source == "llm" && field.Intent.empty() &&
         std::ranges::find(choices, field.FieldType) != std::end(choices) &&
         answers::Describe(field.FieldType, field.Label).Intent.empty();
}

}  // namespace

bool cleanDryRun(const store::ApplyRun& run) {
  return run.Error.empty() && run.Unfilled.empty() &&
         std::ranges::all_of(run.Fields, [](const store::FieldResult& field) {
           if (field.Required && isBlank(field.Value)) return false;
           return (!field.NeedsReview && field.Err.empty()) ||
                  adapters::OptionalBlank(field.Required, field.Value, field.Err);
         });
}

bool serviceWasBusy(const store::ApplyRun& run) {
  constexpr std::string_view busy = "the AI is busy right now";
  const auto left = [&](const store::FieldResult& field) { return text::contains(field.Err, busy); };
  return text::contains(run.Error, busy) || std::ranges::any_of(run.Fields, left) ||
         std::ranges::any_of(run.Unfilled, left);
}

void flagModelAttestations(std::vector<store::FieldResult>& fields) {
  for (store::FieldResult& field : fields) {
    if (isBlank(field.Value) || field.Source == "answer_bank" || field.Source == "profile") continue;
    const std::string text = fmt::format("{} {}", field.Label, text::join(field.Options, " "));
    if (answers::IsAttestation(field.FieldType, text) || unknownModelChoice(field)) field.NeedsReview = true;
  }
}

}  // namespace quillon::pipeline
