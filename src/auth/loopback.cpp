/*
 * Runs a sign-in through the browser, from opening a local port to receiving the code. Run sends
 * the browser to the service with the port's address, a random state and the hash of a random
 * verifier, then waits for a redirect that brings the state back. The listener's callback leaves
 * its result in `outcome`, which the mutex guards and `changed` announces. The Grant carries the
 * verifier and the redirect address along, since the exchange of the code needs both.
 */
#include "auth/loopback.h"

#include "api/address.h"
#include "base/digest.h"
#include "base/text.h"
#include "i18n/i18n.h"
#include "net/listener.h"

namespace quillon::auth {
namespace {

// Escapes the heading and the paragraph itself, so callers pass plain text. Braces of the style
// sheet are doubled because the whole page is a format string.
net::Page page(int status, const std::string& heading, const std::string& paragraph) {
  static constexpr std::string_view form = R"(<!doctype html>
<html lang="{0}">
<head>
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<title>{1} · Quillon</title>
<style>
body {{ font: 16px/1.5 system-ui, sans-serif; max-width: 32rem; margin: 15vh auto 0; padding: 0 16px; color: #16181d; }}
@media (prefers-color-scheme: dark) {{ body {{ color: #e8eaee; background: #111317; }} }}
</style>
</head>
<body>
<h1>{1}</h1>
<p>{2}</p>
</body>
</html>
)";
  // The address of this page holds the code: no-store keeps the page out of caches and no-referrer
  // keeps its address out of further requests. The policy lets nothing load and allows just the
  // inline style.
  return {.Status = status,
          .Headers = {{"Content-Type", "text/html; charset=utf-8"},
                      {"Content-Security-Policy", "default-src 'none'; style-src 'unsafe-inline'"},
                      {"Cache-Control", "no-store"},
                      {"Referrer-Policy", "no-referrer"}},
          .Body = fmt::format(form, i18n::Current(), net::htmlEscaped(heading), net::htmlEscaped(paragraph))};
}

net::Page unfinished(int status) {
  return page(status, i18n::T("Sign-in didn't finish", "O login não foi concluído"),
              i18n::T("Go back to Quillon to try again.", "Volte ao Quillon para tentar de novo."));
}

}  // namespace

std::string Challenge(std::string_view verifier) { return text::base64Url(sha256(verifier)); }

Result<Grant> Loopback::Run(const Context& context) const {
  // Two separate values: the state travels in addresses, while the verifier stays here and only
  // its hash goes out.
  const std::string verifier = text::base64Url(randomBytes(32)), state = text::base64Url(randomBytes(32));
  std::mutex mutex;
  Signal changed;
  std::optional<Result<std::string>> outcome;  // of the first redirect that counts

  const auto callback = [&](const Query& query) -> net::Page {
    // Checked before anything else, so a redirect from elsewhere leaves `outcome` alone and Run
    // goes on waiting. The comparison takes the same time wherever the texts differ.
    if (!constantTimeEqual(query.get("state"), state))
      return page(
          400, i18n::T("This sign-in link is out of date", "Este link de login está desatualizado"),
          i18n::T("Go back to Quillon and press Sign in again.", "Volte ao Quillon e clique em Entrar de novo."));
    const std::string_view error = query.get("error"), code = query.get("code");
    Result<std::string> result = std::string(code);
    if (!error.empty())
      result = fail("sign-in refused: {}", error);
    else if (code.empty())
      result = fail("sign-in: the backend sent no code");
    {
      std::lock_guard lock(mutex);
      // A later redirect still gets its page, but can't replace the first result.
      if (!outcome) outcome = std::move(result);
    }
    changed.notify();
    if (!error.empty()) return unfinished(200);
    if (code.empty()) return unfinished(400);
    return page(200, i18n::T("You're signed in", "Você entrou"),
                i18n::T("You can close this tab and go back to Quillon.", "Pode fechar esta aba e voltar ao Quillon."));
  };
  // Declared after the mutex, the signal and the outcome, and so destroyed before them: the
  // callback refers to all three.
  const auto listener = net::Listener::open("/callback", callback);
  if (!listener) return fail("sign-in: listen on 127.0.0.1: {}", listener.error());
  const std::string redirect = (*listener)->address();
  if (OnListen) OnListen(redirect);

  Query query;
  query.set("redirect_uri", redirect);
  query.set("state", state);
  query.set("code_challenge", Challenge(verifier));
  query.set("code_challenge_method", "S256");
  query.set("response_type", "code");
  query.set("device_name", DeviceName);
  // "login" and an empty Mode add nothing, "signup" goes out as the mode, and any other text, such
  // as "google", as the provider.
  if (Mode == "signup")
    query.set("mode", Mode);
  else if (!Mode.empty() && Mode != "login")
    query.set("provider", Mode);
  if (Open) {
    // Asked before the browser opens, because the browser would show the page of whoever holds
    // that address.
    TRY(api::AnswersHere(Backend));
    const auto opened = Open(fmt::format("{}/auth/desktop?{}", text::trimRightOf(Backend, "/"), query.text()));
    if (!opened) return fail("sign-in: open the browser: {}", opened.error());
  }

  std::unique_lock lock(mutex);
  // Counted from the moment the browser was opened. A Timeout of zero or less means 10 minutes.
  const auto limit = std::chrono::steady_clock::now() + (Timeout > Duration::zero() ? Timeout : Duration(10min));
  // The condition is `outcome` itself, so a redirect that came during Open isn't missed. An error
  // means that the context ended, false that the limit passed.
  const auto arrived = context.waitUntil(
      lock, changed, [&] { return outcome.has_value(); }, limit);
  if (!arrived) return fail(ErrSignInCancelled);
  if (!*arrived)
    return i18n::Errorf("sign-in timed out: finish signing in within 10 minutes of opening the browser",
                        "o login expirou: conclua o login em até 10 minutos depois de abrir o navegador");
  std::string code = TRY(std::move(*outcome));
  return Grant{std::move(code), verifier, redirect};
}

}  // namespace quillon::auth
