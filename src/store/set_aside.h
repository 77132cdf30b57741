#pragma once
// Why a job was set aside, as a word to group by and a short line to show.
#include <string>
#include <string_view>

namespace quillon::store {

// Why a job was set aside, as it is stored: never translated. The first two are whole reasons, the others begin one.
inline constexpr std::string_view ClosedReason = "Filtered: the posting is closed";
inline constexpr std::string_view ExpiredReason = "Filtered: the posting expired";
inline constexpr std::string_view FilteredByAI = "Filtered by AI: ";
inline constexpr std::string_view FilteredByRule = "Filtered: ";

struct Aside {
  std::string Kind;  // "skipped", "closed", "ai", "company", "work_mode", "seniority", "talent_pool", "location",
                     // "role", "stale", "language", "residence", "pcd" or "other"; empty when the job is not set aside
  std::string Text;
  bool operator==(const Aside&) const = default;
};

// From a job's status and its two stored reasons. The text is in the interface's language; the kind never is.
Aside SetAside(std::string_view status, std::string_view filteredReason, std::string_view skipReason);

}  // namespace quillon::store
