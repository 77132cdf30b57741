// Updates of the program and of its site descriptions, one after the other, while at random moments copies of the
// program are started and killed, the network breaks and others fill the disk. Whatever happened, the next start works,
// and with nothing older than any copy has had before.
#include <gmock/gmock.h>
#include <sys/statvfs.h>

#include "adapters/application_sites.h"
#include "base/digest.h"
#include "base/drawn.h"
#include "base/small_disk.h"
#include "base/text.h"
#include "integrations/test_outside.h"
#include "service/releases.h"

namespace quillon {
namespace {

using standins::Reply;
using Versions = std::map<std::string, std::string, std::less<>>;

constexpr std::string_view host = "service.quillon";
constexpr size_t programSize = 12 << 20;  // so that its download takes a moment

// What has a version: the program, the sites that it knows, and one that is published here.
size_t parts() { return adapters::ApplicationSites().size() + 2; }

// Takes its arguments in reading order and hands them to IsNewer the other way round. Where the
// two cannot be compared the answer is true, so a part that has lost its version counts as older
// and is reported as a loss.
bool isOlder(std::string_view version, std::string_view than) {
  return update::IsNewer(than, version).value_or(true);  // no version: a part of a program
}

class Mishaps : public testing::Test {
 protected:
  Mishaps() {
    environment.leadTo(*server, *authority);
    for (const auto& [name, value] : {std::pair<const char*, std::string>{"APPIMAGE", image},
                                      {"COPY_DATA", place / "data"},
                                      {"COPY_SERVICE", fmt::format("https://{}", host)},
                                      {"COPY_RELEASE_KEYS", publisher.ReleaseKeys()},
                                      {"COPY_TIMESTAMP_KEYS", publisher.TimestampKeys()},
                                      {"COPY_UPDATE_KEY", releases.Key()}})
      environment.set(name, value);
    environment.set("APPDIR", std::nullopt);
  }

  // ---- the service
  Reply answer(standins::Request request) {
    // Answers run on the server's side while the test goes on with its own draws. The lock
    // therefore covers misfortune and brokenAnswers, and random is not touched in here.
    const std::lock_guard lock(breaking);
    if (misfortune() % 3 == 0) request.Headers.clear();  // not every server goes on in the middle
    // The publisher is asked first, and only its 404 passes the request on to the releases. When
    // neither knows the address, the 404 stays.
    Reply reply = publisher.Answer(request).value_or(Reply{.Status = 404});
    if (reply.Status == 404) reply = releases.Answer(request, fmt::format("https://{}", host)).value_or(reply);
    reply.Delay = std::chrono::milliseconds(misfortune() % 4 == 0 ? misfortune() % 300 : 0);
    if (!disconnects) return reply;
    // While the network is broken, half of the answers suffer: 0 drops the connection, 1 cuts the
    // body short, 2 and 3 leave it whole. The + 1 keeps the modulo from being zero for an empty
    // body.
    const unsigned draw = misfortune() % 4;
    reply.Drop = draw == 0;
    if (draw == 1) reply.CutAfter = misfortune() % (reply.Body.size() + 1);
    brokenAnswers += draw < 2;
    return reply;
  }
  // Each number gives a program of its own content and one size. Number 2 becomes 1.2.0: the
  // program is filled up to 12 MiB with the letter c, and the version follows, right-aligned in
  // the last 16 bytes. The recipe for acme changes its domain every five versions: 1 to 4 have
  // acme.com, 5 to 9 acme.org, 10 to 14 acme.com again.
  void publish(int number) {
    const std::string version = fmt::format("1.{}.0", number);
    std::string program = *files::read(COPY_PROGRAM);
    program.resize(programSize, char('a' + number % 26));
    ASSERT_TRUE(files::writeAtomic(next, program + fmt::format("{:>16}", version), 0755));
    ASSERT_TRUE(releases.Publish({.Version = version, .File = next}));
    std::string lever = *files::read(files::fs::path(QUILLON_RECIPES) / "lever.json");
    ASSERT_TRUE(publisher.Publish({standins::Publisher::AsVersion(std::move(lever), version)}));
    ASSERT_TRUE(publisher.Publish({integrations::Recipe(version, number / 5 % 2 ? "acme.org" : "acme.com")}));
    newest = {{"program", version}, {"firstparty.lever", version}, {"firstparty.acme", version}};
  }
  // The version goes into takenBack before it leaves newest, because the key is needed for the
  // lookup. From then on expectNothingLost lets this one version go back or vanish, and the
  // undisturbed check no longer asks for Lever until the next publish.
  void takeBackLever() {
    publisher.Change([&](adapters::Catalog& catalog) {
      catalog.Revocations.push_back(
          {"firstparty.lever", *adapters::ParseVersion(newest["firstparty.lever"]), "it failed", catalog.IssuedAt});
    });
    takenBack.insert(newest["firstparty.lever"]);
    newest.erase("firstparty.lever");
  }

  // ---- the computer
  void fill() {
    // Writes one file as large as the space that an ordinary user has left. Without a small disk
    // of its own this does nothing, as it would fill the disk of the whole machine.
    struct statvfs disk {};
    if (!small.Path().empty() && ::statvfs(place.c_str(), &disk) == 0)
      (void)files::writeAtomic(place / "films", std::string(disk.f_bavail * disk.f_frsize, 'x'));
  }
  void start() {
    // Appending lets several copies write into one file without overwriting each other's lines. It
    // becomes the standard output of the copy.
    const Descriptor told(::open((folder.path() / "told").c_str(), O_WRONLY | O_CREAT | O_APPEND | O_CLOEXEC, 0600));
    auto copy = Process::start({.Program = image, .Arguments = {"run"}, .Descriptors = {{1, told.get()}}});
    ASSERT_TRUE(copy) << copy.error().text();
    copies.push_back(std::move(*copy));
    ++figures[copies.size() > 1 ? "further copies" : "first copies"];
  }
  void kill() {
    // Without this, the modulo below would divide by zero.
    if (copies.empty()) return;
    copies.erase(copies.begin() + long(random() % copies.size()));  // without a warning
    ++figures["kills"];
  }
  void mishap() {
    // Of ten draws three start a copy, two kill one, one breaks the network, two mend it, one
    // fills the disk and one empties it. With three copies running, a start becomes a kill, so
    // there are no more than three at once.
    switch (random() % 10) {
      case 0:
      case 1:
      case 2: return copies.size() < 3 ? start() : kill();
      case 3:
      case 4: return kill();
      case 5: ++figures["broken networks"], disconnects = true; return;
      case 6:
      case 7: disconnects = false; return;
      case 8: ++figures["full disks"], fill(); return;
      default: (void)files::remove(place / "films");
    }
  }

  // What the installed program answers.
  Versions ask(const char* task) {
    const auto ended = run(Context().withTimeout(120s), {.Program = image, .Arguments = {task}});
    EXPECT_TRUE(ended) << ended.error().text();
    if (!ended) return {};
    EXPECT_EQ(ended->Status, 0) << ended->Err;
    return versions(ended->Out);
  }
  // Later lines overwrite earlier ones: "program 1.2.0" followed by "program 1.3.0" gives 1.3.0.
  // Lines without a space are left out.
  static Versions versions(std::string_view told) {  // the last word on each
    Versions found;
    for (const std::string_view line : text::split(told, "\n"))
      if (const auto cut = text::cut(line, " "); cut.found) found[std::string(cut.before)] = cut.after;
    return found;
  }
  // Compares with had, the highest versions seen so far. A part that is gone is compared as an
  // empty version. The text behind << is evaluated only on failure, so now.at("error") is reached
  // only when there is that entry.
  void expectNothingLost(const Versions& now, const std::string& when) {
    EXPECT_EQ(now.size(), parts()) << when;
    EXPECT_FALSE(now.contains("error")) << when << now.at("error");
    for (const auto& [what, version] : had)
      EXPECT_FALSE(!(what == "firstparty.lever" && takenBack.contains(version)) &&
                   isOlder(now.contains(what) ? now.at(what) : "", version))
          << when << ": " << what << " " << (now.contains(what) ? now.at(what) : "gone") << " after " << version;
  }

  std::mt19937 random = drawn();
  std::atomic<bool> disconnects = false;
  std::mutex breaking;  // over the next two
  std::mt19937 misfortune{random()};
  int brokenAnswers = 0;
  std::map<std::string, int> figures;
  Versions newest, had;
  std::set<std::string> takenBack;  // of Lever's

  const files::TemporaryFolder folder = *files::TemporaryFolder::create();
  const files::fs::path next = folder.path() / "next";  // the program's newest version
  // Two and a half programs and 8 MiB: 30 + 8 = 38 MiB.
  const SmallDisk small{fmt::format("{}", programSize * 5 / 2 + (8 << 20))};
  const files::fs::path place = small.Path().empty() ? folder.path() : small.Path(), image = place / "Quillon.AppImage";
  standins::Publisher publisher{{}, QUILLON_RECIPES};
  standins::Releases releases{{}, ""};
  std::shared_ptr<standins::Authority> authority = *standins::Authority::open(folder.path() / "authority");
  // Its handler uses the publisher, the releases and the lock, so it must be declared after them.
  // Members go in reverse order: first the copies, then the environment and the server, and only
  // then what the server answers from.
  std::unique_ptr<standins::Server> server =
      *standins::Server::start({.Certificates = authority, .Remembered = 10},
                               [this](const standins::Request& request) { return answer(request); });
  standins::Environment environment;
  std::vector<Process> copies;
};

TEST_F(Mishaps, TakeNothingAway) {
  const char* wanted = std::getenv("QUILLON_MISHAPS");
  const int updates = wanted ? std::atoi(wanted) : 5;
  publish(1);
  ASSERT_TRUE(files::writeAtomic(image, *files::read(next), 0755));
  ask("renew");
  had = ask("look");
  ASSERT_EQ(had.size(), parts());

  for (int number = 2; number < updates + 2 && !HasFailure(); ++number) {
    publish(number);
    const std::string when = fmt::format("update {}", number);
    // Kept apart from had, which is raised below by what the copies told. The figures at the end
    // of the round need the state from before it.
    const Versions before = had;
    start();
    if (random() % 2 == 0) start();
    for (unsigned i = 0, most = 3 + random() % 8; i < most; ++i) {
      std::this_thread::sleep_for(std::chrono::milliseconds(random() % 200));
      mishap();
    }
    while (!copies.empty()) kill();
    // What a killed copy has told counts as had, even if it lived only for a moment: if it said
    // 1.3.0, the next start may not fall back to 1.2.0. The file is then removed, so that the next
    // round reads only its own copies.
    for (const auto& [what, version] : versions(*files::read(folder.path() / "told")))
      if (what != "error" && isOlder(had[what], version)) had[what] = version;
    (void)files::remove(folder.path() / "told");
    Versions now = ask("look");  // also on a full disk
    expectNothingLost(now, when);
    for (const char* what : {"program", "firstparty.lever", "firstparty.acme"})
      figures[fmt::format("updates of {} amid it all", what)] += isOlder(before.at(what), now[what]);
    had = now;

    (void)files::remove(place / "films");
    disconnects = false;
    // Version 1.7.0 is the first to be taken back, so the default of five updates, which ends at
    // 1.6.0, never comes here.
    if (number % 7 == 0) takeBackLever();
    // Two rounds in three go straight on to the next update, with whatever the mishaps left
    // behind. The last round always gets its undisturbed renewal.
    if (random() % 3 > 0 && number != updates + 1) continue;
    ask("renew");
    now = ask("renew");  // by the new one
    expectNothingLost(now, when);
    for (const auto& [what, version] : newest) EXPECT_EQ(now[what], version) << when << ", undisturbed";
    // Nothing but the program and its data may be left on the small disk, so half-finished
    // downloads show up here. In the ordinary temporary folder the test's own files lie beside
    // them, and the check passes.
    for (const auto& entry : files::fs::directory_iterator(place))
      EXPECT_TRUE(entry.path() == image || entry.path().filename() == "data" || place == folder.path()) << entry.path();
    had = now;
    ++figures["undisturbed updates"];
  }
  figures["broken answers"] = brokenAnswers;
  for (const auto& [what, count] : figures) std::cout << what << ": " << count << "\n";
}

}  // namespace
}  // namespace quillon
