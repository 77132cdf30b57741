#pragma once
// One type for addresses. It keeps what was written (raw path, user name, empty port) and tells it apart.
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "base/error.h"

namespace quillon {

// The keys and values of a query, in the order written; a key may stand several times.
class Query {
 public:
  static Query parse(std::string_view text);                // pieces with a bad "%" or a bare ";" are left out
  static Result<Query> parseStrict(std::string_view text);  // such a piece is an error
  std::string_view get(std::string_view key) const;         // the first value, or empty
  bool has(std::string_view key) const;
  void set(std::string_view key, std::string_view value);  // in place of all values of the key
  void add(std::string_view key, std::string_view value);
  void remove(std::string_view key);
  bool empty() const { return items_.empty(); }
  const std::vector<std::pair<std::string, std::string>>& items() const { return items_; }
  // key=value joined by "&", keys in byte order, values of one key in their order; a space becomes "+".
  std::string text() const;

 private:
  std::vector<std::pair<std::string, std::string>> items_;
};

struct Url {
  std::string Scheme;  // lower case, without ":"
  std::string Opaque;  // what follows the scheme when there is no "/" ("mailto:a@b.c")
  bool HasUser = false, HasPassword = false;
  std::string User, Password;  // decoded
  std::string Host;            // as written, with brackets and port: "[::1]:80", "example.com:"
  std::string Path;            // decoded
  std::string RawPath;         // as written
  bool HasQuery = false;
  std::string RawQuery;  // without "?"
  std::string Fragment;  // decoded
  std::string RawFragment;

  // Relative references too. Control characters, a bad "%", a broken port or host are errors; the error text names
  // the reason after `parse "ADDRESS": `.
  static Result<Url> parse(std::string_view text);

  std::string text() const;
  std::string hostName() const;  // without port and brackets
  std::string port() const;      // empty when there is none
  Query query() const { return Query::parse(RawQuery); }
  void setPath(std::string_view decoded);  // sets both forms
  // The address that a reference found on this page leads to.
  Url resolve(const Url& reference) const;
  Result<Url> resolve(std::string_view reference) const;
  // The address as it may be shown or logged: a password reads "***".
  std::string shown() const;
};

// One path segment: ASCII letters, digits and - _ . ~ $ & + = : @ stay, everything else becomes %XX.
std::string pathEscaped(std::string_view segment);
// One query key or value: ASCII letters, digits and - _ . ~ stay, a space becomes "+", everything else %XX.
std::string queryEscaped(std::string_view value);
std::optional<std::string> pathUnescaped(std::string_view text);
std::optional<std::string> queryUnescaped(std::string_view text);

// True for an IP address literal that is a loopback address (127.0.0.0/8, ::1).
bool isLoopbackLiteral(std::string_view host);
// The same, or "localhost". Names below ".localhost" and other spellings of such an address may lead elsewhere.
bool isLocalhost(std::string_view host);

}  // namespace quillon
