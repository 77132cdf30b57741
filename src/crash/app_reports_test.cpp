/*
 * Tests the way of a crash report from its recording through the user's consent to the upload,
 * against a local test server. App builds the chain: a session that keeps its reports in a
 * temporary folder, and AppReports with callbacks that read the fixture's consent, address and
 * profile. Emit stores the newest state under the mutex and wakes told(), so the tests wait for a
 * state before they check counts or requests.
 */
#include "crash/app_reports.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "base/log.h"
#include "base/text.h"
#include "server/server.h"

namespace quillon {
namespace {

using crash::AppReports;

struct App {
  App() {
    // HOME is the temporary folder, so the crash folder below it is shown as "~/crashes".
    environment.set("HOME", folder.path().string());
    session = crash::StartCrashReporting({.Folder = folder.path() / "crashes", .Version = "0.1.13", .InstallID = [] {
                                            return std::string("0f8b-11aa-22bb");
                                          }});
    // The first test writes each of these differently, "5511912345678" for the phone for example,
    // and all three must still be redacted.
    profile::Profile ana;
    ana.Basics.Name = "Ana Beatriz Souza";
    ana.Basics.Phone = "+55 (11) 91234-5678";
    ana.Basics.Links = {{"LinkedIn", "https://www.linkedin.com/in/anabsouza/"}};
    reports.emplace(session.Reporter, AppReports::Options{
                                          .Consent =
                                              [this] {
                                                std::lock_guard lock(mutex);
                                                return consent;
                                              },
                                          .SaveConsent = [this](std::string_view mode) -> Result<void> {
                                            std::lock_guard lock(mutex);
                                            consent = mode;
                                            return {};
                                          },
                                          .ServiceAddress = [this] { return starting ? "" : server->address(); },
                                          .Profiles = [ana] { return std::vector{ana}; },
                                          .Emit =
                                              [this](const crash::CrashState& state) {
                                                std::lock_guard lock(mutex);
                                                emitted = state;
                                                changed.notify();
                                              },
                                      });
  }
  ~App() {
    // The reports go first, because their callbacks use this fixture's server, mutex and consent.
    // The default reporter and the log sink are process-wide and would otherwise reach into the
    // next test.
    reports.reset();
    session.Close();
    crash::SetDefault(nullptr);
    log::setSink({});
  }
  // Waits until the interface was told of such a state.
  bool told(const std::function<bool(const crash::CrashState&)>& wanted) {
    std::unique_lock lock(mutex);
    // emitted keeps the last state, so one that arrived before the call counts too. After 60
    // seconds without a match the answer is false.
    return Context().withTimeout(60s).wait(lock, changed, [&] { return wanted(emitted); }).has_value();
  }

  standins::Environment environment;
  files::TemporaryFolder folder = files::TemporaryFolder::create().value();
  std::unique_ptr<standins::Server> server =
      standins::Server::start({}, [](const standins::Request&) { return standins::Reply::json("{}"); }).value();
  std::mutex mutex;
  Signal changed;
  // Not a valid mode: the first test expects such a value to read as "ask".
  std::string consent = "sometimes";
  std::atomic<bool> starting = false;  // nobody knows the service's address yet
  crash::CrashState emitted;
  crash::CrashSession session;
  std::optional<AppReports> reports;
};

TEST(AppReports, NothingIsSentUntilTheUserAllowsIt) {
  App app;
  (void)guarded("binding",
                [] { throw std::runtime_error("no letter for Beatriz, 5511912345678, linkedin.com/in/anabsouza"); });
  // A run error isn't kept while the user hasn't agreed: the count below stays at the one panic.
  app.reports->ReportRunError("only for those who send");
  ASSERT_TRUE(app.told([](const auto& state) { return state.Count == 1; }));
  const auto state = app.reports->GetCrashState().value();
  EXPECT_EQ(state.Upload, "ask");
  EXPECT_TRUE(state.AskNow);
  EXPECT_EQ(state.Pending, 1);
  EXPECT_EQ(state.Folder, "~/crashes");
  EXPECT_EQ(state.LastCrashAt.size(), std::string_view("2025-03-01T14:15:02Z").size());
  EXPECT_TRUE(app.server->requests().empty());

  EXPECT_EQ(app.reports->SetCrashUpload("Always").error().text(), "unknown crash upload setting \"Always\"");
  // The service is away for a while, then refuses one report for good and takes the rest.
  app.session.Reporter->RecordPanic("second", "second", "");
  // Prescribed before the consent is given, because SetCrashUpload("always") starts the sending.
  // The 1000 replies are meant to outlast the retries.
  app.server->prescribe("/v1/crash", standins::Reply::json(R"({"error":"down, token=abc"})", 503), 1000);
  ASSERT_TRUE(app.reports->SetCrashUpload("always"));
  ASSERT_TRUE(
      app.told([](const auto& state) { return state.LastError == "crash upload: HTTP 503: down, token=<redacted>"; }));
  // A 503 loses nothing: both panics still wait.
  EXPECT_EQ(app.reports->GetCrashState()->Pending, 2);
  app.server->forget();
  // The 422 answers the oldest report, which is then done with like the accepted ones: Pending
  // drops to 0 and no error stays.
  app.server->prescribe("/v1/crash", standins::Reply::json("", 422));
  EXPECT_TRUE(app.reports->ReportFrontendError({.Message = " x ", .Stack = ""}));
  ASSERT_TRUE(
      app.told([](const auto& state) { return state.Count == 3 && state.Pending == 0 && state.LastError.empty(); }));
  const auto requests = app.server->requests();
  ASSERT_EQ(requests.size(), 3u);
  const auto first = json::read<crashreport::Report>(requests[0].Body).value();
  EXPECT_EQ(first.Message, "no letter for <redacted>, <redacted>, <redacted>");
  EXPECT_EQ(first.InstallID + " " + first.Version + " " + first.OS + " " + first.Arch,
            "0f8b-11aa-22bb 0.1.13 linux amd64");
  EXPECT_TRUE(first.Validate()) << first.Validate().error().text();

  // A blank message and a blank stack count as none, and a source alone isn't enough.
  EXPECT_EQ(app.reports->ReportFrontendError({.Message = " ", .Stack = "\n", .Source = "app.js"}).error().text(),
            "an error report needs a message or a stack");
  EXPECT_EQ(app.reports->DeleteCrashReports()->Count, 0);
}

TEST(AppReports, WaitForTheServicesAddress) {
  App app;
  app.consent = "always";
  app.starting = true;
  app.session.Reporter->RecordPanic("startup", "early", "");
  ASSERT_TRUE(app.told([](const auto& state) { return state.Count == 1; }));
  // Without an address nothing is sent, and that isn't an error to show.
  EXPECT_EQ(app.reports->SetCrashUpload("always")->LastError, "");
  app.starting = false;
  // Nothing tells AppReports that the address is known now, so the upload is asked for again.
  app.reports->UploadPending();
  EXPECT_TRUE(app.told([](const auto& state) { return state.Pending == 0 && state.LastError.empty(); }));
}

TEST(AppReports, WorkWithoutAFolderAndWithoutAReporter) {
  const auto session = crash::StartCrashReporting({.Version = "1"});
  AppReports reports(session.Reporter, {});
  session.Reporter->RecordPanic("x", "y", "");
  EXPECT_EQ(reports.GetCrashState()->Upload, "ask");
  // Without a reporter, even the empty error that the first test sees refused is accepted.
  AppReports none(nullptr, {});
  EXPECT_TRUE(none.ReportFrontendError({}));
  EXPECT_TRUE(none.DeleteCrashReports());
  none.UploadPending();
  crash::SetDefault(nullptr);
  log::setSink({});
}

}  // namespace
}  // namespace quillon
