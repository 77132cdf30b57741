// The updater against a service that signs, and against one that lies. The "program" that it replaces is a small file.
#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <sys/stat.h>
#include <sys/syscall.h>

#include "base/digest.h"
#include "base/small_disk.h"
#include "base/text.h"
#include "i18n/i18n.h"
#include "server/server.h"
#include "server/signing.h"
#include "update/updater.h"

namespace {
// Atomic, because the test sets it while updaters do their work on threads of their own.
std::atomic<bool> takesNoRoomAhead = false;
}
// Takes the place of the system's own call in this program.
extern "C" int fallocate(int file, int mode, off_t from, off_t size) {
  // Goes to the kernel directly: a call of fallocate would end up in this function again.
  if (!takesNoRoomAhead) return int(::syscall(SYS_fallocate, file, mode, from, size));
  // With this error Part::reserve goes on to compare the free space that fstatvfs reports, instead
  // of giving up as it does on ENOSPC.
  errno = EOPNOTSUPP;
  return -1;
}

namespace quillon::update {
namespace {

using standins::Reply;
using testing::HasSubstr;

// The order of the members matters: the server's handler reads the strings and flags, which are
// declared before it and so are destroyed after it.
struct Updates : testing::Test {
  Updates() {
    authority = *standins::Authority::open(folder.path() / "ca");
    // The handler looks at the members anew for each request, so a test changes the answers by
    // assigning to them.
    server = *standins::Server::start({.Certificates = authority, .Tls = true}, [this](const standins::Request& asked) {
      if (asked.Path == "/latest.json") return manifest.empty() ? Reply::json("{}", 404) : Reply::json(manifest);
      if (asked.Path == "/latest.json.sig") return Reply::json(signature);
      while (holdsBack) std::this_thread::sleep_for(1ms);
      // "bytes=100000-" is cut to "100000-" and then to 100000. Without the header the whole file
      // is meant, from 0.
      const auto range = text::cut(asked.header("Range"), "=");
      const int64_t from = range.found ? *text::integer(text::trimRightOf(range.after, "-")) : 0;
      if (from == 0 || ignoresRange) return Reply::json(program);
      // For 100000 the header reads "bytes 100000-300010/300011". The download accepts a 206 only
      // if this start equals the length of its part.
      return Reply{
          .Status = 206,
          .Body = program.substr(size_t(from)),
          .Headers = {{"Content-Range", fmt::format("bytes {}-{}/{}", from, program.size() - 1, program.size())}}};
    });
    // The server's certificate comes from the authority made above, which the client has to be
    // told of.
    http =
        std::make_unique<net::Client>(net::Client::Options{.CertificateFile = authority->certificateFile().string()});
    EXPECT_TRUE(files::makeFolders(image.parent_path()));
    EXPECT_TRUE(files::writeAtomic(image, "old version", 0755));
    // Comes last, because the asset's URL contains the address of the running server.
    publish("1.1.0");
  }
  std::string address() const { return server->address(); }
  // Size and digest are those of `program` at the moment of the call. A test that changes
  // `program` after publish() therefore has a server whose file doesn't fit its manifest.
  Asset asset() const {
    return {"linux",
            "amd64",
            "appimage",
            "quillon.AppImage",
            address() + "/quillon.AppImage",
            sha256Hex(program),
            int64_t(program.size())};
  }
  // Signs the very string that the server hands out. Changing `manifest` afterwards breaks the
  // signature.
  void publish(std::string version) {
    Manifest next{1, std::move(version), "Better.", Time::now(), "https://quillon.example/releases", {asset()}};
    manifest = json::write(next);
    signature = key.signatureFile(manifest);
  }
  // Each one starts as version 1.0.0 and knows nothing of those before it, like the program after
  // a restart. What carries over is on the disk.
  std::unique_ptr<Updater> updater(std::string kind = "appimage") {
    return std::make_unique<Updater>(Updater::Config{.CurrentVersion = "1.0.0",
                                                     .PublicKey = key.publicKey(),
                                                     .ManifestURL = address() + "/latest.json",
                                                     .Install = {std::move(kind), image},
                                                     .Applying = &applying,
                                                     .HTTP = http.get(),
                                                     .BusyPoll = 5ms});
  }
  // Check only begins the work; without Wait the state could be one from the middle of it.
  State outcome(Updater& updater) {
    updater.Check(context);
    updater.Wait();
    return updater.State();
  }
  std::string installed() const { return *files::read(image); }
  // All files beside the program.
  std::vector<std::string> besides() const {
    // Names only, the program itself left out, so that an empty list means that neither a part nor
    // a staged file remained.
    std::vector<std::string> names;
    for (const auto& entry : files::fs::directory_iterator(image.parent_path()))
      if (entry.path() != image) names.push_back(entry.path().filename());
    return names;
  }
  int downloads() const { return server->count("/quillon.AppImage"); }

  const files::TemporaryFolder folder = *files::TemporaryFolder::create();
  files::fs::path image = folder.path() / "apps" / "Quillon.AppImage";
  const standins::SigningKey key = standins::SigningKey::make();
  // 300,011 bytes, well above the 100,000 after which some tests break the transfer off.
  std::string program = std::string(300'000, 'n') + "new version", manifest, signature;
  std::atomic<bool> ignoresRange = false, holdsBack = false;
  std::shared_ptr<standins::Authority> authority;
  std::unique_ptr<standins::Server> server;
  std::unique_ptr<net::Client> http;
  Gate applying;
  const Context context;
};

TEST_F(Updates, InstallsANewerVersionOnce) {
  const auto updates = updater();
  const State state = outcome(*updates);
  EXPECT_EQ(state.Status, "ready") << state.Error;
  EXPECT_EQ(state.Action, "restart");
  EXPECT_EQ(state.Notes, "Better.");
  // Compared inside EXPECT_TRUE, so that a failure doesn't print 300,011 bytes twice.
  EXPECT_TRUE(installed() == program);
  struct stat facts {};
  ASSERT_EQ(::stat(image.c_str(), &facts), 0);
  // ReplaceFile sets this mode on the staged file before it is renamed.
  EXPECT_EQ(facts.st_mode & 0777, 0755u);
  server->forget();
  EXPECT_EQ(outcome(*updates).Status, "ready");
  // The second check sees that this version is installed already and doesn't load it again.
  EXPECT_EQ(server->count("/quillon.AppImage"), 0);

  publish("0.9.0");
  // 0.9.0 isn't newer than the 1.0.0 that a fresh updater takes itself for.
  EXPECT_EQ(outcome(*updater()).Status, "up_to_date");
}

// Each step spoils one thing and leaves what is checked before it in order, so that the message
// shows which check refused.
TEST_F(Updates, AcceptsNothingThatIsNotSignedNewerAndWhole) {
  const auto refuses = [&](const char* why) {
    const State state = outcome(*updater());
    EXPECT_EQ(state.Status, "error");
    EXPECT_THAT(state.Error, HasSubstr(why));
    EXPECT_EQ(installed(), "old version");
  };
  // "Better." becomes "better.": still good JSON, so only the signature can give it away.
  manifest[manifest.find("Better")] = 'b';
  refuses("signature does not verify");
  // Signed correctly, so this gets as far as the validation of the version.
  publish("next");
  refuses("is not x.y.z");
  publish("1.1.0");
  // The size still fits, so the file is loaded completely and only the digest differs. The part is
  // removed then, and the next step begins with none.
  program.back() = '!';  // one byte of the file
  refuses("SHA-256 mismatch");
  // Now 300,019 bytes, where the manifest promises 300,011.
  program += "and more";
  refuses("larger than the manifest says");
  publish("1.1.0");
  // The redirect is refused because of its scheme, before anything is asked of the other address.
  server->prescribe("/latest.json", Reply::redirect("http://localhost/latest.json"));
  refuses("only https is allowed");
  // An empty manifest makes the server answer 404, which gets a message of its own.
  manifest.clear();
  refuses("No update information is published yet.");
  i18n::Set("pt-BR");
  refuses("Ainda não há informações");
  // The language holds for the whole process, and later tests look for English messages.
  i18n::Set("en");
}

TEST_F(Updates, GoesOnWithABrokenDownload) {
  const auto updates = updater();
  // Leaves a part of 100,000 bytes beside the program.
  server->prescribe("/quillon.AppImage", {.Body = program, .CutAfter = 100'000});
  EXPECT_EQ(outcome(*updates).Status, "error");
  EXPECT_EQ(installed(), "old version");
  server->forget();
  // A new updater finds the part by its name, which is made from the target and the asset's
  // digest.
  EXPECT_EQ(outcome(*updater()).Status, "ready");  // after a restart of the program
  EXPECT_TRUE(server->requests().back().header("Range").starts_with("bytes=")) << server->requests().back().Target;
  EXPECT_TRUE(installed() == program);

  // A server that sends everything again is understood too.
  ASSERT_TRUE(files::writeAtomic(image, "old version", 0755));
  server->prescribe("/quillon.AppImage", {.Body = program, .CutAfter = 100'000});
  ignoresRange = true;
  (void)outcome(*updater());
  // The answer to the Range request is a 200 with everything, so the part is emptied first. Added
  // to the 100,000 bytes, the file would come to 400,011 and be refused as too large.
  EXPECT_EQ(outcome(*updater()).Status, "ready");
  EXPECT_TRUE(installed() == program);
}

TEST_F(Updates, AsksForAllOfItWhereNobodyGoesOnInTheMiddle) {
  // The 206 belongs here as well: it comes without a Content-Range that fits, so it counts as a
  // refusal like the others.
  for (const int refusal : {416, 206, 400, 503}) {
    ASSERT_TRUE(files::writeAtomic(image, "old version", 0755));
    server->prescribe("/quillon.AppImage", {.Body = program, .CutAfter = 100'000});
    (void)outcome(*updater());
    server->forget();
    // Meets the request with the Range. The second one, for the whole file, gets the usual answer.
    server->prescribe("/quillon.AppImage", Reply::json("{}", refusal));
    EXPECT_EQ(outcome(*updater()).Status, "ready") << refusal;
    EXPECT_TRUE(installed() == program);
    // The last request was the one without a Range.
    EXPECT_EQ(server->requests().back().header("Range"), "");
  }
  // What has come isn't thrown away before there is something better.
  ASSERT_TRUE(files::writeAtomic(image, "old version", 0755));
  server->prescribe("/quillon.AppImage", {.Body = program, .CutAfter = 100'000});
  (void)outcome(*updater());
  // Twice, for the request with a Range and for the one without. The second refusal is final and
  // is what the user sees.
  server->prescribe("/quillon.AppImage", Reply::json("{}", 503), 2);
  EXPECT_THAT(outcome(*updater()).Error, HasSubstr("HTTP 503"));
  server->forget();
  EXPECT_EQ(outcome(*updater()).Status, "ready");
  // The 100,000 bytes outlived both refusals, since a part is emptied only when a 200 arrives.
  EXPECT_TRUE(server->requests().back().header("Range").starts_with("bytes="));
}

TEST_F(Updates, TwoCopiesInstallOneFile) {
  // Keeps the first copy in the middle of its download, with the part held, while the second one
  // begins.
  holdsBack = true;
  const auto first = updater(), second = updater();
  first->Check(context);
  while (downloads() == 0) std::this_thread::sleep_for(1ms);
  second->Check(context);
  std::this_thread::sleep_for(30ms);  // time enough for a second download, if there were one
  holdsBack = false;
  first->Wait();
  second->Wait();
  EXPECT_EQ(first->State().Status, "ready") << first->State().Error;
  EXPECT_EQ(second->State().Status, "ready") << second->State().Error;
  EXPECT_TRUE(installed() == program);
  // The second copy found the part held and became ready with what the first one had loaded.
  EXPECT_EQ(downloads(), 1);
  EXPECT_THAT(besides(), testing::IsEmpty());
}

TEST_F(Updates, AnotherCopysNewerVersionStays) {
  // As long as the test is inside the gate, an updater can load the new version but not install
  // it.
  auto application = *applying.enter(context);
  const auto slow = updater();
  slow->Check(context);
  while (slow->State().Status != "waiting") std::this_thread::sleep_for(1ms);
  // The other copy has installed the next version. (It waits for this one; an older program doesn't.)
  ASSERT_TRUE(files::writeAtomic(image, "the newest version", 0755));
  // The attribute is how the waiting copy learns that the file is newer than its own 1.1.0.
  WriteVersion(Descriptor(::open(image.c_str(), O_RDONLY)), "1.2.0");
  // Without attributes the version can't be told from the file, and the rest would prove nothing.
  if (ReadVersion(image).empty()) GTEST_SKIP() << "this disk keeps no attributes";
  // Lets the slow copy go on to installing, where it has to notice the newer file.
  application.release();
  slow->Wait();
  EXPECT_EQ(slow->State().LatestVersion, "1.2.0");
  EXPECT_TRUE(slow->Ready());
  // The staged 1.1.0 wasn't put over 1.2.0, and the next line shows that it was cleared away.
  EXPECT_EQ(installed(), "the newest version");
  EXPECT_THAT(besides(), testing::IsEmpty());
}

TEST_F(Updates, WhatIsReadyStaysReady) {
  const auto updates = updater();
  ASSERT_EQ(outcome(*updates).Status, "ready");
  // Keeps the first program for the comparison below, while the server already offers the next one
  // of 200,014 bytes.
  const std::string before = std::exchange(program, std::string(200'000, 'm') + "newest version");
  publish("1.2.0");
  // The manifest of 1.2.0 arrives but its file doesn't.
  server->prescribe("/quillon.AppImage", {.Status = 500});
  State state = outcome(*updates);
  // Three fields in one comparison: "ready", "1.1.0" and "restart". The failed update must not
  // hide the one that is installed.
  EXPECT_EQ(state.Status + state.LatestVersion + state.Action, "ready1.1.0restart");
  EXPECT_TRUE(updates->Ready());
  EXPECT_TRUE(installed() == before);
  // Stops the transfer of 1.2.0, so that the state can be looked at while it is under way.
  holdsBack = true;
  updates->Check(context);
  EXPECT_EQ(updates->State().LatestVersion, "1.1.0");
  EXPECT_TRUE(updates->Ready()) << "while the next one is loaded";
  holdsBack = false;
  updates->Wait();
  state = updates->State();
  EXPECT_EQ(state.Status + state.LatestVersion, "ready1.2.0");
  EXPECT_TRUE(installed() == program);

  // Nobody is led into a program that can't start.
  ASSERT_TRUE(files::writeAtomic(image, program.substr(0, 100'000), 0755));
  // Ready looks at the file on the disk, not just at the state: 100,000 bytes are there instead of
  // 200,014.
  EXPECT_FALSE(updates->Ready());
  EXPECT_THAT(updates->State().Error, HasSubstr("changed since it was downloaded"));
  // The next check loads the version again and so repairs the file.
  EXPECT_EQ(outcome(*updates).Status, "ready");
  EXPECT_TRUE(installed() == program);
}

TEST_F(Updates, AWrongFileIsAskedForLessAndLessOften) {
  // After publish(), so every complete download ends with the wrong digest.
  program.back() = '!';
  Updater updates({.CurrentVersion = "1.0.0",
                   .PublicKey = key.publicKey(),
                   .ManifestURL = address() + "/latest.json",
                   .Install = {"appimage", image},
                   .HTTP = http.get(),
                   .Interval = 5ms,
                   .FirstDelay = 1ms});
  // With looks 5 ms apart, the loop below sees many rounds in a short time.
  updates.Start(true);
  while (server->count("/latest.json") < 60) std::this_thread::sleep_for(1ms);
  // It does try again, but far less often than it reads the manifest: without growing pauses there
  // would be about one download for each of the 60 looks.
  EXPECT_GE(downloads(), 2);
  EXPECT_LE(downloads(), 20);
  while (!text::contains(updates.State().Error, "SHA-256 mismatch")) std::this_thread::sleep_for(1ms);
  updates.Stop();
}

TEST_F(Updates, FollowsTheProgramWhereTheUserMovesIt) {
  const auto updates = updater();
  const files::fs::path before = image;
  // From here on installed() reads the new place, while the updater was given the old path.
  image = folder.path() / "programs" / "Quillon.AppImage";
  ASSERT_TRUE(files::makeFolders(image.parent_path()));
  ASSERT_TRUE(files::rename(before, image));
  EXPECT_EQ(outcome(*updates).Status, "ready");
  EXPECT_TRUE(installed() == program);
  EXPECT_FALSE(files::exists(before));

  // Made before the file is removed, so that it starts from an image that exists and then loses
  // it.
  const auto deserted = updater();
  ASSERT_TRUE(files::remove(image));
  const State state = outcome(*deserted);
  // Not an error: the new version exists, and the note tells the user how to get it.
  EXPECT_EQ(state.Status, "available");
  EXPECT_THAT(state.Note, HasSubstr("no longer where it was"));
  // Nothing is installed at a place that the user has emptied.
  EXPECT_FALSE(files::exists(image));
}

TEST_F(Updates, NothingIsLeftBesideTheProgram) {
  {
    const auto application = *applying.enter(context);
    const auto updates = updater();
    updates->Check(context);
    while (updates->State().Status != "waiting") std::this_thread::sleep_for(1ms);
    // Stopped between download and installation, which leaves the complete file in its staging
    // place.
    updates->Stop();
  }
  // The name that StagePath makes, with no ".part" beside it: a finished part is renamed to this.
  EXPECT_THAT(besides(), testing::ElementsAre(".Quillon.AppImage.update"));
  // Equal to the running version, so there is nothing to install and the staged file has no use
  // any more.
  publish("1.0.0");  // the new version was taken back, or the user has got it himself
  EXPECT_EQ(outcome(*updater()).Status, "up_to_date");
  EXPECT_THAT(besides(), testing::IsEmpty());
}

TEST_F(Updates, WaitsWhileApplicationsAreSent) {
  auto application = *applying.enter(context);
  const auto quits = updater();
  quits->Check(context);
  while (quits->State().Status != "waiting") std::this_thread::sleep_for(1ms);
  // The first updater only has to leave a complete staged file behind. The second one should find
  // it.
  quits->Stop();
  server->forget();
  const auto updates = updater();
  updates->Check(context);
  while (updates->State().Status != "waiting") std::this_thread::sleep_for(1ms);
  EXPECT_EQ(installed(), "old version");
  // A check during the wait answers with the present state instead of starting over.
  EXPECT_EQ(updates->Check(context).Status, "waiting");  // asks nothing meanwhile
  application.release();
  updates->Wait();
  EXPECT_EQ(updates->State().Status, "ready");
  // The staged file had the right size and digest, so it was taken without a request.
  EXPECT_EQ(server->count("/quillon.AppImage"), 0) << "it was there already";
}

TEST_F(Updates, LeavesTheOldVersionWhenTheDiskIsFull) {
  // A disk of its own, small enough to be filled by the test without touching the real one.
  const SmallDisk disk;
  if (disk.Path().empty()) GTEST_SKIP() << "no disk can be mounted here";
  image = disk.Path() / "Quillon.AppImage";
  const files::fs::path films = disk.Path() / "films";
  ASSERT_TRUE(files::writeAtomic(image, "old version", 0755));
  // 819,200 bytes leave too little room for the program's 300,011, but enough for the letter of
  // 102,400 below.
  ASSERT_TRUE(files::writeAtomic(films, std::string(800 << 10, 'x')));
  const State state = outcome(*updater());
  EXPECT_EQ(state.Status, "error");
  EXPECT_THAT(state.Error, HasSubstr("no space left on device"));
  EXPECT_EQ(installed(), "old version");
  // Fits only if the failed download gave back what it had taken.
  EXPECT_TRUE(files::writeAtomic(disk.Path() / "letter", std::string(100 << 10, 'x'))) << "it took what was left";
  ASSERT_TRUE(files::remove(disk.Path() / "letter"));
  // Now the free space is compared beforehand, since no room can be reserved.
  takesNoRoomAhead = true;  // not every disk can
  EXPECT_THAT(outcome(*updater()).Error, HasSubstr("no space left on device"));
  EXPECT_TRUE(files::writeAtomic(disk.Path() / "letter", std::string(100 << 10, 'x'))) << "it took what was left";
  ASSERT_TRUE(files::remove(disk.Path() / "letter"));
  // Others fill the disk while the download is under way.
  ASSERT_TRUE(files::remove(films));
  // The download starts with enough free space and nothing reserved. The films are written before
  // the server sends the file, so the lack of room shows only in the middle of writing.
  holdsBack = true;
  const auto updates = updater();
  updates->Check(context);
  while (downloads() == 0) std::this_thread::sleep_for(1ms);
  ASSERT_TRUE(files::writeAtomic(films, std::string(800 << 10, 'x')));
  holdsBack = false;
  updates->Wait();
  EXPECT_THAT(updates->State().Error, HasSubstr("no space left on device"));
  // On ENOSPC the part is cut back to its length before this attempt, which frees the room again.
  EXPECT_TRUE(files::writeAtomic(disk.Path() / "letter", std::string(100 << 10, 'x'))) << "it took what was left";
  takesNoRoomAhead = false;
  ASSERT_TRUE(files::remove(films));
  // With the films gone, the same update succeeds: the failures left nothing that stands in its
  // way.
  EXPECT_EQ(outcome(*updater()).Status, "ready");
  EXPECT_TRUE(installed() == program);
}

TEST_F(Updates, LeavesToTheUserWhatItCannotDo) {
  const State state = outcome(*updater("tarball"));
  EXPECT_EQ(state.Status, "available");
  EXPECT_EQ(state.Action, "download");
  EXPECT_THAT(state.Note, HasSubstr("release page"));
  // What can't be installed isn't loaded either.
  EXPECT_EQ(server->count("/quillon.AppImage"), 0);

  // Has no HTTP client: the reason for being disabled is known without asking anyone.
  const Updater development(
      {.CurrentVersion = "dev", .PublicKey = key.publicKey(), .ManifestURL = "https://a.example"});
  EXPECT_EQ(development.State().DisabledReason, "This is a development build (dev): it does not update itself.");
  // Without a public key no manifest could be verified, so this one is disabled too.
  const Updater keyless({.CurrentVersion = "1.0.0", .ManifestURL = "https://a.example"});
  EXPECT_EQ(keyless.State().Status, "disabled");
}

// The running version equals the published one, so a look never leads to a download and the next
// can follow after 1 ms.
TEST_F(Updates, LooksByItselfAndStopsAtOnce) {
  Updater updates({.CurrentVersion = "1.1.0",
                   .PublicKey = key.publicKey(),
                   .ManifestURL = address() + "/latest.json",
                   .Install = {"appimage", image},
                   .HTTP = http.get(),
                   .Interval = 1ms,
                   .FirstDelay = 1ms});
  updates.Start(false);
  EXPECT_EQ(updates.State().Status, "idle");
  // Turned on after Start, it has to take effect without a restart; the loop below would hang
  // otherwise.
  updates.SetAutoCheck(true);
  while (server->count("/latest.json") < 3) std::this_thread::sleep_for(1ms);
  updates.Stop();
}

TEST(Installation, IsTakenFromItsOwnAppImage) {
  const auto folder = *files::TemporaryFolder::create();
  const std::string image = (folder.path() / "Other.AppImage").string();
  // Detect accepts APPIMAGE only if a regular file is there.
  ASSERT_TRUE(files::writeAtomic(image, "x"));
  // With std::less<> the map can be searched by a string_view, without making a string first.
  std::map<std::string, std::string, std::less<>> variables{{"APPIMAGE", image}};
  const auto kind = [&](const char* executable) {
    return Detect(executable,
                  [&](std::string_view name) {
                    const auto found = variables.find(name);
                    return found == variables.end() ? std::string() : found->second;
                  })
        .Kind;
  };
  // Without APPDIR there is nothing to compare with, and APPIMAGE alone decides.
  EXPECT_EQ(kind("/tmp/mount/usr/bin/quillon"), "appimage");
  variables["APPDIR"] = "/tmp/mount";
  EXPECT_EQ(kind("/tmp/mount/usr/bin/quillon"), "appimage");
  EXPECT_EQ(kind("/opt/quillon/quillon"), "tarball");  // started from a terminal that is an AppImage itself
  // An absolute path, but no file: the executable lies in the mount folder and still counts as a
  // tarball.
  variables["APPIMAGE"] = image + ".gone";
  EXPECT_EQ(kind("/tmp/mount/usr/bin/quillon"), "tarball");
}

}  // namespace
}  // namespace quillon::update
