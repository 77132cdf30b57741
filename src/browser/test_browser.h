#pragma once
// For tests with the real browser. Chromium refuses to start as root with its sandbox, and the program never turns that
// off; so this names a small script in QUILLON_CHROME that does, and takes it back at the end. It also keeps tabs that
// nobody looks at from giving way to every other program: on a busy machine their pages would stand still for minutes.
#include <unistd.h>

#include <cstdlib>

#include "base/files.h"
#include "browser/launch.h"

namespace quillon::browser {

class TestBrowser {
 public:
  // Further switches for all browsers of the test, as a shell reads them: `--host-resolver-rules="MAP *
  // 127.0.0.1:8080"`.
  explicit TestBrowser(const std::string& switches = "") {
    if (const char* set = std::getenv("QUILLON_CHROME")) before_ = set;
    const std::string program = Find();
    if (program.empty()) return;
    folder_ = *files::TemporaryFolder::create("quillon-test-");
    const auto script = folder_->path() / "chrome";
    const std::string root = ::geteuid() == 0 ? "--no-sandbox " : "";
    (void)files::writeAtomic(
        script, "#!/bin/sh\nexec '" + program + "' --disable-renderer-backgrounding " + root + switches + " \"$@\"\n",
        0700);
    ::setenv("QUILLON_CHROME", script.c_str(), 1);
  }
  ~TestBrowser() {
    if (!folder_) return;
    if (before_)
      ::setenv("QUILLON_CHROME", before_->c_str(), 1);
    else
      ::unsetenv("QUILLON_CHROME");
  }
  TestBrowser(const TestBrowser&) = delete;
  TestBrowser& operator=(const TestBrowser&) = delete;

 private:
  std::optional<std::string> before_;
  std::optional<files::TemporaryFolder> folder_;
};

}  // namespace quillon::browser
