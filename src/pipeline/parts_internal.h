#pragma once
// The parts behind the Service. Each is a small class with one subject, its own state, lock and file. They are built
// here, each from the ones above it: a part's constructor names all parts that it uses. Only the Service and the tests
// may reach parts through this record.
//
// Work that goes on after its caller has returned runs through `background`, so that quitting can end it.
// run_internal.h shows what a run does. Functions that the Service passes on keep their names; all others begin with a
// small letter.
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
  explicit Parts(Options given);  // sets the missing options to their defaults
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
