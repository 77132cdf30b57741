#pragma once
// Postings close while their jobs wait in the queue.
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

  // Whether a queued job's posting has closed, found out within 15 seconds. A closed one leaves the queue.
  bool postingExpired(const Context& context, const store::JobRecord& job);

 private:
  bool setAside(std::string_view id) const;

  const Common& common_;
  Discoverer& discoverer_;
  ats::ListingCache listings_;  // of the single checks
  std::mutex mutex_;
  std::optional<Context> running_;
};

}  // namespace quillon::pipeline
