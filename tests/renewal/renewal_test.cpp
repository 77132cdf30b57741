/*
 * Runs a real older program as a process of its own, lets it find a newer one at an imitated
 * service, and checks what becomes of the installed file. The fixture lays out both programs, a
 * finished profile and the environment; each test publishes a version first and then calls run
 * with a script of clicks. The script reaches the program through the environment, and what it
 * tells comes back through a file, which is compared line by line. Whether the update took place
 * is judged by the digest of the installed file.
 */
#include "app/test_app.h"
#include "base/digest.h"
#include "base/manual_clock.h"
#include "base/process.h"
#include "base/text.h"

namespace quillon {
namespace {

using testing::HasSubstr;
using testing::StartsWith;

// A user whose program is one file in a folder of his, and the service that publishes newer ones.
struct Renewal : testing::Test {
  // The profile and the two onboarding marks are stored before the first start, so that the
  // scripts meet the main page and not the questions for a new user. The paths in the environment
  // let a restarted copy find the same answer file and the same note of who is running.
  Renewal() {
    profile::Profile user = profile::New();
    user.Basics.Name = "Nora Vale";
    const auto store = *store::Store::Open(home.data());
    EXPECT_TRUE(store->SaveSource(profile::SourceUser, user));
    for (const auto& [key, value] : {std::pair{"onboarding.completed", "true"}, {"onboarding.step", "done"}})
      EXPECT_TRUE(store->Set(key, value));
    EXPECT_TRUE(files::makeFolders(image.parent_path()));
    files::fs::copy_file(OLD_PROGRAM, image);
    files::fs::copy_file(NEW_PROGRAM, newer);

    const std::string address = service->ProgramAddress();
    for (const auto& [name, value] : {std::pair<const char*, std::string>{"APPIMAGE", image},
                                      {"QUILLON_UPDATE_URL", address + "/downloads/latest.json"},
                                      {"QUILLON_UPDATE_KEY", service->Releases().Key()},
                                      {"SSL_CERT_FILE", authority->certificateFile()},
                                      {"LC_ALL", "C.UTF-8"},
                                      {"QUILLON_ROAD_ANSWER", answer},
                                      {"QUILLON_ROAD_OPEN", home.folder.path() / "open"}})
      home.environment.set(name, value);
  }
  // Starts the installed program, with a user who does this, and answers what he saw until its window closed.
  std::string run(const std::string& clicks) {
    (void)files::remove(answer);
    // The old answer is gone by now, so a program that says nothing gives "no answer" and not the
    // lines of an earlier run. A failed start returns its error as the answer, which then shows in
    // the comparison.
    home.environment.set("QUILLON_ROAD", clicks);
    const auto ended = quillon::run(Context().withTimeout(100s), {.Program = image});
    if (!ended) return ended.error().text();
    EXPECT_EQ(ended->Status, 0) << ended->Err;
    return files::read(answer).value_or("no answer");
  }
  static std::string digest(const files::fs::path& file) { return sha256Hex(files::read(file).value_or("")); }

  app::TestHome home;
  const std::shared_ptr<standins::Authority> authority = *standins::Authority::open(home.folder.path() / "authority");
  const std::unique_ptr<standins::Service> service = *standins::Service::Start({.Certificates = authority});
  const files::fs::path image = home.folder.path() / "apps/Quillon.AppImage",
                        newer = home.folder.path() / "Quillon-1.0", answer = home.folder.path() / "answer";
};

// Stands in front of every script and leaves it currentVersion and updates. A restarted copy
// inherits the environment and runs the same script from the top, so its first line in the answer
// carries the new version.
constexpr std::string_view look = R"js(
  if ((await App.GetState()).catchUp) await press('Skip for now');
  await shows('Find jobs now');
  const { currentVersion } = await App.GetUpdateState();
  await App.Tell(currentVersion + ' ' + (await App.GetState()).profile.basics.name);
  const updates = async () => {
    await press('Settings');
    // Tabs answer the mouse's button, before there is a click.
    (await wait(() => document.querySelector('[data-tour-tab=app]'), 'App'))
      .dispatchEvent(new MouseEvent('mousedown', { bubbles: true }));
  };
)js";

TEST_F(Renewal, TheUserFindsAnUpdateAndGoesOnWhereHeWas) {
  ASSERT_TRUE(service->Releases().Publish({.Version = "1.0.0", .Notes = "Calmer.", .File = newer}));
  // The first download ends after 20 MiB, which makes the script's first check fail and the second
  // one continue. The branch for 1.0.0 in the script is for the restarted copy: it ends there
  // instead of looking for updates again.
  service->TLS()->prescribe("/downloads/Quillon-1.0", {.Body = *files::read(newer), .CutAfter = 20 << 20});
  const std::string told = run(std::string(look) + R"js(
    if (currentVersion === '1.0.0') return App.End();
    await updates();
    await press('Check now');
    await shows('download Quillon-1.0: ');
    await App.Tell('it broke off');
    await press('Check now');
    await press('Restart to update');
  )js");
  // Only the beginning is compared here: run returns when the old copy has ended, and by then the
  // new one may or may not have added its line.
  EXPECT_THAT(told, StartsWith("0.9.0 Nora Vale\nit broke off\n"));
  // The new copy is nobody's child.
  EXPECT_TRUE(becomes([&] { return text::contains(files::read(answer).value_or(""), "1.0.0 Nora Vale"); }))
      << files::read(answer).value_or("");
  // Read only after the new copy has told its version, when the file holds the number of that copy
  // and not of the old one. The answer is compared as a whole once this process is gone, so that
  // nothing can be added afterwards.
  const auto id = *text::integer(*files::read(home.folder.path() / "open"));
  EXPECT_TRUE(becomes([&] { return !processExists(pid_t(id)); }));
  EXPECT_EQ(*files::read(answer), "0.9.0 Nora Vale\nit broke off\n1.0.0 Nora Vale\n");
  EXPECT_EQ(digest(image), digest(newer));
  const auto asked = service->TLS()->requests();
  const auto rest =
      std::ranges::find_if(asked, [](const auto& request) { return request.header("Range").starts_with("bytes="); });
  EXPECT_NE(rest, asked.end()) << "it went on with what it had";
}

// Nothing is replaced under an application that is being filled in, and nothing ends it.
TEST_F(Renewal, WaitsForApplications) {
  ASSERT_TRUE(service->Releases().Publish({.Version = "1.0.0", .File = newer}));
  const files::fs::path browser = home.folder.path() / "browser";  // says nothing, and keeps the application waiting
  ASSERT_TRUE(files::writeAtomic(browser, "#!/bin/sh\nexec sleep 600\n", 0755));
  home.environment.set("QUILLON_CHROME", browser.string());
  // The listener for apply:progress is set up before an application starts, or its first message
  // could be missed. The function end waits for the cancelled application before it closes the
  // program; otherwise the line "cancelled" might not reach the answer.
  const std::string apply = std::string(look) + R"js(
    const begun = new Promise(done => window.quillon.runtime.on('apply:progress', done));
    const apply = async () => {
      const { job } = await App.AddManualJob({ title: 'Keeper', company: 'Beam', url: 'https://beam.example/1',
        description: 'We look for somebody who keeps a lighthouse and its books, by day and by night.' });
      return App.ApplyJobs([job.id], 'dry_run').then(([run]) => App.Tell(run.error)); };
    const end = async applied => { await App.CancelApply(); await applied; App.End(); };
  )js";
  // Here the application is under way before the update is found. It is still waiting when the
  // program ends, so the old file must be untouched.
  EXPECT_EQ(run(apply + R"js(
    const applied = apply();
    await begun;
    await updates();
    await press('Check now');
    await shows('It installs when the applications being sent are done');
    await end(applied);
  )js"),
            "0.9.0 Nora Vale\ncancelled\n");
  EXPECT_EQ(digest(image), digest(OLD_PROGRAM));
  // Now the update is ready first, and the restart is asked for in the middle of an application.
  // The application ends as cancelled by the user and not by the restart, and the new file is in
  // place afterwards.
  EXPECT_EQ(run(apply + R"js(
    await updates();
    await press('Check now');
    await shows('Restart Quillon to use it');
    const applied = apply();
    await begun;
    await press('Restart to update');
    await shows('restart when the batch has finished');
    await end(applied);
  )js"),
            "0.9.0 Nora Vale\ncancelled\n");
  EXPECT_EQ(digest(image), digest(newer));
  EXPECT_EQ(service->TLS()->count("/downloads/Quillon-1.0"), 1) << "the second time it was there already";
}

// The release is published from the whole file, and one bit in the middle is turned afterwards.
// The size stays the same, so only a check of the content can notice it.
TEST_F(Renewal, AChangedByteIsRefused) {
  ASSERT_TRUE(service->Releases().Publish({.Version = "1.0.0", .File = newer}));
  std::string content = *files::read(newer);
  content[content.size() / 2] ^= 1;
  ASSERT_TRUE(files::writeAtomic(newer, content));
  EXPECT_EQ(run(std::string(look) + R"js(
    await updates();
    await press('Check now');
    await shows('the download was discarded');
    App.End();
  )js"),
            "0.9.0 Nora Vale\n");
  EXPECT_EQ(digest(image), digest(OLD_PROGRAM));
}

}  // namespace
}  // namespace quillon
