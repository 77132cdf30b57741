/*
 * Limits the length of a posting's texts in place, by characters and never in the middle of one.
 */
#include "jobs/jobs.h"

#include "base/text.h"

namespace quillon::jobs {

void Shorten(Job& job) {
  constexpr size_t name = 500, text = 100'000;  // characters
  const auto shorten = [](std::string& value, size_t most) {
    // Bytes are compared first: a text with no more bytes than the limit can't have more
    // characters, so counting is spared.
    if (value.size() > most) value.resize(text::firstCharacters(value, most).size());
  };
  for (std::string* value :
       {&job.Company, &job.Title, &job.Location, &job.WorkMode, &job.Department, &job.EmploymentType, &job.BoardName})
    shorten(*value, name);
  shorten(job.DescriptionText, text);
}

}  // namespace quillon::jobs
