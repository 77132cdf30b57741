// The real window under a display of its own, with a small page in place of the interface.
#include <gtest/gtest.h>

#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <fstream>

#include "base/files.h"
#include "base/log.h"
#include "base/process.h"
#include "base/task.h"
#include "base/text.h"
#include "window/window.h"

namespace quillon::window {
namespace {

struct Pair {
  std::string Name;
  List<std::string> Tags;
  static void fields(auto& self, auto&& field) {
    field("name", self.Name);
    field("tags", self.Tags);
  }
};

struct Program {
  Shell* shell = nullptr;
  std::vector<std::string> told;
  std::mutex mutex;

  Result<Pair> Echo(Pair pair, int64_t times) {
    if (times < 0) return fail("\"{}\" is <not> a number & more", times);
    pair.Name += fmt::format(" x{}", times);
    return pair;
  }
  void Tell(std::string text) {
    std::lock_guard lock(mutex);
    told.push_back(text);
  }
  int64_t Count() {  // an answer first, the event after it
    for (int i = 0; i < 50; ++i) shell->Emit("count", fmt::format("{}", i));
    return 50;
  }
  void Break() { throw std::runtime_error("broken"); }
  void End() { shell->Quit(); }
};

TEST(Binding, ReadsArgumentsByTheirTypes) {
  Program program;
  Bindings bindings;
  bindings.Bind("Echo", program, &Program::Echo);
  const auto call = [&](std::string_view arguments) {
    const auto answer = bindings.Find("Echo")->Call(arguments);
    return answer ? *answer : answer.error().text();
  };
  EXPECT_EQ(call(R"([{"name":"a","extra":1},2,"more"])"), R"({"name":"a x2","tags":[]})");
  EXPECT_EQ(call("[]"), R"({"name":" x0","tags":[]})");
  EXPECT_EQ(call("[null]"), R"({"name":" x0","tags":[]})");
  EXPECT_EQ(call(R"([{"name":"\ud83d"}])"), "{\"name\":\"\ufffd x0\",\"tags\":[]}");
  EXPECT_EQ(call(R"([{"name":5}])"), "Echo: argument 1: name: expected a text, found a number");
  EXPECT_EQ(bindings.Find("Nothing"), nullptr);
}

constexpr std::string_view page = R"html(<!doctype html><title>t</title><script src="/page.js"></script>
<iframe srcdoc="<script>parent.framed = typeof quillon</script>"></iframe>)html";
constexpr std::string_view pageScript = R"js((async () => {
  const { App, enums, runtime } = window.quillon, told = [];
  const say = (name, value) => told.push(name + '=' + (typeof value === 'string' ? value : JSON.stringify(value)));
  say('echo', await App.Echo({ name: 'ação\u0000' }, 3));
  say('error', await App.Echo({}, -1).catch(e => e));
  say('fault', await App.Break().catch(e => e));
  say('enum', enums.ApplyMode.DRY_RUN);
  say('secure', window.isSecureContext);
  say('language', navigator.language);
  const seen = []; runtime.on('count', n => seen.push(n));
  const answer = await App.Count(); say('order', [answer, seen.length, seen.every((n, i) => n === i)]);
  say('inline', document.querySelector('script').textContent);
  say('outside', await fetch('http://127.0.0.1:1/').then(() => 'sent', () => 'refused'));
  location.href = 'https://example.com/';  // refused: the page stays
  await new Promise(r => setTimeout(r, 300)); say('place', location.href);
  say('clipboard', await runtime.setClipboardText('copied'));
  localStorage.setItem('kept', (localStorage.getItem('kept') || '') + 'x'); say('kept', localStorage.getItem('kept'));
  await App.Tell(told.join('\n')); App.End();
})().catch(e => quillon.App.Tell('failed: ' + e).then(() => quillon.App.End()));)js";

// The toolkit can be started once in a process, so each window gets a process of its own; it answers through a file.
std::string runWindow(const files::fs::path& folder, const std::string& language, bool slowShutdown = false) {
  const auto answer = folder / "answer";
  const pid_t child = fork();
  if (child == 0) {
    Program program;
    Bindings bindings;
    bindings.Bind("Echo", program, &Program::Echo);
    bindings.Bind("Tell", program, &Program::Tell);
    bindings.Bind("Count", program, &Program::Count);
    bindings.Bind("Break", program, &Program::Break);
    bindings.Bind("End", program, &Program::End);
    bindings.Enumerate({"ApplyMode", {{"DRY_RUN", "dry_run"}}});
    Options options;
    options.Id = "com.quillon.test" + std::to_string(getpid());
    options.Language = language;
    options.StorageFolder = folder / "storage";
    options.CacheFolder = folder / "cache";
    options.Methods = &bindings;
    options.Files = [](std::string_view path) -> std::optional<std::string_view> {
      if (path == "index.html") return page;
      if (path == "page.js") return pageScript;
      return {};
    };
    options.Startup = [&](Shell& shell) { program.shell = &shell; };
    options.Shutdown = [&] {
      if (slowShutdown) std::this_thread::sleep_for(200ms);
      program.Tell("shut down");
    };
    options.FaultAnswer = [] { return Error("internal error in binding"); };
    const auto ended = Run(options);
    std::ofstream(answer) << text::join(program.told, "\n") << (ended ? fmt::format("\nended {}", int(*ended)) : ended.error().text());
    _exit(0);
  }
  int status = 0;
  for (int i = 0; i < 600 && waitpid(child, &status, WNOHANG) == 0; ++i) std::this_thread::sleep_for(50ms);
  kill(child, SIGKILL);
  return files::read(answer).value_or("no answer");
}

TEST(Window, CarriesCallsAnswersAndEvents) {
  const auto folder = *files::TemporaryFolder::create();
  EXPECT_EQ(runWindow(folder.path(), "pt-BR", true), R"(echo={"name":"ação\u0000 x3","tags":[]}
error="-1" is <not> a number & more
fault=internal error in binding
enum=dry_run
secure=true
language=pt-BR
order=[50,50,true]
inline=
outside=refused
place=quillon://app/
clipboard=true
kept=x
shut down
ended 0)");
  EXPECT_TRUE(text::contains(runWindow(folder.path(), "en"), "kept=xx")) << "the page's storage lasts";
}

}  // namespace
}  // namespace quillon::window
