// 300 requests with 50 ms of latency, at most 2 at a time for each of 30 hosts: the limits allow 5 rounds, 250 ms.
#include <benchmark/benchmark.h>
#include <sys/resource.h>

#include "base/task.h"
#include "server/server.h"

namespace quillon::standins {
namespace {

void manyHosts(benchmark::State& state) {
  const auto server =
      *Server::start({}, [](const Request&) { return Reply{.Body = std::string(30000, ' '), .Delay = 50ms}; });
  net::Client client;
  for (auto _ : state) {
    TaskGroup tasks;
    for (int host = 0; host < 30; ++host)
      for (int lane = 0; lane < 2; ++lane)
        tasks.run("reader", [&, host] {
          for (int i = 0; i < 5; ++i)
            if (!client.Send(Context(), {.Url = fmt::format("http://127.0.0.1:{}/{}/{}", server->port(), host, i)}))
              std::abort();
        });
  }
  rusage usage{};
  getrusage(RUSAGE_SELF, &usage);
  state.counters["peak_MB"] = double(usage.ru_maxrss) / 1024;
}
BENCHMARK(manyHosts)->Unit(benchmark::kMillisecond)->UseRealTime()->Iterations(10);

}  // namespace
}  // namespace quillon::standins
