// {company}.gupy.io: the posting and the candidates' area; login.gupy.io: one account for all employers;
// private-api.gupy.io: what the steps save. Companies whose name ends in "test", "video" or "whatsapp" want something
// that only the candidate can do; "short" has shorter words on its last button, "bare" has another id around its steps.
#include "base/text.h"
#include "employers/office_internal.h"
#include "sites/hosts.h"
#include "sites/services.h"

namespace quillon::standins {
namespace {

constexpr std::string_view site = "gupy", cookie = "candidate_secure_token", entered = "candidate_session";

}  // namespace

// The host decides the part played: the login host signs in, the API host saves steps into a
// draft, and a company's host shows the posting and the steps. API and pages find the same draft
// through site, posting address and person, so the address must come out alike on both sides.
std::optional<Reply> answerGupyForm(Office& office, const Visit& visit) {
  if (!sites::IsHostOf(visit.host(), sites::gupy::Domain)) return {};
  const auto account = office.signedIn(visit.cookie(cookie));
  // The person is what follows the last space of the account's name. Without an account it stays
  // empty.
  const std::string person(account ? text::cutLast(*account, " ").after : "");

  if (visit.host() == "login.gupy.io")
    return answerPortal(office, visit, {std::string(site), std::string(cookie), "gupy.io"});
  if (visit.host() == "private-api.gupy.io") {
    if (!account) return Reply{.Status = 401};
    // The application's number is the posting's address.
    std::string number = visit.value("application");
    // Requests whose body doesn't name the application carry it in the path. The first segment
    // that decodes to an https address is taken, and number keeps the encoded form until the next
    // step decodes it.
    for (const auto segment : text::split(visit.path(), "/"))
      if (number.empty() && text::fromBase64(segment).value_or("").starts_with("https://")) number = segment;
    const Office::Whose whose{std::string(site), text::fromBase64(number).value_or(""), person};
    if (visit.path().ends_with("/finish")) return office.sendDraft(visit, whose).json();
    if (visit.path().ends_with("/file"))  // what it reads in any résumé
      return Reply::json(R"({"name":"A M SOUZA","role":"CV"})");
    if (!visit.posts()) return Reply::json("{}");
    if (!visit.value("application").empty()) {
      const auto last = text::cutLast(visit.path(), "/").after;
      // The last segment of the path names the step, but three of them go by another name in the
      // saved answers: a path ending in "/profile" is kept as "personal-data". Others keep their
      // own.
      const std::string step(last == "profile"                    ? "personal-data"
                             : last == "professional-experiences" ? "professional-experience"
                             : last == "answers"                  ? "custom-questions"
                                                                  : last);
      office.save(whose, step, visit.Asked.Body, "answers");
    }
    return Reply::json("{}");
  }

  const auto job = office.posting(visit);
  if (!job || !visit.Document) return {};
  Values values = office.valuesOf(*job);
  const std::string company(text::cut(visit.host(), ".").before);
  const auto segments = text::split(visit.path(), "/");
  // "/candidates/jobs/7/apply" splits into five segments, the first one empty, so the fourth is
  // the 7. The shorter "/jobs/7" uses the posting's own number or, if it has none, the last
  // segment.
  const std::string id(segments.size() > 4 ? segments[3] : job->ID.empty() ? segments.back() : job->ID);
  if (!visit.path().starts_with("/candidates/")) {
    values["form"] = fmt::format("/candidates/jobs/{}/apply", id);
    values["markHTML"] = job->Portuguese ? R"(id="fixed-applyButton")" : R"(data-testid="job-cta-link")";
    return office.page(visit, "gupy/posting.html", values, job->Portuguese);
  }

  // Who isn't signed in at this employer lands on a page of his, which is blank at first.
  if (visit.path() == "/candidates/signin") {
    values["signInJSON"] =
        json::quoted(fmt::format("https://login.gupy.io/candidates/signin?{}", visit.Asked.Query.text()));
    return office.page(visit, "gupy/signin.html", values, job->Portuguese);
  }
  const std::string here = "https://" + visit.host() + visit.Asked.Target;
  // Being signed in isn't enough: the visitor must also have entered at this employer, shown by
  // the cookie set below or by "entered" in the query. The address to return to is escaped because
  // it may have a query of its own.
  if (!account || (visit.cookie(entered).empty() && !visit.Asked.Query.has("entered")))
    return Reply::redirect(fmt::format("/candidates/signin?returnTo={}&language={}", queryEscaped(here),
                                       job->Portuguese ? "pt-BR" : "en"));
  const bool again = text::contains(visit.path(), "/applications/");
  // An application's path carries the address in base64, while a job's path has it built from host
  // and number. Both must give the text under which the steps were saved.
  const std::string address =
      again ? text::fromBase64(segments[3]).value_or("") : fmt::format("https://{}/jobs/{}", visit.host(), id);
  const Office::Whose whose{std::string(site), address, person};
  json::Writer application;
  application.open('{');
  application.member("id", text::base64Url(address));
  application.member("job", id);
  application.member("person", person);
  application.member("sent", office.sent(whose));
  // Inserted as it is, since saved already returns JSON and quoting would turn it into a string.
  application.member("saved", json::Raw{office.saved(whose)});
  application.member("reminds", office.lastSaved(whose).empty());
  application.member("short", company.ends_with("short"));
  std::string needs;
  // A company "acme-video" needs "video", and plain "acme" leaves this empty.
  for (const char* kind : {"test", "video", "whatsapp"})
    if (company.ends_with(kind)) needs = kind;
  application.member("needs", needs);
  application.close('}');
  values["applicationJSON"] = application.out;
  values["root"] = company.ends_with("bare") ? "app" : "candidates-root";
  Reply page = office.page(visit, "gupy/app.html", values, job->Portuguese);
  // Lets the next page of this employer open without "entered" in its address.
  page.Headers.push_back({"Set-Cookie", fmt::format("{}=1; Path=/; Secure", entered)});
  return page;
}

}  // namespace quillon::standins
