#pragma once
// What his profile tells where no subject knows the question: rows of the table in who_answers.cpp. Each gives the very
// answer, or an empty one where it doesn't know.
#include <string>
#include <vector>

#include "profile/profile.h"

namespace quillon::answers {

struct Asked;

// "Do you hold a current 6G pipe certification?", "Forklift experience: None; Some; Licensed operator": a yes, or the
// only option that an entry bears out with all that the question names. Of several choices all of those (entries.cpp).
std::string toldByEntry(const Asked& asked);
std::string toldByEntries(const Asked& asked);
// Those of a list's choices that his certificates, courses or his driving licence bear out.
std::string papersAmong(const Asked& asked);
// "XING profile": the page that he lists under its site's name.
std::string pageListed(const Asked& asked);

// "CPC expiry date", "GDC registration number", "HPR-nummer": until or since when he has the one paper that a question
// names, its number, or those that are like its examples. `partOfPaper` takes the question as it names it (papers.cpp).
std::string toldOfPapers(const Asked& asked);
std::string partOfPaper(const Asked& asked, const std::string& normal);
// "Jahr des Examens", "VCA geldig tot": when he got it, or until when it is valid.
std::string dateOfPaper(const Asked& asked);
// "Yes; No; Expired", of one that he got years ago and that doesn't tell until when it is valid: only he knows.
bool mayHaveRunOut(const Asked& asked);
// "Care qualification: Care Certificate; Level 3 Diploma in Adult Care", "Japanese: JLPT N1; JLPT N2": the only option
// that is called exactly like the last course that he finished, or like a certificate where one is asked for.
std::string calledAlike(const Asked& asked);

// "This is a permanent nights role. Are you happy with that?" A no, where that is what he won't do (own_words.cpp).
std::string refusedByWishes(const Asked& asked);
// "Which shift do you prefer?", where he says of himself that he looks for one: the only option that says so.
std::string toldByWishes(const Asked& asked);
// By which permit he stays, or for which state he is licensed: the option that stands in his own words about it.
std::string toldByPermit(const Asked& asked);

// "Referee 2: Email" or "Email" below "Second referee", as he has told it before (people_told.cpp).
std::string toldOfReferee(const Asked& asked);
// The names of those whom he has named.
std::vector<std::string> refereesTold(const profile::Profile& profile);
// "Emergency contact phone", "Next of kin: name and relationship", as he has told it to another form.
std::string toldOfEmergencyContact(const Asked& asked);

// "You have added 1 job. Do you want to add another job?" A yes as long as he has more of them. Empty for any other
// question, and where the page doesn't tell how many it has (entry_kinds.cpp).
std::string hasAnother(const Asked& asked);

// "Heb je minimaal mbo niveau 4?", "Hbo werk- en denkniveau?": a yes or a no. Empty for other questions
// (numbered_levels.cpp).
std::string dutchLevelHeld(const Asked& asked);

// Whether a choice is a driving licence that he has: "B", "Klasse C", "Driver licence" (subjects/skills.cpp).
enum class Licence { None, His, NotHis, Unknown };
Licence licenceCalled(const Asked& asked, std::string_view choice);

}  // namespace quillon::answers
