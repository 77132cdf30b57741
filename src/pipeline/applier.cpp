#include "pipeline/applier.h"

#include <algorithm>

#include "adapters/field_errors.h"
#include "base/text.h"

namespace quillon::pipeline {

void AddShown(std::vector<store::FieldResult>& reviewed, std::vector<store::FieldResult> stopped) {
  for (store::FieldResult& field : stopped) {
    const bool blank = text::isBlank(field.Value);
    if (std::ranges::any_of(reviewed, [&](const store::FieldResult& seen) {
          return seen.Label == field.Label && (blank || seen.Value == field.Value);
        }))
      continue;
    if (!blank && adapters::WaitsToBeSeen(field.ErrKind)) {  // he has seen it now
      field.NeedsReview = false;
      field.ForgetError();
    }
    reviewed.push_back(std::move(field));
  }
}

bool IsAdapterPinUnusable(const Error& error) {
  if (error.is(ErrReviewedAdapter)) return true;
  const auto* pin = error.as<AdapterPinError>();
  return pin && pin->AdapterPinUnusable;
}

}  // namespace quillon::pipeline
