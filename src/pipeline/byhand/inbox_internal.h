#pragma once
// The questions that dry runs left open, over all jobs that wait for the user, and drafts of their answers.
#include "pipeline/common_internal.h"
#include "pipeline/records.h"

namespace quillon::pipeline {

class Brain;
class JobViews;

class QuestionDesk {
 public:
  QuestionDesk(const Common& common, const Brain& brain, const JobViews& views)
      : common_(common), brain_(brain), views_(views) {}

  // Without the questions that he has skipped, and without jobs that ask nothing else.
  Result<pipeline::QuestionInbox> QuestionInbox(const Context& context);
  // Without a job the profile answers alone.
  Result<std::vector<answers::FieldAnswer>> AnswersNow(const Context& context, std::string_view job,
                                                       const std::vector<store::FieldResult>& fields);
  Result<Draft> DraftAnswer(const Context& context, const DraftRequest& request);

  // Completes the fields of these runs, which may be older than what is told of them: what each asks for, under which
  // key its answer is kept, and what that holds for.
  void describe(const Context& context, const jobs::Job& job, std::vector<store::ApplyRun>& runs) const;

 private:
  const Common& common_;
  const Brain& brain_;
  const JobViews& views_;
};

}  // namespace quillon::pipeline
