#pragma once
// A cheap local guess at how well a job fits, by which the jobs are ordered before any is scored.
#include <memory>

#include "jobs/jobs.h"
#include "judge/classifier.h"
#include "profile/profile.h"

namespace quillon::judge {

// Prepared once from a profile, then asked for many jobs, from any thread.
class Relevance {
 public:
  // `preferences` are those to judge by, which may differ from the profile's own.
  Relevance(const Classifier* classifier, const profile::Profile& profile, const profile::Preferences& preferences);
  ~Relevance();
  Relevance(Relevance&&) noexcept;

  int Score(const jobs::Job& job, const Time& now) const;  // 0 to 100

 private:
  struct Terms;
  std::unique_ptr<const Terms> terms_;
};

}  // namespace quillon::judge
