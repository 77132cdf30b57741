/*
 * Checks how interviews move an application and show up in the lists, and separately which family
 * AtsFamily gives for a host. The interview test is one story whose steps depend on each other: a
 * replied application gets an interview, then an offer, then a second interview, and at last the
 * first one is changed and deleted.
 */
#include "app/ats_family.h"
#include "app/test_app.h"

namespace quillon::app {
namespace {

TEST(InterviewsTest, FollowAnApplication) {
  TestApp app;
  const std::string id = "lever:acme:1";
  const auto status = [&] { return std::string(app.call("ListApplications")[0]["status"].string()); };
  // No application exists yet for this id, so the save must fail.
  EXPECT_THAT(app.failure("SaveInterview", store::Interview{.JobID = id}), testing::HasSubstr("application"));
  ASSERT_TRUE(app.store()->UpsertJobs({{.ID = id, .Company = "Acme", .Title = "Engineer"}}, Time::now()));
  ASSERT_TRUE(
      app.store()->SaveApplication({.JobID = id, .Company = "Acme", .AppliedAt = Time::now(), .Status = "replied"}));

  store::Interview interview{.JobID = id, .ScheduledAt = Time::now() - 1h, .Kind = "technical"};
  interview.Interviewer = "  Ana \u00A0 Souza " + std::string(250, 'x');
  const json::Value saved = app.call("SaveInterview", interview);
  // "Ana Souza " takes 10 characters, which leaves 190 of the limit of 200 for the x. The blanks
  // between the names, one of them non-breaking, shrink to a single space.
  EXPECT_EQ(saved["interviewer"].string(), "Ana Souza " + std::string(190, 'x'));
  EXPECT_EQ(saved["outcome"].string(), "pending");
  EXPECT_EQ(saved["company"].string(), "Acme");
  EXPECT_EQ(status(), "interview");
  EXPECT_EQ(app.window.events("jobs:changed").size(), 1u);

  app.call("SetApplicationStatus", id, "offer", "");
  interview.ScheduledAt = Time::now() - 3h;  // over
  // interview still has the ID 0, so this adds a second one, and the offer must survive it.
  app.call("SaveInterview", interview);
  EXPECT_EQ(status(), "offer");
  EXPECT_EQ(app.call("ListInterviews").items().size(), 2u);
  // The one from an hour ago counts, the one from three hours ago is past the limit of two.
  EXPECT_EQ(app.call("UpcomingInterviews").items().size(), 1u);

  // Reads the saved record back with its ID, so that the next save changes the first interview
  // instead of adding a third.
  interview = *json::read<store::Interview>(json::write(saved));
  interview.Outcome = "passed";
  app.call("SaveInterview", interview);
  // With an outcome it is no longer upcoming, although it began only an hour ago.
  EXPECT_EQ(app.call("UpcomingInterviews").items().size(), 0u);
  app.call("DeleteInterview", interview.ID);
  EXPECT_EQ(app.call("ListInterviews").items().size(), 1u);
}

TEST(AtsFamilyTest, NamesVendorsButNoEmployer) {
  // The first host has blanks, capitals, a trailing dot and a port to remove. "notlever.co" shows
  // that a matching ending isn't enough without a dot before it.
  const std::pair<std::string_view, std::string_view> cases[] = {{" Acme.GUPY.io.:443 ", "gupy.io"},
                                                                 {"acme.wd5.myworkdayjobs.com", "myworkdayjobs.com"},
                                                                 {"vagas.solides.com.br", "solides.com.br"},
                                                                 {"boards.greenhouse.io", "greenhouse.io"},
                                                                 {"careers.acme.com", "other"},
                                                                 {"notlever.co", "other"},
                                                                 {"", "other"}};
  for (const auto& [host, family] : cases) EXPECT_EQ(AtsFamily(host), family) << host;
}

}  // namespace
}  // namespace quillon::app
