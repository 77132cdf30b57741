#pragma once
// What was decided when the program was built.
#include <string>
#include <string_view>

namespace quillon::app {

std::string_view Version();  // "0.1.13"
bool DevelopmentBuild();     // lets the user choose the Quillon service

// The public keys with which site descriptions may be signed, as integrations/keys.h reads them; empty in a build that
// names none. A service on this computer may bring its own through the environment, in variables of the settings'
// names: nobody else can be reached that way.
struct SigningKeys {
  std::string Adapters, AdapterTimestamps;
};
SigningKeys TrustedKeys(std::string_view service);

}  // namespace quillon::app
