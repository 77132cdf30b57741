/*
 * Exercises adding, marking and answering by hand through the service of the test pipeline, and
 * calls the two link functions directly. The tests put jobs into the fixture's store, set its
 * clock or profile, and then compare both the returned value and what was stored. Several of them
 * depend on the order of their steps, since ids are counted up and the clock is moved on.
 */
#include "base/task.h"
#include "pipeline/byhand/manual_jobs_internal.h"
#include "pipeline/test_pipeline.h"

namespace quillon::pipeline {
namespace {

using testing::HasSubstr;

// Long enough to pass the lower limit of 40 characters. Without a link it is also part of the
// job's id, so tests that expect the same job must reuse it.
const std::string description = "We look for somebody who writes services in C++ and keeps them running.";

class ManualJobsTest : public testing::Test, protected TestPipeline {
 protected:
  ManualJobsTest() { open(); }
  Result<ManualJobResult> add(ManualJobInput input) { return service->AddManualJob(Context(), input); }
};

// The second input differs in case, spaces, location and a final line end, none of which makes it
// another job.
TEST_F(ManualJobsTest, ThePastedJobIsTheSameJobAgain) {
  const auto first =
      add({.Title = " Backend  Engineer", .Company = "Acme", .Location = "Remote", .Description = description});
  ASSERT_OK(first);
  EXPECT_FALSE(first->Existing);
  EXPECT_EQ(first->Job.Title, "Backend Engineer");
  EXPECT_EQ(first->Job.WorkMode, "remote");
  EXPECT_TRUE(first->Job.ID.starts_with("manual:pasted:"));
  EXPECT_EQ(*store->Relevance(first->Job.ID), 100);
  // The count is taken after the first job was added, so that the second call can be shown to
  // announce nothing.
  const int64_t told = events.count("jobs:changed");
  const auto again = add({.Title = "BACKEND engineer", .Company = " acme", .Description = description + "\r\n"});
  ASSERT_OK(again);
  EXPECT_TRUE(again->Existing);
  EXPECT_EQ(again->Job.ID, first->Job.ID);
  EXPECT_EQ(events.count("jobs:changed"), told);
  // The longer description changes the hash. Equal names do not join the two jobs, because both
  // are on the board "manual:pasted".
  EXPECT_NE(add({.Title = "Backend Engineer", .Company = "Acme", .Description = description + " Now."})->Job.ID,
            first->Job.ID);
}

TEST_F(ManualJobsTest, ALinkNamesThePosting) {
  const std::string link = "https://jobs.lever.co/acme/1c9b2a0e-6d1f-4d39-9a55-2f6f3f1f6b11";
  // The setting writes "Acme" and the link "acme": the id must follow the setting, while the
  // stored link stays as it was pasted.
  enable({{"lever", "Acme"}});
  const ManualJobInput input{.Title = "Engineer", .Company = "Acme", .URL = link, .Description = description};
  const auto added = add(input);
  ASSERT_OK(added);
  EXPECT_EQ(added->Job.ID, "lever:Acme:1c9b2a0e-6d1f-4d39-9a55-2f6f3f1f6b11");
  EXPECT_TRUE(job(added->Job.ID).Job.FromLink);
  EXPECT_EQ(*service->JobURL(Context(), added->Job.ID), link);
  EXPECT_TRUE(add(input)->Existing);
}

TEST_F(ManualJobsTest, FindsTheSameOpeningOnAnotherBoard) {
  jobs::Job other = posting("greenhouse", "acme", "1", "Engineer"),
            linkedin = posting("linkedin", "search", "2", "Architect");
  // The pasted job says "Acme" without "Inc.", so the match has to come from the normalised names
  // and not from equal text.
  other.Company = linkedin.Company = "Acme Inc.";
  other.Location = linkedin.Location = "Lisbon";
  put(other), put(linkedin);
  const auto found = add({.Title = "Engineer", .Company = "Acme", .Location = "Lisbon", .Description = description});
  EXPECT_TRUE(found->Existing);
  EXPECT_EQ(found->Job.ID, other.ID);
  // The stored LinkedIn job agrees in title, company and location, yet it does not count as the
  // same opening.
  EXPECT_FALSE(
      add({.Title = "Architect", .Company = "Acme", .Location = "Lisbon", .Description = description})->Existing);
}

TEST_F(ManualJobsTest, RefusesWhatIsNoPosting) {
  // The description has exactly 40 characters but 41 bytes, as "é" takes two in UTF-8. The case
  // with 39 letters below lies just under the limit.
  const ManualJobInput good{.Title = "Engineer", .Company = "Acme", .Description = std::string(39, 'x') + "é"};
  EXPECT_OK(add(good));
  struct Case {
    std::string ManualJobInput::*member;
    std::string value, error;
  };
  const Case cases[] = {
      {&ManualJobInput::Title, " ", "add a job title"},
      {&ManualJobInput::Company, "", "add the company"},
      {&ManualJobInput::Location, std::string(201, 'x'), "title, company and location take at most 200 characters"},
      {&ManualJobInput::Description, std::string(39, 'x'),
       "paste the job description: it is what the job is scored and tailored against"},
      {&ManualJobInput::Description, std::string(100001, 'x'), "the description is too long (at most 100 KB)"},
      {&ManualJobInput::URL, "http://example.com/job", "the link must be a full https:// address"},
  };
  // Each case changes one field of an input that is known to pass, so the error can come only from
  // that field.
  for (const Case& c : cases) {
    ManualJobInput input = good;
    input.*c.member = c.value;
    EXPECT_EQ(add(input).error().text(), c.error);
  }
  // In order: a space, a user name, no slashes after the scheme, no host, a port without a host,
  // another scheme and a backslash.
  for (std::string_view link : {"https://example.com/a b", "https://me@example.com/", "https:example.com",
                                "https:///job", "https://:443/", "file:///etc/passwd", "https://a\\b.com/"})
    EXPECT_FALSE(CheckPostingURL(link)) << link;
  // The part before the filler has 20 bytes, so the link has 2050 and exceeds the limit of 2048.
  EXPECT_FALSE(CheckPostingURL("https://example.com/" + std::string(2030, 'x')));
  // The scheme becomes lower case, while path, query and fragment keep their spelling.
  EXPECT_EQ(*CheckPostingURL(" HTTPS://example.com/Job?a=1#b "), "https://example.com/Job?a=1#b");
  EXPECT_EQ(PostingURL({}).error().text(), "this job has no link to open");
  // The job has a valid URL, but the apply link is looked at first and its failure is final.
  EXPECT_FALSE(PostingURL({.URL = "https://example.com", .ApplyURL = "http://example.com"}));
}

TEST_F(ManualJobsTest, MarksJobsAsApplied) {
  // The day is that of the clock's own zone.
  const Time now = Time::fromCivil(2026, 12, 1, 22, 30, 0, 0, -3 * 3600);
  clock.set(now);
  int count = 0;
  // Each call stores a new job with the next number, because a job that has been marked once is
  // refused the second time.
  const auto mark = [&](std::string_view date) {
    const auto id =
        put(posting("lever", "acme", std::to_string(++count), "Engineer"), store::StatusFailed, {}, "x").Job.ID;
    return service->MarkApplied(Context(), id, date);
  };
  EXPECT_EQ(mark("")->AppliedAt, now);
  // Today's date written out keeps the exact time, 22:30, and does not become noon.
  EXPECT_EQ(mark("2026-12-01")->AppliedAt, now);
  EXPECT_EQ(mark(" 2026-11-30 ")->AppliedAt.rfc3339(), "2026-11-30T12:00:00-03:00");
  // At 22:30 with offset -3 it is already 2 December in UTC, so this would pass if the days were
  // compared in UTC.
  EXPECT_THAT(mark("2026-12-02").error().text(), HasSubstr("is in the future"));
  for (std::string_view bad : {"2026-02-30", "2026-2-3", "yesterday", "2026-11-30T10:00:00Z"})
    EXPECT_EQ(mark(bad).error().text(), fmt::format("pipeline: applied date \"{}\" is not YYYY-MM-DD", bad));
  // The fourth call was the one with the future date. A refused date leaves the failed job as it
  // was, with its reason.
  EXPECT_EQ(job("lever:acme:4").FailReason, "x");

  const auto application = store->Application("lever:acme:1");
  ASSERT_OK(application);
  EXPECT_EQ(application->Method, store::MethodManual);
  EXPECT_EQ(application->URL, "https://example.com/acme/1");
  EXPECT_EQ(job("lever:acme:1").Status, store::StatusApplied);
  EXPECT_EQ(service->MarkApplied(Context(), "lever:acme:1", "").error().text(),
            "pipeline: job lever:acme:1 is already applied");
}

TEST_F(ManualJobsTest, MarkingAJobThatMayHaveBeenSentSettlesIt) {
  const auto id = put(posting("lever", "acme", "1", "Engineer"), store::StatusFailed, {}, "no confirmation").Job.ID;
  // The click on submit was recorded but the job has failed, which leaves open whether the
  // application arrived. Marking it by hand must end that doubt.
  ASSERT_OK(store->MarkSubmitClicked(id, clock.now()));
  ASSERT_OK(service->MarkApplied(Context(), id, ""));
  EXPECT_FALSE(job(id).View().MayHaveBeenSent);
}

TEST_F(ManualJobsTest, TodayIsNoOtherDayWhenTheClocksChange) {
  // The time zone belongs to the whole process, and tzset() makes the C library read the changed
  // variable.
  const auto zone = [](const char* rules) {
    if (rules)
      setenv("TZ", rules, 1);
    else
      unsetenv("TZ");
    tzset();
  };
  const char* before = std::getenv("TZ");
  // The old value is copied into a string before the zone is changed, since setenv may invalidate
  // the pointer that getenv returned.
  const Finally restored(
      [&, old = before ? std::optional<std::string>(before) : std::nullopt] { zone(old ? old->c_str() : nullptr); });
  // Summer time starts on the last Sunday of March at 01:00 and ends on the last Sunday of October
  // at 02:00, which are 29 March and 25 October in 2026.
  zone("WET0WEST,M3.5.0/1,M10.5.0");
  for (const int month : {3, 10}) {
    // At nine o'clock the change is over, so now has another offset than the midnight of the same
    // day: +1 against 0 in March, 0 against +1 in October.
    const Time now = Time::fromLocal(2026, month, month == 3 ? 29 : 25, 9);
    clock.set(now);
    const auto id = put(posting("lever", "acme", std::to_string(month), "Engineer")).Job.ID;
    const auto applied = service->MarkApplied(Context(), id, now.day());
    ASSERT_OK(applied);
    EXPECT_EQ(applied->AppliedAt, now);
  }
}

TEST_F(ManualJobsTest, TheAnswerSheetAsksNothingTwice) {
  const auto id = put(posting("lever", "acme", "1", "Engineer")).Job.ID;
  // A past position goes to the front, so that "Initech" appears only if the current one is
  // searched for.
  profile.Experience.insert(profile.Experience.begin(), {.Company = "Old", .Title = "Clerk"});
  profile.Basics.Links = {{"GitHub", "https://github.com/nora"}, {" ", "https://nora.example"}};
  profile.Answers = {{.Key = "q_0123456789ab", .Question = "Favourite colour?", .Text = "Green"}};
  ASSERT_OK(service->AddManualQuestions(Context(), id, "Why us?\nFull name?\nDo you like tea?\nfavourite COLOUR?"));
  const auto questions = *service->ManualAnswers(Context(), id);
  // The question about tea gets an empty answer and must therefore be missing from the sheet.
  for (const auto& question : questions) {
    ASSERT_OK(service->SaveManualAnswer(Context(), id, question.ID,
                                        question.Question == "Do you like tea?" ? "" : "By hand"));
  }
  const auto attempt = [&](std::string value) {
    const store::FieldResult field{.Label = "Cover note", .Value = value, .Source = "llm", .NeedsReview = true},
        known{.Label = "City", .Value = "Lisbon", .Source = "profile"};
    ASSERT_OK(store->AddApplyRun({.JobID = id,
                                  .Mode = "dry_run",
                                  .StartedAt = clock.now(),
                                  .FinishedAt = clock.now(),
                                  .Fields = {known, field}}));
    // The clock moves on so that the attempts have different times and a clear order.
    clock.advance(1min);
  };
  // The blank attempt must be skipped, and of the other two the earlier one must win.
  attempt(" "), attempt("first"), attempt("second");

  const auto sheet = service->AnswerSheet(Context(), id);
  ASSERT_OK(sheet);
  std::map<std::string, std::string> rows;
  // The insertion fails if two rows have the same question apart from case.
  for (const AnswerItem& item : *sheet)
    EXPECT_TRUE(rows.emplace(text::lower(item.Question), item.Source + ": " + item.Answer).second);
  EXPECT_EQ(sheet->at(0), (AnswerItem{.Question = "Full name", .Answer = "Nora Vale", .Source = "profile"}));
  EXPECT_EQ(rows["current company"], "profile: Initech");
  EXPECT_EQ(rows["favourite colour?"], "answer_bank: Green");
  EXPECT_EQ(rows["why us?"], "user: By hand");
  EXPECT_EQ(rows["link"], "profile: https://nora.example");
  EXPECT_EQ(rows["cover note"], "llm: first");
  EXPECT_FALSE(rows.contains("do you like tea?"));
  EXPECT_FALSE(rows.contains("city"));
}

}  // namespace
}  // namespace quillon::pipeline
