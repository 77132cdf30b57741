/*
 * Builds the parts of the pipeline from the options, connects them and ends their work when the
 * pipeline goes away. Missing options are filled in first, because the parts read the completed
 * copy. Each part then gets references to parts built before it, while the unique_ptrs in Parts
 * own them all, so the order of construction is also the order of dependence. On the way out, work
 * that runs by itself is stopped while all parts still exist.
 */
#include "base/digest.h"
#include "base/files.h"
#include "base/text.h"
#include "pipeline/applying/attempts_internal.h"
#include "pipeline/applying/fillable_forms_internal.h"
#include "pipeline/applying/form_answers_internal.h"
#include "pipeline/automatic/auto_internal.h"
#include "pipeline/automatic/auto_jobs_internal.h"
#include "pipeline/automatic/auto_loop_internal.h"
#include "pipeline/automatic/waker_internal.h"
#include "pipeline/background_internal.h"
#include "pipeline/boards/learned_internal.h"
#include "pipeline/boards/picks_internal.h"
#include "pipeline/boards/titles_internal.h"
#include "pipeline/byhand/inbox_internal.h"
#include "pipeline/byhand/linkedin_jobs_internal.h"
#include "pipeline/byhand/manual_answers_internal.h"
#include "pipeline/byhand/manual_jobs_internal.h"
#include "pipeline/judging/brain_internal.h"
#include "pipeline/judging/rules_internal.h"
#include "pipeline/judging/scoring_internal.h"
#include "pipeline/parts_internal.h"
#include "pipeline/queue/expiry_internal.h"
#include "pipeline/queue/jobs_internal.h"
#include "pipeline/queue/review_internal.h"
#include "pipeline/queue/tailoring_internal.h"
#include "pipeline/queue/views_internal.h"
#include "pipeline/queue/wishes_internal.h"
#include "pipeline/runs/rechecks_internal.h"
#include "pipeline/runs/runs_internal.h"
#include "pipeline/settings_internal.h"
#include "store/store.h"

namespace quillon::pipeline {
namespace {

// Works on its own copy and returns it. Store must be set, as it is used here when no folder is
// given. The other options stay as they are: an empty SendPause or a null Applier is passed on and
// has a meaning of its own.
Options withDefaults(Options options) {
  if (!options.Clock) options.Clock = &Clock::system();
  // With a store in "/data", documents and screenshots go to "/data/files".
  if (options.FilesDir.empty()) options.FilesDir = options.Store->Dir() / "files";
  return options;
}

// A digest of the id that the system has given this computer when it was installed. That id isn't in the data folder,
// so a copy of the data doesn't contain it, and the digest doesn't reveal it.
std::string computerOf(const Options& options) {
  // A name given in the options wins, and then neither file is read. Otherwise the second file is
  // tried only if the first is missing, unreadable or blank, since each of these leaves the name
  // empty.
  std::string name = options.Computer;
  for (const char* file : {"/etc/machine-id", "/var/lib/dbus/machine-id"})
    if (name.empty()) name = text::trim(files::read(file).value_or(""));
  // Without a name the result is empty. A digest of the fixed text alone would be the same on
  // every such computer and make them look like one. The text in front ties the digest to this
  // use, so the same id hashed for something else gives another value. Changing it would change
  // the identity of every computer.
  return name.empty() ? "" : sha256Hex("quillon, automatic mode: " + name);
}

}  // namespace

// Members are initialised in the order in which the header declares them, whatever the order of
// this list. A new part must be declared below all parts that it uses, or it would be handed a
// pointer that isn't set yet. `given` is moved from in the first step, so everything after it
// reads the member `options`. Tasks, Discoverer and Renderer are dereferenced and must be set;
// Applier is passed as a plain pointer and may be null. The function given to Brain captures
// `this` and reads the achievements from the store when it is called, so Parts must not move.
Parts::Parts(Options given)
    : options(withDefaults(std::move(given))),
      common(options),
      brain(std::make_unique<Brain>(*options.Tasks, [this] { return common.store.Achievements(); })),
      background(std::make_unique<Background>()),
      forms(std::make_unique<FillableForms>(options.Applier.get())),
      waker(std::make_unique<Waker>(common.clock)),
      titles(std::make_unique<TitleBook>(common, *options.Tasks)),
      learned(std::make_unique<LearnedBoards>(common, *options.Tasks, *background, *titles)),
      picks(std::make_unique<BoardPicks>(common, *options.Tasks, *learned, *titles)),
      settings(std::make_unique<SettingsBook>(common, *picks)),
      rules(std::make_unique<Rules>(common, *background, *titles)),
      tailoring(std::make_unique<Tailoring>(common, *brain, *options.Discoverer, *options.Renderer)),
      wishes(std::make_unique<Wishes>(common, *titles)),
      views(std::make_unique<JobViews>(common, *brain, *forms, *tailoring, *wishes)),
      scoring(std::make_unique<Scoring>(common, *brain, *background, *options.Discoverer, *views)),
      review(std::make_unique<ReviewQueue>(common, *background, *scoring, *tailoring, *waker, *wishes)),
      expiry(std::make_unique<ExpiryChecks>(common, *options.Discoverer)),
      rechecks(std::make_unique<Rechecks>(common, *background)),
      runs(std::make_unique<Runs>(RunUses{.common = common,
                                          .discoverer = *options.Discoverer,
                                          .learned = *learned,
                                          .picks = *picks,
                                          .rechecks = *rechecks,
                                          .rules = *rules,
                                          .scoring = *scoring,
                                          .settings = *settings,
                                          .tailoring = *tailoring,
                                          .tasks = *options.Tasks,
                                          .titles = *titles,
                                          .views = *views,
                                          .waker = *waker})),
      manualAnswers(std::make_unique<ManualAnswers>(common, *brain)),
      manualJobs(std::make_unique<ManualJobs>(common, *learned, *rules, *settings, *titles, *views)),
      linkedIn(std::make_unique<LinkedInJobs>(common, *manualJobs, *rules, *titles, *views)),
      questions(std::make_unique<QuestionDesk>(common, *brain, *views)),
      formAnswers(std::make_unique<FormAnswers>(common, *brain)),
      autoJobs(std::make_unique<AutoJobs>(common, *forms, *tailoring, *views, *wishes)),
      autoMode(std::make_unique<AutoMode>(common, *autoJobs, *forms, *waker, computerOf(options))),
      attempts(std::make_unique<Attempts>(Attempts::Uses{.common = common,
                                                         .applier = options.Applier.get(),
                                                         .autoMode = *autoMode,
                                                         .background = *background,
                                                         .brain = *brain,
                                                         .forms = *forms,
                                                         .formAnswers = *formAnswers,
                                                         .review = *review,
                                                         .tailoring = *tailoring,
                                                         .tasks = *options.Tasks})),
      desk(std::make_unique<JobDesk>(common, *attempts, *options.Discoverer, *questions, *runs, *scoring, *views)),
      autoLoop(std::make_unique<AutoLoop>(AutoLoop::Uses{.common = common,
                                                         .attempts = *attempts,
                                                         .autoJobs = *autoJobs,
                                                         .autoMode = *autoMode,
                                                         .discoverer = *options.Discoverer,
                                                         .expiry = *expiry,
                                                         .forms = *forms,
                                                         .scoring = *scoring,
                                                         .waker = *waker,
                                                         .sendPause = options.SendPause})) {}

// The members are destroyed after this body, in reverse order, so autoLoop goes first and
// background is one of the last. A task that was still running then could use a part that is
// already gone: the one that fetches reasons, for example, holds a pointer to Scoring, which is
// destroyed before background. That is why the work is ended here, while all parts are alive.
Parts::~Parts() {
  autoLoop->StopAuto();
  runs->stopScheduler();
  // Comes after the other two, because automatic mode and runs use parts that are given
  // `background`, such as Attempts and Rechecks, and could otherwise still hand it tasks.
  background->stop();
}

}  // namespace quillon::pipeline
