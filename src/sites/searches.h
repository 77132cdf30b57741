#pragma once
// Boards that are searches: their slug is a query string. Slugs are stored and compared byte for byte, so each search
// has one canonical text, which Slug() writes.
#include <string>
#include <string_view>

#include "base/json.h"
#include "base/url.h"

namespace quillon::sites {

// A saved Google Jobs search, answered by the Quillon service, to which it travels as JSON.
struct GoogleJobsSearch {
  std::string Q;  // the search words
  std::string Location;
  std::string GL;     // country, two small letters
  std::string HL;     // language
  int64_t LRad = 0;   // kilometres, 0 is unset
  int64_t Pages = 0;  // 1 to 10; 0 becomes 2
  static void fields(auto& self, auto&& field) {
    field("q", self.Q);
    field("location", self.Location, json::omitEmpty);
    field("gl", self.GL, json::omitEmpty);
    field("hl", self.HL, json::omitEmpty);
    field("lrad", self.LRad, json::omitEmpty);
    field("pages", self.Pages, json::omitEmpty);
  }
  bool operator==(const GoogleJobsSearch&) const = default;

  // Tidies this search; the failure says what can't be searched for, and the search is tidied all the same.
  Result<void> Normalize();
  Query Params() const;  // without the pages
  std::string Slug() const;
  std::string PageKey(int64_t page) const;  // under which one page of results may be kept
};
Result<GoogleJobsSearch> ParseGoogleJobsSearch(std::string_view slug);

struct HimalayasSearch {
  std::string Query, Country;  // search words; two capital letters
  std::string Slug() const;    // empty when both are
};
Result<HimalayasSearch> ParseHimalayasSearch(std::string_view slug);

struct JobicySearch {
  std::string Geo, Industry, Tag;
  std::string Slug() const;  // "all" when all are empty
};
Result<JobicySearch> ParseJobicySearch(std::string_view slug);  // of any slug but "all"

// A search of a whole portal. The slug of one company's page there holds no "=".
struct PortalSearch {
  std::string Q, City, State;
  bool Remote = false;
};
bool IsGupySearch(std::string_view slug);
bool IsSolidesSearch(std::string_view slug);
Result<PortalSearch> ParseGupySearch(std::string_view slug);
Result<PortalSearch> ParseSolidesSearch(std::string_view slug);
// How Sólides wants the place of a search: "SP", or "são paulo-sp,sao paulo-sp"; empty without a state.
std::string SolidesLocations(const PortalSearch& search);

// Control characters and U+FFFD, which is also what a broken byte reads as: nobody searches for them.
bool HasControl(std::string_view text);

}  // namespace quillon::sites
