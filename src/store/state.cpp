// Small values under dotted names, and leases among them.
#include "store/connection_internal.h"
#include "store/state_rows_internal.h"
#include "store/store.h"

namespace quillon::store {
namespace {

// Stored as JSON. The SQL in this file reads "owner" and "expires" by these names, so a rename
// must be made in both places.
struct Lease {
  std::string Owner;
  int64_t PID = 0;
  std::string Expires;  // as text, because the database compares it
  static void fields(auto& self, auto&& field) {
    field("owner", self.Owner);
    field("pid", self.PID);
    field("expires", self.Expires);
  }
};

// The prefix has to match the "lease." row of the state keys, which covers every name that begins
// with it.
std::string leaseKey(std::string_view name) { return fmt::format("lease.{}", name); }

}  // namespace

Result<std::string> Store::Get(std::string_view key) {
  Session session(*reading_);
  return getState(session, key);
}

Result<void> Store::Set(std::string_view key, std::string_view value) {
  Session session(*connection_);
  return setState(session, key, value);
}

// A key with nothing stored gives an empty list, because the false from GetJSON is ignored; text
// that can't be read is an error.
Result<std::vector<std::string>> Store::List(std::string_view key) {
  std::vector<std::string> list;
  TRY(GetJSON(key, list));
  return list;
}

// With ["a"] stored, adding "b" gives ["a","b"] and adding "a" changes nothing. Validity is tested
// first, since json_type raises an error on malformed text.
Result<void> Store::AddToList(std::string_view key, std::string_view item) {
  // This statement bypasses setState, so it has to check the key itself.
  TRY(checkKey(key));
  Session session(*connection_);
  // What is no list counts as an empty one. Inside json_each a bare "value" would be the list's, not the column.
  TRY(session.run(R"(
INSERT INTO app_state (key, value) VALUES (?1, json_array(?2))
ON CONFLICT (key) DO UPDATE SET value = CASE
  WHEN NOT json_valid(app_state.value) OR json_type(app_state.value) <> 'array' THEN excluded.value
  WHEN EXISTS (SELECT 1 FROM json_each(app_state.value) item WHERE item.value = ?2) THEN app_state.value
  ELSE json_insert(app_state.value, '$[#]', ?2) END)",
                  key, item));
  return {};
}

Result<void> Store::AcquireLease(std::string_view name, std::string_view owner, int64_t pid, Duration timeToLive,
                                 const Time& now) {
  // Expiry is compared as text, so this form must sort in order of time.
  const Lease lease{std::string(owner), pid, (now + timeToLive).fixed()};
  Session session(*connection_);
  // One statement decides and writes, so that two processes can't both win.
  const int64_t changed = TRY(session.run(R"(
INSERT INTO app_state (key, value) VALUES (?1, ?2)
ON CONFLICT (key) DO UPDATE SET value = excluded.value
  WHERE app_state.value ->> 'expires' < ?3 OR app_state.value ->> 'owner' = ?4)",
                                          leaseKey(name), json::write(lease), now, owner));
  // No changed row means that another owner's lease still runs. One that expires exactly now
  // counts as held, here and in LeaseHeldByOther.
  return changed ? Result<void>() : fail(ErrLeaseHeld);
}

Result<void> Store::ReleaseLease(std::string_view name, std::string_view owner) {
  Session session(*connection_);
  // A holder whose lease lapsed and was taken over deletes nothing, and that is no failure.
  TRY(session.run("DELETE FROM app_state WHERE key = ? AND value ->> 'owner' = ?", leaseKey(name), owner));
  return {};
}

Result<LeaseState> Store::LeaseHeldByOther(std::string_view name, std::string_view owner, const Time& now) {
  Lease lease;
  if (!TRY(GetJSON(leaseKey(name), lease))) return LeaseState();
  // The owner is compared before it is moved out: braces evaluate from left to right.
  return LeaseState{lease.Owner != owner && lease.Expires >= now.fixed(), lease.PID, std::move(lease.Owner)};
}

}  // namespace quillon::store
