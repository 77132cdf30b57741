// Sign-in pages of sites where one account serves all employers. Any e-mail address is let in.
#include "base/text.h"
#include "employers/office_internal.h"

namespace quillon::standins {

// Signs a visitor in as soon as an e-mail address comes with the visit, posted or in the query,
// and sends them on to "returnTo" with a session cookie. Without an address it shows the sign-in
// page, which gets a way back if the cookie still belongs to a session.
Reply answerPortal(Office& office, const Visit& visit, const Portal& portal) {
  const auto& query = visit.Asked.Query;
  const std::string next(query.get("returnTo"));
  const std::string email = visit.posts() ? visit.value("email") : std::string(query.get("email"));
  // "/jobs?id=3" becomes "/jobs?id=3&entered=1", "/jobs" becomes "/jobs?entered=1".
  const auto onward = [&] {
    return next.empty() ? std::string() : next + (text::contains(next, "?") ? "&" : "?") + "entered=1";
  };
  if (!email.empty()) {
    const std::string account = fmt::format("{} {}", portal.Site, text::lower(email));
    {
      // A new address gets its account here; a known one has its password replaced.
      std::lock_guard lock(office.mutex);
      office.accounts[account].Password = visit.value("password");
    }
    // After a 303 the browser follows with GET, even from a POST.
    Reply reply = next.empty() ? Reply::html("<!doctype html><title>Signed in</title><h1>Signed in</h1>")
                               : Reply::redirect(onward(), 303);
    reply.Headers.push_back({"Set-Cookie", fmt::format("{}={}; Domain={}; Path=/; Secure; HttpOnly", portal.Cookie,
                                                       office.open(account), portal.Domain)});
    return reply;
  }
  const bool lives = office.signedIn(visit.cookie(portal.Cookie)).has_value();
  // Any language but "en", a missing one too, asks for Portuguese.
  return office.page(visit, "common/portal.html",
                     {{"action", visit.Asked.Target},
                      {"back", lives ? onward() : ""},
                      {"language", std::string(query.get("language"))}},
                     query.get("language") != "en");
}

}  // namespace quillon::standins
