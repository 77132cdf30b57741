#pragma once
// Finds and starts the user's Chromium or a relative of it. It doesn't hide from pages that a program drives the
// browser: no switch, script or changed name is used for that.
#include "browser/browser.h"

namespace quillon::browser {

// The browser didn't start. The text is for the user, in his language; the causes are in the chain.
struct StartError {
  Error Err;
  std::string text() const;
};

struct Launcher {
  std::string Executable;   // see Setup
  files::fs::path Profile;  // empty: a temporary one, removed when the browser is closed
  bool Headless = false;
  std::vector<std::string> Switches;  // additional command-line switches
  std::vector<std::string> Without;  // browser features that are switched off, in addition to those that are always off
  Duration Limit = 120s;             // for the browser's first answer
  Duration Patience = 60s;           // for each later answer of the browser itself; after that it counts as hanging
};

using Lookup = std::function<std::string(std::string_view variable)>;
// The browsers to look for, in this order. The first one is that of the variable QUILLON_CHROME.
std::vector<std::string> Candidates(const Lookup& environment);
// The path of the first one that is installed, or empty.
std::string Find();
// Adds the installed browser to the launcher; without one the launcher stays as it is.
Launcher Setup(Launcher launcher);

// Starts the browser and returns the open connection. The context limits only the start. If no browser is installed, a
// Chromium build is downloaded first, if this program was built with one (download_internal.h). Fails with a StartError
// or with the context's error.
Result<std::shared_ptr<Browser>> Launch(const Context& context, const Launcher& launcher);
// The same on a profile folder, after ending a browser that an earlier run of the program has left there. If this
// process itself runs a browser there, it waits for a while and then fails, saying that the browser is open for
// something else.
Result<std::shared_ptr<Browser>> LaunchProfile(const Context& context, const Launcher& launcher);

// Deletes a profile folder with all sign-ins in it, even if its browser is still ending.
Result<void> RemoveProfile(const files::fs::path& profile);

}  // namespace quillon::browser
