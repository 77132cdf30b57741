#pragma once
// How a call of the Quillon service fails when the service was reached, or when nobody is signed in. Everybody who asks
// the service for something tells these apart; no text is ever parsed.
//
//   if (const auto* refusal = err.as<tasks::Error>(); refusal && refusal->Status == 429) ...
//   if (err.is(tasks::ErrNotSignedIn)) ...
#include <string>

#include "base/json.h"

namespace quillon::tasks {

inline const quillon::Error ErrNotSignedIn{"not signed in: sign in from Settings → Account"};
inline const quillon::Error ErrSignedOut{
    "signed out: your session ended (signed out on another device, or the password changed). Sign in again"};

// No answer came: the computer is offline, or the service is down. Stands in the chain of such a failure.
inline const quillon::Error ErrUnreachable{"the Quillon service can't be reached"};

// The body with which the service explains a refusal.
struct ErrorResponse {
  std::string Error;  // for the user, in the language that the call asked for
  std::string Code;   // for the program
  static void fields(auto& self, auto&& field) {
    field("error", self.Error);
    field("code", self.Code, json::omitEmpty);
  }
};

// The service answered, but not with success. Stands in an error's chain.
struct Error {
  int Status = 0;
  std::string Message, Code;
  std::string Body;  // as it came
  std::string text() const { return fmt::format("backend error ({}): {}", Status, Message); }
};

// True when the service at this address doesn't offer the operation (404, 405 or 501): the caller helps himself.
bool Unsupported(const quillon::Error& error);

}  // namespace quillon::tasks
