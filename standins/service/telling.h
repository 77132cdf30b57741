#pragma once
// How letters, drafts and forms tell what the profile notes: in the right time and language.
#include <string>
#include <string_view>
#include <vector>

#include "jobs/jobs.h"
#include "profile/profile.h"
#include "service/speech.h"

namespace quillon::standins {

// Whether a position, or a résumé's entry for it, lasts until today.
template <class Role>
bool IsNow(const Role& role, const Time& now) {
  return role.End.empty() ? role.Current || !role.Start.empty()
                          : role.End >= now.utc().rfc3339().substr(0, role.End.size());
}
// The position that he is in, or the one that ended last; null when he has had none.
const profile::Experience* LatestRole(const profile::Profile& profile, const Time& now);
// The positions in which he has done something, all of them when the subject is empty: their own words name it, or it
// is their kind of work. Years are told for these alone.
std::vector<profile::Experience> RolesIn(const std::string& subject, const profile::Profile& profile);
// "I work as Clerk at Acme.", "I worked as Clerk at Acme until 2024."
std::string HisWork(const profile::Profile& profile, const Time& now, const Speech& say, bool where = true);

// "German" or "Alemão" for "german"; empty for languages that no form of ours asks for.
std::string LanguageName(std::string_view canonicalName, const Speech& say);

// A level of education as profile::EducationRanks counts them: "a bachelor's degree", "graduação".
std::string EducationName(int rank, const Speech& say);

// The language of a document for this posting: the posting's own if he writes it, or else one that he does.
Speech SpeechFor(const jobs::Job& job, const profile::Profile& profile);

// "Owns the dashboard" as "own the dashboard", "Reduziu as faltas" as "reduzi as faltas": what follows "I" or stands
// for it. Empty where a note doesn't begin with what somebody did, or tells as of today what is over.
std::string InFirstPerson(std::string_view note, const Speech& say, bool over = false);

// "At Caju Tech I moved the ledger." What doesn't begin with what somebody did is told as an example.
std::string StoryOf(std::string_view company, std::string_view note, const Speech& say, bool over);

// "na Caju Tech", "do Colégio Ponte Nova": `em` or `de` with the article that a company's name takes.
std::string WithArticle(std::string_view preposition, std::string_view company);

// A skill as the posting writes it within a sentence: "project management".
std::string AsSpelledIn(std::string_view posting, std::string_view skill);

}  // namespace quillon::standins
