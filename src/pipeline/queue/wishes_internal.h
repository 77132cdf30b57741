#pragma once
// The queue is the user's: whatever he wishes for anew, nothing leaves it for that. What contradicts a job there is
// noted with it. Automatic mode passes over it as long as the note stands, and his own "Send" asks once.
#include <map>
#include <mutex>
#include <string>
#include <vector>

#include "pipeline/common_internal.h"

namespace quillon::pipeline {

class TitleBook;

class Wishes {
 public:
  Wishes(const Common& common, TitleBook& titles) : common_(common), titles_(titles) {}

  // What his wishes say against the queued ones among these jobs, by job id, in the interface's language; jobs without
  // it are absent.
  using Notes = std::map<std::string, std::vector<std::string>, std::less<>>;
  Notes against(const std::vector<store::JobRecord>& jobs, const profile::Profile& profile);
  // He wants these jobs all the same, as he puts them into the queue or sends them. What he wishes for later counts
  // again, and so does what doesn't speak against them now.
  void wantAllTheSame(const store::JobRecord& job, const profile::Profile& profile);
  Result<void> wantAllTheSame(const Context& context, const std::vector<std::string>& ids);

 private:
  // Reading a posting for it takes a while, and the page asks often: what was found holds as long as neither the job
  // nor the wishes have changed.
  struct Known {
    Time updated;
    std::map<std::string_view, std::string> reasons;  // by the kind of wish
  };
  using Judged = std::map<std::string, Known, std::less<>>;
  Judged judged(const std::vector<const store::JobRecord*>& jobs, const profile::Preferences& wishes);
  Judged judgedByRules(const std::vector<const store::JobRecord*>& jobs, const profile::Preferences& wishes);

  const Common& common_;
  TitleBook& titles_;
  std::mutex mutex_;  // of the two below, and from reading what he wanted to storing it
  profile::Preferences wishes_;
  Judged known_;
};

}  // namespace quillon::pipeline
