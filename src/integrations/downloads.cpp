#include "integrations/downloads.h"

#include "base/task.h"
#include "base/text.h"
#include "net/download.h"
#include "tasks/refusal.h"

namespace quillon::integrations {
namespace {

constexpr Duration timeLimit = 60s, answerLimit = 15s;

const Error notDownloaded{"adapter download requires an HTTPS URL without credentials or fragments"};

bool mayBeDownloaded(const Url& url) {
  return url.Scheme == "https" && !url.hostName().empty() && !url.HasUser && url.RawFragment.empty() &&
         url.Opaque.empty();
}

// The same failure, which also says that the network is to blame.
Error ofNetwork(const Error& cause) {
  if (cause.is(ErrCancelled) || cause.is(ErrDeadline)) return cause;
  return Error(cause.text(), {cause, tasks::ErrUnreachable});
}

}  // namespace

Result<void> CheckDownloadURL(std::string_view address) {
  const auto url = Url::parse(address);
  if (url && mayBeDownloaded(*url)) return {};
  return fail(notDownloaded);
}

Result<std::string> Fetch(const Context& context, net::Client& http, std::string_view address, size_t limit,
                          std::string_view token) {
  TRY(CheckDownloadURL(address));
  net::Request request{
      .Url = std::string(address), .BodyLimit = limit, .HeadTimeout = answerLimit, .Timeout = timeLimit};
  if (!token.empty()) request.Headers.push_back({"Authorization", "Bearer " + std::string(token)});
  const auto response = net::Download(context, http, std::move(request), [](const Url& next) -> Result<void> {
    if (mayBeDownloaded(next)) return {};
    return fail(notDownloaded);
  });
  if (!response) return fail(response.error().is(net::ErrRedirect) ? response.error() : ofNetwork(response.error()));
  if (response->Status != 200) return fail(Error::of(StatusError{response->Status}));
  if (response->Truncated) return fail("download exceeds size limit");
  if (response->BodyError) return fail(ofNetwork(*response->BodyError));
  return response->Body;
}

// ---- the account's token ------------------------------------------------------------------------------------------

namespace {

class OfAccount final : public Credentials {
 public:
  explicit OfAccount(std::shared_ptr<api::Client> client) : client_(std::move(client)) {}

  Result<std::string> Token(const Context& context, const Url& address) override {
    const api::Credentials now = client_->Credentials();
    if (!isService(now, address)) return std::string();
    if (!now.Token.empty()) return now.Token;
    const auto session = TRY(signedIn(now));
    return orSignIn(session->Token(context));
  }
  Result<std::string> Refresh(const Context& context, const Url& address, std::string_view refused) override {
    const api::Credentials now = client_->Credentials();
    if (!isService(now, address) || !now.Token.empty()) return fail(ErrSignInToDownload);
    const auto session = TRY(signedIn(now));
    return orSignIn(session->Refresh(context, refused));
  }

 private:
  static bool isService(const api::Credentials& now, const Url& address) {
    const auto base = Url::parse(now.BaseURL);
    return base && text::equalFold(base->Scheme, address.Scheme) && text::equalFold(base->Host, address.Host);
  }
  static Result<std::shared_ptr<api::TokenSource>> signedIn(const api::Credentials& now) {
    if (!now.Session || !now.Session->SignedIn()) return fail(ErrSignInToDownload);
    const auto base = now.Session->BaseURL();
    if (base && text::trimRightOf(*base, "/") != text::trimRightOf(now.BaseURL, "/")) return fail(ErrSignInToDownload);
    return now.Session;
  }
  static Result<std::string> orSignIn(Result<std::string> token) {
    if (!token && (token.error().is(tasks::ErrNotSignedIn) || token.error().is(tasks::ErrSignedOut)))
      return fail(Error(token.error().text(), {token.error(), ErrSignInToDownload}));
    return token;
  }

  const std::shared_ptr<api::Client> client_;
};

class ByTurns final : public Credentials {
 public:
  explicit ByTurns(std::shared_ptr<Credentials> credentials) : credentials_(std::move(credentials)) {}
  Result<std::string> Token(const Context& context, const Url& address) override {
    const Turn::Hold turn = TRY(turn_.take(context));
    return credentials_->Token(context, address);
  }
  Result<std::string> Refresh(const Context& context, const Url& address, std::string_view refused) override {
    const Turn::Hold turn = TRY(turn_.take(context));
    return credentials_->Refresh(context, address, refused);
  }

 private:
  const std::shared_ptr<Credentials> credentials_;
  Turn turn_;
};

}  // namespace

std::unique_ptr<Credentials> InTurn(std::shared_ptr<Credentials> credentials) {
  return std::make_unique<ByTurns>(std::move(credentials));
}

std::shared_ptr<Credentials> AccountCredentials(std::shared_ptr<api::Client> client) {
  return std::make_shared<OfAccount>(std::move(client));
}

Result<std::string> FetchPackage(const Context& context, net::Client& http, Credentials* credentials,
                                 std::string_view address, size_t limit) {
  const Url url = TRY(Url::parse(address));
  std::string token;
  if (credentials) {
    auto current = credentials->Token(context, url);
    if (!current && !current.error().is(ErrSignInToDownload)) return fail(current.error());
    if (current) token = *std::move(current);
  }
  const auto refused = [](const Result<std::string>& answer) {
    if (answer) return false;
    const auto* status = answer.error().as<StatusError>();
    return status && status->Code == 401;
  };
  auto answer = Fetch(context, http, address, limit, token);
  if (refused(answer) && !token.empty()) {
    const auto renewed = credentials->Refresh(context, url, token);
    if (!renewed) {
      const Error& cause = renewed.error();
      if (cause.is(ErrSignInToDownload) || context.ended() || cause.is(tasks::ErrUnreachable)) return fail(cause);
      return fail("{}: {}", ErrSignInToDownload, cause);
    }
    answer = Fetch(context, http, address, limit, *renewed);
  }
  if (refused(answer)) return fail("{} ({})", ErrSignInToDownload, answer.error());
  return answer;
}

}  // namespace quillon::integrations
