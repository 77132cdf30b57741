#pragma once
// What the LinkedIn features need of the rest of the program.
#include <atomic>
#include <functional>
#include <memory>

#include "base/json.h"
#include "base/task.h"
#include "linkedin/assistant.h"
#include "profile/seen.h"
#include "store/store.h"
#include "tasks/linkedin.h"

namespace quillon::pipeline {
class Service;
}

namespace quillon::assist {

struct Outside {
  store::Store& Store;
  Context Run;  // ends with the program
  // Held by the long browser and import tasks, one at a time. Only ever tried.
  Turn& Busy;
  const quillon::Clock* Clock = &quillon::Clock::system();

  // Runs work that nobody waits for but the program's end. False when that has begun.
  std::function<bool(std::string name, std::function<void(const Context&)>)> Background;
  std::function<void(std::string event, std::string payload)> Emit;  // to the page; the payload is JSON
  std::function<Result<void>(std::string text)> Copy;                // to the clipboard

  struct Candidate {
    profile::Layers Layers;
    profile::Profile Profile;  // merged
  };
  std::function<Result<Candidate>()> Profile;
  std::function<Result<profile::Seen>()> Seen;

  // The Quillon service, for a signed-in user.
  std::function<Result<profile::Profile>(const Context&, std::string_view text)> ReadProfileText;
  std::function<Result<tasks::OptimizeLinkedInResponse>(const Context&, tasks::OptimizeLinkedInRequest)> Optimize;
  std::function<Result<tasks::DraftOutreachResponse>(const Context&, tasks::DraftOutreachRequest)> Draft;

  std::function<Result<pipeline::Service*>()> Pipeline;  // or why there is none

  // Where the browser in which he signs in keeps what it knows.
  std::filesystem::path Browser() const { return Store.Dir() / "browser-profile"; }
  // Null: the real browser, with this folder.
  std::function<std::unique_ptr<linkedin::Assistant>(std::function<void(const linkedin::Diagnostic&)> diagnose)>
      NewAssistant = {};

  // Whose profile this is: raised when another person's takes its place. What was begun for the one before isn't kept.
  std::shared_ptr<std::atomic<int64_t>> Person = std::make_shared<std::atomic<int64_t>>(0);
  Result<void> CheckPerson(int64_t before) const;

  Time now() const { return Clock->now(); }
  template <class T>
  void emit(std::string event, const T& payload) const {
    Emit(std::move(event), json::writeForPage(payload));
  }
  // Answers the merged profile; an error while the candidate has none.
  Result<Candidate> candidate() const;
  void recordUsage(std::string_view task) const;  // of the service
};

}  // namespace quillon::assist
