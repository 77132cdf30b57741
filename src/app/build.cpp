#include "app/build.h"

#include <cstdlib>

#include "base/url.h"

namespace quillon::app {

std::string_view Version() { return QUILLON_VERSION; }
bool DevelopmentBuild() { return QUILLON_DEVELOPMENT_BUILD; }

SigningKeys TrustedKeys(std::string_view service) {
  SigningKeys keys{QUILLON_ADAPTER_KEYS, QUILLON_ADAPTER_TIMESTAMP_KEYS};
  const auto address = Url::parse(service);
  if (!address || !isLocalhost(address->hostName())) return keys;
  if (const char* own = std::getenv("QUILLON_ADAPTER_KEYS")) keys.Adapters = own;
  if (const char* own = std::getenv("QUILLON_ADAPTER_TIMESTAMP_KEYS")) keys.AdapterTimestamps = own;
  return keys;
}

std::string_view UpdateAddress() { return QUILLON_UPDATE_ADDRESS; }
std::string UpdateKey(std::string_view address) {
  const auto url = Url::parse(address);
  const char* own = std::getenv("QUILLON_UPDATE_KEY");
  return own && url && isLocalhost(url->hostName()) ? own : QUILLON_UPDATE_KEY;
}

}  // namespace quillon::app
