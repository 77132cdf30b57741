#pragma once
// The copy of the profile that the service keeps for an account, as it travels.
#include <string>

#include "base/json.h"

namespace quillon::tasks {

struct ProfileSnapshot {
  int64_t Version = 0;     // an upload names the version it was based on
  Time UpdatedAt;          // written or deleted
  std::string DeviceName;  // by which device
  int64_t Size = 0;
  json::Raw Snapshot;  // the document, kept byte for byte
  static void fields(auto& self, auto&& field) {
    field("version", self.Version);
    field("updatedAt", self.UpdatedAt);
    field("deviceName", self.DeviceName);
    field("size", self.Size);
    field("snapshot", self.Snapshot, json::omitEmpty);
  }
  bool operator==(const ProfileSnapshot&) const = default;
};

struct PutProfileRequest {
  json::Raw Snapshot;
  std::string DeviceName;
  bool ReplaceDeleted = false;  // write over a copy that was deleted
  static void fields(auto& self, auto&& field) {
    field("snapshot", self.Snapshot);
    field("deviceName", self.DeviceName, json::omitEmpty);
    field("replaceDeleted", self.ReplaceDeleted, json::omitEmpty);
  }
};

// Why the service refuses to read or write the copy, with the copy as it now stands.
struct ProfileConflict {
  std::string Error, Code;
  ProfileSnapshot Current;
  static void fields(auto& self, auto&& field) {
    field("error", self.Error);
    field("code", self.Code);
    field("current", self.Current);
  }
};

}  // namespace quillon::tasks
