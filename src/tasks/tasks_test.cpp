/*
 * Pins down how the program prepares what it sends to the service and checks what it gets or
 * learns: years of experience, languages, edits bound to roles, job boards, bounded requests,
 * feedback and refusals. The tests share only the role helper and a fixed now, so they can run in
 * any order. Several compare exact error texts, so rewording a message means changing it here too.
 */
#include <gtest/gtest.h>

#include "base/text.h"
#include "tasks/boards.h"
#include "tasks/candidate.h"
#include "tasks/feedback.h"
#include "tasks/refusal.h"

namespace quillon::tasks {
namespace {

profile::Experience role(std::string start, std::string end, bool current = false, std::string title = "Engineer") {
  profile::Experience entry;
  entry.Company = "Acme";
  entry.Title = std::move(title);
  entry.Start = std::move(start);
  entry.End = std::move(end);
  entry.Current = current;
  return entry;
}
// Fixed, because an open role runs until now: one from 2025-03 gives 1.0, one from 2026-03 gives
// 0.
const Time now = Time::fromCivil(2026, 3, 15);

// Months run from the start up to, but not including, the end, and shared ones count once: 2019-01
// to 2020-01 and 2019-07 to 2021-01 make 24 months, thus 2.0 and not 2.5. A role with an
// unreadable end, such as "soon", counts nothing instead of running until now.
TEST(Years, CountEachMonthOnceAndCutOff) {
  const struct {
    std::vector<profile::Experience> roles;
    double years;
  } cases[] = {
      {{}, 0},
      {{role("2019-01", "2020-01"), role("2019-07", "2021-01")}, 2.0},
      {{role("2019-01", "2020-06")}, 1.4},  // 17 months
      {{role(" 2021-3 ", "2022-3")}, 1.0},  // the one-digit month counts here
      {{role("2021", "2022")}, 1.0},
      {{role("2025-03", "", true)}, 1.0},
      {{role("2026-03", "", true)}, 0},
      {{role("2025-03", "2030-01")}, 1.0},  // not beyond today
      {{role("2020-01", "soon")}, 0},
      {{role("2021-13", "2023-01"), role("21-03", "2023-01"), role("2021/03", "2023-01"), role("2021-03-15", "2023-01"),
        role("2021-00", "2023-01")},
       0},
  };
  // The last case holds five roles with malformed dates; 0 shows that each is skipped, since one
  // that counted would add years.
  for (const auto& test : cases)
    EXPECT_DOUBLE_EQ(YearsOfExperience(test.roles, now), test.years) << json::write(test.roles);
}

TEST(TriageCandidate, TellsTheLatestRoleAndTheYearsOfEachFamily) {
  profile::Profile profile;
  profile.Basics.Headline = "  Builder ";
  // A current role wins over a later start: "Done" began last but has ended. Between the two
  // current ones the later start decides.
  profile.Experience = {role("2024-01", "2026-01", false, "Done"), role("2020-01", "", true, "Analyst"),
                        role("2021-05", "", true, " Developer ")};
  judge::TitleClasses classes;
  classes["Analyst"] = {{"data"}, false};
  classes[" Developer "] = {{"engineering", "data"}, true};
  const TriageCandidate candidate = NewTriageCandidate(now, &classes, profile);
  EXPECT_EQ(candidate.Title, "Developer");
  EXPECT_EQ(candidate.Headline, "Builder");
  // 2020-01 to 2026-03 is 74 months or 6.16 years, cut to 6.1 where rounding would give 6.2. Both
  // current roles are in this family, yet their shared months count once.
  EXPECT_DOUBLE_EQ(candidate.FamilyYears.at("data"), 6.1);
  EXPECT_DOUBLE_EQ(candidate.FamilyYears.at("engineering"), 4.8);
  EXPECT_TRUE(NewTriageCandidate(now, nullptr, profile).FamilyYears.empty());

  TriageJobsRequest request;
  request.Jobs.makePresent();
  EXPECT_FALSE(text::contains(json::write(request), "candidate")) << json::write(request);
  request.Candidate.YearsExperience = 1;
  EXPECT_TRUE(text::contains(json::write(request), R"("candidate":{"yearsExperience":1},"jobs":[]})"))
      << json::write(request);
}

TEST(Language, OfTaskRequests) {
  // Letter case and outer spaces don't matter, but a hyphen or underscore must separate the
  // region: "ptBR" gives the empty string.
  for (const char* tag : {"PT_br", " pt ", "pt-PT"}) EXPECT_EQ(NormalizeLanguage(tag), "pt-BR") << tag;
  for (const char* tag : {"portuguese", "ptBR", "en", "", "pt.UTF-8"}) EXPECT_EQ(NormalizeLanguage(tag), "") << tag;
}

TEST(ExperienceEdits, BindToOneRoleAndNoOther) {
  std::vector<profile::Experience> roles = {role("2020-01", "2021-01"), role("2021-01", "2022-01")};
  roles[0].Highlights = {"did things"};
  // One edit fits and three don't: an index past the end, a negative one, and a company in other
  // letter case. The last also brings an ID, which binding must wipe.
  std::vector<ExperienceEdit> edits(4);
  edits[0].Index = 0, edits[0].Company = "Acme";
  edits[1].Index = 2, edits[1].Company = "Acme";
  edits[2].Index = -1, edits[2].Company = "Acme";
  edits[3].Index = 1, edits[3].Company = "acme", edits[3].ExperienceID = "from the service";
  BindExperienceEdits(edits, roles);
  EXPECT_EQ(ResolveExperience(roles, edits[0]), &roles[0]);
  EXPECT_FALSE(edits[0].Target->Highlights.present());
  for (size_t i = 1; i < 4; ++i) EXPECT_TRUE(edits[i].ExperienceID.empty() && !ResolveExperience(roles, edits[i])) << i;

  // Resolving needs exactly one role that still matches the target; otherwise the text could land
  // on the wrong role.
  edits[0].Target->Title = "Chief";  // changed after binding
  EXPECT_EQ(ResolveExperience(roles, edits[0]), nullptr);
  edits[0].Target->Title = "Engineer";
  roles.push_back(roles[0]);  // nobody can tell the two apart
  EXPECT_EQ(ResolveExperience(roles, edits[0]), nullptr);

  // The bytes that are hashed are part of what programs have stored.
  profile::Experience named = role("2020-01", "2021-01", false, "R&D <lead>");
  // The fixed digest catches a change in the hashed bytes, after which stored keys would no longer
  // match.
  EXPECT_EQ(ExperienceKey(named), "bb02c2b07bc2f476d3ff2257ac4148c85bdecfcc00ab9352059ee5513aa7ece4");
  named.ID = "urn:1";
  const std::string key = ExperienceKey(named);
  named.Title = "Anything";
  EXPECT_EQ(ExperienceKey(named), key);
}

TEST(LearnedBoards, AreValidOrNamedWhy) {
  const struct {
    std::string source, slug, company, error;
  } cases[] = {
      {"greenhouse", "acme", "Acme", ""},
      {"greenhouse", "acme", std::string(120, 'x'), ""},
      {"greenhouse", "acme", std::string(121, 'x'), "ats: invalid company name"},
      {"greenhouse", " acme", "", "ats: invalid board slug"},
      {"greenhouse", "", "", "ats: invalid board slug"},
      {"greenhouse", "a/../b", "", "ats: invalid board slug"},
      {"greenhouse", std::string(201, 'a'), "", "ats: invalid board slug"},
      {"linkedin", "acme", "", "ats: \"linkedin\" boards are not one company's"},
      {"gupy", "acme", " ", "ats: a gupy board needs its career page's name"},
      {"gupy", "Acme", "Acme", "ats: invalid gupy career page"},
      {"solides", "acme_x", "", "ats: invalid solides career page"},
      {"workday", "acme.wd5/External", "", ""},
  };
  for (const auto& test : cases) {
    const auto valid = ValidLearnedBoard(test.source, test.slug, test.company);
    // An empty text stands for a valid board. Slug rules differ by source: workday takes a slash,
    // solides refuses an underscore.
    EXPECT_EQ(valid ? "" : valid.error().text(), test.error) << test.source << " " << test.slug;
  }
}

TEST(LearnedBoards, ComeFromJobsAndTheirLinks) {
  const auto learn = [](jobs::Job job) {
    const auto board = LearnBoard(job);
    return board ? board->Source + "|" + board->Slug + "|" + board->Company : "";
  };
  EXPECT_EQ(learn({.Source = "lever", .Company = " Acme  Inc ", .BoardSlug = "acme"}), "lever|acme|Acme Inc");
  EXPECT_EQ(learn({.Source = "linkedin",
                   .Company = "Acme",
                   .URL = "https://www.linkedin.com/jobs/view/1",
                   .ApplyURL = "https://boards.greenhouse.io/acme/jobs/12"}),
            "greenhouse|acme|Acme");
  EXPECT_EQ(learn({.Source = "linkedin", .Company = "Acme", .ApplyURL = "https://acme.gupy.io/jobs/1"}), "");
  // Boards in regions that this program can't read.
  EXPECT_EQ(
      learn({.Source = "linkedin", .Company = "Acme", .ApplyURL = "https://job-boards.eu.greenhouse.io/acme/jobs/12"}),
      "");
  // The slug was enough in the first case, which has no URL; here the URL decides, and the same
  // job with jobs.lever.co gives the board.
  EXPECT_EQ(learn({.Source = "lever",
                   .Company = "Acme",
                   .BoardSlug = "acme",
                   .URL = "https://jobs.eu.lever.co/acme/1",
                   .FromLink = true}),
            "");
  EXPECT_EQ(learn({.Source = "lever",
                   .Company = "Acme",
                   .BoardSlug = "acme",
                   .URL = "https://jobs.lever.co/acme/1",
                   .FromLink = true}),
            "lever|acme|Acme");
}

TEST(PicksRequest, IsBoundedAndClean) {
  PicksRequest request;
  request.TargetRoles.assign(21, "role");
  // 301 bytes, as the last letter takes two in UTF-8. The expected 299 shows that the cut falls
  // before that letter and not through it.
  request.TargetRoles[0] = std::string(299, 'x') + "é";
  request.Titles = {"a", "", "c"};
  request.Countries = {"BR", " br ", "xx", "Brazil"};
  request.Searches = {"q=a", "", "q=a", std::string(1001, 'q'), "q=b"};
  // Once cleaned, the first entry has the same source and slug as the second, which is dropped as
  // a duplicate, so the name "Acme" stays. The unknown and repeated families, the negative number
  // and the linkedin entry go too.
  request.Learned = {{"Greenhouse", " acme ", "Acme", {"Engineering", "magic", "engineering"}, {"BR"}, -3},
                     {"greenhouse", "acme", "Other"},
                     {"linkedin", "x", "X"}};
  request.Normalize();
  EXPECT_EQ(request.TargetRoles.size(), 20u);
  EXPECT_EQ(request.TargetRoles[0].size(), 299u);
  EXPECT_EQ(request.Titles, (std::vector<std::string>{"a", ""}));
  EXPECT_EQ(request.Countries, std::vector<std::string>{"br"});
  EXPECT_EQ(request.Searches, (std::vector<std::string>{"q=a", "q=b"}));
  EXPECT_EQ(
      json::write(request.Learned),
      R"([{"source":"greenhouse","slug":"acme","company":"Acme","families":["engineering"],"countries":["br"]}])");
}

TEST(Feedback, SaysWhatIsWrong) {
  const FeedbackRequest good{"123E4567-e89b-12d3-a456-426614174000", "bug", " It broke ", "One\ntwo", "", ""};
  // Each change works on a fresh copy of the good request. Returning the title on success also
  // shows that Validate trims it in place.
  const auto check = [&](const std::function<void(FeedbackRequest&)>& change) {
    FeedbackRequest request = good;
    change(request);
    const auto valid = request.Validate();
    return valid ? request.Title : valid.error().text();
  };
  EXPECT_EQ(check([](auto&) {}), "It broke");
  EXPECT_EQ(check([](auto& r) { r.SubmissionID = "1"; }), "invalid submission ID");
  EXPECT_EQ(check([](auto& r) { r.Kind = "Bug"; }), "choose feedback, bug or feature");
  // Each letter takes two bytes, so 160 of them, 320 bytes, pass only because characters are
  // counted.
  const auto letters = [](size_t count) {
    std::string text;
    while (count--) text += "ã";
    return text;
  };
  EXPECT_EQ(check([&](auto& r) { r.Title = letters(160); }), letters(160));
  EXPECT_EQ(check([&](auto& r) { r.Title = letters(161); }), "title must be one line of 1 to 160 characters");
  EXPECT_EQ(check([](auto& r) { r.Title = "a\nb"; }), "title must be one line of 1 to 160 characters");
  EXPECT_EQ(check([](auto& r) { r.Body = " "; }), "description must be 1 to 8000 characters");
  EXPECT_EQ(check([](auto& r) { r.OS = std::string(81, 'x'); }), "invalid app context");
}

TEST(Refusal, IsFoundInTheChain) {
  // The qualified name is needed: inside this namespace, plain Error means the refusal record.
  const quillon::Error refusal = quillon::Error::of(Error{.Status = 405, .Message = "no", .Code = "x", .Body = "{}"});
  // errorf keeps the wrapped error in the chain, not just its text, so the refusal is still found.
  const quillon::Error wrapped = errorf("score: {}", refusal);
  EXPECT_EQ(wrapped.text(), "score: backend error (405): no");
  EXPECT_TRUE(Unsupported(wrapped));
  EXPECT_EQ(wrapped.as<Error>()->Code, "x");
  EXPECT_FALSE(Unsupported(ErrNotSignedIn));
}

}  // namespace
}  // namespace quillon::tasks
