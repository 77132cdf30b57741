/*
 * Reads, writes and deletes single app_state rows within the caller's session. Only writing
 * demands a known key; reading and deleting accept any name.
 */
#include "store/state_keys.h"
#include "store/state_rows_internal.h"

namespace quillon::store {

Result<std::string> getState(Session& session, std::string_view key) {
  Rows rows = TRY(session.query("SELECT value FROM app_state WHERE key = ?", key));
  // A missing row and a stored empty value look the same to the caller.
  return TRY(rows.next()) ? rows.string(0) : std::string();
}

Result<void> setState(Session& session, std::string_view key, std::string_view value) {
  // Checked before the statement, so a refused key leaves the table untouched.
  TRY(checkKey(key));
  TRY(session.run(
      "INSERT INTO app_state (key, value) VALUES (?, ?) ON CONFLICT (key) DO UPDATE SET value = excluded.value", key,
      value));
  return {};
}

Result<void> deleteState(Session& session, std::string_view key) {
  TRY(session.run("DELETE FROM app_state WHERE key = ?", key));
  return {};
}

Result<void> checkKey(std::string_view key) {
  return FindStateKey(key) ? Result<void>() : fail("app_state {}: no such key (store/state_keys.cpp)", key);
}

}  // namespace quillon::store
