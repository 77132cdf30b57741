#include "crash/reporter.h"

#include <shared_mutex>

#include "base/log.h"
#include "base/text.h"
#include "crash/stack_internal.h"

namespace quillon::crash {
namespace {

constexpr size_t logsOfReport = 100;
constexpr int mostOfKind = 20;

std::shared_mutex defaultMutex;
std::shared_ptr<Reporter> defaultReporter;

}  // namespace

Reporter::Reporter(Options options) : options_(std::move(options)) {}

Reporter::~Reporter() {
  Detach();
  Close();
}

void Reporter::Attach(std::function<std::vector<std::string>()> literals, std::function<void(const Record&)> onRecord) {
  std::lock_guard lock(mutex_);
  literals_ =
      literals ? std::make_shared<const std::function<std::vector<std::string>()>>(std::move(literals)) : nullptr;
  onRecord_ = onRecord ? std::make_shared<const std::function<void(const Record&)>>(std::move(onRecord)) : nullptr;
}

void Reporter::Detach() {
  Attach({}, {});
  {
    std::unique_lock lock(mutex_);
    (void)Context().wait(lock, hooksIdle_, [this] { return inLiterals_ == 0; });
  }
  hooks_.wait();
}

Time Reporter::now() const { return options_.Now ? options_.Now() : Time::now(); }

std::vector<std::string> Reporter::lastLogs() const {
  return options_.Ring ? options_.Ring->Lines(logsOfReport) : std::vector<std::string>();
}

std::vector<std::string> Reporter::literals() const {
  thread_local bool asking = false;  // a fault inside the hook makes a report too
  if (asking) return {};
  std::shared_ptr<const std::function<std::vector<std::string>()>> hook;
  {
    std::lock_guard lock(mutex_);
    if (!literals_) return {};
    hook = literals_;
    ++inLiterals_;
  }
  asking = true;
  const Finally done([&] {
    asking = false;
    std::lock_guard lock(mutex_);
    --inLiterals_;
    hooksIdle_.notify();
  });
  try {
    return (*hook)();
  } catch (...) { return {}; }
}

void Reporter::withoutHome(crashreport::Report& report) const {
  if (options_.Home.size() <= 2) return;
  report.Message = text::replaceAll(report.Message, options_.Home, "~");
  report.Stack = text::replaceAll(report.Stack, options_.Home, "~");
  for (std::string& line : report.Logs) line = text::replaceAll(line, options_.Home, "~");
}

Record Reporter::build(Facts facts) const {
  crashreport::Report report;
  report.InstallID = options_.InstallID ? options_.InstallID() : "";
  if (report.InstallID.empty()) report.InstallID = "unknown-install";
  report.Version = options_.Version.empty() ? "unknown" : options_.Version;
  report.OS = options_.OS.empty() ? "linux" : options_.OS;
  report.Arch = options_.Arch.empty() ? "amd64" : options_.Arch;
  report.Kind = facts.kind;
  report.Context = facts.context;
  report.Message = facts.message;
  report.Stack = facts.stack;
  report.Logs = std::move(facts.logs);
  report.OccurredAt = facts.occurred.utc();
  report.Scrub(literals());
  withoutHome(report);
  report.Truncate();
  report.Fingerprint = crashreport::Fingerprint(report.Kind, report.Message, report.Stack);
  return {NewRecordID(facts.occurred), false, std::move(report)};
}

bool Reporter::save(const Record& record) {
  if (options_.Store) {
    if (const auto saved = options_.Store->Save(record); !saved) {
      log::error("crash: save report: {}", saved.error());
      return false;
    }
  }
  log::info("crash: recorded {} in {} ({})", record.Report.Kind, record.Report.Context,
            record.Report.Fingerprint.substr(0, 12));
  std::lock_guard lock(mutex_);
  if (!onRecord_) return true;
  try {
    hooks_.run("crash record", [hook = onRecord_, record] {
      try {
        (*hook)(record);
      } catch (...) {
        // A report about telling of a report would be told of too.
      }
    });
  } catch (...) {
    // No thread to be had: the record is stored all the same.
  }
  return true;
}

Recorded Reporter::saveOnce(Record record, int& count) {
  {
    std::lock_guard lock(mutex_);
    if (count >= mostOfKind || !seen_.insert(record.Report.Fingerprint).second) return {std::move(record), false};
    ++count;
  }
  save(record);
  return {std::move(record), true};
}

Record Reporter::RecordPanic(std::string_view context, std::string_view failure, std::string_view stack) {
  Record record = build({crashreport::KindPanic, context, failure, stack, lastLogs(), now()});
  save(record);
  return record;
}

Recorded Reporter::RecordFrontend(const FrontendError& error) {
  const std::string_view context = error.Kind == "unhandledrejection" ? "frontend:unhandledrejection" : "frontend";
  return saveOnce(build({crashreport::KindFrontend, context, error.Message,
                         error.Stack.empty() ? error.Source : error.Stack, lastLogs(), now()}),
                  frontend_);
}

Recorded Reporter::RecordBreakage(std::string_view context, std::string_view message, std::string_view outline) {
  return saveOnce(build({crashreport::KindBreakage, context, message, outline, {}, now()}), breakage_);
}

Recorded Reporter::RecordRunError(std::string_view message) {
  return saveOnce(build({crashreport::KindRunError, "pipeline", message, "", {}, now()}), runErrors_);
}

crashreport::Report Reporter::Rescrub(crashreport::Report report) const {
  report.Scrub(literals());
  withoutHome(report);
  report.Truncate();
  return report;
}

void SetDefault(std::shared_ptr<Reporter> reporter) {
  {
    std::unique_lock lock(defaultMutex);
    defaultReporter = std::move(reporter);
  }
  setFaultHook([](const Fault& fault, const std::exception_ptr& thrown) { Report(fault.where, thrown); });
}

std::shared_ptr<Reporter> Default() {
  std::shared_lock lock(defaultMutex);
  return defaultReporter;
}

void Report(std::string_view context, std::string_view failure, std::string_view stack) {
  if (const auto reporter = Default())
    reporter->RecordPanic(context, failure, stack);
  else
    log::error("panic in {}: {}\n{}", context, failure, stack);
}

void Report(std::string_view context, const std::exception_ptr& thrown) {
  if (!claimReport(thrown)) return;
  Report(context, exceptionText(thrown), dumpOf(framesOf(thrown).value_or(framesHere())));
}

std::string Stack() { return dumpOf(framesHere()); }

void Recover(std::string_view context, const std::function<void()>& work) {
  try {
    work();
  } catch (...) { Report(context, std::current_exception()); }
}

void RecoverRepanic(std::string_view context, const std::function<void()>& work) {
  try {
    work();
  } catch (...) {
    Report(context, std::current_exception());
    throw;
  }
}

}  // namespace quillon::crash
