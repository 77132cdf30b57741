/*
 * Answers HTTP on the loopback addresses, from prescriptions or a handler. start() opens the
 * listeners; accept() runs as a task for each of them and gives every client of the same user a
 * task of its own, where serve() works through the requests and may turn to TLS after a CONNECT.
 * mutex_ guards the record, the prescriptions and the counters, the mutex in Threads the open
 * sockets, which the destructor shuts down to wake blocked reads. The handler runs under neither
 * lock and can be called from several threads at once. Environment and relayed() help a program
 * reach such servers.
 */
#include "server/server.h"

#include <netinet/in.h>
#include <netinet/tcp.h>
#include <openssl/ssl.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cstdlib>

#include "base/task.h"
#include "base/text.h"
#include "net/neighbours.h"
#include "net/status.h"

namespace quillon::standins {

// One client, over a plain socket or TLS.
struct Server::Connection {
  int socket = -1;
  SSL* tls = nullptr;
  std::string host;    // of a tunnel
  std::string buffer;  // read, not used yet

  ~Connection() {
    if (tls) SSL_free(tls);
    if (socket >= 0) ::close(socket);
  }
  bool more() {
    char bytes[16384];
    const ssize_t count = tls ? SSL_read(tls, bytes, sizeof bytes) : ::recv(socket, bytes, sizeof bytes, 0);
    if (count <= 0) return false;
    buffer.append(bytes, size_t(count));
    return true;
  }
  bool send(std::string_view bytes) {
    while (!bytes.empty()) {
      const size_t piece = std::min<size_t>(bytes.size(), 1 << 20);
      const ssize_t count =
          tls ? SSL_write(tls, bytes.data(), int(piece)) : ::send(socket, bytes.data(), piece, MSG_NOSIGNAL);
      if (count <= 0) return false;
      bytes.remove_prefix(size_t(count));
    }
    return true;
  }
  bool startTls(Authority& authority, const std::string& name) {
    // Kept in the member before the handshake, so the destructor frees it when SSL_accept() fails
    // too.
    tls = SSL_new(static_cast<SSL_CTX*>(authority.contextFor(name)));
    SSL_set_fd(tls, socket);
    return SSL_accept(tls) == 1;
  }
};

// tasks comes last and so is destroyed first, while the mutex and the list its tasks use still
// exist.
struct Server::Threads {
  std::mutex mutex;
  std::vector<int> sockets;  // of the open connections
  TaskGroup tasks;
};

namespace {

bool matches(std::string_view match, const Request& request) {
  const std::string whole = request.Host + request.Path;
  const std::string_view subject = match.starts_with("/") ? std::string_view(request.Path) : std::string_view(whole);
  if (match.ends_with("*")) return subject.starts_with(match.substr(0, match.size() - 1));
  return subject == match;
}

}  // namespace

std::string_view Request::header(std::string_view name) const {
  for (const auto& header : Headers)
    if (text::equalFold(header.Name, name)) return header.Value;
  return {};
}

Result<void> Server::listen(int family) {
  const int listener = ::socket(family, SOCK_STREAM | SOCK_CLOEXEC, 0);
  // Where a computer has no such addresses, nobody else can take them.
  const auto failed = [&]() -> Result<void> {
    if (family == AF_INET6 && (errno == EAFNOSUPPORT || errno == EADDRNOTAVAIL)) return {};
    return fail("{}", files::systemMessage(errno));
  };
  if (listener < 0) return failed();
  // Listed before bind(), so the destructor closes it whichever step fails.
  listeners_.push_back(listener);
  const int on = 1;
  ::setsockopt(listener, SOL_SOCKET, SO_REUSEADDR, &on, sizeof on);
  union {
    sockaddr any;
    sockaddr_in four;
    sockaddr_in6 six;
  } address{};
  address.any.sa_family = sa_family_t(family);
  if (family == AF_INET) {
    address.four.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    address.four.sin_port = htons(uint16_t(port_));
  } else {
    address.six.sin6_addr = in6addr_loopback;
    address.six.sin6_port = htons(uint16_t(port_));
  }
  socklen_t size = family == AF_INET ? sizeof address.four : sizeof address.six;
  if (::bind(listener, &address.any, size) != 0 || ::listen(listener, 512) != 0 ||
      ::getsockname(listener, &address.any, &size) != 0)
    return failed();
  // With port 0 the system has chosen by now; the IPv6 listener then asks for the same number.
  port_ = ntohs(family == AF_INET ? address.four.sin_port : address.six.sin6_port);
  threads_->tasks.run("standin", [this, listener] { accept(listener); });
  return {};
}

Result<std::unique_ptr<Server>> Server::start(const Options& options, Handler handler) {
  // A failed attempt drops its server and the port with it, and the next gets a new choice, ten
  // times at most. A port that was asked for by number fails at once.
  for (int attempt = 1;; ++attempt) {
    std::unique_ptr<Server> server(new Server);
    server->handler_ = handler;
    server->options_ = options;
    server->port_ = options.Port;
    server->threads_ = std::make_unique<Threads>();
    Result<void> done = server->listen(AF_INET);
    if (done && options.Private) done = server->listen(AF_INET6);
    if (done) return server;
    // What the system chose for one address may be taken on the other.
    if (options.Port != 0 || attempt == 10) return fail("listen on port {}: {}", options.Port, done.error());
  }
}

// The order matters: cancelling ends the sleeps, shutdown() wakes accept() and the blocked reads,
// and the listeners are closed last, when no task can still use a number that the system might
// hand out again.
Server::~Server() {
  life_.cancel();
  for (const int listener : listeners_) ::shutdown(listener, SHUT_RDWR);
  if (threads_) {
    for (;;) {  // a connection may have been accepted just before
      {
        std::lock_guard lock(threads_->mutex);
        for (const int socket : threads_->sockets) ::shutdown(socket, SHUT_RDWR);
      }
      // The lock is free while this waits, since each task needs it to take its socket off the
      // list.
      if (threads_->tasks.waitFor(10ms)) break;
    }
  }
  for (const int listener : listeners_) ::close(listener);
}

std::string Server::address() const { return fmt::format("{}://127.0.0.1:{}", options_.Tls ? "https" : "http", port_); }

void Server::accept(int listener) {
  while (!life_.ended()) {
    const int client = ::accept4(listener, nullptr, nullptr, SOCK_CLOEXEC);
    if (client < 0) {
      if (errno == EINTR || errno == ECONNABORTED) continue;
      if (life_.ended() || errno == EBADF || errno == EINVAL) return;
      (void)life_.sleep(10ms);  // out of descriptors
      continue;
    }
    if (!net::IsSameUser(client)) {
      ::close(client);
      continue;
    }
    const int on = 1;
    ::setsockopt(client, IPPROTO_TCP, TCP_NODELAY, &on, sizeof on);
    {
      std::lock_guard lock(threads_->mutex);
      threads_->sockets.push_back(client);
    }
    threads_->tasks.run("connection", [this, client] {
      {
        Connection connection;
        connection.socket = client;
        // Declared after the connection, so it runs before the socket is closed. The other way
        // round a new client could get the same number and lose its entry.
        Finally listed([&] {
          std::lock_guard lock(threads_->mutex);
          std::erase(threads_->sockets, client);
        });
        if (!options_.Tls || connection.startTls(*options_.Certificates, "127.0.0.1")) serve(connection);
      }
    });
  }
}

void Server::serve(Connection& connection) {
  for (;;) {
    size_t end;
    while ((end = connection.buffer.find("\r\n\r\n")) == std::string::npos)
      if (connection.buffer.size() > 1 << 20 || !connection.more()) return;
    const std::string head = connection.buffer.substr(0, end);
    connection.buffer.erase(0, end + 4);
    const auto lines = text::split(head, "\r\n");
    const auto words = text::fields(lines[0]);
    if (words.size() != 3) return;
    Request request;
    request.Method = words[0];
    for (size_t i = 1; i < lines.size(); ++i) {
      const auto cut = text::cut(lines[i], ":");
      request.Headers.push_back({std::string(text::trim(cut.before)), std::string(text::trim(cut.after))});
    }
    if (request.Method == "CONNECT") {
      if (!options_.Certificates || connection.tls) return;
      connection.host = text::lower(text::cut(words[1], ":").before);
      // The 200 has to go out before startTls(), because send() uses TLS once it is set. The loop
      // then reads the requests of the tunnel from the same connection, and connection.host stays
      // for all of them.
      if (!connection.send("HTTP/1.1 200 Connection established\r\n\r\n") ||
          !connection.startTls(*options_.Certificates, connection.host))
        return;
      continue;
    }
    const auto url = Url::parse(words[1]);
    if (!url) return;
    std::string host = !url->Host.empty() ? url->Host : std::string(request.header("Host"));
    request.Host = !connection.host.empty() ? connection.host : text::lower(text::cut(host, ":").before);
    request.Path = url->Path;
    request.Target = url->RawPath + (url->HasQuery ? "?" + url->RawQuery : "");
    request.Query = url->query();
    if (text::equalFold(request.header("Transfer-Encoding"), "chunked")) return;  // nobody sends that here
    const size_t length = size_t(text::integer(request.header("Content-Length")).value_or(0));
    while (connection.buffer.size() < length)
      if (!connection.more()) return;
    request.Body = connection.buffer.substr(0, length);
    connection.buffer.erase(0, length);

    {
      std::lock_guard lock(mutex_);
      int& most = most_[request.Host];
      // Two requests of a host at once raise most to 2; when one ends, running_ falls to 1 and
      // most keeps the 2.
      most = std::max(most, ++running_[request.Host]);
      requests_.push_back(request);
      // Trimming waits until the list is twice too long, so not every request moves it: with
      // Remembered at 100 the 202nd entry cuts it back to 100. Halving the size instead of
      // doubling the limit keeps SIZE_MAX from overflowing.
      if (requests_.size() / 2 > options_.Remembered)
        requests_.erase(requests_.begin(), requests_.end() - ptrdiff_t(options_.Remembered));
    }
    Finally ended([&] {
      std::lock_guard lock(mutex_);
      --running_[request.Host];
    });
    const Reply reply = answer(request);
    if (reply.Delay > Duration::zero() && !life_.sleep(reply.Delay)) return;
    if (reply.Hang) {
      while (connection.more()) {}
      return;
    }
    if (reply.Drop) return;
    std::string out = fmt::format("HTTP/1.1 {} {}\r\n", reply.Status, net::StatusText(reply.Status));
    bool typed = false, sized = false;
    for (const auto& header : reply.Headers) {
      typed |= text::equalFold(header.Name, "Content-Type");
      sized |= text::equalFold(header.Name, "Content-Length");
      out += header.Name + ": " + header.Value + "\r\n";
    }
    if (!typed && !reply.Body.empty()) out += "Content-Type: application/json\r\n";
    // The length is that of the whole Body even for HEAD or with CutAfter, which is how a client
    // notices the cut.
    if (!sized && reply.Status != 204) out += fmt::format("Content-Length: {}\r\n", reply.Body.size());
    out += "\r\n";
    if (request.Method != "HEAD" && reply.Status != 204)
      out += std::string_view(reply.Body).substr(0, reply.CutAfter.value_or(reply.Body.size()));
    if (!connection.send(out) || reply.CutAfter) return;
    if (text::equalFold(request.header("Connection"), "close")) return;
  }
}

Reply Server::answer(const Request& request) {
  // Comes before the prescriptions, so a foreign name reaches neither them nor the handler, though
  // serve() has already recorded the request.
  if (options_.Private && request.Host != "localhost" && request.Host != "127.0.0.1")
    return {.Status = 421, .Body = R"({"error":"only for this computer"})"};
  {
    std::lock_guard lock(mutex_);
    for (auto it = prescriptions_.begin(); it != prescriptions_.end(); ++it) {
      if (!matches(it->match, request)) continue;
      // Copied before the erase, which would destroy it. The first match in line wins, and with
      // times at 3 it answers three requests.
      Reply reply = it->reply;
      if (--it->times <= 0) prescriptions_.erase(it);
      return reply;
    }
  }
  std::optional<Reply> reply;
  if (auto done = guarded("stand-in", [&] { reply = handler_(request); }); !done)
    return {.Status = 500, .Body = done.error().text()};
  return std::move(*reply);
}

void Server::prescribe(std::string match, Reply reply, int times) {
  std::lock_guard lock(mutex_);
  prescriptions_.push_back({std::move(match), std::move(reply), times});
}
std::vector<Request> Server::requests() const {
  std::lock_guard lock(mutex_);
  return requests_;
}
int Server::count(std::string_view match) const {
  std::lock_guard lock(mutex_);
  return int(std::count_if(requests_.begin(), requests_.end(),
                           [&](const Request& request) { return matches(match, request); }));
}
void Server::forget() {
  std::lock_guard lock(mutex_);
  // running_ is left alone: requests under way still count it down.
  requests_.clear();
  prescriptions_.clear();
  most_.clear();
}
int Server::mostAtOnce(std::string_view host) const {
  std::lock_guard lock(mutex_);
  const auto place = most_.find(std::string(host));
  return place == most_.end() ? 0 : place->second;
}

void Environment::set(const std::string& name, const std::optional<std::string>& value) {
  const char* old = std::getenv(name.c_str());
  // Copied before the change, as setenv() may make the pointer invalid. Every call adds an entry,
  // also for a name set before.
  before_.emplace_back(name, old ? std::optional<std::string>(old) : std::nullopt);
  if (value)
    ::setenv(name.c_str(), value->c_str(), 1);
  else
    ::unsetenv(name.c_str());
}

Reply relayed(const Request& request, const std::string& address) {
  net::Request next{.Method = request.Method, .Url = address + request.Target, .Once = request.Method != "GET"};
  const auto pass = [](const std::vector<net::Header>& from, std::vector<net::Header>& to,
                       std::initializer_list<std::string_view> names) {
    std::ranges::copy_if(from, std::back_inserter(to), [&](const net::Header& header) {
      return std::ranges::any_of(names, [&](std::string_view name) { return text::equalFold(header.Name, name); });
    });
  };
  pass(request.Headers, next.Headers, {"Authorization", "Content-Type", "Cookie"});
  if (!request.Body.empty()) next.Body = request.Body;
  auto answer = net::Client::shared().Send(Context().withTimeout(60s), next);
  if (!answer) return {.Status = 502, .Body = answer.error().text()};
  Reply reply{.Status = answer->Status, .Body = std::move(answer->Body)};
  pass(answer->Headers, reply.Headers, {"Content-Disposition", "Content-Type", "Location", "Set-Cookie"});
  return reply;
}

void Environment::leadTo(const Server& proxy, const Authority& authority) {
  const std::string address = fmt::format("http://127.0.0.1:{}", proxy.port());
  for (const char* name : {"https_proxy", "http_proxy", "HTTPS_PROXY"}) set(name, address);
  set("no_proxy", "localhost,127.0.0.1");
  set("SSL_CERT_FILE", authority.certificateFile().string());
}

Environment::~Environment() {
  // Backwards, so that a name set twice ends with its first saved value: after A, B and C it goes
  // back to B and then to A.
  for (auto it = before_.rbegin(); it != before_.rend(); ++it) {
    if (it->second)
      ::setenv(it->first.c_str(), it->second->c_str(), 1);
    else
      ::unsetenv(it->first.c_str());
  }
}

}  // namespace quillon::standins
