#pragma once
// What the program knows of each job source, one row each: whoever wants to know something about a source asks here.
// The paths of its requests stand in sites/services.h, the code that reads it in ats.
#include <algorithm>
#include <string_view>

#include "base/time.h"

namespace quillon::jobs {

// Whose postings a board holds. A company's own board can be learned from its postings.
enum class Boards { ofCompanies, ofRemoteJobs, searches };

// How saved postings of a source are checked: one listing answers for all, or for those in the pages that were read
// (for all when the reader says that it saw the end: Listing::Ended), or each posting is asked for alone. Boards of
// many employers' remote jobs have no way.
enum class Checked { no, byListing, byPages, oneByOne };

struct Domains {
  std::string_view Names[3];
  constexpr const std::string_view* begin() const { return Names; }
  constexpr const std::string_view* end() const { return std::ranges::find(Names, std::string_view()); }
};

struct Source {
  std::string_view Name;   // in jobs, boards and settings, for ever
  std::string_view Label;  // what people call it, in every language
  jobs::Domains Domains;   // of its pages and its customers' pages, and all hosts under them
  // What its requests begin with; {slug} and {host} are filled in for each board.
  std::string_view Base;
  jobs::Boards Boards = Boards::ofCompanies;
  Checked How = Checked::byListing;
  std::string_view Country = {};  // two small letters: where all its jobs are that name no place
  bool OpenOnly = true;           // what it lists is open, however old its date
  int PageSize = 0;               // postings of one answer, where it comes in pages
  int MostResults = 0;            // that one search reaches; 0: all
  // A board that was read less than this ago has nothing new to tell. Those of remote jobs ask to be read rarely.
  Duration Rest = 30min;
};

// A text with the remark "guess" is unconfirmed: look there first when a source stops answering.
inline constexpr Source Sources[] = {
    {.Name = "greenhouse",
     .Label = "Greenhouse",
     .Domains = {"greenhouse.io"},
     .Base = "https://boards-api.greenhouse.io"},
    {.Name = "lever", .Label = "Lever", .Domains = {"lever.co"}, .Base = "https://api.lever.co"},
    {.Name = "ashby", .Label = "Ashby", .Domains = {"ashbyhq.com"}, .Base = "https://api.ashbyhq.com"},
    {.Name = "workable", .Label = "Workable", .Domains = {"workable.com"}, .Base = "https://apply.workable.com"},
    {.Name = "workday",
     .Label = "Workday",
     .Domains = {"myworkdayjobs.com", "myworkdaysite.com"},  // companies share the second
     .Base = "https://{host}.myworkdayjobs.com",
     .How = Checked::oneByOne,
     .PageSize = 20},  // more gets an error or an empty list
    {.Name = "smartrecruiters",
     .Label = "SmartRecruiters",
     .Domains = {"smartrecruiters.com"},
     .Base = "https://api.smartrecruiters.com",
     .How = Checked::oneByOne},
    {.Name = "recruitee", .Label = "Recruitee", .Domains = {"recruitee.com"}, .Base = "https://{slug}.recruitee.com"},
    {.Name = "teamtailor",
     .Label = "Teamtailor",
     .Domains = {"teamtailor.com"},
     .Base = "https://{slug}.teamtailor.com",
     .PageSize = 50},  // guess
    {.Name = "gupy",
     .Label = "Gupy",
     .Domains = {"gupy.io"},
     .Base = "https://portal.gupy.io",
     .How = Checked::byPages,
     .Country = "br",
     .PageSize = 100,  // guess
     .MostResults = 10000},
    {.Name = "solides",
     .Label = "Sólides",
     .Domains = {"solides.com.br", "rhgestor.com.br", "solides.jobs"},  // guess: all but the first
     .Base = "https://apigw.solides.com.br/jobs/v3",
     .How = Checked::byPages,
     .Country = "br",
     .PageSize = 25},
    {.Name = "quickin",
     .Label = "Quickin",
     .Domains = {"quickin.io"},
     .Base = "https://api.quickin.io",
     .How = Checked::byPages,
     .Country = "br",
     .PageSize = 30},
    {.Name = "inhire", .Label = "Inhire", .Domains = {"inhire.app"}, .Base = "https://api.inhire.app", .Country = "br"},
    {.Name = "recrutei",
     .Label = "Recrutei",
     .Domains = {"recrutei.com.br"},
     .Base = "https://api.recrutei.com.br",  // guess
     .Country = "br"},
    {.Name = "himalayas",
     .Label = "Himalayas",
     .Domains = {"himalayas.app"},
     .Base = "https://himalayas.app/jobs/api",
     .Boards = Boards::ofRemoteJobs,
     .How = Checked::no,
     .Rest = 12h},
    {.Name = "jobicy",
     .Label = "Jobicy",
     .Domains = {"jobicy.com"},
     .Base = "https://jobicy.com/api",
     .Boards = Boards::ofRemoteJobs,
     .How = Checked::no,
     .Rest = 12h},
    {.Name = "remoteok",
     .Label = "Remote OK",
     .Domains = {"remoteok.com", "remoteok.io"},  // guess: the second
     .Base = "https://remoteok.com/api",
     .Boards = Boards::ofRemoteJobs,
     .How = Checked::no,
     .Rest = 12h},
    {.Name = "weworkremotely",
     .Label = "We Work Remotely",
     .Domains = {"weworkremotely.com"},
     .Base = "https://weworkremotely.com",
     .Boards = Boards::ofRemoteJobs,
     .How = Checked::no,
     .Rest = 12h},
    {.Name = "google_jobs",
     .Label = "Google Jobs",
     .Base = "https://serpapi.com",
     .Boards = Boards::searches,
     .How = Checked::no,
     .OpenOnly = false}};

constexpr const Source* FindSource(std::string_view name) {  // or null
  const auto found = std::ranges::find(Sources, name, &Source::Name);
  return found == std::end(Sources) ? nullptr : found;
}

// For code that knows a source by name: a misspelled one doesn't compile.
consteval const Source& SourceNamed(std::string_view name) { return *FindSource(name); }
consteval std::string_view DomainOf(std::string_view name, size_t number = 0) {
  return SourceNamed(name).Domains.Names[number];
}

}  // namespace quillon::jobs
