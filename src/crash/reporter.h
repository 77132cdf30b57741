#pragma once
// Makes crash reports: of exceptions that reached the border of a task, of an earlier run that died, of errors in the
// interface, of sites that changed, and of failed runs of the pipeline.
//
// One Reporter serves the whole process. After SetDefault, every guarded() and every TaskGroup reports to it by itself;
// code with a border of its own calls Recover, or Report from its `catch`.
#include <functional>
#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "base/process.h"
#include "base/task.h"
#include "crash/log_ring.h"
#include "crash/store.h"

namespace quillon::crash {

// What the interface says of an error of its own.
struct FrontendError {
  std::string Message, Stack, Source, Kind;  // "error" or "unhandledrejection"
  static void fields(auto& self, auto&& field) {
    field("message", self.Message);
    field("stack", self.Stack);
    field("source", self.Source);
    field("kind", self.Kind);
  }
};

struct Recorded {
  crash::Record Record;
  bool Saved = false;  // false for a repetition, or when this process has reported enough of the kind
};

class Reporter {
 public:
  struct Options {
    std::shared_ptr<crash::Store> Store;  // none: reports are made and announced, but not stored
    std::shared_ptr<LogRing> Ring;
    std::string Version, OS, Arch;  // of the program
    std::function<std::string()> InstallID;
    std::string Home;           // the user's home folder, "~" in reports
    std::function<Time()> Now;  // the system's clock when absent
  };
  explicit Reporter(Options options);
  ~Reporter();

  // What the running program adds: the personal texts to scrub from reports, and who is told of each saved record, on a
  // thread of its own. Both may be called at any time until Detach has returned. Detach not from OnRecord itself.
  void Attach(std::function<std::vector<std::string>()> literals, std::function<void(const Record&)> onRecord);
  void Detach();

  Record RecordPanic(std::string_view context, std::string_view failure, std::string_view stack);
  // Of these three kinds a process saves each fault once, and 20 of a kind at most.
  Recorded RecordFrontend(const FrontendError& error);
  Recorded RecordBreakage(std::string_view context, std::string_view message, std::string_view outline);
  Recorded RecordRunError(std::string_view message);
  // Scrubbed and cut again with the personal texts of now, before a report leaves the computer.
  crashreport::Report Rescrub(crashreport::Report report) const;

  // The session log of this process: the log's last lines and, when it dies, what of. Close deletes it.
  Result<void> StartSession(const files::fs::path& folder);
  void Close();
  // Turns what processes that died have left into reports, and answers how many. Before StartSession.
  int CollectFatal(const files::fs::path& folder);

  const std::shared_ptr<crash::Store>& Store() const { return options_.Store; }

 private:
  struct Facts {
    std::string_view kind, context, message, stack;
    std::vector<std::string> logs;
    Time occurred;
  };
  Time now() const;
  std::vector<std::string> lastLogs() const;
  std::vector<std::string> literals() const;
  void withoutHome(crashreport::Report& report) const;
  Record build(Facts facts) const;
  bool save(const Record& record);
  Recorded saveOnce(Record record, int& count);
  bool collect(const files::fs::path& path);

  const Options options_;
  mutable std::mutex mutex_;  // guards the fields below
  mutable Signal hooksIdle_;
  mutable int inLiterals_ = 0;
  std::shared_ptr<const std::function<std::vector<std::string>()>> literals_;
  std::shared_ptr<const std::function<void(const Record&)>> onRecord_;
  int frontend_ = 0, breakage_ = 0, runErrors_ = 0;  // saved in this process
  std::set<std::string> seen_;                       // their fingerprints
  Descriptor session_;
  files::fs::path sessionPath_;
  TaskGroup hooks_;
};

void SetDefault(std::shared_ptr<Reporter> reporter);
std::shared_ptr<Reporter> Default();

// A caught failure, through the default reporter; without one it is logged. An exception that passes several borders is
// reported at the first.
void Report(std::string_view context, std::string_view failure, std::string_view stack);
void Report(std::string_view context, const std::exception_ptr& thrown);
std::string Stack();  // of this thread, for Report

void Recover(std::string_view context, const std::function<void()>& work);  // an exception ends here
void RecoverRepanic(std::string_view context,
                    const std::function<void()>& work);  // an exception goes on after its report

}  // namespace quillon::crash
