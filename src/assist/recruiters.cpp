/*
 * Finds a company in the user's window, searches its people and answers them ranked, with the
 * status of the draft he may already have for each. LinkedInFindRecruiters goes the whole way
 * inside one InWindow call; the smaller methods do single stages of it, and between them the
 * window's page carries the state. What starts a search asks checkSearching first. When a typed
 * name doesn't lead to exactly one company, the answer holds choices instead of people, and a new
 * call with the chosen Slug goes on from there.
 */
#include "assist/recruiters.h"

#include "assist/outreach.h"
#include "base/log.h"
#include "base/text.h"
#include "i18n/i18n.h"

namespace quillon::assist {
namespace {

using linkedin::Assistant;
using linkedin::CompanyHit;
using linkedin::Person;

constexpr size_t mostQuery = 200;

// Squashed before it is clipped, so spare blanks don't use up the 200. Empty keywords and an empty
// region arrive here as a single blank and become "recruiter".
std::string query(std::string_view words) {
  std::string text = Clipped(text::squash(words), mostQuery);
  return text.empty() ? "recruiter" : text;
}

// The error goes on unchanged; the counts that come with it are only logged.
Result<std::vector<Person>> readPeople(const Context& context, Assistant& assistant) {
  auto people = assistant.ReadPeople(context);
  if (!people)
    if (const auto* counts = people.error().as<linkedin::PeopleDiag>())
      log::error("read LinkedIn people: {} [{}]", people.error(), counts->String());
  return people;
}

}  // namespace

// Two separate hurdles: a warning that he hasn't cleared yet, and one that still pauses automation
// after he has.
Result<void> Recruiters::checkSearching() const {
  TRY(warnings_.CheckCleared());
  const Time now = outside_.now();
  if (const auto block = TRY(warnings_.InForce()); block && block->pausesAutomation(now))
    return i18n::Errorf("recruiter searches are paused for 24 hours after LinkedIn's warning, until {}",
                        "as buscas de recrutadores ficam pausadas por 24 horas depois do aviso do LinkedIn, até {}",
                        WhenWord(block->HoldUntil.value_or(now), now));
  return {};
}

Result<void> Recruiters::LinkedInOpenCompanySearch(std::string name) {
  TRY(checkSearching());
  return reads_.InWindow([&](const Context& context, Assistant& assistant) {
    return assistant.OpenCompanySearch(context, text::squash(name));
  });
}

Result<linkedin::Company> Recruiters::LinkedInReadCompany() {
  return reads_.InWindow([](const Context& context, Assistant& assistant) { return assistant.ReadCompany(context); });
}

Result<void> Recruiters::LinkedInSearchRecruiters(std::string companyID, std::string keywords) {
  TRY(checkSearching());
  return reads_.InWindow([&](const Context& context, Assistant& assistant) {
    return assistant.OpenPeopleSearch(context, text::trim(companyID), query(keywords));
  });
}

// Not a search, so checkSearching isn't asked; InWindow still refuses while a warning waits to be
// cleared.
Result<void> Recruiters::LinkedInOpenNetworkPage(std::string page) {
  return reads_.InWindow(
      [&](const Context& context, Assistant& assistant) { return assistant.OpenPage(context, page); });
}

Result<std::vector<FoundRecruiter>> Recruiters::LinkedInReadRecruiters(std::string region) {
  std::string company;
  // People and company are read in one InWindow call, so that nothing else is done in the window
  // between the two and they belong to the same search.
  const auto people =
      TRY(reads_.InWindow([&](const Context& context, Assistant& assistant) -> Result<std::vector<Person>> {
        auto people = TRY(readPeople(context, assistant));
        company = TRY(assistant.SearchedCompany(context));
        return people;
      }));
  auto recruiters = TRY(rank(people, "", region));
  for (FoundRecruiter& recruiter : recruiters) recruiter.CompanyID = company;
  return recruiters;
}

Result<FindRecruitersResult> Recruiters::LinkedInFindRecruiters(FindRecruitersInput input) {
  TRY(checkSearching());
  const std::string name = text::squash(input.Company);
  std::string slug(text::trim(input.Slug));
  const std::string id(text::trim(input.CompanyID));
  if (name.empty() && slug.empty() && id.empty() && !input.UseOpenPage)
    return i18n::Errorf("type a company name first", "digite o nome de uma empresa primeiro");

  struct Found {
    std::optional<linkedin::Company> company;
    std::vector<CompanyHit> choices;
    std::vector<Person> people;
  };
  // The surest clue wins: a known ID skips the company's page, then the open page, then the slug,
  // and last a search by name.
  Found found = TRY(reads_.InWindow([&](const Context& context, Assistant& assistant) -> Result<Found> {
    Found found;
    if (!id.empty()) {
      found.company = linkedin::Company{.ID = id, .Name = name};
    } else if (input.UseOpenPage) {
      found.company = TRY(assistant.ReadCompany(context));
    } else {
      if (slug.empty()) {
        TRY(assistant.OpenCompanySearch(context, name));
        found.choices = TRY(reads_.Await(
            context, [&] { return assistant.ReadCompanyResults(context); },
            [](const std::vector<CompanyHit>& hits) { return !hits.empty(); }));
        const auto meant = linkedin::NamedLike(found.choices, name);
        // No match or several end the read here without an error, and with no company set;
        // searching people would mean guessing which one he meant.
        if (meant.size() != 1) return found;
        slug = meant.front().Slug;
      }
      TRY(assistant.OpenCompany(context, slug));
      // The page may show before its ID can be read, and the people search needs the ID, so an
      // answer without one is asked for again.
      found.company = TRY(reads_.Await(
          context, [&] { return assistant.ReadCompany(context); },
          [](const linkedin::Company& company) { return !company.ID.empty(); }));
    }
    TRY(assistant.OpenPeopleSearch(context, found.company->ID, query(input.Keywords + " " + input.Region)));
    found.people = TRY(reads_.Await(
        context, [&] { return readPeople(context, assistant); },
        [](const std::vector<Person>& people) { return !people.empty(); }));
    return found;
  }));

  FindRecruitersResult result;
  if (!found.company) {
    // Counted before the choices are moved away. Two companies named like "Acme" give true; hits
    // of which none is named so give false, and he still gets them to choose from.
    result.Several = linkedin::NamedLike(found.choices, name).size() > 1;
    result.Choices = std::move(found.choices);
    return result;
  }
  // The name that he typed is no other page's.
  if (found.company->Name.empty() && !input.UseOpenPage) found.company->Name = name;
  result.Company = std::move(found.company);
  result.Recruiters = TRY(rank(found.people, input.Keywords, input.Region));
  // Read from the result, since found.company has been moved into it.
  for (FoundRecruiter& recruiter : result.Recruiters) recruiter.CompanyID = result.Company->ID;
  return result;
}

Result<std::vector<FoundRecruiter>> Recruiters::rank(const std::vector<Person>& people, std::string_view keywords,
                                                     std::string_view region) const {
  const linkedin::Place home = linkedin::SplitLocation(TRY(outside_.Profile()).Profile.Basics.Location);
  std::map<std::string, std::string> statuses;  // the oldest draft for a person counts
  for (const store::OutreachDraft& draft : TRY(outside_.Store.OutreachDrafts()))
    if (const std::string slug = linkedin::SlugFromURL(draft.Recruiter.ProfileURL); !slug.empty())
      statuses[text::lower(slug)] = draft.Status;
  std::vector<FoundRecruiter> recruiters;
  for (linkedin::Ranked& person :
       linkedin::Rank(people, home.City, home.Country, text::squash(region), text::squash(keywords))) {
    // Looked up before the person is moved into the recruiter on the next line. Both sides are in
    // lower case, so that the spelling of the address doesn't matter.
    const auto status = statuses.find(text::lower(linkedin::SlugFromURL(person.ProfileURL)));
    FoundRecruiter recruiter{std::move(person)};
    if (status != statuses.end()) recruiter.Status = status->second;
    recruiters.push_back(std::move(recruiter));
  }
  return recruiters;
}

}  // namespace quillon::assist
