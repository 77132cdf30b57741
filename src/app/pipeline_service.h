#pragma once
// What the pipeline asks of the Quillon service, asked by the program's client.
#include "api/client.h"
#include "pipeline/applier.h"
#include "pipeline/brain.h"
#include "pipeline/discoverer.h"

namespace quillon::app {

class ServiceTasks final : public pipeline::TaskClient,
                           public pipeline::ScoreRequestClient,
                           public pipeline::BatchTaskClient,
                           public pipeline::Triager,
                           public pipeline::Confirmer,
                           public pipeline::FormMapper,
                           public pipeline::JobSearcher {
 public:
  explicit ServiceTasks(std::shared_ptr<api::Client> client) : client_(std::move(client)) {}

  Result<tasks::AnswerQuestionResponse> AnswerQuestion(const Context& context,
                                                       const tasks::AnswerQuestionRequest& request) override {
    return client_->AnswerQuestion(context, request);
  }
  Result<tasks::ScoreJobResponse> ScoreJob(const Context& context, const profile::Profile& profile,
                                           const jobs::Job& job) override {
    return client_->ScoreJob(context, profile, job);
  }
  Result<tasks::TailorResumeResponse> TailorResume(const Context& context, const profile::Profile& profile,
                                                   const jobs::Job& job) override {
    return client_->TailorResume(context, profile, job);
  }
  Result<tasks::TailorResumeResponse> TailorResumeWith(const Context& context,
                                                       const tasks::TailorResumeRequest& request) override {
    return client_->TailorResumeWith(context, request);
  }
  Result<tasks::ScoreJobResponse> ScoreJobWith(const Context& context, const tasks::ScoreJobRequest& request) override {
    return client_->ScoreJobWith(context, request);
  }
  Result<tasks::AnswerQuestionsResponse> AnswerQuestions(const Context& context,
                                                         const tasks::AnswerQuestionsRequest& request) override {
    return client_->AnswerQuestions(context, request);
  }
  Result<tasks::TriageJobsResponse> TriageJobs(const Context& context,
                                               const tasks::TriageJobsRequest& request) override {
    return client_->TriageJobs(context, request);
  }
  Result<tasks::ClassifyConfirmationResponse> ClassifyConfirmation(
      const Context& context, const tasks::ClassifyConfirmationRequest& request) override {
    return client_->ClassifyConfirmation(context, request);
  }
  Result<tasks::MapFormResponse> MapForm(const Context& context, const tasks::MapFormRequest& request) override {
    return client_->MapForm(context, request);
  }
  Result<tasks::SearchJobsResponse> SearchJobs(const Context& context, const sites::GoogleJobsSearch& search) override {
    return client_->SearchJobs(context, search);
  }

 private:
  const std::shared_ptr<api::Client> client_;
};

}  // namespace quillon::app
