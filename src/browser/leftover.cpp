#include <signal.h>
#include <unistd.h>

#include <algorithm>
#include <set>
#include <thread>

#include "base/context.h"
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
  // The lock is a link that leads nowhere: its target names the computer and the process.
  const std::string holder = fs::read_symlink(folder / "SingletonLock", error).string();
  if (error) return {};
  const auto cut = text::cutLast(holder, "-");
  char host[256] = "";
  if (!cut.found || ::gethostname(host, sizeof host - 1) != 0 || cut.before != host) return {};
  const auto id = text::integer(cut.after);
  if (!id || *id <= 0 || *id > std::numeric_limits<pid_t>::max()) return {};
  const fs::path process = fs::path("/proc") / std::to_string(*id);
  const std::string program = fs::read_symlink(process / "exe", error).string();
  // The mark of a program that was replaced on disk, as an update does.
  if (error || !browserName(executable)(text::withoutSuffix(program, " (deleted)"))) return {};
  const auto commandLine = files::read(process / "cmdline");
  if (!commandLine || !titleOnProfile(*commandLine, folder.string())) return {};
  return {pid_t(*id)};
}

void closeLeftover(const fs::path& folder, std::string_view executable) {
  if (folder.empty()) return;
  const fs::path whole = profileFolder(folder);
  const auto gone = [&](Duration limit) {
    const auto until = std::chrono::steady_clock::now() + limit;
    while (!findLeftovers(whole, executable).empty()) {
      if (std::chrono::steady_clock::now() >= until) return false;
      std::this_thread::sleep_for(50ms);
    }
    return true;
  };
  // One whose owner has just died is ending by itself, and writes the cookies that it would lose when killed: the user
  // would have to sign in again.
  if (gone(2s)) return;
  for (const pid_t id : findLeftovers(whole, executable)) {
    ::kill(id, SIGKILL);
    log::info("closed a browser left running on its profile (pid {})", id);
  }
  gone(5s);
}

}  // namespace quillon::browser
