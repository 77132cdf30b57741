#include "runtime/apply_browser.h"

#include "browser/launch.h"
#include "forms/form_maps.h"

namespace quillon::runtime {
namespace {

using browser::Object;
using browser::Opened;

constexpr Duration answerLimit = 5s, loadLimit = 30s;

constexpr std::string_view blank = "about:blank";

Result<std::vector<browser::Target>> pagesOf(const Context& context, const browser::Browser& browser) {
  auto targets = TRY(browser.Targets(context));
  std::erase_if(targets, [](const browser::Target& target) { return target.Type != "page"; });
  return targets;
}

// Stays open beside the forms, which come and go: without it each one would bring a window of its own. Empty where
// there is one already.
Result<std::string> openWindow(const Context& context, browser::Browser& browser, Opened where) {
  if (!TRY(pagesOf(context.withTimeout(answerLimit), browser)).empty()) return "";
  const bool behind = where == Opened::Behind;
  return browser::Member<std::string>(
      TRY(browser.Root().Send(context, "Target.createTarget",
                              Object("url", blank, "newWindow", true, "background", behind, "windowState",
                                     behind ? "minimized" : "normal"))),
      "targetId");
}

}  // namespace

ApplyBrowser::ApplyBrowser(const files::fs::path& data, BrowserOptions options)
    : profile_(data / "apply-profile"),
      options_(std::move(options)),
      formMaps_(std::make_shared<forms::FormMaps>(data / "form-maps.json")) {}

Result<std::shared_ptr<ApplyBrowser::Running>> ApplyBrowser::start(const Context& context) {
  {
    std::lock_guard lock(mutex_);
    if (running_ && running_->Browser->Alive()) return running_;
  }
  if (const auto before = forget()) before->Browser->Close();  // what is left of one that the user closed
  browser::Launcher launcher{.Profile = profile_, .Headless = options_.Headless};
  // The first window is opened here. With this switch the browser also outlives its last tab, which the next form would
  // otherwise take along when it replaces the one before.
  if (!options_.Headless) launcher.Switches.emplace_back("--no-startup-window");
  const auto started = TRY(browser::LaunchProfile(context, browser::Setup(std::move(launcher))));
  apply::EngineOptions engine{.KeepDryRunOpen = true, .FormMaps = formMaps_};
  if (options_.Pace) engine.Pace = *options_.Pace;
  const std::shared_ptr<Running> running(new Running{started, apply::Engine(*started, engine)});
  {
    std::lock_guard lock(mutex_);
    running_ = running;
  }
  browser::Events closed(started->Root(), {"Target.targetDestroyed"});
  tasks_.run("apply browser", [this, closed, life = started->Life()]() mutable {
    while (closed.Next(life)) tidy();
  });
  started->Root().Post("Target.setDiscoverTargets",
                       Object("discover", true, "filter", std::vector{Object("type", "page")}));
  return running;
}

Result<ApplyBrowser::Visit> ApplyBrowser::enter(const Context& context, Opened where) {
  if (life_.ended()) return fail(ErrNoBrowser);
  Visit visit;
  visit.context = context.child();
  visit.ending = life_.onCancel([own = visit.context] { own.cancel(); });
  const auto turn = TRY(turn_.take(visit.context));
  auto running = TRY(start(visit.context));
  auto opened = openWindow(visit.context, *running->Browser, where);
  if (!opened) {
    TRY(visit.context.check());
    running->Browser->Kill();  // it hangs, or the user has just closed it
    running = TRY(start(visit.context));
    opened = openWindow(visit.context, *running->Browser, where);
  }
  if (const std::string blank = TRY(std::move(opened)); !blank.empty()) blankInFront_ = blank;
  std::lock_guard lock(mutex_);
  ++inside_;
  visit.owner = this;
  visit.running = std::move(running);
  return visit;
}

ApplyBrowser::Visit::~Visit() {
  if (!running) return;
  running.reset();
  {
    std::lock_guard lock(owner->mutex_);
    --owner->inside_;
  }
  // The user may have closed the window meanwhile.
  owner->tasks_.run("apply browser", [owner = owner] { owner->tidy(); });
}

// The user closed the last window: nothing may go on running out of his sight. Where only blank pages are left, their
// window no longer stands in front of the program, whose results he wants to see. And a filled form that was kept for
// him is what he finds in the window, though it was opened behind a blank page.
void ApplyBrowser::tidy() {
  untidy_ = true;
  while (untidy_) {
    const auto turn = turn_.tryTake();
    if (!turn) return;  // somebody needs it, and looks again when he is done
    untidy_ = false;
    look();
  }
}

void ApplyBrowser::look() {
  std::shared_ptr<Running> running;
  {
    std::lock_guard lock(mutex_);
    if (inside_ > 0 || !running_) return;
    running = running_;
  }
  const Context context = life_.withTimeout(answerLimit);
  const auto pages = pagesOf(context, *running->Browser);
  if (!pages) return;
  if (pages->empty()) {
    forget();
    running->Browser->Close();
    return;
  }
  const browser::Session& root = running->Browser->Root();
  if (std::ranges::any_of(*pages, [](const browser::Target& page) { return page.Address != blank; })) {
    // Bringing a tab forward would bring its window along; closing the one before it doesn't.
    const std::string before = std::exchange(blankInFront_, "");
    if (std::ranges::find(*pages, before, &browser::Target::ID) == pages->end()) return;
    if (root.Send(context, "Target.createTarget", Object("url", blank, "background", true)))
      (void)root.Send(context, "Target.closeTarget", Object("targetId", before));
    return;
  }
  blankInFront_ = pages->front().ID;
  for (const auto& page : *pages)
    if (const auto window = root.Send(context, "Browser.getWindowForTarget", Object("targetId", page.ID)))
      (void)root.Send(context, "Browser.setWindowBounds",
                      Object("windowId", browser::Member<int64_t>(*window, "windowId"), "bounds",
                             Object("windowState", "minimized")));
}

std::shared_ptr<ApplyBrowser::Running> ApplyBrowser::forget() {
  std::lock_guard lock(mutex_);
  shown_.clear();
  return std::exchange(running_, nullptr);
}

Result<void> ApplyBrowser::Show(const Context& context, const std::string& address) {
  return Use<void>(context, Opened::InFront, [&](const Context& own, Running& running) -> Result<void> {
    running.Engine.CloseSignIns();
    browser::Tab tab;
    {
      std::lock_guard lock(mutex_);
      if (const auto found = shown_.find(address); found != shown_.end()) tab = found->second;
    }
    if (tab.Session().Open()) return tab.BringToFront(own);
    tab = TRY(running.Browser->NewTab(own, Opened::InFront));
    if (const auto opened = tab.Navigate(own.withTimeout(loadLimit), address); !opened) {
      (void)tab.Close(own);
      return opened;
    }
    std::lock_guard lock(mutex_);
    shown_.insert_or_assign(address, tab);
    return {};
  });
}

void ApplyBrowser::CloseWaiting(std::string_view job) {
  std::shared_ptr<Running> running;
  {
    std::lock_guard lock(mutex_);
    running = running_;
  }
  if (running) running->Engine.CloseWaiting(job);
}

Result<void> ApplyBrowser::ForgetSignIns() {
  const auto turn = TRY(turn_.take(life_));
  if (const auto running = forget()) running->Browser->Close();
  return browser::RemoveProfile(profile_);
}

void ApplyBrowser::Close() {
  life_.cancel();
  const auto turn = turn_.take(Context());                       // a start that was just cancelled ends first
  if (const auto running = forget()) running->Browser->Close();  // also under whoever still uses it
  tasks_.wait();
}

}  // namespace quillon::runtime
