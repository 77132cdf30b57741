#pragma once
#include "store/application_records.h"
#include "store/connection_internal.h"

// Whether a list of records is empty, as a condition. Parsing a long one only to count it would take most of the time.
#define EMPTY_LIST(column) \
  "(CASE WHEN substr(" column ", 1, 2) <> '[{' THEN json_array_length(" column ") = 0 ELSE 0 END)"

namespace quillon::store {

Result<void> saveApplication(Session& session, const Application& application);
// Stores an attempt with everything known of it, and answers its id.
Result<int64_t> addApplyRun(Session& session, const std::filesystem::path& folder, const ApplyRun& run);

// The kind of a stored attempt's error. Those from before there were kinds have only its text.
std::string_view errorKind(const Rows& row, int column, std::string_view error);

// The five texts of an identity, from this column on.
adapters::Identity readIdentity(const Rows& row, int column);

}  // namespace quillon::store
