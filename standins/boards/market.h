#pragma once
// An invented job market: a few hundred companies with some thousand postings in English and Portuguese, with a real
// mix of places, work modes, pay and languages. The same seed and day give the same market.
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "jobs/jobs.h"

namespace quillon::standins {

struct Place {
  std::string City, Region, RegionCode, Country, CountryCode;  // "São Paulo", "São Paulo", "SP", "Brazil", "BR"
};

struct PostingSection {
  std::string Title;
  std::vector<std::string> Paragraphs, Items;
};

struct Posting {
  int64_t Number = 0;  // what its ids are made of; unique in the market
  std::string UUID;
  std::string Title, Department, Family;
  bool Portuguese = false;
  std::vector<Place> Places;  // of a remote job: where it may be done from; none is anywhere
  std::string Mode;           // "remote", "hybrid", "onsite"
  std::string Employment;     // "full-time", "part-time", "internship", "contract"
  std::optional<jobs::Compensation> Pay;
  Time PostedAt;
  std::vector<std::string> Skills;
  std::vector<PostingSection> Sections;
  bool Closed = false;

  std::string html() const;
  std::string plain() const;
  std::string slug() const;                    // of the title
  bool matches(std::string_view words) const;  // all of them, in title, department or skills
};

struct Company {
  std::string Source, Slug, Name;
  std::string PageName;  // where its page is called by a slogan
  Place Home;
  std::string About;
  std::vector<Posting> Postings;
  jobs::Board board() const { return {Source, Slug, PageName.empty() ? Name : PageName}; }
};

struct MarketOptions {
  uint64_t Seed = 1;
  Time Today;       // postings are up to some months older; the zero time is the computer's day
  double Size = 1;  // 1 is some 300 boards
};

class Market {
 public:
  explicit Market(const MarketOptions& options = {});
  const std::vector<Company>& companies() const { return companies_; }
  const Company* find(std::string_view source, std::string_view slug) const;  // without regard to letter case
  std::vector<jobs::Board> boards() const;
  Time today() const { return today_; }
  // Takes a posting off its board, by the id of its job ("lever:acme:0a1b…"). False when there is none.
  bool close(std::string_view jobID);

 private:
  Time today_;
  std::vector<Company> companies_;
};

// The id that a posting has on a board of this source.
std::string postingID(std::string_view source, const Posting& posting);
std::string slugOf(std::string_view name);  // small letters, digits and "-"

}  // namespace quillon::standins
