#pragma once
#include <string>

#include "store/application_records.h"

namespace quillon::apply {

// A line of the review that isn't an answer. It is kept among the answers under the type "note", which no control has,
// so that nobody can correct it or take it for a question of the form.
inline store::FieldResult ReviewNote(std::string label, std::string text) {
  return {.Label = std::move(label), .FieldType = "note", .Value = std::move(text), .Source = "site"};
}

}  // namespace quillon::apply
