#pragma once
// What the four boards of remote jobs have in common. Each mixes many employers, so a job's board is its company there.
#include "ats/readers_internal.h"

namespace quillon::ats {

struct RemotePosting {
  std::string Source, Company, Title, ID;
  std::string Page;         // on the board
  std::string Apply;        // may be empty
  std::string Description;  // markup
  std::vector<std::string> Places;
  std::string_view Country;  // that was searched for: its place comes first
  Time Posted;
  std::optional<jobs::Compensation> Pay;
  std::string Employment;
  bool MayBeOnSite = false;  // the board holds such jobs, too, and doesn't tell them apart

  // Nothing when the posting can't be used: without a title, a page on its board or a sound id.
  std::optional<jobs::Job> job() const;
};

std::string companySlug(std::string_view name);
// Nothing when the amounts, the currency or the period make no pay. No currency is US dollars, no period a year.
std::optional<jobs::Compensation> remotePay(std::string_view currency, std::string_view period, double min, double max);
// UTF-8 that was once read as Latin-1, put right: "SÃ£o" is "São". Any other text is unchanged.
std::string fixMojibake(std::string_view text);

// For the tests.
std::string remoteLocation(const std::vector<std::string>& places, std::string_view country);
std::string_view jobicyCountry(std::string_view geo);  // the name of the country that a Jobicy slug means, or empty

}  // namespace quillon::ats
