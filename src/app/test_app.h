#pragma once
// The whole program over a temporary folder for tests: the real database and pipeline, the local Quillon service with
// its ready account signed in, and in place of the window one that remembers what it was asked for. Nothing reaches the
// network.
//
//   TestApp app;
//   EXPECT_EQ(app.call("GetDashboard")["running"].boolean(), false);
//   EXPECT_EQ(app.failure("SetStep", "nowhere"), "unknown onboarding step \"nowhere\"");
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "app/app.h"
#include "auth/store_for_tests.h"
#include "service/service.h"

namespace quillon::app {

class TestWindow final : public window::Shell {
 public:
  struct Event {
    std::string Name;
    json::Value Payload;
  };
  std::string File;  // what the user chooses; empty: he cancels

  void Emit(std::string event, std::string payload) override {
    std::lock_guard lock(mutex_);
    events_.push_back({std::move(event), *json::read<json::Value>(payload)});
  }
  Result<void> OpenURL(std::string address) override { return note("open " + address), Result<void>(); }
  Result<void> SetClipboardText(std::string text) override { return note("copy " + text), Result<void>(); }
  Result<std::string> OpenFile(std::string title, window::FileFilter filter) override {
    return note("choose " + title), File;
  }
  Result<void> Notify(std::string id, std::string title, std::string body) override {
    return note(fmt::format("notify {}: {}: {}", id, title, body)), Result<void>();
  }
  void Show() override { note("show"); }
  void Quit() override { note("quit"); }

  std::vector<std::string> done() const {
    std::lock_guard lock(mutex_);
    return done_;
  }
  std::set<std::string> eventNames() const {
    std::lock_guard lock(mutex_);
    std::set<std::string> names;
    for (const Event& event : events_) names.insert(event.Name);
    return names;
  }
  // The payloads of all events of this name so far.
  std::vector<json::Value> events(std::string_view name) const {
    std::lock_guard lock(mutex_);
    std::vector<json::Value> found;
    for (const Event& event : events_)
      if (event.Name == name) found.push_back(event.Payload);
    return found;
  }

 private:
  void note(std::string text) {
    std::lock_guard lock(mutex_);
    done_.push_back(std::move(text));
  }
  mutable std::mutex mutex_;
  std::vector<std::string> done_;
  std::vector<Event> events_;
};

// A user's home with nothing in it but, if asked for, a sign-in with the local service.
struct TestHome {
  explicit TestHome(bool signedIn = true) {
    for (const auto& [name, path] :
         {std::pair{"HOME", ""}, {"XDG_CONFIG_HOME", "config"}, {"XDG_CACHE_HOME", "cache"}, {"XDG_DATA_HOME", "data"}})
      environment.set(name, (folder.path() / path).string());
    environment.set("QUILLON_API_URL", fmt::format("http://localhost:{}", service->HTTP().port()));
    for (const char* name : {"https_proxy", "http_proxy"}) environment.set(name, "http://127.0.0.1:1");
    environment.set("no_proxy", "127.0.0.1,localhost");
    if (signedIn) {
      EXPECT_TRUE(files::makeFolders(data()));
      EXPECT_TRUE(files::writeAtomic(data() / "session.json", service->StoredSignIn("this computer")));
    }
  }
  files::fs::path data() const { return folder.path() / "config/quillon"; }

  files::TemporaryFolder folder = *files::TemporaryFolder::create();
  std::unique_ptr<standins::Service> service = *standins::Service::Start({});
  standins::Environment environment;
};

class TestApp : public TestHome {
 public:
  explicit TestApp(bool signedIn = true) : TestHome(signedIn) { start(); }
  ~TestApp() { stop(); }
  void start() {
    program = std::make_unique<App>(
        App::Options{.Preferences = preferences, .Crashes = nullptr, .Keychain = auth::NoKeychain()});
    program->Startup(window);
  }
  void stop() {
    if (!program) return;
    program->Shutdown();
    for (const std::string& event : window.eventNames())
      EXPECT_TRUE(program->Methods().Events().contains(event)) << event << " isn't announced in bindings.cpp";
    if (program->Ended())
      program.reset();
    else
      ADD_FAILURE() << "something still runs", (void)program.release();
  }

  // Calls a method as the page does.
  template <class... Arguments>
  Result<json::Value> tryCall(std::string_view method, const Arguments&... arguments) {
    json::Writer list;
    list.open('[');
    ((list.item(), list.write(plain(arguments))), ...);
    list.close(']');
    const auto* bound = program->Methods().Find(method);
    if (!bound) return fail("no method {}", method);
    return json::read<json::Value>(TRY(bound->Call(list.out)));
  }
  template <class... Arguments>
  json::Value call(std::string_view method, const Arguments&... arguments) {
    auto answer = tryCall(method, arguments...);
    if (!answer) ADD_FAILURE() << method << ": " << answer.error().text();
    return answer.value_or(json::Value());
  }
  template <class... Arguments>
  std::string failure(std::string_view method, const Arguments&... arguments) {
    const auto answer = tryCall(method, arguments...);
    return answer ? "no failure" : answer.error().text();
  }
  // The last request to this path of the service. The program asks for other things in the background.
  standins::Request asked(std::string_view path) const {
    const auto requests = service->HTTP().requests();
    const auto found = std::ranges::find(requests.rbegin(), requests.rend(), path, &standins::Request::Path);
    return found == requests.rend() ? standins::Request() : *found;
  }
  // The database as it is on the disk, beside the program's own connection.
  std::unique_ptr<store::Store> store() const { return *store::Store::Open(data()); }

  Preferences preferences{Preferences::DefaultPath()};
  TestWindow window;
  std::unique_ptr<App> program;

 private:
  template <class T>
  static decltype(auto) plain(const T& value) {
    if constexpr (std::is_convertible_v<T, std::string_view>)
      return std::string(value);
    else
      return (value);
  }
};

}  // namespace quillon::app
