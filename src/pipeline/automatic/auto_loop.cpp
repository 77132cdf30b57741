#include <random>

#include "i18n/i18n.h"
#include "pipeline/automatic/auto_internal.h"
#include "pipeline/automatic/auto_jobs_internal.h"
#include "pipeline/automatic/auto_loop_internal.h"
#include "pipeline/automatic/limits_internal.h"
#include "pipeline/automatic/waker_internal.h"
#include "store/store.h"

namespace quillon::pipeline {
namespace {

// The pause between two applications. People take their time, and sites would notice a program that doesn't.
Duration randomPause() {
  static thread_local std::mt19937_64 random{std::random_device()()};
  return 120s + Duration(std::uniform_int_distribution<int64_t>(0, Duration(360s).count())(random));
}

}  // namespace

// ---- the loop -----------------------------------------------------------------------------------------------------

AutoLoop::AutoLoop(Uses uses)
    : common_(uses.common),
      attempts_(uses.attempts),
      autoJobs_(uses.autoJobs),
      autoMode_(uses.autoMode),
      discoverer_(uses.discoverer),
      expiry_(uses.expiry),
      forms_(uses.forms),
      scoring_(uses.scoring),
      waker_(uses.waker),
      sendPause_(uses.sendPause ? std::move(uses.sendPause) : randomPause) {}

void AutoLoop::StartAuto() {
  if (started_.exchange(true) || life_.ended()) return;
  (void)autoMode_.keepHere();
  task_.run("pipeline.auto", [this] { loop(); });
}

void AutoLoop::StopAuto() {
  life_.cancel();
  task_.wait();
}

void AutoLoop::loop() {
  for (Time next = common_.now(); waker_.wait(life_, next);) {
    const Context context = autoMode_.beginBatch(life_);
    Sent end = Sent::stop;
    (void)guarded("pipeline.auto", [&] { end = batch(context); });  // an exception only ends this batch
    next = common_.now() + 1h;
    (void)guarded("pipeline.auto", [&] { next = nextLook(end); });
    (void)guarded("pipeline.auto", [&] { autoMode_.endBatch(next); });
  }
}

Time AutoLoop::nextLook(Sent end) {
  const Time now = common_.now();
  if (end == Sent::busy) return now + 60s;
  Time next = now + 1h;
  if (const auto profile = common_.profile(Context())) {
    if (const auto again = autoJobs_.nextTry(*profile)) next = std::min(next, std::max(*again, now + 60s));
    const Time tomorrow = (now.startOfDay() + 36h).startOfDay();
    if (capReached(*profile)) next = std::min(next, tomorrow);
  }
  return next;
}

AutoLoop::Sent AutoLoop::batch(const Context& context) {
  int sent = 0;
  const Finally summary([&] {
    if (!sent) return;
    if (const auto today = common_.store.AutoSentSince(common_.now().startOfDay()))
      autoMode_.notifyOnce(AutoMode::News::sent, i18n::T("Auto mode", "Modo automático"),
                           i18n::Sprintf("Sent {} today", "{} enviadas hoje", *today));
  });
  busyForms_ = 0;
  std::set<std::string> tried, triedAgain;
  while (!context.ended()) {
    const auto profile = common_.profile(context);
    if (!profile || !autoMode_.maySend(*profile)) break;
    (void)attempts_.settleSends();
    // The limit begins again tomorrow. Applications that a wrong clock has dated in the future count until a day has
    // passed.
    if (capReached(*profile)) break;
    const auto job = autoJobs_.next(*profile, tried);
    if (!job) break;
    tried.insert(job->Job.ID);
    if (!autoMode_.confirmAccount(context)) return Sent::busy;
    if (!pauseBetween(context)) break;
    const Sent outcome = send(context, job->Job.ID);
    if (outcome == Sent::busy || outcome == Sent::stop) return outcome;
    if (outcome == Sent::again && triedAgain.insert(job->Job.ID).second) tried.erase(job->Job.ID);
    sent += outcome == Sent::yes;
  }
  return Sent::stop;
}

bool AutoLoop::capReached(const profile::Profile& profile) const {
  const auto sent = common_.store.AppliedToday(common_.now());
  return !sent || *sent >= autoSettings(profile).DailyApplyCap;
}

// The pause begins with the last click, which may also be one of the user, and with the last attempt.
bool AutoLoop::pauseBetween(const Context& context) {
  const Duration pause = sendPause_();
  for (Time last = lastSend_, seen, told; !context.ended();) {
    const auto clicked = common_.store.LastSubmitClick();
    if (!clicked) return false;
    if (*clicked != seen) last = std::max(last, seen = *clicked);
    const Time now = common_.now();
    last = std::min(last, now);  // a time in the future was noted while the clock was wrong
    const Time due = last.isZero() ? now : std::max(last + pause, now);
    if (told.isZero() || (due > now && due != told)) autoMode_.nextSendAt(told = due);
    if (due == now) return !context.ended();
    // It sleeps for short times, because a sleep is interrupted while the computer is suspended, but the time goes on.
    (void)common_.clock.sleep(context, std::min<Duration>(due - now, 1min));
  }
  return false;
}

}  // namespace quillon::pipeline
