/*
 * Takes addresses and queries apart and writes them again. Url::parse cuts from the outside in:
 * fragment, scheme, query, authority, path. The path is kept twice, decoded in Path and as written
 * in RawPath; text() and resolve() work on RawPath, so that an escaped slash stays apart from a
 * real one, and setPath() is the way to change both together. Query splits at "&" and "=" before
 * it decodes, for the same reason.
 */
#include "base/url.h"

#include <arpa/inet.h>

#include <algorithm>
#include <cstring>

#include "base/text.h"

namespace quillon {
namespace {

bool isAlnum(char c) { return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9'); }

std::string escaped(std::string_view text, std::string_view kept, bool plus) {
  static constexpr char digits[] = "0123456789ABCDEF";
  std::string out;
  for (const char c : text) {
    if (isAlnum(c) || (c != 0 && kept.find(c) != kept.npos))
      out += c;
    else if (plus && c == ' ')
      out += '+';
    else {
      out += '%';
      out += digits[static_cast<unsigned char>(c) >> 4];
      out += digits[c & 15];
    }
  }
  return out;
}

// One bad escape fails the whole text. Bytes that come out of an escape are not looked at again,
// so %252B gives %2B and, with `plus`, %2B gives a real "+".
std::optional<std::string> unescaped(std::string_view text, bool plus) {
  std::string out;
  out.reserve(text.size());
  for (size_t i = 0; i < text.size(); ++i) {
    if (text[i] == '+' && plus) {
      out += ' ';
    } else if (text[i] == '%') {
      const auto byte = text::fromHex(text.substr(std::min(i + 1, text.size()), 2));
      if (!byte || byte->size() != 1) return {};
      out += *byte;
      i += 2;
    } else {
      out += text[i];
    }
  }
  return out;
}

constexpr std::string_view pathKept = "-_.~$&+,/:;=@";             // what a whole path keeps
constexpr std::string_view pathWritten = "-_.~$&+,/:;=@!'()*[]%";  // what may stand in a written path as it is
constexpr std::string_view userKept = "-_.~$&+,;=";
constexpr std::string_view hostKept = "-_.~$&+,;=:!'()*[]";

bool goodPort(std::string_view port) {  // what follows the host: nothing, ":" or ":" and digits
  return port.empty() || (port[0] == ':' && port.find_first_not_of("0123456789", 1) == port.npos);
}

}  // namespace

// ---- Query --------------------------------------------------------------------------------------------------------

Query Query::parse(std::string_view text) {
  Query query;
  for (const auto piece : text::split(text, "&")) {
    if (piece.empty() || text::contains(piece, ";")) continue;
    const auto cut = text::cut(piece, "=");
    const auto key = queryUnescaped(cut.before), value = queryUnescaped(cut.after);
    if (key && value) query.items_.emplace_back(*key, *value);
  }
  return query;
}

Result<Query> Query::parseStrict(std::string_view text) {
  for (const auto piece : text::split(text, "&")) {
    if (text::contains(piece, ";")) return fail("invalid semicolon separator in query");
    const auto cut = text::cut(piece, "=");
    if (!queryUnescaped(cut.before) || !queryUnescaped(cut.after))
      return fail("invalid URL escape in {}", text::quoted(piece));
  }
  // Each piece is known to decode now, so parse() drops none but empty ones.
  return parse(text);
}

// The view points into the query and must not be used after a change to it. has() tells an empty
// value from a missing key.
std::string_view Query::get(std::string_view key) const {
  for (const auto& [name, value] : items_)
    if (name == key) return value;
  return {};
}
bool Query::has(std::string_view key) const {
  return std::any_of(items_.begin(), items_.end(), [&](const auto& item) { return item.first == key; });
}
// The key moves to the end. Neither argument may be a view into this query, as remove() would
// destroy what it points to.
void Query::set(std::string_view key, std::string_view value) {
  remove(key);
  add(key, value);
}
void Query::add(std::string_view key, std::string_view value) { items_.emplace_back(key, value); }
void Query::remove(std::string_view key) {
  std::erase_if(items_, [&](const auto& item) { return item.first == key; });
}

std::string Query::text() const {
  auto sorted = items_;
  std::stable_sort(sorted.begin(), sorted.end(), [](const auto& a, const auto& b) { return a.first < b.first; });
  std::string out;
  for (const auto& [key, value] : sorted) {
    if (!out.empty()) out += '&';
    out += queryEscaped(key) + "=" + queryEscaped(value);
  }
  return out;
}

// ---- Url ----------------------------------------------------------------------------------------------------------

Result<Url> Url::parse(std::string_view whole) {
  const auto bad = [&](std::string_view reason) { return fail("parse {}: {}", text::quoted(whole), reason); };
  for (const char c : whole)
    if (static_cast<unsigned char>(c) < 0x20 || c == 0x7f) return bad("invalid control character in URL");
  Url url;
  std::string_view rest = whole;

  // The fragment goes first: it may hold ":", "?" and "/" that must not count as marks of the
  // address.
  if (const auto cut = text::cut(rest, "#"); cut.found) {
    rest = cut.before;
    url.RawFragment = cut.after;
    const auto fragment = pathUnescaped(cut.after);
    if (!fragment) return bad("invalid URL escape");
    url.Fragment = *fragment;
  }
  if (rest.starts_with(":")) return bad("missing protocol scheme");
  // A scheme needs a letter first (| 0x20 turns capitals into small ones) and only these
  // characters up to the colon. In "/a:b" or "x?y=a:b" the colon therefore stays where it is.
  if (const size_t colon = rest.find(':'); colon != rest.npos && ((rest[0] | 0x20) >= 'a' && (rest[0] | 0x20) <= 'z') &&
                                           std::all_of(rest.begin(), rest.begin() + ptrdiff_t(colon), [](char c) {
                                             return isAlnum(c) || c == '+' || c == '-' || c == '.';
                                           })) {
    url.Scheme = text::lower(rest.substr(0, colon));
    rest.remove_prefix(colon + 1);
  }
  if (const auto cut = text::cut(rest, "?"); cut.found) {
    rest = cut.before;
    url.HasQuery = true;
    url.RawQuery = cut.after;
  }
  if (!rest.starts_with("/")) {
    if (!url.Scheme.empty()) {
      url.Opaque = rest;
      return url;
    }
    // "a:b/c" without a scheme would read back as one.
    if (text::contains(rest.substr(0, rest.find('/')), ":"))
      return bad("first path segment in URL cannot contain colon");
  }
  if (rest.starts_with("//") && (!url.Scheme.empty() || !rest.starts_with("///"))) {
    rest.remove_prefix(2);
    std::string_view authority = rest.substr(0, rest.find('/'));
    rest.remove_prefix(authority.size());
    // Cuts at the last "@", so an earlier one falls into the user part, where the check below
    // refuses it.
    if (const auto at = text::cutLast(authority, "@"); at.found) {
      url.HasUser = true;
      const auto parts = text::cut(at.before, ":");
      const auto user = pathUnescaped(parts.before), password = pathUnescaped(parts.after);
      if (!user || !password || at.before.find_first_of(" \"<>[]\\^`{|}/?#@") != at.before.npos)
        return bad("net/url: invalid userinfo");
      url.User = *user;
      url.HasPassword = parts.found;
      url.Password = *password;
      authority = at.after;
    }
    std::string_view port;
    // Colons within brackets belong to the host, so the port is looked for after the last "]":
    // "[::1]:80" gives ":80".
    if (authority.starts_with("[")) {
      const size_t end = authority.rfind(']');
      if (end == authority.npos) return bad("missing ']' in host");
      port = authority.substr(end + 1);
    } else if (const size_t colon = authority.rfind(':'); colon != authority.npos) {
      port = authority.substr(colon);
    }
    if (!goodPort(port)) return bad("invalid port " + text::quoted(port) + " after host");
    if (authority.find_first_of(" \"<>\\^`{|}") != authority.npos) return bad("invalid character in host name");
    // Only letters beyond ASCII may be written with "%" in a host: anything else would change what it says.
    for (size_t i = authority.find('%'); i != authority.npos; i = authority.find('%', i + 1))
      if (const auto byte = text::fromHex(authority.substr(i + 1, 2)); !byte || byte->size() != 1 || (*byte)[0] >= 0)
        return bad("invalid URL escape in host");
    // Each "%" left has two hex digits, so this has a value. The test above relies on a signed
    // char, where bytes from 0x80 up are negative. Host is kept decoded, and text() escapes it
    // again.
    const auto host = pathUnescaped(authority);
    url.Host = *host;
  }
  const auto path = pathUnescaped(rest);
  if (!path) return bad("invalid URL escape");
  url.Path = *path;
  url.RawPath = rest;
  return url;
}

std::string Url::text() const {
  std::string out = Scheme.empty() ? "" : Scheme + ":";
  if (!Opaque.empty()) {
    out += Opaque;
  } else {
    if (!Scheme.empty() || !Host.empty() || HasUser) {
      if (!Host.empty() || !Path.empty() || HasUser) out += "//";
      if (HasUser) {
        out += escaped(User, userKept, false);
        if (HasPassword) out += ":" + escaped(Password, userKept, false);
        out += "@";
      }
      out += escaped(Host, hostKept, false);
    }
    // setPath() may give a path without a slash, which would otherwise run into the host name.
    if (!RawPath.empty() && RawPath[0] != '/' && !Host.empty()) out += '/';
    // Written as it came, with what may not stand there escaped.
    out += escaped(RawPath, pathWritten, false);
  }
  if (HasQuery) out += "?" + RawQuery;
  if (!RawFragment.empty()) out += "#" + RawFragment;
  return out;
}

std::string Url::hostName() const {
  if (Host.starts_with("[")) return Host.substr(1, Host.rfind(']') - 1);
  return Host.substr(0, Host.find(':'));
}

std::string Url::port() const {
  // Starts at the closing bracket to pass over the colons of an IPv6 address. "example.com:" gives
  // the same empty text as no port.
  const size_t from = Host.starts_with("[") ? Host.rfind(']') : 0;
  const size_t colon = Host.find(':', from);
  return colon == Host.npos ? "" : Host.substr(colon + 1);
}

// A "%" is escaped here, as the text is decoded: "100%" becomes "100%25", while "/" stays a
// separator.
void Url::setPath(std::string_view decoded) {
  Path = decoded;
  RawPath = escaped(decoded, pathKept, false);
}

// What the reference lacks is filled in from this address. Its own scheme ends the work at once,
// its own host takes only the scheme from here, and an empty path takes the path and, unless it
// brings a query, the query too. The fragment is the reference's in every case.
Url Url::resolve(const Url& reference) const {
  Url url = reference;
  if (!reference.Scheme.empty()) return url;
  url.Scheme = Scheme;
  if (!reference.Host.empty() || reference.HasUser) return url;
  url.Host = Host;
  url.HasUser = HasUser;
  url.User = User;
  url.HasPassword = HasPassword;
  url.Password = Password;
  if (!Opaque.empty()) {
    url.Opaque = Opaque;
    return url;
  }
  std::string path;
  if (reference.RawPath.empty()) {
    path = RawPath;
    if (!reference.HasQuery) {
      url.HasQuery = HasQuery;
      url.RawQuery = RawQuery;
    }
  } else if (reference.RawPath[0] == '/') {
    path = reference.RawPath;
  } else {
    // Replaces what follows the last slash: "/a/b/c" with "d" gives "/a/b/d". Without a slash,
    // npos + 1 wraps to 0 and nothing is taken.
    path = RawPath.substr(0, RawPath.rfind('/') + 1) + reference.RawPath;
  }
  std::vector<std::string_view> kept;
  const auto segments = text::split(path, "/");
  for (size_t i = path.starts_with("/") ? 1 : 0; i < segments.size(); ++i) {
    const bool last = i + 1 == segments.size();
    if (segments[i] == "..") {
      // At the root ".." has nothing to remove and is dropped. As the last segment it leaves an
      // empty one, which keeps the closing slash: "/a/b/.." gives "/a/".
      if (!kept.empty()) kept.pop_back();
      if (last) kept.push_back("");
    } else if (segments[i] == ".") {
      if (last) kept.push_back("");
    } else {
      kept.push_back(segments[i]);
    }
  }
  url.RawPath = "/" + text::join(kept, "/");
  url.Path = pathUnescaped(url.RawPath).value_or(url.RawPath);
  return url;
}

Result<Url> Url::resolve(std::string_view reference) const { return resolve(TRY(parse(reference))); }

std::string Url::shown() const {
  Url safe = *this;
  if (!safe.HasPassword) return safe.text();
  // Letters pass through the escaping, while "***" would come out as %2A%2A%2A, so the stars are
  // put in afterwards. An empty password reads the same.
  safe.Password = "QUILLONHIDDEN";
  return text::replaceAll(safe.text(), ":QUILLONHIDDEN@", ":***@");
}

std::string pathEscaped(std::string_view segment) { return escaped(segment, "-_.~$&+=:@", false); }
std::string queryEscaped(std::string_view value) { return escaped(value, "-_.~", true); }
std::optional<std::string> pathUnescaped(std::string_view text) { return unescaped(text, false); }
std::optional<std::string> queryUnescaped(std::string_view text) { return unescaped(text, true); }

// Wants the host without brackets, as hostName() gives it. The copy is there because inet_pton
// needs a text that ends in zero.
bool isLoopbackLiteral(std::string_view host) {
  const std::string name(host);
  in_addr four{};
  in6_addr six{};
  if (inet_pton(AF_INET, name.c_str(), &four) == 1) return (ntohl(four.s_addr) >> 24) == 127;
  if (inet_pton(AF_INET6, name.c_str(), &six) != 1) return false;
  return IN6_IS_ADDR_LOOPBACK(&six) || (IN6_IS_ADDR_V4MAPPED(&six) && six.s6_addr[12] == 127);
}
bool isLocalhost(std::string_view host) { return host == "localhost" || isLoopbackLiteral(host); }

}  // namespace quillon
