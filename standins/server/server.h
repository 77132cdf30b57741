#pragma once
// The one small HTTP server under all stand-ins. It speaks plain HTTP, TLS, and both at once as a proxy that answers
// for every host itself: the program reaches it through https_proxy and SSL_CERT_FILE, as on any user's machine.
// Nothing ever leaves the computer, and only programs of its own user are served. Every mishap of a real server can be
// prescribed.
#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <optional>
#include <string>
#include <vector>

#include "base/context.h"
#include "base/files.h"
#include "base/url.h"
#include "net/http.h"

namespace quillon::standins {

struct Request {
  std::string Method;
  std::string Host;    // lower case, without port
  std::string Path;    // decoded
  std::string Target;  // as sent: path and query
  std::vector<net::Header> Headers;
  std::string Body;
  quillon::Query Query;
  std::string_view header(std::string_view name) const;
};

struct Reply {
  int Status = 200;
  std::string Body;
  std::vector<net::Header> Headers;  // Content-Length comes by itself; Content-Type is JSON unless given
  Duration Delay{};                  // before the first byte
  bool Hang = false;                 // no answer at all until the client gives up
  std::optional<size_t> CutAfter;    // the connection drops after so many bytes of the body (0: behind the head)
  bool Drop = false;                 // the connection drops before the head
  static Reply json(std::string body, int status = 200) { return {.Status = status, .Body = std::move(body)}; }
  static Reply html(std::string body) {
    return {.Body = std::move(body), .Headers = {{"Content-Type", "text/html; charset=utf-8"}}};
  }
  static Reply redirect(std::string location, int status = 302) {
    return {.Status = status, .Headers = {{"Location", std::move(location)}}};
  }
};

// Called on a thread of its own for each connection.
using Handler = std::function<Reply(const Request&)>;
// What another stand-in answers, whose address this is: for a proxy that answers for several.
Reply relayed(const Request& request, const std::string& address);

// A certificate authority that lives in a folder: `ca.pem` is what SSL_CERT_FILE names.
class Authority {
 public:
  // Reads the authority of that folder, or makes one. Its certificate is renewed when half of its time is over, with
  // the same key: who read the old one still trusts it.
  static Result<std::shared_ptr<Authority>> open(const files::fs::path& folder);
  ~Authority();
  files::fs::path certificateFile() const { return folder_ / "ca.pem"; }
  void* contextFor(const std::string& host);  // an SSL_CTX with a certificate for the host; owned here

 private:
  explicit Authority(files::fs::path folder) : folder_(std::move(folder)) {}
  files::fs::path folder_;
  void* key_ = nullptr;
  void* certificate_ = nullptr;
  std::mutex mutex_;
  std::map<std::string, void*> contexts_;
};

class Server {
 public:
  struct Options {
    int Port = 0;                             // 0: the system chooses
    std::shared_ptr<Authority> Certificates;  // needed for TLS and for "CONNECT"
    bool Tls = false;                         // TLS from the first byte, for 127.0.0.1 and whatever name is asked for
    // Serves only as localhost or 127.0.0.1: no page of the web reaches it by leading a name of its own here. It takes
    // the port on each address that localhost stands for, so that nobody else answers under this name.
    bool Private = false;
    size_t Remembered =
        SIZE_MAX;  // how many of the last requests requests() knows: a server that runs for days needs a limit
  };
  static Result<std::unique_ptr<Server>> start(const Options& options, Handler handler);
  ~Server();  // drops all connections

  int port() const { return port_; }
  std::string address() const;  // http://127.0.0.1:PORT, or https

  // The next request that matches gets this answer instead of the handler's; several wait in line. `match` is a path
  // ("/v1/me"), or a host and a path ("api.lever.co/v0/postings/acme"); a "*" at its end stands for anything.
  void prescribe(std::string match, Reply reply, int times = 1);
  std::vector<Request> requests() const;  // all so far, in order of arrival
  int count(std::string_view match) const;
  void forget();                                // the requests and the prescriptions
  int mostAtOnce(std::string_view host) const;  // how many requests of a host ran at the same time, at the most

 private:
  struct Connection;
  Server() = default;
  Result<void> listen(int family);
  void accept(int listener);
  void serve(Connection& connection);
  Reply answer(const Request& request);

  Handler handler_;
  Options options_;
  std::vector<int> listeners_;
  int port_ = 0;
  Context life_;
  mutable std::mutex mutex_;
  std::vector<Request> requests_;
  struct Prescription {
    std::string match;
    Reply reply;
    int times;
  };
  std::vector<Prescription> prescriptions_;
  std::map<std::string, int> running_, most_;
  struct Threads;
  std::unique_ptr<Threads> threads_;
};

// Sets environment variables and restores them at the end. For tests and tools that lead the program to a stand-in.
class Environment {
 public:
  Environment() = default;
  ~Environment();
  Environment(const Environment&) = delete;
  Environment& operator=(const Environment&) = delete;
  void set(const std::string& name, const std::optional<std::string>& value);  // none removes it
  // https_proxy, http_proxy and SSL_CERT_FILE for this server; localhost stays direct.
  void leadTo(const Server& proxy, const Authority& authority);

 private:
  std::vector<std::pair<std::string, std::optional<std::string>>> before_;
};

}  // namespace quillon::standins
