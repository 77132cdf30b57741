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

// Where the newest version of the program is announced (empty: at the service), and the key that signs it: base64 of an
// Ed25519 public key. An address on this computer may bring its own key, in QUILLON_UPDATE_KEY.
std::string_view UpdateAddress();
std::string UpdateKey(std::string_view address);

}  // namespace quillon::app
