// Which paper and which file name a candidate's documents have.
#include "base/accents.h"
#include "base/pattern.h"
#include "base/text.h"
#include "judge/countries.h"
#include "render/render.h"

namespace quillon::render {
namespace {

// A state's code standing alone between commas, also with a ZIP code behind it. Letter case counts: "de" is Spanish.
const Pattern StateCode(
    R"((?:,|^)\s*(?:AL|AK|AZ|AR|CA|CO|CT|DE|DC|FL|GA|HI|ID|IL|IN|IA|KS|KY|LA|ME|MD|MA|MI|MN|MS|MO|MT|NE|NV|NH|NJ|NM|NY|NC|ND|)"
    R"(OH|OK|OR|PA|RI|SC|SD|TN|TX|UT|VT|VA|WA|WV|WI|WY|PR)(?:\s+\d{5}(?:-\d{4})?)?\s*(?:,|$))");
// No "georgia": that is a country too.
const Pattern StateName(
    R"((?i)\b(?:usa|u\.s\.a?\.?|united states|alabama|alaska|arizona|arkansas|california|colorado|connecticut|delaware|florida|)"
    R"(hawaii|idaho|illinois|indiana|iowa|kansas|kentucky|louisiana|maine|maryland|massachusetts|michigan|minnesota|mississippi|)"
    R"(missouri|montana|nebraska|nevada|new hampshire|new jersey|new mexico|new york|north carolina|north dakota|ohio|oklahoma|)"
    R"(oregon|pennsylvania|rhode island|south carolina|south dakota|tennessee|texas|utah|vermont|virginia|washington|)"
    R"(west virginia|wisconsin|wyoming|puerto rico)\b)");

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
  // Brazil's states have codes that are American ones too: Curitiba, PR.
  if (judge::CountryCodes(location) == std::vector<std::string>{"br"}) return Paper(A4);
  return Paper(StateCode.matches(location) || StateName.matches(location) ? Letter : A4);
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
