#pragma once
// Puts the tables of places together, all by their names. The index of places is built from it.
#include <map>
#include <set>
#include <string>
#include <string_view>
#include <vector>

namespace quillon::judge {

// How wide a place is. Cities, metropolitan areas and suburbs have level 0.
inline constexpr int stateLevel = 1, countryLevel = 2, regionLevel = 3;

struct Atlas {
  Atlas();

  // A place and all that contain it.
  std::set<std::string> around(const std::string& name) const;

  std::map<std::string, std::string, std::less<>> canonical;  // by spelling
  std::map<std::string, std::vector<std::string>> parents;
  std::map<std::string, int> levels;
  std::map<std::string, std::string> metros;                // for places near a large city: its area
  std::map<std::string, std::vector<std::string>> members;  // the countries of regions
  std::map<std::string, std::string_view> brazilian;        // places with their states, in two letters

 private:
  std::string named(std::string_view spelling);  // the place's canonical name; an unknown name is returned as it is
  void readRegions();
  void readMetroAreas();
  void readSuburbs();
  void readStates();
  void readCities();

  std::map<std::string, std::string> areas_;  // of large cities, with the towns around them
};

}  // namespace quillon::judge
