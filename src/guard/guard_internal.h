#pragma once
// A guarded tab, and the loop that brings its requests from the browser (watch.cpp).
#include <chrono>
#include <deque>
#include <functional>
#include <mutex>
#include <thread>
#include <unordered_map>

#include "base/task.h"
#include "base/text.h"
#include "browser/kept_lines.h"
#include "guard/decisions_internal.h"
#include "guard/guard.h"

namespace quillon::guard::detail {

class Loop;

struct GuardedTab {
  GuardedTab(const Rules& rules, browser::Opened where);

  const bool submits;
  const browser::Opened where;
  const std::string token, formToken, script;  // the script contains both tokens
  browser::Tab tab;                            // set before other threads know this object
  bool down = false;                           // likewise; its window is minimised and must stay so
  std::weak_ptr<Loop> loop;                    // likewise

  // Calls a function of the decisions, as in with(&Decisions::decide, request), or one that gets them. Only one thread
  // at a time is let in, so nobody may wait for the browser there.
  template <class Function, class... Given>
  auto with(Function&& function, Given&&... given) {
    std::lock_guard lock(mutex_);
    return std::invoke(function, decisions_, std::forward<Given>(given)...);
  }

 private:
  std::mutex mutex_;
  Decisions decisions_;
};

// Reads a browser's events on a thread of its own and handles each one at once. It never waits for a reply: replies
// arrive as further events.
class Loop {
 public:
  explicit Loop(browser::Session root) : root_(std::move(root)), lines_(root_) {}
  void start();
  void stop();  // closes all guarded tabs and waits until they are closed

  Result<void> watchNewTabs(const Context& context);
  Result<void> add(const Context& context, const std::shared_ptr<GuardedTab>& guarded);
  void keep(const std::shared_ptr<GuardedTab>& guarded);
  void lift(const std::shared_ptr<GuardedTab>& guarded, const Context& context);  // lets the tab's workers send
  void hush(const std::shared_ptr<GuardedTab>& guarded);        // from now on its pages can't store anything
  void endWaiting(const std::shared_ptr<GuardedTab>& guarded);  // ends the requests that have no answer yet
  void close(const std::shared_ptr<GuardedTab>& guarded);

 private:
  // A page, frame or worker whose requests arrive here.
  struct Place {
    browser::Session session;
    std::shared_ptr<GuardedTab> guarded;  // null for a worker that several pages share
    std::string address;
    bool held = false, popup = false;
    int unanswered = 0;  // how many commands must be answered before it may run
    bool isWorker() const { return session.Type().ends_with("worker"); }
  };
  void run();
  void handle(const browser::Event& event);
  void listen(const browser::Session& session);
  void decide(const browser::Event& event);
  void takeAnswer(const browser::Session& session, const std::shared_ptr<GuardedTab>& guarded, const Paused& paused);
  bool looksFirst(const std::shared_ptr<GuardedTab>& guarded, const Paused& paused, const browser::Event& event);
  void carryOut(Verdict verdict, const browser::Session& session, const std::shared_ptr<GuardedTab>& guarded,
                const Paused& paused);
  void heard(const browser::Event& reply);
  void said(const browser::Event& event);
  // Runs `work` on another thread and handles the event afterwards. Events with the same `what` are handled in their
  // order.
  void decideAfter(const std::string& what, const browser::Event& event, std::function<void()> work);
  // Whether a request leads into the user's own network. Nothing while the name is being looked up; the event is
  // handled again after that.
  std::optional<bool> leadsInside(const Paused& paused, const browser::Event& event);
  void newTarget(const browser::Event& event);
  void guard(Place place);
  void guarded(const browser::Event& reply);
  void letDownload(bool allowed) const;
  void letDownloadAgain() const;  // call with mutex_ held, once every tab belongs to the user
  void tell(const std::shared_ptr<GuardedTab>& guarded, std::string_view what);
  void awaitLook(const browser::Session& page);  // notices when the user looks at the page
  void lookedAt(const browser::Event& reply);
  void keepFront(const GuardedTab& guarded);
  void keepDown(const std::string& popup);
  void gone(const browser::Event& event);
  void leave(const browser::Session& page) const;
  void navigated(const browser::Event& event);
  std::optional<Place> placeOf(const std::string& session);
  std::shared_ptr<GuardedTab> guardOf(const Place& place) const;  // call with mutex_ held
  void closeTarget(const std::string& target) const;
  void closeLate();

  const browser::Session root_;
  browser::Events events_;
  Context life_;
  Turn watching_;
  bool watches_ = false;

  std::mutex mutex_;
  Signal changed_;
  std::unordered_map<std::string, Place> places_;                         // by session id
  std::unordered_map<std::string, std::shared_ptr<GuardedTab>> targets_;  // guarded tabs and their pop-ups, by target
  std::unordered_map<std::string, browser::Session> pages_;               // the other tabs, by target
  std::deque<std::string> retired_;  // tabs that were closed lately: a pop-up that comes late is closed too
  std::map<std::string, std::chrono::steady_clock::time_point>
      leaving_;  // tabs that go to an empty page first, and when each is closed in any case
  // For hosts that were looked up lately: whether they lead into the user's network, and until when that holds.
  std::unordered_map<std::string, std::pair<bool, std::chrono::steady_clock::time_point>> inside_;
  std::unordered_map<std::string, std::vector<browser::Event>> waiting_;  // requests that wait, see decideAfter
  std::deque<std::string> done_;
  std::set<std::string> lookedAt_;  // ids of requests for which Guard::LookBeforeSending was already asked
  // requests whose answer is being read, by request id
  std::unordered_map<std::string, std::pair<Paused, std::shared_ptr<GuardedTab>>> reading_;
  std::unordered_map<std::string, std::string> sockets_;  // the addresses of web sockets, by request id
  browser::KeptLines lines_;
  std::thread thread_;
  TaskGroup lookups_;
};

}  // namespace quillon::guard::detail
