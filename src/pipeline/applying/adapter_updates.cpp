// If a dry run has failed because of the site's adapter and there is a newer version of that, it is repeated at once.
#include "i18n/i18n.h"
#include "pipeline/applying/attempts_internal.h"

namespace quillon::pipeline {
namespace {

// Why no update can be used, as the page is told; empty when that is because the work ends.
std::string_view withoutUpdate(const Context& context, const Result<adapters::Identity>& staged) {
  // A version that was staged successfully gets here only when the caller found it unusable, for
  // example because it has the digest that has just failed. So it counts as no update.
  if (staged || staged.error().is(ErrNoNewerRelease)) return "no_update";
  if (staged.error().is(ErrUpdateNeedsApproval)) return "needs_approval";
  return context.ended() ? "" : "error";
}

}  // namespace

// Returns the first attempt unless a usable other version was staged. After that the second
// attempt replaces it, even if it fails too. doneNote changes only when an approval is needed or
// the repeat has filled in the whole form.
Attempted Attempts::retryAfterUpdate(const Context& context, const DryRunOptions& options, const store::JobRecord& job,
                                     DryRunOrder order, Attempted first, std::string& doneNote) {
  const store::ApplyRun& run = first.Run;
  if (run.AdapterFault.empty() || run.AdapterID.empty() || context.ended()) return first;
  const std::string adapter = run.AdapterID;
  const auto tell = [&](std::string_view outcome) {
    common_.emit("apply:adapter-update", AdapterUpdateEvent{adapter, std::string(outcome)});
  };
  // A repeat could do a second time what the first attempt has already done on the site, such as
  // an upload.
  if (run.MayHaveSideEffects()) {
    tell("skipped_side_effects");
    return first;
  }

  const std::string name = applier_->AdapterName(adapter);
  report(job.Job.ID, "updating",
         i18n::Sprintf("Checking for an update to the {} filler…", "Procurando uma atualização do preenchedor da {}…",
                       name));
  const auto staged = applier_->StageAdapterUpdate(context, adapter);
  // The digest decides, not the version number: an equal one means the adapter that has just
  // failed, and without one the two can't be compared.
  const bool usable = staged && staged->AdapterID == adapter && !staged->AdapterDigest.empty() &&
                      staged->AdapterDigest != run.AdapterDigest;
  if (!usable) {
    const std::string_view outcome = withoutUpdate(context, staged);
    if (outcome == "needs_approval")
      doneNote =
          i18n::Sprintf("An update to the {} filler needs your approval: Settings → App → Platform integrations.",
                        "Uma atualização do preenchedor da {} precisa da sua aprovação: Configurações → App → "
                        "Integrações de plataformas.",
                        name);
    if (!outcome.empty()) tell(outcome);
    return first;
  }
  if (context.ended()) return first;

  // The first run is stored before the repeat, so that the second can name its ID in RetryOf. It
  // is copied rather than moved, because its AdapterFault is still read below.
  const store::ApplyRun stored = finishRun(job, first.Run, {.Auto = options.Auto, .Quiet = true});
  order.AdapterOverride = *staged;
  Attempted second = dryRun(context, job, order);
  if (stored.ID) {
    second.Run.RetryOf = stored.ID;
    second.Run.RetryReason = first.Run.AdapterFault;
  }
  // Fields left unfilled count as a failure even without an error, so the note about success needs
  // a complete form.
  if (second.Err || !second.Run.Error.empty() || !second.Run.Unfilled.empty()) {
    tell("updated_still_failing");
    return second;
  }
  doneNote =
      i18n::Sprintf("Filled with the updated {} filler (v{})", "Preenchido com o preenchedor atualizado da {} (v{})",
                    name, second.Run.AdapterVersion.empty() ? staged->AdapterVersion : second.Run.AdapterVersion);
  tell("updated_and_filled");
  return second;
}

}  // namespace quillon::pipeline
