// Two programs with data folders of their own and one account. They are edited at random, cut off from the service,
// given late and lost answers, and killed. At the end both must have the same, and every edit must be there, unless it
// was taken back or the user answered for the other side.
//
//   QUILLON_EDITS=1000 QUILLON_SEED=7 test_app --gtest_filter='TwoComputers.*'    the long run
#include <fcntl.h>
#include <signal.h>
#include <unistd.h>

#include <fstream>
#include <iostream>
#include <random>

#include "app/test_app.h"
#include "base/process.h"
#include "base/text.h"
#include "store/profile_records.h"
#include "sync/snapshot.h"

namespace quillon::app {
namespace {

using standins::Reply;

// One of the programs, run by the test below: takes a method and its arguments from one line, answers in another.
TEST(TwoComputers, DISABLED_Program) {
  // Started only by Computer::Start, because a plain run of the tests skips names that begin with
  // DISABLED_.
  Preferences preferences{Preferences::DefaultPath()};
  TestWindow window;
  App program({.Preferences = preferences, .Crashes = nullptr, .Keychain = auth::NoKeychain()});
  program.Startup(window);
  // Descriptors 3 and 4 are the pipe ends that Start hands over. Standard output stays free for
  // what the test framework prints, which would otherwise mix with the answers.
  std::ifstream in("/proc/self/fd/3");
  std::ofstream out("/proc/self/fd/4");
  // The loop ends when Quit closes the other end of the pipe, and only then does the orderly
  // Shutdown run. A killed program never gets there.
  for (std::string line; std::getline(in, line);) {
    // The line "SaveProfile [{...}]" is cut at its blank into the method and a JSON array of its
    // arguments.
    const auto call = text::cut(line, " ");
    const auto answer = program.Methods().Find(call.before)->Call(call.after);
    // A plus marks a result and a minus an error. The flush matters: the test waits for this
    // newline before it sends anything else, so a buffered answer would leave both sides waiting.
    out << (answer ? "+" + *answer : "-" + answer.error().text()) << std::endl;
  }
  program.Shutdown();
}

// A computer is a temporary home folder, a program that runs in it, and a local server, road_,
// through which that program reaches the service. The test speaks to the program through two pipes
// and spoils its traffic in answer(). The folder outlives a kill, so Start can run again on
// whatever the dead program left there.
class Computer {
 public:
  Computer(standins::Service& service, std::mt19937& random, std::string name) : service_(service), random_(random) {
    const std::string address = fmt::format("http://localhost:{}", road_->port());
    EXPECT_TRUE(files::makeFolders(data()));
    // The stored sign-in names the service's own address. It is replaced by that of road_, or the
    // program would go around the losses and delays.
    EXPECT_TRUE(files::writeAtomic(data() / "session.json",
                                   text::replaceAll(service.StoredSignIn(name), service.ProgramAddress(), address)));
    const std::string home = folder_.path().string();
    // Requests to other hosts are sent to a proxy at port 1 of this machine, while no_proxy lets
    // local ones go directly.
    environment_ = {{"HOME", home},
                    {"XDG_CONFIG_HOME", home + "/config"},
                    {"XDG_CACHE_HOME", home + "/cache"},
                    {"XDG_DATA_HOME", home},
                    {"QUILLON_API_URL", address},
                    {"https_proxy", "http://127.0.0.1:1"},
                    {"http_proxy", "http://127.0.0.1:1"},
                    {"no_proxy", "127.0.0.1,localhost"}};
  }
  files::fs::path data() const { return folder_.path() / "config/quillon"; }

  void Start() {
    int to[2], from[2];
    // Each call gives 0 or -1, so the sum is 0 only when both succeeded. Without O_CLOEXEC the
    // other computer's program could inherit these ends, and closing ours in Quit would no longer
    // end the input.
    ASSERT_EQ(::pipe2(to, O_CLOEXEC) + ::pipe2(from, O_CLOEXEC), 0);
    Descriptor in(to[0]), out(from[1]);
    to_ = Descriptor(to[1]);
    // The new pipe also drops an answer that a killed program left unread, so the next line read
    // belongs to the new one.
    from_ = Descriptor(from[0]);
    // The test runs its own executable again, with a filter that picks only the program above.
    auto process = Process::start(
        {.Program = "/proc/self/exe",
         .Arguments = {"--gtest_also_run_disabled_tests", "--gtest_filter=TwoComputers.DISABLED_Program"},
         .Environment = environment_,
         .Descriptors = {{3, in.get()}, {4, out.get()}}});
    ASSERT_TRUE(process);
    process_.emplace(std::move(*process));
    // If this copy stayed open, writing to a dead program would fill the pipe instead of failing.
    in.close();
    out.close();  // or nobody would notice its end
    // The program answers only after its Startup, so this waits until it is ready. It also
    // replaces the page with what survived a kill.
    Read();
  }
  void Kill() { process_.reset(); }
  // Closing the input ends the program's loop and lets it shut down. It gets 60 seconds for that.
  void Quit() {
    to_.close();
    EXPECT_TRUE(process_->wait(Context().withTimeout(60s)));
  }

  // Nothing when the program was killed meanwhile, at a moment of chance.
  std::optional<Result<json::Value>> Call(std::string_view method, const std::string& arguments, bool kill = false) {
    const std::string line = fmt::format("{} [{}]\n", method, arguments);
    // A pipe may take only part of a long line, so the rest is sent in further rounds.
    for (size_t sent = 0; sent < line.size();) {
      const ssize_t count = ::write(to_.get(), line.data() + sent, line.size() - sent);
      if (count <= 0) return std::nullopt;
      sent += size_t(count);
    }
    // The pause is 0 to 11999 microseconds. The program may die before, during or after the
    // change, and since the answer isn't read, the caller must count the edit as unsure.
    if (kill) {
      ::usleep(random_() % 12000);
      Kill();
      return std::nullopt;
    }
    while (!text::contains(rest_, "\n")) {
      char buffer[1 << 16];
      const ssize_t count = ::read(from_.get(), buffer, sizeof buffer);
      // Nobody asked for a kill here, so an end of the output is a failure of the test.
      if (count <= 0) {
        ADD_FAILURE() << "the program ended during " << method;
        return std::nullopt;
      }
      rest_.append(buffer, size_t(count));
    }
    const std::string answer = rest_.substr(0, rest_.find('\n'));
    // The newline goes too: for "+{}" four characters are removed.
    rest_.erase(0, answer.size() + 1);
    // Callers tell three cases apart: nothing when the call was cut off, an error when the program
    // refused, and a value.
    if (answer.starts_with('-')) return Result<json::Value>(fail("{}", answer.substr(1)));
    return json::read<json::Value>(answer.substr(1));
  }
  // What the page does when it is told of news.
  void Read() {
    if (const auto state = Call("GetState", ""); state && *state) Show(**state);
  }
  void Show(const json::Value& state) {
    // A profile that can't be read becomes an empty one.
    page = json::read<profile::Profile>(json::write(state["profile"])).value_or(profile::Profile());
  }

  profile::Profile page;  // as the page has it; another computer's news may not have come there yet
  // Atomic, because the test sets them while the server may be answering a request.
  std::atomic<bool> offline = false, steady = false;

 private:
  // Being offline comes before steady. Only requests for the profile meet with chance; all others
  // pass unchanged while the computer is online.
  Reply answer(const standins::Request& request) {
    if (offline) return {.Drop = true};
    if (steady || request.Path != "/v1/profile") return service_.Answer(request);
    // The lock covers only the draw, not the call to the service. The numbers come from chances_
    // and not random_, so that the number of requests doesn't shift the choice of edits.
    const int chance = [&] {
      std::lock_guard lock(mutex_);
      return int(chances_() % 100);
    }();
    // Below 15 the service never sees the request: 0 to 9 drop it and 10 to 14 answer that it is
    // busy.
    if (chance < 10) return {.Drop = true};
    if (chance < 15) return Reply::json(R"({"error":"busy"})", 503);
    Reply reply = service_.Answer(request);
    if (chance < 25) return {.Drop = true};  // it arrived, and nobody hears of it
    // 25 to 39 delay the answer by 125 to 195 milliseconds; from 40 on it goes out at once.
    if (chance < 40) reply.Delay = std::chrono::milliseconds(chance * 5);
    return reply;
  }

  standins::Service& service_;
  std::mt19937& random_;
  std::mutex mutex_;
  // Seeded from random_, which therefore has to be declared before it.
  std::mt19937 chances_{random_()};
  files::TemporaryFolder folder_ = *files::TemporaryFolder::create();
  std::unique_ptr<standins::Server> road_ =
      *standins::Server::start({}, [this](const standins::Request& request) { return answer(request); });
  std::map<std::string, std::optional<std::string>> environment_;
  Descriptor to_, from_;
  std::string rest_;
  // Declared last and so destroyed first, while the server and the folder still exist.
  std::optional<Process> process_;
};

TEST(TwoComputers, LoseNoEdit) {
  ::signal(SIGPIPE, SIG_IGN);
  const auto number = [](const char* name, int64_t otherwise) {
    const char* given = std::getenv(name);
    return given ? text::integer(given).value_or(otherwise) : otherwise;
  };
  const int64_t edits = number("QUILLON_EDITS", 60), seed = number("QUILLON_SEED", 1);
  // A seed repeats the draws, but not the moments at which kills and requests meet, so two runs
  // may still differ.
  std::mt19937 random{unsigned(seed)};
  const auto chance = [&](unsigned percent) { return random() % 100 < percent; };
  const auto service = *standins::Service::Start({});
  // Built in place, since the server of each keeps a pointer to its computer.
  Computer computers[] = {{*service, random, "desk"}, {*service, random, "laptop"}};
  for (Computer& computer : computers) computer.Start();

  // What must be there, what must not, and what may be: an edit that was cut off has happened or not.
  std::set<std::string> skills, stories, gone, unsure;
  std::map<std::string, std::string> storyIDs;
  std::map<std::string, std::set<std::string>> values;  // of a field: the last one of each computer
  // Holds confirmed values only: index 0 is the desk and 1 the laptop. Values whose saving was cut
  // off or refused go into the sets above.
  std::map<std::string, std::array<std::string, 2>> last;
  int killed = 0, asked = 0, merged = 0;

  // Does what a user would after a sync. An open conflict is left alone half the time, but is
  // always answered once the computer is steady. Whichever side is chosen, skills and stories must
  // still be there at the end.
  const auto settle = [&](Computer& computer, const json::Value& result) {
    const std::string_view outcome = result["outcome"].string();
    merged += outcome == "merged";
    // Killed while it renewed its sign-in: the user has to sign in again.
    if (outcome == "unavailable")
      (void)computer.Call("SignInWithPassword",
                          fmt::format(R"("{}","{}")", standins::Service::Email, standins::Service::Password));
    // After these outcomes the page may be behind the stored profile, and the next save would
    // start from old data.
    if (outcome == "conflict" || outcome == "restored" || outcome == "merged") computer.Read();
    if (result["status"]["conflict"].isNull() || !(computer.steady || chance(50))) return;
    ++asked;
    (void)computer.Call("ResolveProfileConflict", chance(50) ? "\"local\"" : "\"server\"");
    computer.Read();
  };

  for (int64_t edit = 0; edit < edits; ++edit) {
    const size_t who = random() % 2;
    Computer& computer = computers[who];
    const bool kill = chance(4);
    // The edit's number makes each name unique, as in "desk12", so it can be followed through both
    // computers.
    const std::string name = fmt::format("{}{}", who ? "laptop" : "desk", edit);
    bool done = false;
    // Sends the whole page with one change, even if news of the other computer hasn't reached it.
    // The page takes over the answer only on success.
    const auto save = [&](const std::function<void(profile::Profile&)>& change) {
      profile::Profile edited = computer.page;
      change(edited);
      const auto saved = computer.Call("SaveProfile", json::write(edited), kill);
      done = saved && *saved;
      if (done) computer.Show(**saved);
    };
    const auto place = [&](std::set<std::string>& known) { (done ? known : unsure).insert(name); };
    switch (random() % 6) {
      case 0:
        save([&](profile::Profile& profile) { profile.Skills.push_back(name); });
        place(skills);
        break;
      case 1: {
        if (computer.page.Skills.empty()) continue;
        // A copy, because save replaces the page and the name is still needed afterwards.
        const std::string skill = computer.page.Skills[random() % computer.page.Skills.size()];
        save([&](profile::Profile& profile) { std::erase(profile.Skills, skill); });
        // Even an unconfirmed removal ends the claim that the skill must be there.
        skills.erase(skill);
        (done ? gone : unsure).insert(skill);
        break;
      }
      case 2: {
        const std::string field = chance(50) ? "headline" : "phone";
        save([&](profile::Profile& profile) {
          (field == "phone" ? profile.Basics.Phone : profile.Basics.Headline) = name;
        });
        if (done)
          last[field][who] = name;
        else
          values[field].insert(name);
        break;
      }
      case 3: {
        const auto saved = computer.Call("SaveAchievement", json::write(profile::Achievement{.Title = name}), kill);
        done = saved && *saved;
        // Only confirmed stories get an ID here, so only those can be deleted later, by either
        // computer.
        if (done) storyIDs[name] = (**saved)["id"].string();
        place(stories);
        break;
      }
      case 4: {
        if (storyIDs.empty()) continue;
        const auto story = std::next(storyIDs.begin(), long(random() % storyIDs.size()));
        const auto deleted = computer.Call("DeleteAchievement", json::quoted(story->second), kill);
        // Skipping the restart below is harmless: a call with a kill returns nothing and never
        // gets here.
        if (deleted && !*deleted) continue;  // it hasn't come here yet
        stories.erase(story->first);
        (deleted ? gone : unsure).insert(story->first);
        storyIDs.erase(story);
        break;
      }
      default:
        save([&](profile::Profile& profile) {
          // Both computers may add this same job independently. The end allows only one, so the
          // two have to become one in the merge.
          if (profile.Experience.empty())
            profile.Experience.push_back({.Company = "Acme", .Title = "Engineer", .Start = "2020"});
          profile.Experience[0].Highlights.push_back(name);
        });
        // Highlights share the set of the skills, since both are gathered into one set for the
        // final check.
        place(skills);
    }
    if (kill) {
      ++killed;
      computer.Start();
    }
    if (chance(5)) computer.offline = !computer.offline;
    if (chance(40))
      if (const auto result = computer.Call(chance(70) ? "SyncProfileNow" : "ReconcileProfile", ""); result && *result)
        settle(computer, **result);
  }

  for (Computer& computer : computers) {
    computer.offline = false;
    computer.steady = true;
  }
  std::string outcomes;
  // The computers take turns, so four quiet rounds in a row mean that each was in sync twice. Any
  // other outcome starts the count again.
  for (int round = 0, quiet = 0; quiet < 4; ++round) {
    ASSERT_LT(round, 40) << "they never agree: " << outcomes;
    const auto result = computers[round % 2].Call("ReconcileProfile", "");
    ASSERT_TRUE(result);
    outcomes += fmt::format("{} ", *result ? (**result)["outcome"].string() : (*result).error().text());
    quiet = outcomes.ends_with("in_sync ") ? quiet + 1 : 0;
    if (*result) settle(computers[round % 2], **result);
  }

  const auto inside = [](const json::Value& list, std::string_view key) {
    std::set<std::string> texts;
    for (const json::Value& entry : list.items()) texts.emplace(key.empty() ? entry.string() : entry[key].string());
    return texts;
  };
  const auto bank = inside(**computers[0].Call("ListAchievements", ""), "title");
  std::set<std::string> found(computers[0].page.Skills.begin(), computers[0].page.Skills.end());
  for (const auto& role : computers[0].page.Experience) found.insert(role.Highlights.begin(), role.Highlights.end());
  EXPECT_LE(computers[0].page.Experience.size(), 1u);
  for (const std::string& name : skills) EXPECT_TRUE(found.contains(name)) << name << " is lost";
  for (const std::string& name : stories) EXPECT_TRUE(bank.contains(name)) << name << " is lost";
  for (const std::string& name : gone)
    EXPECT_FALSE(found.contains(name) || bank.contains(name)) << name << " came back";
  // An older confirmed value must not return. If the desk last saved "desk8" and the laptop
  // "laptop5", the field may hold one of these or an unconfirmed value, but not "desk3".
  for (const auto& [field, lastOfEach] : last) {
    const std::string& now = field == "phone" ? computers[0].page.Basics.Phone : computers[0].page.Basics.Headline;
    EXPECT_TRUE(now == lastOfEach[0] || now == lastOfEach[1] || values[field].contains(now)) << field << " is " << now;
  }
  std::string hashes[2];
  for (size_t i = 0; i < 2; ++i) {
    // The program has to end first, so that it no longer writes to the store that is opened here.
    computers[i].Quit();
    const auto store = *store::Store::Open(computers[i].data());
    hashes[i] = sync::Snapshot::Of(*store->SyncData(sync::SyncedKeys())).Hash();
  }
  EXPECT_EQ(hashes[0], hashes[1]);
  fmt::print("{} edits, seed {}: killed {} times, asked {} times, {} silent merges\n", edits, seed, killed, asked,
             merged);
}

}  // namespace
}  // namespace quillon::app
