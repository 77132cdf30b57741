#pragma once
#include <string>

#include "store/application_records.h"

namespace quillon::apply {

// What the review tells beside the answers. It stands among them under a type that no control has: nobody corrects it,
// and nobody takes it for something that the form asked for.
inline store::FieldResult ReviewNote(std::string label, std::string text) {
  return {.Label = std::move(label), .FieldType = "note", .Value = std::move(text), .Source = "site"};
}

}  // namespace quillon::apply
