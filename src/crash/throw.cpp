// When an exception is caught, the stack of its throw is gone. So every throw passes here first and leaves its
// addresses. That costs some microseconds; ordinary errors are no exceptions.
#include <dlfcn.h>
#include <unistd.h>
#include <unwind.h>

#include "base/error.h"
#include "crash/stack_internal.h"

namespace quillon::crash {
namespace {

struct Throw {
  const void* object = nullptr;
  const void* type = nullptr;
  bool reported = false;
  Frames frames;
};
// The last throws of all threads. An exception is looked for soon after its throw, mostly at once.
constinit std::mutex throwsMutex;
constinit std::array<Throw, 64> throws{};
constinit size_t nextThrow = 0;

struct Walk {
  Frames& frames;
  uintptr_t from;  // the return address with which the wanted part begins
  bool begun = false;
};

_Unwind_Reason_Code step(_Unwind_Context* context, void* argument) {
  Walk& walk = *static_cast<Walk*>(argument);
  int exact = 0;
  const uintptr_t place = _Unwind_GetIPInfo(context, &exact);
  walk.begun = walk.begun || place == walk.from;
  if (place == 0 || walk.frames.count == int(walk.frames.places.size())) return _URC_END_OF_STACK;
  // A return address stands behind its call, which may be the first instruction of another line or function.
  if (walk.begun) walk.frames.places[size_t(walk.frames.count++)] = exact ? place : place - 1;
  return _URC_NO_REASON;
}

void walkFrom(void* returnAddress, Frames& frames) {
  frames.thread = ::gettid();
  frames.count = 0;
  Walk walk{frames, reinterpret_cast<uintptr_t>(returnAddress)};
  _Unwind_Backtrace(step, &walk);
}

void remember(const void* object, const void* type, void* returnAddress) {
  Frames frames;
  walkFrom(returnAddress, frames);
  std::lock_guard lock(throwsMutex);
  auto place = std::ranges::find(throws, object, &Throw::object);  // an older exception stood at the same address
  if (place == throws.end()) place = throws.begin() + ptrdiff_t(nextThrow++ % throws.size());
  *place = {object, type, false, frames};
}

// Calls `found` for the throw of this exception, under the lock.
template <class Found>
bool withThrow(const std::exception_ptr& thrown, const Found& found) {
  if (!thrown) return false;
  static_assert(sizeof thrown == sizeof(void*));  // it is the address of the thrown object
  const void* object = *reinterpret_cast<void* const*>(&thrown);
  std::lock_guard lock(throwsMutex);
  const auto place = std::ranges::find(throws, object, &Throw::object);
  if (place == throws.end() || place->type != thrown.__cxa_exception_type()) return false;
  found(*place);
  return true;
}

}  // namespace

__attribute__((noinline)) Frames framesHere() {
  Frames frames;
  walkFrom(__builtin_return_address(0), frames);
  return frames;
}

std::optional<Frames> framesOf(const std::exception_ptr& thrown) {
  std::optional<Frames> frames;
  withThrow(thrown, [&](const Throw& found) { frames = found.frames; });
  return frames;
}

bool claimReport(const std::exception_ptr& thrown) {
  bool first = true;
  withThrow(thrown, [&](Throw& found) { first = !std::exchange(found.reported, true); });
  return first;
}

bool wasReported(const std::exception_ptr& thrown) {
  bool reported = false;
  withThrow(thrown, [&](const Throw& found) { reported = found.reported; });
  return reported;
}

std::string exceptionText(const std::exception_ptr& thrown) {
  try {
    std::rethrow_exception(thrown);
  } catch (const std::exception& error) { return error.what(); } catch (const Error& error) {
    return error.text();
  } catch (const std::string& message) { return message; } catch (const char* message) {
    return message;
  } catch (...) { return "unknown exception"; }
}

}  // namespace quillon::crash

// In place of the C++ library's own, which it calls.
extern "C" __attribute__((visibility("default"), noreturn)) void __cxa_throw(void* object, void* type,
                                                                             void (*destroy)(void*)) {
  using Throw = void (*)(void*, void*, void (*)(void*));
  static const auto next = reinterpret_cast<Throw>(::dlsym(RTLD_NEXT, "__cxa_throw"));
  quillon::crash::remember(object, type, __builtin_return_address(0));
  next(object, type, destroy);
  __builtin_unreachable();
}
