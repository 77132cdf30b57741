#pragma once
// What a candidate refuses, held against what a posting says in plain words.
#include <string>
#include <vector>

#include "jobs/jobs.h"
#include "profile/profile.h"
#include "service/speech.h"

namespace quillon::standins {

struct Objection {
  bool Breaks = false;  // the posting says it plainly; otherwise it leaves it open, and he must ask
  std::string Text;
};
struct Conditions {
  std::vector<Objection> Objections;
  std::vector<std::string> Kept;  // what he needs and the posting offers
};
// Whether the posting mentions its pay without an amount: "competitive salary".
bool NamesNoPay(const jobs::Job& job);
Conditions Compare(const jobs::Job& job, const profile::Profile& profile, const Speech& say);

}  // namespace quillon::standins
