// jobs.ashbyhq.com: one page with two tabs that talks to one address, whatever it wants. Errors are answered with 200.
#include "base/digest.h"
#include "base/text.h"
#include "employers/office_internal.h"
#include "sites/services.h"

namespace quillon::standins {

std::optional<Reply> answerAshbyForm(Office& office, const Visit& visit) {
  if (visit.host() != sites::ashby::Host) return {};
  if (visit.path() == "/api/non-user-graphql") {
    const std::string_view operation = visit.Asked.Query.get("op");
    if (operation == "ApiJobPosting") return Reply::json("{\"questions\":" + pageFile("ashby/questions.json") + "}");
    if (operation == "ApiCreateFileUploadHandle")
      return Reply::json(fmt::format(
          R"({{"handle":"{}","storage":"https://ashby-uploads.s3.us-east-1.amazonaws.com/"}})", randomUuid()));
    if (operation != "ApiSubmitSingleApplicationFormAction") return Reply::json("{}");
    Application application{.Site = "ashby", .Fields = visit.Content.Fields};
    std::erase_if(application.Fields, [](const Field& field) { return !field.Name.starts_with("variables."); });
    for (auto& field : application.Fields) field.Name.erase(0, std::string_view("variables.").size());
    application.Address = text::withoutSuffix(text::cut(visit.Asked.header("Referer"), "?").before, "/application");
    const std::string email = application.value("_systemfield_email");
    Verdict verdict = office.send(visit, std::move(application), email);
    verdict.Status = 200;
    return verdict.json();
  }

  const auto job = office.posting(visit);
  if (!job) return {};
  Values values = office.valuesOf(*job);
  values["posting"] = text::withoutSuffix(visit.path(), "/application");
  values["form"] = values["posting"] + "/application";
  values["overview"] = visit.path().ends_with("/application") ? "hidden" : "";
  return office.page(visit, "ashby/page.html", values);
}

}  // namespace quillon::standins
