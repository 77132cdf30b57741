#pragma once
// What a question asks of his certificates and memberships.
#include <string>
#include <string_view>

#include "answers/named_things_internal.h"

namespace quillon::answers {

struct Asked;

// The one of his papers that has all that a question names; none where it names several, or nothing.
const std::string* paperNamed(const Asked& asked, const std::string& normal, const Named& named);

// Until or since when he has the one that it names, its number, or those that are like its examples.
std::string toldOfPapers(const Asked& asked, const std::string& normal);

// "GDC registration number", "HPR-nummer": that of the one paper whose initials a question names.
std::string numberOfPaper(const Asked& asked);

// "Counterbalance expiry (MM/YYYY)", "In what year did you obtain your CCRN?", "Last refresher": a day of the one paper
// that a question names (paper_dates.cpp).
std::string dayOfPaper(const Asked& asked, const std::string& normal);

// "Jahr des Examens", "VCA geldig tot": when he got the one paper that a question names, or until when it is valid
// (paper_dates.cpp).
std::string dateOfPaper(const Asked& asked);

// "Yes; No; Expired", of one that he got years ago and that doesn't tell until when it is valid: only he knows.
bool mayHaveRunOut(const Asked& asked);

// "Care qualification: Care Certificate; Level 3 Diploma in Adult Care", "Japanese: JLPT N1; JLPT N2": the only option
// that is called exactly like the last course that he finished, or like a certificate where one is asked for.
std::string calledAlike(const Asked& asked);

}  // namespace quillon::answers
