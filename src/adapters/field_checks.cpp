/*
 * Judges one value at a time and returns either nothing or an error with the reason. Identifiers
 * are matched against patterns, texts and lists are walked through, and addresses pass down a
 * chain from CheckArtifactURL to CheckHTTPSURL and on to CheckHost and checkPath. The first
 * failure ends a check, so the order decides which message is seen, and later steps rely on what
 * earlier ones have ruled out.
 */
#include <arpa/inet.h>

#include <set>

#include "adapters/field_checks_internal.h"
#include "base/pattern.h"
#include "base/text.h"
#include "base/url.h"

namespace quillon::adapters {
namespace {

// Two labels or more, each beginning and ending with a letter or digit.
bool isNamespaced(std::string_view name) {
  // A label has 1 to 63 characters: one, up to 61 in the middle, and one at the end. The last
  // group must occur at least once, so "acme" fails and "firstparty.acme" passes.
  static const Pattern pattern(R"(^[a-z0-9](?:[a-z0-9-]{0,61}[a-z0-9])?(?:\.[a-z0-9](?:[a-z0-9-]{0,61}[a-z0-9])?)+$)");
  return !name.empty() && name.size() <= 128 && pattern.matches(name);
}

bool isAddressLiteral(std::string_view host) {
  // inet_pton needs a terminating zero, which a string_view doesn't promise. It knows IPv4 only as
  // four decimal parts; shorter forms such as "127.1" are left to the test of the last label in
  // CheckHost.
  const std::string name(host);
  in_addr four;
  in6_addr six;
  return inet_pton(AF_INET, name.c_str(), &four) == 1 || inet_pton(AF_INET6, name.c_str(), &six) == 1;
}

// Expects a path that begins with a slash: substr(1) drops it, and would throw on an empty path.
// "/" is let through first, since splitting the rest would give one empty segment. For the same
// reason "/a/" is refused.
Result<void> checkPath(std::string_view path) {
  if (text::contains(path, "\\")) return fail("URL path must not contain a backslash");
  if (path == "/") return {};
  for (const auto segment : text::split(path.substr(1), "/")) {
    if (segment.empty()) return fail("URL path must not contain empty segments");
    if (segment == "." || segment == "..") return fail("URL path must not contain dot segments");
  }
  return {};
}

}  // namespace

Result<void> CheckAdapterID(std::string_view id) {
  if (isNamespaced(id)) return {};
  return fail("adapter id {} must be a lower-case namespaced identity such as firstparty.greenhouse", text::quoted(id));
}

Result<void> CheckSource(std::string_view source) {
  // One letter and up to 62 more characters, 63 in all. An empty source is valid and means that
  // none is named.
  static const Pattern key("^[a-z][a-z0-9-]{0,62}$");
  if (source.empty() || key.matches(source)) return {};
  return fail("source {} must be a lower-case source key such as greenhouse", text::quoted(source));
}

Result<void> CheckVariantID(std::string_view id) {
  static const Pattern variant("^[a-z][a-z0-9_-]{0,63}$");
  if (variant.matches(id)) return {};
  return fail("variant id {} must be a lower-case identifier", text::quoted(id));
}

Result<void> CheckCapabilityName(std::string_view name) {
  if (isNamespaced(name)) return {};
  return fail("capability {} must be a lower-case namespaced name", text::quoted(name));
}

Result<void> CheckKeyID(std::string_view id) {
  static const Pattern key("^[A-Za-z0-9][A-Za-z0-9._-]{0,63}$");
  if (key.matches(id)) return {};
  return fail("signing key id {} is invalid", text::quoted(id));
}

Result<void> CheckSHA256(std::string_view digest) {
  // 64 digits of 4 bits each make the 256 bits. Capitals are refused here, so a digest has only
  // one spelling and can be compared as text.
  if (digest.size() != 64 || text::lower(digest) != digest)
    return fail("sha256 must be {} lower-case hex characters", 64);
  if (!text::fromHex(digest)) return fail("sha256 must be lower-case hex: {}", text::quoted(digest));
  return {};
}

// The limit counts bytes, not characters: "é" takes two. Validity is settled before the text is
// taken apart into code points. Tabs are treated like line breaks, allowed or refused together
// with them.
Result<void> CheckBoundedText(std::string_view label, std::string_view text, size_t most, bool lineBreaks) {
  if (text.size() > most) return fail("{} is {} bytes; the maximum is {}", label, text.size(), most);
  if (!text::valid(text)) return fail("{} is not valid UTF-8", label);
  for (const char32_t c : text::runes(text)) {
    if (c == '\t' || c == '\n' || c == '\r') {
      if (!lineBreaks) return fail("{} contains a line break", label);
    } else if (c < 0x20 || (c >= 0x7f && c <= 0x9f)) {
      return fail("{} contains a control character", label);
    } else if ((c >= 0x202a && c <= 0x202e) || (c >= 0x2066 && c <= 0x2069)) {
      return fail("{} contains a bidirectional override character", label);
    }
  }
  return {};
}

Result<void> CheckUniqueStrings(std::string_view label, const std::vector<std::string>& list, size_t most,
                                Result<void> (*check)(std::string_view)) {
  if (list.size() > most) return fail("{} has {} entries; the maximum is {}", label, list.size(), most);
  // Holds views into `list`, which outlives the set and isn't changed meanwhile.
  std::set<std::string_view> seen;
  for (const auto& entry : list) {
    if (const auto checked = check(entry); !checked) return fail("{}: {}", label, checked.error());
    if (!seen.insert(entry).second) return fail("{} repeats {}", label, text::quoted(entry));
  }
  return {};
}

Result<void> CheckHTTPSURL(std::string_view address) {
  if (address.empty() || address.size() > 2048) return fail("URL length must be 1 to {} bytes", 2048);
  // Holds whether char is signed or not: a byte from 0x80 up is either negative or above 0x7e, and
  // fails both ways.
  if (!std::ranges::all_of(address, [](char c) { return c >= 0x21 && c <= 0x7e; }))
    return fail("URL contains whitespace or non-ASCII bytes");
  const auto url = Url::parse(address);
  if (!url) return fail("not a URL: {}", url.error());
  if (url->Scheme != "https") return fail("only https URLs are allowed, not {}", text::quoted(url->Scheme));
  // "https:cdn.acme.com" lacks the two slashes, so what follows the scheme is no host.
  if (!url->Opaque.empty() || url->Host.empty()) return fail("URL must have a host");
  if (url->HasUser) return fail("URL must not contain a login");
  if (!url->RawFragment.empty()) return fail("URL must not contain a fragment");
  // A bare colon leaves no number to compare with 443, so it needs a test of its own.
  if (url->Host.ends_with(':')) return fail("URL must not have an empty port");
  if (const std::string port = url->port(); !port.empty() && port != "443")
    return fail("only the default HTTPS port is allowed, not {}", port);
  TRY(CheckHost(url->hostName()));
  if (!url->Path.starts_with('/')) return fail("URL path must be absolute");
  // Looks at the path as written, in lower case so that %2F is found like %2f. Once decoded,
  // "/a%2Fb" would have one more segment than it shows.
  const std::string small = text::lower(url->RawPath);
  for (const auto hidden : {"%2e", "%2f", "%5c", "%00"})
    if (text::contains(small, hidden)) return fail("URL path must not percent-encode '.', '/', '\\' or NUL");
  // Both spellings are judged, so neither the written nor the decoded path has an empty or a dot
  // segment.
  TRY(checkPath(url->RawPath));
  return checkPath(url->Path);
}

Result<void> CheckArtifactURL(std::string_view address) {
  TRY(CheckHTTPSURL(address));
  // Parsing again can't fail here, because CheckHTTPSURL has already parsed the same address.
  if (Url::parse(address)->Path == "/") return fail("artifact URL must have a non-root path");
  return {};
}

Result<void> CheckHost(std::string_view host) {
  constexpr std::string_view notPublic[] = {".local",   ".localhost", ".localdomain", ".internal", ".intranet",
                                            ".lan",     ".home",      ".corp",        ".private",  ".test",
                                            ".invalid", ".example",   ".arpa",        ".onion",    ".alt"};
  // Shortened before the length is tested, so that an enormous host isn't quoted in full. Hosts of
  // up to 253 bytes are shown whole.
  const std::string shown = text::quoted(text::firstBytes(host, 300));
  if (host.empty() || host.size() > 253) return fail("host length must be 1 to 253 bytes");
  if (text::lower(host) != host) return fail("host {} must be lower case", shown);
  if (host.ends_with('.')) return fail("host {} must not have a trailing dot", shown);
  if (isAddressLiteral(host)) return fail("host {} must be a DNS name, not an IP literal", shown);
  // The last label decides twice: without a dot there is none, as in "localhost", and below it
  // must not look like a number.
  const auto last = text::cutLast(host, ".");
  if (!last.found) return fail("host {} must be a public DNS name", shown);
  for (const auto suffix : notPublic)
    if (host.ends_with(suffix)) return fail("host {} is not a public DNS name", shown);
  // "acme.0x7f" contains letters, so the prefix 0x has to be tested separately from labels without
  // any letter, such as the last one of "127.1".
  if (last.after.starts_with("0x") || std::ranges::none_of(last.after, [](char c) { return c >= 'a' && c <= 'z'; }))
    return fail("host {} ends in a number and would be parsed as an IP address", shown);
  for (const auto label : text::split(host, ".")) {
    if (label.empty() || label.size() > 63) return fail("host {} has an empty or overlong label", shown);
    for (size_t i = 0; i < label.size(); ++i) {
      const char c = label[i];
      if (c == '-' && (i == 0 || i + 1 == label.size()))
        return fail("host {} has a label starting or ending with a hyphen", shown);
      if (!(c >= 'a' && c <= 'z') && !(c >= '0' && c <= '9') && c != '-')
        return fail("host {} contains an invalid character", shown);
    }
  }
  return {};
}

}  // namespace quillon::adapters
