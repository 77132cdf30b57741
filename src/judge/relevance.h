#pragma once
// A quick local estimate of how well a job fits. It decides in which order jobs are scored by the service.
#include <memory>

#include "jobs/jobs.h"
#include "judge/classifier.h"
#include "profile/profile.h"

namespace quillon::judge {

// Prepared once from a profile, then asked for many jobs, from any thread.
class Relevance {
 public:
  // `preferences` are the ones to judge by. They may differ from those in the profile.
  Relevance(const Classifier* classifier, const profile::Profile& profile, const profile::Preferences& preferences);
  ~Relevance();
  Relevance(Relevance&&) noexcept;

  int Score(const jobs::Job& job, const Time& now) const;  // 0 to 100

 private:
  struct Terms;
  std::unique_ptr<const Terms> terms_;
};

}  // namespace quillon::judge
