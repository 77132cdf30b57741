#pragma once
// How things read in a document, whatever its format.
#include <array>
#include <limits>
#include <string>
#include <string_view>
#include <vector>

#include "render/render.h"

namespace quillon::render {

// The fixed words of one language.
struct Words {
  std::string_view Code, Resume, CoverLetter, Summary, Experience, Education, Skills, Languages, Certifications,
      Present;
  std::array<std::string_view, 12> Months;
};
const Words& wordsFor(std::string_view language);  // English when there is no table for it

// "Feb 2021 – Present". Dates that aren't "2021-02" are shown as written.
std::string dateRange(const Words& words, std::string_view start, std::string_view end, bool current);
std::string degree(std::string_view degree, std::string_view field);
std::vector<std::string> nonEmpty(const std::vector<std::string>& list);  // trimmed
std::string languageList(const std::vector<profile::Language>& languages);

struct ContactItem {
  std::string Text, Href;  // no target: plain text
  bool operator==(const ContactItem&) const = default;
};
using ContactLine = std::vector<ContactItem>;
// The place, address and phone number, and below them the links. Lines without items are left out. What doesn't fit
// into a line, with " | " between its items, goes on in a further one: so no bar is left over at its end.
std::vector<ContactLine> contactLines(const resume::Contact& contact,
                                      double most = std::numeric_limits<double>::infinity());

// About how wide a text is at most, in sizes of its font. Documents may be shown in Arial, which is wider than Calibri.
double widthOf(std::string_view text);
// Between the margins, in points.
double textWidth(std::string_view paper);

// A link's target as it may stand in a document: http, https and mailto only, and only characters that an address has.
// Empty when it can't be one. Word refuses a whole document because of a blank in a link.
std::string linkAddress(std::string_view href);

// The options' paper, or the one usual at the location.
Paper paperOf(const Options& options, const resume::Contact& contact, std::string_view language);

}  // namespace quillon::render
