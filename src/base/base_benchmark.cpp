// Reading a large board's listing into records.
#include <benchmark/benchmark.h>

#include "base/json.h"
#include "base/text.h"

namespace quillon {
namespace {

// Holds just part of what a posting in the feed has: data_compliance, internal_job_id and metadata
// have no field here, so reading also means getting past them.
struct Posting {
  int64_t Id = 0;
  std::string Title, Url, Content, Updated;
  struct Place {
    std::string Name;
    static void fields(auto& self, auto&& field) { field("name", self.Name); }
  } Location;
  std::vector<Place> Departments;
  static void fields(auto& self, auto&& field) {
    field("id", self.Id);
    field("title", self.Title);
    field("absolute_url", self.Url);
    field("updated_at", self.Updated);
    field("location", self.Location);
    field("departments", self.Departments);
    field("content", self.Content);
  }
};
struct Listing {
  std::vector<Posting> Jobs;
  static void fields(auto& self, auto&& field) { field("jobs", self.Jobs); }
};

std::string feed() {  // 9 MB, some 1,500 postings with descriptions as markup
  std::string paragraph =
      "&lt;p&gt;We build tools that people like to use, and we look after each other. You will own features end to "
      "end, from the first sketch to the pager.&lt;/p&gt;";
  // The doubled backslashes leave JSON escapes in the text for the reader to undo. The length
  // picks which: at size 0 the remainder is 0, so the first paragraph ends in the escaped br.
  std::string content;
  while (content.size() < 5600) content += paragraph + (content.size() % 3 ? "\\n" : "\\u003cbr\\u003e");
  std::string out = "{\"jobs\":[";
  // The size is checked before a posting is added, so the text ends a little above 9,000,000
  // bytes.
  for (int i = 0; out.size() < 9'000'000; ++i)
    out += fmt::format(
        R"({}{{"absolute_url":"https://job-boards.example.com/acme/jobs/{}","data_compliance":[{{"type":"gdpr","requires_consent":false}}],"internal_job_id":{},"location":{{"name":"São Paulo, Brazil"}},"metadata":null,"id":{},"updated_at":"2026-11-02T15:30:00-05:00","title":"Platform Engineer {}","content":"{}","departments":[{{"id":3,"name":"Platform","child_ids":[],"parent_id":null}}]}})",
        i ? "," : "", i, i, i, i, content);
  return out + "]}";
}

void readFeed(benchmark::State& state) {
  // Built before the loop, so only the reading is timed.
  const std::string text = feed();
  for (auto _ : state) {
    auto listing = json::read<Listing>(text);
    benchmark::DoNotOptimize(listing->Jobs.size());
  }
  state.SetBytesProcessed(int64_t(state.iterations()) * int64_t(text.size()));
}
BENCHMARK(readFeed)->Unit(benchmark::kMillisecond);

void writeFeed(benchmark::State& state) {
  const auto listing = *json::read<Listing>(feed());
  // Every round writes the same listing, so the last size holds for all. It isn't the feed's size,
  // because members without a field aren't written back.
  size_t size = 0;
  for (auto _ : state) benchmark::DoNotOptimize(size = json::write(listing).size());
  state.SetBytesProcessed(int64_t(state.iterations()) * int64_t(size));
}
BENCHMARK(writeFeed)->Unit(benchmark::kMillisecond);

void lowerText(benchmark::State& state) {
  // Nearly all ASCII, with one 'ã' in each posting's place name.
  const std::string text = feed();
  for (auto _ : state) benchmark::DoNotOptimize(text::lower(text).size());
  state.SetBytesProcessed(int64_t(state.iterations()) * int64_t(text.size()));
}
BENCHMARK(lowerText)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace quillon
