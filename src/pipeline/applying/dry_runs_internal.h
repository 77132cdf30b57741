#pragma once
// Judges dry runs: whether the form could be sent without the user having seen it.
#include <vector>

#include "jobs/jobs.h"
#include "profile/profile.h"
#include "store/application_records.h"

namespace quillon::pipeline {

// Whether all required questions are answered and nothing waits for the user.
bool cleanDryRun(const store::ApplyRun& run);

// The questions that keep the form from being sent: they are required, no certain answer was given, and the profile
// doesn't answer them by now.
std::vector<std::string> toConfirm(const store::ApplyRun& run, const jobs::Job& job, const profile::Profile& profile);

// Whether the Quillon service was too busy to answer the form's questions, so that another dry run may succeed.
bool serviceWasBusy(const store::ApplyRun& run);

// Whether the form contains an answer that the service has written or chosen.
bool answeredByService(const store::ApplyRun& run);

// Marks answers of the service for review if only the candidate can give them, or if his profile doesn't support them.
void flagModelAttestations(std::vector<store::FieldResult>& fields, const profile::Profile& profile);

}  // namespace quillon::pipeline
