#pragma once
// The names of boards, as each source writes them. What a board is called comes from users, links and the service: it
// is checked here before it becomes part of an address.
#include <string>
#include <string_view>
#include <vector>

#include "jobs/jobs.h"

namespace quillon::sites {

bool IsLabel(std::string_view text);       // small letters, digits and "-", not beginning with "-": one label of a host
bool IsUUID(std::string_view text);        // either letter case
bool IsQuickinID(std::string_view text);   // 24 hexadecimal digits, in small letters
bool IsRecruteiID(std::string_view text);  // a number of at most 12 digits

struct WorkdaySlug {
  std::string Tenant, Label, Site;  // "acme", "wd5", "External"; the site keeps its letter case
  std::string Text() const { return Tenant + "." + Label + "/" + Site; }
};
Result<WorkdaySlug> ParseWorkdaySlug(std::string_view slug);  // {tenant}.{wdN}/{site}

// The slug as its source reads it, or why it is none. The messages show it as it was given.
Result<std::string> SmartRecruitersCompany(std::string_view slug);
Result<std::string> RecruiteeCompany(std::string_view slug);
Result<std::string> TeamtailorBoardSlug(std::string_view slug);  // a label, or a label and a region: "acme.na"
Result<std::string> GupyPage(std::string_view slug);
Result<std::string> SolidesPage(std::string_view slug);
Result<std::string> QuickinBoardSlug(std::string_view slug);
Result<std::string> InhireSlug(std::string_view slug);
struct RecruteiSite {
  std::string Company, Second;  // the second name is mostly empty
};
Result<RecruteiSite> RecruteiBoard(std::string_view slug);

// The slug as the user's boards spell it: an exact match first, then one that differs in letter case, else unchanged.
std::string CanonicalSlug(std::string_view source, std::string_view slug, const std::vector<jobs::Board>& boards);
// The job under its board's canonical slug, its id rebuilt; a job without board or posting id is unchanged.
jobs::Job CanonicalJob(const std::vector<jobs::Board>& boards, jobs::Job job);
// source ":" slug ":" external id
std::string JobID(std::string_view source, std::string_view slug, std::string_view externalID);

}  // namespace quillon::sites
