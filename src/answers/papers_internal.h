#pragma once
// What a question asks of his certificates and memberships.
#include <string>
#include <string_view>

namespace quillon::answers {

struct Asked;

// Until or since when he has the one that it names, its number, or those that are like its examples.
std::string toldOfPapers(const Asked& asked, const std::string& normal);

// "GDC registration number", "HPR-nummer": that of the one paper whose initials a question names.
std::string numberOfPaper(const Asked& asked);

// "Jahr des Examens", "VCA geldig tot": when he got the one paper that a question names, or until when it is valid
// (paper_dates.cpp).
std::string dateOfPaper(const Asked& asked);

// "Yes; No; Expired", of one that he got years ago and that doesn't tell until when it is valid: only he knows.
bool mayHaveRunOut(const Asked& asked);

// "Care qualification: Care Certificate; Level 3 Diploma in Adult Care", "Japanese: JLPT N1; JLPT N2": the only option
// that is called exactly like the last course that he finished, or like a certificate where one is asked for.
std::string calledAlike(const Asked& asked);

}  // namespace quillon::answers
