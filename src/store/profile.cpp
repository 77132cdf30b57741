// The layers of the candidate's profile, and copies of the documents that they were read from.
#include "base/digest.h"
#include "base/files.h"
#include "store/connection_internal.h"
#include "store/files_internal.h"
#include "store/profile_rows_internal.h"
#include "store/state_rows_internal.h"
#include "store/store.h"

namespace quillon::store {
namespace {

// The columns are read by position, so each query that feeds this must select id, kind, path,
// sha256 and created_at in that order. The stored place becomes a full path under the given
// folder.
File readFile(const std::filesystem::path& folder, const Rows& row) {
  return {row.integer(0), row.string(1), pathOf(folder, row.text(2)), row.string(3), row.time(4)};
}

// The part of the name from its last dot on, in small letters.
std::string extension(const std::string& path) {
  // A dot before the last slash belongs to a folder, so "a.b/cv" gives "", while "CV.Final.PDF"
  // gives ".pdf".
  const size_t dot = path.rfind('.'), slash = path.rfind('/');
  return dot == path.npos || (slash != path.npos && dot < slash) ? "" : text::lower(path.substr(dot));
}

}  // namespace

Result<void> Store::SaveSource(std::string_view source, const profile::Profile& profile) {
  Session session(*connection_);
  return saveLayer(session, source, profile, Time::now());
}

// Layers and state go through one change() and share one time. A source that maps to nullopt is
// deleted; a source that the map doesn't name is left alone.
Result<void> Store::SaveLayers(const std::map<profile::Source, std::optional<profile::Profile>>& layers,
                               const std::map<std::string, std::string>& state) {
  return connection_->change([&](Session& session) -> Result<void> {
    const Time now = Time::now();
    for (const auto& [source, profile] : layers) {
      if (profile)
        TRY(saveLayer(session, source, *profile, now));
      else
        TRY(session.run("DELETE FROM profile_sources WHERE source = ?", source));
    }
    // An empty value means that the key is to go, so an empty text can't be stored this way.
    for (const auto& [key, value] : state)
      TRY(value.empty() ? deleteState(session, key) : setState(session, key, value));
    return {};
  });
}

Result<std::optional<Store::Layer>> Store::SourceRead(std::string_view source) {
  Session session(*reading_);
  Rows rows = TRY(session.query("SELECT json, updated_at FROM profile_sources WHERE source = ?", source));
  // A source without a row is no error; only a failed query or unreadable JSON is.
  if (!TRY(rows.next())) return std::nullopt;
  Layer layer;
  if (auto read = json::readOver(layer.Profile, rows.text(0)); !read)
    return fail("source {}: {}", source, read.error());
  layer.UpdatedAt = rows.time(1);
  return layer;
}

Result<profile::Layers> Store::Sources() {
  Session session(*reading_);
  return loadLayers(session);
}

Result<File> Store::ImportFile(std::string_view kind, const std::filesystem::path& path) {
  // Documents are small, so one is read whole; the database isn't held meanwhile.
  const std::string content = TRY(files::read(path)), digest = sha256Hex(content);
  const std::filesystem::path folder = folder_ / "files";
  TRY(files::makeFolders(folder, 0700));

  // The lambda ends this session before the copy is written, and a new one is opened for the
  // insert.
  const auto known = TRY(([&]() -> Result<std::optional<File>> {
    Session session(*connection_);
    Rows rows = TRY(session.query("SELECT id, kind, path, sha256, created_at FROM files WHERE kind = ? AND sha256 = ?",
                                  kind, digest));
    return TRY(rows.next()) ? std::optional(readFile(folder_, rows)) : std::nullopt;
  }()));
  // A row whose copy has gone from the disk doesn't count: the document is copied again and gets a
  // new row with a new ID, and the old row stays.
  if (known && files::exists(known->Path)) return *known;

  // Named by its content, the copy of the same bytes with the same extension always lands in the
  // same place, whatever the original was called.
  const std::string copy = (folder / (digest + extension(path.string()))).string();
  TRY(files::writeAtomic(copy, content, 0600));
  // The returned record and the row are made from this one time.
  const Time now = Time::now().utc();
  Session session(*connection_);
  TRY(session.run("INSERT INTO files (kind, path, sha256, created_at) VALUES (?, ?, ?, ?)", kind,
                  placeOf(folder_, copy), digest, now.rfc3339()));
  return File{session.lastID(), std::string(kind), copy, digest, now};
}

Result<std::vector<File>> Store::Files(std::string_view kind) {
  Session session(*reading_);
  return session.list<File>([&](const Rows& row) { return readFile(folder_, row); },
                            "SELECT id, kind, path, sha256, created_at FROM files WHERE kind = ? ORDER BY id DESC",
                            kind);
}

}  // namespace quillon::store
