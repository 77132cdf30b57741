#pragma once
// A guarded tab decides about its requests (GuardedTab, guard.cpp); the loop of its browser brings them (Loop,
// watch.cpp).
#include <chrono>
#include <deque>
#include <map>
#include <mutex>
#include <set>
#include <thread>
#include <unordered_map>

#include "base/task.h"
#include "base/text.h"
#include "browser/kept_lines.h"
#include "guard/guard.h"
#include "guard/named_internal.h"

namespace quillon::guard::detail {

// A request that waits in the browser; or its answer, which waits when the request was let through with Answer.
struct Paused {
  struct Request {
    std::string method, url, postData;  // without files
    bool hasPostData = false;           // also when it is too long to be told
    std::map<std::string, std::string> headers;
    static void fields(auto& self, auto&& field) {
      field("method", self.method);
      field("url", self.url);
      field("postData", self.postData);
      field("hasPostData", self.hasPostData);
      field("headers", self.headers);
    }
  };
  std::string requestId, redirectedRequestId, frameId, resourceType;
  Request request;
  int responseStatusCode = 0;
  std::string responseErrorReason;
  struct Header {
    std::string name, value;
    static void fields(auto& self, auto&& field) {
      field("name", self.name);
      field("value", self.value);
    }
  };
  std::vector<Header> responseHeaders;
  static void fields(auto& self, auto&& field) {
    field("requestId", self.requestId);
    field("redirectedRequestId", self.redirectedRequestId);
    field("frameId", self.frameId);
    field("resourceType", self.resourceType);
    field("request", self.request);
    field("responseStatusCode", self.responseStatusCode);
    field("responseErrorReason", self.responseErrorReason);
    field("responseHeaders", self.responseHeaders);
  }
  bool answered() const { return responseStatusCode != 0 || !responseErrorReason.empty(); }
};

// Those that parse.
std::vector<std::shared_ptr<const Pattern>> compiled(const std::vector<std::string>& patterns);

// Whether a site refuses something though its status is friendly: {"errors":[…]}, {"success":false}.
bool SaysNo(std::string_view body);
// Its sentences on what is wrong: "Phone is missing". Empty when it has none.
std::string WhyNot(std::string_view body);

enum class Verdict {
  Pass,
  PassAndAnswer,  // its answer has to pause too
  Recall,         // the page gets what the same address brought before, and its site hears nothing
  Refuse,
  Abort,  // the same for a form that would take the place of the page: the page stays
};

// One guarded tab with all that came out of it: what may pass, and what happened. Its mutex is never held across a
// command.
struct GuardedTab {
  GuardedTab(const Rules& rules, browser::Opened where);

  Verdict decide(const Paused& paused);
  void answered(const Paused& paused);         // notes the status of a submit send
  bool wantsBody(const Paused& paused) const;  // of the answer, which goes to hear() before the page gets it
  void hear(const Paused& paused, const std::string& body);
  json::Raw recalled(const Paused& paused) const;                  // how the browser is told of it
  void say(const std::string& address, std::string_view message);  // on a socket, past all requests
  Verdict refuseInside(const Paused& paused);
  // What has to be asked before this request is decided; see Guard::LookBeforeSending.
  std::function<std::string()> looksFirst(const Paused& paused) const;
  bool mayHandIn(const Paused& paused) const;  // whether it can bring the site something of his
  void holdBack(std::string label);
  bool isOwn(std::string_view host) const;
  bool lend();          // an answer is put into the form; true: a stranger's, and the first one
  bool isHis() const;   // the user has opened it since it was kept for him
  bool isOpen() const;  // since the click
  bool isLent() const;  // his data stand in a stranger's page, and aren't sent yet
  bool waits() const;   // a stranger's site hasn't answered all that its page has asked for
  // The request's headers, where its page could write what it reads into them, or into its own address, which goes
  // along.
  std::optional<std::vector<Paused::Header>> quietHeaders(const Paused& paused);
  // Whether its host may be looked up: that name can tell something, too.
  bool namesHost(const Paused& paused) const;
  bool adopt(const std::string& popup);  // false when the tab is being closed
  void leftPaused(std::string_view type, std::string_view address, const Error& reason);
  size_t written() const;  // the texts in the form, all together
  bool hasSentFile() const;
  template <class Fits>
  SendOutcome outcome(const Fits& fits, size_t since = 0, SentRequest::Reason by = SentRequest::Reason::Submit) const;

  const bool submits;
  const browser::Opened where;
  const std::string token, formToken, script;  // the script holds the tokens
  const std::vector<std::string> withheld;     // in small letters; numbers as digits
  const std::vector<std::string> own;          // hosts
  browser::Tab tab;                            // set before anybody else knows of it
  bool down = false;                           // the same: its window is minimised, and stays so
  std::weak_ptr<Loop> loop;

  mutable std::mutex mutex;
  AddressTest destination, receiver;     // the latter: see Guard::OpenForSubmit
  std::function<std::string()> changed;  // see Guard::LookBeforeSending
  std::vector<std::shared_ptr<const Pattern>> uploads, steps;
  std::vector<std::shared_ptr<const Pattern>> moreSteps;  // see Guard::AddSteps
  int handing = 0;                                        // how many of those lists let a whole step pass
  size_t ledOn = 0;                                       // see Guard::LeadsOn: how much was sent by then
  std::vector<std::shared_ptr<const Pattern>> saves;
  ExpectedAnswers expected;
  std::map<std::string, std::optional<size_t>> saved;  // answers to places in `sent`; none: it was held back
  std::vector<std::string> heldBack;                   // see Guard::HeldBack
  std::set<std::string, std::less<>> met;              // hosts that the tab has asked before the click
  // What was said beside all sends, in addresses and on sockets: to each place on a site before the click, and since.
  struct Aside {
    std::set<std::string> Told;
    size_t Size = 0;                               // of what can say something
    std::set<std::string, std::less<>> Addresses;  // that were asked for since the click
    std::optional<size_t> Send;                    // its place in `sent`, once it can be the application
  } aside;
  std::map<std::string, Aside, std::less<>> asked;
  bool open = false, closed = false;
  bool kept = false, opened = false;  // for the user, see Guard::Keep; and he has looked at it since
  std::vector<std::string> sites, marks;
  std::string page;                  // the host that the tab shows
  std::string entry, document;       // see Guard::Entry; the request for the page
  std::string form;                  // the one whose form is being filled in
  bool lent = false;                 // his data stand in a page that isn't the site's own
  Named named;                       // until then
  std::set<std::string> unanswered;  // the same: requests that were let through
  struct Brought {
    int Status = 0;
    std::vector<Paused::Header> Headers;
    std::string Body;
  };
  std::map<std::string, Brought, std::less<>> brought;  // what it was answered, by timeless address
  size_t broughtSize = 0;
  size_t choices = 0;       // see Guard::Choices
  int uploading = 0;        // see Guard::AllowUploads
  std::string formAddress;  // the same: where the form goes
  std::vector<std::string> blocked;
  size_t blockedFiles = 0;
  std::vector<SentRequest> sent;                 // in the order in which they were let through
  std::unordered_map<std::string, size_t> byId;  // places in `sent`
  std::set<std::string> frames;                  // main frames of the tab and its pop-ups, which are their target ids
  std::set<std::string, std::less<>> origins;  // of the documents seen: workers that several pages share have no opener

 private:
  bool isStrange() const;
  bool isRead(const Paused& paused) const;
  Verdict refuse(const Paused& paused, std::string_view method);
  // `asks`: only what an answer brings.
  Verdict pass(const Paused& paused, const std::string& method, SentRequest::Reason reason, std::string_view text,
               bool asks = false);
  bool tellsWithheld(const Url& address) const;
  bool couldTell(const Paused& paused, const Url& address) const;
  bool goesToForm(const Url& url) const;
  bool keepsFile(const Paused& paused, const Url* url) const;
  bool asksWhatItBrings(const Paused& paused, const Url* url) const;
  bool goesAsForm(const Paused& paused, SentRequest::Reason reason) const;
  bool mayLeave(const Paused& paused, std::string_view method) const;
  bool isMarked(std::string_view body) const;
  bool appliesByReading(const Paused& paused, const Url& address);
  bool appliesAside(std::set<std::string> told, size_t news);
  bool saysOther(const Paused& paused, SentRequest::Reason reason);
  bool appliesWithOther(const Url& address);
  bool serves(std::string_view host, std::string_view site) const;
  bool isOpened(const Url& address) const;
  bool appliesElsewhere(const Url& address) const;
  std::optional<SentRequest::Reason> reasonFor(const std::string& method, const std::string& address, const Url* url);
};

// Reads the events of one browser on a thread of its own and answers them at once: it never waits for a reply, which
// comes as a further event.
class Loop {
 public:
  explicit Loop(browser::Session root) : root_(std::move(root)), lines_(root_) {}
  void start();
  void stop();  // closes all guarded tabs and waits for that

  Result<void> watchNewTabs(const Context& context);
  Result<void> add(const Context& context, const std::shared_ptr<GuardedTab>& guarded);
  void keep(const std::shared_ptr<GuardedTab>& guarded);
  void lift(const std::shared_ptr<GuardedTab>& guarded, const Context& context);  // its workers may send
  void hush(const std::shared_ptr<GuardedTab>& guarded);                          // its pages keep nothing any more
  void endWaiting(const std::shared_ptr<GuardedTab>& guarded);  // what they have asked for and not got yet
  void close(const std::shared_ptr<GuardedTab>& guarded);

 private:
  // A page, frame or worker whose requests come here.
  struct Place {
    browser::Session session;
    std::shared_ptr<GuardedTab> guarded;  // null: a worker that several pages share
    std::string address;
    bool held = false, popup = false;
    int unanswered = 0;  // commands without which it mustn't run
    bool isWorker() const { return session.Type().ends_with("worker"); }
  };
  void run();
  void handle(const browser::Event& event);
  void listen(const browser::Session& session);
  void decide(const browser::Event& event);
  void heard(const browser::Event& reply);
  void said(const browser::Event& event);
  // Decides about a request once this was done on another thread. What waits for the same keeps its order.
  void decideAfter(const std::string& what, const browser::Event& event, std::function<void()> work);
  // Whether a request leads into the user's own network; empty while its name is being looked up, after which the event
  // is handled again.
  std::optional<bool> leadsInside(const Paused& paused, const browser::Event& event);
  void newTarget(const browser::Event& event);
  void guard(Place place);
  void guarded(const browser::Event& reply);
  void letDownload(bool allowed) const;
  void letDownloadAgain() const;  // mutex_ held: once every tab is his
  void tell(const std::shared_ptr<GuardedTab>& guarded, std::string_view what);
  void awaitLook(const browser::Session& page);  // until the user sees it
  void lookedAt(const browser::Event& reply);
  void keepFront(const GuardedTab& guarded);
  void keepDown(const std::string& popup);
  void gone(const browser::Event& event);
  void leave(const browser::Session& page) const;
  void navigated(const browser::Event& event);
  std::shared_ptr<GuardedTab> sharing(std::string_view address) const;                 // mutex_ held
  bool belongs(const Place& place, const std::shared_ptr<GuardedTab>& guarded) const;  // the same
  void closeTarget(const std::string& target) const;
  void closeLate();

  const browser::Session root_;
  browser::Events events_;
  Context life_;
  Turn watching_;
  bool watches_ = false;

  std::mutex mutex_;
  Signal changed_;
  std::unordered_map<std::string, Place> places_;                         // by session
  std::unordered_map<std::string, std::shared_ptr<GuardedTab>> targets_;  // guarded tabs and their pop-ups, by target
  std::unordered_map<std::string, browser::Session> pages_;               // the other tabs, by target
  std::deque<std::string> retired_;  // those that are gone: a late pop-up goes with them
  std::map<std::string, std::chrono::steady_clock::time_point>
      leaving_;  // targets, and when they are closed whatever they do
  // Hosts that were looked up lately, and whether they lead inside.
  std::unordered_map<std::string, std::pair<bool, std::chrono::steady_clock::time_point>> inside_;
  std::unordered_map<std::string, std::vector<browser::Event>> waiting_;  // requests, see decideAfter
  std::deque<std::string> done_;
  std::set<std::string> lookedAt_;  // requests before which the page was looked at
  std::unordered_map<std::string, std::pair<Paused, std::shared_ptr<GuardedTab>>> reading_;  // answers, by request
  std::unordered_map<std::string, std::string> sockets_;                                     // addresses, by request
  browser::KeptLines lines_;
  std::thread thread_;
  TaskGroup lookups_;
};

}  // namespace quillon::guard::detail
