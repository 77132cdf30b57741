#pragma once
#include <string>
#include <string_view>

#include "store/connection_internal.h"

namespace quillon::store {

// The app state within a session that has more to do.
Result<std::string> getState(Session& session, std::string_view key);  // empty when there is none
Result<void> setState(Session& session, std::string_view key, std::string_view value);
Result<void> deleteState(Session& session, std::string_view key);

// Whose it is must be known, or the next person on this computer inherits it.
Result<void> checkKey(std::string_view key);

}  // namespace quillon::store
