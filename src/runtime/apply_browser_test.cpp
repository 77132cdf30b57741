// The browser with its windows, as the user sees it.
#include "runtime/apply_browser.h"

#include <gtest/gtest.h>

#include "base/manual_clock.h"
#include "base/process.h"
#include "browser/test_browser.h"
#include "flows/adapters.h"
#include "server/server.h"

namespace quillon::runtime {
namespace {

using browser::Object;
using browser::Opened;
using Running = ApplyBrowser::Running;

// A form that opens another page when its box is ticked.
constexpr std::string_view form = R"html(<title>Apply</title><form method=post>
  <label>First name <input name=first_name required></label>
  <label>Last name <input name=last_name required></label>
  <label>Email <input name=email type=email required></label>
  <label><input type=checkbox name=privacy onclick="window.open('/popup')"> I agree to the privacy policy</label>
  <button>Submit application</button></form>)html";

// Members are built in this order and destroyed in reverse: the switches need the server's port
// and the ApplyBrowser needs the folder, and its destructor closes the browser while folder and
// server are still there.
struct ApplyBrowserTest : testing::Test {
  std::unique_ptr<standins::Server> server =
      *standins::Server::start({}, [](const auto&) { return standins::Reply::html(std::string(form)); });
  browser::TestBrowser chromium{
      fmt::format("--password-store=basic --host-resolver-rules='MAP site.test 127.0.0.1:{}'", server->port())};
  files::TemporaryFolder data = *files::TemporaryFolder::create();
  ApplyBrowser browser{data.path(), {}};
  const Context run;

  // Whoever minimises a window. One that opens before it is ready stays up.
  Result<Process> startDesktop() const {
    const files::fs::path ready = data.path() / "desktop";
    // openbox runs the --startup command once it manages windows, so the file that touch creates
    // is the sign that minimising will work from here on.
    auto desktop = TRY(
        Process::start({.Program = "openbox", .Arguments = {"--startup", fmt::format("touch {}", ready.string())}}));
    EXPECT_TRUE(becomes([&] { return files::fs::exists(ready); }));
    return desktop;
  }

  std::vector<std::string> pages(browser::Browser& browser) const {
    std::vector<std::string> found;
    // A failed query counts as no pages, so this also works on a browser that has just gone.
    for (const auto& target : browser.Targets(run).value_or(std::vector<browser::Target>()))
      if (target.Type == "page") found.push_back(target.ID);
    return found;
  }
  std::string window(browser::Browser& browser, const std::string& page) const {
    const auto place = browser.Root().Send(run, "Browser.getWindowForTarget", Object("targetId", page));
    // An error's text comes back in place of a state, so a comparison with "normal" or "minimized"
    // fails and goes on being polled.
    return place ? browser::Member<std::string>(browser::Member<json::Raw>(*place, "bounds"), "windowState")
                 : place.error().text();
  }
};

TEST_F(ApplyBrowserTest, StaysDownUntilTheUserAsksForIt) {
  const auto desktop = startDesktop();
  if (!desktop) GTEST_SKIP() << desktop.error().text();
  // The first round starts the browser and has openWindow() make the blank page. The later rounds
  // find that page and open none, so in the third it is the tab opened in front that raises the
  // window.
  for (const auto& [where, expected] :
       {std::pair{Opened::Behind, "minimized"}, {Opened::Behind, "minimized"}, {Opened::InFront, "normal"}}) {
    const auto used = browser.Use<void>(run, where, [&](const Context& own, Running& running) -> Result<void> {
      const auto tab = TRY(running.Browser->NewTab(own, where));
      EXPECT_TRUE(becomes([&] { return window(*running.Browser, tab.ID()) == expected; })) << expected;
      EXPECT_EQ(pages(*running.Browser).size(), 2u) << "one stays beside the forms, and keeps their window";
      return tab.Close(own);
    });
    EXPECT_TRUE(used) << used.error().text();
  }

  // Nothing is left to see in it: it doesn't stay in front of the program.
  std::shared_ptr<browser::Browser> idle;
  EXPECT_TRUE(browser.Use<void>(run, Opened::InFront, [&](const Context& own, Running& running) -> Result<void> {
    // The shared pointer keeps the browser object usable after the visit, whose end is what sets
    // off tidy().
    idle = running.Browser;
    return TRY(running.Browser->NewTab(own, Opened::InFront)).Close(own);
  }));
  // Just the blank page is left once the tab is closed, so look() minimises its window. That
  // happens in a task after Use() has returned, hence the polling.
  EXPECT_TRUE(becomes([&] { return window(*idle, pages(*idle).at(0)) == "minimized"; }));

  // A page for the user: one, however often he asks, and wherever he has put it.
  const std::string address = "data:text/html,<title>Sign in</title>";
  // In the first round Show() opens the tab and stores it by address; in the second it finds it
  // there and brings it forward from the window minimised below.
  for (int i = 0; i < 2; ++i) {
    const auto shown = browser.Show(run, address);
    EXPECT_TRUE(shown) << shown.error().text();
    // Entering with Behind raises nothing by itself, so a "normal" window is Show()'s doing. While
    // this visit lasts, look() returns early and can't change the window either.
    const auto looked =
        browser.Use<void>(run, Opened::Behind, [&](const Context& own, Running& running) -> Result<void> {
          const auto open = pages(*running.Browser);
          // The blank page and the shown one. look() may have swapped the blank page for a new
          // one, but it does so under the turn, which this visit had to take first.
          EXPECT_EQ(open.size(), 2u);
          EXPECT_TRUE(becomes([&] { return window(*running.Browser, open[0]) == "normal"; }));
          const auto place =
              TRY(running.Browser->Root().Send(own, "Browser.getWindowForTarget", Object("targetId", open[0])));
          TRY(running.Browser->Root().Send(own, "Browser.setWindowBounds",
                                           Object("windowId", browser::Member<int64_t>(place, "windowId"), "bounds",
                                                  Object("windowState", "minimized"))));
          EXPECT_TRUE(becomes([&] { return window(*running.Browser, open[0]) == "minimized"; }));
          return {};
        });
    EXPECT_TRUE(looked) << looked.error().text();
  }
}

TEST_F(ApplyBrowserTest, StaysDownWhileItFillsInAFormAndThenShowsIt) {
  const auto desktop = startDesktop();
  if (!desktop) GTEST_SKIP() << desktop.error().text();
  std::shared_ptr<browser::Browser> open;
  const auto filled = browser.Use<void>(run, Opened::Behind, [&](const Context& own, Running& running) -> Result<void> {
    open = running.Browser;
    // Nothing but the blank page from openWindow() is there yet, so the first entry is that one.
    const auto anchor = pages(*running.Browser).at(0);
    apply::Application application;
    application.Watched = true;
    application.Applicant.Profile.Basics = {.Name = "Nora Vale", .Email = "nora@example.com"};
    application.Applicant.Profile.Answers = {{.Key = "recruitment_data_consent", .Text = "Yes"}};
    application.Applicant.Job.ApplyURL = "http://site.test/";
    const auto outcome = running.Engine.Apply(own, application, {flows::GenericAdapter()});
    EXPECT_FALSE(outcome.Err) << outcome.Err->text();
    // The popup is requested by the click on the privacy box. Waiting for it first makes the next
    // check mean something: the window stayed down although the site opened a page.
    EXPECT_TRUE(becomes([&] { return server->count("/popup") == 1; }));
    EXPECT_TRUE(becomes([&] { return window(*running.Browser, anchor) == "minimized"; }));
    return {};
  });
  ASSERT_TRUE(filled) << filled.error().text();

  // Whoever opens the window finds the form that was kept for him, not the blank page before which it was opened.
  const auto form = [&] {
    const auto targets = open->Targets(run);
    const auto found = std::ranges::find_if(
        *targets, [](const auto& each) { return each.Address.find("site.test") != each.Address.npos; });
    return found == targets->end() ? std::string() : found->ID;
  }();
  ASSERT_NE(form, "");
  // With a page other than a blank one left, look() doesn't touch the window's state; it replaces
  // the blank tab in front and leaves the window minimised.
  EXPECT_TRUE(becomes([&] { return window(*open, form) == "minimized"; }));
  const auto place = open->Root().Send(run, "Browser.getWindowForTarget", Object("targetId", form));
  ASSERT_TRUE(place);
  // Restoring the window picks no tab, so what shows afterwards is whichever tab was already the
  // active one in it.
  ASSERT_TRUE(open->Root().Send(
      run, "Browser.setWindowBounds",
      Object("windowId", browser::Member<int64_t>(*place, "windowId"), "bounds", Object("windowState", "normal"))));
  const auto session = open->Attach(run, form);
  ASSERT_TRUE(session) << session.error().text();
  // A tab hidden behind another reports "hidden". The form can be visible because look() opened a
  // new blank tab in the background and closed the one in front of it.
  EXPECT_TRUE(becomes(
      [&] { return session->Call<std::string>(run, "() => document.visibilityState").value_or("") == "visible"; }));
}

TEST_F(ApplyBrowserTest, EndsWithItsWindowAndStartsAgain) {
  std::shared_ptr<browser::Browser> first;
  const auto closed =
      browser.Use<void>(run, Opened::InFront, [&](const Context& own, Running& running) -> Result<void> {
        first = running.Browser;
        apply::Application application;
        application.Applicant.Profile.Basics = {.Name = "Nora Vale", .Email = "nora@example.com"};
        application.Applicant.Job.ApplyURL = "http://site.test/";
        // Called from within Apply(), so the pages vanish while the form is being filled in. The
        // blank page is closed as well, which leaves the browser without any window.
        application.Offers.Progress = [&](std::string_view, std::string_view detail) {
          if (detail != "Last name") return;  // now the user closes the window
          for (const auto& page : pages(*running.Browser))
            first->Root().Post("Target.closeTarget", Object("targetId", page));
        };
        EXPECT_TRUE(running.Engine.Apply(own, application, {flows::GenericAdapter()}).Err->is(browser::ErrTabClosed));
        return {};
      });
  EXPECT_TRUE(closed) << closed.error().text();
  // The switch --no-startup-window lets the browser outlive its last tab. It ends because the
  // visit is over: look() then finds no pages, forgets the running browser and closes it.
  EXPECT_TRUE(becomes([&] { return !first->Alive(); })) << "it runs on out of the user's sight";

  const auto again = browser.Use<void>(run, Opened::InFront, [&](const Context&, Running& running) -> Result<void> {
    // Since first still holds the old object, its address can't be reused, and a different pointer
    // proves a new browser.
    EXPECT_TRUE(running.Browser->Alive() && running.Browser != first);
    return {};
  });
  EXPECT_TRUE(again) << again.error().text();
}

TEST_F(ApplyBrowserTest, ClosesUnderWhoeverStillUsesIt) {
  std::thread closing;
  const auto used = browser.Use<void>(run, Opened::Behind, [&](const Context& own, Running&) -> Result<void> {
    // Started inside the work, so the visit has surely begun; had Close() come earlier, Use()
    // would fail with ErrNoBrowser instead.
    closing = std::thread([&] { browser.Close(); });
    // Close() cancels life_, whose callback cancels this visit's context, so the sleep ends early
    // with ErrCancelled; the 60 seconds are just an upper bound.
    return own.sleep(60s);
  });
  // After the join Close() has finished, so the Show() below meets an ended life_ and is turned
  // away before anything is started.
  closing.join();
  EXPECT_TRUE(used.error().is(ErrCancelled));
  EXPECT_EQ(browser.Show(run, "https://site.example").error().text(), "the apply browser isn't available");
}

TEST_F(ApplyBrowserTest, ForgetsTheSignInsOfTheOneBefore) {
  const auto visit = [&] {
    return browser.Use<std::string>(
        run, Opened::Behind, [&](const Context& own, Running& running) -> Result<std::string> {
          const auto tab = TRY(running.Browser->NewTab(own, Opened::Behind));
          TRY(tab.Navigate(own, "http://site.test/"));
          // Returns the cookie as it was before setting it, so each visit reports what the one
          // before left behind.
          return tab.Call<std::string>(
              own,
              "() => { const before = document.cookie; document.cookie = 'who=ana; max-age=9999'; return before }");
        });
  };
  // An empty result means no cookie, so a failed visit needs a word of its own to be told apart
  // from it.
  EXPECT_EQ(visit().value_or("failed"), "");
  EXPECT_EQ(visit().value_or("failed"), "who=ana");
  // Closes the browser before its profile is removed; the next visit starts one anew on an empty
  // profile.
  ASSERT_TRUE(browser.ForgetSignIns());
  EXPECT_EQ(visit().value_or("failed"), "");
}

}  // namespace
}  // namespace quillon::runtime
