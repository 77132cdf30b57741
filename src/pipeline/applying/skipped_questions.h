#pragma once
// Questions that the user never wants to be asked again. A form that insists on one asks all the same; the others go
// out without it.
#include <string>
#include <string_view>
#include <unordered_set>

#include "answers/inbox.h"
#include "base/text.h"

namespace quillon::store {
class Store;
}

namespace quillon::pipeline {

// Where they are stored: by the question's id, or by its wording, "q:" and a label in small letters.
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
