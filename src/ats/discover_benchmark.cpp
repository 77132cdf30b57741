// How close the reading of a whole market comes to what the limits allow, and what it costs in memory.
#include <benchmark/benchmark.h>
#include <fcntl.h>

#include "ats/discover.h"
#include "base/process.h"
#include "base/short_run.h"
#include "base/text.h"
#include "boards/boards.h"
#include "jobs/sources.h"
#include "net/http.h"

namespace quillon::ats {
namespace {

// The server program is started with "--latency" "50", so this value and that argument have to
// change together; otherwise least_s is worked out for another delay than the one measured.
constexpr Duration latency = 50ms;
constexpr const char* statusFile = "/proc/self/status";

// VmHWM is the largest resident size the process has had since the peak was last reset. The kernel
// gives it in kB, so 204800 becomes 200.
double peakMegabytes() {
  const std::string status = *files::read(statusFile);
  const auto line = text::cut(status, "VmHWM:").after;
  return double(text::integer(text::fields(line)[0]).value_or(0)) / 1024;
}
// On Linux, writing 5 to clear_refs sets the peak back to the present resident size. Where the
// file can't be opened nothing happens, and later peaks still include what came before.
void forgetPeak() {
  if (FILE* file = std::fopen("/proc/self/clear_refs", "w")) {
    std::fputs("5", file);
    std::fclose(file);
  }
}

struct Read {
  double seconds = 0;
  int jobs = 0, failed = 0;
};
Read readAll(const std::vector<jobs::Board>& boards, bool tls) {
  net::Client http;
  Client::Options options{.HTTP = &http};
  if (!tls)  // the same addresses without encryption
    for (const auto& source : jobs::Sources)
      options.BaseURLs[std::string(source.Name)] = text::replaceAll(source.Base, "https://", "http://");
  Client client(options);
  Read read;
  const auto start = std::chrono::steady_clock::now();
  DiscoverStream(
      Context(),
      [&](const Context& context, const jobs::Board& board) -> BoardRead {
        auto jobs = client.List(context, board, {});
        if (!jobs) return {.Err = jobs.error()};
        return {.Jobs = std::move(*jobs)};
      },
      boards,
      [&](const BoardResult& result) {
        // Needs no lock although boards are read on many threads, because DiscoverStream calls the
        // report on the calling thread.
        read.jobs += int(result.Jobs.size());
        read.failed += result.Err.has_value();
      },
      {.Host = [&](const jobs::Board& board) { return client.BoardHost(board); }});
  read.seconds = std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
  return read;
}

// What the limits leave when nothing but the latency takes time: sixteen boards at once, two of a host, and the host
// with the most waiting boards first. How many answers a board waits for one after the other is learned by reading it.
double leastSeconds(std::vector<jobs::Board>& boards, const std::shared_ptr<standins::Authority>& authority) {
  // Fills `boards` for the caller and reads each of them once from a server inside this process,
  // only to count answers. This pass is not timed.
  standins::Boards imitations;
  boards = imitations.TheMarket().boards();
  const auto proxy = *standins::Server::start({.Certificates = authority},
                                              [&](const auto& request) { return imitations.Answer(request); });
  standins::Environment environment;
  environment.leadTo(*proxy, *authority);
  net::Client http;
  Client client({.HTTP = &http});
  struct Wait {
    std::string host;
    size_t answers;
  };
  std::vector<Wait> waiting;
  for (const auto& board : boards) {
    // The boards are read one after the other here, so the growth of the proxy's request list
    // belongs to this board alone.
    const size_t before = proxy->requests().size();
    (void)client.List(Context(), board, {});
    const size_t requests = proxy->requests().size() - before;
    // For workday the first page comes alone and the others two at a time: 6 requests are 1 + 6/2
    // = 4 waits, and 7 are 1 + 3 = 4 as well. Elsewhere each request is a wait of its own.
    waiting.push_back(
        {client.BoardHost(board), board.Source == "workday" ? 1 + requests / 2 : requests});  // its pages come in pairs
  }
  // From here a schedule is played through without waiting. Three boards of one host with 1, 2 and
  // 1 answers: the first two start at 0, the third starts at 1 when the first ends, and all are
  // done at 2, which is 0.1 seconds at 50 ms.
  std::map<std::string, int> running;
  std::multimap<size_t, std::string> ends;  // in latencies
  size_t now = 0;
  while (!waiting.empty() || !ends.empty()) {
    // Counted anew in each round, since every start shortens the line of one host.
    std::map<std::string, int> line;
    for (const auto& board : waiting) ++line[board.host];
    auto best = waiting.end();
    // The comparison is strict, so between hosts with equally long lines the board that comes
    // first in the list wins.
    for (auto it = waiting.begin(); it != waiting.end(); ++it)
      if (running[it->host] < 2 && (best == waiting.end() || line[it->host] > line[best->host])) best = it;
    // A start takes no time: `now` stands still until no further board may begin.
    if (best != waiting.end() && ends.size() < 16) {
      ++running[best->host];
      ends.emplace(now + best->answers, best->host);
      waiting.erase(best);
      continue;
    }
    // Reached when nothing can start, and then something is running: either all 16 places are
    // taken, or the hosts of all waiting boards have two running, or no board waits any more. So
    // `ends` is not empty here.
    now = ends.begin()->first;
    --running[ends.begin()->second];
    ends.erase(ends.begin());
  }
  return double(now) * std::chrono::duration<double>(latency).count();
}

void readMarket(benchmark::State& state, bool tls) {
  // The authority is opened in this folder before the program starts, because the program is given
  // the same folder for its certificates.
  const auto folder = *files::TemporaryFolder::create();
  const auto authority = *standins::Authority::open(folder.path());
  std::vector<jobs::Board> boards;
  const double least = leastSeconds(boards, authority);
  const auto output = folder.path() / "output";
  Descriptor out(::open(output.c_str(), O_CREAT | O_WRONLY | O_CLOEXEC, 0600));
  // The server runs as a process of its own, so its memory stays out of the peak that is read from
  // /proc/self.
  auto program = *Process::start({.Program = QUILLON_BOARDS,
                                  .Arguments = {"--certificates", folder.path().string(), "--latency", "50"},
                                  .Descriptors = {{1, out.get()}}});
  std::string address;
  // The program writes its address to the file that is its standard output. Only the line break
  // shows that the address is complete; the file may be missing, empty or half written before.
  while (!text::contains(address, "\n")) {
    std::this_thread::sleep_for(5ms);
    address = files::read(output).value_or("");
  }
  standins::Environment environment;
  for (const char* name : {"https_proxy", "HTTPS_PROXY", "http_proxy"})
    environment.set(name, std::string(text::cut(address, "\n").before));
  environment.set("SSL_CERT_FILE", authority->certificateFile().string());
  for (auto _ : state) {
    // The reset has to come before the first reading: only then is before_MB the size at the start
    // and peak_MB the highest point of this run.
    forgetPeak();
    const double before = peakMegabytes();
    const Read read = readAll(boards, tls);
    // The benchmarks are registered with UseManualTime, so this is the time that counts, without
    // the bookkeeping around it.
    state.SetIterationTime(read.seconds);
    state.counters["boards"] = double(boards.size());
    state.counters["jobs"] = read.jobs;
    state.counters["failed"] = read.failed;
    state.counters["least_s"] = least;
    // How far the run lies above the least possible time: 2.2 seconds against 2.0 give 10.
    state.counters["over_%"] = (read.seconds / least - 1) * 100;
    state.counters["before_MB"] = before;
    state.counters["peak_MB"] = peakMegabytes();
  }
  program.terminate();
}
// The difference is what this computer needs for some ninety encrypted connections.
void Market(benchmark::State& state) { readMarket(state, true); }
void MarketPlain(benchmark::State& state) { readMarket(state, false); }
BENCHMARK(Market)->UseManualTime()->Iterations(1)->Repetitions(shortened(5, 1))->Unit(benchmark::kMillisecond);
BENCHMARK(MarketPlain)->UseManualTime()->Iterations(1)->Repetitions(shortened(5, 1))->Unit(benchmark::kMillisecond);

// A large employer's board: 2,800 postings in one answer.
void LargeBoard(benchmark::State& state) {
  // Measures one reader on one big answer, without the proxy: the base address of greenhouse
  // points straight at a local server.
  standins::Market market;
  std::string description;
  for (const auto& posting : market.companies()[0].Postings) description += posting.html();
  // Cuts or fills the description to exactly 9000 bytes, so the body doesn't change in size with
  // the length of the postings' texts.
  description.resize(9000);
  // The ampersand is replaced first. Done later, it would turn the &lt; made from a "<" into
  // &amp;lt;. The result is markup escaped once more, the form that the greenhouse reader undoes.
  const std::string escaped = json::quoted(
      text::replaceAll(text::replaceAll(text::replaceAll(description, "&", "&amp;"), "<", "&lt;"), ">", "&gt;"));
  std::string body = "{\"jobs\":[";
  for (int i = 0; i < 2800; ++i)
    body += fmt::format(
        R"({}{{"id":{},"title":"Engineer {}","absolute_url":"https://a.com/{}","location":{{"name":"Berlin"}},"content":{}}})",
        i ? "," : "", i + 1, i, i, escaped);
  body += "]}";
  const double megabytes = double(body.size()) / 1e6;
  const auto server = *standins::Server::start({}, [&](const auto&) { return standins::Reply::json(body); });
  net::Client http;
  Client client({.HTTP = &http, .BaseURLs = {{"greenhouse", server->address()}}});
  for (auto _ : state) {
    forgetPeak();
    const double before = peakMegabytes();
    const auto jobs = client.List(Context(), {"greenhouse", "acme", ""}, {});
    // A run that lost postings would look fast, so any count but 2800 marks the benchmark as
    // failed.
    if (!jobs || jobs->size() != 2800) state.SkipWithError("not read");
    state.counters["body_MB"] = megabytes;
    state.counters["grew_MB"] = peakMegabytes() - before;
  }
  state.SetBytesProcessed(int64_t(state.iterations()) * int64_t(body.size()));
}
BENCHMARK(LargeBoard)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace quillon::ats
