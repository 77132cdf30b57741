/*
 * Decides which calls may work with the program's parts, and hands out what is there. The state is
 * one record behind a mutex: readers take a copy through Now and go on without the lock, while
 * Change edits it in place. Entering looks at such a copy first and asks the gate for a pass last,
 * so a call that comes too early is told about the start and not about the end.
 */
#include "app/core.h"

#include "base/log.h"

namespace quillon::app {

Result<Core::Inside> Core::enter(Needs needs) {
  const Present present = Now();
  // Calls that need only the account go on after a failed start, since that error is about the
  // database.
  if (needs != Needs::account && present.StartError) return fail(*present.StartError);
  if (needs == Needs::account ? !present.Account : !present.Store) return fail(ErrStarting);
  if (needs == Needs::pipeline) {
    if (present.PipelineError) return fail(*present.PipelineError);
    if (!present.Pipeline) return fail(ErrStarting);
  }
  auto pass = Gate.Enter();
  if (!pass) return fail(ErrShuttingDown);
  return Inside{std::move(*pass), present.Account, present.Store, present.Pipeline};
}

bool Core::Background(std::string name, std::function<void(const Context&)> work) {
  auto pass = Gate.Enter();
  if (!pass) return false;
  background_.run(std::move(name),
                  [this, work = std::move(work), pass = std::make_shared<CallGate::Pass>(std::move(*pass))]() mutable {
                    // The pass goes back as soon as the work returns or throws, however long the
                    // task object itself lives on.
                    const Finally leave([&] { pass.reset(); });
                    work(run_);
                  });
  return true;
}

Core::Present Core::Now() const {
  std::lock_guard lock(mutex_);
  return present_;
}

// The change runs under the mutex, which is not recursive: it must not call Now, or anything that
// does, such as Store or Send.
void Core::Change(const std::function<void(Present&)>& change) {
  std::lock_guard lock(mutex_);
  change(present_);
}

Result<store::Store*> Core::Store() const {
  const Present present = Now();
  if (present.StartError) return fail(*present.StartError);
  if (!present.Store) return fail(ErrStarting);
  return present.Store;
}

void Core::Send(std::string event, std::string payload) {
  if (window::Shell* shell = Now().Shell) shell->Emit(std::move(event), std::move(payload));
}

Result<void> Core::OpenURL(std::string address) {
  window::Shell* shell = Now().Shell;
  return shell ? shell->OpenURL(std::move(address)) : fail(ErrStarting);
}

void Core::ProfileChanged() {
  KickSync();
  RefilterJobs();
}

void Core::RefilterJobs() {
  if (pipeline::Service* pipeline = Now().Pipeline) pipeline->RefilterSoon();
}

void Core::KickSync() {
  if (sync::ProfileSync* sync = Now().Sync) sync->Kick();
}

}  // namespace quillon::app
