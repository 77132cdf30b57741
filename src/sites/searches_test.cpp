/*
 * Checks the search parsers and the slug rules by comparing text. outcome() turns a parsed search
 * or its failure into one string, so good and bad slugs can share a table and the wording of
 * failures is tested too. The later tests cover the slugs of single boards and how a job takes
 * over the spelling of a board the user already has. No test depends on another.
 */
#include "sites/searches.h"

#include <gtest/gtest.h>

#include "sites/slugs.h"

namespace quillon::sites {
namespace {

template <class Parsed>
std::string outcome(const Result<Parsed>& parsed) {
  if (!parsed) return parsed.error().text();
  // Chosen at compile time: types with Slug() show their canonical text, while PortalSearch has
  // none and shows its four fields. The branch not taken isn't instantiated, so the missing method
  // is no error.
  if constexpr (requires { parsed->Slug(); })
    return parsed->Slug();
  else
    return fmt::format("{}|{}|{}|{}", parsed->Q, parsed->City, parsed->State, parsed->Remote);
}

// Repeats whole strings, not chars, so it can build text from "é", which takes two bytes.
std::string many(std::string_view text, int times) {
  std::string out;
  while (times-- > 0) out += text;
  return out;
}

TEST(Searches, GoogleJobsSlugsHaveOneForm) {
  // Expected slugs have their keys in alphabetical order, whatever order they came in, and name
  // the page count even when it was left out. The pair of 200 and 201 "é" shows that the limit
  // counts characters: 200 of them are 400 bytes and still pass.
  const std::pair<std::string, std::string> cases[] = {
      {"q=developer&location=Berlin&gl=DE&pages=2", "gl=de&location=Berlin&pages=2&q=developer"},
      {" q=a%09b%0Ac+&pages=", "pages=2&q=a+b+c"},
      {"q=x&q=y&lrad=0&hl=pt-BR", "hl=pt-br&pages=2&q=y"},
      {"q=" + many("é", 200), "pages=2&q=" + many("%C3%A9", 200)},
      {"q=" + many("é", 201), "ats: google_jobs search: q must be at most 200 characters"},
      {"location=Berlin", "ats: google_jobs search: q (the search query) is required"},
      {"q=a%01", "ats: google_jobs search: q has control characters"},
      {"q=a%FF", "ats: google_jobs search: q has control characters"},
      {"q=a&GL=de", "ats: google_jobs search: unknown parameter \"GL\""},
      {"q=a&gl=deu", "ats: google_jobs search: gl must be a two-letter country code, like de or us"},
      {"q=a&lrad=-1", "ats: google_jobs search: lrad must be 0 (unset) to 500 km"},
      {"q=a&lrad=ten", "ats: google_jobs search: lrad must be a whole number"},
      {"q=a&pages=0", "ats: google_jobs search: pages must be 1-10"},
      {"q=a&pages=11", "ats: google_jobs search: pages must be 1-10"},
      {"q=a;b", "ats: google_jobs search \"q=a;b\" is not a query string: invalid semicolon separator in query"},
  };
  for (const auto& [slug, want] : cases) EXPECT_EQ(outcome(ParseGoogleJobsSearch(slug)), want) << slug;
  // Built by hand and not normalized, so Pages is still 0 and is left out of the JSON with the
  // other unset fields.
  GoogleJobsSearch search{.Q = "Dev"};
  EXPECT_EQ(json::write(search), R"({"q":"Dev"})");
  GoogleJobsSearch same{.Q = "dev"};
  // The keys ignore the case of the words, though the slugs of these two searches differ.
  EXPECT_EQ(search.PageKey(1), same.PageKey(1));
  EXPECT_NE(search.PageKey(1), search.PageKey(2));
}

TEST(Searches, OfRemoteBoards) {
  // The later q replaces the first, its double space shrinks to one, and the country is raised to
  // capitals.
  EXPECT_EQ(outcome(ParseHimalayasSearch("q=designer&q=data++analyst&country=de")), "country=DE&q=data+analyst");
  EXPECT_EQ(outcome(ParseHimalayasSearch("country=bra")),
            "ats: himalayas search: country \"BRA\" is not a two-letter code");
  EXPECT_EQ(outcome(ParseHimalayasSearch("sort=recent")), "ats: himalayas search: unknown parameter \"sort\"");
  EXPECT_EQ(outcome(ParseHimalayasSearch("")), "ats: himalayas search needs words or a country");
  // "%2B" must survive the round trip: a bare plus would read as a space and "c++" would be lost.
  EXPECT_EQ(outcome(ParseJobicySearch("geo=Brazil&tag=c%2B%2B")), "geo=brazil&tag=c%2B%2B");
  // The plus reads as a space, which a Jobicy slug can't hold.
  EXPECT_EQ(outcome(ParseJobicySearch("industry=data+science")),
            "ats: jobicy search: geo and industry are Jobicy's slugs");
  EXPECT_EQ(outcome(ParseJobicySearch("tag=" + many("x", 101))),
            "ats: jobicy search tag is too long or has control characters");
  EXPECT_EQ(JobicySearch().Slug(), "all");
}

TEST(Searches, OfBrazilianPortals) {
  EXPECT_EQ(outcome(ParseGupySearch("q=desenvolvedor+backend&city=Curitiba&state=PR&remote=TRUE")),
            "desenvolvedor backend|Curitiba|PR|true");
  // An unknown word for remote means false and is not a failure, unlike an unknown key.
  EXPECT_EQ(outcome(ParseGupySearch("q=a&remote=yes")), "a|||false");
  EXPECT_EQ(outcome(ParseGupySearch("city=Curitiba")), "ats: gupy search: q (the search words) is required");
  EXPECT_EQ(outcome(ParseGupySearch("q=a&foo=1")), "ats: gupy search: unknown parameter \"foo\"");
  EXPECT_EQ(outcome(ParseSolidesSearch("q=a&city=Recife")), "ats: solides search: a city needs its state");
  EXPECT_EQ(outcome(ParseSolidesSearch("q=a&state=sao+paulo")),
            "ats: solides search: state \"SAO PAULO\" is not a two-letter code");
  EXPECT_EQ(outcome(ParseSolidesSearch("q=a&city=Rio,Niteroi&state=RJ")), "ats: solides search: one city only");
  EXPECT_EQ(SolidesLocations(*ParseSolidesSearch("q=a&state=sp")), "SP");
  EXPECT_EQ(SolidesLocations(*ParseSolidesSearch("q=a&city=S%C3%A3o+Paulo&state=sp")), "são paulo-sp,sao paulo-sp");
}

TEST(Slugs, AreCheckedBeforeTheyBecomeAddresses) {
  // The part before the slash is lowered, while the site keeps its capitals.
  EXPECT_EQ(ParseWorkdaySlug(" ACME.WD5/External ")->Text(), "acme.wd5/External");
  // These break the form in different ways: no "wd" part, too many digits, no site, a second
  // slash, and a space in the tenant.
  for (const char* slug : {"acme/External", "acme.wd1234/External", "acme.wd5/", "acme.wd5/a/b", "a b.wd5/X"}) {
    const auto parsed = ParseWorkdaySlug(slug);
    ASSERT_FALSE(parsed) << slug;
    // Doubled braces print as single ones in fmt, so the message holds a literal {tenant}.
    EXPECT_EQ(parsed.error().text(), fmt::format("ats: workday slug \"{}\" is not {{tenant}}.{{wdN}}/{{site}}", slug));
  }
  EXPECT_EQ(*RecruiteeCompany("Acme-Inc"), "acme-inc");
  EXPECT_EQ(RecruiteeCompany("acme_inc").error().text(), "ats: recruitee company \"acme_inc\" is not valid");
  EXPECT_EQ(*TeamtailorBoardSlug("acme.eu"), "acme.eu");
  // A region such as "eu" is valid after a company name but not alone, nor with another label
  // behind it.
  for (const char* slug : {"www", "eu", "acme.eu.x", "acme.", ".eu", "acme.12"})
    EXPECT_FALSE(TeamtailorBoardSlug(slug)) << slug;
  EXPECT_EQ(*InhireSlug("Acme-Tech"), "acme-tech");
  EXPECT_FALSE(InhireSlug("status"));
  EXPECT_EQ(RecruteiBoard("MinhaEmpresa/Vagas")->Second, "Vagas");
  for (const char* slug : {"a/b/c", "/b", "a b", "../x"}) EXPECT_FALSE(RecruteiBoard(slug)) << slug;
  EXPECT_FALSE(QuickinBoardSlug("../x"));
  EXPECT_FALSE(SmartRecruitersCompany("Acme/.."));
}

TEST(Slugs, JobsTakeTheSpellingOfTheUsersBoards) {
  // Two Lever boards differ only in case, to show which one is picked.
  const std::vector<jobs::Board> boards{{"lever", "ACME", ""}, {"lever", "acme", ""}, {"ashby", "Beta", ""}};
  // An exact match wins even though "ACME" is listed first.
  EXPECT_EQ(CanonicalSlug("lever", "acme", boards), "acme");
  // With no exact match, the spelling of a board that differs only in case is taken.
  EXPECT_EQ(CanonicalSlug("lever", "Acme", boards), "ACME");
  EXPECT_EQ(CanonicalSlug("greenhouse", "Acme", boards), "Acme");
  jobs::Job job{.ID = "ashby:beta:1", .Source = "ashby", .BoardSlug = "beta", .ExternalID = "1"};
  // The slug is part of the job's ID, so the ID has to change along with it.
  EXPECT_EQ(CanonicalJob(boards, job).ID, "ashby:Beta:1");
  // Without an external id the job comes back unchanged, its slug included.
  job.ExternalID = "";
  EXPECT_EQ(CanonicalJob(boards, job), job);
}

}  // namespace
}  // namespace quillon::sites
