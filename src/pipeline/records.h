#pragma once
// The records that the pipeline exchanges with the page. Jobs, runs, settings and documents are records of the database
// (store/).
#include <optional>
#include <string>
#include <vector>

#include "answers/inbox.h"
#include "store/answer_records.h"
#include "store/job_records.h"

namespace quillon::pipeline {

// The result of judging all stored jobs again.
struct Refiltered {
  int64_t Changed = 0;
  std::optional<Error> Err;
};

// The data of the event "pipeline:progress".
struct PipelineProgress {
  int64_t RunID = 0;
  // "discover", "prefilter", "details", "triage", "score", "tailor" or "queue"; at the end of a run "done", "error" or
  // "cancelled"
  std::string Stage;
  int64_t Done = 0, Total = 0;  // within this stage
  std::string Message;
  int64_t BoardsDone = 0, BoardsTotal = 0, Found = 0, Passed = 0, Scored = 0;  // since the run began
  static void fields(auto& self, auto&& field) {
    field("runId", self.RunID);
    field("stage", self.Stage);
    field("done", self.Done);
    field("total", self.Total);
    field("message", self.Message);
    field("boardsDone", self.BoardsDone);
    field("boardsTotal", self.BoardsTotal);
    field("found", self.Found);
    field("passed", self.Passed);
    field("scored", self.Scored);
  }
  bool operator==(const PipelineProgress&) const = default;
};

// The result of checking the queue for closed postings; also the data of "queue:expiry".
struct ExpiryCheck {
  bool Running = false;
  int64_t Total = 0, Checked = 0, Expired = 0, Unknown = 0;
  std::vector<std::string> ExpiredIDs;
  bool Cancelled = false;
  static void fields(auto& self, auto&& field) {
    field("running", self.Running);
    field("total", self.Total);
    field("checked", self.Checked);
    field("expired", self.Expired);
    field("unknown", self.Unknown);
    field("expiredIds", self.ExpiredIDs);
    field("cancelled", self.Cancelled);
  }
  bool operator==(const ExpiryCheck&) const = default;
};

// ---- applying -----------------------------------------------------------------------------------------------------

// The data of the event "apply:progress".
struct ApplyProgress {
  std::string JobID;
  // "opening", "updating", or a stage of the browser; at the end of an attempt "done" or "error"
  std::string Stage;
  std::string Message;
  std::string ErrorKind;  // for an "error": one of adapters::ErrorKinds
  static void fields(auto& self, auto&& field) {
    field("jobId", self.JobID);
    field("stage", self.Stage);
    field("message", self.Message);
    field("errorKind", self.ErrorKind);
  }
  bool operator==(const ApplyProgress&) const = default;
};

// The data of "apply:adapter-update": a dry run has failed because of the site's adapter, and a newer version was
// looked for.
struct AdapterUpdateEvent {
  std::string Adapter;
  // "updated_and_filled", "updated_still_failing", "no_update", "needs_approval", "skipped_side_effects", "error"
  std::string Outcome;
  static void fields(auto& self, auto&& field) {
    field("adapter", self.Adapter);
    field("outcome", self.Outcome);
  }
  bool operator==(const AdapterUpdateEvent&) const = default;
};

// ---- automatic mode -----------------------------------------------------------------------------------------------

// The user must agree for the account that is signed in before automatic mode can go on.
inline const Error ErrAutoConsent{"auto mode needs your OK for the signed-in account: review the authorization first"};

// The text to which the user agrees before the program sends applications by itself.
struct AutoAuthorizationText {
  std::string Version, Title;
  std::vector<std::string> Points;
  std::string Agree;
  static void fields(auto& self, auto&& field) {
    field("version", self.Version);
    field("title", self.Title);
    field("points", self.Points);
    field("agree", self.Agree);
  }
  bool operator==(const AutoAuthorizationText&) const = default;
};

// The status of automatic mode; also the data of "auto:status".
struct AutoStatus {
  std::string Mode;  // "companion" or "auto"
  bool Authorized = false;
  std::optional<Time> AuthorizedAt;
  bool Reconfirm = false;  // he has agreed to an older text
  bool Elsewhere = false;  // he has agreed on another computer, from which these data were copied
  AutoAuthorizationText Authorization;
  bool On = false, Paused = false;
  std::string PauseReason, PauseText;
  std::optional<Time> PausedAt;
  bool Sending = false;
  // While a batch runs: "choosing" (also while it waits for NextSendAt), "dry_run" or "submit", and the company whose
  // form it is.
  std::string Step, Company;
  std::optional<Time> NextSendAt;
  std::optional<Time> NextLookAt;  // while no batch runs: when it checks again by itself at the latest
  int64_t SentToday = 0, ApplyYourself = 0;
  std::vector<std::string> Sites;  // the job sources on whose sites automatic mode can send
  static void fields(auto& self, auto&& field) {
    field("mode", self.Mode);
    field("authorized", self.Authorized);
    field("authorizedAt", self.AuthorizedAt);
    field("reconfirm", self.Reconfirm);
    field("elsewhere", self.Elsewhere);
    field("authorization", self.Authorization);
    field("on", self.On);
    field("paused", self.Paused);
    field("pauseReason", self.PauseReason);
    field("pauseText", self.PauseText);
    field("pausedAt", self.PausedAt);
    field("sending", self.Sending);
    field("step", self.Step);
    field("company", self.Company);
    field("nextSendAt", self.NextSendAt);
    field("nextLookAt", self.NextLookAt);
    field("sentToday", self.SentToday);
    field("applyYourself", self.ApplyYourself);
    field("sites", self.Sites);
  }
  bool operator==(const AutoStatus&) const = default;
};

// A queued job that automatic mode leaves to the user.
struct YourselfJob {
  store::JobView Job;
  std::string Reason;  // one of the reasons in automatic/auto_jobs_internal.h
  static void fields(auto& self, auto&& field) {
    field("job", self.Job);
    field("reason", self.Reason);
  }
  bool operator==(const YourselfJob&) const = default;
};
// A queued job that automatic mode will send later.
struct WaitingJob {
  std::string ID, Title, Company;
  std::string Reason;         // one of the reasons in automatic/auto_jobs_internal.h
  std::optional<Time> Until;  // when it is tried again; nothing if something else must change first
  static void fields(auto& self, auto&& field) {
    field("id", self.ID);
    field("title", self.Title);
    field("company", self.Company);
    field("reason", self.Reason);
    field("until", self.Until);
  }
  bool operator==(const WaitingJob&) const = default;
};

// ---- jobs that the user handles himself ---------------------------------------------------------------------------

struct ManualJobInput {
  std::string Title, Company, URL, Location, Description;
  static void fields(auto& self, auto&& field) {
    field("title", self.Title);
    field("company", self.Company);
    field("url", self.URL);
    field("location", self.Location);
    field("description", self.Description);
  }
  bool operator==(const ManualJobInput&) const = default;
};
struct ManualJobResult {
  store::JobView Job;
  bool Existing = false;  // the job was stored before
  static void fields(auto& self, auto&& field) {
    field("job", self.Job);
    field("existing", self.Existing);
  }
  bool operator==(const ManualJobResult&) const = default;
};

// One line of the list from which the user copies answers.
struct AnswerItem {
  std::string Question, Answer;
  std::string Source;  // "profile", "answer_bank", "user" or "llm"
  bool NeedsReview = false;
  static void fields(auto& self, auto&& field) {
    field("question", self.Question);
    field("answer", self.Answer);
    field("source", self.Source);
    field("needsReview", self.NeedsReview);
  }
  bool operator==(const AnswerItem&) const = default;
};

struct AnswerFailure {
  int64_t ID = 0;
  std::string Question, Error;
  static void fields(auto& self, auto&& field) {
    field("id", self.ID);
    field("question", self.Question);
    field("error", self.Error);
  }
  bool operator==(const AnswerFailure&) const = default;
};
struct WriteAnswersResult {
  std::vector<store::ManualAnswer> Answers;  // all answers of the job, after this request
  int64_t Written = 0, Blank = 0;            // how many are stored now, and how many of these are blank
  std::vector<AnswerFailure> Failed;
  std::string Stopped;  // why it ended early, or empty
  static void fields(auto& self, auto&& field) {
    field("answers", self.Answers);
    field("written", self.Written);
    field("blank", self.Blank);
    field("failed", self.Failed);
    field("stopped", self.Stopped);
  }
  bool operator==(const WriteAnswersResult&) const = default;
};

// ---- open questions -----------------------------------------------------------------------------------------------

// The questions that dry runs have left open, with the jobs that ask them; the best job comes first.
struct QuestionInbox {
  std::vector<answers::InboxQuestion> Questions;
  std::vector<store::JobView> Jobs;
  static void fields(auto& self, auto&& field) {
    field("questions", self.Questions);
    field("jobs", self.Jobs);
  }
  bool operator==(const QuestionInbox&) const = default;
};

struct DraftRequest {
  std::string JobID;  // the job whose form asks this; may be empty
  std::string Question;
  std::string FieldType;  // empty means "textarea"
  std::vector<std::string> Options;
  int64_t MaxLength = 0;  // 0 means no limit
  static void fields(auto& self, auto&& field) {
    field("jobId", self.JobID);
    field("question", self.Question);
    field("fieldType", self.FieldType);
    field("options", self.Options);
    field("maxLength", self.MaxLength);
  }
  bool operator==(const DraftRequest&) const = default;
};
struct Draft {
  std::string Answer;
  bool NeedsReview = false;
  static void fields(auto& self, auto&& field) {
    field("answer", self.Answer);
    field("needsReview", self.NeedsReview);
  }
  bool operator==(const Draft&) const = default;
};

}  // namespace quillon::pipeline
