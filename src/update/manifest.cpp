/*
 * Loads the update manifest over https, verifies its Ed25519 signature over the bytes as they
 * came, and then parses and validates it. FetchManifest gets the document and its signature
 * through Get, which checks the first address and gives the client a check for redirects; Verify
 * does the rest. Validation covers the manifest's own fields and then its assets, so that Find
 * chooses among entries with plain names, https addresses and bounded sizes. IsNewer reads
 * versions with the same function as the validation.
 */
#include "update/manifest.h"

#include "adapters/versions.h"
#include "base/digest.h"
#include "base/text.h"
#include "base/url.h"
#include "net/download.h"

namespace quillon::update {
namespace {

constexpr size_t manifestLimit = 1 << 20, signatureLimit = 4096;
// 536,870,912 bytes. The shift is computed as an int, which this still fits.
constexpr int64_t largestAsset = 512 << 20;
constexpr int readableSchema = 1;

// Keeps query and fragment out of error messages. With neither in it, find_first_of gives npos and
// the whole address is taken.
std::string shown(std::string_view address) { return std::string(address.substr(0, address.find_first_of("?#"))); }

// Accepts space around the version and one leading "v": " v1.2.0" is parsed as "1.2.0". The error
// quotes the text as it was given.
Result<adapters::Version> versionOf(std::string_view text) {
  std::string_view plain = text::trim(text);
  if (plain.starts_with("v")) plain.remove_prefix(1);
  auto version = adapters::ParseVersion(plain);
  if (!version) return fail("version {} is not x.y.z", text::quoted(text));
  return version;
}

// "no-cache" makes caches ask the server again; otherwise a new manifest could arrive with an
// older signature and fail to verify. The status is looked at first, so that a 404 is reported as
// such, and a body cut off at the limit is an error, never a shorter document.
Result<std::string> fetch(const Context& context, net::Client& client, const std::string& address, size_t most) {
  const auto answer = TRY(Get(context, client,
                              {.Url = address,
                               .Headers = {{"Cache-Control", "no-cache"}},
                               .BodyLimit = most,
                               .Timeout = std::chrono::minutes(30)}));
  if (answer.Status != 200) return fail(Error::of(HTTPStatusError{shown(address), answer.Status}));
  if (answer.Truncated) return fail("{} is larger than {} bytes", shown(address), most);
  if (answer.BodyError) return fail(*answer.BodyError);
  return answer.Body;
}

}  // namespace

Result<void> CheckHTTPS(std::string_view address) {
  const auto url = Url::parse(address);
  if (!url) return fail("not a URL: {}", url.error());
  if (url->Scheme != "https" || url->Host.empty())
    return fail("only https URLs are allowed, not {}", text::quoted(url->Scheme + "://" + url->Host));
  if (url->HasUser) return fail("the URL must not contain a login");
  return {};
}

// The first address is checked before anything is sent. For a redirect the scheme alone decides.
Result<net::Response> Get(const Context& context, net::Client& client, net::Request request) {
  TRY(CheckHTTPS(request.Url));
  return net::Download(context, client, std::move(request), [](const Url& next) -> Result<void> {
    if (next.Scheme == "https") return {};
    return fail("refusing a redirect to {}://{}: only https is allowed", next.Scheme, next.Host);
  });
}

Result<void> Asset::Validate() const {
  if (OS.empty() || Arch.empty() || Kind.empty() || Name.empty()) return fail("os, arch, kind and name are required");
  if (Name.find_first_of("/\\") != Name.npos || Name == "." || Name == "..")
    return fail("name must be a plain file name");
  TRY(CheckHTTPS(URL));
  // The digest is compared as text after a download, so only one spelling is let in. The length
  // matters too: the first 16 digits become part of a file name.
  if (SHA256.size() != 64 || SHA256.find_first_not_of("0123456789abcdef") != SHA256.npos)
    return fail("sha256 must be 64 lowercase hex characters");
  if (Size < 1 || Size > largestAsset) return fail("size must be 1 to {} bytes", largestAsset);
  return {};
}

Result<void> Manifest::Validate() const {
  if (Schema != readableSchema)
    return fail("update manifest schema {} is not supported (this app reads {})", Schema, readableSchema);
  if (const auto version = versionOf(Version); !version) return fail("update manifest: {}", version.error());
  if (!ReleaseURL.empty())
    if (const auto good = CheckHTTPS(ReleaseURL); !good) return fail("update manifest release_url: {}", good.error());
  // One bad asset refuses the whole manifest, even if it is meant for another system.
  for (const Asset& asset : Assets)
    if (const auto good = asset.Validate(); !good)
      return fail("update manifest asset {}: {}", text::quoted(asset.Name), good.error());
  return {};
}

// The processor is the outer loop, so an exact match wins wherever it stands: with a "universal"
// asset listed before an "amd64" one, "amd64" still gets the second. The pointer leads into Assets
// and is good only as long as that list is unchanged.
const Asset* Manifest::Find(std::string_view os, std::string_view arch, std::string_view kind) const {
  for (const std::string_view processor : {arch, std::string_view("universal")})
    for (const Asset& asset : Assets)
      if (asset.OS == os && asset.Arch == processor && asset.Kind == kind) return &asset;
  return nullptr;
}

Result<Manifest> FetchManifest(const Context& context, net::Client& client, const std::string& address,
                               std::string_view publicKey) {
  // Before the requests: without a key nothing is sent.
  if (publicKey.empty()) return fail("this build has no update key");
  const std::string manifest = TRY(fetch(context, client, address, manifestLimit));
  const std::string signature = TRY(fetch(context, client, address + ".sig", signatureLimit));
  return Verify(publicKey, manifest, signature);
}

// Takes the key as 32 raw bytes, as ParsePublicKey returns it, and the signature as base64. The
// manifest has to be passed exactly as received, since even an added space changes what was
// signed.
Result<Manifest> Verify(std::string_view publicKey, std::string_view manifest, std::string_view signature) {
  if (publicKey.size() != 32) return fail("this build has no update key");
  const auto bytes = text::fromBase64(text::trim(signature));
  if (!bytes || bytes->size() != 64 || !ed25519Verifies(publicKey, manifest, *bytes))
    return fail("the update manifest's signature does not verify");
  auto read = json::read<Manifest>(manifest);
  if (!read) return fail("read the update manifest: {}", read.error());
  TRY(read->Validate());
  return read;
}

Result<std::string> ParsePublicKey(std::string_view text) {
  auto key = text::fromBase64(text::trim(text));
  if (!key || key->size() != 32) return fail("the update public key must be 32 bytes, base64");
  return *key;
}

// Equal versions aren't newer. A text that isn't a version, such as "dev", is an error on either
// side, not false.
Result<bool> IsNewer(std::string_view version, std::string_view than) {
  const auto a = TRY(versionOf(version)), b = TRY(versionOf(than));
  return a.Compare(b) > 0;
}

}  // namespace quillon::update
