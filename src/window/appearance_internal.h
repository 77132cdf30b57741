#pragma once

namespace quillon::window {

// Has the window, and with it the page's prefers-color-scheme, follow the desktop's choice between light and dark,
// which newer desktops keep apart from GTK's theme. Main thread; it waits for nobody.
void followAppearance();

}  // namespace quillon::window
