/*
 * Holds one release, the newest, and answers GET requests for its manifest, the manifest's
 * signature and its file. The constructor brings key, file path and manifest back from a JSON
 * file, if it can; publishing checks a new manifest, swaps it in and writes all three out again.
 * Publishing and answering take the same mutex, and the private helpers count on it being held
 * already.
 */
#include "service/releases.h"

#include "base/digest.h"
#include "base/text.h"

namespace quillon::standins {
namespace {

constexpr std::string_view manifestPath = "/downloads/latest.json";

struct Stored {
  std::string Key;  // the secret half: this file is for nobody else
  std::string File;
  update::Manifest Newest;
  static void fields(auto& self, auto&& field) {
    field("key", self.Key);
    field("file", self.File);
    field("newest", self.Newest);
  }
};

}  // namespace

Releases::Releases(const files::fs::path& data, const std::string& version)
    : data_(data.empty() ? data : data / "releases.json"),
      newest_{.Schema = 1, .Version = version, .PublishedAt = Time::now().utc()} {
  // A failure is handed down from step to step, so an empty path, an unreadable file, bad JSON and
  // a bad key all end at the return below, where the fresh key and `version` still stand.
  const auto text = data_.empty() ? fail("kept nowhere") : files::read(data_);
  auto stored = text ? json::read<Stored>(*text) : fail(text.error());
  const auto key = stored ? SigningKey::read(text::fromHex(stored->Key).value_or("")) : fail(stored.error());
  if (!key) return;
  key_ = *key;
  file_ = std::move(stored->File);
  newest_ = std::move(stored->Newest);
}

std::string Releases::Key() const { return text::base64(key_.publicKey()); }

Result<void> Releases::Publish(const News& news) {
  const std::string content = TRY(files::read(news.File));
  const std::lock_guard lock(mutex_);
  update::Manifest next{.Schema = 1, .Version = news.Version, .Notes = news.Notes, .PublishedAt = Time::now().utc()};
  next.Assets.push_back({.OS = "linux",
                         .Arch = "amd64",
                         .Kind = "appimage",
                         .Name = files::fs::path(news.File).filename().string(),
                         .URL = "https://localhost/",
                         .SHA256 = sha256Hex(content),
                         .Size = int64_t(content.size())});
  // Checked while `next` is still a local value: a refused release leaves the one before it in
  // service.
  TRY(next.Validate());
  newest_ = std::move(next);
  file_ = news.File;
  if (data_.empty()) return {};
  TRY(files::makeFolders(data_.parent_path()));
  return files::writeAtomic(data_, json::write(Stored{text::hex(key_.seed()), file_, newest_}));
}

update::Manifest Releases::manifest(const std::string& address) const {
  update::Manifest shown = newest_;
  shown.ReleaseURL = address + "/";
  for (update::Asset& asset : shown.Assets)
    asset.URL = fmt::format("{}/downloads/{}", address, pathEscaped(asset.Name));
  return shown;
}

std::optional<Reply> Releases::Answer(const Request& request, const std::string& address) {
  const std::lock_guard lock(mutex_);
  if (newest_.Version.empty() || request.Method != "GET") return {};
  if (request.Path == manifestPath) return Reply::json(json::write(manifest(address)));
  // Signs the same text that the manifest's own path returns. The address is part of that text, so
  // a signature fits only a manifest asked for at the same address.
  if (request.Path == fmt::format("{}.sig", manifestPath))
    return Reply{.Body = key_.signatureFile(json::write(manifest(address)))};
  if (!newest_.Assets.empty() && request.Path == "/downloads/" + newest_.Assets[0].Name) return file(request);
  return {};
}

// From the middle on, for whoever has the beginning.
Reply Releases::file(const Request& request) const {
  auto content = files::read(file_);
  if (!content) return Reply::json("{}", 404);
  const std::vector<net::Header> type{{"Content-Type", "application/octet-stream"}};
  const auto range = text::cut(request.header("Range"), "bytes=");
  const auto from = range.found ? text::integer(text::withoutSuffix(range.after, "-")) : std::nullopt;
  if (!from || *from < 0) return {.Body = std::move(*content), .Headers = type};
  const size_t size = content->size();
  // Starting right at the end is too far as well. For an empty file this also keeps `size - 1`
  // from wrapping around.
  if (size_t(*from) >= size) return Reply::json("{}", 416);
  Reply rest{.Status = 206, .Body = content->substr(size_t(*from)), .Headers = type};
  // The last position is counted in: 1000 bytes from 600 on give "bytes 600-999/1000" and a body
  // of 400.
  rest.Headers.push_back({"Content-Range", fmt::format("bytes {}-{}/{}", *from, size - 1, size)});
  return rest;
}

}  // namespace quillon::standins
