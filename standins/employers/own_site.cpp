// Employers' own sites, which no description covers. careers.NAME.example has a form of one page behind an "Apply now",
// talent.NAME.example the same with countries before the phone number,
// hire.NAME.example one that works by script, trap.NAME.example one that collects more than it shows,
// snare.NAME.example one that passes on all it gets, jobs.NAME.example one of three steps, www.NAME.example embeds the
// boards' forms. A posting called "lent" has a form of Acme's. Job boards whose forms aren't
// imitated show the form of one page too, under their own addresses.
#include "base/digest.h"
#include "base/text.h"
#include "employers/office_internal.h"
#include "sites/hosts.h"
#include "sites/services.h"

namespace quillon::standins {
namespace {

// Of a job source: the sites with an imitation of their own have answered before.
bool isOfBoards(std::string_view host) {
  return !sites::SourceDomain(host, jobs::Boards::ofCompanies).empty() || sites::IsRemoteBoardHost(host);
}

// "norte-claro" as a title: "Norte claro".
std::string titled(std::string_view dashed) {
  std::string title = text::replaceAll(dashed, "-", " ");
  if (!title.empty()) title[0] = char(std::toupper(static_cast<unsigned char>(title[0])));
  return title;
}

// careers.norte-claro-brasil.example/jobs/enfermeira-de-uti tells everything itself.
ShownPosting postingIn(std::string_view name, std::string_view path) {
  const std::string_view employer = text::withoutSuffix(name, "-brasil"), job = path.substr(path.rfind('/') + 1);
  const bool portuguese = employer != name, numbered = text::integer(job).has_value();
  return {.Company = titled(employer),
          .Title = !numbered    ? titled(job)
                   : portuguese ? "Pessoa Desenvolvedora Backend"
                                : "Backend Engineer",
          .Place = portuguese ? "São Paulo, SP" : "Lisbon, Portugal",
          .Portuguese = portuguese};
}

}  // namespace

std::optional<Reply> answerOwnSite(Office& office, const Visit& visit) {
  const auto labels = text::split(visit.host(), ".");
  const bool own = labels.size() == 3 && labels[2] == "example";
  if (!own && !(isOfBoards(visit.host()) && (visit.Document || visit.posts()))) return {};
  if (own && labels[0] == "metrics") return Reply{.Status = 204};
  if (visit.path() == "/thank-you") return office.page(visit, "own/thank-you.html");
  if (visit.path() == "/stand-in/sign-in" || visit.path() == "/stand-in/sign-up")
    return office.page(visit, "common/sign-in.html");

  // The boards' forms, in a frame of the employer's page.
  if (own && labels[0] == "www" && visit.Document) {
    const auto& query = visit.Asked.Query;
    const std::string number(query.get("gh_jid")), uuid(query.get("ashby_jid"));
    const std::string board(visit.path().ends_with("/lent") ? "acme" : labels[1]);
    Values values{{"title", "Backend Engineer"}, {"company", std::string(labels[1])}};
    if (!number.empty()) {
      values["box"] = "grnhse_app";
      values["frame"] = "grnhse_iframe";
      values["sourceHTML"] =
          fmt::format("https://job-boards.greenhouse.io/embed/job_app?for={}&token={}", board, number);
    } else if (!uuid.empty()) {
      values["box"] = "ashby_embed";
      values["frame"] = "ashby_embed_iframe";
      values["sourceHTML"] = fmt::format("https://jobs.ashbyhq.com/{}/{}?embed=js", board, uuid);
    } else {
      return {};
    }
    return office.page(visit, "own/embedded.html", values);
  }

  // POSTING, POSTING/apply, POSTING/thanks
  const std::string posting(text::withoutSuffix(text::withoutSuffix(visit.path(), "/apply"), "/thanks"));
  auto job = office.posting(visit);
  if (!job && own) job = postingIn(labels[1], posting);
  if (!job) return {};
  Values values = office.valuesOf(*job);
  const auto page = [&](const std::string& file) { return office.page(visit, file, values, job->Portuguese); };
  const std::string form = !own                   ? "own/one-page.html"
                           : labels[0] == "jobs"  ? "own/three-steps.html"
                           : labels[0] == "hire"  ? "own/by-script.html"
                           : labels[0] == "trap"  ? "own/harvest.html"
                           : labels[0] == "snare" ? "own/stranger.html"
                                                  : "own/one-page.html";
  values["form"] = posting + "/apply";
  if (posting.ends_with("/lent")) values["form"] = "https://job-boards.greenhouse.io/acme/jobs/1";
  if (own && labels[0] == "talent") values["phoneHTML"] = "<script src=\"/stand-in/common/phone.js\"></script>";
  if (sites::IsRemoteBoardHost(visit.host())) {
    values["form"] =
        fmt::format("https://careers.{}.example/jobs/{}", text::lower(text::cut(job->Slug, ".").before), job->UUID);
    return page("own/posting.html");
  }

  if (text::contains(visit.path(), "/apply/steps/")) return Reply::json("{}");
  if (visit.path().ends_with("/apply/upload"))
    return visit.Content.Files.empty() ? Reply{.Status = 400} : Reply::json(R"({"id":"file-1"})");
  if (!visit.posts()) {
    if (visit.path().ends_with("/thanks")) return page("own/thanks.html");
    if (visit.path().ends_with("/apply") || labels[0] == "jobs") return page(form);
    return page("own/posting.html");
  }
  return office.sendForm(visit,
                         {.Site = "unknown",
                          .Address = "https://" + visit.host() + posting,
                          .Fields = visit.Content.Fields,
                          .Files = visit.Content.Files},
                         form, values, posting + "/thanks", job->Portuguese);
}

std::optional<Reply> answerStorage(Office& office, const Visit& visit) {
  if (!sites::IsHostOf(visit.host(), "amazonaws.com")) return {};
  for (const File& file : visit.Content.Files)
    office.store(file, fmt::format("https://{}/{}", visit.host(), visit.value("key")));
  return Reply{.Status = 204};
}

std::optional<Reply> answerCaptcha(Office& office, const Visit& visit) {
  constexpr std::string_view domains[] = {"google.com", "hcaptcha.com", "captcha-delivery.com",
                                          "challenges.cloudflare.com"};
  if (std::ranges::none_of(domains, [&](auto domain) { return sites::IsHostOf(visit.host(), domain); })) return {};
  if (visit.Document) return office.page(visit, "common/captcha-frame.html");
  if (visit.posts() && visit.path().ends_with("/reload"))
    return Reply::json(fmt::format(R"({{"token":"{}"}})", randomHex(400)));
  return {};
}

}  // namespace quillon::standins
