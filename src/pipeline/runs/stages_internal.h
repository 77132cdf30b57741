#pragma once
// What the stages of a run have in common.
#include <string>
#include <string_view>
#include <vector>

#include "pipeline/common_internal.h"
#include "store/run_records.h"

namespace quillon::pipeline {

class BoardPicks;
class JobViews;
class LearnedBoards;
class Rechecks;
class Rules;
class Scoring;
class SettingsBook;
class Tailoring;
class TitleBook;
class Waker;

struct RunUses {
  const Common& common;
  Discoverer& discoverer;
  LearnedBoards& learned;
  BoardPicks& picks;
  Rechecks& rechecks;
  Rules& rules;
  Scoring& scoring;
  SettingsBook& settings;
  Tailoring& tailoring;
  TaskClient& tasks;
  TitleBook& titles;
  const JobViews& views;
  Waker& waker;
};

// A short run that continues another one, because some results were still being collected then.
struct FollowUp {
  std::vector<jobs::Board> Boards;
  // how many jobs the first run has scored and tailored; both runs share the same limits
  int64_t Scored = 0, Tailored = 0;
};

// Adds a problem to the run's record and counts it by its kind. It is also reported, unless only the network is to
// blame.
void noteProblem(const Common& common, store::PipelineRun& run, const Error& error);

// Tells the page how far the run has come, together with the run's own counters.
void progress(const Common& common, const store::PipelineRun& run, std::string_view stage, int64_t done, int64_t total,
              std::string message);

}  // namespace quillon::pipeline
