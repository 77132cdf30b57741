// The whole program in its real window, walked through by a script in the page as a new user would.
#include <signal.h>

#include <fstream>

#include "app/page.h"
#include "app/program.h"
#include "app/test_app.h"
#include "base/process.h"
#include "base/text.h"

namespace quillon::app {
namespace {

constexpr std::string_view steps = R"js(
const wait = async (find, what) => {
  for (let i = 0; i < 800; i++) { const found = find(); if (found) return found; await new Promise(r => setTimeout(r, 25)); }
  throw Error('no "' + what + '" in: ' + document.body.innerText); };
const shows = text => wait(() => document.body.innerText.includes(text), text);
const press = async text => (await wait(() => [...document.querySelectorAll('button')].find(b => b.innerText.trim().startsWith(text) && !b.disabled), text)).click();
const type = async (field, text) => {
  const box = await wait(() => document.querySelector(`[data-field="${field}"] input`), field);
  box.focus(); box.value = text; box.dispatchEvent(new Event('input')); };
const { App } = window.quillon;
)js";

// What each road does in the page. The page may be loaded several times.
const std::map<std::string, std::string_view> roads = {
    {"first run", R"js(
      if (!(await App.GetState()).completed) {
        await press('Get started'); await press('Fill in manually');
        await shows('What are you looking for?');
        await type('basics.name', 'Nora Vale');
        for (const next of ['Next: Review', 'Next: Answers']) await press(next);
        if (App.ApplyJobs) await press('Next: Automation');
        for (const next of ['Finish setup', 'Go to dashboard']) await press(next);
        await shows('Find jobs now');
        await App.Tell('dashboard');
        await App.KillPage();
      } else {
        await shows('Find jobs now');
        const { profile } = await App.GetState();
        await App.Tell('after its process died: ' + profile.basics.name);
        App.End();
      })js"},
    {"typing", R"js(
      await press('Get started'); await press('Fill in manually');
      await type('basics.name', 'Nora Vale ');
      await type('preferences.targetRoles', 'Nurse');  // taken when the field is left
      App.End();)js"},
    {"no database", R"js(
      await shows('Não foi possível abrir seu perfil');
      await shows('open local database: ');
      await App.Tell('told'); App.End();)js"},
};

// The processes of the web view that shows the page of this program.
std::vector<pid_t> pageProcesses() {
  std::vector<pid_t> found;
  for (const auto& entry : std::filesystem::directory_iterator("/proc")) {
    const auto id = text::integer(entry.path().filename().string());
    const std::string stat = id ? files::read(entry.path() / "stat").value_or("") : "";
    const auto fields = text::fields(text::cutLast(stat, ")").after);  // state, parent, ...
    if (text::contains(stat, "(WebKitWebProces") && fields.size() > 1 && text::integer(fields[1]) == getpid())
      found.push_back(pid_t(*id));
  }
  return found;
}

struct Extra {
  window::Shell* shell = nullptr;
  void Tell(std::string text) { std::ofstream(std::getenv("QUILLON_ROAD_ANSWER"), std::ios::app) << text << "\n"; }
  void KillPage() {
    for (const pid_t id : pageProcesses()) ::kill(id, SIGKILL);
  }
  void End() { shell->Quit(); }
};

// Run by the tests below in a process of its own, because the toolkit starts only once in a process.
TEST(Window, DISABLED_Road) {
  static Extra extra;
  static window::Bindings methods;
  const std::string page =
      text::replaceAll(*PageFile("index.html"), "</body>", "<script src=\"/road.js\"></script></body>");
  const std::string script =
      fmt::format("{}(async () => {{{}}})().catch(e => App.Tell('failed: ' + e).then(() => App.End()));", steps,
                  roads.at(std::getenv("QUILLON_ROAD")));
  RunProgram(auth::NoKeychain(), [&](App& program, window::Options& options) {
    methods = program.Methods();
    methods.Bind("Tell", extra, &Extra::Tell);
    methods.Bind("KillPage", extra, &Extra::KillPage);
    methods.Bind("End", extra, &Extra::End);
    options.Id += ".test" + std::to_string(getpid());
    options.Methods = &methods;
    options.Startup = [startup = options.Startup](window::Shell& shell) { startup(*(extra.shell = &shell)); };
    options.Files = [&](std::string_view path) -> std::optional<std::string_view> {
      if (path == "index.html") return page;
      return path == "road.js" ? script : PageFile(path);
    };
  });
}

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

TEST(Window, SaysWhyItCannotOpenItsData) {
  TestHome home(false);
  home.environment.set("LANG", "pt_BR.UTF-8");
  home.environment.set("LC_ALL", std::nullopt);
  ASSERT_TRUE(files::writeAtomic(home.folder.path() / "config", "a file where the folder should be"));
  EXPECT_EQ(walk("no database", home), "told\n");
}

}  // namespace
}  // namespace quillon::app
