/*
 * Tests the review of a résumé against a real store in a temporary folder, with an Extract that
 * ignores the text and returns the fixture's `resume`. A test sets the stored user layer and
 * `resume`, calls preview() and then apply(), and looks at the merged profile, the pending copies
 * and the status words heard. Changing `resume` between two previews plays the part of another
 * file.
 */
#include "app/resume_reviews.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "profile/merge.h"
#include "store/profile_records.h"

namespace quillon::app {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

struct ResumeReviewsTest : testing::Test {
  ResumeReviewsTest() {
    EXPECT_TRUE(
        files::writeAtomic(file, "Ana Souza, Engineer at Acme since 2020. Knows Go and SQL, and led three people."));
    resume.Basics = {.Name = "Ana Souza", .Phone = "111"};
    resume.Skills = {"Go", "SQL"};
    resume.Experience = {{.Company = "Acme", .Title = "Engineer", .Start = "2020", .Current = true}};
  }
  ResumeReview preview() {
    const auto review = reviews.Preview({}, *store, file, [&](auto status) { heard.emplace_back(status); });
    EXPECT_TRUE(review) << review.error().text();
    return review.value_or(ResumeReview());
  }
  // Without a field the action goes to every change shown; with one, the other changes get no
  // decision at all.
  Result<ResumeReviews::Applied> apply(const ResumeReview& review, std::string_view action,
                                       const std::string& field = "") {
    std::vector<profile::Decision> decisions;
    for (const profile::Change& change : review.Changes)
      if (field.empty() || change.Field == field) decisions.push_back({.ID = change.ID, .Action = std::string(action)});
    return reviews.Apply(*store, review.Token, decisions);
  }
  // Merges the stored layers anew at each call, so it shows what was really written and not what a
  // review proposes.
  profile::Profile merged() {
    profile::Seen seen;
    EXPECT_TRUE(store->GetJSON("profile.seen", seen));
    return profile::Merge(*store->Sources(), seen);
  }
  // Gives the extensions of the copies, not their names, which are random.
  std::vector<std::string> copies() {
    std::vector<std::string> names;
    for (const auto& entry : files::fs::directory_iterator(folder.path() / "files"))
      if (entry.path().filename().string().starts_with(".pending-resume-")) names.push_back(entry.path().extension());
    return names;
  }

  // The order of these members matters: `reviews` is destroyed first and can still remove its
  // copy, while `editing`, to which it holds a reference, and the folder are still there.
  files::TemporaryFolder folder = *files::TemporaryFolder::create();
  std::unique_ptr<store::Store> store = *store::Store::Open(folder.path());
  files::fs::path file = folder.path() / "cv.md";
  profile::Profile resume;
  std::vector<std::string> heard;
  std::mutex editing;
  ResumeReviews reviews{
      {.Editing = editing, .Extract = [this](const auto&, auto) -> Result<profile::Profile> { return resume; }}};
};

TEST_F(ResumeReviewsTest, ChangesNothingBeforeTheUserHasDecided) {
  profile::Profile user = profile::New();
  user.Basics = {.Name = "Ana Souza", .Phone = "000"};
  user.Skills = {"Go", "Figma"};
  ASSERT_TRUE(store->SaveSource("user", user));
  const ResumeReview review = preview();
  EXPECT_THAT(heard, ElementsAre("reading_file", "extracting", "done"));
  // The phone, the skill SQL and the job at Acme. Name and Go are the same on both sides, and
  // Figma, which only the user has, isn't proposed for removal.
  EXPECT_THAT(review.Changes, SizeIs(3)) << json::write(review);
  EXPECT_EQ(merged().Basics.Phone, "000");
  EXPECT_THAT(copies(), ElementsAre(".md"));
  ASSERT_TRUE(files::fs::remove(file)) << "the chosen file may go";

  // An unknown action is refused before anything is written and leaves the review open, so the
  // next call can use the same token.
  EXPECT_EQ(apply(review, "maybe").error().text(), "unknown decision \"maybe\"");
  EXPECT_EQ(apply(review, "accept", "phone")->Count, 1);
  EXPECT_EQ(merged().Basics.Phone, "111");
  EXPECT_THAT(merged().Skills, ElementsAre("Go", "Figma")) << "what he didn't accept stays as it was";
  EXPECT_THAT(copies(), IsEmpty());
  EXPECT_THAT(*store->Files("resume"), SizeIs(1));
  // A successful Apply closes the review, so its token works only once.
  EXPECT_EQ(apply(review, "accept").error().text(),
            "this resume comparison is no longer open; upload the resume again");
}

TEST_F(ResumeReviewsTest, WhatWasTurnedDownIsNotProposedAgain) {
  ASSERT_TRUE(store->SaveSource("user", profile::New()));
  const ResumeReview first = preview();
  EXPECT_EQ(apply(first, "reject")->Count, 0);
  EXPECT_THAT(merged().Skills, IsEmpty());
  EXPECT_THAT(preview().Changes, IsEmpty()) << "the same resume again";

  // This import replaces the resume layer by one without skills. Go and SQL must stay hidden
  // through the list of rejected IDs, not because the last import had them too; only Rust is new.
  resume.Skills.clear();  // another one in between
  EXPECT_TRUE(apply(preview(), "accept"));
  resume.Skills = {"Go", "SQL", "Rust"};
  const ResumeReview later = preview();
  EXPECT_THAT(later.Changes, SizeIs(1)) << json::write(later);
  EXPECT_EQ(later.Changes[0].New, "Rust");
}

TEST_F(ResumeReviewsTest, LooksAgainWhenTheProfileHasChanged) {
  ASSERT_TRUE(store->SaveSource("user", profile::New()));
  const ResumeReview review = preview();
  profile::Profile user = profile::New();
  user.Skills = {"Go"};
  ASSERT_TRUE(store->SaveSource("user", user));
  // The profile gained Go after the preview, so the fingerprints differ and Apply returns a new
  // review instead of a count.
  const auto again = apply(review, "accept");
  ASSERT_TRUE(again && again->Review);
  EXPECT_EQ(again->Review->Token, review.Token);
  // One change fewer, because Go is now in the profile.
  EXPECT_EQ(again->Review->Changes.size() + 1, review.Changes.size());
  EXPECT_EQ(merged().Basics.Phone, "") << "nothing was written";
  EXPECT_GT(apply(*again->Review, "accept")->Count, 0);
  EXPECT_EQ(merged().Basics.Phone, "111");
}

TEST_F(ResumeReviewsTest, TheLastImportCanBeTakenBack) {
  EXPECT_EQ(reviews.Undo(*store).error().text(), "there is no resume import to undo");
  profile::Profile user = profile::New();
  user.Skills = {"Figma"};
  ASSERT_TRUE(store->SaveSource("user", user));
  // The state that an import may write besides the layers. None of it was there before, so an undo
  // must leave it empty.
  const std::vector<std::string> keys{"profile.seen", "profile.resumeRejected", "exclusions_prefilled"};
  const auto before = json::write(store->SyncData(keys)->Sources);
  ASSERT_TRUE(apply(preview(), "accept"));
  EXPECT_TRUE(reviews.Undo(*store));
  EXPECT_EQ(json::write(store->SyncData(keys)->Sources), before);
  EXPECT_THAT(store->SyncData(keys)->State, IsEmpty());
  // The first undo used the record up.
  EXPECT_FALSE(reviews.Undo(*store));

  ASSERT_TRUE(apply(preview(), "accept"));
  // One skill more in the user layer is enough to change the fingerprint and refuse the undo.
  user.Skills = {"Figma", "Miro"};
  ASSERT_TRUE(store->SaveSource("user", user));
  EXPECT_EQ(reviews.Undo(*store).error().text(),
            "your profile changed after the resume import, so it can no longer be undone");
}

TEST_F(ResumeReviewsTest, AFailureKeepsNothing) {
  file = folder.path() / "cv.odt";
  ASSERT_TRUE(files::writeAtomic(file, "x"));
  EXPECT_FALSE(reviews.Preview({}, *store, file, [&](auto status) { heard.emplace_back(status); }));
  // Without "extracting" in between, the failure lies in reading the file, before a copy is made.
  EXPECT_THAT(heard, ElementsAre("reading_file", "error"));
  file = folder.path() / "cv.md";
  const ResumeReview one = preview(), two = preview();
  EXPECT_THAT(copies(), SizeIs(1)) << "the newest review takes the place of the one before";
  // The token of a review that was replaced matches nothing, so the open one and its copy stay.
  reviews.Cancel(one.Token);
  EXPECT_THAT(copies(), SizeIs(1));
  reviews.Cancel(two.Token);
  EXPECT_THAT(copies(), IsEmpty());
}

}  // namespace
}  // namespace quillon::app
