#include "browser/launch.h"

#include <fcntl.h>
#include <unistd.h>

#include <cerrno>

#include "base/digest.h"
#include "base/environment.h"
#include "base/log.h"
#include "base/text.h"
#include "browser/connection_internal.h"
#include "browser/download_internal.h"
#include "browser/leftover_internal.h"

namespace quillon::browser {
namespace {

Result<Pipe> makePipe() {
  Pipe pipe = TRY(Pipe::make());
  ::fcntl(pipe.read.get(), F_SETPIPE_SZ, 1 << 20);  // pictures and documents have megabytes; as it is when refused
  return pipe;
}

// Sites may have their next pages loaded ahead. Such requests never pause ("Fetch.requestPaused"), and whoever decides
// where a tab may go would not be asked. Only the profile can turn that off.
Result<void> loadNothingAhead(const files::fs::path& profile) {
  const files::fs::path folder = profile / "Default";
  if (files::exists(folder / "Preferences")) return {};
  TRY(files::makeFolders(folder));
  return files::writeAtomic(folder / "Preferences", R"({"net":{"network_prediction_options":2}})");
}

// What goes past whoever decides about a tab's requests, with addresses into which a page can write whatever it reads:
// reports of what a page did and downloads behind it leave when it is closed, too, and a sandboxed frame that comes
// with its page's text runs before anybody hears of it, unless it stays in that page's process.
constexpr std::string_view unseen = "Reporting,NetworkErrorLogging,BackgroundFetch,IsolateSandboxedIframes";
// Pages of the browser's own, drawn anew below the address bar at each step of each tab, though nobody types there.
// They took a third of all work.
constexpr std::string_view idle = "WebUIOmniboxPopup,WebUIOmniboxAimPopup";

// What a browser that ended at once had to say: the end of its standard error.
std::string lastWords(std::string_view printed) {
  std::vector<std::string_view> lines;
  for (const auto line : text::split(printed, "\n"))
    if (!text::isBlank(line)) lines.push_back(text::trim(line));
  if (lines.size() > 3) lines.erase(lines.begin(), lines.end() - 3);
  return text::repaired(text::join(lines, "; "));
}

Result<std::shared_ptr<Browser>> start(const Context& context, const Launcher& launcher) {
  TRY(context.check());
  Process::Options options;
  options.Program = launcher.Executable;
  if (options.Program.empty()) {
    if (!ownBuild().Complete()) return fail("no Chromium-family browser is installed");
    const auto cache = TRY(files::CacheDir());
    options.Program = TRY(installBuild(context, net::Client::shared(), ownBuild(), cache / "chromium")).string();
  }

  std::optional<files::TemporaryFolder> folder;
  files::fs::path profile = launcher.Profile;
  if (profile.empty()) {
    folder = TRY(files::TemporaryFolder::create("quillon-browser-"));
    profile = folder->path() / "profile";
    // A killed browser leaves the folder of its lock's socket behind. The length of a socket's path is limited.
    const files::fs::path temporary = folder->path() / "tmp";
    if (temporary.string().size() < 60 && files::makeFolders(temporary))
      options.Environment["TMPDIR"] = temporary.string();
    options.Environment["BREAKPAD_DUMP_LOCATION"] = (folder->path() / "crashes").string();
    options.Arguments.push_back("--password-store=basic");  // there is nothing to keep: don't wake the keyring
  }
  TRY(loadNothingAhead(profile));
  // Only the last switch of this kind counts.
  const std::string withoutFeatures = fmt::format("{},{},{}", unseen, idle, text::join(launcher.Without, ","));
  options.Arguments.insert(options.Arguments.end(),
                           {"--remote-debugging-pipe", "--user-data-dir=" + profileFolder(profile).string(),
                            "--no-first-run", "--no-default-browser-check", "--hide-crash-restore-bubble",
                            // A busy computer draws a page long after it has come, and until then drops all clicks.
                            "--allow-pre-commit-input", "--disable-features=" + withoutFeatures});
  // Nobody needs a first page where there is no window, and it takes half of the time to start.
  if (launcher.Headless) options.Arguments.insert(options.Arguments.end(), {"--headless=new", "--no-startup-window"});
  options.Arguments.insert(options.Arguments.end(), launcher.Switches.begin(), launcher.Switches.end());
  if (!launcher.Headless) options.Arguments.push_back("about:blank");

  Pipe commands = TRY(makePipe()), messages = TRY(makePipe()), errors = TRY(makePipe());
  options.Descriptors = {{2, errors.write.get()}, {3, commands.read.get()}, {4, messages.write.get()}};
  Process process = TRY(Process::start(options));
  commands.read.close();
  messages.write.close();
  errors.write.close();
  const auto connection = std::make_shared<Connection>(
      Connection::Ends{std::move(commands.write), std::move(messages.read), std::move(errors.read)}, launcher.Headless,
      launcher.Patience);

  const Session root(connection, connection->root());
  const auto answer = root.Send(context.withTimeout(launcher.Limit), "Browser.getVersion");
  if (!answer) {
    TRY(context.check());
    if (!answer.error().is(ErrBrowserGone)) return fail("no answer from the browser: {}", answer.error());
    const auto status = process.wait(Context().withTimeout(2s));
    return fail("the browser ended with status {}: {}", status.value_or(-1), lastWords(connection->printed()));
  }
  // Otherwise a page could fill the user's downloads while nobody sees it.
  if (launcher.Headless) root.Post("Browser.setDownloadBehavior", Object("behavior", "deny"));
  return std::make_shared<Browser>(std::move(process), connection, std::move(folder));
}

}  // namespace

std::string StartError::text() const {
  return i18n::T(
      "the browser didn't open on this computer; check that Chrome or Edge is installed and that your antivirus isn't "
      "blocking it",
      "o navegador não abriu neste computador; confira se o Chrome ou o Edge está instalado e se o antivírus não está "
      "bloqueando");
}

std::vector<std::string> Candidates(const Lookup& environment) {
  std::vector<std::string> list;
  if (const std::string named = environment("QUILLON_CHROME"); !text::isBlank(named))
    list.emplace_back(text::trim(named));
  for (const char* name : {"google-chrome-stable", "google-chrome", "chrome", "microsoft-edge-stable", "microsoft-edge",
                           "chromium", "chromium-browser", "/snap/bin/chromium"})
    list.emplace_back(name);
  return list;
}

std::string Find() {
  const auto environment = [](std::string_view variable) { return environmentValue(variable).value_or(""); };
  for (const auto& candidate : Candidates(environment)) {
    const std::string path = findProgram(candidate);
    if (!path.empty() && files::isRegular(path)) return path;
  }
  return {};
}

Launcher Setup(Launcher launcher) {
  if (std::string found = Find(); !found.empty()) launcher.Executable = std::move(found);
  return launcher;
}

Result<std::shared_ptr<Browser>> Launch(const Context& context, const Launcher& launcher) {
  auto browser = start(context, launcher);
  // A browser that never answered has failed; only the caller's own end is none of its faults.
  if (browser || (context.ended() && (browser.error().is(ErrCancelled) || browser.error().is(ErrDeadline))))
    return browser;
  log::error("browser launch failed: {}", browser.error());
  return std::unexpected(Error::of(StartError{browser.error()}, {browser.error()}));
}

Result<std::shared_ptr<Browser>> LaunchProfile(const Context& context, const Launcher& launcher) {
  TRY(clearProfile(context, launcher.Profile, launcher.Executable));
  return Launch(context, launcher);
}

Result<void> RemoveProfile(const files::fs::path& profile) {
  // A browser that ends writes its cookies once more, under the name that it knows. What a kill left goes too.
  const std::string gone = profile.string() + ".gone-";
  if (files::exists(profile)) TRY(files::rename(profile, gone + randomHex(4)));
  std::error_code failure;
  std::vector<files::fs::path> left;
  for (const auto& entry : files::fs::directory_iterator(profile.parent_path(), failure))
    if (entry.path().string().starts_with(gone)) left.push_back(entry.path());
  for (const auto& folder : left) TRY(files::removeAll(folder));
  return {};
}

}  // namespace quillon::browser
