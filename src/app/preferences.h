#pragma once
// The few choices that must be known before the database is open, or outlive it: "prefs.json" in the data folder.
#include <functional>
#include <mutex>
#include <optional>
#include <string>

#include "base/files.h"
#include "base/json.h"

namespace quillon::app {

struct Prefs {
  std::optional<bool> AutoUpdateCheck;  // absent: yes
  std::string CrashUpload;              // "always" or "never"; anything else: ask
  std::string InstallID;
  std::optional<bool> ProfileSync;  // absent: yes
  bool ProfileSyncDeleted = false;
  std::string Language;  // empty: the user hasn't chosen one
  static void fields(auto& self, auto&& field) {
    field("autoUpdateCheck", self.AutoUpdateCheck, json::omitEmpty);
    field("crashUpload", self.CrashUpload, json::omitEmpty);
    field("installId", self.InstallID, json::omitEmpty);
    field("profileSync", self.ProfileSync, json::omitEmpty);
    field("profileSyncDeleted", self.ProfileSyncDeleted, json::omitEmpty);
    field("language", self.Language, json::omitEmpty);
  }
  bool operator==(const Prefs&) const = default;
};

// Any thread. Nothing is kept in memory: a change by one is seen by the next who reads.
class Preferences {
 public:
  explicit Preferences(files::fs::path path) : path_(std::move(path)) {}  // empty: nothing can be saved
  static files::fs::path DefaultPath();                                   // empty when there is no data folder

  Prefs Load() const;  // what can't be read is absent
  Result<void> Update(const std::function<void(Prefs&)>& change);
  // The random id of this installation, made when it is first needed.
  std::string InstallID();

 private:
  Prefs read() const;
  const files::fs::path path_;
  mutable std::mutex mutex_;
};

}  // namespace quillon::app
