#pragma once
// Items of a profile by their keys: the prefix of the section and the normalised value.
#include <string>
#include <string_view>
#include <unordered_set>
#include <vector>

#include "profile/seen.h"
#include "profile/text_internal.h"

namespace quillon::profile::item {

inline constexpr std::string_view name = "name:", email = "email:", phone = "phone:", location = "location:",
                                  headline = "headline:", summary = "summary:", link = "link:", role = "role:",
                                  highlight = "highlight:", roleSkill = "roleskill:", education = "education:",
                                  skill = "skill:", cert = "cert:", language = "language:";

// All keys that a record lists, whatever the source.
class Keys {
 public:
  Keys() = default;  // none
  explicit Keys(const Seen& seen) {
    for (const auto& [source, keys] : seen) keys_.insert(keys.begin(), keys.end());
  }
  bool has(std::string_view prefix, std::string_view normalised) const {
    return !keys_.empty() && keys_.contains(fmt::format("{}{}", prefix, normalised));
  }

 private:
  std::unordered_set<std::string> keys_;
};

std::vector<std::string> keysOf(const Profile& profile);

}  // namespace quillon::profile::item
