/*
 * Mounts a tmpfs of limited size in a mount namespace of its own, kept alive by a sleeping child
 * and reached through that child's root in /proc.
 */
#pragma once
// For tests: a small disk, which only the test sees.
#include <fcntl.h>
#include <unistd.h>

#include "base/files.h"
#include "base/process.h"

namespace quillon {

class SmallDisk {
 public:
  explicit SmallDisk(std::string_view size = "1m") {
    const std::string place = folder_.path().string();
    int ends[2];
    if (::pipe2(ends, O_CLOEXEC) != 0) return;
    const Descriptor read(ends[0]);
    Descriptor write(ends[1]);
    const std::string script =
        fmt::format("mount -t tmpfs -o size={} none '{}' && echo yes && exec sleep infinity >&-", size, place);
    auto process = Process::start(
        {.Program = "unshare", .Arguments = {"-Urm", "sh", "-c", script}, .Descriptors = {{1, write.get()}}});
    // Only the child can write now: "yes" says that the disk is mounted, and the end of the pipe
    // that it failed.
    write.close();
    char answer[4];
    if (!process || ::read(read.get(), answer, sizeof answer) <= 0) return;
    process_.emplace(std::move(*process));
    path_ = fmt::format("/proc/{}/root{}", process_->id(), place);
  }
  const files::fs::path& Path() const { return path_; }  // empty where the system lets nobody mount one

 private:
  // Members go in reverse order, so the process ends before its folder is removed.
  files::TemporaryFolder folder_ = *files::TemporaryFolder::create();
  std::optional<Process> process_;
  files::fs::path path_;
};

}  // namespace quillon
