#pragma once
// What the candidate's preferences say about postings, before anything is spent on them.
#include "base/task.h"
#include "judge/relevance.h"
#include "judge/screening.h"
#include "pipeline/common_internal.h"
#include "pipeline/records.h"

namespace quillon::pipeline {

class Background;
class TitleBook;

// The preferences that places are judged by: the candidate's own place counts when he names no other.
profile::Preferences screenPrefs(const profile::Profile& profile);
profile::Profile screeningProfile(profile::Profile profile);  // with these preferences

// Names the wishes that a score depends on: once he changes one of them, they have another name.
std::string wishesOf(const profile::Profile& profile);

// 0 to 100. Jobs that the user added by hand come first.
int64_t rate(const jobs::Job& job, const judge::Relevance& relevance, const Time& now);

class Rules {
 public:
  Rules(const Common& common, Background& background, TitleBook& titles)
      : common_(common), background_(background), titles_(titles) {}

  // The classes of the profile's titles must be there for all three: TitleBook::ensureProfileClasses.

  // The same with the roles that the profile's titles give, when it names no target roles.
  profile::Preferences filterPrefs(const profile::Profile& profile) const;
  // Prepared once for many postings, then asked from any thread.
  judge::Screening newScreening(const profile::Profile& profile) const;
  judge::Relevance newRelevance(const profile::Profile& profile) const;

  // Rates postings by how well they seem to fit, and stores that.
  Result<void> storeRelevance(const std::vector<jobs::Job>& jobs, const judge::Relevance& relevance) const;

  // Judges all stored jobs without a score by the profile as it is now: sets aside, brings back, rates. The count is
  // right even when an error cut the work short.
  Refiltered Refilter(const Context& context);
  // The same behind the caller, for the newest profile only: what a later call finds under way ends. What the program's
  // end cuts short is made up for by judgeUnfinished() at its next start.
  void refilterSoon();
  void judgeUnfinished();

 private:
  Result<int64_t> followLevels(const profile::Preferences& preferences) const;
  Refiltered refilter(const Context& context, const profile::Profile& profile) const;

  const Common& common_;
  Background& background_;
  TitleBook& titles_;
  Turn judging_;
  std::mutex mutex_;
  std::optional<Context> behind_;  // the newest judgement behind a caller
};

}  // namespace quillon::pipeline
