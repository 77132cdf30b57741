/*
 * Checks two things: how pasted text is split into questions, and how these are answered for a
 * stored job. The first part compares SplitQuestions with a table of texts from forms. The second
 * goes through the pipeline's service, with a client whose OnAnswer stands in for the remote
 * service and can answer, refuse, throw or hold a draft back. Drafts run in parallel, so callbacks
 * decide by the question's text and results are compared by position in the stored list or by id,
 * not by the order in which they finish.
 */
#include <thread>

#include "base/task.h"
#include "pipeline/byhand/manual_answers_internal.h"
#include "pipeline/test_pipeline.h"
#include "tasks/refusal.h"

namespace quillon::pipeline {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

// Each question as it comes out: "kind limit: text".
std::vector<std::string> split(std::string_view text) {
  // Kind, limit and text go into one string, so that a failed comparison shows all three at a
  // glance.
  std::vector<std::string> questions;
  for (const auto& question : SplitQuestions(text))
    questions.push_back(fmt::format("{} {}: {}", question.Kind, question.MaxLength, question.Question));
  return questions;
}

TEST(PastedQuestions, AreFoundAmongTheClutter) {
  struct Case {
    std::string_view text;
    std::vector<std::string> questions;
  };
  // A limit in words is counted as five characters a word, so 250 words give 1250. A limit in the
  // question's own text comes before a counter: "(50 characters)" wins over "0/500". Separators
  // are accepted in both styles, "2,000" and "1.000". A number too large to be read ends at 20000,
  // and its text then stays in the question. Field labels such as "Email:" are dropped among real
  // questions, but "email" alone is kept.
  const Case cases[] = {
      {"", {}},
      {"Why us?\r\n(max 300 characters)", {"long 300: Why us?"}},
      {"Describe your best project. Up to 250 words", {"long 1250: Describe your best project."}},
      {"How did you hear of us? (150 words max)", {"long 750: How did you hear of us?"}},
      {"What would you change? (if anything)", {"short 0: What would you change? (if anything)"}},
      {"Notice period?\n0 / 2,000", {"long 2000: Notice period?"}},
      {"Your age? (50 characters)\n0/500", {"short 50: Your age?"}},
      {"Why?! Tell us everything, 99999999999999999999 words",
       {"long 20000: Why?! Tell us everything, 99999999999999999999 words"}},
      {"First name*\nEmail:\nPhone number\nUpload\nhttps://example.com/job\nWhy do you want to join?\nSubmit "
       "application",
       {"long 0: Why do you want to join?"}},
      {"email", {"short 0: email"}},
      {"We are a small team that builds tools.\nRequired\nDo you know C++?\nSalary expectation *\nDescribe a project "
       "you led",
       {"short 0: Do you know C++?", "short 0: Salary expectation", "long 0: Describe a project you led"}},
      {"We care for our patients.\nDo you hold an RN license? Please give the number and the state.\nWhy us?\nWe check "
       "each license. Please give the number of yours.",
       {"short 0: Do you hold an RN license? Please give the number and the state.", "long 0: Why us?",
        "short 0: We check each license. Please give the number of yours."}},
      {"What is the largest system\nthat you have worked on?",
       {"short 0: What is the largest system that you have worked on?"}},
      {"1. a) Why us?\n- 2) - Why you?\nQ3: Why now?", {"long 0: Why us?", "short 0: - Why you?", "long 0: Why now?"}},
      {"Notice period:\nNOTICE  PERIOD *\n", {"short 0: Notice period"}},
      {"Por que você quer trabalhar aqui?\nQual é a sua pretensão salarial?",
       {"long 0: Por que você quer trabalhar aqui?", "short 0: Qual é a sua pretensão salarial?"}},
      {"Por que você quer trabalhar aqui? (máx. 500 caracteres)\nDescreva um projeto que você liderou.\nComo você "
       "soube "
       "da vaga?",
       {"long 500: Por que você quer trabalhar aqui?", "long 0: Descreva um projeto que você liderou.",
        "short 0: Como você soube da vaga?"}},
      {"Nome completo*\nTelefone\nAnexar\nConte-nos sobre você *\nAté 1.000 caracteres\nSim\nNão\nEnviar candidatura",
       {"long 1000: Conte-nos sobre você"}},
      {"??\n1)\n*\nC?", {}},
  };
  for (const Case& c : cases) EXPECT_EQ(split(c.text), c.questions) << c.text;

  std::string many;
  for (int i = 0; i < 40; ++i) many += fmt::format("Do you know tool{}?\n", i);
  // One paste gives at most 30 questions, however many it contains.
  EXPECT_EQ(split(many).size(), 30u);
  // A question is cut to 2000 characters.
  EXPECT_EQ(text::characters(SplitQuestions("Why " + std::string(3000, 'y') + "é")[0].Question), 2000u);
}

class Answers : public testing::Test, protected TestPipeline {
 protected:
  Answers() { open(); }
  // Stored before open() runs, because members are initialized before the constructor's body.
  std::string id = put(posting("lever", "acme", "1", "Engineer")).Job.ID;
  std::vector<store::ManualAnswer> add(std::string_view text) {
    return *service->AddManualQuestions(Context(), id, text);
  }
  // Different questions for the numbers from `from` up to, but without, `to`. Equal numbers give
  // equal questions, so overlapping ranges test how known ones are handled.
  std::string numbered(int from, int to) {
    std::string text;
    for (int i = from; i < to; ++i) text += fmt::format("Do you know tool{}?\n", i);
    return text;
  }
  // Without ids this drafts what is still open; with ids it overwrites.
  Result<WriteAnswersResult> write(const std::vector<int64_t>& ids = {}) {
    return service->WriteManualAnswers(Context(), id, ids);
  }
};

TEST_F(Answers, AJobKeepsFiftyQuestions) {
  EXPECT_EQ(service->AddManualQuestions(Context(), id, "Submit").error().text(),
            "no questions found: paste one question per line");
  EXPECT_TRUE(service->AddManualQuestions(Context(), "other", "Why?").error().is(store::ErrNotFound));
  // Two pastes are needed, because a single one gives at most 30 questions.
  add(numbered(0, 30)), add(numbered(30, 48));
  // Of the fifteen numbers 45 to 59, three are known already. Twelve are new, but only two of them
  // still fit.
  EXPECT_EQ(add(numbered(45, 60)).size(), 50u);
  // Differs from a stored question in case, spaces and the star only, so nothing is new and the
  // full job raises no error.
  EXPECT_EQ(add("do you  know TOOL3? *").size(), 50u);
  EXPECT_THAT(service->AddManualQuestions(Context(), id, "Why?").error().text(), HasSubstr("already has 50 questions"));
  EXPECT_THAT(service->DraftCommonAnswers(Context(), id).error().text(), HasSubstr("already has 50 questions"));
  // The full job is noticed while the common questions are added, before the service is asked for
  // anything.
  EXPECT_EQ(client->calls("answer"), 0);
}

TEST_F(Answers, TheUserEditsThem) {
  const int64_t question = add("Why us?")[0].ID;
  const auto save = [&](std::string_view text) { return service->SaveManualAnswer(Context(), id, question, text); };
  EXPECT_EQ(save(" a\r\nb ")->Answer, "a\nb");
  EXPECT_EQ(save("a")->Source, "user");
  EXPECT_EQ(save(" ")->Source, "");
  std::string longest;
  // Each of these takes two bytes in UTF-8, so the text has 40000 bytes and passes only because
  // characters are counted.
  for (int i = 0; i < 20000; ++i) longest += "é";
  EXPECT_OK(save(longest));
  EXPECT_FALSE(save(longest + "é"));
  const auto update = [&](std::string_view kind, int64_t most) {
    return service->UpdateManualQuestion(Context(), id, question, kind, most);
  };
  EXPECT_EQ(update("short", 20000)->MaxLength, 20000);
  EXPECT_EQ(update("tiny", 1).error().text(), "the kind must be \"short\" or \"long\"");
  EXPECT_FALSE(update("short", 20001));
  EXPECT_OK(service->DeleteManualQuestion(Context(), id, question));
  // Saving to a question that was removed must fail instead of bringing it back.
  EXPECT_TRUE(save("x").error().is(store::ErrNotFound));
}

TEST_F(Answers, WhatHeHasSavedComesBeforeTheService) {
  // Answers the first question from the profile. The second asks for an agreement, and only the
  // third may reach the service, which the callback below verifies.
  profile.Answers = {{.Key = "eeo_disability", .Text = "Yes"}};
  add("Do you have a disability?\nDo you agree that we share your data with our partners?\nWhy us?");
  client->OnAnswer = [](const Context&, const tasks::AnswerQuestionRequest& request) {
    EXPECT_EQ(request.Question, "Why us?");
    return tasks::AnswerQuestionResponse{.Answer = "The tools"};
  };
  const auto result = write();
  ASSERT_OK(result);
  EXPECT_EQ(result->Answers[0].Answer, "Yes");
  EXPECT_EQ(result->Answers[0].Source, "user");
  // Nothing in the profile covers this agreement, so the answer stays blank.
  EXPECT_EQ(result->Answers[1].Answer, "") << "nobody agrees for him";
  EXPECT_EQ(result->Answers[2].Answer, "The tools");
}

TEST_F(Answers, DraftsWhatNobodyHasAnswered) {
  const auto questions = add("Why us?\nDo you know C++? (max 100 characters)\nAre you here?");
  // A question with an answer isn't open, so the round without ids below leaves it alone.
  ASSERT_OK(service->SaveManualAnswer(Context(), id, questions[0].ID, "mine"));
  // Gives the job a tailored resume, which the request must then carry.
  ASSERT_OK(service->TailorJob(Context(), id));
  client->OnAnswer = [&](const Context&, const tasks::AnswerQuestionRequest& request) {
    EXPECT_EQ(request.Resume->Name, "Nora Vale");
    EXPECT_EQ(request.FieldType, request.Question == "Why us?" ? "textarea" : "text");
    EXPECT_EQ(request.MaxLength, request.Question == "Do you know C++?" ? 100 : 0);
    const bool why = request.Question == "Why us?";
    // The three replies cover an ordinary text, one that is blank after trimming, and one that
    // needs trimming.
    return tasks::AnswerQuestionResponse{.Answer = why                                   ? " The tools "
                                                   : request.Question == "Are you here?" ? " \n"
                                                                                         : " Yes ",
                                         .Confidence = 0.5};
  };
  auto result = write();
  ASSERT_OK(result);
  // The blank reply is among the two written and is also counted as blank.
  EXPECT_EQ(result->Written, 2);
  EXPECT_EQ(result->Blank, 1);
  EXPECT_EQ(result->Answers[0].Answer, "mine");
  EXPECT_EQ(result->Answers[1].Answer, "Yes");
  EXPECT_TRUE(result->Answers[2].NeedsReview);
  EXPECT_EQ(write()->Written, 0);  // an empty draft isn't asked for again
  // The ids are given, so the user's "mine" is replaced. Giving the same id twice asks the service
  // once, which brings its calls from two to three.
  EXPECT_EQ(write({questions[0].ID, questions[0].ID})->Answers[0].Answer, "The tools");
  EXPECT_EQ(client->calls("answer"), 3);
  // The first id is valid, but the unknown one fails the whole call.
  EXPECT_TRUE(write({questions[0].ID, 99}).error().is(store::ErrNotFound));
}

TEST_F(Answers, NobodyGetsThoseOfSomebodyElse) {
  add("Why us?");
  client->OnAnswer = [&](const Context&, const tasks::AnswerQuestionRequest&) {
    // The account changes between the request and its reply, at the moment when a draft for one
    // person could be saved for another.
    program->User = "another";
    return tasks::AnswerQuestionResponse{.Answer = "I, Nora"};
  };
  const auto result = write();
  ASSERT_OK(result);
  EXPECT_THAT(result->Stopped, HasSubstr("the account changed"));
  EXPECT_EQ(result->Answers[0].Answer, "");
}

TEST_F(Answers, CommonQuestionsAreAskedOnce) {
  add("What attracted you to us?");
  const auto result = service->DraftCommonAnswers(Context(), id);
  ASSERT_OK(result);
  // The question already there is a form of the first common one, so two are added. All three are
  // then drafted, the user's own wording included.
  ASSERT_EQ(result->Answers.size(), 3u);
  EXPECT_EQ(result->Answers[1].Question, "Why are you a good fit for this role?");
  EXPECT_EQ(result->Written, 3);
  const auto other = put(posting("lever", "acme", "2", "Engineer")).Job.ID;
  // This job has no questions, so the first common one is added in the wording that names the
  // company.
  EXPECT_EQ(service->DraftCommonAnswers(Context(), other)->Answers[0].Question, "Why do you want to work at acme?");
}

TEST_F(Answers, OneFailureIsOneQuestions) {
  const auto questions = add("Do you know A1?\nDo you know B1?\nDo you know C1?\nDo you know D1?");
  client->OnAnswer = [&](const Context&,
                         const tasks::AnswerQuestionRequest& request) -> Result<tasks::AnswerQuestionResponse> {
    // Unreachable, but because of a deadline. That keeps the error from ending the round, as a
    // lost connection would.
    if (text::contains(request.Question, "A1")) return fail(Error("slow", {tasks::ErrUnreachable, ErrDeadline}));
    if (text::contains(request.Question, "B1")) return fail(Error::of(tasks::Error{.Status = 422, .Message = "no"}));
    // An exception instead of an error: it must be caught for this question alone, and its text
    // isn't shown to the user.
    if (text::contains(request.Question, "C1")) throw std::runtime_error("a fault");
    return tasks::AnswerQuestionResponse{.Answer = "Yes"};
  };
  auto result = write();
  ASSERT_OK(result);
  EXPECT_EQ(result->Written, 1);
  // Sorted by id, because parallel drafts may fail in any order.
  std::map<int64_t, std::string> errors;
  for (const auto& failure : result->Failed) errors[failure.ID] = failure.Error;
  EXPECT_THAT(errors, ElementsAre(std::pair(questions[0].ID, "the Quillon service can't be reached"),
                                  std::pair(questions[1].ID, "backend error (422): no"),
                                  std::pair(questions[2].ID, "internal error (a crash report was saved)")));
  // Three failures of different kinds, and still the fourth question was answered and the round
  // ran to its end.
  EXPECT_EQ(result->Stopped, "");
}

TEST_F(Answers, PayIsWhatTheCandidateSays) {
  profile.Preferences.SalaryMin = 133000;  // paid fourteen times a year in Portugal
  profile.Preferences.SalaryCurrency = "EUR";
  add("Qual é a sua pretensão salarial mensal?");
  client->OnAnswer = [&](const Context&, const tasks::AnswerQuestionRequest&) {
    // The yearly amount, although the question asks for a monthly one. 133000 divided by fourteen
    // payments is 9500, so the candidate's own figure replaces the draft, written as is usual in
    // Portuguese.
    return tasks::AnswerQuestionResponse{.Answer = "133000 EUR"};
  };
  EXPECT_EQ(write()->Answers[0].Answer, "€ 9.500");
}

TEST_F(Answers, AFailureOfAllEndsTheRound) {
  add(numbered(0, 30));
  // Each of these would hit the next question as well: a limit on requests, no connection, and no
  // signed-in user.
  const Error failures[] = {Error::of(tasks::Error{.Status = 429, .Message = "later"}),
                            Error("offline", {tasks::ErrUnreachable}), tasks::ErrNotSignedIn};
  for (const Error& failure : failures) {
    const int before = client->calls("answer");
    client->OnAnswer = [&](const Context&,
                           const tasks::AnswerQuestionRequest&) -> Result<tasks::AnswerQuestionResponse> {
      return fail(failure);
    };
    const auto result = write();
    ASSERT_OK(result);
    // The connection's own text, "offline", is replaced by the general message, while the other
    // errors are shown as they are.
    EXPECT_EQ(result->Stopped, failure.is(tasks::ErrUnreachable) ? tasks::ErrUnreachable.text() : failure.text());
    // The cause is reported once for the round, not for each question. These stay open, so the
    // next failure in the loop finds them again.
    EXPECT_THAT(result->Failed, IsEmpty());
    // How many drafts had begun before the stop depends on timing, so the test only demands no
    // more than one call per question.
    EXPECT_LE(client->calls("answer") - before, 30);
  }
  // Kept by the test so that the callback can cancel the caller's own context in the middle of the
  // round.
  const Context call;
  client->OnAnswer = [&](const Context&, const tasks::AnswerQuestionRequest&) -> Result<tasks::AnswerQuestionResponse> {
    call.cancel();  // by several askers at once: a later one may return before its own context has heard of it
    return fail(ErrCancelled);
  };
  EXPECT_EQ(service->WriteManualAnswers(call, id, {})->Stopped, "cancelled");
}

TEST_F(Answers, OneRoundForAJobAtATime) {
  add("Why us?");
  // `asked` tells that the first round has reached the service, and `go` lets it finish. Together
  // they fix an order that would otherwise depend on timing.
  std::atomic<bool> asked = false, go = false;
  client->OnAnswer = [&](const Context& context,
                         const tasks::AnswerQuestionRequest&) -> Result<tasks::AnswerQuestionResponse> {
    // Waits on the context, so a cancelled round ends here instead of looping on.
    asked = true;
    while (!go) TRY(context.sleep(1ms));
    return tasks::AnswerQuestionResponse{.Answer = "draft"};
  };
  TaskGroup group;
  // Nothing is written, because the user's answer is saved before the draft is released and the
  // store then keeps it.
  group.run("first", [&] { EXPECT_EQ(write()->Written, 0); });
  while (!asked) std::this_thread::sleep_for(1ms);
  // The first round is held inside the service here, so its reservation of the job is certain to
  // be in place.
  EXPECT_EQ(write().error().text(), "answers for this job are already being written");
  // What the user writes meanwhile stays.
  EXPECT_OK(service->SaveManualAnswer(Context(), id, service->ManualAnswers(Context(), id)->at(0).ID, "mine"));
  go = true;
  group.wait();
  EXPECT_EQ(service->ManualAnswers(Context(), id)->at(0).Answer, "mine");
}

}  // namespace
}  // namespace quillon::pipeline
