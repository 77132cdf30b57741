/*
 * Tests the stores first on a temporary folder and a keyring in memory, which can be made to fail
 * between two calls, then on the real desktop keyring. The real one depends on the session it runs
 * in, so those tests start this same program again in a prepared environment; a variable tells the
 * second process to run the body instead of starting a third.
 */
#include "auth/store.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <sys/stat.h>

#include <cstdlib>

#include "auth/store_for_tests.h"
#include "base/process.h"
#include "base/text.h"

namespace quillon::auth {
namespace {

const Saved ana{"ql_rt_ana", "user_1", "ana@example.com", "Ana", "sess_1", "desk (Linux)"};
const Saved rui{"ql_rt_rui", "user_2", "rui@example.com", "Rui", "sess_2", "desk (Linux)"};

class StoreTest : public testing::Test {
 protected:
  // The order of these members counts: path needs folder, file needs path, and store needs both
  // keychain and file. The folder, made first, is destroyed last.
  files::TemporaryFolder folder = *files::TemporaryFolder::create();
  files::fs::path path = folder.path() / "quillon" / "session.json";
  std::shared_ptr<FileStore> file = std::make_shared<FileStore>(path);
  std::shared_ptr<MemoryKeychain> keychain = std::make_shared<MemoryKeychain>();
  KeyringStore store{keychain, file};
};

TEST_F(StoreTest, FileHoldsOneEntryForEachAddressAndIsPrivate) {
  // Saves b before a, but the map sorts its keys, so the text checked below still begins with a.
  ASSERT_TRUE(file->Save("https://b", rui));
  ASSERT_TRUE(file->Save("https://a", ana));
  EXPECT_EQ(**file->Load("https://a"), ana);
  EXPECT_EQ(**file->Load("https://b"), rui);
  struct stat state {};
  ASSERT_EQ(::stat(path.c_str(), &state), 0);
  EXPECT_EQ(state.st_mode & 0777, 0600u);
  EXPECT_TRUE(
      files::read(path)->starts_with("{\n  \"https://a\": {\n    \"refreshToken\": \"ql_rt_ana\",\n    \"userId\""));
  ASSERT_TRUE(file->Delete("https://a"));
  ASSERT_TRUE(file->Delete("https://nobody"));
  // The last entry goes, and with it the file: write() removes it instead of leaving an empty
  // object.
  ASSERT_TRUE(file->Delete("https://b"));
  EXPECT_FALSE(files::exists(path));
  // Broken JSON counts as no entries: loading finds nothing, and saving writes a good file over
  // it.
  ASSERT_TRUE(files::writeAtomic(path, "half a {"));
  EXPECT_FALSE(*file->Load("https://a"));
  ASSERT_TRUE(file->Save("https://a", ana));
  EXPECT_EQ(**file->Load("https://a"), ana);
}

// The program asks a local service over TLS when ./run starts it, and plainly when it was installed.
TEST_F(StoreTest, FindsTheSignInOfAServiceHoweverItsAddressIsWritten) {
  const std::string run = "https://localhost:8443", installed = "http://localhost:8080", other = "https://api.example";
  // The same steps run against the keyring and then, as its calls fail, against the file. The two
  // find the service in different ways: by one shared name in the keyring, by comparing addresses
  // in the file.
  for (const bool broken : {false, true}) {
    keychain->broken = broken;
    ASSERT_TRUE(store.Save(run, ana));
    ASSERT_TRUE(store.Save(other, rui));
    EXPECT_EQ(**store.Load(installed), ana);
    ASSERT_TRUE(store.Save(installed, rui));
    EXPECT_EQ(**store.Load(run), rui) << "there is one";
    // A trial keeps its data elsewhere, and shares the keyring.
    KeyringStore trial(keychain, std::make_shared<FileStore>(folder.path() / "trial" / "session.json"));
    EXPECT_FALSE(*trial.Load(installed));
    ASSERT_TRUE(store.Delete(run));
    EXPECT_FALSE(*store.Load(installed));
    EXPECT_EQ(**store.Load(other), rui);
  }
}

TEST_F(StoreTest, MovesBetweenKeyringAndFile) {
  ASSERT_TRUE(file->Save("https://other", rui));
  ASSERT_TRUE(store.Save("https://a", ana));
  EXPECT_EQ(store.Kind(), KindKeychain);
  EXPECT_FALSE(*file->Load("https://a"));
  EXPECT_EQ(
      keychain->secrets.at("quillon https://a"),
      R"~({"refreshToken":"ql_rt_ana","userId":"user_1","email":"ana@example.com","name":"Ana","sessionId":"sess_1","deviceName":"desk (Linux)"})~");

  keychain->broken = true;
  // Kind() still says keychain, so a failed removal there must be reported: the entry would be
  // found again once the keyring works.
  EXPECT_FALSE(store.Delete("https://a")) << "it is still in the keyring";
  EXPECT_EQ(store.Kind(), KindKeychain);
  // The file takes over. The keyring's old copy can't be removed while it is broken, and so it is
  // still there further down.
  ASSERT_TRUE(store.Save("https://a", ana));
  EXPECT_EQ(store.Kind(), KindFile);
  EXPECT_EQ(**store.Load("https://a"), ana);
  EXPECT_EQ(**file->Load("https://other"), rui);
  ASSERT_TRUE(store.Delete("https://a"));  // the keyring's failure doesn't matter then
  EXPECT_EQ(store.Kind(), "");

  keychain->broken = false;
  // A keyring entry that parses but has no refresh token counts as unusable, so the file's entry
  // is returned.
  keychain->secrets["quillon https://a"] = R"({"refreshToken":""})";
  ASSERT_TRUE(file->Save("https://a", ana));
  EXPECT_EQ(**store.Load("https://a"), ana);
  EXPECT_EQ(store.Kind(), KindFile);
}

TEST_F(StoreTest, WithoutAFileTheKeyringSpeaks) {
  KeyringStore alone(keychain, nullptr);
  EXPECT_FALSE(*alone.Load("https://a"));
  ASSERT_TRUE(alone.Delete("https://a"));
  keychain->broken = true;
  // With no file to turn to, the keyring's own error reaches the caller, where a store with an
  // empty file would answer that there is no sign-in.
  EXPECT_EQ(alone.Load("https://a").error().text(), "no keyring here");
  EXPECT_FALSE(alone.Save("https://a", ana));
  EXPECT_FALSE(alone.Delete("https://a"));
}

// ---- the real keyring, in a desktop session of its own ------------------------------------------------------------

TEST(SystemKeychainTest, KeepsSecretsInTheRealKeyring) {
  if (!std::getenv("QUILLON_TEST_KEYRING")) {  // start it, and this test again inside
    const auto home = files::TemporaryFolder::create();
    ASSERT_TRUE(home);
    const auto self = files::fs::read_symlink("/proc/self/exe").string();
    // sh -c takes the argument after the script as $0, so the path of this program needs no
    // escaping inside the script. exec puts the test in the shell's place, and its exit status
    // becomes the one checked below.
    const Process::Options options{
        .Program = "dbus-run-session",
        .Arguments = {"--", "sh", "-c",
                      "printf secret | gnome-keyring-daemon --unlock --components=secrets >/dev/null && exec \"$0\" "
                      "--gtest_filter='SystemKeychainTest.*'",
                      self},
        .Environment = {{"HOME", home->path().string()},
                        {"XDG_DATA_HOME", (home->path() / "data").string()},
                        {"XDG_RUNTIME_DIR", home->path().string()},
                        {"DBUS_SESSION_BUS_ADDRESS", std::nullopt},
                        {"QUILLON_TEST_KEYRING", "1"},
                        {"TSAN_OPTIONS", "report_bugs=0"}}};  // GLib isn't built for that sanitizer
    const auto output = run(Context().withTimeout(60s), options);
    ASSERT_TRUE(output) << output.error().text();
    EXPECT_EQ(output->Status, 0) << output->Out << output->Err;
    // The status alone proves little, as a filter that matches no test can also end with 0.
    EXPECT_THAT(output->Out, testing::HasSubstr("[  PASSED  ] 1 test"));
    return;
  }
  SystemKeychain keychain;
  EXPECT_TRUE(keychain.Get("quillon", "https://a").error().is(ErrNoSecret));
  ASSERT_TRUE(keychain.Set("quillon", "https://a", "first"));
  // Set replaces: had it kept "first" as a second item, the second Delete below could have found
  // something to remove.
  ASSERT_TRUE(keychain.Set("quillon", "https://a", "sécret €"));
  ASSERT_TRUE(keychain.Set("quillon", "https://b", "other"));
  EXPECT_EQ(*keychain.Get("quillon", "https://a"), "sécret €");
  ASSERT_TRUE(keychain.Delete("quillon", "https://a"));
  EXPECT_TRUE(keychain.Delete("quillon", "https://a").error().is(ErrNoSecret));
  EXPECT_EQ(*keychain.Get("quillon", "https://b"), "other");

  const auto folder = files::TemporaryFolder::create();
  KeyringStore store(std::make_shared<SystemKeychain>(), std::make_shared<FileStore>(folder->path() / "session.json"));
  ASSERT_TRUE(store.Save("https://a", ana));
  EXPECT_EQ(store.Kind(), KindKeychain);
  EXPECT_FALSE(files::exists(folder->path() / "session.json"));
  // A fresh store without a file can have this only from the keyring.
  EXPECT_EQ(**KeyringStore(std::make_shared<SystemKeychain>(), nullptr).Load("https://a"), ana);
}

// A desktop whose user never made a keyring: he isn't asked for the password of a new one.
TEST(SystemKeychainAlone, MakesNoKeyring) {
  if (!std::getenv("QUILLON_TEST_KEYRING")) {
    const auto home = files::TemporaryFolder::create();
    // Unlike in the test above, the daemon starts without being given a password to unlock with,
    // so no default keyring comes into being.
    const Process::Options options{
        .Program = "dbus-run-session",
        .Arguments = {"--", "sh", "-c",
                      "gnome-keyring-daemon --start --components=secrets >/dev/null && exec \"$0\" "
                      "--gtest_filter='SystemKeychainAlone.*'",
                      files::fs::read_symlink("/proc/self/exe").string()},
        .Environment = {{"HOME", home->path().string()},
                        {"XDG_DATA_HOME", (home->path() / "data").string()},
                        {"XDG_RUNTIME_DIR", home->path().string()},
                        {"DBUS_SESSION_BUS_ADDRESS", std::nullopt},
                        {"QUILLON_TEST_KEYRING", "1"},
                        {"TSAN_OPTIONS", "report_bugs=0"}}};
    const auto output = run(Context().withTimeout(60s), options);
    ASSERT_TRUE(output) << output.error().text();
    EXPECT_EQ(output->Status, 0) << output->Out << output->Err;
    return;
  }
  const auto folder = files::TemporaryFolder::create();
  KeyringStore store(std::make_shared<SystemKeychain>(), std::make_shared<FileStore>(folder->path() / "session.json"));
  // Ready() fails before Set is tried, so the save goes to the file and nothing prompts for a
  // password.
  ASSERT_TRUE(store.Save("https://a", ana));
  EXPECT_EQ(store.Kind(), KindFile);
  EXPECT_THAT(SystemKeychain().Ready().error().text(), testing::HasSubstr("no default keyring"));
}

TEST(SystemKeychain, FailsClearlyWithoutADesktop) {
  // In a process of its own: the library keeps its connection.
  if (std::getenv("QUILLON_TEST_KEYRING")) GTEST_SKIP();
  // The inner run: the bus address leads nowhere, the keyring fails, and both saving and loading
  // go through the file.
  if (std::getenv("QUILLON_TEST_NO_KEYRING")) {
    const auto folder = files::TemporaryFolder::create();
    KeyringStore store(std::make_shared<SystemKeychain>(),
                       std::make_shared<FileStore>(folder->path() / "session.json"));
    ASSERT_TRUE(store.Save("https://a", ana));
    EXPECT_EQ(store.Kind(), KindFile);
    EXPECT_EQ(**store.Load("https://a"), ana);
    return;
  }
  // The dot in the filter keeps out SystemKeychainTest and SystemKeychainAlone, whose names begin
  // alike.
  const Process::Options options{.Program = files::fs::read_symlink("/proc/self/exe").string(),
                                 .Arguments = {"--gtest_filter=SystemKeychain.*"},
                                 .Environment = {{"DBUS_SESSION_BUS_ADDRESS", "unix:path=/nonexistent"},
                                                 {"QUILLON_TEST_NO_KEYRING", "1"},
                                                 {"TSAN_OPTIONS", "report_bugs=0"}}};
  const auto output = run(Context().withTimeout(60s), options);
  ASSERT_TRUE(output) << output.error().text();
  EXPECT_EQ(output->Status, 0) << output->Out << output->Err;
}

}  // namespace
}  // namespace quillon::auth
