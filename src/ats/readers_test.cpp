// What becomes of single postings: odd answers of each source, and the jobs that they must give.
#include <gtest/gtest.h>

#include "ats/client.h"
#include "ats/remote_posting_internal.h"
#include "ats/values_internal.h"
#include "base/manual_clock.h"
#include "base/text.h"
#include "jobs/sources.h"
#include "net/http.h"
#include "server/server.h"

namespace quillon::ats {
namespace {

using Lines = std::vector<std::string>;

// Absent pay gives an empty text, so an expected line that ends in a space or in nothing means
// that no pay was read. A missing currency or interval leaves its side of the slash empty, as in
// "18-18 /".
std::string shown(const std::optional<jobs::Compensation>& pay) {
  return pay ? fmt::format("{}-{} {}/{}", pay->Min, pay->Max, pay->Currency, pay->Interval) : "";
}

// One local server stands in for the sources: each base URL points to it, and a request without a
// prescribed answer gets a 404. Tests prescribe answers through read, or directly on the server
// when they expect a failure, then look at the jobs and at the requests that the server recorded.
struct Readers : testing::Test {
  Readers() {
    server = *standins::Server::start({}, [](const auto&) { return standins::Reply::json("{}", 404); });
    for (const auto& source : jobs::Sources) options.BaseURLs[std::string(source.Name)] = server->address();
    options.HTTP = &http;
    options.Now = &clock;
  }
  // The jobs of a board whose next answers are these.
  std::vector<jobs::Job> read(const jobs::Board& board, const Lines& bodies, int status = 200) {
    // Clears what earlier reads left behind, so that requests() starts at this read's first
    // request. Each body is one answer, handed out in order, which is how tests feed several
    // pages.
    server->forget();
    for (const auto& body : bodies) server->prescribe("/*", {.Status = status, .Body = body});
    auto jobs = Client(options).List(Context(), board, {});
    EXPECT_TRUE(jobs) << jobs.error().text();
    return jobs ? std::move(*jobs) : std::vector<jobs::Job>();
  }
  template <class Field>
  Lines each(const std::vector<jobs::Job>& jobs, const Field& field) {
    Lines lines;
    for (const auto& job : jobs) lines.push_back(field(job));
    return lines;
  }
  std::unique_ptr<standins::Server> server;
  net::Client http;
  // Deadlines and relative dates are measured from this moment: a deadline of 2026-11-03 is still
  // open, and "Posted Yesterday" means 2026-11-02.
  ManualClock clock{*Time::parse("2026-11-03T10:00:00Z")};
  Client::Options options;
};

// The ranges are in cents. In the first posting the range with a maximum of 0 is skipped and the
// EUR one doesn't join the others; the two in USD merge into 100000 to 150000. The second and
// third have no ranges, so their pay comes from the page's markup, and the fourth has neither.
TEST_F(Readers, GreenhousePayComesFromRangesThenFromThePage) {
  const auto posting = [](std::string ranges, std::string content) {
    return fmt::format(R"({{"id":1,"title":"T","metadata":null,"content":"{}","pay_input_ranges":{}}})", content,
                       ranges);
  };
  // Pieces of JSON text that hold HTML with its angle brackets as entities, so the reader must
  // decode them before it can find the pay range. The title decides the interval: "Hourly rate"
  // gives hour.
  const std::string open = "&lt;div class=\\\"pay-input\\\"&gt;&lt;div class=\\\"title\\\"&gt;",
                    range = "&lt;/div&gt;&lt;div class=\\\"pay-range\\\"&gt;&lt;span&gt;";
  const std::string body =
      R"({"jobs":[)" +
      posting(
          R"([{"min_cents":1,"max_cents":0},{"min_cents":12000000,"max_cents":15000000,"currency_type":"usd","title":"Annual"},
      {"min_cents":100,"max_cents":99900000,"currency_type":"EUR"},{"min_cents":10000000,"max_cents":14000000,"currency_type":"USD"}])",
          "") +
      "," + posting("[]", open + "Hourly rate" + range + "$45&lt;/span&gt;&amp;mdash;$60&lt;/div&gt;") + "," +
      posting("null", open + "Salary" + range + "$120,000 - $150,000 plus 10% bonus&lt;/div&gt;") + "," +
      posting("[]", "nothing") + "]}";
  // In the third text both amounts stand in one span, and the first is taken for both ends. All
  // four postings have id 1, so the result also needs a reader that keeps repeated ids.
  EXPECT_EQ(each(read({"greenhouse", "acme", ""}, {body}), [](const auto& job) { return shown(job.Pay); }),
            (Lines{"100000-150000 USD/year", "45-60 USD/hour", "120000-120000 USD/year", ""}));
}

// The first posting's metadata says Remote and beats "hybrid" in its place name; its list of time
// types is joined with commas. The third has an object and a number where a text belongs: they
// count for nothing, but mustn't fail the whole answer.
TEST_F(Readers, GreenhouseMetadataTellsTheWorkMode) {
  const auto posting = [](std::string metadata, std::string place) {
    return fmt::format(R"({{"id":1,"title":"T","location":{{"name":"{}"}},"metadata":[{}]}})", place, metadata);
  };
  const auto jobs = read(
      {"greenhouse", "acme", ""},
      {R"({"jobs":[)" +
       posting(R"({"name":"Workplace Type","value":"Remote"},{"name":"Time Type","value":["Full-time","Part-time"]})",
               "Berlin (hybrid)") +
       "," + posting(R"({"name":"Location Type","value":["Remote","Hybrid"]})", "Hybrid - Berlin") + "," +
       posting(R"({"name":"Remote","value":{"unit":1}},{"name":"Remote","value":7.5})", "Berlin") + "]}"});
  EXPECT_EQ(each(jobs, [](const auto& job) { return job.WorkMode + " " + job.EmploymentType; }),
            (Lines{"remote Full-time, Part-time", "hybrid ", "unknown "}));
}

// Copies of a posting share a shortcode and differ in place. Their visible places are joined in
// order of appearance, each once, so the second Athens and the hidden Volos are missing from the
// result.
TEST_F(Readers, WorkablePostingsWithSeveralPlacesAreOneJob) {
  const auto copy = [](std::string city, std::string hidden) {
    return fmt::format(
        R"({{"title":"T","shortcode":"A","city":"{}","country":"Greece","locations":[{{"city":"{}","country":"Greece","hidden":{}}}]}})",
        city, city, hidden);
  };
  const auto places = [&](std::string copies) {
    return each(read({"workable", "acme", ""}, {R"({"jobs":[)" + copies + R"(],"name":"Acme SA"})"}),
                [](const auto& job) { return job.Company + ": " + job.Location; });
  };
  EXPECT_EQ(places(copy("Volos", "true") + "," + copy("Athens", "false") + "," + copy("Patras", "false") + "," +
                   copy("Athens", "false")),
            Lines{"Acme SA: Athens, Greece; Patras, Greece"});
  EXPECT_EQ(places(copy("Volos", "true") + R"(,{"shortcode":"A"})"), Lines{"Acme SA: Volos, Greece"})
      << "hidden places when there are no others";
}

// An unreadable or null maximum takes the minimum's value, so "18.50" and "abc" give 18 to 18,
// without the fraction. An object as minimum gives 0, and 1e300 is held at the largest int64_t.
// Closed offers are dropped, while an empty status is let through.
TEST_F(Readers, RecruiteePayMayBeTexts) {
  const auto offer = [](std::string salary, std::string status) {
    return fmt::format(R"({{"id":1,"title":"T","status":"{}","salary":{}}})", status, salary);
  };
  const auto jobs =
      read({"recruitee", "Acme-Inc", ""},
           {R"({"offers":[)" + offer(R"({"min":"50000","max":null,"currency":"eur","period":"year"})", "published") +
            "," + offer(R"({"min":"18.50","max":"abc"})", "") + "," + offer(R"({"min":{},"max":"1e300"})", "") + "," +
            offer("null", "closed") + "]}"});
  EXPECT_EQ(each(jobs, [](const auto& job) { return shown(job.Pay); }),
            (Lines{"50000-50000 EUR/year", "18-18 /", "0-9223372036854775807 /"}));
  EXPECT_EQ(jobs[0].ID, "recruitee:Acme-Inc:1");
}

// The root declares the tt prefix that the location elements need. The Teamtailor test gets its
// company "Acme" from the channel title, as its board names none.
std::string feed(const std::string& items) {
  return "<?xml version=\"1.0\" encoding=\"UTF-8\"?><rss xmlns:tt=\"x\"><channel><title>Acme</title>" + items +
         "</channel></rss>";
}

TEST_F(Readers, TeamtailorFeedsAreReadToTheirEnd) {
  const auto item = [](int id) {
    return fmt::format(
        "<item><title>Job {}</title><link>https://jobs.example.com/pt-BR/jobs/{}-x?utm=1#a</link></item>", id, id);
  };
  const auto page = [&](int from, int count) {
    std::string items;
    for (int i = 0; i < count; ++i) items += item(from + i);
    return feed(items);
  };
  // The offset is the number of items received so far: 100 + 60 = 160 for the third request. The
  // shorter second page doesn't end the reading.
  EXPECT_EQ(read({"teamtailor", "acme", ""}, {page(1, 100), page(101, 60), page(161, 3)}).size(), 163u);
  EXPECT_EQ(server->requests().at(2).Target, "/jobs.rss?offset=160");
  EXPECT_EQ(read({"teamtailor", "acme", ""}, {page(1, 80), page(1, 80)}).size(), 80u)
      << "a server that ignores the offset";
  // The first page alone passes the limit of 100'000 jobs, so its last 50 are dropped and the
  // second page isn't asked for.
  EXPECT_EQ(read({"teamtailor", "acme", ""}, {page(1, 100'050), page(200'000, 60)}).size(), 100'000u);
  EXPECT_EQ(server->requests().size(), 1u) << "nobody has so many postings";
  // Only the first of the four items is a job: the others have a link outside /jobs/, an empty
  // title, and a link without https. The later description replaces "old", and its CDATA and plain
  // text join before the markup is read. A location without a city falls back on its name, and
  // "fully" puts "Remote" in front.
  const auto jobs =
      read({"teamtailor", "acme", ""},
           {feed("<item><title> A  B "
                 "</title><link>https://jobs.example.com/jobs/7-x</link><remoteStatus>fully</"
                 "remoteStatus><pubDate>Tue, 03 Nov 2026 10:22:11 +0100</pubDate>"
                 "<tt:locations><tt:location><tt:city>Lisbon</tt:city><tt:country>Portugal</tt:country></"
                 "tt:location><tt:location><tt:name>HQ</tt:name></tt:location></tt:locations>"
                 "<description>old</description><description><![CDATA[<p>x &amp;]]> y</description></item>"
                 "<item><title>No "
                 "job</title><link>https://jobs.example.com/people/7</link></item><item><title></title><link>https://"
                 "a.com/jobs/8</link></item>"
                 "<item><title>Bad link</title><link>http://a.com/jobs/9</link></item>")});
  ASSERT_EQ(jobs.size(), 1u);
  EXPECT_EQ(jobs[0].Title + "|" + jobs[0].Company + "|" + jobs[0].Location + "|" + jobs[0].WorkMode + "|" +
                jobs[0].DescriptionText,
            "A B|Acme|Remote, Lisbon, Portugal; HQ|remote|x & y");
  EXPECT_EQ(jobs[0].PostedAt.rfc3339(), "2026-11-03T09:22:11Z");
}

TEST_F(Readers, FeedsLoadNothingAndDefineNothing) {
  const files::TemporaryFolder folder = *files::TemporaryFolder::create();
  ASSERT_TRUE(files::writeAtomic(folder.path() / "secret", "SECRET"));
  std::string bomb = "<!DOCTYPE rss [<!ENTITY a \"aaaaaaaaaa\">";
  // Entity a holds 10 characters and each of b to k repeats the one before it 8 times, so &k;
  // would expand to 10 times 8^10, over 10 billion characters. The cast to char matters: c - 1 is
  // an int and would be printed as a number.
  for (char c = 'b'; c < 'l'; ++c)
    bomb += fmt::format("<!ENTITY {} \"&{};&{};&{};&{};&{};&{};&{};&{};\">", c, char(c - 1), char(c - 1), char(c - 1),
                        char(c - 1), char(c - 1), char(c - 1), char(c - 1), char(c - 1));
  const std::string item =
      "<rss><channel><item><title>&k;</title><link>https://a.com/jobs/1</link></item></channel></rss>";
  // In order: an entity that names a local file, the nested entities, an undefined entity, a
  // document cut off, an encoding other than UTF-8, a byte that isn't valid UTF-8, and no
  // document. Each must fail while decoding, and no message may show what the file holds.
  for (const std::string& body :
       {"<!DOCTYPE rss [<!ENTITY k SYSTEM \"file://" + (folder.path() / "secret").string() + "\">]>" + item,
        bomb + "]>" + item, item, std::string("<rss><channel>"),
        std::string("<?xml version=\"1.0\" encoding=\"ISO-8859-1\"?><rss/>"), std::string("<rss>\xff</rss>"),
        std::string()}) {
    server->forget();
    server->prescribe("/jobs.rss", {.Body = body});
    const auto jobs = Client(options).List(Context(), {"teamtailor", "acme", ""}, {});
    ASSERT_FALSE(jobs) << body.substr(0, 100);
    EXPECT_TRUE(jobs.error().text().starts_with("teamtailor/acme: decode ")) << jobs.error().text();
    EXPECT_FALSE(text::contains(jobs.error().text(), "SECRET"));
  }
  // One item with 300'000 empty elements among its locations must still be read to its end and
  // give its job.
  std::string many = "<item><title>T</title><link>https://a.com/jobs/1</link><tt:locations>";
  for (int i = 0; i < 300'000; ++i) many += "<a/>";
  EXPECT_EQ(
      read({"teamtailor", "acme", ""}, {feed(many + "</tt:locations><tt:department>D</tt:department></item>")}).size(),
      1u);
}

// Postings 1 and 2 remain. The board drops 3 for another employer's host, 4 for a confidential
// one, 5 for a passed deadline and 6 because its host only begins with gupy.io. Posting 1 has its
// deadline today, which is still open, and its workplace type outweighs isRemoteWork.
TEST_F(Readers, GupyDropsWhatIsHiddenOrOver) {
  const auto posting = [](int id, std::string host, std::string more) {
    return fmt::format(
        R"({{"id":{},"name":"T","careerPageName":"Acme","jobUrl":"https://{}/job/x?jobBoardSource=y",{}}})", id, host,
        more);
  };
  const std::string body =
      R"({"data":[)" +
      posting(
          1, "acme.gupy.io",
          R"("workplaceType":"on-site","isRemoteWork":true,"city":"Recife","state":"Pernambuco","applicationDeadline":"2026-11-03")") +
      "," + posting(2, "acme.gupy.io", R"("isRemoteWork":true,"country":"BRASIL","type":"vacancy_type_talent_pool")") +
      "," + posting(3, "other.gupy.io", R"("type":"")") + "," + posting(4, "confidencial7.gupy.io", R"("type":"")") +
      "," + posting(5, "acme.gupy.io", R"("applicationDeadline":"2026-11-01T23:59:59.000Z")") + "," +
      posting(6, "gupy.io.example.com", R"("type":"")") + R"(],"pagination":{"total":6}})";
  const auto line = [](const auto& job) {
    return job.ID + " " + job.Location + " " + job.WorkMode + " " + job.EmploymentType;
  };
  EXPECT_EQ(each(read({"gupy", "ACME", "Acme"}, {body}), line),
            (Lines{"gupy:acme:1 Recife, Pernambuco, Brazil onsite ", "gupy:acme:2 Remote, Brazil remote Talent pool"}));
  EXPECT_EQ(server->requests().at(0).Target, "/api/job-search/jobs?careerPageName=Acme&jobName=&limit=100&offset=0");
  // A search isn't tied to one employer, so posting 3 counts too. q is sent as jobName, and city
  // goes through as it is.
  EXPECT_EQ(read({"gupy", "q=t&city=Recife", ""}, {body}).size(), 3u);
  EXPECT_EQ(server->requests().at(0).Target, "/api/job-search/jobs?city=Recife&jobName=t&limit=100&offset=0");
}

TEST_F(Readers, GupyIsReadToItsEndWhateverItCounts) {
  // Its total stops at 100; a page that isn't full is the last one.
  const auto page = [](int from, int count) {
    std::string postings;
    for (int id = from; id < from + count; ++id)
      postings +=
          fmt::format(R"({}{{"id":{},"name":"T","careerPageName":"#VEMPRAACME","jobUrl":"https://acme.gupy.io/job/x",)"
                      R"("description":"S&amp;OP&nbsp;&nbsp; e vendas"}})",
                      id == from ? "" : ",", id);
    return fmt::format(R"({{"data":[{}],"pagination":{{"total":100}}}})", postings);
  };
  // Both answers claim 100 in total, yet all 130 must arrive: the first page is full, so a second
  // is asked for, and its 30 postings end the reading.
  const auto jobs = read({"gupy", "acme", "#VEMPRAACME"}, {page(1, 100), page(101, 30)});
  ASSERT_EQ(jobs.size(), 130u);
  EXPECT_EQ(jobs[129].Company + "|" + jobs[129].BoardName + "|" + jobs[129].DescriptionText,
            "Acme|#VEMPRAACME|S&OP e vendas");
  // Slogans give way to a name made from the host: "Vem pra Acme" on grupo-acme gives "Grupo
  // Acme", and the slogan is taken out of the host vempraacme too. "Vemax Ltda" shares only its
  // first letters with a slogan and stays.
  for (const auto& [name, host, company] :
       std::vector<std::array<std::string, 3>>{{"Grupo Acme", "acme", "Grupo Acme"},
                                               {"Vem pra Acme", "grupo-acme", "Grupo Acme"},
                                               {"Carreiras Acme", "vempraacme", "Acme"},
                                               {"Vemax Ltda", "vemax", "Vemax Ltda"}})
    EXPECT_EQ(read({"gupy", "q=t", ""}, {fmt::format(R"({{"data":[{{"id":1,"name":"T","careerPageName":"{}",)"
                                                     R"("jobUrl":"https://{}.gupy.io/job/x"}}]}})",
                                                     name, host)})
                  .at(0)
                  .Company,
              company);
}

// Three of the seven postings remain. abd is dropped for a redirect to a foreign host, 0 is no
// usable id, 13 is internal and 14 is past its due date. A range that starts at 0 takes its end
// for both, 5000.4 giving 5000; one that runs backwards, 6000 to 5000, costs posting 15 its pay
// but not its place in the list.
TEST_F(Readers, SolidesLinksPayAndEnvelope) {
  const auto posting = [](std::string id, std::string more) {
    return fmt::format(R"({{"id":{},"title":"T","slug":"acme"{}}})", id, more);
  };
  const std::string list =
      "[" +
      posting(
          "12",
          R"(,"salary":{"showRangeToApplicant":true,"initialRange":0,"finalRange":5000.4},"city":{"name":"SÃO JOSÉ DOS CAMPOS"},"hardSkills":[{"name":" SQL "},{"name":""}])") +
      "," + posting(R"("abc")", R"(,"publishers":{"rhgestor":{"redirectUrl":"https://acme.rhgestor.com.br/v/abc"}})") +
      "," + posting(R"("abd")", R"(,"publishers":{"rhgestor":{"redirectUrl":"https://evil.example.com/"}})") + "," +
      posting("0", "") + "," + posting("13", R"(,"type":"Interna")") + "," +
      posting("14", R"(,"date":{"due":"2026-11-01","show":true})") + "," +
      posting("15", R"(,"salary":{"showRangeToApplicant":true,"initialRange":6000,"finalRange":5000})") + "]";
  const auto line = [](const auto& job) { return job.URL + " " + shown(job.Pay); };
  const Lines want{"https://acme.vagas.solides.com.br/vaga/12 5000-5000 BRL/month",
                   "https://acme.rhgestor.com.br/v/abc ", "https://acme.vagas.solides.com.br/vaga/15 "};
  const auto jobs = read({"solides", "acme", ""}, {R"({"totalPages":1,"data":)" + list + "}"});
  EXPECT_EQ(each(jobs, line), want);
  // The two fields are joined without a separator, hence "BrazilRequisitos". The city in capitals
  // is recased with "dos" kept small, and the skill with a blank name leaves no bullet.
  EXPECT_EQ(jobs[0].Location + jobs[0].DescriptionText, "São José dos Campos, BrazilRequisitos:\n• SQL");
  EXPECT_EQ(each(read({"solides", "acme", ""}, {R"({"data":{"totalPages":1,"data":)" + list + "}}"}), line), want)
      << "one level deeper";
}

// Posting 3 is missing because "Published" isn't the exact word. Posting 2 names no country: its
// place falls back on Brazil, but its pay gets no currency. Its small "sp" isn't cut off as a
// state code, while the separate region "sp" of posting 1 becomes São Paulo.
TEST_F(Readers, QuickinPlacesAndPay) {
  const auto posting = [](char id, std::string more) {
    return fmt::format(R"({{"_id":"5F000000000000000000000{}","title":"T",{}}})", id, more);
  };
  const auto jobs = read(
      {"quickin", "Acme", ""},
      {R"({"pages":1,"docs":[)" +
       posting('1', R"("city":"Campinas/SP","region":"sp","country":"Brasil","remuneration":"4500.5")") + "," +
       posting('2', R"("city":"Itu - sp","region":"","remuneration":10,"remuneration_period":"hour")") + "," +
       posting('3', R"("city":"Lisboa","country":"PT","publicate":"Published")") + "," +
       posting('4', R"("city":"LISBOA","country":"PT","workplace_type":"remote","publicate":"published")") + "]}"});
  // The ids have 24 characters, so substr(23) leaves the last one, which tells the postings apart.
  EXPECT_EQ(
      each(jobs, [](const auto& job) { return job.ExternalID.substr(23) + " " + job.Location + " " + shown(job.Pay); }),
      (Lines{"1 Campinas, São Paulo, Brazil 4501-4501 BRL/month", "2 Itu - sp, Brazil 10-10 /hour",
             "4 Remote, Lisboa, Portugal "}));
}

// Status 400 alone doesn't decide. With a body that names the tenant and has an empty jobsPage it
// is a board without postings; a body with just a message, or one that isn't JSON, stays an error
// that carries the 400.
TEST_F(Readers, InhireNamesATenantWithoutPostingsInAFailure) {
  EXPECT_TRUE(read({"inhire", "acme", ""}, {R"({"tenantName":"Acme","jobsPage":[]})"}, 400).empty());
  EXPECT_EQ(server->requests().at(0).header("X-Tenant"), "acme");
  for (const char* body : {R"({"message":"no"})", "<html>"}) {
    server->prescribe("/*", {.Status = 400, .Body = body});
    const auto refused = Client(options).List(Context(), {"inhire", "acme", ""}, {});
    ASSERT_FALSE(refused);
    EXPECT_EQ(refused.error().as<StatusError>()->Code, 400);
  }
}

TEST_F(Readers, RecruteiListsAndDetails) {
  // The link of posting 12 carries its id, so it is kept, and its "other" becomes the board in the
  // job's id. The link of 13 ends in 99, so its URL is built from the board's slug, the id and the
  // posting's slug. "R$ 5.000,00" is read the Brazilian way, as 5000.
  const auto jobs = read({"recrutei", "Acme/Vagas", ""}, {R"({"data":{"vacancies":[{"department":"TI","items":[
      {"id":12,"title":"T","remote":2,"salary":"R$ 5.000,00","location":["CURITIBA","PR","Brasil"],"public_link":"https://jobs.recrutei.com.br/other/vacancy/12-t"},
      {"id":13,"title":"U","remote":4,"location":"?","public_link":"https://jobs.recrutei.com.br/other/vacancy/99","slug":"u"}]}]}})"});
  EXPECT_EQ(server->requests().at(0).Method + server->requests().at(0).Target + server->requests().at(0).Body,
            "POST/api/v2/vacancies/per-departments/Acme/Vagas{}");
  EXPECT_EQ(each(jobs,
                 [](const auto& job) {
                   return job.ID + " " + job.URL + " " + job.Location + " " + job.WorkMode + " " + shown(job.Pay);
                 }),
            (Lines{"recrutei:other:12 https://jobs.recrutei.com.br/other/vacancy/12-t Remote, Curitiba, Paraná, Brazil "
                   "remote 5000-5000 BRL/month",
                   "recrutei:Acme:13 https://jobs.recrutei.com.br/Acme/vacancy/13-u Brazil unknown "}));
  const auto detail = [&](std::string more) {
    server->prescribe("/*", {.Body = R"({"id":12,"description":"<p>Oi</p>","skills":"SQL,Python",)" + more + "}"});
    return Client(options).Details(Context(), jobs[0]);
  };
  // The null city and state leave the listing's place as it was. The date is read day first and in
  // Brazilian time: 5 March, 14:30 at -03:00, is 17:30 in UTC. An expired_at 22 hours before the
  // clock's time still counts as open.
  const auto open = detail(
      R"("city":null,"state":null,"remote":1,"published_at":"05/03/2024 14:30:00","expired_at":"2026-11-02T12:00:00Z","vacancy_status_id":1)");
  ASSERT_TRUE(open) << open.error().text();
  EXPECT_EQ(open->Location + "|" + open->PostedAt.rfc3339() + "|" + open->DescriptionText,
            "Remote, Curitiba, Paraná, Brazil|2024-03-05T17:30:00Z|Oi\n\nCompetências: SQL,Python");
  // Each of these closes the posting on its own. The date here is more than two days back, unlike
  // the one above.
  for (const char* closed : {R"("vacancy_status_id":2)", R"("expired":true)", R"("recruitment_type":"Internal")",
                             R"("expired_at":"2026-11-01")"})
    EXPECT_TRUE(detail(closed).error().is(ErrPostingClosed)) << closed;
}

// "&A;" and the bare "&" of "AT&T" are no entities, so they stay as written. The company part of
// the id is made from the name before decoding, hence "johnson-amp-johnson"; decoding first would
// change the ids.
TEST_F(Readers, NamesMeanWhatTheirPagesShow) {
  const auto jobs = read(
      {"jobicy", "all", ""},
      {R"({"jobs":[{"id":1,"url":"https://jobicy.com/jobs/1","jobTitle":"Sales &#8211; R&amp;D","companyName":"Johnson &amp; Johnson"},
      {"id":2,"url":"https://jobicy.com/jobs/2","jobTitle":"Q&A; lead","companyName":"AT&T"}]})"});
  EXPECT_EQ(each(jobs, [](const auto& job) { return job.ID + "|" + job.Title + "|" + job.Company; }),
            (Lines{"jobicy:johnson-amp-johnson:1|Sales – R&D|Johnson & Johnson", "jobicy:at-t:2|Q&A; lead|AT&T"}));
}

TEST_F(Readers, RemoteFeedsOfManyEmployers) {
  // The first element is a notice and no posting, and posting 9 links to another host; neither
  // gives a job. The garbled company is repaired and gives the slug "sao-cafe". A maximum of 0
  // takes the minimum, while 5000 to 8000 gives no pay at all. The apply link is the posting's own
  // page, not apply_url.
  const auto ok = read({"remoteok", "all", ""}, {R"([{"legal":"terms"},
      {"id":"7","company":"SÃ£o CafÃ©","position":"Dev","location":"worldwide","salary_min":60000,"salary_max":0,"url":"https://remoteOK.com/remote-jobs/x-7","apply_url":"https://employer.com"},
      {"id":8,"company":"Ünïcode Labs, Inc.","position":"Dev","location":"Remote","salary_min":5000,"salary_max":8000,"url":"https://remoteok.com/8"},
      {"id":9,"company":"X","position":"Dev","url":"https://elsewhere.com/9"}])"});
  EXPECT_EQ(each(ok,
                 [](const auto& job) {
                   return job.ID + " " + job.Company + " " + job.Location + " " + job.ApplyURL + " " + shown(job.Pay);
                 }),
            (Lines{"remoteok:sao-cafe:7 São Café Worldwide https://remoteok.com/remote-jobs/x-7 60000-60000 USD/year",
                   "remoteok:unicode-labs-inc:8 Ünïcode Labs, Inc. Remote https://remoteok.com/8 "}));

  // The part before the colon is the employer; a title without one gives "company" in the id.
  // Flags and the time zone are taken out of the countries, and "Only" out of the region. The
  // first item has its address in guid, and the last is dropped, as its address isn't under
  // /remote-jobs/.
  const auto wwr =
      read({"weworkremotely", "remote-design-jobs", ""},
           {feed("<item><title>Acme Corp: Senior Designer</title><country>🇺🇸 United States (UTC-3), and 🇨🇦 "
                 "Canada</country><type>Full-Time</type><pubDate>Tue, 03 Nov 2026 10:00:00 "
                 "+0000</pubDate><guid>https://weworkremotely.com/remote-jobs/acme-designer</guid></item>"
                 "<item><title>Solo</title><region>Europe "
                 "Only</region><link>https://weworkremotely.com/remote-jobs/solo</link></item>"
                 "<item><title>Anywhere</title><region>Anywhere in the "
                 "World</region><link>https://weworkremotely.com/remote-jobs/any</link></item>"
                 "<item><title>Elsewhere</title><link>https://weworkremotely.com/companies/x</link></item>")});
  EXPECT_EQ(server->requests().at(0).Target, "/categories/remote-design-jobs.rss");
  EXPECT_EQ(
      each(wwr,
           [](const auto& job) { return job.ID + "|" + job.Title + "|" + job.Location + "|" + job.EmploymentType; }),
      (Lines{"weworkremotely:acme-corp:acme-designer|Senior Designer|United States; Canada|Full-time",
             "weworkremotely:company:solo|Solo|Europe|", "weworkremotely:company:any|Anywhere|Worldwide|"}));

  const auto jobicy = read(
      {"jobicy", "geo=brazil", ""},
      {R"({"jobs":[{"id":1,"url":"https://jobicy.com/jobs/1","jobTitle":"T","companyName":"A","jobGeo":"Argentina,  Brazil, LATAM","jobType":["Full-Time"]}],"hasMore":true,"nextCursor":null})"});
  EXPECT_EQ(server->requests().size(), 1u) << "more, but no way to ask for it";
  EXPECT_EQ(jobicy.at(0).Location, "Brazil; Argentina; LATAM");

  // pubDate is in seconds. The second item has expired, and the third has an address without an
  // employer. A weekly salary gives no pay, and a missing location reads as Worldwide.
  const auto himalayas = read(
      {"himalayas", "q=dev", ""},
      {R"({"jobs":[{"title":"T","companyName":"A","guid":"https://himalayas.app/companies/acme/jobs/dev","pubDate":1793700000,"expiryDate":1798884000,"minSalary":10,"salaryPeriod":"weekly"},
      {"title":"T","guid":"https://himalayas.app/companies/acme/jobs/old","expiryDate":1700000000},{"title":"T","guid":"https://himalayas.app/jobs/x"}]})"});
  EXPECT_EQ(
      each(himalayas,
           [](const auto& job) { return job.ID + " " + job.Location + " " + job.PostedAt.rfc3339() + shown(job.Pay); }),
      Lines{"himalayas:acme:dev Worldwide 2026-11-03T10:00:00Z"});
}

// The id comes from the path's end, as in Dev_R1; /job/Dev has none there, so the bullet field R7
// serves. The repeated R1 and the empty path are dropped. "30+ days ago" counts as 30 days before
// 2026-11-03, which is 2026-10-04, and a missing date gives the zero time.
TEST_F(Readers, WorkdayDatesPlacesAndSearches) {
  const auto posting = [](std::string path, std::string posted) {
    return fmt::format(R"({{"title":"T","externalPath":"{}","postedOn":"{}","bulletFields":["R7"]}})", path, posted);
  };
  const auto jobs =
      read({"workday", "acme.wd5/X", ""},
           {R"({"total":3,"jobPostings":[)" + posting("/job/New-York---Remote/Dev_R1", "Posted Yesterday") + "," +
            posting("/job/Dev", "posted 30+ days ago") + "," + posting("/job/New-York---Remote/Dev_R1", "") + "," +
            posting("/job/São Paulo/100% Dev_R2", "") + "," + posting("", "") + "]}"});
  // The place is read from the path, and /job/Dev has none, which leaves two spaces in its line.
  // In the URL the space, the "ã" and the percent sign are escaped, the last as %25.
  EXPECT_EQ(
      each(jobs,
           [](const auto& job) { return job.ID + " " + job.URL + " " + job.Location + " " + job.PostedAt.rfc3339(); }),
      (Lines{
          "workday:acme.wd5/X:R1 https://acme.wd5.myworkdayjobs.com/X/job/New-York---Remote/Dev_R1 New York - "
          "Remote 2026-11-02T00:00:00Z",
          "workday:acme.wd5/X:R7 https://acme.wd5.myworkdayjobs.com/X/job/Dev  2026-10-04T00:00:00Z",
          "workday:acme.wd5/X:R2 https://acme.wd5.myworkdayjobs.com/X/job/S%C3%A3o%20Paulo/100%25%20Dev_R2 São Paulo "
          "0001-01-01T00:00:00Z"}));
  EXPECT_EQ(server->requests().at(0).Body, R"({"appliedFacets":{},"limit":20,"offset":0,"searchText":""})");
}

TEST_F(Readers, WorkModesInEachSourcesWords) {
  std::string postings;
  // "Hybrid Remote" must come out as hybrid, so the word Remote alone doesn't decide, and "Field"
  // matches no mode.
  const Lines types{"Flex", "Hybrid Remote", "On Campus/Onsite", "Fully Remote", "On-site", "Field"};
  for (size_t i = 0; i < types.size(); ++i)
    postings += fmt::format(R"({}{{"title":"T","externalPath":"/job/Lisbon/T_R{}","remoteType":"{}"}})", i ? "," : "",
                            i, types[i]);
  const auto mode = [](const auto& job) { return job.WorkMode; };
  EXPECT_EQ(each(read({"workday", "acme.wd5/X", ""}, {R"({"total":6,"jobPostings":[)" + postings + "]}"}), mode),
            (Lines{"hybrid", "hybrid", "onsite", "remote", "onsite", "unknown"}));

  // Remote OK holds jobs on site, too.
  postings.clear();
  // A city needs words about remote work in the description, or the mode stays unknown; a country
  // or no place counts as remote. Each entry starts with a comma because the notice stands before
  // it.
  for (const auto& [id, place, text] : std::vector<std::tuple<int, std::string, std::string>>{
           {1, "Nassau, ", "You load and unload trucks."},
           {2, "Toronto, Toronto", "You serve our guests."},
           {3, "são paulo", "Work remotely from anywhere in Brazil."},
           {4, "Canada", "You write code."},
           {5, "", "You write code."}})
    postings += fmt::format(R"(,{{"id":{},"company":"A","position":"T","location":"{}","description":"{}",)"
                            R"("url":"https://remoteok.com/remote-jobs/{}"}})",
                            id, place, text, id);
  EXPECT_EQ(each(read({"remoteok", "all", ""}, {R"([{"legal":"terms"})" + postings + "]"}),
                 [](const auto& job) { return job.Location + ": " + job.WorkMode; }),
            (Lines{"Nassau: unknown", "Toronto: unknown", "são paulo: remote", "Canada: remote", "Remote: remote"}));
}

// Three pages of postings, all new or all known since the last reading.
TEST_F(Readers, PagesOlderThanTheLastReadingEndIt) {
  // number * 1000 + i gives each posting its own id over all pages: 01000 to 01019 for a first
  // page of 20. Where a form needs a JSON number it puts a 1 in front, since JSON allows no
  // leading zeros.
  const auto page = [](int number, int size, std::string_view form, std::string_view date) {
    Lines postings;
    for (int i = 0; i < size; ++i)
      postings.push_back(
          text::replaceAll(text::replaceAll(form, "ID", fmt::format("{:05}", number * 1000 + i)), "DATE", date));
    return text::join(postings, ",");
  };
  struct Case {
    jobs::Board board;
    int size;
    std::string before, posting, after;
    size_t requests;  // when everything is old
  };
  for (const Case& test :
       std::vector<Case>{{{"workday", "acme.wd5/X", ""},
                          20,
                          R"({"total":60,"jobPostings":[)",
                          R"({"title":"T","externalPath":"/job/X/T_ID","postedOn":"DATE"})",
                          "]}",
                          1},
                         {{"smartrecruiters", "acme", ""},
                          100,
                          R"({"totalFound":300,"content":[)",
                          R"({"id":"ID","name":"T","releasedDate":"DATE"})",
                          "]}",
                          1},
                         {{"gupy", "acme", "Acme"},
                          100,
                          R"({"pagination":{"total":300},"data":[)",
                          R"({"id":1ID,"name":"T","jobUrl":"https://acme.gupy.io/job/ID","publishedDate":"DATE"})",
                          "]}",
                          1},
                         {{"solides", "acme", ""},
                          25,
                          R"({"totalPages":3,"data":[)",
                          R"({"id":"1ID","title":"T","createdAt":"DATE"})",
                          "]}",
                          2},  // one old page may be an accident
                         {{"quickin", "acme", ""},
                          30,
                          R"({"pages":3,"docs":[)",
                          R"({"_id":"5f00000000000000000ID","title":"T","created_at":"DATE"})",
                          "]}",
                          1}}) {
    SCOPED_TRACE(test.board.Source);
    // Workday writes dates as words counted from the clock: 9 days ago is 2026-10-25, the same day
    // as the old date of the other sources.
    const bool relative = test.board.Source == "workday";
    options.BaseURLs["smartrecruiters"] = server->address();
    // Above the 300 jobs that the largest case offers, so the limit doesn't end a reading before
    // the dates or pages do.
    options.MaxJobsPerBoard = 1000;
    for (const bool old : {true, false}) {
      const std::string date = relative ? (old ? "Posted 9 Days Ago" : "Posted Today")
                                        : (old ? "2026-10-25T10:00:00Z" : "2026-11-03T09:00:00Z");
      server->forget();
      for (int number = 1; number <= 3; ++number)
        server->prescribe("/*", {.Body = test.before + page(number, test.size, test.posting, date) + test.after});
      server->prescribe("/*", {.Body = test.before + test.after});
      // listCutoff goes back to the start of the day before, 2026-10-31T00:00:00Z, so the old date
      // lies before it and the new one after.
      const auto jobs = Client(options).List(Context(), test.board, {.Since = *Time::parse("2026-11-01T12:00:00Z")});
      ASSERT_TRUE(jobs) << jobs.error().text();
      const size_t requests = old ? test.requests : 3;
      const bool looksOn = !old && test.board.Source == "gupy";  // its full pages never say that they are the last
      // looksOn adds 0 or 1: Gupy with new postings makes 3 + 1 = 4 requests, the last answered by
      // the empty page.
      EXPECT_EQ(server->requests().size(), requests + looksOn) << (old ? "old" : "new");
      EXPECT_EQ(jobs->size(), requests * size_t(test.size)) << "what was read is kept";
    }
  }
}

TEST_F(Readers, KeysStayOutOfMessages) {
  // The plus sign may be escaped in a URL, so the message is searched only for the part of the key
  // before it. REDACTED must appear too, or a message that never mentioned the key would pass.
  options.SerpAPIKey = "s3cr3t+key";
  server->prescribe("/*", {.Status = 401});
  const auto refused = Client(options).List(Context(), {"google_jobs", "q=dev", ""}, {});
  ASSERT_FALSE(refused);
  EXPECT_TRUE(text::contains(refused.error().text(), "REDACTED")) << refused.error().text();
  EXPECT_FALSE(text::contains(refused.error().text(), "s3cr3t")) << refused.error().text();
  // The link to a known job board wins over the one before it, and the job takes that board's
  // source, slug and id.
  const auto jobs = read(
      {"google_jobs", "q=dev&pages=1", ""},
      {R"({"jobs_results":[{"job_id":"a","title":"Dev","apply_options":[{"link":"https://www.linkedin.com/jobs/1"},{"link":"https://boards.greenhouse.io/acme/jobs/12"}]}]})"});
  EXPECT_EQ(jobs.at(0).ID, "greenhouse:acme:12");
}

TEST(Values, Dates) {
  // Offsets work with or without a colon, fractions of a second are kept, and an unknown zone name
  // is read as UTC. A bare date is midnight in UTC.
  for (const auto& [text, expected] :
       std::vector<std::pair<std::string, std::string>>{{"2024-05-01T10:00:00-03:00", "2024-05-01T13:00:00Z"},
                                                        {" 2024-05-01T10:00:00.5+0200 ", "2024-05-01T08:00:00.5Z"},
                                                        {"2024-05-01 10:00:00 UTC", "2024-05-01T10:00:00Z"},
                                                        {"2024-05-01 10:00:00 QXZ", "2024-05-01T10:00:00Z"},
                                                        {"2024-05-01", "2024-05-01T00:00:00Z"}})
    EXPECT_EQ(parseTime(text).rfc3339(), expected) << text;
  // A time of day without a zone is refused, unlike a bare date, and so is 30 February. A trailing
  // space doesn't count as a zone. The zero time that comes back is what listQuickin treats as an
  // unknown date.
  for (const std::string text :
       {"2024-05-01T10:00:00", "2024-02-30", "yesterday", "", "2024-05-01 10:00:00", "2024-05-01 10:00:00 "})
    EXPECT_TRUE(parseTime(text).isZero()) << text;
}

// solidesJobID takes raw JSON: a positive whole number, or a short text without a slash. The other
// inputs here give an empty id, and 65 characters are too many.
TEST(Values, PostingIDs) {
  for (const auto& [json, id] :
       std::vector<std::pair<std::string, std::string>>{{"1234", "1234"},
                                                        {" \"ab-C_9\" ", "ab-C_9"},
                                                        {"0", ""},
                                                        {"-5", ""},
                                                        {"1.5", ""},
                                                        {"\"a/b\"", ""},
                                                        {"null", ""},
                                                        {"\"" + std::string(65, 'a') + "\"", ""},
                                                        {"[1]", ""},
                                                        {"", ""}})
    EXPECT_EQ(solidesJobID(json), id) << json;
}

TEST(Values, OddOnes) {
  // The first text is UTF-8 whose bytes were read as single characters. The euro sign is no
  // Latin-1 character, so a text with it is left as a whole, and a correct text isn't touched.
  EXPECT_EQ(fixMojibake("SÃ£o Paulo"), "São Paulo");
  EXPECT_EQ(fixMojibake("SÃ£o Paulo €"), "SÃ£o Paulo €");
  EXPECT_EQ(fixMojibake("São Ângelo"), "São Ângelo");
  EXPECT_EQ(companySlug(std::string(70, 'a')).size(), 60u);
  EXPECT_EQ(companySlug(" !? "), "company");
  std::vector<std::string> places(2, "São Paulo");
  for (int i = 0; i < 200'000; ++i) places.push_back(std::to_string(i));  // takes minutes when each looks at all others
  EXPECT_TRUE(remoteLocation(places, "").starts_with("São Paulo; 0; 1; "));
  EXPECT_FALSE(remotePay("EURO", "year", 1, 2));
  EXPECT_FALSE(remotePay("USD", "weekly", 1, 2));
  // A half rounds up here, while truncated holds values beyond int64_t at its limits. A time too
  // far off gives the zero time.
  EXPECT_EQ(rounded(2.5), 3);
  EXPECT_EQ(truncated(-1e300), INT64_MIN);
  EXPECT_TRUE(unixTimeMillis(INT64_MAX).isZero());
  // 23:30 at -03:00 is already 02:30 on 2 March in UTC, and the cutoff is midnight of the day
  // before that.
  EXPECT_EQ(listCutoff(*Time::parse("2026-03-01T23:30:00-03:00")).rfc3339(), "2026-03-01T00:00:00Z");
}

}  // namespace
}  // namespace quillon::ats
