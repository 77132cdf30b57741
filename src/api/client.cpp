#include "api/client.h"

#include "api/address.h"
#include "api/client_internal.h"
#include "base/text.h"
#include "i18n/i18n.h"
#include "tasks/candidate.h"

namespace quillon::api {
namespace {
constexpr size_t bodyLimit = 16 << 20;  // decoded bytes

std::string withoutSlashes(std::string_view address) { return std::string(text::trimRightOf(address, "/")); }
}  // namespace

void Client::SetSession(std::shared_ptr<TokenSource> session) {
  std::lock_guard lock(mutex_);
  options_.Session.swap(session);
}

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
  return {options_.BaseURL, options_.Token};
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
  if (refusal.Message.empty()) refusal.Message = StatusText(status);
  return Error::of(std::move(refusal));
}

std::string AppLanguage() { return tasks::NormalizeLanguage(i18n::Current()); }

std::string_view StatusText(int status) {
  static const std::map<int, std::string_view> texts = {{100, "Continue"},
                                                        {101, "Switching Protocols"},
                                                        {102, "Processing"},
                                                        {103, "Early Hints"},
                                                        {200, "OK"},
                                                        {201, "Created"},
                                                        {202, "Accepted"},
                                                        {203, "Non-Authoritative Information"},
                                                        {204, "No Content"},
                                                        {205, "Reset Content"},
                                                        {206, "Partial Content"},
                                                        {207, "Multi-Status"},
                                                        {208, "Already Reported"},
                                                        {226, "IM Used"},
                                                        {300, "Multiple Choices"},
                                                        {301, "Moved Permanently"},
                                                        {302, "Found"},
                                                        {303, "See Other"},
                                                        {304, "Not Modified"},
                                                        {305, "Use Proxy"},
                                                        {307, "Temporary Redirect"},
                                                        {308, "Permanent Redirect"},
                                                        {400, "Bad Request"},
                                                        {401, "Unauthorized"},
                                                        {402, "Payment Required"},
                                                        {403, "Forbidden"},
                                                        {404, "Not Found"},
                                                        {405, "Method Not Allowed"},
                                                        {406, "Not Acceptable"},
                                                        {407, "Proxy Authentication Required"},
                                                        {408, "Request Timeout"},
                                                        {409, "Conflict"},
                                                        {410, "Gone"},
                                                        {411, "Length Required"},
                                                        {412, "Precondition Failed"},
                                                        {413, "Request Entity Too Large"},
                                                        {414, "Request URI Too Long"},
                                                        {415, "Unsupported Media Type"},
                                                        {416, "Requested Range Not Satisfiable"},
                                                        {417, "Expectation Failed"},
                                                        {418, "I'm a teapot"},
                                                        {421, "Misdirected Request"},
                                                        {422, "Unprocessable Entity"},
                                                        {423, "Locked"},
                                                        {424, "Failed Dependency"},
                                                        {425, "Too Early"},
                                                        {426, "Upgrade Required"},
                                                        {428, "Precondition Required"},
                                                        {429, "Too Many Requests"},
                                                        {431, "Request Header Fields Too Large"},
                                                        {451, "Unavailable For Legal Reasons"},
                                                        {500, "Internal Server Error"},
                                                        {501, "Not Implemented"},
                                                        {502, "Bad Gateway"},
                                                        {503, "Service Unavailable"},
                                                        {504, "Gateway Timeout"},
                                                        {505, "HTTP Version Not Supported"},
                                                        {506, "Variant Also Negotiates"},
                                                        {507, "Insufficient Storage"},
                                                        {508, "Loop Detected"},
                                                        {510, "Not Extended"},
                                                        {511, "Network Authentication Required"}};
  const auto found = texts.find(status);
  return found == texts.end() ? std::string_view() : found->second;
}

}  // namespace quillon::api
