#pragma once
// Which boards a run reads.
#include <map>
#include <string>
#include <vector>

#include "jobs/jobs.h"
#include "judge/classifier.h"
#include "profile/profile.h"
#include "store/run_records.h"

namespace quillon::pipeline {

inline constexpr std::string_view googleJobs = "google_jobs";  // the source of boards that are searches

using Companions = std::map<std::string, std::vector<jobs::Board>>;  // by the canonical slug of a Google Jobs search

// The enabled boards, then the companions of the enabled searches that aren't among them.
std::vector<jobs::Board> enabledBoards(const Companions& companions, const store::Settings& settings);
std::vector<std::string> companionSearches(const store::Settings& settings);
std::vector<jobs::Board> companionBoards(const Companions& companions, const store::Settings& settings);
// Whether a stored job stands on another board than this posting. What LinkedIn shows stands on a board of its own
// anyway: it never counts.
bool onOtherBoard(std::string_view storedID, const jobs::Job& posting);
// The boards, then those of the remote-job boards that suit the candidate.
std::vector<jobs::Board> withRemoteCompanions(std::vector<jobs::Board> boards, const std::vector<std::string>& families,
                                              const judge::Classifier* classifier, const store::Settings& settings,
                                              const profile::Profile& profile);

}  // namespace quillon::pipeline
