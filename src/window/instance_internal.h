#pragma once
#include <gio/gio.h>

#include <string>

namespace quillon::window {

// The one instance of the program with this id. A second launch reaches the first as its "activate" signal, and brings
// the launcher's permission to come to the front: without it a desktop only says that the window is ready.
GApplication* newInstance(const std::string& id);

}  // namespace quillon::window
