#pragma once
// For tests of the whole program in its real window: a script in its page clicks and types as a user would.
#include <signal.h>

#include <fstream>

#include "app/page.h"
#include "app/program.h"
#include "auth/store_for_tests.h"
#include "base/process.h"
#include "base/text.h"

namespace quillon::app {

// What every script may use, beside the program's methods: Tell(text) writes a line into the file that
// QUILLON_ROAD_ANSWER names, KillPage() ends the page's process, End() closes the window.
inline constexpr std::string_view userSteps = R"js(
const wait = async (find, what) => {
  for (let i = 0; i < 800; i++) { const found = find(); if (found) return found; await new Promise(r => setTimeout(r, 25)); }
  throw Error('no "' + what + '" in: ' + document.body.innerText); };
const shows = text => wait(() => document.body.innerText.includes(text), text);
const press = async text => (await wait(() => [...document.querySelectorAll('button')].find(b => b.innerText.trim().startsWith(text) && !b.disabled), text)).click();
const type = async (field, text) => {
  const box = await wait(() => document.querySelector(`[data-field="${field}"] input`), field);
  box.focus(); box.value = text; box.dispatchEvent(new Event('input')); };
const { App } = window.quillon;
)js";

// The processes of the web view that shows the page of this program.
inline std::vector<pid_t> pageProcesses() {
  std::vector<pid_t> found;
  for (const auto& entry : std::filesystem::directory_iterator("/proc")) {
    const auto id = text::integer(entry.path().filename().string());
    const std::string stat = id ? files::read(entry.path() / "stat").value_or("") : "";
    const auto fields = text::fields(text::cutLast(stat, ")").after);  // state, parent, ...
    if (text::contains(stat, "(WebKitWebProces") && fields.size() > 1 && text::integer(fields[1]) == getpid())
      found.push_back(pid_t(*id));
  }
  return found;
}

struct User {
  window::Shell* shell = nullptr;
  void Tell(std::string text) { std::ofstream(std::getenv("QUILLON_ROAD_ANSWER"), std::ios::app) << text << "\n"; }
  void KillPage() {
    for (const pid_t id : pageProcesses()) ::kill(id, SIGKILL);
  }
  void End() { shell->Quit(); }
};

// Runs the program to its end, once in a process, because the toolkit starts only once. `before` is called when its
// window is up and nothing is open yet.
[[noreturn]] inline void RunWithUser(std::string_view clicks, const std::function<void()>& before = {}) {
  static User user;
  static window::Bindings methods;
  static const std::string page =
      text::replaceAll(*PageFile("index.html"), "</body>", "<script src=\"/road.js\"></script></body>");
  static const std::string script =
      fmt::format("{}(async () => {{{}}})().catch(e => App.Tell('failed: ' + (e.message ?? e)).then(() => App.End()));",
                  userSteps, clicks);
  RunProgram(auth::NoKeychain(), [&](App& program, window::Options& options) {
    methods = program.Methods();
    methods.Bind("Tell", user, &User::Tell);
    methods.Bind("KillPage", user, &User::KillPage);
    methods.Bind("End", user, &User::End);
    options.Id += ".test" + std::to_string(getpid());
    options.Methods = &methods;
    options.Startup = [before, startup = options.Startup](window::Shell& shell) {
      if (before) before();
      startup(*(user.shell = &shell));
    };
    options.Files = [](std::string_view path) -> std::optional<std::string_view> {
      if (path == "index.html") return page;
      return path == "road.js" ? script : PageFile(path);
    };
  });
}

}  // namespace quillon::app
