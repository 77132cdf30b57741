/*
 * Runs the preferences against a real file in a temporary folder, and the choice of language on
 * top of them. The fixture writes raw text where a test needs a damaged or hand-made file.
 * Otherwise the file comes into being through Update, which also makes the folder. Objects with an
 * empty path stand for a computer where nothing can be saved.
 */
#include "app/preferences.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <future>

#include "app/language.h"
#include "i18n/i18n.h"
#include "server/server.h"

namespace quillon::app {
namespace {

struct PreferencesTest : testing::Test {
  files::TemporaryFolder folder = *files::TemporaryFolder::create();
  files::fs::path path = folder.path() / "quillon/prefs.json";
  Preferences preferences{path};
  void write(std::string_view text) {
    ASSERT_TRUE(files::makeFolders(path.parent_path()));
    ASSERT_TRUE(files::writeAtomic(path, text));
  }
  // The current language belongs to the whole process, so a test that changed it would otherwise
  // pass it on to the next.
  ~PreferencesTest() override { i18n::Set("en"); }
};

TEST_F(PreferencesTest, KeepsOnlyWhatIsSet) {
  EXPECT_EQ(preferences.Load(), Prefs());
  EXPECT_TRUE(preferences.Update([](Prefs& prefs) {
    prefs.AutoUpdateCheck = false;
    prefs.Language = "";
  }));
  // The empty language is left out, but the false stays: an optional that holds false isn't empty.
  EXPECT_EQ(*files::read(path), "{\n  \"autoUpdateCheck\": false\n}");
}

TEST_F(PreferencesTest, ReadsADamagedFileAsFarAsItGoes) {
  write(R"({"autoUpdateCheck":"no","language":"pt-BR","more":1})");
  EXPECT_EQ(preferences.Load(), Prefs{.Language = "pt-BR"});
  write(R"({"language":"pt-BR",)");
  // The text breaks off after the comma, and then even the language before it doesn't count.
  EXPECT_EQ(preferences.Load(), Prefs());
}

TEST_F(PreferencesTest, MakesOneInstallIDForAll) {
  auto other = std::async(std::launch::async, [&] { return preferences.InstallID(); });
  const std::string id = preferences.InstallID();
  EXPECT_EQ(id.size(), 36u);
  // Whichever thread updates second finds the id already set under the lock and takes that one.
  EXPECT_EQ(other.get(), id);
  EXPECT_EQ(preferences.Load().InstallID, id);
}

TEST_F(PreferencesTest, MakesAnInstallIDAlsoWhenItCannotBeSaved) {
  Preferences nowhere{files::fs::path()};
  const auto updated = nowhere.Update([](Prefs& prefs) { prefs.CrashUpload = "always"; });
  ASSERT_FALSE(updated);
  EXPECT_EQ(updated.error().text(), "no settings folder to save the preference in");
  EXPECT_FALSE(nowhere.InstallID().empty());
  // A file now stands where the folder should be, so makeFolders fails, yet the change has already
  // run and handed out its id.
  ASSERT_TRUE(files::writeAtomic(folder.path() / "quillon", "a file in the folder's place"));
  EXPECT_FALSE(preferences.Update([](Prefs&) {}));
  EXPECT_FALSE(preferences.InstallID().empty());
}

// The user's choice, then the computer's language, then the page's.
TEST_F(PreferencesTest, ChoosesTheLanguage) {
  standins::Environment environment;
  // Both outrank LANG, so one set on the computer that runs the test would decide the outcome.
  for (const char* name : {"LC_ALL", "LC_MESSAGES"}) environment.set(name, std::nullopt);
  environment.set("LANG", "pt_BR.UTF-8");
  InitLanguage(preferences);
  EXPECT_EQ(i18n::Current(), "pt-BR");

  Language language(preferences);
  language.UseLanguage("en");
  EXPECT_EQ(i18n::Current(), "en");
  EXPECT_EQ(language.GetLanguage(), "");
  EXPECT_FALSE(files::exists(path)) << "the page's language is no choice";

  ASSERT_TRUE(language.SetLanguage("pt"));
  EXPECT_EQ(language.GetLanguage(), "pt-BR");
  language.UseLanguage("en");
  EXPECT_EQ(i18n::Current(), "pt-BR");

  environment.set("LANG", "C.UTF-8");
  // Puts the language back first, so that the "pt-BR" below can only come from the file.
  i18n::Set("en");
  write(R"({"language":"PT_br"})");
  InitLanguage(preferences);
  EXPECT_EQ(i18n::Current(), "pt-BR");
  EXPECT_EQ(language.GetLanguage(), "pt-BR");

  Preferences nowhere{files::fs::path()};
  EXPECT_FALSE(Language(nowhere).SetLanguage("en"));
  EXPECT_EQ(i18n::Current(), "en") << "for this run";
}

}  // namespace
}  // namespace quillon::app
