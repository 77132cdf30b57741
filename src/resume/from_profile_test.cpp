/*
 * Pins down what a plain résumé takes over from a profile, by comparing its JSON as a whole, and
 * how the language is told from a few short texts.
 */
#include "resume/from_profile.h"

#include <gtest/gtest.h>

namespace quillon::resume {
namespace {

TEST(FromProfile, CopiesWhatAResumeShows) {
  // Blanks around the name, a repeated highlight and an empty second position show that nothing is
  // trimmed, merged or dropped. The first position's id and skills and the preferences must not
  // turn up in the result.
  const auto profile = json::read<profile::Profile>(R"({
    "version": 1,
    "basics": {"name": " Ana Lima ", "email": "ana@example.com", "phone": "123", "location": "Porto", "headline": "Engineer",
               "summary": "Builds.", "links": [{"label": "site", "url": "a.example"}]},
    "experience": [{"id": "7", "company": "Acme", "title": "Engineer", "location": "Porto", "start": "2020", "end": "", "current": true,
                    "highlights": [" b ", "a", "a"], "skills": ["Go"]}, {}],
    "education": [{"school": "ISEP", "degree": "BSc", "field": "CS", "start": "2010", "end": "2013"}],
    "skills": ["Go"], "languages": [{"name": "English", "level": "Fluent"}], "certifications": ["AWS"],
    "preferences": {"aboutMe": "secret"}})");
  ASSERT_TRUE(profile);
  EXPECT_EQ(
      json::write(FromProfile(*profile)),
      R"({"name":" Ana Lima ","headline":"Engineer","contact":{"email":"ana@example.com","phone":"123","location":"Porto",)"
      R"("links":[{"label":"site","url":"a.example"}]},"summary":"Builds.","experience":[)"
      R"({"company":"Acme","title":"Engineer","location":"Porto","start":"2020","end":"","current":true,"bullets":[" b ","a","a"]},)"
      R"({"company":"","title":"","location":"","start":"","end":"","current":false,"bullets":null}],)"
      R"("education":[{"school":"ISEP","degree":"BSc","field":"CS","start":"2010","end":"2013"}],"skills":["Go"],)"
      R"("languages":[{"name":"English","level":"Fluent"}],"certifications":["AWS"],"keywords":null})");
  EXPECT_EQ(FromProfile({}), Resume());
}

TEST(FromProfile, KnowsTheLanguageThatItIsWrittenIn) {
  const auto written = [](std::string headline, std::string summary, std::string bullet) {
    return LanguageOf({.Headline = headline, .Summary = summary, .Experience = {{.Bullets = {bullet}}}});
  };
  // "em", "com" and "uma" count for Portuguese. "de" counts for nothing, as it isn't in the table.
  EXPECT_EQ(written("Gerente de Produto", "Nove anos em crédito.", "Reduzi o tempo de aprovação com uma regra."), "pt");
  EXPECT_EQ(written("Jefa de Producto", "Diez años en banca.", "Reduje el tiempo con una regla y menos pasos."), "es");
  // Three English words, "in", "the" and "of", outweigh two Portuguese ones: "da" and the "e" that
  // splitting at the hyphen makes of "e-commerce".
  EXPECT_EQ(written("Engineer", "Works in São Paulo.", "Built the e-commerce platform of Casa da Moeda."), "en");
  // No word of the table occurs, so the three counts tie at 0.
  EXPECT_EQ(written("Backend Engineer", "", "C++, SQL"), "");
}

}  // namespace
}  // namespace quillon::resume
