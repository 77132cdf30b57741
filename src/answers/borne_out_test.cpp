#include <gtest/gtest.h>

#include "answers/for_service.h"
#include "answers/intents.h"
#include "answers/test_candidate.h"

namespace quillon::answers {
namespace {

// What a service has answered in the name of a data analyst of eight years, three of them in a hospital.
TEST(BorneOut, NobodySaysMoreOfHimThanHisProfile) {
  profile::Profile analyst = candidate();
  analyst.Skills = {"SQL", "Power BI"};
  analyst.Experience = {{.Company = "Initech",
                         .Title = "Data Analyst",
                         .Start = "2018-01",
                         .End = "2023-01",
                         .Highlights = {"Wrote reports with SQL"}},
                        {.Company = "Saint Anne",
                         .Title = "Data Analyst",
                         .Start = "2023-02",
                         .End = "2026-02",
                         .Highlights = {"Reports for healthcare", "On the evening shift", "Drove the company car"}}};
  struct Case {
    const char *question, *type, *answer;
    bool holds;
  };
  const Case cases[] = {
      {"How many years of professional experience do you have?", "text", "8", true},
      {"How many years of professional experience do you have?", "text", "12", false},
      {"How many years of experience do you have in healthcare?", "text", "3", true},
      {"How many years of experience do you have in healthcare?", "text", "8", false},
      {"How many years of retail experience do you have?", "select", "6 or more", false},
      {"How many years of nursing experience do you have?", "text", "8", false},
      {"How many years of experience do you have with SQL?", "select", "3-5 years", true},
      {"Do you have experience with Kubernetes?", "radio", "Yes", false},
      {"Do you have experience with Power BI?", "radio", "Yes", true},
      {"Can you work on the evening shift?", "radio", "Yes", false},
      {"Do you own a car?", "radio", "Yes", false},
      {"Would you like to work in healthcare?", "radio", "Yes", false},
  };
  for (const auto& [question, type, answer, holds] : cases)
    EXPECT_EQ(BorneOut({.Label = question, .FieldType = type, .Value = answer, .Source = "llm"}, analyst,
                       *Time::parse("2026-03-01T00:00:00Z")),
              holds)
        << question << " " << answer;
}

}  // namespace
}  // namespace quillon::answers
