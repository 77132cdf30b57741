#pragma once
// Sign-ups that were started in the program and wait for their e-mail to be confirmed. They live as long as the
// program.
#include <memory>
#include <mutex>
#include <string>
#include <vector>

#include "auth/session.h"

namespace quillon::auth {

struct SignUpStarted {
  std::string Email;
  Time ExpiresAt;
  std::string DevLink, DevCode;
  static void fields(auto& self, auto&& field) {
    field("email", self.Email);
    field("expiresAt", self.ExpiresAt);
    field("devLink", self.DevLink);
    field("devCode", self.DevCode);
  }
  bool operator==(const SignUpStarted&) const = default;
};

class SignUps {
 public:
  explicit SignUps(const Clock& clock = Clock::system()) : clock_(clock) {}

  // Several for one address may wait at once, at most 5: the user may have asked for another e-mail and then used the
  // first one. A sign-up for another address, or at another service, replaces them all.
  Result<SignUpStarted> Start(const Context& context, Session& session, std::string_view name, std::string_view email,
                              std::string_view password, std::string_view deviceName);
  // Tries the code on each of them, the newest first. True: signed in, and none waits any more. False: not confirmed
  // yet; the interface asks this way every few seconds, with an empty code, until the user follows the link in the
  // e-mail.
  Result<bool> Finish(const Context& context, Session& session, std::string_view code);
  void Cancel();

 private:
  size_t drop(const std::vector<std::string>& tokens);

  const Clock& clock_;
  std::mutex mutex_;
  std::string email_, base_;            // whose sign-ups wait, and where
  std::vector<PendingSignup> pending_;  // the oldest first
};

}  // namespace quillon::auth
