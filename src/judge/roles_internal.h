#pragma once
// Job titles as standard words, so that "Sr. Back End Developer" and "Senior Backend Engineer" are equal.
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "base/phrases.h"
#include "judge/classifier.h"

namespace quillon::judge {

using RoleWords = std::vector<std::string>;  // in the order of the title
using RoleSet = std::set<std::string, std::less<>>;

// What a role word can be, as marks of roleVocabulary().
enum RoleMark : uint32_t {
  roleFiller = 1 << 0,  // says nothing about the kind of role
  leadWord = 1 << 1,
  genericRole = 1 << 2,    // a general noun, such as "manager", that needs another word to name a job
  roleQualifier = 1 << 3,  // makes another job of a general noun
  roleHeadWord = 1 << 4,   // a text with such a word is a job title
  techWord = 1 << 5,
  familyStopWord = 1 << 6,
  occupationWord = 1 << 7,  // likewise
};
const Phrases& roleVocabulary();

RoleWords canonicalRole(std::string_view title);
RoleSet roleTokens(std::string_view role);          // without words that say nothing, as long as enough words remain
std::string_view headPart(std::string_view title);  // "Engineer" of "Engineer, Payments (Remote)"

// The candidate's target roles, prepared once for comparing many titles.
class TargetRoles {
 public:
  TargetRoles(const std::vector<std::string>& roles, const Classifier* classifier);

  bool empty() const { return roles_.empty(); }
  // Whether the title fits a target role. Without target roles every title does.
  bool matches(const RoleWords& title) const;
  // Whether the main part of the title contains the specific noun of a target role.
  bool ownJob(std::string_view title) const;
  // Whether the title belongs to a family of jobs that is far from all target roles.
  bool otherFamily(std::string_view title, const RoleWords& words, const Classifier* classifier) const;
  // How many of a target role's words the title contains, from 0 to 1; the best of all roles counts.
  double share(const RoleWords& title) const;

 private:
  struct Role {
    RoleSet words;
    RoleSet elsewhere;  // the words for the same occupation in the other language
    std::string head;   // the specific noun, or empty
  };
  std::vector<Role> roles_;
  std::vector<std::string> families_;
};

}  // namespace quillon::judge
