// What the guard costs a page: the time of a small request to a local server, with nobody between, and with each one
// paused, decided and let go on. The difference holds the browser's own part too.
#include <benchmark/benchmark.h>

#include "base/short_run.h"
#include "browser/test_browser.h"
#include "guard/guard.h"
#include "server/server.h"

namespace {

using namespace quillon;

struct World {
  std::unique_ptr<standins::Server> server =
      *standins::Server::start({}, [](const auto&) { return standins::Reply::html("<title>Page</title>"); });
  files::TemporaryFolder home = *files::TemporaryFolder::create();
  standins::Environment environment;
  browser::TestBrowser chromium{"--host-resolver-rules='MAP *.test 127.0.0.1:" + std::to_string(server->port()) + "'"};
  std::shared_ptr<browser::Browser> browser;
  World() {
    environment.set("HOME", home.path().string());
    browser = browser::Launch(Context().withTimeout(60s), browser::Setup({.Headless = true})).value();
  }
};

void request(benchmark::State& state) {
  static World world;
  const Context context = Context().withTimeout(10min);  // it only ends what hangs
  const auto watch = state.range(0) ? std::make_unique<guard::Watch>(*world.browser) : nullptr;
  const auto guarded = watch ? watch->Open(context, {}).value() : nullptr;
  const browser::Tab tab = guarded ? guarded->Tab() : world.browser->NewTab(context).value();
  (void)tab.Navigate(context, "http://one.test/page");
  std::vector<double> times;
  for (auto _ : state) {
    times = tab.Call<std::vector<double>>(context, R"js(async requests => {
      const times = [];
      for (let i = 0; i < requests; ++i) {
        const start = performance.now();
        await (await fetch('/small')).text();
        times.push(performance.now() - start);
      }
      return times.sort((a, b) => a - b);
    })js",
                                          shortened(1000, 50))
                .value();
  }
  state.counters["median_ms"] = times[times.size() / 2];
  state.counters["slowest_tenth_ms"] = times[times.size() * 9 / 10];
  if (!guarded) (void)tab.Close(context);
}
BENCHMARK(request)
    ->ArgName("guarded")
    ->Arg(0)
    ->Arg(1)
    ->Iterations(shortened(3, 1))
    ->Unit(benchmark::kMillisecond)
    ->UseRealTime();

}  // namespace
