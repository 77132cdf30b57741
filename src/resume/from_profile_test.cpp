#include "resume/from_profile.h"

#include <gtest/gtest.h>

namespace quillon::resume {
namespace {

TEST(FromProfile, CopiesWhatAResumeShows) {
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

}  // namespace
}  // namespace quillon::resume
