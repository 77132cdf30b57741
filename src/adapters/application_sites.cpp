/*
 * Keeps one constant table of the sites whose application forms the program fills in, and looks up
 * its rows by id. A row may carry two function pointers: one decides whether an address belongs to
 * the site, the other holds a form of the site's description to the shape that its own way through
 * the site relies on. Those form checks take the decoded description and give back either success
 * or an error that begins with ErrInvalidRecipe. Of the rows, only the authority takes part in
 * binding a description; the form checks hang on the row and aren't run here.
 */
#include "adapters/application_sites.h"

#include "sites/hosts.h"
#include "sites/postings.h"

namespace quillon::adapters {
namespace {

// ---- what descriptions of sites with a way of their own keep to ----------------------------------------------------

bool between(int64_t value, int64_t least, int64_t most) { return value >= least && value <= most; }
// The condition is what must hold, not what is wrong: true passes, and false turns the reason into
// the error.
Result<void> unless(bool fits, std::string_view why) {
  if (fits) return {};
  return fail("{}: {}", ErrInvalidRecipe, why);
}

// Both ends of the range count: 1 and 12 steps pass, 0 and 13 fail. The test that Wizard is there
// must stay ahead of those that look into it, since && stops at the first that fails.
Result<void> checkGupy(const RecipeFile&, const RecipeForm& form) {
  return unless(form.Roots.size() == 1 && form.KeepFilled && form.Wizard && !form.Wizard->NextText.empty() &&
                    between(form.Wizard->MaxSteps, 1, 12),
                "Gupy requires one form root and a bounded native step loop");
}

// Stricter than Gupy in two places: a description that sets Next or AfterFiles is refused, not
// ignored. The bound is also lower, so 8 steps pass and 9 fail.
Result<void> checkSolides(const RecipeFile&, const RecipeForm& form) {
  return unless(form.Roots.size() == 1 && form.KeepFilled && !form.AfterFiles && form.Wizard &&
                    form.Wizard->Next.empty() && between(form.Wizard->MaxSteps, 1, 8),
                "Sólides requires one form root and its bounded native tab loop");
}

// The one check here that reads the whole description and not just the form. Variants are refused
// first, so a description that has them fails with that reason whatever its form looks like. Next
// must be set here, where Sólides wants it empty, and KeepFilled isn't asked for; 14 steps are the
// most.
Result<void> checkWorkday(const RecipeFile& recipe, const RecipeForm& form) {
  TRY(unless(!recipe.Variants.present(), "Workday requires a single form variant before native account setup"));
  return unless(
      form.Roots.size() == 1 && form.Wizard && !form.Wizard->Next.empty() && between(form.Wizard->MaxSteps, 1, 14),
      "Workday requires one step-root selector and a bounded native wizard");
}

// The numbers are exact here, not ranges: two roots and two steps, so a wizard of one step fails
// just as one of three does. AfterFiles has a test and a message of its own, because a description
// that sets it would put its own step where the built-in upload check is mandatory.
Result<void> checkSmartRecruiters(const RecipeFile&, const RecipeForm& form) {
  TRY(unless(form.Roots.size() == 2 && form.Wizard && !form.Wizard->Next.empty() && form.Wizard->MaxSteps == 2,
             "SmartRecruiters requires personal/screening roots and its two-step wizard"));
  return unless(!form.AfterFiles, "SmartRecruiters upload verification is mandatory native behavior");
}

// ---- which pages belong to a site ----------------------------------------------------------------------------------

// A company's own career site, or one posting of the portal above them.
bool servesSolides(const Url& address) {
  // The two kinds of host are judged differently: a career site counts whatever the path is, but
  // the portal counts only when SolidesNumber finds something in the path. Without that second
  // test each page of the portal would pass for a posting.
  const std::string host = address.hostName();
  return sites::IsSolidesHost(host) || (sites::IsSolidesPortal(host) && !sites::SolidesNumber(address.Path).empty());
}

}  // namespace

// The authority is part of what every signed site description is permitted to do: a single character changed in it
// takes back each approval that a user gave, and each published description of that site must be signed anew.
//
// A text without a remark was seen. "Memory" and "guess" are unconfirmed: look there first when an upload is blocked.
std::span<const ApplicationSite> ApplicationSites() {
  // Neighbouring literals join into one pattern until a comma ends it: Ashby's FillEndpoints are
  // five literals but two patterns. Patterns start at ^ and close off the end of the name, so
  // Lever's takes "/parseResume?x=1" but not "/parseResumes". StepEndpoints also begin with the
  // HTTP method, and their ending (\?[^#]*)?$ allows a query but no longer path:
  // ".../applicants?x=1" matches, ".../applicants/7" doesn't. Fields must stand in the order of
  // their declaration; one left out keeps its default, such as a null CheckForm.
  static const ApplicationSite all[] = {
      {.ID = "firstparty.greenhouse",
       .Name = "Greenhouse",
       .Authority =
           {.Source = "greenhouse",
            .Hosts = {"greenhouse.io"},
            .QueryParams = {"gh_jid"},
            .FillEndpoints = {R"(^https://grnhse-prod-[a-z0-9-]+\.s3(\.[a-z0-9-]+)?\.amazonaws\.com/)"},  // memory
            .AutoSubmit = true}},
      {.ID = "firstparty.lever",
       .Name = "Lever",
       .Authority = {.Source = "lever",
                     .Hosts = {"lever.co"},
                     .UploadEndpoints = {R"(^https://(jobs|api)(\.eu)?\.lever\.co/parseResume([/?]|$))"},
                     .AutoSubmit = true}},
      {.ID = "firstparty.ashby",
       .Name = "Ashby",
       .Authority = {.Source = "ashby",
                     .Hosts = {"ashbyhq.com"},
                     .QueryParams = {"ashby_jid"},
                     .FillEndpoints = {R"(^https://jobs\.ashbyhq\.com/api/non-user-graphql\?op=(ApiJobPosting|)"
                                       R"(ApiOrganizationFromHostedJobsPageName|ApiAutocompleteGeoLocation|)"
                                       R"(ApiSearchSchoolByCanonicalName|ApiCreateFileUploadHandle|)"
                                       R"(ApiSetFormValueToFile)(&|$))",
                                       R"(^https://ashby[a-z0-9-]*\.s3\.[a-z0-9-]+\.amazonaws\.com/)"},  // guess
                     .UploadEndpoints = {R"(^https://jobs\.ashbyhq\.com/api/non-user-graphql\?op=)"
                                         R"((ApiAutofillApplicationFormWithUploadedResume|ApiParseResume|)"
                                         R"(ApiFileUpload|ParseResume)\b)"},
                     .SaveEndpoints = {R"(^https://jobs\.ashbyhq\.com/api/non-user-graphql\?op=)"
                                       R"((ApiSetFormValue|ApiAddManyFilesToFormValue)(&|$))"},
                     .AutoSubmit = true}},
      {.ID = "firstparty.smartrecruiters",
       .Name = "SmartRecruiters",
       .Authority = {.Source = "smartrecruiters",
                     .Hosts = {"smartrecruiters.com"},
                     .FillEndpoints = {R"(^https://(jobs|careers|www)\.smartrecruiters\.com/oneclick-ui/api/company/)"
                                       R"([^/?#]+/attachment/resume([?#]|$))"},
                     .UploadEndpoints = {R"(^https://(jobs|careers|www)\.smartrecruiters\.com/oneclick-ui/api/company/)"
                                         R"([^/?#]+/resume/parse([?#]|$))"},
                     .NativePolicy = "smartrecruiters.upload-assessment-expiry.v1"},
       .Capability = "browser.recipe.smartrecruiters",
       .CheckForm = checkSmartRecruiters},
      {.ID = "firstparty.gupy",
       .Name = "Gupy",
       .Authority =
           {.Source = "gupy",
            .Hosts = {"gupy.io"},
            .StepEndpoints =
                {R"(^POST https://private-api\.gupy\.io/selection-process/candidate/application(\?[^#]*)?$)",
                 R"(^PUT https://private-api\.gupy\.io/curriculum-management/candidate/curriculum/\d+/)"
                 R"((additional-info|academic-formation|achievement|language|social-media/\d+)(\?[^#]*)?$)",
                 R"(^POST https://private-api\.gupy\.io/curriculum-management/candidate/curriculum/\d+/viewed)"
                 R"((\?[^#]*)?$)",
                 R"(^PATCH https://private-api\.gupy\.io/curriculum-management/candidate/curriculum/status)"
                 R"((\?[^#]*)?$)",
                 R"(^PATCH https://private-api\.gupy\.io/curriculums/\d+/(personal|professional-experiences))"
                 R"((\?[^#]*)?$)",
                 R"(^PATCH https://private-api\.gupy\.io/user-management/candidate/profile(\?[^#]*)?$)",
                 R"(^PUT https://private-api\.gupy\.io/user-management/candidate/profile/diversity(\?[^#]*)?$)",
                 R"(^PUT https://private-api\.gupy\.io/consent-engine/candidate/user-consent(\?[^#]*)?$)"},
            .NativePolicy = "gupy.signin-user-only-final-drafts.v1"},
       .SendsTo = "https://private-api.gupy.io",
       .SignIn = "https://login.gupy.io/candidates/signin",  // memory
       .Capability = "browser.recipe.gupy",
       .CheckForm = checkGupy},
      {.ID = "firstparty.solides",
       .Name = "Sólides",
       .Authority =
           {.Source = "solides",
            .Hosts = {"vagas.solides.com.br"},
            .StepEndpoints = {R"(^POST https://apigw\.solides\.com\.br/applicants-v2/jobs/v4/applicants(\?[^#]*)?$)"},
            .NativePolicy = "solides.signin-profiler-notices-curriculum-send.v1"},
       .Serves = servesSolides,
       .SendsTo = "https://apigw.solides.com.br/applicants-v2/jobs/v4",  // memory
       .SignIn = "https://auth.vagas.solides.com.br/sign-in",            // guess
       .Capability = "browser.recipe.solides",
       .CheckForm = checkSolides},
      {.ID = "firstparty.workday",
       .Name = "Workday",
       .Authority = {.Source = "workday",
                     .Hosts = {"myworkdayjobs.com", "myworkdaysite.com"},
                     .NativePolicy = "workday.tenant-account-keychain-drafts-widgets-final.v1"},
       .MinTimeout = 15min,
       .MakesAccounts = true,
       .Capability = "browser.recipe.workday",
       .CheckForm = checkWorkday}};
  // The array is static, so the span, and pointers to its rows, stay good after the return. A
  // local array without static would leave both dangling.
  return all;
}

// The match is exact, capitals included: "firstparty.lever" finds its row, while "lever" and
// "Firstparty.Lever" give null. Callers take null to mean a site that the program doesn't know.
const ApplicationSite* FindApplicationSite(std::string_view id) {
  const auto all = ApplicationSites();
  const auto found = std::ranges::find(all, id, &ApplicationSite::ID);
  // The pointer leads into the static table and not into the local span, so it outlives this call.
  return found == all.end() ? nullptr : &*found;
}

}  // namespace quillon::adapters
