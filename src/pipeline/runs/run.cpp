/*
 * Prepares a run and leads it from the boards to scored jobs. The constructor fixes the rules, the
 * person and the budget from the given profile and settings; discoverAndScreen then judges the
 * stored jobs, reads boards, screens, and finally reports busy sites. An error ends it early only
 * when discover fails.
 */
#include "base/text.h"
#include "pipeline/boards/boards_internal.h"
#include "pipeline/boards/picks_internal.h"
#include "pipeline/boards/titles_internal.h"
#include "pipeline/judging/rules_internal.h"
#include "pipeline/runs/run_internal.h"

namespace quillon::pipeline {

// The members are set in the order of their declaration: `common_` must stay declared before
// `person_`, which calls it.
Run::Run(const RunUses& uses, const Context& context, store::PipelineRun& record,
         const std::optional<FollowUp>& followUp, const profile::Profile& profile, const store::Settings& settings)
    : uses_(uses),
      common_(uses.common),
      context_(context),
      record_(record),
      followUp_(followUp),
      profile_(profile),
      settings_(settings),
      person_(common_.person()),
      targetRoles_(uses.rules.filterPrefs(profile).TargetRoles),
      rules_(uses.rules.newScreening(profile)),
      relevance_(uses.rules.newRelevance(profile)),
      budget_(settings.MaxScorePerRun) {
  for (const store::BoardSetting& board : settings.Boards)
    knownBoards_.push_back({board.Source, board.Slug, board.Company});
}

Result<void> Run::discoverAndScreen() {
  const PickSet picks = uses_.picks.pickOf(profile_, settings_);
  queries_ = picks.Queries;
  // Comes before the boards are read, so that stored jobs which have become outdated no longer
  // count as copies of new ones. A failure here is just noted.
  if (const auto judged = uses_.rules.Refilter(context_); judged.Err) problem("refilter jobs: {}", *judged.Err);

  // A following run reads exactly the boards that were left to it, without companions.
  if (followUp_)
    TRY(discover(followUp_->Boards));
  else
    TRY(discover(withRemoteCompanions(enabledBoards(picks.Companions, settings_), picks.Families, &uses_.titles,
                                      settings_, profile_)));
  screen();
  tellResting();
  return {};
}

// Falls back to the profile from the run's start if the present one can't be read.
profile::Profile Run::candidate() const { return screeningProfile(common_.profile(context_).value_or(profile_)); }

// Adds one line for each source, however many of its boards and postings are left.
void Run::tellResting() {
  for (const auto& [source, left] : resting_) {
    std::vector<std::string> what;
    if (left.boards) what.push_back(fmt::format("{} boards", left.boards));
    if (left.postings) what.push_back(fmt::format("{} job descriptions", left.postings));
    problem("{}: {}: {}", source, ats::ErrNoAnswer, text::join(what, ", "));
  }
}

}  // namespace quillon::pipeline
