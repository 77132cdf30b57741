#pragma once
// The questions that dry runs have left open, collected from all jobs that wait for the user, and drafts of their
// answers.
#include "pipeline/common_internal.h"
#include "pipeline/records.h"

namespace quillon::pipeline {

class Brain;
class JobViews;

class QuestionDesk {
 public:
  QuestionDesk(const Common& common, const Brain& brain, const JobViews& views)
      : common_(common), brain_(brain), views_(views) {}

  // Without questions that he has skipped, and without jobs that have no others.
  Result<pipeline::QuestionInbox> QuestionInbox(const Context& context);
  // Without a job, only the profile is used.
  Result<std::vector<answers::FieldAnswer>> AnswersNow(const Context& context, std::string_view job,
                                                       const std::vector<store::FieldResult>& fields);
  Result<Draft> DraftAnswer(const Context& context, const DraftRequest& request);

  // Completes the fields of these runs, which may be older than the present rules: what each field asks for, under
  // which key its answer is kept, and for which employers or countries that answer holds.
  void describe(const Context& context, const jobs::Job& job, std::vector<store::ApplyRun>& runs) const;

 private:
  const Common& common_;
  const Brain& brain_;
  const JobViews& views_;
};

}  // namespace quillon::pipeline
