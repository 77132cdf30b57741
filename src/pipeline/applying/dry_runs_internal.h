#pragma once
// How good a dry run is: whether its form could be sent without the user having seen it.
#include <vector>

#include "jobs/jobs.h"
#include "profile/profile.h"
#include "store/application_records.h"

namespace quillon::pipeline {

// Everything that must be filled in is, and nothing waits for the user.
bool cleanDryRun(const store::ApplyRun& run);

// The questions that keep its form from being sent: it insists on them, and nobody who is sure has answered them, nor
// does the profile by now.
std::vector<std::string> toConfirm(const store::ApplyRun& run, const jobs::Job& job, const profile::Profile& profile);

// The Quillon service was too busy for the form's questions: another dry run may find them answered.
bool serviceWasBusy(const store::ApplyRun& run);

// Whether the form holds something that the service has written or chosen.
bool answeredByService(const store::ApplyRun& run);

// Marks for review what the service answered though only the candidate can say it, or his profile doesn't say so much.
void flagModelAttestations(std::vector<store::FieldResult>& fields, const profile::Profile& profile);

}  // namespace quillon::pipeline
