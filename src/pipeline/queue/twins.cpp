#include "judge/normalise.h"
#include "pipeline/boards/boards_internal.h"
#include "pipeline/queue/twins_internal.h"
#include "store/store.h"

namespace quillon::pipeline {

bool standsElsewhere(std::string_view storedID, const jobs::Job& job) {
  return storedID.starts_with("linkedin:") || onOtherBoard(storedID, job);
}

std::string formOf(const jobs::Job& job) {
  if (job.ApplyURL.empty()) return {};
  return fmt::format("{}\n{}\n{}", job.ApplyURL, judge::NormalizeCompany(job.Company), judge::NormText(job.Title));
}

Result<std::map<std::string, std::vector<store::JobRecord>, std::less<>>> twinsOf(
    const Parts& parts, const std::vector<const jobs::Job*>& jobs) {
  std::map<std::string, std::vector<store::JobRecord>, std::less<>> twins;
  std::vector<std::string> keys;
  for (const jobs::Job* job : jobs) keys.push_back(judge::DedupeKey(*job));
  const auto same = TRY(parts.store.JobIDsByDedupeKey(keys));
  for (size_t i = 0; i < jobs.size(); ++i) {
    const auto ids = same.find(keys[i]);
    if (ids == same.end()) continue;
    for (const std::string& id : ids->second) {
      if (id == jobs[i]->ID || !standsElsewhere(id, *jobs[i])) continue;
      twins[jobs[i]->ID].push_back(TRY(parts.store.Job(id)));
    }
  }
  if (jobs.empty()) return twins;
  std::map<std::string, store::JobRecord> sent;
  for (store::JobRecord& job : TRY(parts.store.JobsWithStatus(store::StatusApplied)))
    if (std::string form = formOf(job.Job); !form.empty()) sent.emplace(std::move(form), std::move(job));
  for (const jobs::Job* job : jobs)
    if (const auto same = sent.find(formOf(*job)); same != sent.end() && same->second.Job.ID != job->ID)
      twins[job->ID].push_back(same->second);
  return twins;
}

}  // namespace quillon::pipeline
