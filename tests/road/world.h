#pragma once
// Everything outside the program: the job boards, the employers' forms, the Quillon service, the installed browser, and
// the home of a user who is signed in and has a profile. The program reaches all of it through one proxy, where a test
// can hold any request:
//
//   World world;
//   Program program;
//   auto halt = world.Hold("quillon.test/v1/tasks/score_job");
//   std::jthread run([&] { program.Run(); });
//   ASSERT_TRUE(halt.Reached());              // a job is being scored …
//   program.Call("SkipJob", halt.Job(), "");  // … and the user skips it
//   halt.GoOn();
//
// Everything set here is found by programs of this process and of its children.
#include <map>
#include <memory>
#include <mutex>
#include <optional>
#include <string>
#include <vector>

#include "base/context.h"
#include "boards/boards.h"
#include "browser/test_browser.h"
#include "employers/employers.h"
#include "service/service.h"
#include "store/run_records.h"

namespace quillon::road {

// Where the service is, and where windows tell what the program sends to their page.
inline constexpr std::string_view ServiceHost = "quillon.test", PageHost = "page.test";

class World {
 public:
  World();
  World(const World&) = delete;
  World& operator=(const World&) = delete;

  // A request that waits until the test lets it go on. One that never may gets no answer.
  class Halt {
   public:
    Halt(Halt&&) = default;
    ~Halt() { decide(false); }
    bool Reached(Duration limit = 60s) const;  // waits for the request; false when none came
    std::string Job() const;                   // the first job that it is about
    void GoOn() { decide(true); }

   private:
    friend class World;
    struct State;
    explicit Halt(std::shared_ptr<State> state) : state_(std::move(state)) {}
    void decide(bool answer);
    std::shared_ptr<State> state_;
  };
  // Holds the next request, as long as the halt lives, with this in its "HOST/PATH" and the text in its body.
  [[nodiscard]] Halt Hold(std::string where, std::string text = "");

  // What the program was told, in order: "score JOB", "quick score JOB", "triage JOB", "tailor JOB" by the
  // service, "read ADDRESS" by a job board.
  std::vector<std::string> Told() const;
  std::vector<std::string> ToldTwice() const;  // by the service, each once
  // The stages that runs reported to the page, each as "STAGE: MESSAGE".
  std::vector<std::string> Progress() const;

  standins::Server& Proxy() { return *proxy_; }
  standins::Boards& Boards() { return boards_; }
  standins::Employers& Employers() { return employers_; }
  files::fs::path Data() const { return home_.path() / "config/quillon"; }
  // Settings that lead a run through all stages in a few seconds, over some twenty boards.
  store::Settings Settings() const;

 private:
  standins::Reply answer(const standins::Request& request);
  void note(const standins::Request& request);

  const files::TemporaryFolder home_ = *files::TemporaryFolder::create("quillon-road-");
  standins::Environment environment_;
  std::unique_ptr<browser::TestBrowser> chromium_;
  standins::Boards boards_{{.Market = {.Size = 0.06}}};
  standins::Employers employers_{boards_};
  std::unique_ptr<standins::Service> service_;
  std::shared_ptr<standins::Authority> authority_;
  mutable std::mutex mutex_;
  std::vector<std::string> told_, progress_;
  struct Waiting {
    std::string where, text;
    std::shared_ptr<Halt::State> halt;
  };
  std::vector<Waiting> halts_;
  std::unique_ptr<standins::Server> proxy_;  // last: it calls everything above
};

}  // namespace quillon::road
