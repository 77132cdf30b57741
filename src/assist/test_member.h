#pragma once
// A member of the imitated LinkedIn, for tests with the real browser. What he does himself is done by a script in the
// pages: it clicks the buttons that the test names, as soon as they show.
//
//   TestMember member;          // from here on browsers are led to the imitation
//   member.Click({"Sign in"});
#include <deque>
#include <mutex>

#include "browser/test_browser.h"
#include "employers/employers.h"
#include "linkedin_site.h"

namespace quillon::assist {

class TestMember {
 public:
  void Click(std::initializer_list<const char*> words) {
    std::lock_guard lock(mutex_);
    wishes_.insert(wishes_.end(), words.begin(), words.end());
  }
  standins::LinkedInSite Site;
  const files::TemporaryFolder Folder = *files::TemporaryFolder::create();

 private:
  static constexpr std::string_view hand = R"(<script>setInterval(async () => {
    const wish = await (await fetch('/hand')).text()
    const button = [...document.querySelectorAll('button')].filter((one) => one.checkVisibility())
      .find((one) => one.textContent.trim() === wish)
    if (!wish || !button || (await (await fetch('/hand', { method: 'POST', body: wish })).text()) !== wish) return
    for (const field of document.querySelectorAll('#username, #password')) field.value = 'nora@example.com'
    button.click()
  }, 100)</script>)";

  standins::Reply answer(const standins::Request& request) {
    if (request.Path == "/hand") {
      std::lock_guard lock(mutex_);
      std::string wish = wishes_.empty() ? "" : wishes_.front();
      if (request.Method == "POST") {  // a slow page asks several times before it clicks: one of them does
        if (wish == request.Body && !wishes_.empty())
          wishes_.pop_front();
        else
          wish.clear();
      }
      return {.Body = wish, .Headers = {{"Content-Type", "text/plain"}}};
    }
    auto reply = Site.Answer(request).value_or(standins::Reply{.Status = 404});
    if (reply.Body.starts_with("<!")) reply.Body += hand;
    return reply;
  }

  std::mutex mutex_;
  std::deque<std::string> wishes_;
  const std::shared_ptr<standins::Authority> authority_ = *standins::Authority::open(Folder.path() / "ca");
  const std::unique_ptr<standins::Server> proxy_ =
      *standins::Server::start({.Certificates = authority_}, [this](const auto& request) { return answer(request); });
  // Nobody unlocks a keyring here, and the browser would wait for that.
  const browser::TestBrowser chromium_{standins::BrowserSwitches(*proxy_, *authority_)};
};

}  // namespace quillon::assist
