#pragma once
// Titles as canonical role words: "Sr. Back End Developer" and "Senior Backend Engineer" read the same.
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
  genericRole = 1 << 2,    // a noun that needs a qualifier
  roleQualifier = 1 << 3,  // turns a generic role into another job
  roleHeadWord = 1 << 4,   // makes a text a role title
  techWord = 1 << 5,
  familyStopWord = 1 << 6,
  occupationWord = 1 << 7,  // makes a text a role title too
};
const Phrases& roleVocabulary();

RoleWords canonicalRole(std::string_view title);
RoleSet roleTokens(std::string_view role);          // without fillers, as long as enough remains
std::string_view headPart(std::string_view title);  // "Engineer" of "Engineer, Payments (Remote)"

// The candidate's target roles, prepared once.
class TargetRoles {
 public:
  TargetRoles(const std::vector<std::string>& roles, const Classifier* classifier);

  bool empty() const { return roles_.empty(); }
  // The title matches a target role. With no target roles every title does.
  bool matches(const RoleWords& title) const;
  // The main part of the title names the specific noun of a target role.
  bool ownJob(std::string_view title) const;
  // The title belongs to a job family far from all target roles.
  bool otherFamily(std::string_view title, const RoleWords& words, const Classifier* classifier) const;
  // The largest share of a target role's words that the title has, 0 to 1.
  double share(const RoleWords& title) const;

 private:
  struct Role {
    RoleSet words;
    RoleSet elsewhere;  // what its occupation is called in the other language
    std::string head;   // its noun, or empty
  };
  std::vector<Role> roles_;
  std::vector<std::string> families_;
};

}  // namespace quillon::judge
