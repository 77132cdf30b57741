#pragma once
// Why a job was set aside. The reasons are stored with the jobs as short English texts. These functions write them and
// read them back.
#include <string>
#include <string_view>

namespace quillon::judge {

// The kinds of reasons, as the database groups and the interface filters by them.
inline constexpr std::string_view KindTalentPool = "talent_pool";
inline constexpr std::string_view KindLocation = "location";
inline constexpr std::string_view KindRole = "role";
inline constexpr std::string_view KindStale = "stale";
inline constexpr std::string_view KindWorkMode = "work_mode";
inline constexpr std::string_view KindCompany = "company";
inline constexpr std::string_view KindLanguage = "language";
inline constexpr std::string_view KindResidence = "residence";
inline constexpr std::string_view KindPCD = "pcd";
inline constexpr std::string_view KindOther = "other";

// A reason's kind and its text for the interface, in English. The stored text may have white space around it.
struct Explanation {
  std::string_view Kind;
  std::string Label;
};
Explanation ExplainReason(std::string_view reason);
std::string_view KindOfReason(std::string_view reason);

// The first character in upper case, the rest unchanged.
std::string Capitalize(std::string_view text);

// The reasons themselves.
std::string TalentPoolReason(std::string_view title);
std::string TitlePlaceReason(std::string_view title);
std::string RoleReason(std::string_view title);
std::string LocationReason(std::string_view location);
std::string StaleReason(std::string_view day);
std::string WorkModeReason(std::string_view mode, std::string_view wanted);
std::string CompanyReason(std::string_view company);
std::string LanguageReason(std::string_view languages);
std::string ResidenceReason(std::string_view place);
inline constexpr std::string_view PCDReason = "only open to people with disabilities (PCD)";

}  // namespace quillon::judge
