// What the page relies on: the methods, the events, the members of all records that pass, the enumerations, the job
// sources, and the kinds of failed applications.
// frontend/contract.json holds it, and a test of the page holds its calls and readers against it.
#include "adapters/outcomes.h"
#include "app/test_app.h"
#include "jobs/sources.h"

namespace quillon::app {
namespace {

// Why an application isn't filled in or sent.
TEST(Contract, AttemptsReachThePageWithTheirKind) {
  TestApp app;
  // Adds a job by hand, applies to it at once and returns the kind of the first attempt's error.
  // The mode doubles as the company's name, which keeps the two postings apart.
  const auto refusal = [&](std::string_view address, std::string_view mode) {
    const std::string posting = fmt::format(
        R"({{"title":"Keeper","company":"{}","url":"{}","description":"We look for somebody who keeps a lighthouse and its books, by day and by night."}})",
        mode, address);
    const std::string id(app.call("AddManualJob", json::Raw{posting})["job"]["id"].string());
    return std::string(app.call("ApplyJobs", std::vector<std::string>{id}, mode)[0]["errorKind"].string());
  };
  // Without an address even a dry run is refused.
  EXPECT_EQ(refusal("", store::ApplyDryRun), "no_autofill");
  // With an address the attempt gets further, and stops because the job was never tailored.
  EXPECT_EQ(refusal("https://beam.example/1", store::ApplySubmit), "tailor_missing");
}

TEST(Contract, IsWhatThePageWasBuiltFor) {
  TestApp app;
  json::Writer contract;
  contract.open('{');
  contract.key("methods");
  contract.open('{');
  // Gathers the record types met while the methods and events below are written.
  window::Shapes shapes;
  for (const auto& [name, method] : app.program->Methods().Methods()) {
    contract.key(name);
    contract.open('{');
    contract.key("takes");
    contract.open('[');
    for (const auto& argument : method.Takes) {
      contract.item();
      contract.raw(argument(shapes));
    }
    contract.close(']');
    contract.member("gives", json::Raw{method.Gives(shapes)});
    contract.close('}');
  }
  contract.close('}');
  contract.key("events");
  contract.open('{');
  for (const auto& [name, payload] : app.program->Methods().Events()) contract.member(name, json::Raw{payload(shapes)});
  contract.close('}');
  // Has to come after the methods and the events: written earlier, it would miss the records that
  // only they mention.
  contract.member("records", shapes.records());
  contract.key("enums");
  contract.open('{');
  for (const auto& enumeration : app.program->Methods().Enumerations()) {
    contract.key(enumeration.Name);
    contract.open('{');
    for (const auto& [name, value] : enumeration.Values) contract.member(name, value);
    contract.close('}');
  }
  contract.close('}');
  contract.key("sources");
  contract.open('{');
  for (const auto& source : jobs::Sources) {
    contract.key(source.Name);
    contract.open('{');
    contract.member("label", source.Label);
    contract.member("remoteJobs", source.Boards == jobs::Boards::ofRemoteJobs);
    contract.close('}');
  }
  contract.close('}');
  contract.key("errorKinds");
  contract.open('{');
  for (const auto& kind : adapters::ErrorKinds) contract.member(kind.Name, kind.Words);
  contract.close('}');
  contract.key("fieldErrorKinds");
  contract.open('{');
  for (const auto& kind : adapters::FieldErrorKinds) {
    contract.key(kind.Name);
    contract.open('{');
    contract.member("words", kind.Words);
    // Any meaning other than Look lets the field stay blank.
    contract.member("mayStayBlank", kind.Means != adapters::FieldTrouble::Look);
    contract.close('}');
  }
  contract.close('}');
  contract.close('}');

  // Indented and ended with a newline, so that a change shows as a few lines in a comparison.
  const std::string now = json::writeIndented(json::Raw{contract.out}) + "\n";
  const files::fs::path file = QUILLON_CONTRACT;
  // A file that can't be read counts as empty, so it differs and is written like an outdated one.
  if (files::read(file).value_or("") == now) return;
  ASSERT_TRUE(files::writeAtomic(file, now, 0644));
  // Fails although the file is now right, so that nobody misses the change. The next run finds the
  // two equal and returns above.
  ADD_FAILURE() << "frontend/contract.json was out of date and has been written anew: look at the difference, and run "
                   "the page's tests";
}

}  // namespace
}  // namespace quillon::app
