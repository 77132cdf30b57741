#pragma once
// Whom to call when something happens to him.
#include <string>

namespace quillon::answers {

struct Asked;

// "Emergency contact phone", "Next of kin: name and relationship": the parts that a form wants of what he told to
// another one; or empty.
std::string toldOfEmergencyContact(const Asked& asked);

}  // namespace quillon::answers
