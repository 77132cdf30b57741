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

}  // namespace quillon::runtime
