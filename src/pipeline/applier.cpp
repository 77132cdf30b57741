#include "pipeline/applier.h"

namespace quillon::pipeline {

bool IsAdapterPinUnusable(const Error& error) {
  if (error.is(ErrReviewedAdapter)) return true;
  const auto* pin = error.as<AdapterPinError>();
  return pin && pin->AdapterPinUnusable;
}

}  // namespace quillon::pipeline
