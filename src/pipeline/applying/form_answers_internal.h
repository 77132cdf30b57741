#pragma once
// Gets answers to a form's questions from the Quillon service. The answers of a dry run are kept for the next one of
// the same job, so that a reviewed answer doesn't change by itself and nothing is asked twice.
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

  // For one job and its documents. They are added to requests without a job or a résumé.
  Result<tasks::AnswerQuestionResponse> answer(const Context& context, const jobs::Job& job,
                                               const store::Tailored& tailored, tasks::AnswerQuestionRequest request);
  // The answers are in the order of the questions; those that the service has left out are missing. Fails with
  // ErrNoBatchAnswers if the questions must be asked one by one.
  Result<tasks::AnswerQuestionsResponse> answerAll(const Context& context, const jobs::Job& job,
                                                   const store::Tailored& tailored,
                                                   tasks::AnswerQuestionsRequest request);

  // Whether the kept answers of a job were given for this profile and these documents.
  bool current(std::string_view job, const profile::Profile& profile, const store::Tailored& tailored) const;
  // Whether a fact in the kept answers was changed or deleted in the profile since.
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
  // until then, forms are asked one question at a time, because the service doesn't take whole ones yet
  Time noBatchUntil_;
};

}  // namespace quillon::pipeline
