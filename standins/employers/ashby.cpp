// jobs.ashbyhq.com: one page with two tabs that talks to one address, whatever it wants. It saves each answer as it is
// set, and what sends the application carries none. Whatever it refuses is answered with 200 and says so inside.
#include "base/digest.h"
#include "base/text.h"
#include "employers/office_internal.h"
#include "sites/services.h"

namespace quillon::standins {
namespace {

// The titles of the questions that want an answer and have none.
std::vector<std::string> missingIn(const Application& application) {
  std::vector<std::string> missing;
  // If the questions can't be read, the value is null and has no items, so nothing counts as
  // missing.
  const auto all = json::read<json::Value>(pageFile("ashby/questions.json")).value_or(json::Value());
  for (const json::Value& question : all["questions"].items()) {
    const std::string path(question["path"].string());
    // A question is answered by a text that isn't blank or by a file under the same path. A box
    // that was set to false counts as answered, because its value is the text "false".
    if (question["required"].boolean() && text::isBlank(application.value(path)) && !application.file(path))
      missing.emplace_back(question["title"].string());
  }
  return missing;
}

Reply sendDraft(Office& office, const Visit& visit, const Office::Whose& whose) {
  // Without a matching draft this stays empty but for whose it is, and then every required
  // question is reported as missing.
  Application application{.Site = whose.Site, .Address = whose.Address, .Person = whose.Person};
  for (Application& draft : office.drafts())
    if (Office::Whose{draft.Site, draft.Address, draft.Person} == whose) application = std::move(draft);
  // Missing answers end the attempt before anything is handed to the office.
  if (const auto missing = missingIn(application); !missing.empty())
    return Reply::json(fmt::format(R"({{"missing":{}}})", json::write(missing)));
  if (office.meets(Obstacle::TooMany, visit.host() + visit.path()))
    return Reply::json(R"({"blocked":"You have already applied to several jobs here in the last 60 days."})");
  // These two come with the submission itself and not as saved answers, so they are added to the
  // draft here, under their bare names.
  for (const std::string_view name : {"captcha", "security_code"})
    if (std::string value = visit.value(fmt::format("variables.{}", name)); !value.empty())
      application.Fields.push_back({std::string(name), std::move(value)});
  // The address has to be read before the next statement moves the application away.
  const std::string email = application.value("_systemfield_email");
  Verdict verdict = office.send(visit, std::move(application), email);
  verdict.Status = 200;
  return verdict.json();
}

}  // namespace

std::optional<Reply> answerAshbyForm(Office& office, const Visit& visit) {
  if (visit.host() != sites::ashby::Host) return {};
  if (visit.path() == "/api/non-user-graphql") {
    const std::string_view operation = visit.Asked.Query.get("op");
    // Only the questions and the saved answers are held back by this; the other replies go out at
    // once.
    const Duration late = office.meets(Obstacle::SlowParts, visit.host()) ? 2s : 0s;
    if (operation == "ApiJobPosting") return Reply{.Body = pageFile("ashby/questions.json"), .Delay = late};
    if (operation == "ApiCreateFileUploadHandle")
      return Reply::json(fmt::format(
          R"({{"handle":"{}","storage":"https://ashby-uploads.s3.us-east-1.amazonaws.com/"}})", randomUuid()));
    // Every time the form is drawn it begins anew.
    const Office::Whose whose{.Site = "ashby",
                              .Address = std::string(text::withoutSuffix(
                                  text::cut(visit.Asked.header("Referer"), "?").before, "/application")),
                              .Person = visit.value("variables.formRenderIdentifier")};
    // This compares the whole name, while the next test takes any name that begins with it. It has
    // to come first, or a plain answer would be saved before it could be refused.
    if (operation == "ApiSetFormValue" && office.meets(Obstacle::UnsavedAnswer, visit.host()))
      return Reply::json(R"({"data":null,"errors":[{"message":"Your answer could not be saved"}]})");
    if (operation.starts_with("ApiSetFormValue") || operation == "ApiAddManyFilesToFormValue") {
      const auto asked = json::read<json::Value>(visit.Asked.Body).value_or(json::Value());
      const std::string path(asked["variables"]["path"].string());
      // The path is written as JSON because it becomes a key; a quotation mark in it would
      // otherwise break the object.
      office.save(whose, path,
                  fmt::format(R"({{"answer":{{{}:{}}}}})", json::write(path), json::write(asked["variables"]["value"])),
                  "answer");
      return Reply{.Body = R"({"data":{"result":{"__typename":"FormRender"}}})", .Delay = late};
    }
    if (operation.starts_with("ApiSubmit")) return sendDraft(office, visit, whose);
    return Reply::json("{}");
  }

  const auto job = office.posting(visit);
  if (!job) return {};
  Values values = office.valuesOf(*job);
  values["posting"] = text::withoutSuffix(visit.path(), "/application");
  values["form"] = values["posting"] + "/application";
  // The key names the tab that is not shown: on a path that ends in "/application" the overview is
  // hidden, on any other the form is.
  values[visit.path().ends_with("/application") ? "overview" : "application"] = "hidden";
  return office.page(visit, "ashby/page.html", values);
}

}  // namespace quillon::standins
