#pragma once
// What the profile tells beyond the intents: questions that are answered from it when they are understood, and whose
// answers are otherwise kept under their own wording.
#include <string>
#include <string_view>

#include "answers/career.h"
#include "answers/fact_names_internal.h"
#include "answers/known_internal.h"

namespace quillon::answers {

// What a question asks of one job or school, where the heading over it names such, or as if one of this kind did
// (subjects/history.cpp).
std::optional<OfHistory> askedOfHistory(const Asked& asked, std::optional<EntryKind> kind = std::nullopt);

// What a form asks of one of his languages where it takes them one by one (languages.cpp).
Value toldOfLanguage(const Asked& asked);

// A yes to "Do you know Kafka?" or "Are you certified in it?", where the profile lists it (skills.cpp).
std::string skillListed(const Asked& asked);
std::string certificateListed(const Asked& asked);
// What the question says beside a degree's subject (wanted_degree.cpp).
std::string degreeIn(const Asked& asked);
std::string highestDegreeIn(const Asked& asked);
// A tool's name alone, beside options that count years (years.cpp).
std::string yearsOfListed(const Asked& asked);

// "When did you leave Dobson Garage?": a time at one of his employers, which the question names (work.cpp).
std::string toldOfEmployer(const Asked& asked);

// "At the moment you are: employed; out of work; a student" says itself what is asked (work.cpp).
std::string employmentSituation(const Asked& asked);

// "Hotel: The Harbour View, Kinsale; The Old Mill, Bandon": the only one of the employer's places that lies in the
// posting's town (workplace.cpp).
std::string placeOfJob(const Asked& asked);

}  // namespace quillon::answers
