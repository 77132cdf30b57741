/*
 * Sums up a board by the job families of its titles and the countries of its locations. The two
 * lists are worked out independently, and each is stricter from ten entries on, when there is
 * enough to tell a habit from a single posting.
 */
#include "judge/evidence.h"

#include <map>

#include "judge/countries.h"
#include "judge/countries_internal.h"

namespace quillon::judge {
namespace {

using Counts = std::map<std::string, int, std::less<>>;

// The families that `keep` accepts, the most frequent first. Equally frequent ones stay in their fixed order.
template <class Keep>
std::vector<std::string> topFamilies(const Counts& counts, size_t most, Keep&& keep) {
  // Counts are negated so that an ascending sort puts the largest first. A family that isn't in
  // FamilyOrder gets -1 and precedes listed ones with the same count.
  std::vector<std::tuple<int, int, std::string>> order;
  for (const auto& [family, count] : counts) {
    const auto place = std::find(FamilyOrder.begin(), FamilyOrder.end(), family);
    order.emplace_back(-count, place == FamilyOrder.end() ? -1 : int(place - FamilyOrder.begin()), family);
  }
  std::sort(order.begin(), order.end());
  std::vector<std::string> out;
  for (auto& [count, place, family] : order)
    if (out.size() < most && keep(-count)) out.push_back(std::move(family));
  return out;
}

std::vector<std::string> families(const std::vector<std::string>& titles, const Classifier* classifier) {
  const auto every = [](int) { return true; };
  Counts counts;
  int classified = 0;
  for (const std::string& title : titles) {
    const auto known = classifier ? classifier->Class(title) : std::nullopt;
    if (!known || known->Families.empty()) continue;
    // A title with several families counts once here but once for each family below, so the shares
    // can add up to more than 100%.
    ++classified;
    for (const std::string& family : known->Families) ++counts[family];
  }
  if (titles.size() < 10) return topFamilies(counts, 3, every);
  // A family needs two titles and 8% of the classified ones: of 50 that is 4, since 3 * 100 is
  // less than 50 * 8. If none gets there, the most frequent one stands alone.
  auto tags = topFamilies(counts, 6, [&](int count) { return count >= 2 && count * 100 >= classified * 8; });
  return tags.empty() ? topFamilies(counts, 1, every) : tags;
}

std::vector<std::string> countries(const std::vector<std::string>& locations) {
  if (locations.size() >= 10)
    if (auto codes = BoardCountries(locations); !codes.empty()) return codes;
  std::vector<std::string> out;
  for (const auto& [count, code] : countCountries(locations).Codes)
    if (out.size() < 3) out.push_back(code);
  return out;
}

}  // namespace

BoardTags EvidenceTags(const std::vector<std::string>& titles, const std::vector<std::string>& locations,
                       const Classifier* classifier) {
  return {families(titles, classifier), countries(locations)};
}

}  // namespace quillon::judge
