#pragma once
// A form's questions as the Quillon service takes them.
#include "forms/run.h"
#include "pipeline/applier.h"

namespace quillon::runtime {

// Asks whom the order names, and the order must outlive it. Null when it names nobody.
std::shared_ptr<forms::Answerer> AnswererFor(const pipeline::DryRunOrder& order);

}  // namespace quillon::runtime
