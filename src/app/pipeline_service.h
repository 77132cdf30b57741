/*
 * Lets the pipeline put its questions to the service through the program's API client. Each call
 * first goes through SignedIn, which gives either the client or ErrNotSignedIn, and only then on
 * to the client's method. The pipeline thus sees one kind of error when nobody is signed in, and
 * no request is sent.
 */
#pragma once
// What the pipeline asks of the Quillon service, asked by the program's client.
#include "api/client.h"
#include "pipeline/boards/discoverer.h"
#include "tasks/refusal.h"

namespace quillon::app {

// The client as long as somebody is signed in; ErrNotSignedIn when nobody is.
inline Result<std::shared_ptr<api::Client>> SignedIn(std::shared_ptr<api::Client> client) {
  // No client at all is treated like one without credentials, so callers need not check for null
  // themselves.
  if (!client || !client->HasCredentials()) return fail(tasks::ErrNotSignedIn);
  return client;
}

// Serves both as the pipeline's task client and as its job searcher. TRY returns early with the
// error of client(), so what stands after it always has a client to work with.
class ServiceTasks final : public pipeline::TaskClient, public pipeline::JobSearcher {
 public:
  // Shares the client with whoever else holds it; nobody has to be signed in yet.
  explicit ServiceTasks(std::shared_ptr<api::Client> client) : client_(std::move(client)) {}

  Result<tasks::ScoreJobResponse> ScoreJob(const Context& context, const tasks::ScoreJobRequest& request) override {
    return TRY(client())->ScoreJobWith(context, request);
  }
  Result<tasks::TailorResumeResponse> TailorResume(const Context& context,
                                                   const tasks::TailorResumeRequest& request) override {
    return TRY(client())->TailorResumeWith(context, request);
  }
  Result<tasks::TriageJobsResponse> TriageJobs(const Context& context,
                                               const tasks::TriageJobsRequest& request) override {
    return TRY(client())->TriageJobs(context, request);
  }
  Result<tasks::AnswerQuestionResponse> AnswerQuestion(const Context& context,
                                                       const tasks::AnswerQuestionRequest& request) override {
    return TRY(client())->AnswerQuestion(context, request);
  }
  Result<tasks::AnswerQuestionsResponse> AnswerQuestions(const Context& context,
                                                         const tasks::AnswerQuestionsRequest& request) override {
    return TRY(client())->AnswerQuestions(context, request);
  }
  Result<tasks::MapFormResponse> MapForm(const Context& context, const tasks::MapFormRequest& request) override {
    return TRY(client())->MapForm(context, request);
  }
  Result<tasks::ClassifyConfirmationResponse> ClassifyConfirmation(
      const Context& context, const tasks::ClassifyConfirmationRequest& request) override {
    return TRY(client())->ClassifyConfirmation(context, request);
  }
  Result<tasks::ClassifyTitlesResponse> ClassifyTitles(const Context& context,
                                                       const std::vector<std::string>& titles) override {
    return TRY(client())->ClassifyTitles(context, titles);
  }
  Result<tasks::PicksResponse> BoardPicks(const Context& context, const tasks::PicksRequest& request) override {
    return TRY(client())->BoardPicks(context, request);
  }
  Result<void> ReportBoards(const Context& context, const std::vector<tasks::BoardReport>& boards) override {
    // The inner TRY gets the client, the outer one passes on a failed report. What a successful
    // report gives back is dropped, as the pipeline only learns whether it worked.
    TRY(TRY(client())->ReportBoards(context, boards));
    return {};
  }
  Result<tasks::SearchJobsResponse> SearchJobs(const Context& context, const sites::GoogleJobsSearch& search) override {
    return TRY(client())->SearchJobs(context, search);
  }

 private:
  // Checked at each call and not once in the constructor, so signing in or out takes effect with
  // the next question.
  Result<std::shared_ptr<api::Client>> client() const { return SignedIn(client_); }
  // The pointer never changes after construction; whether there are credentials is asked of the
  // client itself.
  const std::shared_ptr<api::Client> client_;
};

}  // namespace quillon::app
