/*
 * Reads postings from Gupy's portal, either for one career page or for a search across the whole
 * portal, told apart by the board's slug. Both ways build one query and go through its pages by
 * offset. Each posting is filtered and converted on its own, so a page may give fewer jobs than it
 * has postings. The reading ends at the wanted number, at the source's largest offset, at a page
 * that isn't full, or at a page on which everything is older than the caller asked for.
 */
#include "ats/readers_internal.h"
#include "ats/records_internal.h"
#include "ats/values_internal.h"
#include "base/pattern.h"
#include "base/url.h"
#include "judge/brazil.h"
#include "judge/markup.h"
#include "judge/normalise.h"
#include "judge/work_mode.h"
#include "sites/hosts.h"
#include "sites/searches.h"
#include "sites/services.h"
#include "sites/slugs.h"

namespace quillon::ats {
namespace {

struct Posting {
  int64_t ID = 0;
  std::string Name, Description, CareerPage, Type, Published, Deadline, WorkplaceType, City, State, Country, URL;
  bool IsRemote = false;
  static void fields(auto& self, auto&& field) {
    field("id", self.ID);
    field("name", self.Name);
    field("description", self.Description);
    field("careerPageName", self.CareerPage);
    field("type", self.Type);
    field("publishedDate", self.Published);
    field("applicationDeadline", self.Deadline);
    field("isRemoteWork", self.IsRemote);
    field("city", self.City);
    field("state", self.State);
    field("country", self.Country);
    field("workplaceType", self.WorkplaceType);
    field("jobUrl", self.URL);
  }
};
struct Page {
  Few<Posting> Data;  // the total beside it stops at 100
  static void fields(auto& self, auto&& field) { field("data", self.Data); }
};

// Finds the first listed part that occurs anywhere in the type, in any case: "type_legal_entity"
// gives "Contract". An unknown type gives an empty text.
std::string gupyEmployment(std::string_view type) {
  static constexpr std::pair<std::string_view, std::string_view> labels[] = {
      {"effective", "Full-time"},       {"intern", "Internship"},     {"summer", "Internship"},
      {"apprentice", "Apprenticeship"}, {"trainee", "Trainee"},       {"temporary", "Temporary"},
      {"talent_pool", "Talent pool"},   {"legal_entity", "Contract"}, {"freelancer", "Contract"},
      {"autonomous", "Contract"},       {"associate", "Contract"},    {"lecturer", "Lecturer"}};
  const std::string lower = text::lower(text::trim(type));
  for (const auto& [part, label] : labels)
    if (text::contains(lower, part)) return std::string(label);
  return {};
}

// A type that says hybrid or on site wins over the remote flag; the flag decides only when the
// type is neither.
std::string_view portalMode(const Posting& posting) {
  const std::string type = text::lower(text::trim(posting.WorkplaceType));
  if (type == "hybrid") return judge::Hybrid;
  if (type == "onsite" || type == "on-site") return judge::Onsite;
  return type == "remote" || posting.IsRemote ? judge::Remote : judge::UnknownMode;
}

// Many pages are called by a slogan ("#VEMPRAACME"): then their address tells better whose they are.
std::string companyOf(std::string_view name, std::string_view page) {
  // Compared with the name after its spaces are taken out, so "Vem pra Acme" is recognised like
  // "vempraacme". The ^ keeps a name that merely contains such a word from counting as a slogan.
  static const Pattern invites("^(?:vempra|vempro|vempara|vemser|trabalhena|trabalheno|trabalhecom|carreiras)");
  name = text::trim(name);
  const std::string letters = text::replaceAll(judge::NormText(name), " ", "");
  if (!name.empty() && !name.starts_with('#') && !name.ends_with('!') && !invites.matches(letters))
    return std::string(name);
  // For a slogan the address "vempraacme" loses its beginning and gives "ACME". An address that is
  // nothing but the invitation, such as "carreiras", is kept whole, so the company never ends up
  // empty for that reason.
  std::string own = invites.replaceAll(page, "");
  if (own.empty()) own = page;
  return judge::SolidesCityName(text::upper(text::replaceAll(own, "-", " ")));
}

// `page` is empty in a search of the whole portal.
std::optional<jobs::Job> gupyPosting(std::string_view page, std::string_view company, const Time& now,
                                     const Posting& posting) {
  // Without a title, an id or an https address there is no job. The address matters most, as the
  // slug is taken from its host.
  const auto url = Url::parse(text::trim(posting.URL));
  jobs::Job job;
  job.Title = trimmed(posting.Name);
  if (job.Title.empty() || posting.ID == 0 || !url || url->Scheme != "https") return {};
  job.BoardSlug = sites::LabelUnder(url->hostName(), sites::gupy::Domain);
  // A career page is asked for by its name, and the answer can hold postings of other pages. Only
  // those under the wanted address are kept; a search keeps them all.
  if (job.BoardSlug.empty() || (!page.empty() && job.BoardSlug != page)) return {};
  // Employers that hide their name.
  if (job.BoardSlug.starts_with("confidencial") || text::equalFold(posting.CareerPage, "confidencial")) return {};
  const Time deadline = parseTime(posting.Deadline);
  // The posting stays for a day beyond its deadline: one that ends at midnight on the 10th is kept
  // until midnight on the 11th. Without a deadline it doesn't expire here.
  if (!deadline.isZero() && deadline + 24h < now) return {};

  job.Source = "gupy";
  job.ExternalID = std::to_string(posting.ID);
  job.ID = sites::JobID(job.Source, job.BoardSlug, job.ExternalID);
  const auto mode = portalMode(posting);
  // A missing country is taken to be Brazil, and the Portuguese spelling is changed so that places
  // read alike.
  std::string country = firstFilled({posting.Country, "Brazil"});
  if (text::equalFold(country, "brasil")) country = "Brazil";
  job.Location = (mode == judge::Remote ? "Remote, " : "") + judge::JoinPlace({posting.City, posting.State, country});
  job.WorkMode = judge::InferWorkMode(mode, {job.Location, job.Title});
  job.EmploymentType = gupyEmployment(posting.Type);
  // For a career page the board's own company name comes first. In a search that name is left out,
  // and only what the posting says counts.
  const std::string name = firstFilled({page.empty() ? std::string_view() : company, posting.CareerPage});
  job.Company = companyOf(name, job.BoardSlug);
  // The name as it was found is kept beside the company when the two differ, for instance when it
  // was a slogan.
  if (!name.empty() && job.Company != name) job.BoardName = name;
  job.URL = job.ApplyURL = url->text();
  job.PostedAt = parseTime(posting.Published);
  job.DescriptionText = judge::Collapse(judge::DecodeReferences(posting.Description));
  return job;
}

}  // namespace

Result<Jobs> listGupy(Core& core, const Context& context, const jobs::Board& board, const Listing& listing) {
  using namespace sites::gupy;
  constexpr const jobs::Source& source = jobs::SourceNamed("gupy");
  // The slug decides the kind of reading. In a search `page` stays empty, and gupyPosting then
  // lets every career page through.
  const bool search = sites::IsGupySearch(board.Slug);
  std::string page;
  Query query;
  if (search) {
    const auto wanted = TRY(sites::ParseGupySearch(board.Slug));
    query.set(WordsKey, wanted.Q);
    if (!wanted.City.empty()) query.set(CityKey, wanted.City);
    if (!wanted.State.empty()) query.set(StateKey, wanted.State);
    if (wanted.Remote) query.set(ModeKey, "remote");
  } else {
    page = TRY(sites::GupyPage(board.Slug));
    // The portal is asked by the career page's name, which can't be worked out from the slug, so a
    // board without it is an error and not an empty list.
    const std::string company = trimmed(board.Company);
    if (company.empty()) return fail("ats: gupy board {} needs its career page's name", text::quoted(board.Slug));
    query.set(PageKey, company);
    query.set(WordsKey, "");
  }
  // A search stops at 100 jobs at most, even if the client allows more; a career page may use the
  // client's full number.
  const int64_t wanted = search ? std::min<int64_t>(core.mostJobs(), 100) : core.mostJobs();
  // Never asks for more on a page than is wanted in all. The same number later tells whether a
  // page was full.
  const int64_t limit = std::min<int64_t>(wanted, source.PageSize);
  query.set("limit", std::to_string(limit));
  // The day before `Since` is included as a margin. A zero time means that there is no age limit.
  const Time now = core.now(), old = listing.Since.isZero() ? Time() : listing.Since - 24h;

  Taken taken(wanted);
  for (int64_t offset = 0; !taken.full() && offset < source.MostResults;) {
    query.set("offset", std::to_string(offset));
    Page answer;
    TRY(core.getJSON(context, core.hostBase("gupy") + std::string(sites::gupy::Listing) + "?" + query.text(), answer));
    // Starts as true only if there is an age limit and the page isn't empty. One posting that is
    // newer, or has no date, makes it false.
    bool allOld = !old.isZero() && !answer.Data.empty();
    for (const auto& posting : answer.Data) {
      const Time published = parseTime(posting.Published);
      if (published.isZero() || published > old) allOld = false;
      if (auto job = gupyPosting(page, board.Company, now, posting)) taken.add(std::move(*job));
    }
    // Moves on by the postings received, not by the jobs kept; otherwise postings that were
    // filtered out would be asked for again.
    offset += int64_t(answer.Data.size());
    if (int64_t(answer.Data.size()) < limit) {
      // A short page is the last one. The list still counts as incomplete if the wanted number was
      // reached on it, since postings may have been left out.
      if (listing.Ended) *listing.Ended = !taken.full();
      break;
    }
    // Later pages are taken to be older still, so the reading stops here. `Ended` is left as it
    // was, because the end of the list was not seen.
    if (allOld) break;
  }
  return std::move(taken.jobs);
}

}  // namespace quillon::ats
