/*
 * Keeps the record of a run and what others hear about it in step. Stages pass their errors to
 * `noteProblem`, which updates the PipelineRun in place, and their position to `progress`, which
 * sends it with the counters the record holds at that moment. A counter must therefore be raised
 * before `progress` is called.
 */
#include <algorithm>

#include "net/http.h"
#include "pipeline/records.h"
#include "pipeline/runs/stages_internal.h"
#include "tasks/refusal.h"

namespace quillon::pipeline {

void noteProblem(const Common& common, store::PipelineRun& run, const Error& error) {
  run.Errors.push_back(error.text());
  const auto* refusal = error.as<tasks::Error>();
  // The kinds don't exclude each other: an error that matches two raises both counters, and one
  // that matches none is kept only as text. `refusal` is null for errors of other types, hence the
  // check before its status is read.
  const std::pair<std::string_view, bool> troubles[] = {
      {store::TroubleSiteBusy, error.is(ats::ErrNoAnswer)},
      {store::TroubleUnreachable, error.is(tasks::ErrUnreachable)},
      {store::TroubleAnotherUser, error.is(net::ErrAnotherUser)},
      {store::TroubleSignedOut, error.is(tasks::ErrNotSignedIn) || error.is(tasks::ErrSignedOut)},
      {store::TroubleInvalidKey, refusal && refusal->Status == 401},
      {store::TroubleSuspended, refusal && refusal->Status == 403},
  };
  for (const auto& [trouble, has] : troubles)
    if (has) ++run.Troubles[std::string(trouble)];
  // An offline computer or a busy site needn't be reported.
  if (!error.is(tasks::ErrUnreachable) && !error.is(net::ErrOffline) && !error.is(ats::ErrNoAnswer))
    common.program.ReportRunError(run.Errors.back());
}

void progress(const Common& common, const store::PipelineRun& run, std::string_view stage, int64_t done, int64_t total,
              std::string message) {
  // Passed can't go below zero: with 10 new and 12 filtered jobs it is 0, not -2.
  common.emit("pipeline:progress", PipelineProgress{.RunID = run.ID,
                                                    .Stage = std::string(stage),
                                                    .Done = done,
                                                    .Total = total,
                                                    .Message = std::move(message),
                                                    .BoardsDone = run.BoardsDone,
                                                    .BoardsTotal = run.Boards,
                                                    .Found = run.Fetched,
                                                    .Passed = std::max<int64_t>(0, run.NewJobs - run.Filtered),
                                                    .Scored = run.Scored});
}

}  // namespace quillon::pipeline
