/*
 * Holds the parts of the profile's records that need more than plain fields: reading and writing
 * seniority levels, the starting settings, the current employers and the identity of a gap.
 */
#include "profile/profile.h"

#include "base/digest.h"
#include "profile/text_internal.h"

namespace quillon::profile {

std::string Levels::String() const { return text::join(*this, ", "); }

// Collects into texts first and touches levels only once the whole value has proved good, so a
// wrong value such as ["staff",7] leaves the earlier levels in place. Null clears them, and a null
// inside a list is skipped.
void Levels::readJson(json::Reader& reader, Levels& levels) {
  if (reader.readNull()) return levels.clear();
  std::vector<std::string> texts;
  if (reader.kind() == json::Kind::string) {  // one level, as older profiles and people write it
    reader.readString(texts.emplace_back());
  } else if (reader.kind() == json::Kind::array) {
    bool good = true;
    reader.readArray([&] {
      if (reader.readNull()) return;
      good = good && reader.kind() == json::Kind::string;
      reader.readString(texts.emplace_back());
    });
    if (!good) return;
  } else {
    return reader.mismatch("a list of texts");
  }
  if (reader.failed()) return;
  levels.clear();
  // Trimming comes before the comparison, so " senior " after "senior" is a duplicate; the first
  // one keeps its place.
  for (const std::string& text : texts)
    if (std::string level = trimmed(text);
        !level.empty() && std::find(levels.begin(), levels.end(), level) == levels.end())
      levels.push_back(std::move(level));
}

void Levels::writeJson(json::Writer& writer, const Levels& levels) {
  writer.write(static_cast<const std::vector<std::string>&>(levels));
}

Profile New() {
  Profile profile;
  profile.Version = 1;
  profile.Preferences.WorkMode = "any";
  profile.Preferences.SalaryCurrency = "USD";
  profile.Automation = {.DailyApplyCap = 10,
                        .ApprovalMode = "review_batch",
                        .AutoThreshold = 75,
                        .OutreachEnabled = false,
                        .OutreachDailyCap = 15,
                        .Mode = "companion",
                        .CompanyLimit = 1};
  return profile;
}

std::vector<std::string> Profile::CurrentEmployers() const {
  std::vector<std::string> employers;
  for (const auto& role : Experience)
    if (role.Current && !role.Company.empty()) employers.push_back(role.Company);
  return employers;
}

// The zero byte keeps field and issue apart: "ab" with "c" and "a" with "bc" hash differently.
// Only the issue is normalised, and 16 hexadecimal digits of the hash remain.
std::string GapID(std::string_view field, std::string_view issue) {
  std::string identity(field);
  identity += '\0';
  identity += norm(issue);
  return sha256Hex(identity).substr(0, 16);
}

}  // namespace quillon::profile
