/*
 * Keeps the profile on this computer and the copy in the signed-in account equal by comparing both
 * with a remembered ancestor. A step reads the local data and, if the ledger shows nothing new,
 * ends without asking the service; otherwise it uploads, or fetches the copy and compares. What
 * can't be combined becomes a question in conflict_ or other_, which waits for the page's answer.
 * A combined profile is written through take, which refuses if the data changed meanwhile, and
 * uploads name the version they build on, so a newer copy leads back to comparing. mutex_ is held
 * through a whole step, requests included; kicking_ guards the flags that wake the background
 * loop.
 */
#include "sync/profile_sync.h"

#include "api/client.h"
#include "base/digest.h"
#include "base/log.h"
#include "base/text.h"
#include "i18n/i18n.h"
#include "sync/ledger_internal.h"
#include "sync/lineage_internal.h"
#include "tasks/refusal.h"

namespace quillon::sync {
namespace {

constexpr std::string_view catchUpKey = "catchup.state", pending = "pending";
constexpr std::string_view undoKey = "profile.resumeUndo";  // holds a whole profile
// Counted in Talk across the whole step: upload, reconcile and reconcileWith call one another
// after a refusal, and this limit ends that recursion.
constexpr int mostRefusals = 3;
constexpr int ticksBetweenTries = 10;  // to look at the account's copy, when the first look failed
constexpr size_t mostShown = 30;       // of two people's profiles; who decides on his own sees everything

// Both parts are needed, as the same user ID may occur at another service. Compared with asked_,
// it tells whether an open question was put to the account that is signed in now.
std::string idOf(const Identity& who) { return who.Base + "\n" + who.UserID; }

// Whether the user has seen this difference before he chose a side. What he typed since then isn't given up unseen.
bool wasShown(const std::vector<Difference>& shown, const Difference& now, Side chosen) {
  // The account's value must match in either case. The local one matters only if it is to be given
  // up: shown as "B" and since changed to "C", it counts as seen for Side::here, but not for
  // Side::account.
  return std::ranges::any_of(shown, [&](const Difference& each) {
    return each.Of == now.Of && each.Field == now.Field && each.Account == now.Account &&
           (chosen == Side::here || each.Here == now.Here);
  });
}

// Puts those among the shown ones that the user hasn't seen. Answers whether there was any.
bool addShown(std::vector<Difference>& shown, const std::vector<Difference>& differences) {
  bool news = false;
  for (const Difference& now : differences) {
    if (wasShown(shown, now, Side::account)) continue;
    news = true;
    // An older entry for the same field goes first, so that the list holds one entry for it, with
    // the present values.
    std::erase_if(shown, [&](const Difference& each) { return each.Of == now.Of && each.Field == now.Field; });
    shown.push_back(now);
  }
  return news;
}

}  // namespace

// The random part keeps the uploads of this run apart from those of other runs: lineages compare
// numbers only where the text before the dot is the same.
ProfileSync::ProfileSync(Options options) : options_(std::move(options)), run_(randomHex(5)) {}

// A Ledger holds just references and reads the store anew, so making one for each call loses
// nothing.
Ledger ProfileSync::memory() const { return {options_.Store, options_.Defaults}; }

// ---- in the background --------------------------------------------------------------------------------------------

void ProfileSync::Kick() {
  {
    std::lock_guard lock(kicking_);
    if (!running_) return;  // the first step finds it
    // If the loop is busy with a step, the flag stays set and the next wait returns at once, so
    // the change isn't missed.
    kicked_ = true;
  }
  kick_.notify();
}

// Runs until the context ends: a step, then a wait of at most Every, which a kick cuts short. The
// first step looks at the account's copy; if the service gave no usable answer, every tenth one
// tries that again.
void ProfileSync::Run(const Context& context) {
  {
    std::lock_guard lock(kicking_);
    running_ = true;
  }
  const auto kicked = [this] { return kicked_; };
  for (int tick = 0; !context.ended(); ++tick) {
    // Another computer may have changed the copy while this program didn't run.
    background(context, !compared_ && tick % ticksBetweenTries == 0);
    std::unique_lock lock(kicking_);
    auto woken = context.waitUntil(lock, kick_, kicked, std::chrono::steady_clock::now() + options_.Every);
    // Each further kick starts the rest anew, so a burst of changes leads to one step. With a Rest
    // of 5 seconds, kicks at 0, 3 and 6 seconds give a step at 11. A wait that timed out holds
    // false and leaves the loop; one that the context ended holds nothing and leaves Run.
    while (woken && *woken) {
      kicked_ = false;
      woken = context.waitUntil(lock, kick_, kicked, std::chrono::steady_clock::now() + options_.Rest);
    }
    if (!woken) return;
  }
}

void ProfileSync::background(const Context& context, bool compare) {
  const auto done = step(context, compare);
  if (!done) {
    if (!context.ended()) log::warning("profile sync: {}", done.error());
    return;
  }
  // Plain uploads and steps that found nothing to do stay silent. The step has released mutex_ by
  // now, so Announce runs without it.
  for (const std::string_view news : {Restored, Merged, InConflict, OtherAccount, Deleted})
    if (done->Outcome == news) options_.Announce(*done);
}

void ProfileSync::Finish(const Context& context) {
  {
    // The lock ends with this block, because step takes the same mutex itself.
    std::lock_guard lock(mutex_);
    if (!lastError_.empty() || offline_) return;  // it would fail again: the next start does it
  }
  (void)step(context, false);
}

// ---- one step -----------------------------------------------------------------------------------------------------

Result<SyncResult> ProfileSync::step(const Context& context, bool compare) {
  std::lock_guard lock(mutex_);
  const Ledger ledger = memory();
  const auto who = options_.Who();
  // Comes before the preference is read, so that the owner of the data is noted even while the
  // sync is off.
  if (who) TRY(ledger.Claim(*who));
  if (!options_.LoadPreference().On) return result(Off);
  if (!who) return result(Unavailable);
  Talk talk{context, *who};
  Snapshot here = Snapshot::Of(TRY(options_.Store.SyncData(SyncedKeys())));
  if (!compare) {
    // An open question stops the steps that don't compare until it is answered. If another account
    // has signed in since, the question doesn't hold for it and the step goes on.
    if ((conflict_ || other_) && asked_ == idOf(*who)) return result(InSync);
    const LastSync last = ledger.Last();
    // The short way, without fetching the copy, needs a last sync with this very account and no
    // upload in doubt. If the data still have the hash of that sync, nothing is sent; otherwise
    // they go up against its version, and the service refuses if the copy has moved on.
    if (last.With(*who) && !ledger.AwaitsAnswer()) {
      if (here.Empty() || here.Hash() == last.Hash) return result(InSync);
      return upload(talk, last.Version, std::move(here), last.Replace);
    }
  }
  return reconcile(talk, std::move(here));
}

Result<SyncResult> ProfileSync::reconcile(Talk& talk, Snapshot here) {
  // Whatever was asked before is dropped; the comparison puts the question again if it still
  // stands.
  conflict_.reset();
  other_.reset();
  const Ledger ledger = memory();
  auto copy = talk.Who.Client->GetProfile(talk.Run);
  if (copy) {
    // Set once the service has answered, also when it answers that there is no copy. After a
    // failure it stays as it was, and Run keeps trying.
    compared_ = true;
    return reconcileWith(talk, std::move(here), std::move(*copy));
  }
  const auto* gone = copy.error().as<api::ProfileDeletedError>();
  if (!gone && !copy.error().is(api::ErrNoSyncedProfile)) return failed(copy.error());

  compared_ = true;
  const bool replace = ledger.Last().Replace;
  // A deleted copy is written anew only if the user has switched the sync on since and there is
  // something to send. Otherwise the deletion counts, and the sync goes off here, too.
  if (gone && (!replace || here.Empty())) return deleted();
  if (here.Empty()) {
    TRY(ledger.Begin(talk.Who));
    settled();
    return result(None);
  }
  // The account has no copy, and the data belong to somebody else: sending them unasked would put
  // one person's profile into another's account.
  if (ledger.IsAnothers(talk.Who)) {
    TRY(here.Complete());
    other_ = OtherProfile{here.Merged.Basics.Name};
    asked_ = idOf(talk.Who);
    return result(OtherAccount);
  }
  // Version 0 stands for an account that never had a copy; a deleted one is replaced from the
  // version the service named.
  return upload(talk, gone ? gone->Version : 0, std::move(here), gone != nullptr);
}

Result<SyncResult> ProfileSync::reconcileWith(Talk& talk, Snapshot here, tasks::ProfileSnapshot copy) {
  if (!options_.LoadPreference().On) return result(Off);  // since the service was asked
  conflict_.reset();
  other_.reset();
  auto parsed = ParseSnapshot(copy.Snapshot.text);
  if (!parsed) return failed(parsed.error());
  Account account{.Copy = std::move(copy), .Snapshot = std::move(*parsed)};
  account.Hash = account.Snapshot.Hash();

  const Ledger ledger = memory();
  const bool anothers = ledger.IsAnothers(talk.Who);
  const int64_t version = account.Copy.Version;
  std::optional<Snapshot> ancestor;
  // Noted before the upload: what goes up already holds everything in that copy, so the copy can
  // serve as a common version later.
  const auto send = [&](Snapshot mine) -> Result<SyncResult> {
    TRY(ledger.Seen(talk.Who, version, account.Snapshot));
    return upload(talk, version, std::move(mine), false);
  };
  for (;;) {
    const std::string hash = here.Hash();
    if (hash == account.Hash) {
      TRY(ledger.Seen(talk.Who, version, account.Snapshot));
      settled();
      return result(InSync);
    }
    // Found once and kept when the loop starts over, since the account's copy stays the same.
    // Another person's data share no history with it, so they are measured against the beginning.
    if (!ancestor) ancestor = anothers ? ledger.Beginning() : ledger.Ancestor(account.Snapshot);
    // Profiles don't vanish, so this computer never had one; but a bank without a profile may have been emptied.
    const bool empty = here.Empty() && !ancestor->Sources.empty();
    // Against the old ancestor, the missing sources would look as if they had been removed here,
    // and combining would remove them from the account as well.
    if (empty) ancestor = ledger.Beginning();
    const std::string before = ancestor->Hash();
    // Holds when only the account has changed. With hashes for ancestor, here and account of A, A,
    // B its copy is taken as it is; A, B, A sends what is here; A, B, C combines the two.
    Snapshot next = account.Snapshot;
    Taking taking = Taking::news;
    if (anothers && !empty) {
      // When all of it is in its own account, it can go.
      const LastSync last = ledger.Last();
      // The question is spared only if the last sync was with a known user and left exactly this
      // hash: then the other account holds all of it. No ancestor is passed, which makes ask
      // compare two whole profiles.
      if (last.UserID.empty() || last.Hash != hash) return ask(talk, std::move(account), here, {}, std::nullopt);
      taking = Taking::anotherPerson;
    } else if (before == account.Hash && !empty) {
      return send(std::move(here));  // only this computer has changed anything
    } else if (before != hash) {
      ledger.TraceFor(account.Snapshot, here);  // settings may stand here even before there is a profile
      Combined combined = Combine(ancestor, here, account.Snapshot, Side::account);
      if (!combined.Differences.empty())
        return ask(talk, std::move(account), here, std::move(combined.Differences), ancestor);
      // The copy brought nothing that isn't here already, so there is nothing to write locally.
      if (combined.Snapshot.Hash() == hash) return send(std::move(here));
      next = std::move(combined.Snapshot);
    }
    if (empty) taking = Taking::restored;

    if (!TRY(take(talk.Who, account, next, hash, taking))) {
      // The user went on working meanwhile.
      here = Snapshot::Of(TRY(options_.Store.SyncData(SyncedKeys())));
      continue;
    }
    // Read again, since take may keep some local values and the stored data needn't equal `next`.
    here = Snapshot::Of(TRY(options_.Store.SyncData(SyncedKeys())));
    const bool same = next.Hash() == account.Hash;
    std::string name;
    if (same || empty) {
      TRY(here.Complete());
      const std::string& whole = account.Snapshot.Merged.Basics.Name;
      const auto words = text::fields(text::isBlank(whole) ? here.Merged.Basics.Name : whole);
      if (!words.empty()) name = words.front();
    }
    if (same) return result(Restored, std::move(name));
    const auto sent = upload(talk, version, std::move(here), false);
    // A conflict or a deletion met on the way matters more than the merge and is reported instead.
    // A failed upload isn't: the merged data are already stored.
    if (sent && sent->Outcome != Uploaded && sent->Outcome != Unavailable) return sent;
    return result(empty ? Restored : Merged, std::move(name));  // when it wasn't sent, the next step does it
  }
}

// Sends the data as a successor of `version`. The preference is read once more, as the user may
// have switched the sync off while the step waited for the service.
Result<SyncResult> ProfileSync::upload(Talk& talk, int64_t version, Snapshot here, bool replace) {
  if (!options_.LoadPreference().On) return result(Off);
  const Ledger ledger = memory();
  TRY(here.Complete());
  // For example "ab12.3" for the third upload of the run "ab12". In the lineage it takes the place
  // of "ab12.2", whose content it includes.
  const std::string name = fmt::format("{}.{}", run_, ++uploads_);
  ledger.Trace(here);
  here.Uploads = With(std::move(here.Uploads), name);
  for (Removal& removal : here.Removed)
    if (removal.Upload.empty()) removal.Upload = name;
  // Must be stored before the request leaves. If the program ends or the answer is lost, the next
  // step finds it and compares instead of trusting the last known version.
  TRY(ledger.BeginUpload(here));
  const auto copy =
      talk.Who.Client->PutProfile(talk.Run, version, json::Raw{json::write(here)}, options_.Device, replace);
  if (copy) {
    settled();
    TRY(ledger.Seen(talk.Who, copy->Version, here));
    return result(Uploaded);
  }
  if (const auto* changed = copy.error().as<api::ProfileConflictError>()) {
    if (++talk.Refused >= mostRefusals) return failed(copy.error());
    // The refusal usually carries the copy that stands in the way; without one it has to be
    // fetched.
    if (changed->Current.Version == 0 || changed->Current.Snapshot.empty()) return reconcile(talk, std::move(here));
    return reconcileWith(talk, std::move(here), changed->Current);
  }
  if (const auto* gone = copy.error().as<api::ProfileDeletedError>())
    return replace ? upload(talk, gone->Version, std::move(here), false) : deleted();
  return failed(copy.error());
}

// Writes the next data in the place of the local ones, unless those have changed since they had the expected hash.
Result<bool> ProfileSync::take(const Identity& who, const Account& account, const Snapshot& next,
                               const std::optional<std::string>& expected, Taking taking) {
  // These entries go into the same write as the data, so the ledger can't claim a version that
  // wasn't stored.
  const auto entry = memory().SeenEntry(who, account.Copy.Version, account.Snapshot, taking == Taking::anotherPerson);
  std::vector<std::string> keys = SyncedKeys();
  keys.insert(keys.end(), {std::string(catchUpKey), std::string(undoKey)});
  for (const auto& [key, value] : entry) keys.push_back(key);

  const auto change = [&](const store::SyncData& now) -> std::optional<store::SyncData> {
    // Checked against the data handed over for the change, not against an earlier reading;
    // otherwise something typed in between would be overwritten. The caller gets false and starts
    // over.
    if (expected && Snapshot::Of(now).Hash() != *expected) return std::nullopt;
    store::SyncData data{.Sources = KeepLocalMode(next.Sources, now.Sources),
                         .Achievements = next.Achievements,
                         .State = next.State,
                         .AnotherPerson = taking == Taking::anotherPerson};
    data.State.insert(entry.begin(), entry.end());
    const auto keep = [&](std::string_view key) {
      if (const auto value = now.State.find(std::string(key)); value != now.State.end()) data.State.insert(*value);
    };
    // A copy kept since a question was asked says nothing about an upload sent after it was
    // fetched, so a note of a missing answer is put back as it stood.
    if (!account.Fresh) {
      data.State.erase(std::string(Ledger::unansweredKey));
      keep(Ledger::unansweredKey);
    }
    // What this computer lacks is offered once, not after each change that comes from another one.
    if (taking == Taking::news) keep(catchUpKey);
    // Has an effect only if no value was kept above: after news an existing state stays, while a
    // restored profile or another person's starts as pending.
    data.State.emplace(catchUpKey, pending);
    // The undo holds a whole profile, which mustn't pass from one person to the next.
    if (taking != Taking::anotherPerson) keep(undoKey);
    return data;
  };
  const auto done = options_.Alone([&] { return options_.Store.ChangeSyncData(keys, change); });
  if (!done) return i18n::Errorf("restore the synced profile: {}", "restaurar o perfil sincronizado: {}", done.error());
  if (!*done) return false;
  settled();
  options_.OnReplaced(taking == Taking::anotherPerson);
  return true;
}

// ---- how a step ends ----------------------------------------------------------------------------------------------

void ProfileSync::settled() {
  conflict_.reset();
  other_.reset();
  lastError_.clear();
  offline_ = false;
}

Result<SyncResult> ProfileSync::ask(const Talk& talk, Account account, const Snapshot& here,
                                    std::vector<Difference> differences, std::optional<Snapshot> ancestor) {
  const bool whole = !ancestor;
  if (whole) differences = Combine(std::nullopt, here, account.Snapshot, Side::here).Differences;
  // Shortens only what is shown: an answer about whole profiles takes one side entirely and
  // doesn't look at this list.
  if (whole && differences.size() > mostShown) differences.resize(mostShown);
  SyncConflict shown{.ServerUpdatedAt = account.Copy.UpdatedAt,
                     .ServerDevice = account.Copy.DeviceName,
                     .ServerVersion = account.Copy.Version,
                     .Differences = std::move(differences),
                     .Whole = whole};
  if (!here.UpdatedAt.isZero()) shown.LocalUpdatedAt = here.UpdatedAt;
  // By the time of the answer the copy may be out of date, and take must then leave a note of an
  // unanswered upload alone.
  account.Fresh = false;
  conflict_ = Conflict{std::move(shown), std::move(account), std::move(ancestor).value_or(Snapshot())};
  asked_ = idOf(talk.Who);
  return result(InConflict);
}

Result<SyncResult> ProfileSync::deleted() {
  TRY(options_.SavePreference({.On = false, .DeletedElsewhere = true}));
  // With the last sync forgotten, a later step can't take the short way and has to look at the
  // account again.
  TRY(memory().SetLast({}));
  return result(Deleted);
}

// Sorts errors by what the page should see: a changed sign-in or a 503 makes the sync unavailable,
// without an error text; the others stay in lastError_ until something settles. Finish doesn't try
// again after either a 503 or a kept error.
Result<SyncResult> ProfileSync::failed(const Error& error) {
  if (error.is(auth::ErrSignInChanged)) return result(Unavailable);
  if (error.is(ErrCancelled)) return fail(error);  // by the end of the program: the service isn't to blame
  if (const auto* refusal = error.as<tasks::Error>(); refusal && refusal->Status == 503) {
    offline_ = true;
    lastError_.clear();
    return result(Unavailable);
  }
  lastError_ = error.text();
  return fail(error);
}

SyncResult ProfileSync::result(std::string_view outcome, std::string name) const {
  return {std::string(outcome), std::move(name), status()};
}

// Callers hold mutex_, since this reads the open question and the last error. The time of the last
// sync is given only if it was with the account signed in now.
SyncStatus ProfileSync::status() const {
  const Preference preference = options_.LoadPreference();
  SyncStatus status{.Enabled = preference.On,
                    .Other = other_,
                    .DeletedElsewhere = preference.DeletedElsewhere && !preference.On,
                    .Error = lastError_};
  if (conflict_) status.Conflict = conflict_->Shown;
  const auto who = options_.Who();
  status.Available = who && !offline_;
  if (!who) return status;
  const LastSync last = memory().Last();
  if (last.With(*who) && !last.At.isZero()) status.LastSyncedAt = last.At;
  return status;
}

// ---- what the page asks for ---------------------------------------------------------------------------------------

Result<SyncStatus> ProfileSync::GetSyncStatus(const Context&) {
  std::lock_guard lock(mutex_);
  return status();
}

Result<SyncResult> ProfileSync::ReconcileProfile(const Context& context) { return step(context, true); }
Result<SyncResult> ProfileSync::SyncProfileNow(const Context& context) { return step(context, false); }

// Carries out the user's choice on the data as they are now, not as they were when he was asked.
// Differences he hasn't seen lead to a new question instead of being decided for him.
Result<SyncResult> ProfileSync::ResolveProfileConflict(const Context& context, std::string_view keep) {
  if (keep != "local" && keep != "server") return fail("keep must be local or server, got {}", text::quoted(keep));
  std::lock_guard lock(mutex_);
  if (!options_.LoadPreference().On) return result(Off);
  if (!conflict_) return result(InSync);
  const auto who = options_.Who();
  if (!who) return result(Unavailable);
  if (asked_ != idOf(*who)) return result(InSync);  // another account has signed in since

  Talk talk{context, *who};
  // A copy, because take clears conflict_ through settled, while the loop and a failed upload
  // still need it.
  Conflict asked = *conflict_;
  const int64_t version = asked.Account.Copy.Version;
  const bool whole = asked.Shown.Whole, mine = keep == "local";
  const Ledger ledger = memory();
  for (;;) {
    Snapshot here = Snapshot::Of(TRY(options_.Store.SyncData(SyncedKeys())));
    if (whole && mine) {
      // Nothing local is written, and conflict_ stays until the upload succeeds, so a failure
      // leaves the question open.
      TRY(ledger.Seen(*who, version, asked.Account.Snapshot));
      return upload(talk, version, std::move(here), false);
    }
    const std::string hash = here.Hash();
    const auto combine = [&](Side side) { return Combine(asked.Ancestor, here, asked.Account.Snapshot, side); };
    Snapshot next = asked.Account.Snapshot;
    std::optional<Conflict::Answer> answer = asked.Answered;
    if (answer) {
      // An earlier answer for this computer was stored, but its upload failed. What was stored
      // then serves as the ancestor, so only later changes are carried over to the side he has now
      // chosen.
      Combined other = Combine(answer->Here, here, answer->Account, Side::account);
      if (!mine && addShown(asked.Shown.Differences, other.Differences)) {
        conflict_ = std::move(asked);
        return result(InConflict);
      }
      next = mine ? here : std::move(other.Snapshot);
    } else if (!whole) {
      ledger.TraceFor(asked.Account.Snapshot, here);
      Combined combined = combine(mine ? Side::here : Side::account);
      if (!std::ranges::all_of(combined.Differences, [&](const Difference& each) {
            return wasShown(asked.Shown.Differences, each, mine ? Side::here : Side::account);
          }))
        return ask(talk, asked.Account, here, std::move(combined.Differences), asked.Ancestor);
      asked.Shown.Differences = std::move(combined.Differences);
      next = std::move(combined.Snapshot);
      // Both outcomes are kept, so that he can still switch to the account's side if the upload
      // fails, although the local data will be overwritten by then.
      if (mine) answer = {next, combine(Side::account).Snapshot};
    }
    const Taking taking = whole ? Taking::anotherPerson : mine ? Taking::news : Taking::restored;
    // Written with it is that the copy has been seen: the answer holds, whatever happens to the upload.
    if (!TRY(take(*who, asked.Account, next, hash, taking))) continue;
    here = Snapshot::Of(TRY(options_.Store.SyncData(SyncedKeys())));
    // The data equal the copy already, so there is nothing to send.
    if (here.Hash() == asked.Account.Hash) return result(mine ? Uploaded : Restored);
    auto sent = upload(talk, version, std::move(here), false);
    if (mine && !sent) {  // he may try again, or choose the other side
      asked.Answered = std::move(answer);
      conflict_ = std::move(asked);
    }
    if (mine || (sent && sent->Outcome != Uploaded && sent->Outcome != Unavailable)) return sent;
    return result(Restored);
  }
}

// "use" gives the data here to the signed-in account and uploads them; "fresh" clears them and
// starts empty. If clearing fails, other_ stays and the question can be answered again.
Result<SyncResult> ProfileSync::ResolveOtherProfile(const Context& context, std::string_view choice) {
  if (choice != "use" && choice != "fresh") return fail("choice must be use or fresh, got {}", text::quoted(choice));
  std::lock_guard lock(mutex_);
  const auto who = options_.Who();
  if (!who) return result(Unavailable);
  if (!other_ || asked_ != idOf(*who)) return result(InSync);  // settled, or another account has signed in since
  const Ledger ledger = memory();
  if (choice == "use") {
    other_.reset();
    TRY(ledger.Begin(*who));  // also when the upload fails: he has said so
    if (!options_.LoadPreference().On) return result(Off);
    Talk talk{context, *who};
    return upload(talk, 0, Snapshot::Of(TRY(options_.Store.SyncData(SyncedKeys()))), false);
  }
  const auto entry = Ledger::BeginEntry(*who);
  std::vector<std::string> keys = SyncedKeys();
  keys.emplace_back(undoKey);
  for (const auto& [key, value] : entry) keys.push_back(key);
  const auto cleared = options_.Alone([&]() -> Result<bool> {
    // The new owner is written together with the clearing, so the emptied data never stand under
    // the former one.
    TRY(options_.Store.RestoreSyncData({.State = entry, .AnotherPerson = true}, keys));
    return true;
  });
  if (!cleared) return fail("clear the local profile: {}", cleared.error());
  other_.reset();
  options_.OnReplaced(true);
  return result(None);
}

Result<SyncStatus> ProfileSync::SetProfileSync(const Context&, bool on) {
  if (on) {
    std::lock_guard lock(mutex_);
    TRY(options_.SavePreference({.On = true}));
    // The next step looks at the account's copy, and may write over one that another computer deleted.
    const Ledger ledger = memory();
    LastSync last = ledger.Last();
    // Without a user the last sync matches no account, which forces the next step to compare.
    last.UserID.clear();
    last.Replace = true;
    TRY(ledger.SetLast(last));
  } else {
    // Not under the lock: it holds for the step that may be waiting for the service.
    TRY(options_.SavePreference({.On = false, .DeletedElsewhere = options_.LoadPreference().DeletedElsewhere}));
  }
  // After the lock is released, so the woken step needn't wait for this call.
  if (on) Kick();
  return GetSyncStatus({});
}

Result<SyncStatus> ProfileSync::DeleteSyncedProfile(const Context& context) {
  const auto who = options_.Who();
  if (!who)
    return i18n::Errorf("sign in to delete the profile kept in your account",
                        "entre na sua conta para excluir o perfil guardado nela");
  std::lock_guard lock(mutex_);  // an upload that comes after the deletion would undo it
  // If the service refuses, nothing has changed here yet. The local profile stays in any case;
  // only the sync is switched off and its last state forgotten.
  TRY(who->Client->DeleteProfile(context, options_.Device));
  TRY(options_.SavePreference({.On = false}));
  conflict_.reset();
  other_.reset();
  TRY(memory().SetLast({}));
  return status();
}

}  // namespace quillon::sync
