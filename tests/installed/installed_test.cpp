#include <signal.h>

#include "app/test_app.h"
#include "base/manual_clock.h"
#include "base/process.h"
#include "base/text.h"

namespace quillon {
namespace {

using testing::HasSubstr;

// Only the page asks how one may sign in: its window is open and works. A busy computer takes minutes to get there.
bool opens(const app::TestHome& home) {
  return becomes([&] { return home.service->HTTP().count("/v1/auth/providers") > 0; }, 10min);
}

TEST(Installed, OpensFromAnEmptyFolder) {
  app::TestHome home(false);
  const files::fs::path prefix = home.folder.path() / "usr";
  const auto installed = run(Context(), {.Program = CMAKE, .Arguments = {"--install", BUILD, "--prefix", prefix}});
  ASSERT_TRUE(installed && installed->Status == 0) << (installed ? installed->Err : installed.error().text());
  for (const char* part :
       {"share/applications/com.quillon.desktop.desktop", "share/icons/hicolor/scalable/apps/com.quillon.desktop.svg"})
    EXPECT_TRUE(files::exists(prefix / part)) << part;
  // "~/.local/bin" may not be searched before the next login.
  EXPECT_THAT(files::read(prefix / "share/applications/com.quillon.desktop.desktop").value_or(""),
              HasSubstr("\nExec=" + (prefix / "bin/quillon").string() + "\n"));
  const std::string notices = files::read(prefix / "share/doc/quillon/notices.txt").value_or("");
  for (const char* packed : {"vue", "reka-ui", "Lucide icons", "Apache License"})
    EXPECT_THAT(notices, HasSubstr(packed));
  EXPECT_EQ(run(Context(), {.Program = prefix / "bin/quillon-pdf-text"}, "no PDF")->Status, 2);

  Process program = *Process::start({.Program = prefix / "bin/quillon"});
  EXPECT_TRUE(opens(home));
  EXPECT_TRUE(files::exists(home.data() / "quillon.db"));
  ::kill(program.id(), SIGTERM);  // as when the session ends
  EXPECT_EQ(program.wait(Context().withTimeout(60s)).value_or(-1), 0);
}

// Somebody with a real service starts the program of his checkout: no local one takes its place.
TEST(Started, AsksTheServiceThatTheUserNamed) {
  app::TestHome home(false);
  Process program = *Process::start({.Program = START, .Environment = {{"BUILD", BUILD}}});
  EXPECT_TRUE(opens(home));
  EXPECT_FALSE(files::exists(home.data() / "local-service"));
  program.terminate();
  (void)program.wait(Context().withTimeout(60s));
}

}  // namespace
}  // namespace quillon
