#include <pthread.h>

#include <algorithm>

#include "base/digest.h"
#include "base/phrases.h"
#include "guard/guard_internal.h"
#include "guard/scripts_internal.h"
#include "guard/words/questions_internal.h"
#include "i18n/i18n.h"
#include "net/inside.h"

namespace quillon::guard {
namespace detail {
namespace {

using browser::Object;

constexpr size_t MostRetired = 100;
// When a page is left, the browser lets it send for another half second, in a process of its own.
constexpr Duration LeaveLimit = 3s, LastWords = 700ms, CloseAgain = 200ms, StopLimit = 5s, LookupHolds = 5s;
// How long to wait until unused connections are closed. On a slow computer that takes long, and without it the browser
// may send an application several times (browser/kept_lines.h).
constexpr Duration LinesLimit = 20s;

// Names for replies that arrive as events.
constexpr std::string_view Guarded = "guarded", Answered = "answered ", Heard = "heard ", LostFront = "lost front",
                           Raised = "raised", Done = "done", Apart = "apart", LookedAt = "looked at";

struct Attached {
  browser::Target targetInfo;
  std::string sessionId;
  bool waitingForDebugger = false;
  static void fields(auto& self, auto&& field) {
    field("targetInfo", self.targetInfo);
    field("sessionId", self.sessionId);
    field("waitingForDebugger", self.waitingForDebugger);
  }
};

const json::Raw& everyRequest() {
  static const json::Raw parameters = Object("patterns", std::vector{Object("urlPattern", "*")});
  return parameters;
}
const json::Raw& everyTarget() {
  static const json::Raw parameters = Object("autoAttach", true, "waitForDebuggerOnStart", true, "flatten", true);
  return parameters;
}

// Lets requests go past service workers: these answer in the network's place, before a request can be decided here.
void goRoundServiceWorkers(const browser::Session& session) {
  session.Post("Network.enable");
  session.Post("Network.setBypassServiceWorker", Object("bypass", true));
}
std::string bodyOf(const json::Raw& answer) {
  std::string body = browser::Member<std::string>(answer, "body");
  return browser::Member<bool>(answer, "base64Encoded") ? text::fromBase64(body).value_or("") : body;
}
std::string hushing(const GuardedTab& guarded) {
  return fmt::format("self.__qlStill = {}", json::write(guarded.formToken));
}
std::string lifting(const GuardedTab& guarded) {
  return fmt::format("self.__qlAllowSubmit = {}", json::write(guarded.token));
}
bool isHis(GuardedTab& guarded) {
  return guarded.with([](auto& its) { return its.pages.areHis(); });
}
void addScript(const browser::Session& session, std::string_view source) {
  session.Post("Page.enable");
  session.Post("Page.addScriptToEvaluateOnNewDocument", Object("source", source));
}

std::string scriptOf(const Rules& rules, const std::string& token, const std::string& formToken) {
  const bool dryRun = !rules.Right;
  return fmt::format(
      "({})({}, {}, {}, {}, {}, {}, {}, {})", scripts::guard, json::write(token), json::write(formToken), dryRun,
      json::write(rules.Own), json::write(dryRun ? rules.Saves : std::vector<std::string>()),
      json::write(patternOf(words::whetherToSend)), json::write(rules.Names),
      json::write(i18n::T("Quillon dry run — sending is disabled in this tab. Use Submit in the app.",
                          "Simulação do Quillon — o envio está desativado nesta aba. Use Enviar no app.")));
}

}  // namespace

GuardedTab::GuardedTab(const Rules& rules, browser::Opened where)
    : submits(rules.Right != nullptr),
      where(where),
      token(submits ? randomHex(16) : ""),
      formToken(randomHex(16)),
      script(scriptOf(rules, token, formToken)),
      decisions_(rules) {}

// ---- the thread ---------------------------------------------------------------------------------------------------

void Loop::start() {
  events_.Listen(root_, {"Target.attachedToTarget", "Target.detachedFromTarget"});
  thread_ = std::thread([this] {
    pthread_setname_np(pthread_self(), "guard");
    run();
  });
}

void Loop::run() {
  for (;;) {
    std::optional<std::chrono::steady_clock::time_point> next;
    {
      std::lock_guard lock(mutex_);
      for (const auto& [target, time] : leaving_) next = next ? std::min(*next, time) : time;
    }
    const auto event = events_.Next(next ? life_.withDeadline(*next) : life_);
    if (event)
      // If a decision fails, only this one request keeps waiting.
      (void)quillon::guarded("guard", [&] { handle(*event); });
    else if (event.error().is(ErrDeadline))
      closeLate();
    else
      break;  // told to stop, or the browser is gone
  }
  std::lock_guard lock(mutex_);
  places_.clear();
  targets_.clear();
  changed_.notify();
}

void Loop::handle(const browser::Event& event) {
  if (event.Method == "Fetch.requestPaused") return decide(event);
  if (event.Method == "Target.attachedToTarget") return newTarget(event);
  if (event.Method == "Target.detachedFromTarget") return gone(event);
  if (event.Method == Guarded) return guarded(event);
  if (event.Method == "Page.frameNavigated") return navigated(event);
  if (event.Method.starts_with("Network.webSocket")) return said(event);
  if (event.Method.starts_with(Heard)) return heard(event);
  if (event.Method == Apart || event.Method == LookedAt) return lookedAt(event);
  if (event.Method == Done) {
    std::vector<browser::Event> waited;
    {
      std::lock_guard lock(mutex_);
      if (done_.empty()) return;
      waited = std::move(waiting_.extract(done_.front()).mapped());
      done_.pop_front();
    }
    for (const browser::Event& request : waited) decide(request);
    return;
  }
  if (event.Method == LostFront) {
    if (browser::Member<bool>(browser::Member<json::Raw>(event.Params, "result"), "value"))
      root_.At(event.SessionID).Post("Page.bringToFront");
    return;
  }
  if (event.Method == Raised && !event.Err)
    root_.Post("Browser.setWindowBounds", Object("windowId", browser::Member<int64_t>(event.Params, "windowId"),
                                                 "bounds", Object("windowState", "minimized")));
  if (event.Method.starts_with(Answered) && event.Err)
    root_.At(event.SessionID).Post("Fetch.continueRequest", Object("requestId", event.Method.substr(Answered.size())));
}

void Loop::listen(const browser::Session& session) {
  events_.Listen(session, {"Fetch.requestPaused", "Target.attachedToTarget", "Target.detachedFromTarget",
                           "Page.frameNavigated", "Network.webSocketCreated", "Network.webSocketFrameSent"});
}

void Loop::decide(const browser::Event& event) {
  const auto paused = event.Read<Paused>();
  if (!paused) return;
  browser::Session session;
  std::shared_ptr<GuardedTab> guarded;
  {
    std::lock_guard lock(mutex_);
    const auto place = places_.find(event.SessionID);
    if (place == places_.end()) return;
    session = place->second.session;
    guarded = guardOf(place->second);
  }
  if (paused->answered()) return takeAnswer(session, guarded, *paused);
  if (!guarded) return carryOut(Verdict::Pass, session, guarded, *paused);
  const std::optional<bool> inside =
      guarded->with(&Decisions::namesHost, *paused) ? leadsInside(*paused, event) : std::optional(false);
  if (!inside || looksFirst(guarded, *paused, event)) return;
  const Verdict verdict = guarded->with(*inside ? &Decisions::refuse : &Decisions::decide, *paused);
  carryOut(verdict, session, guarded, *paused);
}

// A site has answered. Where its text matters, that is read before the page gets it (heard).
void Loop::takeAnswer(const browser::Session& session, const std::shared_ptr<GuardedTab>& guarded,
                      const Paused& paused) {
  const json::Raw id = Object("requestId", paused.requestId);
  if (guarded && guarded->with(&Decisions::wantsBody, paused)) {
    reading_[paused.requestId] = {paused, guarded};
    return events_.Post(session, "Fetch.getResponseBody", id, std::string(Heard) + paused.requestId);
  }
  if (guarded) guarded->with(&Decisions::answered, paused);
  events_.Post(session, "Fetch.continueResponse", id, std::string(Answered) + paused.requestId);
}

// Before a request that may bring the site his data, the page is looked at once more (Guard::LookBeforeSending), and
// the browser lets go of unused connections. Returns whether that has begun; the request is decided afterwards.
bool Loop::looksFirst(const std::shared_ptr<GuardedTab>& guarded, const Paused& paused, const browser::Event& event) {
  {
    std::lock_guard lock(mutex_);
    if (lookedAt_.erase(paused.requestId) > 0) return false;
  }
  const auto changed = guarded->with(&Decisions::looksFirst, paused);
  if (!changed && !guarded->with(&Decisions::mayHandIn, paused)) return false;
  decideAfter("look " + guarded->tab.ID(), event, [this, guarded, changed, id = paused.requestId] {
    if (std::string label = changed ? changed() : ""; !label.empty())
      guarded->with(&Decisions::holdBack, std::move(label));
    (void)lines_.Close(life_.withTimeout(LinesLimit));
    std::lock_guard lock(mutex_);
    lookedAt_.insert(id);
  });
  return true;
}

void Loop::carryOut(Verdict verdict, const browser::Session& session, const std::shared_ptr<GuardedTab>& guarded,
                    const Paused& paused) {
  const std::string& id = paused.requestId;
  switch (verdict) {
    case Verdict::Pass:
    case Verdict::PassAndAnswer: {
      const bool answer = verdict == Verdict::PassAndAnswer;
      const auto headers = guarded ? guarded->with(&Decisions::quietHeaders, paused) : std::nullopt;
      return session.Post("Fetch.continueRequest",
                          headers ? Object("requestId", id, "interceptResponse", answer, "headers", *headers)
                                  : Object("requestId", id, "interceptResponse", answer));
    }
    case Verdict::Recall:
      return session.Post("Fetch.fulfillRequest",
                          guarded->with([&](auto& its) { return its.stranger.recalled(paused); }));
    case Verdict::Refuse:
    case Verdict::Abort:
      return session.Post("Fetch.failRequest", Object("requestId", id, "errorReason",
                                                      verdict == Verdict::Abort ? "Aborted" : "BlockedByClient"));
  }
}

// Reads a site's answer before the page gets it.
void Loop::heard(const browser::Event& reply) {
  const auto found = reading_.extract(reply.Method.substr(Heard.size()));
  if (found.empty()) return;
  auto& [paused, guarded] = found.mapped();
  if (!reply.Err) guarded->with(&Decisions::hear, paused, bodyOf(reply.Params));
  guarded->with(&Decisions::answered, paused);
  events_.Post(root_.At(reply.SessionID), "Fetch.continueResponse", Object("requestId", paused.requestId),
               std::string(Answered) + paused.requestId);
}

// After the click a page may also send on web sockets, which no request reports.
void Loop::said(const browser::Event& event) {
  const auto place = placeOf(event.SessionID);
  if (!place || !place->guarded || !place->guarded->submits) return;
  GuardedTab* const guarded = place->guarded.get();
  const auto id = browser::Member<std::string>(event.Params, "requestId");
  if (event.Method == "Network.webSocketCreated")
    guarded->with(&Decisions::say, sockets_[id] = browser::Member<std::string>(event.Params, "url"), "");
  else
    guarded->with(&Decisions::say, sockets_[id],
                  browser::Member<std::string>(browser::Member<json::Raw>(event.Params, "response"), "payloadData"));
}

// Links, pages and pictures can lead to devices in the user's own network, such as his router, which obey any page.
// Results are kept only for a short time, because a name can be made to lead elsewhere.
std::optional<bool> Loop::leadsInside(const Paused& paused, const browser::Event& event) {
  const auto url = Url::parse(paused.request.url);
  if (!url || !url->Scheme.starts_with("http")) return false;
  const std::string host = url->hostName();
  if (const auto known = net::NameLeadsInside(host)) return known;
  {
    std::lock_guard lock(mutex_);
    if (const auto found = inside_.find(host); !waiting_.contains(host) && found != inside_.end() &&
                                               std::chrono::steady_clock::now() - found->second.second < LookupHolds)
      return found->second.first;
  }
  decideAfter(host, event, [this, host] {
    const bool inside = net::LeadsInside(host);
    std::lock_guard lock(mutex_);
    inside_[host] = {inside, std::chrono::steady_clock::now()};
  });
  return std::nullopt;
}

// This way the loop never waits, and a site still gets its requests in the order in which the page made them.
void Loop::decideAfter(const std::string& what, const browser::Event& event, std::function<void()> work) {
  {
    std::lock_guard lock(mutex_);
    waiting_[what].push_back(event);
    if (waiting_[what].size() > 1) return;
  }
  lookups_.run("guard", [this, what, work = std::move(work)] {
    work();
    {
      std::lock_guard lock(mutex_);
      done_.push_back(what);
    }
    events_.Post(root_, "Browser.getVersion", {}, std::string(Done));
  });
}

// ---- tabs, frames, workers and pop-ups ----------------------------------------------------------------------------

std::optional<Loop::Place> Loop::placeOf(const std::string& session) {
  std::lock_guard lock(mutex_);
  const auto found = places_.find(session);
  return found == places_.end() ? std::nullopt : std::optional(found->second);
}

// A worker that several pages share belongs to a tab that has shown a page of its site.
std::shared_ptr<GuardedTab> Loop::guardOf(const Place& place) const {
  if (place.guarded) return place.guarded;
  std::string_view address = place.address;
  if (address.starts_with("blob:")) address.remove_prefix(5);
  const auto url = Url::parse(address);
  const bool placed = url && !url->Host.empty();
  for (const auto& [target, guarded] : targets_)
    if (!placed || guarded->with([&](auto& its) { return its.pages.hasShown(*url); })) return guarded;
  return nullptr;
}

void Loop::newTarget(const browser::Event& event) {
  const auto attached = event.Read<Attached>();
  if (!attached) return;
  const browser::Target& target = attached->targetInfo;
  Place place{
      .session = root_.At(attached->sessionId), .address = target.Address, .held = attached->waitingForDebugger};
  if (!event.SessionID.empty()) {  // a frame or worker of a guarded page
    const auto parent = placeOf(event.SessionID);
    if (!parent) return;
    place.guarded = parent->guarded;
    return guard(std::move(place));
  }
  // The browser doesn't tell which page has opened a shared worker.
  if (target.Type == "shared_worker" || target.Type == "service_worker") return guard(std::move(place));
  std::unique_lock lock(mutex_);
  if (target.Type == "page" && !targets_.contains(target.ID)) pages_.try_emplace(target.ID, place.session);
  // the tab was there before the guard, belongs to the browser itself, or was attached by other code
  if (!place.held) return;
  if (target.Type == "page" && !target.OpenerID.empty()) {
    const auto opener = targets_.find(target.OpenerID);
    if (opener != targets_.end() && opener->second->with([&](auto& its) { return its.pages.adopt(target.ID); })) {
      place.guarded = targets_[target.ID] = opener->second;
      place.popup = true;
      pages_.erase(target.ID);
      lock.unlock();
      if (place.guarded->down) keepDown(target.ID);
      return guard(std::move(place));
    }
    if (opener != targets_.end() || std::ranges::find(retired_, target.OpenerID) != retired_.end())
      return closeTarget(target.ID);
  }
  place.session.Post("Runtime.runIfWaitingForDebugger");
}

// A pop-up opens in front of what the user is looking at, and his next keys would go into it.
void Loop::keepFront(const GuardedTab& guarded) {
  std::lock_guard lock(mutex_);
  if (guarded.where == browser::Opened::InFront) return guarded.tab.Session().Post("Page.bringToFront");
  for (const auto& [target, page] : pages_)
    events_.Post(page, "Runtime.evaluate",
                 Object("expression", scripts::lostFront, "awaitPromise", true, "returnByValue", true),
                 std::string(LostFront));
}

// A pop-up brings a minimised window to the front, and then gets what the user is typing elsewhere.
void Loop::keepDown(const std::string& popup) {
  events_.Post(root_, "Browser.getWindowForTarget", Object("targetId", popup), std::string(Raised));
}

// Sends all commands at once, in order. The page runs when the browser has answered those that it must not run without.
// A held pop-up answers the others only after that.
void Loop::guard(Place place) {
  const browser::Session session = place.session;
  const bool held = place.held, popup = place.popup, worker = place.isWorker();
  // the requests of a dedicated worker wait with those of its page
  const bool ownRequests = session.Type() != "worker";
  std::shared_ptr<GuardedTab> guarded;
  {
    std::lock_guard lock(mutex_);
    guarded = guardOf(place);
    place.unanswered = (ownRequests ? 1 : 0) + (popup ? 1 : 0);
    places_[session.ID()] = std::move(place);
  }
  listen(session);
  if (ownRequests) events_.Post(session, "Fetch.enable", everyRequest(), std::string(Guarded));
  if (popup)
    events_.Post(session, "Target.setAutoAttach", everyTarget(), std::string(Guarded));
  else
    session.Post("Target.setAutoAttach", everyTarget());
  if (!worker) {
    goRoundServiceWorkers(session);
    addScript(session, guarded->script);
  } else {
    if (guarded) session.Post("Runtime.evaluate", Object("expression", guarded->script));
    if (guarded && guarded->with([](auto& its) { return its.may.isOpen(); }))
      session.Post("Runtime.evaluate", Object("expression", lifting(*guarded)));
    if (!guarded || guarded->submits) session.Post("Network.enable");  // reports web sockets
  }
  if (guarded && guarded->with(&Decisions::isLent))
    worker ? session.Post("Runtime.evaluate", Object("expression", hushing(*guarded)))
           : addScript(session, hushing(*guarded));
  if (held && !ownRequests) session.Post("Runtime.runIfWaitingForDebugger");
}

void Loop::guarded(const browser::Event& reply) {
  Place place;
  {
    std::lock_guard lock(mutex_);
    const auto found = places_.find(reply.SessionID);
    if (found == places_.end()) return;
    if (!reply.Err && --found->second.unanswered > 0) return;
    place = found->second;
    if (reply.Err) found->second.unanswered = INT_MAX;  // it must never run unguarded
  }
  if (reply.Err) {
    if (place.guarded && place.held)
      place.guarded->with([&](auto& its) { its.traffic.leavePaused(place.session.Type(), place.address, *reply.Err); });
    return;
  }
  if (!place.held) return;
  place.session.Post("Runtime.runIfWaitingForDebugger");
  if (!place.popup || isHis(*place.guarded)) return;
  place.guarded->down ? keepDown(place.session.TargetID()) : keepFront(*place.guarded);
}

void Loop::gone(const browser::Event& event) {
  std::lock_guard lock(mutex_);
  std::erase_if(pages_, [](const auto& entry) { return !entry.second.Open(); });
  if (!places_.contains(browser::Member<std::string>(event.Params, "sessionId"))) return;
  std::erase_if(places_, [&](const auto& entry) {  // frames and workers inside it have gone as well
    const browser::Session& session = entry.second.session;
    if (session.Open()) return false;
    leaving_.erase(session.TargetID());
    if (targets_.erase(session.TargetID())) {
      retired_.push_back(session.TargetID());
      if (retired_.size() > MostRetired) retired_.pop_front();
    }
    return true;
  });
  letDownloadAgain();
  changed_.notify();
}

// ---- from other threads -------------------------------------------------------------------------------------------

Result<void> Loop::watchNewTabs(const Context& context) {
  const auto turn = TRY(watching_.take(context));
  if (watches_) return {};
  if (const auto done = root_.Send(context, "Target.setAutoAttach", everyTarget()); !done)
    return fail("apply: guard new windows: {}", done.error());
  watches_ = true;
  return {};
}

Result<void> Loop::add(const Context& context, const std::shared_ptr<GuardedTab>& guarded) {
  const browser::Session& session = guarded->tab.Session();
  {
    std::lock_guard lock(mutex_);
    places_[session.ID()] = {.session = session, .guarded = guarded};
    targets_[session.TargetID()] = guarded;
    pages_.erase(session.TargetID());
  }
  listen(session);
  if (const auto done = guarded->tab.AddScript(context, guarded->script); !done)
    return fail("apply: install the send guard: {}", done.error());
  if (const auto done = session.Send(context, "Fetch.enable", everyRequest()); !done)
    return fail("apply: enable the network guard: {}", done.error());
  if (const auto done = session.Send(context, "Target.setAutoAttach", everyTarget()); !done)
    return fail("apply: guard child frames: {}", done.error());
  goRoundServiceWorkers(session);
  letDownload(false);
  return {};
}

// Downloads are off while a form is being filled in, because the program's clicks could start one that the user never
// asked for. The browser can't switch them off for a single tab, so they come back when no form is being filled in.
void Loop::letDownloadAgain() const {
  if (std::ranges::all_of(targets_, [](const auto& entry) { return isHis(*entry.second); })) letDownload(true);
}
void Loop::letDownload(bool allowed) const {
  root_.Post("Browser.setDownloadBehavior", Object("behavior", allowed ? "default" : "deny"));
}

// The tab loads nothing and stores no files until the user opens it, see GuardedTab::decide.
void Loop::keep(const std::shared_ptr<GuardedTab>& guarded) {
  tell(guarded, "__qlKeep");
  // Without this the page counts as visible even when nobody sees it.
  const browser::Session& page = guarded->tab.Session();
  page.Post("Page.stopScreencast");
  page.Post("Emulation.setFocusEmulationEnabled", Object("enabled", false));
  awaitLook(page);
}

void Loop::awaitLook(const browser::Session& page) {
  events_.Post(page, "Page.createIsolatedWorld", Object("frameId", page.TargetID()), std::string(Apart));
}

void Loop::lookedAt(const browser::Event& reply) {
  const auto place = placeOf(reply.SessionID);
  if (!place) return;
  const browser::Session& page = place->session;
  if (reply.Method == Apart && !reply.Err)
    return events_.Post(page, "Runtime.evaluate",
                        Object("expression", scripts::lookedAt, "contextId",
                               browser::Member<int64_t>(reply.Params, "executionContextId"), "awaitPromise", true,
                               "returnByValue", true),
                        std::string(LookedAt));
  if (reply.Method == Apart) return;      // the page has gone
  if (reply.Err) return awaitLook(page);  // the page has loaded another document
  place->guarded->with([](auto& its) { its.pages.giveToUser(); });
  tell(place->guarded, "__qlOpened");
  std::lock_guard lock(mutex_);
  letDownloadAgain();
}

// Calls a function of guard.js in the tab's pages, and in those that it loads later.
void Loop::tell(const std::shared_ptr<GuardedTab>& guarded, std::string_view what) {
  const std::string expression =
      fmt::format("({})({}, {})", scripts::tellGuard, json::write(what), json::write(guarded->formToken));
  std::lock_guard lock(mutex_);
  for (const auto& [id, place] : places_) {
    if (place.guarded != guarded || place.isWorker()) continue;
    place.session.Post("Runtime.evaluate", Object("expression", expression));
    place.session.Post("Page.addScriptToEvaluateOnNewDocument", Object("source", expression));
  }
}

// Workers have no document, so the final click has to allow them separately.
void Loop::lift(const std::shared_ptr<GuardedTab>& guarded, const Context& context) {
  std::vector<browser::Session> workers;
  {
    std::lock_guard lock(mutex_);
    for (const auto& [id, place] : places_)
      if (place.isWorker() && guardOf(place) == guarded) workers.push_back(place.session);
  }
  for (const browser::Session& worker : workers)  // only now: the page must not reach them before its click
    (void)worker.Send(context, "Runtime.evaluate", Object("expression", lifting(*guarded)));
}

void Loop::hush(const std::shared_ptr<GuardedTab>& guarded) {
  std::lock_guard lock(mutex_);
  for (const auto& [id, place] : places_) {
    if (guardOf(place) != guarded) continue;
    place.session.Post("Runtime.evaluate", Object("expression", hushing(*guarded)));
    if (!place.isWorker()) addScript(place.session, hushing(*guarded));
  }
}

// Before his first answer a page could start a hundred requests, and afterwards let only those go on that spell what it
// has read. So requests without an answer are ended at that moment, in the page and in the browser's queue.
void Loop::endWaiting(const std::shared_ptr<GuardedTab>& guarded) {
  constexpr Duration patience = 3s, limit = 5s;
  const Context late = life_.withTimeout(patience);
  const auto waits = [&] { return guarded->with([](auto& its) { return its.stranger.waits(); }); };
  while (waits() && late.sleep(20ms)) {}
  if (!waits()) return;
  std::vector<browser::Session> pages;
  {
    std::lock_guard lock(mutex_);
    for (const auto& [id, place] : places_)
      if (!place.isWorker() && guardOf(place) == guarded) pages.push_back(place.session);
  }
  for (const browser::Session& page : pages) (void)page.Send(life_.withTimeout(limit), "Page.stopLoading");
  (void)lines_.EndAll(life_.withTimeout(limit));
}

void Loop::close(const std::shared_ptr<GuardedTab>& guarded) {
  const auto pages = guarded->with([](auto& its) { return its.pages.close(); });
  if (!pages) return;
  std::lock_guard lock(mutex_);
  for (const auto& [id, place] : places_) {
    if (place.guarded != guarded || !pages->contains(place.session.TargetID())) continue;
    leaving_[place.session.TargetID()] = std::chrono::steady_clock::now() + LeaveLimit;
    leave(place.session);
  }
  events_.Post(root_, "Browser.getVersion", {}, "wake");  // wakes the loop, which then checks its time limits
}

// A page can still send something while it is being closed, and the browser lets that through, because nobody decides
// about it any more. So the tab goes to an empty page first, and is closed when nothing more can come.
void Loop::leave(const browser::Session& page) const { page.Post("Page.navigate", Object("url", "about:blank")); }

void Loop::navigated(const browser::Event& event) {
  const auto frame = browser::Member<json::Raw>(event.Params, "frame");
  if (!browser::Member<std::string>(frame, "parentId").empty()) return;
  std::lock_guard lock(mutex_);
  const auto place = places_.find(event.SessionID);
  if (place == places_.end() || !leaving_.contains(place->second.session.TargetID())) return;
  // The browser drops this command when another document loads at the same moment.
  if (browser::Member<std::string>(frame, "url") != "about:blank") return leave(place->second.session);
  leaving_[place->second.session.TargetID()] = std::chrono::steady_clock::now() + LastWords;
}

void Loop::closeTarget(const std::string& target) const {
  if (!target.empty()) root_.Post("Target.closeTarget", Object("targetId", target));
}

// Closes pages that didn't go to an empty page in time. They were too busy to send anything, either.
void Loop::closeLate() {
  std::lock_guard lock(mutex_);
  const auto now = std::chrono::steady_clock::now();
  for (auto& [target, time] : leaving_) {
    if (time > now) continue;
    closeTarget(target);
    time = now + CloseAgain;
  }
}

void Loop::stop() {
  std::set<std::shared_ptr<GuardedTab>> guardedTabs;
  {
    std::lock_guard lock(mutex_);
    for (const auto& [target, guarded] : targets_) guardedTabs.insert(guarded);
  }
  for (const auto& guarded : guardedTabs) close(guarded);
  {
    std::unique_lock lock(mutex_);
    (void)life_.withTimeout(StopLimit).wait(lock, changed_, [&] { return targets_.empty(); });
  }
  if (watches_) root_.Post("Target.setAutoAttach", Object("autoAttach", false, "waitForDebuggerOnStart", false));
  life_.cancel();
  thread_.join();
}

}  // namespace detail

// ---- the front door -----------------------------------------------------------------------------------------------

Watch::Watch(browser::Browser& browser) : browser_(browser), loop_(std::make_shared<detail::Loop>(browser.Root())) {
  loop_->start();
}
Watch::~Watch() { loop_->stop(); }

Result<std::shared_ptr<Guard>> Watch::Open(const Context& context, const Rules& rules, browser::Opened where) {
  TRY(loop_->watchNewTabs(context));
  auto tab = browser_.NewTab(context, where);
  if (!tab) return fail("apply: open page: {}", tab.error());
  const auto guarded = std::make_shared<detail::GuardedTab>(rules, where);
  guarded->tab = std::move(*tab);
  guarded->with([&](auto& its) { its.pages.adopt(guarded->tab.ID()); });
  if (where == browser::Opened::Behind)
    if (const auto window =
            browser_.Root().Send(context, "Browser.getWindowForTarget", browser::Object("targetId", guarded->tab.ID())))
      guarded->down =
          browser::Member<std::string>(browser::Member<json::Raw>(*window, "bounds"), "windowState") == "minimized";
  guarded->loop = loop_;
  auto guard = std::make_shared<Guard>(guarded);
  TRY(loop_->add(context, guarded));
  return guard;
}

}  // namespace quillon::guard
