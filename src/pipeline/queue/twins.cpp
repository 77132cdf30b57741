#include "judge/normalise.h"
#include "pipeline/boards/boards_internal.h"
#include "pipeline/queue/twins_internal.h"
#include "store/store.h"

namespace quillon::pipeline {

bool standsElsewhere(std::string_view storedID, const jobs::Job& job) {
  return storedID.starts_with("linkedin:") || onOtherBoard(storedID, job);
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
  return twins;
}

}  // namespace quillon::pipeline
