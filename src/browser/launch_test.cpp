/*
 * Starts and ends browsers as real processes and checks what is left of them: errors, processes,
 * folders and locks. Shell scripts play a browser that fails or hangs, while the tests that create
 * a TestBrowser start the one that Setup finds. Where the environment matters, PATH, TMPDIR and
 * QUILLON_CHROME are set through standins::Environment, so that searches and temporary profiles
 * end up in the test's own folder. The profile tests depend on findLeftovers, which follows the
 * SingletonLock link to a process, and on clearProfile, which waits or kills according to whose
 * child that process is. The download test serves archives built here from a local TLS server.
 */
#include "browser/launch.h"

#include <fcntl.h>
#include <gtest/gtest.h>
#include <unistd.h>
#include <zip.h>

#include <thread>

#include "base/digest.h"
#include "base/manual_clock.h"
#include "base/text.h"
#include "browser/download_internal.h"
#include "browser/leftover_internal.h"
#include "browser/test_browser.h"
#include "server/server.h"

namespace quillon::browser {
namespace {

namespace fs = files::fs;

TEST(Find, LooksForTheNamedBrowserFirst) {
  const auto with = [](std::string value) {
    return Candidates([=](std::string_view name) { return name == "QUILLON_CHROME" ? value : ""; });
  };
  // Blanks are cut off only at the ends: the value is one path, not a command line, so the space
  // inside it stays.
  EXPECT_EQ(with("  /opt/my browser ").front(), "/opt/my browser");
  // A blank value counts as unset; otherwise an empty path would head the list.
  EXPECT_EQ(with(" ").front(), "google-chrome-stable");
  EXPECT_EQ(with("").size(), 8u);

  const auto folder = *files::TemporaryFolder::create();
  ASSERT_TRUE(files::writeAtomic(folder.path() / "microsoft-edge", "#!/bin/sh\n", 0700));
  // This one gets no execute permission by an explicit mode, and the search must pass over it: a
  // fitting name in PATH isn't enough.
  ASSERT_TRUE(files::writeAtomic(folder.path() / "google-chrome", "no program"));
  standins::Environment environment;
  environment.set("PATH", folder.path().string());
  // A named browser that doesn't exist must not end the search; the other candidates still get
  // their turn.
  environment.set("QUILLON_CHROME", "/nowhere/chrome");
  EXPECT_EQ(Find(), folder.path() / "microsoft-edge");
  EXPECT_EQ(browser::Setup({.Headless = true}).Executable, folder.path() / "microsoft-edge");
  environment.set("PATH", "/nowhere");
  EXPECT_EQ(browser::Setup({.Executable = "kept"}).Executable, "kept");
}

TEST(Launch, TellsTheUserThatNoBrowserOpened) {
  const auto folder = *files::TemporaryFolder::create();
  // Each call overwrites the same file, so a launcher must be used before the next script is
  // written.
  const auto script = [&](std::string body) {
    const fs::path path = folder.path() / "chrome";
    EXPECT_TRUE(files::writeAtomic(path, "#!/bin/sh\n" + body + "\n", 0700));
    return Launcher{.Executable = path.string(), .Headless = true};
  };
  // Takes the cause out of the StartError, whose own text is the general one for the user. An
  // error of another type fails the test but is still returned, so that its text shows up in the
  // next comparison.
  const auto failure = [](const Launcher& launcher) {
    const auto started = Launch(Context(), launcher);
    if (started) return Error("it started");
    EXPECT_TRUE(started.error().as<StartError>());
    return started.error().as<StartError>() ? started.error().as<StartError>()->Err : started.error();
  };
  EXPECT_EQ(failure({}).text(), "no Chromium-family browser is installed");
  // Both lines of the error output come back joined by "; ", after the exit status 21.
  EXPECT_EQ(failure(script("echo starting >&2; echo no display >&2; exit 21")).text(),
            "the browser ended with status 21: starting; no display");
  EXPECT_TRUE(text::contains(failure({.Executable = "/nowhere/chrome"}).text(), "not found"));

  // With exec the shell's process becomes the sleep itself, so ending that one process leaves no
  // child behind. It sleeps far longer than the limit of 200 ms.
  Launcher silent = script("exec sleep 60");
  silent.Limit = 200ms;
  EXPECT_TRUE(text::contains(failure(silent).text(), "no answer from the browser"));

  const auto started = Launch(Context(), Launcher{});
  EXPECT_TRUE(started.error().text().starts_with("the browser didn't open on this computer;"));
  // The same error object is asked again: the language is chosen when the text is read, not when
  // the start fails.
  i18n::Set("pt-BR");
  EXPECT_TRUE(started.error().text().starts_with("o navegador não abriu neste computador;"));
  i18n::Set("en");

  // One that hangs is ended with the wait for it, and that is no fault of the browser's.
  const fs::path pid = folder.path() / "pid";
  const Context context;
  // Cancels only once the script has written its pid, so the start is surely under way and waiting
  // for an answer.
  std::thread gives([&] {
    EXPECT_TRUE(becomes([&] { return files::exists(pid); }));
    context.cancel();
  });
  // The pid is written under another name and then moved, so the file can't be seen while still
  // empty. exec keeps the process id, so the number also fits the sleep.
  const auto hanging = Launch(context, script("echo $$ > " + pid.string() + ".new; mv " + pid.string() + ".new " +
                                              pid.string() + "; exec sleep 600"));
  // Joined before the first ASSERT, which may leave the function: destroying a thread that is
  // still joinable would end the whole test program.
  gives.join();
  ASSERT_FALSE(hanging);
  EXPECT_TRUE(hanging.error().is(ErrCancelled));
  EXPECT_FALSE(hanging.error().as<StartError>());
  // If the number can't be read, 1 takes its place. That process lives as long as the system, so
  // the check below fails instead of passing by chance.
  const auto id = text::integer(text::trim(*files::read(pid)));
  EXPECT_TRUE(waitExit(pid_t(id.value_or(1)), 60s));
}

TEST(Leftover, IsOnlyABrowserOfThisComputerOnThisFolder) {
  EXPECT_EQ(exeName("C:\\Apps\\MSEdge.EXE"), "msedge");
  EXPECT_EQ(exeName("/usr/lib/Chromium/chromium"), "chromium");
  EXPECT_TRUE(browserName("")("/opt/google/chrome/chrome"));
  EXPECT_FALSE(browserName("")("/usr/bin/python3"));
  // Only the file name of the executable is added to the known names, so the same program in
  // another folder counts too.
  EXPECT_TRUE(browserName("/usr/bin/brave")("/opt/brave"));
  // The length is needed because a view made from the pointer alone would stop at the first NUL,
  // after "chrome". 49 is 7 for the program, 28 for the folder switch and 14 for the last argument
  // without its NUL.
  const std::string_view command("chrome\0--user-data-dir=/home/ana/p\0--headless=new\0", 49);
  EXPECT_TRUE(titleOnProfile(command, "/home/ana/p"));
  // The match needs "=" before the folder and a blank after it. So a parent folder, a longer path
  // and the tail of the right path all fail.
  for (const char* other : {"/home/ana", "/home/ana/p/", "ana/p"})
    EXPECT_FALSE(titleOnProfile(command, other)) << other;

  const auto folder = *files::TemporaryFolder::create();
  char host[256] = "";
  ASSERT_EQ(::gethostname(host, sizeof host), 0);
  const std::string own = std::to_string(::getpid());
  // The first two name a living process, this test, which isn't a browser; findLeftovers doesn't
  // compare the computer's name. The third has no number after the dash and the fourth has no
  // dash.
  for (const std::string& lock :
       {"elsewhere-" + own, host + ("-" + own), host + std::string("-x"), std::string("nothing")}) {
    fs::remove(folder.path() / "SingletonLock");
    fs::create_symlink(lock, folder.path() / "SingletonLock");
    EXPECT_TRUE(findLeftovers(folder.path(), "").empty()) << lock;
  }

  // The browser would ask about a lock that came with the folder from another computer. One of this computer stays.
  for (const auto& [lock, stays] : {std::pair{std::string("elsewhere-12"), false}, {host + ("-" + own), true}}) {
    // Creating a link fails if the name is taken, so the one of the round before goes first.
    fs::remove(folder.path() / "SingletonLock");
    fs::create_symlink(lock, folder.path() / "SingletonLock");
    EXPECT_TRUE(clearProfile(Context(), folder.path(), ""));
    // The link's target is no real file. A check for existence would follow the link and report it
    // missing in both cases.
    EXPECT_EQ(fs::is_symlink(folder.path() / "SingletonLock"), stays) << lock;
  }
}

// The ids of the processes whose command line mentions the folder, subfolders included. Entries of
// /proc that aren't processes, or that end during the search, have no readable command line and
// are skipped.
std::vector<std::string> processesOn(const fs::path& folder) {
  std::vector<std::string> found;
  for (const auto& entry : fs::directory_iterator("/proc")) {
    const auto command = files::read(entry.path() / "cmdline");
    if (command && text::contains(*command, folder.string())) found.push_back(entry.path().filename());
  }
  return found;
}
// The order matters: the folder is looked at only after its processes are gone, because a browser
// that is still ending may write to it.
bool isGone(const fs::path& folder) {
  return becomes([&] { return processesOn(folder).empty(); }) && !files::exists(folder);
}

TEST(Launch, LeavesNothingBehind) {
  const TestBrowser chromium;
  const auto temporary = *files::TemporaryFolder::create();
  standins::Environment environment;
  // A launcher without a profile makes its temporary one here, so whatever a browser leaves can be
  // found by listing one folder.
  environment.set("TMPDIR", temporary.path().string());
  for (const bool killed : {false, true}) {
    const auto started = Launch(Context().withTimeout(10min), browser::Setup({.Headless = true}));
    ASSERT_TRUE(started) << started.error().causes().front().text();
    const auto tab = (*started)->NewTab(Context());
    ASSERT_TRUE(tab);
    // Shows that the search does find a running browser; without this, the empty results further
    // down would prove nothing.
    EXPECT_FALSE(processesOn(temporary.path()).empty());
    if (killed) (*started)->Kill();
    // Two threads close the same browser at once, in the second round after it was already killed.
    // Both calls have to return.
    std::thread second([&] { (*started)->Close(); });
    (*started)->Close();
    second.join();
    EXPECT_FALSE((*started)->Alive());
    EXPECT_FALSE(tab->Call(Context(), "() => 1"));
    EXPECT_TRUE(fs::is_empty(temporary.path())) << "killed: " << killed;
    for (const auto& entry : fs::directory_iterator(temporary.path())) EXPECT_TRUE(isGone(entry.path()));
    EXPECT_TRUE(processesOn(temporary.path()).empty() || isGone(temporary.path() / "none"));
  }
}

TEST(Launch, EndsTheBrowserThatAnEarlierRunLeft) {
  const TestBrowser chromium;
  const auto folder = *files::TemporaryFolder::create();
  standins::Environment environment;
  environment.set("TMPDIR", folder.path().string());  // a killed browser leaves something there
  const fs::path profile = folder.path() / "profile";
  const Context context = Context().withTimeout(10min);
  // However the folder is written: the settings' one may come from an environment variable.
  const Launcher launcher = browser::Setup({.Profile = folder.path() / "." / "profile" / "", .Headless = true});
  // The shell puts the browser in the background and exits, so the browser gets another parent.
  // isOurs then doesn't reach this process on its way up, and the browser counts as left by an
  // earlier run. Both paths are passed as $0 and $1, so they may contain blanks.
  ASSERT_TRUE(run(context, {.Program = "/bin/sh",
                            .Arguments = {"-c",
                                          "\"$0\" --headless=new --remote-debugging-port=0 --user-data-dir=\"$1\" "
                                          "</dev/null >/dev/null 2>&1 &",
                                          launcher.Executable, profile.string()},
                            .NewGroup = false}));
  // The lock appears some time after the start. When the context ends, the sleep fails and stops
  // the loop.
  while (findLeftovers(profile, "").empty() && context.sleep(20ms)) {}
  const auto left = findLeftovers(profile, "");
  ASSERT_EQ(left.size(), 1u);
  const auto next = LaunchProfile(context, launcher);
  ASSERT_TRUE(next) << next.error().causes().front().text();
  // Another process holds the lock now, so the old browser was replaced and not joined.
  EXPECT_NE(findLeftovers(profile, ""), left);
  ASSERT_TRUE((*next)->NewTab(context));
  (*next)->Close();
  EXPECT_TRUE(files::exists(profile)) << "the profile is the user's";
  EXPECT_TRUE(findLeftovers(profile, "").empty());
}

TEST(Launch, NeverEndsABrowserOfItsOwn) {
  const TestBrowser chromium;
  const auto folder = *files::TemporaryFolder::create();
  const Context context = Context().withTimeout(10min);
  const Launcher launcher = browser::Setup({.Profile = folder.path() / "profile", .Headless = true});
  const auto first = LaunchProfile(context, launcher);
  ASSERT_TRUE(first) << first.error().causes().front().text();

  // The wait for the profile would take 6 seconds, but clearProfile sleeps on the context, so the
  // deadline of 100 ms cuts it short.
  EXPECT_TRUE(isQuick(1s, [&] {
    EXPECT_TRUE(LaunchProfile(context.withTimeout(100ms), launcher).error().is(ErrDeadline)) << "it ends when told to";
  }));
  EXPECT_TRUE(LaunchProfile(context, launcher).error().is(ErrProfileInUse));
  EXPECT_TRUE((*first)->NewTab(context)) << "it works on";

  std::thread closes([&] { (*first)->Close(); });
  // It doesn't matter which of the two threads is first: the lock is looked at every 50 ms for up
  // to 6 seconds, enough for the other browser to close.
  const auto next = LaunchProfile(context, launcher);
  closes.join();
  ASSERT_TRUE(next) << next.error().text();
  EXPECT_TRUE((*next)->Alive());
}

// As when the program is started again right after it crashed.
TEST(Launch, KeepsTheUserSignedInWhenItsOwnerDied) {
  const TestBrowser chromium;
  const auto folder = *files::TemporaryFolder::create();
  const Launcher launcher = browser::Setup({.Profile = folder.path() / "profile", .Headless = true});
  {
    int commands[2], messages[2];
    // Each call gives 0 or -1, so the sum is 0 only if both worked. Without O_CLOEXEC the browser
    // would inherit the writing end of its own command pipe and wouldn't notice when this side
    // closes it.
    ASSERT_EQ(::pipe2(commands, O_CLOEXEC) + ::pipe2(messages, O_CLOEXEC), 0);
    const Descriptor ends[] = {Descriptor(commands[0]), Descriptor(commands[1]), Descriptor(messages[0]),
                               Descriptor(messages[1])};
    // With this switch Chromium reads commands from descriptor 3 and writes its answers to 4.
    auto owned = Process::start({.Program = launcher.Executable,
                                 .Arguments = {"--headless=new", "--no-startup-window", "--remote-debugging-pipe",
                                               "--user-data-dir=" + launcher.Profile.string()},
                                 .Descriptors = {{3, commands[0]}, {4, messages[1]}}});
    ASSERT_TRUE(owned);
    const auto ask = [&](std::string_view method, const json::Raw& parameters) {
      const std::string command = Object("id", 1, "method", method, "params", parameters).text + '\0';
      EXPECT_EQ(::write(commands[1], command.data(), command.size()), ssize_t(command.size()));
      // Messages end with a NUL. Reading byte by byte stops exactly there and takes nothing of the
      // message that follows.
      for (char byte = 'x'; byte != '\0';) ASSERT_EQ(::read(messages[0], &byte, 1), 1);
    };
    ask("Browser.getVersion", Object());
    std::this_thread::sleep_for(2s);  // what is set in its first moments is written at once
    // The expiry, in seconds since 1970, lies in the year 2096. Without one it would be a session
    // cookie, which isn't meant to outlive the browser.
    ask("Storage.setCookies", Object("cookies", std::vector{Object("name", "session", "value", "ana", "url",
                                                                   "https://jobs.test/", "expires", 4e9)}));
    // The end of the block then closes the pipes, and the browser sees the end of its commands, as
    // when its owner dies.
    owned->release();
  }
  const auto next = LaunchProfile(Context().withTimeout(10min), launcher);
  ASSERT_TRUE(next) << next.error().causes().front().text();
  EXPECT_EQ((*next)->Cookies(Context())->size(), 1u);
}

std::string archive(const std::vector<std::pair<std::string, std::string>>& entries) {
  const auto folder = *files::TemporaryFolder::create();
  const fs::path path = folder.path() / "a.zip";
  zip_t* zip = zip_open(path.c_str(), ZIP_CREATE, nullptr);
  for (const auto& [name, content] : entries) {
    // libzip doesn't copy the content but reads it in zip_close, so the entries must live until
    // then. The 0 tells it not to free them.
    const auto index = zip_file_add(zip, name.c_str(), zip_source_buffer(zip, content.data(), content.size(), 0), 0);
    // The upper 16 bits hold the Unix mode: a regular file that may be executed.
    zip_file_set_external_attributes(zip, zip_uint64_t(index), 0, ZIP_OPSYS_UNIX, 0100755u << 16);
  }
  EXPECT_EQ(zip_close(zip), 0);
  return *files::read(path);
}

TEST(Download, RunsNothingUnchecked) {
  const auto folder = *files::TemporaryFolder::create();
  const auto authority = *standins::Authority::open(folder.path() / "authority");
  const std::string good =
      archive({{"chrome-linux64/chrome", "#!/bin/sh\necho works\n"}, {"chrome-linux64/locales/en.pak", "x"}});
  // The first ".." leaves chrome-linux64, the other two climb out of the folder in which the
  // archive is unpacked.
  const std::string climbing = archive({{"chrome-linux64/../../../escaped", "x"}});
  const auto server =
      *standins::Server::start({.Certificates = authority, .Tls = true}, [&](const standins::Request& request) {
        return standins::Reply{.Body = request.Path == "/good" ? good : climbing,
                               .Headers = {{"Content-Type", "application/zip"}}};
      });
  net::Client client({.CertificateFile = authority->certificateFile().string()});
  const fs::path cache = folder.path() / "cache";
  const auto install = [&](std::string path, const std::string& digest) {
    return installBuild(Context(), client, {"1.2", server->address() + path, digest}, cache);
  };
  EXPECT_FALSE(ownBuild().Complete()) << "nothing is downloaded unless the build says what";
  const auto wrong = install("/good", sha256Hex("something else"));
  ASSERT_FALSE(wrong);
  EXPECT_TRUE(text::contains(wrong.error().text(), "digest"));
  // The digest is right here, so it must be the entry's path that stops the installation.
  EXPECT_FALSE(install("/climbing", sha256Hex(climbing)));
  EXPECT_FALSE(installBuild(Context(), client, {"1.2", "http://127.0.0.1/good", sha256Hex(good)}, cache));
  EXPECT_TRUE(fs::is_empty(cache));
  EXPECT_FALSE(files::exists(folder.path() / "escaped"));

  // The digest is given in capitals here and in small letters below; both must be accepted.
  const auto installed = install("/good", text::upper(sha256Hex(good)));
  ASSERT_TRUE(installed) << installed.error().text();
  // Running it shows that unpacking kept the execute permission.
  EXPECT_EQ(run(Context(), {.Program = installed->string()})->Out, "works\n");
  const size_t requests = server->requests().size();
  EXPECT_EQ(*install("/good", sha256Hex(good)), *installed);
  EXPECT_EQ(server->requests().size(), requests) << "once is enough";
}

}  // namespace
}  // namespace quillon::browser
