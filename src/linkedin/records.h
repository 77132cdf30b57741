#pragma once
// What LinkedIn's pages say. All of it is text written by strangers: show it, never trust it. Names, texts and
// addresses of people never go into a log or a report.
#include <optional>
#include <string>
#include <vector>

#include "base/json.h"
#include "base/time.h"

namespace quillon::linkedin {

struct Company {
  std::string ID;  // a number; people are searched by it
  std::string Name, URL;
  static void fields(auto& self, auto&& field) {
    field("id", self.ID);
    field("name", self.Name);
    field("url", self.URL);
  }
  bool operator==(const Company&) const = default;
};

// A company among the results of a search.
struct CompanyHit {
  std::string Name;
  std::string Slug;    // its name in addresses: /company/SLUG/
  std::string Detail;  // industry and place, as the page writes them
  static void fields(auto& self, auto&& field) {
    field("name", self.Name);
    field("slug", self.Slug);
    field("detail", self.Detail);
  }
  bool operator==(const CompanyHit&) const = default;
};

// A person among the results of a search.
struct Person {
  std::string Name, Headline, Location;
  std::string Degree;   // "1st", "2nd", "3rd", or empty; the same in every language
  int64_t Mutuals = 0;  // connections in common
  std::string Snippet;  // what else the result says: "Current: Recruiter at Acme"
  std::string ProfileURL;
  static void fields(auto& self, auto&& field) {
    field("name", self.Name);
    field("headline", self.Headline);
    field("location", self.Location);
    field("degree", self.Degree);
    field("mutuals", self.Mutuals);
    field("snippet", self.Snippet);
    field("profileUrl", self.ProfileURL);
  }
  bool operator==(const Person&) const = default;
};

struct JobPosting {
  std::string URL, JobID, Title, Company, Location, Description;
  std::string ApplyURL;    // on the employer's site; empty with Easy Apply, and when the page doesn't tell it
  bool EasyApply = false;  // applied for on LinkedIn itself
  static void fields(auto& self, auto&& field) {
    field("url", self.URL);
    field("jobId", self.JobID);
    field("title", self.Title);
    field("company", self.Company);
    field("location", self.Location);
    field("description", self.Description);
    field("applyUrl", self.ApplyURL);
    field("easyApply", self.EasyApply);
  }
  bool operator==(const JobPosting&) const = default;
};

// The person whom a posting names as its hiring team.
struct JobPoster {
  std::string Name, Headline, ProfileURL;
  static void fields(auto& self, auto&& field) {
    field("name", self.Name);
    field("headline", self.Headline);
    field("profileUrl", self.ProfileURL);
  }
  bool operator==(const JobPoster&) const = default;
};

// A posting among the results of a job search.
struct JobCard {
  std::string JobID, URL, Title, Company, Location;
  std::string WorkMode;  // "remote", "hybrid", "onsite" or empty
  bool EasyApply = false;
  std::string Posted;  // as the page writes it: "2 days ago"
  Time PostedAt;       // about then; zero when the page doesn't say
  static void fields(auto& self, auto&& field) {
    field("jobId", self.JobID);
    field("url", self.URL);
    field("title", self.Title);
    field("company", self.Company);
    field("location", self.Location);
    field("workMode", self.WorkMode);
    field("easyApply", self.EasyApply);
    field("posted", self.Posted);
    field("postedAt", self.PostedAt);
  }
  bool operator==(const JobCard&) const = default;
};

struct JobSearch {
  std::string URL;
  std::vector<JobCard> Cards;
  int64_t NotLoaded = 0;  // results that LinkedIn fills in once the user scrolls to them
  static void fields(auto& self, auto&& field) {
    field("url", self.URL);
    field("cards", self.Cards);
    field("notLoaded", self.NotLoaded);
  }
};

// The people on the user's page of connections, or of invitations that wait for an answer.
struct NetworkPage {
  std::string Kind;                   // "connections" or "sent"
  std::vector<std::string> Profiles;  // their names in addresses: /in/NAME/
  static void fields(auto& self, auto&& field) {
    field("kind", self.Kind);
    field("profiles", self.Profiles);
  }
};

// The user's numbers; absent where a page didn't show one.
struct Stats {
  std::optional<int64_t> ProfileViews, SearchAppearances, PostImpressions, Connections, Followers;
  static void fields(auto& self, auto&& field) {
    field("profileViews", self.ProfileViews);
    field("searchAppearances", self.SearchAppearances);
    field("postImpressions", self.PostImpressions);
    field("connections", self.Connections);
    field("followers", self.Followers);
  }
  bool operator==(const Stats&) const = default;
};
struct StatsReport {
  linkedin::Stats Stats;
  std::vector<std::string> Missing;  // the JSON names of the absent ones
  static void fields(auto& self, auto&& field) {
    linkedin::Stats::fields(self.Stats, field);
    field("missing", self.Missing);
  }
};

// The text of the user's own profile.
struct ProfileText {
  std::string Text;        // its pages one after the other, each section under its heading
  std::string ProfileURL;  // https://www.linkedin.com/in/NAME
};

}  // namespace quillon::linkedin
