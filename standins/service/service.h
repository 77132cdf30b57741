#pragma once
// A stand-in for the Quillon service that keeps its whole contract on this computer: sign-in, account, profile copy,
// boards, titles and every task. It holds no intelligence: its judgement is made from the words, years and places that
// a profile and a posting share, so the same request always gets the same answer. It says openly what it is.
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "auth/keyring.h"
#include "server/server.h"
#include "service/board_book.h"
#include "service/publisher.h"
#include "service/releases.h"

namespace quillon::standins {

class Accounts;

class Service {
 public:
  // The account that is always there: the person whose LinkedIn profile and résumé are imitated, too.
  static constexpr std::string_view Email = "nora.vale@example.com", Name = "Nora Vale", Password = "local stand-in";
  static constexpr std::string_view Key =
      "ql_live_LocalStandInAccountLocalStandIn0";  // asks as this account, without a sign-in

  struct Options {
    int Port = 0;                             // 0: the system chooses
    std::shared_ptr<Authority> Certificates;  // with them a second port answers the same over TLS
    int TlsPort = 0;
    files::fs::path Data;     // where the accounts are kept; empty: nowhere
    files::fs::path Recipes;  // the site descriptions of the program's build, served under /adapters
    files::fs::path Public;   // further files, of /downloads
    std::string Version;      // the program's newest, until another is published; empty: nothing is announced
    // Whether the job market is an imitation: boards to pick from, beside public ones with remote jobs of many
    // employers, and invented postings for searches. Otherwise the public boards are picked from, and there are no
    // searches.
    bool Invents = true;
    std::vector<KnownBoard> Boards;
    int64_t TokenSeconds = 900;    // how long an access token lasts
    size_t Remembered = SIZE_MAX;  // requests that can be read back
  };
  static Result<std::unique_ptr<Service>> Start(Options options);
  ~Service();

  std::string Address() const { return http_->address(); }
  std::string ProgramAddress() const;  // what the program is to be told: over TLS when there are certificates
  // What was asked, and what the next call of a path gets: any answer, delay or cut connection.
  Server& HTTP() { return *http_; }
  Server* TLS() { return tls_.get(); }  // null without certificates
  standins::Publisher& Publisher() { return publisher_; }
  standins::Releases& Releases() { return releases_; }
  // The same for a request that came another way: through a proxy that answers for several hosts, for example.
  Reply Answer(const Request& request);

  void ExpireAccessTokens();
  // A second computer of an account: its changes are laid over the profile copy. Answers the copy's snapshot, which is
  // empty when there is none.
  std::string ChangeProfile(std::string_view change, std::string_view email = Email);
  std::string ProfileCopy(std::string_view email = Email);
  // The copy is this one again, as after a backup.
  void ReturnProfile(std::string snapshot, std::string_view email = Email);
  // What the program keeps in its session.json for this address, with the ready account signed in.
  std::string StoredSignIn(const std::string& deviceName);
  // Signs the program in before it starts, where it will look: in the keyring, then in its session.json. A sign-in that
  // it has stays, whoever's it is and whatever became of this service's data. Without one it gets the ready account's.
  Result<void> SignProgramIn(std::shared_ptr<auth::Keychain> keychain, const files::fs::path& session);

 private:
  explicit Service(Options options);
  std::string localAddress() const;  // that every browser reaches
  Reply task(const Request& request, std::string_view name, const std::string& address);
  Reply boards(const Request& request);
  Reply file(const Request& request);
  Reply control(const Request& request);
  std::string listRequests() const;
  std::vector<Server*> servers() const;  // one or both

  const Options options_;
  std::unique_ptr<Accounts> accounts_;
  standins::Publisher publisher_;
  standins::Releases releases_;
  BoardBook boards_;
  std::mutex mutex_;
  // What résumés said beside the profile, by the candidate's name and the source: the next review asks about it.
  std::map<std::pair<std::string, std::string>, std::vector<std::string>> remarks_;
  int feedback_ = 0;
  std::unique_ptr<Server> http_, tls_;  // last: they call everything above
};

}  // namespace quillon::standins
