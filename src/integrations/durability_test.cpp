// A program that is killed while it installs: whatever it had just done, the next start is a clean one.
#include <dlfcn.h>
#include <sys/wait.h>
#include <unistd.h>

#include "integrations/test_outside.h"

namespace {
int stepsLeft = -1;  // of the process that will be killed
void step() {
  if (stepsLeft >= 0 && stepsLeft-- == 0) _exit(9);
}
}  // namespace

// These take the place of the system's own calls in this program.

extern "C" int fsync(int descriptor) {
  static const auto real = reinterpret_cast<int (*)(int)>(dlsym(RTLD_NEXT, "fsync"));
  step();
  return real(descriptor);
}
extern "C" int rename(const char* from, const char* to) {
  static const auto real = reinterpret_cast<int (*)(const char*, const char*)>(dlsym(RTLD_NEXT, "rename"));
  step();
  return real(from, to);
}
extern "C" ssize_t write(int descriptor, const void* bytes, size_t count) {
  static const auto real = reinterpret_cast<ssize_t (*)(int, const void*, size_t)>(dlsym(RTLD_NEXT, "write"));
  step();
  return real(descriptor, bytes, count);
}

namespace quillon::integrations {
namespace {

TEST_F(Outside, AKillAtAnyMomentOfAnInstallationLeavesACleanStart) {
  ASSERT_TRUE(start()->Check(run));
  publish(newLever("1.1.0"));
  const auto before = folder.path() / "before";
  files::fs::copy(dir, before, files::fs::copy_options::recursive);

  bool whole = false;
  int older = 0, newer = 0;
  for (int steps = 0; !whole; ++steps) {
    ASSERT_LT(steps, 200);
    files::removeAll(dir).value();
    files::fs::copy(before, dir, files::fs::copy_options::recursive);
    const pid_t child = fork();
    if (child == 0) {
      net::Client mine;  // the parent's has no thread here
      Config killed = config();
      killed.HTTP = &mine;
      const auto manager = Manager::New(std::move(killed));
      stepsLeft = steps;
      _exit(manager && (*manager)->Check(run) ? 0 : 1);
    }
    int status = 0;
    waitpid(child, &status, 0);
    ASSERT_NE(WEXITSTATUS(status), 1);
    whole = WEXITSTATUS(status) == 0;

    const auto next = start();
    ASSERT_NE(next, nullptr) << "killed at step " << steps;
    const std::string version = used(*next, lever);
    (version == shipped() ? older : newer) += 1;
    EXPECT_TRUE(version == shipped() || version == "1.1.0") << version;
    for (const auto& entry : files::fs::recursive_directory_iterator(dir))
      EXPECT_EQ(entry.path().string().find(".tmp-"), std::string::npos) << entry.path();
    ASSERT_TRUE(next->Check(run));
    EXPECT_EQ(used(*next, lever), "1.1.0");
  }
  EXPECT_GT(older, 3);
  EXPECT_GE(newer, 1);
}

}  // namespace
}  // namespace quillon::integrations
