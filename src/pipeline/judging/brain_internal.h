#pragma once
// The requests that the pipeline makes to the Quillon service about a job. Each one includes those of the candidate's
// achievements that suit the job or the question.
#include "pipeline/common_internal.h"
#include "profile/achievement.h"
#include "resume/select.h"

namespace quillon::pipeline {

class Brain {
 public:
  // Gives the candidate's achievements. If it fails, requests are made without them.
  using BankFunc = std::function<Result<std::vector<profile::Achievement>>()>;
  Brain(TaskClient& tasks, BankFunc entries) : tasks_(tasks), entries_(std::move(entries)) {}

  Result<tasks::ScoreJobResponse> Score(const Context& context, const profile::Profile& profile,
                                        const jobs::Job& job) const;
  // A cheaper request for the score. Its reasons may be missing, and can be asked for later.
  Result<tasks::ScoreJobResponse> ScoreQuick(const Context& context, const profile::Profile& profile,
                                             const jobs::Job& job) const;
  // `sent` gets the achievements that were included in the request.
  Result<tasks::TailorResumeResponse> Tailor(const Context& context, const profile::Profile& profile,
                                             const jobs::Job& job,
                                             std::vector<profile::Achievement>* sent = nullptr) const;
  Result<std::vector<profile::Achievement>> Achievements() const { return entries_(); }
  // Requests about a question. Suitable achievements are added unless the request already has some.
  Result<tasks::AnswerQuestionResponse> Answer(const Context& context, tasks::AnswerQuestionRequest request) const;
  // The same, with an entry in the local log.
  Result<tasks::AnswerQuestionResponse> AnswerNoted(const Common& common, const Context& context,
                                                    const tasks::AnswerQuestionRequest& request) const;
  // Asks all questions of a form, in several requests if there are many. If one fails, only its own answers are
  // missing.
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

// Fails for a job from a LinkedIn search whose description wasn't read yet, because the service could only guess.
Result<void> checkRead(const jobs::Job& job);

}  // namespace quillon::pipeline
