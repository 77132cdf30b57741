#pragma once
// A report that the user sends from the program.
#include <string>

#include "base/json.h"

namespace quillon::tasks {

struct FeedbackRequest {
  std::string SubmissionID;  // a UUID, made with the report
  std::string Kind;          // "feedback", "bug" or "feature"
  std::string Title, Body;
  std::string Version, OS;  // of the program
  static void fields(auto& self, auto&& field) {
    field("submissionId", self.SubmissionID);
    field("kind", self.Kind);
    field("title", self.Title);
    field("body", self.Body);
    field("version", self.Version);
    field("os", self.OS);
  }
  bool operator==(const FeedbackRequest&) const = default;

  // Trims title and body; the first rule that the report breaks.
  Result<void> Validate();
};

struct FeedbackReceipt {
  std::string Identifier;  // the service's name for the report
  static void fields(auto& self, auto&& field) { field("identifier", self.Identifier); }
  bool operator==(const FeedbackReceipt&) const = default;
};

}  // namespace quillon::tasks
