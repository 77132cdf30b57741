#pragma once
// Another user of this computer who tries a port. Only root can play one.
#include <arpa/inet.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

#include <string>

namespace quillon::net {

// Whether a program of that user gets any answer there.
inline bool IsAnswered(uid_t user, int port, const std::string& request) {
  const pid_t child = ::fork();
  if (child == 0) {
    const int connection = ::setuid(user) == 0 ? ::socket(AF_INET, SOCK_STREAM, 0) : -1;
    sockaddr_in address{
        .sin_family = AF_INET, .sin_port = htons(uint16_t(port)), .sin_addr = {htonl(INADDR_LOOPBACK)}, .sin_zero = {}};
    char byte;
    const bool answered = ::connect(connection, reinterpret_cast<sockaddr*>(&address), sizeof address) == 0 &&
                          ::send(connection, request.data(), request.size(), MSG_NOSIGNAL) > 0 &&
                          ::recv(connection, &byte, 1, 0) > 0;
    ::_exit(answered ? 1 : 0);
  }
  int status = -1;
  ::waitpid(child, &status, 0);
  return WIFEXITED(status) && WEXITSTATUS(status) == 1;
}

}  // namespace quillon::net
