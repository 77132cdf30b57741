#pragma once
// Questions that the user never wants to be asked again. Where a form requires one of them, he is asked all the same;
// otherwise it is sent without an answer.
#include <string>
#include <string_view>
#include <unordered_set>

#include "answers/inbox.h"
#include "base/text.h"

namespace quillon::store {
class Store;
}

namespace quillon::pipeline {

// The name under which they are stored. Each is stored by its id, or by its text: "q:" and the label in lower case.
inline constexpr std::string_view SkippedQuestionsKey = "inbox.skippedQuestions";

class SkippedQuestions {
 public:
  explicit SkippedQuestions(store::Store& store);
  bool Has(std::string_view label) const;
  bool Has(const answers::InboxQuestion& question) const;

 private:
  std::unordered_set<std::string, text::Hash, std::equal_to<>> keys_;
};

}  // namespace quillon::pipeline
