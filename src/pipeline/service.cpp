// Passes each operation on to the part that does it.
#include "pipeline/service.h"

#include "pipeline/applying/attempts_internal.h"
#include "pipeline/automatic/auto_internal.h"
#include "pipeline/automatic/auto_jobs_internal.h"
#include "pipeline/automatic/auto_loop_internal.h"
#include "pipeline/automatic/waker_internal.h"
#include "pipeline/background_internal.h"
#include "pipeline/byhand/inbox_internal.h"
#include "pipeline/byhand/linkedin_jobs_internal.h"
#include "pipeline/byhand/manual_answers_internal.h"
#include "pipeline/byhand/manual_jobs_internal.h"
#include "pipeline/judging/brain_internal.h"
#include "pipeline/judging/rules_internal.h"
#include "pipeline/judging/scoring_internal.h"
#include "pipeline/parts_internal.h"
#include "pipeline/queue/expiry_internal.h"
#include "pipeline/queue/jobs_internal.h"
#include "pipeline/queue/review_internal.h"
#include "pipeline/queue/views_internal.h"
#include "pipeline/queue/wishes_internal.h"
#include "pipeline/runs/runs_internal.h"
#include "pipeline/settings_internal.h"
#include "store/store.h"

namespace quillon::pipeline {

// If a repair step fails, the error is returned and the new service is destroyed, so the caller
// gets either a repaired service or none.
Result<std::unique_ptr<Service>> Service::New(Options options) {
  // Checked first, because the options are moved into the parts on the next line.
  if (!options.Store) return fail("pipeline: no store");
  // Uses `new` because the constructor is private, which std::make_unique can't call.
  std::unique_ptr<Service> service(new Service(std::make_unique<Parts>(std::move(options))));
  const Parts& parts = *service->parts_;
  // Done before the service is handed out, so that no run started through it can be among the
  // unfinished ones.
  TRY(parts.common.store.InterruptUnfinishedRuns(parts.common.now()));
  TRY(parts.attempts->repairAfterStart());
  return service;
}

Service::Service(std::unique_ptr<Parts> parts) : parts_(std::move(parts)) {}
// Defined here and not in the header, because std::unique_ptr needs the complete type Parts to
// delete it, and the header only declares that class.
Service::~Service() = default;

// ---- runs
Result<store::PipelineRun> Service::RunPipeline(const Context& context) { return parts_->runs->RunPipeline(context); }
// Reports success whether or not a run was going on. The caller can't tell from the result which
// it was.
Result<void> Service::CancelPipeline(const Context&) {
  parts_->runs->CancelPipeline();
  return {};
}
bool Service::Running() const { return parts_->runs->Running(); }
std::shared_ptr<Scheduler> Service::NewScheduler(const Clock* clock) { return parts_->runs->NewScheduler(clock); }
Refiltered Service::Refilter(const Context& context) { return parts_->rules->Refilter(context); }
// The minute delays only the waker. The new judging is requested at once, so that it has a head
// start on the check of automatic mode.
void Service::RefilterSoon() {
  parts_->rules->refilterSoon();
  parts_->waker->kick(1min);  // waits a minute, because he may still be typing
}
void Service::RefilterUnfinished() { parts_->rules->judgeUnfinished(); }
// Reaches the background part alone; automatic mode has its own StopAuto.
void Service::StopBackground() { parts_->background->stop(); }

// ---- jobs
Result<store::Dashboard> Service::GetDashboard(const Context& context) { return parts_->desk->GetDashboard(context); }
// Where the Context has no name, as here, the part is called without it, and cancelling it has no
// effect on the call.
Result<store::JobPage> Service::ListJobs(const Context&, store::JobFilter filter) {
  return parts_->desk->ListJobs(std::move(filter));
}
Result<store::JobDetail> Service::GetJob(const Context& context, std::string_view id) {
  return parts_->desk->GetJob(context, id);
}
Result<std::vector<store::JobView>> Service::ListQueue(const Context&) { return parts_->views->ListQueue(); }
Result<void> Service::SkipJob(const Context&, std::string_view id, std::string_view reason) {
  return parts_->desk->SkipJob(id, reason);
}
Result<void> Service::UndoSkip(const Context&, std::string_view id) { return parts_->desk->UndoSkip(id); }
// Reads straight from the store, as no part adds anything to this list.
Result<std::vector<store::Application>> Service::ListApplications(const Context&) {
  return parts_->common.store.Applications();
}
Result<void> Service::SetApplicationStatus(const Context&, std::string_view id, std::string_view status,
                                           std::string_view note) {
  return parts_->desk->SetApplicationStatus(id, status, note);
}

// ---- scores, documents, the review queue
Result<store::JobView> Service::ScoreJobNow(const Context& context, std::string_view id) {
  return parts_->scoring->ScoreJobNow(context, id);
}
// Goes through the review part, like the other operations that prepare documents or the queue.
Result<store::Tailored> Service::TailorJob(const Context& context, std::string_view id) {
  return parts_->review->TailorJob(context, id);
}
Result<store::Tailored> Service::PrepareResume(const Context& context, std::string_view id, std::string_view choice) {
  return parts_->review->PrepareResume(context, id, choice);
}
Result<void> Service::QueueForReview(const Context& context, std::string_view id) {
  return parts_->review->QueueForReview(context, id);
}
Result<void> Service::ForceRequeueForReview(const Context& context, std::string_view id) {
  return parts_->review->ForceRequeueForReview(context, id);
}
Result<ExpiryCheck> Service::CheckQueueExpiry(const Context& context) {
  return parts_->expiry->CheckQueueExpiry(context);
}
// Needs no handle of the check: it is called on the same part that CheckQueueExpiry uses, so
// another thread can cancel a check that is still going on. It returns success even if there was
// none.
Result<void> Service::CancelExpiryCheck(const Context&) {
  parts_->expiry->CancelExpiryCheck();
  return {};
}
Result<std::vector<std::string>> Service::RestoreExpired(const Context&, const std::vector<std::string>& ids) {
  return parts_->expiry->RestoreExpired(ids);
}

// ---- applying
Result<std::vector<store::ApplyRun>> Service::ApplyJobs(const Context& context, const std::vector<std::string>& ids,
                                                        std::string_view mode) {
  // Only for real sending; a dry run leaves the wishes alone. The result is dropped on purpose, so
  // a failure here doesn't keep the attempts from being made.
  if (mode == store::ApplySubmit) (void)parts_->wishes->wantAllTheSame(context, ids);  // the page has asked him before
  // waits a minute, because he may want to send what he has just tried
  const Finally done([this] { parts_->waker->kick(1min); });
  // `done` is destroyed after this call has returned, so the minute counts from the end of the
  // batch. The waker is kicked after a failed batch too.
  return parts_->attempts->ApplyJobs(context, ids, mode);
}
Result<void> Service::CancelApply(const Context&) {
  parts_->attempts->CancelApply();
  return {};
}

// ---- settings
Result<store::Settings> Service::GetSettings(const Context& context) { return parts_->settings->GetSettings(context); }
// An error from saving returns before the kick. The order matters: a scheduler woken earlier could
// still read the old settings and sleep on by them. If the interval shrinks from 24 to 6 hours and
// the last run was 8 hours ago, the next is due now and not in 16 hours.
Result<void> Service::SaveSettings(const Context& context, store::Settings settings) {
  TRY(parts_->settings->SaveSettings(context, std::move(settings)));
  parts_->runs->kickScheduler();
  return {};
}
Result<void> Service::SyncProfilePicks(const Context& context) { return parts_->settings->SyncProfilePicks(context); }
Result<bool> Service::ReplaceSettings(const std::function<Result<bool>()>& work) {
  // There are three outcomes: an error is passed on, false means that nothing was written, and
  // only true wakes the scheduler.
  const bool replaced = TRY(parts_->settings->ReplaceSettings(work));
  if (replaced) parts_->runs->kickScheduler();
  return replaced;
}

// ---- automatic mode
Result<AutoStatus> Service::GetAutoStatus(const Context& context) { return parts_->autoMode->GetAutoStatus(context); }
Result<AutoStatus> Service::AcceptAutoAuthorization(const Context& context, std::string_view version) {
  // The kick has no delay and comes when the method is left, so the check that it causes can
  // already see the acceptance. It also comes if accepting has failed.
  const Finally done([this] { parts_->waker->kick(); });
  return parts_->autoMode->AcceptAutoAuthorization(context, version);
}
Result<AutoStatus> Service::CheckAutoAccount(const Context& context) {
  // As above, the waker is kicked after the account has been checked, whatever the outcome.
  const Finally done([this] { parts_->waker->kick(); });
  return parts_->autoMode->CheckAutoAccount(context);
}
Result<AutoStatus> Service::PauseAuto(const Context& context, std::string_view reason) {
  return parts_->autoMode->PauseAuto(context, reason);
}
// Neither pausing nor resuming kicks the waker here; what has to follow is left to `autoMode`.
Result<AutoStatus> Service::ResumeAuto(const Context& context) { return parts_->autoMode->ResumeAuto(context); }
Result<std::vector<YourselfJob>> Service::ApplyYourselfJobs(const Context& context) {
  return parts_->autoJobs->ApplyYourselfJobs(context);
}
Result<std::vector<WaitingJob>> Service::WaitingJobs(const Context& context) {
  return parts_->autoJobs->WaitingJobs(context);
}

void Service::SignedIn(std::string_view source) {
  // Comes before the kick, so that the waiting jobs have been dealt with when the waker's check
  // begins.
  parts_->autoJobs->signedIn(source);
  parts_->waker->kick(1min);  // waits a minute, because he is only about to sign in
  parts_->autoMode->tell();
}
void Service::SitesChanged() {
  // Two seconds cover at least one of the applier's looks: a change just after a look is seen
  // within one second, and the check follows a second later.
  parts_->waker->kick(2s);  // the applier looks for new sites once a second
  parts_->autoMode->tell();
}
void Service::StartAuto() { parts_->autoLoop->StartAuto(); }
void Service::StopAuto() { parts_->autoLoop->StopAuto(); }

// ---- jobs that the user handles himself
Result<ManualJobResult> Service::AddManualJob(const Context& context, const ManualJobInput& input) {
  return parts_->manualJobs->AddManualJob(context, input);
}
Result<std::string> Service::JobURL(const Context&, std::string_view id) { return parts_->manualJobs->JobURL(id); }
Result<store::Application> Service::MarkApplied(const Context&, std::string_view id, std::string_view date) {
  return parts_->manualJobs->MarkApplied(id, date);
}
Result<std::vector<AnswerItem>> Service::AnswerSheet(const Context& context, std::string_view id) {
  // Comes first, so that the sheet is made after the renewal. Nothing of its outcome is passed on
  // here. Whoever calls AnswerSheet for another purpose sets off the renewal as well.
  parts_->review->renewDocuments(id);  // the page calls this when he is about to apply himself
  return parts_->manualJobs->AnswerSheet(context, id);
}
Result<std::vector<store::ManualAnswer>> Service::ManualAnswers(const Context&, std::string_view id) {
  return parts_->manualAnswers->List(id);
}
Result<std::vector<store::ManualAnswer>> Service::AddManualQuestions(const Context&, std::string_view id,
                                                                     std::string_view text) {
  return parts_->manualAnswers->AddManualQuestions(id, text);
}
// A question is addressed by the job's `id` together with its own number, here as in the other
// operations that change one.
Result<store::ManualAnswer> Service::UpdateManualQuestion(const Context&, std::string_view id, int64_t question,
                                                          std::string_view kind, int64_t maxLength) {
  return parts_->manualAnswers->UpdateManualQuestion(id, question, kind, maxLength);
}
Result<store::ManualAnswer> Service::SaveManualAnswer(const Context&, std::string_view id, int64_t question,
                                                      std::string_view text) {
  return parts_->manualAnswers->SaveManualAnswer(id, question, text);
}
Result<void> Service::DeleteManualQuestion(const Context&, std::string_view id, int64_t question) {
  return parts_->manualAnswers->DeleteManualQuestion(id, question);
}
// Passes the Context on, unlike the editing operations above, so that the caller can break off the
// writing.
Result<WriteAnswersResult> Service::WriteManualAnswers(const Context& context, std::string_view id,
                                                       const std::vector<int64_t>& questions) {
  return parts_->manualAnswers->WriteManualAnswers(context, id, questions);
}
Result<WriteAnswersResult> Service::DraftCommonAnswers(const Context& context, std::string_view id) {
  return parts_->manualAnswers->DraftCommonAnswers(context, id);
}

// ---- jobs found on LinkedIn
Result<LinkedInImport> Service::ImportLinkedInJobs(const Context& context, const std::vector<LinkedInCard>& cards) {
  return parts_->linkedIn->ImportLinkedInJobs(context, cards);
}
Result<int64_t> Service::LinkedInWaiting(const Context&) { return parts_->linkedIn->LinkedInWaiting(); }
// The caller carries `tried` from call to call; an ID left out of it may be offered again. Success
// can still mean an empty optional, so both layers have to be checked.
Result<std::optional<LinkedInNext>> Service::NextLinkedInJob(const Context&, const std::vector<std::string>& tried) {
  return parts_->linkedIn->NextLinkedInJob(tried);
}
Result<std::optional<LinkedInUpgrade>> Service::UpgradeLinkedInJob(const Context& context,
                                                                   const LinkedInPosting& posting, bool chosen) {
  // `chosen` is passed on unchanged. As in NextLinkedInJob, an empty optional is a success and not
  // an error.
  return parts_->linkedIn->UpgradeLinkedInJob(context, posting, chosen);
}
Result<void> Service::NoteLinkedInJob(const Context&, std::string_view linkedInID, std::string_view jobID) {
  return parts_->linkedIn->NoteLinkedInJob(linkedInID, jobID);
}

// ---- questions that dry runs left open
Result<QuestionInbox> Service::QuestionInbox(const Context& context) {
  // The return type needs no qualification here, because it stands before the class name. Inside
  // the class the method of the same name hides the type, so the header has to write
  // pipeline::QuestionInbox.
  return parts_->questions->QuestionInbox(context);
}
Result<std::vector<answers::FieldAnswer>> Service::AnswersNow(const Context& context, std::string_view id,
                                                              const std::vector<store::FieldResult>& fields) {
  return parts_->questions->AnswersNow(context, id, fields);
}
Result<Draft> Service::DraftAnswer(const Context& context, const DraftRequest& request) {
  return parts_->questions->DraftAnswer(context, request);
}

Result<tasks::AnswerQuestionResponse> Service::Answer(const Context& context,
                                                      const tasks::AnswerQuestionRequest& request) {
  // Hands the common parts over with the request, which the other operations here don't do.
  return parts_->brain->AnswerNoted(parts_->common, context, request);
}

}  // namespace quillon::pipeline
