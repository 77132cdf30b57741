#pragma once
// Finds out which queued jobs have a posting that has closed.
#include <mutex>
#include <optional>

#include "pipeline/common_internal.h"
#include "pipeline/records.h"

namespace quillon::pipeline {

class ExpiryChecks {
 public:
  ExpiryChecks(const Common& common, Discoverer& discoverer)
      : common_(common), discoverer_(discoverer), listings_(10min) {}

  Result<ExpiryCheck> CheckQueueExpiry(const Context& context);
  void CancelExpiryCheck();
  Result<std::vector<std::string>> RestoreExpired(const std::vector<std::string>& ids);

  // Checks a queued job's posting, within 15 seconds. If it has closed, the job leaves the queue and the answer is
  // true.
  bool postingExpired(const Context& context, const store::JobRecord& job);

 private:
  bool setAside(std::string_view id) const;

  const Common& common_;
  Discoverer& discoverer_;
  ats::ListingCache listings_;  // used when a single job is checked
  std::mutex mutex_;
  std::optional<Context> running_;
};

}  // namespace quillon::pipeline
