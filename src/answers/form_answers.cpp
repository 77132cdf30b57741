#include "answers/form_answers.h"

#include "answers/intents.h"
#include "answers/options.h"
#include "answers/statements.h"
#include "base/text.h"

namespace quillon::answers {

FormAnswers::FormAnswers(const Applicant& applicant, const std::vector<store::FieldResult>& reviewed)
    : known_(applicant), replays_(true) {
  for (const store::FieldResult& field : reviewed) {
    const Key key{field.FieldType, field.Label};
    if (field.NeedsReview || field.HasTrouble()) {
      flagged_.insert_or_assign(key, field.Value);
      continue;
    }
    settled_.emplace(key, field.Value);
    if (field.Source == "llm" && !text::isBlank(field.Value)) reviewed_[key].push_back({field.Value, field.Source});
  }
}

Value FormAnswers::Want(std::string_view intent, std::string_view label, const Control& control) {
  if (replayed_ && intent != IntentIgnore && !known_.Contradicts(intent, label, control, replayed_.Text)) {
    loose_ = assumed_ = false;
    return replayed_;
  }
  Value value = known_.Want(intent, label, control);
  loose_ = value.Loose;
  assumed_ = Assumed(value);
  return value;
}

bool FormAnswers::Keeps(std::string_view intent, std::string_view label, const Control& control) const {
  if (control.Kind == "file" || intent == IntentIgnore || text::isBlank(control.Value) || StatementIn(control).Whole ||
      ShowsAgreement(control))
    return false;
  const Value better = known_.Want(intent, label, control);
  return !better || better.Source == "default";
}

void FormAnswers::Begin(const store::FieldResult& field) {
  current_ = {field.FieldType, field.Label};
  replayed_ = {};
  loose_ = assumed_ = false;
  const auto queue = reviewed_.find(current_);
  if (field.FieldType == "file" || queue == reviewed_.end() || queue->second.empty()) return;
  replayed_ = std::move(queue->second.front());
  queue->second.pop_front();
}

void FormAnswers::Finish(store::FieldResult& field) {
  const bool empty = field.Value.empty();
  const bool settled = settled_.contains({current_, field.Value});
  if (loose_ && !empty && !settled && field.Source == "answer_bank") field.NeedsReview = true;
  // A default answer was only assumed, so the candidate looks at it once. When a form is submitted he has done so.
  if (assumed_ && !replays_ && field.Source == "default" && field.Required && !empty) field.NeedsReview = true;
  // A box may stay blank because he has said no.
  const bool sure =
      field.Source == "answer_bank" || (!empty && (field.Source == "profile" || field.Source == "default"));
  if (flagged_.contains(current_) && !sure) field.NeedsReview = true;
  replayed_ = {};
  loose_ = assumed_ = false;
}

bool FormAnswers::SeenAsIs(const store::FieldResult& field) const {
  const auto seen = flagged_.find({field.FieldType, field.Label});
  return replays_ && seen != flagged_.end() && !field.Value.empty() && seen->second == field.Value;
}

bool Assumed(const Value& value) { return value.Source == "default"; }

bool Unmatched(std::string_view value, const Control& control, const store::FieldResult& field) {
  if (!field.Err.empty()) return true;
  if (value.empty()) return false;
  if (control.Required) return true;
  const Polarity polarity = AnswerPolarity(value);
  return control.Kind != "checkbox" && polarity != Polarity::No && polarity != Polarity::Declines;
}

}  // namespace quillon::answers
