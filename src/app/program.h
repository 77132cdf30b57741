#pragma once
#include <functional>

#include "app/app.h"

namespace quillon::app {

// The program from its first line to its last: what main() does. It ends the process: with status 1 when no window can
// open. Tests change the window before it opens, and bring a keyring of their own.
[[noreturn]] void RunProgram(std::shared_ptr<auth::Keychain> keychain = nullptr,
                             const std::function<void(App&, window::Options&)>& change = {});

}  // namespace quillon::app
