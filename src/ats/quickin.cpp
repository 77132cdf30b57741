/*
 * Reads a Quickin board page by page and turns its usable postings into jobs, with places, pay and
 * contracts put in common form. listQuickin asks for the pages in order, quickinPosting refuses or
 * maps each posting, and Taken drops repeated ids and keeps to the limit. The reading ends at the
 * last page, at the limit, or when a page brings nothing new or only old postings.
 */
#include "ats/readers_internal.h"
#include "ats/records_internal.h"
#include "ats/values_internal.h"
#include "judge/brazil.h"
#include "judge/countries.h"
#include "judge/markup.h"
#include "judge/normalise.h"
#include "judge/pay.h"
#include "judge/work_mode.h"
#include "sites/services.h"
#include "sites/slugs.h"

namespace quillon::ats {
namespace {

constexpr int pageSize = jobs::SourceNamed("quickin").PageSize;

struct Posting {
  std::string ID, Publicate, Title, Description, Requirements, Benefits, City, Region, Country, WorkplaceType,
      CreatedAt, Period, Currency;
  std::optional<Named> Contract, Company;
  FlexNumber Pay;
  static void fields(auto& self, auto&& field) {
    field("_id", self.ID);
    field("publicate", self.Publicate);
    field("title", self.Title);
    field("description", self.Description);
    field("requirements", self.Requirements);
    field("benefits", self.Benefits);
    field("city", self.City);
    field("region", self.Region);
    field("country", self.Country);
    field("workplace_type", self.WorkplaceType);
    field("contract_id", self.Contract);
    field("company_id", self.Company);
    field("remuneration", self.Pay);
    field("remuneration_period", self.Period);
    field("currency", self.Currency);
    field("created_at", self.CreatedAt);
  }
};
struct Page {
  Few<Posting> Docs;
  int64_t Pages = 0;
  static void fields(auto& self, auto&& field) {
    field("docs", self.Docs);
    field("pages", self.Pages);
  }
};

// A city or state without the state's code behind it: "Campinas/SP" is "Campinas".
std::string stripUF(std::string_view written) {
  const std::string tidy = text::squash(written);
  if (!judge::BrazilStateName(tidy).empty()) return text::upper(tidy);
  std::string_view name = tidy;
  // For "Campinas/SP" the cut is at 8, the code is "SP" and "Campinas" remains. The code must be
  // in capitals, so "Itu - sp" stays whole and an ordinary last word isn't mistaken for a state.
  if (const size_t cut = name.find_last_of(" -/"); cut != name.npos && cut > 0) {
    const std::string_view code = name.substr(cut + 1);
    if (code == text::upper(code) && !judge::BrazilStateName(code).empty())
      name = text::trimRightOf(name.substr(0, cut), " -/");
  }
  return judge::SolidesCityName(name);
}

std::string quickinLocation(std::string_view cityText, std::string_view regionText, std::string_view country) {
  const std::string city = stripUF(cityText);
  std::string region = stripUF(regionText);
  if (const auto name = judge::BrazilStateName(region); region.size() == 2 && !name.empty()) region = name;
  // A blank country counts as Brazil for the place, but not for the currency in quickinPosting.
  if (text::isBlank(country) || isBrazil(country)) return judge::BrazilPlace(city, region);
  const std::string shown = judge::CountryDisplayName(country);
  return judge::JoinPlace({judge::SolidesCityName(city), judge::SolidesCityName(region),
                           shown.empty() ? country : std::string_view(shown)});
}

void addSection(std::string& description, std::string_view title, std::string_view html) {
  // Markup without text adds no heading. trimmed takes off the blank lines in front when the
  // description was still empty.
  if (const auto section = judge::HTMLToText(html); !section.empty())
    description = trimmed(fmt::format("{}\n\n{}\n{}", description, title, section));
}

std::optional<jobs::Job> quickinPosting(const std::string& site, std::string_view company, const Posting& posting) {
  jobs::Job job;
  job.ExternalID = text::lower(text::trim(posting.ID));
  job.Title = text::squash(posting.Title);
  // Publicate may be missing, but when given it must be exactly "published". The id is checked
  // after lowering, so capitals in it do no harm.
  if (!sites::IsQuickinID(job.ExternalID) || job.Title.empty() ||
      (!posting.Publicate.empty() && posting.Publicate != "published"))
    return {};
  job.Source = "quickin";
  job.BoardSlug = site;
  job.ID = sites::JobID(job.Source, job.BoardSlug, job.ExternalID);
  job.Company = firstFilled({company, posting.Company ? std::string_view(posting.Company->Name) : "", site});
  const auto mode = judge::NormalizeWorkMode(posting.WorkplaceType);
  job.Location = quickinLocation(posting.City, posting.Region, posting.Country);
  if (mode == judge::Remote) job.Location = judge::JoinPlace({"Remote", job.Location});
  job.DescriptionText = judge::HTMLToText(posting.Description);
  addSection(job.DescriptionText, "Requisitos", posting.Requirements);
  addSection(job.DescriptionText, "Benefícios", posting.Benefits);
  job.URL = job.ApplyURL = fmt::format("https://{}/{}/jobs/{}", sites::quickin::Host, site, job.ExternalID);
  job.WorkMode = judge::InferWorkMode(mode, {job.Location, job.Title});
  job.PostedAt = parseTime(posting.CreatedAt);
  if (posting.Contract) job.EmploymentType = solidesEmployment(posting.Contract->Name);
  // One amount serves as both ends of the range, rounded: 4500.5 gives 4501 to 4501. Zero or less
  // gives no pay. BRL is filled in only when the country itself says Brazil.
  if (const int64_t amount = rounded(posting.Pay.Value); amount > 0) {
    const std::string currency = text::upper(text::trim(posting.Currency));
    job.Pay = judge::PaidFor(
        posting.Period, {amount, amount, currency.empty() && isBrazil(posting.Country) ? "BRL" : currency}, "month");
  }
  return job;
}

}  // namespace

bool isBrazil(std::string_view country) {
  const std::string name = judge::NormText(country);
  return name == "br" || name == "bra" || name == "brasil" || name == "brazil";
}

Result<Jobs> listQuickin(Core& core, const Context& context, const jobs::Board& board, const Listing& listing) {
  const std::string site = TRY(sites::QuickinBoardSlug(board.Slug));
  const std::string address = core.hostBase("quickin") + filled(sites::quickin::Listing, {{"slug", site}});
  const Time cutoff = listCutoff(listing.Since);
  Taken taken(core.mostJobs());
  // The pages that the most jobs need, rounded up, and one more: 100 jobs in pages of 30 give 4 +
  // 1 = 5. This bounds the loop whatever page count the server reports.
  const int64_t lastPage = (core.mostJobs() + pageSize - 1) / pageSize + 1;
  for (int64_t number = 1; number <= lastPage && !taken.full(); ++number) {
    Page page;
    if (auto done = core.getJSON(context, fmt::format("{}?page={}&limit={}", address, number, pageSize), page); !done) {
      // A failure is passed on only while there is nothing to keep; a later one ends the reading
      // and leaves Ended untouched.
      if (number == 1 || taken.jobs.empty()) return fail(done.error());
      break;
    }
    // One posting without a readable date, or dated at or after the cutoff, keeps the page from
    // counting as old.
    bool allOld = !cutoff.isZero() && !page.Docs.empty();
    int added = 0;
    for (const auto& posting : page.Docs) {
      const Time created = parseTime(posting.CreatedAt);
      if (created.isZero() || created >= cutoff) allOld = false;
      if (auto job = quickinPosting(site, board.Company, posting)) added += taken.add(std::move(*job));
    }
    if (page.Docs.empty() || number >= page.Pages) {
      // An empty page, a missing page count or a full collection doesn't prove that the whole
      // board was seen, so Ended becomes false for them.
      if (listing.Ended) *listing.Ended = !taken.full() && !page.Docs.empty() && page.Pages > 0;
      break;
    }
    // Stops at a server that repeats its pages. While no job has been taken yet, a page of refused
    // postings doesn't stop the loop.
    if ((added == 0 && !taken.jobs.empty()) || allOld) break;
  }
  return std::move(taken.jobs);
}

}  // namespace quillon::ats
