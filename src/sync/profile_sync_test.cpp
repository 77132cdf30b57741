/*
 * Runs whole sync steps of simulated computers against one test service and checks the outcome,
 * the local data and the account's copy after each. Sync stands for a step after a local change
 * and asks the service nothing when there is none, while Compare has the account's copy looked at.
 * The hook given to service.Before sits between the two: it can drop a request, answer it itself,
 * or pass it on and change something at that very moment, and it stays until it is replaced or
 * cleared. The order of edits and steps carries the meaning, since who went up first decides
 * between uploaded, restored, merged and conflict.
 */
#include "sync/profile_sync.h"

#include <future>
#include <thread>

#include "base/manual_clock.h"
#include "base/text.h"
#include "store/run_records.h"
#include "sync/test_computer.h"

namespace quillon::sync {
namespace {

using standins::Reply;
using standins::Request;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

// The second account. It exists only in a test that has signed it up, and SignUp has to come
// before another computer can SignIn with it.
constexpr std::string_view other = "bruno@example.com";

// Replaces Basics as a whole, so a phone number set before would be gone. It therefore comes
// before the finer edits.
void named(profile::Profile& profile) { profile.Basics = {.Name = "Ana Souza", .Headline = "Engineer"}; }
// Appends without looking for a duplicate. The text is moved into the returned function, which may
// outlive the argument.
auto skill(std::string name) {
  return [name = std::move(name)](profile::Profile& profile) { profile.Skills.push_back(name); };
}
// Touches one field only, so two computers collide just where both of them use it.
auto headline(std::string text) {
  return [text = std::move(text)](profile::Profile& profile) { profile.Basics.Headline = text; };
}

// Her two computers, which have the same profile.
struct BothComputers : testing::Test {
  // The desk has to go first, so that the laptop finds a copy to take. Afterwards both know the
  // same state, from which later changes are told apart. EXPECT is used because ASSERT can't
  // return from a constructor.
  BothComputers() {
    desk.Edit(named);
    EXPECT_EQ(desk.Sync(), "uploaded");
    EXPECT_EQ(laptop.Compare(), "restored");
  }
  // Both have given the headline another text, and the laptop has noticed.
  void disagree() {
    // The desk's text is in the account before the laptop syncs, and the laptop still builds on
    // the older copy. So the headline has changed on both sides, and in different ways.
    desk.Edit(headline("Team lead"));
    desk.Sync();
    laptop.Edit(headline("Staff engineer"));
    EXPECT_EQ(laptop.Sync(), "conflict");
  }
  // Declared before the computers, which refer to it: members are built in this order and
  // destroyed in the reverse one.
  TestService service;
  Computer desk{service}, laptop{service, "laptop"};
};

TEST(ProfileSyncTest, ANewComputerFindsEverything) {
  TestService service;
  Computer desk(service);
  EXPECT_EQ(desk.Compare(), "none");
  desk.Edit(named);
  desk.AddAchievement("Cut costs");
  ASSERT_TRUE(desk.store->Set("pipeline.settings", R"({"runEveryHours":3})"));
  EXPECT_EQ(desk.Sync(), "uploaded");

  Computer laptop(service, "laptop");
  // Called directly because Compare gives the outcome alone, and the name matters here: of the
  // full name only the first word is reported.
  const auto restored = laptop.sync->ReconcileProfile({});
  EXPECT_EQ(restored->Outcome + " " + restored->Name, "restored Ana");
  EXPECT_TRUE(restored->Status.LastSyncedAt && restored->Status.Available);
  EXPECT_EQ(laptop.Hash(), desk.Hash());
  EXPECT_EQ(*laptop.store->Get("pipeline.settings"), R"({"runEveryHours":3})");
  // A first restore leaves the offer pending. Further down it is dismissed, and a later restore
  // must not bring it back.
  EXPECT_EQ(*laptop.store->Get("catchup.state"), "pending");
  EXPECT_EQ(laptop.replaced, 1);

  // Quiet while nothing changes, also after a new start.
  const int asked = service.Asked();
  // The requests were counted before the restart, so one made merely by starting again would fail
  // the check, too.
  laptop.Restart();
  for (Computer* computer : {&desk, &laptop}) EXPECT_EQ(computer->Sync(), "in_sync");
  EXPECT_EQ(service.Asked(), asked);

  ASSERT_TRUE(laptop.store->Set("catchup.state", "dismissed"));
  desk.Edit(skill("Go"));
  EXPECT_EQ(desk.Sync(), "uploaded");
  EXPECT_EQ(laptop.Compare(), "restored");
  EXPECT_EQ(*laptop.store->Get("catchup.state"), "dismissed") << "the offer isn't made after every change";
}

// The edits start from the same state and meet in no field, so nothing is asked. The laptop, being
// second, puts them together and sends the result; the desk has nothing unsent by then and simply
// takes it.
TEST_F(BothComputers, ChangesOfTwoComputersComeTogether) {
  desk.Edit(skill("Go"));
  desk.AddAchievement("Cut costs");
  laptop.Edit(headline("Team lead"));
  laptop.AddAchievement("Hired two");
  EXPECT_EQ(desk.Sync(), "uploaded");
  EXPECT_EQ(laptop.Sync(), "merged");
  EXPECT_EQ(desk.Compare(), "restored");
  EXPECT_EQ(desk.Hash(), laptop.Hash());
  EXPECT_EQ(desk.Profile().Basics.Headline, "Team lead");
  EXPECT_THAT(desk.Profile().Skills, ElementsAre("Go"));
  EXPECT_EQ(desk.store->Achievements()->size(), 2u);
}

// Adds only the parameter interface, because BothComputers already is a testing::Test and
// TestWithParam would bring in a second one.
struct Answers : BothComputers, testing::WithParamInterface<std::string> {};
INSTANTIATE_TEST_SUITE_P(Keep, Answers, testing::Values("local", "server"),
                         [](const auto& info) { return info.param; });

TEST_P(Answers, AreAskedForOnceAndCostNothingElse) {
  // Both sides also change their skills before they disagree. These can be put together, so the
  // differences checked below must hold the headline and nothing else.
  desk.Edit(skill("Go"));
  laptop.Edit(skill("SQL"));
  disagree();
  const auto conflict = laptop.Status().Conflict;
  ASSERT_TRUE(conflict);
  EXPECT_EQ(conflict->ServerDevice, "desk");
  EXPECT_EQ(json::write(conflict->Differences),
            R"([{"of":"","field":"headline","here":"Staff engineer","account":"Team lead"}])");
  const int asked = service.Asked();
  EXPECT_EQ(laptop.Sync(), "in_sync") << "nothing happens until she has answered";
  EXPECT_EQ(service.Asked(), asked);

  // This must outlive either answer: the answer decides the headline, while the skills end as Go,
  // SQL and Rust in both cases.
  laptop.Edit(skill("Rust"));  // she goes on working meanwhile
  // A wrong word is refused and leaves the question open, or the proper answer in the next step
  // would have nothing to settle.
  EXPECT_EQ(laptop.Keep("both"), "keep must be local or server, got \"both\"");
  const bool mine = GetParam() == "local";
  EXPECT_EQ(laptop.Keep(GetParam()), mine ? "uploaded" : "restored");
  EXPECT_FALSE(laptop.Status().Conflict);
  // A late second answer finds no question. After "server" it must not turn the headline back to
  // this computer's text, which the loop below checks.
  EXPECT_EQ(laptop.Keep("local"), "in_sync");
  EXPECT_EQ(desk.Compare(), "restored");
  for (const Computer* computer : {&desk, &laptop}) {
    EXPECT_EQ(computer->Profile().Basics.Headline, mine ? "Staff engineer" : "Team lead");
    EXPECT_THAT(computer->Profile().Skills, testing::UnorderedElementsAre("Go", "SQL", "Rust"));
  }
}

TEST_F(BothComputers, AnAnswerHoldsAlsoWhenTheServiceCantBeReached) {
  disagree();
  // Nothing gets through while this hook stands, so the answer can't reach the account and the
  // conflict remains visible.
  service.Before([](const Request&) { return Reply{.Drop = true}; });
  EXPECT_THAT(laptop.Keep("local"), HasSubstr("unreachable"));
  EXPECT_TRUE(laptop.Status().Conflict) << "he may try again, or choose the other one";
  service.Before(nullptr);
  // What is held in memory is lost here. The step after it can only say uploaded, and not
  // conflict, if the answer was stored.
  laptop.Restart();
  EXPECT_EQ(laptop.Sync(), "uploaded") << "but isn't asked a second time";
  EXPECT_EQ(desk.Compare(), "restored");
  EXPECT_EQ(desk.Profile().Basics.Headline, "Staff engineer");
}

TEST_F(BothComputers, ATypedValueIsNeverDecidedUnseen) {
  disagree();
  // She answers later. Until then the phone number changes at both ends.
  laptop.Edit([](profile::Profile& profile) { profile.Basics.Phone = "111"; });
  // The laptop's open question was formed from a copy without this number. When she answers, the
  // account has moved on, and 111 against 222 is something she hasn't seen.
  desk.Edit([](profile::Profile& profile) { profile.Basics.Phone = "222"; });
  EXPECT_EQ(desk.Sync(), "uploaded");
  EXPECT_EQ(laptop.Keep("server"), "conflict") << "about the phone number";
  // The answer is applied as far as it went: the headline is the account's now, while the phone
  // number keeps the local value until it is decided.
  EXPECT_EQ(laptop.Profile().Basics.Headline, "Team lead");
  EXPECT_EQ(laptop.Profile().Basics.Phone, "111");
  ASSERT_EQ(laptop.Status().Conflict->Differences.size(), 1u);
  EXPECT_EQ(laptop.Status().Conflict->Differences[0].Field, "phone");

  // And what she types into the very field is shown before it is given up.
  laptop.Edit([](profile::Profile& profile) { profile.Basics.Phone = "333"; });
  // The question on display said 111. With 333 typed since, the first "server" only asks again and
  // shows 333; the second finds nothing new and takes 222.
  EXPECT_EQ(laptop.Keep("server"), "conflict");
  EXPECT_EQ(laptop.Status().Conflict->Differences[0].Here, "333");
  EXPECT_EQ(laptop.Keep("server"), "restored");
  EXPECT_EQ(laptop.Profile().Basics.Phone, "222");
}

TEST_F(BothComputers, SheMayStillChooseTheOtherSideAfterAFailure) {
  // Go is added before the failed answer and SQL after it. Changing to "server" must undo only
  // what "local" decided about the headline and keep both skills.
  disagree();
  laptop.Edit(skill("Go"));
  service.Before([](const Request&) { return Reply{.Drop = true}; });
  EXPECT_THAT(laptop.Keep("local"), HasSubstr("unreachable"));
  laptop.Edit(skill("SQL"));
  service.Before(nullptr);
  EXPECT_EQ(laptop.Keep("server"), "restored");
  EXPECT_EQ(laptop.Profile().Basics.Headline, "Team lead");
  EXPECT_THAT(laptop.Profile().Skills, ElementsAre("Go", "SQL"));
  EXPECT_EQ(desk.Compare(), "restored");
  EXPECT_EQ(desk.Hash(), laptop.Hash());
}

// The service has stored the upload, but its answer never arrived, or the program was killed before it could note it.
TEST(ProfileSyncTest, KnowsItsOwnUploadAgain) {
  TestService service;
  Computer desk(service);
  desk.Edit(named);
  desk.Sync();
  for (const bool killed : {true, false}) {
    // The service stores the upload and the desk sees a failure, so the account is now ahead of
    // what the desk knows.
    service.Before([&](const Request& request) {
      (void)service->Answer(request);
      return Reply{.Drop = true};
    });
    desk.Edit(headline("Team lead"));
    EXPECT_THAT(desk.Sync(), HasSubstr("unreachable"));
    EXPECT_THAT(desk.Status().Error, HasSubstr("unreachable"));
    if (killed) desk.Restart();
    // Both sides now differ from the last state the desk had confirmed. If it took the stored
    // "Team lead" for another computer's change, this would be a conflict instead of an upload.
    desk.Edit(headline("Staff engineer"));  // the same thing once more
    service.Before(nullptr);
    EXPECT_EQ(desk.Sync(), "uploaded");
    // A step that succeeds clears the error of the one before.
    EXPECT_EQ(desk.Status().Error, "");
    EXPECT_THAT(service->ProfileCopy(), HasSubstr("Staff engineer"));
  }
}

TEST_F(BothComputers, KeepsWhatIsTypedDuringAStep) {
  desk.Edit(headline("Team lead"));
  desk.Sync();

  service.Before([&](const Request& request) {
    // The answer is made before the edits, so the laptop receives a copy and finds its own data
    // changed since the step began. Writing the copy over them would lose the skill and the
    // achievement.
    Reply reply = service->Answer(request);
    service.Before(nullptr);
    laptop.Edit(skill("Go"));
    laptop.AddAchievement("Cut costs");
    return reply;
  });
  EXPECT_EQ(laptop.Compare(), "merged");
  service.Before([&](const Request& request) {
    service.Before(nullptr);
    laptop.Edit(skill("SQL"));  // while an upload is on its way
    return service->Answer(request);
  });
  laptop.Edit(skill("Rust"));
  // The first upload was put together with Rust but without SQL. The second has to say uploaded
  // again: had the first been noted as covering the present data, SQL would stay behind unnoticed.
  EXPECT_EQ(laptop.Sync(), "uploaded");
  EXPECT_EQ(laptop.Sync(), "uploaded");
  EXPECT_EQ(desk.Compare(), "restored");
  EXPECT_EQ(desk.Profile().Basics.Headline, "Team lead");
  EXPECT_THAT(desk.Profile().Skills, ElementsAre("Go", "Rust", "SQL"));
  EXPECT_EQ(desk.store->Achievements()->size(), 1u);
}

// ---- several people on one computer -------------------------------------------------------------------------------

TEST(ProfileSyncTest, AsksWhoseProfileItIs) {
  TestService service;
  Computer desk(service);
  desk.Edit(named);
  desk.Sync();
  desk.SignUp(other);
  EXPECT_EQ(desk.Compare(), "other_account");
  EXPECT_EQ(desk.Status().Other->Name, "Ana Souza");
  const int asked = service.Asked();
  // While the question is open, no request is made and nothing of hers enters the new account.
  EXPECT_EQ(desk.Sync(), "in_sync");
  EXPECT_EQ(service.Asked(), asked);
  EXPECT_EQ(service->ProfileCopy(other), "");

  EXPECT_EQ(Computer::Outcome(desk.sync->ResolveOtherProfile({}, "mix")), "choice must be use or fresh, got \"mix\"");
  // This entry isn't the profile itself but holds her name, so a fresh start has to remove it as
  // well.
  ASSERT_TRUE(desk.store->Set("profile.resumeUndo", R"({"user":{"basics":{"name":"Ana Souza"}}})"));
  EXPECT_EQ(Computer::Outcome(desk.sync->ResolveOtherProfile({}, "fresh")), "none");
  EXPECT_TRUE(desk.store->SyncData({"sync.common", "profile.resumeUndo"})->Empty());
  EXPECT_THAT(desk.store->SyncData({"sync.common", "profile.resumeUndo"})->State, IsEmpty()) << "nothing of hers stays";
  EXPECT_EQ(desk.Compare(), "none");

  // What he writes is his, also when a second click on "fresh" comes late; when she comes back, she finds hers.
  desk.Edit([](profile::Profile& profile) { profile.Basics.Name = "Bruno Lima"; });
  // The first "fresh" has settled the question. Without one, the call must delete nothing, or it
  // would take what he has just written.
  EXPECT_EQ(Computer::Outcome(desk.sync->ResolveOtherProfile({}, "fresh")), "in_sync");
  EXPECT_EQ(desk.Profile().Basics.Name, "Bruno Lima");
  // This upload is what makes the switch below possible without a question, since nothing of his
  // would be lost by replacing it.
  EXPECT_EQ(desk.Sync(), "uploaded");
  desk.SignIn(standins::Service::Email, standins::Service::Password);
  EXPECT_EQ(desk.Compare(), "restored") << "all of his is in his account: no question";
  EXPECT_EQ(desk.Profile().Basics.Name, "Ana Souza");
  EXPECT_THAT(service->ProfileCopy(other), Not(HasSubstr("Ana")));
}

TEST(ProfileSyncTest, AProfileCanMoveToANewAccount) {
  TestService service;
  Computer desk(service);
  desk.Edit(named);
  desk.Sync();
  desk.SignUp(other);
  EXPECT_EQ(desk.Compare(), "other_account");
  // The choice is made while the service can't be reached, and the restart follows before it has
  // gone up. It must be in the database by then, or the question would come back.
  service.Before([](const Request&) { return Reply{.Drop = true}; });
  EXPECT_THAT(Computer::Outcome(desk.sync->ResolveOtherProfile({}, "use")), HasSubstr("unreachable"));
  service.Before(nullptr);
  desk.Restart();
  EXPECT_EQ(desk.Sync(), "uploaded") << "he has said that it is his";
  EXPECT_THAT(service->ProfileCopy(other), HasSubstr("Ana Souza"));
}

TEST(ProfileSyncTest, NeverMixesTwoPeople) {
  TestService service;
  Computer desk(service), laptop(service, "laptop");
  laptop.SignUp(other);
  laptop.Edit([](profile::Profile& profile) { profile.Basics.Name = "Bruno Lima"; });
  laptop.Sync();
  desk.Edit(named);
  desk.Sync();
  // The unsent skill makes the difference to a mere switch of accounts: replacing the data would
  // lose it, so the user is asked.
  desk.Edit(skill("Go"));  // not in her account yet
  desk.SignIn(other, standins::Service::Password);
  EXPECT_EQ(desk.Sync(), "conflict");
  // Two people's profiles have no common state from which single changes could be put together, so
  // one of them stays as a whole.
  EXPECT_TRUE(desk.Status().Conflict->Whole);
  EXPECT_EQ(desk.Status().Conflict->Differences.at(0).Account, "Bruno Lima");
  jobs::Job job;
  job.ID = "a";
  // The job and its letter are stored after the question was raised. Taking the other person's
  // profile must remove the letter all the same.
  ASSERT_TRUE(desk.store->UpsertJobs({job}, Time::now()));
  ASSERT_TRUE(desk.store->SaveTailored("a", {.CoverLetter = "Yours, Ana", .CreatedAt = Time::now()}));
  EXPECT_EQ(desk.Keep("server"), "restored");
  EXPECT_EQ(desk.Hash(), laptop.Hash());
  EXPECT_FALSE(*desk.store->Tailored("a")) << "he would send her letter";
}

TEST(ProfileSyncTest, RemembersTheOwnerWhateverIsDoneToTheSync) {
  TestService service;
  // Each round has a new computer on the same service and ends with a new account signed in. The
  // data must count as somebody else's whether the upload never happened, the copy was deleted, or
  // sync was off from the start.
  for (const int way : {0, 1, 2}) {
    Computer desk(service);
    if (way == 0) {  // written while the service couldn't be reached
      service.Before([](const Request&) { return Reply{.Drop = true}; });
      desk.Sync();
      desk.Edit(named);
      service.Before(nullptr);
    } else if (way == 1) {  // her copy was deleted
      desk.Edit(named);
      desk.Sync();
      ASSERT_TRUE(desk.sync->DeleteSyncedProfile({}));
    } else {  // never synced
      desk.preference.On = false;
      EXPECT_EQ(desk.Sync(), "off");
      desk.Edit(named);
    }
    // The service outlives the rounds, so each needs an address of its own.
    desk.SignUp(fmt::format("bruno{}@example.com", way));
    // Deleting the copy and the changed preference have turned sync off, and the question is only
    // raised while it is on.
    ASSERT_TRUE(desk.sync->SetProfileSync({}, true));
    EXPECT_EQ(desk.Sync(), "other_account") << way;
  }
}

// The local service takes the next free port, and nobody is asked whose his own profile is.
TEST(ProfileSyncTest, KnowsTheServiceOfThisComputerAtAnotherPort) {
  TestService service;
  Computer desk(service);
  desk.Edit(named);
  ASSERT_EQ(desk.Sync(), "uploaded");
  // With the copy gone, a known owner leads to uploaded rather than in_sync, which tells the two
  // cases below clearly apart. It also turns sync off, hence the SetProfileSync in each round.
  ASSERT_TRUE(desk.sync->DeleteSyncedProfile({}));
  const std::string owner = *desk.store->Get("sync.owner");
  for (const auto& [base, outcome] :
       {std::pair{"http://localhost:1\"", "uploaded"}, {"https://a.example\"", "other_account"}}) {
    // Cuts from "http" up to and including the closing quote, which is why the replacements bring
    // a quote along. The owner was read once before the loop, so the second round doesn't build on
    // the first one's text.
    const size_t from = owner.find("http"), to = owner.find('"', from) + 1;
    ASSERT_TRUE(desk.store->Set("sync.owner", owner.substr(0, from) + base + owner.substr(to)));
    ASSERT_TRUE(desk.sync->SetProfileSync({}, true));
    EXPECT_EQ(desk.Sync(), outcome) << base;
    ASSERT_TRUE(desk.sync->DeleteSyncedProfile({}));
  }
}

TEST(ProfileSyncTest, WritesNothingOnceTheSignInHasChanged) {
  TestService service;
  Computer desk(service);
  desk.Edit(named);
  // Signs out after the service has answered the first request and before the step goes on. The
  // hook is cleared first, so that requests of the sign-out itself don't come back here. The step
  // must notice the change before it uploads.
  service.Before([&](const Request& request) {
    service.Before(nullptr);
    Reply reply = service->Answer(request);
    EXPECT_TRUE(desk.account->SignOut({}));
    return reply;
  });
  EXPECT_EQ(desk.Compare(), "unavailable");
  EXPECT_EQ(service->ProfileCopy(), "");
  EXPECT_EQ(desk.Compare(), "unavailable");
  EXPECT_FALSE(desk.Status().Available);
  EXPECT_EQ(desk.sync->DeleteSyncedProfile({}).error().text(), "sign in to delete the profile kept in your account");
}

// ---- deleted copies, refusals ---------------------------------------------------------------------------------------

TEST_F(BothComputers, TurnedOffItSendsAndTakesNothingMore) {
  // In the first round the laptop has a change it would send, in the second the desk has sent one
  // that the laptop would take. Turned off in the middle of the step, it may do neither.
  for (const bool here : {true, false}) {
    if (!here) { EXPECT_EQ(desk.Compare(), "restored"); }
    (here ? laptop : desk).Edit(headline(here ? "Private" : "Not for here"));
    if (!here) { EXPECT_EQ(desk.Sync(), "uploaded"); }
    const std::string before = laptop.Hash();
    std::thread user;
    int sent = 0;
    service.Before([&](const Request& request) {
      sent += request.Method == "PUT";
      // He turns it off while the program still looks at the account's copy.
      if (!user.joinable()) {
        // Needs a thread of its own: SetProfileSync waits for the running step, and that step
        // waits for this hook. Called directly, the two would wait for each other.
        user = std::thread([&] { EXPECT_TRUE(laptop.sync->SetProfileSync({}, false)); });
        // The hook goes on once the preference says off, not once the call returns, which can't
        // happen before the step ends. The preference must therefore change ahead of that wait.
        EXPECT_TRUE(becomes([&] { return !laptop.On(); }, 5s));
      }
      return service->Answer(request);
    });
    EXPECT_EQ(laptop.Compare(), "off");
    user.join();
    EXPECT_EQ(sent, 0);
    EXPECT_EQ(laptop.Hash(), before);
    service.Before({});
    ASSERT_TRUE(laptop.sync->SetProfileSync({}, true));
    (void)laptop.Compare();
  }
}

TEST_F(BothComputers, ADeletedCopyTurnsItOffEverywhere) {
  const auto status = desk.sync->DeleteSyncedProfile({});
  EXPECT_FALSE(status->Enabled || status->DeletedElsewhere || status->LastSyncedAt);
  EXPECT_EQ(desk.Profile().Basics.Name, "Ana Souza");

  laptop.Edit(skill("Go"));
  // The unsent skill doesn't create the copy anew. The deletion is reported once, and after that
  // the steps say off until the user turns sync on again.
  EXPECT_EQ(laptop.Sync(), "deleted");
  EXPECT_TRUE(laptop.Status().DeletedElsewhere);
  EXPECT_EQ(laptop.Sync(), "off");
  EXPECT_FALSE(laptop.sync->SetProfileSync({}, true)->DeletedElsewhere);
  EXPECT_EQ(laptop.Sync(), "uploaded");
  ASSERT_TRUE(desk.sync->SetProfileSync({}, true));
  EXPECT_EQ(desk.Sync(), "restored") << "it has changed nothing since: no question";
  EXPECT_EQ(desk.Hash(), laptop.Hash());
}

// A copy that was made anew by the computer that knew less, and one that the service takes from a backup: what they
// lack was never removed, and what was removed since isn't news.
TEST_F(BothComputers, ACopyThatKnowsLessTakesNothingAway) {
  // In the first round the laptop makes the copy anew without "new1", which the desk must not read
  // as a removal. In the second an earlier copy returns that still has the skill "old", and the
  // desk, having removed it, must not take it for an addition.
  for (const bool backup : {false, true}) {
    SCOPED_TRACE(backup);
    const std::string suffix = backup ? "2" : "1";
    // Read before the desk's edits, so in the backup round the service goes back to a state the
    // desk has already replaced.
    const std::string old = service->ProfileCopy();
    desk.Edit([&](profile::Profile& profile) {
      std::erase(profile.Skills, "old");
      profile.Skills.push_back("new" + suffix);
      profile.Basics.Headline = "Team lead " + suffix;
    });
    desk.AddAchievement("Cut costs " + suffix);
    EXPECT_EQ(desk.Sync(), "uploaded");
    if (backup) {
      service->ReturnProfile(old);
    } else {
      ASSERT_TRUE(desk.sync->DeleteSyncedProfile({}));
      EXPECT_EQ(laptop.Compare(), "deleted");
      ASSERT_TRUE(laptop.sync->SetProfileSync({}, true));
    }
    laptop.Edit(skill("typed" + suffix));
    EXPECT_EQ(laptop.Sync(), "uploaded");
    ASSERT_TRUE(desk.sync->SetProfileSync({}, true));
    EXPECT_EQ(desk.Sync(), "merged");
    EXPECT_EQ(laptop.Compare(), "restored");
    for (const Computer* computer : {&desk, &laptop}) {
      EXPECT_THAT(computer->Profile().Skills, testing::IsSupersetOf({"new" + suffix, "typed" + suffix}));
      EXPECT_THAT(computer->Profile().Skills, testing::Not(Contains("old")));
      EXPECT_EQ(computer->Profile().Basics.Headline, "Team lead " + suffix);
      EXPECT_EQ(computer->store->Achievements()->size(), backup ? 2u : 1u);
    }
    // Prepares the backup round: the skill has to be in both computers and in the copy kept as
    // old, so that the desk can remove it there.
    laptop.Edit(skill("old"));
    EXPECT_EQ(laptop.Sync(), "uploaded");
    EXPECT_EQ(desk.Compare(), "restored");
  }
}

TEST_F(BothComputers, ARemovedSkillStaysAwayHoweverManyAnswersAreLost) {
  // The service stores Go while the desk never hears of it. To remove the skill for good, the desk
  // must still know that copy as its own upload; otherwise Go would look like another computer's
  // addition.
  desk.Edit(skill("Go"));
  service.Before([&](const Request& request) {
    (void)service->Answer(request);
    return Reply{.Drop = true};
  });
  desk.Sync();
  desk.Edit([](profile::Profile& profile) { profile.Skills.clear(); });
  // Reading works, so every attempt gets as far as an upload, which is lost without being stored.
  // The account keeps the copy with Go throughout.
  service.Before([&](const Request& request) {  // only uploads are lost from here on
    return request.Method == "GET" ? service->Answer(request) : Reply{.Drop = true};
  });
  for (int i = 0; i < 50; ++i) {
    // A new headline each time makes every attempt a different upload, so remembering just the
    // latest few wouldn't be enough.
    desk.Edit(headline(fmt::format("Engineer {}", i)));
    EXPECT_THAT(desk.Sync(), HasSubstr("unreachable"));
  }
  service.Before(nullptr);
  EXPECT_EQ(desk.Sync(), "uploaded");
  EXPECT_THAT(desk.Profile().Skills, IsEmpty());
}

// Boards and settings that stand here before the first sync are the user's, too.
TEST(ProfileSyncTest, TheFirstSyncReplacesNoSettings) {
  TestService service;
  Computer desk(service), laptop(service, "laptop"), studio(service, "studio");
  const auto settings = [](Computer& computer, int64_t hours, const std::string& board) {
    store::Settings now{.Boards = {{.Source = "lever", .Slug = board}}, .RunEveryHours = hours, .MaxTailorPerRun = 10};
    ASSERT_TRUE(computer.store->SaveSettings(now));
  };
  // The defaults are set before the restart that puts them to use. An interval of 6 then counts as
  // nobody's choice and gives way, while 3 and 12 are choices.
  for (Computer* computer : {&desk, &laptop, &studio}) {
    computer->Defaults = {
        {"pipeline.settings", json::write(store::Settings{.RunEveryHours = 6, .MaxTailorPerRun = 10})}};
    computer->Restart();
  }
  desk.Edit(named);
  settings(desk, 6, "acme");
  EXPECT_EQ(desk.Sync(), "uploaded");
  // Without a profile here there is nothing to ask: the laptop takes the account's and adds its
  // own settings, although the outcome only says restored. That they went up shows in "rota" among
  // the studio's boards at the end.
  settings(laptop, 3, "rota");  // without a profile
  const auto restored = laptop.sync->ReconcileProfile({});
  EXPECT_EQ(restored->Outcome + " " + restored->Name, "restored Ana");
  settings(studio, 12, "mare");
  studio.Edit(named);
  // The boards can be added up, so only the interval is left to ask about: the studio's 12 against
  // the 3 the laptop chose.
  EXPECT_EQ(studio.Compare(), "conflict");
  ASSERT_EQ(studio.Status().Conflict->Differences.size(), 1u);
  EXPECT_EQ(studio.Status().Conflict->Differences[0].Field, "settings.runEveryHours");
  EXPECT_EQ(studio.Keep("local"), "uploaded");
  store::Settings now;
  ASSERT_TRUE(studio.store->LoadSettings(now));
  EXPECT_EQ(now.RunEveryHours, 12);
  std::vector<std::string> boards;
  for (const auto& board : now.Boards) boards.push_back(board.Slug);
  EXPECT_THAT(boards, testing::UnorderedElementsAre("acme", "rota", "mare"));
}

TEST(ProfileSyncTest, LivesWithWhateverTheServiceAnswers) {
  TestService service;
  Computer desk(service);
  desk.Edit(named);
  // A busy service is a state and no failure: the status says unavailable, and the error stays
  // empty.
  service.Before([](const Request&) { return Reply::json(R"({"error":"busy"})", 503); });
  EXPECT_EQ(desk.Sync(), "unavailable");
  EXPECT_FALSE(desk.Status().Available);
  EXPECT_EQ(desk.Status().Error, "");

  // The service contradicts itself: reading says there is no copy, uploading says it has changed.
  // The step has to give up after a few tries, here at most 6 requests, instead of going round for
  // ever.
  service.Before([](const Request& request) {
    if (request.Method == "GET") return Reply::json(R"({"error":"none","code":"no_profile"})", 404);
    return Reply::json(R"({"error":"changed","code":"version_conflict","current":{"version":0}})", 409);
  });
  const int asked = service.Asked();
  EXPECT_EQ(desk.Sync(), "the synced profile changed on another device");
  EXPECT_LE(service.Asked() - asked, 6);

  // A format this program doesn't know is reported as an error and leaves the local profile
  // untouched.
  service.Before([](const Request&) { return Reply::json(R"({"version":3,"snapshot":{"format":2}})"); });
  EXPECT_THAT(desk.Sync(), HasSubstr("newer version of Quillon"));
  EXPECT_THAT(desk.Status().Error, HasSubstr("newer version of Quillon"));
  EXPECT_EQ(desk.Profile().Basics.Name, "Ana Souza");

  service.Before(nullptr);
  EXPECT_EQ(desk.Sync(), "uploaded");
  EXPECT_TRUE(desk.Status().Available);
}

TEST_F(BothComputers, RunsByItself) {
  desk.Edit(headline("Team lead"));
  desk.Sync();

  laptop.Restart();
  const Context run;
  std::jthread thread([&] { laptop.sync->Run(run); });
  EXPECT_TRUE(becomes([&] { return laptop.Profile().Basics.Headline == "Team lead"; }))
      << "the copy is looked at first";
  laptop.Edit(skill("Go"));
  laptop.sync->Kick();
  EXPECT_TRUE(becomes([&] { return text::contains(service->ProfileCopy(), "\"Go\""); }));
  laptop.Edit(skill("SQL"));  // nobody tells it
  EXPECT_TRUE(becomes([&] { return text::contains(service->ProfileCopy(), "\"SQL\""); }));
  // Run ends only with its context, so the cancel has to come before the join.
  run.cancel();
  thread.join();
  // The uploads made meanwhile aren't announced, only the restore that changed what the user sees.
  EXPECT_THAT(laptop.announced, ElementsAre("restored"));

  laptop.Edit(skill("Rust"));  // just before the end
  laptop.sync->Finish({});
  EXPECT_THAT(service->ProfileCopy(), HasSubstr("\"Rust\""));
}

TEST_F(BothComputers, TheLastChangeGoesUpThoughTheEndCutsAnUploadOff) {
  const Context run;
  std::promise<void> arrived, over;
  // Stores the upload, reports that it arrived and then holds the answer back. The test can thus
  // cancel at a moment when the service has the change and the desk can't know it.
  service.Before([&](const Request& request) {
    service.Before(nullptr);
    Reply reply = service->Answer(request);
    arrived.set_value();
    over.get_future().wait();
    return reply;
  });
  desk.Edit(skill("Go"));
  auto step = std::async(std::launch::async, [&] { return desk.sync->SyncProfileNow(run); });
  arrived.get_future().wait();
  run.cancel();
  // The result is fetched before the answer is released, so the step must end by the cancel alone.
  // Being cut off this way leaves no error in the status.
  EXPECT_FALSE(step.get());
  over.set_value();
  EXPECT_EQ(desk.Status().Error, "");

  desk.Edit(skill("Rust"));
  // The account is ahead by the upload that was cut off. Finish has to know it as the desk's own
  // and put Rust on top without raising a conflict.
  desk.sync->Finish({});
  EXPECT_THAT(service->ProfileCopy(), HasSubstr("\"Rust\""));
}

}  // namespace
}  // namespace quillon::sync
