/*
 * Tells from the environment whether the program runs from an AppImage, finds that file again
 * after it was moved, and puts an update in its place by a rename. Detect chooses the kind of
 * installation; Place keeps the image open, so that the descriptor leads to its present name.
 * ReplaceFile accepts a staged file from the target's own folder. Relaunch and WaitForPrevious are
 * the two ends of one handover: the old process passes its number in an environment variable, and
 * the new one waits for that process to exit.
 */
#include "update/installation.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <sys/xattr.h>
#include <unistd.h>

#include <cerrno>
#include <cstdlib>

#include "base/environment.h"
#include "base/shared_file.h"
#include "base/text.h"
#include "i18n/i18n.h"

namespace quillon::update {
namespace {

constexpr const char* previous = "QUILLON_UPDATE_WAIT_PID";

constexpr const char* versionAttribute = "user.quillon.version";
const Error gone = i18n::E(
    "The AppImage is no longer where it was started: start it from its new place, or download the new version from the "
    "release page.",
    "O AppImage não está mais onde foi iniciado: abra-o no novo lugar, ou baixe a nova versão na página de "
    "lançamento.");

Descriptor opened(const files::fs::path& path) { return Descriptor(::open(path.c_str(), O_RDONLY | O_CLOEXEC)); }

// Compares names only. "/tmp/mount/usr/bin/quillon" against "/tmp/mount" gives "usr/bin/quillon",
// which is inside; "/opt/quillon/quillon" gives "../../opt/quillon/quillon", which isn't. An empty
// result means that the two can't be related, and counts as outside.
bool liesIn(const files::fs::path& file, const files::fs::path& folder) {
  const auto inside = file.lexically_relative(folder);
  return !inside.empty() && *inside.begin() != "..";
}

}  // namespace

Install Detect(const files::fs::path& executable,
               const std::function<std::string(std::string_view variable)>& environment) {
  const files::fs::path image = environment("APPIMAGE");
  if (image.is_absolute() && files::isRegular(image)) {
    // A program started from within another AppImage inherits that one's variables.
    const std::string mounted = environment("APPDIR");
    // The executable comes with its links resolved, so the mount folder has to be resolved too
    // before the names can be compared.
    std::error_code ignored;
    if (mounted.empty() || liesIn(executable, files::fs::weakly_canonical(mounted, ignored)))
      return {"appimage", image};
  }
  return {"tarball", executable};
}

Place::Place(files::fs::path start) : path_(std::move(start)), file_(opened(path_)) {}

// Const for its callers, but it renews path_ and file_, hence the lock. A moved file is looked for
// before a replaced one: if another file now stands at the old path, the moved original still
// wins.
Result<files::fs::path> Place::Now() const {
  const std::lock_guard lock(mutex_);
  if (files::isAt(path_, file_)) return path_;
  std::error_code ignored;
  const auto name = files::fs::read_symlink(fmt::format("/proc/self/fd/{}", file_.get()), ignored);
  // Linux adds " (deleted)" to the link of a removed file, so the name counts only if it leads to
  // the open file.
  if (files::isAt(name, file_))
    path_ = name;
  else if (files::isRegular(path_))
    file_ = opened(path_);  // an update took its place
  else
    return fail(gone);
  return path_;
}

Result<void> Writable(const files::fs::path& folder) {
  // Without a name, where the disk can: nothing stays behind, whatever happens.
  if (Descriptor(::open(folder.c_str(), O_TMPFILE | O_RDWR | O_CLOEXEC, 0600))) return {};
  // mkstemp writes the name it chose over the X's, so this string is also what has to be removed
  // afterwards.
  std::string name = (folder / ".quillon-write-test-XXXXXX").string();
  const Descriptor file(::mkstemp(name.data()));
  if (!file) return fail(files::systemError("write to", folder, errno));
  return files::remove(name);
}

files::fs::path StagePath(const files::fs::path& appImage) {
  return appImage.parent_path() / ("." + appImage.filename().string() + ".update");
}

Result<void> ReplaceFile(const files::fs::path& staged, const files::fs::path& target) {
  // Within one folder the rename stays on one file system, where it happens in one step.
  if (staged.parent_path() != target.parent_path())
    return fail("the staged update must be in the same directory as the file it replaces");
  // Before the rename, so that the target is never seen without its execute permission.
  if (::chmod(staged.c_str(), 0755) != 0) return fail(files::systemError("make executable", staged, errno));
  return files::rename(staged, target);
}

void WriteVersion(const Descriptor& file, const std::string& version) {
  (void)::fsetxattr(file.get(), versionAttribute, version.data(), version.size(), 0);
}

// A missing file, a missing attribute and a value longer than 256 bytes all give a negative size,
// and so an empty version.
std::string ReadVersion(const files::fs::path& file) {
  char text[256];
  const ssize_t size = ::getxattr(file.c_str(), versionAttribute, text, sizeof text);
  return size > 0 ? std::string(text, size_t(size)) : "";
}

Result<void> Relaunch(const files::fs::path& executable) {
  // In a session of its own, so that it outlives this one's terminal.
  const std::string apart = findProgram("setsid");
  Process next =
      TRY(Process::start({.Program = apart.empty() ? executable.string() : apart,
                          .Arguments = apart.empty() ? std::vector<std::string>() : std::vector{executable.string()},
                          .Environment = {{previous, std::to_string(::getpid())}},
                          .NewGroup = apart.empty()}));
  next.release();
  return {};
}

void WaitForPrevious() {
  const auto value = environmentValue(previous);
  if (!value) return;
  const auto id = text::integer(*value);
  ::unsetenv(previous);
  // Waiting for its own number would use up the full 30 seconds.
  if (id && *id > 0 && *id != ::getpid()) (void)waitExit(pid_t(*id), 30s);
}

}  // namespace quillon::update
