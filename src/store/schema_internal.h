#pragma once
#include <string_view>

#include "store/connection_internal.h"

namespace quillon::store {

// The version of the schema that this program works with.
int schemaVersion();

// Brings the database from its version to `target` step by step, each in a transaction of its own. A database that is
// newer than this program is refused. Tests stop at earlier versions.
Result<void> migrate(Connection& connection, int target = schemaVersion());

// The narrow copy of the jobs table that lists are made from. Made when it is missing.
Result<void> prepareJobList(Connection& connection);

}  // namespace quillon::store
