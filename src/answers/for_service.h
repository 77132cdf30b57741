#pragma once
// Which saved answers leave the computer.
#include "jobs/jobs.h"
#include "profile/profile.h"

namespace quillon::answers {

// The profile as it goes to the service with the questions of this job's form: without answers that he gave to another
// employer or for another job, and without the numbers that identify him. The job may be empty.
profile::Profile ForService(profile::Profile profile, const jobs::Job& job);

}  // namespace quillon::answers
