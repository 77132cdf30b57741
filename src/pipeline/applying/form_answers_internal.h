#pragma once
// Answers to the questions of an application form, by the Quillon service. What it answered in a dry run is kept for
// the job's next one: a reviewed answer doesn't change by itself, and nothing is asked twice.
#include <mutex>

#include "pipeline/common_internal.h"
#include "store/answer_records.h"
#include "store/document_records.h"

namespace quillon::pipeline {

class Brain;
class ToldNow;

class FormAnswers {
 public:
  FormAnswers(const Common& common, const Brain& brain) : common_(common), brain_(brain) {}

  // For one job and its documents. A request without a job or a résumé gets these.
  Result<tasks::AnswerQuestionResponse> answer(const Context& context, const jobs::Job& job,
                                               const store::Tailored& tailored, tasks::AnswerQuestionRequest request);
  // Answers come in the order of the questions; one that the service left out is missing. ErrNoBatchAnswers when the
  // questions have to be asked one by one.
  Result<tasks::AnswerQuestionsResponse> answerAll(const Context& context, const jobs::Job& job,
                                                   const store::Tailored& tailored,
                                                   tasks::AnswerQuestionsRequest request);

  // Whether what the service answered for the job's form was answered for this profile and these documents.
  bool current(std::string_view job, const profile::Profile& profile, const store::Tailored& tailored) const;
  // Whether something that these answers tell was changed or deleted since.
  bool outdated(std::string_view job, const ToldNow& now) const;

 private:
  class Reuse;
  using Answered = std::vector<store::CachedAnswer>;
  void keep(std::string_view job, const profile::Profile& profile, const store::Tailored& tailored,
            const Answered& answers, const std::vector<profile::Achievement>& achievements) const;
  Result<tasks::AnswerQuestionsResponse> ask(const Context& context, const tasks::AnswerQuestionsRequest& request);

  const Common& common_;
  const Brain& brain_;
  std::mutex mutex_;
  Time noBatchUntil_;  // the service doesn't take whole forms yet
};

}  // namespace quillon::pipeline
