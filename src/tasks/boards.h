#pragma once
// Job boards and titles as the service hears and tells of them: boards learned from the user's postings, boards picked
// for a candidate, and the classes of job titles.
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "jobs/jobs.h"
#include "judge/classifier.h"
#include "profile/profile.h"

namespace quillon::tasks {

// ---- learned boards -----------------------------------------------------------------------------------------------

// Whether the board may be learned: it belongs to one company, and its names are sound.
Result<void> ValidLearnedBoard(std::string_view source, std::string_view slug, std::string_view company);

// The company's board that a posting stands on or links to, if any.
std::optional<jobs::Board> LearnBoard(const jobs::Job& job);

struct BoardReport {
  std::string Source, Slug, Company;
  std::vector<std::string> Families, Countries;
  static void fields(auto& self, auto&& field) {
    field("source", self.Source);
    field("slug", self.Slug);
    field("company", self.Company);
    field("families", self.Families, json::omitEmpty);
    field("countries", self.Countries, json::omitEmpty);
  }
  bool operator==(const BoardReport&) const = default;

  jobs::Board Board() const { return {Source, Slug, Company}; }
  // Cleans the record; an error when it is no valid learned board.
  Result<void> Normalize();
};
struct BoardReportsRequest {
  List<BoardReport> Boards;  // at most 50
  static void fields(auto& self, auto&& field) { field("boards", self.Boards); }
};
struct BoardReportsResponse {
  int64_t Accepted = 0, Rejected = 0;
  static void fields(auto& self, auto&& field) {
    field("accepted", self.Accepted);
    field("rejected", self.Rejected);
  }
  bool operator==(const BoardReportsResponse&) const = default;
};

// ---- board picks --------------------------------------------------------------------------------------------------

struct PickLearned {
  std::string Source, Slug, Company;
  std::vector<std::string> Families, Countries;
  int64_t Jobs = 0;  // postings seen on it
  static void fields(auto& self, auto&& field) {
    field("source", self.Source);
    field("slug", self.Slug);
    field("company", self.Company, json::omitEmpty);
    field("families", self.Families, json::omitEmpty);
    field("countries", self.Countries, json::omitEmpty);
    field("jobs", self.Jobs, json::omitEmpty);
  }
  bool operator==(const PickLearned&) const = default;
  jobs::Board Board() const { return {Source, Slug, Company}; }
};

// What the service needs to pick boards for the candidate.
struct PicksRequest {
  std::vector<std::string> TargetRoles;
  std::string Headline;
  std::vector<std::string> Titles, Skills, Countries;
  bool Remote = false;
  std::vector<std::string> Searches;  // slugs of the enabled Google Jobs searches
  std::vector<PickLearned> Learned;
  static void fields(auto& self, auto&& field) {
    field("targetRoles", self.TargetRoles, json::omitEmpty);
    field("headline", self.Headline, json::omitEmpty);
    field("titles", self.Titles, json::omitEmpty);
    field("skills", self.Skills, json::omitEmpty);
    field("countries", self.Countries, json::omitEmpty);
    field("remote", self.Remote, json::omitEmpty);
    field("searches", self.Searches, json::omitEmpty);
    field("learned", self.Learned, json::omitEmpty);
  }
  bool operator==(const PicksRequest&) const = default;

  // Bounds and cleans the request. Equal normalised requests need not be sent again.
  void Normalize();
};
// The request without searches and learned boards, which the caller adds.
PicksRequest PicksRequestFor(const profile::Profile& profile);

struct PickedBoard {
  std::string Source, Slug, Company, Industry, Found;
  static void fields(auto& self, auto&& field) {
    field("source", self.Source);
    field("slug", self.Slug);
    field("company", self.Company);
    field("industry", self.Industry, json::omitEmpty);
    field("found", self.Found, json::omitEmpty);
  }
  bool operator==(const PickedBoard&) const = default;
  jobs::Board Board() const { return {Source, Slug, Company}; }
};
struct PicksResponse {
  List<std::string> Families;                                  // of the candidate
  List<PickedBoard> Boards;                                    // from the shared catalogue
  List<PickedBoard> Learned;                                   // from what programs reported
  List<std::string> Queries;                                   // suggested for searches
  std::map<std::string, std::vector<jobs::Board>> Companions;  // by the slug of a search, as it was sent
  std::string ClassifierVersion;
  static void fields(auto& self, auto&& field) {
    field("families", self.Families);
    field("boards", self.Boards);
    field("learned", self.Learned);
    field("queries", self.Queries);
    field("companions", self.Companions, json::omitEmpty);
    field("classifierVersion", self.ClassifierVersion);
  }
  bool operator==(const PicksResponse&) const = default;
};
struct BoardSearchResponse {
  List<PickedBoard> Boards;
  static void fields(auto& self, auto&& field) { field("boards", self.Boards); }
};

// ---- titles -------------------------------------------------------------------------------------------------------

struct ClassifyTitlesRequest {
  List<std::string> Titles;  // at most 500
  static void fields(auto& self, auto&& field) { field("titles", self.Titles); }
};
struct ClassifyTitlesResponse {
  List<judge::TitleClass> Classes;  // one for each title, in their order
  std::string Version;              // of the classifier; a new one makes all older classes worthless
  static void fields(auto& self, auto&& field) {
    field("classes", self.Classes);
    field("version", self.Version);
  }
};

}  // namespace quillon::tasks
