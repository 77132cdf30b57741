/*
 * Tests the job side of the store against a real database: upserts, status moves, scores, lists,
 * screening and the queues. Most tests store a few postings, change them through the store's
 * methods and compare ids, since equal dates leave the id to decide the order. The last two turn
 * to the narrow table job_list, from which lists are made. One puts it through random changes and
 * compares it with the jobs table, the other makes more changes than its change log keeps.
 */
#include <random>

#include "store/fixture_internal.h"

namespace quillon::store {
namespace {

// Both overloads reduce jobs to their ids in list order, so that one comparison checks choice and
// order together.
struct Jobs : StoreTest {
  std::vector<std::string> ids(const std::vector<JobRecord>& jobs) {
    std::vector<std::string> ids;
    for (const JobRecord& job : jobs) ids.push_back(job.Job.ID);
    return ids;
  }
  std::vector<std::string> ids(const JobList& list) { return ids(list.Jobs); }
};
using Names = std::vector<std::string>;

TEST_F(Jobs, ARefreshKeepsWhatHappenedToTheJob) {
  // "b" comes twice in one call: the first posting inserts it and the second updates it, so it is
  // reported as new once.
  EXPECT_EQ(must(store->UpsertJobs({posting("b"), posting("a"), posting("b", "Second")}, now)), (Names{"b", "a"}));
  must(store->SetScoreIf("b", {80, false, {"fits"}, {}}, StatusNew, StatusScored, ""));
  EXPECT_EQ(must(store->UpsertJobs({posting("b", "Third")}, now + 1h)), Names());

  // "b" has details by now, so the placeholder may move its updated_at to now + 2h but must leave
  // title, status, score and first_seen_at as they were.
  jobs::Job placeholder = posting("b", "Placeholder");
  placeholder.DetailsPending = true;
  must(store->UpsertJobs({placeholder}, now + 2h));
  JobRecord job = must(store->Job("b"));
  EXPECT_EQ(job.Job.Title, "Third") << "a placeholder replaced a posting with details";
  EXPECT_EQ(job.Status, "scored");
  EXPECT_EQ(job.Score, 80);
  EXPECT_EQ(job.Reasons, Names{"fits"});
  EXPECT_EQ(job.FirstSeenAt, now);
  EXPECT_EQ(job.UpdatedAt, now + 2h);

  // This id is new, so the first placeholder is inserted; the second finds a placeholder and may
  // replace it.
  placeholder.ID = "linkedin:1";
  must(store->UpsertJobs({placeholder}, now));
  placeholder.Title = "Better placeholder";
  must(store->UpsertJobs({placeholder}, now));
  EXPECT_EQ(must(store->Job("linkedin:1")).Job.Title, "Better placeholder");
  // A damaged posting doesn't keep its whole board from being stored.
  sql("UPDATE jobs SET json = 'damaged' WHERE id = 'linkedin:1'");
  // The damaged row is repaired by the placeholder and isn't reported as new, while "c" after it
  // in the same call still gets stored.
  EXPECT_EQ(must(store->UpsertJobs({placeholder, posting("c")}, now)), Names{"c"});
  EXPECT_EQ(must(store->Job("linkedin:1")).Job.Title, "Better placeholder");

  // The message names the id, and the error can still be recognised as ErrNotFound beneath it.
  const auto missing = store->Job("nowhere");
  EXPECT_EQ(missing.error().text(), "job nowhere: store: not found");
  EXPECT_TRUE(missing.error().is(ErrNotFound));
}

TEST_F(Jobs, FindsTheSameOpening) {
  add({posting("b"), posting("a"), posting("c"), posting("other", "Designer")});
  // The key is read from the database instead of being spelled out, so the test doesn't depend on
  // how it is formed.
  const std::string key = sql("SELECT dedupe_key FROM jobs WHERE id = 'a'");
  // The repeated key gives one group and the unknown one none. "other" has a different title and
  // therefore stays out.
  const auto groups = must(store->JobIDsByDedupeKey({key, "unknown", key}));
  ASSERT_EQ(groups.size(), 1u);
  EXPECT_EQ(groups.begin()->second, (Names{"a", "b", "c"}));
  // All three jobs end up filtered. "a" is dropped as expired, "b" is closed but stays because of
  // its click, and "c" stays because its reason concerns the role and not the posting's end.
  must(store->SetJobStatus("a", StatusFiltered, "Filtered: the posting expired"));
  must(store->SetJobStatus("b", StatusFiltered, "Filtered: the posting is closed"));
  must(store->MarkSubmitClicked("b", now));
  must(store->SetJobStatus("c", StatusFiltered, "role"));
  EXPECT_EQ(must(store->JobIDsByDedupeKey({key})).at(key), (Names{"b", "c"}));
  // 1201 unknown ids stand before the stored one, so a lookup that stopped partway through a long
  // list would miss it.
  Names many(1201, "x");
  many.push_back("other");
  EXPECT_EQ(must(store->KnownJobIDs(many)).size(), 1u);
}

TEST_F(Jobs, ListsPagesInOrder) {
  jobs::Job old = posting("old"), fresh = posting("new");
  old.PostedAt = now - 240h;
  fresh.PostedAt = now;
  add({old, posting("relevant"), posting("plain"), posting("best"), fresh, posting("good")});
  // "unknown" names no job and must not make the call fail.
  must(store->SetRelevance({{"relevant", 140}, {"plain", -3}, {"unknown", 5}}));
  must(store->SetScoreIf("best", {90, false, {}, {}}, StatusNew, StatusScored, ""));
  must(store->SetScoreIf("good", {70, false, {}, {}}, StatusNew, StatusQueued, ""));

  // The scores 90 and 70 lead, then relevance decides. "plain" was given -3 and yet stands before
  // "new", which has the newer posting but no relevance and so counts as -1: the negative number
  // isn't kept as given.
  EXPECT_EQ(ids(must(store->ListJobs({.View = "matches", .Sort = "score"}))),
            (Names{"best", "good", "relevant", "plain", "new", "old"}));
  // A negative offset starts at the beginning. Without a sort the newest posting leads, and those
  // with equal dates follow by id.
  EXPECT_EQ(ids(must(store->ListJobs({.Limit = 2, .Offset = -5}))), (Names{"new", "best"}));
  // The whole order is new, best, good, plain, relevant, old, so offset 4 leaves the last two. The
  // total still counts all six.
  EXPECT_EQ(ids(must(store->ListJobs({.Limit = 2, .Offset = 4}))), (Names{"relevant", "old"}));
  EXPECT_EQ(must(store->ListJobs({.Limit = 2, .Offset = 4})).Total, 6);
  // View and statuses must both hold: "matches" with queued leaves "good", and "applied" with
  // queued leaves nothing.
  EXPECT_EQ(ids(must(store->ListJobs({.View = "matches", .Statuses = {"queued", "applied"}}))), Names{"good"});
  EXPECT_EQ(must(store->ListJobs({.View = "applied", .Statuses = {"queued"}})).Total, 0);
  // "good" has a status that fits, but its 70 is below 80.
  EXPECT_EQ(ids(must(store->ListJobs({.Statuses = {"queued", "scored"}, .MinScore = 80}))), Names{"best"});
  EXPECT_EQ(must(store->ListJobs({.View = "no such view"})).Total, 6);
  // The jobs that are still new come in the same relevance order as in the sorted list above.
  EXPECT_EQ(ids(must(store->JobsWithStatus("new"))), (Names{"relevant", "plain", "new", "old"}));
}

TEST_F(Jobs, SearchesTitlesCompaniesAndPlaces) {
  add({posting("percent", "100% remote"), posting("plain", "100 remote"), posting("under", "c_developer"),
       posting("c", "cxdeveloper"), posting("slash", "C\\C++"), posting("company", "Engineer", "Remote Inc")});
  jobs::Job nurse = posting("nurse", "ENFERMEIRO JÚNIOR", "Hospital Ipê");
  nurse.Location = "São Paulo, SP";
  add({nurse});
  const struct {
    const char* search;
    Names found;
  } cases[] = {{"100%", {"percent"}},
               {"C_DEV", {"under"}},
               {"c\\c", {"slash"}},
               {" remote ", {"company", "percent", "plain"}},
               {"developer", {"c", "under"}},
               {"ipe", {"nurse"}},
               {"enfermeiro sao paulo", {"nurse"}},
               {"enfermeiro recife", {}}};
  for (const auto& c : cases) EXPECT_EQ(ids(must(store->ListJobs({.Search = c.search}))), c.found) << c.search;
  // A search of nothing but spaces restricts nothing, so all seven jobs are listed.
  EXPECT_EQ(must(store->ListJobs({.Search = "  "})).Total, 7);
}

// Covers the counts by kind, how they behave under filters and pages, and that both ways of
// finding a kind agree on the order.
TEST_F(Jobs, CountsWhyJobsWereSetAside) {
  for (const char* id : {"r1", "r2", "c1", "c2", "ai", "s1", "s2", "s3", "kept"}) add(id);
  must(store->SetPrefiltered({{"r1", "title X doesn't match target roles"},
                              {"r2", "title Y doesn't match target roles"},
                              {"c1", "excluded company: Acme"},
                              {"c2", "excluded company: Acme"}}));
  must(store->SetJobStatus("ai", StatusFiltered, "Filtered by AI: no"));
  for (const char* id : {"s1", "s2", "s3"}) must(store->SetJobStatus(id, StatusSkipped, ""));

  // The largest count leads. Eight jobs are set aside, 3 + 2 + 2 + 1; "kept" is not among them.
  const std::vector<KindCount> kinds{{"skipped", 3}, {"role", 2}, {"company", 2}, {"ai", 1}};
  JobList page = must(store->ListJobs({.View = "set_aside"}));
  EXPECT_EQ(page.Kinds, kinds);
  EXPECT_EQ(page.Total, 8);
  // Choosing a kind narrows the jobs and the total to the two of "company", but the counts still
  // cover the whole view. The limit shortens the page alone.
  page = must(store->ListJobs({.View = "set_aside", .Kind = "company", .Limit = 1}));
  EXPECT_EQ(page.Kinds, kinds);
  EXPECT_EQ(page.Total, 2);
  EXPECT_EQ(ids(page), Names{"c1"});
  EXPECT_EQ(page.Jobs[0].View().SetAside, "On your excluded companies · Acme");
  EXPECT_TRUE(must(store->ListJobs({.View = "matches"})).Kinds.empty());
  EXPECT_EQ(ids(must(store->ListJobs({.View = "set_aside", .Kind = "skipped", .Sort = "score"}))),
            (Names{"s1", "s2", "s3"}));
  // A kind works without a view too. Together with a view that holds no set-aside jobs it finds
  // nothing.
  EXPECT_EQ(must(store->ListJobs({.Kind = "ai"})).Total, 1);
  EXPECT_EQ(must(store->ListJobs({.View = "matches", .Kind = "ai"})).Total, 0);

  // Many of one kind are found along the index, few by reading the table: the order is the same.
  std::vector<jobs::Job> postings;
  std::vector<PrefilterReason> reasons;
  std::map<std::string, int64_t> relevance;
  // Odd numbers get a language reason and even ones a role reason, 20 of each. The relevance is
  // the number itself, so many:39 must lead the language jobs.
  for (int i = 0; i < 40; ++i) {
    postings.push_back(posting("many:" + std::to_string(i)));
    reasons.push_back({postings.back().ID, i % 2 ? "requires fluent German" : "title Z doesn't match target roles"});
    relevance[postings.back().ID] = i;
  }
  add(postings);
  // The forty are stored but still new, so the total stays at 8 until the reasons are set; then it
  // is 8 + 40 = 48.
  EXPECT_EQ(must(store->ListJobs({.View = "set_aside"})).Total, 8);
  must(store->SetPrefiltered(reasons));
  EXPECT_EQ(must(store->ListJobs({.View = "set_aside"})).Total, 48) << "asked twice, and changed in between";
  must(store->SetRelevance(relevance));
  const Names all = ids(must(store->ListJobs({.View = "set_aside", .Kind = "language", .Sort = "score"})));
  EXPECT_EQ(all.size(), 20u);
  EXPECT_EQ(all[0], "many:39");
  // With a limit of 1 the first and second page must give the same jobs as the full list,
  // whichever way the database takes to them.
  EXPECT_EQ(ids(must(store->ListJobs({.View = "set_aside", .Kind = "language", .Limit = 1, .Sort = "score"}))),
            Names{all[0]});
  EXPECT_EQ(
      ids(must(store->ListJobs({.View = "set_aside", .Kind = "language", .Limit = 1, .Offset = 1, .Sort = "score"}))),
      Names{all[1]});
}

TEST_F(Jobs, AStatusKeepsOnlyItsOwnReason) {
  add("a");
  const struct {
    std::string_view status, filtered, skip, fail;
  } cases[] = {{"filtered", "why", "", ""},
               {"skipped", "", "why", ""},
               {"failed", "", "", "why"},
               {"tailor_failed", "", "", "why"},
               {"queued", "", "", ""}};
  // The cases run on the same job one after another, so each change must also clear the reason
  // that the one before it left. "queued" has no reason column, and its "why" is dropped.
  for (const auto& c : cases) {
    must(store->SetJobStatus("a", c.status, "why"));
    const JobRecord job = must(store->Job("a"));
    EXPECT_EQ(std::tie(job.Status, job.FilteredReason, job.SkipReason, job.FailReason),
              std::tie(c.status, c.filtered, c.skip, c.fail));
  }
  EXPECT_TRUE(store->SetJobStatus("b", "queued", "").error().is(ErrNotFound));

  EXPECT_EQ(store->SetJobStatusIf("a", {}, "applied", "").error().text(), "store: SetJobStatusIf needs a from status");
  // The loop left "a" queued. That is not in the first list, so nothing moves; the second list
  // contains it.
  EXPECT_FALSE(must(store->SetJobStatusIf("a", {StatusNew, StatusScored}, StatusApplying, "")));
  EXPECT_TRUE(must(store->SetJobStatusIf("a", {StatusNew, StatusQueued}, StatusApplying, "")));
  EXPECT_TRUE(store->SetJobStatusIf("b", {StatusNew}, StatusQueued, "").error().is(ErrNotFound));

  // The score lands in any case; the status moves only when nobody else moved it.
  must(store->SetJobStatus("a", "skipped", "mine"));
  // "a" is skipped and not new, so the answer is false and the skip reason survives, although the
  // score 55 and the dealbreaker are stored.
  EXPECT_FALSE(must(store->SetScoreIf("a", {55, true, {}, {"far"}}, StatusNew, StatusScored, "")));
  const JobRecord job = must(store->Job("a"));
  EXPECT_EQ(job.Score, 55);
  EXPECT_TRUE(job.Dealbreaker);
  EXPECT_EQ(job.SkipReason, "mine");
  EXPECT_TRUE(store->SetScoreIf("b", {}, StatusNew, StatusScored, "").error().is(ErrNotFound));

  add({posting("x"), posting("y")});
  must(store->SetJobStatus("x", "filtered", "expired"));
  must(store->SetJobStatus("y", "filtered", "Expired"));
  // The reason of "y" differs by its capital letter, "a" is skipped and "b" doesn't exist, so "x"
  // alone moves.
  EXPECT_EQ(must(store->RequeueFiltered({"y", "x", "a", "b"}, "expired")), Names{"x"});
  must(store->SetJobStatus("x", "new", ""));
  const auto counts = must(store->CountByStatus());
  // Statuses without jobs are counted as well, hence ten entries for three jobs: "a" skipped, "y"
  // filtered and "x" new.
  EXPECT_EQ(counts.size(), 10u);
  EXPECT_EQ(counts.at("skipped") + counts.at("filtered") + counts.at("new"), 3);
}

TEST_F(Jobs, ScreeningTouchesOnlyWhatARuleSetAside) {
  add({posting("rule"), posting("ai"), posting("scored")});
  // A job that a rule set aside may get another rule's reason, and the newer one stands.
  EXPECT_TRUE(must(store->SetPrefiltered("rule", "first")));
  EXPECT_TRUE(must(store->SetPrefiltered("rule", "second")));
  EXPECT_EQ(must(store->Job("rule")).FilteredReason, "second");
  // What the AI set aside is out of the rules' reach: they can neither give it their reason nor
  // bring it back.
  must(store->SetJobStatus("ai", "filtered", "Filtered by AI: no"));
  EXPECT_FALSE(must(store->SetPrefiltered("ai", "first")));
  EXPECT_FALSE(must(store->Unfilter("ai")));
  EXPECT_TRUE(store->SetPrefiltered("nowhere", "x").error().is(ErrNotFound));
  // The rule has filtered this job, so SetScoreIf stores the score 50 but can't move the status
  // from new. With a score the job can't be unfiltered.
  must(store->SetPrefiltered("scored", "first"));
  must(store->SetScoreIf("scored", {50, false, {}, {}}, StatusNew, StatusScored, ""));
  EXPECT_FALSE(must(store->Unfilter("scored")));

  // What the rules have yet to judge, or may judge again, in portions.
  add({posting("fresh", "Designer")});
  std::vector<std::string> unjudged;
  // The place of the last job read is where the next portion starts. With one job per portion the
  // loop also shows that none is repeated or left out.
  for (int64_t place = 0;;) {
    const auto portion = must(store->Unjudged(place, 1));
    if (portion.empty()) break;
    place = portion[0].Place;
    unjudged.push_back(portion[0].ID + ": " + portion[0].Reason);
    EXPECT_EQ(must(json::read<jobs::Job>(portion[0].Posting)).ID, portion[0].ID);
  }
  // "ai" is missing because no rule set it aside, and "scored" because it has a score.
  EXPECT_EQ(unjudged, (Names{"rule: second", "fresh: "}));
  Names titles = must(store->UnjudgedTitles());
  std::ranges::sort(titles);
  EXPECT_EQ(titles, (Names{"Designer", "Engineer"}));
  // Names jobs that the rules may not touch or that don't exist, in both directions, as if they
  // had changed while the judging went on without the database.
  const Judged judged{{{"fresh", "no designers"}, {"ai", "x"}, {"nowhere", "x"}},
                      {"ai", "rule", "scored", "nowhere"},
                      {{"rule", 40}, {"nowhere", 1}}};
  // "fresh" is set aside and "rule" comes back; the other names are passed over without an error.
  EXPECT_EQ(must(store->SaveJudged(judged)), (Names{"fresh", "rule"}));
  EXPECT_EQ(status("rule"), "new");
  EXPECT_EQ(must(store->Relevance("rule")), 40);
  // "scored" may still get a new rule's reason, although it can't be brought back. The form for
  // many jobs leaves out unknown ids, where the form for one answers ErrNotFound.
  EXPECT_EQ(must(store->SetPrefiltered({{"rule", "a"}, {"ai", "b"}, {"nowhere", "c"}, {"scored", "d"}})),
            (Names{"rule", "scored"}));
}

TEST_F(Jobs, QueuesLeaveLinkedInCardsForLater) {
  jobs::Job card = posting("linkedin:1"), read = posting("linkedin:2"), pending = posting("workday:1");
  card.DetailsPending = pending.DetailsPending = true;
  add({card, read, pending, posting("a"), posting("b")});
  must(store->SetRelevance({{"b", 50}}));
  must(store->SaveTriage({"a", "keep", "good", "ai", now}));

  // -1 sets no limit. The pending LinkedIn card is held back, while the pending Workday posting is
  // not. "b" leads by its relevance of 50, and the others follow by id.
  EXPECT_EQ(ids(must(store->Screenable(-1))), (Names{"b", "a", "linkedin:2", "workday:1"}));
  // The ids in the second argument are left out before the limit of 2 is applied.
  EXPECT_EQ(ids(must(store->Screenable(2, {"b"}))), (Names{"a", "linkedin:2"}));
  EXPECT_EQ(must(store->CountScreenable({"a", "b"})), 2);
  // The verdict on "a" takes it out of this queue, though it stays screenable above.
  EXPECT_EQ(ids(must(store->Untriaged(-1))), (Names{"b", "linkedin:2", "workday:1"}));
  EXPECT_EQ(ids(must(store->AwaitingLinkedIn(-1))), Names{"linkedin:1"});
  EXPECT_EQ(must(store->CountAwaitingLinkedIn()), 1);

  // Saving the details with the mark cleared is what ends the wait.
  card.DetailsPending = false;
  must(store->SaveJobDetails(card, now));
  EXPECT_EQ(must(store->CountAwaitingLinkedIn()), 0);
  EXPECT_TRUE(store->SaveJobDetails(posting("nowhere"), now).error().is(ErrNotFound));

  // "linkedin:2" has its details and now an application too, and "a" is no LinkedIn card; neither
  // may be deleted by this call. "linkedin:1" can be deleted once, and the second call finds
  // nothing.
  must(store->SaveApplication({.JobID = "linkedin:2", .AppliedAt = now}));
  EXPECT_FALSE(must(store->DeleteAwaitingLinkedIn("linkedin:2")));
  EXPECT_FALSE(must(store->DeleteAwaitingLinkedIn("a")));
  EXPECT_TRUE(must(store->DeleteAwaitingLinkedIn("linkedin:1")));
  EXPECT_FALSE(must(store->DeleteAwaitingLinkedIn("linkedin:1")));
}

TEST_F(Jobs, RemembersWhatScoringOwes) {
  add("a");
  // The answer is the number of failures so far, this one included: 1, 2, 3.
  for (int count = 1; count <= 3; ++count) EXPECT_EQ(must(store->AddScoreFailure("a", "busy", now)), count);
  must(store->ClearScoreFailures("a"));
  EXPECT_EQ(must(store->ScoreFailures("a")), 0);
  EXPECT_TRUE(store->AddScoreFailure("b", "busy", now).error().is(ErrNotFound));
  // Setting the mark twice does no harm, and for an unknown job nothing is stored and no error
  // comes.
  must(store->SetReasonsPending("a", true));
  must(store->SetReasonsPending("a", true));
  must(store->SetReasonsPending("b", true));
  EXPECT_TRUE(must(store->ReasonsPending("a")));
  EXPECT_FALSE(must(store->ReasonsPending("b")));
  // Storing the reasons settles the debt, without a separate call to clear the mark.
  must(store->SetReasons("a", {"fits"}, {}));
  EXPECT_FALSE(must(store->ReasonsPending("a")));
  EXPECT_EQ(must(store->Job("a")).Reasons, Names{"fits"});
  must(store->SetBoardFetched("lever:acme", now));
  // A board that was never fetched has no entry, instead of one with a zero time.
  const auto fetches = must(store->BoardFetches({"lever:acme", "lever:other"}));
  EXPECT_EQ(fetches.size(), 1u);
  EXPECT_EQ(fetches.at("lever:acme"), now);
}

// Lists are made from a narrow copy of the jobs, which only the database itself keeps. Whatever happens, it must say
// the same as the jobs.
TEST_F(Jobs, TheNarrowTableAlwaysAgrees) {
  // The fixed seed repeats the same run, so a failing step can be reproduced.
  std::mt19937 random(7);
  // Two prefixes with 40 numbers each give 80 possible ids, so 1500 steps hit the same jobs again
  // and again. About a third are LinkedIn ids, which the narrow table treats differently while
  // their details are pending.
  auto id = [&] { return (random() % 3 ? "a:" : "linkedin:") + std::to_string(random() % 40); };
  for (int step = 0; step < 1500; ++step) {
    const std::string job = id();
    // Two of the nine cases store postings, which makes up for those that delete.
    switch (random() % 9) {
      case 0:
      case 1: {
        jobs::Job fresh = posting(job, "Title " + std::to_string(random() % 9));
        fresh.DetailsPending = random() % 2;
        fresh.PostedAt = now - std::chrono::hours(random() % 99);
        must(store->UpsertJobs({fresh, posting(id())}, now));
        break;
      }
      // Results are ignored here and in the cases like it, because the random job may not exist;
      // what counts is that the tables agree afterwards.
      case 2: (void)store->SetJobStatus(job, JobStatuses[random() % 10], "reason"); break;
      case 3:
        (void)store->SetScoreIf(job, {int64_t(random() % 101), false, {}, {}}, StatusNew, StatusScored, "");
        break;
      case 4: must(store->SetRelevance({{job, int64_t(random() % 101)}, {id(), 5}})); break;
      case 5: (void)store->SetPrefiltered(job, "rule " + std::to_string(random() % 5)); break;
      case 6: (void)store->Unfilter(job); break;
      case 7: must(store->DeleteAwaitingLinkedIn(job)); break;
      case 8: (void)store->SaveJobDetails(posting(job, "Detailed"), now); break;
    }
    // Who remembers what he looked at sees the same as who looks for the first time.
    if (step % 100) continue;
    // The newly opened store has nothing remembered from earlier lists, so its answers are the
    // measure for the long-lived one.
    const auto other = must(Store::Open(folder()));
    for (const JobFilter& filter : {JobFilter{.View = "set_aside"}, JobFilter{.MinScore = 50, .Search = "title 3"},
                                    JobFilter{.View = "set_aside", .Search = "detailed", .Sort = "score"}}) {
      const JobList list = must(store->ListJobs(filter)), fresh = must(other->ListJobs(filter));
      ASSERT_EQ(ids(list), ids(fresh)) << step;
      ASSERT_EQ(list.Kinds, fresh.Kinds) << step;
    }
  }
  // The columns must stand in the order of job_list, since the comparison uses SELECT *. A missing
  // relevance counts as -1, and the pending mark is set for LinkedIn ids alone.
  const std::string truth =
      "SELECT id, status, score, COALESCE((SELECT relevance FROM job_relevance WHERE job_id = id), -1), posted_at, "
      "first_seen_at, filtered_reason, "
      "skip_reason, json_extract(json, '$.title'), json_extract(json, '$.company'), id LIKE 'linkedin:%' AND "
      "COALESCE(json_extract(json, '$.detailsPending'), 0), json_extract(json, '$.location') FROM jobs";
  // With an empty table both comparisons below would succeed without proving anything.
  EXPECT_GT(std::stoi(sql("SELECT COUNT(*) FROM jobs")), 20);
  // EXCEPT works in one direction: this finds jobs that the narrow table lacks or has wrongly, and
  // the next line finds rows there that no job accounts for.
  EXPECT_EQ(sql("SELECT COUNT(*) FROM (" + truth + " EXCEPT SELECT * FROM job_list)"), "0");
  EXPECT_EQ(sql("SELECT COUNT(*) FROM (SELECT * FROM job_list EXCEPT " + truth + ")"), "0");
}

TEST_F(Jobs, ListsKnowOfManyChangesAtOnce) {
  std::vector<jobs::Job> postings;
  // 4100 jobs are more than the 4000 changes that the log may hold, so a store can't catch up from
  // the log alone.
  for (int i = 0; i < 4100; ++i) postings.push_back(posting(fmt::format("a:{}", i), "First"));
  add(postings);
  // This first list gives the store something to remember, which the changes below make outdated.
  EXPECT_EQ(must(store->ListJobs({.Search = "first", .Limit = 1})).Total, 4100);
  for (jobs::Job& job : postings) job.Title = "Second";
  // The titles change through a second store on the same folder, so the first one can learn of it
  // from the database alone.
  must(must(Store::Open(folder()))->UpsertJobs(postings, now));  // another program
  EXPECT_EQ(must(store->ListJobs({.Search = "first", .Limit = 1})).Total, 0);
  EXPECT_EQ(must(store->ListJobs({.Search = "second", .Limit = 1})).Total, 4100);
  // The log must stay within its bound even after 4100 changes in one call.
  EXPECT_LE(std::stoi(sql("SELECT COUNT(*) FROM job_list_changes")), 4000);
}

}  // namespace
}  // namespace quillon::store
