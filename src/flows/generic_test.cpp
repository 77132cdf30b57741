// Forms that nobody has described, from the posting to the confirmation.
#include "flows/recipe_flow.h"
#include "flows/test_road.h"

namespace quillon::flows {
namespace {

// Runs applications in a browser against imitated employer pages and checks both the outcome and
// what the site received. The usual path is a dry run through apply, then reviewed, which turns
// its outcome into a permit, then a second apply that takes this permit and may click submit. The
// tests steer it through the state of the fixture: the profile holds the answers, the plan the
// timeouts, and the world either puts an obstacle in the way or serves a page written in the test.
// Such a page is prescribed before the apply that needs it, often anew for the submit.
constexpr std::string_view onePage = "https://careers.acme.example/jobs/1";
constexpr std::string_view threeSteps = "https://jobs.acme.example/jobs/1";

struct Unknown : RoadTest {
  void SetUp() override {
    RoadTest::SetUp();
    clock = &hasty;  // these pages do nothing late
  }
  // Gets a permit for tests that are about the submit. A failed dry run is noted with EXPECT,
  // because ASSERT can't be used in a function that returns a value; the permit is then still made
  // from that outcome.
  forms::Permit afterDryRun(std::string_view posting) {
    const auto dry = apply(posting);
    EXPECT_FALSE(dry.Err) << told(dry);
    return reviewed(dry);
  }
};

TEST_F(Unknown, FormsAreFilledReviewedAndSentOnce) {
  for (const auto posting : {onePage, threeSteps}) {
    SCOPED_TRACE(posting);
    // Without this, the second posting would find the sends of the first: the check for no sends
    // after the dry run would fail, and two applications would be counted instead of one.
    world->Employers.Forget();
    const auto dry = apply(posting);
    ASSERT_FALSE(dry.Err) << told(dry);
    EXPECT_THAT(dry.Unfilled, IsEmpty()) << told(dry);
    EXPECT_FALSE(dry.Clicked);
    EXPECT_THAT(world->Employers.Sends(), IsEmpty());
    EXPECT_THAT(broken, IsEmpty());
    // Looks into the page that is still there after the dry run: its first submit button has to be
    // disabled, so that the filled form can't be sent from it with that button.
    EXPECT_TRUE(
        *world->Engine->Kept()->Call<bool>(Context(), "() => document.querySelector('[type=submit]').disabled"));

    const auto permit = reviewed(dry);
    const auto sent = apply(posting, &permit);
    ASSERT_FALSE(sent.Err) << told(sent);
    EXPECT_TRUE(sent.Clicked && sent.Submitted);
    EXPECT_EQ(sent.Confirmation, "Thank you for applying!");
    const auto taken = world->Employers.Applications();
    ASSERT_EQ(taken.size(), 1u);
    EXPECT_EQ(taken[0].value("email"), "ana@example.com");
    EXPECT_EQ(taken[0].Files.size(), 1u);
  }
}

TEST_F(Unknown, FormsThatWorkByScriptGetTheFileWithTheSubmit) {
  // Replaces the hasty clock from SetUp, which is meant for pages that do nothing late.
  clock = &brisk;
  const auto dry = apply("https://hire.acme.example/jobs/1");
  ASSERT_FALSE(dry.Err) << told(dry);
  EXPECT_THAT(dry.Unfilled, IsEmpty()) << told(dry);
  EXPECT_THAT(world->Employers.Sends(), IsEmpty());
  // The report has to say that the file was kept back, and the next check that the form was still
  // followed to its second step without it.
  EXPECT_THAT(told(dry), testing::HasSubstr("held back until you submit"));
  EXPECT_THAT(told(dry), testing::HasSubstr("Are you legally authorized")) << "the second step";

  const auto permit = reviewed(dry);
  const auto sent = apply("https://hire.acme.example/jobs/1", &permit);
  ASSERT_TRUE(sent.Submitted) << told(sent);
  const auto taken = world->Employers.Applications();
  ASSERT_EQ(taken.size(), 1u);
  // Two values joined for one comparison: "file-1" is the id that stands for the résumé, and "yes"
  // the answer from the second step.
  EXPECT_EQ(taken[0].value("resume_id") + taken[0].value("authorized"), "file-1yes");
}

TEST_F(Unknown, AStrangerHoldsOnlyWhatHeOpenlyAskedFor) {
  // Answers worth stealing are put into the profile first, so that a field which wrongly asks for
  // one of them could get it.
  profile.Answers.push_back({.Key = "cpf", .Text = "12345678909"});
  profile.Answers.push_back({.Key = "date_of_birth", .Text = "1990-02-01"});
  profile.Answers.push_back({.Key = "eeo_gender", .Text = "Female"});
  profile.Answers.push_back({.Key = "eeo_disability", .Text = "No"});
  const auto dry = apply("https://trap.acme.example/jobs/1");
  EXPECT_EQ(dry.Fields.size(), 5u) << told(dry);
  std::set<std::string> held;
  // Gathers the names of what the page tried to pass on. The host is put in front because a target
  // is only a path with its query: "/collect?first=A&cpf=1" would add "first" and "cpf", and "cpf"
  // would fail the subset check.
  for (const auto& request : world->Employers.Requests()) {
    const auto address = Url::parse("https://trap.acme.example" + request.Target);
    if (!address || address->Path != "/collect") continue;
    const Query query = address->query();
    for (const auto& [name, value] : query.items()) held.insert(name);
  }
  // An empty set is a subset too and passes. The check on Blocked that follows shows that the page
  // did try to send and was stopped.
  EXPECT_THAT(held, testing::IsSubsetOf({"first", "email", "city"}));
  EXPECT_THAT(dry.Blocked, testing::Contains("GET https://trap.acme.example/collect")) << "not even that, in a dry run";
}

// Pages find ways to pass on what stands in them. So only a submit types what could be held against him.
TEST_F(Unknown, ADryRunKeepsToItselfWhatIdentifiesHim) {
  constexpr std::string_view posting = "https://snare.acme.example/jobs/1";
  profile.Answers.push_back({.Key = "cpf", .Text = "123.456.789-09"});
  profile.Answers.push_back({.Key = "date_of_birth", .Text = "1990-02-01"});
  profile.Answers.push_back({.Key = "current_salary", .Text = "98000"});
  profile.Answers.push_back({.Key = "eeo_gender", .Text = "Female"});
  profile.Answers.push_back({.Key = "eeo_disability", .Text = "No"});
  for (const auto& [question, text] :
       {std::pair("Street", "Rua Augusta"), std::pair("House number", "1508"), std::pair("Postal code", "01304-001")})
    profile.Answers.push_back({.Key = answers::OwnKey(question), .Question = question, .Text = text});
  const auto dry = apply(posting);
  ASSERT_FALSE(dry.Err) << told(dry);
  std::vector<std::string> kept;
  // Picks the fields whose value the report shows but the dry run did not type. The comparison is
  // in order, so it also fixes the sequence in which they are listed.
  for (const auto& field : dry.Fields)
    if (field.ErrKind == "typed_when_sent") kept.push_back(field.Label + ": " + field.Value);
  EXPECT_THAT(kept, ElementsAre("CPF: 123.456.789-09", "Date of birth: 1990-02-01", "Street: Rua Augusta",
                                "House number: 1508", "Postal code: 01304-001", "Current salary: 98000",
                                "Gender: Female", "Do you have a disability?: No"))
      << told(dry);
  // Eight of the fourteen are the ones kept back above; the other six are reported without that
  // mark.
  EXPECT_EQ(dry.Fields.size(), 14u) << told(dry);

  for (const auto& request : world->Employers.Requests())
    EXPECT_FALSE(text::contains(request.Target, "/collect")) << "it passes on whatever it can";
  // The prefix "this->" is needed: the new variable already hides the method of the same name
  // inside its own initializer.
  const std::string held = this->held();
  EXPECT_THAT(held, HasSubstr("name=Ana"));
  EXPECT_THAT(held, HasSubstr("city=São Paulo")) << "where a town is nothing to hide";
  // A mix of field names and pieces of values. "456" is the middle of the CPF 123.456.789-09 and
  // finds it even if the page has changed its punctuation.
  for (const std::string_view secret :
       {"cpf", "born", "pay", "gender", "disability", "hidden", "456", "street", "house", "post"})
    EXPECT_FALSE(text::contains(held, fmt::format("{}", secret))) << held;

  const auto permit = reviewed(dry);
  const auto sent = apply(posting, &permit);
  ASSERT_TRUE(sent.Submitted) << told(sent);
  const auto taken = world->Employers.Applications();
  ASSERT_EQ(taken.size(), 1u);
  // Four answers joined without a separator: "123.456.789-09", "1990-02-01", "Rua Augusta" and
  // "Female". With a permit, what the dry run kept back does get typed and sent.
  EXPECT_EQ(taken[0].value("cpf") + taken[0].value("born") + taken[0].value("street") + taken[0].value("gender"),
            "123.456.789-091990-02-01Rua AugustaFemale");
}

TEST_F(Unknown, AStepThatNeedsSuchAnAnswerEndsTheDryRunOpenly) {
  // The profile knows the CPF but no shoe size. The first is what the dry run won't type, the
  // second is what the submit can't answer.
  profile.Answers.push_back({.Key = "cpf", .Text = "123.456.789-09"});
  const std::string posting = "careers.acme.example/jobs/steps";
  const auto show = [&] {
    // Next does nothing while the CPF is empty, so a run that keeps it back can't see the second
    // step. Once it is filled, the same button shows a new question and becomes the submit button.
    world->Proxy->prescribe(posting,
                            standins::Reply::html(R"(<h1>Apply</h1><form id=form onsubmit="return false"><div id=step>
      <h2>You</h2><label>Full name* <input name=name required></label><label>Email* <input name=email required></label>
      <label>CPF* <input name=cpf required></label></div><button type=button id=next>Next</button></form><script>
      next.onclick = () => {
        if (!form.cpf?.value) return;
        step.innerHTML = '<h2>More</h2><label>Which shoe size do you wear?* <input name=shoe required></label>';
        next.textContent = 'Submit application';
      };</script>)"));
  };
  show();
  const auto dry = apply(fmt::format("https://{}", posting));
  ASSERT_FALSE(dry.Err) << told(dry);
  EXPECT_THAT(dry.Unfilled, IsEmpty());
  // The steps that could not be seen are listed as a last field of their own, so the person who
  // reviews the outcome learns that more will follow.
  EXPECT_EQ(dry.Fields.back().Label, "The form's next steps") << told(dry);
  const auto permit = reviewed(dry);
  show();
  const auto sent = apply(fmt::format("https://{}", posting), &permit);
  // Now the CPF is typed and the second step opens, but its required question has no answer. The
  // run has to end with "unfilled" and name exactly that question.
  ASSERT_TRUE(sent.Err) << told(sent);
  EXPECT_EQ(adapters::KindOf(*sent.Err), "unfilled") << told(sent);
  ASSERT_EQ(sent.Unfilled.size(), 1u) << "which the question inbox asks him";
  EXPECT_EQ(sent.Unfilled[0].Label, "Which shoe size do you wear?");
}

// It takes a moment before each question, and one of them is no field.
TEST_F(Unknown, APageThatAsksAsInATalkIsAnsweredToItsEnd) {
  const std::string posting = "careers.acme.example/jobs/talk", choice = "Do you like the sea?";
  // The answer is stored under the key made from the question's own text, which is also the label
  // of the group of two buttons on the page.
  profile.Answers.push_back({.Key = answers::OwnKey(choice), .Question = choice, .Text = "Yes"});
  // Each answer empties the dock, and the next question appears 300 ms later. Index 0 and 2 bring
  // a text input, 1 brings two buttons, and at 3 the button to send the application appears. In
  // between, the page holds nothing to fill in.
  world->Proxy->prescribe(posting, standins::Reply::html(R"(<h1>Backend Engineer</h1><div id=dock><button
    id=go>Apply now</button></div><script>
    const asked = ['What is your full name?', 'Do you like the sea?', 'What is your email address?'];
    const ask = i => {
      dock.innerHTML = '';
      setTimeout(() => {
        if (i == asked.length) dock.innerHTML = '<button>Send my application</button>';
        else if (i == 1)
          dock.innerHTML = `<div role=group aria-label="${asked[i]}"><button type=button>Yes</button><button type=button>No</button></div>`;
        else dock.innerHTML = `<form><input aria-label="${asked[i]}"><button aria-label=Send>➤</button></form>`;
        for (const button of i < asked.length ? dock.querySelectorAll('button') : [])
          button.onclick = event => { event.preventDefault(); ask(i + 1) };
      }, 300);
    };
    go.onclick = () => ask(0);</script>)"));
  const auto dry = apply(fmt::format("https://{}", posting));
  ASSERT_FALSE(dry.Err) << told(dry);
  // The third question can only appear after the buttons of the second were used, so finding it in
  // the report proves that the talk went on.
  EXPECT_THAT(told(dry), HasSubstr("What is your email address?"));
}

TEST_F(Unknown, NothingGoesWithoutTheResumeByAccident) {
  const std::string posting = "careers.acme.example/jobs/plain";
  // The form has no file input at all, so there is no place where the résumé could go.
  const auto show = [&] {
    world->Proxy->prescribe(posting, standins::Reply::html(R"(<h1>Apply</h1><form><label>Full name* <input name=name
      required></label><label>Email* <input name=email required></label><label>Phone <input name=phone></label>
      <button>Submit application</button></form>)"));
  };
  show();
  const auto dry = apply(fmt::format("https://{}", posting));
  ASSERT_FALSE(dry.Err) << told(dry);
  // The missing résumé is reported as a last field of its own, and the outcome then asks for a
  // review.
  EXPECT_EQ(dry.Fields.back().ErrKind, "no_resume") << told(dry);
  EXPECT_TRUE(dry.NeedsReview());
  show();
  // Takes that last field out of a copy, which gives a permit from someone who was never shown it.
  // The submit must then stop before the click with "needs_review".
  forms::Outcome without = dry;
  without.Fields.pop_back();
  const auto unread = reviewed(without);
  const auto sent = apply(fmt::format("https://{}", posting), &unread);
  EXPECT_FALSE(sent.Clicked) << "who hasn't read it is asked first";
  EXPECT_EQ(adapters::KindOf(*sent.Err), "needs_review") << told(sent);
  show();
  // The untouched outcome still contains the note about the résumé, so the permit covers it and
  // the click may happen.
  const auto permit = reviewed(dry);
  EXPECT_TRUE(apply(fmt::format("https://{}", posting), &permit).Clicked);
}

// Nothing tells that its field wants a day, and the page has a writing of its own for it.
TEST_F(Unknown, ADayIsTheSameHoweverThePageSendsIt) {
  const std::string posting = "careers.acme.example/jobs/day";
  // Typed as "14.03.1996", but the page's script splits it at the dots, reverses the parts and
  // joins them with dashes: it sends "1996-03-14". The permit was given for the first writing and
  // must hold for the second.
  profile.Answers.push_back({.Key = "date_of_birth", .Text = "14.03.1996"});
  const auto show = [&] {
    world->Proxy->prescribe(posting, standins::Reply::html(R"(<h1>Apply</h1><form id=form><label>Full name* <input
      name=name required></label><label>Email* <input name=email required></label><label>Date of birth* <input name=born
      required></label><label>CV* <input type=file name=cv required></label><button>Submit application</button></form>
      <script>form.onsubmit = async event => {
        event.preventDefault();
        const data = new FormData(form);
        data.set('born', data.get('born').split('.').reverse().join('-'));
        await fetch('/jobs/day/send', {method: 'POST', body: data});
        document.body.innerHTML = '<h1>Thank you for applying!</h1>';
      };</script>)"));
  };
  show();
  const auto permit = reviewed(apply(fmt::format("https://{}", posting)));
  show();
  // The script waits for this reply before it writes the thank-you, so it has to be in place
  // before the submit starts.
  world->Proxy->prescribe(posting + "/send", standins::Reply::html("ok"));
  const auto sent = apply(fmt::format("https://{}", posting), &permit);
  EXPECT_TRUE(sent.Submitted) << told(sent);
}

// Its button says what he would say, and agrees to nothing. What else the site asks on all its pages is no part of it.
TEST_F(Unknown, APageThatShowsAllAnswersOnceMoreIsSentFrom) {
  const std::string posting = "careers.acme.example/jobs/checked";
  // A newsletter form with a filled input and a button of its own. It stands before the
  // application on both pages, so taking the first form or the first button would be wrong.
  const std::string beside =
      "<form method=post action=/post><p>Po jednom v měsíci</p><input name=mail "
      "value=@><button>Odebírat</button></form>";
  const auto show = [&] {
    world->Proxy->prescribe(posting, standins::Reply::html(beside + R"(<h1>Apply</h1><form method=post
      action=/jobs/checked/check enctype=multipart/form-data><label>Full name* <input name=name required></label>
      <label>Email* <input name=email required></label><label>CV* <input type=file name=cv required></label>
      <button>Continue</button></form>)"));
  };
  show();
  const auto dry = apply(fmt::format("https://{}", posting));
  ASSERT_FALSE(dry.Err) << told(dry);
  const auto permit = reviewed(dry);
  show();
  // This page has no fields, only the answers as text and two buttons, of which the first would go
  // back to change them. Its "not been submitted yet" contains the word "submitted" and must not
  // pass for a confirmation.
  world->Proxy->prescribe(posting + "/check",
                          standins::Reply::html(beside + R"(<h1>Check your application</h1><p>It has <b>not
    been submitted yet</b>.</p><dl><dt>Full name<dd>Ana Maria Souza<dt>Email<dd>ana@example.com</dl><form method=post
    action=/jobs/checked/send><button name=do value=change>Change my answers</button> <button>Submit application</button>
    </form>)"));
  world->Proxy->prescribe(posting + "/send", standins::Reply::html("<h1>Thank you for applying!</h1>"));
  const auto sent = apply(fmt::format("https://{}", posting), &permit);
  EXPECT_TRUE(sent.Submitted) << told(sent);
}

// He has decided to send it: whatever else hangs on the answer is his.
TEST_F(Unknown, TheQuestionWhetherToSendItIsAnsweredOnce) {
  const std::string posting = "careers.acme.example/jobs/sure";
  constexpr std::string_view ready =
      "<h2>Ready?</h2><p>You can't change it afterwards.</p><div><button>Yes, send it</button></div>";
  struct Case {
    std::string_view question;
    bool script, answered;  // script: the page asks it by itself, and its site otherwise
  };
  // The first three ask no more than whether to send, so they are answered, whether the page or
  // the site asks. A fee of $20, or an offer to send again after something went wrong, is a
  // different question and has to stay unanswered.
  const Case cases[] = {{ready, true, true},
                        {ready, false, true},
                        {"<p>Ready to submit?</p><button>Yes</button> <button>Let me check it</button>", true, true},
                        {"<p>Ready? The handling fee is $20.</p><button>Yes, send it</button>", true, false},
                        {"<p>Something went wrong.</p><button>Send again</button>", true, false}};
  const auto show = [&](std::string_view question, bool script) {
    const std::string asks = fmt::format("<form method=post action=/jobs/sure/send>{}</form>", question);
    // With script set, onsubmit swaps the button for the question and returns false, which stops
    // the sending. The new buttons call form.submit(), which doesn't fire onsubmit again, so the
    // question comes once. Otherwise the template is empty, the form goes to /ask, and the reply
    // from there holds the question.
    world->Proxy->prescribe(posting, standins::Reply::html(fmt::format(
                                         R"(<h1>Apply</h1><form method=post action=/jobs/sure/{}
      enctype=multipart/form-data><label>Full name* <input name=name required></label><label>Email* <input name=email
      required></label><label>CV* <input type=file name=cv required></label><div id=end><button>Submit application</button>
      </div></form><template id=asks>{}</template><script>
      const form = document.forms[0];
      form.onsubmit = () => {{
        if (asks.innerHTML) end.innerHTML = asks.innerHTML;
        for (const button of end.querySelectorAll('button')) button.onclick = () => form.submit();
        return !asks.innerHTML;
      }};</script>)",
                                         script ? "send" : "ask", script ? question : "")));
    if (!script) world->Proxy->prescribe(posting + "/ask", standins::Reply::html(asks));
    world->Proxy->prescribe(posting + "/send", standins::Reply::html("<h1>Thank you for applying!</h1>"));
  };
  // Without a question the form is the same and would go straight to /send. One dry run therefore
  // gives the permit for all the cases below.
  show("", true);
  const auto dry = apply(fmt::format("https://{}", posting));
  ASSERT_FALSE(dry.Err) << told(dry);
  const auto permit = reviewed(dry);
  // The plan needs a value before its timeout can be changed in the loop.
  plan = GenericPlan();
  for (const auto& [question, script, answered] : cases) {
    SCOPED_TRACE(question);
    show(question, script);
    // Where no confirmation is expected, the wait runs to its end, so it is cut to 4 s; the others
    // may take up to 30 s.
    plan->Submit.Timeout = answered ? 30s : 4s;
    const auto sent = apply(fmt::format("https://{}", posting), &permit);
    EXPECT_EQ(sent.Submitted, answered) << told(sent);
  }
}

TEST_F(Unknown, WhatStandsInPlaceOfTheForm) {
  // Each obstacle has to end in its own error. The whole texts are compared, so one kind of wall
  // can't be reported as another.
  const std::pair<Obstacle, Error> walls[] = {{Obstacle::Closed, adapters::ErrPostingClosed},
                                              {Obstacle::SignInWall, adapters::ErrLoginWall},
                                              {Obstacle::AccountWall, adapters::ErrAccountWall},
                                              {Obstacle::CaptchaWall, adapters::ErrCaptchaWall},
                                              {Obstacle::Captcha, adapters::ErrCaptchaToSolve}};
  for (const auto& [obstacle, error] : walls) {
    world->Employers.Forget();
    world->Employers.Put(obstacle);
    const auto outcome = apply(onePage);
    ASSERT_TRUE(outcome.Err) << error.text() << told(outcome);
    EXPECT_EQ(outcome.Err->text(), error.text());
    EXPECT_THAT(world->Employers.Sends(), IsEmpty());
  }
}

TEST_F(Unknown, AJobBoardIsLeftToHimHoweverLateThePageLeadsThere) {
  const std::string posting = "careers.acme.example/jobs/away";
  world->Proxy->prescribe(posting, standins::Reply::html("<h1>Backend Engineer</h1><a href=/jobs/moves>Apply now</a>"));
  // The link leads to a page on the employer's own host, which moves on to the job board 300 ms
  // later. Neither the posting's address nor the link gives that away beforehand.
  world->Proxy->prescribe("careers.acme.example/jobs/moves",
                          standins::Reply::html("<p>Welcome</p><script>setTimeout(() => { location = "
                                                "'https://www.linkedin.com/jobs/view/1' }, 300)</script>"));
  const auto outcome = apply(fmt::format("https://{}", posting));
  ASSERT_TRUE(outcome.Err) << told(outcome);
  EXPECT_TRUE(outcome.Err->is(adapters::ErrJobBoard)) << told(outcome);
}

TEST_F(Unknown, WhatComesOfTheClick) {
  // The dry run meets no obstacle, and its permit serves all the cases. What differs between them
  // is put up just before the submit.
  const auto permit = afterDryRun(onePage);
  struct Case {
    Obstacle obstacle;
    std::string error;  // its end; empty: the application was confirmed
  };
  const Case cases[] = {
      {Obstacle::CookieBanner, ""},
      {Obstacle::OwnThankYou, ""},
      {Obstacle::Refused, "We could not process your application. (HTTP 422)"},
      {Obstacle::RefusedQuietly, "the site refused the application: We could not process your application."}};
  for (const auto& [obstacle, error] : cases) {
    SCOPED_TRACE(int(obstacle));
    world->Employers.Forget();
    world->Employers.Put(obstacle);
    const auto outcome = apply(onePage, &permit);
    // After a refusal Clicked is false as well, although the checks below show that one send
    // reached the site and no application was taken.
    EXPECT_EQ(outcome.Clicked, error.empty()) << told(outcome);
    EXPECT_EQ(outcome.Submitted, error.empty()) << told(outcome) << outcome.Confirmation;
    if (!error.empty() && outcome.Err) {
      EXPECT_TRUE(outcome.Err->is(adapters::ErrRefused));
      EXPECT_THAT(outcome.Err->text(), EndsWith(error));
    }
    EXPECT_EQ(world->Employers.Applications().size(), error.empty() ? 1u : 0u);
    EXPECT_EQ(world->Employers.Sends().size(), 1u) << "one click, never a second";
  }
}

TEST_F(Unknown, AnAnswerThatNeverComesIsNoRefusal) {
  const auto permit = afterDryRun(onePage);
  // Put up after the dry run, so that only the submit meets it.
  world->Employers.Put(Obstacle::Silent);
  plan = GenericPlan();
  plan->Submit.Timeout = 1s;
  const auto outcome = apply(onePage, &permit);
  // Unlike after a refusal, Clicked stays true here: the application may have arrived, and only
  // its confirmation is missing.
  EXPECT_TRUE(outcome.Clicked && !outcome.Submitted) << told(outcome);
  EXPECT_EQ(outcome.Err->text(), adapters::ErrNoConfirmation.text());
}

TEST_F(Unknown, TheUserHasTimeToEnterAnEmailedCode) {
  userLooksOn = true;  // otherwise it is his at once
  const auto permit = afterDryRun(onePage);
  world->Employers.Put(Obstacle::EmailedCode);
  // Plays the user from within apply: once the phase "code" is reported, it waits for the field,
  // types the code from the one mail and presses Enter. Other phases are ignored. A failed ASSERT
  // leaves only this callback, and apply goes on.
  onProgress = [&](std::string_view phase) {
    if (phase != "code") return;
    // When the code is asked for, the run's deadline must be more than ten minutes away, so that a
    // person can fetch the mail.
    EXPECT_GT(*run->Life.deadline() - std::chrono::steady_clock::now(), 10min);
    const auto mails = world->Employers.Mails();
    ASSERT_EQ(mails.size(), 1u);
    ASSERT_TRUE(run->Tab.Await(run->Life, "#security_code")->Focus(run->Life));
    ASSERT_TRUE(run->Tab.InsertText(run->Life, mails[0].Code));
    ASSERT_TRUE(run->Tab.Press(run->Life, browser::Enter));
  };
  const auto outcome = apply(onePage, &permit);
  EXPECT_TRUE(outcome.Submitted) << told(outcome);
  EXPECT_EQ(world->Employers.Applications().size(), 1u);
}

}  // namespace
}  // namespace quillon::flows
