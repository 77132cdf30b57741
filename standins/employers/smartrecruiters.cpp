// jobs.smartrecruiters.com: the posting, and its form below /oneclick-ui/. A company whose name ends in "assess" goes
// on with a partner's test instead of questions, one whose name ends in "three" has a page more, and "plain" asks no
// questions.
#include "base/digest.h"
#include "base/text.h"
#include "employers/office_internal.h"
#include "sites/hosts.h"
#include "sites/services.h"

namespace quillon::standins {

std::optional<Reply> answerSmartRecruitersForm(Office& office, const Visit& visit) {
  if (!sites::IsHostOf(visit.host(), sites::smartrecruiters::Domain)) return {};
  const auto segments = text::split(visit.path(), "/");  // the first one is empty
  const bool form = segments.size() > 1 && segments[1] == sites::smartrecruiters::ApplyWord;
  if (form && segments[2] == "api") {  // /oneclick-ui/api/company/{company}/…
    if (visit.path().ends_with("/attachment/resume") && !visit.Content.Files.empty()) {
      const std::string stored = fmt::format("{}/{}", visit.address(), randomHex(8));
      office.store(visit.Content.Files[0], stored);
      return Reply::json(fmt::format("{{\"address\":{}}}", json::quoted(stored)));
    }
    if (visit.path().ends_with("/resume/parse"))  // what it finds in any résumé
      return Reply{.Body = R"({"fields":{"phone":"+1 202 555 0100"},"experience":["Initech, 2018 to today"]})",
                   .Delay = 300ms};
    const std::string email = visit.value("email-input");
    return office
        .send(visit,
              {.Site = "smartrecruiters",
               .Address =
                   std::string(text::withoutSuffix(text::cut(visit.Asked.header("Referer"), "?").before, "/screening")),
               .Fields = visit.Content.Fields},
              email)
        .json();
  }

  const auto job = office.posting(visit);
  if (!job) return {};
  Values values = office.valuesOf(*job);
  if (form) values["slug"] = segments.size() > 3 ? segments[3] : "";
  values["form"] = fmt::format("https://{}/{}/company/{}/publication/{}?dcr_ci={}", sites::smartrecruiters::Host,
                               sites::smartrecruiters::ApplyWord, job->Slug, job->UUID, job->Slug);
  if (office.meets(Obstacle::Closed, visit.host() + visit.path())) {
    Reply expired = office.page(visit, "smartrecruiters/expired.html", values, job->Portuguese);
    expired.Status = 410;
    expired.Headers.push_back({"Cache-Control", "no-store"});  // browsers keep a 410 for good
    return expired;
  }
  return office.page(visit, form ? "smartrecruiters/form.html" : "smartrecruiters/posting.html", values,
                     job->Portuguese);
}

}  // namespace quillon::standins
