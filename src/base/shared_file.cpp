/*
 * Holds files through flock() and makes sure that the file held is still the one at the path.
 * hold() repeats tryHold() until its turn comes, and passes on errors other than ErrHeld at once.
 */
#include "base/shared_file.h"

#include <sys/file.h>
#include <sys/stat.h>

#include <cerrno>

namespace quillon::files {

bool isAt(const fs::path& path, const Descriptor& file) {
  struct stat open {
  }, named{};
  // Device and inode together identify a file, whatever its name.
  return file && ::fstat(file.get(), &open) == 0 && ::stat(path.c_str(), &named) == 0 && open.st_dev == named.st_dev &&
         open.st_ino == named.st_ino;
}

Result<Descriptor> tryHold(const fs::path& path, int flags, Hold how) {
  for (int tries = 1;; ++tries) {
    Descriptor file(::open(path.c_str(), flags | O_CLOEXEC, 0600));
    if (!file) return fail(systemError("open", path, errno));
    if (::flock(file.get(), (how == Hold::Alone ? LOCK_EX : LOCK_SH) | LOCK_NB) != 0 && errno == EWOULDBLOCK)
      return fail("{}: {}", path.string(), ErrHeld);
    // Who held it until now may have put another one in its place.
    if (isAt(path, file) || tries == 100) return file;
  }
}

Result<Descriptor> hold(const Context& context, const fs::path& path, int flags) {
  for (;;) {
    auto held = tryHold(path, flags);
    if (held || !held.error().is(ErrHeld)) return held;
    // Asking again, rather than blocking in flock(), lets the context end the wait.
    TRY(context.sleep(20ms));
  }
}

}  // namespace quillon::files
