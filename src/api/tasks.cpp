// The AI tasks. Their limits bound the whole call, a token refresh included.
#include "api/client_internal.h"

namespace quillon::api {

// Writes the request as JSON into the body of a call to /v1/tasks/ plus the name and reads the
// reply as Answer. atLeast is a floor for the time limit, not the limit itself.
template <class Answer, class Request>
Result<Answer> Client::task(const Context& context, std::string_view name, const Request& request, Duration atLeast) {
  Call call{.Path = fmt::format("/v1/tasks/{}", name), .Limit = options_.Timeout, .Body = json::write(request)};
  // A configured Timeout is raised to atLeast but never lowered: with 360s asked for, 60s becomes
  // 360s and 600s stays. A Timeout of zero or less doesn't lift the limit, since atLeast then
  // takes its place.
  if (call.Limit > Duration::zero())
    call.Limit = std::max(call.Limit, atLeast);
  else
    call.Limit = atLeast;
  return ask<Answer>(context, call);
}

// Both texts are copied into the request. No language goes with them, unlike in the next method.
Result<tasks::ExtractProfileResponse> Client::ExtractProfile(const Context& context, std::string_view source,
                                                             std::string_view text) {
  return task<tasks::ExtractProfileResponse>(
      context, "extract_profile",
      tasks::ExtractProfileRequest{.Source = std::string(source), .Text = std::string(text)});
}

// The language is always the app's; the caller can't choose another.
Result<List<profile::Gap>> Client::ReviewProfile(const Context& context, const profile::Profile& profile) {
  const tasks::ReviewProfileRequest request{.Profile = profile, .Language = AppLanguage()};
  // TRY returns the task's error to the caller at once, so an empty list means an answer without
  // gaps and not a failed call.
  return TRY(task<tasks::ReviewProfileResponse>(context, "review_profile", request)).Gaps;
}

// Sets no Language and so leaves that choice to ScoreJobWith.
Result<tasks::ScoreJobResponse> Client::ScoreJob(const Context& context, const profile::Profile& profile,
                                                 const jobs::Job& job) {
  return ScoreJobWith(context, {.Profile = profile, .Job = job});
}

// Takes the request by value, to fill in the language without touching the caller's copy.
Result<tasks::ScoreJobResponse> Client::ScoreJobWith(const Context& context, tasks::ScoreJobRequest request) {
  // A language that the caller has set wins over the app's.
  if (request.Language.empty()) request.Language = AppLanguage();
  return task<tasks::ScoreJobResponse>(context, "score_job", request);
}

// Goes through TailorResumeWith, so that its check for an empty résumé holds here too.
Result<tasks::TailorResumeResponse> Client::TailorResume(const Context& context, const profile::Profile& profile,
                                                         const jobs::Job& job) {
  return TailorResumeWith(context, {.Profile = profile, .Job = job});
}

// Sends the request as it is: an empty language isn't filled in here.
Result<tasks::TailorResumeResponse> Client::TailorResumeWith(const Context& context,
                                                             const tasks::TailorResumeRequest& request) {
  auto answer = TRY(task<tasks::TailorResumeResponse>(context, "tailor_resume", request, 360s));
  // Compares with a default résumé. A reply that was read without error but left each field at its
  // default becomes a failure; one differing field is enough to pass.
  if (answer.Resume == resume::Resume())
    return fail("the service sent no résumé");  // an empty one would go to an employer
  return answer;
}

Result<tasks::AnswerQuestionResponse> Client::AnswerQuestion(const Context& context,
                                                             const tasks::AnswerQuestionRequest& request) {
  return task<tasks::AnswerQuestionResponse>(context, "answer_question", request);
}

// Answers several questions in one call, hence the higher floor: a Timeout of 120s becomes 300s
// here.
Result<tasks::AnswerQuestionsResponse> Client::AnswerQuestions(const Context& context,
                                                               const tasks::AnswerQuestionsRequest& request) {
  return task<tasks::AnswerQuestionsResponse>(context, "answer_questions", request, 300s);
}

// By value for the same reason as in ScoreJobWith: only an empty language is replaced, in the
// method's own copy.
Result<tasks::OptimizeLinkedInResponse> Client::OptimizeLinkedIn(const Context& context,
                                                                 tasks::OptimizeLinkedInRequest request) {
  if (request.Language.empty()) request.Language = AppLanguage();
  return task<tasks::OptimizeLinkedInResponse>(context, "optimize_linkedin", request);
}

Result<tasks::DraftOutreachResponse> Client::DraftOutreach(const Context& context,
                                                           tasks::DraftOutreachRequest request) {
  if (request.Language.empty()) request.Language = AppLanguage();
  return task<tasks::DraftOutreachResponse>(context, "draft_outreach", request);
}

// The search itself is the body of the request, with no wrapper around it.
Result<tasks::SearchJobsResponse> Client::SearchJobs(const Context& context, const sites::GoogleJobsSearch& search) {
  return task<tasks::SearchJobsResponse>(context, "search_jobs", search, 180s);
}

Result<tasks::TriageJobsResponse> Client::TriageJobs(const Context& context, const tasks::TriageJobsRequest& request) {
  return task<tasks::TriageJobsResponse>(context, "triage_jobs", request);
}

Result<tasks::ClassifyConfirmationResponse> Client::ClassifyConfirmation(
    const Context& context, const tasks::ClassifyConfirmationRequest& request) {
  return task<tasks::ClassifyConfirmationResponse>(context, "classify_confirmation", request);
}

Result<tasks::MapFormResponse> Client::MapForm(const Context& context, const tasks::MapFormRequest& request) {
  return task<tasks::MapFormResponse>(context, "map_form", request);
}

Result<tasks::InterviewExperienceResponse> Client::InterviewExperience(const Context& context,
                                                                       tasks::InterviewExperienceRequest request) {
  if (request.Language.empty()) request.Language = AppLanguage();
  return task<tasks::InterviewExperienceResponse>(context, "interview_experience", request);
}

}  // namespace quillon::api
