#pragma once
// Where the Quillon service is, and which fixed key, if any, it is asked with: the environment decides, then the
// account file (in development builds), then the build's default.
#include <string>
#include <string_view>

#include "base/files.h"
#include "base/json.h"

namespace quillon::api {

// ---- the account file ---------------------------------------------------------------------------------------------

struct AccountFile {
  std::string APIURL, APIKey;
  static void fields(auto& self, auto&& field) {
    field("apiUrl", self.APIURL);
    field("apiKey", self.APIKey);
  }
  bool operator==(const AccountFile&) const = default;
};

Result<files::fs::path> AccountPath();                             // account.json in the data folder
Result<AccountFile> LoadAccountFile(const files::fs::path& path);  // a missing file is an empty one
Result<void> SaveAccountFile(const files::fs::path& path, const AccountFile& file);

// ---- address and key ----------------------------------------------------------------------------------------------

inline constexpr std::string_view SourceEnvironment = "env";
inline constexpr std::string_view SourceSettings = "settings";
inline constexpr std::string_view SourceNone = "none";  // no fixed key: the signed-in session supplies tokens

struct Resolved {
  std::string URL, Key;
  std::string Source;  // of the key
};
// Reads the environment anew. The address is only trimmed; the settings' one is used when the environment names none.
Resolved Resolve(std::string_view settingsURL, std::string_view settingsKey);
std::string DefaultBaseURL();
// A service on this computer is the same one at whichever port and by whichever name it is asked.
bool IsHere(std::string_view address);
bool SameService(std::string_view a, std::string_view b);

// The address in its canonical form, without "/" at its end. Plain http is accepted for this computer only.
Result<std::string> NormalizeURL(std::string_view text);
Result<void> ValidateKey(std::string_view key);

// An address may hold a password. This is how it may be shown, logged, or named in an error: with *** in its place.
std::string ShownAddress(std::string_view address);
// A request got no answer from this address. Stands in an error's chain.
struct NoAnswer {
  std::string Address, Why;
  std::string text() const { return fmt::format("backend unreachable at {}: {}", Address, Why); }
};
// Such a failure; wraps tasks::ErrUnreachable.
Error Unreachable(std::string_view address, const Error& cause);
// Fails where that service would be another user's program of this computer, or nobody's yet. The HTTP client makes
// sure of it by itself; a browser that is led there doesn't.
Result<void> AnswersHere(std::string_view address);
// A warning when the key and the profile would travel unencrypted to another computer, or empty.
std::string InsecureURLWarning(std::string_view address);

}  // namespace quillon::api
