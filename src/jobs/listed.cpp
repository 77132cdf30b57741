/*
 * Accepts a posting only with a known source of company boards, a slug and an external id, and not
 * from a link.
 */
#include "jobs/listed.h"

#include "jobs/sources.h"

namespace quillon::jobs {

bool IsListed(const Job& job) {
  const Source* source = FindSource(job.Source);
  return source && source->Boards == Boards::ofCompanies && !job.FromLink && !job.BoardSlug.empty() &&
         !job.ExternalID.empty();
}

}  // namespace quillon::jobs
