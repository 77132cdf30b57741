#pragma once
// What a page has begun and not finished: requests, timers, transitions. Whoever waits for a page to change may stop
// when nothing of the kind is left; otherwise he could only guess how long is enough.
//
//   browser::Activity activity(context, tab);  // before it navigates
//   if (!activity.Ahead(context, 600ms)) ...   // the page stays as it is, unless somebody touches it
//
// Known are the tab and its frames of the same site. Messages that come unasked are not: leave them a moment. For one
// thread at a time, and only for as long as somebody waits for pages: every request is remembered until the next look.
#include <map>

#include "browser/tab.h"

namespace quillon::browser {

class Activity {
 public:
  Activity(const Context& context, browser::Tab tab);

  // Whether the page itself may change within this time. Also when it can't be asked.
  bool Ahead(const Context& context, Duration within) { return AskAhead(context, within)(); }
  // The same for whoever has something else to do until the answer comes: it waits for the page's next frame, unless he
  // knows that the page was drawn since it has changed.
  std::function<bool()> AskAhead(const Context& context, Duration within, bool drawn = false);
  // Until the page shows something else than it did when this was asked last, or got an answer, at most for so long by
  // this clock. What stands in shadow roots, and what is typed, changes unheard.
  Result<void> AwaitChange(const Context& context, const Clock& clock, Duration most);
  // How many requests have begun, and whether one is unanswered that began after there were so many.
  size_t Begun();
  bool Awaits(size_t since);

 private:
  struct Request {
    size_t number;
    std::chrono::steady_clock::time_point since;
    std::string frame;  // whose document it is
  };
  void catchUp();
  void listen();

  const browser::Tab tab_;
  Events events_;
  bool listening_ = false;  // the page tells its next change
  bool changed_ = false;    // since somebody waited for that
  size_t begun_ = 0;
  std::map<std::string, Request> open_;  // by the browser's name for it
};

}  // namespace quillon::browser
