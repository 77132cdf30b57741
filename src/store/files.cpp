/*
 * Translates between paths and stored places, copies the database before its form changes, and
 * clears away files that no row names. The clearing has two chances: forgetFiles leaves a mark in
 * the state together with the change of data, removeForgotten deletes the files after it, and
 * removeRemaining deletes again if it finds the mark, then takes it away.
 */
#include "base/files.h"

#include <set>

#include "base/log.h"
#include "store/files_internal.h"
#include "store/schema_internal.h"
#include "store/state_rows_internal.h"

namespace quillon::store {
namespace {

namespace fs = std::filesystem;

constexpr std::string_view forgottenKey = "files.forgotten";

// The files that rows still name, by their places.
Result<std::set<std::string, std::less<>>> named(Session& session) {
  // A new column that names files must join this query, or removeForgotten deletes its files.
  std::set<std::string, std::less<>> places;
  Rows rows = TRY(
      session.query("SELECT pdf_path FROM tailored UNION SELECT docx_path FROM tailored UNION SELECT cl_pdf_path FROM "
                    "tailored UNION SELECT screenshot_path FROM apply_runs UNION SELECT path FROM files"));
  while (TRY(rows.next())) places.insert(rows.string(0));
  return places;
}

}  // namespace

// In the folder "/d/data", "/d/data/files/a.pdf" becomes "files/a.pdf". The slash added to the
// folder keeps "/d/data2/a.pdf" from matching; a path outside is stored whole.
std::string placeOf(const fs::path& folder, const fs::path& path) {
  const std::string& text = path.native();
  const std::string inside = (folder / "").native();
  return text.starts_with(inside) ? text.substr(inside.size()) : text;
}

// Links and ".." are resolved before comparing, so "files/../x" gives an empty path, as does a
// whole path elsewhere, which replaces the folder when joined to it. A path that can't be resolved
// is empty too. What is returned is the path as joined, not the resolved one.
std::string pathOf(const fs::path& folder, std::string_view place) {
  if (place.empty()) return {};
  const fs::path path = folder / place;
  std::error_code unknown;
  const fs::path own = fs::weakly_canonical(folder, unknown) / "files" / "";
  const fs::path file = unknown ? fs::path() : fs::weakly_canonical(path, unknown);
  return !unknown && file.native().starts_with(own.native()) ? path.string() : std::string();
}

// Version 0 is a database without a form yet, and one at or above schemaVersion won't be updated:
// neither needs a copy.
Result<void> keepCopy(Connection& connection, const fs::path& folder) {
  const int64_t version = TRY(Session(connection).number("PRAGMA user_version"));
  if (version == 0 || version >= schemaVersion()) return {};
  // The copy gets its final name only when it is complete, so an earlier copy stays until then.
  const fs::path unfinished = folder / fmt::format("{}.part", copyName);
  // VACUUM INTO accepts an existing file only if it is empty.
  TRY(files::writeAtomic(unfinished, "", 0600));  // what is written into it keeps its rights
  if (const auto copied = Session(connection).run("VACUUM INTO ?", unfinished.native()); !copied) {
    (void)files::remove(unfinished);
    return fail(copied.error());
  }
  return files::rename(unfinished, folder / copyName);
}

Result<void> forgetFiles(Session& session) {
  TRY(session.run("DELETE FROM files"));
  return setState(session, forgottenKey, "true");
}

void removeForgotten(Connection& connection, const fs::path& folder) {
  // What is written from now on may belong to the next person, and its row may come later.
  const auto now = fs::file_time_type::clock::now();
  // The Session ends with this block, so the connection isn't held while files are deleted.
  const auto places = [&] {
    Session session(connection);
    return named(session);
  }();
  // Without the list every file would look unnamed, so nothing is deleted.
  if (!places) return log::error("remove old documents: {}", places.error());
  const auto note = [](const Result<void>& removed) {
    if (!removed) log::error("remove old documents: {}", removed.error());
  };
  note(files::remove(folder / copyName));
  std::error_code error;
  for (fs::recursive_directory_iterator entry(folder / "files", error), end; !error && entry != end;
       entry.increment(error)) {
    std::error_code unknown;
    if (entry->is_regular_file(unknown) && !places->contains(placeOf(folder, entry->path())) &&
        entry->last_write_time(unknown) <= now)
      note(files::remove(entry->path()));
  }
}

// The mark goes after the files: a kill in between leaves it, and the next call starts again.
Result<void> removeRemaining(Connection& connection, const fs::path& folder) {
  const bool forgotten = TRY([&]() -> Result<bool> {
    Session session(connection);
    return !TRY(getState(session, forgottenKey)).empty();
  }());
  if (!forgotten) return {};
  removeForgotten(connection, folder);
  Session session(connection);
  return deleteState(session, forgottenKey);
}

}  // namespace quillon::store
