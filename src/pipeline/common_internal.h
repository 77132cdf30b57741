#pragma once
// What every part of the pipeline uses: the database, the clock, the profile, events to the page; and how parts judge
// failures and move jobs.
//
// Locks guard a few fields. None is held across a call of a collaborator, an event, or a wait; a Turn may be. Where two
// are needed, they are taken in this order:
//
//   review queue → tailoring
//   settings → board picks → learned boards → title classes
//   the database's own, last of all
//
// Status changes are conditional (Store::SetJobStatusIf, moveStatus): they name the status that was read.
#include <filesystem>
#include <string>
#include <string_view>

#include "base/json.h"
#include "pipeline/options.h"
#include "store/job_records.h"
#include "store/set_aside.h"

namespace quillon::pipeline {

class Common {
 public:
  explicit Common(const Options& options);

  store::Store& store;
  const Clock& clock;
  Program& program;
  const std::filesystem::path filesDir;  // of documents and screenshots
  const std::string owner;               // this process and this Service, for leases

  Time now() const { return clock.now(); }
  Result<profile::Profile> profile(const Context& context) const { return program.Profile(context); }
  // Whom the program works for: the account, and whose data these are, which may change long after he has signed in.
  std::string person() const;
  // Asked before something is kept that was begun for this person: nothing that was made for one may go out in the name
  // of the next.
  Result<void> checkPerson(std::string_view before) const;

  // Sends an event to the page. Never under a lock.
  template <class T>
  void emit(std::string_view event, const T& payload) const {
    program.Emit(std::string(event), json::writeForPage(payload));
  }
  void changed() const { program.Emit("jobs:changed", "{}"); }  // lists of jobs should be read again

  // Notes one AI task in the local log and counts it for the run, when there is one.
  void recordUsage(std::string_view task, int64_t* calls = nullptr) const;

  // Moves a job from the status that the record was read with. An error when the job has moved since.
  Result<void> moveStatus(const store::JobRecord& job, std::string_view to, std::string_view reason) const;
};

// What is missing of the posting is read at its source, within 15 seconds. Unchanged when that can't be done.
store::JobRecord ensureDetails(const Common& common, Discoverer& discoverer, const Context& context,
                               store::JobRecord job);

// Why the job has its status: the reason that the database keeps beside it, empty for a status that has none.
std::string_view reasonOf(const store::JobRecord& job);

// Why a job whose posting has gone was set aside.
using store::ClosedReason, store::ExpiredReason;  // RestoreExpired may bring back the second

// "Engineer at Acme", in the interface's language.
std::string titleAtCompany(const jobs::Job& job);

// "source:slug", under which boards are remembered.
inline std::string boardKey(const jobs::Board& board) { return board.Source + ":" + board.Slug; }

// ---- judging failures ---------------------------------------------------------------------------------------------

// Somebody ended the work: no failure of the job that it was for. A time limit is none.
inline bool wasCancelled(const Error& error) { return error.is(ErrCancelled); }
// The same for work that ran under this context, whatever a collaborator's error says of its end.
inline bool givenUp(const Context& context, const Error& error) {
  return wasCancelled(error) || (context.ended() && wasCancelled(context.check().error()));
}
// Nobody is signed in with the Quillon service: asking again later needs no pause.
bool signedOut(const Error& error);

}  // namespace quillon::pipeline
