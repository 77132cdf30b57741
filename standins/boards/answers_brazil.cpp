// Job portals and career sites of Brazil.
#include "base/text.h"
#include "boards/answers_internal.h"
#include "judge/normalise.h"
#include "sites/services.h"

namespace quillon::standins {
namespace {

// Answers for five Brazilian services, Gupy, Sólides, Quickin, InHire and Recrutei, from the open
// postings of a Market. Gupy and the Sólides search go through all companies of their source,
// gather matching pairs of company and posting, and cut one page out of them. Quickin, InHire and
// the listing of Recrutei serve one company, named by the path or by a header, and a single
// Recrutei posting is looked for in every company of that source. The pairs only point into the
// market, so they are good for as long as it stays unchanged, which covers the building of a
// reply.
struct Found {
  const Company* company;
  const Posting* posting;
};

// Covers a missing value and one that is no integer, but checks no range. Callers have to limit
// the result themselves where it matters.
int64_t numberIn(const Request& request, std::string_view key, int64_t otherwise) {
  return text::integer(request.Query.get(key)).value_or(otherwise);
}

// Copies a window and never reads outside the list. Of 25 items, from 20 with count 10 gives the
// last five, and from 40 gives an empty list because both ends are pulled back to 25.
template <class Items>
Items slice(const Items& items, int64_t from, int64_t count) {
  // The end is limited from below by begin, so a negative count gives an empty range and not a
  // reversed one.
  const auto begin = std::clamp<int64_t>(from, 0, int64_t(items.size())),
             end = std::clamp<int64_t>(begin + count, begin, int64_t(items.size()));
  return Items(items.begin() + begin, items.begin() + end);
}

// Only the first place counts for these services. A posting without places gives an empty Place,
// so callers need no test of their own.
Place placeOf(const Posting& posting) { return posting.Places.empty() ? Place() : posting.Places[0]; }

std::string_view contractOf(const Posting& posting) {
  // Whatever is neither an internship nor a contract, part-time included, is shown as CLT.
  return posting.Employment == "internship" ? "Estágio" : posting.Employment == "contract" ? "PJ" : "CLT";
}

// Sólides and Recrutei write a remote job's place all the same.
std::string_view portugueseMode(const Posting& posting) {
  return posting.Mode == "remote" ? "remoto" : posting.Mode == "hybrid" ? "hibrido" : "presencial";
}

}  // namespace

Reply answerGupy(const Market& market, const Request& request) {
  using namespace sites::gupy;
  if (request.Path != Listing) return Reply::json("{}", 404);
  std::vector<Found> found;
  // Has to be a reference, because found keeps the address of company after the loop has moved on.
  for (const auto& company : market.companies()) {
    if (company.Source != "gupy") continue;
    const auto page = request.Query.get(PageKey);
    // The same fallback is used for careerPageName below, so a name read from one answer works as
    // the filter of the next request.
    const std::string& name = company.PageName.empty() ? company.Name : company.PageName;
    if (!page.empty() && page != name) continue;
    for (const auto* posting : openPostings(company)) {
      const auto city = request.Query.get(CityKey), mode = request.Query.get(ModeKey);
      // Empty filters let everything through. The city is compared without regard to case and only
      // with the first place, while the mode must match exactly.
      if (!posting->matches(request.Query.get(WordsKey)) || (!mode.empty() && mode != posting->Mode) ||
          (!city.empty() && !text::equalFold(city, placeOf(*posting).City)))
        continue;
      found.push_back({&company, posting});
    }
  }
  // A limit above the source's page size is lowered without an error, and pagination reports the
  // lowered value. The offset is reported as asked, and slice copes with one that is out of range.
  const int64_t offset = numberIn(request, "offset", 0),
                limit = std::min<int64_t>(numberIn(request, "limit", 10), jobs::SourceNamed("gupy").PageSize);
  return Reply::json(document([&](Out& out) {
    out.key("data");
    objects(out, slice(found, offset, limit), [&](const Found& each) {
      const auto& [company, posting] = each;
      // The doubled braces are how fmt writes single ones. For number 123 the text before encoding
      // is {"jobId":123}, and the job's address carries it in base64.
      const std::string hidden = text::base64(fmt::format("{{\"jobId\":{}}}", posting->Number));
      const bool remote = posting->Mode == "remote";
      out.member("id", posting->Number);
      out.member("name", posting->Title);
      // Whole and plain, but with references.
      out.member("description",
                 text::replaceAll(text::replaceAll(posting->plain(), "&", "&amp;"), "\n\n", "\n&nbsp;\n"));
      out.member("careerPageName", company->PageName.empty() ? company->Name : company->PageName);
      out.member("type", posting->Employment == "internship" ? "vacancy_type_internship"
                         : posting->Employment == "contract" ? "vacancy_legal_entity"
                                                             : "vacancy_type_effective");
      out.member("publishedDate", posting->PostedAt.rfc3339());
      // Spreads the deadlines over 60 days: number 125 ends five days from today, and a multiple
      // of 60 ends today.
      out.member("applicationDeadline", (market.today() + 24h * (posting->Number % 60)).rfc3339());
      out.member("isRemoteWork", remote);
      // Remote postings hide their place here, though the city filter above still looks at it. A
      // search by city can therefore return an entry whose city is empty.
      out.member("city", remote ? "" : placeOf(*posting).City);
      out.member("state", remote ? "" : placeOf(*posting).Region);
      out.member("workplaceType", posting->Mode == "onsite" ? "on-site" : posting->Mode);
      out.member("jobUrl", fmt::format("https://{}.gupy.io/job/{}?jobBoardSource=gupy_portal", company->Slug, hidden));
    });
    object(out, "pagination", [&] {
      out.member("offset", offset);
      out.member("limit", limit);
      // With 340 matches the total says 100, yet offset 200 still gives data. A reader that stops
      // at the total misses the rest.
      out.member("total", std::min<size_t>(found.size(), 100));  // later pages come all the same
    });
  }));
}

Reply answerSolides(const Market& market, const Request& request) {
  // The patterns are relative to the service's base path, so that is taken off first. Path is
  // copied into a string because the parsed address is gone after this line.
  const std::string base = Url::parse(jobs::SourceNamed("solides").Base)->Path;
  const std::string path(text::withoutPrefix(request.Path, base));
  const auto page = matchPath(sites::solides::Listing, path);
  // From here on page also tells the two kinds of request apart: set for the listing of one
  // company, empty for the search over all.
  if (!page && path != sites::solides::Search) return Reply::json("{\"message\":\"Not Found\"}", 404);
  std::vector<Found> found;
  for (const auto& company : market.companies()) {
    if (company.Source != "solides" || (page && company.Slug != page->at("slug"))) continue;
    for (const auto* posting : openPostings(company)) {
      // Title and mode narrow the search only, and "remoto" is the only jobsType that filters. The
      // test of locations below holds for both kinds of request.
      if (!page && (!posting->matches(request.Query.get("title")) ||
                    (request.Query.get("jobsType") == "remoto" && posting->Mode != "remote")))
        continue;
      const auto places = text::lower(request.Query.get("locations"));
      const Place place = placeOf(*posting);
      // Only the state decides. For region code SP both "campinas-sp" and "sp" pass, the first by
      // its "-sp" and the second as a whole.
      if (!places.empty() && !text::contains(places, "-" + text::lower(place.RegionCode)) &&
          places != text::lower(place.RegionCode))
        continue;
      found.push_back({&company, posting});
    }
  }
  // The lower bound of 1 matters because take is a divisor below. Pages are counted from 1.
  const int64_t take = std::clamp<int64_t>(numberIn(request, "take", 10), 1, jobs::SourceNamed("solides").PageSize),
                number = std::max<int64_t>(1, numberIn(request, "page", 1));
  return Reply::json(document([&](Out& out) {
    // Rounds up: 21 matches with take 10 make 3 pages, and no matches make 0.
    out.member("totalPages", (int64_t(found.size()) + take - 1) / take);
    out.member("currentPage", number);
    out.member("count", found.size());
    out.key("data");
    objects(out, slice(found, (number - 1) * take, take), [&](const Found& each) {
      const auto& [company, posting] = each;
      const Place place = placeOf(*posting);
      out.key("id");
      // The id changes its type with the number: 42 is sent as a number, 43 as the text "43". A
      // reader has to accept both.
      if (posting->Number % 2 == 0)
        out.number(posting->Number);
      else
        out.string(std::to_string(posting->Number));
      out.member("title", posting->Title);
      out.member("description", posting->html());
      out.member("companyName", company->Name);
      out.member("slug", company->Slug);
      out.member("currentState", "em_andamento");
      out.member("type", "externa");
      out.member("jobType", portugueseMode(*posting));
      out.member("homeOffice", posting->Mode == "remote");
      out.member("isHiddenJob", false);
      out.member("isDisabled", false);
      out.member("createdAt", posting->PostedAt.rfc3339().substr(0, 10));
      object(out, "city", [&] { out.member("name", text::upper(place.City)); });
      object(out, "state", [&] {
        out.member("name", place.Region);
        out.member("code", place.RegionCode);
      });
      object(out, "address", [&] {
        object(out, "country", [&] {
          out.member("name", "Brasil");
          out.member("code", "BR");
        });
      });
      if (posting->Pay)
        object(out, "salary", [&] {
          out.member("showRangeToApplicant", true);
          out.member("initialRange", posting->Pay->Min);
          out.member("finalRange", posting->Pay->Max);
        });
      out.key("recruitmentContractType");
      objects(out, std::vector<int>{1}, [&](int) { out.member("name", contractOf(*posting)); });
      out.key("hardSkills");
      objects(out, posting->Skills, [&](const std::string& skill) { out.member("name", skill); });
      object(out, "date", [&] {
        // 720 hours are 30 days, and the first ten characters of the time are its year, month and
        // day.
        out.member("due", (market.today() + 720h).rfc3339().substr(0, 10));
        out.member("show", true);
      });
      object(out, "publishers", [] {});
    });
  }));
}

Reply answerQuickin(const Market& market, const Request& request) {
  const auto values = matchPath(sites::quickin::Listing, request.Path);
  // The market is asked only if the path fits, so a wrong path and an unknown company end in the
  // same 404.
  const Company* company = values ? market.find("quickin", values->at("slug")) : nullptr;
  if (!company) return Reply::json("{\"message\":\"Not found\"}", 404);
  const auto open = openPostings(*company);
  const int64_t limit = std::clamp<int64_t>(numberIn(request, "limit", 30), 1, 100),
                number = std::max<int64_t>(1, numberIn(request, "page", 1));
  return Reply::json(document([&](Out& out) {
    out.key("docs");
    // The window is cut from a list of pointers, so no posting is copied. Page 3 with limit 30
    // starts at index 60.
    objects(out, slice(open, (number - 1) * limit, limit), [&](const Posting* posting) {
      const Place place = placeOf(*posting);
      out.member("_id", postingID("quickin", *posting));
      out.member("publicate", "published");
      out.member("title", posting->Title);
      out.member("description", posting->html());
      out.member("requirements", "");
      out.member("benefits", "<ul><li>Vale-transporte</li></ul>");
      out.member("city", place.City + " - " + place.RegionCode);
      out.member("region", place.RegionCode);
      out.member("country", "BR");
      out.member("workplace_type", posting->Mode);
      object(out, "contract_id", [&] { out.member("name", contractOf(*posting)); });
      object(out, "company_id", [&] { out.member("name", company->Name); });
      if (posting->Pay) {
        // Only the lower end of the pay is sent, as a number for even posting numbers and as text
        // for odd ones. Without pay both remuneration members are missing.
        if (posting->Number % 2 == 0)
          out.member("remuneration", posting->Pay->Min);
        else
          out.member("remuneration", std::to_string(posting->Pay->Min));
        out.member("remuneration_period", "month");
      }
      out.member("created_at", posting->PostedAt.rfc3339());
    });
    out.member("page", number);
    out.member("pages", (int64_t(open.size()) + limit - 1) / limit);
    out.member("total", open.size());
  }));
}

Reply answerInhire(const Market& market, const Request& request) {
  // The path names no company here, so the header alone decides whose postings are shown. A
  // request without a fitting one gets the 404 below.
  const Company* company = market.find("inhire", request.header(sites::inhire::TenantHeader));
  const auto one = matchPath(sites::inhire::Posting, request.Path);
  if (!company || (!one && request.Path != sites::inhire::Listing))
    return Reply::json("{\"message\":\"tenant not found\"}", 404);
  // Holds the members that the listing and the single posting share. The Out is a parameter
  // because each document call brings its own.
  const auto write = [&](Out& out, const Posting& posting) {
    const Place place = placeOf(posting);
    out.member("jobId", posting.UUID);
    out.member("displayName", posting.Title);
    out.member("status", "published");
    out.member("workplaceType", posting.Mode == "onsite"   ? "Presential"
                                : posting.Mode == "remote" ? "Remote"
                                                           : "Hybrid");
    out.member("location", fmt::format("{}, {}, BR", place.City, place.RegionCode));
  };
  if (one) {
    const Posting* posting = openPosting(company, one->at("id"));
    if (!posting) return Reply::json("{\"message\":\"not found\"}", 404);
    return Reply::json(document([&](Out& out) {
      write(out, *posting);
      out.member("tenantName", company->Name);
      out.member("description", posting->html());
      out.member("contractType", std::vector<std::string>{std::string(contractOf(*posting))});
      // Creation is set one day before publication, so the two members differ and a reader that
      // takes the wrong one shows it.
      out.member("createdAt", (posting->PostedAt - 24h).rfc3339());
      out.member("publishedAt", posting->PostedAt.rfc3339());
    }));
  }
  const auto open = openPostings(*company);
  Reply reply = Reply::json(document([&](Out& out) {
    out.member("tenantName", company->Name);
    out.key("jobsPage");
    objects(out, open, [&](const Posting* posting) { write(out, *posting); });
  }));
  // The status is changed after the reply is built, so the body keeps the tenant's name and an
  // empty jobsPage. A reader that looks at the status alone takes this company for a failure.
  if (open.empty()) reply.Status = 400;  // with a body that is an answer all the same
  return reply;
}

Reply answerRecrutei(const Market& market, const Request& request) {
  const auto write = [&](Out& out, const Company& company, const Posting& posting) {
    out.member("id", posting.Number);
    out.member("title", posting.Title);
    // Codes of the mode: 1 for remote, 3 for hybrid and 0 for the rest, so it can't be read as a
    // plain yes or no.
    out.member("remote", posting.Mode == "remote" ? 1 : posting.Mode == "hybrid" ? 3 : 0);
    out.member("public_link", fmt::format("https://{}/{}/vacancy/{}-{}", sites::recrutei::Host, company.Slug,
                                          posting.Number, posting.slug()));
  };
  if (const auto one = matchPath(sites::recrutei::Posting, request.Path)) {
    // The address of a posting is matched by its id alone, so the companies of this source are
    // tried in turn until one has it open.
    for (const auto& company : market.companies()) {
      const Posting* posting = company.Source == "recrutei" ? openPosting(&company, one->at("id")) : nullptr;
      if (!posting) continue;
      // A fixed shift of three hours can change the day as well: 01:30 UTC on the 5th is shown as
      // 22:30 on the 4th.
      const auto at = (posting->PostedAt - 3h).civil();  // the day and hour in Brasília, without a zone
      return Reply::json(document([&](Out& out) {
        write(out, company, *posting);
        out.member("description", posting->html());
        out.member("skills", text::join(posting->Skills, ","));
        out.member("benefits", "Plano de Saúde,Vale Refeição");
        out.member("published_at", fmt::format("{:02}/{:02}/{} {:02}:{:02}:{:02}", at.day, at.month, at.year, at.hour,
                                               at.minute, at.second));
        // These keys are sent as null and not left out, so the single posting has no place. Its
        // place is found only in the listing.
        for (const char* key : {"city", "state", "country", "expired_at"}) {
          out.key(key);
          out.null();
        }
        object(out, "regime", [&] { out.member("description", contractOf(*posting)); });
        out.member("vacancy_status_id", 1);
        out.member("recruitment_type", "external");
        out.member("expired", false);
      }));
    }
    return Reply::json("{\"message\":\"Vaga não encontrada\"}", 404);
  }
  const auto values = matchPath(sites::recrutei::Listing, request.Path);
  const Company* company = values ? market.find("recrutei", values->at("slug")) : nullptr;
  // The listing answers to POST only, while the single posting above is given for any method.
  if (!company || request.Method != "POST") return Reply::json("{\"message\":\"Not found\"}", 404);
  // The map sorts the departments by name. Within one department the postings keep the order of
  // openPostings.
  std::map<std::string, std::vector<const Posting*>> departments;
  for (const auto* posting : openPostings(*company)) departments[posting->Department].push_back(posting);
  return Reply::json(document([&](Out& out) {
    object(out, "data", [&] {
      // Counts postings, not departments: two departments with three postings each give 6.
      out.member("total", openPostings(*company).size());
      out.key("vacancies");
      objects(out, departments, [&](const auto& department) {
        out.member("department", department.first);
        out.key("items");
        objects(out, department.second, [&](const Posting* posting) {
          const Place place = placeOf(*posting);
          write(out, *company, *posting);
          out.member("regime", contractOf(*posting));
          // Puts the Brazilian thousands point in by hand: 4500 splits into 4 and 500 and gives
          // "R$ 4.500,00". The padding to three digits keeps 12050 from becoming 12.50.
          out.member("salary", posting->Pay
                                   ? fmt::format("R$ {}.{:03},00", posting->Pay->Min / 1000, posting->Pay->Min % 1000)
                                   : std::string("A combinar"));
          out.member("company_name", company->Name);
          out.member("location", std::vector<std::string>{place.City, place.RegionCode, "Brasil"});
          out.member("slug", posting->slug());
        });
      });
    });
  }));
}

}  // namespace quillon::standins
