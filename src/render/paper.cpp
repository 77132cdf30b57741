// Which paper and which file name a candidate's documents have.
#include <algorithm>
#include <ranges>

#include "base/accents.h"
#include "base/pattern.h"
#include "base/text.h"
#include "judge/brazil.h"
#include "judge/countries.h"
#include "profile/phones.h"
#include "render/render.h"

namespace quillon::render {
namespace {

std::string slug(std::string_view text) {
  std::string replaced;
  // Unicode takes a mark from its letter, but leaves "ß" and "Ø" whole.
  for (const char32_t rune : text::runes(text)) {
    const char32_t lower = text::lower(rune);
    if (const std::string_view letters = text::withoutAccent(lower); letters.empty())
      text::append(replaced, rune);
    else
      replaced += rune == lower ? std::string(letters) : text::upper(letters);
  }
  std::string out;
  bool separated = false;
  for (const char32_t rune : text::runes(text::decomposed(replaced))) {
    if (rune < 0x80 && std::isalnum(int(rune))) {
      if (separated && !out.empty()) out += '-';
      separated = false;
      out += char(rune);
    } else if (!text::isMark(rune) && rune != '&' && rune != '\'' && rune != U'’' && rune != '.') {
      separated = true;
    }
  }
  return out;
}

}  // namespace

// What a location ends with tells its country: "Vancouver, WA" is no town of Canada. Two capital letters are a state of
// the United States, unless the town's own country writes them too: "Berlin, DE", "Perth, WA", "Curitiba, PR". Where
// nobody knows the town ("Lages, SC"), his phone tells the country, and so does an accent: "Xanxerê, SC". Puerto Rico
// has accents as well.
Paper PaperFor(const resume::Contact& contact, std::string_view language) {
  const std::string_view location = contact.Location;
  if (text::lower(text::trim(language)).starts_with("pt")) return Paper(A4);
  static const Pattern state(
      "^(A[LKZR]|C[AOT]|D[EC]|FL|GA|HI|I[DLNA]|K[SY]|LA|M[EDAINSOT]|N[EVHJMYCD]|O[HKR]|P[AR]|RI|S[CD]|T[NX]|UT|V[TA]|"
      "W[AVIY])$"),
      postalCode(R"(\s+\d{5}(?:-\d{4})?$)");
  const auto isAmerican = [](std::string_view country) { return country == "us" || country == "pr"; };
  for (const std::string_view part : text::split(location, ",") | std::views::reverse) {
    const std::string place = postalCode.replaceAll(text::trim(part), "");
    if (state.matches(place)) {
      const std::string home = judge::CountryOf(location), phone = profile::ReadPhone(contact.Phone).Code;
      const bool dials = home.empty() && !phone.empty() && phone != "1";
      for (const std::string& country : {std::string("br"), std::string("au"), text::lower(place)})
        if (country == home || (dials && profile::DialCode(country) == phone)) return Paper(A4);
      const bool accented = std::ranges::any_of(location, [](char c) { return uint8_t(c) > 0x7f; });
      return Paper(home.empty() && accented && place != "PR" && !judge::BrazilStateName(place).empty() ? A4 : Letter);
    }
    if (text::equalFold(place, "Georgia")) {  // a state and a country
      const std::string_view town = location.substr(0, size_t(part.data() - location.data()));
      return Paper(judge::CountryOf(town) == "us" ? Letter : A4);
    }
    if (const std::string_view country = judge::PartCountry(place); !country.empty())  // "Tyne and Wear"
      return Paper(isAmerican(country) ? Letter : A4);
    if (const auto countries = judge::CountryCodes(place); !countries.empty())
      return Paper(std::ranges::all_of(countries, isAmerican) ? Letter : A4);
  }
  return Paper(A4);
}

std::string FileName(std::string_view company, std::string_view extension, const resume::Resume& resume) {
  // A posting may give a whole sentence as its company, and the system refuses names of more than 255 bytes.
  constexpr size_t longest = 80;
  std::vector<std::string> parts;
  for (const std::string& part : {slug(resume.Name), std::string("Resume"), slug(company)})
    if (!part.empty()) parts.emplace_back(text::trimRightOf(text::firstBytes(part, longest), "-"));
  const auto ending = text::trimLeftOf(text::trim(extension), ".");
  return text::join(parts, "-") + (ending.empty() ? "" : "." + slug(ending));
}

}  // namespace quillon::render
