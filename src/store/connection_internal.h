#pragma once
// A thin layer over SQLite: one connection, statements prepared once, errors as values.
//
//   Session session(*connection_);                        // waits for the connection and holds it
//   Rows rows = TRY(session.query("SELECT json FROM jobs WHERE id = ?", id));
//   if (!TRY(rows.next())) return fail(ErrNotFound);
//   return json::read<jobs::Job>(rows.text(0));
//
//   return connection_->change([&](Session& session) -> Result<void> {   // all of it or nothing
//     TRY(session.run("DELETE FROM tailor_drafts WHERE job_id = ?", id));
//     return {};
//   });
//
// Whoever holds a session must not ask for a second one: operations hand theirs on to their helpers.
#include <filesystem>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "base/error.h"
#include "base/task.h"
#include "base/text.h"
#include "base/time.h"
#include "store/errors.h"

struct sqlite3;
struct sqlite3_stmt;

namespace quillon::store {

struct Prepared {
  sqlite3_stmt* statement = nullptr;
  bool inUse = false;
  bool kept = false;  // in the connection's table; others end with their use
};

// The answer to a query, row by row. Texts are views into the current row. Lives within its session.
class Rows {
 public:
  Rows(sqlite3* database, Prepared* prepared) : database_(database), prepared_(prepared) {}
  Rows(Rows&& other) noexcept : database_(other.database_), prepared_(std::exchange(other.prepared_, nullptr)) {}
  Rows& operator=(Rows&&) = delete;
  ~Rows();

  Result<bool> next();  // false after the last row
  std::string_view text(int column) const;
  std::string string(int column) const { return std::string(text(column)); }
  int64_t integer(int column) const;
  bool flag(int column) const { return integer(column) != 0; }
  double real(int column) const;
  bool isNull(int column) const;
  Time time(int column) const;                       // the zero time when it can't be read
  std::vector<std::string> texts(int column) const;  // a JSON list; of a damaged one what could be read

 private:
  sqlite3* database_;
  Prepared* prepared_;
};

class Session;

class Connection {
 public:
  // Opens or creates the file. The connection enforces foreign keys. Another process's lock is waited for this long,
  // here and by every later statement.
  static Result<std::unique_ptr<Connection>> open(const std::filesystem::path& file,
                                                  std::chrono::milliseconds patience = 5s);
  // A further connection to a database that is open already. It only reads, and waits for no writer: each session sees
  // the database as it was when the session first asked.
  static Result<std::unique_ptr<Connection>> openForReading(const std::filesystem::path& file);
  ~Connection();
  Result<void> close();

  // Runs the work in a write transaction. A failure, its own or the commit's, takes everything back.
  template <class Work>
  auto change(Work work);
  // The same for what can be found out again: the disk needn't confirm it before the next ordinary change.
  template <class Work>
  auto changeUnconfirmed(Work work);

 private:
  friend class Session;
  Connection() = default;
  Result<Prepared*> prepare(std::string_view sql);
  template <class Work>
  static auto changeWith(Session& session, Work work);
  static int waitForOthers(void* connection, int tries);

  // Held by the session. First come, first served: a plain mutex would let a thread that writes without pause keep the
  // others out for half a second.
  Turn turn_;
  bool reads_ = false;  // and nothing else
  sqlite3* database_ = nullptr;
  std::chrono::milliseconds patience_{};  // for the lock of another process
  std::unordered_map<std::string, std::unique_ptr<Prepared>, text::Hash, std::equal_to<>> statements_;
};

// One caller's time with the connection.
class Session {
 public:
  explicit Session(Connection& connection)
      : connection_(connection), turn_(*connection.turn_.take(Context::background())) {
    if (connection_.reads_) (void)run("BEGIN");  // fails only when the connection is closed: then every query does
  }
  ~Session() {
    if (connection_.reads_) (void)run("COMMIT");
  }
  Session(const Session&) = delete;
  Session& operator=(const Session&) = delete;

  // Parameters are texts, whole numbers, flags, floating-point numbers, times (at fixed width, so that they order) and
  // optional ones of these.
  template <class... Parameters>
  Result<Rows> query(std::string_view sql, const Parameters&... parameters) {
    Prepared* prepared = TRY(connection_.prepare(sql));
    Rows rows(connection_.database_, prepared);
    int position = 0;
    (bind(prepared, ++position, parameters), ...);
    return rows;
  }
  // Runs the statement to its end and answers how many rows it changed itself.
  template <class... Parameters>
  Result<int64_t> run(std::string_view sql, const Parameters&... parameters) {
    Rows rows = TRY(query(sql, parameters...));
    while (TRY(rows.next())) {}
    return changed();
  }
  // The first column of the first row as a number; 0 without a row.
  template <class... Parameters>
  Result<int64_t> number(std::string_view sql, const Parameters&... parameters) {
    Rows rows = TRY(query(sql, parameters...));
    return TRY(rows.next()) ? rows.integer(0) : 0;
  }
  // What `read` makes of each row; it answers a T or a Result<T>.
  template <class T, class Read, class... Parameters>
  Result<std::vector<T>> list(const Read& read, std::string_view sql, const Parameters&... parameters) {
    std::vector<T> all;
    Rows rows = TRY(query(sql, parameters...));
    while (TRY(rows.next())) {
      if constexpr (std::is_same_v<decltype(read(rows)), Result<T>>)
        all.push_back(TRY(read(rows)));
      else
        all.push_back(read(rows));
    }
    return all;
  }
  Result<void> script(const std::string& sql);  // several statements, without parameters
  int64_t lastID() const;                       // of the row inserted last

 private:
  friend class Connection;
  int64_t changed() const;
  void rollBack();
  static void bind(Prepared* prepared, int position, std::string_view value);
  static void bind(Prepared* prepared, int position, const std::string& value) {
    bind(prepared, position, std::string_view(value));
  }
  static void bind(Prepared* prepared, int position, const char* value) {
    bind(prepared, position, std::string_view(value));
  }
  static void bind(Prepared* prepared, int position, int64_t value);
  static void bind(Prepared* prepared, int position, int value) { bind(prepared, position, int64_t(value)); }
  static void bind(Prepared* prepared, int position, bool value) { bind(prepared, position, int64_t(value)); }
  static void bind(Prepared* prepared, int position, double value);
  static void bind(Prepared* prepared, int position, const Time& value) { bind(prepared, position, value.fixed()); }
  template <class T>
  static void bind(Prepared* prepared, int position, const std::optional<T>& value) {
    if (value) bind(prepared, position, *value);  // unbound is NULL
  }

  Connection& connection_;
  Turn::Hold turn_;
};

template <class Work>
auto Connection::change(Work work) {
  Session session(*this);
  return changeWith(session, std::move(work));
}

template <class Work>
auto Connection::changeUnconfirmed(Work work) {
  Session session(*this);
  (void)session.script("PRAGMA synchronous = NORMAL");
  const Finally confirm([&] { (void)session.script("PRAGMA synchronous = FULL"); });
  return changeWith(session, std::move(work));
}

template <class Work>
auto Connection::changeWith(Session& session, Work work) {
  using Answer = std::invoke_result_t<Work, Session&>;
  // IMMEDIATE: a transaction that reads first and writes later fails when another process wrote in between.
  if (auto begun = session.run("BEGIN IMMEDIATE"); !begun) return Answer(std::unexpected(begun.error()));
  Finally undo([&] { session.rollBack(); });
  Answer answer = work(session);
  if (!answer) return answer;
  if (auto committed = session.run("COMMIT"); !committed) return Answer(std::unexpected(committed.error()));
  undo.dismiss();
  return answer;
}

}  // namespace quillon::store
