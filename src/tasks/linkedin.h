#pragma once
// What the service does for the user's LinkedIn profile and for notes to recruiters.
#include <optional>
#include <string>
#include <vector>

#include "profile/profile.h"

namespace quillon::tasks {

// ---- suggestions for the profile ----------------------------------------------------------------------------------

// More material for one role than LinkedIn shows.
struct RoleComplement {
  int64_t Index = 0;   // of the role
  std::string Source;  // "resume", "user" or "bank"
  List<std::string> Highlights;
  std::vector<std::string> Skills;
  static void fields(auto& self, auto&& field) {
    field("index", self.Index);
    field("source", self.Source);
    field("highlights", self.Highlights);
    field("skills", self.Skills, json::omitEmpty);
  }
  bool operator==(const RoleComplement&) const = default;
};

struct OptimizeLinkedInRequest {
  profile::Profile Profile;                  // the candidate's own
  std::optional<profile::Profile> LinkedIn;  // as read from LinkedIn
  std::vector<RoleComplement> Complements;
  std::string Language;
  static void fields(auto& self, auto&& field) {
    field("profile", self.Profile);
    field("linkedin", self.LinkedIn, json::omitEmpty);
    field("complements", self.Complements, json::omitEmpty);
    field("language", self.Language, json::omitEmpty);
  }
};

struct SuggestionSource {
  std::string Field, Quote;  // what the profile says, and where
  static void fields(auto& self, auto&& field) {
    field("field", self.Field);
    field("quote", self.Quote);
  }
  bool operator==(const SuggestionSource&) const = default;
};
struct SuggestionExplanation {
  std::string Original, Suggested, Changes, Why;
  List<SuggestionSource> Sources;
  List<std::string> NeedsConfirmation;  // claims that the user must confirm
  static void fields(auto& self, auto&& field) {
    field("original", self.Original);
    field("suggested", self.Suggested);
    field("changes", self.Changes);
    field("why", self.Why);
    field("sources", self.Sources);
    field("needsConfirmation", self.NeedsConfirmation);
  }
  bool operator==(const SuggestionExplanation&) const = default;
};

// A suggested description for one role. Which role it is meant for is settled on this side (BindExperienceEdits in
// tasks/candidate.h), whatever the service says in the first two members.
struct ExperienceEdit {
  std::string ExperienceID;
  std::optional<profile::Experience> Target;  // without highlights and skills
  std::optional<SuggestionExplanation> Explanation;
  int64_t Index = 0;  // in the experience list, as the service saw it
  std::string Company, Title, Description;
  std::vector<std::string> Sources;
  static void fields(auto& self, auto&& field) {
    field("experienceId", self.ExperienceID, json::omitEmpty);
    field("target", self.Target, json::omitEmpty);
    field("explanation", self.Explanation, json::omitEmpty);
    field("index", self.Index);
    field("company", self.Company);
    field("title", self.Title);
    field("description", self.Description);
    field("sources", self.Sources, json::omitEmpty);
  }
  bool operator==(const ExperienceEdit&) const = default;
};

struct OptimizeLinkedInResponse {
  std::optional<SuggestionExplanation> HeadlineExplanation, AboutExplanation;
  std::string Headline, About;
  List<std::string> SkillsToAdd;
  List<ExperienceEdit> ExperienceEdits;
  List<std::string> Notes;
  static void fields(auto& self, auto&& field) {
    field("headlineExplanation", self.HeadlineExplanation, json::omitEmpty);
    field("aboutExplanation", self.AboutExplanation, json::omitEmpty);
    field("headline", self.Headline);
    field("about", self.About);
    field("skillsToAdd", self.SkillsToAdd);
    field("experienceEdits", self.ExperienceEdits);
    field("notes", self.Notes);
  }
  bool operator==(const OptimizeLinkedInResponse&) const = default;
};

// ---- notes to recruiters ------------------------------------------------------------------------------------------

struct Recruiter {
  std::string Name, Headline, Company, ProfileURL;
  static void fields(auto& self, auto&& field) {
    field("name", self.Name);
    field("headline", self.Headline);
    field("company", self.Company);
    field("profileUrl", self.ProfileURL);
  }
  bool operator==(const Recruiter&) const = default;
};
struct OutreachJob {
  std::string Title, Company;
  std::vector<std::string> FitReasons;
  bool Applied = false;
  std::string AppliedOn;  // the day
  static void fields(auto& self, auto&& field) {
    field("title", self.Title);
    field("company", self.Company);
    field("fitReasons", self.FitReasons, json::omitEmpty);
    field("applied", self.Applied);
    field("appliedOn", self.AppliedOn, json::omitEmpty);
  }
  bool operator==(const OutreachJob&) const = default;
};
struct DraftOutreachRequest {
  profile::Profile Profile;
  tasks::Recruiter Recruiter;
  std::string Kind;  // "applied" for a note about an application, empty for a plain invitation
  std::optional<OutreachJob> Job;
  std::string Language;
  static void fields(auto& self, auto&& field) {
    field("profile", self.Profile);
    field("recruiter", self.Recruiter);
    field("kind", self.Kind, json::omitEmpty);
    field("job", self.Job, json::omitEmpty);
    field("language", self.Language, json::omitEmpty);
  }
};
struct DraftOutreachResponse {
  std::string Note, Message;  // for the invitation, and a longer one
  static void fields(auto& self, auto&& field) {
    field("note", self.Note);
    field("message", self.Message, json::omitEmpty);
  }
  bool operator==(const DraftOutreachResponse&) const = default;
};

}  // namespace quillon::tasks
