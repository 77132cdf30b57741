#include "world.h"

#include "base/text.h"
#include "profile/profile.h"
#include "store/store.h"

namespace quillon::road {
namespace {

using standins::Reply;
using standins::Request;

profile::Profile candidate() {
  profile::Profile profile = profile::New();
  profile.Basics = {
      .Name = "Nora Vale", .Email = "nora@example.com", .Location = "Lisbon, Portugal", .Headline = "Backend Engineer"};
  profile.Preferences.TargetRoles = {"Backend Engineer"};
  profile.Preferences.Locations = {"Remote"};
  profile.Skills = {"C++", "SQL", "Kubernetes"};
  profile.Languages = {{.Name = "English", .Level = "Fluent"}, {.Name = "Portuguese", .Level = "Native"}};
  profile.Experience = {{.Company = "Initech", .Title = "Backend Engineer", .Start = "2018-01", .Current = true}};
  return profile;
}

// Of the requests for one job and for many.
struct Asked {
  struct Posting {
    std::string ID;
    static void fields(auto& self, auto&& field) { field("id", self.ID); }
  };
  Posting Job;
  std::vector<Posting> Jobs;
  bool SkipReasons = false;
  static void fields(auto& self, auto&& field) {
    field("job", self.Job);
    field("jobs", self.Jobs);
    field("skipReasons", self.SkipReasons);
  }
};

// A body that can't be read gives an empty Asked. A held request of that kind therefore still
// counts as having come, with "" as its job.
Asked askedIn(const Request& request) { return json::read<Asked>(request.Body).value_or(Asked()); }

// Host and path are joined as they are, so "quillon.test/v1/tasks/score_job" fits host
// "quillon.test" with path "/v1/tasks/score_job". Any part of that text fits as well, and an empty
// one fits every request.
bool matches(std::string_view where, const Request& request) {
  return text::contains(request.Host + request.Path, where);
}

}  // namespace

World::World() {
  for (const auto& [name, folder] :
       {std::pair{"HOME", ""}, {"XDG_CONFIG_HOME", "config"}, {"XDG_CACHE_HOME", "cache"}, {"XDG_DATA_HOME", "data"}})
    environment_.set(name, (home_.path() / folder).string());
  // What a killed program leaves in the system's folder goes with this home.
  (void)files::makeFolders(home_.path() / "tmp");
  environment_.set("TMPDIR", (home_.path() / "tmp").string());
  for (const char* name : {"QUILLON_API_TOKEN", "QUILLON_DEV_TOKEN"}) environment_.set(name, std::nullopt);

  // The order matters from here: the proxy takes the authority's certificates and may call
  // answer(), which uses service_, and the browser's switches are made from the running proxy.
  service_ = *standins::Service::Start({.Recipes = QUILLON_RECIPES});
  authority_ = *standins::Authority::open(home_.path() / "authority");
  proxy_ = *standins::Server::start({.Certificates = authority_},
                                    [this](const Request& request) { return answer(request); });
  environment_.leadTo(*proxy_, *authority_);
  chromium_ = std::make_unique<browser::TestBrowser>(standins::BrowserSwitches(*proxy_, *authority_));
  const std::string address = fmt::format("https://{}", ServiceHost);
  environment_.set("QUILLON_API_URL", address);

  (void)files::makeFolders(Data());
  const std::string local = fmt::format("http://localhost:{}", service_->HTTP().port());
  (void)files::writeAtomic(Data() / "session.json",
                           text::replaceAll(service_->StoredSignIn("this computer"), local, address));
  const auto store = *store::Store::Open(Data());
  (void)store->SaveSource(profile::SourceUser, candidate());
  (void)store->SaveSettings(Settings());
}

// Enables one board for each company of the made-up market, so the boards follow the market's
// size. The limits keep a run short: at most 4 scores and 2 tailored résumés.
store::Settings World::Settings() const {
  store::Settings settings{.BoardsVersion = 1,
                           .RunEveryHours = 6,
                           .MaxScorePerRun = 4,
                           .ScoreBudgetMode = "manual",
                           .MaxTailorPerRun = 2,
                           .MinScoreToTailor = 1,
                           .AITriage = true};
  for (const standins::Company& company : boards_.TheMarket().companies())
    settings.Boards.push_back(
        {.Source = company.Source, .Slug = company.Slug, .Company = company.Name, .Enabled = true});
  return settings;
}

// ---- requests -----------------------------------------------------------------------------------------------------

struct World::Halt::State {
  // Guards both optionals below. The handle, the waiting list and the blocked request share this
  // state, so it outlives whichever of them goes first. One signal serves both directions, hence
  // each waiter checks its own optional.
  std::mutex mutex;
  Signal changed;
  std::optional<std::string> job;  // once the request has come
  std::optional<bool> answer;      // once the test has decided
  // Takes the mutex itself, so it must not be called with it held. answer() calls it under mutex_,
  // which fixes the order: mutex_ first, then this one, never the reverse.
  bool decided() {
    std::lock_guard lock(mutex);
    return answer.has_value();
  }
};

// Halts are kept in the order they were made, and a request takes the first that fits. Two equal
// halts thus catch two requests, one each.
World::Halt World::Hold(std::string where, std::string text) {
  const auto state = std::make_shared<Halt::State>();
  std::lock_guard lock(mutex_);
  halts_.push_back({std::move(where), std::move(text), state});
  return Halt(state);
}

void World::Halt::decide(bool answer) {
  // A halt that was moved from has no state, and its destructor still comes here.
  if (!state_) return;
  std::lock_guard lock(state_->mutex);
  // The first decision stays. After GoOn() the destructor's decide(false) changes nothing; without
  // GoOn() it is what ends the wait.
  if (!state_->answer) state_->answer = answer;
  state_->changed.notify();
}

bool World::Halt::Reached(Duration limit) const {
  std::unique_lock lock(state_->mutex);
  // The job is checked, not the signal, so a request that came before this call counts too. An
  // empty job ID is still a value.
  return bool(Context().withTimeout(limit).wait(lock, state_->changed, [&] { return state_->job.has_value(); }));
}

// Gives "" until the request has come, so wait for Reached() first.
std::string World::Halt::Job() const {
  std::lock_guard lock(state_->mutex);
  return state_->job.value_or("");
}

Reply World::answer(const Request& request) {
  std::shared_ptr<Halt::State> halt;
  {
    std::lock_guard lock(mutex_);
    // A halt whose handle is gone before its request came is already decided. Left in the list, it
    // would catch a later request and drop it.
    std::erase_if(halts_, [](const Waiting& waiting) { return waiting.halt->decided(); });
    const auto found = std::ranges::find_if(halts_, [&](const Waiting& waiting) {
      return matches(waiting.where, request) && text::contains(request.Body, waiting.text);
    });
    if (found != halts_.end()) {
      halt = found->halt;
      // Taken out at once, so that one halt holds one request. The block ends here to release
      // mutex_ before the wait; otherwise every other request, and Hold() itself, would be stuck
      // until the test decides.
      halts_.erase(found);
    }
  }
  if (halt) {
    const Asked asked = askedIn(request);
    std::unique_lock lock(halt->mutex);
    // A request about many jobs is known by its first one.
    halt->job = asked.Jobs.empty() ? asked.Job.ID : asked.Jobs[0].ID;
    halt->changed.notify();
    (void)Context().wait(lock, halt->changed, [&] { return halt->answer.has_value(); });
    // The wait above has no time limit: it ends by GoOn() or by the end of the handle. In the
    // second case the request gets no reply and is not noted.
    if (!*halt->answer) return {.Drop = true};
  }

  if (request.Host == PageHost) {
    note(request);
    return {.Status = 204};
  }
  const Reply reply = request.Host == ServiceHost ? service_->Answer(request) : employers_.Answer(request);
  // Noted after the reply is made and only if it succeeded, so a held request appears in Told()
  // after its release, behind those that overtook it.
  if (reply.Status == 200) note(request);
  return reply;
}

// ---- what was said ------------------------------------------------------------------------------------------------

void World::note(const Request& request) {
  // Collected without the lock, then appended in one go, so the lines of one triage request stay
  // together.
  std::vector<std::string> told;
  if (request.Host == ServiceHost) {
    const Asked asked = askedIn(request);
    const std::string_view task = text::withoutPrefix(request.Path, "/v1/tasks/");
    if (task == "score_job") told.push_back((asked.SkipReasons ? "quick score " : "score ") + asked.Job.ID);
    if (task == "tailor_resume") told.push_back("tailor " + asked.Job.ID);
    if (task == "triage_jobs")
      for (const auto& job : asked.Jobs) told.push_back("triage " + job.ID);
  } else if (request.Host == PageHost) {
    // Other events sent to the page leave no trace. The lock in this block must end before the one
    // below, as the mutex can't be taken twice by one thread.
    if (const auto event = json::read<json::Value>(request.Body); event && request.Path == "/pipeline:progress") {
      std::lock_guard lock(mutex_);
      progress_.push_back(fmt::format("{}: {}", (*event)["stage"].string(), (*event)["message"].string()));
    }
  } else {
    told.push_back(fmt::format("read {}{} {}", request.Host, request.Target, request.Body));
  }
  std::lock_guard lock(mutex_);
  std::ranges::move(told, std::back_inserter(told_));
}

std::vector<std::string> World::Told() const {
  std::lock_guard lock(mutex_);
  return told_;
}

// Sorts a copy so that equal lines become neighbours, which gives alphabetical order instead of
// the order of events. Of three "score 7" the second is added and the third skipped, since it is
// already the last in the result. "quick score 7" and "score 7" are different lines.
std::vector<std::string> World::ToldTwice() const {
  std::vector<std::string> all = Told(), twice;
  std::erase_if(all, [](const std::string& told) { return told.starts_with("read "); });
  std::ranges::sort(all);
  for (size_t i = 1; i < all.size(); ++i)
    if (all[i] == all[i - 1] && (twice.empty() || twice.back() != all[i])) twice.push_back(all[i]);
  return twice;
}

std::vector<std::string> World::Progress() const {
  std::lock_guard lock(mutex_);
  return progress_;
}

}  // namespace quillon::road
