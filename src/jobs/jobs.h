#pragma once
// Postings and job boards, as every part of the program hands them on: job sources fill them, the pipeline moves them,
// the database keeps them, the service and the interface receive them. Their JSON is stored and sent: it never changes.
#include <optional>
#include <string>

#include "base/json.h"

namespace quillon::jobs {

// A pay range in whole units; an end that isn't stated is 0.
struct Compensation {
  int64_t Min = 0, Max = 0;
  std::string Currency;  // ISO 4217
  std::string Interval;  // "hour", "month" or "year"
  static void fields(auto& self, auto&& field) {
    field("min", self.Min);
    field("max", self.Max);
    field("currency", self.Currency);
    field("interval", self.Interval);
  }
  bool operator==(const Compensation&) const = default;
};

struct Job {
  std::string ID;      // source, board slug and external id joined by ":"
  std::string Source;  // "greenhouse", "lever", …
  std::string Company;
  std::string BoardSlug;
  std::string ExternalID;
  std::string Title;
  std::string Location;  // as the source states it
  std::string WorkMode;  // "remote", "hybrid", "onsite" or "unknown"
  std::string Department;
  std::string EmploymentType;
  std::string DescriptionText;  // without markup
  std::string URL;              // of the posting's page
  std::string ApplyURL;
  std::optional<Compensation> Pay;
  Time PostedAt;  // the zero time when unknown
  Time FetchedAt;
  bool DetailsPending = false;  // the listing gave no full description; it must still be read
  bool FromLink = false;        // source, board and id were taken from the posting's link, not by reading the board
  std::string BoardName;        // what the board must be asked for, where that isn't the company's name
  static void fields(auto& self, auto&& field) {
    field("id", self.ID);
    field("source", self.Source);
    field("company", self.Company);
    field("boardSlug", self.BoardSlug);
    field("externalId", self.ExternalID);
    field("title", self.Title);
    field("location", self.Location);
    field("workMode", self.WorkMode);
    field("department", self.Department);
    field("employmentType", self.EmploymentType);
    field("descriptionText", self.DescriptionText);
    field("url", self.URL);
    field("applyUrl", self.ApplyURL);
    field("compensation", self.Pay, json::omitEmpty);
    field("postedAt", self.PostedAt);
    field("fetchedAt", self.FetchedAt);
    field("detailsPending", self.DetailsPending, json::omitEmpty);
    field("fromLink", self.FromLink, json::omitEmpty);
    field("boardName", self.BoardName, json::omitEmpty);
  }
  bool operator==(const Job&) const = default;
};

// Cuts off what no honest posting has: everything else goes through its texts again and again.
void Shorten(Job& job);

// One board to read. The slug is a company's board name, a search, or "all" where a source has one board.
struct Board {
  std::string Source, Slug, Company;
  static void fields(auto& self, auto&& field) {
    field("source", self.Source);
    field("slug", self.Slug);
    field("company", self.Company);
  }
  bool operator==(const Board&) const = default;
};

}  // namespace quillon::jobs
