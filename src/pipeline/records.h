#pragma once
// What the page receives from the pipeline and sends to it. Jobs, runs, settings and documents are the database's
// records (store/).
#include <optional>
#include <string>
#include <vector>

#include "answers/inbox.h"
#include "store/answer_records.h"
#include "store/job_records.h"

namespace quillon::pipeline {

// What came of judging the stored jobs anew: how many were set aside or came back.
struct Refiltered {
  int64_t Changed = 0;
  std::optional<Error> Err;
};

// The payload of "pipeline:progress".
struct PipelineProgress {
  int64_t RunID = 0;
  // "discover", "prefilter", "details", "triage", "score", "tailor", "queue"; the last of every run is one of "done",
  // "error" and "cancelled".
  std::string Stage;
  int64_t Done = 0, Total = 0;  // within the stage
  std::string Message;
  int64_t BoardsDone = 0, BoardsTotal = 0, Found = 0, Passed = 0, Scored = 0;  // of the run so far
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

// A check of the queue for postings that have closed; also the payload of "queue:expiry".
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

// The payload of "apply:progress".
struct ApplyProgress {
  std::string JobID;
  // "opening", "updating", and what the browser tells; the last of every attempt is "done" or "error".
  std::string Stage;
  std::string Message;
  std::string ErrorKind;  // of an "error"; adapters::ErrorKinds lists them
  static void fields(auto& self, auto&& field) {
    field("jobId", self.JobID);
    field("stage", self.Stage);
    field("message", self.Message);
    field("errorKind", self.ErrorKind);
  }
  bool operator==(const ApplyProgress&) const = default;
};

// The payload of "apply:adapter-update": a dry run failed by a fault of the site's adapter, and a newer one was looked
// for.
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

// The user must agree, for the account that is signed in, before automatic mode goes on.
inline const Error ErrAutoConsent{"auto mode needs your OK for the signed-in account: review the authorization first"};

// What the user agrees to before the program sends applications by itself.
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

// Also the payload of "auto:status".
struct AutoStatus {
  std::string Mode;  // "companion" or "auto"
  bool Authorized = false;
  std::optional<Time> AuthorizedAt;
  bool Reconfirm = false;  // the user agreed to an older wording
  bool Elsewhere = false;  // or on another computer, from which these data were copied
  AutoAuthorizationText Authorization;
  bool On = false, Paused = false;
  std::string PauseReason, PauseText;
  std::optional<Time> PausedAt;
  bool Sending = false;
  // While a batch runs: "choosing" (also while it waits for NextSendAt), "dry_run" or "submit", and whose form that is.
  std::string Step, Company;
  std::optional<Time> NextSendAt;
  std::optional<Time> NextLookAt;  // while none does: when it looks again by itself, at the latest
  int64_t SentToday = 0, ApplyYourself = 0;
  std::vector<std::string> Sites;  // the job sources on whose sites it sends at all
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
  std::string Reason;  // see automatic/auto_jobs_internal.h
  static void fields(auto& self, auto&& field) {
    field("job", self.Job);
    field("reason", self.Reason);
  }
  bool operator==(const YourselfJob&) const = default;
};
// A queued job that automatic mode will send, but not yet.
struct WaitingJob {
  std::string ID, Title, Company;
  std::string Reason;         // as above
  std::optional<Time> Until;  // when it is tried again; none: something else must change first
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
  bool Existing = false;  // it was stored already
  static void fields(auto& self, auto&& field) {
    field("job", self.Job);
    field("existing", self.Existing);
  }
  bool operator==(const ManualJobResult&) const = default;
};

// One row of the sheet that the user copies answers from.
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
  std::vector<store::ManualAnswer> Answers;  // all of the job's, afterwards
  int64_t Written = 0, Blank = 0;            // stored now; of them, those that came back empty
  std::vector<AnswerFailure> Failed;
  std::string Stopped;  // why it ended early; empty when it didn't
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

// What dry runs left open, and the jobs that ask it, the best first.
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
  std::string JobID;  // whose form asks; may be empty
  std::string Question;
  std::string FieldType;  // empty: "textarea"
  std::vector<std::string> Options;
  int64_t MaxLength = 0;  // 0: no limit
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
