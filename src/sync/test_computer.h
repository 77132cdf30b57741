#pragma once
// Computers of one or several people, for tests: each with its own database and sign-in, all talking to one local
// service, which the test can make lose answers.
//
//   Service service;
//   Computer desk(service), laptop(service);
//   desk.Edit([](profile::Profile& profile) { profile.Basics.Headline = "Team lead"; });
//   EXPECT_EQ(desk.Sync(), "uploaded");
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "auth/store_for_tests.h"
#include "base/text.h"
#include "profile/merge.h"
#include "service/service.h"
#include "sync/profile_sync.h"

namespace quillon::sync {

class TestService {
 public:
  using Handler = std::function<standins::Reply(const standins::Request&)>;
  TestService() {
    environment_.set("QUILLON_API_URL", fmt::format("http://localhost:{}", server_->port()));
    // With a proxy set on the machine, requests to the local server could go elsewhere.
    for (const char* name : {"https_proxy", "http_proxy"}) environment_.set(name, std::nullopt);
  }
  standins::Service& operator*() { return *service_; }
  standins::Service* operator->() { return service_.get(); }
  // Stands before the service for the profile copy alone: it may ask the service and lose its answer.
  void Before(Handler handler) {
    // The server may be reading the handler for a request while a test sets another one.
    std::lock_guard lock(mutex_);
    before_ = std::move(handler);
  }
  // Counts the requests for the profile copy, also those that the handler then drops.
  int Asked() const { return server_->count("/v1/profile"); }

 private:
  std::unique_ptr<standins::Service> service_ = *standins::Service::Start({});
  std::mutex mutex_;
  Handler before_;
  // Declared after the service, the mutex and the handler because its callback uses them: members
  // are built in this order and destroyed in reverse, so the server goes before they do.
  std::unique_ptr<standins::Server> server_ = *standins::Server::start({}, [this](const standins::Request& request) {
    // The handler is copied under the lock and called without it. It may therefore take its time,
    // ask the service itself or call Before without blocking.
    Handler handler;
    {
      std::lock_guard lock(mutex_);
      if (request.Path == "/v1/profile") handler = before_;
    }
    return handler ? handler(request) : service_->Answer(request);
  });
  standins::Environment environment_;
};

class Computer {
 public:
  explicit Computer(TestService& service, std::string name = "desk") : name_(std::move(name)) {
    start();
    // Done once, at construction. After a restart the sign-in has to come from account.json in the
    // folder.
    SignIn(standins::Service::Email, standins::Service::Password);
  }
  // As if the program had been killed and started again.
  void Restart() {
    stop();
    start();
  }
  // The same in the middle of something: the database is again as it was when it was kept.
  void KeepDatabase() { copyDatabase(folder.path(), kept_.path()); }
  // Stopping first closes the store before its files are replaced. Only database files go back;
  // account.json and the preference stay as they are now.
  void RestartFromKept() {
    stop();
    copyDatabase(kept_.path(), folder.path());
    start();
  }
  void SignIn(std::string_view email, std::string_view password) {
    EXPECT_TRUE(account->SignInWithPassword({}, email, password));
  }
  // Makes an account for somebody else, and signs him in here.
  void SignUp(std::string_view email) {
    const auto started = account->SignUpWithEmail({}, "", email, standins::Service::Password);
    // Returns at once on failure, so the result below is not read without a value.
    ASSERT_TRUE(started);
    EXPECT_TRUE(account->FinishSignUp({}, started->DevCode));
  }

  // Merges the stored layers with what was seen, as Snapshot::Complete does. If nothing is stored
  // for it, an empty Seen is used.
  profile::Profile Profile() const {
    profile::Seen seen;
    (void)store->GetJSON("profile.seen", seen);
    return profile::Merge(*store->Sources(), seen);
  }
  // As the profile's screen does.
  void Edit(const std::function<void(profile::Profile&)>& change) {
    // Held from reading to saving. The sync takes the same lock through Alone, so it can't replace
    // the profile in between and have its work overwritten.
    std::lock_guard lock(editing);
    profile::Profile profile = Profile();
    change(profile);
    EXPECT_TRUE(store->SaveSource("user", profile));
  }
  void AddAchievement(const std::string& title) {
    EXPECT_TRUE(store->MergeAchievements({{.Title = title, .Source = "user"}}, Time::now()));
  }
  // Made from what the store holds at this moment: equal hashes on two computers mean that they
  // have the same.
  std::string Hash() const { return Snapshot::Of(*store->SyncData(SyncedKeys())).Hash(); }

  // Outcome and error both become text, so a test can compare a single string and sees the reason
  // when it differs.
  static std::string Outcome(const Result<SyncResult>& result) {
    return result ? result->Outcome : result.error().text();
  }
  std::string Sync() { return Outcome(sync->SyncProfileNow({})); }
  std::string Compare() { return Outcome(sync->ReconcileProfile({})); }
  std::string Keep(std::string_view side) { return Outcome(sync->ResolveProfileConflict({}, side)); }
  bool On() {
    std::lock_guard lock(choosing_);
    return preference.On;
  }
  SyncStatus Status() { return *sync->GetSyncStatus({}); }

  files::TemporaryFolder folder = *files::TemporaryFolder::create();
  std::unique_ptr<store::Store> store;
  std::unique_ptr<auth::AccountState> account;
  // Lives outside the database, so a restart keeps it and RestartFromKept doesn't take it back.
  ProfileSync::Preference preference;
  std::mutex editing;
  std::vector<std::string> announced;
  int replaced = 0;
  std::function<void()> OnReplaced = [] {};
  std::map<std::string, std::string> Defaults;  // from the next start on
  std::unique_ptr<ProfileSync> sync;

 private:
  void stop() {
    // The sync goes first, because it holds a reference to the store and its callbacks use the
    // account.
    sync.reset();
    account.reset();
    store.reset();
  }
  static void copyDatabase(const files::fs::path& from, const files::fs::path& to) {
    // Any name with ".db" in it counts, so a file such as "x.db-wal" is copied along with its
    // database.
    const auto isDatabase = [](const auto& file) { return text::contains(file.path().filename().string(), ".db"); };
    // Old files are removed first: copy_file fails on one that exists, and a leftover side file
    // would not match the copied database.
    for (const auto& file : files::fs::directory_iterator(to))
      if (isDatabase(file)) files::fs::remove(file.path());
    for (const auto& file : files::fs::directory_iterator(from))
      if (isDatabase(file)) files::fs::copy_file(file.path(), to / file.path().filename());
  }
  void start() {
    store = *store::Store::Open(folder.path());
    account = std::make_unique<auth::AccountState>(
        auth::AccountState::Options{.Path = folder.path() / "account.json", .Keychain = auth::NoKeychain()});
    // The short waits at the end of the options keep the tests quick. The callbacks refer to
    // members of this object, so what a test sets there, such as OnReplaced, counts from the next
    // call on.
    sync = std::make_unique<ProfileSync>(
        ProfileSync::Options{.Store = *store,
                             .Who = [this] { return account->CurrentIdentity(); },
                             .LoadPreference =
                                 [this] {
                                   // The sync may ask from another thread while a test reads the
                                   // preference through On().
                                   std::lock_guard lock(choosing_);
                                   return preference;
                                 },
                             .SavePreference = [this](const auto& chosen) -> Result<void> {
                               std::lock_guard lock(choosing_);
                               preference = chosen;
                               return {};
                             },
                             .Alone = [this](const auto& work) -> Result<bool> {
                               std::lock_guard lock(editing);
                               return work();
                             },
                             .Announce = [this](const SyncResult& result) { announced.push_back(result.Outcome); },
                             .OnReplaced =
                                 [this](bool) {
                                   ++replaced;
                                   OnReplaced();
                                 },
                             .Defaults = Defaults,
                             .Device = name_,
                             .Every = 20ms,
                             .Rest = 5ms});
  }
  const std::string name_;
  std::mutex choosing_;
  files::TemporaryFolder kept_ = *files::TemporaryFolder::create();
};

}  // namespace quillon::sync
