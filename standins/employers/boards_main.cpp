// The imitated job boards with the forms behind their postings, as a program: a proxy that answers for their real host
// names.
#include <csignal>
#include <cstdio>

#include "base/text.h"
#include "employers/employers.h"
#include "linkedin_site.h"

using namespace quillon;

namespace {

// Print this through "{}" and not as a format itself, since the braces in the description of
// --list would be taken for fields. The "ten answers" of --spoil are the 10 passed to Spoil in
// main, and the two must change together.
constexpr std::string_view usage = R"(Usage: quillon-boards --certificates DIR [options]
A proxy that answers for the hosts of all job sources, with invented postings, and for the
employers' forms behind them; and for LinkedIn. The README.md files of standins/employers and
standins/linkedin tell how to see what arrived.

  --certificates DIR its certificate authority; DIR/ca.pem is what SSL_CERT_FILE names
  --port N           where it listens; the system chooses otherwise
  --seed N           another market (1)
  --latency MS       how long every answer takes (0)
  --list FILE        write the market's boards there: a JSON list of
                     {"source","slug","company","families","countries"}
  --spoil KIND=MATCH the next ten answers of a host, or a host and a path ("*" at its
                     end stands for anything), go wrong: busy, gone, failing, hanging,
                     cut, broken-text or maintenance
  --relay HOST=URL   another stand-in that answers for this host
  --obstacle NAME    or NAME=MATCH: what stands in the way of applications, like code,
                     captcha, refused or cookies; README.md lists them

It prints its address, the certificate file, and the switches that lead a Chromium here,
each on a line of its own.
)";

int complain(std::string_view message) {
  fmt::print(stderr, "quillon-boards: {}\n", message);
  return 1;
}

struct ListedBoard {
  std::string Source, Slug, Company;
  std::vector<std::string> Families, Countries;
  // Self is a template parameter so that the same list of names can serve a constant board and one
  // that can be changed. The names are those that the usage text promises.
  static void fields(auto& self, auto&& field) {
    field("source", self.Source);
    field("slug", self.Slug);
    field("company", self.Company);
    field("families", self.Families);
    field("countries", self.Countries);
  }
};

std::string listOf(const standins::Market& market) {
  std::vector<ListedBoard> boards;
  for (const auto& company : market.companies()) {
    // The values go by position, in the order of the struct's members. The country is put in small
    // letters, "BR" as "br".
    ListedBoard board{company.Source, company.Slug, company.Name, {}, {text::lower(company.Home.CountryCode)}};
    // The set drops repeats and sorts: postings in data, engineering and data again give "data",
    // "engineering". Closed postings count too, and a company without postings gets an empty list.
    std::set<std::string> families;
    for (const auto& posting : company.Postings) families.insert(posting.Family);
    board.Families.assign(families.begin(), families.end());
    boards.push_back(std::move(board));
  }
  return json::writeIndented(boards);
}

}  // namespace

int main(int argc, char** argv) {
  // Otherwise writing to a connection that the other side has closed would end the whole program;
  // now the write just fails.
  std::signal(SIGPIPE, SIG_IGN);
  // This must be done before anything starts a thread. A thread that hadn't blocked these signals
  // could receive one, and its default action would end the process without the orderly way out
  // through sigwait.
  sigset_t ends;
  sigemptyset(&ends);
  sigaddset(&ends, SIGINT);
  sigaddset(&ends, SIGTERM);
  pthread_sigmask(SIG_BLOCK, &ends, nullptr);  // every thread inherits it; the main one waits for them below

  standins::Boards::Options options;
  standins::Server::Options where{.Remembered = 200};
  std::string list;
  std::vector<std::pair<standins::Mishap, std::string>> spoiled;
  std::vector<std::pair<standins::Obstacle, std::string>> obstacles;
  std::map<std::string, std::string, std::less<>> relays;
  for (int i = 1; i < argc; ++i) {
    const std::string_view name = argv[i];
    if (name == "--help") return fmt::print("{}", usage), 0;
    // Each option but --help takes a value, so a name in last place is an error. Misuse of this
    // kind ends with 2; what complain reports ends with 1.
    if (i + 1 == argc) return fmt::print(stderr, "{}", usage), 2;
    const std::string_view value = argv[++i];
    // Tried for every value, but looked at only after the options that take text have had their
    // turn.
    const auto number = text::integer(value);
    if (name == "--certificates") {
      auto authority = standins::Authority::open(files::fs::path(value));
      if (!authority) return complain(authority.error().text());
      where.Certificates = std::move(*authority);
    } else if (name == "--list") {
      list = value;
    } else if (name == "--spoil") {
      const auto parts = text::cut(value, "=");
      const auto mishap = standins::mishapOf(parts.before);
      if (!mishap || parts.after.empty()) return complain("--spoil needs a kind and a host, like busy=api.lever.co");
      spoiled.emplace_back(*mishap, parts.after);
    } else if (name == "--relay") {
      const auto parts = text::cut(value, "=");
      // The first --relay for a host wins, as emplace leaves an existing entry alone.
      relays.emplace(parts.before, parts.after);
    } else if (name == "--obstacle") {
      const auto parts = text::cut(value, "=");
      const auto obstacle = standins::obstacleOf(parts.before);
      if (!obstacle) return complain("--obstacle needs a name, like captcha or captcha=jobs.lever.co");
      // Without "=" the obstacle applies everywhere.
      obstacles.emplace_back(*obstacle, parts.found ? parts.after : "*");
    } else if (!number || *number < 0 || *number > 1'000'000) {
      // Numbers run from 0 to 1,000,000, so a negative seed or latency stops here.
      return fmt::print(stderr, "{}", usage), 2;
    } else if (name == "--port") {
      where.Port = int(*number);
    } else if (name == "--seed") {
      options.Market.Seed = uint64_t(*number);
    } else if (name == "--latency") {
      options.Latency = std::chrono::milliseconds(*number);
    } else {
      return fmt::print(stderr, "{}", usage), 2;
    }
  }
  if (!where.Certificates) return complain("--certificates is missing");
  standins::Boards boards(options);
  for (const auto& [mishap, match] : spoiled) boards.Spoil(match, mishap, 10);
  // Written before the server starts, so whoever waits for the printed address finds the list
  // complete.
  if (!list.empty())
    if (const auto done = files::writeAtomic(list, listOf(boards.TheMarket()), 0644); !done)
      return complain(done.error().text());
  standins::Employers employers(boards, where.Remembered);
  for (const auto& [obstacle, match] : obstacles) employers.Put(obstacle, match);
  standins::LinkedInSite linkedIn;
  // The handler refers to the locals above, so the server is declared after them and is destroyed
  // before them. A relay is looked up first and so takes a host away even from the sites imitated
  // here; employers gets whatever is left.
  const auto server = standins::Server::start(where, [&](const standins::Request& request) {
    if (const auto relay = relays.find(request.Host); relay != relays.end())
      return standins::relayed(request, relay->second);
    if (auto reply = linkedIn.Answer(request)) return *std::move(reply);
    return employers.Answer(request);
  });
  if (!server) return complain(server.error().text());
  fmt::print("{}\n{}\n{}\n", (*server)->address(), where.Certificates->certificateFile().string(),
             standins::BrowserSwitches(**server, *where.Certificates));
  // Output to a pipe is held in a buffer, and the main thread now sleeps until a signal comes.
  // Without the flush a program that started this one would wait in vain for the address.
  std::fflush(stdout);
  int signal = 0;
  // Returning from main, instead of dying of the signal, lets the destructors run.
  sigwait(&ends, &signal);
  return 0;
}
