// What the page relies on: the methods, the events, the members of all records that pass, the enumerations, the job
// sources, the kinds of failed applications, and the texts by which it tells other failures apart.
// frontend/contract.json holds it, and a test of the page holds its calls and readers against it.
#include <sqlite3.h>

#include "adapters/outcomes.h"
#include "app/test_app.h"
#include "base/text.h"
#include "jobs/sources.h"
#include "tasks/refusal.h"

namespace quillon::app {
namespace {

// Every promised text beside a failure of the real program that holds it.
std::vector<std::pair<std::string, std::string>> failures(TestApp& app) {
  std::vector<std::pair<std::string, std::string>> found;
  const auto refused = [&](std::string path, standins::Reply reply, std::string_view method, const auto&... arguments) {
    app.service->HTTP().prescribe(std::move(path), std::move(reply), 100);
    const std::string text = app.failure(method, arguments...);
    app.service->HTTP().forget();
    return text;
  };
  const std::string job(
      app.call(
             "AddManualJob",
             json::Raw{
                 R"({"title":"Engineer","company":"Acme","description":"We look for an engineer who writes services in C++, keeps them running and likes it."})"})
          ["job"]["id"]
              .string());
  found.emplace_back("not found", app.failure("GetJob", "nothing"));
  found.emplace_back("unknown apply mode", app.failure("ApplyJobs", std::vector<std::string>{job}, "sometimes"));
  found.emplace_back("no confirmation detected", adapters::ErrNoConfirmation.text());
  found.emplace_back("backend error (",
                     refused("/v1/me", {.Status = 500, .Body = R"({"error":"busy"})"}, "TestAccount"));
  found.emplace_back("backend unreachable", refused("/v1/me", {.Drop = true}, "TestAccount"));
  found.emplace_back("another user of this computer answers there", net::ErrAnotherUser.text());
  found.emplace_back("wrong email or password", app.failure("SignInWithPassword", standins::Service::Email, "guess"));
  found.emplace_back("invalid_grant: ",
                     refused("/v1/auth/*", {.Status = 400, .Body = R"({"error":"invalid_grant: sign in again"})"},
                             "SignInWithPassword", "a@b.example", "guess"));
  // A run first asks what the profile's titles mean, and waits for the answer.
  profile::Profile profile = profile::New();
  profile.Basics.Headline = "Lighthouse Keeper";
  EXPECT_TRUE(app.store()->SaveSource(profile::SourceUser, profile));
  app.service->HTTP().prescribe("/v1/titles/classify", {.Hang = true}, 100);
  std::thread run([&] { (void)app.tryCall("RunPipeline"); });
  while (!app.call("GetDashboard")["running"].boolean()) std::this_thread::sleep_for(1ms);
  found.emplace_back("a run is already in progress", app.failure("RunPipeline"));
  app.call("CancelPipeline");
  run.join();
  app.service->HTTP().forget();
  found.emplace_back("the site is busy or doesn't answer", ats::ErrNoAnswer.text());
  found.emplace_back("database or disk is full", sqlite3_errstr(SQLITE_FULL));
  found.emplace_back("no space left on device", files::systemError("write", "a", ENOSPC).text());
  found.emplace_back("sign-in cancelled", auth::ErrSignInCancelled.text());
  found.emplace_back("signed out:", tasks::ErrSignedOut.text());
  found.emplace_back("signed out: your session ended", tasks::ErrSignedOut.text());
  app.call("SignOut");
  found.emplace_back("not signed in", app.failure("TestAccount"));
  const App& program = *app.program;
  app.program->Shutdown();
  for (const char* language : {"en", "pt-BR"}) {
    i18n::Set(language);
    const std::string text = program.Methods().Find("GetDashboard")->Call("[]").error().text();
    found.emplace_back(text, text);
    found.emplace_back(ErrRestarting.text(), ErrRestarting.text());
  }
  i18n::Set("en");
  return found;
}

// Why an application isn't filled in or sent.
TEST(Contract, AttemptsReachThePageWithTheirKind) {
  TestApp app;
  const auto refusal = [&](std::string_view address, std::string_view mode) {
    const std::string posting = fmt::format(
        R"({{"title":"Keeper","company":"{}","url":"{}","description":"We look for somebody who keeps a lighthouse and its books, by day and by night."}})",
        mode, address);
    const std::string id(app.call("AddManualJob", json::Raw{posting})["job"]["id"].string());
    return std::string(app.call("ApplyJobs", std::vector<std::string>{id}, mode)[0]["errorKind"].string());
  };
  EXPECT_EQ(refusal("", store::ApplyDryRun), "no_autofill");
  EXPECT_EQ(refusal("https://beam.example/1", store::ApplySubmit), "tailor_missing");
}

TEST(Contract, IsWhatThePageWasBuiltFor) {
  TestApp app;
  json::Writer contract;
  contract.open('{');
  contract.key("methods");
  contract.open('{');
  window::Shapes shapes;
  for (const auto& [name, method] : app.program->Methods().Methods()) {
    contract.key(name);
    contract.open('{');
    contract.key("takes");
    contract.open('[');
    for (const auto& argument : method.Takes) {
      contract.item();
      contract.raw(argument(shapes));
    }
    contract.close(']');
    contract.member("gives", json::Raw{method.Gives(shapes)});
    contract.close('}');
  }
  contract.close('}');
  contract.key("events");
  contract.open('{');
  for (const auto& [name, payload] : app.program->Methods().Events()) contract.member(name, json::Raw{payload(shapes)});
  contract.close('}');
  contract.member("records", shapes.records());
  contract.key("enums");
  contract.open('{');
  for (const auto& enumeration : app.program->Methods().Enumerations()) {
    contract.key(enumeration.Name);
    contract.open('{');
    for (const auto& [name, value] : enumeration.Values) contract.member(name, value);
    contract.close('}');
  }
  contract.close('}');
  contract.key("sources");
  contract.open('{');
  for (const auto& source : jobs::Sources) {
    contract.key(source.Name);
    contract.open('{');
    contract.member("label", source.Label);
    contract.member("remoteJobs", source.Boards == jobs::Boards::ofRemoteJobs);
    contract.close('}');
  }
  contract.close('}');
  contract.key("errorKinds");
  contract.open('{');
  for (const auto& kind : adapters::ErrorKinds) contract.member(kind.Name, kind.Words);
  contract.close('}');
  contract.key("fieldErrorKinds");
  contract.open('{');
  for (const auto& kind : adapters::FieldErrorKinds) {
    contract.key(kind.Name);
    contract.open('{');
    contract.member("words", kind.Words);
    contract.member("mayStayBlank", kind.Means != adapters::FieldTrouble::Look);
    contract.close('}');
  }
  contract.close('}');
  contract.key("failures");
  contract.open('[');
  for (const auto& [promised, text] : failures(app)) {
    EXPECT_THAT(text, testing::HasSubstr(promised));
    contract.item();
    contract.write(promised);
  }
  contract.close(']');
  contract.close('}');

  const std::string now = json::writeIndented(json::Raw{contract.out}) + "\n";
  const files::fs::path file = QUILLON_CONTRACT;
  if (files::read(file).value_or("") == now) return;
  ASSERT_TRUE(files::writeAtomic(file, now, 0644));
  ADD_FAILURE() << "frontend/contract.json was out of date and has been written anew: look at the difference, and run "
                   "the page's tests";
}

}  // namespace
}  // namespace quillon::app
