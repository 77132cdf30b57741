/*
 * Reads and writes the candidate's layers and achievements as JSON rows, within a session that the
 * caller has opened, so several of these calls can belong to one change. Saving is an insert that
 * turns into an update when the key is known. Loading stops at the first unreadable row, and the
 * error names the source or the achievement.
 */
#include "store/profile_rows_internal.h"

namespace quillon::store {

Result<void> saveLayer(Session& session, std::string_view source, const profile::Profile& profile, const Time& now) {
  TRY(
      session.run("INSERT INTO profile_sources (source, json, updated_at) VALUES (?, ?, ?) "
                  "ON CONFLICT (source) DO UPDATE SET json = excluded.json, updated_at = excluded.updated_at",
                  source, json::write(profile), now));
  return {};
}

Result<profile::Layers> loadLayers(Session& session) {
  profile::Layers layers;
  Rows rows = TRY(session.query("SELECT source, json FROM profile_sources"));
  // The layer is created in the map first and the JSON is then read over it, so what the text
  // lacks keeps its default.
  while (TRY(rows.next()))
    if (auto read = json::readOver(layers[rows.string(0)], rows.text(1)); !read)
      return fail("source {}: {}", rows.text(0), read.error());
  return layers;
}

Result<profile::Achievement> readEntry(std::string_view id, std::string_view json) {
  auto entry = TRY(json::read<profile::Achievement>(json));
  // The column decides the ID, whatever the JSON says, and it is set before the entry is
  // normalized.
  entry.ID = id;
  profile::NormalizeAchievement(entry);
  return entry;
}

Result<std::vector<profile::Achievement>> loadAchievements(Session& session) {
  return session.list<profile::Achievement>(
      [](const Rows& row) -> Result<profile::Achievement> {
        auto entry = readEntry(row.text(0), row.text(1));
        if (!entry) return fail("achievement {}: {}", row.text(0), entry.error());
        return entry;
      },
      "SELECT id, json FROM achievements ORDER BY updated_at DESC, id");
}

// On a conflict created_at isn't among the updated columns, so createdAt counts only for a new ID.
Result<void> saveAchievement(Session& session, const profile::Achievement& entry, const Time& createdAt,
                             const Time& updatedAt) {
  TRY(session.run(
      "INSERT INTO achievements (id, json, source, created_at, updated_at) VALUES (?, ?, ?, ?, ?) "
      "ON CONFLICT (id) DO UPDATE SET json = excluded.json, source = excluded.source, updated_at = excluded.updated_at",
      entry.ID, json::write(entry), entry.Source, createdAt.utc().rfc3339(), updatedAt));
  return {};
}

}  // namespace quillon::store
