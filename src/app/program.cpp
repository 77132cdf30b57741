#include "app/program.h"

#include <unistd.h>

#include <csignal>
#include <cstdio>

#include "app/build.h"
#include "app/rendering.h"
#include "base/log.h"
#include "update/installation.h"

namespace quillon::app {

void RunProgram(std::shared_ptr<auth::Keychain> keychain, const std::function<void(App&, window::Options&)>& change) {
  update::WaitForPrevious();
  std::signal(SIGPIPE, SIG_IGN);  // writing to a browser that has gone would end the program
  Preferences preferences(Preferences::DefaultPath());
  InitLanguage(preferences);
  const auto data = files::DataDir();
  const auto crashes = crash::StartCrashReporting({.Folder = data ? *data / "crashes" : files::fs::path(),
                                                   .Version = std::string(Version()),
                                                   .InstallID = [&] { return preferences.InstallID(); }});
  int status = 0;
  crash::RecoverRepanic("main", [&] {
    const window::Acceleration drawing = ChooseRendering();
    auto program = std::make_unique<App>(
        App::Options{.Preferences = preferences, .Crashes = crashes.Reporter, .Keychain = std::move(keychain)});
    window::Options options = program->Window();
    options.Drawing = drawing;
    if (change) change(*program, options);
    const auto ended = window::Run(options);
    if (!ended) {
      log::error("{}", ended.error());
      status = 1;
    } else if (*ended != window::Ended::otherInstance) {
      if (*ended == window::Ended::callsRunning || !program->Ended())
        (void)program.release();  // something may still use it
      if (program) program->AfterExit();
      program.reset();
      log::info("shut down cleanly");
    }
  });
  crashes.Close();
  std::fflush(nullptr);
  // Not by returning: what could not be waited for still uses what would be destroyed.
  _exit(status);
}

}  // namespace quillon::app
