#pragma once
// Which saved answers leave the computer, and which of the answers that come back may stand.
#include "jobs/jobs.h"
#include "profile/profile.h"
#include "store/application_records.h"

namespace quillon::answers {

// Whether a question asks for what identifies him or could be held against him: numbers of documents, his birth date,
// present pay, gender, race, health, family. The intent may be empty.
bool IsDelicate(std::string_view intent, std::string_view label);

// Whether an answer is for the employer who asked and for no other: his disability, orientation, health, religion and
// convictions. The others learn it only if he has said it for all, in his profile.
bool IsForOneEmployer(std::string_view intent, std::string_view label);

// Whether an answer was given to another employer, or for another job.
bool IsForOthers(const profile::Answer& answer, const profile::Profile& profile, const jobs::Job& job);

// The profile as it goes to the service with the questions of this job's form: without answers that he gave to another
// employer or for another job, and without what is delicate, wherever it stands. The job may be empty.
profile::Profile ForService(profile::Profile profile, const jobs::Job& job);

// Whether what somebody else has answered in his name is no more than his profile says: of a field that wants a choice
// or an amount. All that its question speaks of must stand in the profile, and he has no more years in it than his
// positions tell. What he wants, owns, needs or may do is never borne out: where he has said it, nobody else is asked.
bool BorneOut(const store::FieldResult& field, const profile::Profile& profile, const Time& now = Time::now());

}  // namespace quillon::answers
