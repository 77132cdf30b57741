#pragma once
#include "store/application_records.h"
#include "store/connection_internal.h"

namespace quillon::store {

// Stores an attempt with everything known of it, and answers its id.
Result<int64_t> addApplyRun(Session& session, const std::filesystem::path& folder, const ApplyRun& run);

// The five texts of an identity, from this column on.
adapters::Identity readIdentity(const Rows& row, int column);

}  // namespace quillon::store
