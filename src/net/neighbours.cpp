/*
 * Finds out which user owns a TCP socket of this computer by asking the kernel over netlink. endOf
 * reads the two ends of a connection, ownerOf turns a pair of ends into a user, and the two public
 * functions differ in the pair they ask for: a full connection, or a local end with nothing
 * opposite.
 */
#include "net/neighbours.h"

#include <arpa/inet.h>
#include <linux/inet_diag.h>
#include <linux/netlink.h>
#include <linux/sock_diag.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <cstring>
#include <optional>
#include <string>

#include "base/process.h"

namespace quillon::net {
namespace {

// An IPv4 address fills only the first word; the rest must stay zero, as all 16 bytes go into the
// question.
struct End {
  uint8_t family = AF_UNSPEC;
  uint32_t address[4] = {};
  uint16_t port = 0;  // in the network's order, like the address
};

End endOf(int socket, decltype(::getpeername)* which) {
  union {
    sockaddr any;
    sockaddr_in four;
    sockaddr_in6 six;
  } name{};
  socklen_t size = sizeof name;
  End end;
  if (which(socket, &name.any, &size) != 0) return end;
  end.family = uint8_t(name.any.sa_family);
  const bool four = end.family == AF_INET;
  end.port = four ? name.four.sin_port : name.six.sin6_port;
  std::memcpy(end.address, four ? static_cast<void*>(&name.four.sin_addr) : &name.six.sin6_addr, four ? 4 : 16);
  return end;
}

// The user whose socket at `here` gets what comes from `there`: a connection's, or else the one that listens.
std::optional<uid_t> ownerOf(const End& here, const End& there) {
  struct {
    nlmsghdr head{};
    inet_diag_req_v2 wanted{};
  } request;
  request.head.nlmsg_len = sizeof request;
  request.head.nlmsg_type = SOCK_DIAG_BY_FAMILY;
  // Without the dump flag the kernel looks up this one pair and sends a single reply.
  request.head.nlmsg_flags = NLM_F_REQUEST;
  request.wanted.sdiag_family = here.family;
  request.wanted.sdiag_protocol = IPPROTO_TCP;
  request.wanted.idiag_states = ~0u;
  inet_diag_sockid& id = request.wanted.id;
  id.idiag_sport = here.port;
  id.idiag_dport = there.port;
  std::memcpy(id.idiag_src, here.address, sizeof here.address);
  std::memcpy(id.idiag_dst, there.address, sizeof there.address);
  // Says that no particular socket is meant, so the addresses and ports alone decide.
  id.idiag_cookie[0] = id.idiag_cookie[1] = INET_DIAG_NOCOOKIE;

  const Descriptor kernel(::socket(AF_NETLINK, SOCK_RAW | SOCK_CLOEXEC, NETLINK_SOCK_DIAG));
  alignas(nlmsghdr) char answer[4096];
  if (::send(kernel.get(), &request, sizeof request, 0) != ssize_t(sizeof request)) return std::nullopt;
  const ssize_t size = ::recv(kernel.get(), answer, sizeof answer, MSG_DONTWAIT);  // it is there when `send` returns
  nlmsghdr head;
  inet_diag_msg found;
  // Also catches a failed recv, whose size is -1.
  if (size < ssize_t(NLMSG_LENGTH(sizeof found))) return std::nullopt;
  std::memcpy(&head, answer, sizeof head);
  std::memcpy(&found, answer + NLMSG_HDRLEN, sizeof found);
  // A failed lookup comes back as an error message, which may be long enough to pass the size
  // check.
  if (head.nlmsg_type != SOCK_DIAG_BY_FAMILY) return std::nullopt;
  // One that its program has closed, or not yet accepted, belongs to nobody.
  if (found.idiag_inode == 0) return std::nullopt;
  return found.idiag_uid;
}

}  // namespace

bool IsSameUser(int socket) {
  // The ends are swapped on purpose. If a browser at port 50000 has reached port 8080, its own
  // socket has 50000 as source and 8080 as destination; unswapped, the question would find this
  // program's socket. Without an owner the comparison is false.
  const End peer = endOf(socket, ::getpeername), own = endOf(socket, ::getsockname);
  return ownerOf(peer, own) == ::geteuid();
}

Answering WhoAnswers(std::string_view host, int port) {
  if (host == "localhost") {
    const Answering older = WhoAnswers("127.0.0.1", port), newer = WhoAnswers("::1", port);
    return std::max(older, newer);
  }
  End end{.port = htons(uint16_t(port))};
  end.family = host.find(':') == host.npos ? AF_INET : AF_INET6;
  if (::inet_pton(end.family, std::string(host).c_str(), end.address) != 1) return Answering::nobody;
  // The far end is all zeros, which fits no connection, so the kernel falls back to the socket
  // that listens.
  const auto owner = ownerOf(end, {.family = end.family});
  if (!owner) return Answering::nobody;
  // Root counts as the user here, but not in IsSameUser.
  return *owner == ::geteuid() || *owner == 0 ? Answering::own : Answering::another;
}

}  // namespace quillon::net
