// One person's three computers, edited at random: cut off, given lost answers, killed in the middle of a sync, with
// sync switched off and on, the account's copy deleted, and an older copy given back by the service. At the end all
// have the same; nothing that was typed is lost, unless it was typed over or the user answered for the other side; and
// nothing that was removed is back.
//
//   QUILLON_SEEDS=10000 test_sync --gtest_filter='ThreeComputers.*'                      the long run
//   QUILLON_SEEDS=1 QUILLON_SEED=4711 QUILLON_TALK=1 test_sync --gtest_filter=…          one seed, step by step
#include <iostream>
#include <random>
#include <set>

#include "base/text.h"
#include "store/run_records.h"
#include "sync/test_computer.h"

namespace quillon::sync {
namespace {

using standins::Reply;
using standins::Request;

// Falls back when the variable isn't set and also when it holds no number.
int64_t given(const char* name, int64_t otherwise) {
  const char* text = std::getenv(name);
  return text ? text::integer(text).value_or(otherwise) : otherwise;
}

// Summed over all seeds, to show at the end that each kind of trouble really occurred.
struct Counts {
  int edits = 0, questions = 0, merges = 0, kills = 0, lostAnswers = 0, deletions = 0, olderCopies = 0;
};

// One seed's story. Run mixes edits, cuts and syncs; agree then switches the trouble off, lets the
// computers sync in turn until nothing moves, and compares what is left with the notes taken while
// editing. Those notes are added_, removed_ and edited_ for entries, and over_ and in_ for values
// that replace each other.
class Trial {
 public:
  Trial(int64_t seed, Counts& counts) : random_(unsigned(seed)), counts_(counts) {
    for (const char* name : {"desk", "laptop", "studio"}) {
      computers_.push_back(std::make_unique<Computer>(service_, name));
      Computer& computer = *computers_.back();
      computer.Defaults = {{"pipeline.settings", json::write(store::Settings{.RunEveryHours = 6})}};
      // The defaults are read when the program starts, so they need this restart to count.
      computer.Restart();
      // A kill may also fall right after the sync has replaced the profile.
      computer.OnReplaced = [this] { perhapsDie(3); };
    }
    service_.Before([this](const Request& request) { return answer(request); });
  }

  void Run(int64_t edits) {
    for (int64_t i = 0; i < edits; ++i) {
      const size_t who = random_() % computers_.size();
      edit(who);
      ++counts_.edits;
      // Turns the state over, so the service stays out of reach for about 17 edits on average.
      if (chance(6)) offline_ = !offline_;
      if (chance(4)) olderCopy();
      // Less than half of the edits are followed by a sync, so changes pile up on several
      // computers and have to be combined.
      if (chance(45)) sync(who);
    }
    agree();
  }

 private:
  Computer& at(size_t who) { return *computers_[who]; }
  bool chance(unsigned percent) { return random_() % 100 < percent; }
  void tell(const std::string& text) {
    if (given("QUILLON_TALK", 0)) std::cout << text << std::endl;
  }

  // ---- what may happen to a request, and to the program meanwhile

  Reply answer(const Request& request) {
    // A killed program gets no more answers, even though its code is still running (see
    // perhapsDie).
    if (dead_ || offline_) return {.Drop = true};
    if (steady_) return service_->Answer(request);
    perhapsDie(3);  // before it arrives
    if (dead_ || chance(8)) return {.Drop = true};
    if (chance(4)) return Reply::json(R"({"error":"busy"})", 503);
    // From here on the service has acted on the request. If the reply is dropped below, the
    // account may have changed without the computer knowing.
    Reply reply = service_->Answer(request);
    remember();
    perhapsDie(3);  // before the answer is noted
    const bool lost = chance(12);
    counts_.lostAnswers += lost;
    return dead_ || lost ? Reply{.Drop = true} : reply;
  }
  void remember() {
    // Noted only when it differs from the last one, so that repeated reads don't fill the list
    // with the same copy.
    if (std::string copy = service_->ProfileCopy(); !copy.empty() && (copies_.empty() || copies_.back() != copy))
      copies_.push_back(std::move(copy));
  }
  // Killed: what the database holds now is what the next start finds.
  void perhapsDie(unsigned percent) {
    // Only a running sync can be killed, and just once. The chance is drawn last, when the other
    // conditions hold.
    if (!syncing_ || dead_ || steady_ || !chance(percent)) return;
    // The running call can't be stopped from in here. Instead the database is kept as it is now
    // and further requests are dropped; when the call has returned, sync() throws away what it
    // still wrote and starts from the kept files.
    dead_ = true;
    ++counts_.kills;
    syncing_->KeepDatabase();
    // The preference isn't in the database and has to be kept separately.
    preference_ = syncing_->preference;
  }
  void olderCopy() {
    // A deleted copy stays deleted, and with fewer than two copies there is no older one.
    if (copies_.size() < 2 || service_->ProfileCopy().empty()) return;
    tell("the service returns an older copy");
    ++counts_.olderCopies;
    service_->ReturnProfile(copies_[random_() % copies_.size()]);
  }

  // ---- the user

  // The next thing that he types where `before` stood.
  std::string type(const std::string& before, size_t who) {
    // Counter and computer make each value unique: the sixth one typed, on computer 2, is 62. It
    // has digits only, because it may also become the number of hours.
    const std::string now = fmt::format("{}", ++typed_ * 10 + int64_t(who));
    // Notes that the user himself replaced the old value, which leads() follows at the end.
    over_[before].insert(now);
    return now;
  }
  template <class List>
  auto& any(List& list) {
    // The list must not be empty, since the remainder of a division by 0 is undefined; the callers
    // check that first.
    return list[random_() % list.size()];
  }
  void edit(size_t who) {
    Computer& computer = at(who);
    const auto add = [&] {
      const std::string name = fmt::format("n{}", ++typed_ * 10 + int64_t(who));
      added_.insert(name);
      tell(fmt::format("{} adds {}", who, name));
      return name;
    };
    const auto remove = [&](const std::string& name) {
      removed_.insert(name);
      tell(fmt::format("{} removes {}", who, name));
    };
    const auto settings = [&](const std::function<void(store::Settings&)>& change) {
      // Begins with the 6 hours that the computers have as a default.
      store::Settings now{.RunEveryHours = 6};
      (void)computer.store->LoadSettings(now);
      change(now);
      ASSERT_TRUE(computer.store->SaveSettings(now));
    };
    const auto change = [&](std::string& value, std::string_view of) {
      // Has to come before the assignment below, as it files the new value under the old one.
      std::string now = type(value, who);
      tell(fmt::format("{} types {} over {} in {}", who, now, value, of));
      // The place matters when it is an achievement's title: if that achievement is removed, its
      // values may go with it.
      in_[now] = of;
      value = std::move(now);
    };
    auto bank = *computer.store->Achievements();
    switch (random_() % 12) {
      case 0: return computer.Edit([&](auto& profile) { profile.Skills.push_back(add()); });
      case 1:
        return computer.Edit([&](auto& profile) {
          // Leaves the lambda only; the profile is then saved unchanged.
          if (profile.Skills.empty()) return;
          // A copy and not a reference: erasing moves the strings of the list, and the name
          // compared with would change on the way.
          const std::string name = any(profile.Skills);
          remove(name);
          std::erase(profile.Skills, name);
        });
      case 2: return computer.Edit([&](auto& profile) { change(profile.Basics.Headline, "headline"); });
      case 3: return computer.Edit([&](auto& profile) { change(profile.Basics.Phone, "phone"); });
      case 4:
        return computer.Edit([&](auto& profile) {
          // Same company and title on each computer, so that roles made independently can be
          // recognised as one. The end expects no more than one.
          if (profile.Experience.empty()) profile.Experience.push_back({.Company = "Acme", .Title = "Engineer"});
          profile.Experience[0].Highlights.push_back(add());
        });
      case 5:
        return computer.Edit([&](auto& profile) {
          if (profile.Experience.empty() || profile.Experience[0].Highlights.empty()) return;
          const std::string name = any(profile.Experience[0].Highlights);
          remove(name);
          std::erase(profile.Experience[0].Highlights, name);
        });
      case 6: return computer.AddAchievement(add());
      case 7: {
        if (bank.empty()) return;
        const profile::Achievement& story = any(bank);
        remove(story.Title);
        ASSERT_TRUE(computer.store->DeleteAchievement(story.ID));
        return;
      }
      case 8: {
        if (bank.empty()) return;
        profile::Achievement& story = any(bank);
        // Where one computer edits and another removes, the edit may win, so this title is allowed
        // to remain.
        edited_.insert(story.Title);
        change(story.Action, story.Title);
        ASSERT_TRUE(computer.store->MergeAchievements({story}, Time::now()));
        return;
      }
      case 9: return settings([&](store::Settings& now) { now.Boards.push_back({.Source = "lever", .Slug = add()}); });
      case 10:
        return settings([&](store::Settings& now) {
          if (now.Boards.empty()) return;
          const std::string name = any(now.Boards).Slug;
          remove(name);
          std::erase_if(now.Boards, [&](const auto& board) { return board.Slug == name; });
        });
      default:
        return settings([&](store::Settings& now) {
          // The initial 6 was typed by nobody and is filed as an empty value, like an empty
          // headline or phone.
          std::string hours = now.RunEveryHours == 6 ? "" : fmt::format("{}", now.RunEveryHours);
          change(hours, "hours");
          now.RunEveryHours = *text::integer(hours);
        });
    }
  }

  void sync(size_t who) {
    Computer& computer = at(who);
    // From here until it is reset, a kill hits this computer.
    syncing_ = &computer;
    const std::string outcome = [&]() -> std::string {
      // While steady_ is set, nothing is deleted or switched off, or the computers might not come
      // to agree.
      if (!steady_ && chance(4)) {
        ++counts_.deletions;
        return "deletes the copy " + std::string(computer.sync->DeleteSyncedProfile({}) ? "" : "in vain");
      }
      if (!steady_ && chance(6)) return computer.sync->SetProfileSync({}, false) ? "off" : "";
      // In the final phase sync is switched on again wherever it is off; before that in half of
      // the cases.
      if (!computer.preference.On && (steady_ || chance(50))) (void)computer.sync->SetProfileSync({}, true);
      if (steady_ || chance(40)) return computer.Compare();
      return computer.Sync();
    }();
    tell(fmt::format("{} syncs: {}{}\n    {}\n    account: {}", who, outcome, dead_ ? ", killed" : "",
                     shown(Snapshot::Of(*computer.store->SyncData(SyncedKeys()))),
                     shown(ParseSnapshot(service_->ProfileCopy()).value_or(Snapshot()))));
    counts_.merges += outcome == "merged";
    // A killed program can't ask its user. In the final phase each question is answered, since an
    // open one would keep the computers apart.
    if (computer.Status().Conflict && !dead_ && (steady_ || chance(60))) decide(who);
    syncing_ = nullptr;
    if (dead_) {
      // Put back before the restart, so the new start finds the preference from the moment of the
      // kill.
      computer.preference = preference_;
      computer.RestartFromKept();
    } else if (!steady_ && chance(5)) {
      computer.Restart();
    }
    // Reset after the restart, so late requests of the killed program are still dropped.
    dead_ = false;
  }

  // For a person who reads along.
  static std::string shown(const Snapshot& snapshot) {
    std::vector<std::string> names;
    if (const auto user = snapshot.Sources.find("user"); user != snapshot.Sources.end()) {
      const profile::Profile& profile = user->second;
      names = profile.Skills;
      for (const auto& role : profile.Experience)
        names.insert(names.end(), role.Highlights.begin(), role.Highlights.end());
      names.push_back(fmt::format("headline {} phone {}", profile.Basics.Headline, profile.Basics.Phone));
    }
    for (const auto& story : snapshot.Achievements) names.push_back(fmt::format("{}={}", story.Title, story.Action));
    for (const auto& [key, value] : snapshot.State)
      if (key == "pipeline.settings") names.push_back(value);
    return fmt::format("{} [{}]", text::join(names, " "), text::join(snapshot.Uploads, " "));
  }

  void decide(size_t who) {
    // Copied before the answer, because Keep may change the status that it comes from.
    const SyncConflict asked = *at(who).Status().Conflict;
    const bool mine = chance(50);
    ++counts_.questions;
    const std::string outcome = at(who).Keep(mine ? "local" : "server");
    const auto again = at(who).Status().Conflict;
    // Something had changed that he hadn't seen: he is asked once more about the same copy, and nothing was decided.
    const bool undecided = outcome == "conflict" && again && again->ServerVersion == asked.ServerVersion;
    for (const Difference& each : asked.Differences) {
      tell(fmt::format("{} is asked: {} {} here {} account {}: {} → {}", who, each.Of, each.Field, each.Here,
                       each.Account, mine ? "local" : "server", outcome));
      // Files the chosen value under the rejected one, as if it had been typed over it. With 62
      // here and 71 in the account, keeping "local" adds 62 to over_["71"].
      if (!undecided) (mine ? over_[each.Account] : over_[each.Here]).insert(mine ? each.Here : each.Account);
    }
  }

  // ---- the end

  void agree() {
    offline_ = false;
    steady_ = true;
    // Four quiet rounds in a row are needed. The computers take turns, so in four rounds each of
    // the three has synced at least once without changing its hash, while all three were equal.
    // One change or difference starts the count again.
    for (int round = 0, quiet = 0; quiet < 4; ++round) {
      ASSERT_LT(round, 60) << "they never agree";
      const size_t who = size_t(round) % computers_.size();
      const std::string before = at(who).Hash();
      sync(who);
      quiet = at(0).Hash() == at(1).Hash() && at(1).Hash() == at(2).Hash() && before == at(who).Hash() ? quiet + 1 : 0;
    }

    // The hashes are equal by now, so the first computer can speak for all.
    const profile::Profile profile = at(0).Profile();
    std::vector<std::string> names = profile.Skills, values{profile.Basics.Headline, profile.Basics.Phone};
    EXPECT_LE(profile.Experience.size(), 1u);
    for (const auto& role : profile.Experience)
      names.insert(names.end(), role.Highlights.begin(), role.Highlights.end());
    const auto bank = *at(0).store->Achievements();
    for (const auto& story : bank) {
      names.push_back(story.Title);
      values.push_back(story.Action);
    }
    store::Settings settings;
    (void)at(0).store->LoadSettings(settings);
    for (const auto& board : settings.Boards) names.push_back(board.Slug);
    values.push_back(fmt::format("{}", settings.RunEveryHours));

    const std::set<std::string> found(names.begin(), names.end());
    // A set drops repetitions, so a smaller size means that an entry came back from a merge twice.
    EXPECT_EQ(found.size(), names.size()) << "something stands there twice";
    // An added name may be absent only if somebody removed it.
    for (const std::string& name : added_)
      EXPECT_TRUE(found.contains(name) || removed_.contains(name)) << name << " is lost";
    for (const std::string& name : removed_)  // what one edited meanwhile may stay
      EXPECT_TRUE(!found.contains(name) || edited_.contains(name)) << name << " came back";

    // Each value that was typed was typed over or decided against, until one was left.
    std::set<std::string> last(values.begin(), values.end());
    for (const auto& [value, next] : over_)
      for (const std::string& typed : next) EXPECT_TRUE(leads(typed, last)) << typed << " is lost";
  }
  // Follows a typed value along its replacements. If 12 was typed over by 21, and 21 was rejected
  // for 33, then 12 leads to 33. The search succeeds at a value that is still there, or at one
  // whose achievement was removed; if the trail ends elsewhere, the value was lost.
  bool leads(const std::string& from, const std::set<std::string>& last) const {
    std::set<std::string> seen;
    std::vector<std::string> open{from};
    while (!open.empty()) {
      const std::string value = open.back();
      open.pop_back();
      if (last.contains(value)) return true;
      if (const auto story = in_.find(value); story != in_.end() && removed_.contains(story->second)) return true;
      // Decisions for different sides can make a circle, such as 21 to 33 and back, which would
      // otherwise be walked forever.
      if (!seen.insert(value).second) continue;
      if (const auto next = over_.find(value); next != over_.end())
        open.insert(open.end(), next->second.begin(), next->second.end());
    }
    return false;
  }

  std::mt19937 random_;
  Counts& counts_;
  TestService service_;
  // Declared after the service, so the computers are destroyed while it is still there.
  std::vector<std::unique_ptr<Computer>> computers_;
  std::vector<std::string> copies_;  // that the account had
  bool offline_ = false, steady_ = false, dead_ = false;
  Computer* syncing_ = nullptr;
  ProfileSync::Preference preference_;

  int64_t typed_ = 0;
  std::set<std::string> added_, removed_, edited_;
  std::map<std::string, std::string> in_;              // of what was typed: the place
  std::map<std::string, std::set<std::string>> over_;  // what took a value's place, by the user's will
};

TEST(ThreeComputers, LoseNothingAndBringNothingBack) {
  const int64_t first = given("QUILLON_SEED", 1), seeds = given("QUILLON_SEEDS", 24),
                edits = given("QUILLON_EDITS", 50);
  Counts counts;
  for (int64_t seed = first; seed < first + seeds; ++seed) {
    // Adds the seed to each failure, which is what is needed to run that one alone.
    SCOPED_TRACE(fmt::format("seed {}", seed));
    // A new trial for each seed brings its own service and databases, so nothing carries over
    // except the counts.
    Trial(seed, counts).Run(edits);
    if (const int64_t done = seed - first + 1; done % 500 == 0) std::cout << done << " seeds" << std::endl;
  }
  fmt::print(
      "{} seeds: {} edits, {} silent merges, {} questions, {} kills, {} lost answers, {} deleted copies, {} older "
      "copies\n",
      seeds, counts.edits, counts.merges, counts.questions, counts.kills, counts.lostAnswers, counts.deletions,
      counts.olderCopies);
}

}  // namespace
}  // namespace quillon::sync
