// Judges all stored jobs again after the profile has changed. There may be tens of thousands, with five to ten
// kilobytes each. So the rules are prepared only once, and several threads read and judge. Only one thread at a time
// writes the changes, in portions, so that the user's own changes have to wait for one portion at most.
#include <deque>

#include "base/log.h"
#include "base/text.h"
#include "judge/levels.h"
#include "judge/reasons.h"
#include "pipeline/background_internal.h"
#include "pipeline/boards/titles_internal.h"
#include "pipeline/helpers_internal.h"
#include "pipeline/judging/rules_internal.h"
#include "store/store.h"

namespace quillon::pipeline {
namespace {

// set while the profile has changed and the jobs weren't all judged by it
constexpr std::string_view unjudgedKey = "pipeline.unjudged";

class Judging {
 public:
  Judging(const Common& common, const TitleBook& titles, const judge::Screening& rules,
          const judge::Relevance& relevance, const profile::Preferences& preferences)
      : common_(common),
        titles_(titles),
        rules_(rules),
        relevance_(relevance),
        now_(common.now()),
        rolesKnown_(std::ranges::all_of(preferences.TargetRoles, [&](const std::string& role) {
          return text::isBlank(role) || titles_.Class(role);
        })) {}

  Refiltered run(const Context& context) {
    Helpers judges(context);
    for (unsigned i = 0; i < std::clamp(std::thread::hardware_concurrency() / 2, 1u, 4u); ++i)
      judges.run("judge", [&] {
        auto done = work(judges.context());
        std::lock_guard lock(mutex_);
        if (done || error_) return;
        error_ = done.error();  // the first error; the other threads stop at their next portion
        judges.context().cancel();
      });
    judges.join();
    if (!error_)
      if (auto written = write(changes_); !written) error_ = written.error();
    return {changed_, error_};
  }

 private:
  struct Changes : store::Judged {
    std::set<std::string, std::less<>> reworded;  // jobs that were set aside before, for another reason
    // changing a rating is a small write
    size_t size() const { return Aside.size() + Back.size() + Relevance.size() / 4; }
  };
  static constexpr int64_t readAtOnce = 100;
  static constexpr size_t writeAtOnce = 300;

  Result<void> work(const Context& context) {
    for (;;) {
      TRY(context.check());
      std::vector<store::Unjudged> jobs;
      {
        std::lock_guard lock(reading_);
        jobs = TRY(common_.store.Unjudged(place_, readAtOnce));
        if (jobs.empty()) return {};
        place_ = jobs.back().Place;
      }
      Changes found;
      for (const store::Unjudged& job : jobs) judge(job, found);
      add(std::move(found));
      TRY(writePortions(context));
    }
  }

  void judge(const store::Unjudged& stored, Changes& changes) const {
    const auto posting = json::read<jobs::Job>(stored.Posting);
    if (!posting) return;  // a damaged row isn't changed
    const bool manual = posting->Source == "manual";
    if (stored.Reason.empty()) {
      // Requirements in the description are checked later, just before the job is scored.
      std::string reason = manual ? std::string() : rules_.ListReason(*posting, now_);
      if (!reason.empty()) return changes.Aside.push_back({stored.ID, std::move(reason)});
    } else {
      if (manual) return;
      std::string reason = rules_.Reason(*posting, now_);
      if (reason == stored.Reason) return;
      if (!reason.empty()) {
        changes.Aside.push_back({stored.ID, std::move(reason)});
        changes.reworded.insert(stored.ID);
        return;
      }
      // A job's role is judged by the classes of titles. As long as one of these is missing, an earlier judgement isn't
      // withdrawn.
      if (judge::KindOfReason(stored.Reason) == judge::KindRole && !(rolesKnown_ && titles_.Class(posting->Title)))
        return;
      changes.Back.push_back(stored.ID);
    }
    if (const int64_t relevance = rate(*posting, relevance_, now_); relevance != stored.Relevance)
      changes.Relevance[stored.ID] = relevance;
  }

  void add(Changes found) {
    std::lock_guard lock(mutex_);
    std::ranges::move(found.Aside, std::back_inserter(changes_.Aside));
    std::ranges::move(found.Back, std::back_inserter(changes_.Back));
    changes_.Relevance.merge(found.Relevance);
    changes_.reworded.merge(found.reworded);
    if (changes_.size() >= writeAtOnce) portions_.push_back(std::exchange(changes_, {}));
  }

  // Writes the waiting portions, unless another thread is doing so.
  Result<void> writePortions(const Context& context) {
    std::unique_lock lock(mutex_);
    if (writing_) return {};
    writing_ = true;
    const Finally done([&] { writing_ = false; });
    while (!portions_.empty()) {
      const Changes changes = std::move(portions_.front());
      portions_.pop_front();
      lock.unlock();
      const Result<void> written = context.ended() ? context.check() : write(changes);
      lock.lock();
      TRY(written);
    }
    return {};
  }

  Result<void> write(const Changes& changes) {
    const std::vector<std::string> moved = TRY(common_.store.SaveJudged(changes));
    std::lock_guard lock(mutex_);
    changed_ += std::ranges::count_if(moved, [&](const std::string& id) { return !changes.reworded.contains(id); });
    return {};
  }

  const Common& common_;
  const TitleBook& titles_;
  const judge::Screening& rules_;
  const judge::Relevance& relevance_;
  const Time now_;
  const bool rolesKnown_;

  std::mutex reading_;  // held while a thread reads a portion
  int64_t place_ = 0;
  std::mutex mutex_;
  Changes changes_;
  std::deque<Changes> portions_;  // changes that must still be written
  bool writing_ = false;
  int64_t changed_ = 0;
  std::optional<Error> error_;
};

}  // namespace

// Triage also sets jobs aside because of their level. If he chooses other levels, those that suit him now come back.
// They aren't sent to triage again.
Result<int64_t> Rules::followLevels(const profile::Preferences& preferences) const {
  constexpr std::string_view levelsKey = "pipeline.levels";
  const std::vector<std::string> levels = preferences.Seniority;
  std::vector<std::string> before;
  const bool known = TRY(common_.store.GetJSON(levelsKey, before));
  if (known && before == levels) return 0;
  int64_t back = 0;
  if (known)
    for (const store::JobRecord& job :
         TRY(common_.store.ListJobs({.View = std::string(store::ViewSetAside), .Kind = "seniority"})).Jobs)
      if (judge::OtherLevels(job.Job, preferences).empty())
        back += TRY(common_.store.SetJobStatusIf(job.Job.ID, {store::StatusFiltered}, store::StatusNew, ""));
  TRY(common_.store.SetJSON(levelsKey, levels));
  return back;
}

Refiltered Rules::refilter(const Context& context, const profile::Profile& profile) const {
  const auto prepare = [&]() -> Result<void> {
    titles_.ensureProfileClasses(context, profile);
    std::vector<std::string> titles = TRY(common_.store.UnjudgedTitles());
    const profile::Preferences rules = filterPrefs(profile);
    titles.insert(titles.end(), rules.TargetRoles.begin(), rules.TargetRoles.end());
    titles_.ensureClasses(context, titles);
    return context.check();
  };
  if (auto prepared = prepare(); !prepared) return {0, prepared.error()};
  const auto back = followLevels(profile.Preferences);
  if (!back) return {0, back.error()};
  Refiltered result =
      Judging(common_, titles_, newScreening(profile), newRelevance(profile), filterPrefs(profile)).run(context);
  result.Changed += *back;
  return result;
}

Refiltered Rules::Refilter(const Context& context) {
  // Only one at a time, and each uses the profile of the moment at which it begins. So a slow judgement by an older
  // profile can't come last.
  const auto turn = judging_.take(context);
  if (!turn) return {0, turn.error()};
  const auto profile = common_.profile(context);
  if (!profile) return {0, errorf("load profile: {}", profile.error())};
  const Refiltered result = refilter(context, *profile);
  if (result.Changed > 0) common_.changed();
  return result;
}

// ---- behind the caller --------------------------------------------------------------------------------------------

void Rules::refilterSoon() {
  common_.changed();  // the notes of queued jobs follow his wishes at once
  const Context own;
  {
    std::lock_guard lock(mutex_);
    (void)common_.store.Set(unjudgedKey, "true");  // if this fails, only the next start doesn't know about the change
    if (behind_) behind_->cancel();
    behind_ = own;
  }
  (void)background_.run([this, own](const Context& life) {
    const auto ending = life.onCancel([own] { own.cancel(); });
    const Refiltered result = Refilter(own);
    std::lock_guard lock(mutex_);
    if (own.ended()) return;  // a newer judgement has begun, or the program is ending
    if (result.Err)
      log::error("refilter jobs: {}", *result.Err);
    else
      (void)common_.store.Set(unjudgedKey, "");
  });
}

void Rules::judgeUnfinished() {
  if (const auto profile = common_.profile(Context())) (void)common_.store.NoteWishes(wishesOf(*profile));
  if (!common_.store.Get(unjudgedKey).value_or("").empty()) refilterSoon();
}

}  // namespace quillon::pipeline
