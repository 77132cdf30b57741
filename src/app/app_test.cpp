/*
 * Drives the whole program the way the page does, by method name and JSON, and checks answers and
 * error texts. Some tests use TestApp, which brings a running program with it. Those about the
 * start and the end build an App by hand and call Startup and Shutdown themselves, to look at it
 * before, between and after. Each of these must reach Shutdown before its App is destroyed.
 */
#include "app/build.h"
#include "app/postings.h"
#include "app/test_app.h"
#include "browser/test_browser.h"

namespace quillon::app {
namespace {

using testing::Contains;
using testing::HasSubstr;
using testing::MatchesRegex;
using testing::StartsWith;

TEST(App, AnswersThePageFromAnEmptyFolder) {
  // With false nobody is signed in, as the account checks below show.
  TestApp app(false);
  EXPECT_FALSE(app.call("GetDashboard")["running"].boolean());
  EXPECT_EQ(app.call("ListJobs", json::Raw{"{}"})["items"].kind(), json::Kind::array);
  for (const char* list : {"ListQueue", "ListApplications"})
    EXPECT_EQ(app.call(list).kind(), json::Kind::array) << list;
  EXPECT_FALSE(app.call("GetAccount")["signedIn"].boolean());
  EXPECT_THAT(app.failure("TestAccount"), StartsWith("not signed in"));
  EXPECT_EQ(app.failure("GetJob", "nothing"), "job nothing: store: not found");
}

TEST(App, RefusesCallsBeforeItsStartAndAfterItsEnd) {
  TestHome home;
  Preferences preferences(Preferences::DefaultPath());
  App app({.Preferences = preferences, .Keychain = auth::NoKeychain()});
  // Gives the answer's JSON or the error's text as one string, so that both can be compared alike.
  const auto call = [&](std::string_view method) {
    const auto answer = app.Methods().Find(method)->Call("[]");
    return answer ? *answer : answer.error().text();
  };
  const auto all = {"GetDashboard", "OpenPath", "DismissCatchUp", "GetAccount", "SignOut"};
  for (const char* method : all) EXPECT_EQ(call(method), "app is still starting") << method;
  // The refusal is worded at the time of the call, so it follows the language. English must come
  // back for the texts expected below.
  i18n::Set("pt-BR");
  EXPECT_EQ(call("GetDashboard"), "o app ainda está iniciando");
  i18n::Set("en");
  EXPECT_EQ(call("GetLanguage"), "\"\"") << "answers at any time";

  TestWindow window;
  app.Startup(window);
  EXPECT_THAT(call("GetDashboard"), StartsWith("{"));
  app.Shutdown();
  ASSERT_TRUE(app.Ended());
  // The App still exists and its methods can be found, but each call is now turned away.
  for (const char* method : {"GetDashboard", "DismissCatchUp", "SignOut", "GetSignInOptions"})
    EXPECT_EQ(call(method), "the app is shutting down") << method;
}

TEST(App, GoesOnWithoutADatabase) {
  TestHome home;
  // The file must have contents: SQLite takes an empty file for a new database and would open it.
  ASSERT_TRUE(files::writeAtomic(home.data() / "quillon.db", std::string(5000, 'x')));
  Preferences preferences(Preferences::DefaultPath());
  App app({.Preferences = preferences, .Keychain = auth::NoKeychain()});
  TestWindow window;
  app.Startup(window);
  for (const char* method : {"GetDashboard", "DismissCatchUp", "OpenPath"})
    EXPECT_THAT(app.Methods().Find(method)->Call("[]").error().text(),
                MatchesRegex("Your data in .*/quillon are damaged: .*file is not a database.*"))
        << method;
  // These three work without the store, so the damaged file doesn't touch them.
  EXPECT_TRUE(app.Methods().Find("GetAccount")->Call("[]"));
  EXPECT_TRUE(app.Methods().Find("TestAccount")->Call("[]")) << "the account needs no database";
  EXPECT_TRUE(app.Methods().Find("GetCrashState")->Call("[]"));
  // Still answers with the failure. The file has to go before the next GetState, because a second
  // attempt on the same data would fail again.
  EXPECT_FALSE(app.Methods().Find("GetState")->Call("[]"));
  ASSERT_TRUE(files::remove(home.data() / "quillon.db"));
  EXPECT_TRUE(app.Methods().Find("GetState")->Call("[]")) << "\"Try again\"";
  EXPECT_TRUE(app.Methods().Find("GetDashboard")->Call("[]"));
  app.Shutdown();
  EXPECT_TRUE(app.Ended());
}

TEST(App, SaysThatItsStartFailed) {
  // Throws instead of returning an error, which takes Startup down the path for exceptions.
  struct Broken final : auth::Keychain {
    Result<void> Delete(std::string_view, std::string_view) override { throw std::runtime_error("broken"); }
    Result<std::string> Get(std::string_view, std::string_view) override { throw std::runtime_error("broken"); }
    Result<void> Set(std::string_view, std::string_view, std::string_view) override {
      throw std::runtime_error("broken");
    }
  };
  TestHome home;
  Preferences preferences(Preferences::DefaultPath());
  App app({.Preferences = preferences, .Keychain = std::make_shared<Broken>()});
  TestWindow window;
  app.Startup(window);
  EXPECT_EQ(app.Methods().Find("GetState")->Call("[]").error().text(),
            "internal error in startup; a crash report was saved on this computer");
  // Shutdown has to cope with parts that were never made, such as the store and the pipeline.
  app.Shutdown();
  EXPECT_TRUE(app.Ended());
}

TEST(App, LetsACallThatRunsEndBeforeItCloses) {
  TestApp app;
  // The service never answers this request, so only cancelling can end the call early.
  app.service->HTTP().prescribe("/v1/me", {.Hang = true});
  // The loop after it waits until the request has arrived; otherwise stop() might come before
  // there is a call to end.
  std::thread waiting([&] { EXPECT_THAT(app.failure("TestAccount"), HasSubstr("context canceled")); });
  while (app.service->HTTP().count("/v1/me") == 0) std::this_thread::sleep_for(1ms);
  const auto began = std::chrono::steady_clock::now();
  app.stop();
  // One second below the limit for running calls: passing shows that the call was cancelled and
  // not waited out.
  EXPECT_LT(std::chrono::steady_clock::now() - began, 19s) << "a call that can't be cancelled is waited for 20 seconds";
  // The thread uses app, so it must end before app does.
  waiting.join();
}

TEST(App, ClosesItsBrowserWithItself) {
  browser::TestBrowser chromium;
  TestApp app;
  // Puts temporary folders into the test's own folder, where no other program's browsers are
  // counted.
  app.environment.set("TMPDIR", app.folder.path().string());
  const auto browsers = [&] {
    return std::ranges::count_if(std::filesystem::directory_iterator(app.folder.path()), [](const auto& entry) {
      return entry.path().filename().string().starts_with("quillon-browser-");
    });
  };
  app.call(
      "SaveProfile",
      json::Raw{
          R"({"basics":{"name":"Nora Vale","email":"nora@example.com"},"experience":[{"company":"Acme","title":"Engineer","current":true}]})"});
  const auto added = app.call(
      "AddManualJob",
      json::Raw{
          R"x({"title":"Engineer","company":"Acme","url":"https://acme.example/jobs/1","description":"We look for an engineer who writes services in C++, keeps them running and likes it."})x"});
  // Needs the profile and the job saved above. The browser that it starts stays open afterwards,
  // hence the count of one.
  app.call("PrepareResume", added["job"]["id"].string(), "default");
  EXPECT_EQ(browsers(), 1);
  // Nothing hangs here, so this shows that browsers are closed in an orderly end too, not just
  // after a timeout.
  app.program->Shutdown();
  EXPECT_EQ(browsers(), 0);
}

TEST(App, TellsTheUserOfAnAccountWithoutShowingSecrets) {
  TestApp app;
  const auto account = app.call("GetAccount");
  EXPECT_TRUE(account["signedIn"].boolean());
  EXPECT_EQ(account["email"].string(), standins::Service::Email);
  EXPECT_EQ(app.call("TestAccount")["user"]["email"].string(), standins::Service::Email);
  EXPECT_EQ(app.failure("SignIn", "Google"), "unknown sign-in \"Google\"");
  EXPECT_FALSE(app.call("SignOut")["signedIn"].boolean());
  // Signing out must also remove the stored session from the disk.
  EXPECT_FALSE(files::exists(app.data() / "session.json"));
  EXPECT_THAT(
      app.failure(
          "SendFeedback",
          json::Raw{
              R"({"submissionId":"1b4e28ba-2fa1-4d3e-a0b1-c0ffee000001","kind":"bug","title":"A title","body":"Some text"})"}),
      StartsWith("not signed in"));
  // The same program can sign in again after signing out, without a new start.
  EXPECT_TRUE(
      app.call("SignInWithPassword", standins::Service::Email, standins::Service::Password)["signedIn"].boolean());
}

TEST(App, SendsFeedbackWithItsOwnVersion) {
  TestApp app;
  // The version and the system are wrong on purpose: what the page claims must be replaced by the
  // program's own values.
  const json::Raw report{
      R"({"submissionId":"1b4e28ba-2fa1-4d3e-a0b1-c0ffee000001","kind":"bug","title":"A title","body":"Some text","version":"9","os":"beos"})"};
  EXPECT_FALSE(app.call("SendFeedback", report)["identifier"].string().empty());
  // Reads what the service received, not what the page was told.
  const auto sent = *json::read<json::Value>(app.asked("/v1/feedback").Body);
  EXPECT_EQ(sent["version"].string(), Version());
  // Holds only where the tests run on Linux.
  EXPECT_EQ(sent["os"].string(), "linux");
}

TEST(Postings, MakesAddressesSafeForTheDesktop) {
  // Escaping begins after the host: there "(" becomes %28 and "$" becomes %24, while "/", "?", "="
  // and "#" keep their meaning. The odd host stays as it is, a query may follow the host directly,
  // and a mailto address isn't changed.
  const std::pair<std::string, std::string> cases[] = {
      {"https://jobs.example.com/a(b)/$x?q=`y`#!z", "https://jobs.example.com/a%28b%29/%24x?q=%60y%60#%21z"},
      {"https://odd(host)/", "https://odd(host)/"},
      {"https://example.com?a=;", "https://example.com?a=%3B"},
      {"mailto:a(b)@c.d", "mailto:a(b)@c.d"},
  };
  for (const auto& [address, safe] : cases) EXPECT_EQ(BrowserSafe(address), safe);

  TestApp app;
  const auto added = app.call(
      "AddManualJob",
      json::Raw{
          R"x({"title":"Engineer","company":"Acme","url":"https://acme.example/jobs/(1)","description":"We look for an engineer who writes services in C++, keeps them running and likes it."})x"});
  app.call("OpenJobPosting", added["job"]["id"].string());
  // The "(1)" of the saved address arrives as %28, 1, %29, so the escaping is applied on the way
  // to the desktop.
  EXPECT_THAT(app.window.done(), Contains("open https://acme.example/jobs/%281%29"));
}

}  // namespace
}  // namespace quillon::app
