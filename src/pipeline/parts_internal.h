#pragma once
// What stands behind the Service: small classes, each with one subject, its own state, its own lock and its own file.
// They find each other and the outside through this record:
//
//   Result<void> ReviewQueue::QueueForReview(...) {
//     const profile::Profile profile = TRY(parts_.profile(context));
//     ... parts_.tailoring->ensureTailored(context, profile, job) ...
//     parts_.changed();
//   }
//
// Include the header of each part that you call. Operations that the Service forwards keep their names; the others
// begin with a small letter.
//
// Locks guard a few fields. None is held across a call of a collaborator, an event, or a wait; a Turn may be. Where two
// are needed, they are taken in this order:
//
//   review queue → tailoring
//   settings → board picks → learned boards → title classes
//   the database's own, last of all
//
// Status changes are conditional (Store::SetJobStatusIf, moveStatus): they name the status that was read.
//
// Work that outlives its caller runs through `background`, and only there, so that quitting can end it. What a run does
// is drawn in run_internal.h.
#include <memory>
#include <string>
#include <string_view>

#include "base/json.h"
#include "pipeline/options.h"
#include "store/job_records.h"
#include "store/set_aside.h"

namespace quillon::pipeline {

class Attempts;       // attempts_internal.h       dry runs and submits, one at a time
class AutoJobs;       // auto_jobs_internal.h      what automatic mode applies to next, what it leaves to the user
class AutoLoop;       // auto_loop_internal.h      sends applications by itself
class AutoMode;       // auto_internal.h           consent, pauses, status
class Brain;          // brain_internal.h          what the service is asked about jobs
class Background;     // background_internal.h     tasks that nobody waits for
class BoardPicks;     // picks_internal.h          which boards the service picks for the candidate
class ExpiryChecks;   // expiry_internal.h         queued postings that have closed
class FormAnswers;    // form_answers_internal.h   questions of an application form, kept answers
class JobDesk;        // jobs_internal.h           lists, one job's details, the user's moves, the dashboard
class LearnedBoards;  // learned_internal.h        boards seen through postings
class LinkedInJobs;   // linkedin_jobs_internal.h  jobs found on LinkedIn
class ManualAnswers;  // manual_answers_internal.h questions that the user pasted
class ManualJobs;     // manual_jobs_internal.h    jobs added, applied to and answered by hand
class QuestionDesk;   // inbox_internal.h          questions that dry runs left open
class Rechecks;       // rechecks_internal.h       boards whose results come a few minutes after the run
class ReviewQueue;    // review_internal.h         queueing a job, preparing its résumé
class Rules;          // rules_internal.h          who is set aside, who comes back, who comes first
class Runs;           // runs_internal.h           one run at a time
class Scoring;        // scoring_internal.h        a job's score and its reasons
class SettingsBook;   // settings_internal.h       settings with the picks merged in, automatic searches
class Tailoring;      // tailoring_internal.h      a job's documents, one tailoring at a time for each job
class TitleBook;      // titles_internal.h         classes of job titles
class Wishes;         // wishes_internal.h         what the user's wishes say against jobs in the queue

class Parts {
 public:
  explicit Parts(Options given);  // fills in the defaults
  ~Parts();                       // ends automatic mode, the scheduler and the background work first
  Parts(const Parts&) = delete;
  Parts& operator=(const Parts&) = delete;

  const Options options;  // Clock and FilesDir are always set
  store::Store& store;
  const std::string owner;  // this process and this Service, for leases

  const std::unique_ptr<Brain> brain;
  const std::unique_ptr<Background> background;
  const std::unique_ptr<TitleBook> titles;
  const std::unique_ptr<LearnedBoards> learned;
  const std::unique_ptr<BoardPicks> picks;
  const std::unique_ptr<SettingsBook> settings;
  const std::unique_ptr<AutoMode> autoMode;
  const std::unique_ptr<Rules> rules;
  const std::unique_ptr<Scoring> scoring;
  const std::unique_ptr<Tailoring> tailoring;
  const std::unique_ptr<Wishes> wishes;
  const std::unique_ptr<ReviewQueue> review;
  const std::unique_ptr<JobDesk> desk;
  const std::unique_ptr<ExpiryChecks> expiry;
  const std::unique_ptr<Rechecks> rechecks;
  const std::unique_ptr<Runs> runs;
  const std::unique_ptr<ManualAnswers> manualAnswers;
  const std::unique_ptr<ManualJobs> manualJobs;
  const std::unique_ptr<LinkedInJobs> linkedIn;
  const std::unique_ptr<QuestionDesk> questions;
  const std::unique_ptr<FormAnswers> formAnswers;
  const std::unique_ptr<Attempts> attempts;
  const std::unique_ptr<AutoJobs> autoJobs;
  const std::unique_ptr<AutoLoop> autoLoop;

  // ---- what nearly every part needs
  const Clock& clock() const { return *options.Clock; }
  Time now() const { return options.Clock->now(); }
  Result<profile::Profile> profile(const Context& context) const;
  // Whom the program works for: the account, and whose data these are, which may change long after he has signed in.
  std::string person() const;
  // Asked before something is kept that was begun for this person: nothing that was made for one may go out in the name
  // of the next.
  Result<void> checkPerson(std::string_view before) const;

  // Sends an event to the page. Never under a lock.
  template <class T>
  void emit(std::string_view event, const T& payload) const {
    options.Program->Emit(std::string(event), json::writeForPage(payload));
  }
  // Which postings can be filled in: by an adapter of the site; and sent without the user; or perhaps; and by no other
  // adapter than the reviewed one.
  bool canAutoApply(const jobs::Job& job) const;
  bool canAutoSend(const jobs::Job& job) const;
  bool canTryApply(const jobs::Job& job) const;
  bool needsAdapterPin(const jobs::Job& job) const;

  void changed() const;  // "jobs:changed": lists of jobs should be read again

  // Notes one AI task in the local log and counts it for the run, when there is one.
  void recordUsage(std::string_view task, int64_t* calls = nullptr) const;
  // One question to the service.
  Result<tasks::AnswerQuestionResponse> Answer(const Context& context,
                                               const tasks::AnswerQuestionRequest& request) const;

  // ---- moving a job (status.cpp)
  // From the status that the record was read with. An error when the job has moved since.
  Result<void> moveStatus(const store::JobRecord& job, std::string_view to, std::string_view reason) const;
  // What is missing of the posting is read at its source, within 15 seconds. Unchanged when that can't be done.
  store::JobRecord ensureDetails(const Context& context, store::JobRecord job) const;
};

// Why the job has its status: the reason that the database keeps beside it, empty for a status that has none.
std::string_view reasonOf(const store::JobRecord& job);

// Why a job whose posting has gone was set aside.
using store::ClosedReason, store::ExpiredReason;  // RestoreExpired may bring back the second

// ---- judging failures ---------------------------------------------------------------------------------------------

// Somebody ended the work: no failure of the job that it was for. A time limit is none.
inline bool wasCancelled(const Error& error) { return error.is(ErrCancelled); }
// The same for work that ran under this context, whatever a collaborator's error says of its end.
inline bool givenUp(const Context& context, const Error& error) {
  return wasCancelled(error) || (context.ended() && wasCancelled(context.check().error()));
}
// Nobody is signed in with the Quillon service: asking again later needs no pause.
bool signedOut(const Error& error);

// "source:slug", under which boards are remembered.
inline std::string boardKey(const jobs::Board& board) { return board.Source + ":" + board.Slug; }

}  // namespace quillon::pipeline
