#pragma once
// What came of a form, as the pipeline records it.
#include "forms/run.h"
#include "pipeline/applier.h"

namespace quillon::runtime {

// What a run left beside its outcome.
struct Traces {
  std::string Missing;  // the first piece of the site that wasn't found and that nothing could stand in for
  bool MadeAccount = false;
};

pipeline::Attempted AttemptedOf(const Context& context, Result<forms::Outcome> filled, const Traces& traces);

// What a dry run left blank though its answer was known: the form can't hold that answer, so the question is open. Else
// the candidate would read that it is answered, and one dry run after the other would end the same.
void NoteLeftOut(store::ApplyRun& run, const answers::Applicant& applicant);

}  // namespace quillon::runtime
