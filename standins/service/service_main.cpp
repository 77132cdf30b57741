// The local stand-in for the Quillon service as a program of its own. See README.md.
#include <csignal>
#include <cstdio>
#include <ctime>

#include "base/text.h"
#include "service/service.h"

using namespace quillon;

namespace {

// The text doubles as the list of accepted options: main looks up each given name in it, with two
// spaces before and one after. An option must therefore stand here, indented by two spaces and
// followed by its placeholder, or main refuses it.
constexpr std::string_view usage = R"(Usage: quillon-service [options]
A local stand-in for the Quillon service.

  --port N           where it listens (8080)
  --tls-port N       where it answers the same over TLS; needs --certificates
  --certificates DIR its certificate authority; DIR/ca.pem is what SSL_CERT_FILE names
  --data DIR         keep the accounts there between runs
  --recipes DIR      the site descriptions of the program's build
  --public DIR       further files below /downloads
  --release VERSION=FILE
                     publish this AppImage as a newer version of the program
  --environment FILE write there, for a shell, how the program reaches this service
                     and whose signatures it may trust
  --boards FILE      imitated job boards to pick from: a JSON list of
                     {"source","slug","company","industry","families","countries"}.
                     Only with them it invents postings for searches
  --session FILE     sign the program in with the ready account, unless it has a sign-in
                     for this address; FILE is its session.json, which counts where the
                     desktop's keyring holds none
)";

// Returns 1 so that main can end with it in the same statement. A wrong command line ends with 2
// instead.
int complain(std::string_view message) {
  fmt::print(stderr, "quillon-service: {}\n", message);
  return 1;
}

}  // namespace

int main(int argc, char** argv) {
  // A client that closes its connection early would otherwise end the whole process with the next
  // write to it; ignored, the signal leaves only a failed write.
  std::signal(SIGPIPE, SIG_IGN);
  sigset_t ends;
  sigemptyset(&ends);
  sigaddset(&ends, SIGINT);
  sigaddset(&ends, SIGTERM);
  pthread_sigmask(SIG_BLOCK, &ends, nullptr);  // every thread inherits it; the main one waits for them below

  standins::Service::Options options{.Port = 8080, .Version = QUILLON_VERSION, .Remembered = 200};
  std::map<std::string, std::string> given;
  // Options come in pairs of name and value, so the body advances i once more. If a name is given
  // twice, the later value counts. "--help" ends the program only where a name is expected; as the
  // value of another option it is taken as that value.
  for (int i = 1; i < argc; ++i) {
    const std::string name = argv[i];
    if (name == "--help") return fmt::print("{}", usage), 0;
    if (!text::contains(usage, "  " + name + " ") || i + 1 == argc) return fmt::print(stderr, "{}", usage), 2;
    given[name] = argv[++i];
  }
  // What is no number becomes -1, which the range check below refuses; 0 passes that check.
  if (given.contains("--port")) options.Port = int(text::integer(given["--port"]).value_or(-1));
  if (options.Port < 0 || options.Port > 65535) return complain("--port needs a number");
  // Reading with [] adds an empty entry for an option that wasn't given, after which contains()
  // would be true for it. So --certificates and --boards are asked for with contains() before
  // anything reads them this way.
  options.TlsPort = int(text::integer(given["--tls-port"]).value_or(0));
  options.Data = given["--data"];
  options.Recipes = given["--recipes"];
  options.Public = given["--public"];
  if (given.contains("--certificates")) {
    auto authority = standins::Authority::open(given["--certificates"]);
    if (!authority) return complain(authority.error().text());
    options.Certificates = std::move(*authority);
  }
  options.Invents = given.contains("--boards");
  if (options.Invents) {
    const auto content = files::read(given["--boards"]);
    if (!content) return complain(content.error().text());
    auto boards = json::read<std::vector<standins::KnownBoard>>(*content);
    if (!boards) return complain(boards.error().text());
    options.Boards = std::move(*boards);
  }
  // The options are moved away here; whatever is needed later comes from the service or from the
  // given options.
  const auto service = standins::Service::Start(std::move(options));
  if (!service) return complain(service.error().text());
  // "1.2=/tmp/new.AppImage" gives the version 1.2 and the file /tmp/new.AppImage. An option that
  // wasn't given is an empty text without "=", so nothing is published.
  if (const auto release = text::cut(given["--release"], "="); release.found) {
    const auto published =
        (*service)->Releases().Publish({.Version = std::string(release.before), .File = std::string(release.after)});
    if (!published) return complain(published.error().text());
  }
  if (const std::string session = given["--session"]; !session.empty()) {
    // A locked keyring stays so: there is no window yet that could tell for whom its password is asked.
    const auto done = (*service)->SignProgramIn(
        std::make_shared<auth::SystemKeychain>(Context(), auth::SystemKeychain::Unlocking::never), session);
    if (!done) return complain(done.error().text());
  }
  // Written only now because addresses and keys are asked from the running service.
  if (const std::string file = given["--environment"]; !file.empty()) {
    const standins::Publisher& publisher = (*service)->Publisher();
    const auto written = files::writeAtomic(
        file, fmt::format("export QUILLON_API_URL={}\nexport QUILLON_ADAPTER_KEYS={}\n"
                          "export QUILLON_ADAPTER_TIMESTAMP_KEYS={}\nexport QUILLON_UPDATE_KEY={}\n"
                          "export QUILLON_UPDATE_URL={}/downloads/latest.json\n",
                          (*service)->ProgramAddress(), publisher.ReleaseKeys(), publisher.TimestampKeys(),
                          (*service)->Releases().Key(), (*service)->ProgramAddress()));
    if (!written) return complain(written.error().text());
  }
  fmt::print("A stand-in for the Quillon service listens at {}", (*service)->Address());
  if ((*service)->TLS()) fmt::print(" and {}", (*service)->TLS()->address());
  fmt::print(".\nSign in as {} with the password \"{}\".\n", standins::Service::Email, standins::Service::Password);
  if (!given.contains("--boards"))
    fmt::print(
        "It knows {} public job boards and nothing of the rest of the web; another board comes with a job that is "
        "added by its link.\n",
        standins::PublicBoards().size());
  // Into a pipe or a file the output is buffered in full, and the process waits from here on:
  // without this a script reading it would not see the address.
  std::fflush(stdout);
  int signal = 0;
  // Both signals have been blocked since the start, so one that came while the service was
  // starting is still pending and ends the wait at once. Returning then destroys the service in
  // the ordinary way.
  sigwait(&ends, &signal);
  return 0;
}
