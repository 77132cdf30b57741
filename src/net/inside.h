#pragma once
// Whether an address leads into this computer or the network around it, where a router or a printer may do what any
// page tells it, and not out to the internet.
#include <optional>
#include <string>
#include <string_view>

namespace quillon::net {

// By the host's name or literal address alone; empty when only a lookup can tell.
std::optional<bool> NameLeadsInside(std::string_view host);
// Looks the name up where it must, which may take seconds. Behind a proxy, which looks it up itself, the name decides.
// A name that nobody knows leads nowhere.
bool LeadsInside(const std::string& host);

}  // namespace quillon::net
