#include <signal.h>
#include <unistd.h>

#include <algorithm>
#include <set>

#include "base/files.h"
#include "base/log.h"
#include "base/text.h"
#include "browser/leftover_internal.h"

namespace quillon::browser {
namespace fs = std::filesystem;

fs::path profileFolder(const fs::path& folder) {
  std::error_code error;
  const fs::path whole = fs::absolute(folder, error).lexically_normal();
  return whole.has_filename() ? whole : whole.parent_path();  // without "/" at its end
}

std::string exeName(std::string_view path) {
  const size_t slash = path.find_last_of("/\\");
  const std::string name = text::lower(slash == path.npos ? path : path.substr(slash + 1));
  return std::string(text::withoutSuffix(name, ".exe"));
}

std::function<bool(std::string_view)> browserName(std::string_view executable) {
  std::set<std::string> known{"chrome", "chromium", "chromium-browser", "msedge", "microsoft-edge"};
  if (!executable.empty()) known.insert(exeName(executable));
  return [known = std::move(known)](std::string_view path) { return known.contains(exeName(path)); };
}

bool titleOnProfile(std::string_view commandLine, std::string_view folder) {
  std::string title(commandLine);
  std::replace(title.begin(), title.end(), '\0', ' ');
  return text::contains(title + " ", "--user-data-dir=" + std::string(folder) + " ");
}

std::vector<pid_t> findLeftovers(const fs::path& folder, std::string_view executable) {
  std::error_code error;
  // The lock is a link whose target consists of the computer's name and the process id. The computer may have been
  // renamed since, so only the process is checked.
  const std::string holder = fs::read_symlink(folder / "SingletonLock", error).string();
  if (error) return {};
  const auto cut = text::cutLast(holder, "-");
  if (!cut.found) return {};
  const auto id = text::integer(cut.after);
  if (!id || *id <= 0 || *id > std::numeric_limits<pid_t>::max()) return {};
  const fs::path process = fs::path("/proc") / std::to_string(*id);
  const std::string program = fs::read_symlink(process / "exe", error).string();
  // The system adds this to the path of a program that was replaced by an update.
  if (error || !browserName(executable)(text::withoutSuffix(program, " (deleted)"))) return {};
  const auto commandLine = files::read(process / "cmdline");
  if (!commandLine || !titleOnProfile(*commandLine, folder.string())) return {};
  return {pid_t(*id)};
}

namespace {

// Whether this process has started it, perhaps through a script. The parent of an earlier run's browser is another
// process.
bool isOurs(int64_t id) {
  while (id > 1 && id != ::getpid()) {
    const auto status = files::read(fs::path("/proc") / std::to_string(id) / "stat");
    if (!status) return false;
    // the name in the brackets may contain anything
    const auto fields = text::fields(text::cutLast(*status, ")").after);
    id = fields.size() > 1 ? text::integer(fields[1]).value_or(0) : 0;
  }
  return id == ::getpid();
}

}  // namespace

namespace {

// Removes the lock of another computer, which comes along when the data folder is moved. Otherwise the browser would
// ask the user whether to go on, in a window that he doesn't expect.
void removeForeignLock(const fs::path& folder) {
  std::error_code error;
  const std::string holder = fs::read_symlink(folder / "SingletonLock", error).string();
  char host[256] = "";
  if (error || ::gethostname(host, sizeof host - 1) != 0 || text::cutLast(holder, "-").before == host) return;
  for (const char* name : {"SingletonLock", "SingletonCookie", "SingletonSocket"}) fs::remove(folder / name, error);
  log::info("removed the lock of a browser on another computer ({})", holder);
}

}  // namespace

Result<void> clearProfile(const Context& context, const fs::path& folder, std::string_view executable) {
  if (folder.empty()) return {};
  const fs::path whole = profileFolder(folder);
  const auto start = std::chrono::steady_clock::now();
  bool killed = false;
  for (;;) {
    const auto found = findLeftovers(whole, executable);
    if (found.empty()) {
      removeForeignLock(whole);
      return {};
    }
    const pid_t id = found.front();
    const Duration waited = std::chrono::steady_clock::now() - start;
    if (isOurs(id)) {
      if (waited >= 6s) return fail(ErrProfileInUse);
    } else if (waited >= 7s) {
      return {};
    } else if (waited >= 2s && !killed) {
      // Only after a while: a browser whose program has just died is ending by itself. If it were killed, it would lose
      // cookies, and the user would have to sign in again.
      ::kill(id, SIGKILL);
      killed = true;
      log::info("closed a browser left running on its profile (pid {})", id);
    }
    TRY(context.sleep(50ms));
  }
}

}  // namespace quillon::browser
