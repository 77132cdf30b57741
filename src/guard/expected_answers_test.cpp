// What counts as another answer. A wrong one that is missed reaches the employer; a right one that is taken for wrong
// keeps the application from ever being sent.
#include "guard/expected_answers.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "base/text.h"
#include "base/url.h"

namespace quillon::guard {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// The table below compares a case's type with `form` to decide whether its body gets a matching
// email, so a form case has to use this constant's exact text.
constexpr std::string_view form = "application/x-www-form-urlencoded", json = "application/json";

// One filled-in form that several tests share. Look reports labels in the order in which the
// answers are put here, not in the order of the request: a body with level before start still
// yields "When can you start?" before "Level". Moving a line here can therefore break cases that
// expect two labels.
ExpectedAnswers filledIn() {
  ExpectedAnswers expected;
  // The label doubles as the id, so two answers with the same label would replace each other and
  // the form would silently have one less.
  const auto put = [&](Answer answer) {
    answer.ID = answer.Label;
    expected.Put(std::move(answer));
  };
  put({.Label = "Full name", .Names = {"name"}, .Value = "Ana Maria Souza"});
  put({.Label = "Email", .Names = {"email"}, .Value = "ana@example.com"});
  put({.Label = "Phone number", .Names = {"phone"}, .Kind = Answer::Phone, .Value = "+55 11 98765-4321"});
  put({.Label = "When can you start?", .Names = {"start"}, .Kind = Answer::Day, .Value = "2027-02-01"});
  put({.Label = "Where do you live?", .Names = {"city"}, .Kind = Answer::Place, .Value = "São Paulo, Brazil"});
  put({.Label = "Salary", .Names = {"salary"}, .Value = "60000"});
  // Kept as text with a closing zero, which a JSON number loses: 93.4 has to count as the same
  // grade and 93.1 as another.
  put({.Label = "Final grade", .Names = {"grade"}, .Value = "93.40"});
  // A month without a day, put in as plain text and not as a Day. A request may turn it round:
  // 04/2019 agrees, 04/2018 doesn't.
  put({.Label = "Working since", .Names = {"since"}, .Value = "2019-04"});
  // Quotes and an ampersand are here because pages escape them, wrap them in HTML or make the
  // quotes curly; none of that makes another answer.
  put({.Label = "Why us?", .Names = {"why"}, .Value = "I like \"well-made\" tools & people."});
  // "No" is chosen, so yes and true contradict, while No and false agree. The second name is a
  // question's id, which a request may carry as a value beside the answer, as in
  // "questionId":"5c1-visa","value":"Yes".
  put({.Label = "Do you need a visa?",
       .Names = {"visa", "5c1-visa"},
       .Kind = Answer::Choice,
       .Options = {{"Yes", "yes", false, true}, {"No", "no", true, false}}});
  // Label and value differ here, and a request may use either: 2 and Senior both agree, 3 and Lead
  // both contradict. A 91 fits no option, so it may be an id and contradicts nothing.
  put({.Label = "Level",
       .Names = {"level"},
       .Kind = Answer::Choice,
       .Options = {{"Junior", "1"}, {"Senior", "2", true}, {"Lead", "3"}}});
  // Two of three are chosen. Night alone agrees, because a missing choice is no contradiction;
  // Early, Late and Night together contradict because of Late.
  put({.Label = "Shifts",
       .Names = {"shifts"},
       .Kind = Answer::Choice,
       .Options = {{"Early", "Early", true}, {"Late", "Late"}, {"Night", "Night", true}},
       .Several = true});
  // A lone box that is ticked: true and 1 mean the same as its own value "on".
  put({.Label = "I agree", .Names = {"terms"}, .Kind = Answer::Choice, .Options = {{"I agree", "on", true}}});
  // The same kind of box left empty, so offers=on contradicts and offers=false agrees.
  put({.Label = "Offers by e-mail", .Names = {"offers"}, .Kind = Answer::Choice, .Options = {{"Offers", "on"}}});
  return expected;
}

TEST(ExpectedAnswers, FindsWhatContradictsAndNothingElse) {
  const ExpectedAnswers expected = filledIn();
  struct Case {
    std::string_view type, body;
    std::vector<std::string> others;
  };
  // Gives a form body an answer that agrees, next to the field under test. JSON bodies stand as
  // written, since some of them check that a message without such an answer, like
  // {"name":"page_view","level":"info"}, contradicts nothing.
  const std::string beside = "&email=ana%40example.com";
  // Days are the least obvious cases. 01/02/2027 and 2/1/2027 both pass for 2027-02-01, since
  // either order of day and month may be meant. 2027-02-01T03:00Z is midnight three hours west of
  // UTC, 2027-01-31T23:00Z is midnight one hour east of it, and 1801440000000 is midnight UTC in
  // milliseconds. A value cut off at its end does contradict here: 6000 isn't 60000, although it
  // begins it.
  const Case cases[] = {
      // ---- another answer
      {form, "phone=%2B5511912345678", {"Phone number"}},
      {form, "phone=11+91234-5678&start=2027-03-01", {"Phone number", "When can you start?"}},
      {form, "email=other%40example.com", {"Email"}},
      {form, "name=resume-final", {"Full name"}},
      {form, "salary=50000", {"Salary"}},
      {form, "since=04%2F2018", {"Working since"}},
      {form, "phone=%28551%29+198-7654&salary=6000", {"Phone number", "Salary"}},  // cut off at the end
      {form, "city=Lisbon%2C+Portugal", {"Where do you live?"}},
      {form, "visa=yes", {"Do you need a visa?"}},
      {form, "level=3", {"Level"}},
      {form, "shifts=Early&shifts=Late&shifts=Night", {"Shifts"}},
      {form, "offers=on", {"Offers by e-mail"}},
      {form, "job_application%5Bphone%5D=11912345678", {"Phone number"}},
      {json, R"({"phoneNumber":"+351 912 345 678","email":"ana@example.com"})", {"Phone number"}},
      {json,
       R"({"query":"mutation","variables":{"application":{"visa":true,"name":"Ana Maria Souza"}}})",
       {"Do you need a visa?"}},
      {json,
       R"({"email":"ana@example.com","answers":[{"questionId":"5c1-visa","value":"Yes"}]})",
       {"Do you need a visa?"}},
      {json,
       R"({"email":"ana@example.com","answers":[{"question":"When can you start?","answer":"03/15/2027"}]})",
       {"When can you start?"}},
      {json,
       R"({"email":"ana@example.com","level":{"id":7,"label":"Lead"},"start":{"date":"2027-03-01"}})",
       {"When can you start?", "Level"}},
      {json, R"({"grade":93.1,"email":"ana@example.com"})", {"Final grade"}},
      // ---- the same one, written in another way
      {json, R"({"grade":93.4,"email":"ana@example.com"})", {}},
      {form, "since=04%2F2019", {}},
      {form, "phone=5511987654321&start=01%2F02%2F2027&salary=60.000%2C00&visa=false&level=Senior&terms=true", {}},
      {form, "phone=%2811%29+98765-4321&start=2%2F1%2F2027&salary=60000.0&visa=No&level=2&shifts=Night&terms=1", {}},
      {form, "phone=011987654321&start=1+Feb+2027&city=Sao+Paulo&name=ANA++MARIA+SOUZA", {}},
      {form, "start=2027-02-01T03%3A00%3A00.000Z&city=S%C3%A3o+Paulo%2C+State+of+S%C3%A3o+Paulo%2C+Brasil", {}},
      {form, "start=2027-01-31T23%3A00%3A00Z&why=I+like+%26quot%3Bwell-made%26quot%3B+tools+%26amp%3B+people.", {}},
      {json, R"({"start":1801440000000,"why":"<p>I like “well-made” tools &amp; people.</p>","terms":true})", {}},
      {json, R"({"phone":{"country":"BR","code":"+55","number":"11987654321"},"email":"ANA@example.com"})", {}},
      {json,
       R"({"name":{"first":"Ana","last":"Maria Souza"},"city":{"city":"São Paulo","country":"BR","lat":-23.5}})",
       {}},
      // ---- what merely isn't there, or stands for something
      {form, "phone=&start=&visa=&name=", {}},
      {form, "visa=48213&level=91&city=8f14e45f-ceea-467f-a0e6-39b1c8b1c8b1&offers=false", {}},
      {json, R"({"name":"application_submitted","email":"ana@example.com","job":{"name":"Backend Engineer"}})", {}},
      {json,
       R"({"email":"ana@example.com","company":{"name":"Acme","phone":"+351 210 000 000"},"phone":"11987654321"})",
       {}},
      {json, R"({"email":"ana@example.com","startedAt":"2026-12-01T09:00:00Z","visa":{"asked":true,"id":5}})", {}},
      {json, R"({"name":"page_view","level":"info"})", {}},
      {json, R"({"recruiter":{"email":"hr@acme.example"}})", {}},
      {"text/plain", "phone 999", {}},
  };
  for (const Case& each : cases) {
    // A body that starts with its own email stays as it is; otherwise email=other%40example.com
    // would hold a wrong and a right address at once.
    const bool plain = each.type != form || each.body.starts_with("email=");
    const std::string body = std::string(each.body) + (plain ? "" : beside);
    // Compares whole lists, so a label too many, a missing one or another order fails. The body is
    // printed because the cases have no names.
    EXPECT_EQ(expected.Look(ReadContent(each.type, body)).Others, each.others) << each.body;
  }
}

// A field whose path merely ends in a known name is first taken for that answer. Once an answer
// has the full name referee.email, the field belongs to that one, and the user's own address is no
// longer compared with it.
TEST(ExpectedAnswers, WhomToAskAboutHimHasAnAddressOfHisOwn) {
  ExpectedAnswers expected = filledIn();
  // Holds the form by reference, so the second call sees the answer that was put in between. The
  // right salary gives the request one answer that agrees.
  const auto others = [&] {
    return expected.Look(ReadContent(form, "salary=60000&referee.email=boss%40example.com")).Others;
  };
  EXPECT_THAT(others(), ElementsAre("Email"));
  expected.Put({.ID = "boss", .Label = "Referee's email", .Names = {"referee.email"}, .Value = "boss@example.com"});
  EXPECT_THAT(others(), IsEmpty());
}

TEST(ExpectedAnswers, AFieldInPartsIsReadWhole) {
  // Builds one part as browsers write it. The delimiter is two dashes and then the boundary, hence
  // six dashes here and four in the content type below; the empty line between head and value is
  // required.
  const auto part = [](std::string_view head, std::string_view value) {
    return fmt::format("------WebKitFormBoundaryA\r\nContent-Disposition: form-data; {}\r\n\r\n{}\r\n", head, value);
  };
  const std::string end = "------WebKitFormBoundaryA--\r\n", phone = part(R"(name="phone")", "11 91234-5678"),
                    file = part(R"(name="cv"; filename="resume.pdf")", "");
  const ExpectedAnswers expected = filledIn();
  const Content content = ReadContent("multipart/form-data; boundary=----WebKitFormBoundaryA", phone + file + end);
  // The file part has no bytes, so its name alone makes it count as a file.
  EXPECT_TRUE(content.HoldsFile);
  EXPECT_THAT(expected.Look(content).Others, ElementsAre("Phone number"));
  // The whole application as JSON in one part.
  const std::string all = part(R"(name="data")", R"({"phone":"11 91234-5678"})");
  // No content type is given, so the boundary has to be recognized from the body itself. The
  // part's value is then read as JSON, down to the phone inside it.
  EXPECT_THAT(expected.Look(ReadContent("", all + end)).Others, ElementsAre("Phone number"));
  // Browsers send a file field in which nothing was chosen as a part with an empty filename, which
  // is no file.
  EXPECT_FALSE(ReadContent("", part(R"(name="cv"; filename="")", "") + end).HoldsFile);
}

TEST(ExpectedAnswers, SingleAnswersAreComparedWhileTheyAreTyped) {
  const ExpectedAnswers expected = filledIn();
  // The field's name and its value are siblings here, as in a message that saves one answer. The
  // value is inserted as raw JSON, so callers bring their own quotes and can also pass false or a
  // list.
  const auto others = [&](std::string_view path, std::string_view value) {
    const std::string body = fmt::format(R"({{"variables":{{"path":"{}","value":{}}}}})", path, value);
    return expected.Look(ReadContent(json, body), true).Others;
  };
  // With `single`, the beginning of an answer is no contradiction: "02/01/20" may still become
  // 02/01/2027. One of several shifts and a name that no answer has are accepted as well.
  for (const auto& [path, value] : {std::pair{"name", "\"Ana Ma\""},
                                    {"start", "\"02/01/20\""},
                                    {"phone", "\"+55 11 98\""},
                                    {"5c1-visa", "false"},
                                    {"shifts", "[\"Early\"]"},
                                    {"unknown", "\"anything\""}})
    EXPECT_THAT(others(path, value), IsEmpty()) << path << " " << value;
  // Not a beginning of "Ana Maria Souza", so typing on can't make it right.
  EXPECT_THAT(others("name", "\"resume\""), ElementsAre("Full name"));
  EXPECT_THAT(others("5c1-visa", "true"), ElementsAre("Do you need a visa?"));
}

TEST(ExpectedAnswers, AnApplicationBringsItsFileOrHasSentIt) {
  ExpectedAnswers expected;
  expected.Put({.ID = "1", .Label = "Name", .Names = {"name"}, .Value = "Ana Souza"});
  expected.Put({.ID = "2", .Label = "Email", .Names = {"email"}, .Value = "ana@example.com"});
  expected.Put({.ID = "3", .Label = "Résumé", .Names = {"cv"}, .Kind = Answer::File, .Value = "Ana Souza résumé.pdf"});
  const auto lacks = [&](std::string_view body) { return expected.Look(ReadContent(json, body)).LacksFile; };
  EXPECT_TRUE(lacks(R"({"name":"Ana Souza","email":"ana@example.com"})"));
  // The escaped file name at the end of a path shows that the file was uploaded before; the data
  // address in the next check carries the file itself.
  EXPECT_FALSE(
      lacks(R"({"name":"Ana Souza","email":"ana@example.com","cv":"u/17/Ana%20Souza%20r%C3%A9sum%C3%A9.pdf"})"));
  EXPECT_FALSE(lacks(R"({"name":"Ana Souza","email":"ana@example.com","cv":"data:application/pdf;base64,JVBERi0"})"));
  EXPECT_FALSE(lacks(R"({"email":"ana@example.com"})")) << "no application yet";
  // A form in this encoding sends a file field as the bare name, without content. The variable
  // hides the constant `form` even in its own initializer, so the type is written out.
  const auto form = ReadContent("application/x-www-form-urlencoded",
                                "name=Ana+Souza&email=ana%40example.com&cv=Ana+Souza+r%C3%A9sum%C3%A9.pdf");
  EXPECT_TRUE(expected.Look(form).LacksFile) << "only its name";
}

// Whoever was told half of the answers may have the application, and it must not be sent again. Only more proves it.
TEST(ExpectedAnswers, HalfOfThemMayBeTheApplication) {
  using enum ExpectedAnswers::Share;
  // Each is long enough for Told to look for it. The cases index this list with counts up to four,
  // so a larger count needs more values.
  const std::string_view values[] = {"Ana Maria Souza", "ana@example.com", "Engineer", "Portugal"};
  struct Case {
    size_t told, all;
    ExpectedAnswers::Share share;
  };
  // Twice the told answers against all of them gives the share: 1 of 2 is Half, 2 of 3 is Most (4
  // > 3), 1 of 3 is Little (2 < 3). With 0 of 0 both sides are equal too, yet nothing was told, so
  // that must be Little.
  for (const auto& [told, all, share] :
       {Case{0, 0, Little}, Case{0, 1, Little}, Case{1, 1, Most}, Case{1, 2, Half}, Case{2, 2, Most},
        Case{1, 3, Little}, Case{2, 3, Most}, Case{1, 4, Little}, Case{2, 4, Half}, Case{3, 4, Most}}) {
    ExpectedAnswers expected;
    // It mustn't count in Telling() either: 1 of 1 would become 1 of 2, and Most would turn into
    // Half.
    expected.Put({.ID = "short", .Label = "Floor", .Value = "3"});  // it would be found in any text
    std::string text;
    for (size_t i = 0; i < all; ++i) {
      expected.Put({.ID = std::to_string(i), .Label = "Question", .Value = std::string(values[i])});
      if (i < told) text += fmt::format("{}\n", values[i]);
    }
    const std::set<std::string> found = expected.Told(text);
    // Checked before the share, so that a failure shows whether the search or the arithmetic is
    // wrong.
    EXPECT_EQ(found.size(), told);
    EXPECT_EQ(expected.ShareOf(found), share) << told << " of " << all;
    EXPECT_EQ(expected.IsGoodPart(found), share != Little) << told << " of " << all;
  }
}

}  // namespace
}  // namespace quillon::guard
