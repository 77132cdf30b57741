// job-boards.greenhouse.io has the newer pages, boards.greenhouse.io the older ones; both take their applications at
// the older address, in their own forms. Files go to a storage host beforehand.
#include "base/text.h"
#include "employers/office_internal.h"

namespace quillon::standins {
namespace {

// The older form's names without their wrapping: "job_application[first_name]" is first_name.
std::vector<Field> plainNames(std::vector<Field> fields) {
  for (auto& field : fields) {
    const auto inside = text::cut(field.Name, "job_application[");
    if (!inside.found) continue;
    std::string name = text::replaceAll(inside.after.substr(0, inside.after.size() - 1), "][", ".");
    field.Name = name == "resume_url" ? "resume" : std::move(name);
  }
  return fields;
}

}  // namespace

std::optional<Reply> answerGreenhouseForm(Office& office, const Visit& visit) {
  // The new form looks places up, and whether the address receives mail.
  if (visit.host() == "api-geocode-earth-proxy.greenhouse.io" ||
      visit.host() == "email-address-validator.us.greenhouse.io")
    return Reply::json("{}");
  const bool newer = visit.host() == "job-boards.greenhouse.io";
  if (!newer && visit.host() != "boards.greenhouse.io") return {};
  const auto job = office.posting(visit);
  if (!job) return {};

  Values values = office.valuesOf(*job);
  const std::string path = fmt::format("/{}/jobs/{}", job->Slug, job->ID);
  if (visit.path().ends_with("/confirmation")) {
    // Employers write this page themselves.
    values["thanks"] = newer ? fmt::format("{} has it!", job->Company) : "Thank you for applying.";
    values["words"] =
        newer ? "Somebody reads every line of it. Talk soon." : "We will review it as quickly as possible.";
    values["posting"] = path;
    return office.page(visit, "greenhouse/confirmation.html", values);
  }
  values["form"] = path;
  if (!visit.posts()) return office.page(visit, newer ? "greenhouse/new.html" : "greenhouse/legacy.html", values);

  Application application{.Site = "greenhouse",
                          .Address = "https://job-boards.greenhouse.io" + path,
                          .Fields = plainNames(visit.Content.Fields)};
  if (!visit.Asked.header("Content-Type").starts_with("application/json"))
    return office.sendForm(visit, std::move(application), "greenhouse/legacy.html", values, path + "/confirmation");
  const std::string email = application.value("email");
  Verdict verdict = office.send(visit, std::move(application), email);
  if (verdict.How == Verdict::NeedsCode) verdict.Status = 428;
  return verdict.json();
}

}  // namespace quillon::standins
