// jobs.lever.co: the posting, its form below /apply, which the browser sends itself, and /thanks.
#include "base/text.h"
#include "employers/office_internal.h"
#include "sites/services.h"

namespace quillon::standins {

std::optional<Reply> answerLeverForm(Office& office, const Visit& visit) {
  if (visit.host() != sites::lever::Host && visit.host() != sites::lever::EuropeanHost) return {};
  if (visit.path() == "/parseResume") {
    // What it finds in any résumé; it writes over what stands there.
    return Reply{.Body = R"({"org":"Initech","location":"Porto, Portugal"})", .Delay = 400ms};
  }
  const auto job = office.posting(visit);
  if (!job) return {};
  Values values = office.valuesOf(*job);
  const std::string posting(text::withoutSuffix(text::withoutSuffix(visit.path(), "/apply"), "/thanks"));
  values["form"] = posting + "/apply";
  if (!visit.posts())
    return office.page(visit,
                       visit.path().ends_with("/thanks")  ? "lever/thanks.html"
                       : visit.path().ends_with("/apply") ? "lever/apply.html"
                                                          : "lever/posting.html",
                       values);

  return office.sendForm(visit,
                         {.Site = "lever",
                          .Address = "https://" + visit.host() + posting,
                          .Fields = visit.Content.Fields,
                          .Files = visit.Content.Files},
                         "lever/apply.html", values, posting + "/thanks");
}

}  // namespace quillon::standins
