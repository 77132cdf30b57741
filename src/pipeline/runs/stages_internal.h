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

// A run that continues another one, whose results were still being collected.
struct FollowUp {
  std::vector<jobs::Board> Boards;
  int64_t Scored = 0, Tailored = 0;  // by the run before, from the same budgets
};

// A line of the run's record, counted by its kind, and a report of it unless only the network is to blame.
void noteProblem(const Common& common, store::PipelineRun& run, const Error& error);

// Tells the page how far the run is. The run's own counters go along.
void progress(const Common& common, const store::PipelineRun& run, std::string_view stage, int64_t done, int64_t total,
              std::string message);

}  // namespace quillon::pipeline
