#pragma once
// Finds browsers that already run on a profile folder. Those that an earlier run of the program has left there are
// ended; those of this process are not.
#include <sys/types.h>

#include <filesystem>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "base/context.h"
#include "i18n/i18n.h"

namespace quillon::browser {

// This process already runs a browser on the profile folder. The code that has started it must close it first.
inline const Error ErrProfileInUse =
    i18n::E("the browser is already open for something else", "o navegador já está aberto para outra coisa");

// The folder in the form in which the browser's command line names it: absolute and normalised.
std::filesystem::path profileFolder(const std::filesystem::path& folder);
// Frees the profile folder. A browser of an earlier run gets 2 seconds to end by itself, is then killed, and is waited
// for up to 5 more seconds. One of this process may just be closing: it gets 6 seconds, and then the result is
// ErrProfileInUse. `executable` is the browser about to be started, or empty.
Result<void> clearProfile(const Context& context, const std::filesystem::path& folder, std::string_view executable);
// The browsers of this computer that hold the lock of this profile folder, which must come from profileFolder.
std::vector<pid_t> findLeftovers(const std::filesystem::path& folder, std::string_view executable);
// A test for whether a path belongs to a browser's program. The path of `executable` always does.
std::function<bool(std::string_view path)> browserName(std::string_view executable);
std::string exeName(std::string_view path);  // the file name in lower case, without ".exe"
bool titleOnProfile(std::string_view commandLine, std::string_view folder);

}  // namespace quillon::browser
