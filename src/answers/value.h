#pragma once
// An answer as the program knows it.
#include <string>

namespace quillon::answers {

// An answer and who gave it: "answer_bank" (saved by the candidate), "profile", "default", or "llm" for a reviewed one
// that is used again. Without an answer both are empty.
struct Value {
  std::string Text, Source;
  bool Loose = false;  // saved for a question that is only worded alike
  explicit operator bool() const { return !Text.empty(); }
  bool operator==(const Value&) const = default;
};

}  // namespace quillon::answers
