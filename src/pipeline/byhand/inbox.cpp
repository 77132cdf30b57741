/*
 * Collects the questions that application forms left open, answers them from the profile or has
 * the brain draft an answer, and fills in what stored runs lack. The inbox starts from the waiting
 * jobs in the store, joins them with the fields of their runs, and narrows first the questions,
 * then the jobs by what remains. Each call asks for the profile again, so an answer saved
 * meanwhile can count at the next one.
 */
#include <unordered_set>

#include "base/text.h"
#include "i18n/i18n.h"
#include "pipeline/applying/skipped_questions.h"
#include "pipeline/byhand/inbox_internal.h"
#include "pipeline/judging/brain_internal.h"
#include "pipeline/queue/views_internal.h"
#include "store/store.h"

namespace quillon::pipeline {

Result<QuestionInbox> QuestionDesk::QuestionInbox(const Context& context) {
  const profile::Profile profile = TRY(common_.profile(context));
  store::JobList waiting =
      TRY(common_.store.ListJobs({.Statuses = {std::string(store::StatusQueued), std::string(store::StatusTailored),
                                               std::string(store::StatusFailed)},
                                  .Sort = "score"}));
  // Failed jobs are left out of ids, so their dry runs don't count; all serves the stopped
  // submissions, where they do.
  std::vector<std::string> ids, all;
  for (const store::JobRecord& job : waiting.Jobs) {
    all.push_back(job.Job.ID);
    if (job.Status != store::StatusFailed) ids.push_back(job.Job.ID);
  }
  // The order matters: the fields of a stopped submission are written over those of the same job's
  // dry run.
  auto fields = TRY(common_.store.LatestDryRunFields(ids));
  // Some questions appear only when the application is being sent. Once he has answered them, it can be sent again.
  for (auto& [id, asked] : TRY(common_.store.StoppedSubmitFields(all))) fields[id] = std::move(asked);

  // Built by going through waiting.Jobs rather than the map, which keeps the jobs in order of
  // score.
  std::vector<answers::InboxRun> runs;
  for (const store::JobRecord& job : waiting.Jobs)
    if (const auto run = fields.find(job.Job.ID); run != fields.end())
      runs.push_back({job.Job, std::move(run->second)});

  pipeline::QuestionInbox inbox{.Questions = answers::Inbox(runs, profile)};
  const SkippedQuestions skipped(common_.store);
  std::erase_if(inbox.Questions, [&](const answers::InboxQuestion& question) { return skipped.Has(question); });
  // Holds views into the JobIDs of inbox.Questions, which must stay unchanged until the jobs are
  // filtered.
  std::unordered_set<std::string_view> asking;
  for (const answers::InboxQuestion& question : inbox.Questions)
    asking.insert(question.JobIDs.begin(), question.JobIDs.end());
  std::erase_if(waiting.Jobs, [&](const store::JobRecord& job) { return !asking.contains(job.Job.ID); });
  inbox.Jobs = views_.views(waiting.Jobs);
  return inbox;
}

Result<std::vector<answers::FieldAnswer>> QuestionDesk::AnswersNow(const Context& context, std::string_view job,
                                                                   const std::vector<store::FieldResult>& fields) {
  const profile::Profile profile = TRY(common_.profile(context));
  jobs::Job posting;
  if (!job.empty()) posting = TRY(common_.store.Job(job)).Job;
  return answers::AnswersNow(fields, profile, posting);
}

Result<Draft> QuestionDesk::DraftAnswer(const Context& context, const DraftRequest& request) {
  const std::string_view question = text::trim(request.Question);
  if (question.empty()) return i18n::Errorf("no question to draft", "não há pergunta para responder");
  tasks::AnswerQuestionRequest asked;
  asked.Profile = TRY(common_.profile(context));
  asked.Question = question;
  asked.FieldType = request.FieldType.empty() ? "textarea" : request.FieldType;
  asked.Options = request.Options;
  asked.MaxLength = request.MaxLength;
  if (!request.JobID.empty()) {
    asked.Job = TRY(common_.store.Job(request.JobID)).Job;
    // A job that can't be read ends the draft with an error, but a tailored resume that is missing
    // or can't be read is just left out.
    if (const auto tailored = common_.store.Tailored(request.JobID); tailored && *tailored)
      asked.Resume = (*tailored)->Resume;
  }
  const tasks::AnswerQuestionResponse answer = TRY(brain_.AnswerNoted(common_, context, asked));
  return Draft{.Answer = std::string(text::trim(answer.Answer)), .NeedsReview = answer.NeedsReview};
}

void QuestionDesk::describe(const Context& context, const jobs::Job& job, std::vector<store::ApplyRun>& runs) const {
  // Without a readable profile the fields are still described, against an empty one.
  const profile::Profile profile = common_.profile(context).value_or(profile::Profile());
  for (store::ApplyRun& run : runs)
    for (auto* const fields : {&run.Fields, &run.Unfilled})
      for (store::FieldResult& field : *fields) {
        // A field that has either value keeps both as stored.
        if (field.Intent.empty() && field.Key.empty()) {
          answers::Description described = answers::Describe(field.FieldType, field.Label);
          field.Intent = std::move(described.Intent);
          field.Key = std::move(described.Key);
        }
        if (!field.Country.empty() || !field.Currency.empty() || !field.Company.empty()) continue;
        // Needs the intent, so it comes after the step that fills it. A field with even one part
        // of its scope stored doesn't get here.
        answers::Scope scope = answers::ScopeOf(field.FieldType, field.Label, field.Intent, job, profile);
        field.Country = std::move(scope.Country);
        field.Currency = std::move(scope.Currency);
        field.Company = std::move(scope.Company);
      }
}

}  // namespace quillon::pipeline
