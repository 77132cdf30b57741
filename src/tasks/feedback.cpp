/*
 * Cleans a user's report in place and checks its ID, kind, texts and program details.
 */
#include "tasks/feedback.h"

#include "base/text.h"
#include "sites/slugs.h"

namespace quillon::tasks {

Result<void> FeedbackRequest::Validate() {
  // Trimming comes before the checks, so a title of spaces alone fails as empty.
  Title = std::string(text::trim(Title));
  Body = std::string(text::trim(Body));
  const auto lineBreak = [](std::string_view text) { return text.find_first_of("\r\n") != text.npos; };
  const auto fits = [](std::string_view text, size_t most) {
    return text::valid(text) && !text.empty() && text::characters(text) <= most;
  };
  if (!sites::IsUUID(SubmissionID)) return fail("invalid submission ID");
  if (Kind != "feedback" && Kind != "bug" && Kind != "feature") return fail("choose feedback, bug or feature");
  if (!fits(Title, 160) || lineBreak(Title)) return fail("title must be one line of 1 to 160 characters");
  if (!fits(Body, 8000)) return fail("description must be 1 to 8000 characters");
  // Version and OS are measured in bytes and may be empty; title and body are measured in
  // characters.
  if (Version.size() > 80 || OS.size() > 80 || lineBreak(Version) || lineBreak(OS)) return fail("invalid app context");
  return {};
}

}  // namespace quillon::tasks
