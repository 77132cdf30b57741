#pragma once
// How the pipeline has a form filled in and sent.
//
// A dry run and a submit are handed different things, and each gets only what it may use: a dry run has whom to ask and
// nothing to send with, a submit has what the user reviewed and nobody to ask.
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "adapters/identity.h"
#include "answers/form.h"
#include "base/context.h"
#include "jobs/jobs.h"
#include "store/application_records.h"
#include "tasks/forms.h"

namespace quillon::pipeline {

// ---- what an attempt is handed ------------------------------------------------------------------------------------
// All functions may be called on any thread while the attempt runs, and on none after it has returned.

// The applicant, and whom every attempt tells and asks: an order to fill in one form. The pipeline knows no browser:
// what a form is given beside the applicant, the runtime makes of this.
struct ApplyOrder : answers::Applicant {
  bool Watched = true;  // the user asked for it: the tab comes forward when it needs him
  std::function<void(std::string_view stage, std::string_view message)> Progress;
  // What unknown fields and buttons of a page are for. The page's texts lose the candidate's data on their way.
  std::function<Result<tasks::MapFormResponse>(const Context&, const tasks::MapFormRequest&)> MapForm;
};

// Fills in the form and stops before the final click.
struct DryRunOrder : ApplyOrder {
  // Answers to questions that the profile leaves open. Requests need neither job nor résumé. The second one takes a
  // whole form, and fails with ErrNoBatchAnswers when its questions have to be asked one by one.
  std::function<Result<tasks::AnswerQuestionResponse>(const Context&, const tasks::AnswerQuestionRequest&)> Answer;
  std::function<Result<tasks::AnswerQuestionsResponse>(const Context&, const tasks::AnswerQuestionsRequest&)>
      AnswerQuestions;
  adapters::Identity AdapterOverride;  // a staged version to run in place of the installed one
};
inline const Error ErrNoBatchAnswers{"pipeline: no batch form answers"};

// Whether the page after the click says that the application was received.
struct Confirmation {
  std::string Verdict;  // "confirmed", "needs_more_input", "unclear", "error"
  double Probability = 0;
};
using ConfirmCheck = std::function<Result<Confirmation>(const Context&, std::string_view page, std::string_view before,
                                                        bool addressChanged)>;

// Fills in what the user reviewed, and clicks.
struct SubmitOrder : ApplyOrder {
  std::vector<store::FieldResult> DryRunAnswers;  // the fields of the reviewed dry run
  adapters::Identity ReviewedAdapter;             // that made it; all empty when none was recorded
  // Called just before the final click with the adapter that is to click; an error stops it. It records the click: no
  // click without it, and none but at once after it.
  std::function<Result<void>(const adapters::Identity&)> BeforeSubmit;
  // Takes the click off the record, because it has sent no application: the page has sent nothing and only wants an
  // answer in another way, or its site asks the rest of the application now. Then BeforeSubmit may be called
  // once more.
  std::function<Result<void>()> SentNothing;
  pipeline::ConfirmCheck ConfirmCheck;
};

// Adds to what was reviewed what an earlier submit has shown him when it stopped: some steps of a form show only then,
// some fields hold what the site itself has put there, and against some answers the site has said something.
void AddShown(std::vector<store::FieldResult>& reviewed, std::vector<store::FieldResult> stopped);

// ---- who does it --------------------------------------------------------------------------------------------------

// What came of an attempt. The run tells what was filled in, also when it failed.
struct Attempted {
  store::ApplyRun Run;
  std::optional<Error> Err;
};

class Applier {
 public:
  virtual ~Applier() = default;

  // Which postings it can fill in. Quick: lists of jobs are judged by them.
  virtual bool CanAutoApply(const jobs::Job&) const = 0;               // by an adapter of the site
  virtual bool AutoReady(const jobs::Job&) const = 0;                  // and without the user
  virtual std::vector<std::string> AutoSources() const { return {}; }  // on whose sites AutoReady can hold
  virtual bool CanTryApply(const jobs::Job&) const = 0;                // perhaps: nobody knows the site
  virtual bool NeedsAdapterPin(const jobs::Job&) const = 0;  // a submit must use the adapter of the reviewed dry run

  // One attempt in the browser; one runs at a time. They return soon after their context has ended.
  virtual Attempted DryRun(const Context&, const DryRunOrder&) = 0;
  virtual Attempted Submit(const Context&, const SubmitOrder&) = 0;
  // A submit that stopped for the user may leave its form open, for the next one of that job to go on with. He doesn't
  // want the job any more.
  virtual void Discard(std::string_view jobID) {}
  // Makes the account that a site wants before it shows its form. Only the profile, the job and the progress are given.
  virtual Result<void> SetUpAccount(const Context&, const ApplyOrder&) = 0;

  // ---- newer versions of its adapters
  virtual bool AdapterActive(const adapters::Identity&) const = 0;  // the installed, working version
  virtual std::string AdapterName(std::string_view adapterID) const = 0;
  // Gets a newer version ready to be tried, without installing it. ErrNoNewerRelease, ErrUpdateNeedsApproval.
  virtual Result<adapters::Identity> StageAdapterUpdate(const Context&, std::string_view adapterID) = 0;
};
inline const Error ErrNoNewerRelease{"pipeline: no newer release of this adapter"};
inline const Error ErrUpdateNeedsApproval{"pipeline: the adapter's update needs your approval"};

// The adapter that would click is not the one whose dry run the user reviewed.
inline const Error ErrReviewedAdapter{"pipeline: the reviewed adapter can't be used for this submit"};
// A failure of the applier that knows whether it means the same.
struct AdapterPinError {
  std::string Message;
  bool AdapterPinUnusable = false;
  std::string text() const { return Message; }
};
bool IsAdapterPinUnusable(const Error& error);

}  // namespace quillon::pipeline
