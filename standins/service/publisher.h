#pragma once
// The part of the service that publishes site descriptions: it signs a catalog of them and a timestamp that names the
// newest catalog, and hands out the documents. Its keys are made when it starts for the first time.
#include <map>
#include <mutex>
#include <optional>
#include <string>
#include <vector>

#include "adapters/trust.h"
#include "server/server.h"
#include "server/signing.h"

namespace quillon::standins {

class Publisher {
 public:
  // A released description must come from a public host. This one exists nowhere: a proxy leads it here.
  static constexpr std::string_view Host = "recipes.quillon";

  // Keys and published versions are kept in `data`, when that isn't empty. The documents of `recipes` are the
  // descriptions that the program has known since it was built.
  Publisher(const files::fs::path& data, const files::fs::path& recipes, const Clock& clock = Clock::system());

  // The public keys, as a build of the program holds them.
  std::string ReleaseKeys() const;
  std::string TimestampKeys() const;

  struct News {
    std::string Document;
    std::string Channel = "stable";
    std::string Notes;
    static void fields(auto& self, auto&& field) {
      field("document", self.Document);
      field("channel", self.Channel);
      field("notes", self.Notes);
    }
  };
  // The same description as another version.
  static std::string AsVersion(std::string document, std::string_view version);
  // Lists a new version in a new catalog; or tells why the program would refuse it.
  Result<adapters::Release> Publish(const News& news);
  // Makes another catalog, of whatever the change leaves. For tests.
  void Change(const std::function<void(adapters::Catalog&)>& change);

  // Of /adapters/…; a description that belongs to a build is for those who are signed in.
  static bool WantsSignIn(const Request& request);
  std::optional<Reply> Answer(const Request& request);

 private:
  void sign();  // needs mutex_, like all below
  void stamp();

  const files::fs::path data_;
  const Clock& clock_;
  std::mutex mutex_;
  SigningKey release_ = SigningKey::make(), timestamp_ = SigningKey::make();
  std::map<std::string, std::string> ofBuild_;    // by ID/VERSION
  std::map<std::string, std::string> published_;  // by digest
  adapters::Catalog catalog_;
  std::string catalogDocument_, timestampDocument_;
  adapters::Timestamp stamped_;
};

}  // namespace quillon::standins
