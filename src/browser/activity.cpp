#include "browser/activity.h"

#include <algorithm>

#include "browser/scripts_internal.h"

namespace quillon::browser {
namespace {

// KeptOpen: a request without an answer for this long is a connection that the page keeps open on purpose.
constexpr Duration KeptOpen = 10s, AnswerLimit = 2s;
constexpr std::string_view change = "changed";

struct Sent {
  std::string requestId, frameId, type;
  static void fields(auto& self, auto&& field) {
    field("requestId", self.requestId);
    field("frameId", self.frameId);
    field("type", self.type);
  }
  // Whether the answer can change a form. Pictures, fonts and statistics can't.
  bool matters() const {
    static constexpr std::string_view types[] = {"Document", "Script", "Stylesheet", "XHR", "Fetch"};
    return std::ranges::find(types, type) != std::end(types);
  }
};

}  // namespace

Activity::Activity(const Context& context, browser::Tab tab)
    : tab_(std::move(tab)),
      events_(tab_.Session(), {"Network.requestWillBeSent", "Network.loadingFinished", "Network.loadingFailed",
                               "Page.frameNavigated", "Page.frameDetached"}) {
  tab_.Session().Post("Network.enable");
  (void)tab_.AddScript(context, fmt::format("({})()", scripts::watchTimers));
  (void)tab_.Call(context, scripts::watchTimers);
}

void Activity::catchUp() {
  const auto now = std::chrono::steady_clock::now();
  const Context waiting = Context().withTimeout(0s);  // takes only what has already arrived
  while (const auto event = events_.Next(waiting)) {
    if (event->Method == change) {
      listening_ = false;  // the page reports this change only once, and a document that has gone reports nothing
      listen();
      continue;
    }
    if (event->Method.starts_with("Page.")) {
      // For frames of other sites, no event tells that their document has arrived.
      const auto frame = event->Method == "Page.frameNavigated"
                             ? Member<std::string>(Member<json::Raw>(event->Params, "frame"), "id")
                             : Member<std::string>(event->Params, "frameId");
      std::erase_if(open_, [&](const auto& entry) { return entry.second.frame == frame; });
      continue;
    }
    const auto request = event->Read<Sent>();
    if (!request) continue;
    if (event->Method != "Network.requestWillBeSent") {
      open_.erase(request->requestId);
      continue;
    }
    if (!request->matters()) continue;
    const bool document = request->type == "Document";
    // the frame's other requests ended with its old document
    if (document && request->frameId == tab_.ID()) open_.clear();
    open_.try_emplace(request->requestId, ++begun_, now, document ? request->frameId : "");
  }
  std::erase_if(open_, [&](const auto& entry) { return now - entry.second.since > KeptOpen; });
}

// The page's answer comes as an event with this name.
static void ask(Events& events, const Session& page, const std::string& question, std::string_view name) {
  events.Post(page, "Runtime.evaluate", Object("expression", question, "awaitPromise", true, "returnByValue", true),
              std::string(name));
}

std::function<bool()> Activity::AskAhead(const Context& context, Duration within, bool drawn) {
  catchUp();
  if (!open_.empty()) return [] { return true; };
  const auto milliseconds = std::chrono::duration_cast<std::chrono::milliseconds>(within).count();
  Events reply(tab_.Session(), {});
  ask(reply, tab_.Session(), fmt::format("({})({}, {})", scripts::hasPlans, milliseconds, drawn), "told");
  return [reply, limit = context.withTimeout(AnswerLimit)]() mutable {
    const auto told = reply.Next(limit);
    if (!told || told->Err) return true;
    return Member<std::optional<bool>>(Member<json::Raw>(told->Params, "result"), "value").value_or(true);
  };
}

void Activity::listen() {
  static const std::string question = fmt::format("({})()", scripts::nextChange);
  if (!tab_.Session().Open()) return;  // without a session it would return at once, again and again
  if (std::exchange(listening_, true)) return;
  changed_ = true;  // nobody was listening, so the page may have changed since the last call
  ask(events_, tab_.Session(), question, change);
}

Result<void> Activity::AwaitChange(const Context& context, const Clock& clock, Duration most) {
  listen();
  const Time end = clock.now() + most;
  catchUp();
  for (size_t open = open_.size(); !changed_ && open_.size() >= open && clock.now() < end; catchUp()) {
    open = open_.size();
    (void)clock.sleep(events_.UntilNext(context), end - clock.now());
    TRY(context.check());
  }
  changed_ = false;
  return {};
}

size_t Activity::Begun() {
  catchUp();
  return begun_;
}

bool Activity::Awaits(size_t since) {
  catchUp();
  return std::ranges::any_of(open_, [&](const auto& entry) { return entry.second.number > since; });
}

}  // namespace quillon::browser
