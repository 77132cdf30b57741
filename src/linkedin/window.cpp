/*
 * Runs the LinkedIn window that the user and the program share: opens and reads pages there and
 * carries out steps. Each such call takes a turn with enter, and its Visit hands the turn back at
 * the end of the scope; a user's turn cancels a background one. Within the turn, show finds or
 * launches the window, or shown follows the tab the user looks at. mutex_ guards browser_, page_,
 * use_ and closed_ but isn't held during page work, so show and shown look again before they store
 * a page.
 */
#include "base/text.h"
#include "browser/launch.h"
#include "linkedin/window_internal.h"

namespace quillon::linkedin {
namespace {

using browser::Object;

constexpr Duration answerLimit = 2s;

bool isLinkedIn(std::string_view address) {
  const auto url = Url::parse(address);
  return url && url->hostName() == places::Host;
}

// The LinkedIn tab that the user looks at: he may have gone on in another one. Empty when there is none. The program's
// own tab always says that it is seen, so the others are asked first.
Result<browser::Target> lookedAt(const Context& context, const browser::Browser& browser, const browser::Tab& own) {
  // The fallback when no other tab says it is seen. The program's own tab wins wherever it stands
  // in the list, as it overwrites found, while another tab only fills an empty one. With two
  // hidden LinkedIn tabs around the own one the result is the own tab; if the last is visible, it
  // is the last.
  browser::Target found;
  const auto targets = browser.Targets(context);
  // show takes ErrNoWindow as its cue to start a browser, so a lost connection must turn into
  // that.
  if (!targets) return fail(IsClosed(targets.error()) ? ErrNoWindow : targets.error());
  for (const browser::Target& target : *targets) {
    if (target.Type != "page") continue;
    // Comes before the address test, so the own tab counts even when it shows another site.
    if (own.Session().Open() && target.ID == own.ID()) {
      found = target;
      continue;
    }
    if (!isLinkedIn(target.Address)) continue;
    const browser::Session root = browser.Root();
    const auto attached = root.Send(context, "Target.attachToTarget", Object("targetId", target.ID, "flatten", true));
    if (!attached) continue;  // closed meanwhile
    const browser::Session session = root.At(browser::Member<std::string>(*attached, "sessionId"));
    const auto seen = session.Send(context.withTimeout(answerLimit), "Runtime.evaluate",
                                   Object("expression", "document.visibilityState === 'visible'"));
    // Posted without waiting for an answer, and also when the question failed, so that no session
    // is left behind on the user's tabs.
    root.Post("Target.detachFromTarget", Object("sessionId", session.ID()));
    if (seen && browser::Member<bool>(browser::Member<json::Raw>(*seen, "result"), "value")) return target;
    if (found.ID.empty()) found = target;
  }
  return found;
}

// The browser's first page, which a window starts with.
Result<Page> firstPage(const Context& context, browser::Browser& browser) {
  for (const browser::Target& target : TRY(browser.Targets(context))) {
    if (target.Type != "page") continue;
    browser::Tab tab = TRY(browser.Attach(context, target.ID));
    TRY(tab.BringToFront(context));  // else what the user types goes to the address bar
    return Page(std::move(tab));
  }
  return Page(TRY(browser.NewTab(context)));
}

}  // namespace

std::unique_ptr<Assistant> NewAssistant(AssistantOptions options) {
  return std::make_unique<Window>(std::move(options));
}

Window::Window(AssistantOptions options) : options_(std::move(options)) {}

// Close cancels life_ and with it the context of a running Visit. The wait uses a fresh Context
// because life_ is cancelled already, and it lasts until the turn is given back; then tasks_
// finishes closing the browser.
Window::~Window() {
  Close();
  std::unique_lock lock(mutex_);
  (void)Context().wait(lock, changed_, [&] { return use_ == Use::nobody; });
  lock.unlock();
  tasks_.wait();
}

// ---- turns --------------------------------------------------------------------------------------------------------

Result<Window::Visit> Window::enter(const Context& context, Use use) {
  TRY(life_.check());
  Visit visit;
  // A child, so that a user's turn can cancel a background one without touching the caller's own
  // context.
  visit.context = context.child();
  visit.ending = life_.onCancel([own = visit.context] { own.cancel(); });
  std::unique_lock lock(mutex_);
  // A user's call doesn't queue behind another: the second fails at once, also while the first
  // still waits for a background turn to end.
  if (use_ == Use::user || wanted_) return fail(ErrWindowBusy);
  if (use == Use::user) {
    wanted_ = true;
    background_.cancel();
    const auto free = visit.context.wait(lock, changed_, [&] { return use_ == Use::nobody; });
    // Reset before the result is looked at, or a cancelled wait would leave the window busy for
    // good. After a successful wait the lock is held until use_ is set, so whoever is woken here
    // can't slip in between.
    wanted_ = false;
    changed_.notify();
    TRY(free);
  } else {
    // Background calls queue behind each other, but not behind the user. If a second one waits for
    // the first and the user comes, the first is cancelled and the second wakes to ErrWindowBusy.
    TRY(visit.context.wait(lock, changed_, [&] { return use_ != Use::background || wanted_; }));
    if (use_ != Use::nobody || wanted_) return fail(ErrWindowBusy);
    background_ = visit.context;
  }
  use_ = use;
  // Set last: a Visit that fails before this has no owner, so its destructor can't give back a
  // turn that belongs to someone else.
  visit.owner = this;
  return visit;
}

Window::Visit::~Visit() {
  if (!owner) return;
  ending.reset();
  std::lock_guard lock(owner->mutex_);
  owner->use_ = Use::nobody;
  owner->changed_.notify();  // under the lock: the owner may be waiting to go
}

// ---- the window ---------------------------------------------------------------------------------------------------

bool Window::Open() const {
  std::lock_guard lock(mutex_);
  return browser_ && browser_->Alive();
}

std::shared_ptr<browser::Browser> Window::LiveBrowser() const {
  std::lock_guard lock(mutex_);
  return browser_ && browser_->Alive() ? browser_ : nullptr;
}

// Takes no turn, so it can answer during a background one. Empty means no window; "other" also
// stands for a user's turn in progress and for an address that couldn't be had in time.
std::string Window::WindowPage() const {
  std::shared_ptr<browser::Browser> browser;
  browser::Tab tab;
  {
    std::lock_guard lock(mutex_);
    if (!browser_ || !browser_->Alive()) return "";
    if (use_ == Use::user) return "other";
    browser = browser_;
    tab = page_.Tab();
  }
  const Context limit = life_.withTimeout(answerLimit);
  const auto target = lookedAt(limit, *browser, tab);
  if (!target) return "other";
  // While one page takes the place of another, only this one waits until the browser knows the new address.
  const auto address = Url::parse(target->ID == tab.ID() ? tab.Address(limit).value_or("") : target->Address);
  return address ? std::string(KindOfPage(*address)) : "other";
}

void Window::CloseWindow() {
  std::shared_ptr<browser::Browser> browser;
  {
    std::lock_guard lock(mutex_);
    // Counted even without a browser, since show may be launching one right now and must notice.
    ++closed_;
    page_ = Page();
    browser = std::exchange(browser_, nullptr);
    if (!browser) return;
    closing_ = browser;
  }
  // Closing goes on in a task so that the caller needn't wait; closing_ lets the next launch wait
  // for it.
  tasks_.run("LinkedIn window", [browser] { browser->Close(); });
}

void Window::Close() {
  // For good: enter refuses from here on, while after CloseWindow alone the next call can open a
  // new window.
  life_.cancel();
  CloseWindow();
}

void Window::awaitClosed() {
  std::shared_ptr<browser::Browser> before;
  {
    std::lock_guard lock(mutex_);
    before = std::exchange(closing_, nullptr);
  }
  if (before) before->Close();  // whoever closes it already is waited for
}

Result<std::shared_ptr<browser::Browser>> Window::launch(const Context& context, bool headless) {
  // Both browsers would use the same profile, so the old one must have ended first.
  awaitClosed();
  return browser::LaunchProfile(context, browser::Setup({.Profile = options_.Profile, .Headless = headless}));
}

Result<Page> Window::show(const Context& context) {
  int closed = 0;
  {
    std::lock_guard lock(mutex_);
    closed = closed_;
  }
  if (auto page = shown(context); page || !page.error().is(ErrNoWindow)) return page;
  Page page;
  auto browser = LiveBrowser();
  if (browser) {
    // He closed LinkedIn and kept something else. Without any tab the browser is just ending.
    const auto tab = browser->NewTab(context);
    if (tab) page = Page(*tab);
    // A failed tab leads to a new launch, but not when the call itself was cancelled.
    TRY(context.check());
  }
  if (!page.Tab().Session().Open()) {
    {
      std::lock_guard lock(mutex_);
      if (browser_) closing_ = std::exchange(browser_, nullptr);
    }
    browser = TRY(launch(context, false));
    page = TRY(firstPage(context, *browser));
  }
  std::lock_guard lock(mutex_);
  if (closed != closed_) return fail(browser::ErrBrowserGone);  // CloseWindow came in between
  browser_ = std::move(browser);
  return page_ = page;
}

// Launches nothing: without a window the caller gets ErrNoWindow. If the user has moved to another
// LinkedIn tab, that one becomes the program's own.
Result<Page> Window::shown(const Context& context) {
  const auto browser = LiveBrowser();
  if (!browser) return fail(ErrNoWindow);
  Page page;
  {
    std::lock_guard lock(mutex_);
    page = page_;
  }
  const auto target = TRY(lookedAt(context, *browser, page.Tab()));
  if (target.ID.empty()) return fail(ErrNoWindow);
  if (target.ID == page.Tab().ID()) return page;
  // Attached to it no longer, the tab before says again whether it is seen.
  if (page.Tab().Session().Open())
    browser->Root().Post("Target.detachFromTarget", Object("sessionId", page.Tab().Session().ID()));
  page = Page(TRY(browser->Attach(context, target.ID)));
  std::lock_guard lock(mutex_);
  // browser_ may have changed meanwhile; a page of the former browser mustn't be stored beside the
  // new one.
  if (browser_ == browser) page_ = page;
  return page;
}

Result<void> Window::open(const Context& context, std::string_view place) {
  const Page page = TRY(show(context));
  TRY(page.Tab().BringToFront(context));
  TRY(page.Go(context, place));
  return page.Check(context);
}

// ---- pages opened for the user, and what they say -----------------------------------------------------------------

Result<void> Window::OpenPage(const Context& context, std::string_view page) {
  // An unknown name is refused without a turn, so it interrupts no background read.
  constexpr std::pair<std::string_view, std::string_view> pages[] = {{"home", places::Home},
                                                                     {"sent", places::Sent},
                                                                     {"analytics", places::Dashboard},
                                                                     {"connections", places::Connections}};
  for (const auto& [name, place] : pages)
    if (name == page) {
      const Visit visit = TRY(enter(context, Use::user));
      return open(visit.context, place);
    }
  return i18n::Errorf("unknown page {}", "página desconhecida: {}", text::quoted(page));
}

Result<void> Window::OpenCompanySearch(const Context& context, std::string_view name) {
  if (text::isBlank(name)) return i18n::Errorf("type a company name first", "digite o nome de uma empresa primeiro");
  const Visit visit = TRY(enter(context, Use::user));
  return open(visit.context, places::CompanySearch(text::trim(name)));
}

Result<void> Window::OpenCompany(const Context& context, std::string_view slug) {
  if (text::isBlank(slug)) return i18n::Errorf("type a company name first", "digite o nome de uma empresa primeiro");
  const Visit visit = TRY(enter(context, Use::user));
  return open(visit.context, places::Company(text::trim(slug)));
}

Result<void> Window::OpenPeopleSearch(const Context& context, std::string_view companyID, std::string_view keywords) {
  if (text::isBlank(companyID))
    return i18n::Errorf("open the company's LinkedIn page and read it first, so its id is known",
                        "abra a página da empresa no LinkedIn e leia primeiro, para saber o id dela");
  const Visit visit = TRY(enter(context, Use::user));
  return open(visit.context, places::PeopleSearch(text::trim(companyID), keywords));
}

Result<JobPosting> Window::OpenJob(const Context& context, std::string_view jobID) {
  const Visit visit = TRY(enter(context, Use::user));
  TRY(open(visit.context, places::Job(jobID)));
  const Page page = TRY(shown(visit.context));
  // The page may still be loading, so reading is repeated until this time; it happens at least
  // once, even with a limit of zero. A warning ends it at once.
  const auto until = std::chrono::steady_clock::now() + options_.FindTimeout;
  for (;;) {
    // Not this class's ReadJob: that would call enter again and meet ErrWindowBusy from this very
    // turn.
    auto posting = linkedin::ReadJob(visit.context, page);
    if (posting || posting.error().as<BlockedError>() || std::chrono::steady_clock::now() >= until) {
      if (!posting && !posting.error().as<BlockedError>()) diagnose(visit.context, page, "job");
      return posting;
    }
    TRY(visit.context.sleep(options_.Poll));
  }
}

// Reads the tab the user looks at. A different page, a warning and a closed window are ordinary
// answers; any other failure is described for diagnosis.
template <class T>
Result<T> Window::read(const Context& context, std::string_view what,
                       const std::function<Result<T>(const Context&, const Page&)>& look) {
  const Visit visit = TRY(enter(context, Use::user));
  const Page page = TRY(shown(visit.context));
  auto found = look(visit.context, page);
  if (!found && !found.error().is(ErrOtherPage) && !found.error().template as<BlockedError>() &&
      !IsClosed(found.error()))
    diagnose(visit.context, page, what);
  return found;
}

// Whoever waits for a page reads it again and again: one look at it is enough.
void Window::diagnose(const Context& context, const Page& page, std::string_view what) {
  if (!options_.Diagnose) return;
  const auto address = page.Address(context);
  if (!address) return;
  {
    const std::string now = fmt::format("{} {}", what, address->text());
    std::lock_guard lock(mutex_);
    // Only the last key is remembered, so a repeated question at one address is described once,
    // but again after another came in between. It is stored before Describe runs, so a failed
    // description isn't retried either.
    if (std::exchange(diagnosed_, now) == now) return;
  }
  if (const auto diagnostic = page.Describe(context, what)) options_.Diagnose(*diagnostic);
}

Result<std::vector<CompanyHit>> Window::ReadCompanyResults(const Context& context) {
  return read<std::vector<CompanyHit>>(context, "companies", linkedin::ReadCompanyResults);
}
Result<Company> Window::ReadCompany(const Context& context) {
  return read<Company>(context, "company", linkedin::ReadCompany);
}
Result<std::vector<Person>> Window::ReadPeople(const Context& context) {
  return read<std::vector<Person>>(context, "people", linkedin::ReadPeople);
}
Result<std::string> Window::SearchedCompany(const Context& context) {
  const Visit visit = TRY(enter(context, Use::user));
  // The address alone tells it, so the page isn't read and nothing is diagnosed.
  return linkedin::SearchedCompany(TRY(TRY(shown(visit.context)).Address(visit.context)));
}
Result<JobSearch> Window::ReadJobSearch(const Context& context) {
  return read<JobSearch>(context, "jobs", [](const Context& own, const Page& page) {
    return linkedin::ReadJobSearch(own, page, Time::now());
  });
}
Result<JobPosting> Window::ReadJob(const Context& context) {
  return read<JobPosting>(context, "job", linkedin::ReadJob);
}
Result<JobPoster> Window::ReadJobPoster(const Context& context) {
  return read<JobPoster>(context, "poster", linkedin::ReadJobPoster);
}

Result<Outcome> Window::Do(const Context& context, const Task& task, const Progress& progress) {
  TRY(CheckTask(task));
  const Visit visit = TRY(enter(context, Use::user));
  // Gathers each failure in one Result, so that some can become outcomes below instead of errors.
  const auto done = [&]() -> Result<Outcome> {
    if (!Open()) progress(PhaseLaunching, "");
    const Page page = TRY(show(visit.context));
    TRY(page.Tab().BringToFront(visit.context));
    return CarryOut(visit.context, page, task, progress, options_);
  }();
  if (done) return done;
  // Comes before the error is interpreted: a cancelled call must come back as cancelled, not as a
  // closed window.
  TRY(visit.context.check());
  const Error& error = done.error();
  if (const auto* warning = error.as<BlockedError>())
    return Outcome{.Kind = std::string(OutcomeBlocked), .Block = warning->Kind, .Weekly = warning->Weekly};
  if (IsClosed(error)) return Outcome{.Kind = std::string(OutcomeWindowClosed)};
  return done;
}

}  // namespace quillon::linkedin
