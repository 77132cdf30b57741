/*
 * Lets SQL call the program's own rules, so that queries and C++ code decide alike. Each wrapper
 * turns SQLite's values into plain ones, calls the shared function and hands back its result.
 */
#include <sqlite3.h>

#include "store/functions_internal.h"
#include "store/set_aside_internal.h"

namespace quillon::store {
namespace {

// NULL and numbers become empty text. The view points into SQLite's memory and holds only during
// the call.
std::string_view textOf(sqlite3_value* value) {
  const int type = sqlite3_value_type(value);
  if (type != SQLITE_TEXT && type != SQLITE_BLOB) return {};
  auto bytes = static_cast<const char*>(sqlite3_value_blob(value));
  return bytes ? std::string_view(bytes, size_t(sqlite3_value_bytes(value))) : std::string_view();
}

// set_aside_kind(status, filtered_reason, skip_reason)
void setAsideKind(sqlite3_context* context, int, sqlite3_value** values) {
  // SQLITE_STATIC means that SQLite doesn't copy the text, so the kind must outlast the call and
  // can't be a piece of the arguments.
  std::string_view kind = asideKind(textOf(values[0]), textOf(values[1]), textOf(values[2]));
  sqlite3_result_text(context, kind.data(), int(kind.size()), SQLITE_STATIC);
}

// stands_in(places, place): see LookedAt::Answer.
void standsInPlaces(sqlite3_context* context, int, sqlite3_value** values) {
  // Place 10 is bit 2 of byte 1; a place beyond the last byte isn't among them.
  sqlite3_result_int(context, standsIn(textOf(values[0]), sqlite3_value_int64(values[1])));
}

}  // namespace

void addFunctions(sqlite3* database) {
  // Declared deterministic, both must answer from their arguments alone.
  sqlite3_create_function_v2(database, "set_aside_kind", 3, SQLITE_UTF8 | SQLITE_DETERMINISTIC | SQLITE_INNOCUOUS,
                             nullptr, setAsideKind, nullptr, nullptr, nullptr);
  sqlite3_create_function_v2(database, "stands_in", 2, SQLITE_UTF8 | SQLITE_DETERMINISTIC | SQLITE_INNOCUOUS, nullptr,
                             standsInPlaces, nullptr, nullptr, nullptr);
}

}  // namespace quillon::store
