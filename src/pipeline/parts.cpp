#include <unistd.h>

#include "base/digest.h"
#include "i18n/i18n.h"
#include "pipeline/applying/attempts_internal.h"
#include "pipeline/applying/form_answers_internal.h"
#include "pipeline/automatic/auto_internal.h"
#include "pipeline/automatic/auto_jobs_internal.h"
#include "pipeline/automatic/auto_loop_internal.h"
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
#include "pipeline/queue/wishes_internal.h"
#include "pipeline/runs/rechecks_internal.h"
#include "pipeline/runs/runs_internal.h"
#include "pipeline/settings_internal.h"
#include "store/state_keys.h"
#include "store/store.h"
#include "tasks/refusal.h"

namespace quillon::pipeline {
namespace {

Options withDefaults(Options options) {
  if (!options.Clock) options.Clock = &Clock::system();
  if (options.FilesDir.empty()) options.FilesDir = options.Store->Dir() / "files";
  return options;
}

}  // namespace

Parts::Parts(Options given)
    : options(withDefaults(std::move(given))),
      store(*options.Store),
      owner(fmt::format("{}:{}", getpid(), randomHex(8))),
      brain(std::make_unique<Brain>(*options.Tasks, [this] { return store.Achievements(); })),
      background(std::make_unique<Background>()),
      titles(std::make_unique<TitleBook>(*this)),
      learned(std::make_unique<LearnedBoards>(*this)),
      picks(std::make_unique<BoardPicks>(*this)),
      settings(std::make_unique<SettingsBook>(*this)),
      autoMode(std::make_unique<AutoMode>(*this)),
      rules(std::make_unique<Rules>(*this)),
      scoring(std::make_unique<Scoring>(*this)),
      tailoring(std::make_unique<Tailoring>(*this)),
      wishes(std::make_unique<Wishes>(*this)),
      review(std::make_unique<ReviewQueue>(*this)),
      desk(std::make_unique<JobDesk>(*this)),
      expiry(std::make_unique<ExpiryChecks>(*this)),
      rechecks(std::make_unique<Rechecks>(*this)),
      runs(std::make_unique<Runs>(*this)),
      manualAnswers(std::make_unique<ManualAnswers>(*this)),
      manualJobs(std::make_unique<ManualJobs>(*this)),
      linkedIn(std::make_unique<LinkedInJobs>(*this)),
      questions(std::make_unique<QuestionDesk>(*this)),
      formAnswers(std::make_unique<FormAnswers>(*this)),
      attempts(std::make_unique<Attempts>(*this)),
      autoJobs(std::make_unique<AutoJobs>(*this)),
      autoLoop(std::make_unique<AutoLoop>(*this)) {}

Parts::~Parts() {
  autoLoop->StopAuto();
  runs->stopScheduler();
  background->stop();
}

Result<profile::Profile> Parts::profile(const Context& context) const { return options.Program->Profile(context); }

std::string Parts::person() const {
  return fmt::format("{}\n{}", options.Program->Account(), store.Get(store::PersonKey).value_or(""));
}

Result<void> Parts::checkPerson(std::string_view before) const {
  if (person() == before) return {};
  return i18n::Errorf("the account changed meanwhile: start this again",
                      "a conta mudou enquanto isso: comece isto de novo");
}

void Parts::changed() const { options.Program->Emit("jobs:changed", "{}"); }

bool Parts::canAutoApply(const jobs::Job& job) const { return options.Applier && options.Applier->CanAutoApply(job); }
bool Parts::canAutoSend(const jobs::Job& job) const { return canAutoApply(job) && options.Applier->AutoReady(job); }
bool Parts::canTryApply(const jobs::Job& job) const {
  return canAutoApply(job) || (options.Applier && options.Applier->CanTryApply(job));
}
bool Parts::needsAdapterPin(const jobs::Job& job) const {
  return options.Applier && options.Applier->NeedsAdapterPin(job);
}

void Parts::recordUsage(std::string_view task, int64_t* calls) const {
  (void)store.AddUsage({std::string(task), now()});  // a local statistic: the answer that was paid for counts more
  if (calls) ++*calls;
}

Result<tasks::AnswerQuestionResponse> Parts::Answer(const Context& context,
                                                    const tasks::AnswerQuestionRequest& request) const {
  auto answer = brain->Answer(context, request);
  if (answer) recordUsage("answer_question");
  return answer;
}

bool signedOut(const Error& error) {
  if (error.is(tasks::ErrNotSignedIn) || error.is(tasks::ErrSignedOut)) return true;
  const auto* refusal = error.as<tasks::Error>();
  return refusal && refusal->Status == 401;
}

// ---- Background ---------------------------------------------------------------------------------------------------

bool Background::run(std::function<void(const Context&)> work) {
  std::lock_guard lock(starting_);
  if (life_.ended()) return false;
  tasks_.run("pipeline.background", [this, work = std::move(work)] { work(life_); });
  return true;
}

void Background::stop() {
  {
    std::lock_guard lock(starting_);
    life_.cancel();
  }
  tasks_.wait();
}

}  // namespace quillon::pipeline
