#pragma once
// The program as it runs behind its window, with a user who clicks. It finds its home, the service and the way to the
// internet where a World has put them, in this process or in a child of it.
#include "app/app.h"

namespace quillon::road {

class Program {
 public:
  static runtime::BrowserOptions Hurried() { return {.Headless = true, .Pace = forms::Pace{0s, 0s, 0s, 0s}}; }
  // Everything that it tells its page goes to the World, unless nobody watches. Without a keyring it keeps its own
  // sign-in in a file, and makes no accounts on employers' sites.
  explicit Program(bool watched = true, runtime::BrowserOptions browser = Hurried(),
                   std::shared_ptr<auth::Keychain> keychain = nullptr);
  ~Program();  // once all calls have returned

  // Calls a method as the page does, and reads its answer.
  template <class T = json::Value, class... Arguments>
  Result<T> Call(std::string_view method, const Arguments&... arguments) {
    json::Writer list;
    list.open('[');
    ((list.item(), list.write(plain(arguments))), ...);
    list.close(']');
    return json::read<T>(TRY(CallPlain(method, list.out)));
  }
  Result<std::string> CallPlain(std::string_view method, std::string_view arguments);  // a JSON list
  Result<store::PipelineRun> Run() { return Call<store::PipelineRun>("RunPipeline"); }

  // Ends it as the window does when it closes. Answers how long that took; nothing when something still runs.
  std::optional<Duration> Quit();

 private:
  // Tells everything to the World, which may hold the program at any event.
  class Window;
  template <class T>
  static decltype(auto) plain(const T& value) {
    if constexpr (std::is_convertible_v<T, std::string_view>)
      return std::string(value);
    else
      return (value);
  }
  app::Preferences preferences_{app::Preferences::DefaultPath()};
  std::unique_ptr<Window> window_;
  std::unique_ptr<app::App> app_;
  bool quit_ = false;
};

}  // namespace quillon::road
