#include "update/installation.h"

#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <cstdlib>

#include "base/process.h"
#include "base/text.h"

namespace quillon::update {
namespace {

constexpr const char* previous = "QUILLON_UPDATE_WAIT_PID";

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
    std::error_code ignored;
    if (mounted.empty() || liesIn(executable, files::fs::weakly_canonical(mounted, ignored)))
      return {"appimage", image};
  }
  return {"tarball", executable};
}

Result<void> Writable(const files::fs::path& folder) {
  std::string name = (folder / ".quillon-write-test-XXXXXX").string();
  const Descriptor file(::mkstemp(name.data()));
  if (!file) return fail(files::systemError("write to", folder, errno));
  return files::remove(name);
}

files::fs::path StagePath(const files::fs::path& appImage) {
  return appImage.parent_path() / ("." + appImage.filename().string() + ".update");
}

Result<void> ReplaceFile(const files::fs::path& staged, const files::fs::path& target) {
  if (staged.parent_path() != target.parent_path())
    return fail("the staged update must be in the same directory as the file it replaces");
  if (::chmod(staged.c_str(), 0755) != 0) return fail(files::systemError("make executable", staged, errno));
  return files::rename(staged, target);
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
  const char* value = std::getenv(previous);
  if (!value) return;
  const auto id = text::integer(value);
  ::unsetenv(previous);
  if (id && *id > 0 && *id != ::getpid()) (void)waitExit(pid_t(*id), 30s);
}

}  // namespace quillon::update
