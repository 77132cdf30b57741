/*
 * Holds the records that carry a form's questions, fields, controls and page text to the service,
 * and its replies back. They are plain data: the static fields template in each record hands its
 * JSON names and members to a visitor, and since the type of self is deduced, one list can serve
 * const and mutable objects. Where a request holds many items, the items and their replies both
 * have an ID to match them by.
 */
#pragma once
// What the service does for an application form: answer its questions, tell what unknown fields and buttons are for,
// and say whether a page confirms that the application was sent.
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "jobs/jobs.h"
#include "profile/achievement.h"
#include "profile/profile.h"
#include "resume/resume.h"

namespace quillon::tasks {

// ---- answers ------------------------------------------------------------------------------------------------------

struct AnswerQuestionRequest {
  profile::Profile Profile;
  // The optional keeps "no job" apart from a job whose fields are empty.
  std::optional<jobs::Job> Job;
  std::string Question;
  std::string FieldType;  // "text", "textarea", "select", "radio", "checkbox"
  std::vector<std::string> Options;
  int64_t MaxLength = 0;  // 0: no limit
  bool Optional = false;
  std::optional<resume::Resume> Resume;  // the one sent with the application
  std::vector<profile::Achievement> Achievements;
  static void fields(auto& self, auto&& field) {
    field("profile", self.Profile);
    field("job", self.Job, json::omitEmpty);
    field("question", self.Question);
    field("fieldType", self.FieldType);
    field("options", self.Options, json::omitEmpty);
    // Leaving out 0 loses nothing, because the member's default is 0 and that already means no
    // limit.
    field("maxLength", self.MaxLength, json::omitEmpty);
    field("optional", self.Optional, json::omitEmpty);
    field("resume", self.Resume, json::omitEmpty);
    field("achievements", self.Achievements, json::omitEmpty);
  }
};
struct AnswerQuestionResponse {
  std::string Answer;  // one of the options when there are any
  double Confidence = 0;
  bool NeedsReview = false;
  static void fields(auto& self, auto&& field) {
    field("answer", self.Answer);
    // Confidence and the review flag are written even at 0 and false, so a reader sees them
    // stated.
    field("confidence", self.Confidence);
    field("needsReview", self.NeedsReview);
  }
  bool operator==(const AnswerQuestionResponse&) const = default;
};

// One question of a whole form.
struct AnswerField {
  std::string ID, Question, FieldType;
  std::vector<std::string> Options;
  int64_t MaxLength = 0;
  bool Optional = false;
  // Only ids stand here; the records themselves are in the request. An achievement that suits
  // three questions is sent once and named three times.
  std::vector<std::string> Achievements;  // ids among the request's achievements
  static void fields(auto& self, auto&& field) {
    field("id", self.ID);
    field("question", self.Question);
    field("fieldType", self.FieldType);
    field("options", self.Options, json::omitEmpty);
    field("maxLength", self.MaxLength, json::omitEmpty);
    field("optional", self.Optional, json::omitEmpty);
    field("achievements", self.Achievements, json::omitEmpty);
  }
  bool operator==(const AnswerField&) const = default;
};
// The whole form in one request: profile, job, resume and achievements stand once beside the
// fields, so 25 questions don't carry 25 copies of them.
struct AnswerQuestionsRequest {
  profile::Profile Profile;
  std::optional<jobs::Job> Job;
  std::optional<resume::Resume> Resume;
  std::vector<profile::Achievement> Achievements;
  List<AnswerField> Fields;  // at most 25
  bool Split = false;
  static void fields(auto& self, auto&& field) {
    field("profile", self.Profile);
    field("job", self.Job, json::omitEmpty);
    field("resume", self.Resume, json::omitEmpty);
    field("achievements", self.Achievements, json::omitEmpty);
    field("fields", self.Fields);
    field("split", self.Split, json::omitEmpty);
  }
};

// The result for one field of a batch. It has its own outcome, so one question can stay without an
// answer while others have theirs.
struct FieldAnswer {
  std::string ID, Answer;
  double Confidence = 0;
  bool NeedsReview = false;
  // Tells an answer that is empty from no answer at all, which the text alone could not show.
  bool Answered = false;  // the service gave an answer
  std::string Reason;     // why not, or what to check
  static void fields(auto& self, auto&& field) {
    field("id", self.ID);
    field("answer", self.Answer);
    field("confidence", self.Confidence);
    field("needsReview", self.NeedsReview);
    field("answered", self.Answered);
    field("reason", self.Reason, json::omitEmpty);
  }
  bool operator==(const FieldAnswer&) const = default;
};
struct AnswerQuestionsResponse {
  List<FieldAnswer> Answers;
  static void fields(auto& self, auto&& field) { field("answers", self.Answers); }
};

// ---- forms that nobody knows --------------------------------------------------------------------------------------

struct MapFormField {
  // ID and Kind are written even when empty. The other members are left out then, so a field
  // without a label simply has no such key.
  std::string ID, Kind, Type, Label, Name, Placeholder;
  std::string Near;  // text beside the field
  std::vector<std::string> Options;
  // This flag points the other way from Optional in AnswerField. Both are left out when false, so
  // a missing key means "not required" here but "not optional" there. Turn the value round when
  // passing it from one record to the other.
  bool Required = false;
  static void fields(auto& self, auto&& field) {
    field("id", self.ID);
    field("kind", self.Kind);
    field("type", self.Type, json::omitEmpty);
    field("label", self.Label, json::omitEmpty);
    field("name", self.Name, json::omitEmpty);
    field("placeholder", self.Placeholder, json::omitEmpty);
    field("near", self.Near, json::omitEmpty);
    field("options", self.Options, json::omitEmpty);
    field("required", self.Required, json::omitEmpty);
  }
  bool operator==(const MapFormField&) const = default;
};

// Something to click, with its box in the page's pixels.
struct MapFormControl {
  std::string ID, Text, Tag, Role, Type;
  // The four numbers are written even at 0, since 0 is a real position: a control in the page's
  // top left corner has x 0 and y 0.
  int64_t X = 0, Y = 0, W = 0, H = 0;
  bool InForm = false, Disabled = false;
  static void fields(auto& self, auto&& field) {
    field("id", self.ID);
    field("text", self.Text);
    field("tag", self.Tag);
    field("role", self.Role, json::omitEmpty);
    field("type", self.Type, json::omitEmpty);
    field("x", self.X);
    field("y", self.Y);
    field("w", self.W);
    field("h", self.H);
    field("inForm", self.InForm, json::omitEmpty);
    field("disabled", self.Disabled, json::omitEmpty);
  }
  bool operator==(const MapFormControl&) const = default;
};

// The list of fields is written even when it is empty, while heading, controls and want appear
// only when they hold something.
struct MapFormRequest {
  std::string Heading;
  List<MapFormField> Fields;
  std::vector<MapFormControl> Controls;
  std::vector<std::string> Want;  // "fields", "controls"
  static void fields(auto& self, auto&& field) {
    field("heading", self.Heading, json::omitEmpty);
    field("fields", self.Fields);
    field("controls", self.Controls, json::omitEmpty);
    field("want", self.Want, json::omitEmpty);
  }
};

// Says what one field is for. The ID is the link to the MapFormField, as label and name are not
// repeated here.
struct FieldIntent {
  std::string ID, Intent;
  static void fields(auto& self, auto&& field) {
    field("id", self.ID);
    field("intent", self.Intent);
  }
  bool operator==(const FieldIntent&) const = default;
};
// Role is the service's word for what the control does. MapFormControl has a Role too, but that
// one travels in the request and describes the control as found.
struct ControlRole {
  std::string ID, Role;
  static void fields(auto& self, auto&& field) {
    field("id", self.ID);
    field("role", self.Role);
  }
  bool operator==(const ControlRole&) const = default;
};
// Both lists are written even when empty, so a reply with nothing for the controls still has that
// key.
struct MapFormResponse {
  List<FieldIntent> Fields;
  List<ControlRole> Controls;
  static void fields(auto& self, auto&& field) {
    field("fields", self.Fields);
    field("controls", self.Controls);
  }
};

// ---- was it sent? -------------------------------------------------------------------------------------------------

struct ClassifyConfirmationRequest {
  std::string PageText, Before;  // after the click on "submit", and a summary from before it
  // Written also when false, so the service is told outright that the address stayed the same.
  bool URLChanged = false;
  static void fields(auto& self, auto&& field) {
    field("pageText", self.PageText);
    field("before", self.Before);
    field("urlChanged", self.URLChanged);
  }
};
struct ClassifyConfirmationResponse {
  // A plain string, so the type itself does not hold it to the listed values.
  std::string Verdict;  // "confirmed", "needs_more_input", "unclear", "error"
  double Probability = 0;
  // This member and the next are missing from the list in fields, so a response read from JSON has
  // both empty. Adding them there would change what is sent.
  std::map<std::string, double> Probabilities;  // never travels
  std::string DecidedBy;                        // never travels
  static void fields(auto& self, auto&& field) {
    field("verdict", self.Verdict);
    field("probability", self.Probability);
  }
  // The comparison includes the two members that are not sent, so a response with either of them
  // filled differs from its own copy read back from JSON.
  bool operator==(const ClassifyConfirmationResponse&) const = default;
};

}  // namespace quillon::tasks
