// The whole way in the real browser, on imitated pages: his profile is read and improved, a recruiter found, invited
// and written to.
#include "assist/test_linked_in.h"
#include "assist/test_member.h"

namespace quillon::assist {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

// The real time, moved ahead by Minutes, so a test can get past a pause without sitting through
// it.
class AheadClock final : public Clock {
 public:
  // Atomic, so the test can move it while another thread asks for the time.
  std::atomic<int64_t> Minutes = 0;
  Time now() const override { return Time::now() + std::chrono::minutes(Minutes.load()); }
};

// The order of the members counts: program uses the member's folder, the clock and window, so it
// is made after them and destroyed before them.
struct Road : testing::Test {
  TestMember member;
  standins::LinkedInSite& site = member.Site;
  AheadClock clock;
  // Borrowed: the program owns the assistant, and this is good only while it does. Kept so that
  // the test can close the window as he would.
  linkedin::Assistant* window = nullptr;
  TestLinkedIn program{[this](auto diagnose) {
                         auto made = linkedin::NewAssistant({.Profile = member.Folder.path() / "profile",
                                                             .Diagnose = std::move(diagnose),
                                                             .FindTimeout = 5s,
                                                             .Poll = 50ms});
                         window = made.get();
                         return made;
                       },
                       &clock};
  LinkedIn& linkedIn = *program.linkedIn;

  // Also stops waiting when the step ends, so a step that fails early is reported at once; the
  // second look at the phase tells the two apart.
  bool reaches(std::string_view phase) {
    return becomes([&] { return program.step().Phase == phase || !program.step().Active; }) &&
           program.step().Phase == phase;
  }
  // The step that was begun ends so, after he clicked the words.
  void ends(const Result<LinkedInAssist>& begun, std::string_view phase) {
    ASSERT_OK(begun);
    // The background work has to finish first, or the phase could still be one on the way.
    program.wait();
    EXPECT_EQ(program.step().Phase, phase) << program.step().Message;
  }
};

TEST_F(Road, FromHisProfileToARecruitersAnswer) {
  // Given before the call, because ReadProfile doesn't return until the profile is read or the
  // sign-in is given up.
  member.Click({"Sign in"});
  const auto read = linkedIn.SignIns.ReadProfile([&](const profile::Profile& profile) {
    EXPECT_THAT(profile.Basics.Summary, HasSubstr("I build services that stay up."));
    return program.store.SaveSource(profile::SourceLinkedIn, profile);
  });
  ASSERT_TRUE(read && *read) << (read ? "cancelled" : read.error().text());

  // Fixed words in place of the service's answer: the headline must turn up among the site's
  // deeds, and the about text on the clipboard further down.
  program.onOptimize = [](const tasks::OptimizeLinkedInRequest&) -> Result<tasks::OptimizeLinkedInResponse> {
    return tasks::OptimizeLinkedInResponse{.Headline = "Engineer who ships", .About = "New words."};
  };
  ASSERT_OK(linkedIn.Suggestions.OptimizeLinkedIn());
  auto begun = linkedIn.Suggestions.FillLinkedInSuggestion("headline");
  ASSERT_TRUE(reaches("waiting")) << program.step().Phase << program.step().Message;
  // The form is filled in by now, yet the site has seen no save: that is left to his click.
  EXPECT_THAT(site.Deeds(), IsEmpty()) << "saved without him";
  member.Click({"Save"});
  ends(begun, "applied");
  EXPECT_THAT(site.Deeds(), ElementsAre(standins::Deed{"headline", "", "Engineer who ships"}));

  // Only a name is given, so this takes the longest way: company search, exactly one match, its
  // page, then its people.
  const auto found = linkedIn.Recruiters.LinkedInFindRecruiters({.Company = "Acme", .Keywords = "recruiter"});
  ASSERT_OK(found);
  const auto rita = std::ranges::find(found->Recruiters, "Rita Campos", &FoundRecruiter::Name);
  ASSERT_NE(rita, found->Recruiters.end());
  const auto draft = linkedIn.Outreach.DraftOutreach({rita->Name, rita->Headline, "Acme", rita->ProfileURL});
  ASSERT_OK(draft);
  begun = linkedIn.Outreach.OpenOutreachAssist(draft->ID);
  // The program waits for him to open the invitation himself, and goes on to fill in the note only
  // after these clicks.
  ASSERT_TRUE(reaches("needs_open")) << program.step().Phase << program.step().Message;
  member.Click({"Connect", "Add a note"});
  ASSERT_TRUE(reaches("waiting")) << program.step().Phase << program.step().Message;
  // The one deed is still the headline from before.
  EXPECT_EQ(site.Deeds().size(), 1u) << "sent without him";
  member.Click({"Send"});
  ends(begun, "sent");
  EXPECT_THAT(site.Deeds(), Contains(standins::Deed{"invitation", "rita-campos", "Hello Rita"}));
  // The site has to show the acceptance before CheckAcceptances looks for it.
  site.Accept("rita-campos");
  const auto check = linkedIn.Numbers.CheckAcceptances();
  ASSERT_OK(check);
  EXPECT_THAT(check->Accepted, ElementsAre(draft->ID));

  // He closes the window in the middle: nothing counts as done, and the next step opens another one.
  begun = linkedIn.Suggestions.FillLinkedInSuggestion("about");
  ASSERT_TRUE(reaches("waiting")) << program.step().Phase << program.step().Message;
  window->CloseWindow();
  ends(begun, "window_closed");
  // "about" is missing here, so it can be filled in again, as the next part does.
  EXPECT_THAT(linkedIn.Steps.GetLinkedInAssist()->Applied, ElementsAre("headline"));

  // A page that the program doesn't know: the text is on the clipboard, and he pastes it.
  site.SetLayout(standins::Layout::Foreign);
  begun = linkedIn.Suggestions.FillLinkedInSuggestion("about");
  ASSERT_TRUE(reaches("fallback")) << program.step().Phase << program.step().Message;
  EXPECT_TRUE(program.step().Copied);
  EXPECT_EQ(program.clipboard, "New words.");
  // Nobody pastes the text here, so the step is stopped before ends() waits for it to finish.
  linkedIn.Steps.StopLinkedInAssist();
  ends(begun, "stopped");
  // Back to the known pages, so that only the warning can stop what follows.
  site.SetLayout(standins::Layout::Usual);

  // A warning ends everything at once.
  clock.Minutes = 1;
  // The minute added above exceeds the 45 seconds of OutreachGap since Rita was opened; without
  // it, Eva could be refused for the gap before any page shows the warning.
  site.Put(standins::Notice::Restricted);
  const auto eva =
      linkedIn.Outreach.DraftOutreach({"Eva Stone", "Recruiter", "", "https://www.linkedin.com/in/eva-stone"});
  ends(linkedIn.Outreach.OpenOutreachAssist(eva->ID), "blocked");
  // The warning outlasts its step: an unrelated read is refused as well.
  EXPECT_THAT(linkedIn.Numbers.RefreshLinkedInStats().error().text(),
              HasSubstr("paused after LinkedIn showed a warning"));
  // The headline and Rita's invitation; the closed window, the strange page and the warning added
  // nothing.
  EXPECT_EQ(site.Deeds().size(), 2u);
}

}  // namespace
}  // namespace quillon::assist
