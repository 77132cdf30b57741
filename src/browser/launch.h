#pragma once
// Finds and starts the user's Chromium-family browser. Nothing hides from a page that a program drives it: no switch,
// no script and no changed name.
#include "browser/browser.h"

namespace quillon::browser {

// A browser that didn't start. The text is for the user, in the language of the moment; the cause is in the chain.
struct StartError {
  Error Err;
  std::string text() const;
};

struct Launcher {
  std::string Executable;   // see Setup
  files::fs::path Profile;  // empty: a temporary one, removed when the browser is closed
  bool Headless = false;
  std::vector<std::string> Switches;  // further ones
  std::vector<std::string> Without;   // features that are turned off, beside those that no page may have
  Duration Limit = 120s;              // for its first answer
  Duration Patience = 60s;            // for any later one of its own; one that takes longer hangs, and is given up
};

using Lookup = std::function<std::string(std::string_view variable)>;
// The browsers to look for, the one that QUILLON_CHROME names first.
std::vector<std::string> Candidates(const Lookup& environment);
// The path of the first one that is installed, or empty.
std::string Find();
// The launcher with the browser that was found, or unchanged.
Launcher Setup(Launcher launcher);

// Starts the browser and answers the open connection. The context only limits the start. Without an executable a
// Chromium build of our own is fetched first, if this program was built with one (browser/download_internal.h). Fails
// with a StartError, or with the context's error.
Result<std::shared_ptr<Browser>> Launch(const Context& context, const Launcher& launcher);
// The same, after ending a browser that an earlier run left on this profile folder. One that this process runs there is
// never touched: it is waited for a while, and then the browser is said to be open for something else.
Result<std::shared_ptr<Browser>> LaunchProfile(const Context& context, const Launcher& launcher);

// Removes a profile folder with all sign-ins in it, also while its browser is still ending.
Result<void> RemoveProfile(const files::fs::path& profile);

}  // namespace quillon::browser
