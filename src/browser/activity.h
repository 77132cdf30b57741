#pragma once
// What a page has started and not finished yet: requests, timers and transitions. When nothing is left, the page stays
// as it is, so that nobody has to guess how long to wait for it.
//
//   browser::Activity activity(context, tab);  // before it navigates
//   if (!activity.Ahead(context, 600ms)) ...   // the page stays as it is, unless somebody touches it
//
// It knows about the tab and its frames of the same site. Messages that the site sends unasked can't be foreseen: leave
// them a moment. It is for one thread, and must not be kept longer than needed, because it remembers every request
// until the next call.
#include <map>

#include "browser/tab.h"

namespace quillon::browser {

class Activity {
 public:
  Activity(const Context& context, browser::Tab tab);

  // Whether the page may change by itself within this time. Also true when the page doesn't answer.
  bool Ahead(const Context& context, Duration within) { return AskAhead(context, within)(); }
  // The same in two parts: the question is sent now, and the returned function waits for the answer. The page answers
  // with its next frame; `drawn` says that it was drawn since its last change, so that it can answer at once.
  std::function<bool()> AskAhead(const Context& context, Duration within, bool drawn = false);
  // Waits until the page has changed since the last call, or has received an answer, for at most this time by this
  // clock. Changes inside shadow roots, and text that is typed, aren't noticed.
  Result<void> AwaitChange(const Context& context, const Clock& clock, Duration most);
  // Begun: the number of requests so far. Awaits: whether a request has no answer yet that was made after that number
  // was read.
  size_t Begun();
  bool Awaits(size_t since);

 private:
  struct Request {
    size_t number;
    std::chrono::steady_clock::time_point since;
    std::string frame;  // the frame whose document it loads
  };
  void catchUp();
  void listen();

  const browser::Tab tab_;
  Events events_;
  bool listening_ = false;  // the page was asked to report its next change
  bool changed_ = false;    // it has changed since the last AwaitChange
  size_t begun_ = 0;
  std::map<std::string, Request> open_;  // by the browser's id of the request
};

}  // namespace quillon::browser
