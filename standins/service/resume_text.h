#pragma once
// The text of a résumé or of a LinkedIn page as its parts: sections by their headings, lines as they were meant. What
// has no place in a profile is kept apart, so that it can be asked about instead of guessed.
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "service/resume_parts.h"

namespace quillon::standins {

struct ResumeText {
  std::map<Section, std::vector<Line>> Sections;
  std::vector<std::string> Remarks;  // wishes, personal data, leaves: nothing for employers to read
};
ResumeText ReadResumeText(std::string_view text);

}  // namespace quillon::standins
