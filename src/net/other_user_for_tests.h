#pragma once
// Another user of this computer who tries a port, or listens at one. Only root can play one.
#include <arpa/inet.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <string>

namespace quillon::net {

inline constexpr uid_t anotherUser = 65534;

inline sockaddr_in ipv4(const char* address, int port) {
  return {.sin_family = AF_INET, .sin_port = htons(uint16_t(port)), .sin_addr = {::inet_addr(address)}, .sin_zero = {}};
}

// Whether a program of that user gets any answer there. It may come from a certain address.
inline bool IsAnswered(uid_t user, int port, const std::string& request, const sockaddr_in* from = nullptr) {
  const pid_t child = ::fork();
  if (child == 0) {
    const int connection = ::setuid(user) == 0 ? ::socket(AF_INET, SOCK_STREAM, 0) : -1;
    const sockaddr_in address = ipv4("127.0.0.1", port);
    char byte;
    const bool connected = (!from || ::bind(connection, reinterpret_cast<const sockaddr*>(from), sizeof *from) == 0) &&
                           ::connect(connection, reinterpret_cast<const sockaddr*>(&address), sizeof address) == 0;
    if (!connected) ::_exit(2);
    ::_exit(::send(connection, request.data(), request.size(), MSG_NOSIGNAL) > 0 && ::recv(connection, &byte, 1, 0) > 0
                ? 1
                : 0);
  }
  int status = -1;
  ::waitpid(child, &status, 0);
  return WIFEXITED(status) && WEXITSTATUS(status) == 1;
}

// A program of another user that listens at a port of this computer. It never answers, and remembers whether anybody
// told it something.
class Stranger {
 public:
  // port 0: the system chooses; `newer` is [::1] instead of 127.0.0.1
  explicit Stranger(int port = 0, bool newer = false) {
    int told[2];
    if (::pipe(told) != 0) return;
    child_ = ::fork();
    if (child_ == 0) {
      ::close(told[0]);
      sockaddr_in6 six{};
      six.sin6_family = AF_INET6, six.sin6_port = htons(uint16_t(port)), six.sin6_addr = in6addr_loopback;
      sockaddr_in four = ipv4("127.0.0.1", port);
      auto* address = newer ? reinterpret_cast<sockaddr*>(&six) : reinterpret_cast<sockaddr*>(&four);
      socklen_t size = newer ? sizeof six : sizeof four;
      const int listener = ::setuid(anotherUser) == 0 ? ::socket(address->sa_family, SOCK_STREAM, 0) : -1;
      int taken = -1;
      if (::bind(listener, address, size) == 0 && ::listen(listener, 8) == 0 &&
          ::getsockname(listener, address, &size) == 0)
        taken = ntohs(newer ? six.sin6_port : four.sin_port);
      (void)!::write(told[1], &taken, sizeof taken);
      char bytes[4096];
      for (int client; taken > 0 && (client = ::accept(listener, nullptr, nullptr)) >= 0; ::close(client))
        if (::recv(client, bytes, sizeof bytes, 0) > 0) (void)!::write(told[1], "!", 1);
      ::_exit(0);
    }
    ::close(told[1]);
    told_ = told[0];
    (void)!::read(told_, &port_, sizeof port_);
  }
  ~Stranger() { (void)heard(); }
  int port() const { return port_; }  // -1: it was refused
  // Ends it.
  bool heard() {
    if (child_ <= 0) return heard_;
    ::kill(child_, SIGTERM);
    ::waitpid(child_, nullptr, 0);
    child_ = -1;
    char byte;
    heard_ = ::read(told_, &byte, 1) == 1;
    ::close(told_);
    return heard_;
  }

 private:
  pid_t child_ = -1;
  int told_ = -1, port_ = -1;
  bool heard_ = false;
};

}  // namespace quillon::net
