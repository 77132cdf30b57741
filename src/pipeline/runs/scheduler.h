#pragma once
// Starts a run by itself every few hours, while the settings say so.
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
    std::function<Result<Time>()> LastRun;  // when the newest run began; zero when there was none
    const quillon::Clock* Clock = nullptr;  // null: the system's
  };
  explicit Scheduler(Options options);
  ~Scheduler() { Stop(); }
  Scheduler(const Scheduler&) = delete;
  Scheduler& operator=(const Scheduler&) = delete;

  void Start();  // once; never again after Stop
  void Kick();   // the settings changed: reckons anew
  void Stop();   // cancels a run that it started and waits for its end; returns at once the next time

  std::function<void(const Error&)> OnError;  // of a run that failed; set before Start

 private:
  void loop();
  // How long until the next run; nothing when none is planned.
  std::optional<Duration> next();
  bool sleepUntil(const Context& context, const Time& due) const;  // false when the context ended before
  void run();

  const Options options_;
  const Clock& clock_;
  const Context life_;
  Time lastScheduled_;  // of the loop's thread

  std::mutex mutex_;
  Signal changed_;
  bool started_ = false, stopped_ = false;
  bool kicked_ = false;
  std::optional<Context> waiting_;  // for the timer; cancelled by a kick
  std::thread thread_;
};

}  // namespace quillon::pipeline
