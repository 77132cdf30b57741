/*
 * Gives the running process a session file and turns the files that dead processes left behind
 * into crash reports. StartSession hands one descriptor to both the fatal handler and the log
 * ring; Close takes it back from them and deletes the file. CollectFatal looks for leftover files,
 * and collect reads the end of each, has fatalEndOf split it into message, stack and logs, and
 * saves the report. The mutex guards the session's descriptor and path.
 */
#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include "base/log.h"
#include "base/shared_file.h"
#include "base/text.h"
#include "crash/fatal_internal.h"
#include "crash/log_ring_internal.h"
#include "crash/reporter.h"
#include "crash/session_internal.h"
#include "crash/stack_internal.h"

namespace quillon::crash {
namespace {

constexpr size_t mostOfSession = 1 << 20, logsOfReport = 100;

// Reads at most the last 1 MiB, since a failure is written at the end: a file of 3 MiB is read
// from offset 2 MiB. A file that shrank meanwhile gives a shorter text, a read error none.
std::optional<std::string> lastBytes(int file, const struct stat& facts) {
  std::string text(std::min(size_t(facts.st_size), mostOfSession), 0);
  size_t used = 0;
  while (used < text.size()) {
    const ssize_t count =
        ::pread(file, text.data() + used, text.size() - used, off_t(size_t(facts.st_size) - text.size() + used));
    if (count < 0 && errno == EINTR) continue;
    if (count < 0) return {};
    if (count == 0) break;
    used += size_t(count);
  }
  text.resize(used);
  return text;
}

}  // namespace

// Log lines carry the sessionLine prefix, so one that quotes a fatal marker isn't taken for the
// failure. The first marker line is the message, and everything from it on is the stack.
std::optional<FatalEnd> fatalEndOf(std::string_view sessionLog) {
  const auto lines = text::split(text::trimRightOf(sessionLog, "\n"), "\n");
  const auto failure = std::ranges::find_if(lines, [](std::string_view line) {
    return !line.starts_with(sessionLine) &&
           std::ranges::any_of(fatalMarkers, [&](auto marker) { return line.starts_with(marker); });
  });
  if (failure == lines.end()) return {};
  FatalEnd end{std::string(text::trim(*failure)), text::join(std::span(failure, lines.end()), "\n"), {}};
  for (auto line = lines.begin(); line != failure; ++line)
    if (line->starts_with(sessionLine)) end.logs.emplace_back(line->substr(sessionLine.size()));
  // The newest lines stay: of 130, the first 30 go.
  if (end.logs.size() > logsOfReport) end.logs.erase(end.logs.begin(), end.logs.end() - ptrdiff_t(logsOfReport));
  return end;
}

Result<void> Reporter::StartSession(const files::fs::path& folder) {
  Close();
  TRY(files::makeFolders(folder));
  const files::fs::path path = folder / fmt::format("session-{}-{}.log", ::getpid(), NewRecordID(now()));
  // O_APPEND lets the handler and the ring write through one descriptor without overwriting each
  // other; O_EXCL refuses a file that already exists. CollectFatal reads the process id back from
  // the name.
  Descriptor file(::open(path.c_str(), O_RDWR | O_APPEND | O_CREAT | O_EXCL | O_CLOEXEC, 0600));
  if (!file) return fail(files::systemError("open", path, errno));
  // Taken now, because file is moved from below.
  const int number = file.get();
  directFatalTo(number);
  {
    std::lock_guard lock(mutex_);
    session_ = std::move(file);
    sessionPath_ = path;
  }
  if (options_.Ring) options_.Ring->setTee(number);
  return {};
}

void Reporter::Close() {
  Descriptor file;
  files::fs::path path;
  {
    std::lock_guard lock(mutex_);
    if (!session_) return;
    file = std::move(session_);
    path = std::exchange(sessionPath_, {});
  }
  // Both writers let go before the descriptor is closed; its number could soon belong to another
  // file.
  directFatalTo(-1);
  if (options_.Ring) options_.Ring->setTee(-1);
  file.close();
  (void)files::remove(path);
}

int Reporter::CollectFatal(const files::fs::path& folder) {
  files::fs::path own;
  {
    std::lock_guard lock(mutex_);
    own = sessionPath_;
  }
  int made = 0;
  // Names are gathered first, because collect() deletes files from the folder being listed.
  std::vector<files::fs::path> found;
  std::error_code error;
  for (files::fs::directory_iterator entries(folder, error); !error && entries != files::fs::directory_iterator();
       entries.increment(error)) {
    const std::string name = entries->path().filename();
    std::error_code unreadable;
    if (name.starts_with("session-") && name.ends_with(".log") && entries->path() != own &&
        entries->is_regular_file(unreadable))
      found.push_back(entries->path());
  }
  std::ranges::sort(found);
  for (const auto& path : found) {
    // A process with that id that still runs is another instance. One with our own id is long gone.
    const auto id = text::integer(text::cut(text::withoutPrefix(path.filename().native(), "session-"), "-").before);
    // The bound keeps a large number from turning into another process's id in the cast. A name
    // without a number is collected.
    if (id && *id != ::getpid() && *id <= INT32_MAX && processExists(pid_t(*id))) continue;
    made += collect(path);
  }
  return made;
}

bool Reporter::collect(const files::fs::path& path) {
  const auto file = files::tryHold(path, O_RDONLY);  // of two processes that start at once, one reports
  struct stat facts {};
  if (!file || ::fstat(file->get(), &facts) != 0) return false;
  const auto text = lastBytes(file->get(), facts);
  if (!text) return false;
  const auto end = fatalEndOf(*text);
  if (end) {
    const std::string stack = named(end->stack);
    // The last write to the file stands for the time of death.
    const Time died = Time::fromUnix(facts.st_mtim.tv_sec, facts.st_mtim.tv_nsec);
    if (!save(build({crashreport::KindFatal, "process", end->message, stack, end->logs, died})))
      return false;  // the next start tries again
  }
  (void)files::remove(path);
  // A leftover that tells of no failure is deleted too, but not counted.
  return end.has_value();
}

}  // namespace quillon::crash
