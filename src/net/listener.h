#pragma once
// A small web server for one short conversation with the user's own browser: it listens on 127.0.0.1 at a port that the
// system chooses, answers GET, and ends with its owner.
//
// Only requests that name it as http://127.0.0.1:PORT are served, so that no page can reach it under another name, and
// only programs of the same user, because every user of the computer can reach the port.
#include <functional>
#include <memory>
#include <string>
#include <thread>
#include <vector>

#include "base/process.h"
#include "base/url.h"
#include "net/http.h"

namespace quillon::net {

std::string htmlEscaped(std::string_view text);  // for an element's text or a quoted attribute

struct Page {
  int Status = 200;
  std::vector<Header> Headers;
  std::string Body;
};

class Listener {
 public:
  // Called on the listener's one thread for each GET of `path`: it must be quick. Other paths are not found, other
  // methods not allowed.
  using Handler = std::function<Page(const Query&)>;
  static Result<std::unique_ptr<Listener>> open(std::string path, Handler handler);
  // Accepts nothing more, and gives answers that are under way 2 seconds to leave.
  ~Listener();

  std::string address() const;  // http://127.0.0.1:PORT and the path

 private:
  struct Connection;
  Listener() = default;
  void run();
  void answer(Connection& connection);

  std::string path_, host_;
  Handler handler_;
  Descriptor socket_, wakeRead_, wakeWrite_;
  std::thread thread_;
};

}  // namespace quillon::net
