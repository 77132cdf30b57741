#pragma once
// The pipeline's front door: from job boards to the review queue, and everything the user does with a job on the way.
// Each operation only hands on to the part that does it (parts_internal.h lists them).
//
// All operations are safe from any thread and may take as long as the Quillon service does; a cancelled Context ends
// them early. A job's status moves only from where an operation found it: what the user or another task did meanwhile
// stays.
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
  // Repairs what an earlier process left unfinished: runs, and jobs that were being applied to. Starts nothing.
  static Result<std::unique_ptr<Service>> New(Options options);
  ~Service();  // stops automatic mode, the scheduler and all background work, and waits for them

  // ---- runs
  // One at a time; a second one is refused. Blocks until the run has ended.
  Result<store::PipelineRun> RunPipeline(const Context& context);
  Result<void> CancelPipeline(const Context& context);
  bool Running() const;
  // The scheduler is started and stopped by the caller. `clock` is the options' when null.
  std::shared_ptr<Scheduler> NewScheduler(const Clock* clock = nullptr);
  // Judges all stored jobs anew after the profile changed; answers how many were set aside or came back.
  Refiltered Refilter(const Context& context);
  void RefilterSoon();        // the same in the background, for the newest profile only
  void RefilterUnfinished();  // at start: what the program's last end cut short
  // Refuses new background work, cancels what runs and waits for it.
  void StopBackground();

  // ---- jobs
  Result<store::Dashboard> GetDashboard(const Context& context);
  Result<store::JobPage> ListJobs(const Context& context, store::JobFilter filter);
  Result<store::JobDetail> GetJob(const Context& context, std::string_view id);
  Result<std::vector<store::JobView>> ListQueue(const Context& context);
  Result<void> SkipJob(const Context& context, std::string_view id, std::string_view reason);
  Result<void> UndoSkip(const Context& context, std::string_view id);  // of this program's run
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
  // One attempt for each job, one after the other: `mode` is "dry_run" or "submit". Answers each job's run; one that
  // was refused has the ID 0. Fails at once while another batch runs, here or in another process.
  Result<std::vector<store::ApplyRun>> ApplyJobs(const Context& context, const std::vector<std::string>& ids,
                                                 std::string_view mode);
  Result<void> CancelApply(const Context& context);

  // ---- settings
  Result<store::Settings> GetSettings(const Context& context);
  Result<void> SaveSettings(const Context& context, store::Settings settings);
  Result<void> SyncProfilePicks(const Context& context);
  // For work that writes the stored settings by itself: nobody else is between reading and changing them meanwhile. It
  // answers whether it wrote any.
  Result<bool> ReplaceSettings(const std::function<Result<bool>()>& work);

  // ---- automatic mode
  Result<AutoStatus> GetAutoStatus(const Context& context);
  Result<AutoStatus> AcceptAutoAuthorization(const Context& context, std::string_view version);
  Result<AutoStatus> CheckAutoAccount(const Context& context);
  Result<AutoStatus> PauseAuto(const Context& context, std::string_view reason);
  Result<AutoStatus> ResumeAuto(const Context& context);
  Result<std::vector<YourselfJob>> ApplyYourselfJobs(const Context& context);  // what it leaves to the user
  Result<std::vector<WaitingJob>> WaitingJobs(const Context& context);         // what it will send, but not yet
  void SignedIn(std::string_view source);  // the user went to sign in there: what waited for it gets another try
  void SitesChanged();                     // the applier may know others now
  // It sends between the two, each called once. Stopping ends what it does, and waits for that. What may have changed
  // something for it wakes it: a run, a job in the queue, the profile, an attempt of the user's own, a sign-in, a site.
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
  Result<int64_t> LinkedInWaiting(const Context& context);  // for their description
  // The one to read next, of those that aren't among `tried`: first those that aren't applied for on LinkedIn itself.
  Result<std::optional<LinkedInNext>> NextLinkedInJob(const Context& context, const std::vector<std::string>& tried);
  // Completes a job that waits, with its posting. Nothing when none waits for this one. `chosen`: the user wants this
  // job, whatever speaks against it.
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
