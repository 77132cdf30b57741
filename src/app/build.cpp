/*
 * Hands out what macros fixed at compile time, and lets the environment replace keys only for an
 * address on this computer.
 */
#include "app/build.h"

#include "base/environment.h"
#include "base/url.h"

namespace quillon::app {

std::string_view Version() { return QUILLON_VERSION; }
bool DevelopmentBuild() { return QUILLON_DEVELOPMENT_BUILD; }

SigningKeys TrustedKeys(std::string_view service) {
  SigningKeys keys{QUILLON_ADAPTER_KEYS, QUILLON_ADAPTER_TIMESTAMP_KEYS};
  const auto address = Url::parse(service);
  // An address that can't be parsed counts as foreign and keeps the built-in keys.
  if (!address || !isLocalhost(address->hostName())) return keys;
  // Each variable stands alone: with only this one set, AdapterTimestamps keeps its built-in
  // value.
  keys.Adapters = environmentValue("QUILLON_ADAPTER_KEYS").value_or(keys.Adapters);
  keys.AdapterTimestamps = environmentValue("QUILLON_ADAPTER_TIMESTAMP_KEYS").value_or(keys.AdapterTimestamps);
  return keys;
}

std::string_view UpdateAddress() { return QUILLON_UPDATE_ADDRESS; }
std::string UpdateKey(std::string_view address) {
  const auto url = Url::parse(address);
  if (!url || !isLocalhost(url->hostName())) return QUILLON_UPDATE_KEY;
  return environmentValue("QUILLON_UPDATE_KEY").value_or(QUILLON_UPDATE_KEY);
}

}  // namespace quillon::app
