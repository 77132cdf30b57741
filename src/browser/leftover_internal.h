#pragma once
// Browsers that an earlier run left on a profile folder.
#include <sys/types.h>

#include <filesystem>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace quillon::browser {

// The folder as the browser is told it, and as its command line shows it to a later run: absolute and normalised.
std::filesystem::path profileFolder(const std::filesystem::path& folder);
// Gives it 2 seconds to end by itself, kills it, and waits up to 5 more. The executable is the one about to be started;
// it may be empty.
void closeLeftover(const std::filesystem::path& folder, std::string_view executable);
// The process that holds the profile lock of this folder, written as profileFolder gives it, if it is a browser of this
// computer on it.
std::vector<pid_t> findLeftovers(const std::filesystem::path& folder, std::string_view executable);
// Tells whether a path names a browser's program; the executable counts as one too.
std::function<bool(std::string_view path)> browserName(std::string_view executable);
std::string exeName(std::string_view path);  // lower case, without folders and ".exe"
bool titleOnProfile(std::string_view commandLine, std::string_view folder);

}  // namespace quillon::browser
