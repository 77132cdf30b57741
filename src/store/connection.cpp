#include <sqlite3.h>
#include <sys/stat.h>

#include <algorithm>

#include "base/json.h"
#include "i18n/i18n.h"
#include "store/connection_internal.h"
#include "store/functions_internal.h"

namespace quillon::store {

namespace {

// Lists with many values are asked for in one form each, so the table stays small; this is for whoever forgets.
constexpr size_t mostStatements = 500;

Error failure(sqlite3* database) {
  const int code = sqlite3_errcode(database) & 0xff;
  if (code == SQLITE_NOTADB) return Error(sqlite3_errmsg(database), {ErrDamagedData});
  if (code == SQLITE_CORRUPT)  // the rest may go on working, and this stands beside it
    return Error(i18n::Sprintf("part of your data is damaged: close Quillon and put a copy of its data folder in its "
                               "place ({})",
                               "parte dos seus dados está danificada: feche o Quillon e coloque uma cópia da pasta de "
                               "dados no lugar dela ({})",
                               std::string_view(sqlite3_errmsg(database))),
                 {ErrDamagedData});
  // What it maps into memory can't grow either: then it only speaks of a fault of the disk.
  const int cause = code == SQLITE_IOERR ? sqlite3_system_errno(database) : 0;
  if (code == SQLITE_FULL || cause == ENOSPC || cause == EDQUOT) return Error(sqlite3_errmsg(database), {ErrDiskFull});
  return Error(sqlite3_errmsg(database));
}

}  // namespace

// ---- rows ---------------------------------------------------------------------------------------------------------

Rows::~Rows() {
  if (!prepared_) return;
  sqlite3_reset(prepared_->statement);
  if (prepared_->kept) {
    sqlite3_clear_bindings(prepared_->statement);
    prepared_->inUse = false;
  } else {
    sqlite3_finalize(prepared_->statement);
    delete prepared_;
  }
}

Result<bool> Rows::next() {
  switch (sqlite3_step(prepared_->statement)) {
    case SQLITE_ROW: return true;
    case SQLITE_DONE: return false;
    default: return fail(failure(database_));
  }
}

std::string_view Rows::text(int column) const {
  // Asked for as bytes a text is the row's own; as text it would be copied to end with a zero.
  auto bytes = static_cast<const char*>(sqlite3_column_blob(prepared_->statement, column));
  return bytes ? std::string_view(bytes, size_t(sqlite3_column_bytes(prepared_->statement, column)))
               : std::string_view();
}
int64_t Rows::integer(int column) const { return sqlite3_column_int64(prepared_->statement, column); }
double Rows::real(int column) const { return sqlite3_column_double(prepared_->statement, column); }
bool Rows::isNull(int column) const { return sqlite3_column_type(prepared_->statement, column) == SQLITE_NULL; }
Time Rows::time(int column) const { return Time::parse(text(column)).value_or(Time()); }
std::vector<std::string> Rows::texts(int column) const {
  std::vector<std::string> list;
  (void)json::readOver(list, text(column));
  return list;
}

// ---- the session --------------------------------------------------------------------------------------------------

void Session::bind(Prepared* prepared, int position, std::string_view value) {
  sqlite3_bind_text64(prepared->statement, position, value.data() ? value.data() : "", value.size(), SQLITE_TRANSIENT,
                      SQLITE_UTF8);
}
void Session::bind(Prepared* prepared, int position, int64_t value) {
  sqlite3_bind_int64(prepared->statement, position, value);
}
void Session::bind(Prepared* prepared, int position, double value) {
  sqlite3_bind_double(prepared->statement, position, value);
}

Result<void> Session::script(const std::string& sql) {
  if (!connection_.database_) return fail("store: closed");
  if (sqlite3_exec(connection_.database_, sql.c_str(), nullptr, nullptr, nullptr) != SQLITE_OK)
    return fail(failure(connection_.database_));
  return {};
}

int64_t Session::lastID() const { return sqlite3_last_insert_rowid(connection_.database_); }
int64_t Session::changed() const { return sqlite3_changes64(connection_.database_); }

void Session::rollBack() {
  // After some failures (a full disk) SQLite has rolled back by itself.
  if (!sqlite3_get_autocommit(connection_.database_))
    sqlite3_exec(connection_.database_, "ROLLBACK", nullptr, nullptr, nullptr);
}

// ---- the connection -----------------------------------------------------------------------------------------------

Result<std::unique_ptr<Connection>> Connection::open(const std::filesystem::path& file,
                                                     std::chrono::milliseconds patience) {
  std::unique_ptr<Connection> connection(new Connection);
  constexpr int flags = SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE | SQLITE_OPEN_NOMUTEX;  // the session is the lock
  int opened = sqlite3_open_v2(file.c_str(), &connection->database_, flags, nullptr);
  sqlite3* database = connection->database_;
  if (opened != SQLITE_OK) return fail("{}: {}", file.string(), database ? sqlite3_errmsg(database) : "out of memory");
  // For the user alone, whoever may read the folder. What SQLite puts beside the file gets the file's own rights. By
  // its name: opening and closing the file here would take away the locks of this process's other connections.
  (void)::chmod(file.c_str(), 0600);
  sqlite3_extended_result_codes(database, 1);
  connection->patience_ = patience;
  sqlite3_busy_handler(database, waitForOthers, connection.get());
  addFunctions(database);
  // Two programs that both make a new file a WAL database get in each other's way, and then SQLite doesn't wait. For a
  // lock that lasts it does, so the time counts here and not the attempts.
  const auto deadline = std::chrono::steady_clock::now() + patience;
  const auto useWAL = [&] { return sqlite3_exec(database, "PRAGMA journal_mode = WAL", nullptr, nullptr, nullptr); };
  int set = useWAL();
  while ((set & 0xff) == SQLITE_BUSY && std::chrono::steady_clock::now() < deadline) {
    sqlite3_sleep(10);
    set = useWAL();
  }
  if (set == SQLITE_OK)
    set =
        sqlite3_exec(database, "PRAGMA foreign_keys = ON; PRAGMA cache_size = -32000; PRAGMA wal_autocheckpoint = 4000",
                     nullptr, nullptr, nullptr);
  if (set != SQLITE_OK) return fail("{}: {}", file.string(), failure(database));
  return connection;
}

// SQLite's own way of waiting soon looks at the lock only every tenth of a second. Another process that writes without
// pause lets go of it for some microseconds between two writes, and would keep us out until our patience ends. So the
// looks count and not the time: on a busy machine they come late, and each one finds the lock free as rarely as ever.
int Connection::waitForOthers(void* connection, int tries) {
  constexpr auto pause = 200us;
  if (tries >= static_cast<Connection*>(connection)->patience_ / pause) return 0;
  std::this_thread::sleep_for(pause);
  return 1;
}

Result<std::unique_ptr<Connection>> Connection::openForReading(const std::filesystem::path& file) {
  std::unique_ptr<Connection> connection = TRY(open(file));
  // Every write of the other connection empties this one's cache, so a large one only takes memory.
  TRY(Session(*connection).script("PRAGMA query_only = ON; PRAGMA cache_size = -8000"));
  connection->reads_ = true;
  return connection;
}

Connection::~Connection() { (void)close(); }

Result<void> Connection::close() {
  const Turn::Hold turn = *turn_.take(Context::background());
  if (!database_) return {};
  for (auto& [sql, prepared] : statements_) sqlite3_finalize(prepared->statement);
  statements_.clear();
  sqlite3* database = std::exchange(database_, nullptr);
  if (sqlite3_close(database) == SQLITE_OK) return {};
  Error error = failure(database);
  sqlite3_close_v2(database);
  return fail(error);
}

Result<Prepared*> Connection::prepare(std::string_view sql) {
  if (!database_) return fail("store: closed");
  auto known = statements_.find(sql);
  if (known != statements_.end() && !known->second->inUse) {
    known->second->inUse = true;
    return known->second.get();
  }
  auto prepared = std::make_unique<Prepared>();
  if (sqlite3_prepare_v3(database_, sql.data(), int(sql.size()), SQLITE_PREPARE_PERSISTENT, &prepared->statement,
                         nullptr) != SQLITE_OK)
    return fail(failure(database_));
  if (known != statements_.end()) return prepared.release();  // the kept one is still being read
  if (statements_.size() >= mostStatements)
    std::erase_if(statements_, [](auto& entry) {
      if (!entry.second->inUse) sqlite3_finalize(entry.second->statement);
      return !entry.second->inUse;
    });
  prepared->inUse = prepared->kept = true;
  return statements_.emplace(sql, std::move(prepared)).first->second.get();
}

}  // namespace quillon::store
