/*
 * Adds what a stopped submit has shown the user to the answers he reviewed, and tells from an
 * error whether the reviewed adapter can't be used.
 */
#include "pipeline/applier.h"

#include <algorithm>

#include "adapters/field_errors.h"
#include "base/text.h"

namespace quillon::pipeline {

void AddShown(std::vector<store::FieldResult>& reviewed, std::vector<store::FieldResult> stopped) {
  for (store::FieldResult& field : stopped) {
    const bool blank = text::isBlank(field.Value);
    const auto seen = std::ranges::find_if(reviewed, [&](const store::FieldResult& one) {
      // A blank field matches by its label alone, so it adds no second entry beside an answered
      // one. The same label with another value is kept as a further entry.
      return one.Label == field.Label && (blank || one.Value == field.Value);
    });
    if (seen != reviewed.end()) {
      if (!blank &&
          // the next submit may write the answer as the site wants it
          field.ErrKind == adapters::FieldKind("refused")) {
        seen->Err = std::move(field.Err);
        seen->ErrKind = std::move(field.ErrKind);
        seen->ErrAbout = std::move(field.ErrAbout);
      }
      continue;
    }
    if (!blank && adapters::WaitsToBeSeen(field.ErrKind)) {  // he has seen the question now
      field.NeedsReview = false;
      field.ForgetError();
    }
    reviewed.push_back(std::move(field));
  }
}

bool IsAdapterPinUnusable(const Error& error) {
  if (error.is(ErrReviewedAdapter)) return true;
  const auto* pin = error.as<AdapterPinError>();
  // The type alone isn't enough, because its flag may be false.
  return pin && pin->AdapterPinUnusable;
}

}  // namespace quillon::pipeline
