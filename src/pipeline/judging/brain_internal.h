#pragma once
// What the pipeline asks of the Quillon service about a job: each request takes along the candidate's achievements that
// suit the job or the question.
#include "pipeline/common_internal.h"
#include "profile/achievement.h"
#include "resume/select.h"

namespace quillon::pipeline {

class Brain {
 public:
  // The achievements bank. A failing one leaves the requests without achievements.
  using BankFunc = std::function<Result<std::vector<profile::Achievement>>()>;
  Brain(TaskClient& tasks, BankFunc entries) : tasks_(tasks), entries_(std::move(entries)) {}

  Result<tasks::ScoreJobResponse> Score(const Context& context, const profile::Profile& profile,
                                        const jobs::Job& job) const;
  // The score, cheaper; its reasons may be missing and are asked for later.
  Result<tasks::ScoreJobResponse> ScoreQuick(const Context& context, const profile::Profile& profile,
                                             const jobs::Job& job) const;
  // `sent` receives the achievements that went along.
  Result<tasks::TailorResumeResponse> Tailor(const Context& context, const profile::Profile& profile,
                                             const jobs::Job& job,
                                             std::vector<profile::Achievement>* sent = nullptr) const;
  Result<std::vector<profile::Achievement>> Achievements() const { return entries_(); }
  // Both questions go with the achievements that suit them. Whoever wants to know which adds them himself first.
  Result<tasks::AnswerQuestionResponse> Answer(const Context& context, tasks::AnswerQuestionRequest request) const;
  // The same, noted in the local log.
  Result<tasks::AnswerQuestionResponse> AnswerNoted(const Common& common, const Context& context,
                                                    const tasks::AnswerQuestionRequest& request) const;
  // A whole form, in parts when it is long. A part that fails costs only its own answers.
  Result<tasks::AnswerQuestionsResponse> AnswerQuestions(const Context& context,
                                                         tasks::AnswerQuestionsRequest request) const;
  void AddAchievements(tasks::AnswerQuestionRequest& request) const;
  void AddAchievements(tasks::AnswerQuestionsRequest& request) const;

 private:
  resume::Bank bank() const;
  Result<tasks::AnswerQuestionsResponse> inParts(const Context& context, tasks::AnswerQuestionsRequest request) const;

  TaskClient& tasks_;
  const BankFunc entries_;
};

// An error for a job of a LinkedIn search whose description isn't read yet: the service could only guess about it.
Result<void> checkRead(const jobs::Job& job);

}  // namespace quillon::pipeline
