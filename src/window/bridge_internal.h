#pragma once
// Carries calls from the page to the bound methods, and answers and events back, in the order in which they were made.
#include <deque>
#include <functional>
#include <mutex>
#include <string>

#include "base/task.h"
#include "window/binding.h"

namespace quillon::window {

class Bridge {
 public:
  // `evaluate` runs one script in the page; `wake` sees to it that flush() is called on the main thread soon.
  Bridge(const Bindings& methods, std::function<Error()> faultAnswer, std::function<void(const std::string&)> evaluate,
         std::function<void()> wake);

  // The script that gives the page its object, to be added at document start.
  std::string startScript() const;

  // A message of the page. Calls run on threads of their own, at once and without a fixed pool: some last for hours.
  void receive(std::string message);
  void emit(const std::string& event, const std::string& payload);
  void pageLoads(bool loaded);  // events before the page is loaded are dropped
  void flush();                 // main thread: hands everything queued to the page

  // "runtime.openURL", "runtime.setClipboardText" and "runtime.close".
  std::function<Result<void>(std::string address)> openURL;
  std::function<Result<void>(std::string text)> setClipboardText;
  std::function<void()> close;
  std::function<std::string(const Error&)> rejection;  // as of the window's options

  bool waitForCalls(Duration limit) { return calls_.waitFor(limit); }

 private:
  void settle(const std::string& page, int64_t id, const Result<std::string>& answer);
  void queue(std::string script);
  Result<std::string> run(std::string_view name, std::string_view arguments);
  static void logRefused(const std::string& message, const Error& error);

  const Bindings& methods_;
  std::function<Error()> faultAnswer_;
  std::function<void(const std::string&)> evaluate_;
  std::function<void()> wake_;
  std::mutex mutex_;
  std::deque<std::string> scripts_;
  bool loaded_ = false, woken_ = false;
  TaskGroup calls_;
};

}  // namespace quillon::window
