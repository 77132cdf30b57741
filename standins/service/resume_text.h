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

// What a line tells of the candidate that is no part of his work: a wish for pay, personal data, references.
bool IsRemark(std::string_view line);
// A time in which he didn't work: a leave, a sabbatical.
bool IsAbsence(std::string_view line);
// Registrations with a professional council: "CREA-SP 5069874321/D".
std::vector<std::string> Registrations(std::string_view text);

// Whether a line is a sentence, and so no title and no name.
bool IsSentence(std::string_view line);

}  // namespace quillon::standins
