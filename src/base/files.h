#pragma once
// Files that matter are written beside their place and renamed into it, so that a full disk or a kill leaves the old
// one whole.
#include <cstdint>
#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

#include "base/error.h"

namespace quillon::files {

namespace fs = std::filesystem;

inline const Error ErrNotFound{"no such file or directory"};  // wrapped by every failure that means "isn't there"

// The data folder: "quillon" in the user's configuration directory. Only computes the path.
Result<fs::path> DataDir();
// "quillon" in the user's cache directory.
Result<fs::path> CacheDir();

Result<std::string> read(const fs::path& path, size_t most = SIZE_MAX);  // more bytes than `most` are an error
// Temporary file in the same folder, write, sync, close, rename. The mode holds also when the file was there.
Result<void> writeAtomic(const fs::path& path, std::string_view content, int mode = 0600);
Result<void> makeFolders(const fs::path& path, int mode = 0700);
Result<void> remove(const fs::path& path);     // a missing one is no error
Result<void> removeAll(const fs::path& path);  // a missing one is no error
Result<void> rename(const fs::path& from, const fs::path& to);
bool exists(const fs::path& path);     // a file or folder of any kind
bool isRegular(const fs::path& path);  // a plain file, links followed

// A folder of its own in the system's temporary folder, removed with everything in it at the end.
class TemporaryFolder {
 public:
  static Result<TemporaryFolder> create(std::string_view prefix = "quillon-");
  TemporaryFolder(TemporaryFolder&& other) noexcept;
  TemporaryFolder& operator=(TemporaryFolder&& other) noexcept;
  ~TemporaryFolder();
  const fs::path& path() const { return path_; }

 private:
  explicit TemporaryFolder(fs::path path) : path_(std::move(path)) {}
  fs::path path_;
};

// The system's own words for an errno value ("permission denied"), the same under every locale.
std::string systemMessage(int error);
// A failure "VERB PATH: MESSAGE" for an errno value; wraps ErrNotFound where it means that.
Error systemError(std::string_view verb, const fs::path& path, int error);

}  // namespace quillon::files
