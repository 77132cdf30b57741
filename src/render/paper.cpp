// Which paper and which file name a candidate's documents have.
#include <algorithm>

#include "base/accents.h"
#include "base/text.h"
#include "judge/countries.h"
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

Paper PaperFor(std::string_view location) {
  const auto isAmerican = [](std::string_view country) { return country == "us" || country == "pr"; };
  const std::vector<std::string> countries = judge::CountryCodes(location);
  return Paper(!countries.empty() && std::ranges::all_of(countries, isAmerican) ? Letter : A4);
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
