#pragma once
// What imports have already brought into the profile. An item that the user removed stays away, although the imported
// layer still holds it.
#include <map>
#include <string>
#include <string_view>

#include "profile/profile.h"

namespace quillon::profile {

// The copies of the profile by their source. A source that isn't there has none.
using Layers = std::map<Source, Profile>;

// For each import source the sorted keys of everything it has contributed: "skill:figma", "role:acme|engineer|2020".
class Seen : public std::map<Source, List<std::string>> {
 public:
  using std::map<Source, List<std::string>>::map;
  bool has(std::string_view key) const;  // in the list of any source
  // Whether a highlight, or a skill of a role, came from an import; otherwise the user wrote it himself.
  bool ImportedHighlight(std::string_view text) const;
  bool ImportedRoleSkill(std::string_view text) const;
  static void readJson(json::Reader& reader, Seen& seen);
  static void writeJson(json::Writer& writer, const Seen& seen);
  bool isEmptyJson() const { return empty(); }
};

// The record with the items of every layer added, except those of the user's own layer.
Seen RecordSeen(const Seen& seen, const Layers& layers);

// What an import added to the merged profile.
struct ImportDiff {
  int64_t Roles = 0, Highlights = 0, Skills = 0, Education = 0, Links = 0;
  static void fields(auto& self, auto&& field) {
    field("roles", self.Roles);
    field("highlights", self.Highlights);
    field("skills", self.Skills);
    field("education", self.Education);
    field("links", self.Links);
  }
  bool operator==(const ImportDiff&) const = default;
};
ImportDiff Added(const Profile& before, const Profile& after);

}  // namespace quillon::profile
