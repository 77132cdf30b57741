#pragma once
// Whether what somebody else has answered in his name is no more than his profile says.
#include "profile/profile.h"
#include "store/application_records.h"

namespace quillon::answers {

// Of a field that wants a choice or an amount. All that its question speaks of must stand in the profile, and he has no
// more years in it than his positions tell. What he wants, owns, needs or may do is never borne out: where he has said
// it, nobody else is asked.
bool BorneOut(const store::FieldResult& field, const profile::Profile& profile, const Time& now = Time::now());

}  // namespace quillon::answers
