#pragma once
// Decides which boards a run reads.
#include <map>
#include <string>
#include <vector>

#include "jobs/jobs.h"
#include "judge/classifier.h"
#include "profile/profile.h"
#include "store/run_records.h"

namespace quillon::pipeline {

inline constexpr std::string_view googleJobs = "google_jobs";  // the source whose "boards" are searches

// boards that belong to a Google Jobs search, by its canonical slug
using Companions = std::map<std::string, std::vector<jobs::Board>>;

// The enabled boards, and those that belong to enabled searches.
std::vector<jobs::Board> enabledBoards(const Companions& companions, const store::Settings& settings);
std::vector<std::string> companionSearches(const store::Settings& settings);
std::vector<jobs::Board> companionBoards(const Companions& companions, const store::Settings& settings);
// Whether a stored job comes from another board than this posting. Jobs from LinkedIn never count, because everything
// found there has a board of its own.
bool onOtherBoard(std::string_view storedID, const jobs::Job& posting);
// Adds those boards for remote jobs that suit the candidate.
std::vector<jobs::Board> withRemoteCompanions(std::vector<jobs::Board> boards, const std::vector<std::string>& families,
                                              const judge::Classifier* classifier, const store::Settings& settings,
                                              const profile::Profile& profile);

}  // namespace quillon::pipeline
