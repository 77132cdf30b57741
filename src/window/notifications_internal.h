#pragma once
#include <gio/gio.h>

#include <map>
#include <mutex>
#include <string>

#include "base/error.h"

namespace quillon::window {

// Desktop notifications over org.freedesktop.Notifications. Any thread.
class Notifications {
 public:
  Result<void> send(const std::string& id, const std::string& title, const std::string& body);

 private:
  std::mutex mutex_;
  std::map<std::string, uint32_t> shown_;  // our id to the service's
};

}  // namespace quillon::window
