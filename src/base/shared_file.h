#pragma once
// Files that several programs use, other copies of this one above all. Who changes such a file holds it; the system
// takes it from a program that was killed.
//
//   const Descriptor turn = TRY(files::hold(context, folder / "lock"));
#include <fcntl.h>

#include "base/context.h"
#include "base/files.h"
#include "base/process.h"

namespace quillon::files {

inline const Error ErrHeld{"another program is using it"};

enum class Hold { Alone, Together };  // or beside others that hold it together

// Opens the file and holds it until the descriptor closes; ErrHeld when somebody else does. A disk on which nothing can
// be held lets everybody through.
Result<Descriptor> tryHold(const fs::path& path, int flags = O_RDWR | O_CREAT, Hold how = Hold::Alone);
// The same, and waits for its turn.
Result<Descriptor> hold(const Context& context, const fs::path& path, int flags = O_RDWR | O_CREAT);

// Whether the path still leads to this open file, and not to another one that took its place.
bool isAt(const fs::path& path, const Descriptor& file);

}  // namespace quillon::files
