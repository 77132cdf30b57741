#pragma once
// Crash reports as files: one record each in the crash folder, the oldest go when there are too many.
#include <mutex>
#include <string>
#include <vector>

#include "base/files.h"
#include "crash/report.h"

namespace quillon::crash {

struct Record {
  std::string ID;  // ids sort by time
  bool Uploaded = false;
  crashreport::Report Report;
  static void fields(auto& self, auto&& field) {
    field("id", self.ID);
    field("uploaded", self.Uploaded);
    field("report", self.Report);
  }
  bool operator==(const Record&) const = default;
};

// 20250301T141502.123Z-000001-a1b2c3
std::string NewRecordID(const Time& occurred);

// Any thread. Keeps at most 50 records and 4 MiB.
class Store {
 public:
  explicit Store(files::fs::path dir) : dir_(std::move(dir)) {}
  const files::fs::path& Dir() const { return dir_; }

  Result<void> Save(const Record& record);
  Result<std::vector<Record>> List() const;  // newest first; files that can't be read are left out
  bool Has(std::string_view id) const;
  Result<void> MarkUploaded(std::string_view id);
  Result<void> DeleteAll();

 private:
  files::fs::path fileOf(std::string_view id) const;
  const files::fs::path dir_;
  mutable std::mutex mutex_;
};

}  // namespace quillon::crash
