#pragma once
// The two parts of the guard: GuardedTab decides about the requests of a tab (decisions.cpp), and Loop brings it these
// requests from the browser (watch.cpp).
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

// A request that waits in the browser. With Verdict::PassAndAnswer the site's answer waits in the same way.
struct Paused {
  struct Request {
    std::string method, url, postData;  // without files
    bool hasPostData = false;           // there is a body, though it may be too long to be reported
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

// Leaves out those that don't compile.
std::vector<std::shared_ptr<const Pattern>> compiled(const std::vector<std::string>& patterns);

// Whether an answer reports an error although its status says success: {"errors":[…]}, {"success":false}.
bool SaysNo(std::string_view body);
// The sentences of an answer that say what is wrong: "Phone is missing". Empty when there are none.
std::string WhyNot(std::string_view body);

enum class Verdict {
  Pass,
  PassAndAnswer,  // the answer must wait too
  Recall,         // the page gets an earlier answer of the same address, and the site hears nothing
  Refuse,
  Abort,  // refuses a form that would replace the page; the page stays
};

// One guarded tab: what it may send, and what it has sent. The mutex is never held while the browser is asked.
struct GuardedTab {
  GuardedTab(const Rules& rules, browser::Opened where);

  Verdict decide(const Paused& paused);
  void answered(const Paused& paused);         // notes the status with which a site has answered
  bool wantsBody(const Paused& paused) const;  // whether hear() must get the answer's text before the page does
  void hear(const Paused& paused, const std::string& body);
  json::Raw recalled(const Paused& paused) const;  // the command that gives the page an earlier answer
  // a message on a web socket, which no request reports
  void say(const std::string& address, std::string_view message);
  Verdict refuseInside(const Paused& paused);
  // The function of Guard::LookBeforeSending when it must be called before this request is decided, else null.
  std::function<std::string()> looksFirst(const Paused& paused) const;
  bool mayHandIn(const Paused& paused) const;  // whether the request may bring the site some of his data
  void holdBack(std::string label);
  bool isOwn(std::string_view host) const;
  bool lend();          // an answer is put into the form; true for the first one in a page of an unknown site
  bool isHis() const;   // the user has opened the tab that was kept for him
  bool isOpen() const;  // the final click may send the form
  bool isLent() const;  // a page of an unknown site has his answers, and he hasn't sent them yet
  bool waits() const;   // the page has asked an unknown site for something that isn't answered yet
  // The headers that may go with a request after those were removed into which the page could write what it reads, such
  // as its own address. Nothing when all may stay.
  std::optional<std::vector<Paused::Header>> quietHeaders(const Paused& paused);
  // Whether the host's name may be looked up. A page could write what it reads into the name itself.
  bool namesHost(const Paused& paused) const;
  bool adopt(const std::string& popup);  // false when the tab is being closed
  void leftPaused(std::string_view type, std::string_view address, const Error& reason);
  size_t written() const;  // how long all typed answers are together
  bool hasSentFile() const;
  template <class Fits>
  SendOutcome outcome(const Fits& fits, size_t since = 0, SentRequest::Reason by = SentRequest::Reason::Submit) const;

  const bool submits;
  const browser::Opened where;
  const std::string token, formToken, script;  // the script contains both tokens
  const std::vector<std::string> withheld;     // in lower case; of phone numbers only the digits
  const std::vector<std::string> own;          // hosts
  browser::Tab tab;                            // set before other threads know this object
  bool down = false;                           // likewise; its window is minimised and must stay so
  std::weak_ptr<Loop> loop;

  mutable std::mutex mutex;
  AddressTest destination, receiver;     // the latter belongs to Guard::OpenForSubmit
  std::function<std::string()> changed;  // see Guard::LookBeforeSending
  std::vector<std::shared_ptr<const Pattern>> uploads, steps;
  std::vector<std::shared_ptr<const Pattern>> moreSteps;  // see Guard::AddSteps
  int handing = 0;                                        // how many of them allow a whole step
  size_t ledOn = 0;                                       // how much was sent before Guard::LeadsOn was called
  std::vector<std::shared_ptr<const Pattern>> saves;
  ExpectedAnswers expected;
  // for each answer the place in `sent`; nothing for one that was held back
  std::map<std::string, std::optional<size_t>> saved;
  std::vector<std::string> heldBack;       // see Guard::HeldBack
  std::set<std::string, std::less<>> met;  // the hosts that the tab has asked before the click
  // What was sent in addresses and on web sockets, where it is no request of its own: `asked` before the click, for
  // each address without its query, and `aside` since then.
  struct Aside {
    std::set<std::string> Told;
    size_t Size = 0;                               // how many bytes can contain data
    std::set<std::string, std::less<>> Addresses;  // the addresses that were asked for since the click
    std::optional<size_t> Send;                    // the place in `sent`, once all this may amount to the application
  } aside;
  std::map<std::string, Aside, std::less<>> asked;
  bool open = false, closed = false;
  bool kept = false, opened = false;  // kept for the user (Guard::Keep), and opened by him since
  std::vector<std::string> sites, marks;
  std::string page;                  // the host of the page that the tab shows
  std::string entry, document;       // see Guard::Entry; and the id of the request for the page
  std::string form;                  // the host of the page whose form is being filled in
  bool lent = false;                 // his answers stand in a page of an unknown site
  Named named;                       // what that page knew before
  std::set<std::string> unanswered;  // requests without an answer that the page made before
  struct Brought {
    int Status = 0;
    std::vector<Paused::Header> Headers;
    std::string Body;
  };
  std::map<std::string, Brought, std::less<>> brought;  // the answers that the page got before, by Named::Timeless
  size_t broughtSize = 0;
  size_t choices = 0;       // see Guard::Choices
  int uploading = 0;        // see Guard::AllowUploads
  std::string formAddress;  // see Guard::AllowUploads: where the form itself is sent
  std::vector<std::string> blocked;
  size_t blockedFiles = 0;
  std::vector<SentRequest> sent;                 // in the order in which they were let through
  std::unordered_map<std::string, size_t> byId;  // places in `sent`
  std::set<std::string> frames;  // the ids of the tab's and its pop-ups' main frames, which are also their target ids
  // of all documents seen so far; shared workers are recognised by them, because they have no opener
  std::set<std::string, std::less<>> origins;

 private:
  bool isStrange() const;
  bool isRead(const Paused& paused) const;
  Verdict refuse(const Paused& paused, std::string_view method);
  // `asks`: the request only asks what an answer brings up.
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
  std::shared_ptr<GuardedTab> sharing(std::string_view address) const;                 // call with mutex_ held
  bool belongs(const Place& place, const std::shared_ptr<GuardedTab>& guarded) const;  // likewise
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
