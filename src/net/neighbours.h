#pragma once
// Every user of this computer reaches all of its ports, and may listen wherever nobody else does. Whose program is at
// an end of a connection is asked of the kernel.
#include <string_view>

namespace quillon::net {

// Whether a program of the same user is at the other end of an accepted connection within this computer.
bool IsSameUser(int socket);

// Who gets what is sent to a port of this computer. The system's own services count as the user's.
enum class Answering { nobody, own, another };
// `host` is a loopback address, or "localhost", which is two of them: browsers try one after the other.
Answering WhoAnswers(std::string_view host, int port);

}  // namespace quillon::net
