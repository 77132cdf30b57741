/*
 * Drives a running browser over one connection. Commands to the browser itself go through the root
 * session; a tab gets its own session on the same connection, by attaching to its target's id. An
 * end goes through close(), which runs once: it asks, waits, kills if it must, and removes the
 * temporary folder last. While the process is waited for or killed, a mutex guards it, because
 * Kill may come from another thread while close() waits.
 */
#include "browser/browser.h"

#include <thread>

#include "browser/connection_internal.h"

namespace quillon::browser {
namespace {
constexpr Duration CloseLimit = 5s;
}

Browser::Browser(Process process, std::shared_ptr<Connection> connection, std::optional<files::TemporaryFolder> folder)
    : folder_(std::move(folder)), process_(std::move(process)), connection_(std::move(connection)) {}

Browser::~Browser() { Close(); }

Session Browser::Root() const { return Session(connection_, connection_->root()); }
const Context& Browser::Life() const { return connection_->life(); }

Result<Tab> Browser::Attach(const Context& context, std::string_view targetId) {
  const auto reply = TRY(Root().Send(context, "Target.attachToTarget", Object("targetId", targetId, "flatten", true)));
  Tab tab = Tab::Adopt(Root().At(Member<std::string>(reply, "sessionId")));
  // If a page begins to navigate before these commands are answered, it sometimes crashes.
  TRY(tab.Session().Send(context, "Emulation.setFocusEmulationEnabled", Object("enabled", true)));
  return tab;
}

Result<Tab> Browser::NewTab(const Context& context, Opened where) {
  const auto made = TRY(
      Root().Send(context, "Target.createTarget", Object("url", "about:blank", "background", where == Opened::Behind)));
  const auto id = Member<std::string>(made, "targetId");
  auto tab = Attach(context, id);
  // Nobody holds a handle to the new tab now, so it would stay open. Post takes no context, so
  // this works even if the context has ended.
  if (!tab) Root().Post("Target.closeTarget", Object("targetId", id));
  return tab;
}

Result<std::vector<Target>> Browser::Targets(const Context& context) const {
  return Member<std::vector<Target>>(TRY(Root().Send(context, "Target.getTargets")), "targetInfos");
}

Result<std::string> Browser::TargetID(const Context& context) const {
  return Member<Target>(TRY(Root().Send(context, "Target.getTargetInfo")), "targetInfo").ID;
}

Result<std::vector<Cookie>> Browser::Cookies(const Context& context) const {
  return Member<std::vector<Cookie>>(TRY(Root().Send(context, "Storage.getCookies")), "cookies");
}

bool Browser::waitEnd(Duration limit) {
  const auto until = std::chrono::steady_clock::now() + limit;
  // The lock is released before each sleep, so that Kill can get in between. The process is looked
  // at before the time, so even a limit of 0 looks once.
  for (;;) {
    {
      std::lock_guard lock(processMutex_);
      if (!process_.running()) return true;
    }
    if (std::chrono::steady_clock::now() >= until) return false;
    std::this_thread::sleep_for(2ms);
  }
}

void Browser::Kill() {
  {
    std::lock_guard lock(processMutex_);
    process_.kill();
  }
  connection_->close();
  (void)Life().sleep(CloseLimit);  // until all who wait for an answer have got the error
}

void Browser::Close() {
  std::call_once(closed_, [this] { close(); });
}

void Browser::close() {
  // Killing the browser would lose cookies that it hasn't written yet.
  const auto answer = Root().Send(Context().withTimeout(CloseLimit), "Browser.close");
  // If the browser has already gone, there is nothing to kill; any other error, such as the limit
  // of 5 seconds, leads to Kill.
  if (!answer && !answer.error().is(ErrBrowserGone)) Kill();
  if (!waitEnd(CloseLimit)) {
    Kill();
    waitEnd(CloseLimit);
  }
  connection_->close();
  if (!folder_) return;
  // The browser's helper processes end a moment later, and may still write into the folder.
  const auto path = folder_->path();
  // Files may be written again after a successful removal, so the folder must also be seen to be
  // gone. After 50 tries, with pauses of one second in all, it gives up.
  for (int tries = 0; tries < 50 && (!files::removeAll(path) || files::exists(path)); ++tries)
    std::this_thread::sleep_for(20ms);
  folder_.reset();
}

}  // namespace quillon::browser
