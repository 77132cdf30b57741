#pragma once
// Answers that belong to one job: questions that the user pasted, and the AI's answers to a form, kept for the next
// attempt.
#include <string>
#include <string_view>
#include <vector>

#include "base/json.h"

namespace quillon::store {

struct ManualQuestion {
  std::string Question;
  std::string Kind;       // "short" or "long"
  int64_t MaxLength = 0;  // 0 is no limit
  static void fields(auto& self, auto&& field) {
    field("question", self.Question);
    field("kind", self.Kind);
    field("maxLength", self.MaxLength);
  }
  bool operator==(const ManualQuestion&) const = default;
};

struct ManualAnswer {
  int64_t ID = 0;
  std::string JobID, Question, Kind;
  int64_t MaxLength = 0;
  std::string Answer;  // empty until answered
  std::string Source;  // "", "llm" or "user"
  bool NeedsReview = false;
  double Confidence = 0;
  Time CreatedAt, UpdatedAt;
  static void fields(auto& self, auto&& field) {
    field("id", self.ID);
    field("jobId", self.JobID);
    field("question", self.Question);
    field("kind", self.Kind);
    field("maxLength", self.MaxLength);
    field("answer", self.Answer);
    field("source", self.Source);
    field("needsReview", self.NeedsReview);
    field("confidence", self.Confidence);
    field("createdAt", self.CreatedAt);
    field("updatedAt", self.UpdatedAt);
  }
  bool operator==(const ManualAnswer&) const = default;
};

// Two questions of a job with the same key are the same question: letter case, spacing and asterisks or colons at the
// end don't count. Not the key of the profile's answers.
std::string QuestionKey(std::string_view question);

struct CachedAnswer {
  std::string Label, FieldType;
  std::vector<std::string> Options;
  int64_t MaxLength = 0;
  std::string Answer;
  static void fields(auto& self, auto&& field) {
    field("label", self.Label);
    field("fieldType", self.FieldType);
    field("options", self.Options, json::omitEmpty);
    field("maxLength", self.MaxLength, json::omitEmpty);
    field("answer", self.Answer);
  }
  bool operator==(const CachedAnswer&) const = default;
};

struct FormAnswers {
  std::string Inputs;                   // a fingerprint of what the answers were computed from
  std::vector<std::string> AnswerKeys;  // the stored answers they were computed with
  std::vector<CachedAnswer> Answers;
  Time UpdatedAt;
  static void fields(auto& self, auto&& field) {
    field("inputs", self.Inputs);
    field("answerKeys", self.AnswerKeys);
    field("answers", self.Answers);
    field("updatedAt", self.UpdatedAt);
  }
  bool operator==(const FormAnswers&) const = default;
};

}  // namespace quillon::store
