#pragma once
// Whose account the data of this computer go to.
#include "auth/account.h"

namespace quillon::sync {

using Identity = auth::AccountState::Identity;

}  // namespace quillon::sync
