#pragma once
// Browsers that run on a profile folder already: what an earlier run left there goes, our own stay.
#include <sys/types.h>

#include <filesystem>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "base/context.h"
#include "i18n/i18n.h"

namespace quillon::browser {

// This program runs a browser on the profile folder already. Whoever owns it closes it first.
inline const Error ErrProfileInUse =
    i18n::E("the browser is already open for something else", "o navegador já está aberto para outra coisa");

// The folder as the browser is told it, and as its command line shows it to a later run: absolute and normalised.
std::filesystem::path profileFolder(const std::filesystem::path& folder);
// One that an earlier run left gets 2 seconds to end by itself, is killed, and waited for up to 5 more. One that this
// process runs may just be closing: it gets 6 seconds, and then the answer is ErrProfileInUse. The executable is the
// one about to be started; it may be empty.
Result<void> clearProfile(const Context& context, const std::filesystem::path& folder, std::string_view executable);
// The process that holds the profile lock of this folder, written as profileFolder gives it, if it is a browser of this
// computer on it.
std::vector<pid_t> findLeftovers(const std::filesystem::path& folder, std::string_view executable);
// Tells whether a path names a browser's program; the executable counts as one too.
std::function<bool(std::string_view path)> browserName(std::string_view executable);
std::string exeName(std::string_view path);  // lower case, without folders and ".exe"
bool titleOnProfile(std::string_view commandLine, std::string_view folder);

}  // namespace quillon::browser
