/*
 * Sends dry runs and submits through a pipeline whose applier and service client are played by
 * lambdas, and checks which questions reach the service and how long an earlier answer or run
 * still counts. A run goes from ApplyJobs to OnDryRun, which asks through the order it was given,
 * and on to OnAnswers for whatever no kept answer covers. The fixture records both ends: the
 * questions that the service saw and the answers that came back to the form. The other tests check
 * how a run's fields are judged and what is cut out of page texts before they are sent.
 */
#include "pipeline/applying/attempts_internal.h"
#include "pipeline/applying/dry_runs_internal.h"
#include "pipeline/applying/form_answers_internal.h"
#include "pipeline/applying/page_texts_internal.h"
#include "pipeline/queue/tailoring_internal.h"
#include "pipeline/test_pipeline.h"

namespace quillon::pipeline {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

// A test changes `questions`, `single` or the profile, and then compares what asks() returns. An
// empty result means that the whole form was filled from kept answers.
struct FormAnswersTest : testing::Test, TestPipeline {
  FormAnswersTest() {
    open();
    put(posting("lever", "acme", "1", "Engineer"), store::StatusQueued, 90);
    applier->OnDryRun = [this](const Context& context, const jobs::Job&, const DryRunOrder& order) {
      // The run already holds one field here, so the answer to questions[0] ends up at Fields[1]
      // and that to questions[1] at Fields[2].
      Attempted attempted = applier->filled();
      tasks::AnswerQuestionsRequest form{.Profile = order.Profile};
      for (const tasks::AnswerField& question : questions) form.Fields.push_back(question);
      if (single) {
        // Only the first question is asked in this mode, by its text and type. Its MaxLength isn't
        // passed on.
        const tasks::AnswerField& asked = questions.at(0);
        const auto answer =
            order.Answer(context, {.Profile = order.Profile, .Question = asked.Question, .FieldType = asked.FieldType});
        attempted.Run.Fields.push_back(
            {.Label = asked.Question, .FieldType = asked.FieldType, .Value = answer->Answer, .Source = "llm"});
        return attempted;
      }
      const auto answers = order.AnswerQuestions(context, form);
      if (!answers) {
        // The refusal becomes the error of the run, so a test can read it from run.Error. Nothing
        // is asked one by one instead.
        attempted.Err = answers.error();
        return attempted;
      }
      for (const tasks::FieldAnswer& answer : answers->Answers) {
        // The result of find is used without a check, so OnAnswers may only return IDs that are in
        // `questions`.
        const auto& question = *std::ranges::find(questions, answer.ID, &tasks::AnswerField::ID);
        ids.push_back(answer.ID);
        attempted.Run.Fields.push_back({.Label = question.Question,
                                        .FieldType = question.FieldType,
                                        .Value = answer.Answer,
                                        .Source = "llm",
                                        .NeedsReview = answer.NeedsReview});
      }
      return attempted;
    };
    client->OnAnswers = [this](const Context&, const tasks::AnswerQuestionsRequest& request) {
      // The form built in OnDryRun has just a profile and fields. The job and the résumé must have
      // been added on the way here.
      EXPECT_EQ(request.Job->ID, id);
      EXPECT_EQ(request.Resume->Headline, "For acme");
      tasks::AnswerQuestionsResponse response;
      for (const auto& field : request.Fields) {
        asked.push_back(field.Question);
        // The answer repeats its question, "How?" giving "How?!", so that a value in the run shows
        // which question it belongs to. "Why?" is the one whose answer needs a review.
        response.Answers.push_back({.ID = field.ID,
                                    .Answer = field.Question + "!",
                                    .NeedsReview = field.Question == "Why?",
                                    .Answered = true});
      }
      return response;
    };
  }
  // What the service was asked in one more dry run.
  std::vector<std::string> asks() {
    asked.clear();
    ids.clear();
    // The clock moves before the run and not after it. So it still shows the time of the run when
    // asks() returns, and a test can count an hour from there.
    clock.advance(1min);
    run = (*service->ApplyJobs(Context(), {id}, "dry_run")).at(0);
    return asked;
  }

  const std::string id = "lever:acme:1";
  std::vector<tasks::AnswerField> questions{
      {"0", "Why?", "textarea"}, {"1", "Since when?", "text"}, {"2", "How?", "text"}};
  std::vector<std::string> asked, ids;
  store::ApplyRun run;
  bool single = false;
};

TEST_F(FormAnswersTest, AReviewedAnswerStays) {
  EXPECT_THAT(asks(), ElementsAre("Why?", "Since when?", "How?"));
  EXPECT_THAT(asks(), ElementsAre("Why?")) << "the user has to look at it anyway";
  // Two of these answers were kept and one is new, yet they come back in the order of the
  // questions.
  EXPECT_THAT(ids, ElementsAre("0", "1", "2"));
  EXPECT_EQ(run.Fields.at(2).Value, "Since when?!");

  questions[1].MaxLength = 100;  // another question now
  EXPECT_THAT(asks(), ElementsAre("Why?", "Since when?"));
  profile.Answers.push_back({.Key = "notice_period", .Question = "Notice?", .Text = "a month"});
  EXPECT_THAT(asks(), ElementsAre("Why?")) << "more is known, and nothing else";
  // Adding an entry left the kept answers valid, but changing the text of an existing one drops
  // them all, since an answer may have been based on it.
  profile.Answers[0].Text = "two months";
  EXPECT_EQ(asks().size(), 3u);
  profile.Skills.push_back("Rust");
  EXPECT_EQ(asks().size(), 3u);
  // New documents drop the answers too, even though job, profile and questions are the same. The
  // run after the next one reuses them again.
  ASSERT_OK(parts().tailoring->tailor(Context(), profile, job(id)));
  EXPECT_EQ(asks().size(), 3u);
  EXPECT_THAT(asks(), ElementsAre("Why?"));

  // From here the form asks one question at a time. "Why?" is removed first because it would be
  // asked in every run and hide whether an answer is reused.
  single = true;
  questions.erase(questions.begin());
  questions[0].MaxLength = 0;
  client->OnAnswer = [](const Context&, const tasks::AnswerQuestionRequest&) {
    return tasks::AnswerQuestionResponse{.Answer = "2020"};
  };
  (void)asks(), (void)asks();
  // Two runs make one call: the first doesn't take over "Since when?!" from the whole form, and
  // the second reuses "2020".
  EXPECT_EQ(client->calls("answer"), 1);
  EXPECT_EQ(run.Fields.at(1).Value, "2020");
}

TEST_F(FormAnswersTest, AServiceWithoutFormsIsLeftAloneForAnHour) {
  const auto refuse = [&](int status) {
    client->OnAnswers = [=](const Context&, const tasks::AnswerQuestionsRequest&) {
      return fail(Error::of(tasks::Error{.Status = status}));
    };
  };
  refuse(500);
  (void)asks(), (void)asks();
  // A 500 may pass, so each of the two runs tries the whole form again.
  EXPECT_EQ(client->calls("answers"), 2);
  refuse(404);
  (void)asks(), (void)asks();
  // After the 404 only the first run reaches the service, which makes 2 + 1 = 3 calls. The second
  // fails at once with ErrNoBatchAnswers.
  EXPECT_EQ(client->calls("answers"), 3);
  EXPECT_EQ(run.Error, ErrNoBatchAnswers.text());
  // With the minutes that asks() adds, the next run comes 62 minutes after the 404, so the service
  // is tried once more.
  clock.advance(1h);
  (void)asks();
  EXPECT_EQ(client->calls("answers"), 4);
}

TEST_F(FormAnswersTest, ARecentCleanDryRunNeedsNoOther) {
  questions.erase(questions.begin());  // the one that needs a review
  const auto recent = [&] { return parts().attempts->recentCleanDryRun(profile, job(id)).has_value(); };
  EXPECT_FALSE(recent());
  (void)asks();
  EXPECT_TRUE(recent());
  // The limit is exclusive: a run counts at 59:59 and no longer at exactly one hour.
  clock.advance(1h - 1s);
  EXPECT_TRUE(recent());
  clock.advance(1s);
  EXPECT_FALSE(recent());
  (void)asks();
  profile.Skills.push_back("Rust");  // the answers may be others now
  EXPECT_FALSE(recent());
  (void)asks();
  EXPECT_TRUE(recent());
  const auto fill = applier->OnDryRun;
  // The run before this one is clean and only a minute old, so just the failure of the newer one
  // can make the check false.
  applier->OnDryRun = [](const Context&, const jobs::Job&, const DryRunOrder&) {
    return Attempted{.Err = Error("no")};
  };
  (void)asks();
  EXPECT_FALSE(recent()) << "the newest one counts";
}

// What the service wrote into the form is sent as it was reviewed: it must still be true then.
TEST_F(FormAnswersTest, AnAnswerIsOutdatedWithWhatItTells) {
  questions = {{"0", "What did you do with Kafka?", "text"}};
  const auto add = [&](std::string title) {
    return store->MergeAchievements({{.Title = std::move(title), .Tech = {"Kafka"}}}, clock.now())->at(0).ID;
  };
  const std::string told = add("Faster queues");
  ASSERT_OK(parts().tailoring->tailor(Context(), profile, job(id)));
  auto tailored = **store->Tailored(id);
  // Without this, the tailored documents would name the achievement as well, and deleting it would
  // outdate them. Now only the kept answer depends on it.
  std::erase_if(*tailored.MadeFrom, [](const std::string& fact) { return fact.starts_with("achievement:"); });
  ASSERT_OK(store->SaveTailored(id, tailored));  // the documents don't tell it
  EXPECT_EQ(asks().size(), 1u);
  // The answer is reused, so the submit below would send what was written before the achievement
  // was deleted.
  EXPECT_EQ(asks().size(), 0u);

  const auto submit = [&] { return (*service->ApplyJobs(Context(), {id}, "submit")).at(0); };
  ASSERT_OK(store->DeleteAchievement(told));
  EXPECT_EQ(submit().ErrorKind, "outdated");
  // The submit is refused before the applier gets to send anything.
  EXPECT_EQ(applier->Submits, 0);
  EXPECT_EQ(asks().size(), 1u) << "the service is asked anew";
  (void)add("Longer queues");
  EXPECT_TRUE(submit().Submitted) << "a new one outdates nothing";
}

TEST(DryRuns, AreCleanWhenNothingWaitsForTheUser) {
  struct Case {
    store::FieldResult field;
    bool clean, flagged;
  };
  // An error on an optional field leaves the run clean if no option fitted, but not if the form
  // refused the value. A required field must be filled, except when its value is typed only on
  // sending. A model's choice is flagged where the same choice from the answer bank isn't.
  const Case cases[] = {
      {{.Label = "Name", .FieldType = "text", .Value = "Nora", .Source = "profile", .Required = true}, true, false},
      {{.Label = "Name", .FieldType = "text", .Required = true}, false, false},
      {{.Label = "Size", .FieldType = "select", .Err = "no", .ErrKind = "no_option"}, true, false},
      {{.Label = "Size", .FieldType = "select", .Required = true, .Err = "no", .ErrKind = "no_option"}, false, false},
      {{.Label = "Size", .FieldType = "select", .Err = "The form says: 5 matches no option", .ErrKind = "refused"},
       false,
       false},
      {{.Label = "CPF",
        .FieldType = "text",
        .Value = "111",
        .Required = true,
        .Err = "later",
        .ErrKind = "typed_when_sent"},
       true,
       false},
      {{.Label = "Size", .FieldType = "text", .Value = "L", .NeedsReview = true}, false, true},
      {{.Label = "I certify that the information is true", .FieldType = "checkbox", .Value = "Yes", .Source = "llm"},
       true,
       true},
      {{.Label = "Favourite colour of our founder",
        .FieldType = "radio",
        .Value = "Red",
        .Source = "llm",
        .Required = true},
       true,
       true},
      {{.Label = "Favourite colour of our founder",
        .FieldType = "radio",
        .Value = "Red",
        .Source = "answer_bank",
        .Required = true},
       true,
       false},
  };
  for (const Case& c : cases) {
    store::ApplyRun run;
    run.Fields = {c.field};
    // The order matters: flagging sets NeedsReview, which by itself makes a run unclean. So the
    // certificate ticked by the model is clean here and flagged two lines below.
    EXPECT_EQ(cleanDryRun(run), c.clean) << c.field.Label;
    flagModelAttestations(run.Fields, profile::Profile());
    EXPECT_EQ(run.Fields[0].NeedsReview, c.flagged) << c.field.Label;
  }
}

// ---- what leaves the computer -------------------------------------------------------------------------------------

TEST(PageScrubber, LeavesOutWhoTheCandidateIs) {
  profile::Profile profile;
  // The double space and the hyphen are deliberate: the name must be found with other whitespace,
  // and "Silva" also on its own.
  profile.Basics.Name = "Maria  da Silva-Costa";
  profile.Basics.Email = "maria@example.com";
  profile.Basics.Phone = "912 345";
  profile.Basics.Links = {{"Site", "https://maria.example"}};
  const PageScrubber scrubber(profile);
  struct Case {
    std::string_view text, scrubbed;
  };
  // In the second row a letter, an underscore or a digit touches the name, so it stays. Both phone
  // numbers become <redacted> and not <number>, because they are replaced before the pattern for
  // numbers runs. That pattern needs at least eight characters, so 1234567 is left.
  for (const Case& c : std::initializer_list<Case>{
           {"Thank you, MARIA DA\nSILVA-COSTA! Dear Silva,", "Thank you, <redacted>! Dear <redacted>,"},
           {"Mariana, Maria_Silva, Maria2, Ámaria", "Mariana, Maria_Silva, Maria2, Ámaria"},
           {"Call +55 (11) 91234-5678 or 912 345", "Call <redacted> or <redacted>"},
           {"1234567 and 12345678", "1234567 and <number>"},
           {"See https://maria.example\xff", "See <redacted>\uFFFD"},
       })
    EXPECT_EQ(scrubber.scrub(c.text), c.scrubbed);
  profile = {};
  // Names of one or two characters aren't searched for, as they would match too many ordinary
  // words.
  profile.Basics.Name = "Li";
  EXPECT_EQ(PageScrubber(profile).scrub("Li lives in Lisbon"), "Li lives in Lisbon");
}

TEST_F(FormAnswersTest, PageTextsGoScrubbedAndCut) {
  tasks::ClassifyConfirmationRequest sent;
  client->OnConfirm = [&](const Context&, const tasks::ClassifyConfirmationRequest& request) {
    sent = request;
    return tasks::ClassifyConfirmationResponse{.Verdict = "confirmed", .Probability = 0.8};
  };
  const auto check = confirmCheck(parts().common, *client, profile);
  EXPECT_EQ(check(Context(), " Nora Vale " + std::string(5000, 'x'), std::string(700, 'y'), true)->Probability, 0.8);
  EXPECT_THAT(sent.PageText, testing::StartsWith("<redacted> xxx"));
  // 5000 and 700 characters went in. The leading space is gone as well, because the text is
  // trimmed before it is cut.
  EXPECT_EQ(std::tuple(sent.PageText.size(), sent.Before.size()), std::tuple(4000u, 600u));
  EXPECT_EQ(check(Context(), " \n", "", false)->Verdict, "unclear");
  // The blank page was answered with "unclear" without a call, so the count is still that of the
  // first check.
  EXPECT_EQ(client->calls("confirm"), 1);

  tasks::MapFormRequest mapped;
  client->OnMap = [&](const Context&, const tasks::MapFormRequest& request) {
    mapped = request;
    return tasks::MapFormResponse();
  };
  tasks::MapFormRequest form{.Heading = "Hello Nora"};
  form.Fields = {{.ID = "1", .Label = "nora@example.com", .Near = std::string(300, 'z'), .Options = {"Vale"}}};
  form.Controls = {{.ID = "2", .Text = "Apply as Nora Vale"}};
  ASSERT_OK(formMapper(parts().common, *client, profile)(Context(), form));
  EXPECT_EQ(mapped.Heading, "Hello <redacted>");
  EXPECT_EQ(mapped.Fields[0].Near.size(), 160u);
  // The request is searched as a whole, so a name left in any of its written fields fails the
  // test, not just in those compared above.
  EXPECT_THAT(json::write(mapped),
              testing::Not(testing::AnyOf(HasSubstr("nora"), HasSubstr("Nora"), HasSubstr("Vale"))));
}

}  // namespace
}  // namespace quillon::pipeline
