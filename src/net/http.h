#pragma once
// The HTTP client. One thread of its own drives all transfers; any number of threads may send at once.
//
// It honours https_proxy, http_proxy, no_proxy (this computer is always reached directly) and SSL_CERT_FILE, decodes
// gzip, and follows redirects only when told to. Within this computer it speaks with programs of its own user alone.
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "base/context.h"
#include "base/error.h"

namespace quillon::net {

// A transfer that took longer than the limits of its request: the network's fault, not a cancellation. The
// context's own end shows as ErrCancelled or ErrDeadline.
inline const Error ErrTimeout{"network time-out"};
// The computer is offline: each failure of that kind wraps one of the two.
inline const Error ErrOffline{"the computer is offline"};
inline const Error ErrNoSuchHost{"no such host", {ErrOffline}};
inline const Error ErrNetworkUnreachable{"network is unreachable", {ErrOffline}};
// Nothing was sent, because what listens at that port of this computer isn't the user's own.
inline const Error ErrAnotherUser{"another user of this computer answers there"};

struct Header {
  std::string Name, Value;
};

struct Request {
  std::string Method = "GET";
  std::string Url;              // http and https only
  std::vector<Header> Headers;  // nothing is added but Host, Accept-Encoding, and Content-Length with a body
  std::optional<std::string> Body;
  size_t BodyLimit = 64 << 20;  // of the decoded answer; what lies beyond is not read (see Response::Truncated)
  int Redirects = 0;            // how many are followed, never from https to http; a 303, 301 or 302 becomes a GET
  Duration HeadTimeout{};       // until the answer's head has come; 0 is none
  Duration Timeout{};           // for the whole exchange; 0 is none
  // Called with each piece of the body instead of collecting it, on the client's thread: it must be quick. False ends
  // the transfer like a limit that was reached.
  std::function<bool(std::string_view)> OnBody;
  // Called once when the head of the last answer is there, before any OnBody.
  std::function<void(int status, const std::vector<Header>&)> OnHead;
  // On a connection of its own. A request on a kept connection is sent again by itself when that breaks before the
  // answer, and some must never arrive twice.
  bool Once = false;
};

struct Response {
  int Status = 0;
  std::vector<Header> Headers;
  std::string Body;
  std::string Url;                 // where the last redirect led
  bool Truncated = false;          // there was more than BodyLimit
  std::optional<Error> BodyError;  // the head came, but the body broke off; Body holds what arrived
  std::string_view header(std::string_view name) const;  // the first of that name, letter case ignored, or empty
};

class Client {
 public:
  struct Options {
    std::string UserAgent;        // none is sent when empty
    std::string CertificateFile;  // instead of SSL_CERT_FILE
  };
  Client() : Client(Options()) {}
  explicit Client(Options options);
  ~Client();  // cancels what still runs

  // An error when no answer's head arrived; an answer with any status is a Response. Ends within 100 ms of the context.
  Result<Response> Send(const Context& context, const Request& request);

  static Client& shared();  // for everybody without needs of their own

 private:
  class Loop;
  std::unique_ptr<Loop> loop_;
};

}  // namespace quillon::net
