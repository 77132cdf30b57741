// What a document costs beside what the browser alone needs for it.
#include <benchmark/benchmark.h>

#include "base/short_run.h"
#include "base/text.h"
#include "browser/launch.h"
#include "browser/test_browser.h"
#include "render/printer.h"
#include "render/test_resumes.h"

namespace quillon::render {
namespace {

using browser::Object;

struct World {
  browser::TestBrowser chromium;
};
// Built at the first call and kept until the program ends, so the benchmarks share one. Those that
// need a browser call this before they start or look for one; page and wordDocument run without
// it.
World& world() {
  static World world;
  return world;
}

void page(benchmark::State& state) {
  const auto resume = fullResume();
  for (auto _ : state) benchmark::DoNotOptimize(HTML(resume, {}));
}
BENCHMARK(page);

void wordDocument(benchmark::State& state) {
  const auto resume = fullResume();
  for (auto _ : state) benchmark::DoNotOptimize(DOCXWith(resume, {}));
}
BENCHMARK(wordDocument);

// One document is printed before the loop, so that work done just for the first stays out of the
// figure. HTML runs in each pass and counts here, while browserAloneWarm renders the page once in
// advance.
void pdfWithAWarmBrowser(benchmark::State& state) {
  world();
  const auto renderer = *Renderer::New(Context());
  (void)renderer->PDF(Context(), *HTML(fullResume(), {}), Letter);
  for (auto _ : state) {
    const auto pdf = renderer->PDF(Context(), *HTML(fullResume(), {}), Letter);
    if (!pdf) state.SkipWithError(pdf.error().text().c_str());
  }
}
BENCHMARK(pdfWithAWarmBrowser)->Unit(benchmark::kMillisecond)->UseRealTime();

// The same page in a tab that stays open: nothing but the browser's own printing.
void browserAloneWarm(benchmark::State& state) {
  world();
  const Context context;
  const auto browser = *browser::Launch(context, browser::Setup({.Headless = true}));
  const auto tab = *browser->NewTab(context);
  const auto& session = tab.Session();
  (void)session.Send(context, "Page.setDocumentContent", Object("frameId", tab.ID(), "html", *HTML(fullResume(), {})));
  for (auto _ : state) {
    const auto pdf =
        session.Send(context, "Page.printToPDF",
                     Object("printBackground", true, "preferCSSPageSize", true, "generateTaggedPDF", true));
    if (!pdf) state.SkipWithError(pdf.error().text().c_str());
  }
}
BENCHMARK(browserAloneWarm)->Unit(benchmark::kMillisecond)->UseRealTime();

void pdfWithAColdBrowser(benchmark::State& state) {
  world();
  for (auto _ : state) {
    const auto renderer = *Renderer::New(Context());
    const auto pdf = renderer->PDF(Context(), *HTML(fullResume(), {}), Letter);
    if (!pdf) state.SkipWithError(pdf.error().text().c_str());
    // Closing isn't part of the figure. It is done explicitly here because the renderer's
    // destructor runs at the end of the pass, when the clock is on again.
    state.PauseTiming();
    renderer->Close();
    state.ResumeTiming();
  }
}
BENCHMARK(pdfWithAColdBrowser)->Unit(benchmark::kMillisecond)->UseRealTime()->Iterations(shortened(10, 1));

// The browser's own command for the same page.
void browserAloneCold(benchmark::State& state) {
  world();
  const auto folder = *files::TemporaryFolder::create();
  (void)files::writeAtomic(folder.path() / "a.html", *HTML(fullResume(), {}));
  const std::string profile = (folder.path() / "profile").string();
  for (auto _ : state) {
    const auto done =
        run(Context(), {.Program = browser::Find(),
                        .Arguments = {"--headless=new", "--no-pdf-header-footer", "--user-data-dir=" + profile,
                                      "--print-to-pdf=" + (folder.path() / "a.pdf").string(),
                                      "file://" + (folder.path() / "a.html").string()}});
    if (!done || done->Status != 0) state.SkipWithError("it didn't print");
    // The next pass must find no profile, or it would start from what this one left behind.
    // Removing it isn't timed.
    state.PauseTiming();
    (void)files::removeAll(profile);
    state.ResumeTiming();
  }
}
BENCHMARK(browserAloneCold)->Unit(benchmark::kMillisecond)->UseRealTime()->Iterations(shortened(10, 1));

// Megabytes of one process, rounded down, or 0 if its file can't be read, as when it has just
// ended. Pss divides a shared page among the processes that map it, so a sum over several
// processes doesn't count it several times. A line "Pss: 51200 kB" gives 50. The newline in the
// search keeps SwapPss from matching.
size_t resident(const files::fs::path& process) {
  const auto text = files::read(process / "smaps_rollup");
  if (!text) return 0;
  const auto line = text::cut(*text, "\nPss:").after;
  return size_t(text::integer(text::fields(line).front()).value_or(0)) / 1024;
}
// Adds up one process group. Callers pass the browser's process id, which fits as long as that
// process leads its group. Names in /proc that aren't numbers are passed over, and getpgid gives
// -1 for a process that has ended.
size_t browserMemory(pid_t group) {
  size_t sum = 0;
  for (const auto& entry : files::fs::directory_iterator("/proc"))
    if (const auto id = text::integer(entry.path().filename().string()); id && ::getpgid(pid_t(*id)) == group)
      sum += resident(entry.path());
  return sum;
}

void memoryAfterAHundredDocuments(benchmark::State& state) {
  world();
  const auto renderer = *Renderer::New(Context());
  const std::string html = *HTML(fullResume(), {});
  for (auto _ : state) {
    // Five documents come first, so that the "Before" figures are those of a browser already in
    // use and the start doesn't look like growth.
    for (int i = 0; i < 5; ++i) (void)renderer->PDF(Context(), html, Letter);
    const size_t own = resident("/proc/self"), browser = browserMemory(renderer->ProcessID());
    for (int i = 0; i < shortened(100, 3); ++i) (void)renderer->PDF(Context(), html, Letter);
    state.counters["ownMBBefore"] = double(own);
    state.counters["ownMB"] = double(resident("/proc/self"));
    state.counters["browserMBBefore"] = double(browser);
    state.counters["browserMB"] = double(browserMemory(renderer->ProcessID()));
  }
}
BENCHMARK(memoryAfterAHundredDocuments)->Unit(benchmark::kMillisecond)->UseRealTime()->Iterations(1);

// The figure is for a thousand calls in a row, so 50 ms means 50 µs a call. A failed call yields
// -1, which equals no i and thus counts as a wrong answer.
void thousandPageFunctions(benchmark::State& state) {
  world();
  const Context context;
  const auto browser = *browser::Launch(context, browser::Setup({.Headless = true}));
  const auto tab = *browser->NewTab(context);
  for (auto _ : state)
    for (int i = 0; i < 1000; ++i)
      if (tab.Call<int>(context, "x => x", i).value_or(-1) != i) state.SkipWithError("wrong answer");
}
BENCHMARK(thousandPageFunctions)->Unit(benchmark::kMillisecond)->UseRealTime();

}  // namespace
}  // namespace quillon::render
