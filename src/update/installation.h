#pragma once
// How the running copy was installed, whether it can replace itself, and how one copy hands over to the next.
#include <mutex>

#include "base/files.h"
#include "base/process.h"

namespace quillon::update {

struct Install {
  std::string Kind;      // "appimage": one file, which an update replaces; "tarball": anything else
  files::fs::path Path;  // the AppImage, or the executable
  bool SelfUpdate() const { return Kind == "appimage"; }
};
// `executable` with its links resolved.
Install Detect(const files::fs::path& executable,
               const std::function<std::string(std::string_view variable)>& environment);

// The AppImage, wherever the user has moved it since it was started.
class Place {
 public:
  explicit Place(files::fs::path start);
  Result<files::fs::path> Now() const;

 private:
  mutable std::mutex mutex_;
  mutable files::fs::path path_;
  mutable Descriptor file_;  // the system knows its name at any time
};

Result<void> Writable(const files::fs::path& folder);

// Where the next AppImage is put together: beside the one that it replaces, and hidden.
files::fs::path StagePath(const files::fs::path& appImage);
// In one step; the running program keeps the old file until it ends.
Result<void> ReplaceFile(const files::fs::path& staged, const files::fs::path& target);
// An installed file carries its version, where the disk can: another copy of the program may have read an older
// manifest.
void WriteVersion(const Descriptor& file, const std::string& version);
std::string ReadVersion(const files::fs::path& file);  // or empty

// Starts the program, which waits for this process to end before it opens anything.
Result<void> Relaunch(const files::fs::path& executable);
// The other side of it, and the first thing that the program does: at most 30 seconds.
void WaitForPrevious();

}  // namespace quillon::update
