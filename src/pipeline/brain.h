#pragma once
// The brain that the program uses: the Quillon service, which gets the candidate's achievements that suit the job or
// the question along with each request.
#include "pipeline/options.h"
#include "profile/achievement.h"

namespace quillon::pipeline {

// What the brain asks of the service's client. Its optional operations stand apart and are found by dynamic_cast.
class TaskClient {
 public:
  virtual ~TaskClient() = default;
  virtual Result<tasks::AnswerQuestionResponse> AnswerQuestion(const Context&, const tasks::AnswerQuestionRequest&) = 0;
  virtual Result<tasks::ScoreJobResponse> ScoreJob(const Context&, const profile::Profile&, const jobs::Job&) = 0;
  virtual Result<tasks::TailorResumeResponse> TailorResume(const Context&, const profile::Profile&,
                                                           const jobs::Job&) = 0;
  virtual Result<tasks::TailorResumeResponse> TailorResumeWith(const Context&, const tasks::TailorResumeRequest&) = 0;
};
class ScoreRequestClient {
 public:
  virtual ~ScoreRequestClient() = default;
  virtual Result<tasks::ScoreJobResponse> ScoreJobWith(const Context&, const tasks::ScoreJobRequest&) = 0;
};
class BatchTaskClient {
 public:
  virtual ~BatchTaskClient() = default;
  virtual Result<tasks::AnswerQuestionsResponse> AnswerQuestions(const Context&,
                                                                 const tasks::AnswerQuestionsRequest&) = 0;
};

// The service can't answer a whole form at once: its questions are asked one by one.
inline const Error ErrNoBatchAnswers{"pipeline: no batch form answers"};

// The achievements bank. None, or a failing one, leaves the requests without achievements.
using BankFunc = std::function<Result<std::vector<profile::Achievement>>(const Context&)>;

// The answer is a QuickScorer and a FormBrain too.
std::shared_ptr<Brain> NewBankBrain(std::shared_ptr<TaskClient> client, BankFunc entries);

}  // namespace quillon::pipeline
