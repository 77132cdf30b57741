// From a release in the catalog to the package in use: downloaded and checked, approved, installed while nobody
// applies.
#include "base/digest.h"
#include "integrations/ledger_internal.h"
#include "integrations/manager.h"

namespace quillon::integrations {

// One piece of work for one integration, handed from step to step of a Pass. For a fallback, data
// stays empty, since download() fetches nothing for it.
struct Manager::Job {
  enum Kind {
    update,
    repair,    // download the package in use again
    fallback,  // go back to this build's package
  } kind;
  Release release;
  std::string data;  // once it has come
};

namespace {

// Fills only what install() compares and records. Size and URL are left out, so such a release
// belongs in a fallback job and not in stage().
Release ofBundled(const Package& package) {
  return {.ID = package.ID, .Version = package.Version, .Digest = package.Digest, .Policy = package.Policy};
}

const Error changedMeanwhile{"integration release or site permissions changed during the update; check again"};

}  // namespace

// What the user is told of an integration until something succeeds for it.
void Manager::failed(std::string_view id, const Error& error) {
  // Takes the lock itself, so the caller must not hold it. A later failure of the same integration
  // replaces the earlier text.
  const std::unique_lock lock(mutex_);
  ledger_->Failures[std::string(id)] = error.text();
  ledger_->Refresh();
}

// Makes the release's package lie here, checked, and answers it.
Result<std::string> Manager::stage(const Context& context, const Release& release) {
  // Tries three sources in order: this build's own package, the file kept under the digest, and
  // the network. The lock is held only to copy data out, so a slow download doesn't block readers
  // of the state. Whatever the source, ValidatePackage has to accept the data before it is
  // returned.
  std::optional<std::string> data;
  {
    const std::shared_lock lock(mutex_);
    const auto bundled = ledger_->Bundled.find(release.ID);
    if (bundled != ledger_->Bundled.end() && bundled->second.Digest == release.Digest) data = bundled->second.Data;
  }
  if (data) {
    TRY(ValidatePackage(release, *data));
    return *std::move(data);
  }
  // The range is checked before the size is cast to size_t, where a size of -1 would become an
  // enormous number.
  if (!ValidDigest(release.Digest) || release.Size < 1 || release.Size > int64_t(MaxPackageSize))
    return fail("invalid package size or digest");
  const files::fs::path path = ledger_->PackagePath(release.Digest);
  // A file that can't be read or has another size is no error here; the package is then downloaded
  // and written again.
  if (auto cached = ReadPackage(path, release.Digest); cached && cached->size() == size_t(release.Size)) {
    TRY(ValidatePackage(release, *cached));
    return cached;
  }
  data = TRY(FetchPackage(context, http_, credentials_.get(), release.URL, size_t(release.Size)));
  // Size and digest are compared before anything is parsed or written, so a wrong answer never
  // lands under the path of this digest.
  if (data->size() != size_t(release.Size) || sha256Hex(*data) != release.Digest)
    return fail("integration package integrity mismatch");
  TRY(ValidatePackage(release, *data));
  {
    const Saving saving = beginSaving();
    TRY(WriteDurably(path, *data));
  }

  // It may be one of this build that was still missing.
  std::optional<Package> missing;
  {
    const std::shared_lock lock(mutex_);
    const auto found = ledger_->Missing.find(release.ID);
    if (found != ledger_->Missing.end() && found->second.Digest == release.Digest) missing = found->second;
  }
  // The entry was copied under the lock, and adopt() is called after the lock is released. Its
  // result is ignored because the caller's package is complete either way.
  if (missing) {
    missing->Data = *data;
    (void)adopt(*std::move(missing));
  }
  return *std::move(data);
}

// Nobody has decided on a package that was just staged: another copy of the program may have tidied it away.
void Manager::keepHere(const Release& release, const std::string& data) const {
  // Callers hold a Saving but not the lock, since this may write to the disk. A failed write is
  // ignored.
  if (!ledger_->CachedOK(release.Digest)) (void)WriteDurably(ledger_->PackagePath(release.Digest), data);
}

// Downloads and checks one release without installing it. The network's turn is held throughout
// and everything shares the 45 seconds, waiting for the turn included. The release is chosen under
// the lock, staged without it, and judged again before the choice is saved.
Result<Release> Manager::CheckOne(const Context& context, std::string_view id) {
  if (id.empty()) return fail("integration ID is required");
  const Context limited = context.withTimeout(45s);
  const Turn::Hold turn = TRY(network_.take(limited));
  bool stale;
  {
    const std::shared_lock lock(mutex_);
    stale = ledger_->Stale();
  }
  if (stale) TRY(refresh(limited));

  Release release;
  {
    const std::shared_lock lock(mutex_);
    if (!ledger_->View.Enabled) return fail(ErrUpdatesDisabled);
    if (ledger_->Catalog->Expires.isZero() || ledger_->Expired()) return fail(ErrCheckFirst);
    const std::string_view selected = ledger_->Selected(id);
    const Release* found = ledger_->Catalog->find(id, selected);
    if (!found || !found->Usable() || !ledger_->Allowed(*found) || selected == ledger_->Active(id))
      return fail("{} for {}", ErrNoNewerRelease, id);
    // A release whose policy the user hasn't accepted isn't even downloaded, unless exactly this
    // release is already pending.
    if (!ledger_->PolicyApproved(id, found->Policy) && !ledger_->IsPending(*found))
      return fail("{}: {}", ErrNeedsReview, id);
    release = *found;
  }
  const auto staged = stage(limited, release);
  if (!staged) {
    failed(id, staged.error());
    return fail(staged.error());
  }

  const Saving saving = beginSaving();
  keepHere(release, *staged);
  const std::unique_lock lock(mutex_);
  const std::string approval = ApprovalKey(release);
  // The lock was free during the download, so the catalog or the user's choices may have changed.
  // Without this second look an approval could be recorded for a release that no longer qualifies.
  if (!ledger_->Stageable(id, approval) ||
      (!ledger_->PolicyApproved(id, release.Policy) && !ledger_->IsPending(release)))
    return fail("{} (during the check)", ErrReleaseChanged);
  Choices& choices = ledger_->Saved.Choices;
  const Choices before = choices;
  choices.Staged[release.ID] = approval;
  // Staged only notes that the package lies ready. Pending is what a later pass installs, so with
  // automatic updates off the package waits for the user.
  if (ledger_->Saved.AutoUpdate) choices.Pending[release.ID] = approval;
  TRY(ledger_->SaveOr(before));
  ledger_->Failures.erase(release.ID);
  ledger_->Refresh();
  return release;
}

// ---- one pass over all integrations, or one -----------------------------------------------------------------------

// Its steps in their order. Each is given what the one before left to do.
struct Manager::Pass {
  // The references and the view point to the arguments of update(), so a Pass must not outlive
  // that call.
  Manager& manager;
  const Context& context;
  const Mode mode;
  const std::string_view only;  // the integration that Mode::one is for
  const std::optional<Approval>& approval;
  // Failures are collected instead of returned at once, so that one broken integration doesn't
  // keep the others from updating. update() joins them at the end.
  std::vector<Error> failures = {};
  Ledger& ledger = *manager.ledger_;

  Result<std::vector<Job>> plan() const;
  Result<std::vector<Job>> download(std::vector<Job> jobs);
  std::vector<Job> approve(std::vector<Job> jobs);
  void install(const std::vector<Job>& jobs);

 private:
  struct Eligibility {
    // Both false means that there is nothing to do for this release; it isn't a failure.
    bool eligible = false, needsApproval = false;
  };
  Eligibility judge(const Release& release) const;  // under the lock
};

// The caller holds the network's turn.
Result<void> Manager::update(const Context& context, Mode mode, std::string_view only,
                             const std::optional<Approval>& approval) {
  // Declared first and therefore run last, on each way out, early errors included. It takes the
  // lock, which by then the steps have released, and replaces passing states such as
  // "downloading".
  const Finally shown([&] {
    const std::unique_lock lock(mutex_);
    ledger_->Refresh();
  });
  Pass pass{*this, context, mode, only, approval};
  std::vector<Job> jobs = TRY(pass.plan());
  jobs = TRY(pass.download(std::move(jobs)));
  const Saving saving = beginSaving();
  jobs = pass.approve(std::move(jobs));
  if (!jobs.empty()) pass.install(jobs);
  return joined(std::move(pass.failures));
}

// A pending release needs no further approval. Otherwise pendingOnly stops without asking for one,
// and the other modes accept either a matching approval of this call or a policy accepted before.
// An approval for digest "a" doesn't cover digest "b", even with the same policy.
Manager::Pass::Eligibility Manager::Pass::judge(const Release& release) const {
  const std::string text = ApprovalKey(release);
  if (!ledger.Stageable(release.ID, text)) return {};
  if (ledger.IsPending(release)) return {.eligible = true};
  if (mode == Mode::pendingOnly) return {};
  const bool approved = approval && approval->ID == release.ID && approval->Digest == release.Digest &&
                        approval->Policy == release.Policy;
  if (approved || ledger.PolicyApproved(release.ID, release.Policy)) return {.eligible = true};
  return {.needsApproval = true};
}

Result<std::vector<Manager::Job>> Manager::Pass::plan() const {
  const auto concerns = [&](std::string_view id) { return mode != Mode::one || id == only; };
  std::vector<Job> jobs;
  bool needsApproval = false, updates = false;
  {
    const std::shared_lock lock(manager.mutex_);
    if (!ledger.View.Enabled) return fail(ErrUpdatesDisabled);
    if (ledger.Catalog->Expires.isZero() || ledger.Expired()) return fail(ErrCheckFirst);
    // A damaged package is preferably fetched again under the same digest. If the catalog no
    // longer offers it, or its policy isn't approved, this build's package takes over; without one
    // there is no job.
    for (const auto& [id, digest] : ledger.Saved.Choices.Active) {
      if (!concerns(id) || !ledger.NeedsRepair(id)) continue;
      const Release* release = ledger.Catalog->find(id, digest);
      if (release && release->Usable() && ledger.Allowed(*release) && ledger.PolicyApproved(id, release->Policy))
        jobs.push_back({Job::repair, *release});
      else if (const Package* bundled = ledger.BundledFallback(id))
        jobs.push_back({Job::fallback, ofBundled(*bundled)});
    }
    for (const Release& release : ledger.Catalog->Releases) {
      if (!concerns(release.ID)) continue;
      const auto [eligible, needs] = judge(release);
      needsApproval |= needs;
      updates |= eligible;
      if (eligible) jobs.push_back({Job::update, release});
    }
  }
  // Only a request for a single integration has to explain why nothing happens; a pass over all
  // succeeds with an empty list. A needed review is named before a missing update.
  if (mode == Mode::one && !updates) {
    if (needsApproval) return fail("{}: {}", ErrNeedsReview, only);
    if (jobs.empty()) return fail(ErrNoCompatibleUpdate);
  }
  // Stable, so that for the same id a repair or fallback stays ahead of the update, as they were
  // added above.
  std::ranges::stable_sort(jobs, {}, [](const Job& job) { return job.release.ID; });
  return jobs;
}

// Fails only when the context has ended.
Result<std::vector<Manager::Job>> Manager::Pass::download(std::vector<Job> jobs) {
  {
    const std::unique_lock lock(manager.mutex_);
    for (const Job& job : jobs)
      for (IntegrationInfo& info : ledger.View.Integrations)
        if (info.ID == job.release.ID && job.kind != Job::fallback)
          info.Status = "downloading", info.Error = info.ErrorCode = "";
  }
  // Side by side and not for ever: what has come is installed, whoever else keeps it waiting.
  const Context loading = context.withTimeout(45s);
  // One slot for each job: the parallel tasks write only to their own index and need no lock.
  std::vector<std::optional<Error>> missed(jobs.size());
  inParallel(context, "integration updates", jobs.size(), 8, [&](size_t i) {
    Job& job = jobs[i];
    if (job.kind == Job::fallback) return;
    if (auto staged = manager.stage(loading, job.release))
      job.data = *std::move(staged);
    else
      missed[i] = staged.error();
  });
  // Checks the caller's context and not the one with 45 seconds. A download that ran out of time
  // only counts as missed, and the rest goes on; a cancelled caller ends the whole pass.
  TRY(context.check());
  std::vector<Job> ready;
  for (size_t i = 0; i < jobs.size(); ++i) {
    Job& job = jobs[i];
    // A copy, because the job may be replaced or moved below while the id is still needed.
    const std::string id = job.release.ID;
    // A repair that can't be downloaded turns into a fallback, and its error is dropped. A failed
    // update has no such way out and is reported.
    if (missed[i] && job.kind == Job::repair) {
      const std::shared_lock lock(manager.mutex_);
      if (const Package* bundled = ledger.BundledFallback(id)) {
        job = {Job::fallback, ofBundled(*bundled)};
        missed[i].reset();
      }
    }
    if (!missed[i]) {
      ready.push_back(std::move(job));
      continue;
    }
    manager.failed(id, *missed[i]);
    failures.push_back(errorf("{}: {}", id, *missed[i]));
  }
  return ready;
}

// From here on an update survives a busy program and a kill.
std::vector<Manager::Job> Manager::Pass::approve(std::vector<Job> jobs) {
  // The files are put back before the lock is taken, and before any approval that names them is
  // saved.
  for (const Job& job : jobs)
    if (job.kind != Job::fallback) manager.keepHere(job.release, job.data);
  const std::unique_lock lock(manager.mutex_);
  Choices& choices = ledger.Saved.Choices;
  const Choices before = choices;
  std::vector<Job> approved;
  bool changed = false;
  for (Job& job : jobs) {
    const Release& release = job.release;
    const bool there = job.kind == Job::update && ledger.Active(release.ID) == release.Digest;
    // A repair ends here: the active digest stays the same and its file is back, so there is
    // nothing left to install.
    if (job.kind == Job::repair || there) {  // another copy of the program may have installed it
      ledger.Failures.erase(release.ID);
    } else if (job.kind == Job::update && !judge(release).eligible) {
      ledger.Failures[release.ID] = changedMeanwhile.text();
      failures.push_back(errorf("{}: {}", release.ID, changedMeanwhile));
    } else {
      // Pending is written and saved before install() runs. If the gate turns out to be closed,
      // ResumePending can carry on from there.
      if (job.kind == Job::update && !ledger.IsPending(release)) {
        choices.Pending[release.ID] = ApprovalKey(release);
        changed = true;
      }
      approved.push_back(std::move(job));
    }
  }
  if (!changed) return approved;
  // If the approvals can't be saved, nothing is installed, fallbacks included, since update()
  // skips install() for an empty list.
  if (const auto saved = ledger.SaveOr(before); !saved) {
    for (const Job& job : approved) ledger.Failures[job.release.ID] = saved.error().text();
    failures.push_back(saved.error());
    return {};
  }
  return approved;
}

// Unless somebody applies: then it waits.
void Manager::Pass::install(const std::vector<Job>& jobs) {
  Gate* const applying = manager.config_.Applying;
  Gate::Hold closed;
  // The gate is only tried, never waited for, and is closed before the lock is taken. Updates need
  // no message, as they remain in Pending. A fallback is recorded nowhere else, so the user is
  // told. Without a gate the installation simply goes on.
  if (applying && !(closed = applying->tryClose())) {
    const std::unique_lock lock(manager.mutex_);
    for (const Job& job : jobs)
      if (job.kind == Job::fallback)
        ledger.Failures[job.release.ID] =
            "The downloaded integration package is damaged. The bundled version will be restored when no application "
            "is running.";
    return;
  }
  // The last chance to cancel: from here on the choices change and are saved in one go.
  if (const auto checked = context.check(); !checked) {
    failures.push_back(checked.error());
    return;
  }
  const std::unique_lock lock(manager.mutex_);
  Choices& choices = ledger.Saved.Choices;
  const Choices before = choices;
  std::vector<std::string> installed;
  for (const auto& [kind, release, data] : jobs) {
    const std::string& id = release.ID;
    if (kind == Job::fallback) {
      // The lock was released since planning, so each job is checked again. One that was settled
      // meanwhile is skipped without an error.
      const Package* bundled = ledger.BundledFallback(id);
      if (!bundled || bundled->Digest != release.Digest || !ledger.NeedsRepair(id)) continue;
    } else if (!ledger.IsPending(release) || !judge(release).eligible) {
      continue;
    }
    std::string& active = choices.Active[id];
    // Previous has to be set before active is overwritten. With "a" active, installing "b" leaves
    // Previous at "a"; installing "b" once more changes nothing there, so the way back isn't lost.
    if (!active.empty() && active != release.Digest) choices.Previous[id] = active;
    active = release.Digest;
    choices.Approved[id] = release.Policy;
    choices.Grants[id][release.Digest] = release.Policy;
    choices.Pending.erase(id);
    // An approval is the digest, "|" and the policy, so the comparison includes the "|". If
    // another release was staged meanwhile, its entry stays.
    if (const auto staged = choices.Staged.find(id);
        staged != choices.Staged.end() && staged->second.starts_with(release.Digest + "|"))
      choices.Staged.erase(staged);
    installed.push_back(id);
  }
  ledger.Prune();
  if (const auto saved = ledger.SaveOr(before); !saved) {
    for (const std::string& id : installed) ledger.Failures[id] = saved.error().text();
    failures.push_back(saved.error());
    return;
  }
  for (const std::string& id : installed) ledger.Failures.erase(id);
  // Comes after the successful save. If files went first and the save failed, the state on the
  // disk could still name packages that are gone.
  ledger.RemoveUnreferenced();
}

Result<void> Manager::Update(const Context& context, std::string_view id) {
  const Turn::Hold turn = TRY(network_.take(context));
  return update(context, id.empty() ? Mode::all : Mode::one, id);
}

Result<void> Manager::UpdateApproved(const Context& context, std::string_view id, std::string_view digest,
                                     std::string_view policy) {
  const Turn::Hold turn = TRY(network_.take(context));
  {
    const std::shared_lock lock(mutex_);
    const Release* release = ledger_->Catalog->find(id, digest);
    // The user approved one particular digest and policy. If the catalog now selects another
    // digest, or the policy differs, the approval doesn't carry over. judge() compares them again
    // later, because the lock is released before update().
    if (!release || digest.empty() || digest != ledger_->Selected(id) || release->Policy != policy)
      return fail(ErrReleaseChanged);
    if (!ledger_->Allowed(*release)) return fail(ErrBetaUpdate);
  }
  return update(context, Mode::one, id, Approval{std::string(id), std::string(digest), std::string(policy)});
}

Result<void> Manager::ResumePending(const Context& context) {
  const Context limited = context.withTimeout(120s);
  const Turn::Hold turn = TRY(network_.take(limited));
  {
    // What a full disk refused stops every application until it is saved.
    const Saving saving = beginSaving();
    const std::unique_lock lock(mutex_);
    if (ledger_->TrustError && ledger_->Save()) {
      ledger_->View.Error = ledger_->View.ErrorCode = "";
      ledger_->Refresh();
    }
  }
  {
    const std::shared_lock lock(mutex_);
    const Choices& choices = ledger_->Saved.Choices;
    // With nothing pending and nothing damaged this succeeds without a pass, even where plan()
    // would refuse because updates are disabled or the catalog has expired.
    if (choices.Pending.empty() &&
        std::ranges::none_of(choices.Active, [&](const auto& entry) { return ledger_->NeedsRepair(entry.first); }))
      return {};
  }
  return update(limited, Mode::pendingOnly);
}

// ---- settings -----------------------------------------------------------------------------------------------------

Result<void> Manager::SetAutoUpdate(bool on) {
  const Saving saving = beginSaving();
  const std::unique_lock lock(mutex_);
  // The old value is put back if saving fails, so that memory and disk agree.
  const bool before = std::exchange(ledger_->Saved.AutoUpdate, on);
  auto saved = ledger_->Save();
  if (!saved) ledger_->Saved.AutoUpdate = before;
  ledger_->Refresh();
  return saved;
}

Result<void> Manager::SetBetaEnabled(bool on) {
  const Saving saving = beginSaving();
  std::vector<std::string> betas;
  {
    const std::shared_lock lock(mutex_);
    if (ledger_->Saved.Beta == on) return {};
    if (!on)
      for (const auto& [id, digest] : ledger_->Saved.Choices.Active)
        if (ledger_->IsBeta(id, digest)) betas.push_back(id);
  }
  // While somebody applies, an installed beta stays where it is; it only can't be used for another application.
  Gate::Hold closed;
  // Only the switch of installed betas is dropped here; the setting itself still changes. The gate
  // is tried without the lock, as in install(), and stays closed until the new choices are saved.
  if (!betas.empty() && config_.Applying && !(closed = config_.Applying->tryClose())) betas.clear();

  const std::unique_lock lock(mutex_);
  Choices& choices = ledger_->Saved.Choices;
  const Choices before = choices;
  ledger_->Saved.Beta = on;
  if (!on) ledger_->Prune();  // forgets betas that were approved but not installed
  // With beta "b2" active and "s1" as fallback, Active becomes "s1" and Previous "b2". Without a
  // fallback the beta stays active.
  for (const std::string& id : betas)
    if (std::string stable = ledger_->Fallback(id); !stable.empty())
      choices.Previous[id] = std::exchange(choices.Active[id], std::move(stable));
  auto saved = ledger_->SaveOr(before);
  // Equal values returned early above, so !on is the value from before.
  if (!saved) ledger_->Saved.Beta = !on;
  ledger_->Refresh();
  return saved;
}

}  // namespace quillon::integrations
