#pragma once
// Small pages in the real browser, for tests and measurements: a server for them, a candidate's service, and a clock.
#include <cstdlib>
#include <map>
#include <thread>

#include "base/text.h"
#include "browser/test_browser.h"
#include "forms/filler.h"
#include "guard/guard.h"
#include "server/server.h"

namespace quillon::forms {

// One form of one page: its fields, the required ones that are blank, and what stopped it.
inline Outcome FillForm(Run& run, FormSpec spec) {
  Filler filler(run, std::move(spec));
  Outcome outcome;
  if (auto filled = filler.FillStep(); !filled) outcome.Err = filled.error();
  outcome.Unfilled = filler.Unfilled();
  outcome.Fields = std::move(filler.Fields);
  return outcome;
}

struct PermitOffice {
  static Permit Issue(Permit::Contents contents) { return Permit(std::move(contents)); }
};

// Time that passes many times as fast for whoever waits, so that long limits end soon. A page keeps its own time, and
// gets less done on a busy machine: there it passes less fast. What such a machine adds to a wait doesn't count either.
class HastyClock final : public Clock {
 public:
  explicit HastyClock(int times = 12) : times_(times) {}
  Time now() const override { return Clock::now() + skipped_; }
  Result<void> sleep(const Context& context, Duration duration) const override {
    const Time then = now() + duration;
    auto slept = Clock::sleep(context, std::chrono::duration_cast<Duration>(duration * (busy() / times_)));
    if (slept) skipped_ += then - now();
    return slept;
  }

 private:
  // How many programs share a processor: in the last minute, or now. Where many tests begin at once, the last minute
  // was quiet.
  static double busy() {
    const std::string told = files::read("/proc/loadavg").value_or("");  // "0.52 0.48 0.41 3/812 4711"
    const auto parts = text::fields(told);
    if (parts.size() < 4) return 1;
    const double lately = text::number(parts[0]).value_or(0),
                 now = text::number(text::cut(parts[3], "/").before).value_or(0);
    return std::clamp(std::max(lately, now) / std::max(1u, std::thread::hardware_concurrency()), 1.0, 2.0);
  }

  const int times_;
  mutable Duration skipped_{};
};

// Answers by the question's label, and remembers what it was asked.
class TestAnswerer final : public Answerer {
 public:
  std::map<std::string, std::string> Answers;
  std::vector<Question> Asked;
  std::vector<size_t> Batched;       // sizes of the batches
  std::vector<Error> BatchFailures;  // of the next batches
  bool batches = false;

  Result<forms::Answer> Answer(const Context&, const Question& question) override {
    Asked.push_back(question);
    const auto found = Answers.find(question.Label);
    if (found == Answers.end()) return fail("no idea");
    return forms::Answer{.Text = found->second, .Answered = true};
  }
  bool Batches() const override { return batches; }
  Result<std::vector<forms::Answer>> AnswerAll(const Context&, const std::vector<Question>& questions) override {
    Batched.push_back(questions.size());
    if (!BatchFailures.empty()) {
      const Error error = BatchFailures.front();
      BatchFailures.erase(BatchFailures.begin());
      return fail(error);
    }
    std::vector<forms::Answer> answers;
    for (const Question& question : questions) {
      const auto found = Answers.find(question.Label);
      answers.push_back({.Text = found == Answers.end() ? "" : found->second, .Answered = found != Answers.end()});
    }
    return answers;
  }
};

struct World {
  // "/after/800" answers after so many milliseconds.
  std::unique_ptr<standins::Server> Server = *standins::Server::start({}, [](const standins::Request& request) {
    if (request.Path.starts_with("/after/"))
      return standins::Reply{.Body = "{}",
                             .Delay = std::chrono::milliseconds(text::integer(request.Path.substr(7)).value_or(0))};
    const auto file = files::fs::path(QUILLON_TEST_DATA) / request.Path.substr(1);
    auto text = files::read(file);
    if (!text) return standins::Reply{.Status = 404};
    const bool script = file.extension() == ".js";
    return standins::Reply{.Body = std::move(*text),
                           .Headers = {{"Content-Type", script ? "text/javascript" : "text/html; charset=utf-8"}}};
  });
  files::TemporaryFolder Home = *files::TemporaryFolder::create();
  standins::Environment Environment;
  browser::TestBrowser Chromium{"--host-resolver-rules='MAP *.test 127.0.0.1:" + std::to_string(Server->port()) + "'"};
  std::shared_ptr<browser::Browser> Browser;
  std::unique_ptr<guard::Watch> Watch;  // once there is one, it lasts as long as the browser
  World() {
    Environment.set("HOME", Home.path().string());
    auto started = browser::Launch(Context().withTimeout(60s), browser::Setup({.Headless = true}));
    if (started) Browser = *started;
  }
  // A file to attach. No browser sends one that was written anew since it was chosen.
  std::string File(const std::string& name) const {
    const auto path = Home.path() / name;
    if (!files::fs::exists(path)) (void)files::writeAtomic(path, "%PDF-1.7");
    return path.string();
  }
};

}  // namespace quillon::forms
