#pragma once
// Compares queued jobs with the user's wishes. When he changes these, no job leaves the queue. Instead a note says what
// contradicts the job. Automatic mode passes over jobs with such a note, and if he clicks "Send" himself, he is asked
// once.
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

  // What contradicts one of his wishes.
  struct Note {
    std::string_view Wish;  // which kind of wish: one of these two, or another
    std::string Text;       // in the interface's language
  };
  static constexpr std::string_view Level = "level", Pay = "pay";
  // The notes of those of these jobs that are queued, by job id. Jobs without notes are left out.
  using Notes = std::map<std::string, std::vector<Note>, std::less<>>;
  Notes against(const std::vector<store::JobRecord>& jobs, const profile::Profile& profile);
  // Remembers that he wants this job although it contradicts his wishes, because he has queued or sent it. Wishes that
  // he changes later count again, and so do those that don't contradict the job now.
  void wantAllTheSame(const store::JobRecord& job, const profile::Profile& profile);
  Result<void> wantAllTheSame(const Context& context, const std::vector<std::string>& ids);

 private:
  // The result for a posting. It is kept until the job or the wishes change, because reading a posting takes a while
  // and the page asks often.
  struct Known {
    Time updated;
    std::map<std::string_view, std::string> reasons;  // by the kind of wish
  };
  using Judged = std::map<std::string, Known, std::less<>>;
  Judged judged(const std::vector<const store::JobRecord*>& jobs, const profile::Preferences& wishes);
  Judged judgedByRules(const std::vector<const store::JobRecord*>& jobs, const profile::Preferences& wishes);

  const Common& common_;
  TitleBook& titles_;
  std::mutex mutex_;  // protects the two members below; held from reading what he wanted until it is stored
  profile::Preferences wishes_;
  Judged known_;
};

}  // namespace quillon::pipeline
