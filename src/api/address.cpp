/*
 * Decides which service address and key are used, checks both, and keeps them in the account file.
 * Resolve picks from environment, settings and default without checking, while NormalizeURL and
 * ValidateKey judge what they are given. Addresses meant for messages go through ShownAddress
 * first, which masks a password. AnswersHere looks at who holds a local port before it is relied
 * on.
 */
#include "api/address.h"

#include "base/environment.h"
#include "base/text.h"
#include "base/url.h"
#include "net/http.h"
#include "net/neighbours.h"
#include "tasks/refusal.h"

#ifndef QUILLON_SERVICE_URL
#define QUILLON_SERVICE_URL ""
#endif

namespace quillon::api {
namespace {

constexpr std::string_view keyPrefix = "ql_live_";
constexpr size_t keyLength = 32;  // behind the prefix, and of a whole key without it

// A variable that is unset and one that holds only blanks both come back empty, so Resolve treats
// them alike.
std::string environment(std::string_view name) { return std::string(text::trim(environmentValue(name).value_or(""))); }

// Plain ASCII ranges, so the result doesn't depend on the locale.
bool isKeyCharacter(char c) { return (c >= '0' && c <= '9') || (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z'); }

}  // namespace

Result<files::fs::path> AccountPath() { return TRY(files::DataDir()) / "account.json"; }

Result<AccountFile> LoadAccountFile(const files::fs::path& path) {
  const auto content = files::read(path);
  if (!content) {
    // No file yet is the normal state before an account is saved and gives an empty record. Other
    // read errors and broken JSON fail, so that a damaged file isn't taken for a missing account.
    if (content.error().is(files::ErrNotFound)) return AccountFile();
    return fail(content.error());
  }
  auto file = json::read<AccountFile>(*content);
  if (!file) return fail("read {}: {}", path.string(), file.error());
  return std::move(*file);
}

// The folders come first, since the data folder may not exist at the first save.
Result<void> SaveAccountFile(const files::fs::path& path, const AccountFile& file) {
  TRY(files::makeFolders(path.parent_path()));
  return files::writeAtomic(path, json::writeIndented(file));
}

std::string DefaultBaseURL() {
  // An address that NormalizeURL refuses gives way to the local one. The static keeps the result,
  // so this is worked out once.
  static const std::string address = NormalizeURL(QUILLON_SERVICE_URL).value_or("http://localhost:8080");
  return address;
}

bool IsHere(std::string_view address) {
  const auto url = Url::parse(address);
  return url && isLocalhost(url->hostName());
}
// Two localhost addresses are the same service even when their ports differ, such as 8080 and
// 3000. Others must match to the letter, so compare normalized addresses.
bool SameService(std::string_view a, std::string_view b) { return a == b || (IsHere(a) && IsHere(b)); }

// Address and key are chosen separately, and Source speaks of the key alone: an address from the
// environment with a key from the settings gives SourceSettings.
Resolved Resolve(std::string_view settingsURL, std::string_view settingsKey) {
  Resolved resolved{.URL = environment("QUILLON_API_URL"), .Key = {}, .Source = std::string(SourceEnvironment)};
  if (resolved.URL.empty()) resolved.URL = text::trim(settingsURL);
  if (resolved.URL.empty()) resolved.URL = DefaultBaseURL();
  resolved.Key = environment("QUILLON_API_TOKEN");
  if (resolved.Key.empty()) resolved.Key = environment("QUILLON_DEV_TOKEN");
  // Source was set to the environment at the start, so it is already right here.
  if (!resolved.Key.empty()) return resolved;
  resolved.Key = settingsKey;
  resolved.Source = settingsKey.empty() ? SourceNone : SourceSettings;
  return resolved;
}

// Gives the one spelling under which an address is kept, or the reason for refusing it.
Result<std::string> NormalizeURL(std::string_view address) {
  address = text::trim(address);
  if (address.empty()) return fail("the backend URL is empty");
  auto url = Url::parse(address);
  if (!url || url->hostName().empty() || (url->Scheme != "https" && url->Scheme != "http"))
    return fail("the backend URL must look like https://api.example.com");
  if (url->HasUser) return fail("the backend URL must not contain a login");
  if (!url->RawQuery.empty() || !url->RawFragment.empty())
    return fail("the backend URL must not have a query or fragment");
  // Needs the parsed host, so it follows the checks that there is one and that the scheme is http
  // or https.
  if (url->Scheme == "http" && !isLocalhost(url->hostName()))
    return fail("the backend URL must use https (plain http is only allowed for localhost)");
  url->HasQuery = false;  // a lone "?"
  // Request paths begin with a slash, so the base is kept without one at its end.
  return std::string(text::trimRightOf(url->text(), "/"));
}

// Accepts two forms. With the prefix the length is exact: 8 characters and 32 more, so 39 or 41
// fail. Without it a key needs at least 32 characters, and which ones they are isn't checked
// beyond the blanks.
Result<void> ValidateKey(std::string_view key) {
  if (key.empty()) return fail("the API key is empty");
  // Comes before the form is checked, so that a line break caught while copying gets its own
  // message instead of "not complete".
  if (key.find_first_of(" \t\r\n") != key.npos) return fail("the API key must not contain spaces or line breaks");
  if (key.starts_with(keyPrefix)) {
    const std::string_view rest = key.substr(keyPrefix.size());
    if (rest.size() == keyLength && std::all_of(rest.begin(), rest.end(), isKeyCharacter)) return {};
    return fail("that doesn't look like a complete API key: it should be {} followed by {} letters and digits",
                keyPrefix, keyLength);
  }
  if (key.size() < keyLength) return fail("that doesn't look like an API key: keys start with {}", keyPrefix);
  return {};
}

std::string ShownAddress(std::string_view address) {
  if (!text::contains(address, "@")) return std::string(address);
  if (const auto url = Url::parse(address); url && url->HasUser) return url->shown();
  // It doesn't parse as an address with a login, perhaps because of an unescaped character in the password.
  const size_t scheme = address.find("://");
  // Without a scheme the login is taken to start at the first character.
  const size_t login = scheme == address.npos ? 0 : scheme + 3;
  // The first colon ends the user name, but the last "@" ends the password, which may contain one
  // itself: "bob:p@ss@host" becomes "bob:***@host".
  const size_t colon = address.find(':', login), at = address.rfind('@');
  // A colon behind the "@" belongs to a port, so there is no password to mask.
  if (colon == address.npos || colon > at) return std::string(address);
  return fmt::format("{}***{}", address.substr(0, colon + 1), address.substr(at));
}

// Carries both the cause and ErrUnreachable, so a caller can test for either.
Error Unreachable(std::string_view address, const Error& cause) {
  return Error::of(NoAnswer{ShownAddress(address), cause.text()}, {cause, tasks::ErrUnreachable});
}

// Success means only that nothing speaks against the address: one that isn't local, or doesn't
// parse, passes without a look.
Result<void> AnswersHere(std::string_view address) {
  const auto url = Url::parse(address);
  if (!url || !isLocalhost(url->hostName())) return {};
  // Without a usable port number the scheme's own applies: 443 for https, otherwise 80.
  const auto port = text::integer(url->port()).value_or(url->Scheme == "https" ? 443 : 80);
  switch (net::WhoAnswers(url->hostName(), int(port))) {
    case net::Answering::own: return {};
    case net::Answering::nobody: return fail(Unreachable(address, Error("nobody answers")));
    // Something does answer, but for another user of this machine, so it counts as unreachable
    // like an empty port.
    case net::Answering::another: return fail(Unreachable(address, net::ErrAnotherUser));
  }
  return {};
}

// An empty text means that there is nothing to warn of.
std::string InsecureURLWarning(std::string_view address) {
  const std::string shown = ShownAddress(address);
  const auto url = Url::parse(address);
  if (!url) {
    // The parser repeats the address, and its reason may quote what it took for a port: a piece of the password.
    const auto again = Url::parse(shown);
    // If the address parses once its password is masked, the password was the obstacle. Otherwise
    // the parser's reason is quoted from the masked address, never from the original.
    return fmt::format("backend URL {} does not parse: {}", text::quoted(shown),
                       again ? "its login needs %XX for special characters" : again.error().text());
  }
  const std::string host = url->hostName();
  if (url->Scheme != "http" || isLocalhost(host) || host.ends_with(".localhost")) return {};
  return "WARNING: the backend URL " + shown +
         " is plain http and not localhost: the API token and your profile travel unencrypted";
}

}  // namespace quillon::api
