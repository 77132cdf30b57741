#pragma once
// Questions that the user has copied from an employer's form, and the answers that the service drafts for them.
#include <mutex>
#include <set>

#include "pipeline/common_internal.h"
#include "pipeline/records.h"

namespace quillon::pipeline {

class Brain;

class ManualAnswers {
 public:
  ManualAnswers(const Common& common, const Brain& brain) : common_(common), brain_(brain) {}

  Result<std::vector<store::ManualAnswer>> List(std::string_view job);
  Result<std::vector<store::ManualAnswer>> AddManualQuestions(std::string_view job, std::string_view text);
  Result<store::ManualAnswer> UpdateManualQuestion(std::string_view job, int64_t id, std::string_view kind,
                                                   int64_t maxLength);
  Result<store::ManualAnswer> SaveManualAnswer(std::string_view job, int64_t id, std::string_view text);
  Result<void> DeleteManualQuestion(std::string_view job, int64_t id);
  // Writes the answers with these ids. Without ids, all that are still blank.
  Result<WriteAnswersResult> WriteManualAnswers(const Context& context, std::string_view job,
                                                const std::vector<int64_t>& ids);
  Result<WriteAnswersResult> DraftCommonAnswers(const Context& context, std::string_view job);

 private:
  Result<std::vector<store::ManualAnswer>> addQuestions(std::string_view job,
                                                        std::vector<store::ManualQuestion> questions);
  Result<WriteAnswersResult> writeAnswers(const Context& context, std::string_view job,
                                          const std::vector<store::ManualAnswer>& questions, bool overwrite);

  const Common& common_;
  const Brain& brain_;
  std::mutex mutex_;
  std::set<std::string, std::less<>> writing_;  // jobs whose answers are being written now
};

// Finds the questions in a text that was copied from a form or a posting.
std::vector<store::ManualQuestion> SplitQuestions(std::string_view text);

}  // namespace quillon::pipeline
