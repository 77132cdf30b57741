#pragma once
// The interface of the pipeline: from job boards to the review queue, with everything that the user does with a job on
// the way. Each operation is passed on to the part that does it (listed in parts_internal.h).
//
// All operations may be called from any thread. They may take as long as the Quillon service does, and end early when
// their Context is cancelled. An operation changes a job's status only if nobody else has changed it meanwhile.
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "pipeline/byhand/linkedin_records.h"
#include "pipeline/options.h"
#include "pipeline/records.h"
#include "store/page_records.h"

namespace quillon::pipeline {

class Parts;
class Scheduler;  // scheduler.h

class Service {
 public:
  // Also repairs what an earlier process has left unfinished: runs, and jobs that were being applied to. It starts
  // nothing.
  static Result<std::unique_ptr<Service>> New(Options options);
  ~Service();  // stops automatic mode, the scheduler and all background work, and waits for their end

  // ---- runs
  // Runs the pipeline and returns when the run has ended. Fails if one is running already.
  Result<store::PipelineRun> RunPipeline(const Context& context);
  Result<void> CancelPipeline(const Context& context);
  bool Running() const;
  // The caller starts and stops the scheduler. If `clock` is null, that of the options is used.
  std::shared_ptr<Scheduler> NewScheduler(const Clock* clock = nullptr);
  // Judges all stored jobs again after the profile has changed. Returns how many were set aside and how many came back.
  Refiltered Refilter(const Context& context);
  void RefilterSoon();        // the same in the background; only the newest profile counts
  void RefilterUnfinished();  // to be called at start: completes what the program's end has interrupted
  // Refuses new background work, cancels what runs and waits for it.
  void StopBackground();

  // ---- jobs
  Result<store::Dashboard> GetDashboard(const Context& context);
  Result<store::JobPage> ListJobs(const Context& context, store::JobFilter filter);
  Result<store::JobDetail> GetJob(const Context& context, std::string_view id);
  Result<std::vector<store::JobView>> ListQueue(const Context& context);
  Result<void> SkipJob(const Context& context, std::string_view id, std::string_view reason);
  // only for jobs skipped since the program started
  Result<void> UndoSkip(const Context& context, std::string_view id);
  Result<std::vector<store::Application>> ListApplications(const Context& context);
  Result<void> SetApplicationStatus(const Context& context, std::string_view id, std::string_view status,
                                    std::string_view note);

  // ---- scores, documents, the review queue
  Result<store::JobView> ScoreJobNow(const Context& context, std::string_view id);
  Result<store::Tailored> TailorJob(const Context& context, std::string_view id);
  Result<store::Tailored> PrepareResume(const Context& context, std::string_view id, std::string_view choice);
  Result<void> QueueForReview(const Context& context, std::string_view id);
  Result<void> ForceRequeueForReview(const Context& context, std::string_view id);
  Result<ExpiryCheck> CheckQueueExpiry(const Context& context);
  Result<void> CancelExpiryCheck(const Context& context);
  Result<std::vector<std::string>> RestoreExpired(const Context& context, const std::vector<std::string>& ids);

  // ---- applying (attempts_internal.h)
  // Makes one attempt for each job, one after the other. `mode` is "dry_run" or "submit". Returns the run of each job;
  // one that was refused has the ID 0. Fails at once if another batch is running, here or in another process.
  Result<std::vector<store::ApplyRun>> ApplyJobs(const Context& context, const std::vector<std::string>& ids,
                                                 std::string_view mode);
  Result<void> CancelApply(const Context& context);

  // ---- settings
  Result<store::Settings> GetSettings(const Context& context);
  Result<void> SaveSettings(const Context& context, store::Settings settings);
  Result<void> SyncProfilePicks(const Context& context);
  // For code that changes the stored settings itself: nobody else can change them while `work` runs. `work` returns
  // whether it has written any.
  Result<bool> ReplaceSettings(const std::function<Result<bool>()>& work);

  // ---- automatic mode
  Result<AutoStatus> GetAutoStatus(const Context& context);
  Result<AutoStatus> AcceptAutoAuthorization(const Context& context, std::string_view version);
  Result<AutoStatus> CheckAutoAccount(const Context& context);
  Result<AutoStatus> PauseAuto(const Context& context, std::string_view reason);
  Result<AutoStatus> ResumeAuto(const Context& context);
  Result<std::vector<YourselfJob>> ApplyYourselfJobs(const Context& context);  // the jobs that it leaves to the user
  Result<std::vector<WaitingJob>> WaitingJobs(const Context& context);         // the jobs that it will send later
  // to be called when the user has signed in there: jobs that were waiting for it are tried again
  void SignedIn(std::string_view source);
  void SitesChanged();  // to be called when the applier may know new sites
  // Starts and stops sending by itself. Each may be called once. Stopping cancels the present application and waits for
  // its end. In between, automatic mode checks what it can send whenever a run, a job in the queue, the profile, an
  // attempt of the user, a sign-in or a site has changed.
  void StartAuto();
  void StopAuto();

  // ---- jobs that the user handles himself
  Result<ManualJobResult> AddManualJob(const Context& context, const ManualJobInput& input);
  Result<std::string> JobURL(const Context& context, std::string_view id);
  Result<store::Application> MarkApplied(const Context& context, std::string_view id, std::string_view date);
  Result<std::vector<AnswerItem>> AnswerSheet(const Context& context, std::string_view id);
  Result<std::vector<store::ManualAnswer>> ManualAnswers(const Context& context, std::string_view id);
  Result<std::vector<store::ManualAnswer>> AddManualQuestions(const Context& context, std::string_view id,
                                                              std::string_view text);
  Result<store::ManualAnswer> UpdateManualQuestion(const Context& context, std::string_view id, int64_t question,
                                                   std::string_view kind, int64_t maxLength);
  Result<store::ManualAnswer> SaveManualAnswer(const Context& context, std::string_view id, int64_t question,
                                               std::string_view text);
  Result<void> DeleteManualQuestion(const Context& context, std::string_view id, int64_t question);
  Result<WriteAnswersResult> WriteManualAnswers(const Context& context, std::string_view id,
                                                const std::vector<int64_t>& questions);
  Result<WriteAnswersResult> DraftCommonAnswers(const Context& context, std::string_view id);

  // ---- jobs found on LinkedIn; whoever has the user's window open reads them there
  Result<LinkedInImport> ImportLinkedInJobs(const Context& context, const std::vector<LinkedInCard>& cards);
  Result<int64_t> LinkedInWaiting(const Context& context);  // how many jobs wait for their description
  // The next job whose description should be read, without those in `tried`. Jobs for which candidates apply on
  // LinkedIn itself come last.
  Result<std::optional<LinkedInNext>> NextLinkedInJob(const Context& context, const std::vector<std::string>& tried);
  // Completes a waiting job with its posting. Nothing if no job waits for it. `chosen`: the user wants this job, even
  // if something speaks against it.
  Result<std::optional<LinkedInUpgrade>> UpgradeLinkedInJob(const Context& context, const LinkedInPosting& posting,
                                                            bool chosen);
  Result<void> NoteLinkedInJob(const Context& context, std::string_view linkedInID, std::string_view jobID);

  // ---- questions that dry runs left open
  Result<pipeline::QuestionInbox> QuestionInbox(const Context& context);
  Result<std::vector<answers::FieldAnswer>> AnswersNow(const Context& context, std::string_view id,
                                                       const std::vector<store::FieldResult>& fields);
  Result<Draft> DraftAnswer(const Context& context, const DraftRequest& request);

  Result<tasks::AnswerQuestionResponse> Answer(const Context& context, const tasks::AnswerQuestionRequest& request);

  Parts& parts() { return *parts_; }  // for the folder's own tests

 private:
  explicit Service(std::unique_ptr<Parts> parts);
  std::unique_ptr<Parts> parts_;
};

}  // namespace quillon::pipeline
