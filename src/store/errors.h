#pragma once
// Why the database refuses. Found in an error with is().
#include "base/error.h"

namespace quillon::store {

inline const Error ErrNotFound{"store: not found"};
inline const Error ErrLeaseHeld{"store: lease held by another process"};
inline const Error ErrNoBankEntry{"no such experience bank entry"};
inline const Error ErrDiskFull{"no room for the database"};

// Why Open fails for good. Its text then is for the user, in his language, and names the folder.
inline const Error ErrDamagedData{"the database is damaged"};
inline const Error ErrNewerData{"the database is newer than this program"};

}  // namespace quillon::store
