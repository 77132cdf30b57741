#pragma once
// The achievements bank: concrete accomplishments, told as situation, task, action and result.
#include <string>
#include <vector>

#include "profile/profile.h"

namespace quillon::profile {

struct Metric {
  std::string Value, Unit, Label;
  std::string String() const;  // "22%", "3x", "$5M", "180 ms"
  static void fields(auto& self, auto&& field) {
    field("value", self.Value);
    field("unit", self.Unit);
    field("label", self.Label);
  }
  bool operator==(const Metric&) const = default;
};

struct AchievementLink {
  std::string Company, Title, Project;
  static void fields(auto& self, auto&& field) {
    field("company", self.Company);
    field("title", self.Title);
    field("project", self.Project);
  }
  bool operator==(const AchievementLink&) const = default;
};

struct Achievement {
  std::string ID, Title;
  AchievementLink Experience;
  std::string Situation, Task, Action, Result;
  List<Metric> Metrics;
  List<std::string> Skills, Tech;
  std::string Domain;
  List<std::string> RoleTypes;
  std::string Start, End;  // months
  profile::Source Source;
  Time CreatedAt, UpdatedAt;
  static void fields(auto& self, auto&& field) {
    field("id", self.ID);
    field("title", self.Title);
    field("experience", self.Experience);
    field("situation", self.Situation);
    field("task", self.Task);
    field("action", self.Action);
    field("result", self.Result);
    field("metrics", self.Metrics);
    field("skills", self.Skills);
    field("tech", self.Tech);
    field("domain", self.Domain);
    field("roleTypes", self.RoleTypes);
    field("start", self.Start);
    field("end", self.End);
    field("source", self.Source);
    field("createdAt", self.CreatedAt);
    field("updatedAt", self.UpdatedAt);
  }
  bool operator==(const Achievement&) const = default;

  std::string Text() const;               // as plain text, one line for each part
  std::vector<std::string> Tags() const;  // skills, technologies, role types and the domain
};

// Two entries with the same key are the same accomplishment.
std::string AchievementKey(const Achievement& achievement);
std::string AchievementID(const Achievement& achievement);
// Cleans an entry and gives it its defaults. An id, once given, never changes.
void NormalizeAchievement(Achievement& achievement);
// The position of the same entry, or -1.
int FindAchievement(const std::vector<Achievement>& list, const Achievement& achievement);
// The bank with the incoming entries merged in. The user's own entries win, and entries that he deleted, named by the
// marks "id:…" and "key:…", stay away unless he typed them again.
List<Achievement> MergeAchievements(const List<Achievement>& bank, const std::vector<Achievement>& incoming,
                                    const std::vector<std::string>& dismissed);

}  // namespace quillon::profile
