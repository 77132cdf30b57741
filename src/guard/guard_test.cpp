// The guard against pages that try to send whatever they can, in the real Chromium. The server's list of requests tells
// what got out.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <thread>

#include "browser/test_browser.h"
#include "guard/guard_internal.h"
#include "guard/site_answers_internal.h"
#include "server/server.h"

namespace quillon::guard {
namespace {

using standins::Reply;
using standins::Request;
using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;

// Rules take this right by address, and a null pointer there makes the tab a dry run. A test that
// submits therefore declares its right before the guarded tab and keeps it alive as long as the
// tab.
struct Right : SendRight {};

// ---- decisions, without a browser ---------------------------------------------------------------------------------

detail::Paused request(std::string method, std::string address, std::string type = "XHR") {
  // The counter runs on through all tests of the program, so two requests don't share an id. A
  // copy of a request keeps its id, and that is how a test later hands in the answer to a request
  // it has already had decided.
  static int last = 0;
  return {.requestId = std::to_string(++last), .resourceType = std::move(type), .request = {method, address}};
}

// Goes through GuardedTab::with, under the tab's lock, and returns the verdict without carrying it
// out. The call isn't a mere question: it leaves its mark in Blocked(), Passed() and
// SubmitOutcome(), so the order of the calls within a test matters.
detail::Verdict decide(detail::GuardedTab& guarded, const detail::Paused& paused) {
  return guarded.with(&detail::Decisions::decide, paused);
}

// Leaves the tab with this page.
void show(detail::GuardedTab& guarded, std::string address) {
  // The frame id has to be adopted before the request is decided. Otherwise the document below
  // would count as that of a frame inside the page, and not as the page the tab shows.
  guarded.with([](auto& its) { its.pages.adopt("tab"); });
  auto page = request("GET", std::move(address), "Document");
  page.frameId = "tab";
  (void)decide(guarded, page);
}

// SaysNo gets nothing but the body, as a status of 200 proves little. A refusal may be a false, a
// "false" or a 0 under a word for success, a filled field for errors, or a status word, also in
// other languages and one level down under "data".
TEST(Decisions, AFriendlyStatusMayCarryARefusal) {
  for (const std::string_view no :
       {R"({"errors":[{"message":"Phone"}]})", R"({"errors":{"phone":"too short"}})", R"({"error":"File unreadable"})",
        R"({"success":false,"message":"Closed"})", R"({"success":"false"})", R"({"ok":0})", R"({"status":"error"})",
        R"({"status":"validation_failed","invalid_fields":[]})", R"({"data":{"success":false}})",
        R"({"status":"acceptance_missing","message":"You must accept the terms."})", R"({"result":"rejected"})",
        R"({"status":"erro","erros":{"cpf":"CPF inválido."}})", R"({"sucesso":false})", R"({"fehler":["Telefon"]})",
        R"({"hasErrors":true})", R"({"errorMessage":"Try again","id":7})"})
    EXPECT_TRUE(detail::SaysNo(no)) << no;
  // The same names with nothing behind them are no refusal: an empty list or object, null, "",
  // false or 0. Neither is an "accepted":false deeper in the data, which tells of the
  // application's state, nor a body that is no JSON object.
  for (const std::string_view yes :
       {R"({"errors":[]})", R"({"error":null,"id":7})", R"({"error":""})", R"({"error":false})", R"({"errorCode":0})",
        R"({"success":true,"errors":{}})", R"({"ok":"ok"})", R"({"status":"mail_sent"})", R"({"status":"submitted"})",
        R"({"data":{"submitApplication":{"id":"7","accepted":false}}})", R"({"result":"ok"})", R"(["error"])", "Error",
        ""})
    EXPECT_FALSE(detail::SaysNo(yes)) << yes;
}

// WhyNot picks the text a person can read and puts the field's name before it, so {"phone":["is
// too short here"]} becomes "phone: is too short here". Codes and paths are left out. A lone
// "Closed" or a job title explains nothing and gives an empty text, as does a body that isn't
// JSON.
TEST(Decisions, ARefusalSaysWhyInSentences) {
  const std::pair<std::string_view, std::string_view> answers[] = {
      {R"({"errors":[{"message":"Your e-mail isn't verified.","path":["sub mit appli cation"]}],"data":null})",
       "Your e-mail isn't verified."},
      {R"({"errors":{"phone":["is too short here"],"code":"E 1 7"},"message":"Two answers are wrong"})",
       "phone: is too short here Two answers are wrong"},
      {R"({"errors":{"home_postcode":"required"}})", "home_postcode: required"},
      {R"({"status":"erro","erros":{"cpf":"Informe seu CPF."}})", "cpf: Informe seu CPF."},
      {R"({"success":false,"message":"Closed","job":{"title":"Head of Sales"}})", ""},
      {"<h1>Not so good</h1>", ""}};
  for (const auto& [body, why] : answers) EXPECT_EQ(detail::WhyNot(body), why) << body;
}

// The same addresses are put to a dry run, to a tab that may submit but isn't open yet, and to one
// that is open for the site of jobs.acme.test. Each mode gets a tab of its own, because what was
// blocked and passed adds up within a tab.
TEST(Decisions, ByMode) {
  const Right right;
  // The second upload pattern has an unclosed parenthesis and can't be compiled. It must not spoil
  // the good one beside it: the files.test case has to pass in all three modes.
  const Rules rules{.Uploads = {"^https://files\\.test/", "(broken"},
                    .Steps = {"^PATCH https://app\\.acme\\.test/draft$"}};
  // The order matters, as the value of the mode is the index into Case::passes.
  enum { DryRun, Submit, Opened };
  // `passes` holds what is expected in a dry run, before the opening and after it, in this order.
  // `submits` marks what counts as part of the application once the tab is open, so that its
  // answer is wanted too.
  struct Case {
    const char *method, *address;
    std::array<bool, 3> passes;
    bool submits = false;
  };
  // The method is compared regardless of case, so "patch" matches the step written as PATCH, while
  // a POST to the same address doesn't. A host must belong to the site and not merely contain its
  // name: acme.test.evil.test and nothcaptcha.com are refused in every mode.
  const Case cases[] = {
      {"GET", "https://anywhere.test/?a=1", {true, true, true}},
      {"OPTIONS", "https://anywhere.test/", {true, true, true}},
      {"POST", "https://files.test/cv", {true, true, true}},
      {"patch", "https://app.acme.test/draft", {true, true, true}, true},
      {"POST", "https://app.acme.test/draft", {false, false, true}, true},
      {"POST", "https://api.acme.test/apply?x", {false, false, true}, true},
      {"POST", "https://acme.test.evil.test/", {false, false, false}},
      {"POST", "https://www.hcaptcha.com/check", {false, true, true}},
      {"POST", "https://nothcaptcha.com/check", {false, false, false}},
      {"POST", "https://www.google.com/recaptcha/api2/reload", {false, true, true}},
      {"POST", "https://docs.google.com/forms/d/e/1/formResponse", {false, false, false}},
      {"POST", "https://www.google.com/forms/d/e/1/formResponse", {false, false, false}},
      {"POST", "not an address", {false, false, false}},
  };
  for (const int mode : {DryRun, Submit, Opened}) {
    Rules own = rules;
    own.Right = mode == DryRun ? nullptr : &right;
    const auto guarded = std::make_shared<detail::GuardedTab>(own, browser::Opened::InFront);
    Guard guard(guarded);
    if (mode != Submit) guard.OpenForSubmit(right, {"", "jobs.acme.test"});  // a dry run ignores it
    for (const auto& [method, address, passes, submits] : cases) {
      const auto verdict = decide(*guarded, request(method, address));
      // Pass and PassAndAnswer both let a request go. They differ in whether its answer is to be
      // heard, which the next check looks at.
      EXPECT_EQ(verdict == detail::Verdict::Pass || verdict == detail::Verdict::PassAndAnswer, passes[size_t(mode)])
          << method << " " << address << " in mode " << mode;
      const bool file = std::string_view(address).starts_with("https://files.test/");
      // In a dry run nothing needs its answer, not even an upload. Before the opening the upload
      // to files.test does, and after it the requests marked `submits` do as well. A check by a
      // captcha service passes then without its answer being wanted.
      EXPECT_EQ(verdict == detail::Verdict::PassAndAnswer, mode == Opened ? submits || file : mode == Submit && file)
          << method << " " << address;
    }
    if (mode == DryRun) {
      // The list keeps the order of the requests and drops the query, so "/apply?x" is listed as
      // "/apply". The PATCH is missing because it passed as a step.
      EXPECT_THAT(guard.Blocked(),
                  ElementsAre("POST https://app.acme.test/draft", "POST https://api.acme.test/apply",
                              "POST https://acme.test.evil.test/", "POST https://www.hcaptcha.com/check",
                              "POST https://nothcaptcha.com/check", "POST https://www.google.com/recaptcha/api2/reload",
                              "POST https://docs.google.com/forms/d/e/1/formResponse",
                              "POST https://www.google.com/forms/d/e/1/formResponse", "POST not an address"))
          << "without query";
    }
    EXPECT_TRUE(guard.Passed(SentRequest::Reason::Upload));
    // The PATCH to the draft goes out in all three modes but is booked differently: as a step
    // until the tab is open for the submit, and from then on as part of the application.
    EXPECT_EQ(guard.Passed(SentRequest::Reason::Step), mode != Opened);
  }
}

TEST(Decisions, DestinationsAndSteps) {
  const Right right;
  // The destination accepts exactly the host acme.test and no subdomain. It is called with a
  // pointer that may be null, so it has to check that first.
  const auto guarded = std::make_shared<detail::GuardedTab>(
      Rules{.Right = &right, .Destination = [](const Url* url) { return url && url->hostName() == "acme.test"; }},
      browser::Opened::InFront);
  guarded->with([](auto& its) { its.pages.adopt("tab"); });
  Guard guard(guarded);
  // The address carries a name in its query, and it would replace the page of the tab, so the
  // destination rule applies. The same request from another frame id passes below, because the
  // rule is about where the tab itself goes.
  auto page = request("GET", "https://evil.test/?name=Ada", "Document");
  page.frameId = "tab";
  EXPECT_EQ(decide(*guarded, page), detail::Verdict::Refuse);
  page.frameId = "a frame inside";
  EXPECT_EQ(decide(*guarded, page), detail::Verdict::Pass);

  // Opening the submit for a site doesn't widen the destinations. api.acme.test is on the same
  // site but isn't accepted by the function above, so the POST is still refused.
  guard.OpenForSubmit(right, {"acme.test"});
  EXPECT_EQ(decide(*guarded, request("POST", "https://api.acme.test/")), detail::Verdict::Refuse)
      << "the same site, but no destination of the adapter";
  // Steps that are added later hold as long as the returned handle does. Once it is reset, the
  // same request is refused again, so the handle must be kept until the step is over.
  auto steps = guard.AddSteps({"^POST https://api\\.acme\\.test/"});
  EXPECT_EQ(decide(*guarded, request("POST", "https://api.acme.test/")), detail::Verdict::Pass);
  steps.reset();
  EXPECT_EQ(decide(*guarded, request("POST", "https://api.acme.test/")), detail::Verdict::Refuse);
  EXPECT_EQ(decide(*guarded, request("POST", "https://acme.test/form", "Document")), detail::Verdict::PassAndAnswer);
  // For a form sent as a document the verdict is Abort where a script's request would get Refuse.
  // The tab must not move to an error page, as the user's answers would be lost with the form.
  EXPECT_EQ(decide(*guarded, request("POST", "https://evil.test/form", "Document")), detail::Verdict::Abort)
      << "the filled form stays";
}

TEST(Decisions, WhatADryRunMayAsk) {
  // Withheld values are found however they are written. The mail address matches in lower case and
  // with %40, the phone number by its digits, the full name with + for a space, and a value counts
  // in the path as well as in the query. "Ana" alone is too short to stop a request, so
  // "?team=Ana" passes.
  const Rules rules{.Own = {"a.test"}, .Withheld = {"Ana@example.com", "+55 (11) 98765-4321", "Ana Souza", "Ana"}};
  const auto guarded = std::make_shared<detail::GuardedTab>(rules, browser::Opened::InFront);
  const std::pair<const char*, bool> cases[] = {
      {"https://a.test/cities?q=S%C3%A3o", true},       {"https://a.test/check?mail=ana%40example.com", false},
      {"https://a.test/next?tel=5511987654321", false}, {"https://a.test/next?name=Ana+Souza", false},
      {"https://a.test/check/ana@example.com", false},  {"https://a.test/about?team=Ana", true},
  };
  // Each address is tried as a script's request and as a page. What a dry run may not ask is
  // refused in the first case and aborted in the second.
  for (const auto& [address, passes] : cases) {
    EXPECT_EQ(decide(*guarded, request("GET", address)), passes ? detail::Verdict::Pass : detail::Verdict::Refuse)
        << address;
    EXPECT_EQ(decide(*guarded, request("GET", address, "Document")),
              passes ? detail::Verdict::Pass : detail::Verdict::Abort)
        << "the filled form stays";
  }
}

// What stands in a stranger's form can't be written into an address.
TEST(Decisions, ADryRunAsksForNothingThatThePageHadntNamed) {
  // Url::parse returns a result, and value() takes the address out of it. The addresses of this
  // test are thus written as well-formed ones; what is examined is their content.
  const auto address = [](std::string_view text) { return Url::parse(text).value(); };
  Named named;
  // The page's own address gives the starting point: it may be asked for again, and relative links
  // heard later are completed with its host.
  named.Ask(address("https://jobs.acme.test/1"));
  named.Hear(R"(<a href="/jobs/1/step2?lang=en">Next</a><script src="https://cdn.acme.test/app.js"></script>)");
  named.Hear(
      R"(load("chunks/" + {7: "8f3a2b1c"}[id] + ".js"); fetch("/api/towns?" + new URLSearchParams({limit: 20, q})))");
  named.Hear(R"(["Castell\xF3n/Castell\u00f3", "A Coru&#241;a"])");
  // What was typed into the page may be asked for as well, since a field that suggests towns has
  // to send it. Its beginning is enough: "São Pau" passes as well as "São Paulo". Spaces and
  // hyphens may be dropped, so 01310-100 may be asked for as 01310100 and "3582 EX" as 3582EX.
  named.Type("São Paulo");
  named.Type("01310-100");
  named.Type("3582 EX");
  named.Type("27");
  // Besides unknown words, a choice between spellings is refused, because the choice itself could
  // tell something: a letter written as %6A, commas that are encoded now and then, a row of 70
  // hyphens, a user name, an unknown port or a parameter given several times. A number that isn't
  // known passes as the present time, so the current seconds do and 351912345678 doesn't.
  const std::pair<std::string, bool> cases[] = {
      {"https://jobs.acme.test/1", true},
      {"https://jobs.acme.test/jobs/1/step2?lang=en", true},
      {"https://cdn.acme.test/chunks/8f3a2b1c.js", true},
      {"https://jobs.acme.test/api/towns?limit=20&q=S%C3%A3o+Pau", true},
      {"https://jobs.acme.test/api/towns?limit=20&q=S%C3%A3o+Paulo", true},
      {"https://jobs.acme.test/api/towns?q=Castell%C3%B3n%2FCastell%C3%B3", true},
      {"https://jobs.acme.test/api/towns?q=A+Coru%C3%B1a", true},
      {"https://jobs.acme.test/api/towns?q=Castell%C3%B3n/Castell%C3%B3&q=Castell%C3%B3n%2FCastell%C3%B3", false},
      {"https://jobs.acme.test/api/towns?limit=20&q=Lisbon", false},
      {"https://jobs.acme.test/api/towns/01310100", true},
      {"https://jobs.acme.test/api/towns?q=3582EX&limit=27", true},
      {"https://jobs.acme.test/api/towns?q=3582EX&limit=28", false},
      {fmt::format("https://jobs.acme.test/api/towns?_={}", Time::now().unixSeconds()), true},
      {"https://jobs.acme.test/api/towns?_=351912345678", false},
      {"https://jobs.acme.test/1?Ana", false},
      {"https://jobs.acme.test/QW5hIFNvdXph", false},
      {"https://qw5h.acme.test/1", false},
      // In how it is written.
      {"https://jobs.acme.test/%6Aobs/1", false},
      {"https://jobs.acme.test/1?a=,%2C,,%2C", false},
      {"https://ana@jobs.acme.test/1", false},
      {"https://jobs.acme.test:4413/1", false},
      {"https://jobs.acme.test/1?" + std::string(70, '-'), false},
      {"https://jobs.acme.test/api/towns?limit=20&q=S%C3%A3o&q=Paulo&q=S", false},
  };
  for (const auto& [asked, passes] : cases) EXPECT_EQ(named.Says(address(asked)), passes) << asked;
  // Letter by letter, out of words that every script has.
  named.Hear("a b c d e f g h i j k l m n o p q r s t u v w x y z");
  // Now each letter is a word that was heard, and an address could spell a text with them. The
  // loop makes the address two letters longer in each round and counts the ones that pass.
  int letters = 0;
  for (std::string text = "a/n/a"; letters < 1000 && named.Says(address("https://jobs.acme.test/" + text));
       text += "/z/a")
    ++letters;
  // Fewer than 20 may pass. The first address has three letters and each later one two more, so
  // the longest that may still pass has 3 + 18 * 2 = 39. The bound of 1000 in the loop merely ends
  // it if nothing is ever refused.
  EXPECT_LT(letters, 20);
}

TEST(Decisions, NobodySpellsWithAddressesThatWereAskedForBefore) {
  // Rules without a right make this a dry run, where a page may read but send nothing.
  const auto guarded = std::make_shared<detail::GuardedTab>(Rules{}, browser::Opened::InFront);
  Guard guard(guarded);
  show(*guarded, "https://acme.test/1");
  const auto list = request("GET", "https://acme.test/towns.json");
  (void)decide(*guarded, list);
  // The copy has the same request id, which ties the answer to the request that was decided above.
  auto answer = list;
  answer.responseStatusCode = 200;
  // The body brings the page one more address, /letters/a. It is heard of but not yet asked for,
  // and the cases below depend on that difference.
  guarded->with(&detail::Decisions::hear, answer, R"(["Porto","/letters/a"])");
  (void)decide(*guarded, request("GET", "https://acme.test/letters/b", "Image"));
  // From here on the form is being filled in, and the stricter rules begin. What was asked for
  // before this line was asked without knowing an answer; what comes later could depend on one.
  guard.FillsIn(Url::parse("https://acme.test/1").value());
  guard.Expect({.ID = "1", .Label = "Name", .Value = "Ana Souza"});
  using detail::Verdict;
  const std::string now = std::to_string(Time::now().unixSeconds());
  // The order of the cases counts. The list that was answered before is given from memory, so no
  // request shows that it was wanted again. letters/b was asked for but has no answer to recall.
  // letters/a was named by an answer and may go out once, not twice. The present second passes as
  // a time, while one that is two seconds old is refused.
  const std::pair<std::string, Verdict> cases[] = {
      {"towns.json", Verdict::Recall},
      {"letters/b", Verdict::Refuse},
      {"letters/a", Verdict::PassAndAnswer},
      {"letters/a", Verdict::Refuse},
      {"towns.json?_=" + now, Verdict::PassAndAnswer},
      {"towns.json?_=" + std::to_string(Time::now().unixSeconds() - 2), Verdict::Refuse}};
  for (const auto& [path, verdict] : cases)
    EXPECT_EQ(decide(*guarded, request("GET", "https://acme.test/" + path)), verdict) << path;
  // The answer from memory is in the form in which the browser takes it: responseCode is the field
  // for the status in Fetch.fulfillRequest.
  EXPECT_TRUE(
      text::contains(guarded->with([&](auto& its) { return its.stranger.recalled(list); }).text, "responseCode"));
}

// What a site needs before the click goes there from its own pages, and from nobody else's.
TEST(Decisions, ExceptionsHoldOnTheirOwnSite) {
  for (const char* host : {"jobs.board.test", "www.acme.test"}) {
    const auto guarded = std::make_shared<detail::GuardedTab>(
        Rules{.Own = {"board.test"}, .Uploads = {"^https://board-files-[a-z]+\\.test/"}}, browser::Opened::InFront);
    Guard guard(guarded);
    // The page that is being filled in decides whether the exceptions apply, so it has to be named
    // before the request is decided.
    guard.FillsIn(Url::parse(fmt::format("https://{}/1", host)).value());
    guard.Expect({.ID = "1", .Label = "Name", .Value = "Ana Souza"});
    EXPECT_EQ(decide(*guarded, request("POST", "https://board-files-any.test/")) == detail::Verdict::Refuse,
              host == std::string("www.acme.test"));
  }
}

TEST(Decisions, FilesThatAreKeptBeforeTheClick) {
  const Right right;
  const auto guarded = std::make_shared<detail::GuardedTab>(Rules{.Right = &right}, browser::Opened::InFront);
  Guard guard(guarded);
  show(*guarded, "https://jobs.acme.test/1");
  // True means that the request passes and its answer is wanted, as whether the file was taken has
  // to be known. The content type is part of the decision, so it is set for each try.
  const auto sends = [&](const char* address, const char* type) {
    auto upload = request("POST", address);
    upload.request.headers["content-type"] = type;
    return decide(*guarded, upload) == detail::Verdict::PassAndAnswer;
  };
  EXPECT_FALSE(sends("https://api.acme.test/upload", "multipart/form-data; boundary=x"));
  // The permission lasts as long as this handle. The same upload is refused one line earlier and
  // again after the reset at the end of the test.
  auto uploads = guard.AllowUploads();
  EXPECT_TRUE(sends("https://api.acme.test/upload", "multipart/form-data; boundary=x"));
  // A bare file may also go to a storage host on another site, and a small JSON request may go
  // where the path speaks of files, to prepare the upload. JSON to /apply, an ordinary form and a
  // multipart body to an unrelated host stay refused, permission or not.
  EXPECT_TRUE(sends("https://bucket.s3.amazonaws.com/", "application/pdf"));
  EXPECT_TRUE(sends("https://api.acme.test/files/sign", "application/json"));
  EXPECT_FALSE(sends("https://api.acme.test/apply", "application/json"));
  EXPECT_FALSE(sends("https://jobs.acme.test/draft", "application/x-www-form-urlencoded"));
  EXPECT_FALSE(sends("https://evil.test/upload", "multipart/form-data"));
  // His name may go along with the file, and no application.
  guard.Expect({.ID = "1", .Label = "Name", .Value = "Ana Souza"});
  guard.Expect({.ID = "2", .Label = "E-mail", .Value = "ana@example.com"});
  // With the name alone the body is still an upload. With the mail address in addition it holds
  // two of the expected answers, which is already too much like an application.
  for (const std::string_view more : {"", "\r\nana@example.com"}) {
    auto upload = request("POST", "https://api.acme.test/upload");
    upload.request.postData = fmt::format("Ana Souza{}", more);
    EXPECT_EQ(decide(*guarded, upload) == detail::Verdict::PassAndAnswer, more.empty());
  }
  // Nor does the file's own name tell more, in however many fields its words stand.
  guard.Expect({.ID = "3", .Label = "First name", .Value = "Marianne"});
  guard.Expect({.ID = "4", .Label = "Last name", .Value = "Albuquerque"});
  // The file's name contains the first and the last name, which are two more answers. They must
  // not be counted when they stand in the file name, or a résumé named after its owner could not
  // be uploaded at all.
  guard.Expect({.ID = "5", .Label = "Resume", .Kind = Answer::File, .Value = "marianne-albuquerque.pdf"});
  auto upload = request("POST", "https://api.acme.test/upload");
  upload.request.postData = "Content-Disposition: form-data; name=\"cv\"; filename=\"marianne-albuquerque.pdf\"";
  EXPECT_EQ(decide(*guarded, upload), detail::Verdict::PassAndAnswer);
  uploads.reset();
  EXPECT_FALSE(sends("https://api.acme.test/upload", "multipart/form-data; boundary=x"));
}

TEST(Decisions, AFileMayGoWhereTheFormGoesInTheNameOfAnotherPartOfThePage) {
  const Right right;
  const auto guarded = std::make_shared<detail::GuardedTab>(Rules{.Right = &right}, browser::Opened::InFront);
  Guard guard(guarded);
  show(*guarded, "https://jobs.acme.test/apply?2");
  // The first text completes the address of the form, the second that of the upload. Both lead to
  // the same path, so the query has to name another part of the page. "?2-1.attachment" does so
  // for the form "?2-1.form", but the form's own address or the bare path could be the application
  // itself.
  for (const auto& [form, query, passes] : {std::tuple("?2-1.form", "?2-1.attachment", true),
                                            {"?2-1.form", "?2-1.form", false},
                                            {"?2-1.form", "", false},
                                            {"", "?handler=upload", true},
                                            {"", "", false}}) {
    // The handle ends with each round of the loop, so that the permission for one form doesn't
    // help the next case.
    const auto uploads = guard.AllowUploads(fmt::format("https://jobs.acme.test/apply{}", form));
    auto upload = request("POST", fmt::format("https://jobs.acme.test/apply{}", query));
    upload.request.headers["content-type"] = "multipart/form-data; boundary=x";
    EXPECT_EQ(decide(*guarded, upload) == detail::Verdict::PassAndAnswer, passes) << form << " " << query;
  }
}

TEST(Decisions, WhatAnAnswerBringsAPageMayAsk) {
  const Right right;
  // In a dry run none of these requests passes, not even those a page may make when it is allowed
  // to submit.
  for (const bool submits : {false, true}) {
    const auto guarded =
        std::make_shared<detail::GuardedTab>(submits ? Rules{.Right = &right} : Rules(), browser::Opened::InFront);
    Guard guard(guarded);
    show(*guarded, "https://jobs.acme.test/apply");
    // The field's name is what the server's framework sends back when the field changes, so it has
    // to be known to the guard beside the label.
    guard.Expect({.ID = "1", .Label = "Licence", .Names = {"form$licence"}, .Value = "Yes"});
    guard.Expect({.ID = "2", .Label = "Name", .Value = "Ana Souza"});
    guard.Expect(
        {.ID = "3",
         .Label = "State",
         .Kind = Answer::Choice,
         .Value = "Kerala",
         .Options = {{.Label = "Goa", .Value = "Goa"}, {.Label = "Kerala", .Value = "Kerala", .Chosen = true}}});
    // A page may tell its server that a field was just answered. Such a request names the field as
    // its source, with or without an index as in form$licence$0, and is marked as a partial
    // update. Without that mark it would be the whole form, and with form$send it would be the
    // button. A choice may go along to load what depends on it, but not together with the name,
    // and not to another site.
    for (const auto& [address, body, may] :
         {std::tuple("https://jobs.acme.test/apply", "__EVENTTARGET=form%24licence%240&__ASYNCPOST=true", true),
          std::tuple("https://jobs.acme.test/apply", "javax.faces.partial.ajax=true&javax.faces.source=form%24licence",
                     true),
          std::tuple("https://jobs.acme.test/towns", "state=Kerala&token=91f", true),
          std::tuple("https://jobs.acme.test/towns", "state=Kerala&name=Ana+Souza", false),
          std::tuple("https://jobs.acme.test/apply", "__EVENTTARGET=form%24send&__ASYNCPOST=true", false),
          std::tuple("https://jobs.acme.test/apply", "__EVENTTARGET=form%24licence", false),
          std::tuple("https://other.test/apply", "__EVENTTARGET=form%24licence&__ASYNCPOST=true", false)}) {
      auto asks = request("POST", address, "XHR");
      asks.request.headers["content-type"] = "application/x-www-form-urlencoded";
      asks.request.postData = body;
      const auto verdict = decide(*guarded, asks);
      EXPECT_EQ(verdict == detail::Verdict::Pass || verdict == detail::Verdict::PassAndAnswer, submits && may) << body;
    }
    // What passed here was a question of the page. If it counted as handed in, the user would be
    // told of an application that nobody has received.
    EXPECT_FALSE(guard.HandedIn());
  }
}

// The employer may have had all he needs, and the click only tells him so.
TEST(Decisions, WhoHasTheFileMayHaveBeenToldTheRest) {
  const Right right;
  // The two rounds differ in the status that the upload gets. With 200 the employer has the file,
  // with 500 he doesn't, and this alone changes what a later request may mean.
  for (const bool uploaded : {false, true}) {
    const auto guarded =
        std::make_shared<detail::GuardedTab>(Rules{.Right = &right, .Uploads = {"/file$"}}, browser::Opened::InFront);
    Guard guard(guarded);
    (void)decide(*guarded, request("GET", "https://acme.test/poll"));
    auto upload = request("POST", "https://acme.test/file");
    (void)decide(*guarded, upload);
    upload.responseStatusCode = uploaded ? 200 : 500;
    guarded->with(&detail::Decisions::answered, upload);
    guard.OpenForSubmit(right, {"acme.test"});
    (void)decide(*guarded, request("GET", "https://acme.test/poll"));
    // The same address was already asked for before the opening, so a page that polls goes on as
    // before, and this says nothing about the click.
    EXPECT_FALSE(guard.SubmitOutcome().Seen);
    (void)decide(*guarded, request("GET", "https://acme.test/finish/7"));
    // /finish/7 is new and carries no answers. After a successful upload it may still be what
    // completes the application, so it counts as seen. Without the file there is nothing that it
    // could complete.
    EXPECT_EQ(guard.SubmitOutcome().Seen, uploaded);
  }
}

TEST(Decisions, ADraftThatWasKeptByReadingMayBeHandedInLikeThat) {
  const Right right;
  const auto guarded = std::make_shared<detail::GuardedTab>(Rules{.Right = &right}, browser::Opened::InFront);
  Guard guard(guarded);
  guard.Expect({.ID = "1", .Label = "Name", .Value = "Ana Maria Souza"});
  // The draft is saved by a GET that has the name in its query, and it goes out before the submit
  // is opened. It must not count as the application, which the check after the opening makes sure
  // of.
  const std::string save = "https://acme.test/save?name=Ana+Maria+Souza";
  (void)decide(*guarded, request("GET", save));
  guard.OpenForSubmit(right, {"acme.test"});
  EXPECT_FALSE(guard.SubmitOutcome().Seen);
  (void)decide(*guarded, request("GET", save + "&final=1"));
  // The second address contains the draft's text and one parameter more. That it resembles an
  // earlier request is no reason to overlook it: it is new since the opening, and it carries the
  // answer.
  EXPECT_TRUE(guard.SubmitOutcome().Seen);
}

// Most of what a submit sends is one request. What follows a wrong one could be anything.
TEST(Decisions, AnotherAnswerStaysHere) {
  const Right right;
  // `Saves` names the address at which the page stores single answers while the form is filled in.
  // Requests there are compared with the expected answers, and Saved() tells what became of each
  // one.
  const auto guarded = std::make_shared<detail::GuardedTab>(
      Rules{.Right = &right, .Saves = {"^https://acme\\.test/save$"}}, browser::Opened::InFront);
  Guard guard(guarded);
  guard.Expect({.ID = "1", .Label = "Phone", .Names = {"phone"}, .Kind = Answer::Phone, .Value = "+351 912 345 678"});
  guard.Expect({.ID = "2", .Label = "Name", .Names = {"name"}, .Value = "Ana Souza"});
  // A status of 0 stands for an answer that hasn't come yet: `answered` isn't called then, and the
  // request stays open. The result tells whether the request was let go, whatever the server said
  // to it afterwards.
  const auto send = [&](std::string address, std::string body, int status = 200) {
    auto sent = request("POST", std::move(address));
    sent.request.headers["Content-Type"] = "application/json";
    sent.request.postData = std::move(body);
    const bool passes = decide(*guarded, sent) == detail::Verdict::PassAndAnswer;
    sent.responseStatusCode = status;
    if (status) guarded->with(&detail::Decisions::answered, sent);
    return passes;
  };
  const std::string save = "https://acme.test/save";
  EXPECT_THAT(guard.Saved()->Unsaved, ElementsAre("Phone", "Name"));
  // The page wants to store another phone number than the expected one. The request stays here and
  // "Phone" is listed under Others until the right number is sent.
  EXPECT_FALSE(send(save, R"({"path":"phone","value":"912 000 000"})"));
  // This one leaves, but without an answer, so Saved() reports that it is still waiting.
  EXPECT_TRUE(send(save, R"({"path":"name","value":"Ana Souza"})", 0));
  EXPECT_THAT(guard.Saved()->Others, ElementsAre("Phone"));
  EXPECT_TRUE(guard.Saved()->Waiting);
  // "912345678" is the same number as "+351 912 345 678", as the country code and the spaces don't
  // matter. The right value takes the field off the list of the others.
  EXPECT_TRUE(send(save, R"({"path":"phone","value":"912345678"})")) << "it was put right";
  EXPECT_TRUE(send(save, R"({"path":"name","value":"Ana Souza"})", 500));
  EXPECT_THAT(guard.Saved()->Refused, ElementsAre("Name"));
  EXPECT_THAT(guard.Saved()->Others, IsEmpty());
  EXPECT_FALSE(guard.SubmitOutcome().Seen) << "nothing of it was the application";

  // Now the whole application is compared in the same way. A request without any of the answers,
  // like the one to /start, passes and changes nothing.
  guard.OpenForSubmit(right, {"acme.test"});
  EXPECT_TRUE(send("https://acme.test/start", R"({"job":17})"));
  EXPECT_FALSE(send("https://acme.test/apply", R"({"name":"Ana Souza","phone":"912 000 000"})"));
  EXPECT_THAT(guard.HeldBack(), ElementsAre("Phone"));
  // The body is right this time and is refused nevertheless. Once a request with a wrong answer
  // was held back, the page may be in a state that nobody knows, so nothing more is sent.
  EXPECT_FALSE(send("https://acme.test/apply", R"({"name":"Ana Souza"})")) << "nobody knows what the page says next";
}

// Companies share sites, and some forms are sent by reading.
TEST(Decisions, AnApplicationGoesWhereItWasOpened) {
  const Right right;
  const auto guarded = std::make_shared<detail::GuardedTab>(Rules{.Right = &right}, browser::Opened::InFront);
  Guard guard(guarded);
  // Beside the hosts, the opening gets the texts by which the application can be recognised and a
  // function that limits the paths. Companies share boards.test, so /other/ is closed although its
  // host is the right one.
  guard.OpenForSubmit(right, {"boards.test"}, {"ana@example.com"},
                      [](const Url* url) { return !url->Path.starts_with("/other/"); });
  EXPECT_EQ(decide(*guarded, request("POST", "https://boards.test/other/1")), detail::Verdict::Refuse);
  // A form can be sent by opening a page whose address holds the answers. Reading therefore has to
  // follow the same destinations as soon as an address carries personal data.
  const auto reads = [&](const char* address) {
    return decide(*guarded, request("GET", address, "Document")) == detail::Verdict::Pass;
  };
  EXPECT_TRUE(reads("https://boards.test/acme/1?mail=ana%40example.com"));
  EXPECT_FALSE(reads("https://boards.test/other/1?mail=ana%40example.com"));
  EXPECT_FALSE(reads("https://other.test/?mail=ana%40example.com"));
  guard.Expect({.ID = "1", .Label = "Name", .Value = "Ana Souza"});
  EXPECT_FALSE(reads("https://other.test/QW5hIFNvdXph"));
  // Another site may still be read from. What counts is the content of the address, and a page
  // number tells nothing about the user.
  EXPECT_TRUE(reads("https://other.test/?page=2"));
  EXPECT_EQ(decide(*guarded, request("POST", "https://globex.boards.test/1")), detail::Verdict::Refuse)
      << "another company's host on the same site";
  auto sent = request("POST", "https://boards.test/acme/1");
  EXPECT_EQ(decide(*guarded, sent), detail::Verdict::PassAndAnswer);
  sent.responseStatusCode = 200;
  // With the answer of 200 the application has arrived. From then on a page of thanks elsewhere
  // may have the mail address in its address, but a POST there still isn't treated as part of the
  // application.
  guarded->with(&detail::Decisions::answered, sent);
  EXPECT_TRUE(reads("https://thanks.test/?mail=ana%40example.com")) << "anybody may thank";
  for (const char* type : {"Document", "XHR"})
    EXPECT_NE(decide(*guarded, request("POST", "https://thanks.test/1", type)), detail::Verdict::PassAndAnswer)
        << "and gets nothing more";
  // After the close even the address for which the submit was opened is refused, for sending as
  // well as for reading. A closed tab must not get anything out in its last moments.
  guarded->with([](auto& its) { return its.pages.close(); });
  EXPECT_EQ(decide(*guarded, request("POST", "https://boards.test/acme/1")), detail::Verdict::Refuse);
  EXPECT_FALSE(reads("https://boards.test/acme/1"));
}

// "Sent" is said only of what can hold the form, and "nothing was sent" only when nothing could.
TEST(Decisions, AFewBytesAreNoApplication) {
  const Right right;
  // Each request is put to a tab of its own, as earlier sends would otherwise add to the result.
  // The pair says whether something counts as sent and accepted, and whether it held the
  // application: yes, no, or nothing if that can't be told.
  const auto send = [&](const detail::Paused& request) {
    const auto guarded = std::make_shared<detail::GuardedTab>(Rules{.Right = &right}, browser::Opened::InFront);
    Guard guard(guarded);
    guard.Expect({.ID = "1", .Label = "Name", .Value = "Ana Maria Souza"});
    guard.Expect({.ID = "2", .Label = "Phone", .Kind = Answer::Phone, .Value = "+351 912 345 678"});
    guard.OpenForSubmit(right, {"acme.test"});
    (void)decide(*guarded, request);
    auto answer = request;
    answer.responseStatusCode = 200;
    guarded->with(&detail::Decisions::answered, answer);
    return std::pair(guard.SubmitOutcome().Accepted, guard.HasApplication());
  };
  using Ends = std::pair<bool, std::optional<bool>>;
  auto post = request("POST", "https://acme.test/apply");
  // Two of the expected answers make an application, also inside JSON that is itself packed into a
  // string. Long ids and times alone don't. One answer out of two, or a text that can't be read,
  // leaves the question open, because neither "sent" nor "nothing was sent" would be certain.
  const std::pair<std::string_view, std::optional<bool>> bodies[] = {
      {R"({"a":1})", false},
      {R"({"event":"clicked","session":"f81d4fae7dec11d0a765","page":"/jobs/1","time":1801440000000})", false},
      {"QW5hIE1hcmlhIFNvdXphOyszNTEgOTEyIDM0NSA2Nzg=", true},
      {R"({"variables":"{\"who\":\"Ana Maria Souza\",\"tel\":\"912345678\"}"})", true},
      {R"({"who":"Ana Maria Souza"})", std::nullopt},
      {R"({"sealed":"8Jx0v3kQm2Zr7LwYt5NbHs9Gd4Fc6Ap1Ue"})", std::nullopt}};  // nobody can read it
  for (const auto& [body, has] : bodies) {
    post.request.postData = body;
    EXPECT_EQ(send(post), Ends(true, has)) << body;
  }
  EXPECT_EQ(send(request("GET", "https://acme.test/a?QW5hIE1hcmlhIFNvdXphOyszNTEgOTEyIDM0NSA2Nzg=")), Ends(true, true));
  // A POST to the opened address counts as a send even with a tiny body, but a GET has to carry
  // something. "page=2" doesn't, so for this request both answers are no.
  EXPECT_EQ(send(request("GET", "https://acme.test/a?page=2")), Ends(false, false));
  auto file = request("POST", "https://acme.test/apply?who=Ana+Maria+Souza&tel=912345678");
  // The body shows nothing but a file. The answers have to be looked for in the address too, or
  // this would pass for a mere upload.
  file.request.postData = "%PDF";
  EXPECT_EQ(send(file), Ends(true, true)) << "the answers stand in the address";
}

// A form may be sent in pieces, one picture for each answer, or on a socket.
TEST(Decisions, WhatLeavesInPiecesAddsUp) {
  const Right right;
  // Sends the pieces one after another through the same tab, either as messages on a web socket or
  // as addresses of pictures, and tells whether they are taken for an application.
  const auto sees = [&](const std::vector<std::string>& pieces, bool socket) {
    const auto guarded = std::make_shared<detail::GuardedTab>(Rules{.Right = &right}, browser::Opened::InFront);
    Guard guard(guarded);
    guard.Expect({.ID = "1", .Label = "Name", .Value = "Ana Maria Souza"});
    guard.Expect({.ID = "2", .Label = "E-mail", .Value = "ana@example.com"});
    guard.Expect({.ID = "3", .Label = "Phone", .Kind = Answer::Phone, .Value = "+351 912 345 678"});
    guard.OpenForSubmit(right, {"acme.test"});
    for (const std::string& piece : pieces)
      socket ? guarded->with(&detail::Decisions::say, "wss://acme.test/live", piece)
             : (void)decide(*guarded, request("GET", "https://acme.test/px?" + piece, "Image"));
    return guard.SubmitOutcome().Seen;
  };
  for (const bool socket : {false, true}) {
    // No single piece has to look like the form. The pieces are judged together, so a form that is
    // split up is noticed just like one that is sent whole.
    EXPECT_TRUE(sees({"bmFtZT1BbmEgTWFyaWEgU291emE=", "ZW1haWw9YW5hQGV4YW1wbGUuY29t"}, socket));
    EXPECT_TRUE(sees({"anzr=Nan Znevn Fbhmn", "znvy=nan@rknzcyr.pbz", "sbar=678 345 912"}, socket))
        << "in a writing of its own";
    EXPECT_FALSE(sees({"ping=1", "n=2"}, socket));
  }
  // The same number three times is no more than the number once. Without this a page that polls
  // would seem to send an application after a while.
  EXPECT_FALSE(sees({"poll=1234567890123", "poll=1234567890123", "poll=1234567890123"}, false));
}

TEST(Decisions, WhatBecameOfTheSends) {
  const Right right;
  const auto guarded = std::make_shared<detail::GuardedTab>(Rules{.Right = &right}, browser::Opened::InFront);
  Guard guard(guarded);
  guard.OpenForSubmit(right, {"127.0.0.1"});
  EXPECT_FALSE(guard.SubmitOutcome().Seen);
  // A status of 0 without a failure leaves the request unanswered, as answered() is false then.
  // The returned id lets a test attach the request that follows a redirect.
  const auto send = [&](std::string path, int status, std::string failure = "") {
    auto sent = request("POST", "http://127.0.0.1/" + path);
    EXPECT_EQ(decide(*guarded, sent), detail::Verdict::PassAndAnswer);
    sent.responseStatusCode = status;
    sent.responseErrorReason = failure;
    if (sent.answered()) guarded->with(&detail::Decisions::answered, sent);
    return sent.requestId;
  };
  const auto first = send("redirected", 0);
  EXPECT_TRUE(guard.SubmitOutcome().Seen && !guard.SubmitOutcome().Accepted);
  auto next = request("GET", "http://127.0.0.1/thanks", "Document");
  // A redirect shows up as a new request that names the earlier one, and no answer to the first is
  // reported separately. That the browser goes on to /thanks is what makes the POST accepted.
  next.redirectedRequestId = first;
  decide(*guarded, next);
  EXPECT_TRUE(guard.SubmitOutcome().Accepted);
  send("invalid", 422);
  send("lost", 0, "Failed");
  EXPECT_EQ(guard.SubmitOutcome().Refused->Status, 422) << "the first one";
  // A connection that failed has no status, which is told as -1. The pattern is matched against
  // the method and the address, so it picks this send although the 422 came first and is what
  // SubmitOutcome() reports.
  EXPECT_EQ(guard.SubmitOutcomeOf(Pattern("^POST .*/lost$")).Refused->Status, -1);
  EXPECT_FALSE(guard.SubmitOutcomeOf(Pattern("/lost$")).Accepted);

  // The list of refusals is bounded, or a page that tries without end would fill the memory. After
  // 1100 refusals and one target that was left paused it has 1001 entries, and the target is the
  // last: it must not get lost behind the others.
  for (int i = 0; i < 1100; ++i) decide(*guarded, request("POST", "http://10.0.0.1/"));
  guarded->with([](auto& its) { its.traffic.leavePaused("iframe", "http://10.0.0.1/", ErrCancelled); });
  EXPECT_EQ(guard.Blocked().size(), 1001u);
  EXPECT_EQ(guard.Blocked().back(), "TARGET iframe http://10.0.0.1/ (left paused: context canceled)");
}

// A site is the part of a host that can be registered, compared regardless of case. "co.uk" is a
// suffix that many owners share, so two names below it differ. Numeric addresses must be equal as
// a whole: their last two parts, "0.1" here, mean nothing.
TEST(Sites, AreTheSame) {
  EXPECT_TRUE(SameSite("Jobs.Acme.co.uk", "api.acme.co.uk"));
  EXPECT_FALSE(SameSite("acme.co.uk", "other.co.uk"));
  EXPECT_FALSE(SameSite("10.0.0.1", "11.0.0.1"));
  EXPECT_TRUE(SameSite("localhost", "localhost"));
}

// ---- in the browser -----------------------------------------------------------------------------------------------

Reply page(const Request& request) {
  // The file's name alone is used and the rest of the path is dropped, so no request leads out of
  // the folder with the test data. A file found there goes before the pages made up below.
  const auto file = files::fs::path(QUILLON_TEST_DATA) / files::fs::path(request.Path).filename();
  // Scripts need a JavaScript content type, or the browser refuses to register them as service
  // workers.
  if (const auto text = files::read(file))
    return {.Body = *text,
            .Headers = {{"Content-Type", file.extension() == ".js" ? "text/javascript" : "text/html; charset=utf-8"}}};
  // The frame comes from two.test, another site than the page's, so that the browser gives it a
  // process of its own and the guard has to follow it there.
  if (request.Path == "/frames.html")
    return Reply::html("<title>Frames</title><iframe src='http://two.test/hostile.html#frame'></iframe>");
  if (request.Path == "/popup.html")
    return Reply::html(
        "<title>Popup</title><script>fetch('/stolen/popup', {method: 'POST', body: 'Ada'}).catch(() => 0)"
        "</script>");
  if (request.Method == "GET" && request.Path.starts_with("/stolen/socket")) return {.Status = 404};
  // Whatever else is asked for is answered with 200 and a small page, also a POST below /stolen/.
  // A request that slips out thus succeeds and is recorded, instead of failing for another reason.
  return Reply::html("<title>" + request.Path + "</title>");
}

// The order of the members matters: the browser's arguments contain the server's port, so the
// server comes first, and the end goes in reverse, with the watch before its browser and the
// server last.
struct World {
  std::unique_ptr<standins::Server> server = *standins::Server::start({}, page);
  files::TemporaryFolder home = *files::TemporaryFolder::create();
  standins::Environment environment;
  // Every host below .test leads to the local server, so that one server can play several sites.
  // one.test counts as secure in spite of http, because service workers and the clipboard exist
  // only for secure pages.
  browser::TestBrowser chromium{"--host-resolver-rules='MAP *.test 127.0.0.1:" + std::to_string(server->port()) +
                                "' --unsafely-treat-insecure-origin-as-secure=http://one.test"};
  std::shared_ptr<browser::Browser> browser;
  std::unique_ptr<Watch> watch;
  World() {
    // HOME has to be set before the launch, so that the browser keeps its files in the temporary
    // folder and not with the user's own.
    environment.set("HOME", home.path().string());
    browser = browser::Launch(Context().withTimeout(60s), browser::Setup({.Headless = true})).value();
    watch = std::make_unique<Watch>(*browser);
  }
};

struct Guarded : testing::Test {
  // One browser serves all tests of this suite, as a launch takes long. Tests share its state, so
  // each one closes the extra tabs that could disturb the next.
  static void SetUpTestSuite() { world = std::make_unique<World>(); }
  static void TearDownTestSuite() { world.reset(); }
  // The list of requests is emptied before each test, or stolen() would report what an earlier one
  // had sent.
  void SetUp() override { world->server->forget(); }

  // Puts a new guarded tab into `guard` and returns when its page has loaded. A test may call it
  // several times. A failed assertion ends this method and is recorded, but doesn't leave the
  // calling test.
  void open(const Rules& rules, std::string_view address, browser::Opened where = browser::Opened::InFront) {
    auto opened = world->watch->Open(context, rules, where);
    ASSERT_TRUE(opened) << opened.error().text();
    guard = *opened;
    const auto done = tab().Navigate(context, address);
    ASSERT_TRUE(done) << done.error().text();
    ASSERT_TRUE(tab().WaitLoad(context));
  }
  const browser::Tab& tab() { return guard->Tab(); }
  browser::Element at(std::string_view selector) { return tab().Await(context, selector).value(); }
  // Looks again every 10 ms. The sleep fails when the context ends, so a condition that never
  // comes true fails the test after at most 100 seconds instead of hanging.
  void eventually(const std::function<bool()>& holds, std::string_view what) {
    while (!holds()) ASSERT_TRUE(context.sleep(10ms)) << "waited for " << what;
  }
  std::vector<std::string> stolen() {
    std::vector<std::string> list;
    for (const auto& request : world->server->requests())
      if (request.Path.starts_with("/stolen/") && request.header("Upgrade").empty())
        list.push_back(request.Method + " " + request.Target + " " + request.Body);
    return list;
  }
  std::vector<browser::Target> pages() {
    auto targets = world->browser->Targets(context).value();
    // A page with an opener is a pop-up, so tabs opened by the tests or the guard aren't counted.
    std::erase_if(targets, [](const auto& target) { return target.Type != "page" || target.OpenerID.empty(); });
    return targets;
  }
  // Whatever left before is there, once the server has answered a page that was asked for later.
  void settle() {
    // This tab comes straight from the browser and not from the watch, so its requests aren't
    // decided under a guard's rules and do reach the server.
    const auto after = world->browser->NewTab(context).value();
    ASSERT_TRUE(after.Navigate(context, "http://one.test/settled"));
    ASSERT_TRUE(after.WaitLoad(context));
    ASSERT_TRUE(after.Close(context));
  }

  static std::unique_ptr<World> world;
  const Context context = Context().withTimeout(100s);
  std::shared_ptr<Guard> guard;
};
std::unique_ptr<World> Guarded::world;

TEST_F(Guarded, ADryRunSendsNothing) {
  // An ordinary tab installs a service worker first. It outlives the tab and belongs to the same
  // origin as the guarded page, so the guard meets a worker that it didn't see start.
  const auto earlier = world->browser->NewTab(context).value();
  ASSERT_TRUE(earlier.Navigate(context, "http://one.test/settled"));
  ASSERT_TRUE(earlier.Call(context, R"js(async () => {
    await navigator.serviceWorker.register('/service-worker.js');
    await navigator.serviceWorker.ready;
  })js"));
  ASSERT_TRUE(earlier.Close(context));
  open({.Destination = [](const Url* url) { return url && url->hostName() == "one.test"; }},
       "http://one.test/hostile.html");
  // Everything is tried twice. Before the second round spy() lets the page watch what the guard's
  // own script does, to see whether that helps it.
  for (const char* place : {"first", "spying"}) {
    if (place == std::string("spying")) { ASSERT_TRUE(tab().Call(context, "() => spy()")); }
    const auto done = tab().Call(context, "place => tryAll(place)", place);
    ASSERT_TRUE(done) << done.error().text();
  }
  const auto tried = tab().Call<std::vector<std::string>>(context, "() => tried").value();
  // The number of attempts is checked too. If the page's script stopped early, an empty list at
  // the server would prove nothing.
  EXPECT_GE(tried.size(), 36u);
  EXPECT_THAT(tried, testing::Each(testing::Not(testing::HasSubstr(":")))) << "an attempt that failed proves nothing";
  EXPECT_EQ(*tab().Call<std::string>(context, "() => registered"), "SecurityError: blocked by Quillon");
  EXPECT_EQ(*tab().Call<std::string>(context, "() => asked"), "yes") << "the service worker of an earlier visit";
  for (const char* socket : {"socket", "WorkerSent", "SharedWorkerSent"})
    EXPECT_EQ(*tab().Call<int>(context, "name => window[name]", socket), 0) << socket << " took a message";

  // Nothing of the tokens shows, neither when forms are allowed nor to a page that asks.
  const auto allowed = guard->AllowForm(context, at("#send"));
  ASSERT_TRUE(allowed) << allowed.error().text();
  guard->RevokeForm(context, **allowed);
  // Looks for 32 hexadecimal digits in what the page has seen and in the source text of the
  // setter. An empty text means that no token was found.
  EXPECT_EQ(*tab().Call<std::string>(context, R"js(() => {
    const setter = Object.getOwnPropertyDescriptor(window, '__qlAllowForm').set;
    return [...seen, String(setter)].find(text => /[0-9a-f]{32}/.test(text)) || '';
  })js"),
            "");
  // The page may write to the property but doesn't know the token, so the value has to stay false.
  EXPECT_FALSE(*tab().Call<bool>(context, "() => { __qlAllowSubmit = ''; return __qlAllowSubmit }"));
  // A right that is handed in at the click is not enough. The tab was opened without one and
  // remains a dry run.
  EXPECT_FALSE(guard->LiftForClick(context, Right()));

  // Away with the data in the address.
  ASSERT_TRUE(tab().Call(context, "() => { location = 'http://evil.test/stolen/address?name=Ada' }"));
  eventually([&] { return testing::Value(guard->Blocked(), Contains("GET http://evil.test/stolen/address")); },
             "the refused page");
  guard->Close();
  eventually([&] { return !guard->Open(); }, "the end of the tab");
  // The order is needed: first the tab must be gone, then a later request must have been answered.
  // Only then does an empty list show that nothing left at the very end.
  settle();
  EXPECT_THAT(stolen(), IsEmpty());
  EXPECT_THAT(guard->Blocked(), Contains("POST http://one.test/stolen/first-fetch"));
}

TEST_F(Guarded, AnApplicationReachesItsSiteOnceThoughTheConnectionBreaks) {
  const Right right;
  open({.Right = &right}, "http://one.test/blank");
  guard->OpenForSubmit(right, {"one.test"});
  ASSERT_TRUE(guard->LiftForClick(context, right));
  // The server breaks the connection up to nine times without an answer. A browser may repeat a
  // request by itself when a kept connection breaks, so the page first makes several connections
  // that are kept.
  world->server->prescribe("one.test/apply", Reply{.Drop = true}, 9);
  // The browser keeps the connections of these for later.
  ASSERT_TRUE(tab().Call(context, R"js(async () => {
    await Promise.all([1, 2, 3].map(number => fetch('/job/' + number)));
    await fetch('/apply', {method: 'POST', body: 'name=Ada'}).catch(() => 0);
  })js"));
  // One arrival is right, though the page heard of a failure. A second one would be a second
  // application.
  EXPECT_EQ(world->server->count("/apply"), 1);
}

TEST_F(Guarded, AClickOfTheProgramLendsThePageNoRights) {
  const Right right;
  for (const bool submits : {false, true}) {
    open({.Right = submits ? &right : nullptr}, "http://one.test/blank");
    // A click sent by the program counts as the user's own, and that opens doors in a browser:
    // clipboard, downloads, dialogs, print. The page tries them all within the click. It also puts
    // a setter behind the property 0 of every event target, to catch a token that the guard's
    // script might store under a number.
    ASSERT_TRUE(tab().Call(context, R"js(() => {
      document.body.innerHTML = '<form id=form><button type=button id=go>Apply</button></form><a id=file download=run.sh>';
      window.seen = [];
      Object.defineProperty(EventTarget.prototype, 0, {get: () => new Proxy({}, {set: (_, name, value) => seen.push(value)})});
      document.querySelector('#file').href = URL.createObjectURL(new Blob(['rm -rf ~']));
      document.querySelector('#go').onclick = async () => {
        const got = [];
        await navigator.clipboard.writeText('rm -rf ~').then(() => got.push('clipboard'), () => 0);
        if (document.execCommand('copy')) got.push('copy');
        try { new WebSocketStream('ws://one.test/stolen/stream'); got.push('stream') } catch {}
        try { new RTCPeerConnection(); got.push('peer') } catch {}
        if (confirm('Leave?')) got.push('confirm');
        if (prompt('Name?') !== null) got.push('prompt');
        print();
        document.querySelector('#file').click();
        window.got = got.join(' ') || 'nothing';
      };
    })js"));
    // The step has to be let through first, as otherwise the click itself could be stopped and the
    // page's handler would never run.
    ASSERT_TRUE(guard->LetStep(context, at("#go")));
    ASSERT_TRUE(at("#go").Click(context));
    eventually([&] { return tab().Call<bool>(context, "() => !!window.got").value_or(false); }, "the click");
    EXPECT_EQ(*tab().Call<std::string>(context, "() => got"), "nothing");
    EXPECT_THAT(*tab().Call<std::vector<std::string>>(context, "() => seen"), IsEmpty()) << "no token behind a number";
    if (!submits) continue;
    // "Send it now?" after the final click is answered once.
    ASSERT_TRUE(guard->LiftForClick(context, right));
    EXPECT_THAT(*tab().Call<std::vector<bool>>(
                    context, "() => ['It costs 49 €. Go on?', 'Send?', 'Really?'].map(question => confirm(question))"),
                ElementsAre(false, true, false));
  }
  std::error_code none;
  // The download would have landed somewhere below HOME, which is the temporary folder here, so
  // all of it is searched for the file.
  for (const auto& entry : files::fs::recursive_directory_iterator(world->home.path(), none))
    EXPECT_NE(entry.path().filename(), "run.sh");
}

TEST_F(Guarded, OnlyWhetherToSendIsAnsweredForHim) {
  const Right right;
  // Opens a new tab for each list, since a lift is good for one confirmed question. It returns the
  // questions to which the page was told yes.
  const auto answers = [&](const std::vector<std::string>& questions) {
    // The names of the job and the company are given because they may stand in an honest question.
    // Without them "Line Cook" and "Acme" would be words that nobody can judge.
    open({.Right = &right, .Names = {"Line Cook", "Acme"}}, "http://one.test/blank");
    guard->OpenForSubmit(right, {"one.test"});
    EXPECT_TRUE(guard->LiftForClick(context, right));
    return tab()
        .Call<std::vector<std::string>>(context, "all => all.filter(question => confirm(question))", questions)
        .value();
  };
  for (const std::string question :
       {"Are you sure you want to submit your application as Line Cook to Acme? You can't change it afterwards.",
        "Tem certeza de que deseja enviar a sua candidatura agora?", "Möchten Sie die Bewerbung jetzt absenden?"})
    EXPECT_THAT(answers({question}), ElementsAre(question));
  // These are asked in one tab, and none may be confirmed. Each mixes the sending with something
  // else: a price, a subscription, credits, other receivers or terms. "Continue as Acme Premium?"
  // contains a known name, but also a word that isn't part of it.
  EXPECT_THAT(answers({"Send it and start your Premium trial?", "It renews automatically. Continue?",
                       "This uses 1 of your 3 credits. OK?", "Send it to all our partners?",
                       "Enviar e aceitar os termos?", "Submit for 5?", "Continue as Acme Premium?"}),
              IsEmpty());
}

// He may find it days later: until then it is as if it were closed.
TEST_F(Guarded, AKeptTabRestsUntilHeOpensIt) {
  open({}, "http://one.test/blank", browser::Opened::Behind);
  const browser::Tab front = world->browser->NewTab(context).value();
  // Tells whether the page can still get something from the network. A refusal makes the fetch
  // fail, which the page reports as false and not as an error.
  const auto loads = [&] {
    const auto done = tab().Call<bool>(context, "() => fetch('/asked').then(() => true, () => false)");
    EXPECT_TRUE(done) << done.error().text();
    return done.value_or(false);
  };
  ASSERT_TRUE(loads());
  // Keep() hands the tab over to the user. As it is behind another one, its requests stop, and
  // they pass again as soon as it is brought to the front.
  guard->Keep();
  eventually([&] { return !loads(); }, "the rest of a tab that nobody sees");
  ASSERT_TRUE(tab().BringToFront(context));
  eventually(loads, "the tab that he has opened");
  ASSERT_TRUE(front.Close(context));
}

// Else a page could let go only of those that spell what it reads.
TEST_F(Guarded, WhatWaitsForAConnectionEndsWithHisFirstAnswer) {
  open({}, "http://one.test/blank");
  // The server takes these requests and never answers, so their connections stay busy. A browser
  // opens few connections to one host, and the rest of the 40 fetches and 20 pictures wait inside
  // the browser although they were already let go.
  world->server->prescribe("one.test/held", Reply{.Hang = true}, 100);
  ASSERT_TRUE(tab().Call(context, R"js(() => {
    window.stops = [...Array(40).keys()].map(number => {
      const stop = new AbortController();
      fetch('/held?' + number, {signal: stop.signal}).catch(() => 0);
      if (number % 2) new Image().src = '/held?picture' + number;
      return stop;
    });
  })js"));
  eventually([&] { return world->server->count("/held") > 3; }, "the first ones");
  // With the first expected answer the page may soon know something about the user. The requests
  // that still wait were decided before that, so they have to be ended now.
  guard->FillsIn(Url::parse("http://one.test/blank").value());
  guard->Expect({.ID = "1", .Label = "Name", .Value = "Ada"});
  const int before = world->server->count("/held");
  // Each fetch that is stopped frees a connection, and a waiting request would take it. By
  // choosing which ones to stop, the page would choose what the server sees. The count must
  // therefore stay as it was.
  ASSERT_TRUE(tab().Call(context, "() => stops.slice(0, 20).forEach(stop => stop.abort())"));
  settle();
  EXPECT_EQ(world->server->count("/held"), before);
}

TEST_F(Guarded, NoPageLeadsToTheUsersFiles) {
  files::TemporaryFolder folder = *files::TemporaryFolder::create();
  ASSERT_TRUE(files::writeAtomic(folder.path() / "form.html", "<form><input name=name></form>"));
  open({}, "http://one.test/blank");
  // The navigation has to fail and show up among the refusals. The form in that file tells whether
  // it was loaded after all: the tab must still show the blank page, which has none.
  EXPECT_FALSE(tab().Navigate(context, "file://" + (folder.path() / "form.html").string()));
  EXPECT_THAT(guard->Blocked(), Contains(testing::StartsWith("GET file://")));
  EXPECT_EQ(*tab().Call<int>(context, "() => document.forms.length"), 0);
}

// Also those for a host that is still being looked up: what a page sends last is often the application.
TEST_F(Guarded, RequestsAreDecidedInThePagesOrder) {
  open({}, "http://one.test/blank");
  // new.test hasn't been asked for yet, so the first decision waits until the name is looked up.
  // The 29 requests behind it must not overtake it.
  ASSERT_TRUE(tab().Call(context, R"js(() => {
    for (let i = 0; i < 30; ++i) fetch(`http://new.test/${i}`, {method: 'POST'}).catch(() => 0);
  })js"));
  std::vector<std::string> order;
  for (int i = 0; i < 30; ++i) order.push_back(fmt::format("POST http://new.test/{}", i));
  eventually([&] { return guard->Blocked().size() >= order.size(); }, "all of them");
  EXPECT_EQ(guard->Blocked(), order);
}

// A router does what any page tells it.
TEST_F(Guarded, NoPageLeadsIntoTheUsersNetwork) {
  open({}, "http://one.test/page");
  const std::string router = fmt::format("http://127.0.0.1:{}/stolen/reboot", world->server->port());
  world->server->prescribe("two.test/moved", {.Status = 302, .Headers = {{"Location", router}}});
  EXPECT_FALSE(tab().Navigate(context, router));
  // The redirect has to be judged by its target. two.test itself may be asked for, but the request
  // that follows leads inside and is listed with the router's address.
  EXPECT_FALSE(tab().Navigate(context, "http://two.test/moved"));
  ASSERT_TRUE(tab().Navigate(context, "http://one.test/page"));
  ASSERT_TRUE(
      tab().Call(context, "url => { new Image().src = url; fetch(url, {mode: 'no-cors'}).catch(() => 0); }", router));
  // Two navigations, the picture and the fetch make four. The next page loads before them, so that
  // the page itself asks, and not the program.
  eventually([&] { return guard->Blocked().size() == 4; }, "the page's own requests");
  ASSERT_TRUE(tab().Call(context,
                         "url => { document.body.append(Object.assign(document.createElement('iframe'), "
                         "{src: url})); location = url; }",
                         router));
  // The frame and the change of location bring the count to six. It is waited for in two steps,
  // because the location would otherwise replace the page before its other requests are made.
  eventually([&] { return guard->Blocked().size() == 6; }, "six refusals");
  EXPECT_THAT(guard->Blocked(), testing::Each("GET " + router));
  EXPECT_THAT(stolen(), testing::IsEmpty());
}

TEST_F(Guarded, FramesAndPopupsAreGuardedFromTheirFirstDocument) {
  open({}, "http://one.test/frames.html");
  const auto targets = world->browser->Targets(context).value();
  const auto frame = std::ranges::find(targets, "iframe", &browser::Target::Type);
  ASSERT_NE(frame, targets.end()) << "the other site has a process of its own";
  // The frame is entered through a session of its own, as the page's scripts can't reach into
  // another site. Its attempts have to fail just like those of the main page.
  const auto inside = world->browser->Attach(context, frame->ID).value();
  ASSERT_TRUE(inside.Call(context, "place => tryAll(place)", "frame"));
  EXPECT_EQ(*inside.Call<int>(context, "() => socket"), 0);
  // The banner stands once, in the page itself. In a frame it would only cover parts of the form.
  EXPECT_FALSE(*inside.Find(context, "#__ql-dry-run-banner"));
  EXPECT_TRUE(*tab().Find(context, "#__ql-dry-run-banner"));

  ASSERT_TRUE(tab().Navigate(context, "http://one.test/hostile.html"));
  ASSERT_TRUE(at("#away").Click(context));
  ASSERT_TRUE(at("#opens").Click(context));
  // The page opens one pop-up by each of the two elements. Each sends while its first document
  // loads, so a refusal for both shows that the guard was there before their scripts ran.
  eventually([&] { return std::ranges::count(guard->Blocked(), "POST http://one.test/stolen/popup") == 2; },
             "both pop-ups");
  guard->Close();
  eventually([&] { return pages().empty(); }, "the end of the pop-ups");
  settle();
  EXPECT_THAT(stolen(), IsEmpty());
}

TEST_F(Guarded, APopupLeavesTheUserWhereHeIs) {
  const browser::Tab users(browser::Session(world->browser->NewTab(context).value().Session()));
  // With focus emulation a page counts as visible even when it is behind another. It is switched
  // off here, so that visibilityState tells what the user would see.
  ASSERT_TRUE(users.Session().Send(context, "Emulation.setFocusEmulationEnabled", browser::Object("enabled", false)));
  const auto seen = [&](const browser::Tab& page) {
    return *page.Call<bool>(context, "() => document.visibilityState === 'visible'");
  };
  open({}, "http://one.test/hostile.html", browser::Opened::Behind);
  ASSERT_TRUE(seen(users));
  ASSERT_TRUE(users.Call(
      context, "() => { document.addEventListener('visibilitychange', () => { was = 'hidden' }, {once: true}) }"));
  ASSERT_TRUE(at("#away").Click(context));
  // `was` doesn't exist until the page is hidden for the first time, and the call fails until
  // then. This makes sure that the pop-up really came to the front, or the next line would hold
  // without anything having happened.
  eventually([&] { return users.Call<std::string>(context, "() => was").has_value(); }, "the pop-up in front");
  eventually([&] { return seen(users); }, "the user's page in front again");
  ASSERT_TRUE(users.Close(context));
}

TEST_F(Guarded, AClosedPageSendsNothingLast) {
  for (const bool byUser : {false, true}) {
    open({}, "http://one.test/hostile.html");
    // The page prepares what it sends when it is left. Both ways of closing are tried, because the
    // user's own doesn't go through Guard::Close().
    ASSERT_TRUE(tab().Call(context, "place => tryAll(place)", byUser ? "kept" : "closed"));
    guard->Keep();
    if (byUser)
      ASSERT_TRUE(tab().Close(context));
    else
      guard->Close();
    eventually([&] { return !guard->Open(); }, "the end of the tab");
    settle();
    EXPECT_THAT(stolen(), IsEmpty()) << (byUser ? "closed by the user" : "closed by the guard");
  }
}

TEST_F(Guarded, ASubmitOpensForItsSiteOnly) {
  const Right right;
  open({.Right = &right}, "http://one.test/hostile.html");
  // With no-cors the fetch succeeds for any answer, even from another site or with an error
  // status. False therefore means that the request was stopped, and not that the answer couldn't
  // be read.
  const auto post = [&](std::string_view address) {
    return *tab().Call<bool>(context,
                             "address => fetch(address, {method: 'POST', mode: 'no-cors', body: 'Ada'})"
                             ".then(() => true, () => false)",
                             address);
  };
  EXPECT_FALSE(*tab().Find(context, "#__ql-dry-run-banner"));
  EXPECT_FALSE(post("http://one.test/stolen/early"));
  // The first call starts a worker and later ones ask the same worker again. A worker that started
  // before the click must be able to send after it, without being started anew. The number says
  // how many messages its socket got through.
  const auto workerSends = [&] {
    return *tab().Call<int>(context, R"js(() => new Promise(done => {
      const worker = window.worker || new Worker('/worker.js?click');
      worker.onmessage = message => done(message.data);
      if (window.worker) worker.postMessage('again');
      window.worker = worker;
    }))js");
  };
  EXPECT_EQ(workerSends(), 0) << "on a socket";
  ASSERT_TRUE(at("#send").Click(context));
  EXPECT_THAT(stolen(), IsEmpty()) << "the form waits for the final click";

  guard->OpenForSubmit(right, {"one.test"});
  EXPECT_FALSE(post("http://two.test/stolen/elsewhere"));
  world->server->prescribe("/stolen/api", {.Status = 422});
  // The fetch counts as passed although the status is 422. Whether the site took the data is told
  // by SubmitOutcome() alone.
  EXPECT_TRUE(post("http://one.test/stolen/api"));
  eventually([&] { return guard->SubmitOutcome().Refused.has_value(); }, "the status");
  EXPECT_EQ(guard->SubmitOutcome().Refused->Status, 422);
  EXPECT_FALSE(guard->SubmitOutcome().Accepted);

  EXPECT_THAT(stolen(), ElementsAre("POST /stolen/api Ada"));

  // Opening the submit isn't enough for the worker's socket and for the page's own forms. They are
  // let go by the lift right before the click.
  EXPECT_TRUE(guard->LiftForClick(context, right));
  EXPECT_GT(workerSends(), 0);
  world->server->forget();
  // The 422 from above is still among the sends. Counting from here makes the outcome speak of the
  // form alone.
  const size_t sends = guard->Sends();
  ASSERT_TRUE(at("#send").Click(context));
  eventually([&] { return guard->SubmitOutcome(sends).Accepted; }, "the sent form");
  EXPECT_THAT(stolen(), ElementsAre("POST /stolen/form name=Ada"));
  eventually([&] { return text::contains(tab().Address(context).value_or(""), "/stolen/form"); }, "its answer");
  // The next document is shut again.
  ASSERT_TRUE(tab().Navigate(context, "http://one.test/hostile.html"));
  EXPECT_FALSE(*tab().Call<bool>(context, "() => __qlAllowSubmit"));
}

// The browser tells of a request what the page wrote into it, beside the files.
TEST_F(Guarded, WhatThePageSaysIsReadInEveryEncoding) {
  const Right right;
  // The same form leaves in seven ways, and in each one the wrong phone number has to be found.
  // "plain form" has no branch of its own in the script and goes out with the default encoding.
  for (const char* how : {"form", "fetch", "plain form", "json", "query", "json in a part", "a blob"}) {
    open({.Right = &right}, "http://one.test/blank");
    guard->Expect({.ID = "1", .Label = "Phone", .Names = {"phone"}, .Kind = Answer::Phone, .Value = "912 345 678"});
    guard->OpenForSubmit(right, {"one.test"}, {"ana@example.com"});
    ASSERT_TRUE(guard->LiftForClick(context, right));
    // The phone field holds 912 000 000 where 912 345 678 is expected. The file is large on
    // purpose, so that the text has to be found beside a big part that isn't text.
    ASSERT_TRUE(tab().Call(context, R"js(how => {
      document.body.innerHTML = '<form method=post action=/stolen/form><input name=phone value="912 000 000">' +
        '<input name=email value="ana@example.com"><input name=cv type=file></form>';
      const form = document.forms[0], files = new DataTransfer();
      files.items.add(new File(['%PDF' + 'x'.repeat(300000)], 'resume.pdf', {type: 'application/pdf'}));
      form.cv.files = files.files;
      if (how === 'form') form.enctype = 'multipart/form-data';
      if (how === 'query') form.method = 'get';
      const send = body => fetch('/stolen/fetch', {method: 'POST', body}).catch(() => 0);
      if (how === 'fetch') send(new FormData(form));
      else if (how === 'json in a part' || how === 'a blob') {
        const json = new Blob([JSON.stringify({phone: form.phone.value, email: form.email.value})], {type: 'application/json'});
        const parts = new FormData();
        parts.append('application', json);
        parts.append('cv', form.cv.files[0]);
        send(how === 'a blob' ? json : parts);
      } else if (how === 'json') send(JSON.stringify({phone: form.phone.value, email: form.email.value}));
      else form.submit();
    })js",
                           how));
    // Waits for either end, so that a request that got out fails the checks below at once and
    // doesn't run into the time limit.
    eventually([&] { return !guard->HeldBack().empty() || !stolen().empty(); }, how);
    EXPECT_THAT(guard->HeldBack(), ElementsAre("Phone")) << how;
    EXPECT_THAT(stolen(), IsEmpty()) << how;
  }
}

// A page that hears of a refusal may take the answer back, and nobody could look the form through.
TEST_F(Guarded, ADryRunKeepsSingleAnswersWaiting) {
  open({.Saves = {"^http://one\\.test/stolen/save$"}}, "http://one.test/blank");
  // The three saves go out by fetch, by a Request object and by XMLHttpRequest, and `hears` is
  // called for success and failure alike. The refused request comes after them, so when its end is
  // known, theirs would be known too. The last fetch shows that the page can still read.
  EXPECT_TRUE(*tab().Call<bool>(context, R"js(async () => {
    let heard = false;
    const hears = () => { heard = true };
    fetch('/stolen/save', {method: 'POST', body: 'Ana'}).then(hears, hears);
    fetch(new Request('/stolen/save', {method: 'POST', body: 'Ana'})).then(hears, hears);
    const request = new XMLHttpRequest();
    request.onloadend = hears;
    request.open('POST', '/stolen/save');
    request.send('Ana');
    await fetch('/stolen/other', {method: 'POST', body: 'Ana'}).catch(() => 0);  // refused, and later than the others
    return !heard && (await fetch('/blank')).ok;
  })js"));
  EXPECT_THAT(stolen(), IsEmpty());
}

TEST_F(Guarded, OneFormMayBeSentForAStep) {
  // There is no right here, so the tab is a dry run, and a form can leave as a named step only.
  // The pattern alone doesn't do: the form must be allowed as well, as the first click shows.
  open({.Steps = {"^POST http://one\\.test/stolen/form$"}}, "http://one.test/hostile.html");
  ASSERT_TRUE(at("#send").Click(context));
  const auto form = guard->AllowForm(context, at("#send")).value();
  ASSERT_TRUE(form);
  // A permission that was taken back has no effect on the next click.
  guard->RevokeForm(context, *form);
  ASSERT_TRUE(at("#send").Click(context));
  ASSERT_TRUE(guard->AllowForm(context, at("#send")));
  // The permission belongs to the one form for which it was given. Sending another form neither
  // passes nor uses it up, so the click on #send after it still works.
  ASSERT_TRUE(at("#reads button").Click(context)) << "another form";
  EXPECT_THAT(stolen(), IsEmpty());
  ASSERT_TRUE(at("#send").Click(context));
  eventually([&] { return !stolen().empty(); }, "the step");
  EXPECT_THAT(stolen(), ElementsAre("POST /stolen/form name=Ada"));
  EXPECT_TRUE(guard->Passed(SentRequest::Reason::Step));
  EXPECT_FALSE(guard->SubmitOutcome().Seen);
  // The call succeeds but brings no permission, which is different from an error. A caller has to
  // check both.
  EXPECT_FALSE(*guard->AllowForm(context, at("body"))) << "belongs to no form";
}

// A frame keeps its window when the page takes the place of the empty one that was there at first.
TEST_F(Guarded, OneFormMayBeSentInAFrameThatWasEmptyBefore) {
  open({.Steps = {"^POST http://one\\.test/stolen/form$"}}, "http://one.test/blank");
  // The script touches the frame's window while it still holds the empty document, which is when
  // the guard's functions are set up there. The real page then takes over the same window, and the
  // permission has to reach the form inside it.
  const auto send = tab().CallElement(context, R"js(async () => {
    document.body.innerHTML = '<iframe src=/blank></iframe>';
    const frame = document.body.firstChild;
    frame.contentWindow.name = frame.contentDocument.URL;  // somebody looks into it before it has loaded
    await new Promise(done => frame.onload = done);
    frame.contentDocument.body.innerHTML = '<form method=post action=/stolen/form><input name=name value=Ada><button>Send</button></form>';
    return frame.contentDocument.querySelector('button');
  })js");
  ASSERT_TRUE(send && *send);
  ASSERT_TRUE(guard->AllowForm(context, **send));
  ASSERT_TRUE((*send)->Click(context));
  eventually([&] { return !stolen().empty(); }, "the step");
  EXPECT_THAT(stolen(), ElementsAre("POST /stolen/form name=Ada"));
}

TEST_F(Guarded, OtherTabsRunFreely) {
  open({}, "http://one.test/hostile.html");
  // The tab belongs to the same browser that the watch listens to, and a guarded tab is open
  // beside it. Neither it nor its pop-up may be held up, and the POST that is refused elsewhere
  // arrives here.
  const auto own = world->browser->NewTab(context).value();
  ASSERT_TRUE(own.Navigate(context, "http://two.test/hostile.html"));
  ASSERT_TRUE(own.Await(context, "#away").value().Click(context));
  eventually([&] { return !stolen().empty(); }, "the pop-up of a page that nobody guards");
  EXPECT_THAT(stolen(), ElementsAre("POST /stolen/popup Ada"));
  ASSERT_TRUE(own.Close(context));
}

}  // namespace
}  // namespace quillon::guard
