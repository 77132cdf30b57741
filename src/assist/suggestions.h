#pragma once
// Improvements of the user's LinkedIn profile: asked of the service, kept, and filled in on LinkedIn one by one.
#include "assist/baseline.h"
#include "assist/steps.h"

namespace quillon::assist {

struct ProfileItemInput {
  std::string Name, Description;  // of a project
  static void fields(auto& self, auto&& field) {
    field("name", self.Name);
    field("description", self.Description);
  }
};

class Suggestions {
 public:
  Suggestions(const Outside& outside, Warnings& warnings, Pacing& pacing, Steps& steps)
      : outside_(outside), warnings_(warnings), pacing_(pacing), steps_(steps) {}

  Result<std::optional<LinkedInBaseline>> GetLinkedInBaseline() { return ReadBaseline(outside_.Store); }
  Result<store::LinkedInSuggestions> OptimizeLinkedIn();
  Result<std::optional<store::LinkedInSuggestions>> GetLinkedInSuggestions();

  // A key names a suggestion: "headline", "about", "skills", "skill:NAME", "exp:IDENTITY", …
  Result<LinkedInAssist> FillLinkedInSuggestion(std::string key) { return fill(key, false); }
  Result<LinkedInAssist> SaveLinkedInSuggestion(std::string key) { return fill(key, true); }  // and clicks Save
  Result<LinkedInAssist> SetLinkedInSuggestionApplied(std::string key, bool applied);         // by hand

  // "project", "language", "location", "open_to_work" or "internal_mobility": straight from the profile.
  Result<LinkedInAssist> FillLinkedInProfileItem(std::string kind, ProfileItemInput input);
  Result<std::vector<std::string>> ProfileItemsDone();

 private:
  Result<LinkedInAssist> fill(const std::string& key, bool save);
  Result<void> markSaved(const std::string& set, const std::string& key, const List<std::string>& skills);

  const Outside& outside_;
  Warnings& warnings_;
  Pacing& pacing_;
  Steps& steps_;
  Turn optimizing_;
};

bool ValidSuggestionKey(std::string_view key);
// What is left to the user in the form "open to work".
std::string OpenToWorkHint(const std::vector<std::string>& roles, const std::vector<std::string>& locations,
                           std::string_view workMode);

}  // namespace quillon::assist
