/*
 * Runs the app in the calling process behind a window without a screen, which posts the app's
 * events to the page's host or drops them. The window is made before the app and outlives it,
 * since the app is started with a reference to it. Calls are looked up by name in the app's method
 * table and pass as JSON text in both directions. Quitting closes the window first and then shuts
 * the app down; the destructor does it if nobody has.
 */
#include "program.h"

#include "auth/store_for_tests.h"
#include "net/http.h"
#include "world.h"

namespace quillon::road {

class Program::Window final : public window::Shell {
 public:
  explicit Window(bool watched) : watched_(watched) {}
  void Emit(std::string event, std::string payload) override {
    // An unwatched window drops the event here, so no request is made and nothing can hold the
    // sender.
    if (!watched_) return;
    (void)http_.Send(
        life_, {.Method = "POST", .Url = fmt::format("http://{}/{}", PageHost, event), .Body = std::move(payload)});
  }
  Result<void> OpenURL(std::string) override { return {}; }
  Result<void> SetClipboardText(std::string) override { return {}; }
  Result<std::string> OpenFile(std::string, window::FileFilter) override { return std::string(); }
  Result<void> Notify(std::string, std::string, std::string) override { return {}; }
  void Show() override {}
  void Quit() override {}
  void Close() { life_.cancel(); }  // a closed window holds nobody

 private:
  const bool watched_;
  const Context life_;
  net::Client http_;
};

Program::Program(bool watched, runtime::BrowserOptions browser, std::shared_ptr<auth::Keychain> keychain)
    : window_(std::make_unique<Window>(watched)) {
  // Without a keychain from the caller it gets the one that stands for none. The pause between
  // sendings is zero, so tests don't wait for it.
  app_ = std::make_unique<app::App>(app::App::Options{.Preferences = preferences_,
                                                      .Crashes = nullptr,
                                                      .Keychain = keychain ? std::move(keychain) : auth::NoKeychain(),
                                                      .ApplyBrowser = std::move(browser),
                                                      .SendPause = [] { return Duration(0); }});
  app_->Startup(*window_);
}

std::optional<Duration> Program::Quit() {
  quit_ = true;
  const auto begin = std::chrono::steady_clock::now();
  // Closing comes first because it cancels posts under way: an event that the World holds would
  // otherwise keep its sender waiting during the shutdown.
  window_->Close();
  app_->Closing();
  app_->Shutdown();
  if (!app_->Ended()) return std::nullopt;
  return std::chrono::steady_clock::now() - begin;
}

Program::~Program() {
  if (!quit_) Quit();
  if (app_->Ended()) return;
  (void)app_.release();  // what still runs uses both
  (void)window_.release();
}

Result<std::string> Program::CallPlain(std::string_view method, std::string_view arguments) {
  const auto* bound = app_->Methods().Find(method);
  // An unknown name comes back as an error, as a failed call does, so callers have one way to
  // check.
  if (!bound) return fail("no method {}", method);
  return bound->Call(arguments);
}

}  // namespace quillon::road
