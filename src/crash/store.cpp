/*
 * Keeps crash records as JSON files in one folder; that folder is the whole state, with no index
 * beside it. Saving writes the new record first and then deletes from the oldest file name on
 * until both limits hold, while listing walks the same sorted names backwards. Age is read from
 * the name alone, so ids have to sort by time. One mutex per Store spans each whole operation, so
 * marking a record, which reads and rewrites it, can't interleave with a save through the same
 * object.
 */
#include "crash/store.h"

#include "base/digest.h"
#include "base/text.h"

namespace quillon::crash {
namespace {

constexpr size_t mostRecords = 50;
constexpr uintmax_t mostBytes = 4 << 20;

struct File {
  files::fs::path path;
  uintmax_t size = 0;
};

// Oldest first.
Result<std::vector<File>> recordFiles(const files::fs::path& dir) {
  std::vector<File> found;
  std::error_code error;
  files::fs::directory_iterator entries(dir, error);
  for (; !error && entries != files::fs::directory_iterator(); entries.increment(error)) {
    const std::string name = entries->path().filename();
    std::error_code unreadable;
    if (!name.starts_with("crash-") || !name.ends_with(".json") || !entries->is_regular_file(unreadable)) continue;
    const uintmax_t size = entries->file_size(unreadable);
    if (!unreadable) found.push_back({entries->path(), size});
  }
  // A folder that doesn't exist yet counts as empty, so listing or deleting before the first save
  // succeeds.
  if (error && error != std::errc::no_such_file_or_directory)
    return fail(files::systemError("open", dir, error.value()));
  std::ranges::sort(found, {}, &File::path);
  return found;
}

}  // namespace

// The counter keeps two crashes of one millisecond apart and in order within this process; after
// 999999 it goes on at 000000. The random end tells processes apart whose counters agree.
std::string NewRecordID(const Time& occurred) {
  static std::atomic<uint64_t> made{0};
  const Time utc = occurred.utc();
  const auto at = utc.civil();
  return fmt::format("{:04}{:02}{:02}T{:02}{:02}{:02}.{:03}Z-{:06}-{}", at.year, at.month, at.day, at.hour, at.minute,
                     at.second, at.nanosecond / 1'000'000, ++made % 1'000'000, randomHex(3));
}

files::fs::path Store::fileOf(std::string_view id) const { return dir_ / fmt::format("crash-{}.json", id); }

Result<void> Store::Save(const Record& record) {
  std::lock_guard lock(mutex_);
  TRY(files::makeFolders(dir_));
  TRY(files::writeAtomic(fileOf(record.ID), json::writeIndented(record)));
  const auto found = TRY(recordFiles(dir_));
  size_t count = found.size();
  uintmax_t bytes = 0;
  for (const File& file : found) bytes += file.size;
  for (const File& oldest : found) {
    // The new record counts too: with 51 small ones the oldest goes, and at 50 the loop stops.
    if (count <= mostRecords && bytes <= mostBytes) break;
    (void)files::remove(oldest.path);
    bytes -= oldest.size;
    --count;
  }
  return {};
}

Result<std::vector<Record>> Store::List() const {
  std::lock_guard lock(mutex_);
  std::vector<Record> records;
  const auto found = TRY(recordFiles(dir_));
  for (auto file = found.rbegin(); file != found.rend(); ++file) {
    const auto text = files::read(file->path);
    if (!text) continue;
    if (auto record = json::read<Record>(*text); record && !record->ID.empty()) records.push_back(std::move(*record));
  }
  return records;
}

bool Store::Has(std::string_view id) const {
  std::lock_guard lock(mutex_);
  return files::exists(fileOf(id));
}

Result<void> Store::MarkUploaded(std::string_view id) {
  std::lock_guard lock(mutex_);
  // A missing or unreadable record ends here with its error, so marking can't create a file.
  auto record = TRY(json::read<Record>(TRY(files::read(fileOf(id)))));
  record.Uploaded = true;
  return files::writeAtomic(fileOf(id), json::writeIndented(record));
}

Result<void> Store::DeleteAll() {
  std::lock_guard lock(mutex_);
  for (const File& file : TRY(recordFiles(dir_))) TRY(files::remove(file.path));
  return {};
}

}  // namespace quillon::crash
