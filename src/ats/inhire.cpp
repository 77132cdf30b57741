/*
 * Reads one company's postings in two steps. listInhire fetches the company's page and turns each
 * published posting into a job marked as pending; inhireDetails later fetches one of them and adds
 * description, contract and date. Both name the company in a request header, since the address is
 * the same for all tenants, and both build the job through inhirePosting, so a posting is accepted
 * or dropped by the same rules each time. The details keep the identity of the job they were asked
 * for.
 */
#include "ats/readers_internal.h"
#include "ats/records_internal.h"
#include "ats/values_internal.h"
#include "base/text.h"
#include "judge/brazil.h"
#include "judge/countries.h"
#include "judge/markup.h"
#include "judge/normalise.h"
#include "judge/work_mode.h"
#include "sites/postings.h"
#include "sites/services.h"
#include "sites/slugs.h"

namespace quillon::ats {
namespace {

struct Summary {
  std::string ID, Name, Status, WorkplaceType, Location;
  static void fields(auto& self, auto&& field) {
    field("jobId", self.ID);
    field("displayName", self.Name);
    field("status", self.Status);
    field("workplaceType", self.WorkplaceType);
    field("location", self.Location);
  }
};
struct Page {
  std::string Tenant;
  Few<Summary, mostPostings> Postings;
  static void fields(auto& self, auto&& field) {
    field("tenantName", self.Tenant);
    field("jobsPage", self.Postings);
  }
};
// Being a Summary, it can go through inhirePosting as a listed posting does. Its `fields` hides
// the one of the base, so it has to call that first or ID, name and place would stay empty.
struct Detail : Summary {
  std::string Description, CreatedAt, PublishedAt, LocationComplement;
  Few<std::string> Contracts;
  static void fields(auto& self, auto&& field) {
    Summary::fields(self, field);
    field("description", self.Description);
    field("contractType", self.Contracts);
    field("createdAt", self.CreatedAt);
    field("publishedAt", self.PublishedAt);
    field("locationComplement", self.LocationComplement);
  }
};

// Knows the exact words first, whatever their case, and leaves longer or unknown texts to the
// general rules.
std::string_view inhireWorkMode(std::string_view text) {
  const std::string word = text::lower(text::trim(text));
  if (word == "hybrid") return judge::Hybrid;
  if (word == "onsite" || word == "on site" || word == "on-site" || word == "presential") return judge::Onsite;
  return word == "remote" ? judge::Remote : judge::NormalizeWorkMode(text);
}

// Takes the parts from the end: the last is the country, the one before it the state if something
// is still left for the city. "São Paulo, SP, BR" gives all three, "Lisboa, PT" a city and a
// country, and a single part is a country alone.
std::string inhireLocation(std::string_view text) {  // "São Paulo, SP, BR"
  std::vector<std::string> parts;
  for (const auto part : text::split(text, ",")) parts.push_back(text::squash(part));
  std::string country = std::move(parts.back()), state;
  parts.pop_back();
  if (parts.size() > 1) {
    state = std::move(parts.back());
    parts.pop_back();
  }
  const std::string city = text::join(parts, ", ");
  // A two-letter code without a known name stays as it is, so the place isn't lost.
  if (const std::string shown = country.size() == 2 ? judge::CountryDisplayName(country) : ""; !shown.empty())
    country = shown;
  return isBrazil(country) ? judge::BrazilPlace(city, state) : judge::JoinPlace({city, state, country});
}

// Empty when the ID is no UUID, the title is blank or the status is something other than
// published. A missing status passes.
std::optional<jobs::Job> inhirePosting(const std::string& tenant, std::string_view company, const Summary& posting) {
  jobs::Job job;
  job.ExternalID = text::lower(text::trim(posting.ID));
  job.Title = text::squash(posting.Name);
  if (!sites::IsUUID(job.ExternalID) || job.Title.empty() ||
      (!posting.Status.empty() && !text::equalFold(posting.Status, "published")))
    return {};
  job.Source = "inhire";
  job.BoardSlug = tenant;
  job.ID = sites::JobID(job.Source, job.BoardSlug, job.ExternalID);
  job.Company = company;
  const auto mode = inhireWorkMode(posting.WorkplaceType);
  job.Location = inhireLocation(posting.Location);
  // Has to come before the mode is inferred, which also looks at the location.
  if (mode == judge::Remote) job.Location = judge::JoinPlace({"Remote", job.Location});
  job.WorkMode = judge::InferWorkMode(mode, {job.Location, job.Title});
  job.URL = job.ApplyURL = sites::InhirePostingURL(
      fmt::format("https://{}.{}/vagas/{}", tenant, sites::inhire::Domain, job.ExternalID), posting.Name);
  return job;
}

// The first contract decides if it is understood alone. If it isn't, all are joined and tried as
// one text, so a later one can still tell the employment.
std::string contractOf(const std::vector<std::string>& contracts) {
  if (contracts.empty()) return {};
  const std::string first = solidesEmployment(contracts[0]);
  return first.empty() || contracts.size() == 1 ? solidesEmployment(text::join(contracts, " ")) : first;
}

std::vector<net::Header> inhireHeader(const std::string& tenant) {
  return {{std::string(sites::inhire::TenantHeader), tenant}};
}

}  // namespace

Result<Jobs> listInhire(Core& core, const Context& context, const jobs::Board& board, const Listing&) {
  const std::string tenant = TRY(sites::InhireSlug(board.Slug));
  Page page;
  // A company without postings may be answered with 400; the body then still names it.
  const Core::Ask ask{.Address = core.hostBase("inhire") + std::string(sites::inhire::Listing),
                      .Headers = inhireHeader(tenant),
                      .Accepts = [](int status) { return status == 400; }};
  TRY(core.doStatus(context, ask, [&](int status, std::string_view body) -> Result<void> {
    const auto read = Core::decodeJSON(ask.Address, body, page);
    // With 400, a body that can't be read or names no tenant is reported as the status, not as a
    // decoding error. One that names the tenant goes on and gives an empty list if it has no
    // postings.
    if (status == 400 && (!read || page.Tenant.empty())) return fail(Error::of(StatusError{ask.Address, status}));
    return read;
  }));
  const std::string company = firstFilled({board.Company, page.Tenant, tenant});
  Taken taken(INT64_MAX);
  for (const auto& posting : page.Postings) {
    auto job = inhirePosting(tenant, company, posting);
    if (!job) continue;
    job->DetailsPending = true;
    taken.add(std::move(*job));
  }
  return std::move(taken.jobs);
}

Result<jobs::Job> inhireDetails(Core& core, const Context& context, const jobs::Job& listed) {
  const std::string tenant = TRY(sites::InhireSlug(listed.BoardSlug));
  // Checked before it becomes part of the address.
  if (!sites::IsUUID(listed.ExternalID))
    return fail("ats: inhire posting id {} is not valid", text::quoted(listed.ExternalID));
  Detail detail;
  TRY(core.doJSON(context,
                  {.Address = core.hostBase("inhire") + filled(sites::inhire::Posting, {{"id", listed.ExternalID}}),
                   .Headers = inhireHeader(tenant)},
                  detail));
  // An answer without an ID is taken to be the posting asked for; left empty, it would fail the
  // UUID check and pass for closed.
  if (detail.ID.empty()) detail.ID = listed.ExternalID;
  auto posting = inhirePosting(tenant, listed.Company, detail);
  // inhirePosting lowers the ID while the saved one may have capitals, so case is ignored. An
  // unpublished posting ends here as closed.
  if (!posting || !text::equalFold(posting->ExternalID, listed.ExternalID)) return fail(ErrPostingClosed);

  jobs::Job job = std::move(*posting);
  // The saved job may have come from another source, or from a board that is spelled in another way: it stays itself.
  job.ID = listed.ID;
  job.BoardSlug = listed.BoardSlug;
  job.ExternalID = listed.ExternalID;
  job.FromLink = listed.FromLink;
  job.DescriptionText = judge::HTMLToText(detail.Description);
  // A complement that ends in a question mark is left out. Trimming removes the blank lines in
  // front when there is no description.
  if (const auto more = text::trim(detail.LocationComplement); !more.empty() && !more.ends_with("?"))
    job.DescriptionText = trimmed(fmt::format("{}\n\nLocal: {}", job.DescriptionText, more));
  job.EmploymentType = contractOf(detail.Contracts);
  job.PostedAt = parseTime(firstFilled({detail.PublishedAt, detail.CreatedAt}));
  return job;
}

}  // namespace quillon::ats
