#pragma once
// The sign-in between two runs of the program: in the desktop's keyring, or in a private file where no keyring works.
// Each service has an entry of its own, whichever way its address is written (api::SameService).
#include <map>
#include <memory>
#include <mutex>
#include <optional>
#include <string>

#include "auth/keyring.h"
#include "base/files.h"
#include "base/json.h"

namespace quillon::auth {

// A stored sign-in. The refresh token is the one long-lived secret; it is never shown or logged.
struct Saved {
  std::string RefreshToken, UserID, Email, Name, SessionID, DeviceName;
  static void fields(auto& self, auto&& field) {
    field("refreshToken", self.RefreshToken);
    field("userId", self.UserID);
    field("email", self.Email);
    field("name", self.Name);
    field("sessionId", self.SessionID);
    field("deviceName", self.DeviceName);
  }
  bool operator==(const Saved&) const = default;
};

inline constexpr std::string_view KindKeychain = "keychain";
inline constexpr std::string_view KindFile = "file";

class Store {
 public:
  virtual ~Store() = default;
  virtual Result<void> Delete(const std::string& base) = 0;  // an absent entry is no error
  virtual std::string Kind() const = 0;                      // where the sign-in was last found or put, or empty
  virtual Result<std::optional<Saved>> Load(const std::string& base) = 0;
  virtual Result<void> Save(const std::string& base, const Saved& saved) = 0;
};

// One file for all services, which exists only while it holds an entry. A damaged one reads as empty.
class FileStore final : public Store {
 public:
  explicit FileStore(files::fs::path path) : path_(std::move(path)) {}
  Result<void> Delete(const std::string& base) override;
  std::string Kind() const override { return std::string(KindFile); }
  Result<std::optional<Saved>> Load(const std::string& base) override;
  Result<void> Save(const std::string& base, const Saved& saved) override;
  files::fs::path Folder() const { return path_.parent_path(); }

 private:
  using Entries = std::map<std::string, Saved>;
  Result<Entries> read() const;
  Result<void> write(const Entries& entries) const;

  const files::fs::path path_;
  std::mutex mutex_;  // over reading and rewriting the file
};

// The keyring, and the file (which may be absent) where the keyring fails. An entry moves between the two by itself.
class KeyringStore final : public Store {
 public:
  KeyringStore(std::shared_ptr<Keychain> keychain, std::shared_ptr<FileStore> file)
      : keychain_(std::move(keychain)), file_(std::move(file)) {}
  Result<void> Delete(const std::string& base) override;
  std::string Kind() const override;
  Result<std::optional<Saved>> Load(const std::string& base) override;
  Result<void> Save(const std::string& base, const Saved& saved) override;

 private:
  void setKind(std::string_view kind);
  // The keyring is one for all data folders, and a service on this computer belongs to one of them.
  std::string entry(const std::string& base) const;
  Result<void> remove(const std::string& base);  // from the keyring

  const std::shared_ptr<Keychain> keychain_;
  const std::shared_ptr<FileStore> file_;
  mutable std::mutex mutex_;
  std::string kind_;
};

}  // namespace quillon::auth
