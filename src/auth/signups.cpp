/*
 * Keeps started sign-ups in memory and tries a confirmation on them until one signs the session
 * in. Start() adds to the list; Finish() works on a copy of it and then drops the tokens that
 * can't succeed any more. mutex_ guards the list and isn't held during calls to the service, so a
 * slow answer doesn't keep Start() or Cancel() from changing it.
 */
#include "auth/signups.h"

#include "base/log.h"
#include "base/text.h"
#include "i18n/i18n.h"
#include "tasks/refusal.h"

namespace quillon::auth {
namespace {
constexpr size_t mostPending = 5;

std::unexpected<Error> expired() {
  return i18n::Errorf("this sign-up has expired: sign up again, or sign in if you already confirmed your email",
                      "este cadastro expirou: cadastre-se de novo ou entre se você já confirmou seu e-mail");
}
}  // namespace

Result<SignUpStarted> SignUps::Start(const Context& context, Session& session, std::string_view name,
                                     std::string_view email, std::string_view password, std::string_view deviceName) {
  email = text::trim(email);
  PendingSignup started = TRY(session.StartSignup(context, email, password, text::trim(name), deviceName));
  std::lock_guard lock(mutex_);
  // Reached only when the service has accepted the new sign-up, so a failed start leaves the
  // waiting ones as they were.
  if (!text::equalFold(email_, email) || base_ != session.BaseURL()) pending_.clear();
  email_ = email;
  base_ = *session.BaseURL();
  pending_.push_back(started);
  if (pending_.size() > mostPending) pending_.erase(pending_.begin());
  return SignUpStarted{std::string(email), started.ExpiresAt, std::move(started.DevLink), std::move(started.DevCode)};
}

Result<bool> SignUps::Finish(const Context& context, Session& session, std::string_view code) {
  std::vector<PendingSignup> pending;
  {
    std::lock_guard lock(mutex_);
    if (base_ == session.BaseURL()) pending = pending_;
  }
  if (pending.empty()) return expired();
  std::vector<std::string> over;
  std::optional<Error> failure;
  for (auto signup = pending.rbegin(); signup != pending.rend(); ++signup) {
    if (signup->ExpiresAt <= clock_.now()) {
      over.push_back(signup->Token);
      continue;
    }
    const auto finished = session.FinishSignup(context, signup->Token, code);
    if (finished) {
      if (!finished->SignedIn) continue;
      if (finished->SaveError) log::error("{}", *finished->SaveError);
      Cancel();
      return true;
    }
    const auto* refusal = finished.error().as<tasks::Error>();
    const bool gone = refusal && refusal->Status == 401;
    if (gone || (refusal && refusal->Status == 400 && text::contains(refusal->text(), "too many wrong codes")))
      over.push_back(signup->Token);
    // A 401 only means that this sign-up is gone, so it isn't reported. Too many wrong codes both
    // drops the sign-up and counts as a failure. With several failures the newest sign-up's is
    // returned.
    if (!gone && !failure) failure = finished.error();
  }
  const size_t left = drop(over);
  if (failure) return fail(*failure);
  if (left == 0) return expired();
  return false;
}

void SignUps::Cancel() {
  std::lock_guard lock(mutex_);
  pending_.clear();
  email_.clear();
}

size_t SignUps::drop(const std::vector<std::string>& tokens) {
  std::lock_guard lock(mutex_);
  // Matched by token, not by position: the list may have changed since Finish() copied it.
  std::erase_if(pending_, [&](const PendingSignup& signup) {
    return std::find(tokens.begin(), tokens.end(), signup.Token) != tokens.end();
  });
  return pending_.size();
}

}  // namespace quillon::auth
