/*
 * Serves one path on the loopback address from a single thread that polls a wake pipe, the
 * listening socket and its connections. A connection is read until the blank line after its head,
 * answered once through the handler, written out, and then kept until the browser closes it or its
 * time is up. The connections belong to that thread alone, so they need no lock; the path, host
 * and handler are set before it starts. The destructor ends the loop through the pipe and waits
 * for it.
 */
#include "net/listener.h"

#include <arpa/inet.h>
#include <fcntl.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cerrno>

#include "base/files.h"
#include "base/task.h"
#include "base/text.h"
#include "net/neighbours.h"
#include "net/status.h"

namespace quillon::net {
namespace {
using Clock = std::chrono::steady_clock;
constexpr size_t headLimit = 32 << 10;
constexpr size_t mostConnections = 32;
// `headTime` runs from the accept and is not renewed, so it bounds the whole connection, answer
// and closing included.
constexpr auto headTime = 10s, lastWords = 2s;

Page plain(int status) {
  return {.Status = status,
          .Headers = {{"Content-Type", "text/plain; charset=utf-8"}},
          .Body = fmt::format("{} {}\n", status, StatusText(status))};
}

}  // namespace

// Goes over the text once, so the ampersands it writes are not escaped again.
std::string htmlEscaped(std::string_view text) {
  std::string out;
  for (const char c : text) {
    switch (c) {
      case '&': out += "&amp;"; break;
      case '<': out += "&lt;"; break;
      case '>': out += "&gt;"; break;
      case '"': out += "&#34;"; break;
      case '\'': out += "&#39;"; break;
      default: out += c;
    }
  }
  return out;
}

// `sent` counts the bytes of `out` that the system has taken. `closed` only marks the connection;
// it is removed at the end of the round, so that its index still fits the poll list until then.
struct Listener::Connection {
  Descriptor socket;
  Clock::time_point deadline;
  std::string in, out;
  size_t sent = 0;
  bool answered = false, closed = false;
};

Result<std::unique_ptr<Listener>> Listener::open(std::string path, Handler handler) {
  std::unique_ptr<Listener> listener(new Listener);
  listener->path_ = std::move(path);
  listener->handler_ = std::move(handler);
  listener->socket_ = Descriptor(::socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC | SOCK_NONBLOCK, 0));
  // The port stays 0, which lets the system choose one; getsockname then writes the chosen port
  // into the same structure.
  sockaddr_in address{};
  address.sin_family = AF_INET;
  address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
  socklen_t size = sizeof address;
  int wake[2];
  if (!listener->socket_ || ::bind(listener->socket_.get(), reinterpret_cast<sockaddr*>(&address), size) != 0 ||
      ::listen(listener->socket_.get(), 16) != 0 ||
      ::getsockname(listener->socket_.get(), reinterpret_cast<sockaddr*>(&address), &size) != 0 ||
      ::pipe2(wake, O_CLOEXEC) != 0)
    return fail("{}", files::systemMessage(errno));
  listener->wakeRead_ = Descriptor(wake[0]);
  listener->wakeWrite_ = Descriptor(wake[1]);
  listener->host_ = fmt::format("127.0.0.1:{}", ntohs(address.sin_port));
  // The raw pointer stays valid while the unique_ptr moves, as the object itself doesn't, and the
  // destructor joins the thread before the members go.
  listener->thread_ =
      std::thread([raw = listener.get()] { (void)guarded("loopback listener", [raw] { raw->run(); }); });
  return listener;
}

Listener::~Listener() {
  // Closing the write end hangs up the pipe, which wakes poll. The join also waits for a running
  // handler, so a handler must not destroy its own listener.
  wakeWrite_.close();
  if (thread_.joinable()) thread_.join();
}

std::string Listener::address() const { return "http://" + host_ + path_; }

void Listener::run() {
  std::vector<std::unique_ptr<Connection>> connections;
  bool ending = false;
  Clock::time_point end{};
  for (;;) {
    std::vector<pollfd> waits;
    // While ending, the pipe is left out: its hang-up stays and would make each poll return at
    // once. `first` is then 0 instead of 2.
    if (!ending) {
      waits.push_back({wakeRead_.get(), POLLIN, 0});
      // poll skips a descriptor of -1, so at 32 connections newcomers wait in the system's queue.
      waits.push_back({connections.size() < mostConnections ? socket_.get() : -1, POLLIN, 0});
    }
    const size_t first = waits.size();
    Clock::time_point next = ending ? end : Clock::now() + 1h;
    for (const auto& connection : connections) {
      // Asks for POLLOUT only while something is left to send, because an idle socket is nearly
      // always writable and the loop would spin.
      waits.push_back({connection->socket.get(),
                       short(connection->answered && connection->sent < connection->out.size() ? POLLOUT : POLLIN), 0});
      next = std::min(next, connection->deadline);
    }
    // The cast rounds down, so 1 is added: with 0.4 ms left, poll would otherwise get 0 and the
    // loop would spin until the deadline.
    const auto left = std::chrono::duration_cast<std::chrono::milliseconds>(next - Clock::now()).count() + 1;
    if (::poll(waits.data(), waits.size(), int(std::clamp<int64_t>(left, 0, 3'600'000))) < 0 && errno != EINTR) return;

    const auto now = Clock::now();
    for (size_t i = 0; i < connections.size(); ++i) {
      Connection& connection = *connections[i];
      const short ready = waits[first + i].revents;
      if (ready & POLLOUT) {
        const ssize_t count = ::send(connection.socket.get(), connection.out.data() + connection.sent,
                                     connection.out.size() - connection.sent, MSG_NOSIGNAL);
        if (count > 0)
          connection.sent += size_t(count);
        else if (count < 0 && errno != EAGAIN && errno != EINTR)
          connection.closed = true;
        // The browser closes after it has read the answer; closing first could throw away what it hasn't read.
        if (connection.sent == connection.out.size()) ::shutdown(connection.socket.get(), SHUT_WR);
      } else if (ready & (POLLIN | POLLHUP | POLLERR)) {
        char bytes[4096];
        const ssize_t count = ::recv(connection.socket.get(), bytes, sizeof bytes, 0);
        if (count == 0 || (count < 0 && errno != EAGAIN && errno != EINTR)) connection.closed = true;
        // After the answer, further bytes are read but dropped. Left unread, they could make the
        // close reset the connection and cost the browser the answer.
        if (count > 0 && !connection.answered) {
          connection.in.append(bytes, size_t(count));
          if (text::contains(connection.in, "\r\n\r\n"))
            answer(connection);
          else if (connection.in.size() > headLimit)
            connection.closed = true;
        }
      }
      connection.closed |= connection.deadline <= now;
    }
    // Comes after the loop above, since a new connection has no entry in this round's `waits`.
    if (!ending && (waits[1].revents & POLLIN)) {
      const int socket = ::accept4(socket_.get(), nullptr, nullptr, SOCK_CLOEXEC | SOCK_NONBLOCK);
      if (socket >= 0 && !IsSameUser(socket)) {
        ::close(socket);
      } else if (socket >= 0) {
        connections.push_back(std::make_unique<Connection>());
        connections.back()->socket = Descriptor(socket);
        connections.back()->deadline = now + headTime;
      }
    }
    if (!ending && waits[0].revents) {
      ending = true;
      end = now + lastWords;
      socket_.close();
    }
    // On ending, those still without an answer go at once; the others have until `end`.
    std::erase_if(connections,
                  [&](const auto& connection) { return connection->closed || (ending && !connection->answered); });
    if (ending && (connections.empty() || now >= end)) return;
  }
}

void Listener::answer(Connection& connection) {
  const std::string_view head = std::string_view(connection.in).substr(0, connection.in.find("\r\n\r\n"));
  const auto lines = text::split(head, "\r\n");
  const auto words = text::split(lines[0], " ");
  // All Host headers are collected, because both none and more than one must give 400.
  std::vector<std::string_view> hosts;
  for (size_t i = 1; i < lines.size(); ++i)
    if (const auto header = text::cut(lines[i], ":"); text::equalFold(header.before, "Host"))
      hosts.push_back(text::trim(header.after));

  // The checks run from form to place to method, and the handler sees only what passes all. The
  // host must match with its port, so localhost:PORT gets 404. Of /done?code=1 the path is /done,
  // and the handler gets code=1.
  Page page;
  if (words.size() != 3 || !words[2].starts_with("HTTP/1.") || hosts.size() != 1) {
    page = plain(400);
  } else if (const auto target = text::cut(words[1], "?"); target.before != path_ || hosts[0] != host_) {
    page = plain(404);
  } else if (words[0] != "GET") {
    page = plain(405);
    page.Headers.push_back({"Allow", "GET"});
  } else {
    page = handler_(Query::parse(target.after));
  }
  connection.out = fmt::format("HTTP/1.1 {} {}\r\n", page.Status, StatusText(page.Status));
  for (const Header& header : page.Headers) connection.out += fmt::format("{}: {}\r\n", header.Name, header.Value);
  // Both headers are added here, so a handler's page should not bring its own.
  connection.out += fmt::format("Content-Length: {}\r\nConnection: close\r\n\r\n", page.Body.size());
  connection.out += page.Body;
  connection.answered = true;
}

}  // namespace quillon::net
