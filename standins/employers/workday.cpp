// {tenant}.wd5.myworkdayjobs.com/{site}/job/… and wd5.myworkdaysite.com/recruiting/{tenant}/{site}/job/…: an account
// for each tenant, then steps that are saved one by one. A tenant whose name ends in "open" wants no account, and has
// names of its own for the parts of a form; on the shared host a new account still has to sign in. The pages' language
// stands in the address.
#include "base/digest.h"
#include "base/pattern.h"
#include "base/text.h"
#include "employers/office_internal.h"
#include "sites/hosts.h"
#include "sites/postings.h"
#include "sites/services.h"

namespace quillon::standins {
namespace {

constexpr std::string_view sessionCookie = "PLAY_SESSION";

// Takes the reply by value, so a finished page can be moved in. HttpOnly keeps the cookie from the
// page's scripts.
Reply withSession(Reply reply, const std::string& session) {
  reply.Headers.push_back({"Set-Cookie", fmt::format("{}={}; Path=/; Secure; HttpOnly", sessionCookie, session)});
  return reply;
}

// Wants at least 8 bytes and one of each kind: "Abcdef1!" passes, while "Abcdefg1" fails for want
// of punctuation.
bool isStrong(std::string_view password) {
  const auto has = [&](int (*kind)(int)) {
    // The character classifiers are undefined for negative values, which a plain char beyond ASCII
    // may have; hence unsigned char.
    return std::ranges::any_of(password, [&](unsigned char c) { return kind(c) != 0; });
  };
  return password.size() >= 8 && has(std::isupper) && has(std::islower) && has(std::isdigit) && has(std::ispunct);
}

// Handles both registering and signing in. A registration with nothing left to confirm, on a
// tenant's own host, falls through to the last line and is signed in at once, just as a correct
// login is.
Reply answerAccount(Office& office, const Visit& visit, const std::string& tenant, bool shared, bool portuguese) {
  // Held from the lookup to the insertion, so two registrations with the same address can't both
  // find it free, and known stays valid.
  std::lock_guard lock(office.mutex);
  // The address is lowered so that its spelling doesn't matter, and it stands last because
  // answerWorkdayForm takes the person from what follows the last space. The tenant in the key
  // gives each tenant separate accounts.
  const std::string email = text::lower(visit.value("email")), key = fmt::format("workday {} {}", tenant, email);
  const auto refuse = [&](std::string_view english, std::string_view other) {
    return Reply::json(fmt::format("{{\"problem\":{}}}", json::quoted(portuguese ? other : english)));
  };
  const auto verify = [] { return Reply::json("{\"verify\":true}"); };
  const auto known = office.accounts.find(key);
  if (visit.path().ends_with("/register")) {
    if (known != office.accounts.end())
      return refuse("An account with this email address already exists.",
                    "Já existe uma conta com este endereço de e-mail.");
    // A filled "website" field is refused with the same words as a weak password, so a form filler
    // must leave that field empty.
    if (!isStrong(visit.value("password")) || !visit.value("website").empty())
      return refuse("The password needs 8 characters with a capital, a digit and a special character.",
                    "A senha precisa de 8 caracteres com maiúscula, número e caractere especial.");
    Office::Account account{.Password = visit.value("password")};
    // The account is stored with its code in Unconfirmed and gets no session yet. A login answers
    // "verify" until the /activate/ page clears the code. The link replaces the address's ending:
    // …/register becomes …/activate/{code}.
    if (office.meets(Obstacle::EmailedCode, visit.host() + visit.path())) {
      const std::string below(text::withoutSuffix(visit.address(), "/register"));
      account.Unconfirmed = office.write({.To = email,
                                          .Subject = "Verify your candidate account",
                                          .Text = "Open the link to verify your account.",
                                          .Link = below + "/activate/{code}"});
      office.accounts[key] = account;
      return verify();
    }
    office.accounts[key] = account;
    // No cookie is set here, so the new account has to go through the login branch next.
    if (shared) return Reply::json("{\"signInNext\":true}");
  } else {
    // An unknown address and a wrong password get one answer. The confirmation is looked at only
    // after the password has matched.
    if (known == office.accounts.end() || known->second.Password != visit.value("password"))
      return refuse("Invalid username or password.", "Usuário ou senha inválidos.");
    if (!known->second.Unconfirmed.empty()) return verify();
  }
  return withSession(Reply::json("{}"), office.open(key));
}

}  // namespace

std::optional<Reply> answerWorkdayForm(Office& office, const Visit& visit) {
  const bool shared = sites::IsHostOf(visit.host(), sites::workday::SharedDomain);
  if (!shared && !sites::IsHostOf(visit.host(), sites::workday::Domain)) return {};
  const auto session = visit.cookie(sessionCookie);
  const auto account = office.signedIn(session);
  // A guest has no account, so the session cookie's value stands in for the person and keeps the
  // drafts of different guests apart.
  const std::string person(account ? text::cutLast(*account, " ").after : session);
  const auto segments = text::split(visit.path(), "/");  // the first one is empty

  if (visit.path().ends_with("/termslockmoment")) return Reply::json("{}");
  // What the steps save: /wday/cxs/{tenant}/{site}/jobapplication/{posting's path in Base64}/{step}
  if (segments.size() >= 8 && segments[5] == "jobapplication") {
    // For /wday/cxs/acme/jobs/jobapplication/{id}/submit, segment 6 is the id and segment 7 the
    // step. The id is the posting's path as encoded for the page below; decoded and joined to the
    // host, it must give the same address as there, or the page won't find its saved steps.
    const std::string address = "https://" + visit.host() + text::fromBase64(segments[6]).value_or("");
    const std::string_view step = segments[7];
    // The wait is applied to sent and saved replies; an attachment or an ignored draft is answered
    // without it.
    const Duration delay = office.meets(Obstacle::SlowParts, visit.host() + visit.path()) ? 2s : 0s;
    if (step == "attachment" && !visit.Content.Files.empty()) {
      const File& file = visit.Content.Files[0];
      // The random part lets two files of the same name be stored under different addresses.
      const std::string stored = fmt::format("{}/{}/{}", visit.address(), randomHex(8), pathEscaped(file.Name));
      office.store(file, stored);
      return Reply::json(fmt::format("{{\"address\":{}}}", json::quoted(stored)), 201);
    }
    // Comes before submit and save, so the step that meets it is neither sent nor kept. Max-Age=0
    // makes the browser drop the cookie, and guests never get here.
    if (account && office.meets(Obstacle::EndedSession, visit.host() + visit.path()))
      return Reply{.Status = 401, .Headers = {{"Set-Cookie", fmt::format("{}=; Path=/; Max-Age=0", sessionCookie)}}};
    if (step == "submit") {
      Reply sent = office.sendDraft(visit, {"workday", address, person}).json();
      sent.Delay = delay;
      return sent;
    }
    // A draft counts only while nothing is saved yet; a later one is acknowledged but doesn't
    // overwrite the steps.
    if (step == "draft" && office.saved({"workday", address, person}) != "{}") return Reply::json("{}");
    // Each step is kept under its own name, and the reply returns everything saved so far for this
    // person and posting.
    office.save({"workday", address, person}, std::string(step), visit.Asked.Body, "answers");
    Reply saved = Reply::json(fmt::format("{{\"saved\":{}}}", office.saved({"workday", address, person})));
    saved.Delay = delay;
    return saved;
  }

  const bool portuguese = text::contains(visit.path(), "/pt-BR/");
  const auto posting = sites::ReadWorkdayURL(visit.address());
  const std::string tenant = posting ? posting->Tenant : "";
  // Has to come before the next line, which turns away all other posts.
  if (visit.posts() && (visit.path().ends_with("/login") || visit.path().ends_with("/register")))
    return answerAccount(office, visit, tenant, shared, portuguese);
  if (visit.posts() || !visit.Document) return {};
  if (const auto code = text::cut(visit.path(), "/activate/"); code.found) {
    std::lock_guard lock(office.mutex);
    // Needs no session and opens none: the link may be followed in another browser. A code that
    // matches no account changes nothing, and the page is the same.
    for (auto& [key, account] : office.accounts)
      if (account.Unconfirmed == code.after) account.Unconfirmed.clear();
    return office.page(visit, "common/confirmed.html", {}, portuguese);
  }
  static const Pattern language("/([a-z]{2}-[A-Z]{2})/");
  const auto spoken = language.find(visit.path());
  // /pt-BR/ in the path gives pt-BR; a path without a language gives en-US.
  Values values{{"locale", spoken ? std::string((*spoken)[1]) : "en-US"},
                {"tenant", tenant},
                {"site", posting ? posting->Site : ""}};
  json::Writer application;
  application.open('{');
  application.member("account", account ? person : "");
  application.member("guests", tenant.ends_with("open"));
  application.member("shared", shared);
  // These pages belong to the tenant's site and not to one posting: the login, the completed tasks
  // and the view of a sent application. Any other page needs a known posting, or the request is
  // left unanswered.
  const bool outside = posting && posting->Path.empty() &&
                       (visit.path().ends_with("/login") || text::contains(visit.path(), "/jobTasks/completed") ||
                        text::contains(visit.Asked.Target, "Job_Application_ID="));
  if (!outside) {
    const auto job = office.posting(visit);
    if (!job || !posting || posting->Path.empty()) return {};
    values.merge(office.valuesOf(*job));
    // The posting and the pages of its form share one path: …/job/x/apply/manual is cut to
    // …/job/x. The id made from it is what the step calls send back as segment 6.
    const std::string path(text::cut(visit.path(), "/apply").before), id = text::base64Url(path);
    const Office::Whose whose{"workday", "https://" + visit.host() + path, person};
    application.member("id", id);
    application.member("title", job->Title);
    application.member("api", fmt::format("/wday/cxs/{}/{}/jobapplication/{}", tenant, posting->Site, id));
    application.member("sent", office.sent(whose));
    application.member("step", office.lastSaved(whose));
    application.member("saved", json::Raw{office.saved(whose)});
  }
  // A closed posting still gets its full page, with "closed" set in the data; only the status
  // changes to 404.
  const bool closed = office.meets(Obstacle::Closed, visit.host() + visit.path());
  application.member("closed", closed);
  application.close('}');
  values["applicationJSON"] = application.out;
  Reply page = office.page(visit, "workday/page.html", values, portuguese);
  if (closed) page.Status = 404;
  // Who applies without an account is told apart all the same.
  return session.empty() ? withSession(std::move(page), randomHex(16)) : page;
}

}  // namespace quillon::standins
