#pragma once
// Judges single fields of the signed documents. Each failure names the value; whoever asks says where it stood.
#include <functional>
#include <string_view>
#include <vector>

#include "base/error.h"

namespace quillon::adapters {

Result<void> CheckAdapterID(std::string_view id);   // firstparty.greenhouse
Result<void> CheckSource(std::string_view source);  // a key, or empty
Result<void> CheckVariantID(std::string_view id);
Result<void> CheckCapabilityName(std::string_view name);
Result<void> CheckKeyID(std::string_view id);
Result<void> CheckSHA256(std::string_view digest);  // 64 small hexadecimal digits

Result<void> CheckBoundedText(std::string_view label, std::string_view text, size_t most, bool lineBreaks);
Result<void> CheckUniqueStrings(std::string_view label, const std::vector<std::string>& list, size_t most,
                                Result<void> (*check)(std::string_view));

Result<void> CheckHTTPSURL(std::string_view address);  // on the usual port, without a login, its path plainly written
Result<void> CheckArtifactURL(std::string_view address);  // the same, and it names a file
Result<void> CheckHost(std::string_view host);            // a public DNS name

}  // namespace quillon::adapters
