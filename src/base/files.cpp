/*
 * Finds the program's folders and wraps file operations so that failures come back as errors with
 * verb and path. System failures pass through systemError(), which makes a missing file and a full
 * disk recognisable by sentinel. Reading is bounded, writing replaces a file as a whole, and
 * removing something already gone succeeds.
 */
#include "base/files.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <cstdlib>
#include <cstring>

#include "base/descriptor.h"
#include "base/digest.h"
#include "base/environment.h"
#include "base/full_disk.h"

namespace quillon::files {
namespace {

// A variable that is set but empty counts as unset. With XDG_CACHE_HOME=/x the answer is
// /x/quillon; without it and with HOME=/home/u it is /home/u/.cache/quillon.
Result<fs::path> userFolder(const char* variable, const char* below) {
  if (const std::string set = environmentValue(variable).value_or(""); !set.empty()) {
    if (!set.starts_with('/')) return fail("path in ${} is relative", variable);
    return (fs::path(set) / "quillon").lexically_normal();
  }
  const std::string home = environmentValue("HOME").value_or("");
  if (home.empty()) return fail("neither ${} nor $HOME are defined", variable);
  return (fs::path(home) / below / "quillon").lexically_normal();
}

}  // namespace

Result<fs::path> DataDir() { return userFolder("XDG_CONFIG_HOME", ".config"); }
Result<fs::path> CacheDir() { return userFolder("XDG_CACHE_HOME", ".cache"); }

std::string systemMessage(int error) {
  char buffer[256];
  // Message texts follow the process's language; the C locale keeps them English.
  static const locale_t english = newlocale(LC_ALL_MASK, "C", nullptr);
  std::string text = english ? strerror_l(error, english) : strerror_r(error, buffer, sizeof buffer);
  // Lowers the first letter so that the text fits after a colon: "Is a directory" becomes "is a
  // directory". A second letter that isn't lower-case suggests an abbreviation, which stays.
  if (text.size() > 1 && text[0] >= 'A' && text[0] <= 'Z' && text[1] >= 'a') text[0] = char(text[0] | 0x20);
  return text;
}

// The sentinels are passed as arguments and so become causes; callers can test with is() instead
// of comparing texts.
Error systemError(std::string_view verb, const fs::path& path, int error) {
  if (error == ENOENT) return errorf("{} {}: {}", verb, path.string(), ErrNotFound);
  if (error == ENOSPC) return errorf("{} {}: {}", verb, path.string(), ErrNoSpace);
  return errorf("{} {}: {}", verb, path.string(), systemMessage(error));
}

Result<std::string> read(const fs::path& path, size_t most) {
  const Descriptor file(::open(path.c_str(), O_RDONLY | O_CLOEXEC));
  if (!file) return fail(systemError("open", path, errno));
  struct stat status {};
  // Opening a folder for reading succeeds, so it is refused here.
  if (fstat(file.get(), &status) == 0 && S_ISDIR(status.st_mode)) return fail(systemError("read", path, EISDIR));
  std::string content;
  // The size is only a hint for the allocation. The loop reads to the real end, as a file may grow
  // or report size 0.
  if (status.st_size > 0) content.reserve(std::min(size_t(status.st_size), most) + 1);
  char buffer[65536];
  for (;;) {
    const ssize_t count = ::read(file.get(), buffer, sizeof buffer);
    if (count == 0) return content;
    if (count < 0) {
      if (errno == EINTR) continue;
      return fail(systemError("read", path, errno));
    }
    content.append(buffer, size_t(count));
    // Tested after each piece, so at most one buffer beyond the limit is held; exactly `most`
    // bytes still pass.
    if (content.size() > most) return fail("read {}: more than {} bytes", path.string(), most);
  }
}

// Writes a new file in the same folder and renames it over the old one, so a reader sees either
// the old content or the new, never a part. The random suffix and O_EXCL keep concurrent writers
// off each other's files.
Result<void> writeAtomic(const fs::path& path, std::string_view content, int mode) {
  const fs::path beside = path.string() + ".tmp-" + randomHex(6);
  Descriptor file(::open(beside.c_str(), O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, mode));
  if (!file) return fail(systemError("create", beside, errno));
  const auto failed = [&](std::string_view verb) {
    // Saved first, because unlink() may change errno.
    const int error = errno;
    ::unlink(beside.c_str());
    return fail(systemError(verb, path, error));
  };
  while (!content.empty()) {
    const ssize_t count = ::write(file.get(), content.data(), content.size());
    if (count < 0) {
      if (errno == EINTR) continue;
      return failed("write");
    }
    content.remove_prefix(size_t(count));
  }
  // The mode given to open() is cut by the umask, so it is set again. The content is synced before
  // the rename, or a crash could leave the new name with incomplete data.
  if (::fchmod(file.get(), mode_t(mode)) != 0 || ::fsync(file.get()) != 0) return failed("write");
  // Released first, so that the destructor doesn't close the number a second time.
  if (::close(file.release()) != 0) return failed("write");
  if (::rename(beside.c_str(), path.c_str()) != 0) return failed("rename");
  return {};
}

// Tries the deepest folder first and goes up only while a parent is missing; for a/b/c with only a
// present, b is made and then c.
Result<void> makeFolders(const fs::path& path, int mode) {
  if (path.empty()) return {};
  if (::mkdir(path.c_str(), mode_t(mode)) == 0) return {};
  int error = errno;
  if (error == ENOENT && path.has_parent_path() && path.parent_path() != path) {
    TRY(makeFolders(path.parent_path(), mode));
    if (::mkdir(path.c_str(), mode_t(mode)) == 0) return {};
    error = errno;
  }
  std::error_code ignored;
  // A folder that is there already, perhaps made by another process just now, is a success;
  // anything else under that name is reported as not a directory.
  if (error == EEXIST && fs::is_directory(path, ignored)) return {};
  return fail(systemError("mkdir", path, error == EEXIST ? ENOTDIR : error));
}

Result<void> remove(const fs::path& path) {
  std::error_code error;
  fs::remove(path, error);
  if (error && error != std::errc::no_such_file_or_directory) return fail(systemError("remove", path, error.value()));
  return {};
}

Result<void> removeAll(const fs::path& path) {
  std::error_code error;
  fs::remove_all(path, error);
  if (error && error != std::errc::no_such_file_or_directory) return fail(systemError("remove", path, error.value()));
  return {};
}

Result<void> rename(const fs::path& from, const fs::path& to) {
  if (::rename(from.c_str(), to.c_str()) != 0) return fail(systemError("rename", from, errno));
  return {};
}

bool exists(const fs::path& path) {
  std::error_code ignored;
  // Looks at the link itself, so a dangling symbolic link exists; isRegular() follows links.
  return fs::exists(fs::symlink_status(path, ignored));
}
bool isRegular(const fs::path& path) {
  std::error_code ignored;
  return fs::is_regular_file(path, ignored);
}

Result<TemporaryFolder> TemporaryFolder::create(std::string_view prefix) {
  std::error_code error;
  const fs::path folder = fs::temp_directory_path(error);
  std::string path = (error ? fs::path("/tmp") : folder) / (std::string(prefix) + "XXXXXX");
  // mkdtemp() replaces the six X in place, so afterwards path holds the real name.
  if (!::mkdtemp(path.data())) return fail(systemError("mkdir", path, errno));
  return TemporaryFolder(fs::path(path));
}
// The other path must end up empty, or both destructors would remove the folder.
TemporaryFolder::TemporaryFolder(TemporaryFolder&& other) noexcept : path_(std::exchange(other.path_, {})) {}
TemporaryFolder& TemporaryFolder::operator=(TemporaryFolder&& other) noexcept {
  // The folder held so far goes to other and is removed when that is destroyed.
  std::swap(path_, other.path_);
  return *this;
}
TemporaryFolder::~TemporaryFolder() {
  if (!path_.empty()) (void)removeAll(path_);
}

}  // namespace quillon::files
