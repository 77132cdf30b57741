#pragma once
// The achievements bank: the candidate's own stories, from which résumés and answers are written.
#include "app/core.h"
#include "profile/achievement.h"

namespace quillon::app {

struct BankStatus {
  int64_t Count = 0;
  std::string LastInterviewAt;  // empty when there was none
  int64_t DaysSince = -1;       // then; -1 when there was none
  bool Due = true;              // time for another interview
  static void fields(auto& self, auto&& field) {
    field("count", self.Count);
    field("lastInterviewAt", self.LastInterviewAt);
    field("daysSince", self.DaysSince);
    field("due", self.Due);
  }
};

// A title for a story without one: the first sentence of the first text that has any.
std::string TitleFrom(std::initializer_list<std::string_view> texts);

class ExperienceBank {
 public:
  explicit ExperienceBank(Core& core) : core_(core) {}
  Result<std::vector<profile::Achievement>> ListAchievements();
  Result<profile::Achievement> SaveAchievement(profile::Achievement entry);     // as the user wrote it
  Result<profile::Achievement> ConfirmAchievement(profile::Achievement entry);  // as an interview drafted it
  Result<void> DeleteAchievement(std::string id);
  Result<BankStatus> GetBankStatus();

 private:
  Core& core_;
};

// Interviews are remembered, because the next one is suggested some time later. A failure is only logged.
void NoteInterview(store::Store& store);

}  // namespace quillon::app
