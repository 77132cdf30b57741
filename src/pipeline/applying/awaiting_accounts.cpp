/*
 * Narrows the given jobs to failed dry runs that may be tried again and have no valid review, then
 * asks the store once for the error kinds of the whole batch and keeps the ids with needsAccount.
 */
#include "pipeline/applying/awaiting_accounts_internal.h"
#include "pipeline/applying/fillable_forms_internal.h"
#include "store/store.h"

namespace quillon::pipeline {

std::set<std::string, std::less<>> awaitingAccounts(const Common& common, const FillableForms& forms,
                                                    const std::vector<store::JobRecord>& jobs) {
  const Time now = common.now();
  std::vector<std::string> failed;
  for (const store::JobRecord& job : jobs)
    if (job.LastApplyMode == store::ApplyDryRun && !job.LastApplyOK && forms.canTryApply(job.Job) &&
        !forms.reviewValid(now, job))
      failed.push_back(job.Job.ID);
  std::set<std::string, std::less<>> awaiting;
  if (failed.empty()) return awaiting;
  // If the lookup fails, the result is empty, as if no account were missing.
  if (const auto kinds = common.store.LatestDryRunErrorKinds(failed))
    for (const auto& [id, kind] : *kinds)
      if (kind == needsAccount) awaiting.insert(id);
  return awaiting;
}

}  // namespace quillon::pipeline
