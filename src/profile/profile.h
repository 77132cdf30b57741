#pragma once
// The candidate: the one description that scoring, tailoring and every form work from. Plain records; their JSON is
// stored, sent to the service and hashed, so absent and empty lists stay apart.
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/json.h"

namespace quillon::profile {

// Where a copy of the profile, or an achievement, came from. Listed by precedence.
using Source = std::string;
inline constexpr std::string_view SourceUser = "user";
inline constexpr std::string_view SourceResume = "resume";
inline constexpr std::string_view SourceLinkedIn = "linkedin";
inline constexpr std::string_view SourceInterview = "interview";  // achievements only

struct Link {
  std::string Label, URL;
  static void fields(auto& self, auto&& field) {
    field("label", self.Label);
    field("url", self.URL);
  }
  bool operator==(const Link&) const = default;
};

struct Basics {
  std::string Name, Email, Phone, Location, Headline, Summary;
  List<Link> Links;
  static void fields(auto& self, auto&& field) {
    field("name", self.Name);
    field("email", self.Email);
    field("phone", self.Phone);
    field("location", self.Location);
    field("headline", self.Headline);
    field("summary", self.Summary);
    field("links", self.Links);
  }
  bool operator==(const Basics&) const = default;
};

// One position. Months are texts: "2023-04", or "2023".
struct Experience {
  std::string ID, CompanyID;  // as the source that supplied it names them
  std::string Company, Title, Location, Start, End;
  bool Current = false;
  List<std::string> Highlights, Skills;
  static void fields(auto& self, auto&& field) {
    field("id", self.ID, json::omitEmpty);
    field("companyId", self.CompanyID, json::omitEmpty);
    field("company", self.Company);
    field("title", self.Title);
    field("location", self.Location);
    field("start", self.Start);
    field("end", self.End);
    field("current", self.Current);
    field("highlights", self.Highlights);
    field("skills", self.Skills);
  }
  bool operator==(const Experience&) const = default;
};

struct Education {
  std::string School, Degree, Field, Start, End;
  static void fields(auto& self, auto&& field) {
    field("school", self.School);
    field("degree", self.Degree);
    field("field", self.Field);
    field("start", self.Start);
    field("end", self.End);
  }
  bool operator==(const Education&) const = default;
};

struct Language {
  std::string Name, Level;  // both as written
  static void fields(auto& self, auto&& field) {
    field("name", self.Name);
    field("level", self.Level);
  }
  bool operator==(const Language&) const = default;
};

// Seniority levels. Always written as a list; read from a text, a list or null.
class Levels : public std::vector<std::string> {
 public:
  using std::vector<std::string>::vector;
  std::string String() const;  // joined with ", "
  static void readJson(json::Reader& reader, Levels& levels);
  static void writeJson(json::Writer& writer, const Levels& levels);
  bool isEmptyJson() const { return empty(); }
};

struct Preferences {
  List<std::string> TargetRoles;
  Levels Seniority;
  List<std::string> Locations;
  std::string WorkMode;        // "remote", "hybrid", "onsite" or "any"
  int64_t SalaryMin = 0;       // whole units of SalaryCurrency; 0 is not stated
  std::string SalaryCurrency;  // ISO 4217
  std::string WorkAuthorization;
  bool NeedsSponsorship = false;
  std::string NoticePeriod;
  std::string Dealbreakers;
  List<std::string> ExcludedCompanies;
  std::string AboutMe;
  std::string PCD;  // openings reserved for people with disabilities: "yes", "no", or not said
  static void fields(auto& self, auto&& field) {
    field("targetRoles", self.TargetRoles);
    field("seniority", self.Seniority);
    field("locations", self.Locations);
    field("workMode", self.WorkMode);
    field("salaryMin", self.SalaryMin);
    field("salaryCurrency", self.SalaryCurrency);
    field("workAuthorization", self.WorkAuthorization);
    field("needsSponsorship", self.NeedsSponsorship);
    field("noticePeriod", self.NoticePeriod);
    field("dealbreakers", self.Dealbreakers);
    field("excludedCompanies", self.ExcludedCompanies);
    field("aboutMe", self.AboutMe);
    field("pcd", self.PCD, json::omitEmpty);
  }
  bool operator==(const Preferences&) const = default;
};

struct Automation {
  int64_t DailyApplyCap = 0;
  std::string ApprovalMode;  // "review_batch" or "auto_above_threshold"
  int64_t AutoThreshold = 0;
  bool OutreachEnabled = false;
  int64_t OutreachDailyCap = 0;
  std::string Mode;  // "companion" or "auto"
  int64_t CompanyLimit = 0;
  static void fields(auto& self, auto&& field) {
    field("dailyApplyCap", self.DailyApplyCap);
    field("approvalMode", self.ApprovalMode);
    field("autoThreshold", self.AutoThreshold);
    field("outreachEnabled", self.OutreachEnabled);
    field("outreachDailyCap", self.OutreachDailyCap);
    field("mode", self.Mode);
    field("companyLimit", self.CompanyLimit);
  }
  bool operator==(const Automation&) const = default;
};

// One answer to an application question.
struct Answer {
  std::string Key;  // "notice_period", "work_authorization:gb", or "q_" and 12 hexadecimal digits
  std::string Question;
  std::string Text;
  bool Optional = false;
  bool Derived = false;  // computed from the rest of the profile, never stored on its own
  static void fields(auto& self, auto&& field) {
    field("key", self.Key);
    field("question", self.Question);
    field("answer", self.Text);
    field("optional", self.Optional);
    field("derived", self.Derived);
  }
  bool operator==(const Answer&) const = default;
};

struct Profile {
  int64_t Version = 0;
  profile::Basics Basics;
  List<profile::Experience> Experience;
  List<profile::Education> Education;
  List<std::string> Skills;
  List<Language> Languages;
  List<std::string> Certs;
  profile::Preferences Preferences;
  List<Answer> Answers;
  profile::Automation Automation;
  static void fields(auto& self, auto&& field) {
    field("version", self.Version);
    field("basics", self.Basics);
    field("experience", self.Experience);
    field("education", self.Education);
    field("skills", self.Skills);
    field("languages", self.Languages);
    field("certifications", self.Certs);
    field("preferences", self.Preferences);
    field("answers", self.Answers);
    field("automation", self.Automation);
  }
  bool operator==(const Profile&) const = default;

  // The company of every current position that names one, in order; duplicates stay.
  std::vector<std::string> CurrentEmployers() const;
  // The entry for a language by its canonical name ("portuguese", see languages.h), or null.
  const Language* FindLanguage(std::string_view canonicalName) const;
  Language* FindLanguage(std::string_view canonicalName);  // through which its level may be changed
};

// A new profile: version 1 and the preferences and automation settings that everybody starts with.
Profile New();

// One weakness that a profile review found.
struct Gap {
  std::string ID, Field, Issue, Suggestion;
  static void fields(auto& self, auto&& field) {
    field("id", self.ID);
    field("field", self.Field);
    field("issue", self.Issue);
    field("suggestion", self.Suggestion);
  }
  bool operator==(const Gap&) const = default;
};
// The same for the same weakness, whatever the letter case and spacing of its wording.
std::string GapID(std::string_view field, std::string_view issue);

// The months of a position or a course.
struct Dates {
  std::string Start, End;
  bool Current = false;
  static void fields(auto& self, auto&& field) {
    field("start", self.Start);
    field("end", self.End);
    field("current", self.Current);
  }
  bool operator==(const Dates&) const = default;
};

}  // namespace quillon::profile
