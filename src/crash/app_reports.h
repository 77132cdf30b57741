#pragma once
// Crash reporting as the app uses it: its start, the user's consent, the uploads, and what the interface shows.
//
//   CrashSession session = StartCrashReporting({...});        // before the window exists
//   AppReports reports(session.Reporter, {...});              // with the App
//   ...
//   session.Close();                                          // at an orderly end
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "crash/log_ring.h"
#include "crash/reporter.h"
#include "net/http.h"
#include "profile/profile.h"

namespace quillon::crash {

inline constexpr std::string_view UploadAsk = "ask";
inline constexpr std::string_view UploadAlways = "always";
inline constexpr std::string_view UploadNever = "never";

struct CrashSession {
  std::shared_ptr<crash::Reporter> Reporter;
  std::shared_ptr<LogRing> Ring;
  void Close() const {
    if (Reporter) Reporter->Close();
  }
};

struct StartOptions {
  files::fs::path Folder;  // for reports and the session log; empty when there is no data folder
  std::string Version;     // of the program
  std::function<std::string()> InstallID;
};

// Leads the log through the ring, collects what earlier runs died of, opens the session log, and makes the reporter the
// process's own. Never fails: what can't be had is logged.
CrashSession StartCrashReporting(StartOptions options);

// What the interface knows of the crash folder.
struct CrashState {
  std::string Upload;  // the consent
  int Count = 0, Pending = 0;
  bool AskNow = false;  // the interface should ask for consent
  std::string LastCrashAt, Folder, LastError;
  static void fields(auto& self, auto&& field) {
    field("upload", self.Upload);
    field("count", self.Count);
    field("pending", self.Pending);
    field("askNow", self.AskNow);
    field("lastCrashAt", self.LastCrashAt);
    field("folder", self.Folder);
    field("lastError", self.LastError);
  }
};

// The texts of these profiles that would tell who the candidate is.
std::vector<std::string> ProfileLiterals(const std::vector<profile::Profile>& profiles);

// Of a bound call that an exception ended, after its report was made.
Error PanicAnswer(std::string_view where);

// Any thread. The reporter may be absent. One upload at a time; the destructor cancels it.
class AppReports {
 public:
  struct Options {
    std::function<std::string()> Consent;  // the stored preference, whatever it says
    std::function<Result<void>(std::string_view)> SaveConsent;
    std::function<std::string()> ServiceAddress;  // absent or empty: there is no service (yet)
    std::function<std::vector<profile::Profile>()>
        Profiles;                                 // of every profile source; none while the database is closed
    std::function<void(const CrashState&)> Emit;  // "crash:state"
    net::Client* Client = nullptr;                // the shared one when absent
  };
  AppReports(std::shared_ptr<Reporter> reporter, Options options);
  ~AppReports();
  AppReports(const AppReports&) = delete;
  AppReports& operator=(const AppReports&) = delete;

  Result<CrashState> GetCrashState() const;
  Result<CrashState> SetCrashUpload(std::string_view mode);
  Result<CrashState> DeleteCrashReports();
  Result<void> ReportFrontendError(FrontendError error);

  void ReportRunError(std::string_view message);  // kept only for users who send reports by themselves
  void UploadPending();                           // returns at once

 private:
  std::string consent() const;
  void emitState();
  void work();
  void uploadOnce();
  void setLastError(std::string text);

  const std::shared_ptr<Reporter> reporter_;
  const Options options_;
  const Context life_;
  std::mutex emitting_;       // held from reading a state to sending it, so that the newest is the last to arrive
  mutable std::mutex mutex_;  // guards the fields below
  bool running_ = false, again_ = false, disabled_ = false;
  std::string lastError_;
  TaskGroup uploads_;
};

}  // namespace quillon::crash
