#pragma once
#include "store/application_records.h"
#include "store/connection_internal.h"

namespace quillon::store {

Result<void> saveApplication(Session& session, const Application& application);
// The job is applied to, and nothing about its click is open any more. ErrNotFound.
Result<void> setApplied(Session& session, std::string_view jobID);

// Stores an attempt with everything known of it, and answers its id.
Result<int64_t> addApplyRun(Session& session, const std::filesystem::path& folder, const ApplyRun& run);

// The five texts of an identity, from this column on.
adapters::Identity readIdentity(const Rows& row, int column);

}  // namespace quillon::store
