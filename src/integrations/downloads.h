#pragma once
// Downloads over HTTPS alone. The account's token goes to the Quillon service and nowhere else, also when a server
// sends the download on to another address.
#include <memory>
#include <string>
#include <string_view>

#include "api/client.h"
#include "base/context.h"
#include "base/url.h"
#include "net/http.h"

namespace quillon::integrations {

inline const Error ErrSignInToDownload{"sign in to download integration recipes"};

// An answer other than 200.
struct StatusError {
  int Code = 0;
  std::string text() const { return fmt::format("download returned HTTP {}", Code); }
};

// Whether this address may be downloaded: https, a host, neither login nor fragment.
Result<void> CheckDownloadURL(std::string_view address);

// One bounded download of at most `limit` bytes, at most four redirects and 60 seconds; who doesn't answer is given up
// after 15. The token may be empty. A failure of the network itself wraps tasks::ErrUnreachable.
Result<std::string> Fetch(const Context& context, net::Client& http, std::string_view address, size_t limit,
                          std::string_view token = {});

// Who supplies the tokens for downloads.
class Credentials {
 public:
  virtual ~Credentials() = default;
  // For this address: empty when it isn't the service's, ErrSignInToDownload when nobody is signed in.
  virtual Result<std::string> Token(const Context& context, const Url& address) = 0;
  // Another one than that which was refused.
  virtual Result<std::string> Refresh(const Context& context, const Url& address, std::string_view refused) = 0;
};
// The same, asked by one download at a time: the next one finds a renewed token.
std::unique_ptr<Credentials> InTurn(std::shared_ptr<Credentials> credentials);
// Those of the program's account.
std::shared_ptr<Credentials> AccountCredentials(std::shared_ptr<api::Client> client);

// The same with the account's token, which is renewed once when it is refused. A download that lacks a sign-in fails
// with ErrSignInToDownload. Without credentials no token is sent.
Result<std::string> FetchPackage(const Context& context, net::Client& http, Credentials* credentials,
                                 std::string_view address, size_t limit);

}  // namespace quillon::integrations
