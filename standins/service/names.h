#pragma once
// What a short text of a résumé names: a role, a place, an employer, a person.
#include <string>
#include <string_view>
#include <vector>

namespace quillon::standins {

// 2: by a word for who does it ("engineer"), 1: by one for the field alone ("data"), 0: not at all.
int RoleIn(std::string_view text);
// Whether a word has the form of those for people at work, though no list holds it: "Cozinheiro", "Editora", "Porter".
bool SoundsLikeRole(std::string_view text);
inline bool NamesRole(std::string_view text) { return RoleIn(text) > 0; }
// "Bayview Clinic", "Hospital Português", "Bahia Logística LTDA"
bool IsHouse(std::string_view text);
bool IsCompanyForm(std::string_view text);  // "Ltd"
bool IsPersonsName(std::string_view text);
// All weighty words begin with a capital letter, as in an employer's name.
bool IsProperName(std::string_view text);

// A line with the place at its end taken off: "Lonestar Freight Systems, Austin, TX", "Northwind (London, UK)".
struct Placed {
  std::string Rest, Place;
};
Placed PlaceBehind(std::string_view line);
bool IsPlaceAlone(std::string_view line);
bool NamesState(std::string_view line);  // behind a town: "Teresina PI"
// "Swansea, Wales, United Kingdom": names up to a known one. Where an employer may stand, its first could be one.
bool EndsInPlace(std::string_view line);

// "www.lima.example.pt", with or without what stands before and behind it
inline constexpr std::string_view WebHost =
    R"(\b(?:[a-z0-9-]{2,}\.)+(?:[a-z]{2}|com|org|net|dev|app|tech|info|site|design|art)\b)";

// Stands for a dash that parts nothing.
inline constexpr std::string_view Joined = "\x02";
// A line's parts between dashes, bars, dots and tabs. "Campinas - SP" is one.
std::vector<std::string> PiecesOf(std::string_view line);

}  // namespace quillon::standins
