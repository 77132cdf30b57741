#pragma once
// A form's questions as the Quillon service takes them.
#include "forms/run.h"
#include "pipeline/applier.h"

namespace quillon::runtime {

// Asks what the files offer, which must outlive it. Null when they offer nothing.
std::shared_ptr<forms::Answerer> AnswererFor(const pipeline::DryRunFiles& files);

}  // namespace quillon::runtime
