#pragma once
// How every job source is asked, below the address in its row of jobs/sources.h, and on which hosts its postings have
// their pages: the readers, the resolution of links, the posting checks and the local imitations share it.
//
// A line without a remark is documented by the vendor or was measured by several people. "Seen" is one description,
// "guess" is unconfirmed: look there first when a source stops answering. {slug}, {id}, {tenant} and {site} are filled
// in for each board.
#include <string_view>

#include "jobs/sources.h"

namespace quillon::sites {

using Text = std::string_view;

namespace greenhouse {
inline constexpr Text Listing =
    "/v1/boards/{slug}/jobs?content=true&pay_transparency=true";  // without the second, no pay
inline constexpr Text Posting = "/v1/boards/{slug}/jobs/{id}";
inline constexpr Text Hosts[] = {"boards.greenhouse.io", "job-boards.greenhouse.io", "job-boards.eu.greenhouse.io",
                                 "boards.eu.greenhouse.io"};  // the last: guess
inline constexpr Text EuropeanEnding = ".eu.greenhouse.io";   // which API serves these boards is unknown
}  // namespace greenhouse

namespace lever {
inline constexpr Text Listing = "/v0/postings/{slug}?mode=json";
inline constexpr Text Posting = "/v0/postings/{slug}/{id}?mode=json";
inline constexpr Text Host = "jobs.lever.co";
inline constexpr Text EuropeanHost = "jobs.eu.lever.co";
}  // namespace lever

namespace ashby {
inline constexpr Text Listing = "/posting-api/job-board/{slug}?includeCompensation=true";
inline constexpr Text Host = "jobs.ashbyhq.com";
}  // namespace ashby

namespace workable {
inline constexpr Text Listing = "/api/v1/widget/accounts/{slug}?details=true";
inline constexpr Text Host = "apply.workable.com";
inline constexpr Text Domain = jobs::DomainOf("workable");  // of the older account hosts
}  // namespace workable

namespace workday {
inline constexpr Text Board = "/wday/cxs/{tenant}/{site}";
inline constexpr Text Listing = "/jobs";  // below the board
inline constexpr Text Domain = jobs::DomainOf("workday");
inline constexpr Text SharedDomain = jobs::DomainOf("workday", 1);
inline constexpr Text DetailsWord = "details";  // guess: /details/ in a link stands for /job/
}  // namespace workday

namespace smartrecruiters {
inline constexpr Text Listing = "/v1/companies/{slug}/postings";
inline constexpr Text Host = "jobs.smartrecruiters.com";
inline constexpr Text CareersHost = "careers.smartrecruiters.com";
inline constexpr Text ApplyWord = "oneclick-ui";  // guess: application links begin with it and name no company
inline constexpr Text Domain = jobs::DomainOf("smartrecruiters");
}  // namespace smartrecruiters

namespace recruitee {
inline constexpr Text Listing = "/api/offers/";
inline constexpr Text Domain = jobs::DomainOf("recruitee");
}  // namespace recruitee

namespace teamtailor {
inline constexpr Text Listing = "/jobs.rss";
inline constexpr Text OffsetKey = "offset";  // seen, like the paging itself
inline constexpr Text Domain = jobs::DomainOf("teamtailor");
}  // namespace teamtailor

namespace gupy {
inline constexpr Text Listing = "/api/job-search/jobs";  // seen: the address since October 2026
inline constexpr Text WordsKey = "jobName", PageKey = "careerPageName", CityKey = "city", StateKey = "state",
                      ModeKey = "workplaceType";  // guess: the names of the former address
inline constexpr Text Domain = jobs::DomainOf("gupy");
}  // namespace gupy

namespace solides {
inline constexpr Text Listing = "/companies/{slug}/vacancies";  // guess; /home/vacancy?slug={slug} was seen
inline constexpr Text Search = "/vacancies";                    // guess
inline constexpr Text Portal = "vagas.solides.com.br";          // companies are one label below it
inline constexpr Text RHGestorDomain = jobs::DomainOf("solides", 1);
}  // namespace solides

namespace quickin {
inline constexpr Text Listing = "/public/careersites/{slug}/jobs";  // guess
inline constexpr Text Host = "jobs.quickin.io";                     // guess
}  // namespace quickin

namespace inhire {
inline constexpr Text Listing = "/job-posts/public/pages";
inline constexpr Text Posting = "/job-posts/public/pages/{id}";  // guess
inline constexpr Text TenantHeader = "X-Tenant";                 // guess
inline constexpr Text Domain = jobs::DomainOf("inhire");
}  // namespace inhire

namespace recrutei {
inline constexpr Text Listing = "/api/v2/vacancies/per-departments/{slug}";  // guess
inline constexpr Text Posting = "/api/v1/vacancies/public/{id}";             // guess
inline constexpr Text Host = "jobs.recrutei.com.br";                         // guess
inline constexpr Text Domain = jobs::DomainOf("recrutei");
}  // namespace recrutei

namespace himalayas {
inline constexpr Text Search = "/search";
}  // namespace himalayas

namespace jobicy {
inline constexpr Text Listing = "/jobs";
}  // namespace jobicy

namespace weworkremotely {
inline constexpr Text Everything = "/remote-jobs.rss";
inline constexpr Text Category = "/categories/{slug}.rss";  // guess
}  // namespace weworkremotely

}  // namespace quillon::sites
