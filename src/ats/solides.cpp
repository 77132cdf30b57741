/*
 * Lists the postings of one company's board at Solides, or of a search over the whole portal, as
 * jobs. listSolides fetches JSON pages in turn, Page finds the postings in each answer, and
 * solidesPosting makes a job of a posting or refuses it, with the help of solidesLink, solidesPay
 * and countryOf. What is kept gathers in one Taken, and the loop stops once that is full. In a
 * search the page name stays empty, which changes the cap, the cut-off by age and the source of
 * the company's name.
 */
#include "ats/readers_internal.h"
#include "ats/records_internal.h"
#include "ats/values_internal.h"
#include "base/url.h"
#include "judge/brazil.h"
#include "judge/markup.h"
#include "judge/normalise.h"
#include "judge/pay.h"
#include "judge/work_mode.h"
#include "sites/hosts.h"
#include "sites/searches.h"
#include "sites/services.h"
#include "sites/slugs.h"

namespace quillon::ats {
namespace {

struct Place {
  std::string Name, Code;
  static void fields(auto& self, auto&& field) {
    field("name", self.Name);
    field("code", self.Code);
  }
};
struct Address {
  std::optional<Place> Country;
  static void fields(auto& self, auto&& field) { field("country", self.Country); }
};
// The flag starts as false, so amounts that come without "showRangeToApplicant" count as not shown
// and solidesPay leaves them out.
struct Salary {
  bool Shown = false;
  double Initial = 0, Final = 0;
  static void fields(auto& self, auto&& field) {
    field("showRangeToApplicant", self.Shown);
    field("initialRange", self.Initial);
    field("finalRange", self.Final);
  }
};
struct Due {
  std::string Date;
  bool Shown = false;
  static void fields(auto& self, auto&& field) {
    field("due", self.Date);
    field("show", self.Shown);
  }
};
struct Publisher {
  std::string RedirectURL;
  static void fields(auto& self, auto&& field) { field("redirectUrl", self.RedirectURL); }
};
struct Posting {
  // Kept as raw JSON so that solidesJobID can tell a quoted text from a number.
  json::Raw ID;  // a text or a number
  std::string Title, Description, Company, Slug, State, Type, JobType, CreatedAt;
  bool Hidden = false, Disabled = false, HomeOffice = false;
  std::optional<Named> City;
  std::optional<Place> Region;
  std::optional<ats::Address> Where;
  std::optional<Salary> Pay;
  Few<Named> Contracts, Skills;
  std::optional<ats::Due> Deadline;
  std::map<std::string, Publisher> Publishers;
  static void fields(auto& self, auto&& field) {
    field("id", self.ID);
    field("title", self.Title);
    field("description", self.Description);
    field("companyName", self.Company);
    field("slug", self.Slug);
    // State holds the progress of the posting; the key "state" is the region of its place and goes
    // to Region.
    field("currentState", self.State);
    field("type", self.Type);
    field("jobType", self.JobType);
    field("homeOffice", self.HomeOffice);
    field("isHiddenJob", self.Hidden);
    field("isDisabled", self.Disabled);
    field("createdAt", self.CreatedAt);
    field("city", self.City);
    field("state", self.Region);
    field("address", self.Where);
    field("salary", self.Pay);
    field("recruitmentContractType", self.Contracts);
    field("hardSkills", self.Skills);
    field("date", self.Deadline);
    field("publishers", self.Publishers);
  }
};
struct Page {
  // One address of this service puts the postings and the counters a level deeper; which ones do isn't known.
  int64_t TotalPages = 0;
  Few<Posting> Postings;
  // Takes three shapes: a bare array is the postings, null changes nothing, and an object is
  // searched for its counter and its "data". Since "data" is read into the same page by this
  // method again, {"totalPages":3,"data":[…]} and {"data":{"totalPages":3,"data":[…]}} give the
  // same result. Anything else is a mismatch.
  static void readJson(json::Reader& reader, Page& page) {
    if (reader.readNull()) return;
    if (reader.kind() == json::Kind::array) return reader.read(page.Postings);
    if (reader.kind() != json::Kind::object) return reader.mismatch("an object");
    reader.readObject([&](std::string_view key) {
      if (key == "totalPages")
        reader.read(page.TotalPages);
      else if (key == "data")
        readJson(reader, page);
      else
        reader.skip();
    });
  }
  static void writeJson(json::Writer& writer, const Page&) { writer.null(); }
};

// The posting's page below the company's board; for ids that aren't numbers the company's own page at RH Gestor.
std::string solidesLink(std::string_view board, const std::string& id, const Posting& posting) {
  // The board becomes part of the host name here, so it must already have passed sites::IsLabel,
  // as it has in solidesPosting.
  if (text::integer(id)) return fmt::format("https://{}.{}/vaga/{}", board, sites::solides::Portal, id);
  const auto publisher = posting.Publishers.find("rhgestor");
  const auto url = Url::parse(publisher == posting.Publishers.end() ? "" : text::trim(publisher->second.RedirectURL));
  // The redirect comes from the posting itself, so it counts only as an https address without a
  // user, on a host of RH Gestor other than its bare domain. The empty result makes solidesPosting
  // drop the posting.
  if (!url || url->Scheme != "https" || url->HasUser || !sites::IsRHGestorHost(url->hostName()) ||
      judge::NormHost(url->hostName()) == sites::solides::RHGestorDomain)
    return {};
  return url->text();
}

// One missing end is filled from the other: 3000 and 0 give 3000 to 3000, and 0 and 5000 give 5000
// to 5000. Both missing, or a range such as 5000 to 3000, give no pay. The amounts count as reais
// a month.
std::optional<jobs::Compensation> solidesPay(const Posting& posting) {
  if (!posting.Pay || !posting.Pay->Shown) return {};
  const int64_t initial = rounded(posting.Pay->Initial), last = rounded(posting.Pay->Final);
  const int64_t min = initial > 0 ? initial : last, max = last > 0 ? last : min;
  if (min <= 0 || max < min) return {};
  return judge::PaidFor("", {min, max, "BRL"}, "month");
}

// Brazil is assumed unless a country code says otherwise; the country's own name is used only with
// a code other than "BR", in either case of letters.
std::string countryOf(const Posting& posting) {
  if (!posting.Where || !posting.Where->Country) return "Brazil";
  const std::string code = text::upper(text::trim(posting.Where->Country->Code));
  return code.empty() || code == "BR" ? "Brazil" : trimmed(posting.Where->Country->Name);
}

// `page` is empty in a search of the whole portal.
std::optional<jobs::Job> solidesPosting(std::string_view page, std::string_view company, const Time& now,
                                        const Posting& posting) {
  jobs::Job job;
  job.Title = text::squash(posting.Title);
  job.ExternalID = solidesJobID(posting.ID.text);
  job.BoardSlug = text::lower(firstFilled({posting.Slug, page}));
  // The slug goes into the host name of the link and into the job's ID, so it must be a valid
  // label. On a company's board, a posting that names another slug is refused.
  if (job.Title.empty() || job.ExternalID.empty() || !sites::IsLabel(job.BoardSlug) ||
      (!page.empty() && job.BoardSlug != page))
    return {};
  // An absent state passes, while any state other than "em_andamento" refuses the posting, as do
  // the two flags and the type "interna".
  if (posting.Hidden || posting.Disabled || (!posting.State.empty() && posting.State != "em_andamento") ||
      text::equalFold(text::trim(posting.Type), "interna"))
    return {};
  // The extra 24 hours keep a posting through its last day: a due date of 2026-11-03 is read as
  // midnight UTC, so the posting goes only after 2026-11-04 00:00. A deadline that isn't shown or
  // can't be read refuses nothing.
  if (posting.Deadline && posting.Deadline->Shown)
    if (const Time due = parseTime(posting.Deadline->Date); !due.isZero() && due + 24h < now) return {};
  job.URL = job.ApplyURL = solidesLink(job.BoardSlug, job.ExternalID, posting);
  if (job.URL.empty()) return {};

  job.Source = "solides";
  job.ID = sites::JobID(job.Source, job.BoardSlug, job.ExternalID);
  auto mode = judge::NormalizeWorkMode(posting.JobType);
  // The home office flag decides only when the job type named no work mode, so a stated mode wins.
  if (mode == judge::UnknownMode && posting.HomeOffice) mode = judge::Remote;
  const std::string city = posting.City ? judge::SolidesCityName(posting.City->Name) : "";
  const std::string state = posting.Region ? trimmed(posting.Region->Name) : "";
  job.Location = (mode == judge::Remote ? "Remote, " : "") + judge::JoinPlace({city, state, countryOf(posting)});
  job.DescriptionText = judge::HTMLToText(posting.Description);
  std::string skills;
  for (const auto& skill : posting.Skills)
    if (const auto name = text::trim(skill.Name); !name.empty()) skills += "\n• " + std::string(name);
  if (!skills.empty()) job.DescriptionText = trimmed(job.DescriptionText + "\n\nRequisitos:" + skills);
  // Only the first contract type counts, even when the posting lists several.
  if (!posting.Contracts.empty()) job.EmploymentType = solidesEmployment(posting.Contracts[0].Name);
  job.Pay = solidesPay(posting);
  job.Company = page.empty() ? firstFilled({posting.Company, job.BoardSlug})
                             : firstFilled({company, posting.Company, job.BoardSlug});
  job.WorkMode = judge::InferWorkMode(mode, {job.Location, job.Title});
  job.PostedAt = parseTime(posting.CreatedAt);
  return job;
}

}  // namespace

// The parts are in lower case and without accents, to be found in what NormText returns, and the
// first match in the table's order wins: a name with both "clt" and "temporari" is "Full-time".
// "pj" must be the whole name, as two letters could turn up inside another word. An unknown
// contract gives an empty text.
std::string solidesEmployment(std::string_view contract) {
  static constexpr std::pair<std::string_view, std::string_view> labels[] = {{"clt", "Full-time"},
                                                                             {"efetivo", "Full-time"},
                                                                             {"estagio", "Internship"},
                                                                             {"aprendiz", "Apprenticeship"},
                                                                             {"trainee", "Trainee"},
                                                                             {"temporari", "Temporary"},
                                                                             {"pessoa juridica", "Contract"},
                                                                             {"autonomo", "Contract"},
                                                                             {"freelance", "Contract"},
                                                                             {"cooperado", "Contract"}};
  const std::string name = judge::NormText(contract);
  if (name == "pj") return "Contract";
  for (const auto& [part, label] : labels)
    if (text::contains(name, part)) return std::string(label);
  return {};
}

Result<Jobs> listSolides(Core& core, const Context& context, const jobs::Board& board, const Listing& listing) {
  const bool search = sites::IsSolidesSearch(board.Slug);
  std::string page, path(sites::solides::Search);
  Query query;
  if (search) {
    const auto wanted = TRY(sites::ParseSolidesSearch(board.Slug));
    query.set("title", wanted.Q);
    if (const auto places = sites::SolidesLocations(wanted); !places.empty()) query.set("locations", places);
    if (wanted.Remote) query.set("jobsType", "remoto");
  } else {
    page = TRY(sites::SolidesPage(board.Slug));
    path = filled(sites::solides::Listing, {{"slug", page}});
  }
  // A search is held to 100 postings even where the core allows more; a company's board gets the
  // full allowance.
  const int64_t wanted = search ? std::min<int64_t>(core.mostJobs(), 100) : core.mostJobs();
  const int64_t take = std::min<int64_t>(wanted, jobs::SourceNamed("solides").PageSize);
  query.set("take", std::to_string(take));
  // A zero time switches the stop by age off, which is the case for searches and for a board
  // without a last reading.
  const Time now = core.now(), old = listing.Since.isZero() || search ? Time() : listing.Since - 24h;

  Taken taken(wanted);
  int oldPages = 0;
  // Enough pages for the wanted number, rounded up, and two more because some postings are
  // refused. With 100 wanted and 30 a page that is 4 + 2 = 6.
  const int64_t lastPage = (wanted + take - 1) / take + 2;
  for (int64_t number = 1; number <= lastPage && !taken.full(); ++number) {
    query.set("page", std::to_string(number));
    Page answer;
    TRY(core.getJSON(context, core.hostBase("solides") + path + (text::contains(path, "?") ? "&" : "?") + query.text(),
                     answer));
    // A page is old only if it has postings and each one has a readable date no later than the
    // cut-off; a single undated posting makes it count as new.
    bool allOld = !old.isZero() && !answer.Postings.empty();
    for (const auto& posting : answer.Postings) {
      const Time created = parseTime(posting.CreatedAt);
      if (created.isZero() || created > old) allOld = false;
      if (auto job = solidesPosting(page, board.Company, now, posting)) taken.add(std::move(*job));
    }
    if (answer.Postings.empty() || number >= answer.TotalPages) {
      // The end is reported only when the last page had postings, a page count was given and
      // nothing was cut off by the cap. An empty answer therefore isn't taken as proof that the
      // list is complete.
      if (listing.Ended) *listing.Ended = !taken.full() && !answer.Postings.empty() && answer.TotalPages > 0;
      break;
    }
    // Two old pages in a row are needed to stop, so one page of old postings between newer ones
    // doesn't end the reading. Ended is left untouched on this way out.
    oldPages = allOld ? oldPages + 1 : 0;
    if (oldPages == 2) break;
  }
  return std::move(taken.jobs);
}

}  // namespace quillon::ats
