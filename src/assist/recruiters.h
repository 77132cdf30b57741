#pragma once
// Who recruits at a company: found in the user's window, the likeliest first.
#include "assist/reads.h"
#include "linkedin/people.h"

namespace quillon::assist {

struct FindRecruitersInput {
  std::string Company;       // its name, as typed
  std::string Slug;          // its page, when he picked one of several
  std::string CompanyID;     // when it is known already
  bool UseOpenPage = false;  // the company whose page the window shows
  std::string Keywords, Region;
  static void fields(auto& self, auto&& field) {
    field("company", self.Company);
    field("slug", self.Slug);
    field("companyId", self.CompanyID);
    field("useOpenPage", self.UseOpenPage);
    field("keywords", self.Keywords);
    field("region", self.Region);
  }
};

struct FoundRecruiter : linkedin::Ranked {
  std::string Status;     // of the draft that the user has for this person
  std::string CompanyID;  // whose people the search was for, where it was for one company
  static void fields(auto& self, auto&& field) {
    linkedin::Ranked::fields(self, field);
    field("status", self.Status);
    field("companyId", self.CompanyID);
  }
};

struct FindRecruitersResult {
  std::optional<linkedin::Company> Company;   // nothing: the user must choose one
  std::vector<linkedin::CompanyHit> Choices;  // of these
  bool Several = false;                       // more than one has the name that he typed
  std::vector<FoundRecruiter> Recruiters;
  static void fields(auto& self, auto&& field) {
    field("company", self.Company);
    field("choices", self.Choices);
    field("several", self.Several);
    field("recruiters", self.Recruiters);
  }
};

class Recruiters {
 public:
  Recruiters(const Outside& outside, Warnings& warnings, Reads& reads)
      : outside_(outside), warnings_(warnings), reads_(reads) {}

  Result<FindRecruitersResult> LinkedInFindRecruiters(FindRecruitersInput input);  // the whole way
  Result<void> LinkedInOpenCompanySearch(std::string name);
  Result<linkedin::Company> LinkedInReadCompany();
  Result<void> LinkedInSearchRecruiters(std::string companyID, std::string keywords);
  Result<std::vector<FoundRecruiter>> LinkedInReadRecruiters(std::string region);  // those that the window shows
  Result<void> LinkedInOpenNetworkPage(std::string page);

 private:
  Result<void> checkSearching() const;  // fails while searches are paused
  Result<std::vector<FoundRecruiter>> rank(const std::vector<linkedin::Person>& people, std::string_view keywords,
                                           std::string_view region) const;

  const Outside& outside_;
  Warnings& warnings_;
  Reads& reads_;
};

}  // namespace quillon::assist
