#pragma once
// What stands behind the Service: small classes, each with one subject, its own state, its own lock and its own file.
// Here they are built, each from those above it: whom a part uses stands in its constructor, and nobody reaches another
// one through this record but the Service and the tests.
//
// Work that outlives its caller runs through `background`, and only there, so that quitting can end it. What a run does
// is drawn in run_internal.h. Operations that the Service forwards keep their names; the others begin with a small
// letter.
#include <memory>

#include "pipeline/common_internal.h"

namespace quillon::pipeline {

class Attempts;       // attempts_internal.h       dry runs and submits, one at a time
class AutoJobs;       // auto_jobs_internal.h      what automatic mode applies to next, what it leaves to the user
class AutoLoop;       // auto_loop_internal.h      sends applications by itself
class AutoMode;       // auto_internal.h           consent, pauses, status
class Background;     // background_internal.h     tasks that nobody waits for
class BoardPicks;     // picks_internal.h          which boards the service picks for the candidate
class Brain;          // brain_internal.h          what the service is asked about jobs
class ExpiryChecks;   // expiry_internal.h         queued postings that have closed
class FillableForms;  // fillable_forms_internal.h which forms can be filled in
class FormAnswers;    // form_answers_internal.h   questions of an application form, kept answers
class JobDesk;        // jobs_internal.h           lists, one job's details, the user's moves, the dashboard
class JobViews;       // views_internal.h          jobs as the page sees them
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
class Waker;          // waker_internal.h          wakes automatic mode
class Wishes;         // wishes_internal.h         what the user's wishes say against jobs in the queue

class Parts {
 public:
  explicit Parts(Options given);  // fills in the defaults
  ~Parts();                       // ends automatic mode, the scheduler and the background work first
  Parts(const Parts&) = delete;
  Parts& operator=(const Parts&) = delete;

  const Options options;  // Clock and FilesDir are always set
  const Common common;

  const std::unique_ptr<Brain> brain;
  const std::unique_ptr<Background> background;
  const std::unique_ptr<FillableForms> forms;
  const std::unique_ptr<Waker> waker;
  const std::unique_ptr<TitleBook> titles;
  const std::unique_ptr<LearnedBoards> learned;
  const std::unique_ptr<BoardPicks> picks;
  const std::unique_ptr<SettingsBook> settings;
  const std::unique_ptr<Rules> rules;
  const std::unique_ptr<Tailoring> tailoring;
  const std::unique_ptr<Wishes> wishes;
  const std::unique_ptr<JobViews> views;
  const std::unique_ptr<Scoring> scoring;
  const std::unique_ptr<ReviewQueue> review;
  const std::unique_ptr<ExpiryChecks> expiry;
  const std::unique_ptr<Rechecks> rechecks;
  const std::unique_ptr<Runs> runs;
  const std::unique_ptr<ManualAnswers> manualAnswers;
  const std::unique_ptr<ManualJobs> manualJobs;
  const std::unique_ptr<LinkedInJobs> linkedIn;
  const std::unique_ptr<QuestionDesk> questions;
  const std::unique_ptr<FormAnswers> formAnswers;
  const std::unique_ptr<AutoJobs> autoJobs;
  const std::unique_ptr<AutoMode> autoMode;
  const std::unique_ptr<Attempts> attempts;
  const std::unique_ptr<JobDesk> desk;
  const std::unique_ptr<AutoLoop> autoLoop;
};

}  // namespace quillon::pipeline
