#pragma once
// Judges postings by the candidate's preferences, before the service is asked about them.
#include "base/task.h"
#include "judge/relevance.h"
#include "judge/screening.h"
#include "pipeline/common_internal.h"
#include "pipeline/records.h"

namespace quillon::pipeline {

class Background;
class TitleBook;

// The preferences with which places are compared. If he names none, the place where he lives counts.
profile::Preferences screenPrefs(const profile::Profile& profile);
profile::Profile screeningProfile(profile::Profile profile);  // the profile with these preferences

// A digest of the wishes on which a score depends. It changes when he changes one of them.
std::string wishesOf(const profile::Profile& profile);

// From 0 to 100. Jobs that the user has added by hand come first.
int64_t rate(const jobs::Job& job, const judge::Relevance& relevance, const Time& now);

class Rules {
 public:
  Rules(const Common& common, Background& background, TitleBook& titles)
      : common_(common), background_(background), titles_(titles) {}

  // The following three need the classes of the profile's titles: call TitleBook::ensureProfileClasses first.

  // The same; if the profile names no target roles, they are taken from its job titles.
  profile::Preferences filterPrefs(const profile::Profile& profile) const;
  // Prepared once for many postings. It may be used from any thread.
  judge::Screening newScreening(const profile::Profile& profile) const;
  judge::Relevance newRelevance(const profile::Profile& profile) const;

  // Estimates how well postings fit, and stores that.
  Result<void> storeRelevance(const std::vector<jobs::Job>& jobs, const judge::Relevance& relevance) const;

  // Judges all stored jobs without a score by the present profile: some are set aside, some come back, and all are
  // rated. The result is right even if an error has ended the work early.
  Refiltered Refilter(const Context& context);
  // The same in the background. A further call ends the one before, so that only the newest profile counts. If the
  // program ends meanwhile, judgeUnfinished() repeats it at the next start.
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
  std::optional<Context> behind_;  // ends the newest judgement in the background
};

}  // namespace quillon::pipeline
