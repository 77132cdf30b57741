/*
 * Reads the stored keys once, on construction, and answers from that copy. If the list can't be
 * read, nothing counts as skipped.
 */
#include "pipeline/applying/skipped_questions.h"

#include <algorithm>

#include "store/store.h"

namespace quillon::pipeline {

SkippedQuestions::SkippedQuestions(store::Store& store) {
  for (std::string& key : store.List(SkippedQuestionsKey).value_or(std::vector<std::string>()))
    keys_.insert(std::move(key));
}

bool SkippedQuestions::Has(std::string_view label) const {
  // For example, " Visa Type " is looked up as "q:visa type".
  return keys_.contains("q:" + text::lower(text::trim(label)));
}

bool SkippedQuestions::Has(const answers::InboxQuestion& question) const {
  return !question.Required &&
         (keys_.contains(question.ID) ||
          std::ranges::any_of(question.Forms, [&](const answers::InboxForm& form) { return Has(form.Label); }));
}

}  // namespace quillon::pipeline
