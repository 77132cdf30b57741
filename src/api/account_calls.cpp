// The account's own calls, 15 seconds each.
#include "api/client_internal.h"
#include "base/url.h"
#include "net/status.h"

namespace quillon::api {
namespace {

// Most calls pass this as the request's Limit. SignInOptions puts it on the context instead,
// because it calls roundTrip itself.
constexpr Duration limit = 15s;

using Texts = std::map<std::string, std::string>;

// The service wraps the list in an object. This type exists to unwrap it, and callers get just the
// sessions.
struct Sessions {
  List<AccountSession> Items;
  static void fields(auto& self, auto&& field) { field("items", self.Items); }
};
struct Revoked {
  int64_t Count = 0;
  static void fields(auto& self, auto&& field) { field("revoked", self.Count); }
};
struct DevLink {
  std::string Link;
  static void fields(auto& self, auto&& field) { field("devLink", self.Link); }
};

// Takes the whole Result so that a call can be wrapped directly. An error passes through
// untouched, and a success leaves with a list of methods that is present even when the reply gave
// none.
Result<AccountDetails> complete(Result<AccountDetails> details) {
  if (details) details->Methods.makePresent();
  return details;
}

}  // namespace

// Of the credentials only the base URL is used, as somebody who is choosing how to sign in may
// have no key yet.
Result<api::SignInOptions> Client::SignInOptions(const Context& context) {
  const Exchange answer = TRY(roundTrip(context.withTimeout(limit), Credentials().BaseURL, {},
                                        {.Method = "GET", .Path = "/v1/auth/providers"}));
  // roundTrip hands back an answer with any status, so the check is made here, before the body is
  // read as options. The error keeps status and body for the caller.
  if (answer.Status != 200)
    return fail(Error::of(tasks::Error{.Status = answer.Status,
                                       .Message = std::string(net::StatusText(answer.Status)),
                                       .Code = {},
                                       .Body = answer.Body}));
  auto options = TRY(json::read<api::SignInOptions>(answer.Body));
  options.Providers.makePresent();
  return options;
}

Result<api::AccountDetails> Client::AccountDetails(const Context& context) {
  return complete(ask<api::AccountDetails>(context, {.Method = "GET", .Path = "/v1/account", .Limit = limit}));
}

// The reply is the whole account after the change, so the caller needs no second request to
// refresh its copy.
Result<api::AccountDetails> Client::SetAccountName(const Context& context, std::string_view name) {
  const Texts body{{"name", std::string(name)}};
  return complete(ask<api::AccountDetails>(
      context, {.Method = "PATCH", .Path = "/v1/account", .Limit = limit, .Body = json::write(body)}));
}

// Success carries no data. A failed send leaves through TRY with its error, as in the other calls
// here that return nothing.
Result<void> Client::ChangePassword(const Context& context, std::string_view current, std::string_view next) {
  const Texts body{{"currentPassword", std::string(current)}, {"newPassword", std::string(next)}};
  TRY(send(context, {.Path = "/v1/account/password", .Limit = limit, .Body = json::write(body)}));
  return {};
}

// Returns the devLink of the reply, with the current password sent along in the body.
Result<std::string> Client::ChangeEmail(const Context& context, std::string_view email, std::string_view password) {
  const Texts body{{"email", std::string(email)}, {"password", std::string(password)}};
  return TRY(ask<DevLink>(context, {.Path = "/v1/account/email", .Limit = limit, .Body = json::write(body)})).Link;
}

Result<std::vector<AccountSession>> Client::AccountSessions(const Context& context) {
  // TRY leaves the function on an error, so Items is read only from a reply that was parsed.
  return TRY(ask<Sessions>(context, {.Method = "GET", .Path = "/v1/account/sessions", .Limit = limit})).Items;
}

Result<void> Client::RevokeAccountSession(const Context& context, std::string_view id) {
  // The id becomes one segment of the path. A "/" would address another path, "?" or "#" would end
  // it, and an empty id would leave the address of the list itself. Such ids fail before anything
  // is sent.
  if (id.empty() || id.find_first_of("/?#%") != id.npos) return fail("unknown session");
  TRY(send(context, {.Method = "DELETE", .Path = "/v1/account/sessions/" + pathEscaped(id), .Limit = limit}));
  return {};
}

// Takes no id, unlike RevokeAccountSession, and returns how many sessions the service says it
// revoked.
Result<int64_t> Client::RevokeOtherSessions(const Context& context) {
  return TRY(ask<Revoked>(context, {.Path = "/v1/account/sessions/revoke-others", .Limit = limit})).Count;
}

// The password goes in the body, not in the path. Nothing in this function changes the local
// account file.
Result<void> Client::DeleteAccount(const Context& context, std::string_view password) {
  const Texts body{{"password", std::string(password)}};
  TRY(send(context, {.Path = "/v1/account/delete", .Limit = limit, .Body = json::write(body)}));
  return {};
}

Result<api::Me> Client::Me(const Context& context) {
  return ask<api::Me>(context, {.Method = "GET", .Path = "/v1/me", .Limit = limit});
}

}  // namespace quillon::api
