/*
 * Decides whether a host lies inside, first from the name alone and then, only where that tells
 * nothing and no proxy is set, by a lookup. Literal addresses and looked-up ones go through the
 * same two tests, one for each family. Lookups block, so firstAnswer runs them on detached threads
 * at growing intervals; they share one locked state with it, which lives until the last of them
 * has ended.
 */
#include "net/inside.h"

#include <arpa/inet.h>
#include <netdb.h>

#include <algorithm>
#include <cstring>
#include <memory>
#include <mutex>
#include <thread>

#include "base/context.h"
#include "base/environment.h"
#include "base/text.h"
#include "net/inside_internal.h"

namespace quillon::net {
namespace {

struct Range {
  uint32_t start;
  int bits;
};
// Of this computer, of private and shared networks, of devices without a network, for tests, and for many at once.
constexpr Range inside4[] = {{0x00000000, 8},  {0x0a000000, 8},  {0x64400000, 10}, {0x7f000000, 8},
                             {0xa9fe0000, 16}, {0xac100000, 12}, {0xc0000000, 24}, {0xc0a80000, 16},
                             {0xc6120000, 15}, {0xe0000000, 4},  {0xf0000000, 4}};

bool isInside(const in_addr& address) {
  const uint32_t number = ntohl(address.s_addr);
  return std::ranges::any_of(inside4,
                             [&](const Range& range) { return (number ^ range.start) >> (32 - range.bits) == 0; });
}

bool isInside(const in6_addr& address) {
  const uint8_t* bytes = address.s6_addr;
  in_addr last;  // of the older kind, which some newer addresses hold
  std::memcpy(&last, bytes + 12, 4);
  constexpr uint8_t nothing[12] = {}, mapped[12] = {0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0xff, 0xff},
                    translated[12] = {0, 0x64, 0xff, 0x9b};
  if (std::memcmp(bytes, mapped, 12) == 0 || std::memcmp(bytes, translated, 12) == 0) return isInside(last);
  if (std::memcmp(bytes, nothing, 12) == 0) return true;
  // The mask joins fc and fd, since 0xfd & 0xfe is 0xfc. The second test takes fe80 up to feff.
  return (bytes[0] & 0xfe) == 0xfc || (bytes[0] == 0xfe && bytes[1] >= 0x80) || bytes[0] == 0xff;
}

bool hasProxy() {
  return std::ranges::any_of(std::initializer_list<const char*>{"https_proxy", "HTTPS_PROXY", "http_proxy"},
                             [](const char* name) { return !environmentValue(name).value_or("").empty(); });
}

// Whether one of the name's addresses is inside; nothing when no server has answered.
std::optional<bool> lookUp(const std::string& host) {
  addrinfo wanted{};
  wanted.ai_socktype = SOCK_STREAM;
  addrinfo* found = nullptr;
  // Only a temporary failure counts as no answer, so that another thread's can still be taken.
  // Other failures are an answer: false.
  if (const int failure = ::getaddrinfo(host.c_str(), nullptr, &wanted, &found); failure != 0)
    return failure == EAI_AGAIN ? std::nullopt : std::optional(false);
  bool inside = false;
  for (const addrinfo* each = found; each && !inside; each = each->ai_next)
    inside = each->ai_family == AF_INET6 ? isInside(reinterpret_cast<const sockaddr_in6*>(each->ai_addr)->sin6_addr)
                                         : each->ai_family == AF_INET &&
                                               isInside(reinterpret_cast<const sockaddr_in*>(each->ai_addr)->sin_addr);
  ::freeaddrinfo(found);
  return inside;
}

}  // namespace

std::optional<bool> firstAnswer(const std::function<std::optional<bool>()>& ask) {
  struct Asked {
    std::mutex mutex;
    Signal changed;
    int open = 0;
    std::optional<bool> answer;
  };
  const auto asked = std::make_shared<Asked>();  // those that come too late still write into it
  std::unique_lock lock(asked->mutex);
  const auto done = [&] { return asked->answer || asked->open == 0; };
  Duration patience = 100ms;
  // The waits are 100, 200, 400, 800, 1600 and 3200 ms, 6.3 s together, and each that runs out
  // adds a thread beside those still asking. If all that were started end with nothing, the loop
  // stops early.
  for (int times = 0; times < 6; ++times, patience *= 2) {
    // Counted before the thread starts; otherwise `done` would see none open and end the wait at
    // once.
    ++asked->open;
    std::thread([asked, ask] {
      const auto answer = ask();
      std::lock_guard lock(asked->mutex);
      --asked->open;
      if (!asked->answer) asked->answer = answer;
      asked->changed.notify();
    }).detach();
    if (Context().waitUntil(lock, asked->changed, done, std::chrono::steady_clock::now() + patience).value_or(true))
      return asked->answer;
  }
  (void)Context().wait(lock, asked->changed, done);
  return asked->answer;
}

std::optional<bool> NameLeadsInside(std::string_view host) {
  std::string name = text::lower(host);
  if (name.starts_with('[') && name.ends_with(']')) name = name.substr(1, name.size() - 2);
  in_addr four;
  in6_addr six;
  // Addresses must come before the rule for single words: 2a00:1450:4001::200e has no dot and
  // would pass for one.
  if (inet_pton(AF_INET, name.c_str(), &four) == 1) return isInside(four);
  if (inet_pton(AF_INET6, name.c_str(), &six) == 1) return isInside(six);
  while (name.ends_with('.')) name.pop_back();
  if (name.empty()) return false;
  if (!text::contains(name, ".")) return true;  // no name of the internet is a single word
  for (const std::string_view ending : {".localhost", ".local", ".internal", ".home.arpa", ".lan", ".localdomain"})
    if (name.ends_with(ending)) return true;
  return std::nullopt;
}

bool LeadsInside(const std::string& host) {
  if (const auto known = NameLeadsInside(host)) return *known;
  if (hasProxy()) return false;
  // The lambda holds its own copy of the host, because a late thread may use it after this has
  // returned.
  return firstAnswer([host] { return lookUp(host); }).value_or(false);
}

}  // namespace quillon::net
