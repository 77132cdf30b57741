#pragma once
// What all parts of the pipeline use: the database, the clock, the profile and events to the page, and common ways to
// judge failures and to change a job's status.
//
// Mutexes protect only a few members. None of them is held while a collaborator is called, an event is sent or a thread
// waits; a Turn may be. Where two are needed, they are locked in this order:
//
//   review queue → tailoring
//   settings → board picks → learned boards → title classes
//   the database's own, last of all
//
// Status changes are conditional (Store::SetJobStatusIf, moveStatus): they only happen if the job still has the status
// that was read.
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
  const std::filesystem::path filesDir;  // the folder of documents and screenshots
  const std::string owner;               // names this process and this Service as the owner of leases

  Time now() const { return clock.now(); }
  Result<profile::Profile> profile(const Context& context) const { return program.Profile(context); }
  // The person for whom the program works: the account, and the person whose data these are. The latter may change long
  // after a sign-in.
  std::string person() const;
  // Fails if that is no longer the person `before`. Called before results are stored that were begun earlier, so that
  // nothing that was made for one person is sent in the name of another.
  Result<void> checkPerson(std::string_view before) const;

  // Sends an event to the page. Must not be called with a lock held.
  template <class T>
  void emit(std::string_view event, const T& payload) const {
    program.Emit(std::string(event), json::writeForPage(payload));
  }
  void changed() const { program.Emit("jobs:changed", "{}"); }  // tells the page to reload its lists of jobs

  // Writes a request to the service into the local log, and counts it for the run if there is one.
  void recordUsage(std::string_view task, int64_t* calls = nullptr) const;

  // Changes a job's status. Fails if the job no longer has the status with which the record was read.
  Result<void> moveStatus(const store::JobRecord& job, std::string_view to, std::string_view reason) const;
};

// Completes a posting from its source, within 15 seconds. Returns the job unchanged if that fails.
store::JobRecord ensureDetails(const Common& common, Discoverer& discoverer, const Context& context,
                               store::JobRecord job);

// The reason for the job's status, or empty if that status has none.
std::string_view reasonOf(const store::JobRecord& job);

// The reasons of jobs whose posting has closed. RestoreExpired can bring back jobs with the second one.
using store::ClosedReason, store::ExpiredReason;  // RestoreExpired may bring back the second

// "Engineer at Acme", in the interface's language.
std::string titleAtCompany(const jobs::Job& job);

// "source:slug", the key under which a board is stored.
inline std::string boardKey(const jobs::Board& board) { return board.Source + ":" + board.Slug; }

// ---- judging failures ---------------------------------------------------------------------------------------------

// Whether somebody has cancelled the work, so that the job isn't to blame. A time limit isn't a cancellation.
inline bool wasCancelled(const Error& error) { return error.is(ErrCancelled); }
// The same for work with this context, whose end may show in an error of another kind.
inline bool givenUp(const Context& context, const Error& error) {
  return wasCancelled(error) || (context.ended() && wasCancelled(context.check().error()));
}
// Whether nobody is signed in with the Quillon service. Then it can be asked again at any time.
bool signedOut(const Error& error);

}  // namespace quillon::pipeline
