#include "api/client.h"

#include "api/address.h"
#include "api/client_internal.h"
#include "base/text.h"
#include "i18n/i18n.h"
#include "net/status.h"
#include "tasks/candidate.h"

namespace quillon::api {
namespace {
constexpr size_t bodyLimit = 16 << 20;  // decoded bytes

std::string withoutSlashes(std::string_view address) { return std::string(text::trimRightOf(address, "/")); }
}  // namespace

void Client::SetAccount(std::string baseURL, std::string key, std::shared_ptr<TokenSource> session) {
  std::lock_guard lock(mutex_);
  options_.BaseURL = std::move(baseURL);
  options_.Token = std::move(key);
  options_.Session.swap(session);
}

void Client::SetCredentials(std::string baseURL, std::string key) {
  std::lock_guard lock(mutex_);
  options_.BaseURL = std::move(baseURL);
  options_.Token = std::move(key);
}

api::Credentials Client::Credentials() const {
  std::lock_guard lock(mutex_);
  return {options_.BaseURL, options_.Token, options_.Session};
}

bool Client::HasCredentials() const {
  std::shared_ptr<TokenSource> session;
  {
    std::lock_guard lock(mutex_);
    if (!options_.Token.empty()) return true;
    session = options_.Session;
  }
  return session && session->SignedIn();
}

std::shared_ptr<Client> Client::WithSession(std::shared_ptr<TokenSource> session) const {
  Options options;
  {
    std::lock_guard lock(mutex_);
    options = options_;
  }
  options.Session = std::move(session);
  return std::make_shared<Client>(std::move(options));
}

Result<std::string> Client::send(const Context& outer, const Call& call) {
  const Context context = call.Limit > Duration::zero() ? outer.withTimeout(call.Limit) : outer;
  Options now;
  {
    std::lock_guard lock(mutex_);
    now = options_;
  }
  std::string token = now.Token;
  const bool fromSession = token.empty() && now.Session;
  if (fromSession) {
    if (const auto address = now.Session->BaseURL(); address && withoutSlashes(*address) != withoutSlashes(now.BaseURL))
      return fail("the sign-in is for {}, not {}: sign in again", ShownAddress(*address), ShownAddress(now.BaseURL));
    token = TRY(now.Session->Token(context));
  }
  Exchange answer = TRY(roundTrip(context, now.BaseURL, token, call));
  if (answer.Status == 401 && fromSession) {
    token = TRY(now.Session->Refresh(context, token));
    answer = TRY(roundTrip(context, now.BaseURL, token, call));
  }
  if (answer.Status < 200 || answer.Status > 299) return fail(refusalOf(answer.Status, std::move(answer.Body)));
  return std::move(answer.Body);
}

Result<Client::Exchange> Client::roundTrip(const Context& context, const std::string& base, const std::string& token,
                                           const Call& call) {
  net::Request request{
      .Method = std::string(call.Method), .Url = withoutSlashes(base) + call.Path, .BodyLimit = bodyLimit};
  const auto set = [&request](std::string_view name, std::string_view value) {
    std::erase_if(request.Headers, [&](const net::Header& header) { return text::equalFold(header.Name, name); });
    request.Headers.push_back({std::string(name), std::string(value)});
  };
  if (call.Body) set("Content-Type", "application/json");
  set("Accept", "application/json");
  set("Accept-Language", i18n::Current());
  for (const net::Header& header : call.Headers) set(header.Name, header.Value);
  if (!token.empty()) set("Authorization", "Bearer " + token);
  request.Body = call.Body;
  // A changed password must not arrive twice; a question may.
  request.Once = call.Method != "GET" && !call.Path.starts_with("/v1/tasks/");

  net::Client& http = options_.HTTP ? *options_.HTTP : net::Client::shared();
  auto response = http.Send(context, request);
  if (!response) return fail(Unreachable(base, response.error()));
  if (response->BodyError) return fail(*response->BodyError);
  return Exchange{response->Status, std::move(response->Body)};
}

Error refusalOf(int status, std::string body) {
  tasks::Error refusal{.Status = status, .Message = {}, .Code = {}, .Body = std::move(body)};
  if (auto answer = json::read<tasks::ErrorResponse>(refusal.Body)) {
    refusal.Message = std::move(answer->Error);
    refusal.Code = std::move(answer->Code);
  }
  if (refusal.Message.empty()) refusal.Message = text::repaired(text::trim(refusal.Body));
  if (refusal.Message.empty()) refusal.Message = net::StatusText(status);
  return Error::of(std::move(refusal));
}

std::string AppLanguage() { return tasks::NormalizeLanguage(i18n::Current()); }

}  // namespace quillon::api
