/*
 * Turns the LinkedIn page that is open into the program's records. Each Read function first checks
 * the page for warnings and its address for the right kind, then asks a page script for the raw
 * answer. Where needed it completes that answer here: addresses are built, words become counts and
 * times, and missing essentials become errors. The helpers for addresses and wording need no page,
 * only their arguments.
 */
#include "base/pattern.h"
#include "base/text.h"
#include "base/url.h"
#include "linkedin/assistant.h"
#include "linkedin/page_internal.h"
#include "linkedin/people.h"
#include "linkedin/scripts_internal.h"

namespace quillon::linkedin {
namespace {

// One person as the page script answers it: the record plus the wording about common connections,
// which ReadPeople turns into a number and then drops.
struct FoundPerson : Person {
  std::string Mutual;  // in words
  static void fields(auto& self, auto&& field) {
    // Keeps the person's fields on the same level as "mutual". That one holds words, while
    // "mutuals" holds the number.
    Person::fields(self, field);
    field("mutual", self.Mutual);
  }
};
struct FoundPeople {
  std::vector<FoundPerson> People;
  // Consulted only when no person was read: links without people mean that the page wasn't
  // understood, not that the search was empty.
  int64_t Links = 0, Results = 0;
  bool Limited = false;  // LinkedIn shows no more of them this month
  static void fields(auto& self, auto&& field) {
    field("limited", self.Limited);
    field("people", self.People);
    field("links", self.Links);
    field("results", self.Results);
  }
};

// Answers the part of the path right after the place: "/company/acme/about/" below "/company/"
// gives "acme". The searches pass a place without its closing slash and ignore the answer, using
// the call only as a check. The page's warnings come first, so that a blocked page isn't reported
// as merely the wrong one.
Result<std::string> pathBelow(const Context& context, const Page& page, std::string_view place) {
  TRY(page.Check(context));
  const std::string path = TRY(page.Path(context));
  if (!path.starts_with(place)) return fail(ErrOtherPage);
  return std::string(text::cut(path.substr(place.size()), "/").before);
}

// The number of the posting that a page shows, by itself or beside a list.
std::string jobOf(const Url& address) {
  // Both /jobs/view/123/ and /jobs/view/some-title-123/ give 123; words before the number must end
  // in a hyphen.
  static const Pattern own(R"(^/jobs/view/(?:[^/]*-)?(\d+)/?$)"), number(R"(^\d+$)");
  if (address.hostName() != places::Host) return {};
  if (const auto found = own.find(address.Path)) return std::string((*found)[1]);
  // Beside a list the posting is named in the query. Anything but digits counts as none, and the
  // callers then answer ErrOtherPage.
  const std::string current(address.Path.starts_with("/jobs/") ? address.query().get("currentJobId") : "");
  return number.matches(current) ? current : "";
}

}  // namespace

// Answers a number only when the search is limited to a single company: ["42"] gives 42, but
// ["42","7"] has two runs of digits, doesn't match and gives an empty string.
std::string SearchedCompany(const Url& address) {
  static const Pattern one(R"(^\D*(\d+)\D*$)");
  if (!address.Path.starts_with("/search/results/people")) return {};
  const std::string companies(address.query().get("currentCompany"));
  const auto found = one.find(companies);
  return found ? std::string((*found)[1]) : std::string();
}

// A list stays "search" even while it shows a posting beside it, though jobOf finds that posting.
std::string_view KindOfPage(const Url& address) {
  if (address.hostName() != places::Host) return "other";
  if (address.Path.starts_with("/jobs/search") || address.Path.starts_with("/jobs/collections")) return "search";
  if (address.Path.starts_with("/jobs/view/")) return "job";
  return "other";
}

// Takes the first whole number and reads the very next word as its unit: "2 weeks ago" gives now
// minus 14 days. The time is zero when there is no number, when it lies outside 0 to 999, or when
// an unknown word follows it.
Time PostedAt(std::string_view words, Time now) {
  struct Unit {
    std::string_view begins;
    Duration length;
  };
  constexpr Duration hour = 1h, day = 24h;
  // Beginnings of words, so that plurals match as well; "mes" is there for "meses", which loses
  // the accent of "mês". None is the beginning of another, so their order doesn't matter. Months
  // and years are rounded to 30 and 365 days.
  constexpr Unit units[] = {{"sec", 1s},         {"seg", 1s},         {"min", 1min},     {"hour", hour},
                            {"hora", hour},      {"day", day},        {"dia", day},      {"week", 7 * day},
                            {"semana", 7 * day}, {"month", 30 * day}, {"mês", 30 * day}, {"mes", 30 * day},
                            {"year", 365 * day}, {"ano", 365 * day}};
  std::optional<int64_t> number;
  for (const auto word : text::fields(words)) {
    if (!number) {
      number = text::integer(word);
      continue;
    }
    const std::string unit = text::lower(word);
    for (const auto& [begins, length] : units)
      if (unit.starts_with(begins) && *number >= 0 && *number < 1000) return now - *number * length;
    return {};
  }
  return {};
}

// Adds the people named to the number of others: "Ana, Bruno and 12 other mutual connections"
// gives 2 + 12 = 14. Without a number only the names count, and empty words give 0.
int64_t MutualCount(std::string_view words) {
  // The number takes the joining words before it along. Otherwise "Ana e mais 3" would leave
  // "mais" behind, to be counted as a name.
  static const Pattern number(R"((?:(?: and| e mais) )?(\d[\d.,]*))"), joints(R"(, | and | e )");
  int64_t count = 0;
  if (const auto others = number.find(words)) {
    std::string digits((*others)[1]);
    // Languages group thousands differently: "1,234" and "1.234" both become 1234.
    std::erase_if(digits, [](char c) { return c == '.' || c == ','; });
    count = text::integer(digits).value_or(0);
    words = words.substr(0, others->start);
  }
  // When the text begins with the number, nothing is left before it, and the blank piece mustn't
  // count as a person.
  for (const auto name : joints.split(words))
    if (!text::isBlank(name)) ++count;
  return count;
}

Result<std::vector<CompanyHit>> ReadCompanyResults(const Context& context, const Page& page) {
  TRY(pathBelow(context, page, "/search/results/companies"));
  static const std::string script = PageScript(scripts::readCompanies);
  return page.Ask<std::vector<CompanyHit>>(context, script);
}

Result<Company> ReadCompany(const Context& context, const Page& page) {
  const std::string slug = TRY(pathBelow(context, page, "/company/"));
  static const std::string script = PageScript(scripts::readCompany);
  Company company = TRY(page.Ask<Company>(context, script, slug));
  // The number is what a search for the company's people needs, so a name alone isn't enough.
  if (company.ID.empty()) return fail(ErrNoCompanyID);
  if (company.Name.empty())
    return fail(LooksDifferent("couldn't read this company's name", "não foi possível ler o nome desta empresa"));
  // Built from the slug, so a page below the company's own, such as its "about" page, gives the
  // same address.
  company.URL = fmt::format("{}{}", places::Site, places::Company(slug));
  return company;
}

Result<std::vector<Person>> ReadPeople(const Context& context, const Page& page) {
  TRY(pathBelow(context, page, "/search/results/people"));
  static const std::string script = PageScript(scripts::readPeople);
  FoundPeople found = TRY(page.Ask<FoundPeople>(context, script));
  // The limit is an error only when nobody was read; people who did come with it are still
  // returned.
  if (found.People.empty() && found.Limited)
    return i18n::Errorf(
        "LinkedIn shows no more people to this account until the 1st of next month: its limit for searches "
        "is reached",
        "o LinkedIn não mostra mais pessoas para esta conta até o dia 1º do mês que vem: o limite de "
        "buscas foi atingido");
  // No people and no links either is a search without results, and gives an empty list rather than
  // an error.
  if (found.People.empty() && found.Links > 0)
    return fail(Error::of(PeopleDiag{found.Links, found.Results, found.Results - int64_t(found.People.size())}));
  std::vector<Person> people;
  for (FoundPerson& one : found.People) {
    one.Mutuals = MutualCount(one.Mutual);
    // Only the Person part goes into the list, so the wording must have been counted before this.
    people.push_back(std::move(one));
  }
  return people;
}

// Holds counts alone, because names of people must stay out of logs and reports.
std::string PeopleDiag::String() const {
  return fmt::format("links {}, results {}, unnamed {}", Links, Results, Unnamed);
}
std::string PeopleDiag::text() const {
  return LooksDifferent("couldn't read the people on this page", "não foi possível ler as pessoas desta página").text();
}

Result<JobSearch> ReadJobSearch(const Context& context, const Page& page, Time now) {
  TRY(page.Check(context));
  const Url address = TRY(page.Address(context));
  if (KindOfPage(address) != "search") return fail(ErrOtherPage);
  static const std::string script = PageScript(scripts::readJobs);
  JobSearch search = TRY(page.Ask<JobSearch>(context, script));
  search.URL = address.text();
  for (JobCard& card : search.Cards) {
    card.URL = fmt::format("{}{}", places::Site, places::Job(card.JobID));
    // Wording that can't be read leaves the card's time as it was, and the card itself stays in
    // the list.
    if (const Time posted = PostedAt(card.Posted, now); !posted.isZero()) card.PostedAt = posted;
  }
  return search;
}

Result<JobPosting> ReadJob(const Context& context, const Page& page) {
  TRY(page.Check(context));
  // The id comes from the address and is handed to the script, which lets it work with a posting
  // shown beside a list.
  const std::string id = jobOf(TRY(page.Address(context)));
  if (id.empty()) return fail(ErrOtherPage);
  static const std::string script = PageScript(scripts::readJob);
  JobPosting posting = TRY(page.Ask<JobPosting>(context, script, id));
  // Other fields, such as the location, may be empty without failing the whole posting.
  if (posting.Title.empty() || posting.Company.empty() || posting.Description.empty())
    return fail(LooksDifferent("couldn't read this posting", "não foi possível ler esta vaga"));
  posting.JobID = id;
  posting.URL = fmt::format("{}{}", places::Site, places::Job(id));
  // This address is text from the page. Unless it parses as http or https it is emptied, so a
  // "mailto:" link is dropped while the posting is still returned.
  const auto apply = Url::parse(posting.ApplyURL);
  if (!apply || (apply->Scheme != "https" && apply->Scheme != "http")) posting.ApplyURL.clear();
  return posting;
}

Result<JobPoster> ReadJobPoster(const Context& context, const Page& page) {
  TRY(page.Check(context));
  if (jobOf(TRY(page.Address(context))).empty()) return fail(ErrOtherPage);
  static const std::string script = PageScript(scripts::readPoster);
  JobPoster poster = TRY(page.Ask<JobPoster>(context, script));
  // A posting without a named person is no sign of a changed page, hence an error of its own.
  if (poster.Name.empty()) return i18n::Errorf("this posting names nobody", "esta vaga não cita ninguém");
  return poster;
}

}  // namespace quillon::linkedin
