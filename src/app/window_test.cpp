// The whole program in its real window, walked through by a script in the page as a new user would.
#include "app/test_app.h"
#include "app/test_user.h"

namespace quillon::app {
namespace {

// What each road does in the page. The page may be loaded several times.
const std::map<std::string, std::string_view> roads = {
    {"first run", R"js(
      if (!(await App.GetState()).completed) {
        await press('Get started'); await press('Skip for now'); await press('Fill in manually');
        await shows('What are you looking for?');
        await type('basics.name', 'Nora Vale');
        for (const next of ['Next: Review', 'Next: Answers', 'Next: Automation', 'Finish setup', 'Go to dashboard'])
          await press(next);
        await shows('Find jobs now');
        await App.Tell('dashboard');
        await App.KillPage();
      } else {
        if ((await App.GetState()).catchUp) await press('Skip for now');
        await shows('Find jobs now');
        const { profile } = await App.GetState();
        await App.Tell('after its process died: ' + profile.basics.name);
        App.End();
      })js"},
    {"typing", R"js(
      await press('Get started'); await press('Skip for now'); await press('Fill in manually');
      await type('basics.name', 'Nora Vale ');
      await type('preferences.targetRoles', 'Nurse');  // taken when the field is left
      App.End();)js"},
    {"no database", R"js(
      await shows('Não foi possível abrir seu perfil');
      await shows('open local database: ');
      await App.Tell('told'); App.End();)js"},
    {"keeping", R"js(
      await App.Tell(localStorage.getItem('ql.test') ?? 'nothing');
      localStorage.setItem('ql.test', 'typed and not saved');
      App.End();)js"},
};

// Run by the tests below in a process of its own.
TEST(Window, DISABLED_Road) { RunWithUser(roads.at(std::getenv("QUILLON_ROAD"))); }

std::string walk(const std::string& road, TestHome& home) {
  const auto answer = home.folder.path() / "answer";
  home.environment.set("QUILLON_ROAD", road);
  home.environment.set("QUILLON_ROAD_ANSWER", answer.string());
  const auto output = run(Context().withTimeout(60s),
                          {.Program = "/proc/self/exe",
                           .Arguments = {"--gtest_also_run_disabled_tests", "--gtest_filter=Window.DISABLED_Road"}});
  if (!output) return output.error().text();
  EXPECT_EQ(output->Status, 0);
  EXPECT_THAT(output->Err, testing::HasSubstr("shut down cleanly"));
  return files::read(answer).value_or("no answer");
}

TEST(Window, LeadsANewUserToTheDashboardAndOutlivesItsPage) {
  TestHome home;
  home.environment.set("LC_ALL", "C.UTF-8");
  EXPECT_EQ(walk("first run", home), "dashboard\nafter its process died: Nora Vale\n");
  EXPECT_EQ(store::Store::Open(home.data()).value()->Get("onboarding.completed").value(), "true");
}

TEST(Window, SavesWhatWasTypedWhenItCloses) {
  TestHome home;
  home.environment.set("LC_ALL", "C.UTF-8");
  walk("typing", home);
  const profile::Profile saved =
      store::Store::Open(home.data()).value()->Sources().value()[std::string(profile::SourceUser)];
  EXPECT_EQ(saved.Basics.Name, "Nora Vale ");
  EXPECT_THAT(saved.Preferences.TargetRoles, testing::ElementsAre("Nurse"));
}

// A trial has a data folder of its own, and shares everything else of the user's home.
TEST(Window, FindsOnlyWhatWasTypedOverTheSameData) {
  TestHome home;
  std::string found;
  for (const std::string_view data : {"trial", "config", "trial"}) {
    home.environment.set("XDG_CONFIG_HOME", (home.folder.path() / data).string());
    found = walk("keeping", home);  // with what the walks before it told
  }
  EXPECT_EQ(found, "nothing\nnothing\ntyped and not saved\n");
}

TEST(Window, SaysWhyItCannotOpenItsData) {
  TestHome home(false);
  home.environment.set("LANG", "pt_BR.UTF-8");
  home.environment.set("LC_ALL", std::nullopt);
  ASSERT_TRUE(files::writeAtomic(home.folder.path() / "config", "a file where the folder should be"));
  EXPECT_EQ(walk("no database", home), "told\n");
}

}  // namespace
}  // namespace quillon::app
