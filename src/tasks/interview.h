#pragma once
// The interview in which the service asks the user about his work and drafts achievements from the answers.
#include <optional>
#include <string>
#include <vector>

#include "profile/achievement.h"

namespace quillon::tasks {

struct InterviewTurn {
  std::string Question, Answer;
  bool Skipped = false;
  static void fields(auto& self, auto&& field) {
    field("question", self.Question);
    field("answer", self.Answer);
    field("skipped", self.Skipped);
  }
  bool operator==(const InterviewTurn&) const = default;
};

struct InterviewExperienceRequest {
  profile::Profile Profile;
  List<profile::Achievement> Bank;  // the achievements so far
  List<InterviewTurn> Turns;        // the conversation so far
  bool Finish = false;              // the user wants to end it
  std::string Language;
  static void fields(auto& self, auto&& field) {
    field("profile", self.Profile);
    field("bank", self.Bank);
    field("turns", self.Turns);
    field("finish", self.Finish);
    field("language", self.Language, json::omitEmpty);
  }
};

// The role or project that a question is about.
struct InterviewFocus {
  std::string Company, Title, Project, Reason;
  static void fields(auto& self, auto&& field) {
    field("company", self.Company);
    field("title", self.Title);
    field("project", self.Project);
    field("reason", self.Reason);
  }
  bool operator==(const InterviewFocus&) const = default;
};

// Something from the answers that the draft leaves out.
struct DroppedPart {
  std::string Field;  // of the achievement: "situation", "result", "metric", "tech", ...
  std::string Text;
  std::optional<profile::Metric> Metric;
  static void fields(auto& self, auto&& field) {
    field("field", self.Field);
    field("text", self.Text);
    field("metric", self.Metric, json::omitEmpty);
  }
  bool operator==(const DroppedPart&) const = default;
};

struct InterviewExperienceResponse {
  std::string Kind;  // "question", "draft" or "done"
  std::string Question;
  InterviewFocus Focus;
  std::optional<profile::Achievement> Draft;
  std::vector<std::string> Removed;  // as plain texts; shown only when Dropped is empty
  std::vector<DroppedPart> Dropped;
  std::string DuplicateOf;  // the bank entry that the draft repeats
  static void fields(auto& self, auto&& field) {
    field("kind", self.Kind);
    field("question", self.Question, json::omitEmpty);
    field("focus", self.Focus);
    field("draft", self.Draft, json::omitEmpty);
    field("removed", self.Removed, json::omitEmpty);
    field("dropped", self.Dropped, json::omitEmpty);
    field("duplicateOf", self.DuplicateOf, json::omitEmpty);
  }
  bool operator==(const InterviewExperienceResponse&) const = default;
};

}  // namespace quillon::tasks
