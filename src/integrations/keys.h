#pragma once
// The public keys that this build trusts, as its settings hold them: base64 of a JSON object
//   {"release-2026": "BASE64", "release-2025": {"key": "BASE64", "notAfter": "2026-06-01T00:00:00Z", "retired": true,
//    "minSequence": 100}}
#include <string_view>
#include <vector>

#include "adapters/trust.h"

namespace quillon::integrations {

struct Keys {
  adapters::Keyring Release, Timestamp;
};

// Empty texts are empty keyrings. No key may have two roles, that of signing the program's own updates included.
Result<Keys> ReadKeys(std::string_view release, std::string_view timestamp, const std::vector<std::string>& updateKeys);

}  // namespace quillon::integrations
