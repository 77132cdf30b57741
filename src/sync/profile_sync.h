#pragma once
// The candidate's profile follows his account: the service keeps one copy, and this keeps the local data and that copy
// in step. Changes go up within seconds; the copy is looked at when the program starts, when the user signs in, and
// when he comes back to it. While nothing changes, nothing is asked.
//
// When both sides have changed, what they changed is put together (combine.h). Only what both changed in different ways
// is a question for the user, and until he has answered it everything stays as it is.
//
//   ProfileSync sync({.Store = store, …});
//   sync.Run(context);    // on a thread of its own, until the context ends
//   sync.Kick();          // after a change of what travels
//
// Nobody's data come under somebody else's account: the database remembers whose they are, also while sync is off.
#include <atomic>
#include <functional>
#include <mutex>
#include <optional>
#include <string>

#include "base/context.h"
#include "store/store.h"
#include "sync/combine.h"
#include "sync/identity.h"
#include "tasks/profile_copy.h"

namespace quillon::sync {

// Both sides changed the same thing, and the user must say which counts.
struct SyncConflict {
  std::optional<Time> LocalUpdatedAt;
  Time ServerUpdatedAt;
  std::string ServerDevice;
  int64_t ServerVersion = 0;
  std::vector<Difference> Differences;
  // The profile of this computer belongs to another account: one of the two stays as a whole. Otherwise only what
  // differs is replaced.
  bool Whole = false;
  static void fields(auto& self, auto&& field) {
    field("localUpdatedAt", self.LocalUpdatedAt);
    field("serverUpdatedAt", self.ServerUpdatedAt);
    field("serverDevice", self.ServerDevice);
    field("serverVersion", self.ServerVersion);
    field("differences", self.Differences);
    field("whole", self.Whole);
  }
};
// This computer has the profile of somebody who used another account.
struct OtherProfile {
  std::string Name;
  static void fields(auto& self, auto&& field) { field("name", self.Name); }
};
struct SyncStatus {
  bool Enabled = true;
  bool Available = false;  // somebody is signed in, and the service keeps copies at the moment
  std::optional<Time> LastSyncedAt;
  std::optional<SyncConflict> Conflict;
  std::optional<OtherProfile> Other;
  bool DeletedElsewhere = false;  // the copy, by another computer: sync is off since
  std::string Error;              // of the last attempt
  static void fields(auto& self, auto&& field) {
    field("enabled", self.Enabled);
    field("available", self.Available);
    field("lastSyncedAt", self.LastSyncedAt);
    field("conflict", self.Conflict);
    field("other", self.Other);
    field("deletedElsewhere", self.DeletedElsewhere);
    field("error", self.Error);
  }
};

inline constexpr std::string_view InSync = "in_sync";
inline constexpr std::string_view Uploaded = "uploaded";
inline constexpr std::string_view Restored = "restored";  // the account's copy is the profile of this computer now
inline constexpr std::string_view Merged = "merged";      // both sides' changes were put together
inline constexpr std::string_view InConflict = "conflict";
inline constexpr std::string_view OtherAccount = "other_account";
inline constexpr std::string_view Deleted = "deleted";
inline constexpr std::string_view None = "none";  // neither side has anything
inline constexpr std::string_view Off = "off";
inline constexpr std::string_view Unavailable = "unavailable";

struct SyncResult {
  std::string Outcome;  // one of the above
  std::string Name;     // after "restored": the candidate's first name
  SyncStatus Status;
  static void fields(auto& self, auto&& field) {
    field("outcome", self.Outcome);
    field("name", self.Name);
    field("status", self.Status);
  }
};

class Ledger;

class ProfileSync {
 public:
  struct Preference {
    bool On = true;
    bool DeletedElsewhere = false;
  };
  struct Options {
    store::Store& Store;
    std::function<std::optional<Identity>()> Who;  // is signed in
    std::function<Preference()> LoadPreference;
    std::function<Result<void>(const Preference&)> SavePreference;
    // Runs the work while nobody else is between reading what travels and writing it changed.
    std::function<Result<bool>(const std::function<Result<bool>()>& work)> Alone;
    std::function<void(const SyncResult&)> Announce;  // what Run did and the user should see
    // The local data were replaced; by another person's, when it says so.
    std::function<void(bool anotherPerson)> OnReplaced;
    // What the program begins with, as values of the app state: nobody chose it.
    std::map<std::string, std::string> Defaults = {};
    std::string Device = auth::DeviceName();
    Duration Every = 30s;  // changes that nobody told of are looked for this often
    Duration Rest = 3s;    // without a further change, before one goes up
  };
  explicit ProfileSync(Options options);

  void Run(const Context& context);
  void Kick();  // never waits
  // A change made just before the program ends goes up too, if that is quickly done.
  void Finish(const Context& context);

  // ---- what the page asks for; each waits for a step that runs
  Result<SyncStatus> GetSyncStatus(const Context& context);
  Result<SyncResult> ReconcileProfile(const Context& context);  // looks at the account's copy in any case
  Result<SyncResult> SyncProfileNow(const Context& context);    // only if something changed here
  Result<SyncResult> ResolveProfileConflict(const Context& context, std::string_view keep);  // "local" or "server"
  // "use": the data are this account's from now on. "fresh": they are deleted from this computer.
  Result<SyncResult> ResolveOtherProfile(const Context& context, std::string_view choice);
  Result<SyncStatus> SetProfileSync(const Context& context, bool on);
  Result<SyncStatus> DeleteSyncedProfile(const Context& context);  // the account's copy

 private:
  struct Account {  // the account's copy
    tasks::ProfileSnapshot Copy;
    sync::Snapshot Snapshot;
    std::string Hash;
    bool Fresh = true;  // asked for in this step: it tells of every upload before
  };
  struct Conflict {
    SyncConflict Shown;
    ProfileSync::Account Account;
    Snapshot Ancestor;  // of both sides
    // He has answered, and the account doesn't know: what came of it, and what would have come of the other answer.
    struct Answer {
      Snapshot Here, Account;
    };
    std::optional<Answer> Answered = {};
  };
  // One step's talk with the service.
  struct Talk {
    const Context& Run;
    const Identity& Who;
    int Refused = 0;  // uploads, because the copy had changed
  };
  enum class Taking { news, restored, anotherPerson };

  void background(const Context& context, bool compare);
  Result<SyncResult> step(const Context& context, bool compare);
  Result<SyncResult> reconcile(Talk& talk, Snapshot here);
  Result<SyncResult> reconcileWith(Talk& talk, Snapshot here, tasks::ProfileSnapshot copy);
  // Takes the place of the copy with this version.
  Result<SyncResult> upload(Talk& talk, int64_t version, Snapshot here, bool replace);
  Result<SyncResult> ask(const Talk& talk, Account account, const Snapshot& here, std::vector<Difference> differences,
                         std::optional<Snapshot> ancestor);  // none: the two belong to different people
  Result<SyncResult> deleted();
  Result<SyncResult> failed(const Error& error);
  Result<bool> take(const Identity& who, const Account& account, const Snapshot& next,
                    const std::optional<std::string>& expected, Taking taking);
  SyncResult result(std::string_view outcome, std::string name = "") const;
  SyncStatus status() const;
  void settled();

  Ledger memory() const;

  const Options options_;

  std::mutex kicking_;  // guards kicked_ and running_
  Signal kick_;
  bool kicked_ = false, running_ = false;
  std::atomic<bool> compared_ = false;  // with the account's copy, since the program's start

  // Held for a whole step, also while it waits for the service. Taken before the locks behind Alone, and they before
  // the database.
  mutable std::mutex mutex_;
  const std::string run_;  // names this program's uploads
  int64_t uploads_ = 0;
  std::optional<Conflict> conflict_;
  std::optional<OtherProfile> other_;
  std::string asked_;  // whom these two concern
  std::string lastError_;
  bool offline_ = false;  // the service keeps no copies at the moment
};

}  // namespace quillon::sync
