// Faults here would mislead every test that relies on what the imitations kept: something that left a tab and isn't
// listed, an application that counts twice or not at all.
#include "employers/employers.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "ats/client.h"
#include "base/manual_clock.h"
#include "base/text.h"
#include "browser/test_browser.h"
#include "employers/office_internal.h"
#include "jobs/sources.h"
#include "net/http.h"

namespace quillon::standins {
namespace {

using testing::IsEmpty;
using testing::SizeIs;

// Each case gives readBody one content type and compares the fields and files that come out.
TEST(Body, IsReadInEveryForm) {
  const auto read = [](std::string type, std::string body) {
    Received content;
    readBody({.Headers = {{"Content-Type", std::move(type)}}, .Body = std::move(body)}, content);
    return content;
  };
  // The length is given because the text holds a zero byte, at which a plain literal would end. It
  // begins like the boundary "--b1" but goes on differently, so a reader that stops at a partial
  // match would cut the file short.
  const std::string binary("\r\n--b\0\xff%PDF", 11);
  // The last part has an empty file name, as browsers send a file input that nobody filled. It
  // must not count as a file, hence the single one expected below.
  const auto form = read("multipart/form-data; boundary=b1",
                         "--b1\r\nContent-Disposition: form-data; name=\"why\"\r\n\r\nTwo\r\nlines\r\n"
                         "--b1\r\nContent-Disposition: form-data; name=\"cv\"; filename=\"Nora Vale.pdf\"\r\n"
                         "Content-Type: application/pdf\r\n\r\n" +
                             binary +
                             "\r\n--b1\r\nContent-Disposition: form-data; name=\"none\"; filename=\"\"\r\n"
                             "Content-Type: application/octet-stream\r\n\r\n\r\n--b1--\r\n");
  // The line break inside the value stays, while the one before the next boundary belongs to the
  // boundary.
  EXPECT_EQ(valueOf(form.Fields, "why"), "Two\r\nlines");
  ASSERT_THAT(form.Files, SizeIs(1));
  EXPECT_EQ(form.Files[0].Field + form.Files[0].Name + form.Files[0].Type, "cvNora Vale.pdfapplication/pdf");
  EXPECT_EQ(form.Files[0].Content, binary);
  // The name a stands twice in the body, and valueOf joins both values in their order.
  EXPECT_EQ(valueOf(read("application/x-www-form-urlencoded", "a=1&b=c+%26+d&a=2").Fields, "a"), "1, 2");
  const auto json = read("application/json", R"({"a":{"b":[{"c":true},{"c":null}]},"d":["x","y"],"n":1.50})");
  // Nested names are joined by dots, and objects in a list get their index. Plain values in a list
  // repeat the list's name, null becomes empty, and 1.50 keeps its last digit as it was written.
  EXPECT_EQ(json.Fields,
            (std::vector<Field>{{"a.b.0.c", "true"}, {"a.b.1.c", ""}, {"d", "x"}, {"d", "y"}, {"n", "1.50"}}));
  // A body of another type is kept whole as one field without a name, so that nothing sent goes
  // unseen.
  EXPECT_EQ(read("text/plain", "secret").Fields, (std::vector<Field>{{"", "secret"}}));
}

// Asks Employers directly, without a proxy or a browser between. The User-Agent has to begin with
// "Mozilla/", or the boards would answer instead of the forms, and Sec-Fetch-Dest makes each
// request count as an opened page.
struct Sites : testing::Test {
  // As a browser asks.
  Reply open(std::string method, const std::string& address, std::string body = "") {
    const Url url = *Url::parse(address);
    return employers.Answer({.Method = std::move(method),
                             .Host = url.hostName(),
                             .Path = url.Path,
                             .Target = url.RawPath + (url.HasQuery ? "?" + url.RawQuery : ""),
                             .Headers = {{"User-Agent", "Mozilla/5.0"},
                                         {"Sec-Fetch-Site", "same-origin"},
                                         {"Sec-Fetch-Dest", "document"},
                                         {"Content-Type", "application/x-www-form-urlencoded"}},
                             .Body = std::move(body),
                             .Query = url.query()});
  }
  // Has to stand before employers, which is constructed from it and is destroyed first.
  Boards boards{{.Market = {.Size = 0.06}}};
  Employers employers{boards};
};

TEST_F(Sites, TakeAnApplicationOnceAndOnlyWithoutObstacles) {
  const std::string address = "https://careers.acme.example/jobs/1/apply", body = "email=nora%40example.com&why=x";
  EXPECT_EQ(open("GET", address).Status, 200);
  // 303 is the redirect to the thanks, and so the sign that the application was taken.
  EXPECT_EQ(open("POST", address, body).Status, 303);
  ASSERT_THAT(employers.Applications(), SizeIs(1));
  EXPECT_EQ(employers.Applications()[0].value("email"), "nora@example.com");

  struct Case {
    Obstacle obstacle;
    int status;
    bool hangs = false;
  };
  // RefusedQuietly answers 200 like a page that went well, so only the list of applications tells
  // that nothing was taken. Captcha and LateQuestion refuse because the body has neither of the
  // fields they ask for.
  for (const Case& each :
       {Case{Obstacle::Refused, 422}, Case{Obstacle::RefusedQuietly, 200}, Case{Obstacle::Captcha, 422},
        Case{Obstacle::LateQuestion, 422}, Case{Obstacle::Silent, 200, true}}) {
    employers.Forget();
    // Fits another host, so the first post below goes through and gives the one application that
    // is counted at the end.
    employers.Put(each.obstacle, "jobs.lever.co/*");
    EXPECT_EQ(open("POST", address, body).Status, 303) << "stands elsewhere";
    // A match without a path fits every path of its host. The second post meets it, and the count
    // must stay at one.
    employers.Put(each.obstacle, "careers.acme.example", 1);
    const Reply reply = open("POST", address, body);
    EXPECT_EQ(reply.Status, each.status);
    EXPECT_EQ(reply.Hang, each.hangs);
    EXPECT_THAT(employers.Applications(), SizeIs(1)) << int(each.obstacle);
  }

  employers.Forget();
  employers.Put(Obstacle::EmailedCode);
  EXPECT_TRUE(text::contains(open("POST", address, body).Body, "security_code"));
  // A wrong code keeps the first one in force and writes no second mail, which the single mail
  // below confirms.
  EXPECT_TRUE(text::contains(open("POST", address, body + "&security_code=WRONG").Body, "not right"));
  EXPECT_THAT(employers.Applications(), IsEmpty());
  ASSERT_THAT(employers.Mails(), SizeIs(1));
  EXPECT_EQ(open("POST", address, body + "&security_code=" + employers.Mails()[0].Code).Status, 303);
  EXPECT_THAT(employers.Applications(), SizeIs(1));
  // The post without a code, the one with the wrong code and the one with the right code are all
  // kept as sends, though one application came of them.
  EXPECT_THAT(employers.Sends(), SizeIs(3));
}

// What the program finds on the imitated boards can be applied for.
TEST_F(Sites, StandBehindThePostingsOfAllBoards) {
  const auto folder = *files::TemporaryFolder::create();
  const auto authority = *Authority::open(folder.path());
  const auto proxy =
      *Server::start({.Certificates = authority}, [&](const Request& request) { return employers.Answer(request); });
  Environment environment;
  environment.leadTo(*proxy, *authority);
  ats::Client client;
  std::set<std::string> sources;
  for (const jobs::Board& board : boards.TheMarket().boards()) {
    const auto jobs = client.List(Context(), board, {});
    // The source is inserted last, after the board has shown a job, so an empty board doesn't use
    // up its source and a later board can still stand for it. One posting is tried for each
    // source.
    if (!jobs || jobs->empty() || !sources.insert(board.Source).second) continue;
    const jobs::Job& job = (*jobs)[0];
    std::string address = job.ApplyURL.empty() ? job.URL : job.ApplyURL;
    Reply page = open("GET", address);
    // Some addresses redirect before the form appears. Three steps are followed at most, so a
    // circle ends in a failed status and not in an endless loop.
    for (int i = 0; i < 3 && page.Status / 100 == 3; ++i) page = open("GET", address = page.Headers[0].Value);
    EXPECT_EQ(page.Status, 200) << address;
    // Office::page puts this script into the pages it fills, so finding it shows that an imitated
    // site answered.
    EXPECT_TRUE(text::contains(page.Body, "/stand-in/common/common.js")) << address << "\n" << page.Body;
  }
  // A newly added source of this kind fails here until the boards list a job for it and some site
  // has its form.
  const auto companies = std::ranges::count(jobs::Sources, jobs::Boards::ofCompanies, &jobs::Source::Boards);
  EXPECT_THAT(sources, SizeIs(companies));
}

TEST_F(Sites, SeeWhateverLeavesATab) {
  const auto folder = *files::TemporaryFolder::create();
  const auto authority = *Authority::open(folder.path());
  const auto proxy =
      *Server::start({.Certificates = authority}, [&](const Request& request) { return employers.Answer(request); });
  employers.Put(Obstacle::Chatter);
  const browser::TestBrowser chromium(BrowserSwitches(*proxy, *authority));
  const auto browser = browser::Launch(Context(), browser::Setup({.Headless = true}));
  ASSERT_TRUE(browser) << browser.error().text();
  const auto tab = *(*browser)->NewTab(Context());
  ASSERT_TRUE(tab.Navigate(Context(), "https://careers.acme.example/jobs/1/apply"));
  ASSERT_TRUE(tab.WaitLoad(Context()));
  // Setting a value by script fires no event, so the change is announced by hand, and it bubbles
  // to reach listeners further up the page.
  ASSERT_TRUE(
      tab.Call(Context(), "() => {first.value = 'Nora'; first.dispatchEvent(new Event('change', {bubbles: true}))}"));
  // Gathers the paths as a set, because the order in which the sends arrive isn't fixed. A set
  // hides repeats, which the count at the end of the test catches.
  const auto told = [&] {
    std::set<std::string> paths;
    for (const Received& request : employers.Sends())
      if (request.holds("first_name=Nora")) paths.insert(request.Path);
    return paths;
  };
  EXPECT_TRUE(becomes([&] { return told() == std::set<std::string>{"/beacon", "/fetch", "/form", "/xhr"}; }));
  // Four sends on four paths leave room for neither a repeated one nor a request that the browser
  // made for itself.
  EXPECT_THAT(employers.Sends(), SizeIs(4)) << "and nothing of the browser's own";
}

}  // namespace
}  // namespace quillon::standins
