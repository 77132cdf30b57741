#pragma once
// A licence or certificate as he lists it, in its parts: "First Aid at Work (Red Cross, 2025, valid until June 2028)".
#include <string>
#include <string_view>

#include "base/time.h"
#include "profile/profile.h"

namespace quillon::answers {

struct Certificate {
  std::string Name, Issuer;  // no issuer: he names none
  std::string From, Until;   // months, "2028-06", or years
  // The same as he writes them, which may tell the day, "9 September 2028", and when he last took it again.
  std::string FirstDay, LastDay, Refreshed;
};
Certificate readCertificate(std::string_view text);
// Whether a paper counts as an education of its own: that of a master craftsman does, one for a forklift doesn't.
bool isQualification(std::string_view paper);
// Whether it ran out: "ACLS, valid until 2024".
bool isOver(std::string_view text, const Time& now);
// Whether it is what a list calls so: "Google Cloud" for "Google Cloud Professional Data Engineer", "EPA 608" for "EPA
// Section 608 Universal", "BLS" for "ACLS and BLS", "Kubernetes (CKA/CKAD)" for a "Certified Kubernetes Administrator".
bool isCalled(std::string_view text, const std::string& label);
// Whether one of them is called so and hasn't run out.
bool holds(const profile::Profile& profile, const std::string& label, const Time& now);

}  // namespace quillon::answers
