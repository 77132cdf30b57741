// The pure half. What goes wrong here picks the wrong person or company, or lets a text through that LinkedIn cuts.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "base/text.h"
#include "linkedin/page_internal.h"
#include "linkedin/people.h"
#include "linkedin/task.h"

namespace quillon::linkedin {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

// Each case names a part of the message that must come back; the rest of the wording is left open.
// The first two stand on either side of the limit: 220 characters pass, 221 don't.
TEST(Tasks, AreRefusedBeforeAnythingOpens) {
  const std::string person = "https://www.linkedin.com/in/rita-campos";
  struct Case {
    Task task;
    std::string_view refusal;  // empty: fine
  };
  // Whether Save is accepted depends on the kind: a skill passes with it, a language or an
  // invitation doesn't. A bare invitation passes with an address and no text. "/in/me/" is refused
  // although it has the shape of a profile address.
  const Case cases[] = {
      {{.Kind = "headline", .Text = std::string(220, 'x')}, ""},
      {{.Kind = "headline", .Text = std::string(221, 'x')}, "221 characters; LinkedIn allows at most 220"},
      {{.Kind = "about", .Text = " \n"}, "no text"},
      {{.Kind = "skills", .Text = "x"}, "unknown LinkedIn step \"skills\""},
      {{.Kind = "experience", .Text = "x", .Title = "Engineer"}, "has no company"},
      {{.Kind = "skill", .Text = "Rust", .Save = true}, ""},
      {{.Kind = "language", .Text = "Spanish", .Save = true}, "your own choice"},
      {{.Kind = "invite", .Text = "Hello", .ProfileURL = person, .Save = true}, "your own choice"},
      {{.Kind = "invite", .Text = "Hello", .ProfileURL = "https://www.linkedin.com/in/me/"}, "profile address"},
      {{.Kind = "message", .Text = "Hello", .ProfileURL = "https://www.linkedin.com/company/acme"}, "profile address"},
      {{.Kind = "invite_bare", .ProfileURL = person}, ""},
      {{.Kind = "internal_mobility"}, ""},
  };
  for (const Case& each : cases) {
    const auto checked = CheckTask(each.task);
    // Any text contains an empty refusal, so the fine cases need a check of their own. In the
    // other branch a task that passes gives "", which fails the match instead of reading an error
    // that isn't there.
    if (each.refusal.empty())
      EXPECT_TRUE(checked) << each.task.Kind << ": " << checked.error().text();
    else
      EXPECT_THAT(checked ? "" : checked.error().text(), HasSubstr(std::string(each.refusal))) << each.task.Kind;
  }
}

// The scores by hand: C has 10 for the recruiter, 3 for the country, 2 for technical and 1 for
// fintech, 16 in all; D has 10 and 5 for the city, 15; B 10; A 5; E 0. C gets nothing for the
// city, as "Lisboa" isn't "Lisbon", and still comes first.
TEST(People, AreRankedByWhatTheyDoAndWhereTheyAre) {
  const std::vector<Person> people{
      {.Name = "A", .Headline = "Engineering Manager", .Location = "Lisbon, Portugal"},
      {.Name = "B", .Headline = "Talent Partner", .Location = "Berlin, Germany"},
      {.Name = "C", .Headline = "Technical Recruiter | Fintech", .Location = "Lisboa, Portugal"},
      {.Name = "D", .Headline = "Recrutadora Sênior", .Location = "LISBON, Portugal"},
      {.Name = "E", .Headline = "Peoplesoft developer"}};
  const auto ranked = Rank(people, "Lisbon", "Portugal", "", "fintech OR recruiter");
  std::string order;
  for (const Ranked& one : ranked) order += one.Name;
  EXPECT_EQ(order, "CDBAE");
  EXPECT_TRUE(ranked[0].Technical && !ranked[0].Low && ranked[0].Title == "recruiter");
  EXPECT_THAT(ranked[0].Reasons, testing::Contains(HasSubstr("fintech")));
  // "Peoplesoft" doesn't count as "people", and "engineering" without a recruiting word beside it
  // doesn't count at all.
  for (const Ranked& one : ranked) EXPECT_EQ(one.Low && one.Uncertain, one.Name == "A" || one.Name == "E") << one.Name;
}

TEST(People, AndCompaniesAreKnownByTheirNames) {
  // The first two both come down to "mare ltda". "Mare" lacks a word and is left out, as the whole
  // name has to agree.
  const std::vector<CompanyHit> hits{{"Maré, Ltda.", "mare", ""}, {"MARE LTDA", "mare-2", ""}, {"Mare", "mare-3", ""}};
  const auto alike = NamedLike(hits, "mare ltda");
  ASSERT_EQ(alike.size(), 2u);
  EXPECT_EQ(alike[1].Slug, "mare-2");
  EXPECT_TRUE(NamedLike(hits, "  ").empty());

  EXPECT_EQ(SlugFromURL("https://www.linkedin.com/in/jo%C3%A3o-prado-12b4/details/?x=1"), "joão-prado-12b4");
  EXPECT_EQ(SlugFromURL("https://www.linkedin.com/company/acme/"), "");
  EXPECT_EQ(SplitLocation(" Lisbon, , Portugal").Country, "Portugal");
  EXPECT_EQ(SplitLocation("Lisbon").Country, "");
}

TEST(People, KeepTheirNameHoweverItIsWritten) {
  // Both orders are asked, since the answer mustn't depend on which name comes first. "P." stands
  // for "Prado", and middle or last names missing on one side don't speak against it.
  for (const auto& [one, other] : {std::pair("Rita Campos", "RITA  CAMPOS 🚀"),
                                   {"Rita Campos", "Dr. Rita Campos Silva, MBA (she/her)"},
                                   {"Rita Campos Silva", "Rita Silva"},
                                   {"João P.", "Joao Prado"},
                                   {"Rita", "Rita Campos"},
                                   {"", "Rita Campos"}})
    EXPECT_TRUE(SamePerson(one, other) && SamePerson(other, one)) << one << ", " << other;
  // One shared word isn't enough, nor two of three: "Souza" finds nothing in "Ana Paula Lima".
  for (const auto& [one, other] : {std::pair("Rita Campos", "João Prado"),
                                   {"Rita Campos", "Rita Prado"},
                                   {"Rita Campos", "João Campos"},
                                   {"Ana Paula Souza", "Ana Paula Lima"},
                                   {"Ana Ana", "Ana Lima"}})
    EXPECT_FALSE(SamePerson(one, other) || SamePerson(other, one)) << one << ", " << other;
}

TEST(People, AreOthersOnlyWhenTheirNamesArePlainlyOthers) {
  // Not all of these are one person to SamePerson: "Anna Kessler" and "Anna Braun" fail there, and
  // the shared given name alone keeps them from being two people here.
  for (const auto& [one, other] : {std::pair("Anna Kessler", "Anna Kessler"),
                                   {"Anna Kessler", ""},
                                   {"Anna Kessler", "KESSLER, ANNA"},
                                   {"Anna Kessler", "Kessler Anna"},
                                   {"Anna Kessler", "Anna Braun"},
                                   {"Anna Kessler", "Anna Maria Kessler-Braun, CKA"},
                                   {"Anna Kessler", "A. Kessler"},
                                   {"Marta Figueiredo", "Dra. Marta S. de Figueiredo (ela)"},
                                   {"João Pedro Álves", "Pedro Alves Lima"},
                                   {"Joao Alves", "João Álves"},
                                   {"Jörg Strauß", "Joerg Strauss"},
                                   {"Łukasz Nowak", "Lukasz Nowak"},
                                   {"Alex Reis", "Alexandra Moura Reis"},
                                   {"nora vale 8b12a3", "Nora Vale"}})
    EXPECT_FALSE(AnotherPerson(one, other) || AnotherPerson(other, one)) << one << ", " << other;
  // Shared surnames don't make one person: Rita and João Campos Silva differ. "Alex" stands for
  // "Alexandra" only beside a common surname, and here Reis meets Moura, while the pair above has
  // Reis on both sides.
  for (const auto& [one, other] : {std::pair("Anna Kessler", "Nora Vale"),
                                   {"Marta Figueiredo", "Nora Vale"},
                                   {"Rita Campos Silva", "João Campos Silva"},
                                   {"Rita Thomas", "Thomas Reis"},
                                   {"A. Kessler", "Anna Braun"},
                                   {"Alex Reis", "Alexandra Moura"},
                                   {"Marta Figueiredo", "Maria Figueiredo"}})
    EXPECT_TRUE(AnotherPerson(one, other) && AnotherPerson(other, one)) << one << ", " << other;
}

TEST(Reads, UnderstandHowLinkedInCounts) {
  // The names and the number add up: two names and "3 other" make 5, two and "mais 12" make 14.
  // The comma in "1,203" parts thousands, not names.
  for (const auto& [words, count] : {std::pair("Ana Reis is a mutual connection", 1),
                                     {"Ana Reis e Ivo Melo são conexões em comum", 2},
                                     {"Ana Reis, Ivo Melo and 3 other mutual connections", 5},
                                     {"Ana Reis, Ivo Melo e mais 12 conexões em comum", 14},
                                     {"1,203 mutual connections", 1203},
                                     {"", 0}})
    EXPECT_EQ(MutualCount(words), count) << words;
  const Time now = *Time::parse("2026-12-25T12:00:00Z");
  for (const auto& [words, time] : {std::pair("2 days ago", "2026-12-23T12:00:00Z"),
                                    {"há 5 horas", "2026-12-25T07:00:00Z"},
                                    {"Reposted 1 week ago", "2026-12-18T12:00:00Z"},
                                    {"há 1 mês", "2026-11-25T12:00:00Z"}})
    EXPECT_EQ(PostedAt(words, now).rfc3339(), time) << words;
  EXPECT_TRUE(PostedAt("Promoted", now).isZero());
}

TEST(Diagnostics, KeepTheNewestFive) {
  const auto folder = *files::TemporaryFolder::create();
  // Not made yet: collecting must find none here, and the first save makes it.
  const auto place = folder.path() / "diagnostics";
  EXPECT_EQ(Diagnostics(place)->Count, 0);
  for (int i = 0; i < 7; ++i) {
    // The kinds alternate so that a sort by the whole name would fail: the "stats" files would all
    // come before the "people" ones, and second 5 before second 6.
    const Diagnostic one{.What = i % 2 ? "stats" : "people", .At = Time::fromUnix(i), .Page = "other"};
    ASSERT_TRUE(SaveDiagnostic(place, one));
  }
  const auto all = *Diagnostics(place);
  // Saving 5 removes 0 and saving 6 removes 1, so 6 down to 2 are left.
  EXPECT_EQ(all.Count, 5);
  const auto value = *json::read<json::Value>(all.Text);
  EXPECT_EQ(value["quillonLinkedInDiagnostics"][size_t(0)]["at"].string(), "1970-01-01T00:00:06Z");
  EXPECT_EQ(value["quillonLinkedInDiagnostics"][size_t(4)]["at"].string(), "1970-01-01T00:00:02Z");
}

}  // namespace
}  // namespace quillon::linkedin
