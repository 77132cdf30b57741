// Measures the program as its user feels it: from its start to a page that can be used, with 40,000 stored jobs, beside
// an empty web view of the same library; its memory at rest; and a call there and back. Needs a display:
//   tools/with-display build/release/src/app/quillon-measure [runs]
#include <fcntl.h>
#include <gtk/gtk.h>
#include <webkit2/webkit2.h>

#include <algorithm>
#include <cstdio>

#include "app/page.h"
#include "app/program.h"
#include "base/digest.h"
#include "base/process.h"
#include "base/short_run.h"
#include "base/text.h"

using namespace quillon;

namespace {

// ---- the two that are compared, each in a process of its own; they say "ready" when their page can be used
// ------------

void say(std::string_view text) {
  // The parent reads this through a pipe, where output is held back until a buffer is full.
  // Without the flush, lines would arrive late and get the wrong time.
  fmt::print("{}\n", text);
  std::fflush(stdout);
}

// The yardstick: a bare GTK window with a WebKit view, whose page reports from its first animation
// frame. It runs until that message comes, and the handler then ends the process.
int emptyView() {
  gtk_init(nullptr, nullptr);
  GtkWidget* window = gtk_window_new(GTK_WINDOW_TOPLEVEL);
  WebKitUserContentManager* content = webkit_user_content_manager_new();
  g_signal_connect(content, "script-message-received::ready",
                   G_CALLBACK(+[](WebKitUserContentManager*, WebKitJavascriptResult*, gpointer) {
                     say("ready");
                     std::this_thread::sleep_for(200ms);  // its processor time is still being read
                     // Ends at once, without destructors or exit handlers; gtk_main is never left
                     // in the normal way.
                     _exit(0);
                   }),
                   nullptr);
  // Has to come before the page is loaded, as its script posts to this handler by name. The signal
  // is connected first, so no message can slip through between the two.
  webkit_user_content_manager_register_script_message_handler(content, "ready");
  GtkWidget* view = webkit_web_view_new_with_user_content_manager(content);
  gtk_window_set_default_size(GTK_WINDOW(window), 1100, 780);
  gtk_container_add(GTK_CONTAINER(window), view);
  gtk_widget_show_all(window);
  webkit_web_view_load_html(
      WEBKIT_WEB_VIEW(view),
      "<script>requestAnimationFrame(() => webkit.messageHandlers.ready.postMessage(''))</script>", nullptr);
  gtk_main();
  return 0;
}

// What the measuring script in the page calls, bound beside the program's own methods. The shell
// is set when the window starts, before the page can ask for the end.
struct Watcher {
  window::Shell* shell = nullptr;
  void Ready() { say("ready"); }
  void Say(std::string text) { say(text); }
  void End() { shell->Quit(); }
  int64_t Memory() {  // of this process alone, in KiB
    const std::string map = files::read("/proc/self/smaps_rollup").value_or("");
    const auto of = [&](std::string_view name) {
      // Takes the first word after the name: "Private_Clean:     120 kB" gives 120. What can't be
      // read as a number counts as 0.
      return text::integer(text::fields(text::cut(map, name).after)[0]).value_or(0);
    };
    // Pages shared with other processes are left out, so libraries that others use too don't
    // count.
    return of("Private_Clean:") + of("Private_Dirty:");
  }
};

// Runs the real program with three things changed: more methods, a startup that reports its time,
// and a page with one more script. The objects are static because the callbacks use them for as
// long as the process runs.
[[noreturn]] void program() {
  static Watcher watcher;
  static window::Bindings methods;
  // At the end of the body, so that the element with the id "app" exists when the script looks for
  // it.
  static const std::string page =
      text::replaceAll(*app::PageFile("index.html"), "</body>", "<script src=\"/watch.js\"></script></body>");
  // Looks for the dashboard's text every millisecond or so, for at most 120 seconds. If it never
  // shows, the script says what is there instead and ends without "ready", which start() returns
  // as 0. After "ready" it times 200 calls in a row and takes their mean, as a single one is too
  // short for the page's clock, then waits 3 seconds before it reads the memory at rest.
  static constexpr std::string_view script = R"js((async () => {
    const { App } = window.quillon;
    void App.Say('at page read');
    // Who has 40,000 jobs was welcomed to the tour long ago.
    const read = Storage.prototype.getItem;
    Storage.prototype.getItem = function (key) {
      return key.startsWith('ql.guide.') ? '{"welcomed":true}' : read.call(this, key);
    };
    new MutationObserver((_, watch) => { watch.disconnect(); void App.Say('at scripts run'); })
      .observe(document.getElementById('app'), { childList: true });
    const until = performance.now() + 120000;
    // Asking what is shown makes the page lay itself out: not before there is something to show.
    const shows = text => document.body.textContent.includes(text) && document.body.innerText.includes(text);
    while (!shows('Find jobs now')) {
      if (performance.now() > until) {
        await App.Say('no dashboard, but: ' + document.body.innerText.slice(0, 500).replaceAll('\n', ' / '));
        return App.End();
      }
      await new Promise(r => setTimeout(r, 1));
    }
    await new Promise(requestAnimationFrame);
    await App.Ready();
    const time = async call => { const from = performance.now(); for (let i = 0; i < 200; i++) await call(); return ((performance.now() - from) / 200).toFixed(2); };
    await App.Say('call ' + await time(() => App.GetLanguage()));
    await App.Say('jobs ' + await time(() => App.ListJobs({ view: 'matches', limit: 20, sort: 'score' })));
    await new Promise(r => setTimeout(r, 3000));
    await App.Say('memory ' + await App.Memory());
    App.End();
  })())js";
  // Said before the program does anything, so its time is what starting and loading the process
  // costs.
  say("at process runs");
  app::RunProgram(nullptr, [](app::App& program, window::Options& options) {
    methods = program.Methods();
    methods.Bind("Ready", watcher, &Watcher::Ready);
    methods.Bind("Say", watcher, &Watcher::Say);
    methods.Bind("Memory", watcher, &Watcher::Memory);
    methods.Bind("End", watcher, &Watcher::End);
    // The process number gives each run an id of its own.
    options.Id += ".measure" + std::to_string(getpid());
    options.Methods = &methods;
    // The program's own startup is kept in the capture before it is replaced here. The shell is
    // stored before that startup runs, so End has one to quit.
    options.Startup = [startup = options.Startup](window::Shell& shell) {
      say("at window made");
      startup(*(watcher.shell = &shell));
      say("at program ready");
    };
    // Only the page itself and the added script differ; other paths get the files packed into the
    // program.
    options.Files = [](std::string_view path) -> std::optional<std::string_view> {
      if (path == "index.html") {
        say("at page asked for");
        return page;
      }
      return path == "watch.js" ? script : app::PageFile(path);
    };
  });
}

// ---- the comparison -----------------------------------------------------------------------------------------------

void fill(const files::fs::path& folder) {
  auto store = store::Store::Open(folder).value();
  std::vector<jobs::Job> postings(size_t(shortened(40'000, 2000)));
  for (size_t i = 0; i < postings.size(); ++i) {
    jobs::Job& job = postings[i];
    job.ID = fmt::format("lever:acme:{}", i);
    job.Source = "lever";
    // Companies and titles repeat as they do on real boards: 700 companies and 900 titles. Job 900
    // has the title of job 0, "Senior Engineer 0", but belongs to Company 200.
    job.Company = fmt::format("Company {}", i % 700);
    job.Title = fmt::format("{} Engineer {}", i % 3 ? "Backend" : "Senior", i % 900);
    job.Location = "São Paulo, Brazil";
    // Each job is a minute older than the one before, so 40,000 of them reach back almost 28 days.
    job.PostedAt = Time::now() - std::chrono::minutes(i);
    // Eighty lines with random text in each, so that no two descriptions are alike.
    for (int line = 0; line < 80; ++line)
      job.DescriptionText += fmt::format("You build service {} with C++ and {}.\n", line, randomHex(16));
  }
  (void)store->UpsertJobs(postings, Time::now());
  // Scores every twentieth job: of 40,000 these are jobs 0, 20, 40 and so on, 2,000 in all, with
  // scores from 0 to 99 that come round 20 times.
  for (size_t i = 0; i < postings.size() / 20; ++i)
    (void)store->SetScore(postings[i * 20].ID, {.Score = int64_t(i % 100), .Reasons = {"It fits."}},
                          store::StatusScored, "");
  (void)store->SaveSource(profile::SourceUser, profile::New());
  // Marks the first run as finished and the catch-up as dismissed, so that the page opens on the
  // dashboard, whose text the script waits for.
  for (const auto& [key, value] :
       {std::pair{"onboarding.completed", "true"}, {"onboarding.step", "done"}, {"catchup.state", "dismissed"}})
    (void)store->Set(key, value);
}

// The processor time that a process and all below it have taken until now, in ms. On a busy machine it tells more than
// the clock.
double processorTime(int64_t process) {
  // Adds up the threads of the process, then does the same for the children of each thread, which
  // takes in the web view's helper processes. Only what is still alive is found, so it has to be
  // asked before the child ends. A process that has gone adds nothing, since the error code keeps
  // the iterator from throwing.
  double total = 0;
  std::error_code gone;
  for (const auto& task : files::fs::directory_iterator(fmt::format("/proc/{}/task", process), gone)) {
    const std::string ran = files::read(task.path() / "schedstat").value_or("");
    // The first number is the time on a processor in nanoseconds: "5000000 1200 30" gives 5 ms.
    total += double(text::integer(text::cut(ran, " ").before).value_or(0)) / 1e6;
    const std::string children = files::read(task.path() / "children").value_or("");
    for (const auto child : text::fields(children)) total += processorTime(text::integer(child).value_or(0));
  }
  return total;
}

// Milliseconds until the child said "ready", or 0 when it never did; what else it said is printed. What happened on the
// way ("at page read") gets its time too.
using Steps = std::vector<std::pair<std::string, std::vector<double>>>;
double start(const char* what, bool print, Steps& steps, std::vector<double>& work) {
  int pipe[2];
  if (::pipe2(pipe, O_CLOEXEC) != 0) return 0;
  Descriptor read(pipe[0]), write(pipe[1]);
  // Taken before the child is started, so the cost of starting it is part of each time.
  const auto from = std::chrono::steady_clock::now();
  // Starts this same program again with another first argument. Its standard output goes into the
  // pipe, while its errors still go where ours do.
  auto child =
      Process::start({.Program = "/proc/self/exe", .Arguments = {what}, .Descriptors = {{1, write.get()}, {2, 2}}});
  // While this end stays open here, reading would never come to an end, even after the child is
  // gone.
  write.close();
  // The stream now owns the descriptor, and fclose closes it.
  std::FILE* lines = ::fdopen(read.release(), "r");
  char line[200];
  double taken = 0;
  // Reads on after "ready", until the child closes its output, because the call times and the
  // memory come later.
  while (std::fgets(line, sizeof line, lines)) {
    const double now = std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - from).count();
    if (line == std::string_view("ready\n")) {
      taken = now;
      if (child) work.push_back(processorTime(child->id()));
    } else if (std::string_view(line).starts_with("at ")) {
      const std::string name(text::trim(line + 3));
      // A new name goes to the end, so the steps stay in the order in which they first happened.
      auto step = std::ranges::find(steps, name, &Steps::value_type::first);
      if (step == steps.end()) step = steps.insert(step, {name, {}});
      step->second.push_back(now);
    } else if (print || taken == 0) {
      fmt::print("  {}", line);
    }
  }
  std::fclose(lines);
  // Only after the output has ended: a child with a full pipe would otherwise wait for us while we
  // wait for it.
  if (child) (void)child->wait(Context());
  return taken;
}

}  // namespace

int main(int argc, char** argv) {
  // Without an argument there are nine runs. The words "empty", "program" and "fill" are for the
  // processes that this program starts of itself.
  const std::string_view what = argc > 1 ? argv[1] : "9";
  if (what == "empty") return emptyView();
  if (what == "program") program();
  if (what == "fill") return fill(argv[2]), 0;
  const auto home = *files::TemporaryFolder::create();
  // Set before any child starts, since they inherit them: settings, data and cache go into the
  // temporary folder and not into the user's own.
  for (const auto& [name, folder] :
       {std::pair{"XDG_CONFIG_HOME", "config"}, {"XDG_DATA_HOME", "data"}, {"XDG_CACHE_HOME", "cache"}})
    ::setenv(name, (home.path() / folder).c_str(), 1);
  ::setenv("QUILLON_API_URL", "http://127.0.0.1:1", 1);
  ::setenv("QUILLON_API_TOKEN", "ql_live_measure", 1);
  // In a process of its own: from one that holds all this, others start slowly.
  if (auto filled = Process::start(
          {.Program = "/proc/self/exe", .Arguments = {"fill", (home.path() / "config/quillon").string()}}))
    (void)filled->wait(Context());
  std::vector<double> empty, full, emptyWork, fullWork;
  Steps steps;
  // The two take turns, so that a machine growing slower or faster affects both alike. Only the
  // last run prints what the program says after "ready".
  for (int64_t i = 0, runs = text::integer(what).value_or(9); i < runs; ++i) {
    empty.push_back(start("empty", false, steps, emptyWork));
    full.push_back(start("program", i == runs - 1, steps, fullWork));
    // A time of 0 means that no page came up; it would spoil the comparison and end up as a
    // divisor.
    if (empty.back() == 0 || full.back() == 0) return fmt::print("nothing to measure: no usable page\n"), 1;
  }
  // Once sorted, the first is the best and the one at half the size is the usual: of nine, the
  // fifth. Each list is sorted by itself, so the ratios compare best with best, not the two halves
  // of one run.
  for (auto* times : {&empty, &full, &emptyWork, &fullWork}) std::ranges::sort(*times);
  for (auto& [name, times] : steps) {
    std::ranges::sort(times);
    fmt::print("  {:>5.0f} ms at best, {:.0f} usually: {}\n", times[0], times[times.size() / 2], name);
  }
  const double least = empty[0], middle = empty[empty.size() / 2], ours = full[0], usual = full[full.size() / 2];
  fmt::print(
      "from start to a usable page, in ms: empty web view {:.0f} at best, {:.0f} usually; Quillon with 40,000 jobs "
      "{:.0f} and {:.0f}: {:.2f} and {:.2f} times\n",
      least, middle, ours, usual, ours / least, usual / middle);
  fmt::print("processor time for it, in ms: {:.0f} and {:.0f}: {:.2f} times\n", emptyWork[0], fullWork[0],
             fullWork[0] / emptyWork[0]);
}
