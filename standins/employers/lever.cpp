// jobs.lever.co: the posting, its form below /apply, which the browser sends itself, and /thanks. A posting with
// several places (company "acme-offices") asks first which one is meant.
#include "base/text.h"
#include "employers/office_internal.h"
#include "sites/services.h"

namespace quillon::standins {

// Lookups that the form makes while it is filled come first, because their paths name no posting.
// What remains is one posting under three paths, told apart by their endings.
std::optional<Reply> answerLeverForm(Office& office, const Visit& visit) {
  if (visit.host() != sites::lever::Host && visit.host() != sites::lever::EuropeanHost) return {};
  if (visit.path() == "/parseResume") {
    // What it finds in any résumé; it writes over what stands there.
    return Reply{.Body = R"({"org":"Initech","location":"Porto, Portugal"})", .Delay = 400ms};
  }
  if (visit.path() == "/searchLocations")
    return Reply{.Body = "[]", .Delay = office.meets(Obstacle::SlowParts, visit.host()) ? 2s : 100ms};
  const auto job = office.posting(visit);
  if (!job) return {};
  Values values = office.valuesOf(*job);
  // "/acme/1/apply" and "/acme/1/thanks" both become "/acme/1", from which the form's target, the
  // thanks and the application's address are built.
  const std::string posting(text::withoutSuffix(text::withoutSuffix(visit.path(), "/apply"), "/thanks"));
  values["form"] = posting + "/apply";
  // The name ends in HTML, so the markup is inserted unescaped. For other companies the value is
  // missing and its place in the page stays empty.
  if (job->Slug.ends_with("offices"))
    values["officesHTML"] =
        R"(<ul><li class="application-question"><label><div class="application-label">Which location are you applying for?)"
        R"(<span class="required">✱</span></div><div class="application-dropdown"><select name="opportunityLocationId" required>)"
        R"(<option value="">Select...</option><option value="1">Lisbon, Portugal</option><option value="2">Berlin, Germany</option>)"
        R"(</select></div></label></li></ul>)";
  if (!visit.posts())
    return office.page(visit,
                       visit.path().ends_with("/thanks")  ? "lever/thanks.html"
                       : visit.path().ends_with("/apply") ? "lever/apply.html"
                                                          : "lever/posting.html",
                       values);

  // Replaces the general wording of a refusal in sendForm. A request for an emailed code keeps its
  // own message.
  values["refusal"] = "There was an error verifying your application. Please try again.";
  return office.sendForm(visit,
                         {.Site = "lever",
                          .Address = "https://" + visit.host() + posting,
                          .Fields = visit.Content.Fields,
                          .Files = visit.Content.Files},
                         "lever/apply.html", values, posting + "/thanks");
}

}  // namespace quillon::standins
