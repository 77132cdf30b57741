/*
 * Makes up a job in memory, without asking any source. Title, place, work mode, text and age are
 * worked out from the number, so a run of numbers gives a varied set that can be repeated, while
 * the dates move with the clock. The number must not be negative, because its remainders index the
 * tables.
 */
#pragma once
// An invented posting of 5 kB, for benchmarks that need tens of thousands; the same for the same board and number.
#include <random>

#include "jobs/jobs.h"

namespace quillon::jobs {

inline Job SamplePosting(const std::string& board, int number) {
  static constexpr std::string_view vocabulary[] = {"services",  "distributed", "team",     "experience", "C++",
                                                    "databases", "customers",   "we",       "build",      "platform",
                                                    "cloud",     "with",        "reliable", "years",      "lead",
                                                    "product",   "remote",      "and",      "pipelines",  "the"};
  static constexpr std::string_view titles[] = {"Backend Engineer",  "Senior Backend Engineer",
                                                "Product Designer",  "Account Executive",
                                                "Data Engineer",     "Staff Software Engineer",
                                                "Recruiter",         "Nurse",
                                                "Platform Engineer", "Sales Manager"};
  static constexpr std::string_view places[] = {"Lisbon, Portugal", "Tokyo, Japan", "Remote", "Berlin, Germany",
                                                "São Paulo, Brazil"};
  Job job{.Source = "greenhouse", .Company = board, .BoardSlug = board, .ExternalID = std::to_string(number)};
  job.ID = fmt::format("greenhouse:{}:{}", board, number);
  job.Title = fmt::format("{} {}", titles[number % 10], number % 97);
  // Dividing by ten first lets each title meet each place: 37 gives "Nurse 37" in Berlin, 47 gives
  // "Nurse 47" in São Paulo.
  job.Location = places[number / 10 % 5];
  job.WorkMode = number % 3 ? "onsite" : "";
  std::mt19937 random{unsigned(number)};
  // The length is checked before each word, so the text ends between 4600 and 4612 bytes. About
  // one word in twelve ends a sentence.
  while (job.DescriptionText.size() < 4600)
    job.DescriptionText.append(vocabulary[random() % std::size(vocabulary)]).append(random() % 12 ? " " : ". ");
  job.URL = "https://example.com/" + job.ID;
  job.PostedAt = Time::now() - std::chrono::hours(number % 2000);
  job.FetchedAt = Time::now();
  return job;
}

}  // namespace quillon::jobs
