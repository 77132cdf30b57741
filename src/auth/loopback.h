#pragma once
// Signing in through the user's own browser: the program opens the service's sign-in page and waits until it leads the
// browser back to a port of this computer, with a code that only the one who asked can turn into tokens.
#include <functional>
#include <string>

#include "base/context.h"

namespace quillon::auth {

inline const Error ErrSignInCancelled{"sign-in cancelled"};

struct Grant {
  std::string Code, Verifier, RedirectURI;
};

struct Loopback {
  std::string Backend;  // the service's address
  std::string Mode;     // "login" or empty, "signup", or the name of a provider
  std::string DeviceName;
  std::function<Result<void>(const std::string& url)> Open;  // opens the page in the browser
  Duration Timeout{};                                        // 0: 10 minutes
  std::function<void(const std::string& redirectURI)> OnListen;

  // Waits for the redirect. ErrSignInCancelled when the context ends.
  Result<Grant> Run(const Context& context) const;
};

// The S256 challenge of a code verifier.
std::string Challenge(std::string_view verifier);

}  // namespace quillon::auth
