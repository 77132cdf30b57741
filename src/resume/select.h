#pragma once
// Which achievements suit a job: the few that are sent along when the service writes a résumé or answers a question.
// Works locally, on words alone; the same bank and text always give the same choice.
#include <string>
#include <string_view>
#include <vector>

#include "profile/achievement.h"

namespace quillon::resume {

// A bank whose words were read once, for many choices. Any number of threads may choose at once.
class Bank {
 public:
  explicit Bank(std::vector<profile::Achievement> achievements);
  // At most `most` entries, the best first. An entry without a real connection to the text is never chosen.
  std::vector<profile::Achievement> Select(std::string_view jobText, int most) const;

 private:
  struct Words {
    std::vector<std::vector<std::string>> Tech, Others;  // phrases
    std::vector<std::string> Stems;                      // of what the entry tells
  };
  std::vector<profile::Achievement> achievements_;
  std::vector<Words> words_;
};

// The same for a single choice.
inline std::vector<profile::Achievement> Select(const std::vector<profile::Achievement>& achievements,
                                                std::string_view jobText, int most) {
  if (most <= 0 || achievements.empty()) return {};
  return Bank(achievements).Select(jobText, most);
}

}  // namespace quillon::resume
