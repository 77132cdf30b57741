/*
 * Keeps a signed catalog of published documents, a shorter-lived signed timestamp that vouches for
 * it, and the documents of the build, and answers GET requests for them from memory. Publish() and
 * Change() alter the catalog and then call sign(), which writes the catalog's text, has stamp()
 * hash that text, and saves keys, catalog and documents together. Signatures are made in Answer()
 * over the same strings that it hands out, so these strings must change only through sign() and
 * stamp(). The mutex covers all of this state once the constructor has ended.
 */
#include "service/publisher.h"

#include "adapters/authority.h"
#include "base/digest.h"
#include "base/text.h"

namespace quillon::standins {
namespace {

// Only sign() renews the catalog's term: at a start, a Publish() or a Change(). The timestamp's
// shorter term is also renewed by Answer(), when the timestamp is fetched and more than a day old.
constexpr Duration catalogDays = 24h * 90, timestampDays = 24h * 7;

// The form of adapters.json. One list in fields() gives the names of its members both for reading
// and for writing, so a renamed member no longer matches the files that were written before.
struct StoredCatalog {
  std::string ReleaseKey, TimestampKey;  // their secret halves: this file is for nobody else
  adapters::Catalog Catalog;
  // By digest, as in published_. The catalog names each document by digest and size, so the text
  // is kept exactly as it was published.
  std::map<std::string, std::string> Published;
  static void fields(auto& self, auto&& field) {
    field("releaseKey", self.ReleaseKey);
    field("timestampKey", self.TimestampKey);
    field("catalog", self.Catalog);
    field("published", self.Published);
  }
};

// Gives base64 of a JSON object with a single member, the id, whose value is the public key,
// itself in base64. In the format, doubled braces stand for literal ones: id `a` and key text `b`
// give {"a":"b"} before the outer encoding.
std::string keyring(std::string_view id, const SigningKey& key) {
  return text::base64(fmt::format("{{{}:{}}}", json::quoted(id), json::quoted(text::base64(key.publicKey()))));
}

// Both texts must parse, because the results are dereferenced at once; it is meant for literals
// such as "1.0.0" and "2.0.0".
adapters::VersionRange since(std::string_view first, std::string_view end) {
  return {*adapters::ParseVersion(first), *adapters::ParseVersion(end)};
}

}  // namespace

// An empty `data` has to stay empty: joined with the file name it would become a relative path,
// and the service would write into its working directory. With an empty path nothing is loaded or
// saved, and the keys made by the member initialisers last as long as the object.
Publisher::Publisher(const files::fs::path& data, const files::fs::path& recipes, const Clock& clock)
    : data_(data.empty() ? data : data / "adapters.json"), clock_(clock) {
  // With an error code given, a folder that can't be opened yields an empty loop instead of an
  // exception. Files that can't be read or aren't recipes are passed over.
  std::error_code error;
  for (const auto& entry : files::fs::directory_iterator(recipes, error))
    if (const auto document = files::read(entry.path()))
      if (const auto recipe = adapters::LoadRecipe(*document))
        ofBuild_[(*recipe)->ID() + "/" + (*recipe)->Version()] = *document;
  if (!data_.empty())
    if (const auto text = files::read(data_))
      if (auto stored = json::read<StoredCatalog>(*text)) {
        const auto release = SigningKey::read(text::fromHex(stored->ReleaseKey).value_or("")),
                   timestamp = SigningKey::read(text::fromHex(stored->TimestampKey).value_or(""));
        // All or nothing: the stored catalog and documents are taken over only together with both
        // keys. If either key can't be read, the new keys stay, the catalog starts empty, and
        // sign() below replaces the file.
        if (release && timestamp) {
          release_ = *release;
          timestamp_ = *timestamp;
          catalog_ = std::move(stored->Catalog);
          published_ = std::move(stored->Published);
        }
      }
  // Done at every start, for a fresh term and number. At the first start this is also what saves
  // the new keys. No lock is needed yet, since no other thread can know the object.
  sign();
}

// Takes no lock: the keys are assigned in the constructor and nowhere else.
std::string Publisher::ReleaseKeys() const { return keyring("stand-in-release", release_); }
std::string Publisher::TimestampKeys() const { return keyring("stand-in-timestamp", timestamp_); }

// Numbers are taken from the clock, so that they grow also when the data were lost.
void Publisher::sign() {
  const Time now = clock_.now().utc();
  catalog_.Schema = 1;
  // Adding one covers two calls within the same millisecond, or a clock that was set back: after
  // 5000, a clock at 5000 or 4000 gives 5001, and one at 7000 gives 7000.
  catalog_.Sequence = std::max(catalog_.Sequence + 1, uint64_t(now.unixMillis()));
  catalog_.IssuedAt = now;
  catalog_.ExpiresAt = now + catalogDays;
  // Must come after all fields are set and before stamp(), which takes digest and size from this
  // very text.
  catalogDocument_ = json::write(catalog_);
  stamp();
  if (!data_.empty() && files::makeFolders(data_.parent_path()))
    (void)files::writeAtomic(data_, json::write(StoredCatalog{text::hex(release_.seed()), text::hex(timestamp_.seed()),
                                                              catalog_, published_}));
}

// Can run alone, without sign(): the catalog's text stays and only the statement about it gets a
// new date and number. stamped_ isn't saved, so after a restart its number starts from the clock
// again.
void Publisher::stamp() {
  const Time now = clock_.now().utc();
  stamped_ = {.Schema = 1,
              .Sequence = std::max(stamped_.Sequence + 1, uint64_t(now.unixMillis())),
              .IssuedAt = now,
              .ExpiresAt = now + timestampDays,
              .CatalogSequence = catalog_.Sequence,
              .CatalogSHA256 = sha256Hex(catalogDocument_),
              .CatalogSize = int64_t(catalogDocument_.size())};
  timestampDocument_ = json::write(stamped_);
}

// Replaces what stands between the quotes after the first `"version": "`, so it relies on that
// spelling with one space. With "2.0.0", `"version": "1.4.0"` becomes `"version": "2.0.0"`; the
// rest of the text, and any later version member, stays as it is.
std::string Publisher::AsVersion(std::string document, std::string_view version) {
  constexpr std::string_view before = R"("version": ")";
  const size_t at = document.find(before) + before.size();
  return document.replace(at, document.find('"', at) - at, version);
}

// Whatever can be judged from the document alone is checked before the lock is taken, so a refused
// one doesn't hold up Answer(). Each TRY returns the error to the caller with nothing changed.
Result<adapters::Release> Publisher::Publish(const News& news) {
  const auto bound = TRY(adapters::BindRecipe(TRY(adapters::LoadRecipe(news.Document)), adapters::Origin::Downloaded));
  const adapters::Recipe& recipe = *bound.Recipe;
  // The URL carries the digest under which the document goes into published_, and that is how
  // Answer() finds it again. The policy text loses its prefix "1:" because the number is given as
  // a field of its own: "1:abc" becomes {1, "abc"}.
  adapters::Release release{
      .ID = recipe.ID(),
      .Source = recipe.Source(),
      .Variants = recipe.Variants(),
      .Version = TRY(adapters::ParseVersion(recipe.Version())),
      .URL = fmt::format("https://{}/adapters/packages/{}.json", Host, recipe.Digest()),
      .SHA256 = recipe.Digest(),
      .Size = int64_t(news.Document.size()),
      .Channel = news.Channel,
      .Notes = news.Notes,
      .PackageSchema = 1,
      .RuntimeAPI = since("1.0.0", "2.0.0"),
      .Permissions = {1, std::string(text::withoutPrefix(adapters::RecipePolicy(bound.Authority), "1:"))},
      .Hosts = recipe.Document().Match.Hosts,
      .AutoReady = recipe.AutoReady()};
  if (const auto capability = recipe.NativeCapability(); !capability.empty())
    release.Capabilities = {{std::string(capability), *adapters::ParseVersion("1.0.0")}};
  TRY(release.Validate());

  const std::lock_guard lock(mutex_);
  // Versions of the build aren't entered in the catalog by this class, so checking the catalog's
  // shape below wouldn't notice such a clash.
  if (ofBuild_.contains(recipe.ID() + "/" + recipe.Version()))
    return fail("{} is out already: raise its version", release.Label());
  // Works on a copy, so that a release which spoils the catalog's shape leaves the current
  // catalog, its documents and its signatures untouched.
  adapters::Catalog next = catalog_;
  next.Releases.push_back(release);
  TRY(next.ValidateShape());
  catalog_ = std::move(next);
  published_[recipe.Digest()] = news.Document;
  // Last, because it also saves published_: a saved catalog then has the document that its newest
  // release names.
  sign();
  return release;
}

// The change runs while mutex_ is held, and that mutex can't be locked twice by one thread: the
// function must not call Publish(), Change() or Answer() of the same object. Its result is signed
// without validation; schema, number and dates are set anew by sign(), whatever it put there.
void Publisher::Change(const std::function<void(adapters::Catalog&)>& change) {
  const std::lock_guard lock(mutex_);
  change(catalog_);
  sign();
}

// True for paths such as /adapters/ID/1.2.0/recipe.json. Answer() doesn't ask about sign-in
// itself, so its caller has to ask here first.
bool Publisher::WantsSignIn(const Request& request) {
  return request.Path.starts_with("/adapters/") && request.Path.ends_with("/recipe.json");
}

// Gives nothing for a path outside /adapters/, for a method other than GET and for an unknown
// document, so the caller can tell these from a reply. A path that comes back unchanged from
// withoutPrefix() didn't have the prefix.
std::optional<Reply> Publisher::Answer(const Request& request) {
  const std::string_view path = text::withoutPrefix(request.Path, "/adapters/");
  if (path == request.Path || request.Method != "GET") return {};
  const std::lock_guard lock(mutex_);
  // Renewed only when the document itself is fetched. If a request for the signature did it too,
  // that signature could cover a newer text than the one fetched just before.
  if (path == "timestamp.json" && stamped_.IssuedAt + 24h < clock_.now()) stamp();  // said again every day
  if (path == "catalog.json") return Reply{.Body = catalogDocument_};
  if (path == "catalog.json.sig") return Reply{.Body = release_.signatureFile(catalogDocument_)};
  if (path == "timestamp.json") return Reply{.Body = timestampDocument_};
  if (path == "timestamp.json.sig") return Reply{.Body = timestamp_.signatureFile(timestampDocument_)};
  // Both kinds of document share the lookup below. "packages/abc.json" is cut by the 9 characters
  // of its folder and by its ending, and "abc" is sought in published_; "x/1.2.0/recipe.json"
  // becomes "x/1.2.0", a key of ofBuild_.
  const bool package = path.starts_with("packages/");
  const auto& documents = package ? published_ : ofBuild_;
  const auto found = documents.find(
      std::string(package ? text::withoutSuffix(path.substr(9), ".json") : text::withoutSuffix(path, "/recipe.json")));
  if (found == documents.end()) return {};
  return Reply{.Body = found->second};
}

}  // namespace quillon::standins
