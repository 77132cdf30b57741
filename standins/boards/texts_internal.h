#pragma once
// What the invented market is made of.
#include <span>
#include <string_view>

namespace quillon::standins {

using Text = std::string_view;

struct Both {
  Text english, portuguese;
  Text in(bool portuguese_) const { return portuguese_ ? portuguese : english; }
};
struct Department {
  Both name;
  Text family;
};
struct Role {
  Text english, portuguese;
  Department department;
  int pay;                  // thousands of US dollars a year, in the middle of a career
  Text skills;              // with commas
  bool seniorities = true;  // has junior and senior forms
  Text title(bool inPortuguese) const { return inPortuguese ? portuguese : english; }
};
struct City {
  Text city, region, regionCode, country, countryCode, currency;
  double cost;  // what pay is worth there, against the United States
  int weight;   // how often companies have their home there
};
struct Sector {
  Both about;
  int software;  // per cent of the postings in technology
};

extern const std::span<const Role> softwareRoles, otherRoles;
extern const std::span<const City> cities;
extern const std::span<const Sector> sectors;
extern const std::span<const Text> nameStarts, nameEnds;

std::span<const Both> dutiesOf(Text family);
extern const std::span<const Both> benefits;

}  // namespace quillon::standins
