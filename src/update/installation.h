#pragma once
// How the running copy was installed, whether it can replace itself, and how one copy hands over to the next.
#include "base/files.h"

namespace quillon::update {

struct Install {
  std::string Kind;      // "appimage": one file, which an update replaces; "tarball": unpacked by the user
  files::fs::path Path;  // the AppImage, or the executable
  bool SelfUpdate() const { return Kind == "appimage"; }
};
// `executable` with its links resolved.
Install Detect(const files::fs::path& executable,
               const std::function<std::string(std::string_view variable)>& environment);

Result<void> Writable(const files::fs::path& folder);

// Where the next AppImage is put together: beside the one that it replaces, and hidden.
files::fs::path StagePath(const files::fs::path& appImage);
// In one step; the running program keeps the old file until it ends.
Result<void> ReplaceFile(const files::fs::path& staged, const files::fs::path& target);

// Starts the program, which waits for this process to end before it opens anything.
Result<void> Relaunch(const files::fs::path& executable);
// The other side of it, and the first thing that the program does: at most 30 seconds.
void WaitForPrevious();

}  // namespace quillon::update
