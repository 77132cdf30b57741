#pragma once
// Starts a run every few hours if the settings say so.
#include <functional>
#include <mutex>
#include <optional>
#include <thread>

#include "base/context.h"
#include "pipeline/refusals.h"
#include "store/run_records.h"

namespace quillon::pipeline {

class Scheduler {
 public:
  struct Options {
    std::function<Result<void>(const Context&)> Run;
    std::function<Result<store::Settings>(const Context&)> Settings;
    std::function<Result<Time>()> LastRun;  // when the newest run began; zero if there was none
    const quillon::Clock* Clock = nullptr;  // null means the system's clock
  };
  explicit Scheduler(Options options);
  ~Scheduler() { Stop(); }
  Scheduler(const Scheduler&) = delete;
  Scheduler& operator=(const Scheduler&) = delete;

  void Start();  // to be called once, and not after Stop
  void Kick();   // to be called when the settings have changed: computes the next time again
  void Stop();   // cancels a run that it has started and waits for its end; further calls return at once

  std::function<void(const Error&)> OnError;  // called when a run has failed; must be set before Start

 private:
  void loop();
  // The time until the next run; nothing if none is planned.
  std::optional<Duration> next();
  bool sleepUntil(const Context& context, const Time& due) const;  // false if the context has ended before that time
  void run();

  const Options options_;
  const Clock& clock_;
  const Context life_;
  Time lastScheduled_;  // only used by the loop's thread

  std::mutex mutex_;
  Signal changed_;
  bool started_ = false, stopped_ = false;
  bool kicked_ = false;
  std::optional<Context> waiting_;  // the present wait, which Kick cancels
  std::thread thread_;
};

}  // namespace quillon::pipeline
