#pragma once
// The interface by which the pipeline has forms filled in and sent.
//
// Dry runs and submits get different orders, each with only what it may use. A dry run may ask for answers, but gets
// nothing with which it could send. A submit gets what the user has reviewed, and may ask nobody.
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
// All functions in these orders may be called on any thread while the attempt runs, and never after it has returned.

// An order to fill in one form: the applicant, and the functions that every attempt may call. The pipeline knows
// nothing of browsers; the runtime adds what else a form needs.
struct ApplyOrder : answers::Applicant {
  bool Watched = true;  // the user has started the attempt himself: the tab comes to the front when it needs him
  std::function<void(std::string_view stage, std::string_view message)> Progress;
  // Asks what unknown fields and buttons of a page are for. The candidate's data are removed from the page's texts
  // first.
  std::function<Result<tasks::MapFormResponse>(const Context&, const tasks::MapFormRequest&)> MapForm;
};

// Fills in the form and stops before the final click.
struct DryRunOrder : ApplyOrder {
  // Ask for answers to questions that the profile leaves open. The requests need to contain neither job nor résumé. The
  // second function takes the questions of a whole form, and fails with ErrNoBatchAnswers if they must be asked one by
  // one.
  std::function<Result<tasks::AnswerQuestionResponse>(const Context&, const tasks::AnswerQuestionRequest&)> Answer;
  std::function<Result<tasks::AnswerQuestionsResponse>(const Context&, const tasks::AnswerQuestionsRequest&)>
      AnswerQuestions;
  adapters::Identity AdapterOverride;  // an adapter version to be tried instead of the installed one
};
inline const Error ErrNoBatchAnswers{"pipeline: no batch form answers"};

// The service's opinion on whether the page after the click confirms the application.
struct Confirmation {
  std::string Verdict;  // "confirmed", "needs_more_input", "unclear", "error"
  double Probability = 0;
};
using ConfirmCheck = std::function<Result<Confirmation>(const Context&, std::string_view page, std::string_view before,
                                                        bool addressChanged)>;

// An order to fill in what the user has reviewed, and to send it.
struct SubmitOrder : ApplyOrder {
  std::vector<store::FieldResult> DryRunAnswers;  // the answers of the reviewed dry run
  adapters::Identity ReviewedAdapter;             // the adapter of that dry run; empty when none was recorded
  // Called just before the final click with the adapter that will click. It writes down that the click happens. An
  // error prevents the click, and without this call there must be none.
  std::function<Result<void>(const adapters::Identity&)> BeforeSubmit;
  // Removes that entry again because the click has sent no application: the page has sent nothing and only wants an
  // answer in another way, or the site now asks further questions. After that, BeforeSubmit may be called once more.
  std::function<Result<void>()> SentNothing;
  pipeline::ConfirmCheck ConfirmCheck;
};

// Adds what the user has seen since the review, because an earlier submit has stopped and shown it to him: later steps
// of the form, answers that the site itself has entered, and error messages against his answers.
void AddShown(std::vector<store::FieldResult>& reviewed, std::vector<store::FieldResult> stopped);

// ---- who does it --------------------------------------------------------------------------------------------------

// The result of an attempt. The run tells what was filled in, also when the attempt has failed.
struct Attempted {
  store::ApplyRun Run;
  std::optional<Error> Err;
};

class Applier {
 public:
  virtual ~Applier() = default;

  // Tell which postings' forms can be filled in. They must be quick, because they are called for whole lists of jobs.
  virtual bool CanAutoApply(const jobs::Job&) const = 0;  // there is an adapter for the site
  virtual bool AutoReady(const jobs::Job&) const = 0;     // automatic mode may send it too
  // the job sources for which AutoReady may be true
  virtual std::vector<std::string> AutoSources() const { return {}; }
  virtual bool CanTryApply(const jobs::Job&) const = 0;      // no adapter knows the site, but it may work
  virtual bool NeedsAdapterPin(const jobs::Job&) const = 0;  // a submit must use the adapter of the reviewed dry run

  // Carry out one attempt in the browser. Only one may run at a time. They return soon after their context has ended.
  virtual Attempted DryRun(const Context&, const DryRunOrder&) = 0;
  virtual Attempted Submit(const Context&, const SubmitOrder&) = 0;
  // A submit that has stopped for the user may have left its form open for the next one. Called when he no longer wants
  // the job.
  virtual void Discard(std::string_view jobID) {}
  // Creates the account that a site requires before it shows its form. The order only contains the profile, the job and
  // the progress function.
  virtual Result<void> SetUpAccount(const Context&, const ApplyOrder&) = 0;

  // ---- newer versions of its adapters
  virtual bool AdapterActive(const adapters::Identity&) const = 0;  // whether this version is installed and works
  virtual std::string AdapterName(std::string_view adapterID) const = 0;
  // Downloads a newer version for a trial, without installing it. Fails with ErrNoNewerRelease or
  // ErrUpdateNeedsApproval.
  virtual Result<adapters::Identity> StageAdapterUpdate(const Context&, std::string_view adapterID) = 0;
};
inline const Error ErrNoNewerRelease{"pipeline: no newer release of this adapter"};
inline const Error ErrUpdateNeedsApproval{"pipeline: the adapter's update needs your approval"};

// The adapter for this submit isn't the one whose dry run the user has reviewed.
inline const Error ErrReviewedAdapter{"pipeline: the reviewed adapter can't be used for this submit"};
// An error of the applier that can tell whether it has this meaning.
struct AdapterPinError {
  std::string Message;
  bool AdapterPinUnusable = false;
  std::string text() const { return Message; }
};
bool IsAdapterPinUnusable(const Error& error);

}  // namespace quillon::pipeline
