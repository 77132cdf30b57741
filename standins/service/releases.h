#pragma once
// The part of the service that publishes new versions of the program: a signed document that names the newest one, and
// the file that installs it. The key is made when it starts for the first time.
#include <mutex>
#include <optional>
#include <string>

#include "server/server.h"
#include "server/signing.h"
#include "update/manifest.h"

namespace quillon::standins {

class Releases {
 public:
  // `data`: where the key and the newest version are kept; empty: nowhere. `version`: the newest one until another is
  // published; it has no file.
  Releases(const files::fs::path& data, const std::string& version);

  std::string Key() const;  // the public one, as a build of the program holds it

  struct News {
    std::string Version, Notes;
    std::string File;  // an AppImage on this computer. It is read anew for every download
    static void fields(auto& self, auto&& field) {
      field("version", self.Version);
      field("notes", self.Notes);
      field("file", self.File);
    }
  };
  // Takes the place of the version before; or tells why the program would refuse it.
  Result<void> Publish(const News& news);

  // Of /downloads/…, for a program that reaches this service at the address.
  std::optional<Reply> Answer(const Request& request, const std::string& address);

 private:
  update::Manifest manifest(const std::string& address) const;
  Reply file(const Request& request) const;

  const files::fs::path data_;
  mutable std::mutex mutex_;
  SigningKey key_ = SigningKey::make();
  std::string file_;
  update::Manifest newest_;  // its asset's address is added when somebody asks
};

}  // namespace quillon::standins
