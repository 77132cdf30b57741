#pragma once
// What kind of thing a line says.
#include <string>
#include <string_view>
#include <vector>

namespace quillon::standins {

// What a line tells of the candidate that is no part of his work: a wish for pay, personal data, references.
bool IsRemark(std::string_view line);
// A time in which he didn't work: a leave, a sabbatical.
bool IsAbsence(std::string_view line);
// Registrations with a professional council: "CREA-SP 5069874321/D".
std::vector<std::string> Registrations(std::string_view text);

// Whether a line is a sentence, and so no title and no name.
bool IsSentence(std::string_view line);
std::vector<std::string> sentencesOf(std::string_view text);
bool isWish(std::string_view sentence);  // for pay, and what he offers about references

}  // namespace quillon::standins
