#pragma once
// What the application forms of seven sites send while they are filled in: patterns over the whole address, or over
// method, blank and address. services.h knows the hosts.
//
// These texts and the hosts are part of what every signed site description is permitted to do: a single character
// changed here takes back each approval that a user gave, and each published description of that site must be signed
// anew.
//
// A line without a remark was seen. "Memory" and "guess" are unconfirmed: look there first when an upload is blocked.
#include <string_view>

#include "sites/services.h"

namespace quillon::sites {

namespace greenhouse {
inline constexpr Text EmbeddedKey = "gh_jid";  // in the address of an employer's page that holds the form
inline constexpr Text ResumeUploads =          // memory
    R"(^https://grnhse-prod-[a-z0-9-]+\.s3(\.[a-z0-9-]+)?\.amazonaws\.com/)";
}  // namespace greenhouse

namespace lever {
inline constexpr Text ResumeReader = R"(^https://(jobs|api)(\.eu)?\.lever\.co/parseResume([/?]|$))";
}  // namespace lever

namespace ashby {
inline constexpr Text EmbeddedKey = "ashby_jid";
inline constexpr Text FormCalls =
    R"(^https://jobs\.ashbyhq\.com/api/non-user-graphql\?op=(ApiJobPosting|ApiOrganizationFromHostedJobsPageName|)"
    R"(ApiAutocompleteGeoLocation|ApiCreateFileUploadHandle|ApiSetFormValueToFile)(&|$))";
inline constexpr Text ResumeUploads = R"(^https://ashby[a-z0-9-]*\.s3\.[a-z0-9-]+\.amazonaws\.com/)";  // guess
inline constexpr Text ResumeReader =
    R"(^https://jobs\.ashbyhq\.com/api/non-user-graphql\?op=(ApiParseResume|ApiFileUpload|ParseResume)\b)";
}  // namespace ashby

namespace smartrecruiters {
inline constexpr Text ResumeUploads =
    R"(^https://(jobs|careers|www)\.smartrecruiters\.com/oneclick-ui/api/company/[^/?#]+/attachment/resume([?#]|$))";
inline constexpr Text ResumeReader =
    R"(^https://(jobs|careers|www)\.smartrecruiters\.com/oneclick-ui/api/company/[^/?#]+/resume/parse([?#]|$))";
}  // namespace smartrecruiters

namespace gupy {
inline constexpr Text SignIn = "https://login.gupy.io/candidates/signin";  // of candidates; memory
inline constexpr Text CandidateAPI = "https://private-api.gupy.io";
inline constexpr Text StepSaves[] = {
    R"(^POST https://private-api\.gupy\.io/selection-process/candidate/application(\?[^#]*)?$)",
    R"(^PUT https://private-api\.gupy\.io/curriculum-management/candidate/curriculum/\d+/)"
    R"((additional-info|academic-formation|achievement|language|social-media/\d+)(\?[^#]*)?$)",
    R"(^POST https://private-api\.gupy\.io/curriculum-management/candidate/curriculum/\d+/viewed(\?[^#]*)?$)",
    R"(^PATCH https://private-api\.gupy\.io/curriculum-management/candidate/curriculum/status(\?[^#]*)?$)",
    R"(^PATCH https://private-api\.gupy\.io/curriculums/\d+/(personal|professional-experiences)(\?[^#]*)?$)",
    R"(^PATCH https://private-api\.gupy\.io/user-management/candidate/profile(\?[^#]*)?$)",
    R"(^PUT https://private-api\.gupy\.io/user-management/candidate/profile/diversity(\?[^#]*)?$)",
    R"(^PUT https://private-api\.gupy\.io/consent-engine/candidate/user-consent(\?[^#]*)?$)"};
}  // namespace gupy

namespace solides {
inline constexpr Text SignIn = "https://auth.vagas.solides.com.br/sign-in";  // of candidates; guess
inline constexpr Text ProfileSite =
    "https://perfil.vagas.solides.com.br";  // where candidates complete their curriculum
inline constexpr Text ApplicantsAPI = "https://apigw.solides.com.br/applicants-v2/jobs/v4";  // memory
inline constexpr Text StepSaves[] = {
    R"(^POST https://apigw\.solides\.com\.br/applicants-v2/jobs/v4/applicants(\?[^#]*)?$)"};
}  // namespace solides

// These two have no description of their own: what any page may send while it is filled in.
namespace quickin {
inline constexpr Text ResumeUploads = R"(^https://api\.quickin\.io/public/(\d+|[0-9a-f]{24})/media/multipart$)";
}  // namespace quickin
namespace inhire {
inline constexpr Text ResumeUploads = R"(^https://api\.inhire\.app/files/public/signature/$)";
}  // namespace inhire

}  // namespace quillon::sites
