#pragma once
// Where every job source lives and how it is asked: the one table that the readers, the resolution of links, the
// posting checks and the local imitations share. When a service moves, its line here is all that changes.
//
// A line without a remark is documented by the vendor or was measured by several people. "Seen" is one description,
// "guess" is unconfirmed: look there first when a source stops answering. {slug}, {id}, {tenant}, {site} and {host} are
// filled in for each board.
#include <string_view>

namespace quillon::sites {

using Text = std::string_view;

namespace greenhouse {
inline constexpr Text Base = "https://boards-api.greenhouse.io";
inline constexpr Text Listing =
    "/v1/boards/{slug}/jobs?content=true&pay_transparency=true";  // without the second, no pay
inline constexpr Text Posting = "/v1/boards/{slug}/jobs/{id}";
inline constexpr Text Hosts[] = {"boards.greenhouse.io", "job-boards.greenhouse.io", "job-boards.eu.greenhouse.io",
                                 "boards.eu.greenhouse.io"};  // the last: guess
inline constexpr Text EuropeanEnding = ".eu.greenhouse.io";   // which API serves these boards is unknown
inline constexpr Text Domain = "greenhouse.io";
}  // namespace greenhouse

namespace lever {
inline constexpr Text Base = "https://api.lever.co";
inline constexpr Text Listing = "/v0/postings/{slug}?mode=json";
inline constexpr Text Posting = "/v0/postings/{slug}/{id}?mode=json";
inline constexpr Text Host = "jobs.lever.co";
inline constexpr Text EuropeanHost = "jobs.eu.lever.co";
inline constexpr Text Domain = "lever.co";
}  // namespace lever

namespace ashby {
inline constexpr Text Base = "https://api.ashbyhq.com";
inline constexpr Text Listing = "/posting-api/job-board/{slug}?includeCompensation=true";
inline constexpr Text Host = "jobs.ashbyhq.com";
inline constexpr Text Domain = "ashbyhq.com";
}  // namespace ashby

namespace workable {
inline constexpr Text Base = "https://apply.workable.com";
inline constexpr Text Listing = "/api/v1/widget/accounts/{slug}?details=true";
inline constexpr Text Host = "apply.workable.com";
inline constexpr Text Domain = "workable.com";  // of the older account hosts
}  // namespace workable

namespace workday {
inline constexpr Text Base = "https://{host}.myworkdayjobs.com";
inline constexpr Text Board = "/wday/cxs/{tenant}/{site}";
inline constexpr Text Listing = "/jobs";  // below the board
inline constexpr int PageSize = 20;       // more gets an error or an empty list
inline constexpr Text Domain = "myworkdayjobs.com";
inline constexpr Text SharedDomain = "myworkdaysite.com";
inline constexpr Text DetailsWord = "details";  // guess: /details/ in a link stands for /job/
}  // namespace workday

namespace smartrecruiters {
inline constexpr Text Base = "https://api.smartrecruiters.com";
inline constexpr Text Listing = "/v1/companies/{slug}/postings";
inline constexpr Text Host = "jobs.smartrecruiters.com";
inline constexpr Text CareersHost = "careers.smartrecruiters.com";
inline constexpr Text ApplyWord = "oneclick-ui";  // guess: application links begin with it and name no company
inline constexpr Text Domain = "smartrecruiters.com";
}  // namespace smartrecruiters

namespace recruitee {
inline constexpr Text Base = "https://{slug}.recruitee.com";
inline constexpr Text Listing = "/api/offers/";
inline constexpr Text Domain = "recruitee.com";
}  // namespace recruitee

namespace teamtailor {
inline constexpr Text Base = "https://{slug}.teamtailor.com";
inline constexpr Text Listing = "/jobs.rss";
inline constexpr Text OffsetKey = "offset";  // seen, like the paging itself
inline constexpr size_t FullPage = 50;       // guess: an answer of so many items may have a next page
inline constexpr Text Domain = "teamtailor.com";
}  // namespace teamtailor

namespace gupy {
inline constexpr Text Base = "https://portal.gupy.io";
inline constexpr Text Listing = "/api/job-search/jobs";  // seen: the address since October 2026
inline constexpr Text WordsKey = "jobName", PageKey = "careerPageName", CityKey = "city", StateKey = "state",
                      ModeKey = "workplaceType";  // guess: the names of the former address
inline constexpr int PageSize = 100;              // guess
inline constexpr int MostResults = 10000;         // that one search reaches
inline constexpr Text Domain = "gupy.io";
}  // namespace gupy

namespace solides {
inline constexpr Text Base = "https://apigw.solides.com.br/jobs/v3";
inline constexpr Text Listing = "/companies/{slug}/vacancies";  // guess; /home/vacancy?slug={slug} was seen
inline constexpr Text Search = "/vacancies";                    // guess
inline constexpr int PageSize = 25;
inline constexpr Text Portal = "vagas.solides.com.br";                         // companies are one label below it
inline constexpr Text RHGestorDomain = "rhgestor.com.br";                      // guess
inline constexpr Text Domain = "solides.com.br", JobsDomain = "solides.jobs";  // the second: guess
}  // namespace solides

namespace quickin {
inline constexpr Text Base = "https://api.quickin.io";
inline constexpr Text Listing = "/public/careersites/{slug}/jobs";  // guess
inline constexpr int PageSize = 30;
inline constexpr Text Host = "jobs.quickin.io";  // guess
inline constexpr Text Domain = "quickin.io";
}  // namespace quickin

namespace inhire {
inline constexpr Text Base = "https://api.inhire.app";
inline constexpr Text Listing = "/job-posts/public/pages";
inline constexpr Text Posting = "/job-posts/public/pages/{id}";  // guess
inline constexpr Text TenantHeader = "X-Tenant";                 // guess
inline constexpr Text Domain = "inhire.app";
}  // namespace inhire

namespace recrutei {
inline constexpr Text Base = "https://api.recrutei.com.br";                  // guess
inline constexpr Text Listing = "/api/v2/vacancies/per-departments/{slug}";  // guess
inline constexpr Text Posting = "/api/v1/vacancies/public/{id}";             // guess
inline constexpr Text Host = "jobs.recrutei.com.br";                         // guess
inline constexpr Text Domain = "recrutei.com.br";
}  // namespace recrutei

namespace himalayas {
inline constexpr Text Base = "https://himalayas.app/jobs/api";
inline constexpr Text Search = "/search";
inline constexpr Text Domain = "himalayas.app";
}  // namespace himalayas

namespace jobicy {
inline constexpr Text Base = "https://jobicy.com/api";
inline constexpr Text Listing = "/jobs";
inline constexpr Text Domain = "jobicy.com";
}  // namespace jobicy

namespace remoteok {
inline constexpr Text Base = "https://remoteok.com/api";
inline constexpr Text Domain = "remoteok.com";
inline constexpr Text OlderDomain = "remoteok.io";  // guess
}  // namespace remoteok

namespace weworkremotely {
inline constexpr Text Base = "https://weworkremotely.com";
inline constexpr Text Everything = "/remote-jobs.rss";
inline constexpr Text Category = "/categories/{slug}.rss";  // guess
inline constexpr Text Domain = "weworkremotely.com";
}  // namespace weworkremotely

namespace googlejobs {
inline constexpr Text Base = "https://serpapi.com";
}  // namespace googlejobs

struct Service {
  Text Source;  // as boards and jobs name it
  Text Base;    // what its requests begin with
};
inline constexpr Service Services[] = {{"greenhouse", greenhouse::Base},
                                       {"lever", lever::Base},
                                       {"ashby", ashby::Base},
                                       {"workable", workable::Base},
                                       {"workday", workday::Base},
                                       {"smartrecruiters", smartrecruiters::Base},
                                       {"recruitee", recruitee::Base},
                                       {"gupy", gupy::Base},
                                       {"solides", solides::Base},
                                       {"himalayas", himalayas::Base},
                                       {"jobicy", jobicy::Base},
                                       {"remoteok", remoteok::Base},
                                       {"weworkremotely", weworkremotely::Base},
                                       {"inhire", inhire::Base},
                                       {"quickin", quickin::Base},
                                       {"recrutei", recrutei::Base},
                                       {"teamtailor", teamtailor::Base}};

}  // namespace quillon::sites
