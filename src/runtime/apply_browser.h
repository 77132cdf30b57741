#pragma once
// The browser in which applications are filled in. Its profile keeps the user's sign-ins on the sites. It is started
// when somebody needs it and stays open; the user may close it at any time, and then it is started anew.
//
// It never takes the keyboard from a person who types elsewhere: its window is minimised until he asks to see a page or
// a site asks him for a code, and tabs open behind one another.
#include <map>
#include <memory>
#include <mutex>
#include <optional>

#include "apply/engine.h"
#include "base/task.h"
#include "browser/browser.h"

namespace quillon::runtime {

// Once it was closed for good.
inline const Error ErrNoBrowser =
    i18n::E("the apply browser isn't available", "o navegador de candidaturas não está disponível");

struct BrowserOptions {
  bool Headless = false;            // without any window
  std::optional<forms::Pace> Pace;  // else a person's
};

class ApplyBrowser {
 public:
  // In the data folder lie its profile and what the service once said of unknown forms.
  ApplyBrowser(const files::fs::path& data, BrowserOptions options);
  ~ApplyBrowser() { Close(); }

  struct Running {
    const std::shared_ptr<browser::Browser> Browser;
    apply::Engine Engine;  // behind the browser, so that it lets go first
  };
  // Works with the running browser. The work's context ends with the caller's, and once the browser is closed for good.
  template <class T>
  Result<T> Use(const Context& context, browser::Opened where,
                const std::function<Result<T>(const Context&, Running&)>& work) {
    const Visit visit = TRY(enter(context, where));
    return work(visit.context, *visit.running);
  }
  // Opens a page for the user, or brings the one forward that was opened for him before.
  Result<void> Show(const Context& context, const std::string& address);

  void CloseWaiting(std::string_view job);  // see apply::Engine; never starts or waits for anything

  // Closes it, and what it kept of the user's sign-ins goes: the next user is another person.
  Result<void> ForgetSignIns();
  void Close();  // for good

 private:
  struct Visit {
    Visit() = default;
    Visit(Visit&&) = default;
    ~Visit();
    ApplyBrowser* owner = nullptr;
    std::shared_ptr<Running> running;
    Context context;
    std::unique_ptr<Context::Handle> ending;
  };
  Result<Visit> enter(const Context& context, browser::Opened where);
  Result<std::shared_ptr<Running>> start(const Context& context);  // needs the turn, like forget()
  std::shared_ptr<Running> forget();
  void tidy();
  void look();  // needs the turn

  const files::fs::path profile_;
  const BrowserOptions options_;
  const std::shared_ptr<forms::FormMaps> formMaps_;
  const Context life_;
  Turn turn_;                 // of whoever starts or closes the browser, or sees to its window
  std::string blankInFront_;  // the blank tab that the window shows; under the turn
  std::atomic<bool> untidy_ = false;
  std::mutex mutex_;  // guards the fields below
  std::shared_ptr<Running> running_;
  int inside_ = 0;
  std::map<std::string, browser::Tab> shown_;  // by address
  TaskGroup tasks_;
};

}  // namespace quillon::runtime
