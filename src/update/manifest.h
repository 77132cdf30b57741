#pragma once
// What the service publishes of the newest release: one signed document. Nothing in it is looked at before its
// signature was found to be right.
#include "base/context.h"
#include "base/json.h"
#include "net/http.h"

namespace quillon::update {

// A file that installs the release on one kind of installation.
struct Asset {
  std::string OS, Arch;   // "linux"; "amd64", or "universal"
  std::string Kind;       // "appimage", …
  std::string Name, URL;  // a plain file name, and where it is
  std::string SHA256;     // 64 lower-case digits
  int64_t Size = 0;
  static void fields(auto& self, auto&& field) {
    field("os", self.OS);
    field("arch", self.Arch);
    field("kind", self.Kind);
    field("name", self.Name);
    field("url", self.URL);
    field("sha256", self.SHA256);
    field("size", self.Size);
  }
  Result<void> Validate() const;
};

struct Manifest {
  int64_t Schema = 0;
  std::string Version, Notes;
  Time PublishedAt;
  std::string ReleaseURL;  // the page for people; may be empty
  List<Asset> Assets;
  static void fields(auto& self, auto&& field) {
    field("schema", self.Schema);
    field("version", self.Version);
    field("notes", self.Notes);
    field("published_at", self.PublishedAt);
    field("release_url", self.ReleaseURL);
    field("assets", self.Assets);
  }
  Result<void> Validate() const;
  // The file for an installation, one of its own processor first; or null.
  const Asset* Find(std::string_view os, std::string_view arch, std::string_view kind) const;
};

struct HTTPStatusError {
  std::string URL;  // without query and fragment
  int Code = 0;
  std::string text() const { return fmt::format("GET {}: HTTP {}", URL, Code); }
};

// Only https, with a host and without a login.
Result<void> CheckHTTPS(std::string_view address);
// A GET that follows at most four redirects, all of them to https.
Result<net::Response> Get(const Context& context, net::Client& client, net::Request request);

// The manifest of an address, with the signature that stands beside it (".sig").
Result<Manifest> FetchManifest(const Context& context, net::Client& client, const std::string& address,
                               std::string_view publicKey);
Result<Manifest> Verify(std::string_view publicKey, std::string_view manifest, std::string_view signature);

Result<std::string> ParsePublicKey(std::string_view text);  // base64 of 32 bytes
Result<bool> IsNewer(std::string_view version, std::string_view than);

}  // namespace quillon::update
