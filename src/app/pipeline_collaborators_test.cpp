// From job boards to the review queue with everything real but the world outside: imitated boards, a local Quillon
// service, and the installed browser, which prints the documents.
#include "app/pipeline_documents.h"
#include "app/pipeline_service.h"
#include "boards/boards.h"
#include "browser/test_browser.h"
#include "pipeline/test_pipeline.h"
#include "service/service.h"

namespace quillon::app {
namespace {

using namespace pipeline;

// Builds the world around the pipeline. Members are made in the order written and destroyed in
// reverse, so what others use stands first: the authority before the proxy that takes its
// certificates, the boards before the proxy that answers from them, and the HTTP client and the
// service before the API client. The pipeline comes last and is the first to go.
struct Collaborators : testing::Test {
  Collaborators() {
    // Points the environment at the proxy, so that requests to job boards are answered by the
    // imitated ones.
    environment.leadTo(*proxy, *authority);
    pipeline.options.Discoverer =
        std::make_shared<ATSDiscoverer>(std::make_shared<ats::Client>(ats::Client::Options{.HTTP = &http}), service);
    pipeline.options.Tasks = service;
    pipeline.options.Renderer = documents;
  }

  browser::TestBrowser chromium;
  files::TemporaryFolder folder = *files::TemporaryFolder::create();
  std::shared_ptr<standins::Authority> authority = *standins::Authority::open(folder.path());
  // The imitated market's day is the tests' own start day, so results don't depend on the date of
  // the run.
  standins::Boards boards{{.Market = {.Today = testStart}}};
  std::unique_ptr<standins::Server> proxy = *standins::Server::start(
      {.Certificates = authority}, [this](const auto& request) { return boards.Answer(request); });
  std::unique_ptr<standins::Service> quillon = *standins::Service::Start({});
  standins::Environment environment;
  net::Client http;
  std::shared_ptr<api::Client> client = std::make_shared<api::Client>(
      api::Client::Options{.BaseURL = quillon->Address(), .Token = std::string(standins::Service::Key), .HTTP = &http});
  std::shared_ptr<ServiceTasks> service = std::make_shared<ServiceTasks>(client);
  std::shared_ptr<DocumentRenderer> documents = std::make_shared<DocumentRenderer>(Context());
  TestPipeline pipeline;
};

TEST_F(Collaborators, LeadFromBoardsToTheReviewQueue) {
  store::Settings settings = TestPipeline::defaults();
  // Five jobs may be scored and two tailored in a run, and a minimum of 0 lets any score through.
  // The limit on tailoring is thus what makes exactly two arrive in the queue.
  settings.ScoreBudgetMode = "manual";
  settings.MaxScorePerRun = 5;
  settings.MaxTailorPerRun = 2;
  settings.MinScoreToTailor = 0;
  // Only the companies of two boards are read, which keeps the run short.
  std::vector<std::pair<std::string, std::string>> read;
  for (const standins::Company& company : boards.TheMarket().companies())
    if (company.Source == "lever" || company.Source == "ashby") read.emplace_back(company.Source, company.Slug);
  pipeline.profile.Preferences.Locations = {"Remote"};
  pipeline.enable(read, settings);
  pipeline.open();

  const auto run = pipeline->RunPipeline(Context());
  ASSERT_OK(run);
  EXPECT_THAT(run->Errors, testing::IsEmpty());
  EXPECT_EQ(run->Queued, 2);
  const auto queue = *pipeline->ListQueue(Context());
  ASSERT_EQ(queue.size(), 2);
  for (const store::JobView& job : queue) {
    const auto tailored = *pipeline.store->Tailored(job.ID);
    ASSERT_TRUE(tailored);
    // Looks at the first bytes: a PDF starts with "%PDF", and a DOCX is a ZIP archive, which
    // starts with "PK".
    EXPECT_TRUE(files::read(tailored->PDFPath)->starts_with("%PDF"));
    EXPECT_TRUE(files::read(tailored->DOCXPath)->starts_with("PK"));
    EXPECT_TRUE(files::read(tailored->CoverLetterPDFPath)->starts_with("%PDF"));
  }
  EXPECT_THAT(pipeline->GetSettings(Context())->Picks->Status, "");

  // The printer closes for good: what comes later fails, and says so with the job.
  documents->Close();
  // The pipeline holds this same renderer, so closing it above reaches the pipeline's next
  // document.
  EXPECT_FALSE(pipeline->TailorJob(Context(), queue[0].ID));
}

}  // namespace
}  // namespace quillon::app
